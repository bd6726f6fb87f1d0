/*
 * Runs each download as a routine on a shared host component and reports on them in batches. A
 * single file is a batch of one, so both ways pass through the same counting. The handlers of the
 * single requests own their batch together with the history, so it outlives the call that made it.
 */
#include "services/downloads/downloader.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/scene/routine.h"
#include "engine/scene/scene_object.h"

namespace {

// Needed only because a routine has to be started on a component.
class WebRequestsHost : public Component {};

// Takes its arguments by value because the routine goes on after the caller has returned, when
// references would dangle.
Routine Fetch(std::string url, std::string file_path, WebRequests::Told on_start, WebRequests::Told on_success,
              WebRequests::Told on_failure, HttpLimits limits) {
    const auto request = std::make_shared<HttpRequest>(HttpRequest::Fetch(url, file_path, limits));
    // Told before the first wait, thus still within the call that starts the routine.
    on_start(request);
    while (!request->IsDone()) {
        Log::Message(Format("{0}KB", request->Bytes() / 1000));
        co_await Wait::Frame();
    }
    if (request->Error().empty()) {
        Log::Message("Download Succeeded: " + file_path);
        on_success(request);
    } else {
        Log::Warning(request->Error());
        on_failure(request);
    }
}

}  // namespace

void WebRequests::Download(const std::string& url, const std::string& file_path, Told on_start, Told on_success,
                           Told on_failure, HttpLimits limits) {
    if (!_web_requests_mono_behaviour)
        _web_requests_mono_behaviour = &SceneObject::New("WebRequests").Add<WebRequestsHost>();
    _web_requests_mono_behaviour->StartRoutine(
        Fetch(url, file_path, std::move(on_start), std::move(on_success), std::move(on_failure), limits));
}

void Downloader::DownloadFile(const std::string& url, const std::string& file_path, Told on_start, Told on_success,
                              Told on_failure, HttpLimits limits) {
    DownloadBatch({{url, file_path}}, std::move(on_start), std::move(on_success), std::move(on_failure), limits);
}

void Downloader::DownloadBatch(std::vector<Download> downloads, Told on_start, Told on_success, Told on_failure,
                               HttpLimits limits) {
    // Inside this method the plain name means the method itself, so the struct needs its leading
    // colons.
    const auto batch = std::make_shared<::DownloadBatch>(
        ::DownloadBatch{std::move(downloads), std::move(on_start), std::move(on_success), std::move(on_failure)});
    // Clears before the new batch is added: one of 11 downloads clears, one of 10 does not. A
    // batch with a failure may go while others of its downloads still run, since their handlers
    // keep it alive.
    if (batch->downloads.size() > _download_history_cutoff)
        std::erase_if(_downloads, [](const auto& earlier) { return earlier->completed || earlier->failed; });
    _downloads.push_back(batch);

    const WebRequests::Told handle_success = [batch] {
        // Of three downloads the third arrival completes the batch. One that fails is never
        // counted, so its batch can't complete any more.
        batch->completed = ++batch->arrived == batch->downloads.size();
        if (batch->completed)
            batch->on_success(*batch);
    };
    const WebRequests::Told handle_failure = [batch] {
        batch->failed = true;
        batch->on_failure(*batch);
    };
    // The handlers keep references to these elements, so the vector must not grow or shrink once
    // the loop has begun.
    for (Download& download : batch->downloads) {
        const auto handle_start = [batch, &download](const std::shared_ptr<HttpRequest>& request) {
            download.download_request = request;
            batch->on_start(*batch);
        };
        WebRequests::Download(download.url, download.file_path, handle_start, handle_success, handle_failure, limits);
    }
}
