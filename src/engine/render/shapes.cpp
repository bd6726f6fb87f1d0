/*
 * Builds one mesh out of a list of shapes. MakeForm gives a shape's corners and faces in a cube of
 * 1; MeshBuilder places them, once for every copy and together with the shapes nested inside, then
 * works out normals and writes vertices and indices. Faces must go clockwise seen from outside all
 * the way through, because normals are taken from the order of their corners. BuildMesh drives
 * this and measures the bounds once all vertices stand in their final place.
 */
#include "engine/render/shapes.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_inverse.hpp>
#include <glm/gtc/matrix_transform.hpp>

namespace {

// Faces that meet at less than this angle share their light, so the edge between them looks round.
const float kSoftEdge = std::cos(glm::radians(50.0f));

struct Corner {
    Vec3 position;
    float height;  // 0 at the foot, 1 at the tip: picks the colour
};

struct Face {
    std::vector<int> corners;   // clockwise seen from outside
    std::vector<Vec3> normals;  // of the corners, where the shape knows better than its faces
};

struct Form {
    std::vector<Corner> corners;
    std::vector<Face> faces;
    bool flat = false;
};

using Ring = std::vector<Vec3>;

// Turn 0 points to +z and a quarter turn to +x, so 0.25 turns at radius 0.5 give (0.5, height, 0).
// Skin relies on this direction for faces that look outwards.
Vec3 OnCircle(float turns, float radius, float height) {
    float angle = turns * glm::two_pi<float>();
    return {std::sin(angle) * radius, height, std::cos(angle) * radius};
}

// A skin over rings of equally many points from foot to tip. A ring of one point closes the skin there; other ends get
// a lid, unless the last ring meets the first.
Form Skin(const std::vector<Ring>& rings) {
    Form form;
    std::vector<int> starts;
    for (const Ring& ring : rings) {
        starts.push_back(int(form.corners.size()));
        for (Vec3 point : ring)
            form.corners.push_back({point, std::clamp(point.y, 0.0f, 1.0f)});
    }
    // The remainder closes the ring: after the last point comes the first. In a ring of one point
    // every i gives that point.
    auto at = [&](size_t ring, size_t i) { return starts[ring] + int(i % rings[ring].size()); };
    for (size_t low = 0; low + 1 < rings.size(); ++low) {
        size_t high = low + 1;
        // Two full rings are joined by quads. Where one is a single point the other's count
        // decides, so 12 sides against a tip give 12 triangles.
        for (size_t i = 0; i < std::max(rings[low].size(), rings[high].size()); ++i) {
            Face face{{at(low, i)}};
            if (rings[low].size() > 1)
                face.corners.push_back(at(low, i + 1));
            face.corners.push_back(at(high, i + 1));
            if (rings[high].size() > 1)
                face.corners.push_back(at(high, i));
            form.faces.push_back(std::move(face));
        }
    }
    for (size_t end : {size_t(0), rings.size() - 1}) {
        if (rings[end].size() == 1 || rings.front() == rings.back())
            continue;
        Face lid;
        for (size_t i = 0; i < rings[end].size(); ++i)
            lid.corners.push_back(at(end, i));
        if (end == 0)
            std::reverse(lid.corners.begin(), lid.corners.end());
        form.faces.push_back(std::move(lid));
    }
    return form;
}

Ring Circle(int sides, float width, float height) {
    if (width <= 0)
        return {Vec3(0, height, 0)};
    Ring ring;
    for (int i = 0; i < sides; ++i)
        ring.push_back(OnCircle(float(i) / float(sides), width / 2, height));
    return ring;
}

Form MakeBox(const Shape& shape) {
    // With 12 sides each rounded corner takes 2 steps, so 3 points, and the ring has 12. A square
    // corner takes no step and one point.
    int steps = shape.corner > 0 ? std::max(1, (shape.sides - 4) / 4) : 0;
    // The outline at this distance inside the outer one.
    auto outline = [&](float inset, float height) {
        // An inner outline has tighter corners, but keeps a quarter of the radius, so that a wide
        // bevel doesn't shrink them to a point or turn them inside out.
        float radius = std::max(shape.corner - inset, shape.corner / 4);
        // Measured in the sized shape and divided by the size again below; otherwise a long box
        // would have its round corners stretched.
        Vec2 half = Vec2(shape.size.x, shape.size.z) / 2.0f - inset;
        Ring ring;
        for (int quarter = 0; quarter < 4; ++quarter) {
            Vec2 side(quarter < 2 ? 1 : -1, quarter == 0 || quarter == 3 ? 1 : -1);
            Vec2 middle = side * (half - radius);
            for (int i = 0; i <= steps; ++i) {
                float turns = (float(quarter) + (steps ? float(i) / float(steps) : 0.5f)) / 4;
                Vec3 rounded = OnCircle(turns, radius, 0);
                Vec2 point = middle + (steps ? Vec2(rounded.x, rounded.z) : Vec2(0));
                ring.push_back({point.x / shape.size.x, height, point.y / shape.size.z});
            }
        }
        return ring;
    };
    std::vector<Ring> rings{outline(0, 0)};
    if (shape.bevel > 0)
        rings.push_back(outline(0, 1 - shape.bevel / shape.size.y));
    rings.push_back(outline(shape.bevel, 1));
    return Skin(rings);
}

Form MakeDrum(const Shape& shape) {
    std::vector<Vec2> profile = shape.profile;
    if (profile.empty()) {
        // A top of 2 gives widths 0.5 at the foot and 1 at the top, so the drum stays within its
        // cube.
        float widest = std::max(1.0f, shape.top);
        profile.push_back({1 / widest, 0});
        if (shape.bevel > 0)
            profile.push_back({shape.top / widest, 1 - shape.bevel / shape.size.y});
        profile.push_back({shape.top / widest - 2 * shape.bevel / shape.size.x, 1});
    }
    std::vector<Ring> rings;
    for (Vec2 point : profile)
        rings.push_back(Circle(shape.sides, point.x, point.y));
    return Skin(rings);
}

// The same numbers from 0 to 1 in every run.
float Uneven(size_t row, size_t side) {
    // Adding 1 keeps the first point from hashing to 0. No two points share an input as long as a
    // ring has at most 73 of them.
    uint32_t n = uint32_t(row * 73 + side + 1) * 2654435761u;
    n = (n ^ n >> 15) * 2246822519u;
    return float((n ^ n >> 13) & 0xFFFF) / 0xFFFF;
}

// From the latitude `lowest` (-90 or 0 degrees) to the pole.
Form MakeRound(const Shape& shape, float lowest) {
    std::vector<Ring> rings;
    for (int row = 0; row <= shape.rows; ++row) {
        float latitude = glm::radians(lowest + (90 - lowest) * float(row) / float(shape.rows));
        // The width is set to 0 at a pole because the cosine of a rounded right angle is not
        // exactly 0, and a tiny ring there would get a lid.
        bool pole = row == shape.rows || (row == 0 && lowest < 0);
        // A ball's sine runs from -1 to 1 and is squeezed into 0 to 1; a dome's is there already.
        // At row 3 of 6 a ball is at height 0.5 and a dome at 0.71.
        float height = lowest < 0 ? (1 + std::sin(latitude)) / 2 : std::sin(latitude);
        rings.push_back(Circle(shape.sides, pole ? 0 : std::cos(latitude), height));
    }
    if (shape.rough > 0) {
        const Vec3 middle(0, lowest < 0 ? 0.5f : 0, 0);
        // Points are pulled towards the middle, not pushed out: rough 0.2 with an uneven 0.5
        // leaves 0.9 of the distance. Those at height 0 don't move, so the foot remains on the
        // ground.
        for (size_t row = 0; row < rings.size(); ++row)
            for (size_t side = 0; side < rings[row].size(); ++side)
                if (rings[row][side].y > 0)
                    rings[row][side] = middle + (rings[row][side] - middle) * (1 - shape.rough * Uneven(row, side));
    }
    Form form = Skin(rings);
    form.flat = shape.rough > 0;
    return form;
}

// A strip that grows upwards and leans forward, seen from both sides. Its light follows the bend, not the few faces.
Form MakeLeaf(const Shape& shape) {
    std::vector<Vec2> profile = shape.profile;
    if (profile.empty())
        profile = {{0.3f, 0}, {1, 0.5f}, {0, 1}};
    const float step = glm::radians(shape.bend) / float(profile.size() - 1);
    const float fold = glm::radians(shape.fold);
    const bool has_crease = std::abs(shape.fold) > 10;

    struct Row {
        int edges[2], middle;
        Vec3 up;  // from the side to which it bends to the other one
    };
    Form form;
    std::vector<Row> rows;
    Vec3 middle(0);
    for (size_t i = 0; i < profile.size(); ++i) {
        const float width = profile[i].x, height = profile[i].y, lean = step * float(i);
        // Each step goes midway between the leans of its ends. A bend of 60 over three points
        // leans 0, 30 and 60, so the steps go at 15 and 45. Heights are lengths along the leaf,
        // and a bent one ends lower than a straight one.
        if (i > 0)
            middle += Vec3(0, std::cos(lean - step / 2), std::sin(lean - step / 2)) * (height - profile[i - 1].y);
        auto add = [&](Vec3 position) {
            form.corners.push_back({position, height});
            return int(form.corners.size()) - 1;
        };
        Row row{.middle = add(middle), .up = {0, std::sin(lean), -std::cos(lean)}};
        // Width and depth may be sized differently; this ratio keeps the fold's angle true for an
        // upright row after sizing.
        const Vec3 rise = row.up * std::sin(fold) * shape.size.x / shape.size.z;
        for (int side : {0, 1}) {
            Vec3 aside((side ? 1 : -1) * std::cos(fold), 0, 0);
            // With width 0 the edges are the middle corner itself, which the faces below then take
            // once.
            row.edges[side] = width > 0 ? add(middle + (aside + rise) * width / 2.0f) : row.middle;
        }
        rows.push_back(row);
    }

    for (size_t i = 0; i + 1 < rows.size(); ++i)
        for (int side : {0, 1}) {
            Face face;
            auto add = [&](const Row& row, int corner) {
                if (std::find(face.corners.begin(), face.corners.end(), corner) != face.corners.end())
                    return;
                float tilt = has_crease || corner != row.middle ? std::sin(fold) : 0;
                Vec3 up = row.up * std::cos(fold) + Vec3(side ? -tilt : tilt, 0, 0);
                face.corners.push_back(corner);
                // MeshBuilder divides normals by the size through its inverse transpose, so they
                // are multiplied by it here. Both halves list their corners from edge to middle,
                // which winds them opposite ways, hence the sign.
                face.normals.push_back(up * shape.size * (side ? 1.0f : -1.0f));
            };
            const Row &low = rows[i], &high = rows[i + 1];
            add(low, low.edges[side]);
            add(low, low.middle);
            add(high, high.middle);
            add(high, high.edges[side]);
            if (face.corners.size() < 3)
                continue;
            form.faces.push_back(face);
            std::reverse(face.corners.begin(), face.corners.end());
            std::reverse(face.normals.begin(), face.normals.end());
            for (Vec3& normal : face.normals)
                normal = -normal;
            form.faces.push_back(std::move(face));
        }
    return form;
}

Form MakeForm(Shape shape) {
    shape.size = glm::abs(shape.size);  // a mirrored shape has the same edges
    switch (shape.kind) {
        case ShapeKind::kBox: return MakeBox(shape);
        case ShapeKind::kDrum: return MakeDrum(shape);
        case ShapeKind::kCone: return Skin({Circle(shape.sides, 1, 0), Circle(shape.sides, 0, 1)});
        case ShapeKind::kBall: return MakeRound(shape, -90);
        case ShapeKind::kDome: return MakeRound(shape, 0);
        case ShapeKind::kLeaf: return MakeLeaf(shape);
        case ShapeKind::kGroup: break;
    }
    return {};
}

class MeshBuilder {
public:
    MeshBuilder(Mesh& mesh, bool on_ground) : mesh_(mesh), on_ground_(on_ground) {}

    void Add(const Shape& shape, const Mat4& outer) {
        // Read from right to left: size, then turn, then place. The turn about the upright axis
        // comes after that, so 4 copies of a shape placed off the axis stand 90 degrees apart
        // around it.
        Mat4 own = glm::translate(Mat4(1), shape.place) * glm::mat4_cast(FromEuler(shape.turn));
        own = glm::scale(own, shape.size);
        Form form = MakeForm(shape);
        for (int i = 0; i < shape.around; ++i) {
            float angle = glm::two_pi<float>() * float(i) / float(shape.around);
            Mat4 place = outer * glm::rotate(Mat4(1), angle, Vec3(0, 1, 0)) * own;
            for (const Shape& inner : shape.shapes)
                Add(inner, place);
            Add(form, place, shape);
        }
    }

private:
    // The lists are members, and the form is assigned: a plant has hundreds of shapes, which so share their memory.
    void Add(const Form& unplaced, const Mat4& place, const Shape& shape) {
        // A copy, since its corners are moved. Inner shapes are finished before this overload is
        // called and it doesn't call Add itself, so the shared lists serve one form at a time.
        Form& form = form_ = unplaced;
        for (Corner& corner : form.corners)
            corner.position = Vec3(place * Vec4(corner.position, 1));
        // Mirroring reverses the winding, and the normals taken from it would point inwards. Two
        // mirrored axes cancel out.
        if (glm::determinant(glm::mat3(place)) < 0)  // mirrored
            for (Face& face : form.faces) {
                std::reverse(face.corners.begin(), face.corners.end());
                std::reverse(face.normals.begin(), face.normals.end());
            }
        const glm::mat3 turn = glm::inverseTranspose(glm::mat3(place));

        face_normals_.clear();
        at_corners_.resize(std::max(at_corners_.size(), form.corners.size()));
        for (size_t i = 0; i < form.corners.size(); ++i) {
            at_corners_[i].faces.clear();
            at_corners_[i].vertices.clear();
        }
        for (size_t i = 0; i < form.faces.size(); ++i) {
            const auto& corners = form.faces[i].corners;
            const Vec3 first = form.corners[size_t(corners[0])].position;
            Vec3 normal(0);
            // The crosses of the fan add up to a normal twice as long as the face's area, so large
            // faces weigh more in soft_normal.
            for (size_t k = 2; k < corners.size(); ++k)
                normal += glm::cross(form.corners[size_t(corners[k - 1])].position - first,
                                     form.corners[size_t(corners[k])].position - first);
            face_normals_.push_back({Normalized(normal), normal});
            for (int corner : corners)
                at_corners_[size_t(corner)].faces.push_back(i);
        }
        // Adds up the faces at this corner that lie within 50 degrees of its own one. In a drum of
        // 12 sides neighbours meet at 30 degrees and look round; with 6 sides they meet at 60 and
        // stay sharp.
        auto soft_normal = [&](int corner, Vec3 own) {
            Vec3 sum(0);
            for (size_t face : at_corners_[size_t(corner)].faces)
                if (glm::dot(face_normals_[face].unit, own) > kSoftEdge)
                    sum += face_normals_[face].by_area;
            return Normalized(sum);
        };

        std::vector<uint32_t> vertices;
        for (size_t i = 0; i < form.faces.size(); ++i) {
            const Face& face = form.faces[i];
            const Vec3 own = face_normals_[i].unit;
            // Faces on the ground are left out of the mesh but stay listed at their corners, so
            // they can still take part in a neighbour's soft normal.
            if (own == Vec3(0) || (on_ground_ && LiesOnGround(form, face, own)))
                continue;
            vertices.clear();
            for (size_t k = 0; k < face.corners.size(); ++k) {
                const int corner = face.corners[k];
                Vec3 normal = !face.normals.empty() ? Normalized(turn * face.normals[k])
                              : form.flat           ? own
                                                    : soft_normal(corner, own);
                vertices.push_back(
                    Vertex(form.corners[size_t(corner)], normal, shape, at_corners_[size_t(corner)].vertices));
            }
            for (size_t k = 2; k < vertices.size(); ++k)
                mesh_.indices.insert(mesh_.indices.end(), {vertices[0], vertices[k - 1], vertices[k]});
        }
    }

    static bool LiesOnGround(const Form& form, const Face& face, Vec3 normal) {
        return normal.y < -0.99f && std::abs(form.corners[size_t(face.corners[0])].position.y) < 0.001f;
    }

    // Uses a vertex again if one made for this corner has a normal within about 0.8 degrees; at a
    // sharp edge a corner so gets several. Colour needs no check, being the same for the whole
    // corner.
    uint32_t Vertex(const Corner& corner, Vec3 normal, const Shape& shape, std::vector<uint32_t>& made) {
        for (uint32_t index : made)
            if (glm::dot(mesh_.vertices[index].normal, normal) > 0.9999f)
                return index;
        made.push_back(uint32_t(mesh_.vertices.size()));
        // The height dates from before placing, so a shape that is turned over keeps the foot
        // colour at its own foot.
        mesh_.vertices.push_back(
            {corner.position, normal, Lerp(shape.foot, shape.tip, corner.height).Packed(), shape.glow});
        return made.back();
    }

    Mesh& mesh_;
    const bool on_ground_;

    struct FaceNormal {
        Vec3 unit, by_area;
    };
    struct AtCorner {
        std::vector<size_t> faces;
        std::vector<uint32_t> vertices;
    };
    Form form_;
    std::vector<FaceNormal> face_normals_;
    std::vector<AtCorner> at_corners_;
};

}  // namespace

Mesh BuildMesh(std::string name, const std::vector<Shape>& shapes, bool on_ground) {
    Mesh mesh;
    mesh.name = std::move(name);
    MeshBuilder builder(mesh, on_ground);
    for (const Shape& shape : shapes)
        builder.Add(shape, Mat4(1));
    // Without vertices the limits below would stay inverted.
    if (mesh.vertices.empty())
        return mesh;
    Vec3 low(std::numeric_limits<float>::max()), high(-low);
    for (const MeshVertex& vertex : mesh.vertices) {
        low = glm::min(low, vertex.position);
        high = glm::max(high, vertex.position);
    }
    mesh.bounds = Box::Between(low, high);
    return mesh;
}
