// Every test finds a data folder of its own, empty, and none ever touches the player's.
#include <cstdlib>
#include <filesystem>

#include <gtest/gtest.h>

#include "engine/device/files.h"

namespace {

class OwnDataFolder : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        folder_ = std::filesystem::temp_directory_path() / "garden-test-XXXXXX";
        Files::SetDataFolder(mkdtemp(folder_.data()) + std::string("/garden"));
    }
    void OnTestEnd(const testing::TestInfo&) override { std::filesystem::remove_all(folder_); }

    std::string folder_;  // with what lies beside the data folder
};

const bool is_listening = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new OwnDataFolder);
    return true;
}();

}  // namespace
