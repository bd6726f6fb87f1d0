/*
 * Stands a model, in a named material, at a place and turn local to its parent; the ground is one
 * such object, renamed after Stand has named it by its model.
 */
#include "showroom/ground.h"

#include "engine/render/mesh_renderer.h"

SceneObject& Stand(SceneObject& parent, const char* model, Vec3 place, float turn, const char* material) {
    SceneObject& object = SceneObject::New(model, &parent);
    object.SetLocalPosition(place);
    object.SetLocalEuler({0, turn, 0});
    auto& renderer = object.Add<MeshRenderer>();
    renderer.SetModel(model);
    renderer.SetMaterial(Material::Get(material));
    return object;
}

void LayGround(SceneObject& land) {
    Stand(land, "ground", Vec3(0)).SetName("Ground");
}
