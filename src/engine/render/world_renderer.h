// Draws worlds, as cameras see them.
#pragma once

#include <memory>
#include <unordered_map>

#include "engine/render/daylight.h"
#include "engine/render/flat_painter.h"
#include "engine/render/gpu.h"
#include "engine/render/model_pieces.h"
#include "engine/render/sight.h"

// One look of one camera.
struct Shot {
    View view;
    LayerSet layers = LayerSet::AllVisible();
    bool clears = true;  // else it is drawn over what is there, without being hidden by it
    Color background{0, 0, 0, 0};
    bool has_shadows = true;
    bool has_mist = true;
    uint64_t camera = 0;  // what it saw last time is kept under this number
    Daylight light;
};

// A model that hangs in the interface.
struct ModelOnCanvas {
    const Mesh* mesh;
    const Material* material;
    Mat4 place;
};

class WorldRenderer {
public:
    explicit WorldRenderer(FlatPainter& painter);
    ~WorldRenderer();

    // Into what is drawn into at the moment. The time drives sway and drift.
    void Draw(Visuals& visuals, const Shot& shot, double now);

    // Flat, as if from far away; the first ones lie behind the others only where they really do.
    void DrawOnCanvas(const std::vector<ModelOnCanvas>& models, const Mat4& to_clip, float alpha = 1);

    // The width of the shadow map in texels; 0 for no shadows.
    void SetShadowDetail(int texels);

private:
    struct Camera;
    struct FrameValues;
    struct GroupBuffers;
    struct MeshBuffers;
    struct Programs;

    void BeginFrame(const FrameValues& frame);
    MeshBuffers& BuffersOf(const Mesh& mesh);
    void DrawShadows(const Visuals& visuals, const View& view, LayerSet layers, Camera& camera, FrameValues& frame);
    void ShowMist(Mist& mist, const View& view, double now, FrameValues& frame);
    void DrawSolid(const Sight& sight, std::vector<GroupBuffers>& buffers, bool for_shadows = false);
    // What there is little of goes into one call. False when this is not so.
    bool TakeApart(const Sight::Group& group);
    void DrawPieces(bool for_shadows);
    void DrawSeeThrough(const Sight::SeeThrough& models);
    void DrawSprites(const Sight& sight, const View& view);
    void DrawGlows(const std::vector<Glow>& glows);
    void DrawLines(const std::vector<LineCorner>& corners);

    FlatPainter& painter_;
    std::unique_ptr<Programs> programs_;
    std::unordered_map<const Mesh*, std::unique_ptr<MeshBuffers>> meshes_;
    std::unordered_map<uint64_t, std::unique_ptr<Camera>> cameras_;
    GpuStream stream_, value_stream_;
    GpuVertices glow_vertices_, line_vertices_, piece_vertices_, no_vertices_;
    GpuBuffer frame_{GL_UNIFORM_BUFFER}, shadow_frame_{GL_UNIFORM_BUFFER};
    GpuTexture mist_map_;
    GpuTarget shadow_map_;
    int shadow_detail_ = 2048;
    Sight::SeeThrough canvas_models_;
    ModelPieces model_pieces_;
    struct Piece {
        Sight::Rows place;
        MaterialValues values;
    };
    std::vector<Piece> pieces_;
    int shots_ = 0;
};
