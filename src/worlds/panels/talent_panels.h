// The talents screen: all talents, one of them with its button, and the question whether to take them all back.
#pragma once

#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class CanvasGroupController;
class Currency;
class ExecutionState;
class GameEvent;
class GameEventData;
class GridContentResizer;
class GridSections;
class IdleButton;
class ObjectPoolerUI;
class SlicedFillImageUI;
class TalentData;
class TalentDatas;
class TranslationData;

class TalentSlotPanel : public Component {
public:
    Ref<Button> _button;
    Ref<Label> _display_name;
    Ref<Label> _level_text;  // the tier; talents of one tier need none
    Ref<Image> _image;
    Ref<SlicedFillImageUI> _sliced_fill_image_ui;
    Ref<SceneObject> _lock_panel;  // shown until it is raised for the first time
    Ref<SceneObject> _max_highlight;
    Color _active_color, _tier_up_color;
    GameEventData* _show_talent_info_panel = nullptr;
    NEEDS(_button, _display_name, _image, _sliced_fill_image_ui, _lock_panel, _max_highlight, _show_talent_info_panel);

    void Setup(TalentData* talent_data);
    void UpdateContent();
    void OnClick();

protected:
    void Started() override;
    void Destroyed() override;

private:
    TalentData* _talent_data = nullptr;
};

class TalentsPanel : public Component {
public:
    Ref<ObjectPoolerUI> _object_pooler_ui;
    Ref<GridContentResizer> _resizer;
    TalentDatas* _talent_datas = nullptr;
    ExecutionState* _execution_state = nullptr;
    Ref<Button> _refund_button;  // grey while no token is spent
    Currency* _currency_tokens_reawakening = nullptr;
    GameEvent* _show_talent_refund_confirm_panel = nullptr;
    NEEDS(_object_pooler_ui, _resizer, _talent_datas, _execution_state, _refund_button, _currency_tokens_reawakening,
          _show_talent_refund_confirm_panel);

    void Setup();
    void UpdateContent();
    void Refund();  // only asks
    void RefundHappened() { UpdateContent(); }

protected:
    void Started() override;

private:
    void UpdateRefundButton();

    std::vector<Ref<TalentSlotPanel>> _talent_slots;
};

class TalentInfoPanel : public Component {
public:
    Ref<IdleButton> _idle_button;
    Ref<Label> _display_name, _description;
    Ref<Label> _aside;  // for the end of a description that stands in brackets
    Ref<Image> _image;
    Ref<CanvasGroupController> _canvas_group_controller;
    NEEDS(_idle_button, _display_name, _description, _aside, _image, _canvas_group_controller);

    void Show(TalentData& talent_data);
    void UpdateContent();
    void Hide();

private:
    TalentData* _talent_data = nullptr;
};

// For gems, all talents and all levels of the workers are taken back, and the player has every token again.
class TalentRefundConfirmPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Button> _button;
    Ref<Label> _button_text, _button_cost_text, _description_text;
    TalentDatas* _talent_datas = nullptr;
    Currency* _currency_tokens_reawakening = nullptr;
    Currency* _currency_gems_boost = nullptr;
    GameEvent* _talent_refund_happened = nullptr;
    GameEvent* _reset_npc_levels = nullptr;
    TranslationData* _td_map_discovered = nullptr;
    GridSections* _grid_sections = nullptr;
    float refund_cost_per_map = 100;  // the price is the number of open sections to this power
    NEEDS(_canvas_group_controller, _button, _button_text, _button_cost_text, _description_text, _talent_datas,
          _currency_tokens_reawakening, _currency_gems_boost, _talent_refund_happened, _reset_npc_levels,
          _td_map_discovered, _grid_sections);

    void Show();
    void Hide();
    float GetCost() const;
    void UpdateContent();
    void UpdateDescriptionText();
    void Refund();

protected:
    void Started() override;
};
