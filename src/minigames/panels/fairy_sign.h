// The sign that a fairy is somewhere in the garden. It tells what she says, and leads to her.
#pragma once

#include <vector>

#include "engine/canvas/button.h"

class CanvasGroupController;
class GameEventData;
class TreasureGoblinController;

class TreasureGoblinIsActiveDisplay : public Component {
public:
    Ref<Image> _icon, _glow;
    Ref<HoldButton> _hold_button;
    Ref<CanvasGroupController> _canvas_group_controller;
    GameEventData* _close_other_exclusive_canvas_groups = nullptr;
    GameEventData* _move_camera_to_position = nullptr;
    NEEDS(_icon, _glow, _hold_button, _canvas_group_controller, _close_other_exclusive_canvas_groups,
          _move_camera_to_position);

    void OnTreasureGoblinSpawned(TreasureGoblinController& fairy);
    void OnTreasureGoblinReturned(TreasureGoblinController& fairy);

protected:
    void Started() override;

private:
    void ShowFirst();
    void LeadToFirst();

    std::vector<Ref<TreasureGoblinController>> _treasure_goblin_controllers;  // in the order of their coming
};
