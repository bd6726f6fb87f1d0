// Templates: named functions that build an object, for everything that exists more than once.
#pragma once

#include <functional>
#include <string>

#include "engine/scene/scene_object.h"

// Each copy is built afresh, so what is wired inside it means the copy itself. The object sleeps while it is being
// built, and wakes under its parent when its builder has returned: no hook runs on half-set fields.
//
//     inline const Template kLamp("Lamp", [](SceneObject& lamp) {
//         lamp.Add<MeshRenderer>().SetModel("lamp");
//     });
//     kLamp.Copy(garden);
class Template : public Thing {
public:
    using Builder = std::function<void(SceneObject&)>;

    Template(std::string name, Builder build);
    ~Template() override;
    const std::string& name() const override { return name_; }

    SceneObject& Copy(SceneObject* parent) const;                                              // in the parent's space
    SceneObject& Copy(SceneObject* parent, Vec3 position, Quat rotation = kNoRotation) const;  // in the world

    // An object of this kind that never wakes: ask it which components a copy will have, and how large it will be.
    const SceneObject& Specimen() const;
    template <class T>
    T* Get() const {
        return Specimen().GetBelow<T>(true);
    }

    // None for an unknown name. Each model is a template too: see mesh_renderer.h.
    static const Template* Find(std::string_view name);
    // Asked for a name that no template has yet. What it makes must stay for the whole run.
    static inline const Template* (*make_unknown)(std::string_view name) = nullptr;

private:
    SceneObject& Build() const;

    std::string name_;
    Builder build_;
    mutable Ref<SceneObject> specimen_;
};
