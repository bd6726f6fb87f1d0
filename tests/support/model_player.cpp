#include "support/model_player.h"

#include <regex>

#include "buildings/buildable_object.h"
#include "buildings/building_data.h"
#include "buildings/building_types.h"
#include "buildings/house.h"
#include "buildings/panels/build_menu.h"
#include "buildings/panels/research_entries.h"
#include "buildings/research/greenhouse.h"
#include "buildings/research/research.h"
#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/soil/plots.h"
#include "gridmap/editor_tile.h"
#include "gridmap/sections.h"
#include "gridmap/terrain/node_generator.h"
#include "gridmap/terrain_objects.h"
#include "gridmap/tile_grid_manager.h"
#include "gridmap/tile_highlights.h"
#include "input/interaction_mode.h"
#include "input/panels/ring_menu.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "inventory/items_reference.h"
#include "inventory/loot_pickups.h"
#include "inventory/panels/slot_panel.h"
#include "minigames/fairies.h"
#include "minigames/panels/card_game.h"
#include "quests/quest.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/minigames.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/workers.h"
#include "ui/panels/panels.h"
#include "workers/npc_controllers.h"

namespace {

constexpr double kSecondsForTap = 1.8;

BuildingData& Building(const char* key) {
    return *Assets::Get<BuildingData>(key);
}
BuildableObject* Standing(const char* key) {
    return active_buildings->FirstOfKind(Building(key).type);
}
int SectionsOpen() {
    return grid_sections->count_unlocked();
}
bool KnowsRank(int rank) {
    return std::ranges::any_of(valid_flora->Value(), [=](FloraData* kind) {
        return kind->Discovered() && !kind->is_weed() && kind->rank_value() == rank;
    });
}
int Workers() {
    return int(std::ranges::count_if(npc_controllers->value, [](NPCController* one) {
        return dynamic_cast<NPCWorkerController*>(one) && !one->is_lost();
    }));
}

// Those that stand and fit, the highest rank first.
std::vector<FloraController*> Plants(const std::function<bool(FloraController&)>& fits) {
    std::vector<FloraController*> plants;
    for (FloraController* plant : active_flora_controllers->value)
        if (plant->object().awake() && !plant->is_removing && !plant->is_merging && fits(*plant))
            plants.push_back(plant);
    std::ranges::stable_sort(plants, std::greater(),
                             [](FloraController* plant) { return plant->flora_data->rank_value(); });
    return plants;
}
bool HasPlant(int rank, bool is_ripe = false) {
    return !Plants([=](FloraController& plant) {
                return !plant.is_wild && plant.flora_data->rank_value() >= rank && (!is_ripe || plant.IsMature());
            }).empty();
}

int EmptyPlots() {
    return int(std::ranges::count(tilled_plots->value, false, &TilledPlotController::occupied));
}

float WayFromHouse(Vec3 place) {
    return glm::distance(place, Standing("house")->object().position());
}

// The first cell of each free square of this width, the nearest to the house first.
std::vector<Coord> FreeSpots(int width = 1) {
    std::vector<Coord> spots = tile_grid_manager->grid().all_tile_coords();
    std::erase_if(spots, [=](Coord spot) {
        return !std::ranges::all_of(CellArea{spot, {spot.x + width - 1, spot.y + width - 1}}.Cells(),
                                    [](Coord cell) { return tile_grid->IsTileType(tile_explored, cell); });
    });
    std::ranges::stable_sort(spots, {},
                             [](Coord spot) { return WayFromHouse(tile_grid_manager->grid().CoordToPosition(spot)); });
    return spots;
}

int WidthOf(const BuildingData& building) {
    return building.size.x > 2 ? 2 : 1;
}

// What he builds once, and in which tab it stands.
constexpr std::pair<const char*, const char*> kBuildings[] = {
    {"bower", "td_homes"},     {"stump", "td_homes"},      {"cottage", "td_homes"},     {"greenhouse", "td_garden_tab"},
    {"dial", "td_garden_tab"}, {"board", "td_garden_tab"}, {"compost", "td_garden_tab"}};

bool Waits(const char* building) {
    return Building(building).IsUnlocked() && !Standing(building);
}

// The greenhouse's first; none while it doesn't stand.
ResearchSlot* FirstSlot() {
    auto* greenhouse = dynamic_cast<ResearchBuildingController*>(Standing("greenhouse"));
    return greenhouse ? greenhouse->research_slots.front() : nullptr;
}

}  // namespace

// --- His day

void ModelPlayer::PlayUntil(double minutes, const std::function<bool()>& is_enough) {
    while (minutes_played() < minutes && !(is_enough && is_enough()) && !HasFailure())
        Act();
    // What a ring says when his bag holds more than it has room for, and when his finger has met a cell that is taken.
    const std::regex harmless(
        "(Tools Too many results returned to display|use_tool_hoe Not a valid placement tile)(; )?");
    EXPECT_EQ(std::regex_replace(Complaints(), harmless, ""), "");
}

void ModelPlayer::Act() {
    for (auto deed :
         {&ModelPlayer::CloseNotices, &ModelPlayer::CatchFairy, &ModelPlayer::Gather, &ModelPlayer::PlayMinigame,
          &ModelPlayer::FinishResearch, &ModelPlayer::CollectQuest, &ModelPlayer::BuyWish, &ModelPlayer::Water,
          &ModelPlayer::Merge, &ModelPlayer::ClearBuildingSite, &ModelPlayer::PullWeed, &ModelPlayer::Sow,
          &ModelPlayer::ClearLand, &ModelPlayer::BuySeeds, &ModelPlayer::Till, &ModelPlayer::MakeRoom})
        if ((this->*deed)()) {
            waiting_ = 0;
            return;
        }
    Wait(1);
    longest_wait_ = std::max(longest_wait_, ++waiting_);
}

void ModelPlayer::Wait(double seconds) {
    Play(seconds);
    seconds_played_ += seconds;
    for (const Milestone& milestone : Milestones())
        if (!reached_.contains(milestone.what) && milestone.holds())
            reached_[milestone.what] = minutes_played();
}

// --- His list

bool ModelPlayer::CloseNotices() {
    return PressAny({"Away/Collect", "Away/Close", "Bank/Collect", "Rested/Collect", "Offer/Close", "Showcase/Close",
                     "Showcase/Reveal", "Showcase/Skip"});
}

bool ModelPlayer::CatchFairy() {
    const auto& fairies = The<TreasureGoblinManager>().fairies();
    if (fairies.empty() || !Touch(*fairies.front(), 0.8f))
        return false;
    for (CardController* card : Find("Caught fairy").GetAllBelow<CardController>())
        if (Press(*card))
            break;
    for (int second = 0; second < 5 && Sees("Caught fairy") && !Press("Caught fairy/Collect"); ++second)
        Wait(1);  // the cards are still turning
    return Leave(true);
}

bool ModelPlayer::Gather() {
    for (LootController* loot : shared_loot_controllers->value.GetList())
        if (loot->object().awake() && !loot->collected() && loot->CanCollectLoot())
            return Leave(Touch(*loot, 0.4f));
    for (NPCController* lost : npc_controllers->value.GetList())
        if (lost->is_lost() && lost->object().awake())
            return Leave(Touch(*lost, 1.4f) && Press("Take in"));
    const auto wild = Plants([](FloraController& plant) {
        return plant.is_wild && !plant.ready_to_discover && !plant.flora_data->is_weed();
    });
    return !wild.empty() && Leave(Touch(*wild.front()) && Press("Wild plant/Do"));
}

// Without any skill: he digs whenever he may, and pulls straight up.
bool ModelPlayer::PlayMinigame() {
    if (!Press("Games of skill/Play"))
        return false;
    for (int tries = 0; tries < 20 && current_interaction_mode->value == mode_tilling; ++tries)
        if (!Press("Digging/Dig"))
            Wait(0.5);
    for (int tries = 0; tries < 5 && current_interaction_mode->value == mode_weeding; ++tries) {
        Drag(Vec2(Camera::Base()->WorldToScreen(
                 PlaceOf(tile_grid_highlight_manager->highlighted_tiles().begin()->first))),
             {0, -500});
        Wait(kSecondsForTap);
    }
    return Leave(true);
}

bool ModelPlayer::CollectQuest() {
    const bool one_is_done = std::ranges::any_of(quest_map->Value(), [](const auto& entry) {
        return entry.second->state == QuestState::CAN_FINISH && entry.second->info->type == QuestType::Standard;
    });
    return one_is_done && Leave(Press("Quest card/Cards") && Press("Quest log/Collect"));
}

bool ModelPlayer::FinishResearch() {
    if (!FirstSlot() || !FirstSlot()->IsResearchComplete())
        return false;
    const bool is_done = Touch(*Standing("greenhouse")) && Press("Slot 1/Finish");
    while (CloseNotices()) {
    }
    return Leave(is_done);
}

bool ModelPlayer::BuyWish() {
    std::vector<Wish> wishes = Wishes();
    if (!wishes.empty() && std::ranges::min(wishes, {}, &Wish::price).price > lumen->max_value())
        wishes = WishesForRoomInJars();
    if (wishes.empty())
        return false;
    const Wish wish = std::ranges::min(wishes, {}, &Wish::price);
    return lumen->Enough(wish.price) && Leave(wish.buy());
}

bool ModelPlayer::Water() {
    const auto dry = Plants(
        [](FloraController& plant) { return !plant.is_wild && !plant.is_tending && plant.EnergyPct() <= 0.01f; });
    return !dry.empty() && Leave(Touch(*dry.front()));
}

bool ModelPlayer::Merge() {
    std::vector<MergeRecipe*> recipes = merge_recipes->Value();
    std::ranges::stable_sort(recipes, std::greater(),
                             [](MergeRecipe* recipe) { return recipe->outcome->rank_value(); });
    for (const MergeRecipe* recipe : recipes) {
        const FloraData& outcome = *recipe->outcome;
        const bool is_wanted = outcome.rank_value() == 1 ? !outcome.Discovered()
                                                         : outcome.Discovered() || !outcome.require_discovery_for_merge;
        const std::vector<FloraController*> plants = Ingredients(*recipe);
        if (!is_wanted || plants.empty() || !lumen->Enough(recipe->GetLumenCost()))
            continue;
        return Leave(
            Touch(*plants.front()) && Press("Plant/Merge") &&
            std::all_of(plants.begin() + 1, plants.end(), [this](FloraController* plant) { return Touch(*plant); }) &&
            Press("Merging/Finish"));
    }
    return false;
}

bool ModelPlayer::PullWeed() {
    const auto weeds = Plants([](FloraController& plant) {
        return plant.flora_data->is_weed() && !plant.ready_to_discover &&
               lumen->Enough(plant.flora_data->weed_removal_cost()->next_cost());
    });
    return !weeds.empty() && Leave(Touch(*weeds.back()) && Press("Wild plant/Do"));
}

bool ModelPlayer::Sow() {
    auto plot = std::ranges::find(tilled_plots->value, true, &TilledPlotController::can_plant);
    return plot != tilled_plots->value.end() &&
           Leave(Touch(**plot, 0) && UseTool([](const Item& item) {
                     return dynamic_cast<const ItemSeed*>(&item) ? 1 + int(item.Has_cost_to_use() ? item.GetCost(1) : 0)
                                                                 : 0;
                 }));
}

bool ModelPlayer::ClearLand() {
    if (SectionsOpen() == 0 || FreeSpots().size() >= 5 || !gold->Enough(100))
        return false;
    const auto& all = The<NodeGenerator>().node_controllers();
    std::vector<NodeController*> nodes(all.begin(), all.end());
    std::erase_if(nodes, [](NodeController* node) {
        return !node || node->queued_for_removal() || node->is_removed() ||
               !tile_grid_manager->IsIlluminated(CellOf(*node));
    });
    auto way = [](NodeController* node) { return WayFromHouse(node->object().position()); };
    return !nodes.empty() && Leave(Touch(*std::ranges::min(nodes, {}, way)) && Press("Removal/Clear"));
}

bool ModelPlayer::BuySeeds() {
    const int rank = KnowsRank(4) ? 3 : 2;
    const Item* pack = items_reference->Get(Format("pack_{0}", rank));
    if (!Standing("stump") || !gold->Enough(pack->GetCost(1) + 100) ||
        player_inventory->Value()->CountOfItem(items_reference->Get(Format("seed_meadow_{0}", rank))) > 0)
        return false;
    const double before = gold->Value;
    Touch(*Standing("stump")) && Press("Building panel/Shop") && Press("Shelf/" + pack->GetName()) &&
        (Press("td_how_many/Least"), Press("td_how_many/Confirm"));
    purchases_in_store_ += gold->Value < before;
    return Leave(gold->Value < before);
}

bool ModelPlayer::Till() {
    if (Workers() == 0 || EmptyPlots() > Workers())
        return false;
    std::vector<Coord> cells = FreeSpots();
    for (Coord cell : BuildingSite())
        std::erase(cells, cell);
    return !cells.empty() && Leave(Touch(*tile_grid_manager->editor_tiles()[cells.front()], 0) && Press("Tools/Hoe"));
}

bool ModelPlayer::ClearBuildingSite() {
    for (Coord cell : BuildingSite())
        if (FloraController* plant = PlantAt(cell); plant && plant->IsMature() && !plant->is_removing)
            return DigUp(*plant);
    return false;
}

bool ModelPlayer::MakeRoom() {
    const auto plants = Plants([](FloraController& plant) { return !plant.is_wild && plant.IsMature(); });
    return waiting_ >= 10 && EmptyPlots() == 0 && !plants.empty() && DigUp(*plants.back());
}

// --- What he wants

std::vector<ModelPlayer::Wish> ModelPlayer::Wishes() {
    std::vector<Wish> wishes;
    if (const GridSection* next = grid_sections->next(); next && next->condition_to_unlock.IsMet())
        wishes.push_back({next->cost_to_unlock.cost, [=, this] {
                              ReachCell(next->map_unlock_location_tile);
                              if (!Press("For sale/Sign"))
                                  return false;
                              Press("New ground/Buy");
                              return next->unlocked;
                          }});
    for (auto [key, tab] : kBuildings)
        if (auto wish = Waits(key) ? WishToBuild(Building(key), tab) : std::nullopt)
            wishes.push_back(*wish);
    if (auto wish = WishToResearch())
        wishes.push_back(*wish);
    for (auto [key, panel] :
         {std::pair{"house", "House panel"}, {"greenhouse", "Greenhouse panel"}, {"dial", "Building panel"}})
        if (auto wish = SectionsOpen() >= 4 ? WishToUpgrade(Standing(key), panel) : std::nullopt)
            wishes.push_back(*wish);
    return wishes;
}

std::vector<ModelPlayer::Wish> ModelPlayer::WishesForRoomInJars() {
    std::vector<Wish> wishes;
    for (auto wish : {WishToUpgrade(Standing("jar"), "Jars panel"), WishToBuild(Building("jar"), "td_garden_tab")})
        if (wish)
            wishes.push_back(*wish);
    return wishes;
}

std::optional<ModelPlayer::Wish> ModelPlayer::WishToBuild(BuildingData& building, const char* tab) {
    const std::vector<Coord> spots = FreeSpots(WidthOf(building));
    const bool is_paid = building.CurrLevel() > active_buildings->CountOfKind(building.type);  // but found no room
    if (!building.IsUnlocked() || !(is_paid || building.HasMoreLevels()) || spots.empty())
        return std::nullopt;
    return Wish{is_paid ? 0 : building.costs().front()->next_cost(), [this, &building, tab, spot = spots.front()] {
                    if (!Press("Menu/td_build"))
                        return false;
                    Press(std::string("Tabs/") + tab);
                    auto rows = Find("Panels/td_build").GetAllBelow<BuildingBuildPanel>();
                    std::erase_if(rows, [&](auto* row) { return row->_name->text() != building.GetName(); });
                    if (rows.empty() || !Press(*rows.front()->object().FindBelow("Buy")))
                        return false;
                    Press(ReachCell(spot) + Vec2(0, WidthOf(building) == 2 ? 30 : 0));
                    for (int second = 0; second < 10 && !WhyNot("Placing/Confirm").empty(); ++second)
                        Wait(1);  // somebody stands there
                    return Press("Placing/Confirm");
                }};
}

std::optional<ModelPlayer::Wish> ModelPlayer::WishToUpgrade(BuildableObject* building, const char* panel) {
    auto* kind = building ? dynamic_cast<BuildingTypeUpgradeable*>(building->building_type) : nullptr;
    if (!kind || !kind->CanLevelUp() ||
        (kind->restrict_upgrades_based_on_house_controller && kind->GetLevel() > kind->GetMaxUpgradeLevel().first))
        return std::nullopt;
    const int count = active_buildings->CountOfKind(building->building_data->type);  // jars rise together
    return Wish{kind->ia_level()->next_cost() * count,
                [=, this] { return Touch(*building) && Press(std::string(panel) + "/Buttons/Upgrade"); }};
}

// The lowest rank that he could start right now.
std::optional<ModelPlayer::Wish> ModelPlayer::WishToResearch() {
    ResearchSlot* slot = FirstSlot();
    if (!slot || !slot->IsFree())
        return std::nullopt;
    std::vector<FloraData*> kinds = research_manager->GetValidFloraToResearch(slot);
    std::erase_if(kinds, [=](FloraData* kind) {
        return !research_manager->CanResearch(slot, kind) || !slot->IsResearchBuildingRankSufficientForFloraRank(kind);
    });
    if (kinds.empty())
        return std::nullopt;
    return Wish{0, [this, kind = kinds.back()] {
                    if (!Touch(*Standing("greenhouse")) || !Press("Slot 1/Choose"))
                        return false;
                    auto entries = Find("td_research_list").GetAllBelow<FloraResearchEntry>();
                    auto entry = std::ranges::find(entries, kind, &FloraResearchEntry::flora_data);
                    return entry != entries.end() && Press(*(*entry)->object().FindBelow("Start")) &&
                           Press("Giving up/Choose") && Press("Giving up/Finish");
                }};
}

// The cells that he keeps free: one, or while a large building waits the square with the fewest of his plants on it.
std::vector<Coord> ModelPlayer::BuildingSite() const {
    const std::vector<Coord> free = FreeSpots();
    if (std::ranges::none_of(kBuildings,
                             [](auto one) { return Waits(one.first) && WidthOf(Building(one.first)) == 2; }))
        return free.empty() ? free : std::vector{free.back()};
    std::unordered_map<Coord, int> plants_on;
    for (Coord cell : free)
        plants_on[cell] = 0;
    for (FloraController* plant : Plants([](FloraController& plant) { return !plant.is_wild; }))
        plants_on[CellOf(*plant)] = 1;
    std::vector<Coord> site;
    int fewest = 4;
    for (Coord spot : tile_grid_manager->grid().all_tile_coords()) {
        const std::vector<Coord> square = CellArea{spot, {spot.x + 1, spot.y + 1}}.Cells();
        int plants = 0;
        for (Coord cell : square)
            plants += plants_on.contains(cell) ? plants_on[cell] : 5;
        if (plants <= fewest)
            site = square, fewest = plants;
    }
    return site;
}

// None when some are missing.
std::vector<FloraController*> ModelPlayer::Ingredients(const MergeRecipe& recipe) const {
    std::vector<FloraController*> ripe =
                                      Plants([](FloraController&plant) { return !plant.is_wild && plant.IsMature(); }),
                                  picked;
    for (FloraData* kind : recipe.flora_ingredients) {
        auto found = std::ranges::find(ripe, kind, &FloraController::flora_data);
        if (found == ripe.end())
            return {};
        picked.push_back(*found);
        ripe.erase(found);
    }
    return picked;
}

// --- His hands

bool ModelPlayer::Press(const Target& button) {
    if (!WhyNot(button).empty())
        return false;
    Tap(button);
    Wait(kSecondsForTap);
    return true;
}

// Searching the screen by names takes long, so he first looks whether a panel of that name is open at all.
bool ModelPlayer::PressAny(std::initializer_list<std::string> buttons) {
    std::erase_if(panels_, [](const auto& entry) { return !entry.second; });
    for (const std::string& button : buttons) {
        const std::string place = button.substr(0, button.find('/'));
        if (!panels_.contains(place))
            panels_[place] = Find("Garden/" + place);
        auto is_open = [](SceneObject* object) {
            return object->Get<CanvasGroupController>() && object->Get<CanvasGroupController>()->is_active();
        };
        if ((is_open(panels_[place]) || std::ranges::any_of(panels_[place]->children(), is_open)) && Press(button))
            return true;
    }
    return false;
}

bool ModelPlayer::Touch(Component& thing, float height) {
    const Ref<SceneObject> meant = thing.object();
    ReachCell(CellOf(thing));
    if (!meant || !meant->awake())
        return false;
    Press(Vec2(Camera::Base()->WorldToScreen(meant->position() + Vec3(0, height, 0))));
    for (InteractionSlotPanel* slot :
         Scenes::Find<InputContextualRingPanel>()->object().GetAllBelow<InteractionSlotPanel>())
        if (meant && slot->target() && slot->target()->IsBelow(*meant) && Press(*slot))
            break;
    return true;
}

bool ModelPlayer::UseTool(const std::function<int(const Item&)>& liking) {
    std::vector<InventorySlotPanel*> tools = Find("Over the garden/Tools").GetAllBelow<InventorySlotPanel>();
    auto liked = [&](InventorySlotPanel* tool) {
        return tool->inventory_slot() && tool->inventory_slot()->EnoughToUse() ? liking(*tool->inventory_slot()->item)
                                                                               : 0;
    };
    std::erase_if(tools, [&](InventorySlotPanel* tool) { return liked(tool) == 0; });
    return !tools.empty() && Press(*std::ranges::max(tools, {}, liked));
}

bool ModelPlayer::DigUp(FloraController& plant) {
    return Leave(Touch(plant) && Press("Plant/Dig up") && Press("td_dig_up_title/Yes"));
}

bool ModelPlayer::Leave(bool is_done) {
    if (!is_done || current_interaction_mode->value != mode_default)
        CloseNews();  // they may be what has hindered him
    for (int steps = 0; steps < 4 && PressAny({"Dialogs/Close", "Sheets/Close", "Panels/Close"}); ++steps) {
    }
    for (const char* way_out : {"Placing/Cancel", "Games of skill/Leave", "Merging/Close", "Giving up/Close"})
        if (current_interaction_mode->value != mode_default)
            Press(way_out);
    EXPECT_EQ(current_interaction_mode->value, mode_default)
        << "he can't leave " << current_interaction_mode->value->name();
    return is_done;
}

// --- How far he has got

const std::vector<ModelPlayer::Milestone>& ModelPlayer::Milestones() {
    auto sections = [](int count) { return [=] { return SectionsOpen() >= count; }; };
    auto built = [](const char* key) { return [=] { return Standing(key) != nullptr; }; };
    static const std::vector<Milestone> milestones{
        {"first sprout", 0.25, 1, [] { return HasPlant(1); }},
        {"first ripe plant", 0.6, 2, [] { return HasPlant(1, true); }},
        {"first merge", 0.8, 3, [] { return HasPlant(2); }},
        {"section 2", 2, 5, sections(2)},
        {"fairy bower", 2.5, 7, built("bower")},
        {"second jar", 2.5, 10, [] { return active_buildings->CountOfKind(Building("jar").type) >= 2; }},
        {"section 3 and second worker", 5, 11, [] { return Workers() >= 2; }},
        {"greenhouse", 6, 14, built("greenhouse")},
        {"first research done", 9, 18, [] { return KnowsRank(3); }},
        {"first rank 3", 9, 20, [] { return HasPlant(3); }},
        {"stump shop", 10, 22, built("stump")},
        {"section 4", 15, 28, sections(4)},
        {"moon dial", 16, 30, built("dial")},
    };
    return milestones;
}

std::optional<double> ModelPlayer::MinutesTo(const std::string& milestone) const {
    auto found = reached_.find(milestone);
    return found == reached_.end() ? std::nullopt : std::optional(found->second);
}

std::string ModelPlayer::MilestoneTable() const {
    std::string table;
    for (const Milestone& milestone : Milestones()) {
        const std::optional<double> minutes = MinutesTo(milestone.what);
        const bool misses = minutes ? *minutes < milestone.earliest || *minutes > milestone.latest
                                    : minutes_played() > milestone.latest;
        char line[120];
        std::snprintf(line, sizeof(line), "%-32s %6s   %g to %g%s\n", milestone.what,
                      minutes ? Format("{0:0.0}", *minutes).c_str() : "-", milestone.earliest, milestone.latest,
                      misses ? "   <- misses" : "");
        table += line;
    }
    return table;
}
