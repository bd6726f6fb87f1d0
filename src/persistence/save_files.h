// Save files: each holds one container, scrambled, and has a backup that is about a day older at most.
//
//     Loader file("game_key", "world_1");        // game_key_world_1.json and game_key_world_1_backup.json
//     file.Load(data);
//
//     SaveBatch save;
//     save.Add(file, *data);
//     save.Add(other_file, *other_data);
//     bool all_is_written = save.Write();
#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/json.h"

// Whole files and texts in JSON, scrambled if the caller wants it so.
class JSONLoader {
public:
    // None when there is no such file. One that can't be read is a FileError.
    static std::optional<std::string> Load(const std::string& path, bool encrypted);
    // Makes the folder if need be. False when nothing was written; a file that was there is as it was.
    static bool Save(const std::string& path, const std::string& json, bool encrypt);

    template <class T>
    static std::string ToJson(const T& data) {
        return Json::Write(data);
    }
    // None when there is no such file or its text doesn't fit. One that can't be read is a FileError.
    template <class T>
    static std::optional<T> LoadDataFromFilePath(const std::string& path, bool encrypted) {
        std::optional<std::string> text = Load(path, encrypted);
        if (!text)
            return {};
        try {
            return Json::Read<T>(*text);
        } catch (const JsonError& error) {
            WarnOfFile(path, error);
            return {};
        }
    }
    // None when it is no JSON. If it is, but doesn't fit, that is a JsonError.
    template <class T>
    static std::optional<T> LoadDataFromString(const std::string& text, bool encrypted) {
        try {
            return Json::Read<T>(Scrambled(text, encrypted));
        } catch (const MalformedJson&) {
            WarnOfText();
            return {};
        }
    }

private:
    friend class Loader;
    static std::string Scrambled(std::string text, bool is_scrambled);
    static void WarnOfFile(const std::string& path, const JsonError& error);
    static void WarnOfText();
};

class Loader {
public:
    Loader(const std::string& game_key, const std::string& data_type_key) : _filePath(game_key + "_" + data_type_key) {}

    std::string GetFilePath(bool backup, const std::string& custom_save_location = {}) const;

    // Puts a new object in place of `data`, or leaves it and says so by false. A damaged file is set aside, and its
    // backup serves instead. So is one without a save version, however well it is formed.
    template <class T>
    bool Load(std::shared_ptr<T>& data) const {
        return Read([&](std::string_view text) {
            auto read = std::make_shared<T>();
            read->Save_Version.SetValue(kNoVersion);
            Json::Read(text, *read);
            if (read->Save_Version.Value() == kNoVersion)
                throw JsonError("it has no save version");
            data = std::move(read);
        });
    }
    bool CheckIfShouldSaveBackup() const;
    // The file and its backup.
    void Delete(const std::string& custom_save_location = {}) const;

private:
    friend class SaveBatch;
    static constexpr int kNoVersion = std::numeric_limits<int>::min();

    // Within the data folder.
    std::string FileName(bool backup, const std::string& custom_save_location = {}) const;
    bool Read(const std::function<void(std::string_view text)>& parse) const;

    std::string _filePath;
};

// Files that belong together. Whenever the program ends, the next start finds all of the old ones or all of the new.
class SaveBatch {
public:
    template <class T>
    void Add(const Loader& file, const T& data) {
        AddText(file, JSONLoader::ToJson(data));
    }
    // A save with a name of its own gets a folder with that name. False when nothing was written.
    bool Write(const std::string& custom_save_location = {}) const;
    // Whether a folder with this name lies beside the saves, and is in the way of none. If not, the log says so.
    static bool CheckName(const std::string& custom_save_location);

private:
    struct File {
        Loader loader;
        std::string text;  // scrambled
    };
    void AddText(const Loader& file, std::string json);

    std::vector<File> files_;
};

// Files that go to new places together, over those that are there. Whenever the program ends, the next start finds all
// of them in their old places or all in the new ones.
namespace FileMoves {

// From where to where, within the data folder. What leads out of it is refused.
using Moves = OrderedMap<std::string, std::string>;

// Throws a FileError.
void Run(const Moves& moves);
// Comes before any save file is read.
void CompleteLast();

}  // namespace FileMoves
