// The templates of a quest's step, and of each kind of action with what it hears.
#include "economy/idle_attribute.h"
#include "engine/render/sprite.h"
#include "engine/scene/template.h"
#include "inventory/inventory_space.h"
#include "minigames/fairy_kinds.h"
#include "quests/actions/counting_actions.h"
#include "quests/actions/deposit_actions.h"
#include "quests/actions/holding_actions.h"
#include "quests/actions/timed_actions.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/minigames.h"
#include "scenes/shared/quests.h"
#include "scenes/wiring.h"
#include "texts/quests.h"

namespace {

// The base of every action here: puts it on the object and gives it the logger, and the shared
// flora data if it has fields for them.
template <class Kind>
Kind& PutAction(SceneObject& object) {
    Kind& action = Put<Kind>(object);
    action._logger = quest_system_logger;
    // The test is made while compiling, for each kind. A kind without the field just skips the
    // line, but so does one whose field has been renamed: it would stay unset without any error.
    if constexpr (requires { action._any_flora; })
        action._any_flora = flora_any;
    if constexpr (requires { action._active_flora; })
        action._active_flora = active_flora_controllers;
    return action;
}

// For both kinds of planting, a given plant or any of a rank. The kind must have the two texts and
// a FloraPlanted that fits the event.
template <class Kind>
Kind& PutPlanting(SceneObject& object) {
    Kind& action = PutAction<Kind>(object);
    action._td_create = td_action_grow;
    action._td_quests_planting = td_quests_planting;
    When(flora_planted_string, action, &Kind::FloraPlanted);
    return action;
}

// The counterpart for merging. A caller may replace the texts on the action it gets back.
template <class Kind>
Kind& PutMerging(SceneObject& object) {
    Kind& action = PutAction<Kind>(object);
    action._td_create = td_action_grow;
    action._td_quests_merging = td_quests_merging;
    When(merge_completed_data, action, &Kind::FloraMerged);
    return action;
}

// For actions to which the player gives something. They don't count what happens in the garden,
// but wait for start_deposit and then let the player choose.
template <class Kind>
Kind& PutDeposit(SceneObject& object) {
    Kind& action = PutAction<Kind>(object);
    When(start_deposit, action, &Kind::InitiateSelectionForConsumption);
    return action;
}

// What the garden holds can change in four ways: by planting, merging, removing and ripening. All
// of them lead to the same update, so a missing one would leave the count stale until the next.
HaveFloraQuestAction& PutHaving(SceneObject& object) {
    auto& action = PutAction<HaveFloraQuestAction>(object);
    action._td_mature = td_action_ripe;
    for (auto* change : {&flora_planted_string, &flora_merged_string, &flora_removed_string, &flora_matured_string})
        When(*change, action, &HaveFloraQuestAction::FloraUpdated);
    return action;
}

// It is called like its condition.
Template AskingFor(const char* condition) {
    // The lambda keeps the pointer and not a copy of the text, so the name has to be a literal or
    // live as long as the template. The condition is looked up only when an action is built.
    return {std::string("Quest action: ") + condition, [condition](SceneObject& object) {
                PutAction<ConditionQuestAction>(object)._condition = Assets::Get<Condition>(condition);
            }};
}

const Template kStep("Quest step",
                     [](SceneObject& object) { object.Add<QuestStep>()._td_tasks_completed = td_tasks_completed; });

// --- Deeds

const Template kPlant("Quest action: plant", PutPlanting<PlantFloraQuestAction>);
// Such functions can be passed as they are. The reference they return is for the lambdas that go
// on to set more fields.
const Template kMerge("Quest action: merge", PutMerging<MergeFloraQuestAction>);
const Template kPlantRank("Quest action: plant a rank", [](SceneObject& object) {
    PutPlanting<PlantFloraRankQuestAction>(object)._td_flora = td_quests_any_kind;
});
const Template kMergeRank("Quest action: merge a rank", [](SceneObject& object) {
    auto& action = PutMerging<MergeFloraRankQuestAction>(object);
    action._td_flora = td_quests_any_kind;
    // Has to come after PutMerging, which has already set the usual text.
    action._td_quests_merging = td_quests_merging_only;  // the line ends with the name of the rank's seed
});
const Template kDiscover("Quest action: discover", [](SceneObject& object) {
    // The action needs nothing beyond the shared fields, so it goes straight from PutAction into
    // the wiring.
    When(flora_kind_discovered, PutAction<DiscoverFloraQuestAction>(object),
         &DiscoverFloraQuestAction::FloraDiscovered);
});
const Template kWeed("Quest action: weed", [](SceneObject& object) {
    auto& action = PutAction<RemoveWeedQuestAction>(object);
    // With no particular weed asked for, there is none to picture, so the first one stands for
    // all.
    action._any_weed_icon = Sprites::Find("weed_1");
    action._weed_prices = Assets::Get<IdleAttributeList>("weed_prices");
    When(weed_removed_string, action, &RemoveWeedQuestAction::WeedRemoved);
});
const Template kCatch("Quest action: catch", [](SceneObject& object) {
    auto& action = PutAction<CatchTreasureGoblinQuestAction>(object);
    // The entry that stands for a fairy of whatever kind, for quests that don't name one.
    action._any_fairy = Assets::Get<TreasureGoblinData>("fairy_any");
    When(treasure_goblin_caught, action, &CatchTreasureGoblinQuestAction::TreasureGoblinCaught);
});
const Template kBuild("Quest action: build", [](SceneObject& object) {
    auto& action = PutAction<BuildBuildingQuestAction>(object);
    action._active_buildings_are_valid = true;
    When(building_placed, action, &BuildBuildingQuestAction::BuildingPlaced);
});
const Template kEvent("Quest action: event", PutAction<GameEventQuestAction>);

// --- Money and deposits

const Template kEarn("Quest action: earn", PutAction<GenerateCurrencyQuestAction>);
const Template kSpend("Quest action: spend", PutAction<SpendCurrencyQuestAction>);
// The amount is given through the common deposit; only the word for it is added here.
const Template kPay("Quest action: pay", [](SceneObject& object) {
    PutDeposit<ConsumeCurrencyQuestAction>(object)._td_deposit = td_deposit;
});
const Template kGiveItem("Quest action: give an item", [](SceneObject& object) {
    auto& action = PutDeposit<ConsumeItemQuestAction>(object);
    // Opens the inventory by an event of its own, so that picking an item for a quest isn't taken
    // for the ordinary use of the panel.
    action.show_inventory_panel_custom_interaction = show_inventory_panel_for_deposit;
    action._is_consume = Assets::Get<InventorySpace>("inventory_space_greenhouse");
    // The same event also loads the greenhouse's space. That space is an asset and not part of
    // this quest, so the listening is tied to the object. The field must be set before, as it is
    // dereferenced here.
    When(show_inventory_panel_for_deposit, object).Then(*action._is_consume, &InventorySpace::Load, 0, false);
});
const Template kGivePlant("Quest action: give a plant", PutDeposit<ConsumeFloraQuestAction>);

// --- How the garden stands

const Template kHave("Quest action: have",
                     [](SceneObject& object) { PutHaving(object)._mature_flora_required = true; });
// Differs from the one above in a single flag: here young plants count as well. Both hear of
// ripening, though it matters only to the other.
const Template kHaveYoung("Quest action: have, ripe or not",
                          [](SceneObject& object) { PutHaving(object)._mature_flora_required = false; });
const Template kHaveBuilding("Quest action: have a building", PutAction<HaveBuildingQuestAction>);
// One template for each condition, told apart by the condition's name. A new one needs only an
// asset and a line here, with the same name in both.
const Template kConditions[] = {
    AskingFor("condition_flora_count"),           AskingFor("condition_flora_rank_count"),
    AskingFor("condition_flora_rank_discovered"), AskingFor("condition_grid_section_unlocked_by_index"),
    AskingFor("condition_building_level"),        AskingFor("condition_lifetime_earnings"),
    AskingFor("condition_fairy_caught"),
};

// --- Time

const Template kWait("Quest action: wait", [](SceneObject& object) {
    // Waiting has no plant or building to show, so it gets a fixed icon.
    PutAction<SecondsQuestAction>(object)._icon = Sprites::Find("icon_time");
});
const Template kLimit("Quest action: time limit", PutAction<RSSTimeLimitQuestAction>);

}  // namespace
