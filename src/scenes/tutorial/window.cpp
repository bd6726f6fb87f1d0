// The card that tells the player what to do.
#include "engine/canvas/scroll_view.h"
#include "engine/render/sprite.h"
#include "framework/routines.h"
#include "input/external_data.h"
#include "input/interaction_mode.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/input.h"
#include "scenes/shared/minigames.h"
#include "scenes/tutorial/tutorial.h"
#include "scenes/wiring.h"
#include "texts/common.h"
#include "tutorial/tutorial_manager.h"
#include "tutorial/tutorial_window.h"
#include "ui/panels/drawers.h"

namespace {

const Template kTerm("Term", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().SetHeight(56);
    auto& row = object.Add<TutorialTermPanel>();
    row._image = Look::Icon(place.New("Icon").AlongLeft(56), "icon_help");
    row._text = Look::Text(place.New("Word").Fill({72, 0, 0, 0}), "", Look::kSmall);
});

const Template kDebugLine("Line of live steps", [](SceneObject& object) {
    Look::Text(object.Add<Rectangle>().SetHeight(44), "", Look::kSmall);
});

// The modes in which the card stays. In the others something else says what to do, and the card would lie over it or
// over free squares.
bool HasRoomForTips() {
    return current_interaction_mode->value == mode_default || current_interaction_mode->value == mode_tilling;
}

// A sheet would cover the card, and it the game of digging. Then it stands above the garden, in the quest card's place.
class ClearOfSheets : public Component {
public:
    Ref<Rectangle> _card;                  // in this object
    Ref<CanvasGroupController> _no_sheet;  // active while none is open
    Ref<TutorialManager> _tutorial;
    Ref<CanvasGroup> _quest_card;  // a long one would peep out below

private:
    void LateUpdate() override {
        const bool is_in_place = _no_sheet->is_active() && current_interaction_mode->value == mode_default;
        const bool stays = HasRoomForTips() || _tutorial->_background_panel->active();  // it blocks
        const float margin = stays ? 188 : -2 * _card->height();
        Rectangle& room = *object().Get<Rectangle>();
        const float above = room.height() - _card->anchored_position().y - _card->height();
        const Vec2 lift{0, is_in_place ? 0 : above - margin};
        if (lift != room.anchored_position())
            room.SetAnchoredPosition(lift);
        const bool is_free = is_in_place || !_tutorial->current_state_showing;
        if (std::exchange(_quest_card->takes_pointer, is_free) != is_free)
            _quest_card->SetAlpha(is_free);
    }
};

// The card would lie across the open drawer, so each new step closes that.
class DrawerMakesWay : public Component {
public:
    Ref<SlideOutPanel> _drawer;  // on this object
    Ref<TutorialManager> _tutorial;

private:
    void Started() override {
        RoutineHelpers::DoAfterDelay(this, 0.2f, [this] { _has_settled = true; });  // it may begin by closing itself
    }
    void LateUpdate() override {
        if (!_has_settled || std::exchange(_step, _tutorial->current_state_showing) == _tutorial->current_state_showing)
            return;
        if (_step && !_step->passthrough && !_drawer->hidden())
            _drawer->Slide();
    }

    const TutorialStateData* _step = nullptr;
    bool _has_settled = false;
};

// Counts the seconds for which a step has been in sight: one that comes behind a panel waits for the player.
class ReadingTime : public Component {
public:
    Ref<TutorialManager> _tutorial;
    std::function<bool()> _is_anything_open;

private:
    static constexpr int kSeconds = 15;

    void Started() override {
        RoutineHelpers::DoEvery(this, 1, [this] { Count(); });
    }
    void Count() {
        if (std::exchange(_step, _tutorial->current_state_showing) != _tutorial->current_state_showing)
            _seconds = 0;
        if (_step && HasRoomForTips() && !_is_anything_open() &&
            std::ranges::none_of(screen_blockers->value, &SharedBool::Value) && ++_seconds == kSeconds)
            tip_read->Raise(name());
    }

    const TutorialStateData* _step = nullptr;
    int _seconds = 0;
};

TutorialWindow& AddWindow(Rectangle& card) {
    Look::Card(card).AsRow(24, {28, 20});
    auto& window = card.Add<TutorialWindow>();
    window._rect_transform = card;
    window._canvas_group = card.Add<CanvasGroup>();
    Look::Arrow(card, Spot::kBottom);
    window._arrow = Look::Part(card, "Arrow");

    Rectangle& picture = card.New("Picture").SetSize({140, 140});
    window._image_panel = picture.object();
    window._title_image = Look::Picture(picture, "icon_help", Look::kSand);

    Rectangle& words = card.New("Words").AsColumn(4, 0, Spot::kLeft);
    window._title = Look::Text(words.New("Title").FitHeight(), "", Look::kName);
    window._text = Look::Text(words.New("Text").FitHeight(), "");
    Rectangle& terms = words.New("Terms").AsColumn(4).FitHeight();
    window._terms_panel = terms.Add<TutorialTermsPanel>();
    window._terms_panel->_object_pooler = terms.Add<ObjectPoolerUI>();
    window._terms_panel->_object_pooler->Setup(&kTerm, &terms.object());
    return window;
}

void AddDebugPanel(Rectangle& screen, TutorialManager& tutorial) {
    constexpr Vec2 kSmall{104, 104};
    Rectangle& card = Look::Card(screen.New("Live steps").At(Spot::kLeft, kSmall));
    card.SetPivot(Spot::kLeft);
    card.SetAnchoredPosition({28, 0});
    auto& panel = card.Add<TutorialDebugPanel>();
    panel._tutorial_manager = tutorial;
    panel._text_model = &kDebugLine;
    panel._transform = card;
    panel._contracted_size = kSmall;
    panel._expanded_size = {560, 640};

    Rectangle& list = card.New("List").Fill({28, 112, 28, 28});
    list.object().SetActive(false);
    panel._scroll_view = list.object();
    panel._parent = list.Add<ScrollView>().content().AsColumn().FitHeight().object();

    Rectangle& corner = card.New("Fold").At(Spot::kTopLeft, kSmall);
    panel._expand_contract_button = Look::RoundButton(corner, "plus");
    panel._expand_contract_icon = Look::Part<Image>(corner, "Strokes");
    panel._plus_icon = Sprites::Find("plus");
    panel._minus_icon = Sprites::Find("minus");
}

}  // namespace

void AddTutorialWindow(Hud& hud, TutorialManager& tutorial) {
    Rectangle& place = hud.below_panels().New("Tutorial");
    tutorial._canvas_group_controller = Pieces::Panel(place);
    // A light veil: the rest plainly waits, but what the window speaks of stays in sight.
    Rectangle& block = place.New("Block");
    auto& veil = block.Add<Image>();
    veil.SetColor(Look::kPlum);
    veil.SetAlpha(0.25f);
    tutorial._background_panel = block.object();

    Rectangle& room = place.New("Room");
    Rectangle& card = room.New("Window").At(Spot::kBottom, {1024, 200});
    card.SetPivot(Spot::kBottom);
    card.SetAnchoredPosition(Vec2(Assets::Get<TutorialWindowPosition>("below_the_garden")->position));
    auto& clear = room.Add<ClearOfSheets>();
    clear._card = card;
    clear._no_sheet = hud.in_place_of_sheets().object().Get<CanvasGroupController>();
    clear._tutorial = tutorial;
    clear._quest_card = Look::Part(hud.under_counters(), "Quest card").Add<CanvasGroup>();
    SlideOutPanel& drawer = *hud.in_place_of_sheets().object().GetBelow<SlideOutPanel>(true);
    auto& makes_way = drawer.object().Add<DrawerMakesWay>();
    makes_way._drawer = drawer;
    makes_way._tutorial = tutorial;
    auto& reading = tutorial.object().Add<ReadingTime>();
    reading._tutorial = tutorial;
    reading._is_anything_open = hud.IsAnythingOpen();

    tutorial.tutorialWindow = AddWindow(card);
    tutorial._confirm_button = Look::Button(card.New("OK").SetSize({180, 120}), td_ok);
    tutorial._close_button = Look::RoundButton(card.New("Close").SetSize({104, 104}), "close");
    tutorial._use_confirm_button_over_close = true;
    tutorial._alpha_of_persistent_tutorial_messages = 1;  // or the counters would show through

    if (external_data->test_mode)
        AddDebugPanel(hud.below_panels(), tutorial);
}
