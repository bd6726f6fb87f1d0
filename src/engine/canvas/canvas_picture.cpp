/*
 * Flattens the tree of a canvas into parts, each a flat batch and perhaps a model over it, and
 * draws those until something changes. Add() walks down the tree and hands alpha and clip on by
 * value, so what a group or mask sets reaches only what lies below it. DrawInWorld() and
 * DrawOnScreen() decide when a picture is gathered again; both are registered with Drawing at
 * startup.
 */
#include "engine/canvas/canvas_picture.h"

#include <map>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/canvas/canvas.h"
#include "engine/canvas/graphic.h"
#include "engine/device/window.h"
#include "engine/render/drawing.h"
#include "engine/render/flat_painter.h"
#include "engine/scene/life_cycle.h"

namespace {

// How far soft shadows reach beyond their rectangle, in its units.
constexpr float kOverhang = 64;

Rect InWorld(const Rectangle& rectangle, float overhang) {
    const Mat4& place = rectangle.object().matrix();
    Rect own = rectangle.rect();
    Vec2 center = place * Vec4(own.Center(), 0, 1), half = own.Size() * 0.5f + overhang;
    // The upright box around a turned rectangle. Half sizes of 50 x 10, turned by 90 degrees,
    // reach 10 x 50. The axes carry the scale too, so the overhang counts in the rectangle's own
    // units.
    Vec2 reach = glm::abs(Vec2(place[0])) * half.x + glm::abs(Vec2(place[1])) * half.y;
    return {center - reach, center + reach};
}

}  // namespace

CanvasPicture::Part& CanvasPicture::OpenPart() {
    // A model closes its part, because what follows must lie over it. Flat, model, flat makes two
    // parts: the first with the model, the second without.
    if (part_count_ > 0 && !parts_[part_count_ - 1]->model)
        return *parts_[part_count_ - 1];
    if (part_count_ == parts_.size())
        parts_.push_back(std::make_unique<Part>());
    Part& part = *parts_[part_count_++];
    part.flat.Clear();
    part.model = nullptr;
    return part;
}

void CanvasPicture::Add(SceneObject& object, float alpha, Clip clip) {
    if (!object.awake())
        return;
    auto* rectangle = Rectangle::Of(object);
    if (!rectangle) {
        // A model ends the walk here: its children are not visited, and the whole object goes to
        // DrawModels().
        Part& part = OpenPart();
        part.model = object;
        part.model_alpha = alpha;
        part.model_clip = clip.rect;
        return;
    }
    if (rectangle->IsSwitchedOff())
        return;
    if (auto* group = rectangle->Find<CanvasGroup>())
        alpha *= group->alpha();
    if (alpha <= 0)
        return;
    bool is_outside = clip.rect.Overlap(InWorld(*rectangle, kOverhang)).IsEmpty();
    if (is_outside && rectangle->IsLaidOut())
        return;  // a row of a list, whose children lie in it: a long list costs no more than its rows in view
    // Nested masks leave only their common area, but the corner is that of the innermost. No
    // overhang here, as soft shadows are to be cut off as well.
    if (auto* mask = rectangle->Find<Mask>())
        clip = {clip.rect.Overlap(InWorld(*rectangle, 0)), mask->corner() * std::abs(object.scale().x)};
    // What is out of view but not laid out gets here too: its own graphics are skipped, yet its
    // children may lie elsewhere and are still visited.
    if (!is_outside && rectangle->Find<Graphic>()) {
        FlatBatch& flat = OpenPart().flat;
        flat.place = object.matrix();
        flat.alpha = alpha;
        flat.SetClip(clip.rect, clip.corner);
        rectangle->ForEach<Graphic>(
            [&](Graphic& graphic) { LifeCycle::Try(graphic, "drawn", [&] { graphic.Draw(flat); }); });
    }
    for (int i = 0; i < object.ChildCount(); ++i)
        Add(object.Child(i), alpha, clip);
}

void CanvasPicture::Draw(const Mat4& to_clip, Vec2 pixels) const {
    for (size_t i = 0; i < part_count_; ++i) {
        const Part& part = *parts_[i];
        Drawing::Painter().Draw(part.flat, to_clip, pixels);
        if (SceneObject* model = part.model)
            Drawing::DrawModels(*model, to_clip, part.model_alpha, part.model_clip);
    }
}

// --- When they are drawn

namespace {

// Over all that stands there: what a player can tap, he can see.
void DrawInWorld(const View& view, LayerSet layers) {
    struct Shown {
        std::vector<Canvas*> canvases;
        CanvasPicture picture;
        uint32_t gathered_before = 0;
    };
    static std::map<uint32_t, Shown> shown_of;  // by the layers: cameras that see others take turns in each frame
    static std::vector<Canvas*> canvases;
    Shown& shown = shown_of[layers.bits()];
    canvases.clear();
    bool has_changed = false;
    for (Canvas* canvas : Canvas::InWorld(view.position))
        if (layers.Contains(canvas->object().layer())) {
            canvases.push_back(canvas);
            has_changed |= canvas->rectangle().HasChangedSince(shown.gathered_before);
        }
    // Comparing the lists also catches canvases that went away or changed places as the eye moved,
    // which no remaining rectangle need report.
    if (has_changed || canvases != shown.canvases) {
        shown.canvases = canvases;
        shown.gathered_before = Rectangle::NextDrawing();
        shown.picture.Clear();
        for (Canvas* canvas : canvases)
            shown.picture.Add(canvas->object());
    }
    shown.picture.Draw(view.ToClip(), {view.area.width, view.area.height});
}

void DrawOnScreen(Int2 pixels) {
    struct Shown {
        Ref<Canvas> canvas;
        CanvasPicture picture;
    };
    static std::vector<std::unique_ptr<Shown>> shown;  // the lowest first
    const auto& canvases = ScreenCanvas::InOrder();
    while (shown.size() < canvases.size())
        shown.push_back(std::make_unique<Shown>());
    Vec2 screen = Window::Size();
    // Pixels to clip space: on a screen 1080 wide, x = 0 becomes -1, 540 becomes 0 and 1080
    // becomes 1. Depth is pressed to 0, so what stands out from the screen isn't cut off by it.
    Mat4 to_clip = glm::translate(Mat4(1), Vec3(-1, -1, 0)) * glm::scale(Mat4(1), Vec3(2 / screen.x, 2 / screen.y, 0));
    for (size_t i = 0; i < canvases.size(); ++i) {
        auto& [canvas, picture] = *shown[i];
        // Pictures belong to positions in the list. A canvas that comes in below others shifts
        // them, and each shifted one is gathered again.
        if (canvas != canvases[i] || canvases[i]->rectangle().HasChanged()) {
            canvas = canvases[i];
            picture.Clear();
            picture.Add(canvases[i]->object());
        }
        picture.Draw(to_clip, pixels);
    }
    // Only after every canvas has been asked whether it has changed.
    Rectangle::AllAreDrawn();
}

const bool are_drawn = [] {
    Drawing::WorldDrawn().Add(DrawInWorld);
    Drawing::CamerasDrawn().Add(DrawOnScreen);
    return true;
}();

}  // namespace
