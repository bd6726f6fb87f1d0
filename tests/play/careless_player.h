// The player who looks at nothing and waits for nothing. He taps, drags and holds whatever is on the screen, with
// several fingers at once, closes the game at any moment, turns the clock and has no luck with the server. He likes
// best what he has tried least. All that he does follows from his seed.
#pragma once

#include <deque>
#include <map>
#include <optional>
#include <random>
#include <set>

#include "support/garden_test.h"

class CarelessPlayer : public GardenTest {
protected:
    explicit CarelessPlayer(unsigned seed);
    ~CarelessPlayer() override;
    // He doesn't wait for the loading screen either.
    void Start() override { GameTest::Start(); }

    void DoAnything();
    // By what is on the screen. Tells what is still in the way when he gives up; nothing when he got there.
    std::string GetBackToTheGarden();

    static bool IsLoaded();
    std::string LastDeeds() const;
    // What he has tried, as "Panels/td_bag/Card/Close", or "Flora in mode_merge".
    std::set<std::string> Tried() const;
    // All that takes a finger in the present scenes, shown or not, by the same names.
    static std::set<std::string> AllControls();

    // For what else happens to him.
    void Note(const std::string& deed);
    int Below(size_t count) { return int(chance_() % count); }
    bool OneIn(size_t count) { return Below(count) == 0; }
    Vec2 AnywhereIn(const Rect& area);
    template <class List>
    auto AnyOf(const List& list) {
        return *std::next(std::begin(list), Below(std::size(list)));
    }

private:
    // A control, or all that is on one layer of the garden.
    struct Choice {
        std::string kind;
        Ref<SceneObject> control;
        Layer layer = kDefaultLayer;
    };
    struct Aim {
        std::string kind;
        Vec2 pixel;
    };

    // --- His deeds

    void TapAtOnce(Vec2 pixel);
    void TapOnce();
    void TapAgainAndAgain();
    void TapWithTwoFingers();
    void HoldOn();
    void DragAnywhere();
    void PinchAnywhere();
    void UseWheel();
    void UseThumb();
    void TypeAnything();
    void TurnDevice();
    void TurnClock();
    void MeetAnotherServer();
    void GoAway();
    void CloseGame();
    void Dawdle();

    // --- His eyes

    std::vector<Choice> Choices();
    Aim TakeAim();
    std::optional<Vec2> PlaceOn(SceneObject& control);
    std::optional<Vec2> PlaceOn(Layer layer);
    bool ScrollTo(SceneObject& control);
    std::string WhatIsInTheWay();

    void Slide(Vec2 from, Vec2 to, int frames);
    TimeSpan AnyTime();

    const unsigned seed_;
    std::mt19937 chance_;
    std::map<std::string, double> boredom_;  // by kind: grows with each try that leads to nothing new
    std::string last_kind_;
    std::set<std::string> last_choices_;
    bool is_gardening_ = false;  // for a while he opens no menus
    Vec3 last_place_{0};
    std::deque<std::string> last_deeds_;
    int deeds_ = 0;
    unsigned server_changes_ = 0;
};
