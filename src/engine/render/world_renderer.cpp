/*
 * Draws what one camera sees of a world, with OpenGL. Draw lets the camera's Sight pick the
 * visible things and fills one FrameValues, to which the shadow and mist passes add their part
 * before BeginFrame uploads it. Solid models come first and write depth; glows, sprites, lines,
 * mist, see-through models and particles then blend over them in this order. Small solid groups
 * are gathered as pieces for a single call. Buffers of a mesh serve every camera, while those of a
 * group belong to one camera and are refilled when the group is new. DrawOnCanvas reuses the
 * see-through pass for the interface.
 */
#include "engine/render/world_renderer.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/world_shaders.h"

namespace {

constexpr float kShadowTakes = 0.75f;
constexpr float kShadowEdge = 0.15f;  // in world units
constexpr float kTallest = 5, kLowestGround = 0;
constexpr float kCanvasDepth = 10000;  // of the space in which models of the interface stand, in pixels
// Also the length of rays that never reach the ground, such as those above the horizon.
constexpr float kFarthestGround = 120;
constexpr size_t kLittle = 16000;  // corners of equal models

enum Units { kMistUnit, kShadowUnit, kPiecesUnit };
// MaterialValues goes to the shaders as whole Vec4s, one location each, so its size must stay a
// multiple of a Vec4. The locations follow the three rows at 4 to 6 and the corners at 0 to 3.
enum ValueLocations { kFirstValue = 7, kValueCount = sizeof(MaterialValues) / sizeof(Vec4) };
constexpr size_t kRowLocation = 4;

// Reads from the array buffer that is bound at the moment, one matrix per instance.
void ReadRows(GpuVertices& vertices, size_t start, size_t step = sizeof(Sight::Rows)) {
    vertices.Read(
        {{kRowLocation, 4, GL_FLOAT, 0}, {kRowLocation + 1, 4, GL_FLOAT, 16}, {kRowLocation + 2, 4, GL_FLOAT, 32}},
        step, start, true);
}

void ReadValues(GpuVertices& vertices, size_t start, size_t step = sizeof(MaterialValues)) {
    for (uint32_t i = 0; i < kValueCount; ++i)
        vertices.Read({{kFirstValue + i, 4, GL_FLOAT, i * sizeof(Vec4)}}, step, start, true);
}

// For all instances, where none has values of its own.
void SetValues(const MaterialValues& values) {
    auto* numbers = reinterpret_cast<const float*>(&values);
    // These constants count only where the attribute's array is disabled.
    for (uint32_t i = 0; i < kValueCount; ++i)
        glVertexAttrib4fv(kFirstValue + i, numbers + 4 * i);
}

// Where the corners of the picture lie on flat planes of these heights.
std::array<Vec3, 8> GroundCorners(const View& view, std::array<float, 2> heights) {
    std::array<Vec3, 8> corners;
    // The bits of i choose the corner: bit 0 right, bit 1 upper, bit 2 the second height. So 5 is
    // the lower right corner at heights[1].
    for (size_t i = 0; i < 8; ++i) {
        Vec2 pixel(view.area.x + float(i & 1) * view.area.width, view.area.y + float(i >> 1 & 1) * view.area.height);
        Ray ray = view.RayThrough(pixel);
        // From 10 above the ground with direction.y = -0.5 the distance is -10 / -0.5 = 20. Rays
        // that are level or rise would give huge or negative distances, so they get the farthest
        // one.
        float distance =
            ray.direction.y < -0.01f ? (heights[i >> 2] - ray.origin.y) / ray.direction.y : kFarthestGround;
        corners[i] = ray.At(std::clamp(distance, 0.0f, kFarthestGround));
    }
    return corners;
}

}  // namespace

// The uniform block of the shaders.
struct WorldRenderer::FrameValues {
    explicit FrameValues(const Daylight& light)
        : mist_near(light.mist_near.AsVec4()),
          mist_far(light.mist_far.AsVec4()),
          sunlight(light.sun, 0),
          light_from_above(light.from_above, 0),
          light_from_below(light.from_below, 0),
          light_in_clouds(light.in_clouds, 0) {}

    // Copied to the GPU byte for byte, so order and types must match the block in the shaders.
    // Vec3 values are widened to Vec4 to leave no gaps. What stays zero here means that a pass did
    // not run, as with sun.w for shadows and mist_depth.z for mist.
    Mat4 to_clip{1}, to_shadow{1};
    Vec4 eye{0}, sun{0}, shadow_edge{0}, shadow_size{0}, camera_right{0}, camera_up{0}, mist_place{0}, mist_depth{0},
        mist_ground{0};
    Vec4 mist_near, mist_far, sunlight, light_from_above, light_from_below, light_in_clouds;
};

struct WorldRenderer::MeshBuffers {
    GpuBuffer corners{GL_ARRAY_BUFFER}, triangles{GL_ELEMENT_ARRAY_BUFFER};
    int count = 0;
    // The lowest and highest glowing corner. Starting the wrong way round, the range stays empty
    // for a mesh without glow.
    Vec2 glow_heights{1e9f, -1e9f};
    // Pointed at another part of the streams for each run, unlike the vertices of a group.
    GpuVertices see_through;

    // The vertex array must be bound first: it records the attributes and also which triangle
    // buffer belongs to it.
    void ReadCorners(GpuVertices& vertices) {
        vertices.Bind();
        corners.Bind();
        vertices.Read({{0, 3, GL_FLOAT, offsetof(MeshVertex, position)},
                       {1, 3, GL_FLOAT, offsetof(MeshVertex, normal)},
                       {2, 4, GL_UNSIGNED_BYTE, offsetof(MeshVertex, color)},
                       {3, 1, GL_FLOAT, offsetof(MeshVertex, glow)}},
                      sizeof(MeshVertex));
        triangles.Bind();
    }
};

// What one group keeps on the GPU between pictures. The mesh tells for which shape the vertices
// were set up, and reads_values whether the material comes per instance or as constants.
struct WorldRenderer::GroupBuffers {
    GpuVertices vertices;
    GpuBuffer places, values;
    const Mesh* mesh = nullptr;
    bool reads_values = false;
};

// Groups are matched to buffers by their index in the sight, separately for the picture and for
// the shadows.
struct WorldRenderer::Camera {
    Sight sight, shadows;
    std::vector<GroupBuffers> groups, shadow_groups;
    int last_shot = 0;
};

// One shader source serves several kinds of model; the #define in front of it selects the variant.
struct WorldRenderer::Programs {
    struct Model {
        explicit Model(const Glsl& features)
            : program({features, kFrame, kPlaceModel, kModelVertex}, {features, kFrame, kMist, kLight, kModelFragment}),
              glow_heights(program.Uniform("glow_heights")) {}
        GpuProgram program;
        int glow_heights;
    };
    Model solid{Glsl("")}, pieces{Glsl("#define PIECES")}, with_holes{Glsl("#define HOLES")},
        cloud{Glsl("#define CLOUD")}, see_through{Glsl("#define SEE_THROUGH")};
    GpuProgram shadow{{kFrame, kPlaceModel, kShadowVertex}, {kShadowFragment}};
    GpuProgram shadow_pieces{{Glsl("#define PIECES"), kFrame, kPlaceModel, kShadowVertex}, {kShadowFragment}};
    GpuProgram glow{{kFrame, kGlowVertex}, {kGlowFragment}};
    GpuProgram line{{kFrame, kLineVertex}, {kLineFragment}};
    GpuProgram sheet{{kFrame, kSheetVertex}, {kFrame, kMist, kSheetFragment}};

    Programs() {
        // A new program must join this list, or its block and samplers stay unassigned.
        for (const GpuProgram* program : {&solid.program, &pieces.program, &with_holes.program, &cloud.program,
                                          &see_through.program, &shadow, &shadow_pieces, &glow, &line, &sheet}) {
            program->SetBlock("Frame", 0);
            program->SetSampler("mist_map", kMistUnit);
            program->SetSampler("shadow_map", kShadowUnit);
            program->SetSampler("pieces", kPiecesUnit);
        }
    }
};

WorldRenderer::WorldRenderer(FlatPainter& painter)
    : painter_(painter), programs_(std::make_unique<Programs>()), model_pieces_(kPiecesUnit) {}

// Defined here, where the nested types are complete, as their owning pointers need that to delete
// them.
WorldRenderer::~WorldRenderer() = default;

// Zero or less switches shadows off. The map is dropped, and DrawShadows makes one of the new size
// when it next needs it.
void WorldRenderer::SetShadowDetail(int texels) {
    shadow_detail_ = texels;
    shadow_map_ = {};
}

// Uploads a mesh at its first use and finds it by address afterwards, so later changes to its
// vertices would not show.
WorldRenderer::MeshBuffers& WorldRenderer::BuffersOf(const Mesh& mesh) {
    auto& buffers = meshes_[&mesh];
    if (!buffers) {
        buffers = std::make_unique<MeshBuffers>();
        buffers->corners.Set(mesh.vertices);
        // The binding of a triangle buffer is stored in the current vertex array. Without this,
        // the upload would replace the triangles of whichever one was bound last.
        glBindVertexArray(0);
        buffers->triangles.Set(mesh.indices);
        buffers->count = int(mesh.indices.size());
        for (const MeshVertex& vertex : mesh.vertices)
            if (vertex.glow > 0)
                buffers->glow_heights = {std::min(buffers->glow_heights.x, vertex.position.y),
                                         std::max(buffers->glow_heights.y, vertex.position.y)};
    }
    return *buffers;
}

void WorldRenderer::Draw(Visuals& visuals, const Shot& shot, double now) {
    auto& camera = cameras_[shot.camera];
    if (!camera) {
        // A new camera is the occasion to forget those without a shot during the last 1000,
        // counted over all cameras. The new entry is still null, which the test spares.
        std::erase_if(cameras_,
                      [this](const auto& known) { return known.second && known.second->last_shot + 1000 < shots_; });
        camera = std::make_unique<Camera>();
    }
    camera->last_shot = ++shots_;
    const View& view = shot.view;
    camera->sight.Update(visuals, view, view.ToClip(), shot.layers);

    Vec3 right = view.rotation * Vec3(1, 0, 0), up = view.rotation * Vec3(0, 1, 0);
    // Taken from right rather than from the view direction, so it stays level and also exists when
    // the camera looks straight down.
    Vec3 ahead = Normalized(glm::cross(right, Vec3(0, 1, 0)));
    const Vec3 to_sun = shot.light.to_sun;
    FrameValues frame(shot.light);
    frame.to_clip = view.ToClip();
    // The time wraps at 3600, because a float loses its fine steps as it grows.
    frame.eye = Vec4(view.position, float(std::fmod(now, 3600)));
    // The sun turns with the camera's heading, so light and shadows keep their direction in the
    // picture. Only its height is taken from the world.
    frame.sun = Vec4(Normalized(right * to_sun.x + Vec3(0, to_sun.y, 0) - ahead * to_sun.z), 0);
    frame.camera_right = Vec4(right, view.Aspect());
    frame.camera_up = Vec4(up, 0);
    // Must come before BeginFrame: it adds to frame, and it binds its own uniform block and render
    // target.
    if (shot.has_shadows && shadow_detail_ > 0)
        DrawShadows(visuals, view, shot.layers, *camera, frame);
    bool has_mist = shot.has_mist && visuals.mist.IsAnywhere();
    if (has_mist)
        ShowMist(visuals.mist, view, now, frame);

    BeginFrame(frame);

    ScreenArea area = view.area;
    glViewport(int(area.x), int(area.y), int(area.width), int(area.height));
    glScissor(int(area.x), int(area.y), int(area.width), int(area.height));
    // The scissor confines the clearing below to this view's area, which a viewport alone would
    // not do.
    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_DEPTH_TEST);
    // glClear leaves the depth as it is while writing it is off.
    glDepthMask(true);
    if (shot.clears) {
        Color color = shot.background;
        glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    }
    glClear(GL_DEPTH_BUFFER_BIT | (shot.clears ? GL_COLOR_BUFFER_BIT : 0));

    glEnable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    DrawSolid(camera->sight, camera->groups);

    // Everything from here on comes with its alpha multiplied in.
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // From here on, things are still hidden by solid models but do not hide each other by depth.
    glDepthMask(false);
    glDisable(GL_CULL_FACE);
    DrawGlows(camera->sight.glows);
    DrawSprites(camera->sight, view);
    DrawLines(camera->sight.lines);
    if (has_mist) {
        programs_->sheet.Use();
        no_vertices_.Bind();
        glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, 2);
    }
    DrawSeeThrough(camera->sight.see_through);
    DrawGlows(camera->sight.particles);
    // Left on for whoever clears the depth next.
    glDepthMask(true);
    glDisable(GL_SCISSOR_TEST);
}

// Both Draw and DrawOnCanvas start here. It also sets back the uniform block after the shadow pass
// has used another one.
void WorldRenderer::BeginFrame(const FrameValues& frame) {
    frame_.Set(&frame, sizeof frame);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, frame_.name());
    mist_map_.Bind(kMistUnit);
    shadow_map_.texture().Bind(kShadowUnit);
    // Equal depth must pass, or the second round of DrawSeeThrough would draw nothing.
    glDepthFunc(GL_LEQUAL);
    glFrontFace(GL_CW);
}

void WorldRenderer::DrawShadows(const Visuals& visuals, const View& view, LayerSet layers, Camera& camera,
                                FrameValues& frame) {
    // All that is seen and takes shadows, as a box in the sun's own space.
    Mat4 to_sun(glm::mat3_cast(glm::conjugate(LookRotation(-Vec3(frame.sun)))));
    // Starts inside out, so that the first corner sets both ends.
    Vec3 low(1e9f), high(-1e9f);
    for (Vec3 corner : GroundCorners(view, {kLowestGround, kTallest})) {
        Vec3 point = to_sun * Vec4(corner, 1);
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    // Low z is towards the sun. Something 5 tall can reach 5 / sun.y along the light: with sun.y =
    // 0.5 the box grows by 10.
    low.z -= kTallest / frame.sun.y;  // what casts them may stand outside the picture
    // Whole texels, and a size that stays while the camera moves: else the edges of the shadows would crawl.
    Vec2 size = glm::ceil(Vec2(high - low) / 2.0f + 0.5f) * 2.0f;
    // The size is even and at least 1 more than needed, which leaves room for moving the start: an
    // extent of 21.3 becomes 24.
    Vec2 texel = size / float(shadow_detail_);
    // Moves the map only by whole texels. With size 24 and 1024 texels, a texel is 0.0234 wide,
    // and a low of 5.03 becomes 214 texels, or 5.016.
    Vec2 start = glm::floor(Vec2(low) / texel) * texel;
    float depth = high.z + 1 - low.z;
    Mat4 to_map = glm::orthoLH_NO(start.x, start.x + size.x, start.y, start.y + size.y, low.z, low.z + depth) * to_sun;

    camera.shadows.Update(visuals, view, to_map, layers, true);
    // Read from right to left: clip space from -1 to 1 is halved and then shifted by 0.5, to the 0
    // to 1 of a texture.
    frame.to_shadow = glm::translate(Mat4(1), Vec3(0.5f)) * glm::scale(Mat4(1), Vec3(0.5f)) * to_map;
    // The soft edge as a share of the map in x and y, then the larger texel side in world units,
    // then the edge as a share of the depth. For size 24, x is 0.15 / 3 / 24, about 0.002.
    frame.shadow_edge = Vec4(kShadowEdge / 3 / size, std::max(texel.x, texel.y), kShadowEdge / depth);
    frame.shadow_size = Vec4(size, depth, 0);
    frame.sun.w = kShadowTakes;

    // A copy, since the caller's frame must keep the camera's own to_clip.
    FrameValues shadow_frame = frame;
    shadow_frame.to_clip = to_map;
    shadow_frame_.Set(&shadow_frame, sizeof shadow_frame);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, shadow_frame_.name());

    // The picture itself may go to a texture, so the current target is remembered and bound again
    // at the end. The viewport is set by Draw afterwards.
    int target = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
    if (!shadow_map_)
        shadow_map_ = GpuTarget::DepthOnly(shadow_detail_, shadow_detail_);
    shadow_map_.Use();
    // A scissor left from an earlier view would clear and fill just a part of the map.
    glDisable(GL_SCISSOR_TEST);
    // Both sides of a surface cast shadows.
    glDisable(GL_CULL_FACE);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(true);
    glDepthFunc(GL_LEQUAL);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_POLYGON_OFFSET_FILL);
    // Pushes the stored depth a little away from the sun, so lit surfaces don't speckle themselves
    // with shadow.
    glPolygonOffset(1.5f, 4);
    DrawSolid(camera.shadows, camera.shadow_groups, true);
    glDisable(GL_POLYGON_OFFSET_FILL);
    glBindFramebuffer(GL_FRAMEBUFFER, uint32_t(target));
}

void WorldRenderer::ShowMist(Mist& mist, const View& view, double now, FrameValues& frame) {
    // Advance stands first so that it runs each time, even when the size alone would call for an
    // upload.
    if (mist.Advance(now) || mist_map_.form().width != mist.width() || mist_map_.form().height != mist.height()) {
        if (mist_map_.form().width != mist.width() || mist_map_.form().height != mist.height())
            mist_map_ = GpuTexture({.width = mist.width(), .height = mist.height(), .format = GpuFormat::kOne});
        mist_map_.Write(0, 0, mist.width(), mist.height(), mist.bytes().data());
    }
    Vec2 size = Vec2(mist.width(), mist.height()) * mist.tile_size();
    // Scale and offset from the ground to the map: with a corner at -20 and a size of 40, x = 0
    // lands at 0 / 40 + 20 / 40 = 0.5.
    frame.mist_place = Vec4(1.0f / size, -mist.corner() / size);

    Vec2 low(1e9f), high(-1e9f);
    float nearest = 1e9f, farthest = 0;
    for (Vec3 corner : GroundCorners(view, {0, 0.5f})) {
        low = glm::min(low, Vec2(corner.x, corner.z));
        high = glm::max(high, Vec2(corner.x, corner.z));
        nearest = std::min(nearest, glm::distance(corner, view.position));
        farthest = std::max(farthest, glm::distance(corner, view.position));
    }
    // Middle and half size of the ground in sight, in x and z.
    frame.mist_ground = Vec4((low + high) / 2.0f, (high - low) / 2.0f);
    frame.mist_near *= mist.tint.AsVec4();
    frame.mist_far *= mist.tint.AsVec4();
    // The second distance lies at 70 percent of the way: 10 and 40 give 31. The 1 says that there
    // is mist, as the field is zero otherwise.
    frame.mist_depth = Vec4(nearest, glm::mix(nearest, farthest, 0.7f), 1, 0);
}

// Draws each group with one instanced call, except those that TakeApart has queued, which follow
// together at the end. The buffers only grow in number, so an index keeps its own when fewer
// groups are seen for a while.
void WorldRenderer::DrawSolid(const Sight& sight, std::vector<GroupBuffers>& buffers, bool for_shadows) {
    buffers.resize(std::max(buffers.size(), sight.groups.size()));
    pieces_.clear();
    if (for_shadows)
        programs_->shadow.Use();
    for (size_t i = 0; i < sight.groups.size(); ++i) {
        const Sight::Group& group = sight.groups[i];
        // A lone group takes one call anyway, so cutting it up would gain nothing.
        if (group.places.empty() || (sight.groups.size() > 1 && TakeApart(group)))
            continue;
        const Mesh& mesh = *group.batch->mesh;
        MeshBuffers& model = BuffersOf(mesh);
        GroupBuffers& own = buffers[i];
        // Another mesh has moved to this index, so the vertex array is set up anew.
        bool is_first = own.mesh != &mesh;
        if (is_first) {
            own.mesh = &mesh;
            own.vertices = {};
            model.ReadCorners(own.vertices);
        }
        // An unchanged group is drawn from what is already on the GPU. New places need no new
        // ReadRows, since the vertex array still refers to the same buffer.
        if (group.is_new || is_first) {
            own.places.Set(group.places);
            if (is_first)
                ReadRows(own.vertices, 0);
            if (group.is_mixed) {
                own.values.Set(group.values);
                ReadValues(own.vertices, 0);
            } else if (own.reads_values) {
                // The group was mixed before and has one material now. With the arrays off, the
                // constants from SetValues take effect.
                own.vertices.Bind();
                for (uint32_t value = 0; value < kValueCount; ++value)
                    glDisableVertexAttribArray(kFirstValue + value);
            }
            own.reads_values = group.is_mixed;
        }
        own.vertices.Bind();
        // Constant attributes belong to the context, not to the vertex array, so another group may
        // have changed them.
        if (!group.is_mixed)
            SetValues(group.material->values());
        if (!for_shadows) {
            // Clouds go before holes: a cloud with holes still gets the cloud shader. For shadows
            // the program chosen above the loop stays in use.
            bool has_holes = group.is_mixed ? group.has_holes : group.material->HasHole();
            const Programs::Model& shader = group.batch->shading == Shading::kCloud ? programs_->cloud
                                            : has_holes                             ? programs_->with_holes
                                                                                    : programs_->solid;
            shader.program.Use();
            // Sets the uniform of the program in use, hence after Use.
            glUniform2f(shader.glow_heights, model.glow_heights.x, model.glow_heights.y);
        }
        glDrawElementsInstanced(GL_TRIANGLES, model.count, GL_UNSIGNED_INT, nullptr, int(group.places.size()));
    }
    DrawPieces(for_shadows);
}

// True when the group's pieces are queued for DrawPieces; false leaves it to its own call.
bool WorldRenderer::TakeApart(const Sight::Group& group) {
    const Mesh& mesh = *group.batch->mesh;
    // Measured by all corners together: 100 models of 150 indices make 15000 and are taken apart,
    // 110 make 16500 and are not.
    if (group.places.size() * mesh.indices.size() > kLittle || group.batch->shading != Shading::kSolid)
        return false;
    if (group.is_mixed ? group.has_holes : group.material->HasHole())
        return false;
    const ModelPieces::Range range = model_pieces_.Of(mesh);
    // No pieces for this mesh, so it is drawn whole.
    if (range.count == 0)
        return false;
    const Vec2 glow_heights = BuffersOf(mesh).glow_heights;
    for (size_t i = 0; i < group.places.size(); ++i) {
        Piece piece{group.places[i], group.is_mixed ? group.values[i] : group.material->values()};
        // Pieces of different meshes share one call, so this can't be a uniform here as it is for
        // whole groups.
        piece.values.glow_heights = glow_heights;
        // One instance for each piece of each model: 10 models of 3 pieces add 30.
        for (int row = range.first; row < range.first + range.count; ++row) {
            piece.values.piece = float(row);
            pieces_.push_back(piece);
        }
    }
    return true;
}

void WorldRenderer::DrawPieces(bool for_shadows) {
    if (pieces_.empty())
        return;
    size_t start = stream_.Write(pieces_.data(), pieces_.size() * sizeof(Piece));
    // Set up again each time, because the data may lie elsewhere in the stream.
    ReadRows(piece_vertices_, start + offsetof(Piece, place), sizeof(Piece));
    ReadValues(piece_vertices_, start + offsetof(Piece, values), sizeof(Piece));
    model_pieces_.Bind();
    (for_shadows ? programs_->shadow_pieces : programs_->pieces.program).Use();
    // Each piece has the same number of corners, which is what lets different meshes share the
    // call.
    glDrawArraysInstanced(GL_TRIANGLES, 0, ModelPieces::kCorners, int(pieces_.size()));
}

// Each run is drawn twice, first only its depth: so one sees through a model, but not into it.
void WorldRenderer::DrawSeeThrough(const Sight::SeeThrough& models) {
    if (models.runs.empty())
        return;
    glEnable(GL_CULL_FACE);
    // Draw has switched this off for blending, but the first round exists to write depth. It is
    // switched off again at the end.
    glDepthMask(true);
    size_t places = stream_.Write(models.places.data(), models.places.size() * sizeof(Sight::Rows));
    size_t values = value_stream_.Write(models.values.data(), models.values.size() * sizeof(MaterialValues));
    programs_->see_through.program.Use();
    for (const Sight::Run& run : models.runs) {
        MeshBuffers& model = BuffersOf(*run.mesh);
        model.ReadCorners(model.see_through);
        // ReadCorners has left the mesh's own buffer bound, and attributes read from the one bound
        // last.
        stream_.Bind();
        // The call counts its instances from 0, so the run's first model is reached by moving the
        // start.
        ReadRows(model.see_through, places + size_t(run.first) * sizeof(Sight::Rows));
        value_stream_.Bind();
        ReadValues(model.see_through, values + size_t(run.first) * sizeof(MaterialValues));
        glUniform2f(programs_->see_through.glow_heights, model.glow_heights.x, model.glow_heights.y);
        for (bool colors : {false, true}) {
            // First without color, then with it, when only the nearest surfaces still pass the
            // depth test. The last round leaves the mask open for what follows.
            glColorMask(colors, colors, colors, colors);
            glDrawElementsInstanced(GL_TRIANGLES, model.count, GL_UNSIGNED_INT, nullptr, run.count);
        }
    }
    glDepthMask(false);
    glDisable(GL_CULL_FACE);
}

void WorldRenderer::DrawOnCanvas(const std::vector<ModelOnCanvas>& models, const Mat4& to_clip, float alpha) {
    canvas_models_.Clear();
    for (const ModelOnCanvas& model : models)
        canvas_models_.Add(*model.mesh, RowsOf(model.place), *model.material);
    // Fades all models together, on top of the alpha of their materials.
    for (MaterialValues& values : canvas_models_.values)
        values.color.a *= alpha;
    const Daylight evening;
    FrameValues frame(evening);
    frame.to_clip = to_clip;
    // Replaces the row for z, so depth depends on z alone: 500 pixels become 0.05, and what lies
    // beyond 10000 either way is cut off.
    for (int column = 0; column < 4; ++column)
        frame.to_clip[column][2] = column == 2 ? 1 / kCanvasDepth : 0;
    frame.sun = Vec4(Normalized(evening.to_sun * Vec3(1, 1, -1)), 0);
    frame.camera_right = Vec4(1, 0, 0, 1);
    BeginFrame(frame);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(true);
    // Forgets the depth of whatever was drawn before, so it can't hide these models.
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    DrawSeeThrough(canvas_models_);
    // DrawSeeThrough ends with depth writing off.
    glDepthMask(true);
    glDisable(GL_DEPTH_TEST);
}

void WorldRenderer::DrawSprites(const Sight& sight, const View& view) {
    if (sight.sprites.quads().empty())
        return;
    glEnable(GL_POLYGON_OFFSET_FILL);  // they lie on the tiles, not in them
    // Negative values pull the sprites towards the camera in depth alone, so they don't flicker
    // against the surface below.
    glPolygonOffset(-1, -8);
    painter_.Draw(sight.sprites, view.ToClip(), {view.area.width, view.area.height});
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void WorldRenderer::DrawGlows(const std::vector<Glow>& glows) {
    if (glows.empty())
        return;
    // The vector goes over as it is, so the layout of Glow is also the format that the attributes
    // below describe. Center and radius are read as one group of four floats.
    size_t start = stream_.Write(glows.data(), glows.size() * sizeof(Glow));
    glow_vertices_.Read({{0, 4, GL_FLOAT, offsetof(Glow, center)},
                         {1, 4, GL_UNSIGNED_BYTE, offsetof(Glow, color)},
                         {2, 2, GL_UNSIGNED_BYTE, offsetof(Glow, shine)}},
                        sizeof(Glow), start, true);
    programs_->glow.Use();
    // One strip of four corners per glow; each attribute advances once per instance.
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, int(glows.size()));
}

void WorldRenderer::DrawLines(const std::vector<LineCorner>& corners) {
    if (corners.empty())
        return;
    size_t start = stream_.Write(corners.data(), corners.size() * sizeof(LineCorner));
    // Not per instance: each corner has its own position and color, and three make a triangle.
    line_vertices_.Read(
        {{0, 3, GL_FLOAT, offsetof(LineCorner, position)}, {1, 4, GL_UNSIGNED_BYTE, offsetof(LineCorner, color)}},
        sizeof(LineCorner), start);
    programs_->line.Use();
    glDrawArrays(GL_TRIANGLES, 0, int(corners.size()));
}
