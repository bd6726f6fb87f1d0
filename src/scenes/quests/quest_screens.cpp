// What the player sees of quests: the card under the counters, the log, and the rows of actions.
#include "engine/canvas/scroll_view.h"
#include "framework/object_pools.h"
#include "quests/panels/action_rows.h"
#include "quests/panels/log_entries.h"
#include "quests/panels/quest_widgets.h"
#include "scenes/flora_screens/plant_pieces.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/captions.h"
#include "scenes/kit/pieces.h"
#include "scenes/quests/quests.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/quests.h"
#include "scenes/wiring.h"
#include "texts/buildings.h"
#include "texts/flora_screens.h"
#include "texts/quests.h"
#include "ui/messages/tooltips.h"
#include "ui/widgets/fill_bars.h"

using PlantPieces::AddPool;

namespace {

// Each row gets this many pills when it is built, whatever its quest gives; none are added here
// later for a longer list.
constexpr int kMostRewards = 3;
constexpr Color kDoneText = Color::Hex(0x3F7A2A);

const Template kRowText("What to do",
                        [](SceneObject& object) { Look::DimText(object.Add<Rectangle>().FitHeight(), ""); });
const Template kCardText("Next thing to do", [](SceneObject& object) {
    Look::Text(object.Add<Rectangle>().FitHeight(), "", Look::kSmall);
});

// A picture on a ground that takes the colour of the quest's rarity.
template <class Entry>
void AddPicture(Entry& entry, Rectangle& place) {
    // Later children lie over earlier ones: sand, then the ground for the rarity, then the
    // picture. Only the last two are handed to the entry, so the sand keeps its colour.
    Look::Icon(place.New("Ground"), "picture", Look::kSand);
    entry._rarity_background = Look::Icon(place.New("Rarity"), "picture");
    // The margin is a tenth of the place's width on each side, so the caller has to size the place
    // first: 144 gives 14.4 and leaves 115.2 for the picture, 100 gives 10 and leaves 80.
    entry._icon = Look::Icon(place.New("Picture").Fill(place.width() * 0.1f), "icon_quests");
}

// The hold button and the tooltip sit on one object, the place itself. No words are set here; the
// entry that takes the returned reference has to see to them.
ToolTipHoldButton& AddTooltip(Rectangle& place) {
    auto& tooltip = place.Add<ToolTipHoldButton>();
    tooltip._hold_button = place.Add<HoldButton>();
    return tooltip;
}

std::vector<Ref<FloraLabelWithBackground>> AddRewardPills(Rectangle& row) {
    std::vector<Ref<FloraLabelWithBackground>> pills;
    for (int i = 0; i < kMostRewards; ++i) {
        Rectangle& place = row.New("Reward");
        auto& pill = place.Add<FloraLabelWithBackground>();
        pill._td_flora = td_flora_word;
        pill._label = Look::Badge(place, "", Look::kCard, "icon_gold");  // unknown plants are black
        // Badge has to come first, since the icon is looked up by name among the parts of the
        // finished pill.
        pill._icon = Look::Part<Image>(place, "Icon");
        // The frame stands free of the pill's own layout, so it takes no room beside the icon and
        // the text.
        pill._highlight = Look::Icon(place.New("Frame").StandFree(), "round");
        pills.emplace_back(pill);
    }
    return pills;
}

const Template kCard("Quest", [](SceneObject& object) {
    // The picture stands free of the column, so the left padding has to keep the texts off it: 18
    // of margin and 100 of picture reach 118, and the texts begin at 138.
    Rectangle& card = Look::Card(object.Add<Rectangle>()).FitHeight().AsColumn(0, {138, 12, 24, 14});
    auto& entry = Put<IconQuestLogEntry>(object);
    entry._button = card.Add<Button>();
    entry._td_quest = td_quest;
    entry._animate_quest_text = false;  // what to do would fade, and leave a hole
    entry._completed_color = kDoneText;
    entry._default_color = Look::kPlum;
    AddPicture(entry, card.New("Picture").StandFree().At(Spot::kTopLeft, {100, 100}, {18, 18}));

    entry._title = Look::DimText(card.New("Title").SetHeight(42), "", 30);
    entry._title->SetOneLine(true);
    Rectangle& texts = card.New("Texts").FitHeight().AsColumn(0, {0, 0, 0, 2});
    entry._quest_text_section = Pieces::Panel(texts);
    // The lines come from this pool, modelled on kCardText. Texts and card both fit their height,
    // so the card grows with what the lines hold.
    entry._text_pooler = AddPool(texts, kCardText);

    // The count belongs to the bar: of times and large amounts it tells the hundredths.
    Rectangle& foot = card.New("Foot").SetHeight(34).AsRow(12);
    entry._fill_bar = Pieces::Progress(foot.New("Bar").SetHeight(20));
    Rectangle& count = foot.New("Count");  // light in every style, since the entry colours its text
    entry._status = Look::Badge(count, "", Look::kStraw);
    entry._status->SetFontSize(26);
    // Set after Look::Badge, so that this is the last height given to the place; it equals the
    // foot's 34.
    count.SetHeight(34);
});

void AddCard(Hud& hud) {
    Rectangle& place = hud.under_counters().New("Quest card").SetWidth(640).FitHeight().AsColumn();
    // Index 0 puts the card before whatever already stands under the counters, however late
    // AddCard is called.
    place.object().SetSiblingIndex(0);
    hud.PointAt("t_quest", place);
    Rectangle& cards = place.New("Cards").FitHeight().AsColumn();
    auto& log = Put<QuestLog>(cards.object());
    log._canvas_group_controller = Pieces::Panel(cards);
    log._object_pooler_ui = AddPool(cards, kCard);
    // Together these settings cut the log down to one Standard quest that is marked as a
    // favourite; with none to show, it hides instead of standing empty.
    log._hide_when_empty = log._only_show_favorites = true;
    log._included_types = {QuestType::Standard};
    log._max_quests_to_show = 1;
}

// The bar takes the same es_quest_broadcast that AddQuests gives to the QuestManager, so the two
// have to change together. It includes Standard quests only, while the log below it leaves out
// only Daily ones: the two filters are not the same.
void AddCompletedBar(Rectangle& place) {
    auto& bar = Put<QuestsCompletedBar>(place.object());
    bar._included_types = {QuestType::Standard};
    bar._execution_state = es_quest_broadcast;
    place.AsRow(24, {12, 0});
    bar._fill_bar = Pieces::Progress(place.New("Bar").SetHeight(28));
    bar._fill_text = Look::Text(place.New("Text").FitWidth(), "");
}

// Builds the tab from top to bottom, with the bar of finished quests, the pooled log and the
// message for an empty log, and then wires the event that opens the log at one entry.
void AddStory(Hud& hud) {
    Hud::Tabs& tabs = hud.TabsOf(Hud::kQuests, td_quests, "icon_quests");
    Hud::Panel story = tabs.AddList(td_quests_story, "icon_journal");
    AddQuestDot(*tabs.field)._excluded_types = {QuestType::Daily};  // they have a dot of their own
    Rectangle& rows = story.list.rows;
    AddCompletedBar(rows.New("Finished quests").SetHeight(56));

    auto& log = Put<QuestLog>(story.controller.object());
    // The log sits on the object of its own tab, but it gets the controller of the whole set of
    // tabs.
    log._canvas_group_controller = tabs.controller;
    log._object_pooler_ui = AddPool(rows.New("Quest log").FitHeight().AsColumn(22), kQuestRow);
    Rectangle& none = rows.New("No quests").SetHeight(140);
    Look::Empty(none, td_quests_none);
    log._empty_log_message = none.object();
    log._excluded_types = {QuestType::Daily};
    log._sort_by_quest_state = true;
    // This order goes with the sorting switched on above: quests that are ready to finish come
    // before those still in progress.
    log._quest_state_sort_order = {QuestState::CAN_FINISH, QuestState::IN_PROGRESS};
    // The rows lie inside a scroll view, which is looked up among the objects above them, so they
    // have to be in their place by now.
    log._scroll_rect = rows.object().GetAbove<ScrollView>();
    log._open_to_entry_margin = {0, 28};
    TabGroupController& group = tabs.tabs.group;
    auto& listener = log.object().Add<GameEventDataListener>();
    listener.Event = open_quest_log_to_entry;
    // Wired before OpenToEntry, so that the field and the tab are opened before the log turns to
    // the entry. The tab is copied now, while Story is the last one in the group; once the Daily
    // tab is added, back() would give another.
    listener.Response.Wire(&group, [&group, tab = group._tabs.back(), field = tabs.field] {
        field->object().Get<MenuBarButton>()->SetActive(true);
        group.SelectTab(*tab);
    });
    listener.Response.Wire(&log, &QuestLog::OpenToEntry);
}

}  // namespace

const Template kQuestRow("Quest row", [](SceneObject& object) {
    // The left padding clears the free-standing picture: 22 of margin and 144 of picture reach
    // 166, which leaves 22 before the texts begin at 188.
    Rectangle& row = Look::Row(object.Add<Rectangle>()).FitHeight().AsColumn(10, {188, 22, 28, 30});
    auto& entry = Put<FullQuestLogEntry>(object);
    entry._show_research_management_panel = show_research_management;
    entry._td_collect = td_quest_collect;
    entry._td_advance_quest = td_quest_go_on;
    entry._fill_bar_in_progress_color = Look::kAmber;
    entry._fill_bar_completed_color = Look::kGreen;

    Rectangle& picture = row.New("Picture").StandFree().At(Spot::kTopLeft, {144, 144}, {22, 22});
    AddPicture(entry, picture);
    entry._tool_tip_hold_button = AddTooltip(picture);

    Rectangle& head = row.New("Head").SetHeight(56).AsRow(12);
    entry._title = Look::Text(head.New("Title"), "", Look::kName);
    entry._title->SetOneLine(true);
    // Text and bar share the head's height of 56 without overlapping: 44 along the top and 12
    // along the bottom. The entry gets the whole block, so it can show or hide both at once.
    Rectangle& steps = head.New("Steps").SetWidth(80);
    entry._step_progress_section = steps.object();
    entry._step_progress = Look::DimText(steps.New("Text").AlongTop(44), "", 30, Spot::kCenter);
    entry._step_progress_fill_bar = Pieces::Progress(steps.New("Bar").AlongBottom(12));
    Rectangle& daily = head.New("Daily");
    Look::Badge(daily, td_quest_today, Look::kSky);
    entry._daily_quest_label = daily.object();
    Rectangle& star = head.New("Star").SetSize({56, 56});
    entry._favorited_button = star.Add<Button>();
    // Nobody sees this icon, as its alpha is 0, but it takes the pointer: 24 more on each side
    // make the star of 56 by 56 a target of 104 by 104.
    Look::Icon(star.New("Reach").Fill(-24), "round", Color{0, 0, 0, 0}).takes_pointer = true;
    // The dim star is not handed to the entry and stays as it is. The bright one lies over it, so
    // showing or hiding that one is enough.
    Look::Icon(star.New("Off"), "icon_star", Color{0.4f, 0.35f, 0.45f, 0.3f});
    entry._favorited_icon = Look::Icon(star.New("On"), "icon_star");

    entry._text_pooler = AddPool(row.New("Texts").FitHeight().AsColumn(), kRowText);
    entry._fill_bar = Pieces::Progress(row.New("Bar").SetHeight(28));

    Rectangle& foot = row.New("Foot").SetHeight(120);
    // A left edge of -166 reaches back into the row's padding of 188, so the pills begin at 22, in
    // line with the picture above. The 250 on the right keeps them 6 clear of the Collect button,
    // which is 244 wide.
    entry._reward_displays = AddRewardPills(foot.New("Rewards").Fill({-166, 14, 250, 0}).AsRow(12));
    Rectangle& collect = foot.New("Collect").At(Spot::kBottomRight, {244, 104});
    entry._collect_button = Look::Button(collect, td_quest_collect);
    entry._collect_button_text = Look::LabelOf(*entry._collect_button);
    // The condition reads the label itself, so the ">" here and the text that the entry gives its
    // button have to stay the same. The entry is held by reference and has to live as long as the
    // caption.
    Captions::Over(*entry._collect_button, td_greenhouse,
                   [&entry] { return entry._collect_button_text->text() == ">"; });
    entry._button_checkmark =
        Look::Icon(collect.New("Tick").At(Spot::kCenter, {56, 56}), "tick", Look::kGreen).object();
    // Made last and standing free, the cover lies over the whole row and takes no room in the
    // column.
    entry._overlay_panel = Look::Icon(row.New("Cover").StandFree(), "row", Color{0.3f, 0.2f, 0.35f, 0.2f}).object();
});

const Template kQuestActionRow("Quest action", [](SceneObject& object) {
    // With a short text the picture and the button set the height: 14 above, 96, and 18 below make
    // 128. The row grows only when Middle gets higher than 96.
    Rectangle& row = Look::Row(object.Add<Rectangle>()).FitHeight().AsRow(20, {16, 14, 20, 18});
    auto& entry = Put<QuestActionEntry>(object);
    Rectangle& picture = row.New("Picture").SetSize({96, 96});
    entry._icon = Look::Picture(picture, "icon_quests");
    entry._tool_tip_hold_button = AddTooltip(picture);
    Rectangle& middle = row.New("Middle").FitHeight().AsColumn(10);
    entry._status = Look::Text(middle.New("Status").FitHeight(), "", Look::kSmall);
    entry._fill_bar = Pieces::Progress(middle.New("Bar").SetHeight(24));
    entry._button = Look::Button(row.New("Give").SetSize({210, 96}), td_deposit);
});

QuestActionEntries& AddQuestActionRows(Rectangle& place) {
    auto& rows = place.Add<QuestActionEntries>();
    rows._icon_pooler = AddPool(place.FitHeight().AsColumn(12), kQuestActionRow);
    return rows;
}

// Steps, deeds and deposits stand in the order in which they are made. Deeds and deposits are two
// separate lists, each with a pool of its own, though their rows share one template.
ResearchQuestActionInfo& AddResearchQuestBlock(Rectangle& place) {
    auto& block = place.FitHeight().AsColumn(12).Add<ResearchQuestActionInfo>();
    block._td_step = td_quest_step;
    block._fill_bar_in_progress_color = Look::kAmber;
    block._fill_bar_completed_color = Look::kGreen;
    Rectangle& steps = place.New("Steps").SetHeight(48).AsRow(20);
    block._step_progress_section = steps.object();
    block._step_progress = Look::DimText(steps.New("Text").FitWidth(), "");
    block._step_progress_fill_bar = Pieces::Progress(steps.New("Bar").SetHeight(20));
    block._quest_action_entries = AddQuestActionRows(place.New("Deeds"));
    block._consumption_quest_action_entries = AddQuestActionRows(place.New("Deposits"));
    return block;
}

// The place itself becomes the row, so anything else put into it would be lined up with the pills.
QuestRewardsList& AddQuestRewards(Rectangle& place) {
    auto& list = place.Add<QuestRewardsList>();
    list._reward_displays = AddRewardPills(place.AsRow(12));
    return list;
}

QuestNotificationDot& AddQuestDot(Rectangle& button) {
    Rectangle& place = button.New("Dot").StandFree().At(Spot::kTopRight, {44, 44}, {24, 8});
    Look::Count(place, "!");
    auto& dot = Put<QuestNotificationDot>(place.object());
    dot._canvas_group_controller = Pieces::Panel(place);
    // The dot lies over a corner of the button. If its panel blocked raycasts, a press there would
    // not reach the button.
    dot._canvas_group_controller->_can_block_raycasts = false;
    return dot;
}

void AddQuestScreens(Garden& garden) {
    AddCard(garden.hud);
    AddStory(garden.hud);
}
