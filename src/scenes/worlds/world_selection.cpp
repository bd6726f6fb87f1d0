// The tab "Worlds".
#include "worlds/panels/world_selection.h"
#include "scenes/garden/hud.h"
#include "scenes/shared/worlds.h"
#include "scenes/wiring.h"
#include "scenes/worlds/worlds.h"
#include "texts/common.h"
#include "texts/worlds.h"
#include "worlds/world_name_panel.h"

namespace {

// There is only one group, and the tab says its name already.
const Template kSection("Group of worlds", [](SceneObject& object) {
    // The section still gets a label for its title, so that there is something to write to, but
    // the label is switched off and takes no height.
    Rectangle& name = object.Add<Rectangle>().SetHeight(0).New("Name");
    object.Add<WorldSelectionSection>()._title = Look::DimText(name, "");
    name.object().SetActive(false);
});

// Makes the row of one world. Its height follows the rules, which wrap over as many lines as they
// need; name, facts and foot have fixed heights.
const Template kWorld("World", [](SceneObject& object) {
    Rectangle& row = Look::Row(object.Add<Rectangle>()).AsColumn(10, {28, 16, 28, 28}).FitHeight();
    auto& world = Put<WorldSelectionButton>(object);
    world._data_persistent_container = save_persistent;
    world._reset_current_world = ask_to_restart_world;
    world._td_maps = td_world_sections;
    world._td_flora_lines = td_world_lines;
    world._td_unlocked = td_world_is_open;
    world._td_yes = td_yes;
    world._td_no = td_no;
    world._title = Look::Text(row.New("Name").SetHeight(64), "", Look::kName);
    world._title->SetOneLine(true);

    Rectangle& facts = row.New("Facts").SetHeight(196);
    Rectangle& picture = facts.New("Picture").At(Spot::kLeft, {188, 188});
    world._icon = Look::Picture(picture, "icon_worlds");
    Rectangle& lock = picture.New("Locked").At(Spot::kTopRight, {72, 72}, {-12, -12});
    Look::Disc(lock, "icon_locked");
    // Only this sign in the corner serves as the overlay; the name, the facts and the rules lie
    // outside it and stay readable when it is shown.
    world._locked_overlay = lock.object();
    world._description = Look::DimText(facts.New("Text").Fill({220, 0, 0, 0}), "");
    world._rules = Look::Text(row.New("Rules").FitHeight(), "", Look::kSmall, Spot::kTopLeft);

    // "Restart" wipes the world, so it stands at the other end from any "Go", and asks first.
    Rectangle& foot = row.New("Foot").SetHeight(104).AsRow(24, 0, Spot::kLeft);
    world._restart_button = Look::Button(foot.New("Restart").SetSize({240, 76}), td_world_restart, Look::kWarning);
    Look::LabelOf(*world._restart_button).SetFontSize(30);
    Rectangle& goal = foot.New("Goal");
    Look::Icon(goal.New("Star").At(Spot::kLeft, {36, 36}), "icon_star");
    world._progress = Look::DimText(goal.New("Best").Fill({48, 0, 0, 0}), "", 30);
    // Lies in the very same place as "Best" above, so only one of the two should show text at a
    // time.
    world._progress_label = Look::Text(goal.New("Terms").Fill({48, 0, 0, 0}), "");
    world._button = Look::Button(foot.New("Go").SetWidth(360), td_go_there);
});

void AddWorldName(Rectangle& card) {
    // The fixed title of the tab gives way to one that goes to WorldNamePanel. It covers 22 to
    // 102, and the subtitle follows without a gap down to 152.
    Destroy(&Look::Part(card, "Title"));
    auto& here = Put<WorldNamePanel>(card.object());
    here._title = Look::Text(card.New("Title").AlongTop(80, {40, 22, 160, 0}), "", Look::kTitle);
    here._title->SetOneLine(true);
    here._subtitle = Look::DimText(card.New("Subtitle").AlongTop(50, {40, 102, 160, 0}), "");
}

}  // namespace

void AddWorldSelection(Hud& hud) {
    Hud::Tabs& frame = hud.TabsOf(Hud::kWorlds, td_worlds, "icon_worlds");
    Hud::Panel tab = frame.AddList(td_worlds, "icon_worlds");
    hud.AppearAt("t_world", frame.tabs.group._tabs.back()->_button->rectangle());
    hud.AppearAt("t_world", frame.tabs.row);  // one tab alone is no choice
    Hud::PointUntilOpen("t_world", *frame.field, frame.controller);
    AddWorldName(tab.list.card);

    auto& list = Put<WorldSelectionPanelUI>(tab.controller.object());
    list._canvas_group_controller = frame.controller;
    // The panel keeps the addresses of the two templates, so they have to outlive this function
    // and stand in the namespace.
    list._world_selection_button_model = &kWorld;
    list._world_selection_section = &kSection;
    list._content_panel = tab.list.rows.object();
    list._worlds = {worlds};
    list._execution_state = es_world_ready;
    // The rows are brought up to date before each showing, so what changed while the tab was
    // closed is seen at the next opening.
    tab.controller.OnBeforeShow.Add(&list, &WorldSelectionPanelUI::UpdateButtons);
    // The list is set active first, and it holds the controller of the frame; then the tab itself
    // is opened, as another one may be in front.
    When(show_world_selection_panel, list, &WorldSelectionPanelUI::SetActive, true)
        .Then(tab.controller, &CanvasGroupController::SetActiveFromInspector, true);
}
