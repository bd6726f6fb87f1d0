// A lamp's light: a warm glow on the ground below its object.
#pragma once

#include "engine/render/visual.h"
#include "engine/render/visuals.h"

class PointLight : public Visual {
public:
    float range() const { return range_; }
    float strength() const { return strength_; }
    Color color() const { return color_; }
    void SetRange(float range);
    void SetStrength(float strength);  // 0 to 1
    void SetColor(Color color);

protected:
    void Show() override;
    void Hide() override;

private:
    float range_ = 1.2f, strength_ = 0.35f;
    Color color_ = Color::Hex(0xFFD66E);
    Crowd<Glow>::Member member_;
};
