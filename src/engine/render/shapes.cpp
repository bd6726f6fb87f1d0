#include "engine/render/shapes.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>

namespace {

// Faces that meet at less than this angle share their light, so the edge between them looks round.
const float kSoftEdge = std::cos(glm::radians(50.0f));

struct Corner {
    Vec3 position;
    float height;  // 0 at the foot, 1 at the tip: picks the colour
};

struct Face {
    std::vector<int> corners;  // clockwise seen from outside
    int part = 0;              // edges between different parts stay sharp
};

struct Form {
    std::vector<Corner> corners;
    std::vector<Face> faces;
    bool flat = false;
};

using Ring = std::vector<Vec3>;

Vec3 OnCircle(float turns, float radius, float height) {
    float angle = turns * glm::two_pi<float>();
    return {std::sin(angle) * radius, height, std::cos(angle) * radius};
}

// A skin over rings of equally many points from foot to tip. A ring of one point closes the skin there; other ends get
// a lid.
Form Skin(const std::vector<Ring>& rings) {
    Form form;
    std::vector<int> starts;
    for (const Ring& ring : rings) {
        starts.push_back(int(form.corners.size()));
        for (Vec3 point : ring)
            form.corners.push_back({point, std::clamp(point.y, 0.0f, 1.0f)});
    }
    auto at = [&](size_t ring, size_t i) { return starts[ring] + int(i % rings[ring].size()); };
    for (size_t low = 0; low + 1 < rings.size(); ++low) {
        size_t high = low + 1;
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
        if (rings[end].size() == 1)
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
    int steps = shape.corner > 0 ? std::max(1, (shape.sides - 4) / 4) : 0;
    // The outline at this distance inside the outer one.
    auto outline = [&](float inset, float height) {
        float radius = std::max(shape.corner - inset, shape.corner / 4);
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
    uint32_t n = uint32_t(row * 73 + side + 1) * 2654435761u;
    n = (n ^ n >> 15) * 2246822519u;
    return float((n ^ n >> 13) & 0xFFFF) / 0xFFFF;
}

// From the latitude `lowest` (-90 or 0 degrees) to the pole.
Form MakeRound(const Shape& shape, float lowest) {
    std::vector<Ring> rings;
    for (int row = 0; row <= shape.rows; ++row) {
        float latitude = glm::radians(lowest + (90 - lowest) * float(row) / float(shape.rows));
        bool pole = row == shape.rows || (row == 0 && lowest < 0);
        float height = lowest < 0 ? (1 + std::sin(latitude)) / 2 : std::sin(latitude);
        rings.push_back(Circle(shape.sides, pole ? 0 : std::cos(latitude), height));
    }
    if (shape.rough > 0) {
        const Vec3 middle(0, lowest < 0 ? 0.5f : 0, 0);
        for (size_t row = 0; row < rings.size(); ++row)
            for (size_t side = 0; side < rings[row].size(); ++side)
                if (rings[row][side].y > 0)
                    rings[row][side] = middle + (rings[row][side] - middle) * (1 - shape.rough * Uneven(row, side));
    }
    Form form = Skin(rings);
    form.flat = shape.rough > 0;
    return form;
}

// A strip that grows upwards and leans forward, seen from both sides.
Form MakeLeaf(const Shape& shape) {
    Form form;
    const float step = 1 / float(shape.widths.size() - 1);
    const float fold = glm::radians(shape.fold);
    Vec3 middle(0);
    std::vector<std::array<int, 3>> rows;  // left edge, middle, right edge
    for (size_t i = 0; i < shape.widths.size(); ++i) {
        float lean = glm::radians(shape.bend) * float(i) * step;
        if (i > 0) {
            float half_way = lean - glm::radians(shape.bend) * step / 2;
            middle += Vec3(0, std::cos(half_way), std::sin(half_way)) * step;
        }
        auto add = [&](Vec3 position) {
            form.corners.push_back({position, float(i) * step});
            return int(form.corners.size()) - 1;
        };
        int center = shape.widths[i] <= 0 || shape.fold != 0 ? add(middle) : -1;
        if (shape.widths[i] <= 0) {
            rows.push_back({center, center, center});
            continue;
        }
        Vec3 rise = Vec3(0, std::sin(lean), -std::cos(lean)) * std::sin(fold);
        Vec3 aside = Vec3(std::cos(fold), 0, 0);
        rows.push_back({add(middle + (rise - aside) * shape.widths[i] / 2.0f), center,
                        add(middle + (rise + aside) * shape.widths[i] / 2.0f)});
    }
    auto add_face = [&](std::initializer_list<int> around, int part) {
        Face face;
        face.part = part;
        for (int corner : around)
            if (std::find(face.corners.begin(), face.corners.end(), corner) == face.corners.end())
                face.corners.push_back(corner);
        if (face.corners.size() < 3)
            return;
        form.faces.push_back(face);
        std::reverse(face.corners.begin(), face.corners.end());
        form.faces.push_back(std::move(face));
    };
    for (size_t i = 0; i + 1 < rows.size(); ++i) {
        const auto &low = rows[i], &high = rows[i + 1];
        if (shape.fold == 0) {
            add_face({low[0], low[2], high[2], high[0]}, 0);
        } else {
            add_face({low[0], low[1], high[1], high[0]}, 0);
            add_face({low[1], low[2], high[2], high[1]}, 1);
        }
    }
    return form;
}

Form MakeForm(Shape shape) {
    shape.size = glm::abs(shape.size);  // a mirrored shape has the same edges
    switch (shape.kind) {
        case ShapeKind::kBox:
            return MakeBox(shape);
        case ShapeKind::kDrum:
            return MakeDrum(shape);
        case ShapeKind::kCone:
            return Skin({Circle(shape.sides, 1, 0), Circle(shape.sides, 0, 1)});
        case ShapeKind::kBall:
            return MakeRound(shape, -90);
        case ShapeKind::kDome:
            return MakeRound(shape, 0);
        case ShapeKind::kLeaf:
            return MakeLeaf(shape);
        case ShapeKind::kGroup:
            break;
    }
    return {};
}

uint32_t Pack(Color color) {
    auto byte = [](float part) { return uint32_t(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

class MeshBuilder {
public:
    explicit MeshBuilder(Mesh& mesh) : mesh_(mesh) {}

    void Add(const Shape& shape, const Mat4& outer) {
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
    void Add(Form form, const Mat4& place, const Shape& shape) {
        for (Corner& corner : form.corners)
            corner.position = Vec3(place * Vec4(corner.position, 1));
        if (glm::determinant(glm::mat3(place)) < 0)  // mirrored
            for (Face& face : form.faces)
                std::reverse(face.corners.begin(), face.corners.end());

        std::vector<Vec3> normals;  // as long as twice the face's area
        std::vector<std::vector<size_t>> faces_at(form.corners.size());
        for (size_t i = 0; i < form.faces.size(); ++i) {
            const auto& corners = form.faces[i].corners;
            Vec3 normal(0);
            for (size_t k = 2; k < corners.size(); ++k)
                normal += glm::cross(
                    form.corners[size_t(corners[k - 1])].position - form.corners[size_t(corners[0])].position,
                    form.corners[size_t(corners[k])].position - form.corners[size_t(corners[0])].position);
            normals.push_back(normal);
            for (int corner : corners)
                faces_at[size_t(corner)].push_back(i);
        }

        std::vector<std::vector<uint32_t>> made(form.corners.size());  // the vertices of each corner
        for (size_t i = 0; i < form.faces.size(); ++i) {
            const Face& face = form.faces[i];
            const Vec3 own = Normalized(normals[i]);
            if (own == Vec3(0) || LiesOnGround(form, face, own))
                continue;
            std::vector<uint32_t> vertices;
            for (int index : face.corners) {
                const Corner& corner = form.corners[size_t(index)];
                Vec3 normal = own;
                if (!form.flat) {
                    normal = Vec3(0);
                    for (size_t other : faces_at[size_t(index)])
                        if (form.faces[other].part == face.part &&
                            glm::dot(Normalized(normals[other]), own) > kSoftEdge)
                            normal += normals[other];
                    normal = Normalized(normal);
                }
                vertices.push_back(Vertex(corner, normal, shape, made[size_t(index)]));
            }
            for (size_t k = 2; k < vertices.size(); ++k)
                mesh_.indices.insert(mesh_.indices.end(), {vertices[0], vertices[k - 1], vertices[k]});
        }
    }

    // Nobody looks up through the ground.
    static bool LiesOnGround(const Form& form, const Face& face, Vec3 normal) {
        return normal.y < -0.99f && std::abs(form.corners[size_t(face.corners[0])].position.y) < 0.001f;
    }

    uint32_t Vertex(const Corner& corner, Vec3 normal, const Shape& shape, std::vector<uint32_t>& made) {
        for (uint32_t index : made)
            if (glm::dot(mesh_.vertices[index].normal, normal) > 0.9999f)
                return index;
        made.push_back(uint32_t(mesh_.vertices.size()));
        mesh_.vertices.push_back(
            {corner.position, normal, Pack(Lerp(shape.foot, shape.tip, corner.height)), shape.glow});
        return made.back();
    }

    Mesh& mesh_;
};

}  // namespace

Mesh BuildMesh(std::string name, const std::vector<Shape>& shapes) {
    Mesh mesh;
    mesh.name = std::move(name);
    MeshBuilder builder(mesh);
    for (const Shape& shape : shapes)
        builder.Add(shape, Mat4(1));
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
