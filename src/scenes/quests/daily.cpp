// The daily quests: their calendar and slots, the tab Daily, and the slots under the story.
#include "texts/daily.h"
#include "buildings/panels/building_info.h"
#include "economy/panels/show_on_condition.h"
#include "engine/render/sprite.h"
#include "framework/object_pools.h"
#include "quests/daily/calendar.h"
#include "quests/daily/daily_panel.h"
#include "quests/daily/slot_rows.h"
#include "quests/daily/slots.h"
#include "quests/daily/week_widgets.h"
#include "quests/panels/quest_log.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/captions.h"
#include "scenes/kit/pieces.h"
#include "scenes/quests/quests.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/services.h"
#include "scenes/wiring.h"
#include "texts/quests.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"
#include "ui/widgets/indicators.h"
#include "ui/widgets/touch_helpers.h"

namespace {

// AddRewardBox makes this many cells in advance and none later, so a longer table needs a higher
// number here.
constexpr int kMostRewards = 6;  // as many kinds as the week's table has

// Sets up the three objects behind the quests, each with an execution state of its own. The loader
// and the slots are wired to save; the calendar gets the server's time instead.
void AddCalendar(Garden& garden) {
    auto& loader = Put<DailyQuestLoader>(garden.scene, "DailyQuestLoader");
    loader._execution_state = es_weekly_quests;
    When(save_notification, loader, &DailyQuestLoader::Save);

    auto& slots = Put<QuestSlotManager>(garden.scene, "QuestSlotManager");
    slots._execution_state = es_quest_slots;
    When(save_notification, slots, &QuestSlotManager::Save);
    // The slots hear a second notification, as what they keep for a prestige is saved by a method
    // of its own.
    When(save_notification_prestige, slots, &QuestSlotManager::SavePrestige);

    auto& calendar = Put<DailyQuestManager>(garden.scene, "DailyQuestManager");
    calendar._server_date_time = server_time;
    calendar._execution_state = es_quest_broadcast;
}

// --- Slots

Label& OneLine(Label& label) {
    label.SetOneLine(true);
    return label;
}

// Returns the button and hands back its picture and its cost through the two references. A slot
// uses it twice, for a row with a quest and for an empty one.
Button& AddTradeButton(Rectangle& place, Ref<Image>& picture, Ref<Label>& cost) {
    Look::Icon(place.New("Rim").Fill({-6, -6, -6, -14}), "row", Look::kCream);  // or it would vanish on its row
    Button& button = Look::Button(place.New("Trade"), "…", Look::kSecond, "icon_trade");
    // The picture is found by name among the parts that Look::Button has just made, so this can't
    // move above it.
    picture = Look::Part<Image>(place, "Picture");
    cost = Look::LabelOf(button);
    cost->SetFontSize(Look::kSmall);
    return button;
}

const Template kSlotRow("Quest slot", [](SceneObject& object) {
    // A row holds three faces in one column: a quest, an empty slot and a locked one. The entry
    // gets the object of each to switch, and the row's height follows the one that shows.
    Rectangle& place = object.Add<Rectangle>().FitHeight().AsColumn();
    auto& entry = Put<QuestSlotEntry>(object);
    entry._canavas_group_controller = Pieces::Panel(place);
    entry._canavas_group_controller->_start_active = true;
    entry._td_free = td_trade_free_in;
    entry._paid_sprite = entry._free_sprite = Sprites::Find("icon_trade");  // the price tells them apart

    // The upper face is a copy of the ordinary quest row, so a daily quest looks and works like
    // one of the story. Only the trading is added to it.
    SceneObject& quest = kQuestRow.Copy(&object);
    entry._quest_section = quest;
    entry._quest_log_entry = quest.Get<QuestLogEntry>();
    // Found by name in the copy. If the part is renamed in kQuestRow, this has to follow.
    Rectangle& foot = Look::Part<Rectangle>(quest, "Foot");
    entry._refresh_button = AddTradeButton(foot.New("Trading").At(Spot::kBottomRight, {270, 104}, {266, 0}),
                                           entry._refresh_image, entry._refresh_button_cost);
    // The trade button covers 266 to 536 from the right, so the countdown starts at 556, with 20
    // between them.
    Rectangle& countdown = foot.New("Countdown").At(Spot::kBottomRight, {170, 104}, {556, 0});
    // The button's parent is listed and not the button, because the rim is a sibling of the button
    // and has to vanish with it.
    entry._offer = {entry._refresh_button->object().parent(), countdown.object()};
    entry._time_until_refresh = Look::DimText(countdown, "", 28, Spot::kCenter);

    Rectangle& empty = Look::Row(place.New("Empty").SetHeight(148));
    entry._no_quest_active = empty.object();
    Rectangle& words = empty.New("Words").Fill({32, 16}).AsColumn(0, 0, Spot::kLeft);
    entry._title_text = OneLine(Look::DimText(words.New("Name").SetHeight(56), "", Look::kBody));
    // The line under the name works by itself: it has the server's time and both texts, one for
    // the wait until the next day and one for errands that come after the prize.
    auto& next = Put<NextErrandText>(words.object());
    next._text = Look::DimText(words.New("Next").FitHeight(), "", 28);
    next._server_date_time = server_time;
    next._td_new_day_in = td_new_day_in;
    next._td_after_prize = td_errands_after_prize;
    Rectangle& trading = empty.New("Trading").At(Spot::kRight, {280, 104});  // there is nothing to trade
    // The entry has fields for a large countdown and button too. They get real widgets to write
    // to, and the whole group is then switched off.
    entry._time_until_refresh_big = Look::DimText(trading.New("Countdown"), "", 28);
    entry._refresh_button_big = AddTradeButton(trading, entry._refresh_image_big, entry._refresh_button_big_cost);
    trading.object().SetActive(false);

    // As high as the empty face, so the list doesn't jump when a slot is unlocked but has no quest
    // yet.
    Rectangle& locked = place.New("Locked").SetHeight(148);
    entry._locked_panel = locked.object();
    entry._locked_text = Look::LockedCover(locked, "");
});

// Puts the daily slots into the tab of the story, below the same parent as the log's own rows. The
// log must therefore be in the tabs, with its pool, before this runs.
void AddSlotsToStory(Hud::Tabs& tabs) {
    QuestLog& log = *tabs.controller.object().GetBelow<QuestLog>(true);
    Rectangle& place = log._object_pooler_ui->object().parent()->Get<Rectangle>()->New("Slots");
    auto& slots = Put<QuestSlotPanel>(place.FitHeight().AsColumn(22).object());
    slots._object_pooler_ui = place.Add<ObjectPoolerUI>();
    slots._object_pooler_ui->Setup(&kSlotRow, &place.object());
    CanvasGroupController& fade = Pieces::Panel(place);
    // The slots are filled just before they fade in and let go just before they fade out, so
    // whoever shows or hides the group needn't call the panel.
    fade.OnBeforeShow.Add(&slots, &QuestSlotPanel::Show);
    fade.OnBeforeHide.Add(&slots, &QuestSlotPanel::Hide);
    log._quest_slot_panel = fade;
    // Each change of the tab shows the whole panel anew.
    tabs.controller.OnAfterShow.Add(&fade, [&fade, &story = *log.object().Get<CanvasGroupController>()] {
        // The slots appear only if the story is the open tab and the board is unlocked. Both are
        // asked anew at each showing, so an unlocking in between needs no wiring of its own.
        fade.SetActive(story.is_active() && daily_quest_settings->unlock_condition.IsMet());
    });
}

// --- The week

std::vector<DailyQuestDaySectionSettings> LooksOfDays() {
    using enum DailyQuestState;
    // One entry for each state. Active and completed days stand out with 1.04 against 0.96 for the
    // rest. Only collected and locked ones name a veil strength and an icon; the others leave
    // those fields at their defaults.
    const Color ink = Look::kPlum;
    return {
        {Active, Look::kStraw, 1.04f, ink, ink},
        {Completed, Look::kAmber, 1.04f, ink, ink},
        {Collected, Look::kLeaf, 0.96f, ink, ink, true, 0.3f, Sprites::Find("icon_done")},
        {OpenAndInactive, Look::kSky, 0.96f, ink, ink},
        {NextToOpen, Look::kLilac, 0.96f, ink, ink},
        {Locked, Look::kPaleLilac, 0.96f, ink, ink, true, 0.4f, Sprites::Find("icon_locked")},
    };
}

// Builds the tile of one day. Later children lie over earlier ones, so the order in which the
// parts are made matters.
DailyQuestDaySection& AddDay(Rectangle& place) {
    auto& day = place.Add<DailyQuestDaySection>();
    day._server_date_time = server_time;
    day._day_settings = LooksOfDays();
    day._td_dq_complete_all_quests = td_dq_complete_all_quests;
    day._td_dq_reward_already_collected = td_dq_reward_already_collected;
    day._td_dq_collect_reward = td_dq_collect_reward;
    day._td_dq_wait_for_unlock = td_dq_wait_for_unlock;
    day._button = place.Add<Button>();
    day._tap_release_animator = place.Add<TapReleaseAnimator>();
    day._background = Look::Icon(place.New("Ground"), "picture");
    // The name covers 10 to 54 from the top, and the reward starts right below it at 54.
    day._reward_icon = Look::Icon(place.New("Reward").At(Spot::kTop, {88, 88}, {0, 54}), "icon_gift");
    // Made after the ground and the reward but before the texts, so it can dim the picture and
    // still leave the name and the count readable.
    day._overlay = Look::Icon(place.New("Veil"), "picture", Look::kCard);
    day._label_text = OneLine(Look::Text(place.New("Name").AlongTop(44, {6, 10}), "", 30, Spot::kCenter));
    day._fill_bar_text = OneLine(Look::Text(place.New("Count").AlongBottom(40, {4, 28}), "", 28, Spot::kCenter));
    // The bar fills 14 to 28 from the bottom, and the count stands on it from 28 to 68.
    day._progress_fill_bar = Pieces::Progress(place.New("Bar").AlongBottom(14, {16, 14}));
    // Shares its strip with the bar and the count: 14 to 62 from the bottom, in the middle.
    day._progress_icon = Look::Icon(place.New("State").At(Spot::kBottom, {48, 48}, {0, 14}), "icon_locked");
    day._timer_icon = Pieces::Clock(place.New("Clock").At(Spot::kTopRight, {40, 40}, {6, 104}));
    return day;
}

// Builds the box for a prize: a title, a row of rewards and a foot with the progress and the claim
// button. It holds texts for both the weekly and the daily rewards, so one box serves for either.
DailyQuestRewardSection& AddRewardBox(Rectangle& place) {
    auto& box = Look::Row(place).FitHeight().AsColumn(14, {28, 22, 28, 30}).Add<DailyQuestRewardSection>();
    box._td_collect = td_quest_collect;
    box._td_collected = td_daily_collected;
    box._td_weekly_reward = td_weekly_reward;
    box._td_daily_rewards = td_daily_rewards;
    box._header_text = OneLine(Look::Text(place.New("Title").SetHeight(56), "", Look::kName));

    Rectangle& cells = place.New("Rewards").SetHeight(56).AsRow(8);
    for (int i = 0; i < kMostRewards; ++i) {
        Rectangle& cell = cells.New("Reward");
        auto& reward = cell.Add<ImageTextPairing>();
        reward._text = Look::Badge(cell, "", Look::kCream, "icon_gold");
        // The badge makes the icon, so it has to exist before its image can be found by name.
        reward._image = Look::Part<Image>(cell, "Icon");
        box._rewards.emplace_back(reward);
    }

    Rectangle& foot = place.New("Foot").SetHeight(104).AsRow(20);
    box._progress_towards_reward = Pieces::Progress(foot.New("Bar").SetHeight(28));
    box._progress_towards_reward_text = Look::Text(foot.New("Count").Fit(), "", Look::kSmall);
    box._check_mark = Look::Icon(foot.New("Tick").SetSize({56, 56}), "tick", Look::kGreen);
    box._button = Look::Button(foot.New("Claim").SetWidth(300), "…");
    box._button_text = Look::LabelOf(*box._button);
    return box;
}

// Returns the label inside the card, so that a caller whose text changes can keep it. The note
// about the server is fixed, so its label is dropped.
Label& AddNote(Rectangle& place, const Look::Words& text) {
    return Look::Text(Look::Row(place).FitHeight().AsColumn(0, 40).New("Text").FitHeight(), text, Look::kBody,
                      Spot::kCenter);
}

// Fills the tab from top to bottom: two notes, the days, the prize and the slots. The panel gets
// the object of each section, so that it can show a note in place of the rest.
void AddDailyTab(Hud::Tabs& tabs) {
    auto [controller, list] = tabs.AddList(td_quests_daily, "icon_gift");
    auto& panel = Put<DailyQuestPanel>(controller.object());
    panel._canvas_group_controller = controller;
    panel._server_date_time = server_time;
    panel._td_week_resets_in = td_week_resets_in;
    panel._td_new_day_in = td_new_day_in;
    When(show_daily_quest_panel, controller, &CanvasGroupController::Toggle);
    // The first event toggles this tab alone. Moving a building closes the whole dialog, which
    // would otherwise cover the garden.
    When(move_building, tabs.controller, &CanvasGroupController::SetActiveFromInspector, false);

    Rectangle &offline = list.rows.New("No server"), &locked = list.rows.New("No board");
    AddNote(offline, td_daily_needs_server);
    panel._refresh_panel = offline.object();
    panel._unlock_text = AddNote(locked, "");
    panel._unlock_panel = locked.object();
    locked.object().SetActive(false);

    Rectangle& days = list.rows.New("Days").SetHeight(220).AsRow(8, {0, 6});
    panel._daily_quest_day_sections_panel = days.Add<DailyQuestDaySectionsPanel>();
    // One tile for each day in the settings, in their order, so another day there needs no change
    // here.
    for (const DailyQuestDaySettings& day : daily_quest_settings->daily_quest_day_settings)
        panel._daily_quest_day_sections_panel->_days.emplace_back(AddDay(days.New(day.key)));

    Rectangle& middle = list.rows.New("Middle").FitHeight().AsColumn(16);
    panel._middle_section = middle.object();
    panel._weekly_reset_text = Look::DimText(middle.New("Week").SetHeight(44), "", Look::kSmall, Spot::kCenter);
    panel._daily_quest_reward_section = AddRewardBox(middle.New("Prize"));
    panel._no_quests_text = Look::Text(middle.New("No quests").SetHeight(120), "", Look::kName, Spot::kCenter);

    Rectangle& slots = list.rows.New("Slots").FitHeight().AsColumn(22);
    panel._daily_quest_slots = Put<DailyQuestSlots>(slots.object());
    // The number of slots is read once, while the tab is built. Unlike those in the story, these
    // rows come from no pool and stay for good.
    for (int i = 0; i < daily_quest_slots->value.Count(); ++i)
        panel._daily_quest_slots->_quest_slot_entries.emplace_back(
            kSlotRow.Copy(&slots.object()).Get<QuestSlotEntry>());

    // Beside the button that closes it.
    list.title.rectangle().AlongTop(174, {40, 0, 600, 0});
    // From the right, this button covers 158 to 262 and the next one 278 to 578, so the title ends
    // at 600. All three have their middle at 87 from the top: 174 / 2, 35 + 52 and 31 + 56.
    Rectangle& about = list.card.New("About").At(Spot::kTopRight, {104, 104}, {158, 35});
    panel._building_info_button = Put<BuildingGameEventDataButton>(about.object());
    panel._building_info_button->_button = Look::Button(about, "?", Look::kSecond);
    panel._move_button =
        Captions::IconButton(list.card.New("Move").At(Spot::kTopRight, {300, 112}, {278, 31}), td_move_board, "board");
}

DailyQuestNotificationDot& AddDailyDot(Rectangle& button) {
    // The dot stands free, or the layout of the button would count it as one more part and push
    // the others aside.
    Rectangle& place = button.New("Daily dot").StandFree().At(Spot::kTopRight, {44, 44}, {24, 8});
    Look::Count(place, "!");
    auto& dot = Put<DailyQuestNotificationDot>(place.object());
    dot._canvas_group_controller = Pieces::Panel(place);
    // The dot lies over a corner of the button, and a tap there must still reach the button.
    dot._canvas_group_controller->_can_block_raycasts = false;
    return dot;
}

}  // namespace

// The steps build on each other: the slots need the tabs of the story, and the second dot takes
// the last tab in the group, which is Daily only once AddDailyTab has run.
void AddDailyQuests(Garden& garden) {
    AddCalendar(garden);
    Hud::Tabs& tabs = garden.hud.TabsOf(Hud::kQuests, td_quests, "icon_quests");
    AddSlotsToStory(tabs);
    AddDailyTab(tabs);
    // This dot sits on the button in the HUD that opens the dialog and, unlike the one on the tab,
    // is told that it leads to the story.
    AddDailyDot(*tabs.field)._leads_to_story = true;
    AddDailyDot(tabs.tabs.group._tabs.back()->_button->rectangle());

    // Until then the story is all there is, and needs no tab.
    auto& with_the_board = Put<ShowOnCondition>(tabs.tabs.row.object());
    // The group covers the whole row of tabs, so it comes and goes as one, under the same
    // condition that AddSlotsToStory asks for its slots.
    with_the_board._canvas_group_controller = Pieces::Panel(tabs.tabs.row);
    with_the_board._condition_to_show_on = daily_quest_settings->unlock_condition;
}
