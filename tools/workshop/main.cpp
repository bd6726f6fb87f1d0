// The designer's tools. "workshop --help" lists them.
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <iostream>

#include "engine/device/files.h"
#include "workshop/command.h"

int main(int count, char** words) {
    setenv("SDL_AUDIODRIVER", "dummy", true);
    std::signal(SIGPIPE, SIG_IGN);  // a reader who has seen enough doesn't end it half-way
    // What a command saves as the game would never meets a player's saves.
    std::error_code error;
    std::string saves = std::filesystem::temp_directory_path(error) / "garden-workshop-XXXXXX";
    if (error || !mkdtemp(saves.data())) {
        std::cerr << "There is no folder for temporary files\n";
        return 1;
    }
    Files::SetDataFolder(saves);
    const int status = Command::Run({words + 1, words + count}, std::cout, std::cerr);
    std::filesystem::remove_all(saves, error);
    return status;
}
