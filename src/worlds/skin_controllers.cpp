// How things in the garden wear their skins.
#include "engine/core/payload.h"
#include "engine/core/random.h"
#include "engine/render/mesh_renderer.h"
#include "framework/object_pools.h"
#include "worlds/skins.h"

namespace {

// Compares the squared length, which saves a root: 1e-10 stands for a length of 0.00001. A
// difference of 0.0001 gives 1e-8 and still counts.
bool IsNextToNothing(Vec3 vector) {
    return glm::dot(vector, vector) < 1e-10f;
}

float HopHeight() {
    return Random::Range(0.75f, 1.5f);
}

}  // namespace

void SkinWearer::SetActive(bool active) {
    if (_current_model)
        _current_model->SetActive(active);
}

void SkinWearer::UpdateSkin(const Payload& my_object) {
    if (auto* requirement = my_object.As<Requirement>())
        UpdateSkinOf(requirement);
}

// Load is virtual, so a SkinController also stops its running pop before it takes up the new skin.
void SkinWearer::UpdateSkinOf(const Requirement* requirement) {
    if (_skin_manager && _skin_manager->requirement == requirement)
        Load();
}

// Overwrites the current model without giving it back, so both SetSkin methods return the old one
// first. Otherwise it would never reach its pool.
void SkinWearer::TakeModel(SkinData* skin_data) {
    _current_skin_data = skin_data;
    _current_model =
        ObjectPoolerDispatcher::GetPooler(skin_data->GetModel())->Get(Vec3(0), kNoRotation, &object(), false);
}

void SkinWearer::ReturnModel() {
    if (_current_model) {
        Tweens::KillAllOf(*_current_model);  // or they would go on with its next wearer
        _current_model->Get<PooledObjectController>()->Return();
    }
    _current_model = nullptr;
    // Forgetting the skin matters too: SetSkin skips a skin that is still noted as current, and
    // the same skin could not be shown again after a return.
    _current_skin_data = nullptr;
}

void SkinWearer::ScaleModel(Vec3 scale) {
    if (_current_model && !IsNextToNothing(_current_model->local_scale() - scale))
        _current_model->SetLocalScale(scale);
}

void SkinController::Load(SkinManager* skin_manager, Vec3 start_scale) {
    _skin_manager = skin_manager;
    _current_scale = IsNextToNothing(start_scale) ? Vec3(1) : start_scale;
    Load();
}

void SkinController::Load() {
    StopRoutines();
    SkinWearer::Load();
}

void SkinController::SetSkin(SkinData* skin_data) {
    if (skin_data == _current_skin_data)
        return;
    // This must come before TakeModel, which replaces the pointer to the old model.
    ReturnSkin();
    TakeModel(skin_data);
    if (skin_data->override_position)
        _current_model->SetLocalPosition(skin_data->position_offset);
    SetScale(skin_data->override_scale ? skin_data->scale : _current_scale);
    SetActive(true);
}

void SkinController::ReturnSkin() {
    // Materials go back first, while the model is still ours. A blacked-out model would otherwise
    // enter the pool black.
    RevertSharedMaterials();
    ReturnModel();
}

void SkinController::SetScale(Vec3 scale) {
    // The size is remembered even when ScaleModel finds nothing to change, but without a model it
    // is not remembered at all.
    if (_current_model)
        ScaleModel(_current_scale = scale);
}

void SkinController::SetMaterialBlackout() {
    if (!_current_model)
        return;
    auto renderers = _current_model->GetAllBelow<MeshRenderer>(true);
    if (renderers.empty())
        return;
    // One black copy serves all renderers. Painting the shared material itself would blacken
    // everything else that uses it.
    _shared_material = renderers.front()->shared_material()->Copy();
    _shared_material->SetColor({0, 0, 0, 1});
    for (MeshRenderer* renderer : renderers) {
        // Only the first material of each renderer is kept, so a second blackout can't record the
        // black copy as the one to go back to.
        if (std::ranges::none_of(_reverting_material_dict, [=](auto& kept) { return kept.first == renderer; }))
            _reverting_material_dict.emplace_back(renderer, renderer->shared_material());
        renderer->SetMaterial(_shared_material);
    }
}

void SkinController::RevertSharedMaterials() {
    // The list is emptied before the loop, so a second call does nothing. Renderers that are gone
    // by now are passed over.
    for (auto& [renderer, material] : std::exchange(_reverting_material_dict, {}))
        if (renderer)
            renderer->SetMaterial(material);
}

void SkinController::PopVisual(float duration) {
    if (_current_model)
        _pop_tween = Tweens::PunchScale(*_current_model, Vec3(0.1f), duration, 2, 2)
                         .OnComplete(this, &SkinController::ResetTransformScale);
}

// Grows from nothing in 0.4 seconds, then wobbles for another 0.4. The target scale is not stored:
// a caller with its own callback takes the place of the final reset to _current_scale.
void SkinController::PopInAnimation(Vec3 target_scale, Callback<> on_complete) {
    if (!_current_model)
        return on_complete();
    _current_model->SetLocalScale(Vec3(0));
    Sequence pop;
    pop.Append(Tweens::Scale(*_current_model, target_scale, 0.4).Eased(Ease::kLinear));
    pop.Append(Tweens::PunchScale(*_current_model, Vec3(0.2f), 0.4, 2, 2));
    _pop_tween = pop.OnComplete(on_complete ? on_complete : Callback<>(this, &SkinController::ResetTransformScale));
}

void SkinController::AnimateRemoval(Callback<> on_complete) {
    // Height and x are drawn in statements of their own because C++ leaves the order of evaluating
    // arguments open. The draws thus come as height, x, z.
    const float height = HopHeight();
    const float x = Random::Range(-0.5f, 0.5f);
    HopAway(height, x, Random::Range(-0.5f, 0.5f), std::move(on_complete));
}

void SkinController::AnimateRemoval(Vec3 direction, Callback<> on_complete) {
    // Normalizing a zero vector would divide by zero, so such a direction gives a hop on the spot.
    // With (0, 0, 2) and a draw of 0.3 the model lands at z - 0.3. Any y part of the direction is
    // dropped.
    const Vec3 away = Random::Range(0.2f, 0.5f) * (IsNextToNothing(direction) ? Vec3(0) : -glm::normalize(direction));
    HopAway(HopHeight(), away.x, away.z, std::move(on_complete));
}

void SkinController::HopAway(float height, float x, float z, Callback<> on_complete) {
    if (!_current_model)
        return on_complete();
    SceneObject& model = *_current_model;
    const Vec3 from = model.local_position();
    Sequence hop;
    hop.Append(Tweens::LocalY(model, from.y + height, 0.25)).Append(Tweens::LocalY(model, from.y, 0.25));
    // Inserted at 0, the sideways moves run beside the rise and fall of 0.25 seconds each; the
    // shrinking follows, so the whole takes one second. The sequence is not kept in _pop_tween,
    // and StopRoutines doesn't touch it.
    hop.Insert(0, Tweens::LocalX(model, from.x + x, 0.5)).Insert(0, Tweens::LocalZ(model, from.z + z, 0.5));
    // A call of its own: it comes also when the model is changed or put away in mid-air.
    hop.Append(Tweens::Scale(model, 0, 0.5)).Call(std::move(on_complete));
}

void FloraSkinController::Load(SkinManager* skin_manager) {
    _skin_manager = skin_manager;
    Load();
}

void FloraSkinController::SetSkin(SkinData* skin_data) {
    if (skin_data == _current_skin_data)
        return;
    ReturnVisualModel();
    TakeModel(skin_data);
    // The skin's own scale and position overrides are not read here, unlike in SkinController.
    ResetScale();
    SetActive(true);
}
