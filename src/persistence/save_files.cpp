/*
 * Reads and writes the save files in the data folder, with a backup beside them. Loader::Read
 * tries the main file, then the backup, and moves aside what it can't use. SaveBatch gathers
 * encrypted texts and writes them first under ".next" names; FileMoves then notes the renames in
 * moves.json and carries them out. When that is interrupted, the noted moves are completed before
 * the next batch is written, so that the files of a batch belong together.
 */
#include "persistence/save_files.h"

#include <filesystem>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/device/files.h"
#include "persistence/scrambler.h"

namespace {

const std::string kMovesFile = "moves.json";

std::string InDataFolder(const std::string& file) {
    return Files::DataFolder() + "/" + file;
}

// What the game can't read may still be mended by hand.
void SetAside(const std::string& path) {
    std::string kept = Format("{0}_damaged_{1:yyyy-MM-dd_HH-mm-ss}", path, Clock::UtcNow());
    try {
        Files::Move(path, kept);
        Log::Warning("The damaged file is kept as " + kept);
    } catch (const FileError& error) {
        // Only logged, so that Loader::Read can still go on to the backup.
        Log::Error(error.what());
    }
}

}  // namespace

std::optional<std::string> JSONLoader::Load(const std::string& path, bool encrypted) {
    if (!Files::FileExists(path))
        return {};
    return Scrambled(Files::Read(path), encrypted);
}

bool JSONLoader::Save(const std::string& path, const std::string& json, bool encrypt) {
    if (json.empty()) {  // no JSON: it would only destroy what is there
        Log::Warning("JSONLoader Save: dataAsJson is empty");
        return false;
    }
    try {
        Files::CreateFolder(std::filesystem::path(path).parent_path());
        Files::Write(path, Scrambled(json, encrypt));
        return true;
    } catch (const FileError& error) {
        Log::Warning(Format("Error Saving File {0} : {1}", path, error.what()));
        return false;
    }
}

// Load and Save both come through here, since the same operation encrypts and decrypts.
std::string JSONLoader::Scrambled(std::string text, bool is_scrambled) {
    return is_scrambled ? EncryptorDecryptor::EncryptDecrypt(std::move(text)) : text;
}

void JSONLoader::WarnOfFile(const std::string& path, const JsonError& error) {
    Log::Warning(Format("Error Deserializing File {0} : {1}", path, error.what()));
}
void JSONLoader::WarnOfText() {
    Log::Warning("[JSONLoader] Unable to convert this string to Data");
}

std::string Loader::GetFilePath(bool backup, const std::string& custom_save_location) const {
    return InDataFolder(FileName(backup, custom_save_location));
}
std::string Loader::FileName(bool backup, const std::string& custom_save_location) const {
    std::string folder = custom_save_location.empty() ? "" : custom_save_location + "/";
    return folder + _filePath + (backup ? "_backup.json" : ".json");
}

// The parser may be called twice, for the file and then for its backup, so it must not build on
// what a failed first try has left. It reports unfit text by throwing a JsonError; exceptions
// other than that and FileError go through to the caller.
bool Loader::Read(const std::function<void(std::string_view text)>& parse) const {
    bool is_there = false;
    for (bool backup : {false, true}) {
        std::string path = GetFilePath(backup);
        if (!Files::FileExists(path))
            continue;
        is_there = true;
        try {
            parse(EncryptorDecryptor::EncryptDecrypt(Files::Read(path)));
            if (backup)
                Log::Warning(
                    Format("[{0}] The file is missing or damaged: its backup of {1:yyyy-MM-dd HH:mm:ss} serves",
                           _filePath, Files::LastChange(path)));
            return true;
        } catch (const JsonError& error) {
            JSONLoader::WarnOfFile(path, error);
        } catch (const FileError& error) {
            Log::Warning(Format("[{0}] Load ERROR {1}", _filePath, error.what()));
        }
        // With the backup gone from its place, CheckIfShouldSaveBackup asks for a new one at the
        // next save.
        SetAside(path);
    }
    // A game that has just begun has no files yet.
    auto tell = is_there ? Log::Warning : Log::Message;
    if (!is_there)
        tell(Format("[{0}] Filepath not found", _filePath), nullptr);
    // The log function is called through a pointer, which knows no default arguments, so the
    // second one is spelled out.
    tell(_filePath + " Load: Data returned null", nullptr);
    return false;
}

bool Loader::CheckIfShouldSaveBackup() const {
    std::string path = GetFilePath(true);
    if (!Files::FileExists(path))
        return true;
    TimeSpan age = Clock::UtcNow() - Files::LastChange(path);
    // A backup 30 hours old is replaced and one of 5 hours stays, so it can outlast a bad save
    // made in between. An age of -2 hours also counts as outdated.
    return age > TimeSpan::FromDays(1) || age < TimeSpan();  // written while the clock was wrong
}

void Loader::Delete(const std::string& custom_save_location) const {
    try {
        // The backup goes first: if deleting stops halfway, the newer main file is left, and not
        // an old backup that Read would then bring back.
        for (bool backup : {true, false})
            Files::Delete(GetFilePath(backup, custom_save_location));
    } catch (const FileError& error) {
        Log::Warning(error.what());
    }
}

void SaveBatch::AddText(const Loader& file, std::string json) {
    // Encrypted here because Loader::Read decrypts whatever it finds.
    files_.push_back({file, EncryptorDecryptor::EncryptDecrypt(std::move(json))});
}

bool SaveBatch::CheckName(const std::string& custom_save_location) {
    // Without the second condition, a save called "moves.json" would put a folder where the list
    // of moves has to go.
    if (Files::IsPlainName(custom_save_location) && ToLower(custom_save_location).find(".json") == std::string::npos)
        return true;
    Log::Warning(Format("\"{0}\" can't be the name of a save", custom_save_location));
    return false;
}

bool SaveBatch::Write(const std::string& custom_save_location) const {
    if (!custom_save_location.empty() && !CheckName(custom_save_location))
        return false;
    bool is_written = false;
    try {
        // There is room for one list of moves only, and Run replaces it. So moves left over from
        // an interrupted save must be finished first.
        FileMoves::CompleteLast();
        if (!custom_save_location.empty())
            Files::CreateFolder(InDataFolder(custom_save_location));
        FileMoves::Moves moves;
        for (const File& file : files_) {
            std::string name = file.loader.FileName(false, custom_save_location);
            // Until the moves are run, the files in use stay untouched, so an error here leaves
            // the former save whole. For example, "slot1/world.json.next" is to become
            // "slot1/world.json".
            Files::Write(InDataFolder(name + ".next"), file.text);
            moves[name + ".next"] = name;
        }
        FileMoves::Run(moves);
        // Set before the backups are written: if one of them fails, there is a warning, but the
        // save itself counts as done.
        is_written = true;
        for (const File& file : files_)
            if (file.loader.CheckIfShouldSaveBackup())
                Files::Write(file.loader.GetFilePath(true), file.text);
    } catch (const FileError& error) {
        Log::Warning(Format("Error Saving File {0}", error.what()));
    }
    return is_written;
}

void FileMoves::Run(const Moves& moves) {
    // From here on the new save holds: once the list is stored, CompleteLast can finish the moves,
    // even after a restart.
    Files::Write(InDataFolder(kMovesFile), Json::Write(moves));
    CompleteLast();
}

// Can be repeated after an interruption, as a file that was moved already is passed over. One
// failed move doesn't hold up the others; their messages are gathered and thrown together at the
// end.
void FileMoves::CompleteLast() {
    auto moves = JSONLoader::LoadDataFromFilePath<Moves>(InDataFolder(kMovesFile), false);
    if (!moves)
        return;
    std::string wrong;
    for (const auto& [from, to] : *moves) {
        try {
            if (!Files::IsPlainPath(from) || !Files::IsPlainPath(to))
                throw FileError(Format("{0} to {1}: that is not within the folder of the saves", from, to));
            if (Files::FileExists(InDataFolder(from)))  // else it has arrived already
                Files::Move(InDataFolder(from), InDataFolder(to));
        } catch (const FileError& error) {
            wrong += error.what();
        }
    }
    Files::Delete(InDataFolder(kMovesFile));  // also when something was wrong, or no later save would get through
    if (!wrong.empty())
        throw FileError(wrong);
}
