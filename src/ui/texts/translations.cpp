/*
 * Puts the chosen language into the texts. Load waits for the player's data, HandleLoad picks the
 * language by its saved id, and SetLanguage reads the sheet and writes its column into the
 * TranslationData with matching ids. SetNewLanguage and LanguageManager::Check only save an id, so
 * Check has to run before HandleLoad reads it. TranslateTextController copies a text to its label
 * when it starts, so the texts should be written by then.
 */
#include "ui/texts/translations.h"

#include <algorithm>
#include <unordered_map>

#include "engine/canvas/label.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/data/text_assets.h"
#include "engine/device/facts.h"
#include "engine/render/font.h"

namespace {

constexpr const char* kLanguageKey = "translation_language";
constexpr const char* kCheckedKey = "translation_checked";

int ColumnOf(const TranslationSheet& sheet, const TranslationLanguage& language) {
    // The first row holds the language codes, and the index found there serves for the cells of
    // all other rows. The sheet must have a row; the callers turn away an empty one first.
    const auto& codes = sheet.front();
    auto found = std::find(codes.begin(), codes.end(), language.language_code);
    return found == codes.end() ? -1 : int(found - codes.begin());
}

// One below the other, under the two rows of the first that name the languages.
TranslationSheet ReadAllSheets() {
    TranslationSheet all;
    for (const TextAsset* file : TextAssets::In("Translations")) {
        TranslationSheet sheet = ReadTranslationSheet(file->text());
        // Left in, this empty row would stand in the middle of the joined sheet, where the check
        // for td_ would reject everything.
        if (sheet.size() > 2 && sheet.back() == std::vector<std::string>{""})  // behind the last end of a row
            sheet.pop_back();
        // Columns are found through the first sheet's header alone, so a sheet with another header
        // would put texts under the wrong language. It is left out whole.
        if (sheet.size() < 2 || (!all.empty() && sheet[0] != all[0]))
            Log::Error(Format("{0} must begin with the same languages as the other sheets", file));
        else
            all.insert(all.end(), sheet.begin() + (all.empty() ? 0 : 2), sheet.end());
    }
    return all;
}

}  // namespace

void TranslationData::Load(std::string new_text, bool new_is_right_to_left) {
    text = std::move(new_text);
    is_right_to_left = new_is_right_to_left;
}

bool TranslationData::HasCustomFontAsset() const {
    // Each link may be null: the manager is an optional field, and there is no current language
    // after a reset.
    return _translation_manager && _translation_manager->curr_language &&
           _translation_manager->curr_language->uses_custom_font_asset;
}

const Font* TranslationData::GetCustomFontAsset() const {
    return HasCustomFontAsset() ? _translation_manager->curr_language->font_asset : nullptr;
}

void TranslationData::Fields(FieldList& field) {
    field("id", id);
    field("text", text);
    field("is_right_to_left", is_right_to_left);
    field.Optional("_translation_manager", _translation_manager);
}

void TranslationLanguage::Fields(FieldList& field) {
    field("id", id);
    field("display_name", display_name);
    field("language_code", language_code);
    field("is_active", is_active);
    field("is_loaded", is_loaded);
    field("is_right_to_left", is_right_to_left);
    field("system_language", system_language);
    field("uses_custom_font_asset", uses_custom_font_asset);
    field.Optional("font_asset", font_asset);
}

void TranslationManager::Load() {
    _persistent_data->data->IsLoaded(Callback<>(this, &TranslationManager::HandleLoad));
}

void TranslationManager::HandleLoad() {
    const std::string id = _persistent_data->data->strings.GetAndSaveDefault(kLanguageKey, _default_language->id);
    auto& languages = _languages->Value();
    auto chosen = std::find_if(languages.begin(), languages.end(), [&](auto* language) { return language->id == id; });
    // A saved id that no language in the list has leads back to the default.
    SetLanguage(chosen == languages.end() ? _default_language : *chosen);
}

void TranslationManager::SetLanguage(TranslationLanguage* language) {
    // The sheet isn't read again for the same language. After a reset curr_language is null, so
    // the next load does the work anew.
    if (language == curr_language)
        return;
    // Must be set before the sheet is fetched: GetLanguageData compares it with the default, and
    // the update takes its column from it.
    curr_language = language;
    UpdateTranslationDatasOneSheet(GetLanguageData());
}

void TranslationManager::SetNewLanguage(const TranslationLanguage& language) {
    _persistent_data->data->strings.Set(kLanguageKey, language.id);
}

// Empty when there is none.
TranslationSheet TranslationManager::GetLanguageData() {
    if (_translation_csv_name == "*")
        return ReadAllSheets();
    if (const TextAsset* file = TextAssets::Find("Translations/" + _translation_csv_name))
        return ReadTranslationSheet(file->text());
    Log::Message(name() + " File doesn't exist", this);
    // SetLanguage comes back to this method through the nested call. By then curr_language is the
    // default, so the second pass ends here instead of going on forever.
    if (curr_language == _default_language)
        Log::Warning(name() + " No translation default language exists", this);
    else
        SetLanguage(_default_language);
    return {};
}

void TranslationManager::UpdateTranslationDatasOneSheet(const TranslationSheet& sheet) {
    if (sheet.empty()) {
        Log::Warning(name() + " No translation data found", this);
        return;
    }
    // All these keys are checked before the first text is written, so one bad key leaves every
    // text as it was. The last row is left out, because a sheet that ends with its row marker has
    // an empty one there.
    for (size_t row = 2; row + 1 < sheet.size(); ++row)
        if (sheet[row][0].find("td_") == std::string::npos) {
            Log::Error(Format("WARNING!!! {0} key doesn't start with td_ {1} {2}", this, int(row), sheet[row][0]),
                       this);
            return;
        }
    int column = ColumnOf(sheet, *curr_language);
    if (column < 0) {
        Log::Warning(name() + " No translation data found for " + curr_language->language_code, this);
        return;
    }

    std::unordered_map<std::string, TranslationData*> by_id;
    // Of several texts with the same id, emplace keeps the first, and only that one is updated.
    for (TranslationData* data : _translation_datas->Value())
        by_id.emplace(data->id, data);
    for (size_t row = 0; row < sheet.size(); ++row) {
        const std::string& key = sheet[row][0];
        if (key.empty()) {
            Log::Message(Format("{0} Empty translation line {1}, continuing", this, int(row)), this);
            continue;
        }
        auto found = by_id.find(key);
        if (found == by_id.end()) {
            // The two header rows are expected to match no text and pass silently. The condition
            // also guarantees that there is a previous row to name.
            if (row > 1)
                Log::Warning(Format("{0} No translation data for key ({1}): {2} previous key {3}", this, int(row), key,
                                    sheet[row - 1][0]),
                             this);
            continue;
        }
        // A row that is too short ends the whole update: texts from earlier rows already have the
        // new language, later ones keep what they hold.
        if (column >= int(sheet[row].size())) {
            Log::Error(Format("{0} Index will be outside of bounds {1} of {2}", this, column, int(row)), this);
            return;
        }
        // A broken escape costs only its own text; the loop goes on with the next row.
        try {
            std::string text = ReadTranslationCell(sheet[row][size_t(column)]);
            if (text.empty()) {
                Log::Warning(Format("{0} No text for {1} in {2}", this, key, curr_language->language_code), this);
                // The first language steps in, and the key when that cell is empty too. A cell of
                // nothing but quotes and blanks also counts as having no text.
                text = sheet[row][1].empty() ? key : ReadTranslationCell(sheet[row][1]);
            }
            found->second->Load(std::move(text), curr_language->is_right_to_left);
        } catch (const std::exception& error) {
            Log::Message("Error Translating text: " + std::string(error.what()) + " for " + key, this);
        }
    }
}

void TranslationManager::SetLanguages(const TranslationSheet& sheet) {
    if (sheet.empty()) {
        SetLanguage(_default_language);
        return;
    }
    for (TranslationLanguage* language : _languages->Value()) {
        // Column 0 holds the keys, so a language counts only from column 1 on; -1 means that it is
        // absent.
        language->is_loaded = language->is_active && ColumnOf(sheet, *language) > 0;
        if (language->is_active && !language->is_loaded)
            Log::Warning(Format("{0} {1} not found in columns... setting inactive", this, language), this);
    }
    // Without the default there is nothing to fall back on, so the current language stays.
    if (ColumnOf(sheet, *_default_language) <= 0) {
        Log::Message(name() + " Bad Error: Default language not found in columns... ", this);
        _default_language->is_loaded = false;
        return;
    }
    if (!curr_language || ColumnOf(sheet, *curr_language) > 0)
        return;
    if (curr_language == _default_language)
        Log::Warning(name() + " No translation default language exists", this);
    else
        SetLanguage(_default_language);
}

void TranslationManager::OutputMissingTranslationIDs() {
    TranslationSheet sheet = GetLanguageData();
    int count = 0;
    std::string missing;
    // Each row has at least one cell, so row[0] is there. With an empty sheet every id is reported
    // as missing. Fetching the sheet may also switch to the default language when the file isn't
    // found.
    for (const TranslationData* data : _translation_datas->Value())
        if (std::none_of(sheet.begin(), sheet.end(), [&](const auto& row) { return row[0] == data->id; })) {
            ++count;
            missing += data->id + "\n";
        }
    Log::Message(Format("Missing Keys: {0}", count), this);
    Log::Message(missing, this);
}

void TranslationManager::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("_persistent_data", _persistent_data);
    field("_languages", _languages);
    field("_default_language", _default_language);
    field("_translation_datas", _translation_datas);
    field("_translation_csv_name", _translation_csv_name);
}

void LanguageManager::Check() {
    auto& bools = _persistent_data->data->bools;
    if (bools.Get(kCheckedKey))
        return;
    // Set before the device's language is looked at, so an unknown language also uses up the only
    // attempt.
    bools.Set(kCheckedKey, true);
    const std::string& spoken = Facts::Get().language;
    if (spoken.empty())
        return;
    auto& languages = _languages->Value();
    auto found = std::find_if(languages.begin(), languages.end(),
                              [&](const TranslationLanguage* language) { return language->system_language == spoken; });
    // The default needs no entry, since HandleLoad passes its id as the default value anyway.
    if (found != languages.end() && *found != _default_language)
        _persistent_data->data->strings.Set(kLanguageKey, (*found)->id);
}

void TranslateTextController::Started() {
    if (!_translation_data)
        Log::Warning(name() + " Null translation data", this);
    // The text is read at this moment; a later change to the data doesn't reach the label from
    // here. The fallback is shown left to right.
    _text->SetText(_translation_data ? _translation_data->text : _fallback_text,
                   _translation_data && _translation_data->is_right_to_left);
}

ASSET_CLASS(SharedTranslationData);
ASSET_CLASS(TranslationData);
ASSET_CLASS(TranslationDatas);
ASSET_CLASS(TranslationLanguage);
ASSET_CLASS(TranslationLanguages);
ASSET_CLASS(TranslationManager);
