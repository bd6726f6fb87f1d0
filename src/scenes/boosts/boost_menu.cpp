// The boost menu with its free gems, and the button that opens it.
#include "boosts/panels/boost_menu.h"

#include "audio/sound.h"
#include "boosts/boost.h"
#include "boosts/free_gems.h"
#include "boosts/panels/free_gems_button.h"
#include "framework/object_pools.h"
#include "input/interaction_mode.h"
#include "scenes/boosts/boosts.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/kit/sounds.h"
#include "scenes/services/ads.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/input.h"
#include "scenes/shared/services.h"
#include "scenes/wiring.h"
#include "texts/boosts.h"
#include "ui/messages/tooltips.h"

namespace {

// What a boost and the free gems have alike. The button goes at the right.
struct MenuRow {
    // References into the row just built. They are good for as long as its objects exist, and the
    // struct itself can be dropped after use.
    Image& icon;
    Label &title, &about;
    Image& bar;
    Label& time;
    Rectangle& button;
};
// Builds the row inside the given place. The texts keep 250 free at the right: the button takes
// 216 and its margin 22, which leaves 12 between them.
MenuRow AddRow(Rectangle& place, const Look::Words& title, std::string_view icon) {
    Look::Row(place.SetHeight(252));
    // The braces are evaluated from left to right, so the children are created in just this order.
    // Moving a member of MenuRow means moving its line here.
    MenuRow row{
        Look::Picture(place.New("Picture").At(Spot::kTopLeft, {148, 148}, Vec2(22)), icon),
        Look::Text(place.New("Name").AlongTop(60, {192, 18, 250, 0}), title, Look::kName),
        Look::DimText(place.New("About").AlongTop(96, {192, 78, 250, 0}), "", Look::kSmall, Spot::kTopLeft),
        Look::Bar(place.New("Bar").AlongBottom(28, {22, 0, 270, 28})),
        Look::DimText(place.New("Time").At(Spot::kBottomRight, {240, 48}, {12, 18}), "", Look::kSmall, Spot::kCenter),
        place.New("Buy").At(Spot::kTopRight, {216, 140}, Vec2(22))};
    // A second line of the title would run into the text below, which begins at 78, right where
    // the title ends.
    row.title.SetOneLine(true);
    row.time.SetOneLine(true);
    return row;
}

const Template kBoostRow("Boost", [](SceneObject& object) {
    const MenuRow row = AddRow(object.Add<Rectangle>(), "", "icon_boost");
    auto& section = Put<BoostSection>(object);
    section._icon = row.icon;
    section._title = row.title;
    section._description = row.about;
    section._timer_fill_image = row.bar;
    section._timer_text = row.time;
    section._button = Look::Button(row.button, "");
    section._button->on_click.Wire(static_cast<Sound*>(sound_level_up), &Sound::Play);
    // The button's own label becomes its upper line, to make room for the price. In a button of
    // 140 the gain reaches from 8 to 68 and the price from 72 to 128.
    Label& gain = Look::LabelOf(*section._button);
    gain.rectangle().AlongTop(60, {14, 8, 14, 0});
    section._boost_button_increment_text = gain;
    Rectangle& price = gain.rectangle().parent()->New("Price").At(Spot::kBottom, {0, 56}, {0, 12});
    section._boost_button_cost_text = Look::Badge(price, "", Look::kCream, "icon_gempile");
    // The badge has to be made first, since this looks up the icon inside it.
    section._button_currency_icon = Look::Part<Image>(price, "Icon");
});

// Nothing of it is seen: it is an object with a controller and no rectangle, which is why a world
// pool makes it and not one for the UI.
const Template kFreeGemsWatch("Watch", [](SceneObject& object) { object.Add<FreeCurrencyController>(); });

// Gives the bar that fills until they come.
Image& AddFreeGems(Rectangle& place, CanvasGroupController& menu) {
    const MenuRow row = AddRow(place, td_free_gems, "icon_gift");
    auto& gems = Put<FreeCurrencyButton>(place.object());
    gems._canvas_group_controller_to_set_active_with = menu;
    gems._placement_key = "boost_menu";
    gems._every_x_hours_text = row.about;
    gems._next_gems_in_x_hours_text = row.time;
    // The waiting time and the glow below are separate panels for the two states, so that one can
    // be hidden while the other shows.
    gems._gems_unavailable_section = Pieces::Panel(row.time.rectangle());
    row.button.object().SetName("Claim");
    gems._button = Look::Button(row.button, "0", Look::kDone, "icon_gempile");
    gems._button->on_click.Wire(static_cast<Sound*>(sound_reward), &Sound::Play);
    gems._gems_to_grant_text = Look::LabelOf(*gems._button);
    Rectangle& glow = place.New("They are there");
    Look::Icon(glow, "gift_due");
    gems._gems_available_section = Pieces::Panel(glow);

    // The manager gets an object of its own below the row, and the controllers from its pool go
    // under that object.
    auto& manager = Put<FreeCurrencyManager>(place.object(), "Free gems' watch");
    manager._free_currency_data = {free_gems};
    manager._object_pooler = manager.object().Add<ObjectPoolerWorld>();
    manager._object_pooler->_template = &kFreeGemsWatch;
    manager._object_pooler->_parent = manager.object();
    return row.bar;
}

void AddRings(Rectangle& place) {
    auto& status = place.Add<BoostStatusBar>();
    Rectangle& rings = place.New("Rings");
    // One ring for each boost that is valid while the scene is built; a boost that joins the list
    // later gets none from here.
    for (Boost* boost : valid_boosts->Value()) {
        Rectangle& ring = rings.New(boost->name());
        ring.object().SetSiblingIndex(0);  // those outside lie behind
        auto& mini = ring.Add<BoostSectionMini>();
        mini.boost = boost;
        mini._max_fill_amount = 1;
        mini._canvas_group_controller = Pieces::Panel(ring);
        // Three discs on top of each other: the ground, the track and the part that fills, which
        // runs around the centre like the hand of a clock.
        Look::Icon(ring.New("Ground"), "round", Look::kCream);
        mini._timer_background_image = Look::Icon(ring.New("Track"), "round");
        mini._timer_fill_image = Look::Icon(ring.New("Fill"), "round");
        mini._timer_fill_image->SetFillsAround(true);
        // This list keeps the order of valid_boosts, while the children lie the other way round.
        // For boosts A, B and C it holds A, B, C, but C is drawn first and A last.
        status._boost_sections.emplace_back(mini);
    }
    Rectangle& factor = place.New("Factor").At(Spot::kBottom, {100, 48}, {0, -26});
    status._factor_text = Look::Count(factor, "", Look::kPlum);
    status._factor_panel = Pieces::Panel(factor);
    // The factor lies over the button that opens the menu and would otherwise catch the taps meant
    // for it.
    status._factor_panel->_can_block_raycasts = false;
}

void AddButton(Hud& hud, CanvasGroupController& menu, Image& free_gems_bar) {
    // The gem counter and the round button share this callback, so the check of the mode holds for
    // both.
    const Callback<> open(&menu, [&menu] {
        if (current_interaction_mode->value != mode_default)  // the counter also shows while something is placed
            return;
        ToolTipSystem::Hide();  // that of the counter
        menu.Show();
    });
    hud.gem_counter().Add<Button>().on_click.Wire(open);

    Rectangle& place = hud.AddToRightColumn("Boost button", "t_gems");
    AddRings(place);
    Rectangle& button = place.New("Open").At(Spot::kCenter, {110, 104}, {0, 3});
    button.object().SetSiblingIndex(1);  // between the rings and their factor
    Look::DiscButton(button, "icon_boost").on_click.Wire(open);
    Hud::PointAt("t_gems", button);

    auto& dot = Put<FreeCurrencyAvailableListener>(place.object());
    Rectangle& mark = place.New("Dot").At(Spot::kTopRight, {44, 44});
    Look::Count(mark, "!");
    dot._highlight_image = mark.object().Get<Image>();
    // The bar belongs to the row in the menu, not to this button. The listener is given both
    // images, so one object looks after the dot here and the bar there.
    dot._fill_image = free_gems_bar;
}

}  // namespace

void AddBoostMenu(Garden& garden) {
    // The height of 0 is no final size: the card is fitted to its rows further down.
    const auto [controller, card, title, close] = garden.hud.AddDialog(td_boosts, 0);
    SceneObject& place = controller.object();
    place.SetName("Boosts");
    garden.hud.AddGemsTo(controller);
    place.Add<BoostPanel>();
    // Over whatever has asked for gems, which waits below it.
    controller.OnBeforeShow.Add(&place, &SceneObject::MoveToEnd);

    // As high as its rows: a boost that is of no use yet has none.
    title.rectangle().StandFree();
    close.rectangle().StandFree();
    // The title and the close button stand outside the column, and the 164 at the top keeps their
    // place free. Without it the first row would slide under them.
    card.FitHeight().AsColumn(0, {28, 164, 28, 52});
    Rectangle& rows = card.New("Rows").FitHeight().AsColumn(22);
    auto& menu = Put<BoostMenuPanel>(place);
    menu._canvas_group_controller = controller;
    menu._rewarded_currency = boost_gems;
    menu._boost_section_template = &kBoostRow;
    menu._boost_section_parent = rows.object();
    // This way in goes straight to the controller and so passes by the check of the interaction
    // mode that the two buttons make.
    When(out_of_premium_gems, controller, &CanvasGroupController::SetActiveFromInspector, true);
    When(grant_reward_from_ad, menu, &BoostMenuPanel::GrantRewardForWatchingAd);

    // The free gems' row is built before AddButton runs, because the button's dot needs the bar
    // that comes out of it.
    AddButton(garden.hud, controller, AddFreeGems(rows.New("Free gems"), controller));
    AddAdOffer(rows.New("Ad"), ad_gems, place);
}
