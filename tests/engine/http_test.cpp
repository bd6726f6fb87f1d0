#include "engine/device/http.h"

#include <chrono>
#include <thread>

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/core/main_thread.h"
#include "engine/device/files.h"

namespace {

// Says one thing to each who asks, in order, and keeps what was asked.
class WebServer {
public:
    explicit WebServer(std::vector<std::string> answers) : answers_(std::move(answers)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        listen(socket_, 8);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        thread_ = std::thread([this] { Serve(); });
    }
    ~WebServer() {
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }

    std::string url;
    std::vector<std::string> asked;

private:
    void Serve() {
        for (const std::string& answer : answers_) {
            int guest = accept(socket_, nullptr, nullptr);
            if (guest < 0)
                return;
            char words[4096];
            asked.emplace_back(words, size_t(std::max<ssize_t>(recv(guest, words, sizeof words, 0), 0)));
            send(guest, answer.data(), answer.size(), MSG_NOSIGNAL);
            close(guest);
        }
    }

    int socket_ = socket(AF_INET, SOCK_STREAM, 0);
    std::vector<std::string> answers_;
    std::thread thread_;
};

std::string Page(const std::string& content, size_t length) {
    return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(length) + "\r\n\r\n" + content;
}

void Await(const HttpRequest& request) {
    for (int i = 0; i < 10000 && !request.IsDone(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        MainThread::RunWaiting();
    }
    EXPECT_TRUE(request.IsDone());
}

TEST(Http, AFileIsReplacedOnlyByAWholeOne) {
    std::string folder = Files::DataFolder() + "/maps", path = folder + "/spring.json";
    WebServer server({Page("first", 5), Page("half", 1000), "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nnone",
                      Page("second", 6), Page("third", 5)});

    HttpRequest first = HttpRequest::Fetch(server.url, path);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_FALSE(first.IsDone() || Files::FileExists(path)) << "answers come with a frame";
    Await(first);
    EXPECT_EQ(first.Error(), "");
    EXPECT_EQ(first.Bytes(), 5);

    for (const char* failure : {"cut off", "not found"}) {
        HttpRequest request = HttpRequest::Fetch(server.url, path);
        Await(request);
        EXPECT_NE(request.Error(), "") << failure;
        EXPECT_EQ(Files::Read(path), "first") << failure;
    }
    HttpRequest second = HttpRequest::Fetch(server.url, path);
    Await(second);
    EXPECT_EQ(Files::Read(path), "second");

    { HttpRequest given_up = HttpRequest::Fetch(server.url, path); }
    const std::vector<std::string> only_the_file{"spring.json"};
    for (int i = 0; i < 5000 && (i < 50 || Files::FilesIn(folder) != only_the_file); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        MainThread::RunWaiting();
    }
    EXPECT_EQ(Files::FilesIn(folder), only_the_file);
    EXPECT_EQ(Files::Read(path), "second");
}

TEST(Http, SendsAFormAndBringsTheAnswer) {
    WebServer server({Page("{\"text\":\"hola\"}", 15)});
    HttpRequest request = HttpRequest::SendForm(server.url, {{"text", "a&b=c ü"}, {"lang", "ES"}});
    Await(request);
    EXPECT_EQ(request.Answer(), "{\"text\":\"hola\"}");
    ASSERT_EQ(server.asked.size(), 1u);
    EXPECT_TRUE(server.asked[0].starts_with("POST /"));
    EXPECT_TRUE(server.asked[0].ends_with("\r\n\r\ntext=a%26b%3Dc+%C3%BC&lang=ES"));
}

TEST(Http, OtherThanWebPagesAreRefused) {
    std::string path = Files::DataFolder() + "/stolen";
    WebServer server({"HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n"});
    for (const std::string& url : {std::string("file:///etc/passwd"), std::string("ftp://127.0.0.1/a"), server.url,
                                   std::string("http://127.0.0.1:1/"), std::string()}) {
        HttpRequest request = HttpRequest::Fetch(url, path);
        Await(request);
        EXPECT_NE(request.Error(), "") << url;
    }
    EXPECT_TRUE(Files::FilesIn(Files::DataFolder()).empty());
}

}  // namespace
