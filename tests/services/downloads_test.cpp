/*
 * Runs the downloaders against a local web server and checks what is fetched, stored and
 * announced. Publish puts up a manifest, Update runs a new DataDownloader over it until nothing is
 * under way, and the tests then compare the raised channels, the pages asked for and the files on
 * disk. An update that fails must leave the installed manifest and its files as they were. The
 * last test drives Downloader directly, without the garden, to count its callbacks.
 */
#include <filesystem>
#include <set>

#include "engine/data/json.h"
#include "engine/device/files.h"
#include "scenes/shared/services.h"
#include "scenes/wiring.h"
#include "services/downloads/data_downloader.h"
#include "services/downloads/downloader.h"
#include "support/garden_test.h"
#include "support/web_server.h"

namespace {

using enum DownloadStatus;

// As a scene of the running game would have it.
struct DataDownloaderTest : GardenTest {
    DataDownloaderTest() {
        // Each page holds its own name as its text, so a stored file tells which page it came
        // from.
        for (const char* page : {"spring", "summer", "autumn"})
            server.Say(page, WebServer::Page(page));
    }

    // An empty directory puts the file straight into the base folder.
    DataDownloadEntry Entry(std::string key, int version, const std::string& page, std::string directory = "maps") {
        return {std::move(key), version, server.Url(page), std::move(directory)};
    }
    void Publish(const DataDownloadLog& log) { server.Say("log", WebServer::Page(Json::Write(log))); }

    // Starts one, and gives what it has raised by the time that nothing is under way any more.
    std::string Update(const std::function<void(DataDownloader&)>& set_up = {}) {
        SceneObject& object = SceneObject::New("DataDownloader");
        // Inactive while it is set up, since activation is what starts it: the address, the file
        // name and changed limits have to be there first.
        object.SetActive(false);
        auto& downloader = Put<DataDownloader>(object);
        downloader.log_url = server.Url("log");
        downloader.log_file_name = "seasons";
        if (set_up)
            set_up(downloader);
        object.SetActive(true);

        std::string raised;
        // Only the downloader's own channels are noted, in the order raised and parted by blanks,
        // as kNews has them.
        const auto hearing = channel_raised.Add([&](const Asset& channel) {
            if (channel.name().starts_with("data_download") || channel.name() == "new_data_available")
                raised += (raised.empty() ? "" : " ") + channel.name();
        });
        // A download that is under way says so in each frame.
        bool is_under_way = true;
        const auto reading =
            Log::Written().Add([&](const LogLine& line) { is_under_way |= line.text.ends_with("KB"); });
        RunFrame(0);
        EXPECT_EQ(downloader.GetStatus(), DownloadingLog);
        // Each check takes the flag and clears it, so the wait ends at the first check with no
        // progress line since the one before. Starting from true keeps the very first check from
        // ending it.
        WebServer::Await([] { RunFrame(0); }, [&] { return !std::exchange(is_under_way, false); });
        // Both listeners refer to locals of this function and have to be gone before it returns.
        Log::Written().Remove(reading);
        channel_raised.Remove(hearing);
        status = downloader.GetStatus();
        return raised;
    }

    // Gives the paths asked for since the last call. The order is left open because files travel
    // side by side, but a page fetched twice counts twice.
    std::multiset<std::string> Fetched() {
        std::multiset<std::string> paths;
        for (const auto& request : server.Asked())
            paths.insert(request.path);
        return paths;
    }
    int InstalledVersion() { return Json::Read<DataDownloadLog>(Files::Read(base + "seasons.json")).version; }

    const std::string kNews = "data_download_succeeded new_data_available", kFailed = "data_download_failed";
    const std::string base = Files::DataFolder() + "-downloads/";
    WebServer server;
    DownloadStatus status = NotStarted;
};

TEST_F(DataDownloaderTest, FetchesOnlyWhatIsNewer) {
    using Paths = std::multiset<std::string>;
    Publish({1, {Entry("a", 1, "spring"), Entry("b", 2, "summer", "")}});
    EXPECT_EQ(Update(), kNews);
    EXPECT_EQ(status, Completed);
    EXPECT_EQ(Fetched(), (Paths{"log", "spring", "summer"}));
    EXPECT_EQ(Files::Read(base + "maps/a"), "spring");
    // FilesIn leaves out folders, so maps isn't listed; it also shows that no temporary manifest
    // is left after a success.
    EXPECT_EQ(Files::FilesIn(base), (std::vector<std::string>{"b", "seasons.json"}));

    // The entry is newer but the manifest still has version 1, so the update succeeds without
    // fetching a file or announcing news.
    Publish({1, {Entry("a", 2, "autumn")}});
    EXPECT_EQ(Update(), "data_download_succeeded") << "the manifest's own version counts first";
    // The reverse case: the manifest is newer, but a is equal at 1 and b would go back from 2 to
    // 1. Nothing is raised and the installed version stays 1.
    Publish({2, {Entry("a", 1, "autumn"), Entry("b", 1, "autumn", "")}});
    EXPECT_EQ(Update(), "") << "no file is newer";
    EXPECT_EQ(Fetched(), (Paths{"log", "log"}));
    EXPECT_EQ(InstalledVersion(), 1);

    Restart();  // which takes the object that ran the downloads
    // Here a goes from 1 to 2 and is fetched, b is equal at 2 and is skipped, and c is fetched
    // even with version 0 because it isn't installed yet.
    Publish({3, {Entry("a", 2, "autumn"), Entry("b", 2, "summer", ""), Entry("c", 0, "spring")}});
    EXPECT_EQ(Update(), kNews);
    EXPECT_EQ(Fetched(), (Paths{"log", "autumn", "spring"}));
    EXPECT_EQ(Files::Read(base + "maps/a"), "autumn");
    EXPECT_EQ(InstalledVersion(), 3);

    // Cut off in the middle, so the installed versions can't be read. The four requests are the
    // manifest and all three files.
    Files::Write(base + "seasons.json", "{\"version\": 3, \"fi");
    EXPECT_EQ(Update(), kNews);
    EXPECT_EQ(Fetched().size(), 4u) << "all are fetched anew when the installed manifest is damaged";
    EXPECT_NE(Complaints(), "");

    auto* elsewhere = Assets::Create<SharedString>("elsewhere");
    // A folder with ".json" inside its name and no slash at its end; the files must still land
    // below it.
    elsewhere->SetValue(base + "old.json.d");
    EXPECT_EQ(Update([&](DataDownloader& downloader) { downloader._base_file_path = elsewhere; }), kNews);
    EXPECT_EQ(Files::Read(base + "old.json.d/maps/c"), "spring");
}

TEST_F(DataDownloaderTest, KeepsWhatItHasWhenTheServerFails) {
    Publish({1, {Entry("a", 1, "spring")}});
    Update();
    // Holds after each failure: the installed version is still 1 and the old file is untouched,
    // whatever the server sent.
    const auto expect_failure = [&](const std::string& raised, const std::string& warning) {
        SCOPED_TRACE(warning);
        EXPECT_EQ(raised, kFailed);
        EXPECT_EQ(status, Failed);
        EXPECT_NE(Complaints().find(warning), std::string::npos);
        EXPECT_EQ(InstalledVersion(), 1);
        EXPECT_EQ(Files::Read(base + "maps/a"), "spring");
    };

    // Pairs an answer with a part of the warning it must cause. The login page arrives as an
    // ordinary page, so only reading it as JSON gives it away; the last one is well-formed but has
    // text where the list of files belongs.
    const std::pair<std::string, std::string> kManifests[] = {
        {WebServer::Page("{}", 500), "500"},
        {WebServer::CutOff("{\"version\": 2}"), "with 1 bytes"},
        {WebServer::Page(std::string(1'000'001, ' ')), "longer than"},
        {WebServer::Page("<html>Log in to use this network</html>"), "Error Deserializing"},
        {WebServer::Page(std::string(100'000, '[')), "Error Deserializing"},
        {WebServer::Page(R"({"version": 2, "files": "all"})"), "Error Deserializing"},
    };
    for (const auto& [answer, warning] : kManifests) {
        server.Say("log", answer);
        expect_failure(Update(), warning);
    }
    server.Say("log", WebServer::Silence());
    // The limit is cut to 0.02 seconds so that the test needn't sit out the usual one.
    expect_failure(Update([](DataDownloader& downloader) { downloader._log_limits.most_silent_seconds = 0.02; }),
                   "silent");

    // Nothing is served under "winter" yet. One missing file fails the whole update, although the
    // page for b is there.
    Publish({2, {Entry("a", 2, "winter"), Entry("b", 1, "summer")}});
    expect_failure(Update(), "404");
    server.Say("winter", WebServer::CutOff("win"));
    expect_failure(Update(), "with 1 bytes");
    server.Say("winter", WebServer::Page("a long winter"));
    // The text has 13 characters, more than the 10 allowed. The change holds for this downloader
    // alone, so the next one fetches the same page.
    expect_failure(Update([](DataDownloader& downloader) { downloader._file_limits.most_bytes = 10; }), "longer than");

    EXPECT_EQ(Update(), kNews) << "the next start tries again";
    EXPECT_EQ(Files::Read(base + "maps/a"), "a long winter");
}

TEST_F(DataDownloaderTest, StoresNothingOutsideItsFolder) {
    const std::string saves = Files::DataFolder();
    Files::Write(saves + "/precious", "the garden");
    Files::CreateFolder(base);
    // A link inside the download folder that leads to the saves, so a path can look harmless and
    // still end outside.
    std::filesystem::create_directory_symlink(saves, base + "door");

    // Directory and key of entries that must be refused: ways up, absolute paths, the link, a
    // neighbour whose name merely begins like the base folder, empty names, the downloader's own
    // manifests and a name of 5000 characters. The length 3 is given because the string would
    // otherwise end before its zero byte.
    const std::pair<std::string, std::string> kPlaces[] = {
        {"../garden", "precious"},
        {"", "../garden/precious"},
        {"maps/../../garden", "precious"},
        {saves, "precious"},
        {"maps", saves + "/precious"},
        {"door", "precious"},
        {"missing/../door", "precious"},
        {std::string("..\0", 3), "garden/precious"},
        {"../garden-downloads-too", "precious"},
        {"", ""},
        {"", "seasons.json"},
        {"seasons_temp.json", "a"},
        {"", std::string(5000, 'a')},
    };
    for (const auto& [directory, key] : kPlaces) {
        SCOPED_TRACE(directory + " " + key);
        // The refused entry stands beside a good one. The good page is still fetched, the refused
        // one isn't even asked for, and the update as a whole fails.
        Publish({1, {Entry(key, 1, "autumn", directory), Entry("a", 1, "spring")}});
        EXPECT_EQ(Update(), kFailed);
        EXPECT_EQ(status, Failed);
        EXPECT_NE(Complaints().find("refuses"), std::string::npos);
        EXPECT_EQ(Fetched(), (std::multiset<std::string>{"log", "spring"}));
    }
    // The place is acceptable this time, but the source is a local file, which must not be copied
    // in.
    Publish({1, {{"stolen", 1, "file://" + saves + "/precious", ""}}});
    EXPECT_EQ(Update(), kFailed);
    EXPECT_NE(Complaints(), "");
    EXPECT_EQ(Files::Read(saves + "/precious"), "the garden");
    // No update has succeeded, so there is no installed manifest; the temporary one is the only
    // file directly in the folder.
    EXPECT_EQ(Files::FilesIn(base), std::vector<std::string>{"seasons_temp.json"});
}

struct DownloaderTest : EngineTest {};

TEST_F(DownloaderTest, TellsOfEachStartAndFailureButOfSuccessOnce) {
    WebServer server;
    server.Say("seed", WebServer::Page("seed"));
    constexpr int kFiles = 20;  // more than travel at once
    for (int missing : {0, 2}) {
        std::vector<Download> downloads;
        // The first files of the second round ask for "weed", which the server doesn't have, so
        // exactly two of the twenty fail.
        for (int i = 0; i < kFiles; ++i)
            downloads.push_back({server.Url(i < missing ? "weed" : "seed"), Format("{0}/{1}", Files::DataFolder(), i)});
        int starts = 0, successes = 0, failures = 0;
        const DownloadBatch* batch = nullptr;
        const auto on_start = [&](const DownloadBatch& started) {
            batch = &started;
            // The start callback comes once for each file in list order, which lets starts serve
            // as the index. The request has to be alive at that moment.
            EXPECT_FALSE(batch->downloads[starts++].download_request.expired());
        };
        Downloader::DownloadBatch(
            downloads, on_start, [&] { ++successes; }, [&] { ++failures; });
        // All starts are reported before DownloadBatch returns, also for files that wait their
        // turn. Stopping here otherwise keeps the wait below from using a null batch.
        ASSERT_EQ(starts, kFiles);
        WebServer::Await([] { RunFrame(); },
                         [&] {
                             // A request expires when its file is done, whether it came or not, so
                             // this ends with the last one.
                             return std::ranges::all_of(batch->downloads,
                                                        [](auto& one) { return one.download_request.expired(); });
                         });
        // Success is told once for the whole batch and not at all if a file is missing, while
        // failure is told for each file: 1 and 0 in the first round, 0 and 2 in the second.
        EXPECT_EQ(successes, missing ? 0 : 1);
        EXPECT_EQ(failures, missing);
        EXPECT_EQ(batch->completed, !missing);
        EXPECT_EQ(batch->failed, missing > 0);
        EXPECT_EQ(Complaints().empty(), !missing);
    }
}

}  // namespace
