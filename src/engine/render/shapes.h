// Simple shapes with soft edges, whose colour runs from foot to tip. A model is a list of them.
#pragma once

#include <string>
#include <vector>

#include "engine/render/mesh.h"

enum class ShapeKind { kBox, kDrum, kCone, kBall, kDome, kLeaf, kGroup };

// It fills a cube of 1 that stands on the ground. Then it is sized, turned and put in its place.
struct Shape {
    ShapeKind kind = ShapeKind::kBox;
    Vec3 size{1};
    Vec3 turn{0};
    Vec3 place{0};
    int around = 1;  // so many copies, in a ring about the upright axis

    Color foot;
    Color tip;
    float glow = 0;  // 1: drawn in its own colour, whatever the light

    int sides = 12;             // of everything round; a box has 4, and 4 more for each step of its corners
    int rows = 6;               // ball, dome: from foot to tip
    float corner = 0;           // box: radius of the upright edges, in the sized shape
    float bevel = 0;            // box, drum: width of the slope around the top, in the sized shape
    float top = 1;              // drum: width of the top, where the foot has 1; the wider one fills the cube
    std::vector<Vec2> profile;  // leaf; drum, in place of `top` and `bevel`: widths and heights from foot to tip; a
                                // drum that ends where it began is a hoop
    float rough = 0;            // ball, dome: how uneven; above 0 all its faces are flat
    float bend = 0;             // leaf: how far its tip leans forward, in degrees; each step of the profile bends alike
    float fold = 0;             // leaf: how far its halves rise from the middle, in degrees

    std::vector<Shape> shapes;  // group: placed together, each in its own colours
};

// What stands on the ground has no faces there.
Mesh BuildMesh(std::string name, const std::vector<Shape>& shapes, bool on_ground = true);
