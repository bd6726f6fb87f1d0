// Object pools: world objects and list rows are put aside and used again, not destroyed and built anew.
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/core/ref_list.h"
#include "engine/scene/template.h"
#include "framework/singleton.h"

// Owns every object made from one template. What it hands out sleeps, for the caller to fill in and wake; what comes
// back sleeps under the pool. Its objects go when it goes.
class ObjectPooler : public Component {
public:
    const Template* _template = nullptr;
    Ref<SceneObject> _parent;  // where they go unless the caller names another place

    virtual void Setup(const Template* pooled);
    virtual void Setup(const Template* pooled, SceneObject* parent);
    // An object that is not out is only put to sleep. One that is gone is no trouble.
    virtual void Return(SceneObject* object);
    void ReturnAfterDelay(SceneObject* object, float delay);
    virtual void ReturnAll();
    virtual void DestroyAllActive();
    // It is no longer this pool's.
    virtual void Remove(SceneObject* object);
    // The same, and the pool goes too.
    virtual void PermanentlyRemove(SceneObject* object);
    // The pool goes once its last object has come back.
    virtual void DestroyOnComplete() { _destroy_on_complete = true; }

    virtual bool HasParent() const { return _parent != nullptr; }
    virtual SceneObject* Get();
    template <class T>
    T* Get() {
        SceneObject* object = Get();
        return object ? object->Get<T>() : nullptr;
    }
    // In the order in which they were handed out. Ask again after one has come or gone; to return them, walk a copy.
    virtual const std::vector<Ref<SceneObject>>& GetActive() const;
    virtual int GetCountActive() const;

protected:
    void Destroyed() override;
    virtual void SetTransformToParent(SceneObject* object);

    // The one that has been idle longest, or none.
    SceneObject* TakeIdle();
    void HandOut(SceneObject& object);

    RefList<SceneObject> _scene_objects;       // handed out
    RefList<SceneObject> _scene_objects_pool;  // idle
    bool _destroy_on_complete = false;
};

// Sits on every object that a pool made, so that it can send itself back.
class PooledObjectController : public Component {
public:
    void Setup(const Template* original_template, ObjectPooler* object_pooler);
    void Return();
    void ReturnAfterDelay(float delay);
    bool Equals(const Template* made_from) const { return _original_template == made_from; }

private:
    const Template* _original_template = nullptr;
    Ref<ObjectPooler> _object_pooler;
};

// Hands out objects of the interface: list rows, cells, views.
class ObjectPoolerUI : public ObjectPooler {
public:
    using ObjectPooler::Get;
    SceneObject* Get() override;
    virtual SceneObject* Get(Vec3 anchored_position, Quat rotation);
    virtual SceneObject* Get(Vec3 anchored_position, Quat rotation, SceneObject* parent);
    virtual SceneObject* Get(SceneObject* parent);
};

// Hands out objects of the garden.
class ObjectPoolerWorld : public ObjectPooler {
public:
    using ObjectPooler::Get;
    SceneObject* Get() override;
    SceneObject* Get(SceneObject* parent) { return Get(Vec3(0), parent); }
    SceneObject* Get(Vec3 position) { return Get(position, kNoRotation); }
    SceneObject* Get(Vec3 position, SceneObject* parent) { return Get(position, kNoRotation, parent); }
    // The position ends up as the one in the parent's space. Without a unique name the object is called like its
    // template.
    virtual SceneObject* Get(Vec3 position, Quat rotation, bool use_unique_name = true);
    virtual SceneObject* Get(Vec3 position, Quat rotation, SceneObject* parent, bool use_unique_name = true);
};

// One pool a template for the whole game. Whoever sets one up with a parent does so for all its users.
class ObjectPoolerDispatcher : public Singleton<ObjectPoolerDispatcher> {
public:
    static ObjectPoolerWorld* GetPooler(const Template* pooled);

private:
    std::unordered_map<const Template*, Ref<ObjectPoolerWorld>> _object_poolers;
};

// Pools of one owner's own, one a template. Everything comes at its natural size.
template <class Pooler>
class PoolerDictionary : public Component {
public:
    Pooler* GetObjectPooler(const Template* pooled);
    SceneObject* GetSceneObject(const Template* pooled) { return GetSceneObjectAtPosition(pooled, Vec3(0)); }
    SceneObject* GetSceneObjectAtPosition(const Template* pooled, Vec3 position) {
        return AtNaturalSize(GetObjectPooler(pooled)->Get(position, kNoRotation));
    }
    SceneObject* GetSceneObjectWithParent(const Template* pooled, SceneObject* parent) {
        return AtNaturalSize(GetObjectPooler(pooled)->Get(Vec3(0), kNoRotation, parent));
    }

    void Return(const Template* pooled, SceneObject* object);
    // The object first, then the one that held it.
    void Return(const Template* parent_template, SceneObject* parent, const Template* pooled, SceneObject* object);
    void ReturnAfterDelay(const Template* pooled, SceneObject* object, float delay);
    void ReturnAfterDelay(const Template* parent_template, SceneObject* parent, const Template* pooled,
                          SceneObject* object, float delay);

protected:
    virtual SceneObject* ParentOfPooled() = 0;

private:
    static SceneObject* AtNaturalSize(SceneObject* taken);

    std::unordered_map<const Template*, Ref<Pooler>> _object_poolers;
};

class ObjectPoolerDictionary : public PoolerDictionary<ObjectPoolerWorld> {
    SceneObject* ParentOfPooled() override { return &object(); }
};

class ObjectPoolerUIDictionary : public PoolerDictionary<ObjectPoolerUI> {
public:
    Ref<SceneObject> _parent;

private:
    SceneObject* ParentOfPooled() override { return _parent; }
};
