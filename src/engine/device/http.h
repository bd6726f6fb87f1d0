// Requests to web servers. They run beside the game; each brings its answer in a later frame.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// What a server may not exceed. Beyond it the request fails.
struct HttpLimits {
    int64_t most_bytes = 256'000'000;  // unpacked
    double most_silent_seconds = 30;
};

// Takes http and https alone, and trusts no server whose certificate is wrong. Only a status from 200 to 299 is a
// success. A request that goes out of scope is given up.
class [[nodiscard]] HttpRequest {
public:
    using FormFields = std::vector<std::pair<std::string, std::string>>;

    // The file is there, or replaced, once all of it has arrived. Its folder is made when it is missing.
    static HttpRequest Fetch(const std::string& url, const std::string& path, HttpLimits limits = {});
    // A form may hold a secret, so it is never sent on to another address.
    static HttpRequest SendForm(const std::string& url, const FormFields& fields, HttpLimits limits = {});

    HttpRequest() = default;
    HttpRequest(HttpRequest&&) = default;
    HttpRequest& operator=(HttpRequest&& other);
    ~HttpRequest();

    bool IsDone() const;
    // Fetched so far.
    int64_t Bytes() const;
    // Why it failed, once it is done; empty when it went well.
    const std::string& Error() const;
    // What the server said to the form.
    const std::string& Answer() const;

private:
    friend class HttpCourier;
    struct Transfer;
    explicit HttpRequest(std::shared_ptr<Transfer> transfer);

    std::shared_ptr<Transfer> transfer_;
};
