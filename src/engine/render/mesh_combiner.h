// Bakes models that never move into one mesh for each material. They are then seen and hidden as one.
// Each different bake stays for the whole run: it is for scenery that is the same at every load.
#pragma once

#include <vector>

#include "engine/scene/scene_object.h"

class MeshRenderer;

class MeshCombiner : public Component {
public:
    // With all models below them. One that it has already is not taken twice.
    void Add(const std::vector<SceneObject*>& objects, bool switch_sources_off);
    // Bakes anew, from those that are still there and awake, and shows the result below its own object.
    void Apply();

private:
    std::vector<Ref<MeshRenderer>> sources_, bakes_;
};
