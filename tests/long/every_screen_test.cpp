// Every screen of the game can be read, with a late garden in it, in each language and in each shape of window.
#include <filesystem>

#include "boosts/boost.h"
#include "boosts/offers.h"
#include "buildings/building_data.h"
#include "buildings/buildings_test.h"
#include "buildings/compost.h"
#include "buildings/research/greenhouse.h"
#include "buildings/research/research.h"
#include "engine/device/facts.h"
#include "engine/device/files.h"
#include "engine/device/links.h"
#include "engine/platform/device.h"
#include "engine/platform/local_backend.h"
#include "engine/platform/platform.h"
#include "flora/plants/flora_manager.h"
#include "flora/plants_test.h"
#include "flora_screens/breathing_circle.h"
#include "flora_screens/entries.h"
#include "flora_screens/journal.h"
#include "flora_screens/showcase.h"
#include "gridmap/sections.h"
#include "gridmap/terrain/node_generator.h"
#include "inventory/inventory_test.h"
#include "long/tour.h"
#include "minigames/fairies.h"
#include "minigames/fairy_kinds.h"
#include "minigames/minigame.h"
#include "minigames/panels/card_game.h"
#include "persistence/execution_states.h"
#include "persistence/game_clock.h"
#include "persistence/user_data_manager.h"
#include "scenes/shared/app.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/screens.h"
#include "scenes/shared/services.h"
#include "scenes/shared/workers.h"
#include "scenes/shared/worlds.h"
#include "services/ads/ad_unit.h"
#include "support/saved_gardens.h"
#include "texts/economy.h"
#include "texts/quests.h"
#include "texts/settings.h"
#include "tutorial/tutorial_manager.h"
#include "tutorial/tutorial_window.h"
#include "ui/panels/input_dialogs.h"
#include "workers/npc_controllers.h"
#include "worlds/panels/skin_panels.h"
#include "worlds/panels/talent_panels.h"
#include "worlds/worlds.h"

namespace {

// One long walk through the game. Each method is a chapter that starts in the state the one before
// it left behind, so neither their order in the test body nor the closing of a panel at a
// chapter's end is free to change. A text given to Use is the path of what is pressed; the second
// one given to Inspect names the picture and the failure.
class EveryScreenTest : public Tour {
protected:
    static BuildableObject& Standing(const char* key) {
        return *Ref(active_buildings->FirstOfKind(Assets::Get<BuildingData>(key)->type));
    }
    // The first cells of the free squares of this width, the nearest to the house first.
    static std::vector<Coord> FreeSpots(int width = 1) {
        // Each cell is tried as the first corner of a square. With a width of 2, the cell (3, 4)
        // stands for the area up to (4, 5) and is dropped unless all four cells are explored
        // ground. With a width of 1, both corners are the cell itself.
        std::vector<Coord> spots = tile_grid_manager->grid().all_tile_coords();
        std::erase_if(spots, [=](Coord spot) {
            return !std::ranges::all_of(CellArea{spot, {spot.x + width - 1, spot.y + width - 1}}.Cells(),
                                        [](Coord cell) { return tile_grid->IsTileType(tile_explored, cell); });
        });
        // The distance is measured from the origin of the world. Cells that are equally far keep
        // the order of the grid, so the choice does not vary from run to run.
        std::ranges::stable_sort(spots, {}, [](Coord spot) { return glm::length(PlaceOf(spot)); });
        return spots;
    }
    // No frame is played between the request and the search, so the plant has to stand in its cell
    // when Raise returns. Without a free cell, at(0) throws.
    static FloraController& Plant(const char* kind) {
        const Coord cell = FreeSpots().at(0);
        spawn_flora->Raise("test", PlantedFloraRequest{Kind(kind), PlaceOf(cell)});
        return *Ref(PlantAt(cell));
    }
    // The cell is chosen before the request and kept, because the plant is looked up there only
    // after one and a half seconds of play.
    static FloraController& Wild(const char* kind) {
        const Coord cell = FreeSpots().at(0);
        spawn_wild_flora->Raise("test", WildFloraRequest{Kind(kind), PlaceOf(cell), 0});
        Play(1.5);
        return *Ref(PlantAt(cell));
    }
    // The index counts from zero in the order in which the screen gives its parts. With too few of
    // them, at() throws and ends the test there.
    template <class T>
    T& Nth(const Target& screen, size_t index = 0) {
        return *Find(screen).GetAllBelow<T>().at(index);
    }
    // Looks at what a button opens, and closes that again.
    void Visit(const Target& button, const std::string& screen, const std::string& name) {
        // The line of the button goes along to the other two targets, so a fault is reported where
        // the chapter called Visit and not in this helper.
        Open(button);
        Inspect({screen, button.line}, name);
        Use({screen + "/Close", button.line});
    }

    // Everything here must be done before the game itself starts: the saved garden has to lie
    // ready and the clock has to stand at its new time when Tour::Start loads them.
    void Start() override {
        // The exchange uses the wish up, so only the next start lays the garden. A later restart
        // would otherwise throw away what has been played, and the backend's folder with it.
        if (std::exchange(lays_late_garden_, false)) {
            std::filesystem::remove_all(Files::DataFolder() + "-backend");
            LaySavedGarden("late");
        }
        // With 8 hours asked for, this start moves the clock by 8 and the following one by 0.
        Clock::Move(TimeSpan::FromHours(std::exchange(hours_away_, 0)));
        Tour::Start();
    }

    // --- In a new garden

    void Consent() {
        // SetOut restarts the game, so the region is set before it and is there from the start.
        Facts::Get().region = "DE";
        SetOut();
        Inspect("Consent", "consent");
        // Other leads from the short form to the long one, and from there to the single choices.
        // Accept comes last, since it ends the questions and all three forms are to be seen.
        Use("In short/Other");
        Inspect("Consent", "consent at length");
        Use("At length/Other");
        Inspect("Consent", "consent one by one");
        Use("One by one/Accept");
    }

    // Its steps wait for deeds, so the window is given their words one after the other.
    void Tutorial() {
        auto& tutorial = The<TutorialManager>();
        TutorialWindow& window = *tutorial.tutorialWindow;
        tutorial._canvas_group_controller->SetActive(true);
        window.SetActive(true, true);
        for (const TutorialStateData* step : Assets::All<TutorialStateData>()) {
            if (step->passthrough)
                continue;
            // The same window serves all steps, and whatever one step sets would stay for the
            // next. So each part is set anew, also the arrow and the exit button when a step has
            // none.
            window.UpdateAnchoredPosition(step->window_position->position);
            window.UpdateSize(step->window_size->size);
            window.UpdateTitle(step->translated_title());
            window.UpdateText(step->translated_text());
            window.UpdateTitleImage(step->icon);
            window.SetTerms(step->terms);
            window.SetArrowActive(step->arrow);
            tutorial._confirm_button->object().SetActive(step->show_exit_button);
            Inspect(window, "tutorial " + step->key);
        }
        // The tutorial was shown by hand, so it is also hidden by hand, or it would lie over the
        // chapters that follow.
        tutorial._canvas_group_controller->SetActive(false);
    }

    void FirstFields() {
        OpenSections(1);
        Play(2);
        CloseNews();
        lumen->Add(5000, true);
        Kind("tulip_2")->Discover(true);
        Plant("tulip_2");
        Play(2);
        CloseNews();
        Use("Menu/td_build");
        Inspect("Panels/td_build", "build locked");
        Use("Panels/td_build/Close");
        // The sign stands out on the map, beside the ground that is for sale, so its cell is
        // brought within reach before the sign is pressed.
        ReachCell(grid_sections->next()->map_unlock_location_tile);
        Visit("For sale/Sign", "New ground", "land for sale");
        OpenSections(3);
        RunUntil([] { return Character("hob"); });
        Play(2);
        Touch(*Character("hob"), 1.4f);
        Inspect("Lost worker", "worker lost");
        Use("Take in");
        // Sees is asked again before each touch, so the loop touches no more nodes once a card is
        // open. Empty entries and nodes in the dark are passed over.
        for (NodeController* node : The<NodeGenerator>().node_controllers())
            if (node && !Sees("Tree or rock/Card") && tile_grid_manager->IsIlluminated(CellOf(*node)))
                Touch(*node);
        Inspect("Tree or rock", "land tree");
        Use("Tree or rock/Close");
        Touch(Wild("lily_1"));
        Inspect("Wild plant", "plant wild");
        Use("Wild plant/Close");
    }

    void GamesOfSkill() {
        // Both curves become a single point with the value 2. As a chance that is more than
        // certain, so luck does not decide whether a game is found at the first attempt.
        for (MinigameInfo* game : Assets::All<MinigameInfo>())
            game->spawn_probability_by_attempt_count = game->probability_modifier_by_map_unlocked = {{{0, 2}}};
        UseCell(FreeSpots().at(0));
        Inspect("Over the garden/Tools", "tools");
        Use("Tools/" + Assets::Get<Item>("tool_hoe")->GetName());
        Inspect("Screen/Alert", "skill found");
        Inspect("Games of skill", "skill waiting");
        Use("Games of skill/Play");
        Inspect("Games of skill", "skill digging");
        Use("Digging/Leave");
        Play(60);
        // The second game is reached through a weed: its card has the button Do, which brings up
        // the offer to play.
        Touch(Wild("weed_1"));
        Inspect("Wild plant", "plant weed");
        Use("Wild plant/Do");
        Inspect("Games of skill", "skill weed waiting");
        Use("Games of skill/Play");
        Inspect("Games of skill", "skill weeding");
        Use("Games of skill/Leave");
    }

    // --- In the late one

    void MoveIn() {
        // Two restarts are needed. The first lays the saved garden; then news, land, gems and
        // items are added to it; the second, within SetOut, comes back to all that eight hours
        // later.
        lays_late_garden_ = true;
        Facts::Get().region = "US";
        Restart();
        // Written after the first restart, because that one removes the backend's folder. The
        // second leaves it alone, as the flag is used up by then. The outer braces come in as
        // arguments 0 and 2, since a brace in the pattern marks an argument.
        Files::Write(Files::DataFolder() + "-backend/news/spring.json",
                     Format(R"({0}"title": "4 / 2026", "time": "{1}", "content": "1 2 3"{2})", "{",
                            Clock::UtcNow().ToIso(), "}"));
        OpenSections(11);  // for room
        boost_gems->Add(1000);
        for (const char* key : {"seed_meadow_3", "dug_up_bell_4", "tonic_compost"})
            player_inventory->Value()->Add(items_reference->Get(key), 12);
        is_welcomed_back_ = true;
        hours_away_ = 8;
        SetOut();
    }

    void ComeBack() {
        // One dialog is collected before the next is looked at, so the list has to name them in
        // the order in which they come up.
        for (const std::string screen : {"Away", "Rested"}) {
            Inspect("Dialogs/" + screen, "return " + screen);
            Use("Dialogs/" + screen + "/Collect");
        }
        Play(6);
        Inspect("Panels/td_title_news", "notice letter");
        Use("Panels/td_title_news/Close");
        CloseNews();
        Use("Bank button/Open");
        Inspect("Dialogs/Bank", "return Bank");
        Use("Dialogs/Bank/Close");
    }

    void TheGarden() {
        Inspect("Top bar", "garden");
        Inspect("Under the counters", "garden left");
        Inspect("Bottom", "garden menu");
        // The handle works both ways: this press opens the drawer and the next one, after the
        // look, closes it.
        Use("More/Handle");
        Inspect("Around the garden", "garden drawer");
        Use("More/Handle");
        // The finger stays down during the inspection, which begins with half a second of play,
        // and is lifted only afterwards. A full press would be over before the tooltip could be
        // looked at.
        Input::PointerDown(Find("Top bar/Gold").position());
        Inspect("Screen/Tooltip", "tooltip");
        Input::PointerUp();
        Visit("Moonlight left", "Moonlight info", "moonlight");
        Visit("Under the counters/Worth", "Panels/td_garden_worth", "worth");
        show_alert->Raise("test", td_slow_text->text);
        Inspect("Alert panel", "alert");
        // Calls what the game has set for an address that could not be opened, so no link has to
        // fail for it.
        Links::Failed()("https://garden.example/privacy");
        Inspect("Alert panel", "alert address");
        show_notification->Raise("test", RewardAlertInfo(td_slow_title->text, gold->type->icon));
        // A fairy's news may come first.
        RunUntil([&] { return bool(Says("Screen/News", td_slow_title->text)); });
        Inspect("Screen/News", "short news");
        CloseNews();
        flora_data_generic->ShowDiscoveredNotification(Kind("tulip_5"));
        Inspect("Screen/News", "full news");
        CloseNews();
        show_notification->Raise("test", RewardAlertInfo(td_gold->text, td_gold_about->text, gold->type->icon, {}, true,
                                                         NotificationStyle::Large));
        Inspect("Screen/News", "large news");
        CloseNews();
        Play(5);
    }

    void Land() {
        Use("Menu/td_worlds");
        Use("Tabs/td_land");
        InspectToItsEnd("Panels/td_worlds", "land");
        Use("Panels/td_worlds/Close");
    }

    void Plants() {
        // Two of one kind, because the merging below needs a pair. The first also serves for the
        // sheet of a single plant.
        FloraController &plant = Plant("tulip_3"), &other = Plant("tulip_3");
        Play(1);
        Touch(plant);
        Inspect("Sheets/Plant", "plant growing");
        // Ripens the plants at once instead of playing through their growth. News that this brings
        // up is closed before the sheet is looked at again.
        The<FloraManager>().MatureAllFlora();
        Play(1);
        CloseNews();
        Inspect("Sheets/Plant", "plant ripe");
        Visit("Sheets/Plant/Dig up", "td_dig_up_title", "plant dig up");
        Use("Sheets/Plant/Move");
        Inspect("Moving a plant", "plant move");
        // The move is called off, so the plant still stands in its cell when it is touched for the
        // merge.
        Use("Moving a plant/Cancel");
        Use("Merge button");
        Inspect("Sheets/Merging", "merge begun");
        Inspect("Recipes", "merge recipes");
        // While the merge sheet is open, a touch picks a plant for it. The sheet and the recipes
        // are therefore looked at twice, with nothing picked and with both picked.
        Touch(plant);
        Touch(other);
        Inspect("Sheets/Merging", "merge picked");
        Inspect("Recipes", "merge picked recipes");
        Use("Sheets/Merging/Close");
    }

    void Journal() {
        Use("Menu/td_journal");
        Use("Planted tab");
        Inspect("Panels/td_journal", "journal planted");
        Use("Journal tab");
        Inspect("Panels/td_journal", "journal lines");
        // Each press goes one level deeper: from the lines to the kinds of the first line, then to
        // the page of its third kind, as index 2 counts from zero.
        Use(Nth<FloraLineEntry>("FloraJournal"));
        Inspect("Panels/td_journal", "journal kinds");
        Use(Nth<FloraEntry>("FloraJournal", 2));
        Inspect("Panels/td_journal", "journal page");
        Use("FloraJournal/Show");
        Inspect("Outlined", "journal outlined");
        Use("Outlined/Close");
    }

    void Bag() {
        Use("Menu/td_bag");
        Inspect("Panels/td_bag", "bag");
        // Trash is a switch. While it is on, a tile asks how many to throw away; after the second
        // press a tile shows what it holds.
        Use("Card/Trash");
        Visit(Nth<InventorySlotPanel>("Panels/td_bag", 1), "td_how_many", "bag throw away");
        Use("Card/Trash");
        // The tile is found by its item, which MoveIn put into the bag, and not by its place,
        // which depends on what else the bag holds.
        for (InventorySlotPanel* tile : Find("Panels/td_bag").GetAllBelow<InventorySlotPanel>())
            if (tile->inventory_slot()->item == items_reference->Get("dug_up_bell_4"))
                Tap(*tile);
        Inspect("About an item", "bag item");
        // Presses the pixel (5, 5), close to a corner of the window and beside the card, which
        // puts the card away before the bag is closed.
        Use(Vec2(5));
        Use("Panels/td_bag/Close");
    }

    void Building() {
        Use("Menu/td_build");
        // The first three letters are cut off for the name, so td_homes is listed as "build
        // homes". The decor tab comes last because the purchase below is made from it.
        for (const std::string tab : {"td_homes", "td_garden_tab", "td_decor"}) {
            Use("Tabs/" + tab);
            Inspect("Panels/td_build", "build " + tab.substr(3));
        }
        Use("td_decor tab/Buy");
        Inspect("Placing", "build placing");
        UseCell(FreeSpots().at(0));
        Use("Placing/Confirm");

        // The panel of the dial is left open on purpose, for the visit to its About button below.
        // The key is a plain pointer, so it is compared with a std::string to compare the letters
        // and not the addresses.
        for (auto [key, sheet] :
             {std::pair{"lamp", "Decoration panel"}, {"cottage", "House panel"}, {"dial", "Building panel"}}) {
            Touch(Standing(key));
            Inspect(sheet, Format("building {0}", key));
            if (key != std::string("dial"))
                Use(Format("{0}/Close", sheet));
        }
        Visit("Building panel/Buttons/About", "td_about_building", "building about");
        Use("Building panel/Close");

        Touch(Standing("house"));
        Inspect("House panel", "building house");
        Visit("House panel/Residents", "Panels/td_residents", "building residents");

        Use("Top bar/Lumen");
        Inspect("Jars panel", "jars");
        Use("Jars panel/List");
        Inspect("Panels/td_each_jar", "jars list");
        Visit("Panels/td_each_jar/Show", "Jar panel", "jars one");

        // The cast is not checked: the key must name a building with this controller. The items go
        // straight into its store, so the panel has contents to show when it opens.
        auto& compost = static_cast<CompostBuildingController&>(Standing("compost"));
        compost.inventory_space->Add(items_reference->Get("dug_up_tulip_3"), 12);
        Touch(compost);
        Inspect("Compost panel", "compost");
        Visit("Compost panel/Add", "td_choose_item", "compost choose");
        Use("Compost panel/Close");

        Touch(Standing("stump"));
        Inspect("Building panel", "building stump");
        Use("Building panel/Close");
        Character("burdock")->HandleClick();  // a finger seldom meets him among so many plants
        Play(3);
        Inspect("Sheets/Store", "store");
        Inspect("Speech", "store speech");
        Visit(Nth<InventorySlotPanel>("Store/Shelf"), "td_how_many", "store buy");
        Use("Sheets/Store/Close");
        Play(2);
    }

    void Research() {
        // As with the compost, the key and the type in this cast have to match.
        auto& greenhouse = static_cast<ResearchBuildingController&>(Standing("greenhouse"));
        lumen->Add(200e6, true);
        Touch(greenhouse);
        Inspect("Greenhouse panel", "research idle");
        Use("Slot 1/Choose");
        Inspect("td_research_list", "research list");
        Use("td_research_list/Start");
        Inspect("Sheets/Giving up", "research price");
        Use("Sheets/Giving up/Close");
        Play(1);
        Use("td_research_list/Close");
        // Both slots are filled directly, without choosing or paying, and the second research is
        // moved on as well. So one look at the panel shows two of them at different points.
        greenhouse.research_slots.at(0)->ForceStartResearch(Kind("tulip_5"));
        greenhouse.research_slots.at(1)->ForceStartResearch(Kind("bell_3"));
        greenhouse.research_slots.at(1)->ForceAdvanceResearch();
        Play(1);
        CloseNews();
        InspectToItsEnd("Greenhouse panel", "research running");
        // Not a Visit, since the explanation has no Close of its own here: the button that opened
        // it puts it away again.
        Open("Greenhouse panel/Slot 2/Help");
        Inspect("Slot 2/Explanation", "research help");
        Use("Greenhouse panel/Slot 2/Help");
        Visit("Greenhouse panel/Slot 1/Stop", "Screen/Question", "research stop");
        Use("Greenhouse panel/Close");
    }

    void Workers() {
        OpenFromDrawer("td_npc_workers");
        Inspect("Panels/td_npc_workers", "workers");
        Use("Tabs/td_npc_everybody");
        Inspect("Panels/td_npc_workers", "workers all");
        // Back to the first tab, because the button that opens the details of a worker is on it.
        Use("Tabs/td_npc_workers");
        Visit("td_npc_workers tab/Button", "Worker details", "worker");
    }

    void Quests() {
        Use("Menu/td_quests");
        InspectToItsEnd("Panels/td_quests", "quests story");
        Use("Tabs/td_quests_daily");
        InspectToItsEnd("Panels/td_quests", "quests daily");
        // The dialog is raised with bounds of its own, from 1 to 250000, so it does not take a
        // quest that is waiting for a deposit.
        show_amount_selector_panel->Raise("test", AmountSelectorData{.is_interactable = [](float) { return true; },
                                                                     .max_available = [] { return 250e3f; },
                                                                     .min_allowed = [] { return 1.f; },
                                                                     .icon = lumen->type->icon,
                                                                     .button_text = td_deposit->text,
                                                                     .title = td_lumen->text});
        Inspect("Dialogs/Amount", "quests deposit");
        Use("Dialogs/Amount/Close");
        // What can be collected is in the story tab, while the daily one is still open. Open then
        // scrolls the list until the button can be pressed.
        Use("Tabs/td_quests_story");
        Open("Quest log/Collect");
        Inspect("Screen/News", "quests news");
        CloseNews();
        Use("Panels/td_quests/Close");
    }

    // Right after one ad there is no other, and the offer can be asked why.
    void WithoutAnAd(RewardedAdUnit& unit, const std::string& screen, const std::string& name) {
        // A reference into the saved data, not a copy: the entry added here is what the unit reads
        // when it is refreshed. The entry is taken out again at the end, so that later offers are
        // not refused for it.
        auto& watched = save_persistent->data->ad_history.Value()[unit._placement_key];
        watched.push_back({"ad_in_house", Clock::UtcNow()});
        unit.RefreshRewardedAds();
        Play(0.5);
        Use(screen + "/Help");
        Inspect(screen + "/Explanation", name);
        // A press on the explanation itself puts it away.
        Use(screen + "/Explanation");
        watched.pop_back();
        // Without this second refresh the unit would still go by the ad that has just been taken
        // out.
        unit.RefreshRewardedAds();
        Play(0.5);
    }

    void Visitors() {
        // Each fairy is made to bring one kind of card: a chance of 0 rules the card game out for
        // the first, and a chance of 2 makes it certain for the second.
        for (auto [kind, has_cards] : {std::pair{"fairy_lumen", false}, {"fairy_bgem", true}}) {
            auto& fairy = *Assets::Get<PayingFairyData>(kind);
            fairy.minigame_probability_by_attempt = {{{0, has_cards ? 2.0f : 0.0f}}};
            The<TreasureGoblinManager>().SpawnTreasureGoblin(&fairy, PlaceOf(FreeSpots().at(0)) + Vec3(0, 1, 0));
            Play(1.5);
            // The fairy that has just been made is the last in the list. She hovers, so the touch
            // aims 0.8 above her position.
            Touch(*The<TreasureGoblinManager>().fairies().back(), 0.8f);
            Play(3);
            CloseNews();
            Inspect("Caught fairy", has_cards ? "fairy cards" : "fairy");
            if (has_cards) {
                // Asked before a card is turned, while the offer is still open.
                WithoutAnAd(*ad_fairy, "Caught fairy", "fairy help");
                Use(Nth<CardController>("Caught fairy"));
                Play(4);
                Inspect("Caught fairy", "fairy cards turned");
            }
            Use("Caught fairy/Collect");
            Play(2);
            CloseNews();
        }
        // The first offer of the list is sent at once rather than waited for. Later then leaves it
        // in the right column, which is looked at last.
        The<BoostSpecialOfferManager>().SendSpecialOffer(*boost_special_offers->Value().front());
        Play(1);
        Touch(*The<BoostSpecialOfferManager>().object().GetBelow<BoostGoblinController>(), 0.6f);
        Inspect("Dialogs/Offer", "moth");
        Use("Dialogs/Offer/Later");
        Inspect("Right column", "moth waiting");
    }

    void Boosts() {
        // The boost is used straight from its data, so none has to lie in the bag.
        Assets::Get<Boost>("boost_lumen")->UseBoostItem();
        Play(1);
        Inspect("Right column", "boost running");
        Use("Boost button/Open");
        Inspect("Dialogs/Boosts", "boosts");
        WithoutAnAd(*ad_gems, "Dialogs/Boosts", "boosts help");
        Use("Dialogs/Boosts/Close");
        Visit("Gift button/Open", "Panels/Gifts", "gifts");
    }

    void LastingThings() {
        OpenFromDrawer("td_talents");
        Inspect("Panels/td_talents", "talents");
        Use(Nth<TalentSlotPanel>("Panels/td_talents"));
        Inspect("Talent details", "talents one");
        Use("Talent details/Upgrade");  // or there would be nothing to take back
        Use("Talent details/Close");
        Visit("Foot/Refund", "Dialogs/td_refund", "talents refund");
        Use("Panels/td_talents/Close");
        OpenFromDrawer("td_skins");
        CloseNews();
        Inspect("Panels/td_skins", "skins");
        Use(Nth<SkinEntry>("Panels/td_skins"));
        Inspect("Skins of a thing", "skins of a thing");
        Visit(Nth<SkinEntry>("Skins of a thing", 1), "Skin details", "skins one");
        Use("Skins of a thing/Close");
        Use("Panels/td_skins/Close");

        Use("Menu/td_worlds");
        Use("Tabs/td_new_dawn");
        Inspect("Panels/td_worlds", "dawn");
        Visit("More about it/Explain", "Dialogs/td_dawn_gems", "dawn gems");
        Visit("More about it/Upgrades", "Dialogs/td_dawn_upgrades", "dawn upgrades");
        // Visit closes the question and does not answer it. A new dawn must not begin here, since
        // the chapters that follow need this garden.
        Visit("Foot/Begin", "Dialogs/td_dawn_question", "dawn question");
    }

    // The social login belongs to an account of another device.
    void LinkATablet() {
        // The same name stands in this file and in the link made below. That is how this device
        // later asks for a login that is already taken.
        Files::Write(Files::DataFolder() + "/social_login.txt", "ada");
        platform.backend->LogInWithDevice("tablet", {});
        RunFrame();
        platform.backend->LinkSocialLogin("ada", false, {});
        // Saved while the tablet is logged in and before the device returns, so that the other
        // account has a garden to choose as well.
        user_data_manager->Save(true);
        // The game goes back to its own account here. The frame after each login lets the answer
        // arrive before the next step builds on it.
        platform.backend->LogInWithDevice(platform.device->Id(), {});
        RunFrame();
    }

    void Settings() {
        LinkATablet();
        Use("Top bar/Settings");
        InspectToItsEnd("Panels/td_settings", "settings");
        for (const std::string dialog : {"td_language", "td_saves", "td_privacy", "td_start_anew"})
            Visit("Panels/td_settings/" + dialog, "Dialogs/" + dialog, "settings " + dialog.substr(3));
        Open("Panels/td_settings/td_account");
        Inspect("Dialogs/td_account", "account");
        // As long as this file lies in the backend's folder, the server gives no answer. That
        // holds the waiting screen still for a look.
        const std::string silence = Files::DataFolder() + "-backend/silent";
        Files::Write(silence, "");
        Use("td_account/Link");
        Inspect("Waiting for the server", "account waiting");
        Files::Delete(silence);
        // WhyNot tells why a button cannot be pressed, and an empty text means that it can. Link
        // is free again once the attempt has been given up, and only then does the dialog show the
        // failure.
        RunUntil([this] { return WhyNot("td_account/Link").empty(); });
        Inspect("Dialogs/td_account", "account failed");
        // Now the server answers, and since the login belongs to the tablet's account, the player
        // has to choose between the two.
        Use("td_account/Link");
        Play(1);
        Inspect("Dialogs/td_account_choice", "account choice");
        Use("Keep device");
        Inspect("Dialogs/td_account_sure", "account sure");
        // From the topmost dialog down, as a lower one cannot be reached under another. Those that
        // have closed along with the choice are passed over.
        for (const std::string dialog : {"td_account_sure", "td_account_choice", "td_account", "Panels/td_settings"})
            if (WhyNot(dialog + "/Close").empty())
                Use(dialog + "/Close");
    }

    // What the game brings up by itself.
    void Notices() {
        show_quality_settings_auto_checker_panel->Raise("test");
        Inspect("Dialogs/td_slow_title", "notice slow");
        Use("td_slow_title/No");
        show_ask_to_review_prompt->Raise("test");
        Inspect("Dialogs/td_review_title", "notice review");
        Use("td_review_title/Later");
        The<FloraRotationAnimationController>().ShowDiscoveryWithDataTest();
        Inspect("Showcase", "showcase hidden");
        // Some showcases take several taps, so Reveal is pressed until it can no longer be. The
        // limit of 20 keeps a button that stays from holding up the test for good.
        for (int taps = 0; taps < 20 && WhyNot("Showcase/Reveal").empty(); ++taps)
            Use("Showcase/Reveal");
        RunUntil([this] { return WhyNot("Showcase/Close").empty(); });
        Inspect("Showcase", "showcase");
        Use("Showcase/Close");
        Play(1);
        CloseNews();
        The<MeditationCircleController>().ShowExample();
        Play(1);
        Inspect("Breathing circle", "breathing");
        Use("Breathing circle/Close");
    }

    void TheHollow() {
        Use("Menu/td_worlds");
        Use("Tabs/td_worlds");
        Inspect("Panels/td_worlds", "worlds");
        Open("world_2/Go");
        // The loading screen is looked at when the last state is completed but before Settle,
        // which lets the new world come up fully.
        RunUntil([] { return es_final->has_completed(); });
        Inspect("Loading", "loading");
        Settle();
        CloseNews();
        Inspect("Under the counters", "hollow");
        // Sets the clock of this world to 4500 seconds, or 75 minutes, instead of playing through
        // them. The results come up because its time is over.
        time_data->SetTimeInSeconds(4500, 4500);
        Inspect("Dialogs/Results", "hollow results");
        Use("Results/Close");
        Inspect("World over", "hollow over");
    }

private:
    bool lays_late_garden_ = false;
    double hours_away_ = 0;
};

// The first four chapters play in a new garden and the rest in the late one that MoveIn lays.
// TheHollow has to be last, because it leaves the garden for another world.
TEST_P(EveryScreenTest, CanBeRead) {
    Consent();
    Tutorial();
    FirstFields();
    GamesOfSkill();

    MoveIn();
    ComeBack();
    TheGarden();
    Land();
    Plants();
    Journal();
    Bag();
    Building();
    Research();
    Workers();
    Quests();
    Visitors();
    Boosts();
    LastingThings();
    Settings();
    Notices();
    TheHollow();

    // The list is compared as a whole. A panel that no chapter shows any more breaks it, and so
    // does one that is listed here but has been seen after all.
    EXPECT_EQ(Missed(),
              "Loading/Waiting\n"            // three dots, before the language is known
              "Screen/Dialogs/Free items\n"  // for testers
              "Screen/Sheets/Jars panel/Card/Body/Levels/Buttons/Too dear\n"  // no level of a jar is
              "Start progress/Panel\n");                                      // for testers
}

INSTANTIATE_TEST_SUITE_P(In, EveryScreenTest, testing::ValuesIn(TourSetting::All()),
                         [](const auto& tour) { return tour.param.Name(); });

}  // namespace
