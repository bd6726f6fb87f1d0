// The people of the garden: workers, who live in a house, and the keeper of the shop. A controller gives its character
// his skills, shows what his FSMController does, and saves him.
#pragma once

#include <string>
#include <vector>

#include "framework/shared_collections.h"
#include "workers/fsm_controller.h"
#include "workers/npc_spawning.h"
#include "workers/npc_templates.h"

class AnimationIndex;
class Animator;
class BuildableObjects;
class ChatBubble;
class GameEventString;
class Item;
class NPCFocusBoost;
class NPCToolManager;
class RisingTextDisplay;
class States;
class StumpHouseBuildingController;

class NPCController : public Component {
public:
    static constexpr const char* kTag = "NPC";  // of what has his collider

    Ref<StatsController> stats_controller;
    Ref<FSMController> fsm_controller;
    State* _start_state = nullptr;
    States* _fsm_states = nullptr;               // those that a save can name
    SharedFloat* _npc_speed_modifier = nullptr;  // a bonus for everybody
    bool _uses_speed_modifier = false;
    bool _uses_interaction_collider = true;
    Ref<ChatBubble> _interaction_chat_bubble;
    Ref<RisingTextDisplay> _rising_text_display;
    Ref<SceneObject> _speed_boost_particle_effect;  // may be none
    GameEventString* _npc_interaction = nullptr;
    UserDataWorldContainer* _user_data_world_container = nullptr;
    UserDataWorldContainer* _user_data_prestige = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    NEEDS(stats_controller, fsm_controller, _start_state, _fsm_states, _interaction_chat_bubble, _rising_text_display,
          _npc_interaction, _user_data_world_container, _user_data_prestige, _tile_grid_manager);

    XPSystemWorld* xp_system = nullptr;  // his own

    // --- Who he is

    NPCDataTemplate* template_() const { return _template; }
    const std::string& template_key() const { return _template->key; }
    std::string display_name() const { return _template->translated_name(); }
    const Sprite* icon() const { return _template->icon; }
    bool is_lost() const { return _is_lost; }
    void SetLost(bool is_lost) { _is_lost = is_lost; }
    Animator* animator() const;

    // --- Coming and going

    virtual void Setup(const NPCSpawnData& npc_spawn_data, SceneObject& character_object);
    virtual void StartFSM(const std::string& state_key, const std::string& target_name);
    virtual void Save();
    virtual void SavePrestige();
    // Back into the pools. The list of all, and his house, still have him.
    virtual void Destroy();

    virtual void HandleClick();
    // For the seconds in which the game was closed.
    virtual void HandleIdleRest(float) {}

    // --- Levels. This is the one that the player buys; experience only allows it.

    int GetLevel() const;
    void LoadLevel();
    void SaveLevel(UserDataWorldContainer* container);
    void ResetLevel();
    void OnLevelUp();
    // It ends a boost until that speaks up again.
    virtual void UpdateStats();

    // A bonus of 0.25 is a quarter faster.
    void UpdateSpeedByValue(float bonus);
    void UpdateSpeedActionByValue(float bonus);
    void UpdateSpeedByModifier() { UpdateSpeedByValue(_npc_speed_modifier->Value()); }

    // --- What one sees

    void Cheer();
    void ShowResourceChange(float amount, const Sprite* icon);
    void UpdateSpeed() { ShowSpeed(fsm_controller->walk_speed_modifier()); }
    void SetAnimationSpeedToZero() { ShowSpeed(0); }
    void UpdateSpeedMultipliers();
    void AnimateWorking(InteractableObject* job);
    // Without a job: all work.
    void AnimateStopWorking(InteractableObject* job);
    void StopAllAnimationIndexes();
    void SetToolActive(const AnimationIndex* animation_index);
    void CheckForInteractionChatBubble();

protected:
    static constexpr float kBubbleSeconds = 2;

    virtual void InstantiateDataAssets(NPCDataTemplate* original);
    virtual State* GetStartState(State* loaded_state, InteractableObject* loaded_target) const;
    virtual void SetAnchored();
    virtual void UpdateName() { object().SetName(object_name()); }
    virtual void SetListeners();
    virtual void RemoveListeners();
    // Until RemoveListeners.
    template <class... Args, class Controller, class Method>
    void Listen(Action<Args...>& notice, const Thing* its_owner, Controller* self, Method method) {
        _stop_listening.Add(its_owner, [&notice, call = notice.Add(self, method)] { notice.Remove(call); });
    }
    // What all characters save; a kind has put its own into the record.
    void SaveRecord();

    Ref<SceneObject> _character_object;
    NPCSpawnData _npc_spawn_data;
    NPCSaveData _npc_save_data;  // as of the last save
    bool _is_loaded = false;

private:
    static constexpr float _run_speed_cutoff = 4;
    static constexpr float _walk_speed_default = 2;
    static constexpr float _speed_mult_max = 2;

    std::string object_name() const { return "npc_controller_" + template_key(); }
    std::string save_key() const { return template_key() + "_save_data"; }
    std::string level_save_key() const { return _template->level_save_key(); }
    std::string xp_save_key() const { return _template->xp_save_key(); }
    int saved_level() const;
    void ShowSpeed(float speed);

    NPCDataTemplate* _template = nullptr;
    Ref<Animator> _animator;
    Ref<NPCToolManager> _npc_tool_manager;
    std::vector<std::string> _curr_animations;  // the animator's flags that are on
    Action<> _stop_listening;
    bool _is_lost = false;
};

// Tires at his work, learns from it, and rests at his house.
class NPCWorkerController : public NPCController {
public:
    Ref<NPCFocusBoost> focus_boost;
    State* _lost_start_state = nullptr;
    GameEventString* _npc_recruited = nullptr;
    SharedHouseController* _main_house = nullptr;  // takes him in when his own is pulled down
    NEEDS(focus_boost, _lost_start_state, _npc_recruited, _main_house);

    Ref<HouseBuildingController> house_controller;
    Action<> on_experience_level;

    void Setup(const NPCSpawnData& npc_spawn_data, SceneObject& character_object) override;
    void Save() override;
    void UpdateStats() override;
    void RecruitLostNPC();

    // He moves in there, and gets up if he rests elsewhere. None changes nothing.
    void UpdateHouse(HouseBuildingController* house);
    void HandleResting();
    // No more than he lacks.
    void AddStamina(float value);
    void FinishRest() { fsm_controller->FinishRest(); }
    void HandleIdleRest(float seconds) override;

    void InteractSuccessful(InteractableObject* job);
    void AddXP(float amount);
    void NotifyLeveledUp() { on_experience_level(); }

protected:
    State* GetStartState(State* loaded_state, InteractableObject* loaded_target) const override;
    void SetAnchored() override;
    void SetListeners() override;
    void RemoveListeners() override;

private:
    void StopListeningToHouse();
    void HandleHouseMoved();
    void HandleHouseGone();

    NPCWorkerDataTemplate* _worker_template = nullptr;
};

// Stands at the stump, and opens the store for whoever taps him.
class NPCShopkeeperController : public NPCController {
public:
    GameEventData* _show_inventory_panel_store = nullptr;
    GameEventData* _show_npc_text_display_store = nullptr;
    GameEventData* _show_headshot_camera = nullptr;
    BuildableObjects* _curr_buildable_objects = nullptr;
    NEEDS(_show_inventory_panel_store, _show_npc_text_display_store, _show_headshot_camera, _curr_buildable_objects);

    void Setup(const NPCSpawnData& npc_spawn_data, SceneObject& character_object) override;
    void HandleClick() override;
    // He goes where his stump goes.
    void UpdateAnchoredPosition();
    void ShowInventoryChange(Item* item, int count);

protected:
    State* GetStartState(State*, InteractableObject*) const override { return _start_state; }
    void SetAnchored() override { UpdateAnchoredPosition(); }
    void SetListeners() override;

private:
    Ref<StumpHouseBuildingController> _house_controller;
    NPCShopkeeperDataTemplate* _shopkeeper_template = nullptr;
};

// All who are in the garden, also the lost ones and the shopkeeper.
class NPCControllers : public SharedObservableList<Ref<NPCController>> {};
