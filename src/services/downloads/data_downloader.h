// Keeps files on the device as new as those on a web server. The server's manifest, the download log, lists them with
// their versions. No scene has a DataDownloader as long as the game has no such server.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/fields.h"
#include "engine/device/http.h"
#include "engine/scene/component.h"

class GameEvent;
class SharedString;

struct DataDownloadEntry {
    std::string key;  // the file's name
    int version = 0;
    std::string link;
    std::string directory;  // within the base folder

    void Fields(FieldList& field);
};

struct DataDownloadLog {
    int version = 0;
    std::vector<DataDownloadEntry> files;

    void Fields(FieldList& field);
};

enum class DownloadStatus { NotStarted, DownloadingLog, DownloadingFiles, Completed, Failed };

// Looks for new files when it starts. A manifest is installed only once all its files have arrived, so what fails is
// tried again at the next start.
// In no scene.
class DataDownloader : public Component {
public:
    // The server may write anything in here. None, or a relative one, is taken from a folder beside that of the saves.
    SharedString* _base_file_path = nullptr;
    std::string log_url;
    std::string log_file_name;  // without ".json"
    HttpLimits _log_limits{.most_bytes = 1'000'000};
    HttpLimits _file_limits;
    GameEvent* _data_download_succeeded = nullptr;
    GameEvent* _data_download_failed = nullptr;
    GameEvent* _new_data_available = nullptr;
    NEEDS(_data_download_succeeded, _data_download_failed, _new_data_available);

    DownloadStatus GetStatus() const { return _download_status; }

protected:
    void Started() override;

private:
    void HandleLogDownloaded();
    void DownloadFiles(const std::vector<DataDownloadEntry>& entries);
    void HandleSuccess();
    void HandleFailure();
    void SetStatus(DownloadStatus status) { _download_status = status; }

    std::filesystem::path BaseFolder() const;
    std::filesystem::path LogPath() const { return BaseFolder() / (log_file_name + ".json"); }
    std::filesystem::path TempLogPath() const { return BaseFolder() / (log_file_name + "_temp.json"); }
    // None when it would lie outside the base folder, or in the place of a manifest.
    std::optional<std::filesystem::path> PathOf(const DataDownloadEntry& entry) const;

    DownloadStatus _download_status = DownloadStatus::NotStarted;
};
