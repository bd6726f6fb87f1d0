// The sign that a fairy is somewhere in the garden. It tells what she says.
#pragma once

#include <vector>

#include "engine/canvas/button.h"

class CanvasGroupController;
class TreasureGoblinController;

class TreasureGoblinIsActiveDisplay : public Component {
public:
    Ref<Image> _icon, _glow;
    Ref<HoldButton> _hold_button;
    Ref<CanvasGroupController> _canvas_group_controller;
    NEEDS(_icon, _glow, _hold_button, _canvas_group_controller);

    void OnTreasureGoblinSpawned(TreasureGoblinController& fairy);
    void OnTreasureGoblinReturned(TreasureGoblinController& fairy);

protected:
    void Started() override;

private:
    void ShowFirst();
    void ShowTooltip();

    std::vector<Ref<TreasureGoblinController>> _treasure_goblin_controllers;  // in the order of their coming
};
