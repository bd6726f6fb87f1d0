/*
 * Drives the dialogs in which a garden is linked to a social login, compared with the one stored
 * there, or unlinked. What the panel offers is worked out afresh in ShowProblem from the link
 * flag, the awaited save and the backend's records. When the login has a save already, ShowChoice
 * fetches it, and Compare keeps both summaries in _device and _cloud, where the later questions
 * look for their warnings. Each decision ends in Send, which covers the screen, and
 * HandleRequestEnded uncovers it with the outcome.
 */
#include "services/account/account_panel.h"

#include "app/app_manager.h"
#include "engine/core/format.h"
#include "engine/data/json.h"
#include "engine/platform/platform.h"
#include "engine/platform/social.h"
#include "framework/number_display.h"
#include "framework/routines.h"
#include "input/external_data.h"
#include "services/backend_manager.h"
#include "texts/account.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"

namespace {

// Without a text it takes no room.
void Write(Label& label, const TranslationData* text) {
    label.object().SetActive(text != nullptr);
    if (text)
        label.SetText(text->text, text->is_right_to_left);
}

// Null means no warning. With 5 hours given up for 2 kept it warns; with equal times, or with
// nothing to give up, it doesn't.
const TranslationData* WarningOfGivingUp(const std::optional<SaveSummary>& given_up, const SaveSummary& kept) {
    const TranslationData* warning = td_account_played_longer;
    return given_up && given_up->played > kept.played ? warning : nullptr;
}

}  // namespace

void SecondThought::Ask(const TranslationData* question, const TranslationData* yes, const TranslationData* warning,
                        Callback<> then) {
    Write(*_text, question);
    Write(*_warning, warning);
    Write(*_yes_button->object().GetBelow<Label>(true), yes);
    _then = std::move(then);
    _yes_button->SetInteractable(false);
    // The delay of an earlier question has to end here, or it would enable the button too early
    // for this one.
    _thinking.Stop();
    _thinking = RoutineHelpers::DoAfterDelay(this, _seconds_to_think, [this] { _yes_button->SetInteractable(true); });
    _canvas_group_controller->SetActive(true);
}

void SecondThought::Confirm() {
    _canvas_group_controller->SetActive(false);
    // The callback is taken out before it runs, so it may ask a new question without having that
    // answer cleared afterwards.
    std::exchange(_then, {})();
}

void AccountPanel::Column::Show(const std::optional<SaveSummary>& save) const {
    if (!save) {
        for (const Ref<Label>& label : {saved, played, plants, prestiges, lumen, gems})
            label->SetText("–");
        return;
    }
    // The two clocks are read a moment apart, so the difference is rounded to whole minutes:
    // 119.9999 becomes 120, which makes 7200 seconds.
    const double ahead_of_utc = std::round((Clock::LocalNow() - Clock::UtcNow()).TotalMinutes()) * 60;
    saved->SetText(Format(td_account_date->text, save->saved.AddSeconds(ahead_of_utc)));
    // Hours don't turn into days: 125 minutes give 2:05, and 1500 give 25:00.
    played->SetText(Format("{0}:{1:D2}", int(save->played.TotalMinutes()) / 60, int(save->played.TotalMinutes()) % 60));
    plants->SetText(std::to_string(save->plants));
    prestiges->SetText(std::to_string(save->prestiges));
    lumen->SetText(DisplayNumberConverter::ConvertNumber(save->lumen, 0));
    gems->SetText(DisplayNumberConverter::ConvertNumber(save->gems, 0));
}

void AccountPanel::Started() {
    _canvas_group_controller->OnBeforeShow.Add(this, &AccountPanel::Refresh);
    _backend_manager->OnSocialRequestEnded.Add(this, &AccountPanel::HandleRequestEnded);
    UpdateEntry();
}

void AccountPanel::UpdateEntry() {
    // A linked player keeps the entry even when the platform has no token for him.
    _entry->SetActive(_external_data->enable_cloud_save &&
                      (_social_account_is_linked->Value() || !platform.social->Token().empty()));
}

void AccountPanel::ShowIfSaveIsAwaited() {
    if (_app_manager->awaits_cloud_save())
        _canvas_group_controller->SetActive(true);
}

void AccountPanel::ShowProblem(const TranslationData* problem) {
    const bool is_linked = _social_account_is_linked->Value(), waits = _app_manager->awaits_cloud_save();
    // An account that gets no saves in this run would be linked with an old garden, or with none.
    const bool is_ready = !waits && _backend_manager->HasSeenRecords();
    if (is_ready)
        Write(*_status, is_linked ? td_account_linked : td_account_not_linked);
    else
        Write(*_status, waits ? td_account_save_awaited : td_account_offline);
    Write(*_problem, problem);
    // At most one of the two buttons shows, and neither while the panel isn't ready.
    _link_button->object().SetActive(is_ready && !is_linked);
    _unlink_button->object().SetActive(is_ready && is_linked);
}

void AccountPanel::ShowChoice() {
    // Compare leaves this cover up; it is HandleRequestEnded that lowers it.
    _cover->SetActive(true);
    _backend_manager->GetSocialAccountRecords({this, &AccountPanel::Compare});
}

void AccountPanel::Compare(const BackendRecords& records) {
    try {
        // When this throws, _cloud keeps its former value and the choice isn't opened.
        _cloud = SaveSummary::Of(records, *_data_manager);
    } catch (const JsonError& error) {
        Log::Warning(Format("The save of the social login can't be read: {0}", error.what()), this);
        return ShowProblem(td_account_failed);
    }
    _device = SaveSummary::OfThisDevice(*_data_manager);
    _device_column.Show(_device);
    _cloud_column.Show(_cloud);
    // AskToKeepCloud reads _cloud without a check and relies on this button being dead when there
    // is none.
    _keep_cloud_button->SetInteractable(_cloud.has_value());
    _canvas_group_controller->SetActive(false);
    _choice->SetActive(true);
}

void AccountPanel::AskToUnlink() {
    _second_thought->Ask(td_account_unlink_question, td_account_unlink, nullptr, {this, &AccountPanel::Send, unlink});
}

void AccountPanel::AskToKeepDevice() {
    // _cloud may be empty here, and then no warning appears.
    _second_thought->Ask(td_account_device_question, td_account_keep_device, WarningOfGivingUp(_cloud, _device),
                         {this, &AccountPanel::Send, keep_device});
}

void AccountPanel::AskToKeepCloud() {
    _second_thought->Ask(td_account_cloud_question, td_account_keep_cloud, WarningOfGivingUp(_device, *_cloud),
                         {this, &AccountPanel::Send, keep_cloud});
}

// The save comes first: it is what is linked, what is compared, and what he has if anything goes wrong.
void AccountPanel::Send(Callback<> request) {
    _request_cloud_save->Raise(name());
    _choice->SetActive(false);
    _canvas_group_controller->SetActive(true, true);
    // The cover goes up before the request starts. If a request ended at once, a cover raised
    // after it would stay.
    _cover->SetActive(true);
    request();
}

void AccountPanel::HandleRequestEnded(bool has_succeeded) {
    _cover->SetActive(false);
    const TranslationData* problem = td_account_failed;
    // This also reads the link flag again, so the buttons follow what the request has changed.
    ShowProblem(has_succeeded ? nullptr : problem);
}
