// Plays in the garden: the real game, from the moment when the loading screen has gone.
//
//     TEST_F(PlotsTest, AreTilled) {
//         OpenFirstSection();
//         TapCell({9, 9});
//         Tap("Hoe");
//         RunUntil([] { return tilled_plots->value.Count() == 1; });
//     }
#pragma once

#include "gridmap/coord.h"
#include "support/game_test.h"

class GardenTest : public GameTest {
protected:
    // Also after a restart.
    void Start() override;

    // --- Time, in frames of a tenth of a second

    static void Play(double seconds);
    // The test fails and ends when it doesn't come.
    static void RunUntil(const std::function<bool()>& holds, double most_seconds = 60,
                         std::source_location line = std::source_location::current());

    // --- The land

    // Where a cell's middle is on the screen. The view is dragged there first when it is not within easy reach,
    // and a worker who hides it is given time to walk on.
    Vec2 ReachCell(Coord cell);
    void TapCell(Coord cell) { Tap(ReachCell(cell)); }
    // At its sign, which must have popped up; then until all that it brings is there.
    void BuyNextSection();
    void OpenFirstSection() { BuyNextSection(); }
    // So many in all, as a gift, whatever their conditions say.
    void OpenSections(int count);

    // Taps away whatever news lie over the garden.
    void CloseNews();
};
