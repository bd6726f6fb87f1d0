/*
 * Brings a folder of files up to date with a manifest from the web. The manifest is first stored
 * under a temporary name and compared with the installed one, then the files that are due go to
 * the Downloader as one batch. Moving the temporary manifest over the installed one comes last,
 * because the installed one is the record of what the device already has. Failures end in
 * HandleFailure, which can run several times for one batch.
 */
#include "services/downloads/data_downloader.h"

#include <map>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/device/files.h"
#include "framework/event_channels.h"
#include "framework/shared_values.h"
#include "persistence/save_files.h"
#include "services/downloads/downloader.h"

namespace fs = std::filesystem;

namespace {

// None when there is none, or with a warning when it can't be read.
std::optional<DataDownloadLog> ReadLog(const fs::path& path) {
    try {
        return JSONLoader::LoadDataFromFilePath<DataDownloadLog>(path, false);
    } catch (const FileError& error) {
        Log::Warning(error.what());
        return {};
    }
}

// Keeps the entries that are unknown or have a higher version. With a at 3 and b at 2 installed, a
// list of a at 3, b at 4 and c at 1 is cut down to b and c.
std::vector<DataDownloadEntry> NewerEntries(std::vector<DataDownloadEntry> entries, const DataDownloadLog& installed) {
    // The keys are views into the strings of installed, so the map must not outlive it.
    std::map<std::string_view, int> versions;
    for (const DataDownloadEntry& entry : installed.files)
        versions.emplace(entry.key, entry.version);
    std::erase_if(entries, [&](const DataDownloadEntry& entry) {
        const auto known = versions.find(entry.key);
        // Only key and version are compared. A file that merely moves to another directory needs a
        // higher version to be fetched.
        return known != versions.end() && known->second >= entry.version;
    });
    return entries;
}

}  // namespace

void DataDownloadEntry::Fields(FieldList& field) {
    // These strings are the names in the JSON, both in the server's manifest and in the one
    // already installed.
    field("key", key);
    field("version", version);
    field("link", link);
    field("directory", directory);
}

void DataDownloadLog::Fields(FieldList& field) {
    field("version", version);
    field("files", files);
}

void DataDownloader::Started() {
    SetStatus(DownloadStatus::NotStarted);
    Downloader::DownloadFile(log_url, TempLogPath(), {this, &DataDownloader::SetStatus, DownloadStatus::DownloadingLog},
                             {this, &DataDownloader::HandleLogDownloaded}, {this, &DataDownloader::HandleFailure},
                             _log_limits);
}

void DataDownloader::HandleLogDownloaded() {
    const std::optional<DataDownloadLog> latest = ReadLog(TempLogPath());
    if (!latest) {
        HandleFailure();
        return;
    }
    // An unreadable manifest counts like a missing one here, and then all files are fetched,
    // whatever their versions.
    const std::optional<DataDownloadLog> installed = ReadLog(LogPath());
    if (!installed)
        DownloadFiles(latest->files);
    else if (latest->version > installed->version)
        DownloadFiles(NewerEntries(latest->files, *installed));
    else
        _data_download_succeeded->Raise(name());
}

void DataDownloader::DownloadFiles(const std::vector<DataDownloadEntry>& entries) {
    std::vector<Download> downloads;
    for (const DataDownloadEntry& entry : entries) {
        if (const auto path = PathOf(entry))
            downloads.push_back({entry.link, *path});
        else
            Log::Warning(Format("{0} refuses to store \"{1}\" in \"{2}\"", this, entry.key, entry.directory), this);
    }
    // One refused entry keeps the manifest from being installed, though the other files are still
    // fetched. Of five entries with one refused, four go into the batch, which gets an empty
    // callback in place of HandleSuccess.
    const size_t refused = entries.size() - downloads.size();
    Downloader::DownloadBatch(std::move(downloads),
                              {this, &DataDownloader::SetStatus, DownloadStatus::DownloadingFiles},
                              refused ? Downloader::Told() : Downloader::Told(this, &DataDownloader::HandleSuccess),
                              {this, &DataDownloader::HandleFailure}, _file_limits);
    // Comes after the batch, whose start sets the status to DownloadingFiles and would cover up
    // Failed.
    for (size_t i = 0; i < refused; ++i)
        HandleFailure();
}

void DataDownloader::HandleSuccess() {
    try {
        // If the move fails, the old manifest stays and the same files are due again. The events
        // wait until it is done, so their listeners find the new manifest in place.
        Files::Move(TempLogPath(), LogPath());
    } catch (const FileError& error) {
        Log::Warning(error.what(), this);
        HandleFailure();
        return;
    }
    SetStatus(DownloadStatus::Completed);
    _data_download_succeeded->Raise(name());
    _new_data_available->Raise(name());
}

void DataDownloader::HandleFailure() {
    SetStatus(DownloadStatus::Failed);
    _data_download_failed->Raise(name());
}

fs::path DataDownloader::BaseFolder() const {
    // An absolute right side replaces the left one in a std::filesystem path, so an absolute
    // _base_file_path takes the place of the default folder.
    return fs::path(Files::DataFolder() + "-downloads") / (_base_file_path ? _base_file_path->Value() : "");
}

std::optional<fs::path> DataDownloader::PathOf(const DataDownloadEntry& entry) const {
    std::error_code error;  // which gives empty paths, and those are not plain
    const fs::path base = fs::weakly_canonical(BaseFolder(), error);
    // First without its "..": links are followed only as far as the path exists.
    const fs::path wanted = (base / entry.directory / entry.key).lexically_normal();
    // Directory "levels" and key "a.json" give "levels/a.json", while "../x" gives "../x/a.json",
    // which leads out of the base.
    const fs::path within = fs::weakly_canonical(wanted, error).lexically_relative(base);
    if (!Files::IsPlainPath(within.native()))
        return {};
    // The first part alone is compared, so a directory named like a manifest is refused as well as
    // a file.
    const fs::path topmost = BaseFolder() / *within.begin();
    if (topmost == LogPath() || topmost == TempLogPath())
        return {};
    return BaseFolder() / within;
}
