/*
 * Keeps one replaceable folder path, worked out at first use.
 */
#include "engine/core/content.h"

#include <filesystem>

namespace {

std::string& Folder() {
    static std::string folder = [] {
        // With an error code the filesystem calls report failure instead of throwing, and the
        // project's folder is taken.
        std::error_code error;
        const auto beside = std::filesystem::read_symlink("/proc/self/exe", error).parent_path() / "content/";
        return !error && std::filesystem::is_directory(beside, error) ? beside.string() : GARDEN_ROOT "/content/";
    }();
    return folder;
}

}  // namespace

const std::string& ContentFolder() {
    return Folder();
}

void SetContentFolder(const std::string& folder) {
    Folder() = folder;
}
