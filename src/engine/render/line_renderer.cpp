/*
 * Turns points into the coloured triangles of a flat band and enters them in the crowd of lines.
 * The setters store their value and call Changed(); Show does the work: it brings the points into
 * the world where needed, picks the normal, tints the colours and lets Band fill corners_. Band
 * first makes a joint for each point, with the triangles of round ends and corners, then spans
 * each segment between two joints. The crowd is given a pointer to corners_, so that vector must
 * stay where it is while the line is a member.
 */
#include "engine/render/line_renderer.h"

#include <algorithm>
#include <numbers>

#include "engine/render/camera.h"

namespace {

constexpr float kLongestMiter = 4;  // of a sharp corner, in half widths

// Builds the triangles of a band through points.
class Band {
public:
    Band(std::vector<LineCorner>& out, Vec3 normal, float width) : out_(out), normal_(normal), half_(width / 2) {}

    // Needs at least two points, as count - 1 would wrap around for none. Four points make 3
    // segments when open and 4 when closed, the last one leading back to points[0].
    void Build(const std::vector<Vec3>& points, bool is_closed, Color start, Color end, int corner_steps,
               int end_steps) {
        size_t count = points.size(), segments = is_closed ? count : count - 1;
        float length = 0;
        for (size_t i = 0; i < segments; ++i)
            length += glm::distance(points[i], points[(i + 1) % count]);
        // Goes by distance, not by point: 3 along a line of length 12 is a quarter of the blend.
        // If all points coincide, the start colour serves instead of a division by 0.
        auto color_at = [&](float distance) { return Lerp(start, end, length > 0 ? distance / length : 0).Packed(); };

        // Keeps its memory from one build to the next, so two builds must not run at once.
        static std::vector<Joint> joints;
        joints.clear();
        float distance = 0;
        for (size_t i = 0; i < count; ++i) {
            Vec3 before = points[(i + count - 1) % count], after = points[(i + 1) % count];
            // Has to be set before End and Corner, whose triangles take this colour through Add.
            color_ = color_at(distance);
            if (is_closed || (i > 0 && i + 1 < count))
                joints.push_back(
                    Corner(points[i], Normalized(points[i] - before), Normalized(after - points[i]), corner_steps));
            else if (i == 0)
                joints.push_back(End(points[i], Normalized(after - points[i]), -1, end_steps));
            else
                joints.push_back(End(points[i], Normalized(points[i] - before), 1, end_steps));
            distance += glm::distance(points[i], after);
        }
        // A second pass, because a segment also needs the joint at its far end, and for the last
        // one of a closed line that is joints[0].
        distance = 0;
        for (size_t i = 0; i < segments; ++i) {
            Edge from = joints[i].leaves, to = joints[(i + 1) % count].arrives;
            uint32_t from_color = color_at(distance);
            distance += glm::distance(points[i], points[(i + 1) % count]);
            uint32_t to_color = color_at(distance);
            out_.insert(out_.end(), {{from.left, from_color},
                                     {to.left, to_color},
                                     {from.right, from_color},
                                     {from.right, from_color},
                                     {to.left, to_color},
                                     {to.right, to_color}});
        }
    }

private:
    struct Edge {
        Vec3 left{0}, right{0};
    };
    struct Joint {
        Edge arrives, leaves;
    };

    // Half the width long, at right angles to the normal and to the line. The left edge is the
    // point minus this, the right edge the point plus it.
    Vec3 SideOf(Vec3 along) const { return Normalized(glm::cross(normal_, along)) * half_; }
    void Add(Vec3 position) { out_.push_back({position, color_}); }

    // A half disc about the end, unless it is flat.
    Joint End(Vec3 place, Vec3 along, float outwards, int steps) {
        Vec3 side = SideOf(along);
        // Runs from the right edge at step 0 round to the left edge at step `steps + 1`. One step
        // gives 0, 90 and 180 degrees, so two triangles. `outwards` is -1 at the first point,
        // where `along` leads into the line.
        auto rim = [&](int step) {
            float angle = std::numbers::pi_v<float> * float(step) / float(steps + 1);
            return place + side * std::cos(angle) + along * (outwards * half_ * std::sin(angle));
        };
        for (int i = 0; steps > 0 && i <= steps; ++i) {
            Add(place);
            Add(rim(i));
            Add(rim(i + 1));
        }
        Edge edge{place - side, place + side};
        return {edge, edge};
    }

    // Returns where the incoming segment stops and the outgoing one starts. A sharp corner has one
    // edge for both; a round one shares only the inner point, from which a fan covers the outer
    // side.
    Joint Corner(Vec3 place, Vec3 in, Vec3 out, int steps) {
        Vec3 side_in = SideOf(in), side_out = SideOf(out), middle = Normalized(side_in + side_out);
        if (middle == Vec3(0))  // it turns back on itself
            return {{place - side_in, place + side_in}, {place - side_out, place + side_out}};
        // Stretches the middle so that the band keeps its width through the bend. With half_ = 1,
        // a right angle gives 1 / 0.707 = 1.41. The max ends this at 4 half widths, since the tip
        // would otherwise run ever further out as the turn gets sharper.
        Vec3 miter = middle * (half_ * half_ / std::max(glm::dot(middle, side_in), half_ / kLongestMiter));
        if (steps == 0)
            return {{place - miter, place + miter}, {place - miter, place + miter}};

        bool turns_left = glm::dot(side_in, out) < 0;  // then the outer side is the right one
        float outer = turns_left ? 1.0f : -1.0f;
        Vec3 inner = place - miter * outer;
        // Normalized again after mixing, so that the rim is an arc and not a straight cut. It
        // starts on side_in and ends on side_out, and so meets both segments without a gap.
        auto rim = [&](int step) {
            return place + Normalized(glm::mix(side_in, side_out, float(step) / float(steps))) * (half_ * outer);
        };
        for (int i = 0; i < steps; ++i) {
            Add(inner);
            Add(rim(i));
            Add(rim(i + 1));
        }
        if (turns_left)
            return {{inner, place + side_in}, {inner, place + side_out}};
        return {{place - side_in, inner}, {place - side_out, inner}};
    }

    std::vector<LineCorner>& out_;
    Vec3 normal_;
    float half_;
    uint32_t color_ = 0;
};

}  // namespace

void LineRenderer::SetPoints(std::vector<Vec3> points) {
    points_ = std::move(points);
    Changed();
}

// The index must already exist; nothing checks it here.
void LineRenderer::SetPoint(int index, Vec3 point) {
    points_[size_t(index)] = point;
    Changed();
}

void LineRenderer::SetPointCount(int count) {
    points_.resize(size_t(count));
    Changed();
}

void LineRenderer::SetClosed(bool closed) {
    is_closed_ = closed;
    Changed();
}

void LineRenderer::SetWidth(float width) {
    width_ = width;
    Changed();
}

void LineRenderer::SetColors(Color start, Color end) {
    start_color_ = start;
    end_color_ = end;
    Changed();
}

void LineRenderer::SetMaterial(std::shared_ptr<Material> material) {
    material_ = std::move(material);
    Changed();
}

void LineRenderer::SetRoundness(int corner_steps, int end_steps) {
    corner_steps_ = corner_steps;
    end_steps_ = end_steps;
    Changed();
}

void LineRenderer::Show() {
    const Mat4& matrix = object().matrix();  // also asked for so that its next change is heard
    corners_.clear();
    // Leaves the crowd, so that no line stays in it with empty corners.
    if (points_.size() < 2 || width_ <= 0) {
        member_.Leave();
        return;
    }
    static std::vector<Vec3> places;
    places = points_;
    if (!in_world)
        for (Vec3& place : places)
            place = matrix * Vec4(place, 1);
    Camera* camera = faces_camera ? Camera::Base() : nullptr;
    Vec3 normal = camera ? camera->object().forward() : object().forward();
    Color tint = material_ ? material_->color() : Color();
    Band(corners_, normal, width_)
        .Build(places, is_closed_, start_color_ * tint, end_color_ * tint, corner_steps_, end_steps_);

    Box around = Box::Between(places[0], places[0]);
    for (Vec3 place : places)
        around = around.Union(Box{place, Vec3(width_)});
    // The length of the half extents reaches from the centre to a corner of the box, so the whole
    // box lies within that radius: 2, 3 and 6 give 7.
    member_.Set(Visuals::World().lines, &corners_, {around.center, glm::length(around.half)}, object().layer());
}

void LineRenderer::Hide() {
    member_.Leave();
}
