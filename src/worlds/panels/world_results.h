// What a world that ends shows: its clock on the way, and its results.
#pragma once

#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class CanvasGroupController;
class GameEvent;
class GameEventString;
class ObjectPoolerUI;
class SharedBool;
class Template;
class TimeData;
class URLButton;
class UserDataPersistentContainer;
class WorldContainer;
class WorldData;
class WorldScoreNone;

// The time that is left, or, where it only counts for the score, the time so far. Other worlds don't show it.
class TimePanel : public Component {
public:
    Ref<Label> _time_text;
    Ref<CanvasGroupController> _canvas_group_controller;
    TimeData* _time_data = nullptr;
    WorldContainer* _world_container = nullptr;
    bool is_countdown = false;
    int max_value = 0;
    NEEDS(_time_text, _canvas_group_controller, _time_data, _world_container);

    void UpdateText();

protected:
    void Started() override;
    void Destroyed() override;

private:
    double _shown_seconds = -1;
};

class WorldConditionKeyValuePanel : public Component {
public:
    Ref<Label> _key_text, _value_text;
    NEEDS(_key_text, _value_text);

    void Set(std::string_view key, std::string_view value);
};

// Closed, it leaves a small sign that brings it back, and the player may go on.
class WorldConditionsPanel : public Component {
public:
    UserDataPersistentContainer* _data_persistent = nullptr;
    WorldContainer* _world_container = nullptr;
    Ref<Label> _text_title, _subtitle_text, _world_over_text;
    Ref<Button> _button_exit, _button_retry, _button_close, _button_clipboard, _button_score_menu;
    Ref<URLButton> _discord_button;  // may be missing
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<CanvasGroupController> _score_canvas_group_controller;
    Ref<CanvasGroupController> _world_over_canvas_group_controller;  // the sign
    GameEvent* _reset_current_world = nullptr;
    GameEvent* _show_world_selection_panel = nullptr;
    GameEvent* _hide_next_wave_indicator = nullptr;
    GameEvent* _prestige_start = nullptr;
    SharedBool* _auto_call_shared_bool = nullptr;
    const Template* _key_value_panel_model = nullptr;
    Ref<SceneObject> _conditions_transform, _score_transform;
    GameEventString* _world_score = nullptr;  // carries the total, in steps of 500
    WorldScoreNone* _world_score_none = nullptr;
    NEEDS(_data_persistent, _world_container, _text_title, _subtitle_text, _world_over_text, _button_exit,
          _button_retry, _button_close, _button_clipboard, _button_score_menu, _canvas_group_controller,
          _score_canvas_group_controller, _world_over_canvas_group_controller, _reset_current_world,
          _show_world_selection_panel, _hide_next_wave_indicator, _prestige_start, _auto_call_shared_bool,
          _key_value_panel_model, _conditions_transform, _score_transform, _world_score, _world_score_none);

    void Load();
    // Also keeps the best total.
    void Show();
    void SetActive(bool active);
    void AddKVPanelToTransform(std::string_view key, std::string_view value, SceneObject* my_transform);
    void CopyToClipboard();

protected:
    void Started() override { Load(); }

private:
    void AddLine(const std::string& key, const std::string& value, SceneObject* list);  // to the clipboard's text, too
    // Both give the total.
    int ShowCompletion(const WorldData& world);
    int ShowScores(const WorldData& world);
    void ShowScoreMenu(bool shown);
    void StopWorldActivity();

    Ref<ObjectPoolerUI> _key_value_panels;
    std::string _clipboard;
    bool _is_loaded = false;
};
