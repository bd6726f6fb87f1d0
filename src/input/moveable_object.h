// Something in the world that the player drags to its place. While it lies still, others go through it.
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/physics/collider.h"

class Material;
class MeshRenderer;

// In no scene: the game uses BuildingMovementManager.
class MoveableObject : public Component {
public:
    std::vector<Ref<MeshRenderer>> _mesh_renderers;
    std::unordered_map<Ref<MeshRenderer>, std::shared_ptr<Material>> _saved_materials;  // that they get back in the end

    // The last layer is the one that it has when this is over.
    void Setup(Vec2 size, Layer start_layer, Layer end_layer);
    void Select();
    // Not saved, it goes back to where it was. Gives the place where it is now.
    Vec3 Deselect(bool save);
    void UpdatePosition(Vec3 position) { object().SetPosition(position); }
    bool IsNewPosition(Vec3 position) const { return position != object().position(); }
    // What is in its way notices it anew.
    void UpdateCollider();
    // Without a Setup it is that of all renderers together, as they were when it was asked first.
    Vec2 GetObjectSize();

protected:
    void Created() override { _collider = object().GetOrAdd<BoxCollider>(); }
    void Started() override { _collider->SetTrigger(true); }
    void Destroyed() override { object().SetLayer(_end_layer); }

private:
    Ref<BoxCollider> _collider;
    Vec3 _start_position{0};
    Vec2 _size{0};
    Layer _end_layer = kDefaultLayer;
};
