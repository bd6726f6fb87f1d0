// The greenhouse's panel with its slots, and over it the list of what can be researched.
#include "buildings/research/research.h"
#include "buildings/panels/building_info.h"
#include "buildings/panels/building_widgets.h"
#include "buildings/panels/research_entries.h"
#include "buildings/panels/research_panels.h"
#include "engine/device/input.h"
#include "engine/render/sprite.h"
#include "engine/scene/routine.h"
#include "flora/merging/consumption.h"
#include "quests/panels/quest_widgets.h"
#include "quests/quest.h"
#include "quests/quest_step.h"
#include "scenes/buildings/buildings.h"
#include "scenes/flora_screens/plant_pieces.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/kit/upgrades.h"
#include "scenes/quests/quests.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/quests.h"
#include "scenes/wiring.h"
#include "texts/buildings.h"
#include "texts/research.h"
#include "ui/panels/small_panels.h"

using namespace PlantPieces;

namespace {

// kSlots has to agree with the greenhouse in templates.cpp, which lists three research slots and
// three flasks. Nothing ties the numbers together, so they must be changed in both places.
// kMostPrices is the number of price tiles made for an entry.
constexpr int kSlots = 3, kMostPrices = 2;
constexpr float kMargin = 22, kPortrait = 156, kPriceHeight = 100;
// Measures from the top of an entry down to its lock row: 156 for the portrait, 100 for the prices
// and three margins of 22, which makes 322. AddLock stretches its veil upwards by this amount.
constexpr float kEntryHeight = kPortrait + kPriceHeight + 3 * kMargin;

// --- A slot

void AddHead(ResearchSlotPanel& slot, Rectangle& head) {
    slot._icon_button = head.New("Choose").Add<Button>();
    slot._icon = AddPortrait(head.New("Portrait").At(Spot::kLeft, {140, 140})).icon;
    // The left inset of 168 is the portrait's 140 and a gap of 28; the right one of 120 is the
    // stop button's 104 and a gap of 16.
    Name name = AddName(head.New("Title").Fill({168, 0, 120, 0}), Look::kName);
    slot._title_text = name.name;
    slot._rank_text = name.rank;
    slot._slot_not_filled_icon = Sprites::Find("icon_new_research");
    slot._td_research_slot = td_research_slot;

    // The flora entry writes to the same name, rank and icon as the slot does, so what shows is
    // whatever was written last by either of them.
    slot._flora_entry = head.Add<FloraEntrySimple>();
    slot._flora_entry->_name_text = name.name;
    slot._flora_entry->_rank_text = name.rank;
    slot._flora_entry->_icon = slot._icon;

    slot._cancel_quest_button = Look::RoundButton(head.New("Stop").At(Spot::kRight, {104, 104}), "close");
    Pieces::AddRim(*slot._cancel_quest_button, "disc_line");
    slot._warning_icon = Sprites::Find("icon_stop_research");
    slot._td_research_cancel_warning = td_research_cancel_warning;
    slot._td_confirm = td_research_stop;
}

// Beside the count of steps, so it shows only while a research runs.
void AddHelp(ResearchSlotPanel& slot) {
    // Reaches into the block of the research's steps, so AddSlot has to set
    // _research_quest_action_info before it calls this.
    Rectangle& steps = slot._research_quest_action_info->_step_progress_section->Get<Rectangle>()->SetHeight(88);
    slot._info_button_local = Pieces::Info(steps.New("Help").SetSize({104, 88}));
    // The text and its direction are read when the function is called and not when it is set up,
    // so a later change to the text asset is followed.
    slot._info_button_local->Setup(
        [] { return std::pair(td_research_help->text, td_research_help->is_right_to_left); });
}

void AddFinish(ResearchSlotPanel& slot, Rectangle& place) {
    slot._finish_research_overlay = place.AsColumn(16).FitHeight().object();
    slot.quest_rewards_list = AddQuestRewards(place.New("Rewards").SetHeight(56));
    // The rewards are a section of their own inside the overlay, which lets the slot treat them
    // apart from the button below them.
    slot._reward_section = slot.quest_rewards_list->object();
    // The label starts with plain text because the slot takes charge of it: it gets the label and
    // two wordings, one for the next step and one for the end of the research.
    slot._finish_research_button =
        Look::Button(place.New("Finish").SetHeight(120), td_complete_research->text, Look::kDone);
    slot._button_text = Look::LabelOf(*slot._finish_research_button);
    slot._td_advance_quest = td_research_next_step;
    slot._td_complete_research = td_complete_research;
}

// Stacks the head, the progress of a running research and the finish block in one column that fits
// its content. They are separate objects, handed to the slot one by one, so that it can show what
// suits its state.
ResearchSlotPanel& AddSlot(Rectangle& place) {
    Look::Row(place).AsColumn(16, kMargin).FitHeight();
    auto& slot = Put<ResearchSlotPanel>(place.object());
    AddHead(slot, place.New("Head").SetHeight(140));

    Rectangle& progress = place.New("Progress");
    slot._research_quest_info_panel = progress.object();
    slot._research_quest_action_info = AddResearchQuestBlock(progress);
    AddHelp(slot);
    AddFinish(slot, place.New("Done"));

    // Standing free keeps the cover out of the column, so it lies over the slot instead of adding
    // a row. It is added last to lie on top of the rest.
    Rectangle& cover = place.New("Locked").StandFree();
    slot._overlay = cover.object();
    slot._overlay_text = Look::LockedCover(cover, "");
    slot._td_research_slot_unlock = td_research_slot_unlock;
    return slot;
}

ResearchBuildingManagementPanel& AddGreenhousePanel(Hud& hud) {
    auto [controller, list] = hud.AddPanel("Greenhouse panel");
    auto& panel = Put<ResearchBuildingManagementPanel>(controller.object());
    panel._canvas_group_controller = controller;
    panel._title_text = list.title;

    Rectangle& head = list.rows.New("About it").SetHeight(140);
    panel._icon = Look::Picture(head.New("Picture").At(Spot::kLeft, {140, 140}, {22, 0}), "greenhouse", Look::kSand);
    panel._subtitle_text = Look::DimText(head.New("Description").Fill({190, 0, 0, 0}), "", Look::kBody);
    // The names count from 1 but the vector from 0, so "Slot 1" is at index 0. The order of the
    // vector is also the order from top to bottom.
    for (int i = 1; i <= kSlots; ++i)
        panel._research_slot_panels.push_back(AddSlot(list.rows.New(Format("Slot {0}", i))));
    panel._combined_idle_button = Upgrades::Combined(list.rows.New("Levels"), 0);

    Rectangle& buttons = list.rows.New("Buttons").SetHeight(120).AsRow(20);
    Rectangle& about = buttons.New("About").SetWidth(140);
    panel._building_info_button = Put<BuildingGameEventDataButton>(about.object());
    panel._building_info_button->_button = Look::Button(about, "?", Look::kSecond);
    panel._move_button = Look::Button(buttons.New("Move"), td_move_building, Look::kSecond);
    panel._show_research_selection_button = Look::Button(buttons.New("Overview"), td_research_overview, Look::kSecond);

    When(show_research_panel, panel, &ResearchBuildingManagementPanel::Show);
    When(research_controller_upgraded, panel, &ResearchBuildingManagementPanel::RefreshStats);
    When(refresh_research_building_panel, panel, &ResearchBuildingManagementPanel::Refresh);
    // Two ways lead here: the list of researches holds this event as its way back to the
    // greenhouse, and WayBackToGreenhouse raises it once the picking of plants is closed.
    When(reopen_research_management, panel, &ResearchBuildingManagementPanel::Reopen);
    return panel;
}

// --- The list

ImageLabelWithBackground& AddPrice(Rectangle& place) {
    auto& tile = place.Add<ImageLabelWithBackground>();
    Look::Icon(place, "picture", Look::kCream);
    tile._hold_button = place.Add<HoldButton>();
    // Ground, fill, picture, rank and amount are made in the order in which they have to lie over
    // each other.
    tile._background = Look::Icon(place.New("Ground"), "picture");
    tile._highlight = Look::Icon(place.New("Fill"), "picture");
    // Both tints have an alpha of 0.35, so the ground stays visible through the fill: amber while
    // the price is being met, green once it is.
    tile._filling_color = Look::kAmber.WithAlpha(0.35f);
    tile._filled_color = Look::kGreen.WithAlpha(0.35f);
    tile._icon = Look::Icon(place.New("Picture").At(Spot::kLeft, {84, 84}, {8, 0}), "icon_lumen");
    tile._rank = Look::Text(place.New("Rank").At(Spot::kBottomLeft, {112, 44}, {8, 2}), "", 30, Spot::kRight);
    // The rank ends at 8 + 112 = 120 from the left edge, so an inset of 124 keeps the amount clear
    // of it.
    tile._label = Look::Text(place.New("Amount").Fill({124, 0, 12, 0}), "", Look::kBody, Spot::kCenter);
    tile._label->SetOneLine(true);
    return tile;
}

// A row with the reason, and a veil over the whole entry: its button asks only for the price.
void AddLock(FloraResearchEntry& entry, Rectangle& row) {
    // The veil is a child of this row, so switching the one object on or off locks or frees the
    // entire entry.
    entry._overlay_panel = row.AsRow(16, 0, Spot::kCenter).FitHeight().object();
    // The veil starts from the lock row but has to cover the entry. Upwards the row's top is 22 +
    // 156 + 22 + 100 + 22 = 322 below the entry's edge, which is kEntryHeight; to the sides and
    // below there is one margin of 22. It is made before the lock and the reason, so these lie
    // over it.
    Rectangle& veil = row.New("Veil").StandFree().Fill({-kMargin, -kEntryHeight, -kMargin, -kMargin});
    Look::Icon(veil, "row", Look::Ink(&StyleType::inside_image_color, {1, 1, 1, 0.6f}, {1, 1, 1, 0.6f}));
    // No action is wired to this button. It is there to take the taps that would otherwise reach
    // the portrait and the start button under the veil.
    veil.Add<Button>();
    Look::Icon(row.New("Lock").SetSize({64, 64}), "icon_locked");
    entry._overlay_panel_text = Look::Text(row.New("Reason").FitHeight(), "");
}

const Template kEntry("Research entry", [](SceneObject& object) {
    Rectangle& place = Look::Row(object.Add<Rectangle>()).AsColumn(kMargin, kMargin).FitHeight();
    auto& entry = object.Add<FloraResearchEntry>();
    entry._td_weight = td_research_discover;
    entry._open_flora_journal_to_entry = open_flora_journal_to_entry;

    Rectangle& head = place.New("Head").SetHeight(kPortrait);
    Rectangle& portrait = head.New("Portrait").At(Spot::kLeft, Vec2(kPortrait));
    auto [icon, ground] = AddPortrait(portrait);
    entry._icon = icon;
    entry._icon_ground = ground;
    entry._icon_button = portrait.Add<Button>();
    entry._icon_seed = AddSeed(portrait);
    entry._icon_seed_panel = entry._icon_seed->object().parent();
    // Again the insets follow the neighbours: 184 is the portrait's 156 and 28 more, 310 is the
    // button's 290 and 20 more.
    entry._name_text = Look::Text(head.New("Name").Fill({184, 0, 310, 0}), "", Look::kName);
    entry._name_text->SetOneLine(true);
    entry._button = Look::Button(head.New("Start").At(Spot::kRight, {290, 120}), td_research->text);
    entry._button_text = Look::LabelOf(*entry._button);

    Rectangle& prices = place.New("Prices").SetHeight(kPriceHeight).AsRow(16);
    entry._research_ingredients_list = prices.Add<ResearchIngredientsList>();
    // The tiles are made once with the entry and used again for whatever research it shows. A
    // price with a third ingredient would have no tile here.
    for (int i = 0; i < kMostPrices; ++i)
        entry._research_ingredients_list->_research_ingredient_labels.push_back(AddPrice(prices.New("Price")));
    // This row must stay the last one. A row put in above it would push it down, and the veil
    // would no longer reach the top unless kEntryHeight grew as well.
    AddLock(entry, place.New("Locked"));
});

ResearchSelectionPanel& AddList(Hud& hud) {
    auto [controller, list] = hud.AddPanel(td_research_list);
    auto& panel = Put<ResearchSelectionPanel>(controller.object());
    panel._canvas_group_controller = controller;
    // The same list serves for choosing a research and for just looking, by the first two events
    // wired below, so the panel gets the title label along with a wording for either use.
    panel._title_text = list.title;
    panel._td_choose = td_research_list;
    panel._td_overview = td_research_overview;
    Rectangle& none = list.rows.New("Nothing").SetHeight(280);
    Look::Empty(none, "").rectangle().Fill({48, 0});
    // The panel gets the whole row and not the label in it, so that hiding it also takes away the
    // 280 of height.
    panel._no_research_available_text = none.object();
    panel._research_selection_pooler = AddPool(list.rows, kEntry);
    panel._show_research_management_panel = reopen_research_management;
    panel._td_research = td_research;
    panel._td_researching = td_researching;
    panel._td_research_available_at = td_research_available_at;
    panel._td_discover = td_research_discover;

    When(show_research_selection_panel, panel, &ResearchSelectionPanel::Show);
    When(show_research_selection_panel_info, panel, &ResearchSelectionPanel::ShowInformational);
    When(reopen_research_selection_panel, panel, &ResearchSelectionPanel::Reopen);
    When(flora_kind_discovered, panel, &ResearchSelectionPanel::Refresh);
    return panel;
}

// The bag and the picking of plants take the greenhouse's place on the screen. When they close the player is back where
// he came from, unless he has turned to something else.
class WayBackToGreenhouse : public Component {
public:
    // AddResearchPanels sets this right after adding the component. WaitForErrand uses it without
    // a check for null.
    Ref<CanvasGroupController> _greenhouse;
    NEEDS(_greenhouse);

    // The latest panel that asked the others to close is remembered here, whichever it is.
    // WaitForErrand compares against it to learn whether the player has moved on.
    void PanelShows(CanvasGroupController& panel) { _last_shown = panel; }
    void Deposits(const QuestDepositRequest& request) {
        // The request carries just an id. A quest that isn't found, or one that is no research,
        // starts no wait, since such a deposit doesn't lead back to the greenhouse.
        const Quest* quest = quest_map->GetQuestById(request.quest_id);
        if (quest && quest->info->type == QuestType::Research)
            ComeBackBy(show_research_management);
    }
    void Picks(const FloraConsumptionRequirements& request) {
        if (!request.allow_partial_consumption)  // the price of a research: deposits can be made bit by bit
            ComeBackBy(reopen_research_management);
    }

private:
    void ComeBackBy(GameEvent* way) {
        // Ends an earlier wait before a new one starts. Otherwise two routines could both see
        // their panel close and open the greenhouse twice.
        _waiting.Stop();
        _waiting = StartRoutine(WaitForErrand(way));
    }
    // Follows one errand from its request to its end: it notes which panel came up, waits until
    // that panel closes and then raises `way`. The two callers pass different events: after
    // deposits the greenhouse building is asked to open its panel, after the picking of plants the
    // panel itself is asked to reopen.
    Routine WaitForErrand(GameEvent* way) {
        co_await Wait::Frame();  // until all have heard the request
        const Ref<CanvasGroupController> errand = _last_shown;
        // If no panel has been shown, or the greenhouse is still on the screen, nothing has taken
        // its place and there is nothing to come back from.
        if (!errand || _greenhouse->is_active())
            co_return;
        while (errand->is_active())
            co_await Wait::EndOfFrame();
        // Needs a name although it isn't used again: it lives until the routine ends and so is
        // still there while the event is raised. An unnamed temporary would be gone by then.
        const PlayersDeed he_comes_back;
        // If the player went from the bag to the map, say, _last_shown would now be the map and
        // not the errand, and the greenhouse stays closed.
        if (_last_shown == errand)
            way->Raise(name());
    }

    Ref<CanvasGroupController> _last_shown;
    Routine _waiting;
};

}  // namespace

void AddResearchPanels(Garden& garden) {
    ResearchBuildingManagementPanel& greenhouse = AddGreenhousePanel(garden.hud);
    ResearchSelectionPanel& list = AddList(garden.hud);
    // Both panels must exist by now. The greenhouse's exclusive group is told to leave the list
    // open, so that the two can be on the screen together. The group itself is expected on the
    // object that AddPanel made.
    greenhouse.object().Get<ExclusiveCanvasGroup>()->_linked_menus_to_keep_open = {list._canvas_group_controller};

    auto& way_back = greenhouse.object().Add<WayBackToGreenhouse>();
    way_back._greenhouse = greenhouse._canvas_group_controller;
    // PanelShows only takes notes; the two requests below it start a wait. The event for a request
    // and the one for its panel may arrive in either order, which the frame of waiting in
    // WaitForErrand evens out.
    When(close_other_exclusive_canvas_groups, way_back, &WayBackToGreenhouse::PanelShows);
    When(start_deposit, way_back, &WayBackToGreenhouse::Deposits);
    When(set_consumption_requirements_and_show, way_back, &WayBackToGreenhouse::Picks);
}
