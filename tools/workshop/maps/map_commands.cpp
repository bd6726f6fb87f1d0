// "workshop map", "workshop map-seed" and "workshop map-file".
#include <cstdio>

#include "engine/core/text.h"
#include "engine/device/files.h"
#include "engine/engine.h"
#include "gridmap/generation/generation_methods.h"
#include "gridmap/pathfinding.h"
#include "persistence/save_files.h"
#include "persistence/scrambler.h"
#include "scenes/shared/gridmap.h"
#include "workshop/maps/drawing_board.h"
#include "workshop/maps/map_views.h"
#include "workshop/maps/tile_settings.h"
#include "workshop/trial_garden.h"
#include "worlds/worlds.h"

namespace {

constexpr int kLargest = std::numeric_limits<int>::max();
const Command::Option kStageOption{"--stage", "NUMBER", "of a map that grows; 0, the smallest, if it isn't said"};

int ChosenStage(const Call& call) {
    return call.WholeNumber(kStageOption.name, 0, 0, 1000);
}

// --- Editing cells

Coord ReadCell(const std::string& text) {
    Coord cell;
    if (char rest = 0; std::sscanf(text.c_str(), "%5d:%5d %c", &cell.x, &cell.y, &rest) != 2)
        throw WrongCall("\"" + text + "\" is no cell, such as 3:12");
    return cell;
}

// None when a click or the file is wrong, and then nothing is written.
std::optional<MapSeedData> EditCells(Call& call) {
    DrawingBoard board(call);
    MapSeedData map = board.ReadMap();
    board.Open(map, ChosenStage(call));
    for (const std::string& cell : call.List("--click"))
        board.Click(ReadCell(cell), call.Text("--mode"));
    board.editor().SaveEditsTemporarily();
    map.tile_modifications_dictionary = map_sequence_data->GetGridModifications();

    if (board.has_unsaved_edits() && board.is_in_order()) {
        if (call.Has(kWriteOption.name)) {
            board.editor().SaveEdits();
            if (board.has_unsaved_edits())
                throw std::runtime_error(board.file() + " can't be written");
            call.out << "Written to " << board.file() << "\n";
        } else {
            board.editor().ResetTileModifications();
            call.out << "Only tried: --write keeps it.\n";
        }
    }
    return board.is_in_order() ? std::optional(map) : std::nullopt;
}

const Command edit_map("map", "shows a world's map, and edits its cells",
                       {kWorldOption,
                        kMapOption,
                        kStageOption,
                        {"--click", "X:Y,…", "gives each of these cells its next kind"},
                        {"--mode", "NAME", "which kinds these are: see content/workshop/map_editing.json"},
                        kMapPictureOption,
                        kContentOption,
                        kWriteOption},
                       [](Call& call) {
                           const std::optional<MapSeedData> map = EditCells(call);
                           return map && ShowMap(call, *map, ChosenStage(call));
                       });

// --- Trying seeds

// The map's shares of tiles, after the call's have been typed into the panel.
OrderedMap<std::string, float> SetShares(const Call& call, const MapSeedData& map) {
    OrderedMap<std::string, float> shares = map.tile_fill_dictionary;
    shares[TileNames::kObstacle] = map.obstacle_percent;
    OrderedMap<std::string, std::string> typed;
    for (const std::string& setting : call.List("--tiles")) {
        const std::string kind = setting.substr(0, setting.find('=')), text = setting.substr(setting.find('=') + 1);
        if (!generated_tile_types->TileDictionary().Find(kind))
            throw WrongCall("No kind of tile is called \"" + kind + "\"");
        if (float percent = 0; !ParseNumber(text, percent) || percent < 0 || percent > 100)
            throw WrongCall(kind + " needs a percentage from 0 to 100");
        shares.Add(kind, 0);
        typed[kind] = text;
    }

    SceneObject& scene = SceneObject::New("Settings");
    scene.SetActive(false);
    const MapTileSettingsUI& panel = AddTileSettings(scene, shares);
    scene.SetActive(true);
    Engine::RunFrame(Engine::kFixedStep);  // the fields start
    for (MapTileTypeSettingsField* field : panel._tile_settings_fields) {
        if (const std::string* text = typed.Find(field->name()))
            field->_percentage_input_field->SetText(*text);
        shares[field->name()] = field->value();
    }
    return shares;
}

// What the call doesn't say is as in the map that the world has.
std::vector<MapSeedData> DraftMaps(const Call& call, DrawingBoard& board) {
    const MapSeedData old = board.ReadMap();
    OrderedMap<std::string, float> fills = SetShares(call, old);
    MapSeedCreator& creator = board.creator();
    creator._obstacle_percent = fills[TileNames::kObstacle];
    fills.Remove(TileNames::kObstacle);
    creator._generate_random_seed = !call.Has("--seed");
    creator._count_of_waypoints = call.WholeNumber("--waypoints", old.count_of_waypoints, 0, 1000);
    creator._spawn_offset = call.WholeNumber("--spawn-offset", old.spawn_offset, 0, 1000);
    creator._pathfinder = Assets::Get<Pathfinder>(call.Text("--pathfinder", old.pathfinder_key));
    creator._grid_sequence = Assets::Get<Datas>(call.Text("--sizes", old.grid_sequence_key));
    creator._generation_method = Assets::Get<GridGenerationMethod>(call.Text("--method", old.generation_method_key));

    const int tries = call.WholeNumber("--tries", 1, 1, 10000);
    const int first = call.WholeNumber("--seed", 0, 0, kLargest - tries + 1);
    std::vector<MapSeedData> maps;
    for (int i = 0; i < tries; ++i) {
        creator._seed = first + i;
        maps.push_back(creator.NextMap());
        maps.back().tile_fill_dictionary = fills;
    }
    return maps;
}

bool Keep(Call& call, const MapSeedData& map) {
    DrawingBoard board(call);
    board.creator().CreateMapSeedData(map);
    if (board.created_file().empty())
        return false;
    call.out << "\nWritten to " << board.created_file() << "\n";
    if (!board.IsListed(map))
        call.out << Format("Players get it once \"{0}/{1}\" is among the \"maps\" of {2}.\n",
                           board.creator()._map_file_path->Value(), map.key(), &board.world());
    return true;
}

bool TrySeeds(Call& call) {
    if (call.Has("--tries") && (call.Has(kWriteOption.name) || call.Has(kMapPictureOption.name)))
        throw WrongCall("Only one seed can be drawn or written: leave out --tries");
    std::vector<MapSeedData> maps;
    {
        DrawingBoard board(call);
        maps = DraftMaps(call, board);
        board.Open(maps[0], ChosenStage(call));
        if (!board.is_in_order())
            return false;
    }
    if (call.Has("--tries"))
        return CompareMaps(call, maps, ChosenStage(call));
    // What the garden complains of, such as a tree that finds its cell taken, is for the designer to weigh.
    const bool is_in_order = ShowMap(call, maps[0], ChosenStage(call));
    return (!call.Has(kWriteOption.name) || Keep(call, maps[0])) && is_in_order;
}

const Command map_seed("map-seed", "tries seeds and settings for a new map; what isn't said is as in the world's own",
                       {kWorldOption,
                        kMapOption,
                        {"--seed", "NUMBER", "one by chance if it isn't said"},
                        {"--tries", "COUNT", "compares so many seeds, from that one on"},
                        {"--tiles", "KIND=PERCENT,…", "how much of the map these kinds take, such as Obstacle=5"},
                        {"--waypoints", "COUNT", "cells of the kind Target"},
                        {"--spawn-offset", "CELLS", "outward from the rim"},
                        {"--sizes", "NAME",
                         "through which it grows; these three are in content/assets/gridmap/maps.json"},
                        {"--pathfinder", "NAME", "between the waypoints"},
                        {"--method", "NAME", "that generates the cells"},
                        kStageOption,
                        kMapPictureOption,
                        kContentOption,
                        kWriteOption,
                        {"--overwrite", "", "also when the world has a map of this seed, whose edits are lost then"}},
                       TrySeeds);

// --- The files themselves

bool ShowOrReplaceFile(Call& call) {
    DrawingBoard board(call);
    if (!call.Has("--from")) {
        call.out << EncryptorDecryptor::EncryptDecrypt(Files::Read(board.file())) << "\n";
        return board.is_in_order();
    }
    const std::string plain = Files::Read(call.Text("--from"));
    const std::optional<MapSeedData> map =
        MapFiles::Parse(call.Text("--from"), EncryptorDecryptor::EncryptDecrypt(plain));
    if (!map)
        return false;
    if (!board.file().ends_with("/" + map->key() + ".json"))
        throw WrongCall("A map is called after its seed and its method: say --map " + map->key());
    board.Open(*map, 0);
    if (!board.is_in_order())
        return false;
    if (call.Has(kWriteOption.name) && !JSONLoader::Save(board.file(), JSONLoader::ToJson(*map), true))
        throw std::runtime_error(board.file() + " can't be written");
    call.out << (call.Has(kWriteOption.name) ? "Written to " : "It is sound, and --write puts it into ") << board.file()
             << "\n";
    return true;
}

const Command map_file("map-file", "prints a map's scrambled file as plain JSON, or takes that back",
                       {kWorldOption,
                        kMapOption,
                        {"--from", "FILE", "plain JSON, to be checked and scrambled"},
                        kContentOption,
                        kWriteOption},
                       ShowOrReplaceFile);

}  // namespace
