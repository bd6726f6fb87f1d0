/*
 * Watches the conditions that end a world and pays its completion rewards. WorldConditionsManager
 * takes the conditions from the current world when it starts and hands each a callback; a
 * condition then checks itself whenever the value it watches changes, and its End calls that
 * callback. The manager grants the rewards once per world save, then raises the events for the
 * panel and for other listeners. Setup and Breakdown belong together, since conditions hold a
 * callback into the manager.
 */
#include "worlds/world_end.h"

#include "economy/currency.h"
#include "engine/core/log.h"
#include "framework/event_channels.h"
#include "persistence/game_clock.h"
#include "texts/worlds.h"
#include "worlds/lives.h"
#include "worlds/numbered_list.h"
#include "worlds/worlds.h"

// --- Conditions

void WorldCondition::Setup(const Callback<>& game_over) {
    _on_game_over = game_over;
    // Nothing is checked at this point: a condition that is already met is noticed only at the
    // next change.
    changed().AddOnce(this, &WorldCondition::CheckIsMet);
}

void WorldCondition::Breakdown() {
    ClearActions();
    changed().Remove(this, &WorldCondition::CheckIsMet);
}

void WorldCondition::CheckIsMet() {
    if (!IsMet())
        return;
    Log::Message(Format("[{0}] Check IsMet {1} {2}", name(), is_win_condition, is_loss_condition), this);
    // Winning goes first, so a condition with both flags set counts as a win.
    if (is_win_condition)
        OnWin();
    else if (is_loss_condition)
        OnLoss();
    else
        OnNeutral();
}

void WorldCondition::End() {
    // The callback is taken out of the member before it runs, so the member is already empty if
    // the handler leads back here. Breakdown follows only after the handler is done.
    std::exchange(_on_game_over, {})();
    Breakdown();
}

std::string WorldCondition::GetDescription() const {
    return TextOr(_td_description, description);
}

std::string WorldCondition::SuccessString() const {
    if (!is_loss_condition && !is_win_condition)
        return "--";
    // For a loss condition the sense is turned round. A met win gives true != false, success; a
    // met loss gives true != true, fail; a loss not met gives false != true, success.
    return (IsMet() != is_loss_condition ? td_result_success : td_result_fail)->text;
}

void WorldCondition::Fields(FieldList& field) {
    field("description", description);
    field.Optional("_td_description", _td_description);
    field("is_loss_condition", is_loss_condition);
    field("is_win_condition", is_win_condition);
    field("max_value", max_value);
}

bool WorldConditionTime::IsMet() const {
    // Reaching the limit is enough: with a max_value of 300 it is met at exactly 300 seconds.
    return _time_data->GetTimeInSeconds() >= max_value;
}

Action<>& WorldConditionTime::changed() const {
    return _time_data->OnTimeChanged;
}

void WorldConditionTime::Fields(FieldList& field) {
    WorldCondition::Fields(field);
    field("_time_data", _time_data);
}

bool WorldConditionLives::IsMet() const {
    return _lives->value->Value() >= max_value;
}

Action<>& WorldConditionLives::changed() const {
    return _lives->value->OnValueChanged;
}

void WorldConditionLives::Fields(FieldList& field) {
    WorldCondition::Fields(field);
    field("_lives", _lives);
}

bool WorldConditionWave::IsMet() const {
    Log::Message(Format("{0} IsMet {1} >=? {2}", name(), _curr_wave_index->Value(), max_value), this);
    return _curr_wave_index->Value() > max_value;
}

Action<>& WorldConditionWave::changed() const {
    return _curr_wave_index->OnValueChanged;
}

void WorldConditionWave::Fields(FieldList& field) {
    WorldCondition::Fields(field);
    field("_curr_wave_index", _curr_wave_index);
}

void WorldConditions::Setup(const Callback<>& game_over) {
    for (WorldCondition* condition : conditions)
        condition->Setup(game_over);
}

void WorldConditions::Breakdown() {
    std::ranges::for_each(conditions, &WorldCondition::Breakdown);
}

std::string WorldConditions::GetString() const {
    // Without conditions the text is empty, so no heading stands there alone.
    return conditions.empty() ? "" : Format("<b>{0}</b>: {1}", td_result_conditions->text, NumberedList(conditions));
}

// --- Rewards

void WorldRewardCurrency::GrantReward() {
    _currency->Add(_amount);
}

std::string WorldRewardCurrency::GetText() const {
    return Format("{0} {1}", _amount, _currency->type->GetName());
}

void WorldRewardCurrency::Fields(FieldList& field) {
    field("_currency", _currency);
    field("_amount", _amount);
}

void WorldRewardCurrencyBasedOnSharedDouble::GrantReward() {
    // The amount is read when the reward is granted, so it pays what the shared value holds at
    // that moment.
    _currency->Add(_amount->Value());
}

void WorldRewardCurrencyBasedOnSharedDouble::Fields(FieldList& field) {
    field("_currency", _currency);
    field("_amount", _amount);
}

// --- The end

void WorldConditionsManager::Started() {
    // The set is kept in a member so that Destroyed breaks down the same one that was set up here,
    // even if the container holds another world by then. A world may have none, and then nothing
    // here ends it.
    _world_conditions = _world_container->Value()->gameplay_data->world_conditions;
    if (_world_conditions)
        _world_conditions->Setup({this, &WorldConditionsManager::HandleGameOver});
}

void WorldConditionsManager::Destroyed() {
    // Otherwise the conditions would keep calling back into a manager that is gone.
    if (_world_conditions)
        _world_conditions->Breakdown();
}

void WorldConditionsManager::HandleGameOver() {
    constexpr char kPaidKey[] = "world_completion_rewards_granted";
    Log::Message("[" + name() + "] HandleGameOver", this);
    if (!_data_world->data->bools.Get(kPaidKey)) {
        // The mark is set in the world's data before anything is paid, so coming here again, even
        // from within a reward, pays nothing more.
        _data_world->data->bools.Set(kPaidKey, true);
        std::ranges::for_each(_world_container->Value()->gameplay_data->world_completion_rewards,
                              &WorldReward::GrantReward);
    }
    // The panel and the event come every time, also when the rewards were paid before, and after
    // the payment, so listeners find the rewards already added.
    _show_world_conditions_panel->Raise(name());
    _world_conditions_met->Raise(name());
}

ASSET_CLASS(WorldCondition);
ASSET_CLASS(WorldConditionTime);
ASSET_CLASS(WorldConditionLives);
ASSET_CLASS(WorldConditionWave);
ASSET_CLASS(WorldConditions);
ASSET_CLASS(WorldReward);
ASSET_CLASS(WorldRewardCurrency);
ASSET_CLASS(WorldRewardCurrencyBasedOnSharedDouble);
