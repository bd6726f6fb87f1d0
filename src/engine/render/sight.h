// What one camera sees of a world, in the order and the form in which it is drawn. It is kept from frame to frame, and
// only what has changed is gathered anew.
#pragma once

#include <vector>

#include "engine/render/flat_batch.h"
#include "engine/render/visuals.h"

class Sight {
public:
    // A shadow's sight has only what casts one.
    void Update(const Visuals& visuals, const View& view, const Mat4& to_clip, LayerSet layers,
                bool for_shadows = false);

    using Rows = PlacedModel::Rows;

    // Solid models of one batch.
    struct Group {
        const ModelBatch* batch = nullptr;
        std::vector<Rows> places;
        const Material* material = nullptr;  // of all of them; else each has its values
        std::vector<MaterialValues> values;
        bool has_holes = false;
        bool is_new = false;  // gathered anew by the last update

        uint32_t changes = 0, material_changes = 0;
        bool is_mixed = false;
    };
    std::vector<Group> groups;

    struct Run {
        const Mesh* mesh;
        int first, count;
    };
    // Models that lie over each other in this order; each run is of one mesh.
    struct SeeThrough {
        std::vector<Run> runs;
        std::vector<Rows> places;
        std::vector<MaterialValues> values;
        void Clear();
        void Add(const Mesh& mesh, const Rows& place, const Material& material);
    };
    SeeThrough see_through;  // from the farthest to the nearest

    FlatBatch sprites;
    std::vector<Glow> glows;
    std::vector<Glow> particles;
    std::vector<LineCorner> lines;

private:
    struct Found {
        float depth;
        const Mesh* mesh;
        const PlacedModel* model;
    };

    void GatherSolid(Group& group, const Frustum& frustum, LayerSet layers);
    void GatherSeeThrough(const Visuals& visuals, const Frustum& frustum, LayerSet layers, const View& view);
    void GatherSprites(const Visuals& visuals, const Frustum& frustum, LayerSet layers, const View& view);

    Mat4 to_clip_{0};
    LayerSet layers_;
    uint32_t sprite_changes_ = 0;
    std::vector<Found> found_;
    std::vector<std::pair<float, const PlacedSprite*>> found_sprites_;
};
