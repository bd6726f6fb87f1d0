// Everything that can be seen in a world, in batches that are ready to be drawn. It knows neither scene objects nor
// OpenGL, so it serves without a window too.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/render/crowd.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/mist.h"

class Sprite;

struct PlacedModel {
    using Rows = std::array<Vec4, 3>;  // of the matrix from its own space to the world
    Rows rows;
    const Material* material;
};

// All models of one shape.
struct ModelBatch {
    const Mesh* mesh;
    Shading shading;
    Crowd<PlacedModel> models;
};

// A soft round light or puff.
struct Glow {
    Vec3 center{0};
    float radius = 1;
    uint32_t color = 0xFFFFFFFF;  // sRGB with alpha, r in the lowest byte
    uint8_t shine = 255;          // 255: adds its light to what is behind it; 0: covers it
    uint8_t lies_flat = 0;        // 255: on the ground; 0: faces the camera
    uint16_t unused = 0;

    Ball Around() const { return {center, radius}; }
};

// A picture in the world, in the plane of its own right and up.
struct PlacedSprite {
    Mat4 place{1};
    const Sprite* sprite = nullptr;
    Vec2 size{0};
    Color color;
};

struct LineCorner {
    Vec3 position{0};
    uint32_t color = 0xFFFFFFFF;
};

class Visuals {
public:
    // The one that cameras see.
    static Visuals& World();

    ModelBatch& BatchOf(const Mesh& mesh, Shading shading);
    const std::vector<std::unique_ptr<ModelBatch>>& batches() const { return batches_; }

    Crowd<PlacedSprite> sprites;
    Crowd<Glow> glows;                            // on the ground
    Crowd<const std::vector<Glow>*> particles;    // those of one system each
    Crowd<const std::vector<LineCorner>*> lines;  // triangles of one line each
    Mist mist;

private:
    std::vector<std::unique_ptr<ModelBatch>> batches_;
};

// One model in the world.
class ModelInstance {
public:
    // The mesh must stay as long as the game runs.
    void Show(Visuals& visuals, const Mesh& mesh, std::shared_ptr<const Material> material, const Mat4& place,
              Layer layer = kDefaultLayer);
    void Hide();

private:
    Crowd<PlacedModel>::Member member_;
    Visuals* visuals_ = nullptr;
    ModelBatch* batch_ = nullptr;
    std::shared_ptr<const Material> material_;
};

PlacedModel::Rows RowsOf(const Mat4& place);
// The box around a mesh at this place.
Box BoxAt(const Mesh& mesh, const Mat4& place);
