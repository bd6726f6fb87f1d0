/*
 * Does the game's file work with POSIX calls and std::filesystem, and reports what fails as a
 * FileError that names the path. Descriptors belong to a small class that closes them when it goes
 * out of scope. New content is written beside the old file and then renamed over it. The data
 * folder is settled and created when it is first asked for, and the claim on it is a lock that
 * lives as long as a descriptor kept here.
 */
#include "engine/device/files.h"

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <optional>

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

std::string data_folder;

[[noreturn]] void Fail(const std::string& path, const std::string& reason) {
    throw FileError(path + ": " + reason);
}
void Check(const std::string& path, const std::error_code& error) {
    if (error)
        Fail(path, error.message());
}

// Keeps a reference to the path, so the caller's string must outlive it. For the claimed folder
// that is the global data_folder.
class OpenFile {
public:
    // O_CLOEXEC keeps the descriptor, and with it the lock on the data folder, from programs
    // started by this one.
    OpenFile(const std::string& path, int flags) : path_(path), number_(open(path.c_str(), flags | O_CLOEXEC, 0666)) {
        Check(number_ >= 0);
    }
    ~OpenFile() { close(number_); }
    OpenFile(const OpenFile&) = delete;

    // Takes its reason from errno, so it must come right after the call it judges.
    void Check(bool went_well) const {
        if (!went_well)
            Fail(path_, std::strerror(errno));
    }
    int number() const { return number_; }

private:
    const std::string& path_;
    int number_;
};

std::optional<OpenFile> claimed_folder;

// A relative XDG_DATA_HOME is passed over. Without HOME the user's entry in the password database
// decides, and at last the working folder.
std::string UsualDataFolder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    if (data && *data == '/')
        return data + std::string("/garden");
    const char* home = std::getenv("HOME");
    if (!home || !*home) {
        const passwd* player = getpwuid(getuid());
        home = player ? player->pw_dir : ".";
    }
    return home + std::string("/.local/share/garden");
}

const DateTime kUnixStart(1970, 1, 1);

// A tick is 100 nanoseconds: 15,000,000 ticks after 1970 become 1 second and 500,000,000
// nanoseconds. Earlier dates become 1970, which keeps both parts from being negative.
timespec AsFileTime(DateTime date) {
    int64_t ticks = std::max(date, kUnixStart).ticks - kUnixStart.ticks;
    return {ticks / TimeSpan::kSecond, ticks % TimeSpan::kSecond * 100};
}

std::vector<std::string> NamesIn(const std::string& folder,
                                 bool (fs::directory_entry::*is_wanted)(std::error_code&) const) {
    std::error_code error;
    std::vector<std::string> names;
    fs::directory_iterator entry(folder, error);
    for (; !error && entry != fs::directory_iterator(); entry.increment(error)) {
        std::error_code ignored;  // a link to nowhere is neither file nor folder
        if ((*entry.*is_wanted)(ignored))
            names.push_back(entry->path().filename());
    }
    // An error also ends the loop, so a list cut short is thrown away here rather than returned.
    Check(folder, error);
    // The system gives the names in no certain order.
    std::sort(names.begin(), names.end());
    return names;
}

}  // namespace

const std::string& Files::DataFolder() {
    if (data_folder.empty()) {
        try {
            SetDataFolder(UsualDataFolder());
        } catch (const FileError& error) {
            throw FileError(
                std::string("The game has no place for its saves. Set XDG_DATA_HOME to a folder that can be "
                            "written. ") +
                error.what());
        }
    }
    return data_folder;
}
void Files::SetDataFolder(const std::string& folder) {
    CreateFolder(folder);
    // Set only after the folder could be made, so a failure leaves the former one in place.
    data_folder = folder;
}

bool Files::ClaimDataFolder() {
    // emplace closes an earlier claim first; otherwise a second call would be refused by this
    // program's own lock.
    claimed_folder.emplace(DataFolder(), O_RDONLY | O_DIRECTORY);
    // A disk that knows no locks must not keep the player out.
    return flock(claimed_folder->number(), LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}
void Files::ReleaseDataFolder() {
    claimed_folder.reset();
}

std::string Files::Read(const std::string& path) {
    OpenFile file(path, O_RDONLY);
    std::string bytes;
    struct stat facts {};
    file.Check(fstat(file.number(), &facts) == 0);
    // A file of 100 bytes gets room for 101: the first read brings 100, the second finds the end.
    // The extra byte also lets files that report a size of 0 be read, as the buffer can then
    // double.
    bytes.resize(size_t(facts.st_size) + 1);  // one more, to meet the end without another round
    size_t size = 0;
    while (true) {
        ssize_t count = read(file.number(), bytes.data() + size, bytes.size() - size);
        if (count < 0 && errno == EINTR)
            continue;
        file.Check(count >= 0);
        if (count == 0)
            break;
        size += size_t(count);
        if (size == bytes.size())
            bytes.resize(size * 2);
    }
    bytes.resize(size);
    return bytes;
}

void Files::Write(const std::string& path, std::string_view bytes) {
    // In the same folder, because rename can't cross from one file system to another.
    std::string neighbour = path + ".new";
    try {
        OpenFile file(neighbour, O_WRONLY | O_CREAT | O_TRUNC);
        while (!bytes.empty()) {
            ssize_t count = write(file.number(), bytes.data(), bytes.size());
            if (count < 0 && errno == EINTR)
                continue;
            file.Check(count >= 0);
            // write may take less than it was offered; the rest goes in the next round.
            bytes.remove_prefix(size_t(count));
        }
        // The game's clock may differ from the system's, and LastChange has to answer by the
        // former.
        timespec now = AsFileTime(Clock::UtcNow());
        timespec times[] = {now, now};
        file.Check(futimens(file.number(), times) == 0);
        // Before the rename, or after a crash the name could lead to content that never reached
        // the disk.
        file.Check(fsync(file.number()) == 0);
    } catch (const FileError&) {
        unlink(neighbour.c_str());
        throw;
    }
    Move(neighbour, path);
}

bool Files::FileExists(const std::string& path) {
    std::error_code error;
    return fs::is_regular_file(path, error);
}
bool Files::FolderExists(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}

void Files::CreateFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    Check(path, error);
}
void Files::Delete(const std::string& path) {
    if (unlink(path.c_str()) != 0 && errno != ENOENT)
        Fail(path, std::strerror(errno));
}
void Files::Move(const std::string& from, const std::string& to) {
    if (rename(from.c_str(), to.c_str()) != 0)
        Fail(from + " to " + to, std::strerror(errno));
}

std::vector<std::string> Files::FilesIn(const std::string& folder) {
    return NamesIn(folder, &fs::directory_entry::is_regular_file);
}
std::vector<std::string> Files::FoldersIn(const std::string& folder) {
    return NamesIn(folder, &fs::directory_entry::is_directory);
}

DateTime Files::LastChange(const std::string& path) {
    struct stat facts {};
    if (stat(path.c_str(), &facts) != 0)
        Fail(path, std::strerror(errno));
    // The way back from AsFileTime; what is finer than a tick is cut off.
    return kUnixStart + TimeSpan{facts.st_mtim.tv_sec * TimeSpan::kSecond + facts.st_mtim.tv_nsec / 100};
}

// Bytes are compared as unsigned, since letters beyond ASCII could otherwise be negative and pass
// for control characters.
bool Files::IsPlainName(std::string_view name) {
    return !name.empty() && name.size() <= 200 && name != "." && name != ".." &&
           std::none_of(name.begin(), name.end(), [](unsigned char c) { return c < ' ' || c == '/' || c == '\\'; });
}
// "music/summer.ogg" is tested as "music" and "summer.ogg". A slash at either end, or two in a
// row, leaves an empty part and fails.
bool Files::IsPlainPath(std::string_view path) {
    for (size_t slash; (slash = path.find('/')) != std::string_view::npos; path.remove_prefix(slash + 1))
        if (!IsPlainName(path.substr(0, slash)))
            return false;
    return IsPlainName(path);
}
