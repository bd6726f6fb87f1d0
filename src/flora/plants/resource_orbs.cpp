/*
 * Takes orbs from a pool, lets them spiral out from a plant, and adds their value to the currency
 * at the end. SpawnResource sets an orb up, and each tween then starts the next step: spiral, pop,
 * arrival. ReturnToHome breaks off the spiral and flies the orb straight to the manager instead.
 * Both ways end in HandleReachedHome, which pays and gives the orb and its visual back.
 */
#include "flora/plants/resource_orbs.h"

#include "flora/plants/flora_manager.h"
#include "flora/plants/resources.h"
#include "framework/object_pools.h"

void ResourceController::Setup(float value, float duration, ResourceType* type, SceneObject* visual, SceneObject* home,
                               SceneObject* flora_parent) {
    _value = value;
    resource_type = type;
    _visual_model = visual;
    _home = home;
    object().SetPosition(flora_parent->position());
    SpiralVisual(duration);
}

void ResourceController::SpiralVisual(float duration) {
    _expansion_tween = Tweens::Spiral(object(), double(duration), 0.1f, 3, 0.75f)
                           .OnComplete(this, &ResourceController::PlayPoppingAnimation);
}

void ResourceController::PlayPoppingAnimation() {
    _scale_tween =
        Tweens::PunchScale(object(), Vec3(1), 0.25, 10, 1).OnComplete(this, &ResourceController::HandleReachedHome);
}

void ResourceController::ReturnToHome() {
    // Otherwise the end of the spiral would start the pop during the flight.
    _expansion_tween.Kill();
    const float distance = glm::distance(object().position(), _home->position());
    Log::Message(Format("{0} {1} {2} duartion = {3}", name(), distance, _speed, distance / _speed), this);
    // The speed is constant, so the time depends on the distance: 6 units at a speed of 3 take 2
    // seconds.
    _move_tween = Tweens::Position(object(), _home->position(), double(distance / _speed))
                      .OnComplete(this, &ResourceController::HandleReachedHome);
    _scale_tween = Tweens::Scale(object(), 0.5f, 5).Loops(-1, Loop::kBackAndForth);
}

void ResourceController::HandleReachedHome() {
    // The scaling begun by ReturnToHome repeats without end and has to be stopped here.
    _scale_tween.Kill();
    _move_tween.Kill();
    // The value is set to 0 as it is paid, so a second arrival adds nothing.
    resource_type->AddToCurrency(std::exchange(_value, 0));
    _visual_model->Get<PooledObjectController>()->ReturnAfterDelay(return_delay);
    object().Get<PooledObjectController>()->ReturnAfterDelay(return_delay);
}

void ResourceController::BounceVisual() {
    _animation_sequence = Tweens::Jump(*_visual_model, object().position(), 1, 5, 5);
}

void ResourceManager::Started() {
    _object_pooler_dictionary = object().Add<ObjectPoolerDictionary>();
}

ResourceController* ResourceManager::SpawnResource(ResourceType* resource_type, float value, SceneObject* flora_parent,
                                                   float duration) {
    SceneObject* holder = _object_pooler_dictionary->GetSceneObjectWithParent(_resource_controller_model, &object());
    // The visual hangs under the holder, so the holder has to be fetched first.
    SceneObject* visual = _object_pooler_dictionary->GetSceneObjectWithParent(resource_type->model, holder);
    auto* orb = holder->Get<ResourceController>();
    // Done before the two are activated, so the orb already has its new value and place when it
    // appears.
    orb->Setup(value, duration, resource_type, visual, &object(), flora_parent);
    holder->SetActive(true);
    visual->SetActive(true);
    return orb;
}

void ResourceManager::Subscribe(const Payload& subscriber) {
    // Subscribers of another type are ignored.
    if (auto* resources = subscriber.As<FloraResourceController>())
        resources->AddResourceManager(this);
}

Vec3 ResourceManager::GetRandomPositionAround(Vec3 point) {
    return FloraManager::GetRandomPositionAround(point);
}
