// A lamp's light, with a collider that reaches as far as it does.
#pragma once

#include "engine/physics/collider.h"
#include "engine/render/point_light.h"

class GameEventData;

struct LightSourceSettings {
    float radius = 0;
    float intensity = 0;
    Color color;
};

// In no scene.
class LightSourceController : public Component {
public:
    Ref<SphereCollider> _illumination_collider;
    Ref<PointLight> _light;
    float _percentage_of_light_occupied_by_collider = 1;
    GameEventData* _update_light_source_impact_on_grid = nullptr;
    bool _start_active = false;  // unless somebody switches it before it starts
    bool _use_light = false;     // else it never shines
    NEEDS(_illumination_collider, _light);

    SphereCollider* illumination_collider() const { return _illumination_collider; }

    void SetLightActive(bool status);
    void SetLight(const LightSourceSettings& settings) {
        SetLight(settings.radius, settings.intensity, settings.color);
    }
    void SetLight(float range, float intensity, Color color);
    void SetLightRange(float range);
    void SetLightIntensity(float intensity) { _light->SetStrength(intensity); }
    void SetLightColor(Color color) { _light->SetColor(color); }
    void SetLocalPosition(Vec3 position) { object().SetLocalPosition(position); }
    void SyncCollider();

private:
    void Started() override;

    bool _has_already_had_light_status_set_externally = false;
};
