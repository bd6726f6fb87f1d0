// What the player allows: the game asks him itself where the law wants it, and the platform may have a form of its own.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/platform/service.h"

class CanvasGroupController;
class CheckBoxController;
class GameEvent;
class GameEventString;
class Template;
class UserDataPersistent;
class UserDataPersistentContainer;

// Among the flags of the save.
namespace ConsentKeys {
inline constexpr const char* kNeeded = "consent_needed";
inline constexpr const char* kRequested = "consent_requested";  // he has answered
inline constexpr const char* kAnalytics = "consent_analytics";
inline constexpr const char* kAdvertising = "consent_advertising";
}  // namespace ConsentKeys

// Analytics or advertising. It holds only once the question is done with: before, nobody has found that it is needed.
bool IsAllowed(const UserDataPersistent& player, const char* consent_key);

// Asks once, on up to three pages: in short, at length, and one by one.
class ConsentPanelManager : public Component {
public:
    struct Page {
        Ref<SceneObject> panel;
        Ref<Button> button_top, button_bottom;
    };
    std::array<Page, 3> _pages;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<CheckBoxController> _toggle_1, _toggle_2;  // analytics, advertising
    std::vector<std::string> _urls;
    const Template* _url_button_model = nullptr;
    Ref<SceneObject> _url_content_transform;
    UserDataPersistentContainer* _user_data_persistent_container = nullptr;
    GameEvent* _consent_done = nullptr;
    GameEventString* _consent_string = nullptr;
    NEEDS(_canvas_group_controller, _toggle_1, _toggle_2, _url_button_model, _url_content_transform,
          _user_data_persistent_container, _consent_done, _consent_string);

    static bool IsEEUU();
    // The third page, with his answers as they stand.
    void AskAgain();

protected:
    void Started() override;

private:
    void CheckShowConsentFlow();
    void ShowConsentFlow();
    void ShowPanel(int number);
    void ShowPanel1() { ShowPanel(1); }
    void ShowPanel2() { ShowPanel(2); }
    void ShowPanel3() { ShowPanel(3); }
    void ConsentGivenFull() { ConsentGiven(true, true); }
    void ConsentGivenToggles();
    void ConsentGiven(bool analytics, bool advertising);
    void Hide();
};

class ConsentFormManager : public Component {
public:
    GameEvent* consent_form_done = nullptr;  // once, when ads may be requested
    NEEDS(consent_form_done);

    // For developers.
    void ResetConsent();

protected:
    void Started() override;

private:
    void TryRequestAds();
    void OnConsentInfoUpdated(const MaybeError& error);
    void OnConsentFormClosed(const MaybeError& error);

    bool _consent_done_raised = false;
};

// Tells what the platform knows of the player's consent.
class ConsentMenuPanel : public Component {
public:
    Ref<Label> _text;
    Ref<CanvasGroupController> _canvas_group_controller;
    NEEDS(_text, _canvas_group_controller);

protected:
    void Started() override;

private:
    void UpdateText();
};

// Leads to the platform's privacy options, or where there are none, to the privacy policy.
class UpdateConsentButton : public Component {
public:
    Ref<Button> _consent_button;
    Ref<Label> _text;
    std::string _url;
    NEEDS(_consent_button, _text);

    void UpdatePrivacyButton();

protected:
    void Started() override { UpdatePrivacyButton(); }

private:
    void ShowPrivacyPolicy();
    void ShowPrivacyOptionsForm();
    void OnPrivacyOptionsFormDismissed(const MaybeError& show_error);
};
