/*
 * Puts frames and pictures together. The base camera is drawn first, then its overlays in their
 * order, each followed by those who listen to `WorldDrawn`; `CamerasDrawn` comes last, for the
 * interface. Everything on the graphics card hangs on one renderer that lives from `Begin` to
 * `End`, while the quality outlives it. Pictures take the same path as frames, but into targets of
 * their own.
 */
#include "engine/render/drawing.h"

#include <algorithm>
#include <memory>

#include "engine/core/log.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/world_renderer.h"
#include "engine/scene/frame_time.h"

namespace {

struct Level {
    int shadow_detail;  // texels
    float resolution;   // of the world; the interface is always sharp
    int samples;        // for smooth edges
};
// The place in this table is the quality level, so it must keep the order of the names in
// `QualityLevels`.
constexpr Level kLevels[] = {{0, 0.7f, 1}, {1024, 1, 1}, {1024, 1, 4}};
constexpr int kPictureSamples = 4;

constexpr int kBest = int(std::size(kLevels)) - 1;

int quality = kBest;

// `worlds` is built with the painter, so the painter has to stand before it.
struct Renderer {
    FlatPainter painter;
    WorldRenderer worlds{painter};
    GpuTarget target;
    GpuTarget model_target;
};
std::unique_ptr<Renderer> renderer;

void DrawWorld(const Shot& shot) {
    renderer->worlds.Draw(Visuals::World(), shot, FrameTime::Now());
    // Listeners draw over the finished world, so its depths must not hide what they add.
    glDisable(GL_DEPTH_TEST);
    Drawing::WorldDrawn()(shot.view, shot.layers);
}

// Into an area of this size, whatever the size of the window.
void DrawCameras(Int2 size) {
    // Changes of the visuals have to be shown before any camera draws.
    Visual::ShowChanges();
    Camera* base = Camera::Base();
    if (!base) {
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        return;
    }
    // Cameras give their areas in window pixels, but the target may be smaller: at a scale of 0.7,
    // an area 500 wide becomes 350.
    Vec2 scale = Vec2(size) / Vec2(Window::Size());
    auto draw = [&](const Camera& camera, bool is_base) {
        Shot shot{.view = camera.view(),
                  .layers = camera.layers,
                  .clears = is_base,
                  .background = camera.background,
                  .has_shadows = is_base,
                  .has_mist = is_base,
                  .camera = camera.life().Hash(),
                  .light = is_base ? Daylight::OfWorld() : Daylight()};
        ScreenArea& area = shot.view.area;
        area = {area.x * scale.x, area.y * scale.y, area.width * scale.x, area.height * scale.y};
        DrawWorld(shot);
    };
    draw(*base, true);
    for (size_t i = 0; i < base->overlays.size(); ++i)
        if (Camera* overlay = base->overlays[i]; overlay && overlay->working())
            draw(*overlay, false);
    // Cameras may have left the viewport at their own part, and what comes next counts on the
    // whole area.
    glViewport(0, 0, size.x, size.y);
    glDisable(GL_DEPTH_TEST);
}

void AddModels(const SceneObject& object, std::vector<ModelOnCanvas>& models) {
    for (Component* component : object.components())
        if (auto* renderer = ComponentAs<MeshRenderer>(component))
            if (renderer->working() && renderer->mesh())
                models.push_back({renderer->mesh(), renderer->shared_material().get(), object.matrix()});
    for (int i = 0; i < object.ChildCount(); ++i)
        AddModels(object.Child(i), models);
}

Pixels NoPicture(Int2 size) {
    Log::Error("Pictures can only be taken while the window is open");
    return {size.x, size.y};
}

}  // namespace

void Drawing::Begin() {
    renderer = std::make_unique<Renderer>();
    // The level may have been chosen while there was no renderer, so the new one is told here.
    SetQuality(quality);
}

void Drawing::End() {
    renderer.reset();
}

bool Drawing::IsPossible() {
    return renderer != nullptr;
}

void Drawing::Clear() {
    Visuals::World().mist.Clear();
    Material::ResetAll();
    SetQuality(kBest);
}

void Drawing::DrawFrame() {
    if (!renderer)
        return;
    // The size is cut to whole pixels: on low quality a window of 1280 x 720 is drawn at 896 x
    // 504.
    Int2 window = Window::Size(), size = Vec2(window) * kLevels[quality].resolution;
    GpuTarget& target = renderer->target;
    if (target.width() != size.x || target.height() != size.y)
        target = GpuTarget(size.x, size.y, kLevels[quality].samples);
    target.Use();
    DrawCameras(size);
    target.CopyToWindow(window.x, window.y);
    // Only after the copy, so the interface is drawn at the window's full resolution even when the
    // world isn't.
    CamerasDrawn()(window);
}

Action<const View&, LayerSet>& Drawing::WorldDrawn() {
    static Action<const View&, LayerSet> action;
    return action;
}

Action<Int2>& Drawing::CamerasDrawn() {
    static Action<Int2> action;
    return action;
}

FlatPainter& Drawing::Painter() {
    return renderer->painter;
}

void Drawing::DrawModels(const SceneObject& object, const Mat4& to_clip, float alpha, const Rect& clip) {
    // Kept between calls for its memory, and emptied each time.
    static std::vector<ModelOnCanvas> models;
    models.clear();
    AddModels(object, models);
    // A negative determinant means that the object's matrix mirrors. `back` mirrors once more
    // along the object's own x axis, around its own origin, so that the models come out the right
    // way round.
    if (const Mat4& place = object.matrix(); glm::determinant(glm::mat3(place)) < 0) {  // on a mirrored canvas
        const Mat4 back = place * glm::scale(Mat4(1), Vec3(-1, 1, 1)) * glm::inverse(place);
        for (ModelOnCanvas& model : models)
            model.place = back * model.place;
    }

    // The current viewport gives the size, so this works for the window and for a picture alike.
    int area[4];
    glGetIntegerv(GL_VIEWPORT, area);
    const Vec2 size(area[2], area[3]);
    auto pixel = [&](Vec2 point) {
        const Vec4 seen = to_clip * Vec4(point, 0, 1);
        // Clip space runs from -1 to 1, so 0 lands in the middle: pixel 640 of 1280. Clamping
        // keeps a rectangle that reaches outside at the border.
        return Int2(glm::round(glm::clamp(Vec2(seen) / seen.w * 0.5f + 0.5f, 0.0f, 1.0f) * size));
    };
    const Int2 low = pixel(clip.min), high = pixel(clip.max);
    // OpenGL refuses a negative width or height, which a rectangle turned around by `to_clip`
    // would give.
    glScissor(low.x, low.y, std::max(high.x - low.x, 0), std::max(high.y - low.y, 0));
    glEnable(GL_SCISSOR_TEST);
    renderer->worlds.DrawOnCanvas(models, to_clip, alpha);
    glDisable(GL_SCISSOR_TEST);
}

Pixels Drawing::TakePicture(float size_factor) {
    Int2 size = Vec2(Window::Size()) * size_factor;
    if (!renderer)
        return NoPicture(size);
    // A target of its own, with its own count of samples, so the quality level changes neither its
    // size nor its edges.
    GpuTarget target(size.x, size.y, kPictureSamples);
    target.Use();
    DrawCameras(size);
    CamerasDrawn()(size);
    return target.Read();
}

Pixels Drawing::TakePicture(const Camera& camera, int width, int height, Color background) {
    if (!renderer)
        return NoPicture({width, height});
    GpuTarget target(width, height, kPictureSamples);
    target.Use();
    Visual::ShowChanges();
    Shot shot{.view = camera.view(), .layers = camera.layers, .background = background, .has_mist = false};
    // The camera's part of the screen doesn't count here: it fills the whole picture.
    shot.view.area = {0, 0, float(width), float(height)};
    DrawWorld(shot);
    Pixels pixels = target.Read();
    // Dividing by alpha restores the colour: 60 at an alpha of 128 becomes 119. Texels with an
    // alpha of 0 have no colour to restore, and those with 255 need no change.
    for (size_t i = 0; i < pixels.bytes.size(); i += 4)  // smooth edges come darkened by their alpha
        if (int alpha = pixels.bytes[i + 3]; alpha > 0 && alpha < 255)
            for (size_t part = i; part < i + 3; ++part)
                pixels.bytes[part] = uint8_t(std::min(pixels.bytes[part] * 255 / alpha, 255));
    return pixels;
}

Pixels Drawing::TakePicture(const Mesh& model, int size) {
    if (!renderer)
        return NoPicture({size, size});
    // The target and viewport in use are noted here and put back at the end, so this may be called
    // in the middle of other drawing.
    GLint target_before = 0, area_before[4];
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target_before);
    glGetIntegerv(GL_VIEWPORT, area_before);

    Visuals visuals;
    ModelInstance instance;
    instance.Show(visuals, model, Material::Get("model"), Mat4(1));
    View view{.rotation = FromEuler({45, 200, 0}), .orthographic = true, .area = {0, 0, float(size), float(size)}};
    Vec3 low(1e9f), high(-1e9f);
    for (const MeshVertex& vertex : model.vertices) {
        // The inverse rotation brings each vertex into the camera's axes, so that the box is
        // measured as the camera sees it.
        const Vec3 corner = glm::conjugate(view.rotation) * vertex.position;
        low = glm::min(low, corner);
        high = glm::max(high, corner);
    }
    // Half of the longer side and a little more, as a margin: a side of 2 gives 1.02. The lower
    // bound keeps the view from having no height.
    view.half_height = std::max({high.x - low.x, high.y - low.y, 0.01f}) * 0.51f;
    // In front of the middle of the box, at twice the nearest distance from its foremost vertex,
    // so nothing is cut off there.
    view.position = view.rotation * Vec3((low.x + high.x) / 2, (low.y + high.y) / 2, low.z - 2 * view.nearest);

    GpuTarget& target = renderer->model_target;
    // Kept for the next model, since pictures of one size can share it.
    if (target.width() != size)
        target = GpuTarget(size, size, kPictureSamples);
    target.Use();
    renderer->worlds.Draw(visuals, {.view = view, .has_shadows = false, .has_mist = false, .camera = uint64_t(&model)},
                          0);
    glDisable(GL_DEPTH_TEST);
    Pixels pixels = target.Read();
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(target_before));
    glViewport(area_before[0], area_before[1], area_before[2], area_before[3]);
    return pixels;
}

const std::vector<std::string>& Drawing::QualityLevels() {
    static const std::vector<std::string> names{"low", "medium", "high"};
    return names;
}

int Drawing::Quality() {
    return quality;
}

void Drawing::SetQuality(int level) {
    quality = std::clamp(level, 0, kBest);
    if (!renderer)
        return;
    renderer->worlds.SetShadowDetail(kLevels[quality].shadow_detail);
    // Dropped so that `DrawFrame` makes a new one. Medium and high have the same size and differ
    // in their samples, which the comparison of sizes there wouldn't notice.
    renderer->target = {};
}
