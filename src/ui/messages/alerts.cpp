/*
 * Shows short messages in two ways. AlertSystem passes a text to its one AlertController, which
 * restarts a pop-up animation and fades out when that ends. AlertPanel takes its text from a
 * payload instead and hides after a time that grows with the number of lines.
 */
#include "ui/messages/alerts.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/scene/routine.h"
#include "ui/texts/translations.h"

void AlertController::SetText(std::string_view text) {
    _content->SetText(text);
    CheckForOverflowSize();
}

void AlertController::SetText(const TranslationData& translation_data) {
    _content->SetRightToLeft(translation_data.is_right_to_left);
    SetText(translation_data.text);
}

void AlertController::CheckForOverflowSize() {
    _content->object().SetActive(!_content->text().empty());
    // The width limit is on only above the character limit: at a limit of 40, 40 characters leave
    // it off and 41 turn it on.
    _layout_element->SetEnabled(int(TextLength(_content->text())) > _character_wrap_limit);
}

void AlertController::SetActive(bool active, bool instant) {
    // Coming up is instant whatever the caller says; only hiding can fade.
    _canvas_group_controller->SetActive(active, active || instant);
    // Before the early return, so that hiding also stops a pop-up that is still running.
    _animation.Kill();
    if (!active)
        return;
    SceneObject& alert = object();
    alert.SetLocalScale(_animate_in_starting_scale);
    // The last alert may have been stopped halfway through its drift.
    alert.SetLocalPosition(_starting_location);
    Sequence pop;
    pop.Append(Tweens::Scale(alert, _animate_in_max_scale, double(_scale_in_duration)).Eased(_scale_in_ease));
    pop.Append(Tweens::Scale(alert, 1, double(_scale_bounce_duration)).Eased(_scale_bounce_ease));
    // Runs alongside the scaling: by default the scaling ends at 1 s, while the drift lasts from
    // 0.25 to 3.25 s.
    pop.Insert(double(_movement_start_time),
               Tweens::LocalY(alert, _starting_location.y + _animate_y_movement, double(_movement_duration)));
    pop.Interval(double(_wait_after_duration));
    _animation = pop.Eased(_movement_ease).OnComplete(this, &AlertController::SetActive, false, false);
}

// None without one, and says so.
AlertSystem* AlertSystem::WithAlert() {
    AlertSystem* system = Instance();
    if (system && system->_alert)
        return system;
    Log::Warning("[AlertSystem] Instance is null");
    return nullptr;
}

template <class Text>
void AlertSystem::ShowAny(const Text& text) {
    if (AlertSystem* system = WithAlert()) {
        system->_alert->SetText(text);
        system->_alert->SetActive(true, true);
    }
}

// The header's Show functions call this template, but its body is only here, so both kinds must be
// instantiated.
template void AlertSystem::ShowAny(const std::string_view& text);
template void AlertSystem::ShowAny(const TranslationData& text);

void AlertSystem::Hide() {
    if (AlertSystem* system = WithAlert())
        system->_alert->SetActive(false, true);
}

void AlertPanel::ShowAlert(const Payload& text) {
    const auto* said = text.As<std::string>();
    if (!said)
        return;
    _text->SetText(*said);
    SetActive(true);
    // Wrapped height over unwrapped height: 60 over 20 makes 3 lines, and so 6 seconds at 2 a
    // line.
    const float lines = _text->ContentSize(_text->rectangle().width()).y / _text->ContentSize(RichText::kAnyWidth).y;
    // Else the countdown of the previous text would hide this one too early.
    _hiding.Stop();
    _hiding = StartRoutine(HideLater(_delay_before_setting_inactive * std::max(1.0f, lines)));
}

Routine AlertPanel::HideLater(float delay) {
    co_await Wait::RealSeconds(double(delay));
    SetActive(false);
}
