// The button that starts a boost, with a bar for the focus and one for what is left of the boost.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/image.h"
#include "workers/focus_boost.h"

class CanvasGroupController;
class NPCControllers;
class SharedFloat;

struct FocusWidgets {
    Ref<Image> _fill_image, _boost_fill_image;
    Ref<Image> _icon_image;
    Color _active_color, _inactive_color;  // of the icon: during a boost, and else
    Ref<Button> _button;
    Ref<CanvasGroupController> _confirmation_panel;

protected:
    void ShowFocus(const Focus& focus, float part_of_bonus);
};

// One worker's, in his details.
class NPCFocusBoostTapPanel : public Component, public FocusWidgets {
public:
    NEEDS(_fill_image, _boost_fill_image, _icon_image, _button, _confirmation_panel);

    void Show(NPCWorkerController& worker);
    // It forgets him, and stays in sight.
    void Hide() { UnsubscribeFromEvents(); }
    void OnClick();
    void OnBoostUpdated();

protected:
    void Started() override;

private:
    void SubscribeToEvents();
    void UnsubscribeFromEvents();

    Ref<NPCWorkerController> _curr_controller;
};

// One focus for all characters who follow the shared bonus. The more they are, the slower it grows. It shows while a
// boost is on offer.
// In no scene: the game uses NPCFocusBoostTapPanel.
class FocusBoostTapPanel : public Focus, public FocusWidgets {
public:
    SharedFloat* _npc_speed_modifier = nullptr;
    NPCControllers* _active_npc_controllers = nullptr;
    float _boost_value = 0.5f;
    NEEDS(_fill_image, _boost_fill_image, _icon_image, _button, _confirmation_panel, _npc_speed_modifier,
          _active_npc_controllers);

    void IncreaseModifierSmall() { IncreaseModifierAction(0.1f / Crowding()); }
    void IncreaseModifierBig() { IncreaseModifierAction(0.2f / Crowding()); }
    void IncreaseModifierHuge() { IncreaseModifierAction(0.5f / Crowding()); }
    void OnClick() { ActivateBoost(); }
    void UpdateNPCSpeedModifier(float bonus);
    void OutputSpeedModifier() const;

protected:
    void Started() override;
    float Crowding() const override;
    void SetFullBonus() override { UpdateNPCSpeedModifier(_boost_value); }
    void SetBonusByCurve(float left) override { UpdateNPCSpeedModifier(left); }
    void Updated() override;
    void AvailabilityChanged() override;
    void BoostBegan() override { Updated(); }
    void BoostEnded() override { Updated(); }
};
