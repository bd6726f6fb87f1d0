// For tests of the screens about plants: an open garden, and a player who waits until a panel has come up.
#pragma once

#include "flora/plants_test.h"
#include "input/outlines.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/input.h"

class PlantScreensTest : public PlantsTest {
protected:
    void SetUp() override {
        PlantsTest::SetUp();
        OpenFirstSection();
        CloseNews();
    }

    static FloraController& Ripe(const std::string& kind, Coord cell) {
        Kind(kind)->Discover(true);
        FloraController& plant = Plant(kind, cell);
        Play(1);
        plant.ForceMature();
        Play(1);
        return plant;
    }
    static HighlightState OutlineOf(FloraController& plant) {
        return line_renderer_highlight_manager->StateOf(plant.object());
    }
};
