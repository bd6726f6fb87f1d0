// A walk through the game's screens in one language and one window. It looks closely at each screen that it is shown,
// and knows afterwards which ones it has missed.
//
// GARDEN_PICTURES names a folder for a picture of each; GARDEN_PICTURES_OF="bag|store" takes only those:
//
//     GARDEN_PICTURES=/tmp/screens build/game/long_tests --gtest_filter='*EveryScreen*german_small*'
#pragma once

#include <map>

#include "support/garden_test.h"

struct TourSetting {
    std::string language;
    std::string window;
    Int2 size;
    bool is_dark;

    std::string Name() const { return language + "_" + window + (is_dark ? "_dark" : "_light"); }
    // Each language in each window, and each of both in the light and in the dark.
    static std::vector<TourSetting> All();
};

inline void PrintTo(const TourSetting& setting, std::ostream* out) {
    *out << setting.Name();
}

class Tour : public GardenTest, public testing::WithParamInterface<TourSetting> {
protected:
    // Starts the game anew in the tour's language, window and style.
    void SetOut();

    // The test fails if a text in it is cut, tiny, covered, off the screen or not translated.
    void Inspect(const Target& screen, const std::string& name);
    // The same, and for the picture of a long list also its end.
    void InspectToItsEnd(const Target& screen, const std::string& name);
    // The panels with a text in them that were in a scene, but never open when the tour looked. One in each line.
    std::string Missed() const;

    // A tap, for which the list around it is scrolled first where that is needed.
    void Open(const Target& button);
    void OpenFromDrawer(const std::string& entry);
    // In the garden; also where a ring asks which of several things is meant.
    void Touch(Component& thing, float height = 0.2f);

private:
    std::string Misplaced(const Target& screen);
    // The buttons with a picture on them that keeps a finger from them.
    std::string Deaf(const Target& screen);
    std::string Untranslated(const Target& screen);
    void NotePanels(SceneObject& screen);

    std::map<std::string, bool> was_visited_;
    int pictures_ = 0;
};
