/*
 * Plays the garden by script: starts the game, runs time in long frames, finds plants and
 * characters, and buys land with taps. Start waits until es_final has completed, then Settle takes
 * away what would disturb a test. The longer actions rest on Play and RunUntil for time, and
 * ReachCell drags the view until a cell can be tapped.
 */
#include "support/garden_test.h"

#include "boosts/panels/welcome_back.h"
#include "engine/canvas/button.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "framework/garden_layers.h"
#include "gridmap/sections.h"
#include "gridmap/tile_grid_manager.h"
#include "input/under_finger.h"
#include "persistence/execution_states.h"
#include "scenes/shared/app.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/shared/workers.h"
#include "ui/messages/reward_alerts.h"
#include "ui/panels/panels.h"
#include "ui/settings/quality_settings.h"
#include "workers/npc_controllers.h"

namespace {

// Six times the default 1/60, so long waits need fewer frames.
constexpr double kLongFrame = 0.1;
constexpr double kOpening = 3.5;  // seconds until the last cell of a section has what stands on it

}  // namespace

void GardenTest::Start() {
    GameTest::Start();
    RunUntil([] { return es_final->has_completed(); });
    Settle();
}

void GardenTest::Settle() {
    Find("Garden/Screen")
        .GetBelow<QualitySettingsAutoChecker>(true)
        ->StopAllRoutines();  // long frames are no slow phone
    if (!is_welcomed_back_)
        Scenes::Find<WelcomeBack>()->_screens.resize(1);
    Play(4);                               // the loading screen stays so long
    away_screen_enabled->SetValue(false);  // tests wait longer than any player
}

void GardenTest::Play(double seconds) {
    // 0.25 seconds run as 0.1, 0.1 and 0.05. A rest below 1e-6 is rounding and gets no frame.
    for (double left = seconds; left > 1e-6; left -= kLongFrame)
        RunFrame(std::min(left, kLongFrame));
}

void GardenTest::RunUntil(const std::function<bool()>& holds, double most_seconds, std::source_location line) {
    for (double waited = 0; !holds(); waited += kLongFrame) {
        if (waited >= most_seconds) {
            ADD_FAILURE_AT(line.file_name(), int(line.line())) << "It did not come in " << most_seconds << " seconds";
            // Ends the test here, where the failure alone would let it run on. googletest takes
            // this exception as one already reported.
            throw testing::AssertionException({testing::TestPartResult::kFatalFailure, "", 0, ""});
        }
        RunFrame(kLongFrame);
    }
}

void GardenTest::Use(const Target& target) {
    Tap(target);
    Play(0.5);
}

testing::AssertionResult GardenTest::Says(const Target& target, const std::string& text) {
    const std::string all = Read(target);
    return testing::AssertionResult(all.find(text) != std::string::npos) << "it says: " << all;
}

Vec3 GardenTest::PlaceOf(Coord cell) {
    return tile_grid_manager->grid().CoordToPosition(cell);
}

Coord GardenTest::CellOf(const Component& thing) {
    return tile_grid_manager->grid().PositionToCoord(thing.object().position());
}

FloraData* GardenTest::Kind(std::string_view key) {
    return Assets::Get<FloraData>(key);
}

FloraController* GardenTest::PlantAt(Coord cell) {
    for (FloraController* plant : active_flora_controllers->value)
        if (CellOf(*plant) == cell)
            return plant;
    return nullptr;
}

NPCController* GardenTest::Character(std::string_view key) {
    for (NPCController* character : npc_controllers->value)
        if (character->template_key() == key)
            return character;
    return nullptr;
}

Vec2 GardenTest::ReachCell(Coord cell, const Component* meant) {
    // The middle is where a cell should lie, the reach how far one drag goes to each side. On 1080
    // x 1920 they are about (540, 1114) and (324, 326).
    const Vec2 screen = Window::Size(), middle = screen * Vec2(0.5f, 0.58f), reach = screen * Vec2(0.3f, 0.17f);
    auto pixel = [&] { return Vec2(Camera::Base()->WorldToScreen(tile_grid_manager->grid().CoordToPosition(cell))); };
    // A cell 700 to the right of the middle gets a first drag of 324, not 700. Its pixel is worked
    // out anew each time, as the view may have moved. After eight drags the method goes on,
    // wherever the cell is.
    for (int drags = 0; drags < 8 && !Rect::Around(middle, reach * 2.f).Contains(pixel()); ++drags)
        Drag(middle, glm::clamp(middle - pixel(), -reach, reach));
    // Looks for a character under the finger, who could catch the tap. The one that is meant
    // doesn't count, nor anything below it.
    auto is_behind_somebody = [&] {
        std::array<RayHit, 20> buffer;
        const auto hits = FindUnderFinger(Camera::Base()->RayThrough(pixel()), 1000, *mode_default, buffer);
        return std::ranges::any_of(hits, [&](const RayHit& hit) {
            const SceneObject& met = hit.collider->object();
            return met.layer() == kCharactersLayer && !(meant && met.IsBelow(meant->object()));
        });
    };
    // Gives him up to ten seconds to walk on, then goes on all the same.
    for (int frames = 0; frames < 100 && is_behind_somebody(); ++frames)
        RunFrame(kLongFrame);
    return pixel();
}

void GardenTest::BuyNextSection() {
    // Taken before the sale: the wait below must ask about this section, while next() may have
    // moved on.
    const GridSection& section = *grid_sections->next();
    ReachCell(section.map_unlock_location_tile);
    Tap("For sale/Sign");
    if (section.cost_to_unlock.cost > 0) {
        Play(0.3);
        Tap("New ground/Buy");
    }
    RunUntil([&] { return section.unlocked; }, 2);
    Play(kOpening);
}

void GardenTest::OpenSections(int count) {
    // No frame runs in this loop, so the section has to be unlocked within Raise, or the count
    // never gets there.
    while (grid_sections->count_unlocked() < count)
        grid_section_paid->Raise("test", grid_sections->next());
    Play(kOpening);
}

void GardenTest::CloseNews() {
    auto& news = *Find("Garden/Screen").GetBelow<RewardAlertPanel>(true);
    // Looks the notification up anew each round, since a tap may have closed the last. While
    // something keeps its button from being tapped, the round only waits.
    for (RewardAlertNotification* shown; (shown = news.object().GetBelow<RewardAlertNotification>()); Play(0.6))
        if (WhyNot(*shown->_confirm_button).empty())
            Tap(*shown->_confirm_button);
}
