// Skins: other looks for a kind of plant, the tiles, the fog or the plots. Each such thing has a SkinManager, which
// knows which of its skins the player has and has chosen, and shows its model through a SkinController:
//
//     tile.Get<SkinController>()->Load(world->tile_skin_manager, Vec3(1));
//
// Skins hold in all worlds, and for good.
#pragma once

#include <string>
#include <vector>

#include "economy/unlock_requirement.h"
#include "engine/scene/tween.h"
#include "framework/per_world_assets.h"
#include "framework/screenshotable.h"

class FloraModels;
class Material;
class MeshRenderer;
class Payload;
class SkinManager;
class UserDataPersistentContainer;

// "Frosted", "Golden": many things can have a skin of this kind, but each only one.
class SkinType : public Asset {
public:
    std::string key;  // saves know the skin by it
    TranslationData* td_name = nullptr;

    virtual std::string GetName() const;
    virtual bool IsRightToLeft() const;

    void Fields(FieldList& field) override;
};

// One skin of one thing.
class SkinData : public Asset, public IScreenshotable {
public:
    Requirement* requirement = nullptr;  // the thing
    SkinType* type = nullptr;
    UnlockRequirement unlock_requirement;  // its price or its conditions will do
    bool override_scale = false;
    Vec3 scale{1};
    bool override_position = false;
    Vec3 position_offset{0};
    const Template* model = nullptr;
    SkinManager* _skin_manager = nullptr;
    Sprite* _icon = nullptr;

    virtual std::string GetName() const { return type->GetName(); }
    virtual bool IsRightToLeft() const { return type->IsRightToLeft(); }
    const Template* GetModel() const override { return model; }
    Sprite* GetIcon() const override { return _icon; }
    const std::string& GetKey() const { return type->key; }

    bool IsFree() const { return unlock_requirement.IsFree(); }
    bool CanUnlock() const { return unlock_requirement.HasUnlockConditionsThatAreMet(); }
    bool IsUnlocked();              // see SkinManager::IsUnlocked
    bool Unlock(bool ignore_cost);  // false when it can't be paid
    bool IsCurrent() const;
    void SetCurrent();  // only when it is unlocked

    // --- For the designer

    std::string GetFileName() const override { return name(); }
    void SetIcon(Sprite* icon) override;
    void SetManager(SkinManager* skin_manager) { _skin_manager = skin_manager; }
    void AddDataToManager();
    // A plant's skin takes the one model that has the plant's key and its rank plus one in its name.
    void UpdateModelFromList(const std::vector<const Template*>& models);

    void Fields(FieldList& field) override;
};

// How all managers tell of their skins.
class SkinDataGeneric : public Asset {
public:
    GameEventData* _update_skins_with_requirement_data = nullptr;
    GameEventData* _show_notification = nullptr;
    TranslationData* _td_discovered = nullptr;

    void ShowUnlockedNotification(const SkinData* skin_data) const;
    void NotifySkinUpdatedForRequiement(Requirement* requirement) const;

    void Fields(FieldList& field) override;
};

class SkinManager : public Asset {
public:
    std::string key;                     // saves know it by this: its name
    Requirement* requirement = nullptr;  // the thing that wears them
    SkinData* default_skin = nullptr;
    std::vector<SkinData*> valid_skins;
    UserDataPersistentContainer* _persistent_data = nullptr;
    SkinDataGeneric* _skin_data_generic = nullptr;

    std::string GetName() const;
    Sprite* default_icon() const { return default_skin->GetIcon(); }

    std::string CurrentKey() const;
    SkinData* GetCurrentSkinData() const;
    const Template* GetCurrentModel() const { return GetCurrentSkinData()->GetModel(); }
    bool IsCurrent(const SkinData* skin_data) const { return skin_data->GetKey() == CurrentKey(); }
    void SetCurrent(const SkinData* skin_data);  // all that wear it change at once

    void UnlockSkin(const SkinData* skin_data);  // with the news of it, also for one that the player has
    // One whose conditions have come true is unlocked by this very question.
    bool IsUnlocked(const SkinData* skin_data);
    int NumValidSkins() const { return int(valid_skins.size()); }
    int NumUnlockedValidSkins() const;

    void AddToValidSkins(SkinData* skin_data);  // for the designer

    void Fields(FieldList& field) override;

private:
    std::vector<std::string>& UnlockedKeys();
};

// The operations of these lists are the designer's.
class SkinDatas : public SharedAssetList<SkinData> {
public:
    FloraModels* _models = nullptr;

    void AddDataToManager();
    void UpdateModelsFromList();
    // For each skin one of another kind, called like it with this behind.
    void CloneDatasWithAppend(const std::string& append, SkinType* type);

    void Fields(FieldList& field) override;
};

class SkinManagers : public SharedAssetList<SkinManager> {
public:
    void AddManagerToDefault();
    void ClearDatas();
};

class SkinsByWorld : public AssetsListByWorld<SkinData> {};

// Shows the chosen skin of a manager below its object. The model comes from the pool of its template.
class SkinWearer : public Component {
public:
    SkinManager* _skin_manager = nullptr;

    SceneObject* current_model() const { return _current_model; }
    virtual void Load() { SetSkin(_skin_manager->GetCurrentSkinData()); }
    virtual void SetSkin(SkinData* skin_data) = 0;
    void SetActive(bool active);

    // Wire the one with the payload to update_skins_with_requirement_data.
    void UpdateSkin(const Payload& my_object);
    void UpdateSkinOf(const Requirement* requirement);

protected:
    void TakeModel(SkinData* skin_data);
    void ReturnModel();
    void ScaleModel(Vec3 scale);

    Ref<SceneObject> _current_model;
    SkinData* _current_skin_data = nullptr;
};

// Also keeps the model's size from skin to skin, and lets it pop up, hop away, or be a black shape.
class SkinController : public SkinWearer {
public:
    Sprite* icon() const { return _current_skin_data ? _current_skin_data->GetIcon() : nullptr; }

    // A scale of 0 means 1. A skin that is shown already keeps its size until the next SetScale.
    void Load(SkinManager* skin_manager, Vec3 start_scale);
    void Load() override;
    void SetSkin(SkinData* skin_data) override;
    void ReturnSkin();  // before its owner goes back to a pool

    void SetScale(Vec3 scale);
    void ResetScale() { SetScale(Vec3(1)); }
    void ResetTransformScale() { SetScale(_current_scale); }

    void SetMaterialBlackout();
    void RevertSharedMaterials();

    void PopVisual(float duration);
    // Without a callback it goes back to the size that it keeps.
    void PopInAnimation(Vec3 target_scale, Callback<> on_complete = {});
    void StopRoutines() { _pop_tween.Kill(); }
    // It hops aside, or against the direction, and shrinks away.
    void AnimateRemoval(Callback<> on_complete);
    void AnimateRemoval(Vec3 direction, Callback<> on_complete);

private:
    void HopAway(float height, float x, float z, Callback<> on_complete);

    Vec3 _current_scale{1};
    std::vector<std::pair<Ref<MeshRenderer>, std::shared_ptr<Material>>> _reverting_material_dict;
    Tween _pop_tween;
    std::shared_ptr<Material> _shared_material;
};

// Only shows it: each skin comes at its natural size.
// In no scene: the game uses SkinController.
class FloraSkinController : public SkinWearer {
public:
    using SkinWearer::Load;
    void Load(SkinManager* skin_manager);
    void SetSkin(SkinData* skin_data) override;
    void ReturnVisualModel() { ReturnModel(); }

    void SetScale(Vec3 scale) { ScaleModel(scale); }
    void ResetScale() { SetScale(Vec3(1)); }
};
