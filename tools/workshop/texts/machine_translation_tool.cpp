/*
 * Sends texts to a translation service and puts the answers back where the texts came from.
 * DoTranslation() builds a table of all rows for a new file, while FillEmptyCells() changes the
 * caller's sheets in memory. Both ask for the languages of ChosenLanguages(), one request for
 * each, and go through Translate(), which matches answers to texts by their place alone: line for
 * line. A failed request is logged and yields no lines, but an unfit address or a missing key
 * throws out of ApiKey() and through both of them.
 */
#include "workshop/texts/machine_translation_tool.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <set>
#include <thread>

#include "engine/core/content.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/core/text.h"
#include "engine/data/json.h"
#include "engine/device/files.h"
#include "ui/texts/translations.h"

namespace {

// Mirrors the service's JSON, a list "translations" of objects with a "text", so these names have
// to stay as they are.
struct ServiceAnswer {
    struct Translation {
        std::string text;
        void Fields(FieldList& field) { field("text", text); }
    };
    std::vector<Translation> translations;
    void Fields(FieldList& field) { field("translations", translations); }
};

// Throws when it fails.
std::string AwaitAnswer(const HttpRequest& request) {
    while (!request.IsDone()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        // The wait blocks its caller, so work left for the main thread gets its turn here.
        MainThread::RunWaiting();
    }
    if (!request.Error().empty())
        throw std::runtime_error(request.Error());
    return request.Answer();
}

// Encrypted, or never leaving this machine.
bool KeepsSecrets(std::string_view address) {
    constexpr std::string_view kThisMachine = "http://127.0.0.1:";
    if (!address.starts_with(kThisMachine))
        return address.starts_with("https://");
    // Behind the port's digits there may be nothing or a slash. With an @ there, all before it
    // would be a user's name and password, and the host would be another one.
    const size_t behind_port = address.find_first_not_of("0123456789", kThisMachine.size());
    return behind_port == address.npos || address[behind_port] == '/';
}

// A service may repeat what it was sent.
std::string WithoutKey(std::string text, const std::string& key) {
    constexpr std::string_view kMask = "***";
    // The key travels in a form, so it may come back as it is or encoded. An empty form would be
    // found at every place and never end the loop, and the step over the mask keeps a key of
    // asterisks from being found in it again.
    for (const std::string& form : {key, FormEncode(key)})
        for (size_t at = 0; !form.empty() && (at = text.find(form, at)) != text.npos; at += kMask.size())
            text.replace(at, form.size(), kMask);
    return text;
}

// Each text must be free of line breaks, as SheetFile::Cell() makes it, for the lines to be as
// many as the texts. An empty text still gets its line.
std::string AsLines(const std::vector<std::string>& texts) {
    std::string lines;
    for (const std::string& text : texts)
        lines += text + "\n";
    return lines;
}

// A line break behind a backslash ends no line. The last line may lack its own.
std::vector<std::string> LinesOf(const std::string& answer) {
    // Starts with one empty line, so that back() has something to look at from the first letter
    // on.
    std::vector<std::string> lines(1);
    for (char letter : answer) {
        // A service may turn a backslash and n into a backslash and a real line break. The break
        // is made an n again, so the text stays one line and the count still fits.
        if (letter == '\n' && !lines.back().ends_with('\\'))
            lines.emplace_back();
        else if (letter != '\r')
            lines.back() += letter == '\n' ? 'n' : letter;
    }
    // A line break at the end opens a line that holds nothing. An empty answer thus gives no lines
    // at all.
    if (lines.back().empty())
        lines.pop_back();
    return lines;
}

// What the game fills in or acts on: "{0:N0}", "<b>".
std::multiset<std::string> MarksIn(const std::string& text) {
    // Repeats count and order doesn't, since another language may put its words in another order.
    // "<b>{0}</b>" gives "<b>", "{0}" and "</b>"; a bracket that is never closed gives nothing.
    std::multiset<std::string> marks;
    for (size_t at = 0; (at = text.find_first_of("{<", at)) != text.npos; ++at)
        if (const size_t end = text.find(text[at] == '{' ? '}' : '>', at); end != text.npos)
            marks.insert(text.substr(at, end + 1 - at));
    return marks;
}

}  // namespace

std::vector<SheetFile> MachineTranslationTool::LoadSheets() const {
    const std::string folder = ContentFolder() + sub_path + "/";
    std::vector<SheetFile> sheets;
    // A sheet that is named is taken as it stands, whatever its ending; in the whole folder only
    // the .csv files count.
    for (const std::string& file : _name_of_csv == "*" ? Files::FilesIn(folder) : std::vector{_name_of_csv}) {
        if (_name_of_csv == "*" && !file.ends_with(".csv"))
            continue;
        // A file that can't be read gives an empty text and so a sheet without rows, which stays
        // in the list. That is why the log line below asks for RowCount() before CellCount(0).
        const std::string input = LoadInputFromFile(folder + file);
        const SheetFile& sheet = sheets.emplace_back(folder + file, input);
        LogStep(Format("Loaded into {0} x {1}\n{2}", sheet.RowCount() + 1, sheet.RowCount() ? sheet.CellCount(0) : 0,
                       input));
    }
    return sheets;
}

void MachineTranslationTool::DoTranslation(const std::string& output_folder) const {
    const std::string output_path = Format("{0}/translations_{1:MM_dd_HHmmss}.csv", output_folder, Clock::LocalNow());
    if (!CheckFolderOf(output_path))  // before the service is paid for it
        return;
    const std::vector<SheetFile> sheets = LoadSheets();
    const std::vector<const TranslationLanguage*> languages = ChosenLanguages();
    // The key and the source text come before the languages, so three languages make five columns.
    const size_t width = languages.size() + 2;
    LogStep(Format("{0} setting up output array {1}", this, width));

    std::vector<std::vector<std::string>> output{{"keys", "values"}};
    std::vector<std::string> texts;
    std::vector<size_t> rows_of_texts;
    for (const SheetFile& sheet : sheets) {
        // Only the first sheet brings its heading rows along, so that they don't turn up again in
        // the middle of the table.
        for (size_t row = &sheet == &sheets.front() ? 0 : SheetFile::kHeadingRows; row < sheet.RowCount(); ++row) {
            output.push_back({sheet.Key(row), sheet.Cell(row, SheetFile::kSourceColumn)});
            // A row without a source cell stays in the table but isn't sent. If row 2 of rows 1 to
            // 3 is such a one, rows_of_texts is 1, 3, and the second line of the answer goes to
            // row 3.
            if (sheet.CellCount(row) > SheetFile::kSourceColumn) {
                texts.push_back(output.back().back());
                rows_of_texts.push_back(output.size() - 1);
            }
        }
    }
    // The rows have two cells so far; the loop over the languages writes behind those.
    for (std::vector<std::string>& row : output)
        row.resize(width);
    LogStep(Format("Output Array Setup {0} x {1}", output.size(), width));
    LogStep("String to translate " + AsLines(texts));
    if (texts.empty()) {
        Log::Warning(name() + " translation string empty", this);
        return;
    }

    for (size_t i = 0; i < languages.size(); ++i) {
        // The reference stays valid because the table no longer grows.
        const std::string& code = output[0][i + 2] = ToUpper(languages[i]->language_code);
        const std::vector<std::string> translations = Translate(texts, code);
        // After a failure there are no lines, and the column keeps only its heading.
        for (size_t line = 0; line < translations.size(); ++line)
            output[rows_of_texts[line]][i + 2] = translations[line];
        on_language_done(int(i + 1), int(languages.size()));
    }

    std::string joined;
    for (std::vector<std::string>& row : output) {
        for (std::string& cell : row) {
            // A semicolon ends a cell in this file, so none may be left inside one.
            std::ranges::replace(cell, ';', ',');
            joined += cell + ";";
        }
        // Stands in for a line break between the rows.
        joined += "end_line";
    }
    SaveOutputToFile(joined, output_path);
}

std::vector<MachineTranslationTool::FilledCell> MachineTranslationTool::FillEmptyCells(
    std::vector<SheetFile>& sheets) const {
    std::vector<FilledCell> filled;
    const std::vector<const TranslationLanguage*> languages = ChosenLanguages();
    int done = 0;
    for (const TranslationLanguage* language : languages) {
        const std::string& code = language->language_code;
        // Runs alongside texts: cells[i] is the place that texts[i] came from, whichever sheet
        // that is.
        std::vector<FilledCell> cells;
        std::vector<std::string> texts;
        for (SheetFile& sheet : sheets) {
            const size_t column = sheet.ColumnOf(code);
            // Column 0 holds the keys, so 0 can only mean that the language isn't there. The other
            // sheets still get their turn.
            if (!column) {
                Log::Warning(Format("{0} has no column {1}", sheet.Name(), code), this);
                continue;
            }
            for (size_t row : sheet.RowsWithout(column)) {
                cells.push_back({&sheet, row, column});
                texts.push_back(sheet.Cell(row, SheetFile::kSourceColumn));
            }
        }
        // Counted before the language can be skipped, so the numbers stay true: if the second of
        // three lacks nothing, 1 and 3 are reported.
        ++done;
        if (texts.empty())
            continue;
        const std::vector<std::string> translations = Translate(texts, ToUpper(code));
        for (size_t i = 0; i < translations.size(); ++i) {
            const auto& [sheet, row, column] = cells[i];
            // An answer that loses or alters a mark, such as "{0}", would break the text in the
            // game. A refused cell stays blank, so RowsWithout() finds it again next time.
            if (SheetFile::CanHold(translations[i]) && MarksIn(translations[i]) == MarksIn(texts[i])) {
                sheet->SetCell(row, column, translations[i]);
                filled.push_back(cells[i]);
            } else {
                Log::Warning(
                    Format("{0} stays empty in {1}: the answer is \"{2}\"", sheet->Key(row), code, translations[i]),
                    this);
            }
        }
        on_language_done(done, int(languages.size()));
    }
    return filled;
}

std::string MachineTranslationTool::TranslateTextJSON(const std::string& apiKey, const std::string& text,
                                                      const std::string& targetLanguage) const {
    if (text.empty()) {
        Log::Warning(targetLanguage + " " + text + " translation string empty", this);
        return {};
    }
    try {
        const std::string url = _service_address + (_service_address.ends_with('/') ? "" : "/") + "v2/translate";
        const auto answer = Json::Read<ServiceAnswer>(AwaitAnswer(HttpRequest::SendForm(
            url, {{"auth_key", apiKey}, {"text", text}, {"target_lang", targetLanguage}}, _limits)));
        // The answer is masked before it reaches the log, and so are the text and the error below,
        // which may quote what was sent.
        LogStep(WithoutKey(Json::Write(answer), apiKey));
        // Thrown to land in the handler below, so that an empty answer is treated like a failed
        // request.
        if (answer.translations.empty() || answer.translations[0].text.empty())
            throw std::runtime_error("The answer holds no translation");
        return WithoutKey(answer.translations[0].text, apiKey);
    } catch (const std::runtime_error& error) {
        Log::Warning(Format("Error {0}", WithoutKey(error.what(), apiKey)), this);
        return {};
    }
}

std::string MachineTranslationTool::LoadInputFromFile(const std::string& filePath) const {
    try {
        return CheckFolderOf(filePath) ? Files::Read(filePath) : "";
    } catch (const FileError& error) {
        Log::Warning(error.what(), this);
        return {};
    }
}

void MachineTranslationTool::SaveOutputToFile(const std::string& output, const std::string& filePath) const {
    // Asked again although DoTranslation() has done so, since the folder may have gone while the
    // service was at work.
    if (!CheckFolderOf(filePath))
        return;
    try {
        Files::Write(filePath, output + "\n");
        Log::Message(name() + " Saved to: " + filePath, this);
    } catch (const FileError& error) {
        Log::Warning(std::string("An error occurred while saving the output to the file: ") + error.what(), this);
    }
}

void MachineTranslationTool::Fields(FieldList& field) {
    field("_name_of_csv", _name_of_csv);
    field("_translation_languages", _translation_languages);
    field("_service_supported_languages", _service_supported_languages);
    field("sub_path", sub_path);
    field("_service_address", _service_address);
    field("most_silent_seconds", _limits.most_silent_seconds);
}

std::vector<const TranslationLanguage*> MachineTranslationTool::ChosenLanguages() const {
    std::vector<const TranslationLanguage*> chosen;
    // Codes are compared in upper case, so "de" matches "DE". A language that the service doesn't
    // support is left out without a warning.
    for (const TranslationLanguage* language : _translation_languages->Value())
        if (language->is_active && std::ranges::count(_service_supported_languages, ToUpper(language->language_code)))
            chosen.push_back(language);
    return chosen;
}

std::vector<std::string> MachineTranslationTool::Translate(const std::vector<std::string>& texts,
                                                           const std::string& code) const {
    const std::string text = AsLines(texts);
    LogStep("Translating " + code + " " + text);
    // The key is fetched outside the try block of TranslateTextJSON(), so its errors reach the
    // caller. A failed request gives an empty answer, which fails the count below, as callers send
    // at least one text.
    const std::string answer = TranslateTextJSON(ApiKey(), text, code);
    std::vector<std::string> lines = LinesOf(answer);
    LogStep(Format("{0} parsed response {1} {2}", this, lines.size(), answer));
    if (lines.size() != texts.size()) {  // nobody can tell which belongs to which
        Log::Warning(Format("{0} stays empty: {1} lines have come for {2} texts", code, lines.size(), texts.size()),
                     this);
        return {};
    }
    LogStep("Translating " + code + " done");
    return lines;
}

std::string MachineTranslationTool::ApiKey() const {
    // The address is judged before the key is even read.
    if (!KeepsSecrets(_service_address))
        throw std::runtime_error("The translation service needs an address that begins with https://");
    const char* key = std::getenv(kKeyVariable);
    // A variable that is set but empty counts as missing.
    if (!key || !*key)
        throw std::runtime_error(Format("Set {0} to the key of the translation account", kKeyVariable));
    return key;
}

bool MachineTranslationTool::CheckFolderOf(const std::string& file_path) const {
    const std::string folder = std::filesystem::path(file_path).parent_path();
    if (Files::FolderExists(folder))
        return true;
    Log::Warning(name() + " " + folder + " doesn't exist", this);
    return false;
}

// Callers build the text even when nothing is logged, so the flag saves the output but not the
// work of formatting.
void MachineTranslationTool::LogStep(const std::string& text) const {
    if (logs_every_step)
        Log::Message(text, this);
}

ASSET_CLASS(MachineTranslationTool);
