// The game's files: read and written whole, as bytes.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/date_time.h"

// Says which path and why.
struct FileError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// What cannot be done throws a FileError.
namespace Files {

// Where the game keeps the player's things, without a slash at the end: "garden" in the desktop's folder for such data.
const std::string& DataFolder();
void SetDataFolder(const std::string& folder);
// Keeps it for this program alone, until it is released or the program ends in whatever way. False: another has it.
bool ClaimDataFolder();
void ReleaseDataFolder();

std::string Read(const std::string& path);
// Whoever reads finds the old content or all of the new one, also when the machine stops in the middle.
void Write(const std::string& path, std::string_view bytes);
bool FileExists(const std::string& path);
bool FolderExists(const std::string& path);
// With its parents. One that is there is fine.
void CreateFolder(const std::string& path);
// A file that isn't there is fine.
void Delete(const std::string& path);
// Takes the place of a file that is there already.
void Move(const std::string& from, const std::string& to);
// Names, in order, of what lies directly in the folder.
std::vector<std::string> FilesIn(const std::string& folder);
std::vector<std::string> FoldersIn(const std::string& folder);
// By the game's clock if the game wrote it.
DateTime LastChange(const std::string& path);

// For names that somebody typed or sent: whether this is one plain name, which can't lead out of its folder.
bool IsPlainName(std::string_view name);
// The same for names joined by slashes, such as "music/summer.ogg".
bool IsPlainPath(std::string_view path);

}  // namespace Files
