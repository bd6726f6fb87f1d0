// Canvases show interface objects: on the screen or in the world, in the order of the tree, later ones over earlier
// ones.
#pragma once

#include "engine/canvas/element.h"

// In the world, or inside another canvas. Switched off, nothing below it shows or takes the pointer, but all stays
// awake.
//
//     Rectangle& bubble = SceneObject::New("Bubble", &worker).Add<Canvas>().rectangle().SetSize({400, 92});
//     bubble.object().SetLocalScale(0.01f);  // canvas units to world units
class Canvas : public Element {
public:
    static constexpr Kind kKind = kCanvas;
    Canvas() : Element(kCanvas) {}

    // Pixels for each canvas unit, of the screen canvas that it lies in. 1 in the world.
    float scale_factor() const;
};

// Fills the window with 1080 x 1920 units or more, whatever its shape. Below it, world units are pixels from the lower
// left corner.
class ScreenCanvas : public Canvas {
public:
    // Those with a higher order lie over the others, whenever they were loaded.
    static Rectangle& New(std::string name, SceneObject* parent = nullptr, int order = 0);

    ScreenCanvas();

    static constexpr Vec2 kLeastSize{1080, 1920};

    // Adapts all to the size of the window.
    static void FollowWindow();

private:
    void Enabled() override;
    void Disabled() override;
    void FillWindow();

    int order_ = 0;
};

// Fades and locks all that lies below it. Alphas multiply; of the switches, each must be on in every group above.
class CanvasGroup : public Element {
public:
    static constexpr Kind kKind = kGroup;
    CanvasGroup() : Element(kGroup) {}

    float alpha() const { return alpha_; }
    void SetAlpha(float alpha);
    bool interactable = true;
    bool takes_pointer = true;

private:
    float alpha_ = 1;
};

// What lies below it shows and takes the pointer only inside its rectangle.
class Mask : public Element {
public:
    static constexpr Kind kKind = kMask;
    Mask() : Element(kMask) {}
};
