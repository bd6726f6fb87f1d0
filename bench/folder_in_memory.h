// A new folder in memory, which goes with this. Nobody can foresee its name and lay a link there.
#pragma once

#include <stdlib.h>

#include <cerrno>
#include <filesystem>
#include <string>
#include <system_error>

class FolderInMemory {
public:
    FolderInMemory() {
        if (!mkdtemp(path_.data()))
            throw std::system_error(errno, std::generic_category(), path_);
    }
    ~FolderInMemory() { std::filesystem::remove_all(path_); }
    FolderInMemory(const FolderInMemory&) = delete;

    const std::string& path() const { return path_; }

private:
    std::string path_ = "/dev/shm/garden-bench-XXXXXX";
};
