/*
 * Presents the newest entry of the shared news data in two ways, as a panel to read and as a hint
 * that a newer app exists. Both listen for changed entries and also look at the present data when
 * they start. The panel shows an entry at once or waits for a quiet moment, and notes in the save
 * what it has shown, so the same entry doesn't come up by itself again.
 */
#include "services/notices/news_panels.h"

#include "engine/device/links.h"
#include "persistence/save_containers.h"
#include "services/notices/quiet_moment.h"
#include "ui/texts/translations.h"
#include "ui/widgets/indicators.h"

void TitleNewsPanel::Started() {
    _refresh_button->on_click.Add(this, &TitleNewsPanel::RefreshNews);
    _title_news_data->OnRequestStateChanged.Add(this, &TitleNewsPanel::HandleRequestState);
    _title_news_data->OnTitleNewsEntriesChanged.Add(this, &TitleNewsPanel::HandleEntries);
    // The event tells only of later changes, so the present state is applied by hand.
    HandleRequestState(_title_news_data->Value().request_state);
    ShowUnreadNewsSoon();  // a refresh in an earlier world has had its answer there
}

void TitleNewsPanel::HandleRequestState(RequestState state) {
    const bool waits = state == RequestState::Requested;
    // Stopped in either case, so that a repeated Requested doesn't start a second animation over
    // the first.
    _loading_ellipses->KillAnimation();
    _loading_overlay->SetActive(waits);
    _refresh_button->SetInteractable(!waits);
    if (waits)
        _loading_ellipses->AnimateEllipses();
    // With an entry at hand the content is left alone, since the player may be reading it.
    if (!_title_news_data->Value().newest())
        _content->SetText(WhyNoNews());
}

const std::string& TitleNewsPanel::WhyNoNews() const {
    const bool is_offline = _title_news_data->Value().request_state == RequestState::TimedOut;
    return (is_offline ? _td_no_news_received : _reason_for_no_news)->text;
}

// Shows the entry directly if the player asked for it or has the panel open, and otherwise doesn't
// interrupt him. Without an entry the second branch does nothing, as HasUnreadNews is then false.
void TitleNewsPanel::HandleEntries(const TitleNewsData& data) {
    if (data.newest() && (data.forced_refresh || _canvas_group_controller->is_active()))
        ShowTitleNews();
    else
        ShowUnreadNewsSoon();
}

// The save holds one id per category, and any other id counts as unread, be it higher or lower.
// Entries of "update_notes" must also belong to the very version that is running.
bool TitleNewsPanel::HasUnreadNews() const {
    const TitleNewsEntry* entry = _title_news_data->Value().newest();
    const UserDataPersistent& saved = *_user_data_persistent->data;
    const bool is_new_player = saved.Save_Version.Value() < 2;
    if (!entry || is_new_player || saved.title_news_viewed.Get(entry->category) == entry->news_id)
        return false;
    return entry->category != "update_notes" || entry->version == VersionNumberExtensions::OfThisApp();
}

void TitleNewsPanel::ShowUnreadNewsSoon() {
    if (HasUnreadNews())
        _quiet_moment->Await({this, [this] {
                                  // Asked again because the player may have opened the news, or
                                  // the entry may have changed, during the wait.
                                  if (HasUnreadNews())
                                      ShowTitleNews();
                              }});
}

void TitleNewsPanel::ShowTitleNews() {
    const TitleNewsEntry* entry = _title_news_data->Value().newest();
    _subtitle->SetText(entry ? entry->title : "");
    _content->SetText(entry ? entry->content : WhyNoNews());
    // Counts as read from the moment it is shown, not when the panel is closed.
    if (entry)
        _user_data_persistent->data->title_news_viewed.Set(entry->category, entry->news_id);
    _refresh_button->object().SetActive(!entry);
    _canvas_group_controller->SetActive(true);
}

void UpdateIsAvailableDisplay::Started() {
    _button->on_click.Add(this, &UpdateIsAvailableDisplay::ShowWindow);
    const Callback<> open_store(this, [this] { Links::Open(store_page_url); });
    const Callback<> leave_it(this, [] {});  // without an action the window shows no button
    // Must be built before the first CheckVersion, which fills in content_text; done later, it
    // would overwrite the version there.
    _modal_options = ModalWindowOptions(ModalWindowOptions::Message, _td_update_available->text, _icon->sprite(),
                                        open_store, _td_update->text, false, leave_it, _td_cancel->text);
    _title_news_data->OnTitleNewsEntriesChanged.Add(this, &UpdateIsAvailableDisplay::CheckVersion);
    CheckVersion(_title_news_data->Value());
}

void UpdateIsAvailableDisplay::CheckVersion(const TitleNewsData& data) {
    using namespace VersionNumberExtensions;
    constexpr std::string_view kMark = "<Version>";
    const SemanticVersion newest = data.newest() ? data.newest()->version : SemanticVersion();
    // Starts from the translation each time, because the mark is gone from content_text once it
    // has been replaced. The reference is to content_text, so the translation keeps its mark.
    // Version 2.5.1 appears in bold as 2.5.1.
    std::string& text = _modal_options.content_text = _td_update_available->text;
    if (const size_t mark = text.find(kMark); mark != text.npos)
        text.replace(mark, kMark.size(), Format("<b>{0}.{1}.{2}</b>", newest.major, newest.minor, newest.patch));
    _canvas_group_controller->SetActive(IsVersionNewer(newest, OfThisApp()));
}

void UpdateIsAvailableDisplay::ShowWindow() {
    _show_modal_window->Raise(name(), _modal_options);
}
