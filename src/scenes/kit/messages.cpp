/*
 * Builds what comes up over the other screens and fills in the controllers that run it. Alerts,
 * the question window and the tooltip are built once, with empty texts that their controllers get
 * references to. Reward news works through templates: AddRewards ties each notification style to a
 * pool, and the pool makes views under the news rectangle, next to the scrim that darkens the
 * screen. Signs that only inform let touches through, while the question window is marked as one
 * that asks. Backgrounds and scrims are made before what lies on them.
 */
#include "scenes/kit/messages.h"

#include "engine/render/sprite.h"
#include "engine/scene/template.h"
#include "scenes/kit/pieces.h"
#include "ui/messages/alerts.h"
#include "ui/messages/reward_alerts.h"
#include "ui/messages/tooltips.h"
#include "ui/panels/modal_window.h"

namespace {

// Fills the icon fields that all news views share. The glow is made first, so the picture and the
// model lie over it. The rectangle passed in also becomes the icon section, which a caller with an
// extra margin has to set again afterwards.
void AddIcon(RewardAlertNotification& view, Rectangle& icon, float glow) {
    view._icon_section = icon.object();
    view._icon_background = icon.New("Glow").At(Spot::kCenter, Vec2(glow)).Add<Image>();
    view._icon_background->SetSprite(Sprites::Find("rays"));
    view._icon = icon.New("Picture").Add<Image>();
    // An empty point in the middle of the icon, where a model can be hung.
    view._icon_panel = icon.New("Model").At(Spot::kCenter, Vec2(0)).object();
}

// For a moment in the place of the counters: no panel, sheet or tip reaches up there, and play goes on below it.
const Template kFullNews("Full news", [](SceneObject& object) {
    auto& view = object.Add<RewardAlertNotificationFull>();
    view._dismiss_after_x_seconds = 1.25f;  // with the time that it takes to come
    Rectangle& place = object.Add<Canvas>().rectangle().AlongTop(152, {0, 24, 0, 0});
    view._canvas_group_controller = Pieces::Panel(place);
    Rectangle& card = Look::Card(place.New("Card").At(Spot::kLeft, {916, 152}, {-14, 0})).AsRow(0, {10, 0, 28, 0});
    view._confirm_button = card.Add<Button>();
    view._horizontal_layout_group = card.object().Get<Layout>();
    Rectangle& icon = card.New("Icon").SetSize({140, 104});
    // The margin makes the picture square: 140 less 18 on both sides is 104, the same as the
    // height.
    AddIcon(view, icon.New("Inside the margin").Fill({18, 0}), 170);
    // Replaces what AddIcon stored. The section has to be the outer rectangle, which the row lays
    // out, and not the one inside the margin.
    view._icon_section = icon.object();

    Rectangle& words = card.New("Words").AsColumn(0, {14, 0, 0, 0}, Spot::kLeft);
    view._title_text = Look::Text(words.New("Title").SetHeight(60), "", Look::kName);
    // Title and description have fixed heights, 60 and 48, so a text that wrapped would run out of
    // its own row.
    view._title_text->SetOneLine(true);
    view._header_section = view._title_text->object();
    view._description_text = Look::DimText(words.New("Description").SetHeight(48), "");
    view._description_text->SetOneLine(true);
    view._text_section = view._description_text->object();
});

// The garden is bright again as soon as the player has tapped it away.
class LargeNews : public RewardAlertNotificationFull {
    void AnimateStyleOut() override {
        // The base starts the view on its way out, and the scrim goes at the same time instead of
        // after it.
        RewardAlertNotificationFull::AnimateStyleOut();
        // Works because the pools put their views under the object that holds the
        // RewardAlertPanel. A view placed anywhere else would find no panel above it.
        object().GetAbove<RewardAlertPanel>()->_canvas_group_controller->SetActive(false);
    }
};

// Large and short, in the middle of a darkened garden.
const Template kLargeNews("Large news", [](SceneObject& object) {
    auto& view = object.Add<LargeNews>();
    view._style = NotificationStyle::Large;
    view._dismiss_after_x_seconds = 3;
    Rectangle& place = object.Add<Canvas>().rectangle().Fill();
    view._canvas_group_controller = Pieces::Panel(place);
    // The button is as large as the screen, so a tap anywhere counts, not only one on the drawn
    // button.
    view._confirm_button = place.Add<Button>();
    // With all parts shown the column is 110 + 400 + 190 + 120 high plus three gaps of 32, which
    // is 916.
    Rectangle& column = place.New("Column").AsColumn(32, 0, Spot::kCenter);
    view._horizontal_layout_group = column.object().Get<Layout>();

    Rectangle& header = column.New("Header").SetHeight(110).AsColumn();
    view._header_section = header.object();
    view._header_section_vertical_layout_group = header.object().Get<Layout>();
    view._title_text = Look::Text(header.New("Title").SetSize({1000, 100}), "", 76, Spot::kCenter);
    view._title_text->SetColor(Color());
    view._title_text->SetEdge(Look::kPlum);
    view._title_text->SetOneLine(true);
    // The glow is larger than its box: 720 against 400, so it reaches 160 over each side without
    // taking room in the column.
    AddIcon(view, column.New("Icon").SetSize({400, 400}), 720);
    Rectangle& card = Look::Card(column.New("Text").SetSize({880, 190}));
    view._text_section = card.object();
    view._description_text = Look::Text(card.New("Description").Fill(32), "", Look::kName, Spot::kCenter);
    Rectangle& button = column.New("Button").SetSize({400, 120});
    view._button_visual_section = button.object();
    view._button_visual_text = Look::LabelOf(Look::Button(button, ""));
    button.object().Get<Button>()->takes_pointer = false;  // all of the view is the button
});

const Template kShortNews("Short news", [](SceneObject& object) {
    auto& view = object.Add<RewardAlertNotificationShort>();
    Rectangle& place = object.Add<Canvas>().rectangle().AlongTop(136, {0, 600, 0, 0});  // below the alert panel
    view._style = NotificationStyle::Short;
    view._width = 760;
    view._dismiss_after_x_seconds = 2;
    view._canvas_group_controller = Pieces::Panel(place);
    view._confirm_button = place.Add<Button>();
    Rectangle& card = Look::Card(place.New("Card")).AsRow(0, {100, 0, 32, 0});
    view._horizontal_layout_group = card.object().Get<Layout>();
    Rectangle& icon = card.New("Icon").SetSize({116, 88});
    // Only the left side has a margin here: 116 less 28 is 88, so the picture is square again.
    AddIcon(view, icon.New("Inside the margin").Fill({28, 0, 0, 0}), 130);
    // As in the full news, the section is the outer rectangle, margin included.
    view._icon_section = icon.object();
    Rectangle& texts = card.New("Text");
    view._text_section = texts.object();
    view._description_text = Look::Text(texts.New("Description").Fill({28, 0, 0, 0}), "", Look::kSmall);
});

// Behind a part of the modal window; add it first.
SceneObject& AddBackground(Rectangle& part, const Margins& margins, const Look::Ink& ink = Look::kSand) {
    // Stands free, so the layout of the part does not give it a place of its own. Negative margins
    // let it reach out over the part's sides.
    return Look::Icon(part.New("Background").StandFree().Fill(margins), "row", ink).object();
}

}  // namespace

AlertController& Messages::AddAlerts(Rectangle& screen) {
    // The size is only a start: Fit makes the box follow its text.
    Rectangle& place = screen.New("Alert").At(Spot::kCenter, {900, 140}, {0, 380}).Fit().AsRow(0, {40, 20});
    // Drawn on the place itself, so the dark ground grows with the text.
    Look::Icon(place, "tooltip", Color(Look::kPlum).WithAlpha(0.88f));
    auto& alert = place.Add<AlertController>();
    alert._canvas_group_controller = Pieces::Panel(place);
    // The alert lies over the middle of the screen, and touches must still reach what is under it.
    alert._canvas_group_controller->_can_block_raycasts = false;
    alert._content = Look::Text(place.New("Text").Fit(), "", Look::kName, Spot::kCenter);
    alert._content->SetColor(Color());
    // The limit sits on the text and not on the box, so the box still adds its own margins of 40
    // to the width.
    alert._layout_element = alert._content->rectangle().Add<WidthLimit>();
    alert._layout_element->SetWidth(740);  // the buttons at the right stay free
    alert._character_wrap_limit = 30;
    place.Add<AlertSystem>()._alert = alert;
    return alert;
}

// In the place of the counters, where it hides nothing that an open panel says.
AlertPanel& Messages::AddAlertPanel(Rectangle& screen) {
    Rectangle& place = Look::Card(screen.New("Alert panel").At(Spot::kTop, {900, 156}, {0, 24}));
    // AlertPanel is itself the panel here, so its settings are made on it directly and not on a
    // controller beside it.
    auto& panel = Pieces::Panel<AlertPanel>(place);
    panel._can_block_raycasts = false;
    panel._delay_before_setting_inactive = 3;
    panel._text = Look::Text(place.New("Text").Fill({40, 20}), "", Look::kBody, Spot::kCenter);
    return panel;
}

RewardAlertPanel& Messages::AddRewards(Rectangle& screen) {
    Rectangle& place = screen.New("News");
    auto& panel = place.Add<RewardAlertPanel>();
    // Only the scrim is the panel. The news are its siblings, so hiding the scrim leaves them to
    // their own animations, and being made first it stays behind them.
    Rectangle& scrim = place.New("Scrim");
    panel._canvas_group_controller = Pieces::Panel(scrim);
    panel._canvas_group_controller->_can_block_raycasts = false;
    Look::Scrim(scrim);
    Look::Scrim(scrim.New("Deeper"));  // the title must stand out against an open panel's texts too
    // Each style gets its own pool, though all the pools sit on one object and put their views
    // under the same rectangle.
    auto views_of = [&](NotificationStyle style, const Template& view) {
        auto& pool = place.Add<ObjectPoolerUI>();
        pool.Setup(&view, &place.object());
        panel._notification_styles[style] = pool;
    };
    views_of(NotificationStyle::Full, kFullNews);
    views_of(NotificationStyle::Short, kShortNews);
    views_of(NotificationStyle::Large, kLargeNews);
    // Map discoveries look like large news but come from a separate pool.
    views_of(NotificationStyle::MapDiscovery, kLargeNews);
    return panel;
}

ModalWindowPanel& Messages::AddModalWindow(Rectangle& screen) {
    Rectangle& place = screen.New("Question");
    auto& window = place.Add<ModalWindowPanel>();
    window._canvas_group_controller = Pieces::Panel(place);
    // Pieces::Panel has to come first, since it brings the group that is marked here.
    place.object().Get<CanvasGroup>()->asks = true;
    Look::Scrim(place.New("Scrim"));
    // FitHeight replaces the 560, so the card is as high as the parts that are shown.
    Rectangle& card = place.New("Card").At(Spot::kCenter, {900, 560}).AsColumn(36, {56, 84, 56, 56}).FitHeight();
    Look::Modal(card);

    Rectangle& header = card.New("Header").SetHeight(80).AsRow(20, 0, Spot::kCenter);
    window._header_area = header.object();
    window._header_background = AddBackground(header, {-24, -12});
    window._header_icon = header.New("Icon").SetSize({80, 80}).Add<Image>();
    window._header_text = Look::Text(header.New("Text").Fit(), "", Look::kTitle, Spot::kCenter);

    Rectangle& body = card.New("Body").AsColumn().FitHeight();
    window._content_and_footer_background = AddBackground(body, {-24, -18}, Look::kEdge);
    Rectangle& content = body.New("Content").AsColumn().FitHeight();
    // The positive 24 at the bottom pulls the background up. The texts have a gap of 44 below
    // them, so it ends 20 under the last one.
    window._content_background = AddBackground(content, {-24, -18, -24, 24});
    const Margins gap_below{0, 0, 0, 44};
    // Picture and text exist twice, beside each other and one below the other. The window holds
    // both sets and can show the one that suits the question.
    Rectangle& beside = content.New("Content beside").AsRow(32, gap_below).FitHeight();
    window._horizontal_content.layout = beside.object();
    window._horizontal_content.image = beside.New("Picture").SetSize({180, 180}).Add<Image>();
    window._horizontal_content.text = Look::Text(beside.New("Text").FitHeight(), "", Look::kName);
    Rectangle& below = content.New("Content below").AsColumn(32, gap_below).FitHeight();
    window._vertical_content.layout = below.object();
    window._vertical_content.image = below.New("Picture").SetSize({260, 260}).Add<Image>();
    window._vertical_content.text = Look::Text(below.New("Text").FitHeight(), "", Look::kName, Spot::kCenter);

    Rectangle& footer = body.New("Footer").SetHeight(128).AsRow(24, {0, 0, 0, 8});
    window._footer_area = footer.object();
    window._footer_background = AddBackground(footer, {-24, -18}, Look::kEdge);  // sand would hide a button
    // Stores a button together with its label, so the window can change the text. The order of the
    // calls is the order in the footer.
    auto choice = [&](ModalWindowPanel::Choice& parts, const char* name, Look::ButtonKind kind) {
        parts.button = Look::Button(footer.New(name), "", kind);
        parts.text = Look::LabelOf(*parts.button);
    };
    choice(window._cancel, "Cancel", Look::kSecond);
    choice(window._alternate, "Alternate", Look::kSecond);
    choice(window._confirm, "Confirm", Look::kMain);

    // Both corner buttons stand free of the column and reach 28 over the card's edge. They look
    // alike but go into separate fields.
    window._close_button =
        Look::RoundButton(card.New("Close").At(Spot::kTopRight, {104, 104}, Vec2(-28)).StandFree(), "close");
    window._x_button = Look::RoundButton(card.New("X").At(Spot::kTopLeft, {104, 104}, Vec2(-28)).StandFree(), "close");
    return window;
}

ToolTipController& Messages::AddTooltip(Rectangle& screen) {
    Look::TooltipParts parts = Look::Tooltip(screen.New("Tooltip").At(Spot::kBottomLeft, Vec2(0)));
    auto& tip = parts.card.Add<ToolTipController>();
    tip._header = parts.header;
    tip._content = parts.text;
    // Look::Tooltip has already put the width limit on the card; it is only fetched here.
    tip._layout_element = parts.card.object().Get<WidthLimit>();
    tip._rect_transform = parts.card;
    tip._character_wrap_limit = 30;
    tip._canvas_group_controller = Pieces::Panel(parts.card);
    tip._canvas_group_controller->_can_block_raycasts = false;  // the finger goes to what lies below it
    // Sits on the screen and not on the tip, so it is outside the panel that gets hidden.
    screen.Add<ToolTipSystem>()._tool_tip = tip;
    return tip;
}
