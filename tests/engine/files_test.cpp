/*
 * Works on real files in the data folder: a write replaces the old content as a whole or not at
 * all, bytes pass unchanged, dates follow Clock, and names that could lead out of a folder are
 * refused. The death test cuts writes off by a limit on file size, and each such attempt runs in a
 * child process, so the limit never reaches the tests themselves.
 */
#include "engine/device/files.h"

#include <sys/resource.h>
#include <csignal>
#include <cstdlib>

#include <gtest/gtest.h>

namespace {

std::string InFolder(const std::string& name) {
    return Files::DataFolder() + "/" + name;
}

// From here on no file of this process gets larger.
void LimitFiles(size_t bytes) {
    // Going over the limit raises SIGXFSZ, which by default also dumps core, hence the first
    // limit.
    rlimit no_dump{0, 0}, small{bytes, RLIM_INFINITY};
    setrlimit(RLIMIT_CORE, &no_dump);
    setrlimit(RLIMIT_FSIZE, &small);
}

// Named so that it runs first, while there are no other threads.
TEST(FilesDeathTest, AWriteThatIsCutOffLeavesTheOldFile) {
    std::string path = InFolder("save.json");
    std::string larger(100'000, 'x');
    Files::Write(path, "old");

    EXPECT_EXIT((LimitFiles(50'000), Files::Write(path, larger)), testing::KilledBySignal(SIGXFSZ), "");
    EXPECT_EQ(Files::Read(path), "old") << "the game was killed in the middle";

    auto write_on_a_full_disk = [&] {
        // With the signal ignored, the write that crosses 50000 bytes returns an error instead,
        // much as on a full disk.
        signal(SIGXFSZ, SIG_IGN);
        LimitFiles(50'000);
        try {
            Files::Write(path, larger);
        } catch (const FileError& error) {
            // The exit code tells the parent the result: 3 if the message begins with the path and
            // a single file is left in the folder, 4 if not.
            std::_Exit(std::string_view(error.what()).starts_with(path) &&
                               Files::FilesIn(Files::DataFolder()).size() == 1
                           ? 3
                           : 4);
        }
    };
    EXPECT_EXIT(write_on_a_full_disk(), testing::ExitedWithCode(3), "") << "it says which file, and leaves no rest";
    EXPECT_EQ(Files::Read(path), "old");

    // The limit was set in the children alone, so here the larger text fits.
    Files::Write(path, larger);
    EXPECT_EQ(Files::Read(path), larger);
}

TEST(Files, BytesStayAsTheyAre) {
    // The length is given because the first byte is zero; line ends and bytes that aren't UTF-8
    // are there to show any conversion.
    std::string bytes("\0\r\n\xFF\x80 \x1A\n", 8);
    Files::Write(InFolder("bytes"), bytes);
    EXPECT_EQ(Files::Read(InFolder("bytes")), bytes);
    Files::Write(InFolder("bytes"), "");
    EXPECT_EQ(Files::Read(InFolder("bytes")), "");
}

TEST(Files, FoldersAndWhatLiesInThem) {
    std::string folder = InFolder("quicksave_1/deeper");
    Files::CreateFolder(folder);
    Files::CreateFolder(folder);
    Files::Write(InFolder("quicksave_1/b"), "new");
    Files::Write(InFolder("quicksave_1/a"), "");
    Files::Write(InFolder("b"), "old");
    EXPECT_EQ(Files::FilesIn(InFolder("quicksave_1")), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(Files::FoldersIn(InFolder("quicksave_1")), (std::vector<std::string>{"deeper"}));
    EXPECT_TRUE(Files::FolderExists(folder) && !Files::FileExists(folder));

    Files::Move(InFolder("quicksave_1/b"), InFolder("b"));
    EXPECT_EQ(Files::Read(InFolder("b")), "new");
    EXPECT_FALSE(Files::FileExists(InFolder("quicksave_1/b")));
    Files::Delete(InFolder("b"));
    // Deleting what is gone is quiet, while reading it, listing a missing folder or deleting a
    // folder throws.
    Files::Delete(InFolder("b"));
    EXPECT_THROW(Files::Read(InFolder("b")), FileError);
    EXPECT_THROW(Files::FilesIn(InFolder("nowhere")), FileError);
    EXPECT_THROW(Files::Delete(folder), FileError);
}

TEST(Files, TheirDatesComeFromTheGamesClock) {
    DateTime then(2031, 5, 1, 18, 30, 7);
    Clock::Set(then);
    Files::Write(InFolder("backup"), "");
    // The real time is back before the date is asked for, so it must have been stored with the
    // file.
    Clock::Release();
    EXPECT_EQ(Files::LastChange(InFolder("backup")), then);
}

TEST(Files, NamesFromOutsideStayInTheirFolder) {
    for (const char* plain : {"quicksave_1", "Mein Garten", "庭", ".hidden", "a..b", "…"})
        EXPECT_TRUE(Files::IsPlainName(plain)) << plain;
    // The length 3 keeps the zero byte in the name; without it the view would end after the a.
    for (std::string_view bad : {std::string_view(""), std::string_view("."), std::string_view(".."),
                                 std::string_view("../save"), std::string_view("/etc"), std::string_view("a/b"),
                                 std::string_view("a\\b"), std::string_view("a\0b", 3), std::string_view("a\n")})
        EXPECT_FALSE(Files::IsPlainName(bad)) << bad;
    // Longer than the 255 bytes that file systems commonly allow for a name.
    EXPECT_FALSE(Files::IsPlainName(std::string(300, 'a')));

    for (const char* plain : {"summer.ogg", "music/summer.ogg", "a/b/c"})
        EXPECT_TRUE(Files::IsPlainPath(plain)) << plain;
    // Empty parts and .. are refused wherever they stand in the path, even where a/../../b begins
    // with a plain name.
    for (const char* bad : {"", "/a", "a/", "a//b", "a/../../b", "..", "a/.."})
        EXPECT_FALSE(Files::IsPlainPath(bad)) << bad;
}

}  // namespace
