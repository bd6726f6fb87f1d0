#include "engine/core/content.h"

#include <filesystem>

const std::string& ContentFolder() {
    static const std::string folder = [] {
        std::error_code error;
        const auto beside = std::filesystem::read_symlink("/proc/self/exe", error).parent_path() / "content/";
        return !error && std::filesystem::is_directory(beside, error) ? beside.string() : GARDEN_ROOT "/content/";
    }();
    return folder;
}
