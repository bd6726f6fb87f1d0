/*
 * Ties the collider's radius to the light's range: the start and SetLightRange both end in
 * SyncCollider, so a range of 10 with a share of 0.5 gives a radius of 5.
 */
#include "gridmap/terrain/light_source.h"

void LightSourceController::Started() {
    SyncCollider();
    _illumination_collider->SetEnabled(false);
    if (!_has_already_had_light_status_set_externally)
        SetLightActive(_start_active);
    // SetLightActive raises this flag even when called from here, so it is lowered last.
    _has_already_had_light_status_set_externally = false;
}

void LightSourceController::SetLightActive(bool status) {
    _has_already_had_light_status_set_externally = true;
    _light->SetEnabled(_use_light && status);
}

void LightSourceController::SetLight(float range, float intensity, Color color) {
    SetLightRange(range);
    SetLightIntensity(intensity);
    SetLightColor(color);
}

void LightSourceController::SetLightRange(float range) {
    _light->SetRange(range);
    SyncCollider();
}

void LightSourceController::SyncCollider() {
    _illumination_collider->SetRadius(_light->range() * _percentage_of_light_occupied_by_collider);
}
