// Fetches files from the web while the game goes on: one by one, or in batches that are reported on as a whole.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/action.h"
#include "engine/device/http.h"

class Component;

class WebRequests {
public:
    // A request lives until its success or failure has been told.
    using Told = Callback<const std::shared_ptr<HttpRequest>&>;

    // The start is told at once, the end in a later frame. A file that was there stays until the new one is whole. When
    // the active scene goes, the download ends without a word.
    static void Download(const std::string& url, const std::string& file_path, Told on_start, Told on_success,
                         Told on_failure, HttpLimits limits = {});

private:
    static inline Ref<Component> _web_requests_mono_behaviour;
};

struct Download {
    std::string url;
    std::string file_path;
    std::weak_ptr<HttpRequest> download_request;  // while it runs
};

struct DownloadBatch {
    using Told = Callback<const DownloadBatch&>;

    std::vector<Download> downloads;
    Told on_start;    // for each download
    Told on_success;  // once all have arrived; never for an empty batch
    Told on_failure;  // for each that fails
    bool completed = false;
    bool failed = false;
    size_t arrived = 0;
};

class Downloader {
public:
    using Told = ::DownloadBatch::Told;

    static void DownloadFile(const std::string& url, const std::string& file_path, Told on_start, Told on_success,
                             Told on_failure, HttpLimits limits = {});
    static void DownloadBatch(std::vector<Download> downloads, Told on_start, Told on_success, Told on_failure,
                              HttpLimits limits = {});

private:
    // A batch of more downloads than this clears those that have ended from the history.
    static constexpr size_t _download_history_cutoff = 10;
    static inline std::vector<std::shared_ptr<::DownloadBatch>> _downloads;
};
