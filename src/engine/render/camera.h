// A camera on its object, looking along the object's forward direction.
#pragma once

#include <vector>

#include "engine/render/pixels.h"
#include "engine/render/view.h"
#include "engine/scene/scene_object.h"

class Camera : public Component {
public:
    bool orthographic = false;
    float half_height = 5;     // orthographic: from the middle to the upper edge, in world units
    float field_of_view = 40;  // else: from the lower to the upper edge, in degrees
    float nearest = 0.3f, farthest = 200;
    LayerSet layers = LayerSet::AllVisible();
    Color background = Color::Hex(0xE3CDD8);
    ScreenArea part{0, 0, 1, 1};  // in parts of the screen

    // An overlay draws over the base camera that it has joined, and leaves what is there. The first working camera that
    // is none is the base.
    bool is_overlay = false;
    std::vector<Ref<Camera>> overlays;  // in the order in which they are drawn

    // Screen points are pixels from the lower left, with the depth in front of the camera as z: negative behind it.
    // View points go from 0 to 1 across its part of the screen.
    Vec3 WorldToScreen(Vec3 point) const { return view().WorldToScreen(point); }
    Vec3 ScreenToWorld(Vec3 point) const { return view().ScreenToWorld(point); }
    Vec3 WorldToView(Vec3 point) const { return view().WorldToView(point); }
    Vec3 ViewToWorld(Vec3 point) const { return view().ViewToWorld(point); }
    Ray RayThrough(Vec2 pixel) const { return view().RayThrough(pixel); }

    float Aspect() const { return view().Aspect(); }  // width by height
    ScreenArea Area() const;
    View view() const;

    // What it sees, on its own background. Needs a window.
    Pixels TakePicture(int width, int height, Color background = {0, 0, 0, 0}) const;

    // None when no camera works.
    static Camera* Base();

protected:
    void Enabled() override;
    void Disabled() override;
};
