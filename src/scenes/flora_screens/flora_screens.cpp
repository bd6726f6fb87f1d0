// The screens about plants.
#include "scenes/shared/flora_screens.h"
#include "engine/render/drawing.h"
#include "engine/render/sprite.h"
#include "engine/scene/routine.h"
#include "flora/kinds/catalogue.h"
#include "flora_screens/garden_summaries.h"
#include "framework/object_pools.h"
#include "scenes/flora_screens/plant_pieces.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/shared/flora.h"
#include "scenes/wiring.h"
#include "texts/flora_screens.h"
#include "ui/panels/image_text_panel.h"
#include "ui/panels/panels.h"

namespace {

// A plant's picture is taken when it is first needed, which a player who scrolls through the journal would notice. So
// they are asked for while the loading screen is up, one in each frame.
class PlantPhotographer : public Component {
    void Started() override {
        // Where nothing can be drawn, no routine is started at all.
        if (Drawing::IsPossible())
            StartRoutine(TakeAll());
    }
    Routine TakeAll() {
        // Walks over a copy of the list. The routine pauses between kinds, and a change to
        // valid_flora meanwhile would break a loop over the list itself.
        for (const FloraData* kind : std::vector(valid_flora->Value())) {
            for (const Sprite* icon : {kind->flora_type->icon(), kind->line->icon, kind->rank->icon()})
                if (icon)
                    icon->Picture();
            // Waits after each kind, so one frame asks for up to three pictures.
            co_await Wait::Frame();
        }
    }
};

const Template kWorthRow("Worth row", [](SceneObject& object) {
    Rectangle& place = Look::Row(object.Add<Rectangle>().SetHeight(120));
    auto& row = object.Add<ImageTextPanel>();
    // The picture ends at 24 + 84 = 108, and the text starts 24 further on, at 132.
    row._image = Look::Icon(place.New("Picture").At(Spot::kLeft, {84, 84}, {24, 0}), "icon_florasimple");
    row._text = Look::Text(place.New("Text").Fill({132, 0, 24, 0}), "", Look::kName);
});

void AddWorth(Hud& hud) {
    Hud::Panel panel = hud.AddPanel(td_garden_worth);
    // Adds a heading and below it a pool of its own, so the two lists can be filled separately.
    // The return type is spelled out to give back the pool itself; without it the lambda would
    // return by value.
    auto add_rows = [&rows = panel.list.rows](const TextName& heading) -> ObjectPoolerUI& {
        Look::DimText(rows.New("Heading").SetHeight(56), heading, Look::kBody);
        return PlantPieces::AddPool(rows.New("Rows").FitHeight().AsColumn(16), kWorthRow);
    };
    auto& info = Put<FloraProductionInfoPanel>(panel.controller.object());
    info._canvas_group_controller = panel.controller;
    info._active_flora = active_flora_controllers;
    info._td_flora = td_flora_word;
    // The order of these two calls is the order on the screen: by rank above, by line below.
    info._object_pooler_ui = add_rows(td_sort_by_rank);
    info._object_pooler_ui_lines = add_rows(td_sort_by_line);
    When(show_flora_production_info_panel, panel.controller, &CanvasGroupController::SetActiveFromInspector, true);

    Rectangle& place = hud.under_counters().New("Worth");
    auto& status = Put<FloraProductionStatus>(place.object());
    status._active_flora = active_flora_controllers;
    status._text = Look::Badge(place, "", Look::kCream, "icon_florasimple");
    // The whole badge is the button, and the status gets it together with the text.
    status._button = place.Add<Button>();
    hud.AppearAt("t_study", place);
}

}  // namespace

void AddFloraScreens(Garden& garden) {
    Put<PlantPhotographer>(garden.scene, "Plant photographer");
    AddPlantPanels(garden);
    AddPickingPanels(garden);
    AddJournal(garden);
    AddWorth(garden.hud);
    AddShowcase(garden);
}
