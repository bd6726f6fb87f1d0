// Loot that lies in the garden. It hops out of its source, waits under a beam of light, and is picked up with a tap,
// together with all that lies near. What doesn't fit into the bag stays where it is, also over a restart.
#pragma once

#include <array>
#include <string>
#include <unordered_set>
#include <vector>

#include "engine/scene/tween.h"
#include "input/tap_routing.h"
#include "inventory/loot.h"
#include "ui/messages/combat_texts.h"

class Camera;
class Canvas;
class CanvasGroupController;
class CapsuleCollider;
class Collider;
class DebugLogger;
class FaceCamera;
class GameEventString;
class Label;
class SharedLootControllers;
class UserDataWorldContainer;

class LootController : public Component {
public:
    bool _show_text = false;
    FloatingCombatTextSettings _floating_combat_text_settings, _floating_combat_text_settings_boosted;
    float _default_scale = 0.5f;
    float _text_delay = 0;
    float _random_movement_x_z_magnitude = 0.75f;  // of its hop
    Vec3 _hop{0};                                  // from where it drops; around its end the magnitude counts
    float _random_movement_y_lower_bound = 1, _random_movement_y_upper_bound = 2.5f;
    float _delay_before_loot_beam_spawn = 0.2f;
    Vec3 _loot_beam_spawn_location{0, 0.3f, 0};
    Vec3 _loot_beam_scale{1};
    Ref<Canvas> _world_space_canvas;  // its label
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<FaceCamera> _face_camera;
    Ref<CapsuleCollider> _name_reach;  // as long as the name
    Ref<Label> _text;
    Vec3 _name_location{0, -0.9f, 0};
    SharedLootControllers* _shared_loot_controllers = nullptr;
    UserDataWorldContainer* _user_data_world_container = nullptr;
    std::string _sprite_sheet_menu_prepend;
    DebugLogger* _logger = nullptr;
    NEEDS(_world_space_canvas, _canvas_group_controller, _face_camera, _name_reach, _text, _shared_loot_controllers,
          _user_data_world_container);

    // Some kinds have no visual.
    void Setup(const Loot& loot, SceneObject* visual_object, Callback<> action_on_return, Camera* camera, bool animate);
    // Takes over a saved record.
    void Load(std::string save_key) { object().SetName(std::move(save_key)); }
    void Save();
    const std::string& GetSaveKey() const { return name(); }

    const Loot& loot() const { return _loot; }
    LootData* loot_data() const { return _loot.data(); }
    const std::string& GetLootDataKey() const { return loot_data()->key; }
    bool collected() const { return _collected; }
    bool CanCollectLoot() const { return _loot.CanCollectLoot(); }
    int NumInventorySpaceRequired() const { return _loot.NumInventorySpaceRequired(); }
    void CollectLoot();
    void Return() { _action_on_return(); }

    void AnimateIn();
    void ShowLootHighlights();
    void SpawnLootBeam();
    void ReturnLootBeam();
    void OnMouseButtonDown();
    void OnMouseButtonUp();
    void PressAnimation();
    void AnimateOut();
    void KillAnimations();

protected:
    void Disabled() override { KillAnimations(); }

private:
    // Below all names that would lie on it.
    void PlaceName();
    Tween ScaleTo(float share, double seconds);
    std::string CollectionText() const;

    Loot _loot;
    Callback<> _action_on_return;
    Tween _entrance_animation, _click_animation, _exit_animation, _label_delay;
    Ref<SceneObject> _loot_beam, _visual_object;
    bool _collected = false;
    bool _has_name = false;
};

// All that lie in the garden.
class SharedLootControllers : public SharedObservableList<Ref<LootController>> {
public:
    int GetCount() const { return value.Count(); }
    int GetNumActiveControllersOfType(const LootData* loot_data) const;
    std::vector<Ref<LootController>> GetActiveControllersOfType(const LootData* loot_data) const;
    std::vector<Ref<LootController>> GetActiveControllersOfType(const std::string& key) const;
};

class LootManager : public Component {
public:
    const Template* _loot_controller_template = nullptr;
    Ref<Camera> _camera;
    GameEvent* _loot_collected = nullptr;
    GameEventString* _loot_collected_string = nullptr;
    TranslationData* _td_menu_title_inventory = nullptr;
    TranslationData* _td_out_of_space = nullptr;
    SharedVector3* _house_loot_position = nullptr;
    SharedLootControllers* _shared_loot_controllers = nullptr;
    UserDataWorldContainer* _user_data_world_container = nullptr;
    float _return_delay = 0.1f;
    NEEDS(_loot_controller_template, _camera, _loot_collected, _loot_collected_string, _house_loot_position,
          _shared_loot_controllers, _user_data_world_container);

    // A LootSpawnRequest, and a LootAtBaseRequest.
    void SpawnLoot(const Payload& request);
    void SpawnLootAtBase(const Payload& request);
    LootController& SpawnLootAt(const Loot& loot, Vec3 position, Vec3 rotation, bool animate);
    // A LootController.
    void CollectLoot(const Payload& pickup);
    // Before the garden begins anew: what the player would keep is his, though it still lies there.
    void CollectWhatLasts();
    void ReturnLoot(SceneObject* pickup, SceneObject* visual_object);
    // Of all that lies in the garden, or is about to appear there.
    std::unordered_set<std::string> GetSaveKeys() const;

private:
    void SpawnAfter(float delay, const Loot& loot, Vec3 position);

    std::unordered_set<std::string> _delayed_keys;
};

class LootLoader : public Component {
public:
    UserDataWorldContainer* _user_data_world_container = nullptr;
    LootDatas* _valid_loot_list = nullptr;
    Ref<LootManager> _loot_manager;
    GameEvent* _loot_loaded = nullptr;
    NEEDS(_user_data_world_container, _valid_loot_list, _loot_manager, _loot_loaded);

    void Load();
    void LoadLoot();
};

// One tap picks up all within reach.
class LootCollectionManager : public Component {
public:
    GameEventData* _collect_loot = nullptr;
    LayerSet _layer;
    SharedFloat* _collection_radius = nullptr;
    NEEDS(_collect_loot, _collection_radius);

    // A LootController.
    void CollectLoot(const Payload& pickup);

private:
    std::array<Collider*, 60> _colliders{};  // two of each find
};

class LootInteractionManager : public SceneObjectInteractionManager<LootController> {
public:
    // The name of one that finds no room is only a choice beside what lies behind it.
    std::vector<InteractionData> GetInteractionData(const TappedObjects& objects, InteractionModeType type) override;
    void HandleObjectTapped(LootController& pickup, const InteractionModeAction& action) override;
    void HandleObjectPressed(LootController& pickup, const InteractionModeAction& action) override;
    void HandleObjectDeselected() override { _loot_controller = nullptr; }
    const Sprite* GetSprite(LootController& pickup) override { return pickup.loot().GetIcon(); }
    bool IsInteractionAllowed(LootController& pickup) override { return !pickup.collected(); }

private:
    Ref<LootController> _loot_controller;
};
