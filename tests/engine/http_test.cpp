/*
 * Runs HttpRequest against a small web server inside the test and checks what arrives, what is
 * left on disk and which addresses are refused. A request works in the background, but its result
 * is delivered only when MainThread::RunWaiting runs, so the tests pump that through Await before
 * they look at it. Files are compared after failures as well, because a download may replace the
 * old file only once it is whole.
 */
#include "engine/device/http.h"

#include <chrono>
#include <thread>

#include <gtest/gtest.h>

#include "engine/core/main_thread.h"
#include "engine/device/files.h"
#include "support/engine_test.h"
#include "support/web_server.h"

namespace {

void Await(const HttpRequest& request) {
    WebServer::Await(MainThread::RunWaiting, [&] { return request.IsDone(); });
}

TEST(Http, AFileIsReplacedOnlyByAWholeOne) {
    std::string folder = Files::DataFolder() + "/maps", path = folder + "/spring.json";
    WebServer server;
    for (const char* page : {"first", "second", "third"})
        server.Say(page, WebServer::Page(page));
    server.Say("cut_off", WebServer::CutOff("half"));
    server.Say("unchanged", WebServer::Page("", 304));
    // One byte more than the 1000 that the request below allows.
    server.Say("huge", WebServer::Page(std::string(1001, 'a')));

    HttpRequest first = HttpRequest::Fetch(server.Url("first"), path);
    // Gives the answer time to arrive. Even so the request must not be done, since RunWaiting
    // hasn't been called yet.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_FALSE(first.IsDone() || Files::FileExists(path)) << "answers come with a frame";
    Await(first);
    EXPECT_EQ(first.Error(), "");
    EXPECT_EQ(first.Bytes(), 5);

    // The server was given no page called not_found. After each of the four failures the file must
    // still hold the first download.
    for (const char* failure : {"cut_off", "not_found", "unchanged", "huge"}) {
        HttpRequest request = HttpRequest::Fetch(server.Url(failure), path, {.most_bytes = 1000});
        Await(request);
        EXPECT_NE(request.Error(), "") << failure;
        EXPECT_EQ(Files::Read(path), "first") << failure;
    }
    HttpRequest second = HttpRequest::Fetch(server.Url("second"), path);
    Await(second);
    EXPECT_EQ(Files::Read(path), "second");

    { HttpRequest given_up = HttpRequest::Fetch(server.Url("third"), path); }
    const std::vector<std::string> only_the_file{"spring.json"};
    // The request above is dropped as soon as it is made. The loop runs at least 50 rounds, so
    // that a late answer could still do harm, and then up to 5000 until nothing but the finished
    // file is left in the folder.
    for (int i = 0; i < 5000 && (i < 50 || Files::FilesIn(folder) != only_the_file); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        MainThread::RunWaiting();
    }
    EXPECT_EQ(Files::FilesIn(folder), only_the_file);
    EXPECT_EQ(Files::Read(path), "second");
}

TEST(Http, SendsAFormAndBringsTheAnswer) {
    WebServer server;
    server.Say("", WebServer::Page("{\"text\":\"hola\"}"));
    HttpRequest request = HttpRequest::SendForm(server.Url(), {{"text", "a&b=c ü"}, {"lang", "ES"}});
    Await(request);
    EXPECT_EQ(request.Answer(), "{\"text\":\"hola\"}");
    const auto asked = server.Asked();
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked[0].method, "POST");
    // Signs with a meaning in forms are escaped, a space becomes a plus, and ü is sent as its two
    // UTF-8 bytes.
    EXPECT_EQ(asked[0].body, "text=a%26b%3Dc+%C3%BC&lang=ES");

    server.Say("moved", WebServer::SendOn(server.Url()));
    request = HttpRequest::SendForm(server.Url("moved"), {{"key", "secret"}});
    Await(request);
    EXPECT_NE(request.Error(), "");
    // Following the form to the new address would add a second request.
    EXPECT_EQ(server.Asked().size(), 1u) << "a form goes to its own address alone";
}

TEST(Http, AServerThatVouchesForItselfIsNotTrusted) {
    WebServer server;
    server.Say(WebServer::kGreeting, WebServer::ShowCertificate(Files::Read(TestsFolder() + "engine/self_signed.der")));
    // Inserting an s after the first four letters turns http into https.
    HttpRequest request = HttpRequest::SendForm(server.Url().insert(4, "s"), {{"key", "secret"}});
    Await(request);
    // Unchecked, it would fail only later, because the server hangs up.
    EXPECT_NE(request.Error().find("certificate"), std::string::npos) << request.Error();
}

TEST(Http, OtherThanWebPagesAreRefused) {
    std::string path = Files::DataFolder() + "/stolen";
    WebServer server;
    server.Say("", WebServer::SendOn("file:///etc/passwd"));
    // Beside the file and ftp addresses stand a web address that sends on to a local file, a port
    // where no answer is expected, and an empty string.
    for (const std::string& url : {std::string("file:///etc/passwd"), std::string("ftp://127.0.0.1/a"), server.Url(),
                                   std::string("http://127.0.0.1:1/"), std::string()}) {
        HttpRequest request = HttpRequest::Fetch(url, path);
        Await(request);
        EXPECT_NE(request.Error(), "") << url;
    }
    EXPECT_TRUE(Files::FilesIn(Files::DataFolder()).empty());
}

}  // namespace
