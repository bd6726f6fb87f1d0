// The widgets of tilling and weeding, and who hands them out.
#include "audio/sound.h"
#include "effects/particle_effects.h"
#include "engine/render/line_renderer.h"
#include "flora/plants/flora_taps.h"
#include "framework/object_pools.h"
#include "minigames/tilling_minigame.h"
#include "minigames/weeding_minigame.h"
#include "scenes/garden/hud.h"
#include "scenes/input/input.h"
#include "scenes/kit/pieces.h"
#include "scenes/minigames/minigames.h"
#include "scenes/shared/input.h"
#include "scenes/shared/minigames.h"
#include "texts/visitors.h"
#include "ui/widgets/fill_bars.h"

namespace {

// A widget is a point over its target. The countdown floats so high above it.
template <class Game>
Game& AddWidget(SceneObject& object, std::string_view icon, float height) {
    // Everything both games share is set up here: lifetime, scale, saving and the countdown. The
    // templates below add their own parts to the same object.
    Rectangle& place = object.Add<Rectangle>().At(Spot::kCenter, {0, 0});
    auto& game = Put<Game>(object);
    game._despawn_time = 45;
    // The widget shrinks as the zoom value grows, from 1.25 at 14 over its plain size at 28 to 0.7
    // at 46, so that it neither gets too small to tap nor covers the garden.
    game._scale_by_zoom = {{{14, 1.25f}, {28, 1}, {46, 0.7f}}};
    game._canvas_group_controller = Pieces::Panel(place);
    game._exclusive_canvas_group_action = Put<ExclusiveCanvasGroupAction>(object);
    When(save_notification, game, &Game::Save);

    Rectangle& timer = Look::Card(place.New("Countdown").At(Spot::kBottom, {236, 100}, {0, height}));
    Look::Arrow(timer, Spot::kBottom);
    // It would lie over another game, or over what the player merges and places.
    CanvasGroupController& sign = Pieces::Panel(timer);
    ShowOnlyIn(mode_default, sign);
    // ShowOnlyIn deals with changes of the mode. This sets the countdown for the mode that already
    // holds when the game appears, for instance while another game is being played.
    game._canvas_group_controller->OnBeforeShow.Add(
        &sign, [&sign] { sign.SetActive(current_interaction_mode->value == mode_default, true); });
    // An invisible button over the whole card, so that a tap on the icon, the time or the bar
    // counts alike.
    auto& tap = timer.New("Play").template Add<Button>();
    tap.SetAlpha(0);
    tap.on_click.Wire(&game, &Game::HandleTimerTapped);
    Look::Icon(timer.New("Icon").At(Spot::kLeft, {76, 76}, {16, 0}), icon);
    // The icon ends at 16 + 76 = 92, so the time starts at 100. Of the card's height of 100 it has
    // 72 left, which hold the text of 50 and the bar of 18.
    Rectangle& time = timer.New("Time").Fill({100, 10, 24, 18});
    game._timer_bar_text = Look::Text(time.New("Text").AlongTop(50), "", Look::kSmall, Spot::kCenter);
    game._timer_bar = Pieces::Progress(time.New("Bar").AlongBottom(18));
    game._timer_bar->_filled_color = Look::kAmber;
    return game;
}

// Both games show their power in the same fields, but each passes a place of its own for it.
void AddPower(CellMinigame& game, Rectangle& place) {
    game._fill_bar = Pieces::Progress(place);
    game._fill_bar_text = Look::Text(place.New("Text"), "", Look::kSmall, Spot::kCenter);
}

const Template kTilling("Tilling", [](SceneObject& object) {
    auto& game = AddWidget<TillingMinigame>(object, "hoe", 80);
    game._ui_only_interaction_mode = mode_tilling;
    game._till_pending_particle_effect = Assets::Get<ParticleEffectDataTemplate>("effect_till_pending");
    game._power_required = 30;
    game._animation_speed = 0.6f;
    constexpr float kGreenFrom = 0.4f, kGreenTo = 0.6f;  // a dig in between counts in full
    // The keys are places along the swing, with the middle at 0.5. Between 0.4 and 0.6 a dig gets
    // 1; at 0.38 or 0.62 it is already down to 0.6, and at either end 0.1 is left, so a miss still
    // helps a little.
    game._power_by_distance_from_middle = {
        {{0, 0.1f}, {kGreenFrom - 0.02f, 0.6f}, {kGreenFrom, 1}, {kGreenTo, 1}, {kGreenTo + 0.02f, 0.6f}, {1, 0.1f}}};

    // Where the thumb is.
    Rectangle& card = Look::Card(Rectangle::Of(object)->New("Digging").At(Spot::kCenter, {900, 520}, {0, -600}));
    game._game_content = card.object();
    Look::Icon(card.New("Icon").At(Spot::kTopLeft, {88, 88}, {40, 36}), "icon_gift");
    // The margins clear the neighbours: the icon ends at 40 + 88 = 128 from the left, the button
    // at 28 + 104 = 132 from the right.
    AddPower(game, card.New("Dug").AlongTop(56, {148, 52, 160, 0}));
    game._exit_button = Look::RoundButton(card.New("Leave").At(Spot::kTopRight, {104, 104}, {28, 28}), "close");

    constexpr float kSwingWidth = 804;
    Rectangle& swing = card.New("Swing").At(Spot::kTop, {kSwingWidth, 88}, {0, 184});
    game._fill_image = Look::Bar(swing);
    // The width comes from the same two constants as the curve: 804 * 0.2 = 160.8 in the middle.
    // What looks green is therefore what counts in full, and stays so if the constants are kept
    // symmetric about 0.5.
    Rectangle& green = swing.New("Green").At(Spot::kCenter, {kSwingWidth * (kGreenTo - kGreenFrom), 128});
    Look::Icon(green, "cell_filled", Look::kGreen);
    game._target = swing.New("Marker").At(Spot::kCenter, {150, 150});
    Look::Icon(*game._target, "hoe");

    game._dig_button = Look::Button<HoldButton>(card.New("Dig").AlongBottom(144, 48), td_tilling_dig);
    // The sound comes with the press and not with the release, because a dig is a matter of
    // timing.
    game._dig_button->onPointerDown.Wire(static_cast<Sound*>(sound_dig), &Sound::Play);
});

const Template kWeeding("Weeding", [](SceneObject& object) {
    // The countdown and the power bar float at the same height, as the one gives way to the other.
    constexpr float kHeight = 110;
    auto& game = AddWidget<WeedRemovalMinigame>(object, "icon_pull", kHeight);
    game._weed_minigame_interaction_mode = mode_weeding;
    // It rises steeply and then flattens: 0.45, 0.33 and 0.22 are added in three equal steps until
    // it is 1 at 0.15.
    game._resistance = {{{0, 0}, {0.05f, 0.45f}, {0.1f, 0.78f}, {0.15f, 1}}};
    game._power_required_default = game._maximum_power_default = 1;  // it comes out when the bar is full
    game._low_power_threshold = 0.3f;
    game._high_power_threshold = 0.7f;
    game._low_power_color = Look::kGreen;
    // Medium and high share a colour, so the bar has three colours for its four levels.
    game._medium_power_color = game._high_power_color = Look::kAmber;
    game._highest_power_color = Look::kRed;
    game._tutorial_line_renderer_short = {0.6f, 0, -2.8f};  // down the screen, and to the right
    // One and a half times the short line, in the same direction. Change both together, or the
    // hint will bend.
    game._tutorial_line_renderer_long = {0.9f, 0, -4.2f};
    game._tutorial_line_renderer_default_duration = 0.4f;
    // The release is heard from the input and not from a button, so a pull may end anywhere on the
    // screen.
    When(mouse_button_up, game, &WeedRemovalMinigame::OnMouseButtonUp);

    Rectangle& place = *Rectangle::Of(object);
    Rectangle& power = Look::Card(place.New("Power").At(Spot::kBottom, {320, 96}, {0, kHeight}));
    AddPower(game, power.New("Bar").Fill(22));
    // Half the power card is 160 wide and the button begins at 224 - 52 = 172, a gap of 12. It is
    // 8 higher than the card, so it starts 4 lower to share its middle.
    Rectangle& leave = place.New("Leave").At(Spot::kBottom, {104, 104}, {224, kHeight - 4});
    game._exit_button = Look::RoundButton(leave, "close");

    game._line_renderer = SceneObject::New("Line", &object).Add<LineRenderer>();
    game._line_renderer->faces_camera = true;
    game._line_renderer->SetWidth(0.2f);
    game._line_renderer->SetRoundness(0, 6);
});

}  // namespace

void AddGamesOfSkill(Garden& garden) {
    auto& games = Put<MinigameManager>(garden.scene, "Minigames");
    games._object_pooler_ui_dictionary = games.object().Add<ObjectPoolerUIDictionary>();
    // The widgets hang in the HUD and not under the manager, since they are drawn over the garden.
    // The parent has to be set before its place among its siblings can be.
    games._object_pooler_ui_dictionary->_parent = garden.hud.over_garden().New("Games of skill").object();
    games._object_pooler_ui_dictionary->_parent->SetSiblingIndex(0);  // below the rings of tools
    When(save_notification, games, &MinigameManager::SaveSpawnData);

    // Pulling starts with the press, so this mode listens for the button going down. The handler
    // is looked up and not made here, so it must be in the garden before this runs.
    garden.Find<WildFloraInteractionManager>().AddAction(mode_weeding, nullptr, InteractionModeType::MouseButtonDown);
}
