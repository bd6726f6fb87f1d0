// What one camera sees of a world, in the order and the form in which it is drawn. It is kept from frame to frame, and
// only what has changed is gathered anew.
#pragma once

#include <vector>

#include "engine/render/visuals.h"

class Sight {
public:
    // A shadow's sight has only what casts one.
    void Update(const Visuals& visuals, const View& view, const Mat4& to_clip, LayerSet layers,
                bool for_shadows = false);

    using Rows = std::array<Vec4, 3>;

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

    // See-through models, from the farthest to the nearest; each run is of one mesh.
    struct Run {
        const Mesh* mesh;
        int first, count;
    };
    std::vector<Run> runs;
    std::vector<Rows> run_places;
    std::vector<MaterialValues> run_values;

    std::vector<Quad> flat_quads;
    bool flat_quads_are_new = false;
    std::vector<Quad> quads;
    std::vector<LineCorner> lines;

private:
    struct SeenThrough {
        float depth;
        const ModelBatch* batch;
        const PlacedModel* model;
    };

    void GatherSolid(Group& group, const Frustum& frustum, LayerSet layers);
    void GatherSeeThrough(const Visuals& visuals, const Frustum& frustum, LayerSet layers, const View& view);

    Mat4 to_clip_{0};
    LayerSet layers_;
    uint32_t flat_quad_changes_ = 0;
    std::vector<SeenThrough> seen_through_;
};
