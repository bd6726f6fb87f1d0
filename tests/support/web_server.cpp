#include "support/web_server.h"

#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <optional>
#include <sstream>
#include <system_error>

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

// Before any thread runs that could be reading the environment.
const bool goes_past_proxies = setenv("no_proxy", "*", 1) == 0;

constexpr char kHandshake = 0x16;  // the first byte of TLS

// High byte first: 300 bytes with a length of 2 get the bytes 1 and 44 in front, as 300 = 1 * 256
// + 44. The size must fit into length_bytes, or its high part is lost.
std::string WithLength(const std::string& bytes, int length_bytes) {
    std::string length;
    while (length_bytes-- > 0)
        length += char(bytes.size() >> 8 * length_bytes);
    return length + bytes;
}

// None when the guest hangs up before he has said it all.
std::optional<WebServer::Request> ReadRequest(int guest) {
    constexpr std::string_view kLength = "Content-Length: ";
    std::string heard;
    char words[16384];
    for (ssize_t count; (count = recv(guest, words, sizeof words, 0)) > 0;) {
        heard.append(words, size_t(count));
        // A guest by https starts with this byte instead of a method. The path alone is enough to
        // choose what he hears.
        if (heard[0] == kHandshake)
            return WebServer::Request{.path = WebServer::kGreeting};
        const size_t end_of_head = heard.find("\r\n\r\n"), length = heard.find(kLength);
        if (end_of_head == std::string::npos)
            continue;
        WebServer::Request request{.body = heard.substr(end_of_head + 4)};
        // Without a Content-Length, length is npos and so not below end_of_head: the request is
        // complete with its head. Otherwise the loop goes on until the body has come in full.
        if (length < end_of_head && request.body.size() < std::stoul(heard.substr(length + kLength.size())))
            continue;
        std::istringstream(heard) >> request.method >> request.path;
        request.path.erase(0, 1);
        return request;
    }
    return {};
}

std::string Head(int status, size_t length, const std::string& more = {}) {
    return "HTTP/1.1 " + std::to_string(status) + " So\r\nConnection: close\r\n" + more +
           "Content-Length: " + std::to_string(length) + "\r\n\r\n";
}

}  // namespace

std::string WebServer::Request::Field(const std::string& name) const {
    // With the "&" before both, only whole names match: "id" isn't found in "kid=7". It also makes
    // begin the place of the name in body itself: for "b" in "a=1&b=2" that is 4, and the value
    // starts at 4 + 1 + 1 = 6.
    const size_t begin = ("&" + body).find("&" + name + "=");
    if (begin == std::string::npos)
        return {};
    std::string value;
    for (size_t i = begin + name.size() + 1; i < body.size() && body[i] != '&'; ++i) {
        if (body[i] == '%') {
            value += char(std::stoi(body.substr(i + 1, 2), nullptr, 16));
            i += 2;
        } else {
            value += body[i] == '+' ? ' ' : body[i];
        }
    }
    return value;
}

WebServer::WebServer() : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    auto* any_address = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    // The port is still 0 here, so bind picks a free one, and getsockname writes it into address
    // for the url.
    if (bind(socket_, any_address, size) || getsockname(socket_, any_address, &size) || listen(socket_, SOMAXCONN))
        throw std::system_error(errno, std::generic_category(), "The web server can't listen");
    url_ = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
    thread_ = std::thread([this] { Serve(); });
}

WebServer::~WebServer() {
    // Gets the thread out of accept, which ends Serve. The socket is closed after the join, so
    // that the thread can't use a number that already belongs to something else.
    shutdown(socket_, SHUT_RDWR);
    thread_.join();
    close(socket_);
}

void WebServer::Say(const std::string& path, std::string answer) {
    Say(path, [answer = std::move(answer)](const Request&) { return answer; });
}

void WebServer::Say(const std::string& path, Reply reply) {
    std::lock_guard lock(mutex_);
    replies_[path] = std::move(reply);
}

std::vector<WebServer::Request> WebServer::Asked() {
    std::lock_guard lock(mutex_);
    return std::exchange(asked_, {});
}

std::string WebServer::Page(const std::string& content, int status) {
    return Head(status, content.size()) + content;
}

std::string WebServer::CutOff(const std::string& content) {
    return Head(200, content.size() + 1) + content;
}

std::string WebServer::SendOn(const std::string& url) {
    return Head(307, 0, "Location: " + url + "\r\n");
}

std::string WebServer::ShowCertificate(const std::string& certificate) {
    using namespace std::string_literals;
    const std::string version = "\3\3", random(32, 'r'), no_session = "\0"s, cipher = "\xC0\x2B", unpacked = "\0"s;
    const std::string safe_renegotiation = WithLength("\xFF\1\0\1\0"s, 2);
    const std::string hello =
        "\2" + WithLength(version + random + no_session + cipher + unpacked + safe_renegotiation, 3);
    // Three lengths, one inside the other: of the certificate, of the list and of the message. For
    // 500 bytes they say 500, 503 and 506.
    const std::string chain = "\x0B" + WithLength(WithLength(WithLength(certificate, 3), 3), 3);
    return kHandshake + version + WithLength(hello + chain, 2);
}

void WebServer::Await(const std::function<void()>& run_frame, const std::function<bool()>& has_come) {
    for (int frame = 0; !has_come(); ++frame) {
        // At least a minute, as each frame first sleeps for a millisecond.
        if (frame == 60'000)
            throw std::runtime_error("What the test waits for doesn't come");
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        run_frame();
    }
}

void WebServer::Serve() {
    std::vector<int> left_waiting;
    for (int guest; (guest = accept(socket_, nullptr, nullptr)) >= 0;) {
        const std::optional<Request> request = ReadRequest(guest);
        const std::string answer = request ? AnswerTo(*request) : Silence();
        if (answer == Silence()) {
            // Kept until the server stops, because closing the line would be an answer too.
            left_waiting.push_back(guest);
            continue;
        }
        // Without MSG_NOSIGNAL, a guest who has already hung up would end the whole test program
        // by SIGPIPE.
        send(guest, answer.data(), answer.size(), MSG_NOSIGNAL);
        close(guest);
    }
    for (int guest : left_waiting)
        close(guest);
}

// Notes the request before the lookup, so Asked also tells of paths that were not found. The reply
// runs under the lock: it must not call Say or Asked of the same server, which would wait for that
// lock.
std::string WebServer::AnswerTo(const Request& request) {
    std::lock_guard lock(mutex_);
    asked_.push_back(request);
    const auto found = replies_.find(request.path);
    return found == replies_.end() ? Page("none", 404) : found->second(request);
}
