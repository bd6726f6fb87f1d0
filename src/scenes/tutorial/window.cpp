// The card that tells the player what to do.
#include "engine/canvas/scroll_view.h"
#include "engine/render/sprite.h"
#include "input/external_data.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/tutorial/tutorial.h"
#include "scenes/wiring.h"
#include "texts/common.h"
#include "tutorial/tutorial_manager.h"
#include "tutorial/tutorial_window.h"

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

TutorialWindow& AddWindow(Rectangle& card) {
    Look::Card(card).AsRow(24, {28, 20});
    auto& window = card.Add<TutorialWindow>();
    window._rect_transform = card;
    window._canvas_group = card.Add<CanvasGroup>();
    Look::Arrow(card, Spot::kBottom);
    window._arrow = card.object().FindBelow("Arrow");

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
    panel._expand_contract_icon = corner.object().FindBelow("Strokes")->Get<Image>();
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

    Rectangle& card = place.New("Window").At(Spot::kTop, {1024, 200});
    card.SetPivot(Spot::kTop);
    tutorial.tutorialWindow = AddWindow(card);
    tutorial._confirm_button = Look::Button(card.New("OK").SetSize({180, 120}), td_ok);
    tutorial._close_button = Look::RoundButton(card.New("Close").SetSize({104, 104}), "close");
    tutorial._use_confirm_button_over_close = true;
    tutorial._alpha_of_persistent_tutorial_messages = 0.94f;

    if (external_data->test_mode)
        AddDebugPanel(hud.below_panels(), tutorial);
}
