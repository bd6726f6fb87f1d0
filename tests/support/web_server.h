// A web server on this machine, on a port that is free. No proxy stands between it and the tests.
//
//     WebServer server;
//     server.Say("maps/spring", WebServer::Page("…"));
//     HttpRequest request = HttpRequest::Fetch(server.Url("maps/spring"), path);
//     WebServer::Await(MainThread::RunWaiting, [&] { return request.IsDone(); });
#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class WebServer {
public:
    struct Request {
        std::string method, path, body;  // the path without its first slash

        // Of a form, as it was before it was encoded.
        std::string Field(const std::string& name) const;
    };
    // Runs on the server's thread.
    using Reply = std::function<std::string(const Request&)>;

    WebServer();
    ~WebServer();

    std::string Url(const std::string& path = {}) const { return url_ + path; }
    // To all who ask for the path from now on. Other paths are not found.
    void Say(const std::string& path, std::string answer);
    void Say(const std::string& path, Reply reply);
    // What a guest who comes by https hears is said for this path.
    static constexpr const char* kGreeting = "greeting";
    // Since the last time.
    std::vector<Request> Asked();

    // --- What it can say

    static std::string Page(const std::string& content, int status = 200);
    // Promises more than this, and hangs up.
    static std::string CutOff(const std::string& content);
    static std::string SendOn(const std::string& url);
    // Shows this certificate (DER, with an ECDSA key) as TLS 1.2 does, and hangs up.
    static std::string ShowCertificate(const std::string& certificate);
    // Says nothing, and keeps the line open.
    static std::string Silence() { return {}; }

    // Answers take real time, however fast the frames run.
    static void Await(const std::function<void()>& run_frame, const std::function<bool()>& has_come);

private:
    void Serve();
    std::string AnswerTo(const Request& request);

    int socket_;
    std::string url_;
    std::mutex mutex_;
    std::map<std::string, Reply> replies_;
    std::vector<Request> asked_;
    std::thread thread_;
};
