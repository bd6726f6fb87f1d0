// Fairies in the garden: now and then one comes, hovers near a plant for a while, and is caught with a tap.
#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/routine.h"
#include "input/tap_routing.h"
#include "minigames/fairy_kinds.h"

class GridSections;
class SharedFloraControllers;
class Sound;
class TreasureGoblinAnimationController;

// One fairy. Her look hangs below. It is pooled: a moment after her catch it may be somebody else.
class TreasureGoblinController : public Component {
public:
    void Setup(TreasureGoblinData* treasure_goblin_data, SceneObject* visual_game_object, Callback<> action_on_caught,
               Callback<> action_on_not_caught);
    TreasureGoblinData* treasure_goblin_data() const { return _treasure_goblin_data; }

    // --- She leaves when her time is up
    void SetupReturn();
    void StopReturn() { _return_routine.Stop(); }
    void Return() { _action_on_not_caught(); }

    // --- A press keeps her, and the release catches her
    void OnMouseButtonDown();
    void OnMouseButtonUp();
    bool can_be_caught() const { return _can_be_caught; }
    void MarkAsGone() { _can_be_caught = false; }

private:
    TreasureGoblinData* _treasure_goblin_data = nullptr;
    Ref<TreasureGoblinAnimationController> _animation_controller;
    Callback<> _action_on_caught, _action_on_not_caught;
    Routine _return_routine;
    bool _can_be_caught = false;
};

class TreasureGoblinManager : public Component {
public:
    const Template* _controller_model = nullptr;
    TreasureGoblinSettings* _settings = nullptr;
    TreasureGoblinDatas* _treasure_goblin_datas = nullptr;
    SharedFloraControllers* _active_flora = nullptr;
    GridSections* _grid_sections = nullptr;
    UserDataWorldContainer* _user_data_world = nullptr;
    Sound* _sound_fairyspawn = nullptr;
    GameEventString* _treasure_goblin_interaction = nullptr;
    GameEventData* _treasure_goblin_spawned = nullptr;  // both carry her controller
    GameEventData* _treasure_goblin_returned = nullptr;
    GameEventData* _show_notification = nullptr;
    NEEDS(_controller_model, _settings, _treasure_goblin_datas, _active_flora, _grid_sections, _user_data_world,
          _sound_fairyspawn, _treasure_goblin_interaction, _treasure_goblin_spawned, _treasure_goblin_returned,
          _show_notification);

    const std::vector<Ref<TreasureGoblinController>>& fairies() const { return _treasure_goblin_controllers; }

    void CheckForSpawn();
    void SpawnTreasureGoblin(TreasureGoblinData* treasure_goblin_data, Vec3 position);
    // For developers: at once, as long as there is a plant.
    void SpawnLumenFairy() { SpawnFirstWithKey("lumen"); }
    void SpawnGemFairy() { SpawnFirstWithKey("bgem"); }

    void HandleCaught(SceneObject* game_object, SceneObject* visual_game_object,
                      TreasureGoblinData* treasure_goblin_data);
    void ReturnTreasureGoblin(SceneObject* game_object, SceneObject* visual_game_object,
                              TreasureGoblinData* treasure_goblin_data);

    // Only when they last came and were caught. Those who hover are gone after a restart.
    void Save();
    void Load();

protected:
    void Started() override;

private:
    void SpawnFirstWithKey(std::string_view part_of_key);
    void SpawnNearAPlant(TreasureGoblinData* kind);
    void ShowNotification(const TreasureGoblinController& treasure_goblin_controller);
    void ForgetTheFuture();

    std::vector<Ref<TreasureGoblinController>> _treasure_goblin_controllers;
    DateTime _last_treasure_goblin_spawned_at;
    DatesByFairy _last_spawn_data, _last_caught_data;
};

class TreasureGoblinInteractionManager : public SceneObjectInteractionManager<TreasureGoblinController> {
public:
    bool IsInteractionAllowed(TreasureGoblinController& fairy) override { return fairy.can_be_caught(); }
    const Sprite* GetSprite(TreasureGoblinController& fairy) override { return fairy.treasure_goblin_data()->icon; }
    void HandleObjectPressed(TreasureGoblinController& fairy, const InteractionModeAction& action) override;
    void HandleObjectTapped(TreasureGoblinController& fairy, const InteractionModeAction& action) override;
};
