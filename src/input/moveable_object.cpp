/*
 * Makes an object solid while it is dragged and a trigger while it lies still. Select must come
 * before Deselect, which can only go back to the place noted there.
 */
#include "input/moveable_object.h"

#include "engine/render/mesh_renderer.h"

void MoveableObject::Setup(Vec2 size, Layer start_layer, Layer end_layer) {
    _size = size;
    _end_layer = end_layer;
    object().SetLayer(start_layer);
}

void MoveableObject::Select() {
    _collider->SetTrigger(false);
    _start_position = object().position();
}

Vec3 MoveableObject::Deselect(bool save) {
    if (!save)
        object().SetPosition(_start_position);
    _collider->SetTrigger(true);
    // Renderers that are gone or have no saved material are passed over.
    for (const Ref<MeshRenderer>& renderer : _mesh_renderers)
        if (auto saved = _saved_materials.find(renderer); renderer && saved != _saved_materials.end())
            renderer->SetMaterial(saved->second);
    return object().position();
}

void MoveableObject::UpdateCollider() {
    _collider->SetEnabled(false);
    _collider->SetEnabled(true);
}

Vec2 MoveableObject::GetObjectSize() {
    // A size of zero counts as not set. Sizes are added up: two renderers of 2 by 1 give 4 by 2.
    if (_size == Vec2(0))
        for (const Ref<MeshRenderer>& renderer : _mesh_renderers)
            if (renderer)
                _size += Vec2(renderer->bounds().half) * 2.0f;
    return _size;
}
