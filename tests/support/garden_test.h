// Plays in the garden: the real game, from the moment when the loading screen has gone.
//
//     TEST_F(PlotsTest, AreTilled) {
//         OpenFirstSection();
//         TapCell({9, 9});
//         Tap("Hoe");
//         RunUntil([] { return tilled_plots->value.Count() == 1; });
//     }
#pragma once

#include "engine/scene/scenes.h"
#include "gridmap/coord.h"
#include "support/game_test.h"

class FloraController;
class FloraData;
class NPCController;

class GardenTest : public GameTest {
protected:
    // Also after a restart.
    void Start() override;
    // Without it, only the screen of what has grown comes up after a long absence, and not the moonlight.
    bool is_welcomed_back_ = false;
    // From the end of the load until the player can act.
    void Settle();

    // --- Time, in frames of a tenth of a second

    static void Play(double seconds);
    // The test fails and ends when it doesn't come.
    static void RunUntil(const std::function<bool()>& holds, double most_seconds = 60,
                         std::source_location line = std::source_location::current());

    // A tap, and the time that a panel takes to come or go.
    void Use(const Target& target);
    void UseCell(Coord cell) { Use(ReachCell(cell)); }
    // One of its texts has this in it.
    testing::AssertionResult Says(const Target& target, const std::string& text);

    // --- What is in the garden

    // Of which there is one.
    template <class T>
    static T& The() {
        return *Scenes::Find<T>();
    }
    static Vec3 PlaceOf(Coord cell);
    static Coord CellOf(const Component& thing);
    static FloraData* Kind(std::string_view key);
    // None when there is none.
    static FloraController* PlantAt(Coord cell);
    static NPCController* Character(std::string_view key);

    // --- The land

    // Where a cell's middle is on the screen. The view is dragged there first when it is not within easy reach,
    // and a worker who hides it is given time to walk on, if it isn't him who is meant.
    Vec2 ReachCell(Coord cell, const Component* meant = nullptr);
    void TapCell(Coord cell) { Tap(ReachCell(cell)); }
    // At its sign, which must have popped up; then until all that it brings is there.
    void BuyNextSection();
    void OpenFirstSection() { BuyNextSection(); }
    // So many in all, as a gift, whatever their conditions say.
    void OpenSections(int count);

    // Taps away whatever news lie over the garden.
    void CloseNews();
};
