/*
 * Builds the player's screen as a stack of layers and hands out places in it: panels, tabs,
 * dialogs, sheets, fields of the menu bar, entries of a drawer and of the right column. The
 * constructor makes the layers, puts up the counters and wires alerts, rewards and the modal
 * window to their events. What opens gets its controller from AddController, with its rise and
 * sounds, and hooks on that controller make other layers give way. AppearAt ties an entry to the
 * step of the tutorial that brings it. Menu bar, drawer and right column are made with their first
 * entry.
 */
#include "scenes/garden/hud.h"

#include "audio/sound.h"
#include "economy/currency_counters.h"
#include "economy/currency_flights.h"
#include "engine/canvas/canvas_tweens.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "engine/core/format.h"
#include "engine/device/links.h"
#include "engine/render/flat_batch.h"
#include "scenes/kit/effects.h"
#include "scenes/kit/menus.h"
#include "scenes/kit/messages.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/economy.h"
#include "scenes/tutorial/tutorial.h"
#include "scenes/wiring.h"
#include "texts/common.h"
#include "texts/economy.h"
#include "tutorial/tutorial_state.h"
#include "tutorial/tutorial_window.h"
#include "ui/messages/alerts.h"
#include "ui/messages/reward_alerts.h"
#include "ui/messages/tooltips.h"
#include "ui/panels/modal_window.h"

namespace {

constexpr float kWidth = 1024;      // also on a wide screen
constexpr float kRoomBeside = 680;  // for the column under the counters
// Measured from the screen's edges, with some air: the top bar ends at 72 + 88 = 160, the menu bar
// at 56 + 200 = 256.
constexpr float kTopBarEnd = 212, kMenuBarEnd = 288;
constexpr float kRise = 80;         // of a panel that opens
constexpr int kOverAllScreens = 4;  // also the question for the player's consent

// By Hud::Field: the step of the tutorial that brings it.
constexpr const char* kStepOfField[] = {"t_loot", "t_build", "t_journal", "t_quest", "t_clear"};

void CloseBy(Button& button, CanvasGroupController& panel) {
    button.on_click.Wire(&panel, &CanvasGroupController::SetActiveFromInspector, false);
}

CanvasGroupController& AddShownPanel(Rectangle& place) {
    place.object().GetOrAdd<CanvasGroup>();
    auto& panel = place.Add<CanvasGroupController>();
    panel._start_active = true;
    return panel;
}

CanvasGroupController& AddController(Rectangle& place, Rectangle& card) {
    auto& controller = Pieces::Panel(place);
    // The card's place is read here, once, so the card must be laid out before this call. Each
    // opening starts 80 below it and heads back there, even if the last one was cut short midway.
    controller.OnBeforeShow.Add(&controller, [&controller, &card, home = card.anchored_position()] {
        Tweens::KillAllOf(card.object());
        card.SetAnchoredPosition(home - Vec2(0, kRise));
        Tweens::AnchoredPosition(card, home, double(controller._fade_duration));
    });
    // is_active() still tells the old state at this point, so a call that changes nothing, such as
    // closing a closed panel, makes no sound.
    controller.OnBeforeSetActive.Add(&controller, [&controller](bool active) {
        if (active != controller.is_active())
            (active ? sound_open : sound_close)->Play();
    });
    return controller;
}

CanvasGroupController& AddControllerWithScrim(Rectangle& place, Rectangle& card) {
    CanvasGroupController& controller = AddController(place, card);
    CloseBy(Look::Scrim(place.New("Scrim")).Add<Button>(), controller);
    // The scrim was added after the card and would otherwise lie over it and close the panel at a
    // tap on the card.
    card.object().MoveToEnd();
    return controller;
}

Look::Panel AddListTo(Rectangle& card, const Look::Words& title, CanvasGroupController& panel) {
    Look::Panel list = Look::ListPanel(card, title);
    CloseBy(list.close, panel);
    panel.OnBeforeShow.Add(card.object().GetBelow<ScrollView>(true), &ScrollView::SetVerticalPosition, 1.0f);
    return list;
}

// As one would type it.
std::string AddressIn(const std::string& link) {
    // In "mailto:me?x" the '?' stands at 9, so 9 - 7 = 2 letters are kept: "me". Without a '?'
    // find gives npos; less 7 that is still far more than the rest, and substr stops at the end.
    // Other links are returned whole.
    constexpr std::string_view kLetter = "mailto:";
    return link.starts_with(kLetter) ? link.substr(kLetter.size(), link.find('?') - kLetter.size()) : link;
}

// Looks just at the layer's direct children, where panels, sheets and dialogs have their
// controllers. A child without one is passed over, and an empty layer counts as closed.
bool HasOpenPanel(const Rectangle* layer) {
    return std::ranges::any_of(layer->object().children(), [](const SceneObject* place) {
        auto* panel = place->Get<CanvasGroupController>();
        return panel && panel->is_active();
    });
}

// Draws all once while the world loads. Letters and pictures that have never been drawn take their time, which a player
// would notice when he opens a panel.
class Rehearsal : public Component {
public:
    void Run() {
        // Comes first, so that texts and pictures are laid out when they are drawn. The batch is
        // thrown away; what counts is what drawing them has prepared.
        Layout::UpdateAll();
        FlatBatch nowhere;
        for (Graphic* graphic : object().GetAllBelow<Graphic>())
            graphic->Draw(nowhere);
    }
};

template <class Counter = CurrencyGroupUIManager>
Counter& AddCounter(Rectangle& place, Currency* currency, TranslationData* name, TranslationData* about) {
    auto& counter = place.Add<Counter>();
    counter._currency = currency;
    counter._text = Look::Pill(place, "icon_lumen", "");
    counter._icon = Look::Part<Image>(place, "Picture");
    auto& held = place.Add<HoldButton>();
    // The texts are read at the press and not when the counter is built. The tooltip's place is
    // worked out then too: 44 below the pill's lower edge, in the coordinates of the screen the
    // counter is on.
    held.onPointerDown.Wire(&held, [&place, name, about] {
        const SceneObject& screen = place.object().GetAbove<ScreenCanvas>()->object();
        const Vec3 below = screen.ToOwn(place.InWorld(Spot::kBottom));
        ToolTipSystem::Show(below.x, below.y - 44, 0, about->text, name->text);
    });
    held.onPointerUp.Wire(&held, [] { ToolTipSystem::Release(); });
    return counter;
}

// Hangs in its parent as the other one does in its own.
Rectangle& AddLike(const Rectangle& other, Rectangle& parent, std::string name) {
    Rectangle& place = parent.New(std::move(name));
    place.SetAnchors(other.anchor_min(), other.anchor_max());
    place.SetOffsets(other.offset_min(), other.offset_max());
    return place;
}

}  // namespace

// The layers are made from back to front, so their order decides what covers what. In the class,
// controls_ and behind_panels_ must be declared before them, because AddControls and
// AddBehindPanels already add to these lists while the layers are being initialised.
Hud::Hud(SceneObject& world)
    : screen_(Pieces::Screen("Screen", world)),
      under_counters_(
          AddBehindPanels("Under the counters").New("Column").AsColumn(24, {28, kTopBarEnd - 16}, Spot::kTopLeft)),
      around_garden_(AddBehindPanels("Around the garden").New("Room").Fill({28, kTopBarEnd - 16, 28, kMenuBarEnd})),
      in_place_of_sheets_(around_garden_.New("In place of sheets")),
      over_garden_(screen_.New("Over the garden")),
      below_panels_(screen_.New("Below the panels")),
      panels_(screen_.New("Panels")),
      bottom_(AddControls("Bottom")),
      sheets_(screen_.New("Sheets")),
      top_(screen_.New("Top bar").AlongTop(88, {28, 72, 28, 0})),
      dialogs_(screen_.New("Dialogs")) {
    When(world_started, screen_.Add<Rehearsal>(), &Rehearsal::Run);  // after all that registers later
    AddShownPanel(in_place_of_sheets_);
    AddCounters();
    AppearAt("t_quest", under_counters_);

    Messages::AddAlerts(screen_);
    When(show_alert, Messages::AddAlertPanel(Pieces::Screen("Alerts", world, kOverAllScreens)), &AlertPanel::ShowAlert);
    Links::Failed().Add(&screen_, [](const std::string& link) {
        show_alert->Raise("Links", Format(td_link_failed->text, AddressIn(link)));
    });
    When(show_notification, Messages::AddRewards(screen_), &RewardAlertPanel::ShowPanel);
    When(show_modal_window, Messages::AddModalWindow(screen_), &ModalWindowPanel::ShowModalWindow);
    Messages::AddTooltip(screen_);
}

Rectangle& Hud::AddControls(std::string name) {
    Rectangle& place = screen_.New(std::move(name));
    controls_.push_back(&AddShownPanel(place));
    return place;
}

// Two places, one in the other: the outer has the controller from AddControls, the inner a plain
// group that AddPanelCard fades. So the two ways of hiding don't overwrite each other's alpha.
Rectangle& Hud::AddBehindPanels(std::string name) {
    Rectangle& place = AddControls(std::move(name)).New("While no panel is open");
    behind_panels_.push_back(&place.Add<CanvasGroup>());
    return place;
}

void Hud::AddCounters() {
    Rectangle& place = top_.New("Lumen").At(Spot::kLeft, {389, 88});
    auto& light = AddCounter<CurrencyGroupUIManagerWithFill>(place, lumen, td_lumen, td_lumen_about);
    Rectangle& amount = place.New("Amount").Fill({112, 0, 28, 18});
    light._text = Look::Text(amount.New("Text").AlongLeft(136), "", Look::kName);
    light._max_text = Look::DimText(amount.New("Most").AlongRight(108), "", Look::kSmall, Spot::kRight);
    light._text->SetOneLine(true);
    light._max_text->SetOneLine(true);
    light._max_text->SetRightToLeft(td_settings->is_right_to_left);
    light._sliced_filled_image = Look::Bar(place.New("Bar").AlongBottom(16, {112, 0, 28, 14}));
    light._start_color = Color::Hex(0xFFD890);
    light._end_color = Color::Hex(0xFFAE19);
    light._currency_almost_full = currency_almost_full;
    // The counters stand 16 apart: 389 + 16 = 405 for gold, 405 + 254 + 16 = 675 for gems.
    AddCounter(top_.New("Gold").At(Spot::kLeft, {254, 88}, {405, 0}), gold, td_gold, td_gold_about);
    AddCounter(top_.New("Gems").At(Spot::kLeft, {230, 88}, {675, 0}), boost_gems, td_gems, td_gems_about);
    AppearAt("t_more", place);
    AppearAt("t_quest", Look::Part<Rectangle>(top_, "Gold"));
    AppearAt("t_gems", gem_counter());
}

Rectangle& Hud::gem_counter() const {
    return Look::Part<Rectangle>(top_, "Gems");
}

// Hides the entry from the step t_sign until the given one. The entry needs its size and its
// TabButton, and its parent must be a row or column, before this call: these are read here, once.
void Hud::AppearAt(std::string_view step, Rectangle& entry) {
    CanvasGroupController& panel = AddShownPanel(entry);
    auto& appearing = Put<ShowOnTutorialState>(entry.object());
    appearing._state_to_hide_on = Assets::Get<TutorialStateData>("t_sign");
    appearing._state_to_show_on = Assets::Get<TutorialStateData>(step);
    appearing._canvas_group_controller = panel;

    // Only a tab may sleep: the others have dots, which must hear their news meanwhile.
    const SceneObject& around = entry.parent()->object();
    // In a row or column the entry shrinks to nothing, so that its neighbours close the gap: 0 *
    // 200 = 0 while hidden, 1 * 200 = 200 once it is there. Elsewhere its size stays.
    if (entry.object().Get<TabButton>())
        panel.OnBeforeSetActive.Add(&panel, [&entry](bool shown) { entry.object().SetActive(shown); });
    else if (around.Get<Row>())
        panel.OnBeforeSetActive.Add(&panel, [&entry, width = entry.width()](bool on) { entry.SetWidth(on * width); });
    else if (around.Get<Column>())
        panel.OnBeforeSetActive.Add(&panel, [&entry, high = entry.height()](bool on) { entry.SetHeight(on * high); });
}

void Hud::PointAt(std::string_view step, Rectangle& entry) {
    AddArrowTarget(entry.object(), step);
}

// The arrow aims at a mark on the entry and not at the entry itself, so the mark's alpha can go to
// 0 while the panel is open and the entry stays visible.
void Hud::PointUntilOpen(std::string_view step, Rectangle& entry, CanvasGroupController& opened) {
    Rectangle& mark = entry.New("Pointed at").StandFree();
    auto& group = mark.Add<CanvasGroup>();
    opened.OnAfterSetActive.Add(&group, [&group](bool is_open) { group.SetAlpha(!is_open); });
    PointAt(step, mark);
}

Rectangle& Hud::lumen_counter() const {
    return Look::Part<Rectangle>(top_, "Lumen");
}

std::function<bool()> Hud::IsAnythingOpen() const {
    // Captures the layers themselves and not this Hud, which may be gone by the time the function
    // is called. The answer is worked out afresh at each call.
    return [layers = std::array{&panels_, &sheets_, &dialogs_}] { return std::ranges::any_of(layers, HasOpenPanel); };
}

void Hud::AddCurrencyFlights(Camera& camera) {
    When(show_currency_animation_ui, GameEffects::AddCurrencyFlights(screen_, lumen_counter(), camera),
         &CurrencyAnimationUIManager::Spawn);
}

std::pair<CanvasGroupController&, Rectangle&> Hud::AddPanelCard(std::string name) {
    Rectangle& place = panels_.New(std::move(name));
    Rectangle& card = place.New("Card").Fill({0, kTopBarEnd, 0, kMenuBarEnd}).SetWidth(kWidth);
    CanvasGroupController& controller = AddControllerWithScrim(place, card);
    Put<ExclusiveCanvasGroup>(place.object());
    // Unless there is room beside the card, pieces of their texts would show there and between its tabs.
    for (CanvasGroup* behind : behind_panels_)
        controller.OnAfterSetActive.Add(behind, [&controller, behind, panels = &panels_](bool) {
            // Asks the whole layer and not just the panel that has changed, so that closing one
            // while another is open doesn't bring the group back. The limit is 1024 + 2 * 680 =
            // 2384: on a narrower layer the group fades out, from there on it stays.
            const bool makes_way = HasOpenPanel(panels) && panels->width() < kWidth + 2 * kRoomBeside;
            Tweens::KillAllOf(behind->object());
            Tweens::Alpha(*behind, !makes_way, double(controller._fade_duration));
        });
    return {controller, card};
}

Hud::Panel Hud::AddPanel(const Look::Words& title) {
    const auto [controller, card] = AddPanelCard(title.Name());
    return {controller, AddListTo(card, title, controller)};
}

Hud::Tabs Hud::AddTabs(const Look::Words& name) {
    const auto [controller, card] = AddPanelCard(name.Name());
    return {controller, Menus::AddTabs(card, controller)};
}

// The first call for a field settles its name and icon; later ones get the same tabs, and theirs
// are ignored.
Hud::Tabs& Hud::TabsOf(Field field, const Look::Words& name, std::string_view icon) {
    if (auto found = tabs_.find(field); found != tabs_.end())
        return found->second;
    Tabs& tabs = tabs_.emplace(field, AddTabs(name)).first->second;
    tabs.field = &AddField(field, name, icon, tabs.controller)._button->rectangle();
    return tabs;
}

Hud::Panel Hud::Tabs::AddList(const Look::Words& title, std::string_view icon) {
    Rectangle& room = tabs.Add(title, icon);
    // The list's close button and its scroll reset are tied to the panel with all its tabs, so the
    // button closes the whole. What is returned below is the controller of this one tab.
    Look::Panel list = AddListTo(room, title, controller);
    list.card.object().Get<Image>()->SetEnabled(false);  // it lies on the card of the tabs
    return {*room.object().Get<CanvasGroupController>(), list};
}

Hud::Dialog Hud::AddDialog(const Look::Words& title, float height, Vec2 spot) {
    Rectangle& place = dialogs_.New(title.Name());
    const Vec2 distance{0, spot == Spot::kBottom ? kMenuBarEnd : 0};
    Rectangle& card = Look::Modal(place.New("Card").At(spot, {900, height}, distance));
    CanvasGroupController& controller = AddControllerWithScrim(place, card);
    Label& label = Look::Text(card.New("Title").AlongTop(140, {48, 16, 164, 0}), title, Look::kTitle);
    label.SetOneLine(true);
    Button& close = Look::RoundButton(card.New("Close").At(Spot::kTopRight, {104, 104}, {32, 32}), "close");
    CloseBy(close, controller);
    place.object().Get<CanvasGroup>()->asks = true;
    return {controller, card, label, close};
}

Rectangle& Hud::AddGemsTo(CanvasGroupController& dialog) {
    // The dialog lies over the top bar, so it gets a gem counter of its own. Copying first the bar
    // and then the place in it puts the new counter right over the one beneath.
    Rectangle& bar = AddLike(top_, *Rectangle::Of(dialog.object()), "Owned");
    Rectangle& place = AddLike(gem_counter(), bar, "Owned gems");
    AddCounter(place, boost_gems, td_gems, td_gems_about);
    return place;
}

Hud::Sheet Hud::AddSheet(std::string name, float height) {
    Rectangle& place = sheets_.New(std::move(name));
    Rectangle& card = Look::Card(place.New("Card").At(Spot::kBottom, {kWidth, height}, {0, 48}));
    CanvasGroupController& controller = AddController(place, card);
    Put<ExclusiveCanvasGroup>(place.object());
    place.object().Get<CanvasGroup>()->asks = true;  // many sell something
    // The hook below asks the whole layer, because one sheet may close while another is open. The
    // More drawer is among what makes way.
    auto* others = in_place_of_sheets_.object().Get<CanvasGroupController>();
    controller.OnAfterSetActive.Add(others,
                                    [others, sheets = &sheets_](bool) { others->SetActive(!HasOpenPanel(sheets)); });
    // Not wired to the controller here, unlike in panels and dialogs: that is left to the caller.
    return {controller, card, Look::RoundButton(card.New("Close").At(Spot::kTopRight, {104, 104}, {28, 28}), "close")};
}

MenuBarButton& Hud::AddField(Field field, const Look::Words& name, std::string_view icon,
                             CanvasGroupController& panel) {
    if (!menu_) {
        menu_ = &bottom_.New("Menu").At(Spot::kBottom, {0, 200}, {0, 56});
        Look::Card(*menu_).AsRow(0, {12, 10, 12, 20}).FitWidth();
        AppearAt(kStepOfField[kQuests], *menu_);  // the first to come
    }
    // Fields stand in the order of the enum, whatever the order of the calls. With 0, 3 and 4
    // there, a new 2 has two later ones: it is added at index 3 and moves back to 3 - 2 = 1.
    const int later = int(std::ranges::count_if(fields_, [=](Field other) { return other > field; }));
    fields_.push_back(field);
    Rectangle& place = menu_->New(name.Name()).SetWidth(200);
    place.object().SetSiblingIndex(place.object().SiblingIndex() - later);
    AppearAt(kStepOfField[field], place);
    MenuBarButton& button = Menus::AddField(place, name, icon, panel);
    if (field != kBag && field != kQuests)  // their steps point at other things
        PointUntilOpen(kStepOfField[field], place, panel);
    return button;
}

Button& Hud::AddToMore(const Look::Words& name, std::string_view icon, std::string_view step) {
    auto handle = [this]() -> Rectangle& { return Look::Part<Rectangle>(*more_, "Handle"); };
    if (!more_) {
        more_ = &in_place_of_sheets_.New("More").At(Spot::kBottomLeft, {224, 0}, {0, 8});
        Menus::AddDrawer(*more_, SlideOutPanel::Left)._content_padding = 44;
        handle().At(Spot::kBottomRight, {104, 104}, {-164, 44});
        more_->AsColumn(0, {14, 10, 14, 20}).FitHeight();
        AppearAt("t_lost", *more_);
    }
    Rectangle& place = more_->New(name.Name()).SetHeight(166);
    if (!step.empty()) {
        AppearAt(step, place);
        // At the handle, because the entry itself is out of sight while the drawer is shut.
        PointAt(step, handle());
    }
    return Look::MenuButton(place, name, icon);
}

Rectangle& Hud::AddGroupToRightColumn(std::string name) {
    if (!right_column_)
        right_column_ = &around_garden_.New("Right column").AlongRight(110).AsColumn();  // rings hang out
    return right_column_->New(std::move(name)).AsColumn().FitHeight();
}

Rectangle& Hud::MakeEntry(Rectangle& entry) {
    // At 132 in a column of 110 the place juts out by 11 on both sides, and 172 - 132 = 40 stay
    // free below it.
    return entry.SetHeight(172).New("Place").At(Spot::kTop, {132, 132});
}

Rectangle& Hud::AddToRightColumn(std::string name, std::string_view step) {
    // The step goes to this entry, which is in a column and can fold up; the caller gets the place
    // inside it.
    Rectangle& entry = AddGroupToRightColumn(std::move(name)).New("Entry");
    Rectangle& place = MakeEntry(entry);
    if (!step.empty())
        AppearAt(step, entry);
    return place;
}

void Hud::SetSettings(CanvasGroupController& panel) {
    Rectangle& place = top_.New("Settings").At(Spot::kRight, {104, 104});
    // Toggle, so that a second tap closes the panel again.
    Look::DiscButton(place, "icon_settings").on_click.Wire(&panel, &CanvasGroupController::Toggle);
}
