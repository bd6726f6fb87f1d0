// Has a translation service on the web make a first version of the game's texts, for a translator to go over.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/data/asset.h"
#include "engine/device/http.h"
#include "workshop/texts/sheet_file.h"

class TranslationLanguage;
class TranslationLanguages;

// A language that fails is a warning in the log and stays empty; the others go on.
class MachineTranslationTool : public Asset {
public:
    // The account's key stands in no file, and in no line of the log.
    static constexpr const char* kKeyVariable = "GARDEN_TRANSLATION_KEY";

    std::string _name_of_csv = "*";  // all sheets
    TranslationLanguages* _translation_languages = nullptr;
    std::vector<std::string> _service_supported_languages;  // their codes, in upper case
    std::string sub_path;                                   // of the sheets, within the content
    std::string _service_address;
    HttpLimits _limits{.most_bytes = 4'000'000};

    bool logs_every_step = false;  // with all that is read, sent and answered
    std::function<void(int done, int all)> on_language_done = [](int, int) {};

    struct FilledCell {
        SheetFile* sheet;
        size_t row, column;
    };

    std::vector<SheetFile> LoadSheets() const;
    // Translates every row into a dated file in the folder: one line, with ";" behind each cell.
    void DoTranslation(const std::string& output_folder) const;
    // Translates only what the sheets lack. It saves nothing.
    std::vector<FilledCell> FillEmptyCells(std::vector<SheetFile>& sheets) const;

    // One request. Empty when it fails.
    std::string TranslateTextJSON(const std::string& apiKey, const std::string& text,
                                  const std::string& targetLanguage) const;
    // Empty when it can't be read.
    std::string LoadInputFromFile(const std::string& filePath) const;
    void SaveOutputToFile(const std::string& output, const std::string& filePath) const;

    void Fields(FieldList& field) override;

private:
    std::vector<const TranslationLanguage*> ChosenLanguages() const;
    // One for each text, or none at all.
    std::vector<std::string> Translate(const std::vector<std::string>& texts, const std::string& code) const;
    // Throws when there is none, or no address that it may be sent to.
    std::string ApiKey() const;
    bool CheckFolderOf(const std::string& file_path) const;
    void LogStep(const std::string& text) const;
};
