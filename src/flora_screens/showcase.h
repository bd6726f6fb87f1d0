// The showcase: one plant that turns on a pedestal, on a screen of its own. It reveals what the player has discovered,
// and keeps him company while he is away.
#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/core/payload.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"

class CanvasGroupController;
class FloraData;
class FloraDatas;
class GameEvent;
class Material;
class MeshRenderer;
class ObjectPoolerWorld;
class ParticleEffectDataTemplate;
class SharedBool;
class Template;
class TranslationData;

// The words and buttons over it.
class FloraRotationAnimationPanel : public Component {
public:
    Action<> on_discover_tapped, on_close_tapped, on_skip_tapped;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<SceneObject> _content, _additional_text_section;
    Ref<Label> _title, _subtitle, _body, _tap_text, _additional_text;
    Ref<Button> _close_button, _discover_button, _skip_button;
    TranslationData* _td_tap = nullptr;  // its other texts run the same way
    NEEDS(_canvas_group_controller, _content, _additional_text_section, _title, _subtitle, _body, _tap_text,
          _additional_text, _close_button, _discover_button, _skip_button, _td_tap);

    void SetActive(bool active);
    void ResetDefaults();
    void SetLocked(bool is_locked) { _is_locked = is_locked; }
    // None takes it away.
    void ShowAdditionalText(const TranslationData* text);
    // It fades for so many seconds.
    void SetTapTextActive(bool active, float delay);
    void SetDiscoverButtonActive(bool active) { _discover_button->object().SetActive(active); }
    void SetSkipButtonActive(bool active) { _skip_button->object().SetActive(active); }
    void SetCloseButtonActive(bool active) { _close_button->object().SetActive(active); }
    void SetContentActive(bool active) { _content->SetActive(active); }
    void UpdateContent(const FloraData* flora_data);

    void HandleCloseButton();
    void HandleDiscoverButton();
    void HandleSkipButton() { on_skip_tapped(); }

protected:
    void Started() override;

private:
    bool _is_locked = false;
};

// A view that takes the garden's place: it has a camera of its own, and the garden's rests meanwhile.
class ViewInPlaceOfGarden : public Component {
public:
    Ref<SceneObject> _camera;
    GameEvent* _camera_set_culling_default = nullptr;
    GameEvent* _camera_set_culling_restricted = nullptr;
    SharedBool* _flora_rotation_animation_active = nullptr;  // while any such view is up
    NEEDS(_camera, _camera_set_culling_default, _camera_set_culling_restricted, _flora_rotation_animation_active);

    bool is_active() const { return _is_active; }
    // Also when its time is up.
    void HandlePlayerTappedClose();

protected:
    virtual void Close() = 0;
    // False when nothing changes.
    bool Switch(bool active);
    // In place of an earlier time. Whoever asked for what it showed until now hears of the end, too.
    void CloseAfter(float seconds, const Callback<>& on_complete);

    Action<> _on_complete;

private:
    bool _is_active = false;
    Routine _duration_routine;
};

class FloraRotationAnimationController : public ViewInPlaceOfGarden {
public:
    Ref<FloraRotationAnimationPanel> _panel;
    Ref<SceneObject> _parent;  // the pedestal
    FloraDatas* _valid_flora = nullptr;
    ParticleEffectDataTemplate* _pedt_flora_wild = nullptr;       // while it is open
    ParticleEffectDataTemplate* _pedt_flora_discovery = nullptr;  // these two burst at the reveal
    ParticleEffectDataTemplate* _pedt_animation_discovery = nullptr;
    NEEDS(_panel, _parent, _valid_flora, _pedt_flora_wild, _pedt_flora_discovery, _pedt_animation_discovery);

    // What is no FloraRotationAnimationData is ignored. A request takes the place of the one that is being shown.
    void ShowWithData(const Payload& my_object);
    void ShowRandomScreensaver(bool force);
    // Without a word to anybody.
    void Hide();
    void HandlePlayerTappedDiscover();
    void HandlePlayerTappedSkip();

    // For developers.
    void ShowDiscoveryWithDataTest();

protected:
    void Started() override;
    void Close() override { SetActive(false, true); }

private:
    struct Manner {
        bool is_blackout = false;
        float maturity_duration = 0;  // it grows for so many seconds
        bool show_content = false;
    };

    void SetActive(bool active, bool show_particle_effect);
    FloraData* GetFloraData() const;
    std::vector<FloraData*> GetDiscoveredFlora() const;
    void StartFloraLoop(float loop_duration, Manner manner, std::vector<FloraData*> flora_datas,
                        FloraData* starting_flora);
    void ShowFlora(FloraData* flora_data, Manner manner);
    void ReturnPreviousModel();
    static Vec3 GetScale(const FloraData& flora_data, float maturity);
    void ShowBlossom(bool is_mature);
    void RotateObject();

    void SetMaterialBlackout();
    void RevertSharedMaterials();
    void ShowDiscoveryEffect();
    void StopReveal();
    void DiscoverFlora();

    std::vector<FloraData*> _discovered_flora;
    FloraData* _flora_to_discover = nullptr;
    Ref<SceneObject> _curr_model;
    Routine _new_flora_routine;
    std::vector<std::pair<Ref<MeshRenderer>, std::shared_ptr<Material>>> _reverting_material_dict;
    std::shared_ptr<Material> _shared_material;  // of the silhouette
    Tween _rotation_tween, _maturity_tween, _animation_sequence;
};

// What a channel carries to the class below.
struct DiscoveryPop {
    Vec3 position{0};
    float duration = 0;  // seconds
};

// Lets something swell and vanish in the garden.
// In no scene: the game uses FloraRotationAnimationController.
class FloraDiscoveryAnimationManager : public Component {
public:
    const Template* _model = nullptr;
    NEEDS(_model);

    void SpawnAnimation(const Payload& spawn_data);

protected:
    void Started() override;

private:
    Ref<ObjectPoolerWorld> _animation_object_pooler;
};
