/*
 * Works out what the player sees and wants from the game's shared state: its lists of plants,
 * plots, buildings, workers and quests. At the base lie simple questions, such as which plants
 * stand or which research slot is free. Upon them rests PlantsNeeded, which turns the open quest
 * actions into a list of single plants. PlantsToSpare and SeedToSow both start from that list, so
 * what is kept back and what is sown follow the same needs. Nothing is remembered between calls,
 * so an answer holds only until the garden changes.
 */
#include "support/model_player_mind.h"

#include "buildings/buildable_object.h"
#include "buildings/building_data.h"
#include "buildings/research/greenhouse.h"
#include "buildings/research/research.h"
#include "economy/currency.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/soil/plots.h"
#include "gridmap/sections.h"
#include "gridmap/tile_grid_manager.h"
#include "inventory/inventory_space.h"
#include "inventory/item_rules.h"
#include "inventory/items.h"
#include "inventory/items_reference.h"
#include "quests/quest.h"
#include "scenes/shared/app.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/workers.h"
#include "tutorial/tutorial_state.h"
#include "workers/npc_controllers.h"
#include "worlds/worlds.h"

namespace {

using namespace Mind;

// Null when none of that type stands, so callers have to check, save where the building is sure to
// be there.
BuildableObject* FirstBuilt(const char* key) {
    return active_buildings->FirstOfKind(Assets::Get<BuildingData>(key)->type);
}

Coord CellUnder(const Component& thing) {
    return tile_grid_manager->grid().PositionToCoord(thing.object().position());
}

// Both corners belong to the area, hence the -1: from (3, 4) with width 2 it runs to (4, 5), which
// makes four cells.
std::vector<Coord> Square(Coord first, int width) {
    return CellArea{first, {first.x + width - 1, first.y + width - 1}}.Cells();
}

std::vector<FloraController*> RipePlants() {
    return Plants([](FloraController& plant) { return !plant.is_wild && plant.IsMature(); });
}

// What the running research and the open main quest still ask for.
std::vector<const QuestActionDataRequirement*> AllOpenActions() {
    std::vector<const QuestActionDataRequirement*> actions;
    for (const auto& [id, quest] : quest_map->Value())
        if (quest->info->type == QuestType::Standard || quest->info->type == QuestType::Research)
            std::ranges::copy(OpenActions(quest.get()), std::back_inserter(actions));
    return actions;
}

// One ripe plant.
struct Need {
    FloraData* kind;
    // Set when the plant is an ingredient. PlantsToSpare compares it, so that a merge isn't denied
    // the plants that were kept for it.
    const MergeRecipe* for_merge = nullptr;
};

// Adds the plants that lead to a kind not yet discovered. One that has to be researched needs the
// first of its research requirements, unless a slot is already at work on it. Otherwise its recipe
// gives one need for each ingredient, and a kind without a recipe adds nothing.
void AddWayTo(const FloraData& unknown, std::vector<Need>& needs) {
    if (unknown.require_discovery_for_merge) {
        if (std::ranges::count(ResearchSlots(), &unknown, &ResearchSlot::flora_being_researched) == 0)
            needs.push_back({unknown.research_requirements.front()});
    } else if (unknown.recipe_to_create) {
        for (FloraData* ingredient : unknown.recipe_to_create->flora_ingredients)
            needs.push_back({ingredient, unknown.recipe_to_create});
    }
}

std::vector<Need> PlantsNeeded() {
    std::vector<Need> needs;
    for (const QuestActionDataRequirement* action : AllOpenActions())
        for (const auto& [requirement, count] : action->requirements) {
            FloraData* kind = FloraKindOf(requirement);
            const std::string& deed = action->questStepActionData->name();
            // One entry for each plant asked for: a count of 3 adds three equal needs, and
            // PlantsToSpare later holds back one ripe plant for each.
            if (kind && (deed == "action_have" || deed == "action_give_plant"))
                needs.insert(needs.end(), size_t(count), {kind});
            else if (kind && deed.starts_with("action_discover") && !kind->Discovered())
                AddWayTo(*kind, needs);
        }
    return needs;
}

// The highest rank of seed from which this kind can come, or those that merge into it.
int RankLeadingTo(const FloraData& kind) {
    if (kind.Discovered() || !kind.recipe_to_create)
        return kind.rank_value();
    // Follows the first ingredient down until a kind is discovered or has no recipe. An unknown
    // kind of rank 4, made from an unknown one of rank 3, whose first ingredient is a known one of
    // rank 2, gives 2.
    return RankLeadingTo(*kind.recipe_to_create->flora_ingredients.front());
}

// 0 when the main quest asks for none.
int RankAskedToBeSown() {
    for (const QuestActionDataRequirement* action : AllOpenActions())
        if (action->questStepActionData->name() == "action_plant_rank")
            return FloraRankOf(action->requirements.front().requirement)->value();
    return 0;
}

}  // namespace

// --- The garden

bool Mind::IsInHollow() {
    return current_world->Value()->key == "world_2";
}

int Mind::SectionsOpen() {
    return grid_sections->count_unlocked();
}

int Mind::Workers() {
    return int(std::ranges::count_if(npc_controllers->value, [](NPCController* one) {
        return dynamic_cast<NPCWorkerController*>(one) && !one->is_lost();
    }));
}

bool Mind::KnowsRank(int rank) {
    return std::ranges::any_of(valid_flora->Value(), [=](FloraData* kind) {
        return kind->Discovered() && !kind->is_weed() && kind->rank_value() == rank;
    });
}

bool Mind::HasLearnt(const char* step) {
    const TutorialStateData& state = *Assets::Get<TutorialStateData>(step);
    // A step that this world doesn't use counts as learnt, or he would wait for it in vain.
    return state.has_started || state.has_completed || !state.is_active_in_current_world;
}

InventorySpace& Mind::Bag() {
    return *player_inventory->Value();
}

Item* Mind::SeedOfRank(int rank) {
    return Assets::Get<Item>(Format("seed_{0}_{1}", IsInHollow() ? "hollow" : "meadow", rank));
}

std::vector<FloraController*> Mind::Plants(const std::function<bool(FloraController&)>& fits) {
    std::vector<FloraController*> plants;
    // Plants that are asleep, being removed or merging are left out before fits is asked, so no
    // caller has to check for them.
    for (FloraController* plant : active_flora_controllers->value)
        if (plant->object().awake() && !plant->is_removing && !plant->is_merging && fits(*plant))
            plants.push_back(plant);
    // The sort is stable: plants of equal rank stay in the order of the game's list, so that he
    // chooses the same way each time.
    std::ranges::stable_sort(plants, std::greater(),
                             [](FloraController* plant) { return plant->flora_data->rank_value(); });
    return plants;
}

int Mind::EmptyPlots() {
    return int(std::ranges::count(tilled_plots->value, false, &TilledPlotController::occupied));
}

float Mind::WayFromHouse(Vec3 place) {
    // The house must stand, as its position is read without a check.
    return glm::distance(place, FirstBuilt("house")->object().position());
}

std::vector<Coord> Mind::FreeSpots(int width) {
    auto is_free = [](Coord cell) { return tile_grid->IsTileType(tile_explored, cell); };
    std::vector<Coord> spots = tile_grid_manager->grid().all_tile_coords();
    // The spot is the corner with the lowest coordinates, and the whole square from there on must
    // be explored tiles. A spot that isn't free itself is dropped before its square is built.
    std::erase_if(spots,
                  [=](Coord spot) { return !is_free(spot) || !std::ranges::all_of(Square(spot, width), is_free); });
    std::ranges::stable_sort(spots, {},
                             [](Coord spot) { return WayFromHouse(tile_grid_manager->grid().CoordToPosition(spot)); });
    return spots;
}

// --- Buildings

std::vector<PlannedBuilding> Mind::WaitingBuildings() {
    std::vector<PlannedBuilding> planned{{"bower", "td_homes"}, {"stump", "td_homes"}};
    if (!IsInHollow())
        planned.insert(planned.end(), {{"cottage", "td_homes"},
                                       {"greenhouse", "td_garden_tab"},
                                       {"dial", "td_garden_tab"},
                                       {"board", "td_garden_tab"},
                                       {"compost", "td_garden_tab"}});
    // Drops what is still locked and what already stands, so a building leaves the list as soon as
    // one of its type is built.
    std::erase_if(planned, [](PlannedBuilding one) {
        return !Assets::Get<BuildingData>(one.key)->IsUnlocked() || FirstBuilt(one.key);
    });
    return planned;
}

int Mind::WidthOf(const BuildingData& building) {
    return building.size.x > 2 ? 2 : 1;
}

std::vector<Coord> Mind::BuildingSite() {
    const std::vector<Coord> free = FreeSpots();
    if (std::ranges::none_of(WaitingBuildings(),
                             [](PlannedBuilding one) { return WidthOf(*Assets::Get<BuildingData>(one.key)) == 2; }))
        return free.empty() ? free : std::vector{free.back()};

    // What it costs to clear a cell: 0 when free, 1 for an empty plot, 2 for an occupied one, 1
    // and its rank for a plant. Plants are entered last and so replace the value of the plot
    // beneath them.
    std::unordered_map<Coord, int> trouble;
    for (Coord cell : free)
        trouble[cell] = 0;
    for (TilledPlotController* plot : tilled_plots->value)
        trouble[CellUnder(*plot)] = plot->occupied() ? 2 : 1;
    for (FloraController* plant : Plants([](FloraController& plant) { return !plant.is_wild; }))
        trouble[CellUnder(*plant)] = 1 + plant->flora_data->rank_value();
    // Stands for a cell that can't be cleared. As least begins at 99, a single such cell rules out
    // its square. Two free cells, an empty plot and a plant of rank 2 make 0 + 0 + 1 + 3 = 4.
    constexpr int kHopeless = 100;
    std::vector<Coord> site;
    int least = kHopeless - 1;
    for (Coord spot : tile_grid_manager->grid().all_tile_coords()) {
        int sum = 0;
        for (Coord cell : Square(spot, 2))
            sum += trouble.contains(cell) ? trouble[cell] : kHopeless;
        // Among equal sums the later square wins. When no square can be cleared the site stays
        // empty.
        if (sum <= least)
            site = Square(spot, 2), least = sum;
    }
    return site;
}

// --- Research and quests

std::span<ResearchSlot* const> Mind::ResearchSlots() {
    // The cast of a null pointer gives null, so a missing greenhouse ends in the empty span. The
    // span only views the building's own slots and mustn't outlive it.
    if (auto* greenhouse = dynamic_cast<ResearchBuildingController*>(FirstBuilt("greenhouse")))
        return greenhouse->research_slots;
    return {};
}

ResearchSlot* Mind::FreeResearchSlot() {
    const auto slots = ResearchSlots();
    const auto found = std::ranges::find_if(slots, &ResearchSlot::IsFree);
    return found == slots.end() ? nullptr : *found;
}

std::vector<FloraData*> Mind::KindsToResearch() {
    const ResearchSlot* slot = FreeResearchSlot();
    if (!slot)
        return {};
    const std::vector<FloraController*> ripe = RipePlants();
    std::vector<FloraData*> kinds = research_manager->GetValidFloraToResearch(slot);
    // Keeps a kind only if no research on it is running, the building's rank suffices and a ripe
    // plant of the first required kind stands ready. The price in lumen is left to the caller, who
    // can ask LumenToResearch.
    std::erase_if(kinds, [&](FloraData* kind) {
        return slot->IsFloraAlreadyBeingResearch(kind) || !slot->IsResearchBuildingRankSufficientForFloraRank(kind) ||
               std::ranges::count(ripe, kind->research_requirements.front(), &FloraController::flora_data) == 0;
    });
    return kinds;
}

double Mind::LumenToResearch(const FloraData& kind) {
    return kind.research_costs.front().count;
}

std::vector<const QuestActionDataRequirement*> Mind::OpenActions(const Quest* quest) {
    if (!quest || quest->state != QuestState::IN_PROGRESS || !quest->CurrentStepExists())
        return {};
    const QuestActionStates& states = *quest->GetCurrentQuestStepState()->action_states;
    std::vector<const QuestActionDataRequirement*> open;
    // The states and the step's data are matched by index, so both must keep the same order. The
    // pointers lead into the quest's own data.
    for (size_t i = 0; i < states.size(); ++i)
        if (states[i].progress < states[i].progress_goal)
            open.push_back(&quest->GetCurrentQuestStepData()->quest_step_action_data_pairs[i]);
    return open;
}

std::vector<FloraController*> Mind::PlantsToSpare(const MergeRecipe* for_merge) {
    std::vector<Need> needs = PlantsNeeded();
    for (const FloraData* kind : KindsToResearch())
        if (std::ranges::count(needs, kind->research_requirements.front(), &Need::kind) == 0)
            needs.push_back({kind->research_requirements.front()});
    std::vector<FloraController*> plants = RipePlants();
    // Each need takes one plant out of the list, if there is one: of three ripe plants of a kind
    // that is needed twice, one is left to spare. Needs that belong to for_merge take nothing.
    for (const Need& need : needs)
        if (auto kept = std::ranges::find(plants, need.kind, &FloraController::flora_data);
            kept != plants.end() && !(for_merge && for_merge == need.for_merge))
            plants.erase(kept);
    return plants;
}

// The list comes by value, because each plant picked is struck from it. A recipe that names the
// same kind twice therefore needs two plants of it.
std::vector<FloraController*> Mind::Ingredients(const MergeRecipe& recipe, std::vector<FloraController*> out_of) {
    std::vector<FloraController*> picked;
    for (FloraData* kind : recipe.flora_ingredients) {
        auto found = std::ranges::find(out_of, kind, &FloraController::flora_data);
        if (found == out_of.end())
            return {};
        picked.push_back(*found);
        out_of.erase(found);
    }
    return picked;
}

int Mind::SeedsOwed(const Item* seed) {
    for (const QuestActionDataRequirement* action : AllOpenActions())
        for (const auto& [requirement, count] : action->requirements)
            if (auto* asked = dynamic_cast<const RequirementItem*>(requirement); asked && asked->_item == seed)
                return int(count);
    return 0;
}

const Item* Mind::SeedToSow() {
    // Begins at the rank that a quest wants sown, or at 5. A needed kind of which no plant stands,
    // ripe or not, lowers this to the rank that leads to it: with 5 and a kind that leads back to
    // 2, he tries 2 and then falls back on 1.
    int highest = RankAskedToBeSown() ? RankAskedToBeSown() : 5;
    for (const Need& need : PlantsNeeded())
        if (Plants([&](FloraController& plant) { return !plant.is_wild && plant.flora_data == need.kind; }).empty())
            highest = std::min(highest, RankLeadingTo(*need.kind));
    for (int rank = highest; rank > 1; --rank)
        if (const Item* seed = SeedOfRank(rank);
            Bag().CountOfItem(seed) > SeedsOwed(seed) && KnowsRank(rank) && seed->Enough())
            return seed;
    return SeedOfRank(1);
}

const Item* Mind::PackToBuy() {
    const Item* second = SeedOfRank(2);
    // Seeds of rank 2 come first while a quest wants them: with 3 owed and 2 in the bag he is
    // short, and the pack of rank 2 is chosen even if he knows rank 4.
    const bool lacks_second = Bag().CountOfItem(second) < std::max(SeedsOwed(second), int(RankAskedToBeSown() == 2));
    const int rank = KnowsRank(4) && !lacks_second ? 3 : 2;
    // Null means that there is nothing to buy, as he still has seeds of the rank that he would
    // choose.
    return lacks_second || Bag().CountOfItem(SeedOfRank(rank)) == 0 ? items_reference->Get(Format("pack_{0}", rank))
                                                                    : nullptr;
}
