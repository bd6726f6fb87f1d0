/*
 * Switches a plant between its growing and its ripe look, and checks lists of templates for
 * missing looks. Both looks must be set before the first SetActive, which runs Setup itself if
 * nobody has; from then on Show turns one object on and the other off.
 */
#include "flora/kinds/flora_models.h"

#include <stdexcept>

#include "engine/core/log.h"
#include "engine/scene/template.h"

ASSET_CLASS(FloraParticleEffect);
ASSET_CLASS(FloraModels);
ASSET_CLASS(ManagedModels);

SceneObject* FloraModelController::immature() const {
    return _immature;
}

SceneObject* FloraModelController::mature() const {
    return _mature;
}

// Only stores the two. Neither is shown or hidden until Setup runs or SetActive sees a change.
void FloraModelController::SetSceneObjects(SceneObject* growing_look, SceneObject* mature_look) {
    _immature = growing_look;
    _mature = mature_look;
}

void FloraModelController::Setup() {
    if (!_immature || !_mature)
        throw std::logic_error("FloraModelController: Setup ran before _immature and _mature were set");
    _is_setup = true;
    // _is_mature starts as false, so SetActive(false) alone would see no change and leave both
    // objects as they were.
    Show(false);
}

void FloraModelController::SetActive(bool is_mature) {
    if (!_is_setup)
        Setup();
    if (is_mature != _is_mature)
        Show(is_mature);
}

void FloraModelController::Show(bool is_mature) {
    _is_mature = is_mature;
    _immature->SetActive(!is_mature);
    _mature->SetActive(is_mature);
}

void FloraParticleEffect::Fields(FieldList& field) {
    field("duration", duration);
    field("scene_object", scene_object);
}

void FloraModels::AnyFloraModelControllersMissingModels() const {
    Log::Message(name() + " AnyFloraModelControllersMissingModels", this);
    for (const Template* model : Value()) {
        // Without the component there are no looks to read, so such a template gets the first
        // warning only.
        const auto* looks = model->Get<FloraModelController>();
        if (!looks)
            Log::Warning(model->name() + " is missing its FloraModelController", this);
        else if (!looks->immature() || !looks->mature())
            Log::Warning(model->name() + " is missing models", this);
    }
}
