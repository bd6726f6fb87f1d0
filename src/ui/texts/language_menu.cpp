/*
 * Lists the languages that are loaded and active, and switches to the one clicked. A click sets
 * the new language, asks for a save, and reloads the app only if the save hasn't failed.
 */
#include "ui/texts/language_menu.h"

#include "framework/event_channels.h"
#include "framework/shared_values.h"
#include "ui/lists/grid_resizers.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"

void LanguageSelectionPanel::Setup(TranslationLanguage& language, bool is_current) {
    _translation_language = &language;
    _button->SetSelected(is_current);
    _name->SetText(language.display_name);
}

void LanguageSelectionPanel::Started() {
    // Reads what Setup has set, so Setup must run first; the menu calls it before it activates the
    // option.
    if (_button->selected())
        _button->on_click.RemoveAll();
    else
        SetClick(*_button, this, &LanguageSelectionPanel::OnClick);
}

void LanguageSelectionPanel::OnClick() {
    _translation_manager->SetNewLanguage(*_translation_language);
    _request_save->Raise(name());
    // Read straight after Raise, so the save's outcome must be known by then. On failure the
    // language is set back to curr_language.
    if (_save_has_failed->Value())
        _translation_manager->SetNewLanguage(*_translation_manager->curr_language);
    else
        _reload_app_game_event->Raise(name());
}

void LanguageSettingsMenuPanel::Started() {
    _canvas_group_controller->OnBeforeShow.Add(this, &LanguageSettingsMenuPanel::Setup);
}

void LanguageSettingsMenuPanel::Setup() {
    if (!_language_selection_panels.empty())
        return;
    for (TranslationLanguage* language : _languages->Value())
        if (language->IsLoadedAndActive()) {
            auto* option = _object_pooler_ui->Get<LanguageSelectionPanel>();
            option->Setup(*language, language == _translation_manager->curr_language);
            option->object().SetActive(true);
            _language_selection_panels.push_back(option);
        }
    _content_resizer->Do();
}
