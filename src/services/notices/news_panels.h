// Where the player reads the news, and learns that there is a newer version of the app.
#pragma once

#include <string>

#include "services/notices/title_news.h"
#include "ui/panels/modal_window.h"

class LoadingEllipses;
class QuietMoment;
class TranslationData;

// Comes up by itself once for the newest entry of a category.
class TitleNewsPanel : public Component {
public:
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    SharedTitleNewsData* _title_news_data = nullptr;
    Ref<Label> _subtitle, _content;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Button> _refresh_button;
    Ref<SceneObject> _loading_overlay;
    Ref<LoadingEllipses> _loading_ellipses;
    Ref<QuietMoment> _quiet_moment;
    TranslationData* _reason_for_no_news = nullptr;
    TranslationData* _td_no_news_received = nullptr;  // when no answer came in time
    NEEDS(_user_data_persistent, _title_news_data, _subtitle, _content, _canvas_group_controller, _refresh_button,
          _loading_overlay, _loading_ellipses, _quiet_moment, _reason_for_no_news, _td_no_news_received);

    void ShowTitleNews();
    void RefreshNews() { _title_news_data->RequestUpdatedData(true); }

protected:
    void Started() override;

private:
    void HandleRequestState(RequestState state);
    void HandleEntries(const TitleNewsData& data);
    const std::string& WhyNoNews() const;
    bool HasUnreadNews() const;
    void ShowUnreadNewsSoon();
};

// A button that is there while the newest entry speaks of a newer version.
class UpdateIsAvailableDisplay : public Component {
public:
    std::string store_page_url;
    SharedTitleNewsData* _title_news_data = nullptr;
    GameEventData* _show_modal_window = nullptr;
    TranslationData *_td_update_available = nullptr, *_td_update = nullptr, *_td_cancel = nullptr;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Button> _button;
    Ref<Image> _icon;
    NEEDS(_title_news_data, _show_modal_window, _td_update_available, _td_update, _td_cancel, _canvas_group_controller,
          _button, _icon);

protected:
    void Started() override;

private:
    void CheckVersion(const TitleNewsData& data);
    void ShowWindow();

    ModalWindowOptions _modal_options;
};
