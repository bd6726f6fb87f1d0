/*
 * Carries requests with curl's multi interface on one background thread. The main thread fills a
 * Transfer, queues it under a mutex and wakes the courier, which starts it when there is room.
 * Curl's callbacks then gather the bytes in a part file or, for a form, in a string. The outcome
 * is posted to the main thread, which moves a fetched file to its place and marks the request as
 * done. Giving up a request just sets a flag, which is looked at in the queue, during the transfer
 * and before the answer is used.
 */
#include "engine/device/http.h"

#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <deque>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

#include <curl/curl.h>
#include <unistd.h>

#include "engine/core/main_thread.h"
#include "engine/core/text.h"
#include "engine/device/files.h"

// The courier's thread has it until the answer is posted; then only the main thread does.
struct HttpRequest::Transfer {
    using Time = std::chrono::steady_clock;

    std::string url;
    std::string path;  // where it belongs, unless it is a form
    std::optional<std::string> form;
    HttpLimits limits;
    // Atomic, as the main thread reads it while the courier still adds to it.
    std::atomic<int64_t> bytes = 0;
    std::atomic<bool> is_given_up = false;

    std::string part_path;  // what has arrived of the file
    FILE* part = nullptr;
    std::string answer;
    char reason[CURL_ERROR_SIZE] = "";
    std::string exceeded;  // which of the limits
    Time::time_point last_heard;

    // This and is_done are written by the posted answer on the main thread, where they are also
    // read, so they need no lock.
    std::string error;
    bool is_done = false;

    // Runs when the last holder lets go, on either thread. Whatever failed or was given up leaves
    // no part file behind; after a successful move there is nothing left at that path.
    ~Transfer() {
        if (part)
            std::fclose(part);
        if (!part_path.empty())
            unlink(part_path.c_str());
    }

    void OpenPart() {
        static std::atomic<int> number = 0;  // one given up may still be writing to the same path
        // absolute gives a bare name such as "a.ogg" a parent too, the working folder.
        Files::CreateFolder(std::filesystem::absolute(path).parent_path());
        // "music/a.ogg" may arrive as "music/a.ogg.1.part". It lies beside its target so that a
        // rename is enough in the end.
        part_path = path + "." + std::to_string(++number) + ".part";
        part = std::fopen(part_path.c_str(), "wb");
        if (!part)
            throw FileError(part_path + ": " + std::strerror(errno));
    }
    // Flushes it to the disk.
    bool ClosePart() {
        // fflush hands the program's buffer to the system and fsync puts it on the disk, so the
        // order matters. The file is closed below even if one of them failed.
        bool is_kept = std::fflush(part) == 0 && fsync(fileno(part)) == 0;
        is_kept &= std::fclose(part) == 0;
        part = nullptr;
        return is_kept;
    }

    // Curl gives up the transfer when this returns another number than size. With a limit of 1000
    // and 900 bytes counted, 200 more make 1100: none of them is stored, and exceeded keeps the
    // reason.
    static size_t Take(char* data, size_t, size_t size, void* self) {
        auto& transfer = *static_cast<Transfer*>(self);
        transfer.last_heard = Time::now();
        if ((transfer.bytes += int64_t(size)) > transfer.limits.most_bytes) {
            transfer.exceeded = "The answer is longer than " + std::to_string(transfer.limits.most_bytes) + " bytes";
            return 0;
        }
        if (transfer.part)
            return std::fwrite(data, 1, size, transfer.part);
        transfer.answer.append(data, size);
        return size;
    }
    // Anything but 0 makes curl stop. Only bytes of the body renew last_heard, so a long wait for
    // the first of them counts as silence too.
    static int ShouldStop(void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
        auto& transfer = *static_cast<Transfer*>(self);
        if (Time::now() - transfer.last_heard > std::chrono::duration<double>(transfer.limits.most_silent_seconds))
            transfer.exceeded = "The server is silent";
        return transfer.is_given_up || !transfer.exceeded.empty();
    }
};

// Carries the requests, several at once, on a thread of its own.
class HttpCourier {
public:
    using Transfer = HttpRequest::Transfer;

    static HttpCourier& Get() {
        static HttpCourier courier;
        return courier;
    }

    void Send(std::shared_ptr<Transfer> transfer) {
        std::lock_guard lock(mutex_);
        waiting_.push_back(std::move(transfer));
        // The courier may be asleep for up to a minute when it has nothing to do.
        curl_multi_wakeup(curl_);
    }

private:
    // Each holds a file open, and the saves need some too.
    static constexpr size_t kMostAtOnce = 8;

    HttpCourier() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        curl_ = curl_multi_init();
        // Started last: Run needs curl_ and the members declared below, and those are ready once
        // the body runs.
        thread_ = std::thread([this] { Run(); });
    }
    ~HttpCourier() {
        // Set before the wakeup, or the thread could find it false and go back to sleep.
        is_ending_ = true;
        curl_multi_wakeup(curl_);
        // under_way_ and the curl handles belong to the thread, so nothing here may touch them
        // until it has ended.
        thread_.join();
        for (auto& [request, transfer] : under_way_) {
            curl_multi_remove_handle(curl_, request);
            curl_easy_cleanup(request);
        }
        curl_multi_cleanup(curl_);
        curl_global_cleanup();
    }

    // Finished requests are cleared away before new ones begin, so a place that became free is
    // filled in the same round. The wait is short while something is under way and long otherwise;
    // a wakeup ends it early, even one that came just before it.
    void Run() {
        while (!is_ending_) {
            int running = 0, left = 0;
            curl_multi_perform(curl_, &running);
            while (CURLMsg* message = curl_multi_info_read(curl_, &left))
                End(message->easy_handle, message->data.result);
            while (auto transfer = TakeNext())
                Begin(std::move(transfer));
            // Silence is noticed only between two waits.
            curl_multi_poll(curl_, nullptr, 0, under_way_.empty() ? 60'000 : 50, nullptr);
        }
    }

    // None when none waits, or there is no room for one.
    std::shared_ptr<Transfer> TakeNext() {
        // The lock covers the choice alone. Opening files and starting the request happen after it
        // is released, so Send needn't wait for them.
        std::lock_guard lock(mutex_);
        while (!waiting_.empty() && under_way_.size() < kMostAtOnce) {
            auto next = std::move(waiting_.front());
            waiting_.pop_front();
            if (!next->is_given_up)
                return next;
        }
        return nullptr;
    }

    void Begin(std::shared_ptr<Transfer> transfer) {
        if (!transfer->form) {
            try {
                transfer->OpenPart();
            } catch (const std::runtime_error& error) {
                // Without a part file curl is never started; the failure takes the same way back
                // as others.
                Answer(transfer, error.what());
                return;
            }
        }
        transfer->last_heard = Transfer::Time::now();
        CURL* request = curl_easy_init();
        // Curl reads its arguments by the option's type, hence the L on the numbers. It copies the
        // URL but not the form, the error buffer or the pointers for the callbacks.
        auto set = [request](CURLoption option, auto value) { curl_easy_setopt(request, option, value); };
        set(CURLOPT_URL, transfer->url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, transfer->form ? 0L : 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        // Who asks for a secure page never gets an insecure one.
        set(CURLOPT_REDIR_PROTOCOLS_STR, ToLower(transfer->url).starts_with("https:") ? "https" : "http,https");
        set(CURLOPT_FAILONERROR, 1L);
        set(CURLOPT_ACCEPT_ENCODING, "");
        set(CURLOPT_CONNECTTIMEOUT, 20L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_QUICK_EXIT, 1L);
        set(CURLOPT_ERRORBUFFER, transfer->reason);
        set(CURLOPT_WRITEFUNCTION, &Transfer::Take);
        set(CURLOPT_WRITEDATA, transfer.get());
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, &Transfer::ShouldStop);
        set(CURLOPT_XFERINFODATA, transfer.get());
        if (transfer->form)
            set(CURLOPT_POSTFIELDS, transfer->form->c_str());
        curl_multi_add_handle(curl_, request);
        // Keeps the Transfer alive for as long as curl holds pointers into it.
        under_way_.emplace(request, std::move(transfer));
    }

    void End(CURL* request, CURLcode result) {
        // Taking it out of the map also makes room for the next one.
        auto transfer = std::move(under_way_.extract(request).mapped());
        long status = 0;
        // Must be asked before the handle is cleaned up.
        curl_easy_getinfo(request, CURLINFO_RESPONSE_CODE, &status);
        curl_multi_remove_handle(curl_, request);
        curl_easy_cleanup(request);
        std::string error;
        // A limit comes first, because curl itself would only say that the transfer was broken
        // off. The test of the status catches what curl lets through, such as a 302 in answer to a
        // form: 302 / 100 is 3. The part is closed only when all else went well.
        if (!transfer->exceeded.empty())
            error = transfer->exceeded;
        else if (result != CURLE_OK)
            error = *transfer->reason ? transfer->reason : curl_easy_strerror(result);
        else if (status / 100 != 2)
            error = "The server answered with status " + std::to_string(status);
        else if (transfer->part && !transfer->ClosePart())
            error = transfer->part_path + ": " + std::strerror(errno);
        Answer(std::move(transfer), std::move(error));
    }

    static void Answer(std::shared_ptr<Transfer> transfer, std::string error) {
        MainThread::Post([transfer = std::move(transfer), error = std::move(error)] {
            // Asked again here, since the request may have been dropped after the answer was
            // posted. Its file then never appears.
            if (transfer->is_given_up)
                return;
            transfer->error = error;
            if (error.empty() && !transfer->form) {
                try {
                    Files::Move(transfer->part_path, transfer->path);
                } catch (const FileError& failure) {
                    transfer->error = failure.what();
                }
            }
            // Last, so that whoever sees it finds the file in place or the error set.
            transfer->is_done = true;
        });
    }

    CURLM* curl_;
    std::thread thread_;
    std::atomic<bool> is_ending_ = false;
    std::mutex mutex_;
    std::deque<std::shared_ptr<Transfer>> waiting_;
    std::map<CURL*, std::shared_ptr<Transfer>> under_way_;  // the thread's own
};

HttpRequest HttpRequest::Fetch(const std::string& url, const std::string& path, HttpLimits limits) {
    auto transfer = std::make_shared<Transfer>();
    transfer->url = url;
    transfer->path = path;
    transfer->limits = limits;
    return HttpRequest(std::move(transfer));
}

HttpRequest HttpRequest::SendForm(const std::string& url, const FormFields& fields, HttpLimits limits) {
    auto transfer = std::make_shared<Transfer>();
    transfer->url = url;
    transfer->limits = limits;
    // Made even without fields: its presence, not its content, tells a form from a file.
    std::string& form = transfer->form.emplace();
    // The fields a=1 and b=2 become "a=1&b=2".
    for (const auto& [name, value] : fields)
        form += (form.empty() ? "" : "&") + FormEncode(name) + "=" + FormEncode(value);
    return HttpRequest(std::move(transfer));
}

HttpRequest::HttpRequest(std::shared_ptr<Transfer> transfer) : transfer_(std::move(transfer)) {
    HttpCourier::Get().Send(transfer_);
}
HttpRequest& HttpRequest::operator=(HttpRequest&& other) {
    // The former request moves to other and is given up when other is destroyed.
    std::swap(transfer_, other.transfer_);
    return *this;
}
HttpRequest::~HttpRequest() {
    // The courier may hold the Transfer for a while yet. A request that was moved from has none.
    if (transfer_)
        transfer_->is_given_up = true;
}

bool HttpRequest::IsDone() const {
    return transfer_ && transfer_->is_done;
}
int64_t HttpRequest::Bytes() const {
    return transfer_ ? transfer_->bytes.load() : 0;
}
// Needs a request that was sent; an empty one has no Transfer to ask. The same holds for Answer.
const std::string& HttpRequest::Error() const {
    return transfer_->error;
}
const std::string& HttpRequest::Answer() const {
    return transfer_->answer;
}
