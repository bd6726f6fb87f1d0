// Where the player chooses his language. The game starts anew then, since every text is in it.
#pragma once

#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "framework/object_pools.h"
#include "ui/panels/panels.h"

class FlexibleGridContentResizer;
class SharedBool;
class TranslationLanguage;
class TranslationLanguages;
class TranslationManager;

class LanguageSelectionPanel : public Component {
public:
    Ref<Label> _name;
    Ref<Button> _button;  // selected for the language in use, which can't be chosen again
    TranslationManager* _translation_manager = nullptr;
    GameEvent* _request_save = nullptr;
    SharedBool* _save_has_failed = nullptr;  // then all stays as it is
    GameEvent* _reload_app_game_event = nullptr;
    NEEDS(_name, _button, _translation_manager, _request_save, _save_has_failed, _reload_app_game_event);

    void Setup(TranslationLanguage& language, bool is_current);
    void OnClick();

protected:
    void Started() override;

private:
    TranslationLanguage* _translation_language = nullptr;
};

class LanguageSettingsMenuPanel : public Component {
public:
    TranslationLanguages* _languages = nullptr;
    Ref<ObjectPoolerUI> _object_pooler_ui;  // of LanguageSelectionPanel
    Ref<FlexibleGridContentResizer> _content_resizer;
    Ref<CanvasGroupController> _canvas_group_controller;
    TranslationManager* _translation_manager = nullptr;
    NEEDS(_languages, _object_pooler_ui, _content_resizer, _canvas_group_controller, _translation_manager);

    // Once; more often does nothing.
    void Setup();

protected:
    void Started() override;

private:
    std::vector<Ref<LanguageSelectionPanel>> _language_selection_panels;
};
