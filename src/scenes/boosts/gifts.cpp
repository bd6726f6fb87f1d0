// The calendar of gifts, and its button.
#include "audio/sound.h"
#include "boosts/panels/gift_calendar.h"
#include "engine/render/sprite.h"
#include "framework/object_pools.h"
#include "framework/shared_values.h"
#include "scenes/boosts/boosts.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/kit/sounds.h"
#include "scenes/shared/boosts.h"
#include "scenes/wiring.h"
#include "texts/boosts.h"
#include "texts/items.h"
#include "ui/widgets/indicators.h"

namespace {

// Builds the gift calendar: a row template for one day, and AddGifts, which makes the panel, its
// manager and the button that opens it. No day is filled in here: the manager gets a pool that
// knows the template and the parent for its rows. The button toggles the panel, and a shared flag
// drives the dot on it.
const Template kDay("Day", [](SceneObject& object) {
    Rectangle& place = Look::Row(object.Add<Rectangle>().SetHeight(154));
    auto& day = object.Add<BoostDailyRewardPanel>();
    day._td_available = td_gift_available;
    day._inactive_sprite = Sprites::Find("gift_later");
    day._focused_sprite = Sprites::Find("gift_next");
    day._highlighted_sprite = Sprites::Find("gift_due");
    day._collected_sprite = Sprites::Find("gift_taken");
    day._background_image = Look::Icon(place.New("State"), "gift_later");
    day._icon = Look::Picture(place.New("Picture").At(Spot::kLeft, {118, 118}, {18, 0}), "icon_gift");
    // The picture ends at 18 + 118 = 136, so the words start at 162. On the right they keep 280
    // clear, as the count takes 128 + 140 = 268.
    day._title = Look::Text(place.New("Name").AlongTop(60, {162, 20, 280, 0}), "", Look::kName);
    day._title->SetOneLine(true);
    day._subtitle_text = Look::DimText(place.New("When").AlongTop(50, {162, 82, 280, 0}), "");
    day._subtitle_text->SetOneLine(true);
    day._count_text = Look::Text(place.New("Count").AlongRight(140, {0, 0, 128, 0}), "", Look::kTitle, Spot::kRight);

    Rectangle& tick = place.New("Taken").At(Spot::kRight, {72, 72}, {30, 0});
    Look::Icon(tick, "round", Look::kGreen);
    Look::Icon(tick.New("Tick").Fill(16), "tick");
    // The tick is a child of the green disc, so this one object shows or hides both.
    day._collected_game_object = tick.object();
    day._button = place.New("Take").Add<Button>();
    // Fully transparent, so that the button laid over the row hides nothing of it.
    day._button->SetAlpha(0);
});

}  // namespace

void AddGifts(Garden& garden) {
    const auto [controller, list] = garden.hud.AddPanel(td_gifts);
    controller.object().SetName("Gifts");
    auto& gifts = Put<BoostDailyRewardManager>(controller.object());
    gifts._canvas_group_controller = controller;
    gifts._td_menu_title_inventory = td_bag;
    gifts._td_out_of_space = td_out_of_space;
    When(daily_reward_interaction, gifts.object()).Then(sound_reward, &Sound::Play);

    Rectangle& anew = list.rows.New("New calendar").SetHeight(128);
    gifts._refresh_calendar_panel = anew.object();
    gifts._refresh_calendar_button = Look::Button(anew, td_gifts_anew, Look::kMain, "icon_gift");
    gifts._object_pooler_ui = list.rows.Add<ObjectPoolerUI>();
    // The pool holds only the address; kDay is a namespace constant and outlives it.
    gifts._object_pooler_ui->_template = &kDay;
    gifts._object_pooler_ui->_parent = list.rows.object();

    Rectangle& place = garden.hud.AddToRightColumn("Gift button", "t_gift");
    Rectangle& button = place.New("Open").At(Spot::kCenter, {110, 104}, {0, 3});
    Look::DiscButton(button, "icon_gift").on_click.Wire(&controller, &CanvasGroupController::Toggle);
    Hud::PointAt("t_gift", button);
    // The dot decides nothing itself: it is switched by whatever value the shared flag takes.
    daily_reward_is_available->OnValueChangedBool.Add(&Pieces::Dot(button), &NotificationDot::SetActive);
}
