// What a cell looks like.
#include "engine/render/mesh_renderer.h"
#include "engine/render/world_sprite.h"
#include "framework/garden_layers.h"
#include "gridmap/editor_tile.h"
#include "gridmap/tile_highlights.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/shared/worlds.h"
#include "scenes/wiring.h"
#include "worlds/skins.h"

namespace {

// The board scales a cell to its width, and raises it a little above the ground on which all things stand.
constexpr float kCellWidth = 1.96f, kCellHeight = 0.1f;

// Here and there a tuft of grass, some pebbles or tiny flowers: always the same on the same cell.
class CellGrass : public Component {
    // Needs the cell above it for the coordinates, and a MeshRenderer on its own object, which it
    // uses unchecked. Without a cell it changes nothing.
    void Enabled() override {
        const auto* cell = object().GetAbove<EditorTile>();
        if (!cell)
            return;
        constexpr const char* kModels[] = {"grass", "grass", "grass", "flower_specks", "pebbles"};
        uint32_t luck = uint32_t(cell->coord().Hash()) * 2654435761u;
        luck = (luck ^ luck >> 15) * 2246822519u;
        // Takes one digit after another from the hash: with luck at 100, draw(11) gives 1 and
        // leaves 9. The four draws need 11 * 13 * 13 * 360 = 669240 combinations, well within 32
        // bits. Another draw in between would change what all cells look like.
        auto draw = [&](uint32_t count) { return std::exchange(luck, luck / count) % count; };
        auto& renderer = *object().Get<MeshRenderer>();
        // Five of the eleven outcomes have a model, three of them grass; the other six leave the
        // cell bare.
        if (const uint32_t model = draw(11); model < std::size(kModels))
            renderer.SetModel(kModels[model]);
        else
            renderer.SetMesh(nullptr);
        // From -0.6 to 0.6 in steps of 0.1. The braces guarantee that x is drawn before z.
        object().SetLocalPosition(Vec3{float(draw(13)) - 6, 0, float(draw(13)) - 6} * 0.1f);
        object().SetLocalEuler({0, float(draw(360)), 0});
    }
};

TileHighlightController& AddHighlight(SceneObject& ground, std::string name, float height) {
    SceneObject& object = SceneObject::New(std::move(name), &ground);
    // It starts inactive and with an alpha of 0, so both have to change before it can be seen.
    object.SetActive(false);
    object.SetLocalPosition({0, height, 0});
    object.SetLocalEuler({90, 0, 0});
    auto& frame = object.Add<TileHighlightController>();
    frame._renderer = object.Add<WorldSprite>();
    frame._renderer->SetAlpha(0);
    frame._no_merge_available = Color::Hex(0xD5D0F5);
    frame._merge_complete = frame._merge_complete_target_location = Color::Hex(0xFFBE46);
    frame._merge_valid_target_location = Color::Hex(0xCFE3B8);
    frame._default_sprite_mask = Sprites::Find("cell");
    frame._diagonal_lines_sprite_mask = Sprites::Find("cell_marked");
    frame._cell_filled_in = Sprites::Find("cell_filled");
    return frame;
}

// Gives the top of the tile, which counts in the world's units.
SceneObject& AddTile(SceneObject& visual) {
    SceneObject& ground = SceneObject::New("Tile", &visual);
    // Undoes the board's scaling, so that lengths below this object are world units. The offset in
    // the next line is still in the cell's units: 0.1 / 1.96 is about 0.051, which the board makes
    // 0.1 again.
    ground.SetLocalScale(1 / kCellWidth);
    ground.SetLocalPosition({0, -kCellHeight / kCellWidth, 0});
    auto& skin = ground.Add<SkinController>();
    skin._skin_manager = skins_tiles;
    When(update_skins_with_requirement_data, skin, &SkinController::UpdateSkin);
    auto& highlights = visual.Add<TileHighlightManager>();
    highlights._default_highlight = AddHighlight(ground, "Highlight", 0.06f);
    // A little above the other one, so that the two flat sprites never lie in the same plane.
    highlights._tutorial_highlight = AddHighlight(ground, "Tutorial highlight", 0.08f);
    return ground;
}

const Template kBareCell("Bare cell", AddTile);

const Template kGrassyCell("Grassy cell", [](SceneObject& visual) {
    SceneObject& grass = SceneObject::New("Grass", &AddTile(visual));
    grass.Add<MeshRenderer>().SetMaterial(Material::Get("plant"));
    grass.Add<CellGrass>();
});

const Template kCell("Cell", [](SceneObject& object) {
    object.SetLayer(kCellsLayer);
    auto& shape = object.Add<BoxCollider>();
    shape.SetSize({1, 0.1f, 1});
    // Half the box's thickness below the tile's origin, so its upper face is level with that
    // origin, about 0.051 under the cell's own.
    shape.SetCenter({0, -0.05f - kCellHeight / kCellWidth, 0});

    auto& cell = object.Add<EditorTile>();
    cell.types = tile_types;
    cell._update_decoration = update_decoration;
    cell._current_interaction_mode = current_interaction_mode;
    cell._current_world = current_world;
    cell._logger = grid_map_logger;
});

}  // namespace
