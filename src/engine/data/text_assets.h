// Texts that come with the game as they are: the translation sheet, the maps.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ref.h"

class TextAsset final : public Thing {
public:
    TextAsset(std::string path, std::string text);

    // "flora" for the file Translations/flora.csv.
    const std::string& name() const override { return name_; }
    // "Translations/flora". Assets name it by this.
    const std::string& path() const { return path_; }
    const std::string& text() const { return text_; }

private:
    std::string path_;
    std::string name_;
    std::string text_;
};

namespace TextAssets {

// Reads each file in the folder and below.
void Load(const std::string& folder);
// None when there is none.
TextAsset* Find(std::string_view path);
// All below a folder such as "maps/first", sorted by path.
std::vector<TextAsset*> In(std::string_view folder);
void Forget();

}  // namespace TextAssets
