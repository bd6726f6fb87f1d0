// Whatever is drawn flat on a canvas: pictures, plain shapes, texts.
#pragma once

#include "engine/canvas/element.h"

class FlatBatch;

// It covers its rectangle and lies behind the rectangle's children. Of several on one object, the later ones lie above.
// Switched off, it neither shows nor takes the pointer.
class Graphic : public Element {
public:
    static constexpr Kind kKind = kGraphic;

    const Color& color() const { return color_; }
    void SetColor(const Color& color);
    float alpha() const { return color_.a; }
    void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }

    // Otherwise the pointer goes to what lies behind.
    bool takes_pointer = true;
    virtual bool TakesPointerAt(Vec2 own_point) const { return takes_pointer && rectangle().Contains(own_point); }

    // Hands its shapes, pictures and letters to the batch, which already lies in the rectangle's own space and fades
    // with the groups above. What it shows may only change together with a call of Rectangle::Changed.
    virtual void Draw(FlatBatch&) const {}

    // The room it would like, if there is this much width. Pictures take what they get.
    virtual Vec2 ContentSize(float) const { return Vec2(0); }

protected:
    Graphic() : Element(kGraphic) {}

private:
    Color color_;
};
