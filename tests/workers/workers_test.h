// A garden with its first section open, and Pim out of the house.
#pragma once

#include "buildings/house.h"
#include "engine/render/camera.h"
#include "framework/event_channels.h"
#include "gridmap/tile_grid_manager.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/workers.h"
#include "support/garden_test.h"
#include "workers/errand.h"
#include "workers/npc_controllers.h"
#include "workers/states.h"

class WorkersTest : public GardenTest {
protected:
    // The base set-up comes first because the section is opened in the garden it prepares. Pim
    // need not be there at once, so the game runs until Character finds him, and tests can then
    // call Pim().
    void SetUp() override {
        GardenTest::SetUp();
        OpenFirstSection();
        RunUntil([] { return Character("pim"); }, 5);
    }

    static NPCWorkerController& Worker(std::string_view key) {
        // The cast gives null for a character of another class, and Ref receives it before
        // anything is dereferenced here.
        return *Ref(dynamic_cast<NPCWorkerController*>(Character(key)));
    }
    static NPCWorkerController& Pim() { return Worker("pim"); }
    static float Stamina(NPCController& worker) { return worker.stats_controller->stamina->current_value(); }
    // The default for line is evaluated where Await is called, so RunUntil is handed the test's
    // own line and not this one.
    static void Await(NPCController& character, std::string_view state,
                      std::source_location line = std::source_location::current()) {
        RunUntil([&] { return character.fsm_controller->current_state->key == state; }, 60, line);
    }

    // He stands there, and thinks anew what to do.
    static void Stand(NPCController& worker, Coord cell) {
        // He is stopped before he is moved, or a walk under way could carry him off the cell
        // again.
        worker.fsm_controller->StopMoving();
        worker.object().SetPosition(PlaceOf(cell));
        worker.fsm_controller->TransitionToState(state_idle);
    }
    static NPCWorkerController& Hire(const std::string& key, Coord cell) {
        // The lookup below relies on the character being there when Raise returns, under the same
        // key as its template.
        spawn_npc_data->Raise("test",
                              NPCSpawnData{main_house->Value(), PlaceOf(cell), Assets::Get<NPCDataTemplate>(key)});
        return Worker(key);
    }
    void TapOn(NPCController& character) {
        // The screen point is worked out after ReachCell, as camera and character may have moved
        // by then.
        ReachCell(CellOf(character), &character);
        Use(Vec2(Camera::Base()->WorldToScreen(character.object().position() + Vec3(0, 1.4f, 0))));
    }
};
