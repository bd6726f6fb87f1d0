// Bakes models that never move into one mesh for each material. They are then seen, hidden and swayed as one.
#pragma once

#include <vector>

#include "engine/scene/scene_object.h"

class MeshRenderer;
struct Mesh;

class MeshCombiner : public Component {
public:
    // With all models below them. One that it has already is not taken twice.
    void Add(const std::vector<SceneObject*>& objects, bool switch_sources_off);
    // Bakes anew, from those that are still there and awake, and shows the result below its own object.
    void Apply();

private:
    struct Bake {
        Ref<MeshRenderer> renderer;
        Mesh* mesh;
    };
    Mesh& MeshFor(const MeshRenderer& source);
    void DropBakes();
    void Destroyed() override { DropBakes(); }

    std::vector<Ref<MeshRenderer>> sources_;
    std::vector<Bake> bakes_;
};
