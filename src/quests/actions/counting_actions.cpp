/*
 * Turns what happens in the game into the tallies of quest steps, and into the texts about them.
 * An event reaches a public handler, which finds the key it stands for and passes it to CountOne,
 * along with the key for any kind where there is one. StartingAmount supplies what already counts
 * when a step begins, and StatusLine words the tally. The last class stands apart: it listens to
 * one channel by itself and keeps a plain number, which is saved as text.
 */
#include "quests/actions/counting_actions.h"

#include <charconv>

#include "buildings/buildable_object.h"
#include "buildings/builder.h"
#include "buildings/building_data.h"
#include "economy/idle_attribute.h"
#include "engine/core/rounding.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "framework/event_listeners.h"
#include "framework/loggers.h"
#include "minigames/fairies.h"
#include "minigames/fairy_kinds.h"
#include "ui/texts/translations.h"

// --- New plants

void PlantFloraQuestAction::FloraPlanted(const std::string& flora_key) {
    // Both keys go along, since a step can ask for this very kind or for any.
    CountOne(flora_key, _any_flora->key);
}

int PlantFloraQuestAction::StartingAmount(const FloraCount& entry) const {
    // Without the flag the tally starts at zero, however full the garden is.
    if (!_active_flora_are_valid)
        return 0;
    // The entry for any plant is met by the whole list; the others by plants of their own kind.
    return entry.flora == _any_flora ? _active_flora->GetCount()
                                     : _active_flora->GetNumActiveControllersOfType(entry.flora, false);
}

std::string PlantFloraQuestAction::StatusLine(const FloraCount& entry, double amount) const {
    return Format("{0} {1} {2} {3}", _td_create->text, AmountOfGoal(amount, entry.count),
                  entry.flora->flora_type->GetName(), _td_quests_planting->text);
}

void MergeFloraQuestAction::FloraMerged(const Payload& incoming_data) {
    // A payload of another type leaves the tally as it is.
    if (auto* recipe = incoming_data.As<MergeRecipe>())
        CountOne(recipe->outcome->key, _any_flora->key);
}

int MergeFloraQuestAction::StartingAmount(const FloraCount& entry) const {
    return _active_flora_are_valid ? _active_flora->GetNumActiveControllersOfType(entry.flora, false) : 0;
}

std::string MergeFloraQuestAction::StatusLine(const FloraCount& entry, double amount) const {
    const FloraType& type = *entry.flora->flora_type;
    // An undiscovered kind goes by its mystery name, so that the quest doesn't give it away. The
    // entry for any plant has nothing to hide.
    const bool is_known = entry.flora->Discovered() || entry.flora == _any_flora;
    return Format("{0} {1} {2} {3}", _td_create->text, AmountOfGoal(amount, entry.count),
                  is_known ? type.GetName() : type.GetNameMystery(), _td_quests_merging->text);
}

int FloraRankQuestAction::StartingAmount(const FloraRankCount& entry) const {
    if (!_active_flora_are_valid)
        return 0;
    // Compared by key, because a rank and a kind of plant are different types and their pointers
    // can't be equal.
    return entry.flora_rank->key == _any_flora->key
               ? _active_flora->GetCount()
               : _active_flora->GetNumActiveControllersOfRank(entry.flora_rank, false);
}

// Planting and merging share this line and differ in the closing words that they pass as how. The
// brackets name the seed in the rank's current settings.
std::string FloraRankQuestAction::LineOf(const FloraRankCount& entry, double amount, const TranslationData& how) const {
    return Format("{0} {1} {2} {3} {4} ({5})", _td_create->text, AmountOfGoal(amount, entry.count),
                  entry.flora_rank->GetName(), _td_flora->text, how.text,
                  entry.flora_rank->CurrSettings()->random_seed->GetName());
}

std::string PlantFloraRankQuestAction::StatusLine(const FloraRankCount& entry, double amount) const {
    return LineOf(entry, amount, *_td_quests_planting);
}

void PlantFloraRankQuestAction::FloraPlanted(const std::string& flora_key) {
    // The event brings just the kind's key, so the rank has to be looked up. A key that isn't in
    // the list counts for nothing, not even for any rank.
    if (const FloraData* kind = _valid_flora->Find(flora_key))
        CountOne(kind->rank->key, _any_flora->key);
}

void MergeFloraRankQuestAction::FloraMerged(const Payload& incoming_data) {
    if (auto* recipe = incoming_data.As<MergeRecipe>())
        CountOne(recipe->outcome->rank->key, _any_flora->key);
}

// --- Discoveries

void DiscoverFloraQuestAction::FloraDiscovered(const std::string& flora_key) {
    CountOne(flora_key, _any_flora->key);
}

std::optional<FloraCount> DiscoverFloraQuestAction::Accept(const RequirementCount& requirement) const {
    // The count in the quest's data is replaced by 1: a requirement of 5 is met by a single
    // discovery, which is why StatusLine can write "/1".
    return FloraQuestAction::Accept({requirement.requirement, 1});
}

int DiscoverFloraQuestAction::StartingAmount(const FloraCount& entry) const {
    // The truth value becomes 0 or 1. For any plant, one discovered kind in the list is enough.
    return _past_discoveries_are_valid &&
           (entry.flora == _any_flora ? std::ranges::any_of(_valid_flora->Value(), &FloraData::Discovered)
                                      : entry.flora->Discovered());
}

std::string DiscoverFloraQuestAction::StatusLine(const FloraCount& entry, double amount) const {
    const FloraType& type = *entry.flora->flora_type;
    // The name follows the tally and not Discovered(): where past discoveries don't count, a kind
    // that is known already keeps its mystery name until the step has counted it.
    return Format("{0} {1}/1 {2}", action_text(), amount, amount > 0 ? type.GetName() : type.GetNameMystery());
}

// --- Weeds, fairies, buildings

void RemoveWeedQuestAction::WeedRemoved(const std::string& flora_key) {
    CountOne(flora_key, _any_flora->key);
}

int RemoveWeedQuestAction::StartingAmount(const FloraCount& entry) const {
    // The price levels below tell how many weeds were ordered in all, not of which kind, so an
    // entry for one kind starts at zero.
    if (IsDailyQuest() || entry.flora != _any_flora)
        return 0;
    // Weeds that are ready but still stand have raised a price without being pulled yet, so they
    // are taken off first. With one of them and prices at levels 3 and 2, the result is -1 + 3 + 2
    // = 4.
    int pulled = -int(std::ranges::count(_active_flora->GetAllWeeds(), true, &FloraController::ready_to_discover));
    for (const IdleAttribute* price : _weed_prices->Value())
        pulled += price->GetCascadeLevel();
    return pulled;
}

bool RemoveWeedQuestAction::IsActionPossible() const {
    // Each entry has to be within reach: with 3 left to pull and 2 standing, the answer is no. One
    // with nothing left passes even in an empty garden.
    return std::ranges::all_of(_required, [this](const FloraCount& entry) {
        return Remaining(entry) <= (entry.flora == _any_flora
                                        ? _active_flora->GetCountWeeds()
                                        : _active_flora->GetNumActiveControllersOfType(entry.flora, false));
    });
}

const Sprite* RemoveWeedQuestAction::GetIcon() const {
    // The first entry decides, and an empty list must not be asked for its front. Without an icon
    // of its own the usual one is shown.
    const bool is_any = !_required.empty() && _required.front().flora == _any_flora;
    return is_any && _any_weed_icon ? _any_weed_icon : FloraQuestAction::GetIcon();
}

std::string RemoveWeedQuestAction::StatusLine(const FloraCount& entry, double amount) const {
    return Format("{0} {1}/{2}", action_text(), amount, entry.count);
}

void CatchTreasureGoblinQuestAction::TreasureGoblinCaught(const Payload& incoming_data) {
    if (auto* fairy = incoming_data.As<TreasureGoblinController>())
        CountOne(fairy->treasure_goblin_data()->key, _any_fairy->key);
}

std::string CatchTreasureGoblinQuestAction::StatusLine(const TreasureGoblinCount& entry, double amount) const {
    return Format("{0} {1} {2}", action_text(), AmountOfGoal(amount, entry.count), entry.treasure_goblin->GetName());
}

void BuildBuildingQuestAction::BuildingPlaced(const Payload& incoming_data) {
    // Buildings that are put back by loading are left out, or each start of the game would count
    // them again.
    if (auto* placed = incoming_data.As<PlacedBuilding>(); placed && !placed->is_loading)
        CountOne(placed->building_data->key);
}

int BuildBuildingQuestAction::StartingAmount(const BuildingCount& entry) const {
    return _active_buildings_are_valid ? _active_buildings->GetNumActiveByBuildingData(entry.building) : 0;
}

std::string BuildBuildingQuestAction::StatusLine(const BuildingCount& entry, double amount) const {
    return Format("{0} {1}/{2} {3}", action_text(), amount, entry.count, entry.building->type->translated_name());
}

// --- A channel

void GameEventQuestAction::InitializeQuestStepAction(const Assignment& assignment) {
    QuestAction::InitializeQuestStepAction(assignment);
    // The old listener goes first. If two were left after a second call, each raise would count
    // twice.
    Destroy(_listener.get());
    if (!_game_event_required.game_event)
        return;
    _listener = object().Add<ComponentListener>();
    _listener->Setup("ge_quest_step");
    _listener->Add(_game_event_required.game_event, this, &GameEventQuestAction::GameEventRaised);
}

void GameEventQuestAction::SetupRequirements(const std::vector<RequirementCount>& requirements) {
    _game_event_required = {};
    _count = 0;
    for (const RequirementCount& entry : requirements) {
        auto* raises = dynamic_cast<RequirementGameEvent*>(entry.requirement);
        // A requirement of another type is reported and skipped; the rest are still read.
        if (!raises) {
            WarnOfRequirement(entry, ClassName<RequirementGameEvent>(), true);
            continue;
        }
        // There is room for one channel, so a later requirement replaces the earlier one after
        // this warning.
        if (_game_event_required.game_event)
            _logger->LogWarning(name() + " Can Only Use One GameEventCountQuestStepData", this);
        _game_event_required = {.game_event = raises->game_event, .count = ToInt(entry.count), .icon = raises->Icon()};
    }
}

void GameEventQuestAction::SetQuestStepActionState(const std::string& state) {
    const char* end = state.data() + state.size();
    // The number must take up the whole text. For "12x" the parser stores 12 and stops before the
    // x, so _count has to be put back to 0 by hand.
    if (auto [read_to, error] = std::from_chars(state.data(), end, _count); error != std::errc() || read_to != end) {
        _count = 0;
        WarnOfUnreadableState();
        GiveUpOnSavedState();
    }
    UpdateState();
}

void GameEventQuestAction::GameEventRaised() {
    if (!is_live())
        return;
    // Added as a double, because an int that is already at its largest value would overflow.
    _count = ToInt(_count + 1.0);
    UpdateStateAndCheck();
}

void GameEventQuestAction::CheckIfStepIsFinished() {
    // At least, not exactly: a saved count can lie above a goal.
    if (_count >= _game_event_required.count)
        FinishQuestStepAction();
}

void GameEventQuestAction::SetActionAsCompleted() {
    // The exchange sets the count and hands back the old one, so the state is updated just when
    // something changed.
    if (std::exchange(_count, _game_event_required.count) != _game_event_required.count)
        UpdateState();
}

std::string GameEventQuestAction::GetStatus() const {
    return action_text() + " " + AmountOfGoal(_count, _game_event_required.count);
}
