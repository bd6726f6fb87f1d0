// The models of plants: each has a bud to show while it grows, and a blossom for when it is ripe.
#pragma once

#include "engine/scene/component.h"
#include "framework/shared_collections.h"

class Template;

class FloraModelController : public Component {
public:
    Ref<SceneObject> _immature;
    Ref<SceneObject> _mature;

    SceneObject* immature() const;
    SceneObject* mature() const;
    void SetSceneObjects(SceneObject* growing_look, SceneObject* mature_look);
    // Throws when a look is missing.
    void Setup();
    void SetActive(bool is_mature);

private:
    void Show(bool is_mature);

    bool _is_setup = false;
    bool _is_mature = false;
};

class FloraParticleEffect : public Asset {
public:
    float duration = 0;
    const Template* scene_object = nullptr;

    void Fields(FieldList& field) override;
};

class FloraModels : public SharedList<const Template*> {
public:
    // Warns of each that lacks a look.
    void AnyFloraModelControllersMissingModels() const;
};

// The models of the seeds whose kind is not known yet.
class ManagedModels : public SharedList<const Template*> {};
