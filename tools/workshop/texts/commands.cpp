// The commands for the translation sheets: what they lack, and a first translation of it.
#include <filesystem>
#include <set>

#include "engine/core/content.h"
#include "engine/core/format.h"
#include "engine/device/files.h"
#include "ui/texts/translations.h"
#include "workshop/texts/machine_translation_tool.h"
#include "workshop/workbench.h"

namespace {

MachineTranslationTool& Tool() {
    return *Assets::Get<MachineTranslationTool>("machine_translation_tool");
}

// Goes through all sheets before it answers, so one run lists the gaps of each.
bool CheckTexts(Call& call) {
    Workbench bench(call);
    auto& manager = *Assets::Get<TranslationManager>("translation_manager");
    Table table({"sheet", "texts", "empty cells"});
    bool is_complete = true;
    for (const SheetFile& sheet : Tool().LoadSheets()) {
        manager.SetLanguages(ReadTranslationSheet(sheet.Text()));
        std::string empty;
        for (const TranslationLanguage* language : manager._languages->Value()) {
            // A language that isn't loaded is reported as a whole if it is active and passed over
            // if not; its cells aren't looked at one by one.
            if (!language->is_loaded) {
                empty += language->is_active ? "all (" + language->language_code + ") " : "";
                continue;
            }
            for (size_t row : sheet.RowsWithout(sheet.ColumnOf(language->language_code)))
                empty += Format("{0} ({1}) ", sheet.Key(row), language->language_code);
        }
        // A comma left in a text splits its cell in two: under a heading of five cells such a row
        // has six. Without rows the body doesn't run, so CellCount(0) is never asked of an empty
        // sheet.
        for (size_t row = 0; row < sheet.RowCount(); ++row)
            if (sheet.CellCount(row) > sheet.CellCount(0))
                empty += Format("{0} (too many cells) ", sheet.Key(row));
        is_complete &= empty.empty();
        // The sizes are unsigned, so a sheet with fewer rows than the heading is raised to it
        // first: one row gives 2 - 2 = 0 texts, and ten give 8.
        table.Add({sheet.Name(),
                   Format("{0}", std::max(sheet.RowCount(), SheetFile::kHeadingRows) - SheetFile::kHeadingRows),
                   empty.empty() ? "none" : empty});
    }
    call.out << table;
    manager.OutputMissingTranslationIDs();
    return is_complete && bench.is_in_order();
}

void MakeDraft(const std::string& folder) {
    // The way from the texts to the draft starts with ".." when the draft lies outside. A folder
    // "new" within them gives "new", and the texts' own folder gives ".": both are refused.
    const auto way = std::filesystem::relative(std::filesystem::absolute(folder), ContentFolder() + "texts");
    if (!way.empty() && *way.begin() != "..")
        throw WrongCall("The game can't read a draft: it needs a folder outside the content's texts");
    Tool().DoTranslation(folder);
}

void FillSheets(Call& call) {
    // The cells that come back point into this vector, so it must neither grow nor move until the
    // files are written.
    std::vector<SheetFile> sheets = Tool().LoadSheets();
    Table table({"sheet", "key", "language", "translation"});
    // A sheet with many filled cells is still written once.
    std::set<const SheetFile*> changed;
    for (const auto& [sheet, row, column] : Tool().FillEmptyCells(sheets)) {
        table.Add({sheet->Name(), sheet->Key(row), sheet->Cell(0, column), sheet->Cell(row, column)});
        changed.insert(sheet);
    }
    if (changed.empty()) {
        call.messages << "No cell is filled\n";
        return;
    }
    call.out << table;
    // By now the service has been asked and the sheets in memory are filled; without --write they
    // are dropped after the table is shown.
    if (!call.Has(kWriteOption.name)) {
        call.messages << "No file is changed: --write does that\n";
        return;
    }
    for (const SheetFile* sheet : changed)
        Files::Write(sheet->path(), sheet->Text());
    call.messages << "The files are changed\n";
}

bool Translate(Call& call) {
    // Refused before anything is loaded or sent.
    if (call.Has("--draft") && call.Has(kWriteOption.name))
        throw WrongCall("A draft changes no sheet: it doesn't go with --write");
    Workbench bench(call);
    MachineTranslationTool& tool = Tool();
    // The options are set on the asset itself, since MakeDraft() and FillSheets() fetch the tool
    // anew through Tool(). What the call leaves out keeps its value from the content.
    tool._name_of_csv = call.Text("--sheet", tool._name_of_csv);
    tool._service_address = call.Text("--service", tool._service_address);
    tool.logs_every_step = call.Has("--log");
    tool.on_language_done = [&](int done, int all) { call.Progress("languages", done, all); };
    if (call.Has("--draft"))
        MakeDraft(call.Text("--draft"));
    else
        FillSheets(call);
    return bench.is_in_order();
}

const Command texts("texts", "finds texts that lack their row or a translation", {kContentOption}, CheckTexts);

const Command translate("translate",
                        std::string("fills the sheets' empty cells by a web service, whose key is in $") +
                            MachineTranslationTool::kKeyVariable,
                        {{"--service", "URL", "in place of the address in content/workshop/translation.json"},
                         {"--sheet", "FILE", "only this one, such as flora.csv"},
                         {"--draft", "FOLDER",
                          "translates all texts anew into a dated file there, and leaves the sheets alone"},
                         {"--log", "", "tells all that is read, sent and answered"},
                         kWriteOption,
                         kContentOption},
                        Translate);

}  // namespace
