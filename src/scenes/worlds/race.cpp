// A world that ends: its clock, its results, and the sign that brings them back.
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/worlds.h"
#include "scenes/wiring.h"
#include "scenes/worlds/worlds.h"
#include "texts/worlds.h"
#include "worlds/panels/world_results.h"
#include "worlds/race_clock.h"
#include "worlds/world_end.h"

namespace {

// A long name wraps and makes the row higher; the value keeps its own width and stays beside the
// first line, as the row is aligned to the top.
const Template kLine("Line of results", [](SceneObject& object) {
    Rectangle& row = object.Add<Rectangle>().AsRow(24, 0, Spot::kTopLeft).FitHeight();
    auto& line = object.Add<WorldConditionKeyValuePanel>();
    line._key_text = Look::Text(row.New("Name").FitHeight(), "", 36);
    line._value_text = Look::Text(row.New("Value").Fit(), "", 36);
});

void AddClock(Hud& hud) {
    Rectangle& place = hud.under_counters().New("Time left").SetSize({330, 88});
    auto& clock = Put<TimePanel>(place.object());
    clock._time_data = race_time;
    clock._time_text = Look::Pill(place, "icon_time", "");
    clock._canvas_group_controller = Pieces::Panel(place);
}

// The heading is the box's first child, so lines that are put into the returned object later come
// below it, and the box grows with them.
SceneObject& AddLines(Rectangle& card, const Look::Words& title) {
    Rectangle& box = Look::Row(card.New(title.Name())).AsColumn(10, {28, 20, 28, 24}).FitHeight();
    Look::DimText(box.New("Heading").SetHeight(48), title);
    return box.object();
}

void AddResults(Hud& hud) {
    // Clear of the open drawer, its handle and the merge button.
    Rectangle& place = hud.in_place_of_sheets().New("World over").At(Spot::kBottom, {544, 168}, {0, 248});
    // One component runs three things that open and close apart from each other: the place as a
    // whole, the sign in it and the dialog with the scores.
    auto& results = Put<WorldConditionsPanel>(place.object());
    results._canvas_group_controller = Pieces::Panel(place);
    results._key_value_panel_model = &kLine;
    results._reset_current_world = ask_to_restart_world;
    When(show_world_conditions_panel, results, &WorldConditionsPanel::Show);

    // The sign needs a controller of its own, as it goes while the dialog is open and returns when
    // that closes, though the place around it stays.
    Rectangle& sign = Look::Card(place.New("Sign")).AsRow(16, 24);
    results._world_over_canvas_group_controller = Pieces::Panel(sign);
    results._world_over_text = Look::Text(sign.New("Text"), "", 30);
    results._button_score_menu = Look::Button(sign.New("Results").SetSize({120, 112}), "", Look::kSecond, "icon_star");

    Hud::Dialog dialog = hud.AddDialog("Results", 0);
    Rectangle& card = dialog.card.AsColumn(22, {48, 134, 48, 48}).FitHeight();
    results._score_canvas_group_controller = dialog.controller;
    results._text_title = dialog.title;
    results._button_close = dialog.close;
    // Both were placed by hand and must stay out of the column, whose content starts 134 down.
    results._text_title->rectangle().StandFree();
    results._button_close->rectangle().StandFree();
    // However the one goes or comes, the other takes its turn.
    dialog.controller.OnAfterSetActive.Add(
        &results, [&results](bool shown) { results._world_over_canvas_group_controller->SetActive(!shown); });

    results._subtitle_text = Look::DimText(card.New("World").SetHeight(56), "", Look::kBody);
    results._subtitle_text->SetOneLine(true);
    results._conditions_transform = AddLines(card, td_result_conditions);
    results._score_transform = AddLines(card, td_result_scores);
    results._button_clipboard = Look::Button(card.New("Copy").SetHeight(104), td_result_copy, Look::kSecond);
    Rectangle& ways = card.New("Ways").SetHeight(120).AsRow(24);
    results._button_exit = Look::Button(ways.New("Leave"), td_worlds);
    results._button_retry = Look::Button(ways.New("Restart"), td_world_restart, Look::kSecond);
    // A click closes the dialog and so brings back the sign, from which the results can be opened
    // again if the player does not go through with it.
    for (Button* way : {results._button_exit.get(), results._button_retry.get()})  // what they open lies below it
        way->on_click.Wire(&dialog.controller, &CanvasGroupController::SetActiveFromInspector, false);
}

}  // namespace

// Meant for worlds with world_conditions, which AddWorlds checks before the call. The event
// world_conditions_met is what stops the clock.
void AddRace(SceneObject& scene, Hud& hud) {
    Put<WorldConditionsManager>(scene, "WorldConditionsManager");
    auto& stopwatch = Put<RaceClock>(scene, "RaceClock");
    stopwatch._execution_state = es_world_ready;
    When(world_conditions_met, stopwatch, &RaceClock::Stop);
    AddClock(hud);
    AddResults(hud);
}
