/*
 * Asks for the player's consent in two independent ways and stores or shows the outcome. The
 * game's own three pages end in ConsentGiven, which writes the answers to the save and the
 * refusals to the device's preferences as well, and IsAllowed weighs both. The platform's form
 * runs as a chain of callbacks: update the information, show the form, then raise one event when
 * ads may be requested. The settings widgets keep no status of their own but ask the platform anew
 * at each refresh.
 */
#include "services/consent.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/device/links.h"
#include "engine/device/preferences.h"
#include "engine/platform/consent.h"
#include "engine/platform/device.h"
#include "engine/platform/platform.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "persistence/save_containers.h"
#include "texts/ads.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/bound_widgets.h"
#include "ui/widgets/buttons.h"

namespace {

// IsEEUU compares whole strings, case included, so an entry must be spelled just as
// platform.device->Region() spells it.
constexpr std::string_view kRegionsThatAsk[] = {"AT", "BE", "HR", "CY", "CZ", "DK", "EE", "FI", "FR", "DE",
                                                "GR", "HU", "IE", "IT", "LV", "LT", "LU", "MT", "NL", "NO",
                                                "PL", "PT", "RO", "SK", "SI", "ES", "SE", "GB"};

const TranslationData* StatusLine(ConsentStatus status) {
    switch (status) {
        case ConsentStatus::kUnknown: return td_consent_unknown;
        case ConsentStatus::kNotRequired: return td_consent_not_required;
        case ConsentStatus::kRequired: return td_consent_required;
        case ConsentStatus::kObtained: return td_consent_submitted;
    }
    return td_consent_default;
}

// A refusal is also kept on the device, at once: neither a lost save nor one from the cloud takes it back.
std::string RefusalOf(const char* consent_key) {
    // "consent_analytics" is kept as "consent_analytics_refused". With another suffix, refusals
    // already on a device would no longer be found.
    return std::string(consent_key) + "_refused";
}

}  // namespace

// A refusal on the device outweighs the save, even where kNeeded is not set. Without a refusal,
// the key's own flag counts only if kNeeded is set; otherwise the answer is yes.
bool IsAllowed(const UserDataPersistent& player, const char* consent_key) {
    return !Preferences::GetInt(RefusalOf(consent_key)) &&
           (!player.bools.Get(ConsentKeys::kNeeded) || player.bools.Get(consent_key));
}

// --- The game's own question

bool ConsentPanelManager::IsEEUU() {
    return std::ranges::count(kRegionsThatAsk, platform.device->Region()) > 0;
}

void ConsentPanelManager::Started() {
    using Self = ConsentPanelManager;
    // Elsewhere the question is over at once, and kNeeded stays as the save has it.
    if (!IsEEUU())
        return _consent_done->Raise(name());
    // The top buttons of the first two pages allow both uses, and the bottom ones lead one page
    // deeper. On the third page the top button takes the toggles as they stand, and the bottom one
    // goes back to the second page.
    _pages[0].button_top->on_click.Add(this, &Self::ConsentGivenFull);
    _pages[0].button_bottom->on_click.Add(this, &Self::ShowPanel2);
    _pages[1].button_top->on_click.Add(this, &Self::ConsentGivenFull);
    _pages[1].button_bottom->on_click.Add(this, &Self::ShowPanel3);
    _pages[2].button_top->on_click.Add(this, &Self::ConsentGivenToggles);
    _pages[2].button_bottom->on_click.Add(this, &Self::ShowPanel2);
    // The flags are part of the save, so none is read or set before it is loaded.
    _user_data_persistent_container->data->IsLoaded({this, &Self::CheckShowConsentFlow});
}

void ConsentPanelManager::CheckShowConsentFlow() {
    DataByName<bool>& answers = _user_data_persistent_container->data->bools;
    answers.Set(ConsentKeys::kNeeded, true);
    // The save may be older than the refusals on the device, so these are written into it again.
    // It works one way only: where no refusal is stored, the flag is left alone and not turned to
    // true.
    for (const char* key : {ConsentKeys::kAnalytics, ConsentKeys::kAdvertising})
        if (Preferences::GetInt(RefusalOf(key)))
            answers.Set(key, false);
    // The links are made even for a player who has answered, since AskAgain can still bring up the
    // panel. Setup comes before the first Get because it gives the pool its model and its parent.
    auto& links = _url_content_transform->Add<ObjectPoolerUI>();
    links.Setup(_url_button_model, _url_content_transform.get());
    for (const std::string& url : _urls) {
        SceneObject& link = *links.Get();
        link.SetActive(true);
        link.Get<URLButton>()->SetURL(url);
        link.GetBelow<Label>(true)->SetText(url);
    }
    if (answers.Get(ConsentKeys::kRequested))
        _consent_done->Raise(name());
    else
        ShowConsentFlow();
}

// Starts the toggles from IsAllowed and not from the bare flags, so that a refusal kept only on
// the device shows as well. Nothing is stored until a button leads to ConsentGiven.
void ConsentPanelManager::AskAgain() {
    const UserDataPersistent& player = *_user_data_persistent_container->data;
    _toggle_1->_bool_to_toggle->SetValue(IsAllowed(player, ConsentKeys::kAnalytics));
    _toggle_2->_bool_to_toggle->SetValue(IsAllowed(player, ConsentKeys::kAdvertising));
    _canvas_group_controller->SetActive(true);
    ShowPanel(3);
    _toggle_1->ForceUpdate();
    _toggle_2->ForceUpdate();
}

void ConsentPanelManager::ShowConsentFlow() {
    _canvas_group_controller->SetActive(true);
    _toggle_1->ForceIsOn();
    _toggle_2->ForceIsOn();
    ShowPanel1();
}

// Pages are numbered from 1 but stored from 0: number 2 raises "show_2", shows _pages[1] and hides
// the other two.
void ConsentPanelManager::ShowPanel(int number) {
    _consent_string->Raise(name(), Format("show_{0}", number));
    for (size_t i = 0; i < _pages.size(); ++i)
        _pages[i].panel->SetActive(int(i) + 1 == number);
}

// Only here do the toggles count. ConsentGivenFull passes true for both, whatever they show.
void ConsentPanelManager::ConsentGivenToggles() {
    ConsentGiven(_toggle_1->status(), _toggle_2->status());
}

// Stores each answer twice, as a flag in the save and turned round on the device: (true, false)
// gives analytics the flag true and refusal 0, advertising the flag false and refusal 1. The 0
// matters too, for it lifts an earlier refusal that IsAllowed would otherwise still obey. All of
// it is written before the events, so that their listeners find the new answers.
void ConsentPanelManager::ConsentGiven(bool analytics, bool advertising) {
    DataByName<bool>& answers = _user_data_persistent_container->data->bools;
    answers.Set(ConsentKeys::kRequested, true);
    answers.Set(ConsentKeys::kAnalytics, analytics);
    answers.Set(ConsentKeys::kAdvertising, advertising);
    Preferences::Set(RefusalOf(ConsentKeys::kAnalytics), int(!analytics));
    Preferences::Set(RefusalOf(ConsentKeys::kAdvertising), int(!advertising));
    _consent_done->Raise(name());  // first, or a withdrawal would be reported under the consent that it ends
    _consent_string->Raise(name(), Format("given_{0}_{1}", analytics, advertising));
    Hide();
}

void ConsentPanelManager::Hide() {
    _canvas_group_controller->SetActive(false);
}

// --- The platform's form

void ConsentFormManager::Started() {
    platform.consent->Update({this, &ConsentFormManager::OnConsentInfoUpdated});
    // Consent from an earlier run may already be enough, so ads need not wait for the update. If
    // that ends in an error, no later callback tries again.
    TryRequestAds();
}

void ConsentFormManager::TryRequestAds() {
    // The flag is exchanged only when ads may be requested, so a try that comes too early leaves
    // the event open for the next one.
    if (platform.consent->CanRequestAds() && !std::exchange(_consent_done_raised, true))
        consent_form_done->Raise(name());
}

void ConsentFormManager::OnConsentInfoUpdated(const MaybeError& error) {
    if (error)
        Log::Error(error->message, this);
    else
        platform.consent->ShowFormIfRequired({this, &ConsentFormManager::OnConsentFormClosed});
}

void ConsentFormManager::OnConsentFormClosed(const MaybeError& error) {
    if (error)
        Log::Error(error->message, this);
    else
        TryRequestAds();
}

void ConsentFormManager::ResetConsent() {
    platform.consent->Reset();
}

// --- In the settings

void ConsentMenuPanel::Started() {
    // The status can change between two visits, so the text is built anew before each showing.
    _canvas_group_controller->OnBeforeShow.Add(this, &ConsentMenuPanel::UpdateText);
}

void ConsentMenuPanel::UpdateText() {
    const ConsentStatus status = platform.consent->Status();
    std::string text = "\n" + StatusLine(status)->text;
    if (status == ConsentStatus::kObtained)
        text += "\n<b>" + td_consent_no_ads->text + "</b>";
    const TranslationData* ads = platform.consent->CanRequestAds() ? td_consent_ads_on : td_consent_ads_off;
    // The direction of the last line is applied to the whole text.
    _text->SetText(text + "\n" + ads->text, ads->is_right_to_left);
}

void UpdateConsentButton::UpdatePrivacyButton() {
    const ConsentStatus status = platform.consent->Status();
    // The label and the click action below both follow from this one flag, so they can't disagree.
    const bool has_options = status == ConsentStatus::kObtained || status == ConsentStatus::kRequired;
    _text->SetText(has_options ? td_settings_consent_update->text : td_privacy_policy->text,
                   td_privacy_policy->is_right_to_left);
    SetClick(*_consent_button, this,
             has_options ? &UpdateConsentButton::ShowPrivacyOptionsForm : &UpdateConsentButton::ShowPrivacyPolicy);
}

void UpdateConsentButton::ShowPrivacyPolicy() {
    Links::Open(_url);
}

void UpdateConsentButton::ShowPrivacyOptionsForm() {
    Log::Message("Showing privacy options form.", this);
    platform.consent->ShowPrivacyOptions({this, &UpdateConsentButton::OnPrivacyOptionsFormDismissed});
}

void UpdateConsentButton::OnPrivacyOptionsFormDismissed(const MaybeError& show_error) {
    Log::Message(name() + " OnPrivacyOptionsFormDismissed", this);
    if (show_error)
        Log::Error("Error showing privacy options form with error: " + show_error->message, this);
    // Also after an error: the button then still matches whatever status the platform now reports.
    UpdatePrivacyButton();
}
