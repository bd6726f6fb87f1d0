// The model player's list, in its order.
#include "support/model_player.h"

#include "boosts/panels/gift_calendar.h"
#include "buildings/panels/research_entries.h"
#include "buildings/research/research.h"
#include "economy/idle_attribute.h"
#include "engine/canvas/button.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/idle_maturity.h"
#include "framework/garden_layers.h"
#include "gridmap/editor_tile.h"
#include "gridmap/section_sign.h"
#include "gridmap/sections.h"
#include "gridmap/terrain/node_generator.h"
#include "gridmap/terrain_objects.h"
#include "input/interaction_mode.h"
#include "inventory/inventory_space.h"
#include "inventory/item_rules.h"
#include "inventory/items.h"
#include "inventory/loot_pickups.h"
#include "minigames/fairies.h"
#include "minigames/panels/card_game.h"
#include "quests/daily/slot_rows.h"
#include "quests/daily/slots.h"
#include "quests/daily/week.h"
#include "quests/quest.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/input.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/minigames.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/workers.h"
#include "scenes/shared/worlds.h"
#include "support/model_player_mind.h"
#include "workers/npc_controllers.h"
#include "worlds/prestige.h"

using namespace Mind;

// --- What comes up

bool ModelPlayer::CloseNotices() {
    if (TapNewsAway())
        return true;
    // Reckoned before Collect is tapped, as the tap may change both amounts. With 900 lumen, 150
    // uncollected and room for 1000, the jars have run over; at exactly 1000 they haven't.
    const bool overflows = lumen->Value + idle_maturity->GetIdleIncomeUncollected() > lumen->max_value();
    if (PressAny({"Away/Collect"})) {
        // BuyWish() reads this and then prefers more room in the jars until something has been
        // bought.
        jars_have_overflowed_ = overflows;
        Note(Format("is back, and has {0:F0} lumen{1}", lumen->Value, overflows ? ": the jars have run over" : ""));
        return true;
    }
    // The exchange notes the present absence even when no button is there, so he looks at the bank
    // once after each return and not at every deed. Both counts start at 0, so he doesn't look on
    // his first visit. It stands behind the other panels, and isn't reached while one of those can
    // still be closed.
    return PressAny({"Bank/Collect", "Rested/Collect", "Showcase/Close", "Showcase/Reveal", "Showcase/Skip"}) ||
           PressAny({"Dialogs/Close", "Sheets/Close", "Panels/Close"}) ||
           (std::exchange(bank_seen_after_, absences_) != absences_ && !IsInHollow() && Sees("Bank button/Open") &&
            Press("Bank button/Open"));
}

// What the other steps ask for is on his list anyway.
bool ModelPlayer::FollowTutorial() {
    const TutorialStateData* step = StepShowing();
    if (!step)
        return false;
    // A step that isn't due gives false, and Act() goes on to his list. Tilling is due at once,
    // the sign and the sowing when something is pointed at, and the jar when he has 200 lumen
    // besides.
    const bool is_due = step->key == "t_till" ||
                        ((step->key == "t_sign" || step->key == "t_sow") && !Pointed().empty()) ||
                        (step->key == "t_jar" && !Pointed().empty() && lumen->Enough(200));
    if (is_due && step->key == "t_jar")
        BringIntoView(Pointed()[0]->position());  // by then he has looked around
    // The lesson with the same key as the step does the tapping, so the newcomer's lessons and
    // this player share one way through the tutorial.
    for (const Lesson& lesson : Lessons())
        if (is_due && lesson.step == step->key)
            lesson.act();
    return is_due && Leave(true);
}

// A panel that is already open is taken up where it was left; otherwise he needs a fairy that he
// can touch. He turns over the first card that can be pressed, then tries for up to five seconds
// to collect. If the panel goes before that, is_paid stays false and the deed counts as not done.
bool ModelPlayer::CatchFairy() {
    if (!fairies_)
        fairies_ = The<TreasureGoblinManager>();
    if (!IsOpen("Caught fairy") && (fairies_->fairies().empty() || !Touch(*fairies_->fairies().front(), 0.8f)))
        return false;
    for (CardController* card : Find("Caught fairy").GetAllBelow<CardController>())
        if (Press(*card))
            break;
    bool is_paid = false;
    for (int second = 0; second < 5 && Sees("Caught fairy") && !(is_paid = Press("Caught fairy/Collect")); ++second)
        Wait(1);  // the cards are still turning
    return Leave(is_paid);
}

// Loot comes first, then lost characters, then wild plants, one thing for each call. When a touch
// fails, the method ends there instead of trying the next thing, and the same one has its turn
// again at the next Act(). Weeds are left to PullWeed(), because pulling them costs lumen.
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

// Without any skill: he digs whenever he may, and pulls straight towards himself.
bool ModelPlayer::PlayMinigame() {
    if (!Press("Games of skill/Play"))
        return false;
    // The mode tells which game has begun, and the loop ends as soon as the game leaves it. Waits
    // count as tries too, so a Dig button that doesn't come holds him up for 20 times half a
    // second at most.
    for (int tries = 0; tries < 20 && current_interaction_mode->value == mode_tilling; ++tries)
        if (!Press("Digging/Dig"))
            Wait(0.5);
    for (int tries = 0; tries < 5 && current_interaction_mode->value == mode_weeding; ++tries) {
        // The drag goes straight to the screen and not through Press(), so the time of a tap is
        // waited for by hand. The highlighted tile is looked up anew for each pull.
        Drag(PixelOf(PlaceOf(tile_grid_highlight_manager->highlighted_tiles().begin()->first)), {0, -800});
        Wait(kSecondsForTap);
    }
    // Done, however the game ended: he doesn't play for the result.
    return Leave(true);
}

// --- What he has earned

// Of the plants that he has dug up.
bool ModelPlayer::EmptyBag() {
    // The cast gives null for every other kind of item and for an empty slot, so the search stops
    // only at a dug-up plant.
    const auto dug_up =
        std::ranges::find_if(Bag().slots, [](auto& slot) { return dynamic_cast<ItemFlora*>(slot->item); });
    // Nothing is thrown away while a slot is still free.
    if (Bag().HasSlotCapacity() || dug_up == Bag().slots.end())
        return false;
    const Item* plant = (*dug_up)->item;
    // The trash button is pressed only when that mode isn't on yet, since pressing it again would
    // switch it off.
    if (Press("Menu/td_bag") && (player_inventory_trashable->Value() || Press("Card/Trash")) &&
        PressItem("Panels/td_bag", plant))
        Press("td_how_many/Confirm");
    // The mode is ended whether or not the plant went, or later taps in the bag would throw things
    // away.
    if (player_inventory_trashable->Value())
        Press("Card/Trash");
    // Judged by the bag and not by the taps: a free slot is what he came for.
    return Leave(Bag().HasSlotCapacity());
}

bool ModelPlayer::FinishResearch() {
    for (ResearchSlot* slot : ResearchSlots())
        if (slot->IsResearchComplete()) {
            // The key is read before Finish is tapped, while the slot still holds the plant.
            Note("finishes the research of " + slot->flora_being_researched->key);
            SceneObject* place = OpenGreenhouse(slot);
            // OpenGreenhouse() gives null when the slot didn't come up, so place is asked first.
            const bool is_done = place && PressInList(*place->FindBelow("Finish"));
            return Leave(is_done);
        }
    return false;
}

// There are two ways to the log, the quest card and the menu, and two to the button, directly or
// by dragging the list. Whichever taps went through, only the quest's own state decides whether it
// was collected. Quests of other types are passed over; errands have their own deed.
bool ModelPlayer::CollectQuest() {
    for (const auto& [id, quest] : quest_map->Value())
        if (quest->state == QuestState::CAN_FINISH && quest->CanGrantReward() && HasLearnt("t_quest") &&
            (quest->info->type == QuestType::Standard || quest->info->type == QuestType::Achievement)) {
            Note("collects " + id);
            if (Press("Quest card/Cards") || Press("Menu/td_quests"))
                Press("Quest log/Collect") || PressInList(Find("Quest log/Collect"));
            return Leave(quest->state == QuestState::FINISHED);
        }
    return false;
}

bool ModelPlayer::CollectErrand() {
    if (!Standing("board"))
        return false;
    const auto& slots = daily_quest_slots->value.GetList();
    // A slot may be unlocked and still have no quest, so the pointer is asked before its state.
    const auto done = std::ranges::find_if(slots, [](QuestSlot* slot) {
        return slot->IsUnlocked() && slot->quest() && slot->quest()->state == QuestState::CAN_FINISH;
    });
    const WeeklyQuestData& week = *weekly_quest_data->Value();
    // The prize of a day or of the whole week is reason enough to open the board, even without a
    // finished errand.
    const bool has_prize = week.FirstDay({DailyQuestState::Completed}) || week.state == WeeklyQuestState::Completed;
    if (done == slots.end() && !has_prize)
        return false;
    if (!Touch(*Standing("board")))
        return Leave(false);
    SceneObject& tab = Find("td_quests_daily tab");
    // A finished errand goes before a prize. Its place among the slots is also its row in the tab:
    // the third slot gives at(2). A prize that is left waits for a later call.
    return Leave(PressInList(
        done == slots.end()
            ? *tab.FindBelow("Claim")
            : *tab.GetAllBelow<QuestSlotEntry>(true).at(size_t(done - slots.begin()))->object().FindBelow("Collect")));
}

bool ModelPlayer::CollectGift() {
    if (!daily_reward_is_available->Value() || !HasLearnt("t_gift") || !Press("Gift button/Open"))
        return false;
    // A new calendar counts as the deed. Its first gift is taken at a later call.
    if (Press("Gifts/New calendar"))
        return Leave(true);
    // The first day without its collected mark is the one to take. If every day has the mark, the
    // panel is closed and the deed has failed.
    for (BoostDailyRewardPanel* day : Find("Gifts").GetAllBelow<BoostDailyRewardPanel>())
        if (!day->_collected_game_object->active())
            return Leave(PressInList(day->_button->object()));
    return Leave(false);
}

// Looks through the quests of all research slots for the first request that can be met now. What
// is asked decides the way: an item is picked from the bag, lumen is given through the amount
// panel, and for anything else a plant is chosen to be given up.
bool ModelPlayer::HandIn() {
    for (ResearchSlot* slot : ResearchSlots())
        for (const QuestActionDataRequirement* action : OpenActions(slot->quest())) {
            const auto& [asked, count] = action->requirements.front();
            const auto* item = dynamic_cast<const RequirementItem*>(asked);
            // The action points into the step's own array, so the distance from its start is its
            // index. The same index finds its state and its row under Deposits: the third pair
            // gives 2 for both.
            const auto row = action - slot->quest()->GetCurrentQuestStepData()->quest_step_action_data_pairs.data();
            const QuestActionState& state = slot->quest()->GetCurrentQuestStepState()->action_states->at(size_t(row));
            // An empty function would throw when called, so it is asked for first. The bag is
            // checked only for an item and the lumen only for a currency.
            if (!state.action_is_possible || !state.action_is_possible() ||
                (item && !Bag().HasCountOfItem(item->_item, int(count))) ||
                (CurrencyOf(asked) && !lumen->Enough(count)))
                continue;
            Note("hands in " + asked->name());
            SceneObject* place = OpenGreenhouse(slot);
            if (!place || !PressInList(*place->FindBelow("Deposits")->Child(int(row)).FindBelow("Give")))
                return Leave(false);
            if (item)
                return Leave(PressItem("Panels/td_bag", item->_item) && Press("td_how_many/Confirm"));
            if (CurrencyOf(asked))
                return Leave(Press("Amount/Max") && Press("Amount/Confirm"));
            return Leave(Press("Giving up/Choose") && Press("Giving up/Finish"));
        }
    return false;
}

// --- What he buys

bool ModelPlayer::BeginNewDawn() {
    // He begins one New Dawn in all, and CanPrestige() has no say after that.
    if (prestige_settings->GetNumPrestiges() > 0 || !prestige_settings->CanPrestige())
        return false;
    // Written before the taps, since the number of dawn gems is that of the dawn still to come.
    Note(Format("begins a New Dawn for {0} dawn gems", prestige_settings->GetNewPrestigePoints()));
    jars_have_overflowed_ = false;
    return Leave(OpenTab("td_worlds", "td_new_dawn") && PressInList(Find("Foot/Begin")) &&
                 Travel("td_dawn_question/Begin"));
}

bool ModelPlayer::BuyGlow() {
    const IdleAttribute& glow = *Assets::Get<IdleAttribute>("level_dawn_glow");
    // A function and not a value, because it is asked again after the buying.
    const auto can_buy = [&] { return glow.CanLevelUp() && prestige_gems->Enough(glow.next_cost()); };
    // He buys level after level until the button can't be pressed. It has worked when no further
    // level can be paid for, so a purchase cut short counts as not done.
    return can_buy() && Leave([&] {
               if (OpenTab("td_worlds", "td_new_dawn") && Press("More about it/Upgrades"))
                   while (Press("level_dawn_glow/Upgrade")) {
                   }
               return !can_buy();
           }());
}

// He saves for the cheapest wish and buys nothing dearer before it. When it costs more than the
// jars can hold, saving would never get there, so the cheapest wish for more room takes its place:
// with room for 1000 and a wish for 1200, he goes for a jar at 600. The same holds after the jars
// have run over. If there is no wish for room, the first one stays.
bool ModelPlayer::BuyWish() {
    auto cheapest = [](const std::vector<Wish>& wishes) {
        // The least of an empty range is undefined, so no wishes must give none.
        return wishes.empty() ? std::nullopt : std::optional(std::ranges::min(wishes, {}, &Wish::price));
    };
    std::optional<Wish> wish = cheapest(Wishes());
    if (jars_have_overflowed_ || (wish && wish->price > lumen->max_value()))
        if (std::optional<Wish> room = cheapest(WishesForRoomInJars()))
            wish = room;
    // While he can't pay, this gives false and the deeds further down the list get their turn.
    if (!wish || !lumen->Enough(wish->price) || !Leave(wish->buy()))
        return false;
    Note(Format("buys {0} for {1}", wish->what, wish->price));
    jars_have_overflowed_ = false;
    return true;
}

// Made anew for each call, since prices, free spots and conditions change with every deed. Wishes
// that can't be fulfilled now come as none and are dropped, so a Wish in the list is open to him
// apart from its price.
std::vector<ModelPlayer::Wish> ModelPlayer::Wishes() {
    std::vector<Wish> wishes;
    auto add = [&](const std::optional<Wish>& wish) {
        if (wish)
            wishes.push_back(*wish);
    };
    add(WishForLand());
    for (auto [key, tab] : WaitingBuildings())
        add(WishToBuild(Data(key), tab));
    for (FloraData* kind : KindsToResearch())
        add(WishToResearch(kind));
    // Before the fourth section, land, buildings and research are his only wishes besides jars.
    if (SectionsOpen() >= 4 && !IsInHollow()) {
        add(WishToUpgrade("house", "House panel"));
        add(WishToUpgrade("greenhouse", "Greenhouse panel"));
        add(WishToUpgrade("dial", "Building panel"));
    }
    return wishes;
}

std::vector<ModelPlayer::Wish> ModelPlayer::WishesForRoomInJars() {
    std::vector<Wish> wishes;
    // Either a higher level for the jars or one jar more; BuyWish() takes the cheaper.
    for (auto wish : {WishToUpgrade("jar", "Jars panel"), WishToBuild(Data("jar"), "td_garden_tab")})
        if (wish && HasLearnt("t_land"))
            wishes.push_back(*wish);
    return wishes;
}

std::optional<ModelPlayer::Wish> ModelPlayer::WishForLand() {
    const GridSection* next = grid_sections->next();
    if (!next || !next->condition_to_unlock.IsMet())
        return std::nullopt;
    return Wish{next->name(), next->cost_to_unlock.cost, [=, this] {
                    BringIntoView(PlaceOf(next->map_unlock_location_tile));
                    // Gives the sign up to eight seconds to reach the layer on which it can be
                    // tapped, and goes on at once when it has.
                    for (int seconds = 0;
                         seconds < 8 && The<GridSectionForSaleSection>().object().layer() != kForSaleSignLayer;
                         ++seconds)
                        Wait(1);  // it is still rising
                    // If the tap on the sign has already opened the section, there is nothing left
                    // to buy.
                    if (Press("For sale/Sign") && !next->unlocked)
                        Press("New ground/Buy");
                    if (!next->unlocked)
                        Wait(1);  // the sign sinks first
                    return next->unlocked;
                }};
}

std::optional<ModelPlayer::Wish> ModelPlayer::WishToBuild(BuildingData& building, const char* tab) {
    const std::vector<Coord> spots = FreeSpots(WidthOf(building));
    // With level 3 and two standing, one is paid for and only has to be placed. Its price is then
    // 0, which puts it before every wish that costs something.
    const bool is_paid = building.CurrLevel() > active_buildings->CountOfKind(building.type);  // but doesn't stand
    if (!building.IsUnlocked() || !(is_paid || building.HasMoreLevels()) || spots.empty() || !HasLearnt("t_build"))
        return std::nullopt;
    // The spot is copied into the function because the list of spots is gone when it runs. The
    // building is held by reference and must outlive the wish.
    return Wish{building.name(), is_paid ? 0 : building.costs().front()->next_cost(),
                [this, &building, tab, spot = spots.front()] {
                    if (!OpenTab("td_build", tab) || !PressInList(BuyButton(building.name().c_str())))
                        return false;
                    TapNewsAway();
                    // The far corner of the building. With a width of 3 at {4, 7} it is {6, 9},
                    // and the middle between the two is cell {5, 8}; with an even width it lies
                    // between cells.
                    const Coord last{spot.x + WidthOf(building) - 1, spot.y + WidthOf(building) - 1};
                    Press(BringIntoView((PlaceOf(spot) + PlaceOf(last)) / 2.f));
                    return Press("Placing/Confirm");
                }};
}

std::optional<ModelPlayer::Wish> ModelPlayer::WishToUpgrade(const char* key, const char* panel) {
    BuildableObject* building = Standing(key);
    // Null for a building that isn't standing as well as for one that has no levels, so one check
    // serves for both.
    auto* kind = building ? dynamic_cast<BuildingTypeUpgradeable*>(building->building_type) : nullptr;
    if (!kind || !kind->CanLevelUp() ||
        (kind->restrict_upgrades_based_on_house_controller && kind->GetLevel() > kind->GetMaxUpgradeLevel().first))
        return std::nullopt;
    // One upgrade raises all buildings of the kind, so the price is that of a level times their
    // number: 300 with three jars makes 900.
    return Wish{Format("{0} level {1}", key, kind->GetLevel() + 1),
                kind->ia_level()->next_cost() * Count(key),  // jars rise together
                [=, this] { return Touch(*building) && PressInList(Find(std::string(panel) + "/Buttons/Upgrade")); }};
}

// The slot is looked for when he buys and not when he wishes, since other deeds may have filled it
// in between. A plant has to be given up besides the lumen. The slot must be occupied at the end,
// so taps that led nowhere don't count as a purchase.
ModelPlayer::Wish ModelPlayer::WishToResearch(FloraData* kind) {
    return {"the research of " + kind->key, LumenToResearch(*kind), [=, this] {
                const ResearchSlot* slot = FreeResearchSlot();
                SceneObject* place = OpenGreenhouse(slot);
                if (!place || !PressInList(*place->FindBelow("Choose")))
                    return false;
                auto entries = Find("td_research_list").GetAllBelow<FloraResearchEntry>();
                auto entry = std::ranges::find(entries, kind, &FloraResearchEntry::flora_data);
                return entry != entries.end() && PressInList(*(*entry)->object().FindBelow("Start")) &&
                       Press("Giving up/Choose") && Press("Giving up/Finish") && slot->IsOccupied();
            }};
}

// --- His gardening

bool ModelPlayer::Water() {
    // Plants that are already being tended are left out, or he would tap the same one again until
    // the water arrives.
    const auto dry = Plants(
        [](FloraController& plant) { return !plant.is_wild && !plant.is_tending && plant.EnergyPct() <= 0.01f; });
    return !dry.empty() && Leave(Touch(*dry.front()));
}

// Tries the recipes from the highest rank down. Of rank 1 he makes only what he hasn't discovered;
// of higher ranks, what is discovered or may be merged without that. A recipe that he can't pay
// for or has no plants for is passed over, so a lower one can still be made.
bool ModelPlayer::Merge() {
    if (!HasLearnt("t_merge"))
        return false;
    // A copy, so that sorting doesn't disturb the game's own list. Recipes of equal rank keep
    // their order.
    std::vector<MergeRecipe*> recipes = merge_recipes->Value();
    std::ranges::stable_sort(recipes, std::greater(),
                             [](MergeRecipe* recipe) { return recipe->outcome->rank_value(); });
    const auto ripe = Plants([](FloraController& plant) { return !plant.is_wild && plant.IsMature(); });
    for (const MergeRecipe* recipe : recipes) {
        const FloraData& outcome = *recipe->outcome;
        const bool is_wanted = outcome.rank_value() == 1 ? !outcome.Discovered()
                                                         : outcome.Discovered() || !outcome.require_discovery_for_merge;
        if (!is_wanted || !lumen->Enough(recipe->GetLumenCost()) || Ingredients(*recipe, ripe).empty())
            continue;
        // Ripe plants alone aren't enough: they must also be ones that he can spare for this
        // recipe. The first is touched to open the merge, the others are then added one by one,
        // and the first touch that fails ends it.
        if (const auto plants = Ingredients(*recipe, PlantsToSpare(recipe)); !plants.empty())
            return Leave(Touch(*plants.front()) && Press("Plant/Merge") &&
                         std::all_of(plants.begin() + 1, plants.end(), [this](auto* plant) { return Touch(*plant); }) &&
                         Press("Merging/Finish"));
    }
    return false;
}

// One cell for each call. Ripe plants are dug up and empty plots untilled, while an unripe plant
// may stay until it has grown.
bool ModelPlayer::ClearBuildingSite() {
    for (Coord cell : BuildingSite()) {
        if (FloraController* plant = PlantAt(cell); plant && plant->IsMature() && !plant->is_removing)
            return DigUp(*plant);
        for (TilledPlotController* plot : tilled_plots->value)
            if (CellOf(*plot) == cell && plot->can_plant())
                return Leave(Touch(*plot, 0) && UseTool(Assets::Get<Item>("tool_untill")));
    }
    return false;
}

// The price of removal is checked along with the rest, so a weed that he can't afford doesn't hold
// up the deeds below.
bool ModelPlayer::PullWeed() {
    const auto weeds = Plants([](FloraController& plant) {
        return plant.flora_data->is_weed() && !plant.ready_to_discover &&
               lumen->Enough(plant.flora_data->weed_removal_cost()->next_cost());
    });
    return !weeds.empty() && HasLearnt("t_build") && Leave(Touch(*weeds.back()) && Press("Wild plant/Do"));
}

bool ModelPlayer::Sow() {
    // The first plot that can take a seed; the end of the list means that there is none.
    auto plot = std::ranges::find(tilled_plots->value, true, &TilledPlotController::can_plant);
    return plot != tilled_plots->value.end() && Leave(Touch(**plot, 0) && UseTool(SeedToSow()));
}

// Clears only when fewer than five cells are free and he has 100 gold, and takes what stands
// nearest to the house. The generator's list is copied, since striking things from the original
// would change the land. Null entries are struck first, before anything is asked of them.
bool ModelPlayer::ClearLand() {
    if (SectionsOpen() == 0 || !gold->Enough(100) || FreeSpots().size() >= 5)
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
    const Item* pack = Standing("stump") ? PackToBuy() : nullptr;
    // Keeps 100 gold back, the sum that ClearLand() asks for: a pack for 250 needs 350.
    if (!pack || !gold->Enough(pack->GetCost(1) + 100))
        return false;
    const double before = gold->Value;
    // The result of Least is ignored, as the comma passes on only that of Confirm. Whether he has
    // bought is then told by the gold, which must have become less.
    Touch(*Standing("stump")) && Press("Building panel/Shop") && Press("Shelf/" + pack->GetName()) &&
        (Press("td_how_many/Least"), Press("td_how_many/Confirm"));
    purchases_in_store_ += gold->Value < before;
    return Leave(gold->Value < before);
}

bool ModelPlayer::Till() {
    // Goes on until there is one empty plot more than there are workers: with two workers he still
    // tills at two empty plots, and stops at three.
    if (Workers() == 0 || EmptyPlots() > Workers())
        return false;
    std::vector<Coord> cells = FreeSpots();
    // The building site is left out, or ClearBuildingSite() would untill what was tilled here,
    // over and over.
    for (Coord cell : BuildingSite())
        std::erase(cells, cell);
    return !cells.empty() &&
           Leave(Touch(*tile_grid_manager->editor_tiles()[cells.front()], 0) && UseTool(Assets::Get<Item>("tool_hoe")));
}

bool ModelPlayer::MakeRoom() {
    // The last resort: ten seconds without any other deed, and no plot empty. Any deed that
    // succeeds sets waiting_ back, so he digs up one plant and then waits again before the next.
    if (waiting_ < 10 || EmptyPlots() > 0)
        return false;
    const auto plants = PlantsToSpare();
    return !plants.empty() && DigUp(*plants.back());
}
