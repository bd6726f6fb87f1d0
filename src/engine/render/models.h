// The game's models, built from the lists of shapes in content/models/.
//
// A file holds any number of models by their names, each a list of shapes (shapes.h says what they can do):
//
//     "lantern": [
//         {"shape": "Drum", "size": [0.2, 1, 0.2], "color": "wood"},
//         {"shape": "Ball", "size": [0.5, 0.5, 0.5], "place": [0, 1, 0], "color": "glow", "glow": 1}
//     ],
//     "red_lantern": [{"model": "lantern", "with": {"glow": "#E0607A #F08A70"}}]
//
// A colour is one or two words, for foot and tip: names from colors.json or "#RRGGBB". In place of a shape there can be
// a whole other model, or a list of "shapes" that are placed together. "with" says which colours and models to take
// inside it in place of others. What has a "part" moves by itself, about its own place. Models look along z.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/render/mesh.h"

struct ModelPart {
    std::string name;
    const Mesh* mesh;  // none for a mere place, such as the one where a tool is held
    int parent;        // in the same list; -1 for the first, which is the model itself
    Vec3 place;        // at rest, in the parent
    Vec3 turn;
};

namespace Models {

// For the whole run; the mesh is made when it is first asked for. What is missing or broken is told in the log, and a
// plain ball stands in for it.
const Mesh& Get(std::string_view name);
// The same model in pieces, each after its parent.
const std::vector<ModelPart>& Parts(std::string_view name);

std::vector<std::string> Names();
// Adds the models of another folder to those of the game.
void Read(const std::string& folder);

}  // namespace Models
