// Canvases show interface objects, on the screen or in the world, in the order of the tree: what comes later lies over
// the rest.
#pragma once

#include <vector>

#include "engine/canvas/element.h"

class Camera;

// In the world, or inside another canvas. While it is switched off, nothing below it shows or takes the pointer, but
// all of it stays awake.
//
//     Rectangle& bubble = SceneObject::New("Bubble", &worker).Add<Canvas>().rectangle().SetSize({400, 92});
//     bubble.object().SetLocalScale(0.01f);  // world units for each canvas unit
class Canvas : public Element {
public:
    static constexpr Kind kKind = kCanvas;
    Canvas() : Element(kCanvas) {}

    // Those with a higher order lie over the others: in the world, however far away they are; on the screen, whenever
    // they were loaded.
    int order = 0;

    // Pixels for each canvas unit on the screen; 1 in the world.
    float scale_factor() const;

    // All that work in the world and lie in no other canvas, the lowest and farthest first.
    static const std::vector<Canvas*>& InWorld(Vec3 eye);
    // Without a camera: at what lies flat on the screen.
    static Ray RayThrough(Vec2 pixel, const Camera* camera);

protected:
    void Enabled() override;
    void Disabled() override;
};

// Fills the window with 1080 x 1920 units or more. Below it, world units are pixels from the lower left corner.
class ScreenCanvas : public Canvas {
public:
    static Rectangle& New(std::string name, SceneObject* parent = nullptr, int order = 0);
    ScreenCanvas();

    // For languages that are written from right to left: what would stand on the left is on the right, and the other
    // way round. Texts and pictures are not turned.
    bool mirrored() const { return mirrored_; }
    void SetMirrored(bool mirrored);

    static constexpr Vec2 kLeastSize{1080, 1920};
    static float PixelsPerUnit();

    // All that work, the lowest first.
    static const std::vector<ScreenCanvas*>& InOrder();
    // Adapts them to the size of the window.
    static void FollowWindow();

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void FillWindow();

    bool mirrored_ = false;
    Int2 filled_{0};  // the size of the window that it was adapted to
};

// Fades and locks all that lies below it, at once. Alphas multiply; what one group switches off, no group below it
// switches on again.
class CanvasGroup : public Element {
public:
    static constexpr Kind kKind = kGroup;
    CanvasGroup() : Element(kGroup) {}

    float alpha() const { return alpha_; }
    void SetAlpha(float alpha);
    bool interactable = true;
    bool takes_pointer = true;
    double interactable_from = 0;  // by the frames' clock: no press that begins before counts
    bool asks = false;             // even a slow second tap was not meant for it
    // Something on it has come or moved. Unless he did that himself, the player gets a second to see it.
    void GiveTimeToSee();

    // Whether the groups above an object leave it interactable.
    static bool LeaveInteractable(const SceneObject& object);

private:
    float alpha_ = 1;
};

// What lies below it shows and takes the pointer only inside its rectangle.
class Mask : public Element {
public:
    static constexpr Kind kKind = kMask;
    Mask() : Element(kMask) {}

    // The radius of its corners, in canvas units.
    float corner() const { return corner_; }
    void SetCorner(float radius);

private:
    float corner_ = 0;
};
