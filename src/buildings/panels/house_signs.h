// What floats over a house: who rests in it, and the button of one that has to be unlocked.
#pragma once

#include <unordered_map>

#include "engine/canvas/button.h"

class CanvasGroupController;
class GameEventString;
class HouseBuildingController;
class NPCWorkerController;
class ObjectPoolerUI;
class SlicedFillImageUI;

// Follows one worker's stamina.
class HouseRestingNPCPanel : public Component {
public:
    Ref<Image> _image;
    Ref<SlicedFillImageUI> _sliced_fill_image;
    NEEDS(_image, _sliced_fill_image);

    // Can be called again for another worker without Hide in between.
    void Show(NPCWorkerController& controller);
    // Runs once from Show and then as the stamina's listener; it needs a worker to be set.
    void UpdateValues();
    // Does nothing without a worker, and leaves _controller as it is.
    void UnregisterListener();
    // Lets go of the worker but doesn't switch the object off; HouseRestingPanel returns it to the
    // pool.
    void Hide();

private:
    Ref<NPCWorkerController> _controller;
};

class HouseRestingPanel : public Component {
public:
    Ref<ObjectPoolerUI> _object_pooler_ui;  // of HouseRestingNPCPanel
    NEEDS(_object_pooler_ui);

    void RegisterWorker(NPCWorkerController& controller);
    void UnRegisterWorker(NPCWorkerController& controller);

private:
    // Finds the row again when a worker leaves. An entry exists from RegisterWorker to
    // UnRegisterWorker.
    std::unordered_map<Ref<NPCWorkerController>, Ref<HouseRestingNPCPanel>> _npc_panels;
};

class HouseControllerUI : public Component {
public:
    Ref<Button> _unlock_button;
    Ref<CanvasGroupController> _unlock_panel;
    GameEventString* _house_purchased_string = nullptr;
    NEEDS(_unlock_button, _unlock_panel, _house_purchased_string);

    void Setup(HouseBuildingController& house_controller);
    void SetUnlockButtonStatus();
    void UpdateButtons() { SetUnlockButtonStatus(); }
    void HandleUnlock();

private:
    void Started() override { _unlock_button->on_click.Add(this, &HouseControllerUI::HandleUnlock); }

    // Setup has to run before the button can be tapped or its status updated, since both use this
    // unchecked.
    Ref<HouseBuildingController> _house_controller;
};
