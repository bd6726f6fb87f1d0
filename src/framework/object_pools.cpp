/*
 * Keeps the objects made from one template in two lists, those handed out and those idle. A Get
 * takes an idle object or copies the template, and HandOut then lists it as out and ties its
 * PooledObjectController to the pool, so the object can later send itself back. Return puts it to
 * sleep, moves it to the idle list and hangs it under the pool. Setup must come before the first
 * Get, as it names the template to copy. The dispatcher and the dictionaries create pools on
 * demand, keyed by template.
 */
#include "framework/object_pools.h"

#include <bit>

#include "engine/canvas/rectangle.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "framework/routines.h"

namespace {

// The pool goes a moment after the object that was its last.
constexpr double kSecondsToGo = 0.2;

}  // namespace

// Setting a pool up again also calls off a DestroyOnComplete that is still waiting. _parent stays
// as it was.
void ObjectPooler::Setup(const Template* pooled) {
    _template = pooled;
    _destroy_on_complete = false;
}

void ObjectPooler::Setup(const Template* pooled, SceneObject* parent) {
    Setup(pooled);
    _parent = parent;
}

// The object sleeps even if it isn't out here. Leaving when Remove finds nothing keeps a second
// Return from listing it as idle twice, which would give one object to two users.
void ObjectPooler::Return(SceneObject* object) {
    if (!object)
        return;
    object->SetActive(false);
    if (!_scene_objects.Remove(object))
        return;
    _scene_objects_pool.Add(*object);
    SetTransformToParent(object);
    if (_destroy_on_complete && _scene_objects.empty())
        Destroy(this, kSecondsToGo);
}

// Held as a Ref, since the object may be destroyed before the delay is over; Return then gets null
// and does nothing.
void ObjectPooler::ReturnAfterDelay(SceneObject* object, float delay) {
    RoutineHelpers::DoAfterDelay(this, delay, [this, object = Ref(object)] { Return(object); });
}

// Walks a copy because each Return takes an entry out of _scene_objects. The clearing at the end
// drops whatever Return passed over.
void ObjectPooler::ReturnAll() {
    for (const Ref<SceneObject>& object : std::vector(_scene_objects.all()))
        Return(object);
    _scene_objects = {};
}

void ObjectPooler::DestroyAllActive() {
    for (const Ref<SceneObject>& object : _scene_objects.TakeAll())
        Destroy(object.get());
}

void ObjectPooler::Remove(SceneObject* object) {
    _scene_objects.Remove(object);
    _scene_objects_pool.Remove(object);
}

// The object is off both lists before the pool goes, so Destroyed doesn't take it along; the
// pool's other objects do go.
void ObjectPooler::PermanentlyRemove(SceneObject* object) {
    Remove(object);
    Destroy(this, kSecondsToGo);
}

SceneObject* ObjectPooler::Get() {
    Log::Warning(Format("{0} Needs Override", this), this);
    return nullptr;
}

const std::vector<Ref<SceneObject>>& ObjectPooler::GetActive() const {
    return _scene_objects.all();
}

int ObjectPooler::GetCountActive() const {
    return int(_scene_objects.size());
}

void ObjectPooler::Destroyed() {
    for (const Ref<SceneObject>& object : _scene_objects_pool.TakeAll())
        Destroy(object.get());
    DestroyAllActive();
}

// Idle objects hang under the pool's own object, not under _parent, so they don't stay among those
// in use.
void ObjectPooler::SetTransformToParent(SceneObject* returned) {
    returned->SetParent(&object(), true);
}

SceneObject* ObjectPooler::TakeIdle() {
    SceneObject* idle = _scene_objects_pool.TakeFirst();
    // What goes with its world never comes back. It is looked for whenever the list has doubled, which costs little.
    if (!idle && std::has_single_bit(_scene_objects.size())) {
        // Reached with 1, 2, 4, 8 and so on listed as out: at 8 it sweeps, from 9 to 15 it
        // doesn't.
        _scene_objects.DropGone();
        _scene_objects.all();  // closes the gaps
    }
    return idle;
}

// Runs for new and reused objects alike; GetOrAdd keeps a reused one from gathering a second
// controller.
void ObjectPooler::HandOut(SceneObject& handed_out) {
    _scene_objects.Add(handed_out);
    handed_out.GetOrAdd<PooledObjectController>().Setup(_template, this);
}

void PooledObjectController::Setup(const Template* original_template, ObjectPooler* object_pooler) {
    _original_template = original_template;
    _object_pooler = object_pooler;
}

void PooledObjectController::Return() {
    if (_object_pooler)
        _object_pooler->Return(&object());
    else  // taken out of a pool that has gone since
        object().SetActive(false);
}

void PooledObjectController::ReturnAfterDelay(float delay) {
    RoutineHelpers::DoAfterDelay(this, delay, [this] { Return(); });
}

SceneObject* ObjectPoolerUI::Get() {
    if (_parent)
        return Get(_parent);
    Log::Message(Format("{0} Called with no parent in SETUP or GET", this), this);
    return nullptr;
}

SceneObject* ObjectPoolerUI::Get(Vec3 anchored_position, Quat rotation) {
    return _parent ? Get(anchored_position, rotation, _parent) : Get();
}

// Only x and y of the position count. The template needs a Rectangle, as the result is used
// unchecked.
SceneObject* ObjectPoolerUI::Get(Vec3 anchored_position, Quat rotation, SceneObject* parent) {
    SceneObject* taken = Get(parent);
    taken->Get<Rectangle>()->SetAnchoredPosition({anchored_position.x, anchored_position.y});
    taken->SetLocalRotation(rotation);
    return taken;
}

// A reused object keeps the name from its first use and the rotation its last user left; it is
// asleep already since Return.
SceneObject* ObjectPoolerUI::Get(SceneObject* parent) {
    SceneObject* taken = TakeIdle();
    if (taken) {
        taken->SetParent(parent, true);
    } else {
        taken = &_template->Copy(parent);
        taken->SetName(_template->name() + Random::NewId());
        taken->SetActive(false);
    }
    HandOut(*taken);
    return taken;
}

SceneObject* ObjectPoolerWorld::Get() {
    return Get(Vec3(0));
}

SceneObject* ObjectPoolerWorld::Get(Vec3 position, Quat rotation, bool use_unique_name) {
    if (_parent)
        return Get(position, rotation, _parent, use_unique_name);
    Log::Message(Format("{0} Called with no parent in SETUP or GET", this), this);
    return nullptr;
}

// use_unique_name matters only when a copy is made; a reused object keeps the name it has. Scale
// is left as the last user set it.
SceneObject* ObjectPoolerWorld::Get(Vec3 position, Quat rotation, SceneObject* parent, bool use_unique_name) {
    SceneObject* taken = TakeIdle();
    if (taken) {
        taken->SetParent(parent, true);
        taken->SetLocalRotation(rotation);
    } else {
        taken = &_template->Copy(parent, position, rotation);
        taken->SetActive(false);
        if (use_unique_name)
            taken->SetName(_template->name() + "-" + Random::NewId().substr(0, 8));
    }
    // Done for copies too, so that both ways end with the position in the parent's space.
    taken->SetLocalPosition(position);
    HandOut(*taken);
    return taken;
}

// The reference is to the map's own slot, so filling it stores the new pool. A slot whose pool has
// gone is filled anew. The pool gets no parent here, so a Get that names none returns null until
// someone sets one.
ObjectPoolerWorld* ObjectPoolerDispatcher::GetPooler(const Template* pooled) {
    if (!pooled) {
        Log::Error("ObjectPoolerDispatcher Null gameobject!!!");
        return nullptr;
    }
    auto* dispatcher = Instance();
    if (!dispatcher)
        return nullptr;
    Ref<ObjectPoolerWorld>& pooler = dispatcher->_object_poolers[pooled];
    if (!pooler) {
        pooler = dispatcher->object().Add<ObjectPoolerWorld>();
        pooler->Setup(pooled);
    }
    return pooler;
}

// ParentOfPooled is asked once, when the pool is made; a later change of parent doesn't reach
// pools that exist.
template <class Pooler>
Pooler* PoolerDictionary<Pooler>::GetObjectPooler(const Template* pooled) {
    Ref<Pooler>& pooler = _object_poolers[pooled];
    if (!pooler) {
        pooler = object().template Add<Pooler>();
        pooler->Setup(pooled, ParentOfPooled());
    }
    return pooler;
}

// Pools don't reset scale, so a reused object could come back at its last user's size. Null comes
// from a pool without a parent and is passed on.
template <class Pooler>
SceneObject* PoolerDictionary<Pooler>::AtNaturalSize(SceneObject* taken) {
    if (taken)
        taken->SetLocalScale(1);
    return taken;
}

// The template must be the one the object was made from. With another, that one's pool doesn't
// find the object among its own and merely puts it to sleep.
template <class Pooler>
void PoolerDictionary<Pooler>::Return(const Template* pooled, SceneObject* returned) {
    if (!pooled || !returned) {
        Log::Warning(name() + " - Returning null gameobjects", this);
        return;
    }
    GetObjectPooler(pooled)->Return(returned);
}

// The held object goes first, which moves it out from under its parent before the parent itself is
// put aside.
template <class Pooler>
void PoolerDictionary<Pooler>::Return(const Template* parent_template, SceneObject* parent, const Template* pooled,
                                      SceneObject* returned) {
    Return(pooled, returned);
    Return(parent_template, parent);
}

template <class Pooler>
void PoolerDictionary<Pooler>::ReturnAfterDelay(const Template* pooled, SceneObject* returned, float delay) {
    RoutineHelpers::DoAfterDelay(this, delay, [=, this, returned = Ref(returned)] { Return(pooled, returned); });
}

template <class Pooler>
void PoolerDictionary<Pooler>::ReturnAfterDelay(const Template* parent_template, SceneObject* parent,
                                                const Template* pooled, SceneObject* returned, float delay) {
    RoutineHelpers::DoAfterDelay(this, delay, [=, this, parent = Ref(parent), returned = Ref(returned)] {
        Return(parent_template, parent, pooled, returned);
    });
}

// The member bodies are in this source file, so a further kind of pooler needs its own line here
// to link.
template class PoolerDictionary<ObjectPoolerWorld>;
template class PoolerDictionary<ObjectPoolerUI>;
