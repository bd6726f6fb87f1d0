// Goes to other worlds and other runs, by taps. GARDEN_PICTURES names a folder for pictures of the screens.
#pragma once

#include <filesystem>

#include "buildings/buildings_test.h"
#include "engine/device/files.h"
#include "input/external_data.h"
#include "persistence/execution_states.h"
#include "scenes/shared/app.h"
#include "scenes/shared/screens.h"
#include "scenes/shared/worlds.h"
#include "ui/texts/translations.h"
#include "worlds/worlds.h"

// A test names the files of an earlier moment, and the next Start puts them back before the game
// itself starts.
class OtherWorldsTest : public BuildingsTest {
protected:
    using SavedFiles = std::map<std::string, std::string>;

    static WorldData& Hollow() { return *Assets::Get<WorldData>("world_2"); }
    static const std::string& World() { return current_world->Value()->key; }

    void OpenWorldsTab(const std::string& tab) {
        CloseNews();
        Use("Menu/td_worlds");
        Use("Tabs/" + tab);
    }
    // A tap after which a world loads.
    void Leave(const Target& target) {
        Tap(target);
        AwaitWorld();
    }
    // The short play comes first, so that es_final is not asked at once, while it may still stand
    // completed for the world being left.
    void AwaitWorld() {
        Play(0.3);
        RunUntil([] { return es_final->has_completed(); });
        Settle();
    }
    void GoTo(const std::string& world) {
        OpenWorldsTab("td_worlds");
        Leave(world + "/Go");
    }

    static SavedFiles OnDisk() {
        SavedFiles files;
        for (const auto& file : std::filesystem::recursive_directory_iterator(Files::DataFolder()))
            if (file.is_regular_file())
                files[file.path()] = Files::Read(file.path());
        return files;
    }
    // The game was killed when these were its files.
    void RestartFrom(const SavedFiles& files) {
        // Only the address is kept, so the map must live until Start has used it.
        left_behind_ = &files;
        Restart();
    }
    void Start() override {
        // The exchange empties the pointer, so a later plain Restart keeps the files it finds.
        if (const SavedFiles* files = std::exchange(left_behind_, nullptr)) {
            // OnDisk has finished its walk and returned a map, so deleting does not disturb a
            // directory iterator.
            for (const auto& [name, text] : OnDisk())
                Files::Delete(name);
            for (const auto& [name, text] : *files)
                Files::Write(name, text);
        }
        BuildingsTest::Start();
    }

    // Every other one in the dark style.
    void RestartIn(size_t language) {
        translation_manager->SetNewLanguage(*translation_languages->Value()[language]);
        Restart();
        darkmode_enabled->SetValue(language % 2 == 1);
        Play(0.1);
    }
    void LookAt(const std::string& screen) {
        // "Menu/td_worlds" becomes "td_worlds" and the language's id. Without a slash, find gives
        // npos, adding 1 wraps it to 0, and the whole name stays.
        const std::string name = screen.substr(screen.find('/') + 1) + " " + translation_manager->curr_language->id;
        EXPECT_EQ(Unreadable(screen), "") << name;
        if (const char* folder = std::getenv("GARDEN_PICTURES"))
            TakePicture().Save(folder + ("/" + name) + ".png");
    }

private:
    // Set from RestartFrom until the next Start, otherwise null.
    const SavedFiles* left_behind_ = nullptr;
};
