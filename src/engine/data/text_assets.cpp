/*
 * Reads a folder tree of texts into one sorted map and finds them there by path or by folder. The
 * pointers it gives out hold until Forget, as later loads move no entry.
 */
#include "engine/data/text_assets.h"

#include <filesystem>
#include <map>

#include "engine/data/named_things.h"
#include "engine/device/files.h"

namespace fs = std::filesystem;

namespace {

std::map<std::string, TextAsset, std::less<>> all;

const bool has_names = [] {
    static const NamedThings things{
        "text", [](std::string_view path) { return static_cast<void*>(TextAssets::Find(path)); },
        [](const void* text) -> const std::string& { return static_cast<const TextAsset*>(text)->path(); }};
    named_things<TextAsset> = &things;
    return true;
}();

}  // namespace

// path_ must be declared before name_, which is cut from it. Without a slash, npos + 1 is 0 and
// the whole path is the name.
TextAsset::TextAsset(std::string path, std::string text)
    : path_(std::move(path)), name_(path_.substr(path_.rfind('/') + 1)), text_(std::move(text)) {}

void TextAssets::Load(const std::string& folder) {
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file())
            continue;
        std::string path = fs::relative(entry.path(), folder).replace_extension().generic_string();
        // Of two files that differ only in their extension, the first one met stays.
        all.try_emplace(path, path, Files::Read(entry.path().string()));
    }
}

TextAsset* TextAssets::Find(std::string_view path) {
    auto found = all.find(path);
    return found == all.end() ? nullptr : &found->second;
}

std::vector<TextAsset*> TextAssets::In(std::string_view folder) {
    std::vector<TextAsset*> found;
    // "maps/first" takes "maps/first/a" but not "maps/first_b".
    for (auto& [path, text] : all)
        if (path.starts_with(folder) && (folder.empty() || path[folder.size()] == '/'))
            found.push_back(&text);
    return found;
}

void TextAssets::Forget() {
    all.clear();
}
