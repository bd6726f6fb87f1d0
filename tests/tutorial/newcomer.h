// Somebody who has never seen the game. He does what the tutorial's window says, where its arrows point, and never
// moves the view.
#pragma once

#include "buildings/buildings_test.h"
#include "economy/currency.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "flora/soil/plots.h"
#include "gridmap/tile_grid_manager.h"
#include "gridmap/tile_highlights.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "tutorial/tutorial_arrows.h"
#include "tutorial/tutorial_manager.h"

// Plays the tutorial from a list of lessons, each with the step it belongs to, the entries on the
// screen by then and the moves to make. The moves find their goal by the arrows, by names on the
// interface or by cells of the garden, and make their taps through Use, so a derived class can
// change the pace of them all by overriding it.
class Pupil : public BuildingsTest {
protected:
    // At his own pace.
    virtual void Use(const Target& target) { BuildingsTest::Use(target); }

    TutorialManager& Tutorial() { return Find<TutorialManager>("Garden"); }
    // The key of the step in the window; empty when there is none.
    std::string Showing() {
        const TutorialStateData* step = Tutorial().current_state_showing;
        return step ? step->key : "";
    }
    // Until the step shows, and its arrows have come.
    void WaitFor(const std::string& key) {
        // Names the step in whatever fails during the wait.
        SCOPED_TRACE("waiting for " + key);
        const TutorialManager& tutorial = Tutorial();
        RunUntil([&] { return tutorial.current_state_showing && tutorial.current_state_showing->key == key; }, 180);
        Play(1.2);
    }
    // What has an arrow on it.
    std::vector<SceneObject*> Pointed() {
        std::vector<SceneObject*> things;
        for (BouncingArrow* arrow : Find("Garden").GetAllBelow<BouncingArrow>()) {
            // An arrow hangs below the thing it points at, or below a child of it called "Pointed
            // at". In that case the thing is one level further up.
            SceneObject* thing = arrow->object().parent();
            things.push_back(thing->name() == "Pointed at" ? thing->parent() : thing);
        }
        return things;
    }
    static Vec2 PixelOf(Vec3 place) { return Camera::Base()->WorldToScreen(place); }
    // So high above its foot.
    void TapPointed(float height = 0, size_t which = 0) {
        // The arrow is chosen by its place in Pointed(), from 0. Height counts only for things in
        // the world; what has a Rectangle belongs to the interface and is tapped as it is.
        const std::vector<SceneObject*> things = Pointed();
        ASSERT_GT(things.size(), which) << "no arrow";
        SceneObject& thing = *things[which];
        if (Rectangle::Of(thing))
            return Use(thing);
        const Vec2 pixel = PixelOf(thing.position() + Vec3(0, height, 0));
        // As the view is never moved, a thing outside the window fails here instead of being
        // tapped at a pixel that no finger can reach.
        ASSERT_TRUE(Rect::Around(Vec2(Window::Size()) / 2.f, Window::Size()).Contains(pixel)) << "out of sight";
        Use(pixel);
    }
    void Touch(Coord cell) { Use(PixelOf(PlaceOf(cell))); }
    bool PressIfThere(const char* button) {
        // A button that is covered or out of use counts as not there, so this leaves it alone
        // where Use would fail the test.
        const bool is_there = WhyNot(button).empty();
        if (is_there)
            Use(button);
        return is_there;
    }
    void CloseAllNews() {
        // Sees is true for a button that shows but can't be tapped yet, and then a try is spent on
        // waiting. Each try makes one press at most, Close before Reveal, and after 12 tries it
        // goes on even if something still shows.
        for (int tries = 0; tries < 12 && Sees("Showcase/Close") + Sees("Showcase/Reveal") > 0; ++tries)
            if (!PressIfThere("Showcase/Close") && !PressIfThere("Showcase/Reveal"))
                Play(0.5);
        PressIfThere("Away/Collect");
        CloseNews();
    }

    void TapTheGlowingSquare() {
        // Searched from the manager's parent, so the highlight may lie beside the manager as well
        // as below it.
        const auto* glow = tile_grid_manager->parent()->GetBelow<TileHighlightController>();
        ASSERT_TRUE(glow);
        Use(PixelOf(glow->object().position()));
    }
    // Tills all three cells first and sows afterwards, so that one wait serves for all of them.
    void SowThreeMore() {
        const Coord cells[] = {{8, 8}, {9, 8}, {10, 8}};
        for (Coord cell : cells) {
            Touch(cell);
            Use("Tools/Hoe");
        }
        // Exactly 3: another plot that is ready for planting would make the count 4 and keep this
        // waiting.
        RunUntil([] { return std::ranges::count(tilled_plots->value, true, &TilledPlotController::can_plant) == 3; });
        for (Coord cell : cells) {
            Touch(cell);
            Use("Tools/Wild seed");
        }
    }
    void MergeThePointed() {
        // Taken before the first tap, so it doesn't matter whether the arrows are still there
        // after it. The first arrow's plant is tapped, then the last one's, both 0.6 above the
        // foot.
        const Vec3 other = Pointed().back()->position();
        TapPointed(0.6f);
        Use("Plant/Merge");
        Use(PixelOf(other + Vec3(0, 0.6f, 0)));
        Use("Merging/Finish");
    }

    // The entries are names with a space between them, in the order in which Entries() lists them,
    // so that the two can be compared as whole strings.
    struct Lesson {
        std::string step;
        std::string entries;  // on the screen by then
        std::function<void()> act;
    };
    // In the order of the tutorial. The acts look for arrows when they are called, not when the
    // list is made, and they hold this, so they must not outlive the pupil.
    std::vector<Lesson> Lessons() {
        // Merging ends with a space, so that further entries can be added straight to it.
        const std::string merging = "Lumen Gold Quest card Merge button ", bag = merging + "td_bag td_quests";
        return {
            {"t_sign", "", [this] { TapPointed(2.2f); }},
            {"t_hello", "", [this] { Use("Tutorial/OK"); }},
            {"t_till", "", [this] { TapTheGlowingSquare(), Use("Tools/Hoe"); }},
            {"t_sow", "", [this] { TapPointed(), Use("Tools/Wild seed"); }},
            {"t_more", "Lumen", [this] { SowThreeMore(); }},
            {"t_quest", "Lumen Gold Quest card td_quests",
             [this] {
                 // News is closed before the log, as it may lie over it. The log is closed only if
                 // its button can be tapped by then.
                 TapPointed();
                 Use("Quest log/Collect");
                 CloseAllNews();
                 PressIfThere("Panels/td_quests/Close");
             }},
            {"t_merge", merging + "td_quests", [this] { MergeThePointed(); }},
            {"t_loot", bag,
             [this] {
                 if (!Pointed().empty())  // not all loot is coins
                     TapPointed(0.4f);
             }},
            {"t_jar", bag, [this] { TapPointed(0.8f), Use("Jars panel/Buttons/Upgrade"), Use("Jars panel/Close"); }},
            {"t_land", bag,
             [this] {
                 RunUntil([] { return lumen->Enough(400); }, 180);
                 Play(3);
                 TapPointed(2.2f);
                 Use("New ground/Buy");
             }},
            {"t_wild", bag, [this] { TapPointed(0.6f), Use("Wild plant/Do"); }},
            {"t_journal", merging + "td_bag td_journal td_quests",
             [this] { TapPointed(), Use("Panels/td_journal/Close"); }},
            {"t_build", merging + "td_bag td_build td_journal td_quests",
             [this] {
                 TapPointed();
                 EXPECT_TRUE(Sees("Panels/td_build"));
                 // Sought below the pointed thing, where the arrow hangs. The same object is asked
                 // twice: it has to hide while the panel is open and show again once it is closed.
                 SceneObject& arrow = *Pointed().at(0)->FindBelow("Shape");
                 EXPECT_FALSE(Sees(arrow)) << "it would lie over the list";
                 Use("Panels/td_build/Close");
                 EXPECT_TRUE(Sees(arrow));
             }},
        };
    }
    // Those of the screen's entries that show.
    std::string Entries() {
        // Each entry goes by what follows the first slash of its path: with only the lumen counter
        // and the bag on the screen, this gives "Lumen td_bag".
        std::string seen;
        for (std::string path : {"Top bar/Lumen", "Top bar/Gold", "Top bar/Gems", "Under the counters/Quest card",
                                 "Around the garden/Merge button", "Under the counters/Worth", "More/Handle",
                                 "Menu/td_bag", "Menu/td_build", "Menu/td_journal", "Menu/td_quests", "Menu/td_worlds"})
            if (Sees(path))
                seen += (seen.empty() ? "" : " ") + path.substr(path.find('/') + 1);
        return seen;
    }
};

struct Newcomer : Pupil {
    // In the constructor, and so before the fixture's SetUp. A Pupil alone doesn't settle what the
    // player already has.
    Newcomer() { BeANewPlayer(); }
};
