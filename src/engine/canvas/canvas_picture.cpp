#include "engine/canvas/canvas_picture.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/canvas/canvas.h"
#include "engine/canvas/graphic.h"
#include "engine/device/window.h"
#include "engine/render/drawing.h"
#include "engine/render/flat_painter.h"

namespace {

// How far soft shadows reach beyond their rectangle, in its units.
constexpr float kOverhang = 64;

Rect InWorld(const Rectangle& rectangle, float overhang) {
    const Mat4& place = rectangle.object().matrix();
    Rect own = rectangle.rect();
    Vec2 center = place * Vec4(own.Center(), 0, 1), half = own.Size() * 0.5f + overhang;
    Vec2 reach = glm::abs(Vec2(place[0])) * half.x + glm::abs(Vec2(place[1])) * half.y;
    return {center - reach, center + reach};
}

}  // namespace

CanvasPicture::Part& CanvasPicture::OpenPart() {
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
    auto* rectangle = static_cast<Rectangle*>(object.placement());
    if (!rectangle) {
        OpenPart().model = object;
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
    if (auto* mask = rectangle->Find<Mask>())
        clip = {clip.rect.Overlap(InWorld(*rectangle, 0)), mask->corner() * object.scale().x};
    if (!is_outside && rectangle->Find<Graphic>()) {
        FlatBatch& flat = OpenPart().flat;
        flat.place = object.matrix();
        flat.alpha = alpha;
        flat.SetClip(clip.rect, clip.corner);
        rectangle->ForEach<Graphic>([&](Graphic& graphic) { graphic.Draw(flat); });
    }
    for (int i = 0; i < object.ChildCount(); ++i)
        Add(object.Child(i), alpha, clip);
}

void CanvasPicture::Draw(const Mat4& to_clip, Vec2 pixels) const {
    for (size_t i = 0; i < part_count_; ++i) {
        Drawing::Painter().Draw(parts_[i]->flat, to_clip, pixels);
        if (SceneObject* model = parts_[i]->model)
            Drawing::DrawModels(*model, to_clip);
    }
}

// --- When

namespace {

struct ShownCanvas {
    Ref<Canvas> canvas;
    CanvasPicture picture;
};

void DrawOnScreen(Int2 pixels) {
    static std::vector<std::unique_ptr<ShownCanvas>> shown;  // from the lowest to the highest
    const auto& canvases = ScreenCanvas::InOrder();
    while (shown.size() < canvases.size())
        shown.push_back(std::make_unique<ShownCanvas>());
    Vec2 screen = Window::Size();
    Mat4 to_clip = glm::translate(Mat4(1), Vec3(-1, -1, 0)) * glm::scale(Mat4(1), Vec3(2 / screen.x, 2 / screen.y, 0));
    for (size_t i = 0; i < canvases.size(); ++i) {
        ShownCanvas& one = *shown[i];
        if (one.canvas != canvases[i] || canvases[i]->rectangle().HasChanged()) {
            one.canvas = canvases[i];
            one.picture.Clear();
            one.picture.Add(canvases[i]->object());
        }
        one.picture.Draw(to_clip, pixels);
    }
    ++Rectangle::next_drawing;
}

const bool is_drawn = [] {
    Drawing::CamerasDrawn().Add(DrawOnScreen);
    return true;
}();

}  // namespace
