// A line through points: a flat band that lies in the plane its object faces, or turns to the camera.
#pragma once

#include <vector>

#include "engine/render/visual.h"
#include "engine/render/visuals.h"

class LineRenderer : public Visual {
public:
    bool in_world = true;       // the points are; else they move with the object
    bool faces_camera = false;  // else it faces the way its object looks

    const std::vector<Vec3>& points() const { return points_; }
    void SetPoints(std::vector<Vec3> points);
    void SetPoint(int index, Vec3 point);
    void SetPointCount(int count);
    void SetClosed(bool closed);

    float width() const { return width_; }
    void SetWidth(float width);
    // Blend along the line.
    Color start_color() const { return start_color_; }
    Color end_color() const { return end_color_; }
    void SetColors(Color start, Color end);
    // Its colour tints the line.
    void SetMaterial(std::shared_ptr<Material> material);
    // More steps make rounder ones; 0 is sharp.
    void SetRoundness(int corner_steps, int end_steps);

protected:
    void Show() override;
    void Hide() override;

private:
    std::vector<Vec3> points_;
    bool is_closed_ = false;
    float width_ = 0.1f;
    Color start_color_, end_color_;
    std::shared_ptr<Material> material_;
    int corner_steps_ = 0, end_steps_ = 0;

    std::vector<LineCorner> corners_;
    Crowd<const std::vector<LineCorner>*>::Member member_;
};
