/*
 * Wires the news, the update offer, the review question and the notifications to the events that
 * drive them, and builds their parts of the HUD. AddNoticesToApp sets up the app-level half in the
 * base scene: the permission request, the backend call for news and the timed events. AddNotices
 * sets up the half that lives with a garden. There it makes one QuietMoment first, because the
 * news panel and the review manager are both handed it to tell whether the player is busy. The
 * functions finish once the wiring is done; from then on the events do the work.
 */
#include "scenes/services/notices.h"

#include "flora/plants/idle_maturity.h"
#include "input/interaction_mode.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/input.h"
#include "scenes/shared/services.h"
#include "scenes/wiring.h"
#include "services/backend_manager.h"
#include "services/notices/news_panels.h"
#include "services/notices/notifications.h"
#include "services/notices/quiet_moment.h"
#include "services/notices/reviews.h"
#include "services/timed_events.h"
#include "texts/notices.h"
#include "tutorial/tutorial_manager.h"
#include "ui/widgets/indicators.h"

namespace {

constexpr const char* kStorePage = "https://garden.example/store";

QuietMoment& AddQuietMoment(Garden& garden) {
    auto& moment = Put<QuietMoment>(garden.scene, "QuietMoment");
    // The scene is captured by reference, so it must outlive this callable. IsAnythingOpen() is
    // called once, here, and what it returns is kept as a callable that the check runs again each
    // time. It is called from a non-mutable lambda, so it must be callable as const.
    moment._is_player_busy = [&scene = garden.scene, is_anything_open = garden.hud.IsAnythingOpen()] {
        // Looked up again at each check, so a tutorial may come or go after the wiring. A null
        // result counts as no tutorial showing.
        const auto* tutorial = scene.GetBelow<TutorialManager>(true);
        // One true answer is enough for busy, and later tests are then skipped. With the default
        // mode, no tutorial, nothing open and blockers {false, true}, the result is true; with an
        // empty blocker list it would be false.
        return current_interaction_mode->value != mode_default || (tutorial && tutorial->current_state_showing) ||
               is_anything_open() || std::ranges::any_of(screen_blockers->value, &SharedBool::Value);
    };
    return moment;
}

void AddNews(Garden& garden, QuietMoment& quiet_moment) {
    auto& manager = Put<TitleNewsManager>(garden.scene, "TitleNewsManager");
    When(world_started, manager, &TitleNewsManager::Setup);
    // The answering half of the news. The asking half, get_title_news to BackendManager, is wired
    // in AddNoticesToApp.
    When(send_title_news, manager, &TitleNewsManager::ReceiveTitleNews);

    const auto [controller, list] = garden.hud.AddPanel(td_title_news);
    auto& panel = Put<TitleNewsPanel>(controller.object());
    panel._canvas_group_controller = controller;
    // The same object that AddReviewPrompt receives, so both judge the player's state by one rule.
    panel._quiet_moment = quiet_moment;
    panel._reason_for_no_news = td_news_pull;
    panel._td_no_news_received = td_news_none;
    Rectangle& letter = Look::Row(list.rows.New("Letter")).AsColumn(20, 40).FitHeight();
    Look::Icon(letter.New("Head").SetHeight(160).New("Picture").At(Spot::kCenter, {160, 160}), "icon_letter");
    panel._subtitle = Look::Text(letter.New("Subtitle").FitHeight(), "", Look::kTitle, Spot::kCenter);
    panel._content = Look::Text(letter.New("Content").FitHeight(), "");
    panel._refresh_button = Look::Button(list.rows.New("Refresh").SetHeight(120), td_news_refresh);
    // This row is itself the overlay, and the ellipses are made inside it, so switching the row
    // covers both.
    Rectangle& loading = list.rows.New("Loading").SetHeight(80);
    panel._loading_overlay = loading.object();
    panel._loading_ellipses = Pieces::Loading(loading);

    Button& entry = garden.hud.AddToMore(td_title_news, "icon_letter");
    entry.on_click.Wire(&panel, &TitleNewsPanel::ShowTitleNews);
    // Here the manager's object goes to When, while the entry is just the target whose active
    // state follows the event's flag.
    When(toggle_title_news_button, manager.object()).Then(entry.object(), &SceneObject::SetActive);
}

void AddUpdateButton(Hud& hud) {
    Rectangle& place = hud.AddToRightColumn("Update button");
    auto& display = Put<UpdateIsAvailableDisplay>(place.object());
    display.store_page_url = kStorePage;
    display._td_update_available = td_update_available;
    display._td_update = td_update;
    display._td_cancel = td_update_cancel;
    display._canvas_group_controller = Pieces::Panel(place);
    display._button = Look::DiscButton(place.New("Button"), "icon_phone");
    // Takes the last Image in the list found below the place, so the button must already exist. An
    // Image that comes later in that list would be picked instead of the button's icon.
    display._icon = place.object().GetAllBelow<Image>(true).back();
}

void AddReviewPrompt(Garden& garden, QuietMoment& quiet_moment) {
    auto& reviews = Put<ReviewManager>(garden.scene, "ReviewManager");
    reviews._execution_state = es_final;
    reviews._quiet_moment = quiet_moment;
    // The first entry passes 6 along with its condition and requirement. The second gives no
    // number and so keeps the default for it.
    reviews._review_conditions_list = {
        {Assets::Get<Condition>("condition_grid_section_unlocked_by_index"), Assets::Get<Requirement>("req_grid_index"),
         6},
        {Assets::Get<Condition>("condition_flora_rank_discovered"), Assets::Get<Requirement>("req_rank_4")},
    };

    const Hud::Dialog dialog = garden.hud.AddDialog(td_review_title, 880);
    // Five stars of 112 with gaps of 16 need 5 * 112 + 4 * 16 = 624 across. The row starts at 176
    // and ends at 288, which leaves 20 before the question at 308.
    Rectangle& stars = dialog.card.New("Stars").AlongTop(112, {48, 176, 48, 0}).AsRow(16, 0, Spot::kCenter);
    for (int i = 0; i < 5; ++i)
        Look::Icon(stars.New("Star").SetSize({112, 112}), "icon_star");
    Look::Text(dialog.card.New("Question").AlongTop(210, {48, 308, 48, 0}), td_review_question, Look::kBody,
               Spot::kCenter);
    // Makes a button that closes the dialog, and hands back its click event so that the caller can
    // wire a further effect to the same click. The reference points into the button, not into the
    // lambda, so it stays valid after the return.
    auto answer = [&](Rectangle& place, const Look::Words& text, Look::ButtonKind kind) -> Event<>& {
        Button& button = Look::Button(place, text, kind);
        button.on_click.Wire(&dialog.controller, &CanvasGroupController::SetActiveFromInspector, false);
        return button.on_click;
    };
    // The lower buttons reach from 56 to 56 + 120 = 176 above the card's bottom edge, so an offset
    // of 204 leaves a gap of 28.
    answer(dialog.card.New("Accept").AlongBottom(120, {48, 0, 48, 204}), td_review_accept, Look::kMain)
        .Wire(&reviews, &ReviewManager::RequestShowReviewPrompt);
    answer(dialog.card.New("Refuse").At(Spot::kBottomLeft, {390, 120}, {48, 56}), td_review_refuse, Look::kSecond)
        .Wire(&reviews, &ReviewManager::SetReviewStateToAskRefused);
    // Nothing more is wired here: putting the question off closes the dialog and tells the
    // ReviewManager nothing.
    answer(dialog.card.New("Later").At(Spot::kBottomRight, {390, 120}, {48, 56}), td_review_later, Look::kSecond);

    When(show_ask_to_review_prompt, dialog.controller, &CanvasGroupController::SetActiveFromInspector, true);
}

}  // namespace

void AddNoticesToApp(SceneObject& scene) {
    When(app_loaded_first, Put<NotificationPermissionRequest>(scene, "NotificationPermissionRequest"),
         &NotificationPermissionRequest::Ask);
    // The result is dereferenced at once, so the BackendManager must already be in the scene when
    // this function is called.
    When(get_title_news, *scene.GetBelow<BackendManager>(true), &BackendManager::GetTitleNews);

    auto& events = Put<TitleDataEventManager>(scene, "TitleDataEventManager");
    // Filled in before the event is wired, so the categories are there when SetTitleData runs.
    events._event_categories = Assets::All<TimedEventCategory>();
    When(send_title_data, events, &TitleDataEventManager::SetTitleData);
}

void AddNotices(Garden& garden) {
    // The target is a shared asset and not a component of this scene, so the scene is what When is
    // given to listen on.
    When(on_application_pause, garden.scene).Then(idle_maturity, &IdleMaturity::SetupNotification);
    When(world_started, garden.scene).Then(local_notifications, &Notifications::CheckIntentData);
    QuietMoment& quiet_moment = AddQuietMoment(garden);
    AddNews(garden, quiet_moment);
    AddUpdateButton(garden.hud);
    AddReviewPrompt(garden, quiet_moment);
}
