// Everything that can be seen in a world, in batches that are ready to be drawn. It knows neither scene objects nor
// OpenGL, so it serves without a window too.
#pragma once

#include <memory>
#include <vector>

#include "engine/render/crowd.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/mist.h"

struct PlacedModel {
    Vec4 rows[3];  // of the matrix from its own space to the world
    const Material* material;
};

// All models of one shape.
struct ModelBatch {
    const Mesh* mesh;
    Shading shading;
    Crowd<PlacedModel> models;
};

// A flat picture, or a round glow, somewhere in the world.
struct Quad {
    enum Look : uint8_t { kPicture, kPlain, kGlow };

    Vec3 center{0};
    Vec3 right{1, 0, 0}, up{0, 1, 0};                      // from the center to the edges
    uint32_t color = 0xFFFFFFFF;                           // sRGB with alpha, r in the lowest byte
    uint16_t left = 0, bottom = 0, width = 0, height = 0;  // in the atlas, as parts of 65535
    uint8_t page = 0;
    Look look = kPicture;
    uint8_t shine = 0;         // 255: adds its light to what is behind it; 0: covers it
    uint8_t faces_camera = 0;  // then only the lengths of right and up count

    Ball Around() const { return {center, glm::length(right) + glm::length(up)}; }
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

    Crowd<Quad> flat_quads;  // lie on the ground, under everything else that one can see through
    Crowd<Quad> quads;
    Crowd<const std::vector<Quad>*> particles;    // those of one system each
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
    void Hide() { member_.Leave(); }
    bool IsShown() const { return bool(member_); }

private:
    Crowd<PlacedModel>::Member member_;
    Visuals* visuals_ = nullptr;
    ModelBatch* batch_ = nullptr;
    std::shared_ptr<const Material> material_;
};

// r in the lowest byte, each part cut to 0 to 1.
uint32_t PackColor(Color color);
// The box around a mesh at this place.
Box BoxAt(const Mesh& mesh, const Mat4& place);
