/*
 * Makes a TranslationData for each td_ row of the translation sheets before the assets load, and
 * finds texts by name. A static initializer registers that step with Assets::BeforeLoad, and the
 * step installs the name lookup before it reads the sheets. Rows and failed lookups both end in
 * MakeText, which also adds the text to one shared list.
 */
#include "ui/texts/texts.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/data/text_assets.h"

namespace {

TranslationData& MakeText(const std::string& id, std::string text) {
    constexpr const char* kAll = "translation_datas";
    auto* all = Assets::Find<TranslationDatas>(kAll);
    if (!all)
        all = Assets::Create<TranslationDatas>(kAll);
    auto* data = Assets::Create<TranslationData>(id);
    data->id = id;
    data->text = std::move(text);
    all->Value().push_back(data);
    return *data;
}

TranslationData* FindText(std::string_view id) {
    if (auto* data = Assets::Find<TranslationData>(id))
        return data;
    Log::Error(Format("There is no text {0}", id));
    // The made text is found by the next lookup, so a lost name is logged once and shows itself.
    return &MakeText(std::string(id), std::string(id));
}

// In the first language, until the player's is known.
void MakeTexts(const TextAsset& file) {
    const TranslationSheet sheet = ReadTranslationSheet(file.text());
    // Rows 0 and 1 name the languages, so texts begin at index 2.
    for (size_t i = 2; i < sheet.size(); ++i) {
        const std::vector<std::string>& row = sheet[i];
        if (row[0].find("td_") == std::string::npos)
            continue;
        if (Assets::Find<TranslationData>(row[0])) {
            Log::Error(Format("{0} has {1} twice", &file, row[0]));
            continue;
        }
        std::string text;
        try {
            // A row without a second cell throws here just as a broken escape does; either way the
            // text stays empty and the name takes its place.
            text = ReadTranslationCell(row.at(1));
        } catch (const std::exception&) {  // the language's own reading tells
        }
        MakeText(row[0], text.empty() ? row[0] : text);
    }
}

const bool texts_need_no_files = [] {
    Assets::BeforeLoad().Add([] {
        // Also where a file names one.
        static const NamedThings things{
            "text", [](std::string_view id) { return static_cast<void*>(FindText(id)); },
            [](const void* data) -> const std::string& { return static_cast<const TranslationData*>(data)->name(); }};
        named_things<TranslationData> = &things;
        for (const TextAsset* file : TextAssets::In("Translations"))
            MakeTexts(*file);
    });
    return true;
}();

}  // namespace

TextName::operator TranslationData*() const {
    return FindText(id);
}
