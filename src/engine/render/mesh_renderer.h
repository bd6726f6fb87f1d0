// Shows a model where its object stands. Below a canvas of the screen, the canvas draws it at its place among the
// pictures.
//
// Files can name a model wherever a template is wanted: "rock" is an object that shows this model, and
// "tulip_1 as plant" one that shows it in another material.
#pragma once

#include <string_view>

#include "engine/render/visual.h"
#include "engine/render/visuals.h"

class MeshRenderer : public Visual {
public:
    // None shows nothing. It must stay as long as the game runs.
    const Mesh* mesh() const { return mesh_; }
    void SetMesh(const Mesh* mesh);
    void SetModel(std::string_view name);

    // The one that it may share with others.
    const std::shared_ptr<Material>& shared_material() const { return material_; }
    void SetMaterial(std::shared_ptr<Material> material);
    // Its own from now on: the first call makes a copy.
    Material& own_material();

    // In the world. Right at any time, also while it sleeps; without a mesh it is the object's place.
    Box bounds() const;

protected:
    void Enabled() override;
    void Show() override;
    void Hide() override;

private:
    const Mesh* mesh_ = nullptr;
    std::shared_ptr<Material> material_ = Material::Get("model");
    bool owns_material_ = false;
    bool is_on_canvas_ = false;
    ModelInstance instance_;
};

// Builds a model in its parts below an object, so that an Animator can move them. Gives the one that holds them all.
SceneObject& AddModelParts(SceneObject& object, std::string_view model);
