// For tests of the workshop's commands: each has a copy of the content to work on.
#pragma once

#include <filesystem>
#include <sstream>

#include <gtest/gtest.h>

#include "engine/core/content.h"
#include "engine/device/files.h"
#include "workshop/command.h"

class WorkshopTest : public testing::Test {
protected:
    WorkshopTest() {
        namespace fs = std::filesystem;
        fs::create_directories(content);
        for (const std::string& folder : Files::FoldersIn(ContentFolder())) {
            if (folder == "sounds")  // large, and no command writes them
                fs::create_directory_symlink(ContentFolder() + folder, content + folder);
            else
                fs::copy(ContentFolder() + folder, content + folder, fs::copy_options::recursive);
        }
    }

    // The command's status.
    int Run(std::vector<std::string> words) {
        words.insert(words.end(), {"--content", content});
        std::ostringstream results, rest;
        const int status = Command::Run(words, results, rest);
        out = results.str();
        messages = rest.str();
        return status;
    }

    // Files of the copy, by their paths in it.
    std::string Read(const std::string& file) const { return Files::Read(content + file); }
    void Write(const std::string& file, const std::string& text) const { Files::Write(content + file, text); }
    void Edit(const std::string& file, const std::string& from, const std::string& to) const {
        std::string text = Read(file);
        ASSERT_NE(text.find(from), text.npos) << file << " has no " << from;
        Write(file, text.replace(text.find(from), from.size(), to));
    }

    const std::string content = Files::DataFolder() + "/content/";
    std::string out, messages;  // of the last run
};
