/*
 * Runs the clock of a world and, when it ends, lays out its conditions, prizes and scores.
 * WorldConditionsPanel::Show returns the old rows to the pool, builds new ones together with a
 * text for the clipboard, stores the score and only then makes the panel visible. Its two lists
 * share one pool. Closing the results swaps them for a small sign, and the sign's button swaps
 * them back without building anything anew.
 */
#include "worlds/panels/world_results.h"

#include "engine/core/log.h"
#include "engine/device/clipboard.h"
#include "framework/object_pools.h"
#include "persistence/game_clock.h"
#include "texts/worlds.h"
#include "ui/panels/panels.h"
#include "ui/widgets/buttons.h"
#include "worlds/world_end.h"
#include "worlds/world_scores.h"
#include "worlds/worlds.h"

// --- The clock

void TimePanel::Started() {
    const WorldGameplayData& rules = *_world_container->Value()->gameplay_data;
    if (rules.world_conditions)
        for (WorldCondition* condition : rules.world_conditions->conditions)
            if (dynamic_cast<WorldConditionTime*>(condition)) {
                is_countdown = true;
                // With several time conditions the longest counts: limits of 300 and 600 give 600.
                max_value = std::max(max_value, condition->max_value);
            }
    auto is_time = [](WorldScore* score) { return dynamic_cast<WorldScoreTime*>(score) != nullptr; };
    // A world that neither ends by time nor scores it has no use for a clock.
    _canvas_group_controller->SetActive(
        is_countdown || (rules.world_scores && std::ranges::any_of(rules.world_scores->scores, is_time)));
    // Subscribed even when the clock is hidden, so Destroyed can remove it without asking.
    _time_data->OnTimeChanged.Add(this, &TimePanel::UpdateText);
}

void TimePanel::Destroyed() {
    _time_data->OnTimeChanged.Remove(this, &TimePanel::UpdateText);
}

void TimePanel::UpdateText() {
    const double played = _time_data->GetTimeInSeconds();
    // With a limit of 600 and 12.3 seconds played, 587.7 remain and 587 is shown; counting up, it
    // shows 12. Past the limit the countdown stays at 0.
    const double seconds = std::floor(is_countdown ? std::max(max_value - played, 0.0) : played);
    // The time may change many times a second, but the text is set only when the whole second
    // does. The initial -1 matches no real time, so the first update always writes.
    if (std::exchange(_shown_seconds, seconds) != seconds)
        _time_text->SetText(RunTimeText(seconds));
}

// --- The results

void WorldConditionKeyValuePanel::Set(std::string_view key, std::string_view value) {
    _key_text->SetText(key);
    _value_text->SetText(value);
}

void WorldConditionsPanel::Load() {
    // Started and Show both come here, in either order. A second pass would add another pool and
    // attach the click handlers twice.
    if (std::exchange(_is_loaded, true))
        return;
    _key_value_panels = object().Add<ObjectPoolerUI>();
    _key_value_panels->Setup(_key_value_panel_model);

    // Chosen once, at loading. The lambda captures the pointer by value, since this local is gone
    // by the time of a click.
    GameEvent* retry = _world_container->Value()->restartable ? _reset_current_world : _prestige_start;
    SetClick(*_button_retry, this, [this, retry] { retry->Raise(name()); });
    SetClick(*_button_exit, this, [this] { _show_world_selection_panel->Raise(name()); });
    SetClick(*_button_close, this, [this] {
        ShowScoreMenu(false);
        StopWorldActivity();
    });
    SetClick(*_button_score_menu, this, &WorldConditionsPanel::ShowScoreMenu, true);
    SetClick(*_button_clipboard, this, &WorldConditionsPanel::CopyToClipboard);
    if (_discord_button)
        _discord_button->action_on_click.Add(this, &WorldConditionsPanel::CopyToClipboard);
}

void WorldConditionsPanel::Show() {
    constexpr int kPostedStep = 500;
    Log::Message(name() + " Show", this);
    Load();
    // One pool feeds both lists, so this clears the conditions and the scores of the previous
    // results together.
    _key_value_panels->ReturnAll();

    const WorldData& world = *_world_container->Value();
    const WorldGameplayData& rules = *world.gameplay_data;
    _text_title->SetText(td_world_results->text);
    _subtitle_text->SetText(world.title());
    _world_over_text->SetText(td_world_over->text + ": " + world.title());

    _clipboard = Format("{0}: {1} \n{2}", td_results->text, world.display_name(), td_result_conditions->text);
    if (rules.world_conditions)
        for (const WorldCondition* condition : rules.world_conditions->conditions)
            AddLine(condition->GetDescription(), condition->SuccessString(), _conditions_transform);
    // Prizes without a text get no row. The others go to the screen only, not into the clipboard's
    // text.
    for (const WorldReward* reward : rules.world_completion_rewards)
        if (const std::string prize = reward->GetText(); !prize.empty())
            AddKVPanelToTransform(td_result_prize->text, prize, _conditions_transform);
    _clipboard += "\n\n" + td_result_scores->text + "\n";
    // A world without scores, or with _world_score_none among them, counts only as completed. An
    // empty list of scores still takes the points path and totals 0.
    const bool gives_points =
        rules.world_scores && std::ranges::count(rules.world_scores->scores, _world_score_none) == 0;
    const int total = gives_points ? ShowScores(world) : ShowCompletion(world);

    // Integer division rounds down to the step: 1740 / 500 = 3, and 3 * 500 = 1500. A total below
    // 500 is sent as 0.
    _world_score->Raise(name(), std::to_string(total / kPostedStep * kPostedStep));
    SetActive(true);
}

int WorldConditionsPanel::ShowCompletion(const WorldData& world) {
    AddLine(td_result_completion->text, "100%", _score_transform);
    // Only a mark that the world was completed; the total returned for the event is the full
    // kBestTotal, not this 1.
    _data_persistent->data->ints.Set(world.score_key(), 1);
    return WorldScores::kBestTotal;
}

int WorldConditionsPanel::ShowScores(const WorldData& world) {
    int total = 0;
    for (const auto& [label, points] : world.gameplay_data->world_scores->GetScaledList()) {
        AddLine(label, std::to_string(points), _score_transform);
        total += points;
    }
    // The old best is read before anything is stored, because the message below compares against
    // it. A total of 1200 against a stored 1500 leaves the best at 1500.
    const int stored = _data_persistent->data->ints.Get(world.score_key()), best = std::max(total, stored);
    // Not done through AddLine, because the row's key ends in a colon and the clipboard's line has
    // a dash instead.
    for (auto [name, points] : {std::pair{td_result_total, total}, {td_result_best, best}}) {
        AddKVPanelToTransform(name->text + ": ", std::to_string(points), _score_transform);
        _clipboard += Format("\n{0} - {1}", name->text, points);
    }
    // Strictly greater, so equalling the old best doesn't count as a new one.
    AddKVPanelToTransform("\n" + (total > stored ? td_result_new_best : td_result_try_again)->text, "",
                          _score_transform);
    _data_persistent->data->ints.Set(world.score_key(), best);
    return total;
}

void WorldConditionsPanel::AddLine(const std::string& key, const std::string& value, SceneObject* list) {
    AddKVPanelToTransform(key, value, list);
    _clipboard += "\n" + key + " - " + value;
}

void WorldConditionsPanel::AddKVPanelToTransform(std::string_view key, std::string_view value,
                                                 SceneObject* my_transform) {
    SceneObject& row = *_key_value_panels->Get(my_transform);
    row.Get<WorldConditionKeyValuePanel>()->Set(key, value);
    row.SetActive(true);
    // A pooled row may still stand where it was last used; moving it to the end keeps rows in the
    // order they are added.
    row.MoveToEnd();
}

void WorldConditionsPanel::SetActive(bool active) {
    // Runs on hiding as well as on showing, so waves aren't called automatically in either case.
    StopWorldActivity();
    _canvas_group_controller->SetActive(active);
    _score_canvas_group_controller->SetActive(active);
}

void WorldConditionsPanel::ShowScoreMenu(bool shown) {
    // The results and the sign take turns: just one of the two is visible after this call.
    _score_canvas_group_controller->SetActive(shown);
    _world_over_canvas_group_controller->SetActive(!shown);
}

void WorldConditionsPanel::StopWorldActivity() {
    _hide_next_wave_indicator->Raise(name());
    _auto_call_shared_bool->SetValue(false);
}

void WorldConditionsPanel::CopyToClipboard() {
    // Holds the text of the latest Show, and is empty before the first.
    Clipboard::Put(_clipboard);
}
