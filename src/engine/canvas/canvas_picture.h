// What canvases look like, ready to be drawn. It is gathered anew only when something has changed.
#pragma once

#include <memory>
#include <vector>

#include "engine/render/flat_batch.h"
#include "engine/scene/scene_object.h"

class CanvasPicture {
public:
    void Clear() { part_count_ = 0; }
    // An object of the interface and all below it that shows, in its order, over what is there.
    void Add(SceneObject& object) { Add(object, 1, {}); }
    // `to_clip` leads from the world into the window, or whatever is drawn into, which has so many pixels.
    void Draw(const Mat4& to_clip, Vec2 pixels) const;

private:
    struct Clip {
        Rect rect{Vec2(-1e9f), Vec2(1e9f)};
        float corner = 0;
    };
    // Flat things, and then a model that lies over them.
    struct Part {
        FlatBatch flat;
        Ref<SceneObject> model;
        float model_alpha = 1;
        Rect model_clip;
    };

    void Add(SceneObject& object, float alpha, Clip clip);
    Part& OpenPart();  // one that has no model yet

    std::vector<std::unique_ptr<Part>> parts_;  // the rest have their memory ready for later
    size_t part_count_ = 0;
};
