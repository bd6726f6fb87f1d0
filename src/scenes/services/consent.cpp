/*
 * Builds the question of consent as three pages, in short, at length and one by one, and the
 * privacy dialog from which it can be asked again. The ConsentPanelManager gets each page with its
 * two buttons and decides what they do; the switches are bound to shared values. The dialog needs
 * that same manager, so the question has to be built first.
 */
#include "services/consent.h"

#include "engine/render/sprite.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/services/ads.h"
#include "scenes/shared/services.h"
#include "scenes/wiring.h"
#include "texts/ads.h"
#include "ui/widgets/bound_widgets.h"
#include "ui/widgets/buttons.h"

namespace {

// Shared by the links on the second page and the button in the privacy dialog, so both lead to the
// same place.
constexpr const char* kPrivacyPage = "https://garden.example/privacy";

const Template kPolicyLink("Policy link", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().SetHeight(104);
    Button& button = Look::RowButton(place);
    object.Add<URLButton>()._button = button;
    const Look::Ink blue{Color::Hex(0x2B66A8), Color::Hex(0x9CC8F5)};
    Look::InkedText(place.New("Address").Fill({24, 0}), "", blue, Look::kSmall, Spot::kCenter).SetOneLine(true);
});

Rectangle& AddPage(Rectangle& screen, const char* name, const Look::Words& text) {
    Rectangle& card = Look::Modal(screen.New(name).At(Spot::kCenter, {900, 0})).FitHeight().AsColumn(28, 56);
    Look::Text(card.New("Title").FitHeight(), td_privacy, Look::kTitle, Spot::kCenter);
    Look::Text(card.New("Text").FitHeight(), text);
    return card;
}

ConsentPanelManager::Page WithAnswers(Rectangle& card, const Look::Words& top, const Look::Words& bottom) {
    // A list in braces is evaluated from left to right, so Accept is made first and stands above
    // Other in the column. The order also has to match the members of Page.
    return {card.object(), Look::Button(card.New("Accept").SetHeight(120), top),
            Look::Button(card.New("Other").SetHeight(120), bottom, Look::kSecond)};
}

}  // namespace

// It hides the garden and the tutorial, which wait behind it.
void AddConsentQuestion(SceneObject& world) {
    auto& consent = Put<ConsentPanelManager>(world, "ConsentPanelManager");
    Rectangle& screen = Pieces::Screen("Before the garden", world, 3).New("Consent");
    consent._canvas_group_controller = Pieces::Panel(screen);
    consent._user_data_persistent_container = save_persistent;
    screen.New("Cover").Add<Button>();
    screen.New("Dusk").Add<Image>().SetColor(Color::Hex(0x6F5A84));
    screen.New("Rays").At(Spot::kCenter, Vec2(1500)).Add<Image>().SetSprite(Sprites::Find("rays"));

    consent._pages[0] = WithAnswers(AddPage(screen, "In short", td_consent_short), td_consent_accept, td_consent_more);

    Rectangle& details = AddPage(screen, "At length", td_consent_long);
    consent._urls = {kPrivacyPage};
    consent._url_button_model = &kPolicyLink;
    // Made before WithAnswers adds the buttons, since a column stacks its children as they come:
    // text, links, buttons.
    consent._url_content_transform = details.New("Links").FitHeight().AsColumn(12).object();
    consent._pages[1] = WithAnswers(details, td_consent_accept, td_consent_choose);

    Rectangle& choice = AddPage(screen, "One by one", td_consent_choice);
    auto add_switch = [&](const TextName& name, SharedBool* value) {
        return Pieces::Switch(choice, name, value).object().Get<CheckBoxController>();
    };
    consent._toggle_1 = add_switch(td_consent_analytics, analytics_is_ticked);
    consent._toggle_2 = add_switch(td_consent_advertising, advertising_is_ticked);
    // Comes after both switches for the same reason: called earlier, it would put the buttons
    // above them.
    consent._pages[2] = WithAnswers(choice, td_consent_confirm, td_consent_back);
}

CanvasGroupController& AddPrivacyDialog(Hud& hud, ConsentPanelManager& consent) {
    const auto [controller, card, title, close] = hud.AddDialog(td_privacy, 0);
    // The card becomes a column below, which would otherwise stack the title and the close button
    // among the texts. The 150 at its top leaves them room.
    title.rectangle().StandFree();
    close.rectangle().StandFree();
    card.AsColumn(0, {48, 150, 48, 36}).FitHeight();
    Look::Text(card.New("About").FitHeight(), td_consent_long, Look::kBody, Spot::kTopLeft);
    Rectangle& buttons = card.New("Buttons").AsColumn(28, {0, 40, 0, 0}).FitHeight();
    // Asked once, while the dialog is built. Where the answer is no, the button is not hidden but
    // never made, and a later change of the answer does not bring it.
    if (ConsentPanelManager::IsEEUU())
        Look::Button(buttons.New("Choose").SetHeight(120), td_consent_choose)
            .on_click.Wire(&consent, &ConsentPanelManager::AskAgain);
    auto& update = card.Add<UpdateConsentButton>();
    update._url = kPrivacyPage;
    // Built without words: UpdateConsentButton holds both the button and its label, and brings
    // them up to date before the dialog is shown.
    update._consent_button = Look::Button(buttons.New("Options").SetHeight(120), "");
    update._text = Look::LabelOf(*update._consent_button);
    controller.OnBeforeShow.Add(&update, &UpdateConsentButton::UpdatePrivacyButton);  // the platform may answer late
    auto& status = card.Add<ConsentMenuPanel>();
    status._canvas_group_controller = controller;
    status._text = Look::DimText(card.New("Status").FitHeight(), "", 24, Spot::kCenter);
    return controller;
}
