// Bouncing arrows show what to touch while a step of the tutorial runs. A target waits for its step and asks for an
// arrow, or lets a finder ask for one on each thing of a kind. A shower hands them out; they go back when the step is
// done.
#pragma once

#include <vector>

#include "engine/data/asset.h"
#include "engine/scene/routine.h"
#include "framework/object_pools.h"
#include "ui/widgets/bouncing_arrow_data.h"

class BuildableObjects;
class BuildingType;
class Button;
class ExecutionState;
class FloraData;
class GameEvent;
class GameEventData;
class LootData;
class Payload;
class RepeatedAnimations;
class SharedDictionaryStringBool;
class SharedFloraControllers;
class SharedLootControllers;
class SharedTutorialStates;
class TutorialStateData;

// --- When an arrow shows, and how

class BouncingArrowTargetData : public Asset {
public:
    TutorialStateData* state_to_trigger_on = nullptr;
    Vec3 offset_from_center{0};
    Vec3 arrow_rotation{0};   // degrees; without any it points down
    float delay_to_show = 0;  // seconds

    void Fields(FieldList& field) override;
};

class BouncingArrowFloraTargetData : public BouncingArrowTargetData {
public:
    FloraData* flora_data = nullptr;
    bool mature_only = false;

    void Fields(FieldList& field) override;
};

class BouncingArrowLootTargetData : public BouncingArrowTargetData {
public:
    LootData* loot_data = nullptr;

    void Fields(FieldList& field) override;
};

class BouncingArrowBuildableObjectTargetData : public BouncingArrowTargetData {
public:
    BuildingType* building_type = nullptr;

    void Fields(FieldList& field) override;
};

// --- What is pointed at

// Asks for an arrow on its own object, unless it has an action.
class BouncingArrowTargetController : public Component {
public:
    BouncingArrowTargetData* _data = nullptr;
    GameEventData* _show_arrow = nullptr;  // carries a BouncingArrowData
    SharedDictionaryStringBool* _shared_state_status = nullptr;
    SharedTutorialStates* _shared_active_states = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_shared_state_status, _shared_active_states, _execution_state);

    void Setup(BouncingArrowTargetData* data, Callback<BouncingArrowTargetData*> action);
    void Clear() { _action = {}; }

private:
    void Started() override;
    void Destroyed() override;
    void Register();
    void SetupArrow();
    void AskForArrow();

    bool _registered_actions = false;
    Callback<BouncingArrowTargetData*> _action;
};

class BouncingArrowFinder : public Component {
public:
    std::vector<BouncingArrowTargetData*> _target_data;  // those of another kind find nothing
    Ref<ObjectPoolerWorld> _object_pooler;               // of targets
    GameEventData* _show_arrow = nullptr;
    NEEDS(_object_pooler, _show_arrow);

private:
    void Started() override;
    void Spawn(BouncingArrowTargetData* data);
    virtual std::vector<SceneObject*> Find(const BouncingArrowTargetData* data) const = 0;
};

class BouncingArrowFloraManager : public BouncingArrowFinder {
public:
    SharedFloraControllers* _active_flora_controllers = nullptr;

private:
    std::vector<SceneObject*> Find(const BouncingArrowTargetData* data) const override;
};

class BouncingArrowLootManager : public BouncingArrowFinder {
public:
    SharedLootControllers* _shared_loot_controllers = nullptr;

private:
    std::vector<SceneObject*> Find(const BouncingArrowTargetData* data) const override;
};

class BouncingArrowBuildableObjectManager : public BouncingArrowFinder {
public:
    BuildableObjects* _curr_buildable_objects = nullptr;

private:
    std::vector<SceneObject*> Find(const BouncingArrowTargetData* data) const override;
};

// A widget that stays in its place. It calls the screen's one loose arrow there, until the step is done or one of the
// buttons is pressed.
class ArrowTarget : public Component {
public:
    TutorialStateData* _state_to_trigger_on = nullptr;
    Vec3 _offset_from_center{0}, _arrow_rotation{0};
    GameEventData* _show_arrow = nullptr;  // carries position and rotation
    GameEvent* _dismiss_arrow = nullptr;
    std::vector<Ref<Button>> _buttons_to_dismiss_on_click;
    NEEDS(_show_arrow, _dismiss_arrow);

    void SetupArrow();
    void DismissArrow();

private:
    void Started() override;
    void Destroyed() override;

    bool _registered_actions = false;
    bool _is_active = false;
};

// --- The arrows

// It hangs below what it points at, and so moves and hides with that.
class BouncingArrow : public Component {
public:
    Ref<SceneObject> _pointer;  // what is turned: the animation has a rotation of its own
    NEEDS(_pointer);

    virtual void Setup(const BouncingArrowData& data, Callback<SceneObject*> return_function);
    void Show();
    void DismissArrow();
    void BounceAfterDelay();

protected:
    TutorialStateData& step() const { return *_bouncing_arrow_data.data->state_to_trigger_on; }
    virtual RepeatedAnimations& animations() const = 0;
    virtual void Animate() = 0;

    bool _is_active = false;

private:
    BouncingArrowData _bouncing_arrow_data;
    Callback<SceneObject*> _return_function;
};

class BouncingArrowController : public BouncingArrow {
public:
    Ref<class ObjectAnimations3D> _object_animations;

    void Setup(const BouncingArrowData& data, Callback<SceneObject*> return_function) override;

private:
    void Enabled() override;
    RepeatedAnimations& animations() const override;
    void Animate() override;
};

class BouncingArrowControllerUI : public BouncingArrow {
public:
    Ref<class ButtonAnimations> _button_animations;

private:
    RepeatedAnimations& animations() const override;
    void Animate() override;
};

class BouncingArrowManager : public Component {
public:
    Ref<ObjectPoolerWorld> _object_pooler;
    NEEDS(_object_pooler);

    void ShowArrowWorldSpace(const Payload& bouncing_arrow_data);
    void DismissArrow(SceneObject* arrow) { _object_pooler->Return(arrow); }
};

class BouncingArrowManagerUI : public Component {
public:
    Ref<ObjectPoolerUI> _object_pooler_ui;
    NEEDS(_object_pooler_ui);

    void ShowArrowScreenSpace(const Payload& bouncing_arrow_data);
    void DismissArrow(SceneObject* arrow) { _object_pooler_ui->Return(arrow); }
};
