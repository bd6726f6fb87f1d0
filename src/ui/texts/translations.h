// Every text that the player reads, in the language of his choice. The sheet "Translations/…" has them all, and
// texts.h their names.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "framework/shared_collections.h"
#include "persistence/save_containers.h"
#include "ui/texts/translation_sheet.h"

class Font;
class Label;
class TranslationLanguage;
class TranslationManager;

class TranslationData : public Asset {
public:
    std::string id;    // its row in the sheet; contains "td_"
    std::string text;  // the designer's until the sheet has been read
    bool is_right_to_left = false;
    TranslationManager* _translation_manager = nullptr;

    void Load(std::string new_text, bool new_is_right_to_left);
    bool HasCustomFontAsset() const;
    const Font* GetCustomFontAsset() const;

    void Fields(FieldList& field) override;
};

// For a text that may be missing.
inline std::string TextOr(const TranslationData* td, std::string_view otherwise = {}) {
    return td ? td->text : std::string(otherwise);
}

class TranslationLanguage : public Asset {
public:
    std::string id;             // in the player's settings
    std::string display_name;   // in the language itself
    std::string language_code;  // of its column
    bool is_active = true;      // offered to the player
    bool is_loaded = false;     // the sheet has its column
    bool is_right_to_left = false;
    std::string system_language;  // the device's code for it
    bool uses_custom_font_asset = false;
    const Font* font_asset = nullptr;

    bool IsLoadedAndActive() const { return is_loaded && is_active; }

    void Fields(FieldList& field) override;
};

class TranslationDatas : public SharedList<TranslationData*> {};
class SharedTranslationData : public SharedList<TranslationData*> {};
class TranslationLanguages : public SharedList<TranslationLanguage*> {};

// Writes the chosen language into all texts when a world is loaded. Whatever is wrong with the sheet, the texts that it
// doesn't reach keep what they hold.
class TranslationManager : public StateDataAsset {
public:
    TranslationLanguage* curr_language = nullptr;  // of the texts as they stand; none after a reset
    UserDataPersistentContainer* _persistent_data = nullptr;
    TranslationLanguages* _languages = nullptr;
    TranslationLanguage* _default_language = nullptr;
    TranslationDatas* _translation_datas = nullptr;
    std::string _translation_csv_name;  // "*" for all sheets

    // As soon as the player's settings are there.
    void Load();
    void SetLanguage(TranslationLanguage* language);
    // Only notes the choice: it counts from the next load on.
    void SetNewLanguage(const TranslationLanguage& language);
    bool IsEnglish() const { return curr_language && curr_language->language_code == "en"; }

    // --- For the designer

    // Marks the languages that the sheet has.
    void SetLanguages(const TranslationSheet& sheet);
    void OutputMissingTranslationIDs();

    void ResetUnconditional() override { curr_language = nullptr; }
    void ResetConditional() override {}
    void Fields(FieldList& field) override;

private:
    void HandleLoad();
    TranslationSheet GetLanguageData();
    void UpdateTranslationDatasOneSheet(const TranslationSheet& sheet);
};

// On the very first run the game speaks the device's language.
class LanguageManager : public Component {
public:
    UserDataPersistentContainer* _persistent_data = nullptr;
    TranslationLanguages* _languages = nullptr;
    TranslationLanguage* _default_language = nullptr;
    NEEDS(_persistent_data, _languages);

    // Before the texts are loaded, and with the player's settings there.
    void Check();
};

// Lets a label say always the same.
class TranslateTextController : public Component {
public:
    Ref<Label> _text;
    TranslationData* _translation_data = nullptr;
    std::string _fallback_text;
    NEEDS(_text);

protected:
    void Started() override;
};
