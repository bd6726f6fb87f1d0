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
const Command::Option kAnywayOption{"--anyway", "",
                                    "writes it even if a tree or a first building finds its cell taken"};

int ChosenStage(const Call& call) {
    return call.WholeNumber(kStageOption.name, 0, 0, 1000);
}

// After a new garden has been tried on the map. Without its first house it can't be played, while a tree less may be
// what the designer wants: he has to say so.
bool IsToBeWritten(Call& call, bool is_in_order) {
    // Without --write nothing is written, and --anyway alone doesn't change that. With --write a
    // garden in order is enough, while a complaint needs --anyway as well. Either refusal says
    // which option is lacking and then reaches the false below.
    if (!call.Has(kWriteOption.name))
        call.messages << "The map is not written: --write does that\n";
    else if (is_in_order || call.Has(kAnywayOption.name))
        return true;
    else
        call.messages << "The map is not written, since the garden complains of it: --anyway overrules it\n";
    return false;
}

// --- Editing cells

Coord ReadCell(const std::string& text) {
    Coord cell;
    // Two numbers with nothing behind them make a cell. The last %c catches a remainder: "3:12"
    // fills 2 fields and passes, "3:12x" fills 3 and "3" just 1, so both are refused. At most five
    // characters are read for each number, which keeps it within an int.
    if (char rest = 0; std::sscanf(text.c_str(), "%5d:%5d %c", &cell.x, &cell.y, &rest) != 2)
        throw WrongCall("\"" + text + "\" is no cell, such as 3:12");
    return cell;
}

// Goes through up to three set-ups, one after the other: a board that takes the clicks, a garden
// that shows the outcome, and a second board that writes it. The map carries the edits from one to
// the next, and its file stays as it was until the garden has been tried.
bool EditCells(Call& call) {
    MapSeedData map;
    bool has_edits = false;
    {
        DrawingBoard board(call);
        map = board.ReadMap();
        board.CheckName(map);
        board.Open(map, ChosenStage(call));
        for (const std::string& cell : call.List("--click"))
            board.Click(ReadCell(cell), call.Text("--mode"));
        board.editor().SaveEditsTemporarily();
        if (!board.is_in_order())
            return false;
        map.tile_modifications_dictionary = map_sequence_data->GetGridModifications();
        has_edits = board.has_unsaved_edits();
    }
    const bool is_in_order = ShowMap(call, map, ChosenStage(call));
    if (has_edits && IsToBeWritten(call, is_in_order)) {
        DrawingBoard board(call);
        board.Open(map, ChosenStage(call));
        board.editor().SaveEdits();
        // SaveEdits returns nothing. TakeEdits reports changed edits as unsaved and a successful
        // save takes that back, so if they still count as unsaved here the file wasn't written.
        if (board.has_unsaved_edits())
            throw std::runtime_error(board.file() + " can't be written");
        call.out << "\nWritten to " << board.file() << "\n";
    }
    return is_in_order;
}

const Command edit_map("map", "shows a world's map, and edits its cells",
                       {kWorldOption,
                        kMapOption,
                        kStageOption,
                        {"--click", "X:Y,…", "gives each of these cells its next kind"},
                        {"--mode", "NAME", "which kinds these are: see content/workshop/map_editing.json"},
                        kMapPictureOption,
                        kContentOption,
                        kWriteOption,
                        kAnywayOption},
                       EditCells);

// --- Trying seeds

// The map's shares of tiles, after the call's have been typed into the panel.
OrderedMap<std::string, float> SetShares(const Call& call, const MapSeedData& map) {
    // Shares go from 0 to 1. The map keeps that of the obstacles apart, in obstacle_percent; here
    // it joins the others, so that one panel covers them all, and DraftMaps parts them again.
    OrderedMap<std::string, float> shares = map.tile_fill_dictionary;
    shares[TileNames::kObstacle] = map.obstacle_percent;
    OrderedMap<std::string, std::string> typed;
    for (const std::string& setting : call.List("--tiles")) {
        // Splits at the first =, so "Obstacle=5" gives "Obstacle" and "5". A bare "Obstacle"
        // becomes both parts, as npos + 1 is 0; it is then refused below for being no number.
        const std::string kind = setting.substr(0, setting.find('=')), text = setting.substr(setting.find('=') + 1);
        if (!generated_tile_types->TileDictionary().Find(kind))
            throw WrongCall("No kind of tile is called \"" + kind + "\"");
        if (float percent = 0; !ParseNumber(text, percent) || percent < 0 || percent > 100)
            throw WrongCall(kind + " needs a percentage from 0 to 100");
        shares.Add(kind, 0);
        typed[kind] = text;
    }

    SceneObject& scene = SceneObject::New("Settings");
    // Stays inactive while the panel is built, since a field's Started needs the slider and the
    // text that AddTileSettings gives it after adding it.
    scene.SetActive(false);
    const MapTileSettingsUI& panel = AddTileSettings(scene, shares);
    scene.SetActive(true);
    // Until Started has linked text and slider, a typed text wouldn't reach the slider, and
    // value() would still give the old share.
    Engine::RunFrame(Engine::kFixedStep);  // the fields start
    // A typed "5" goes through UpdateSlider into the slider as 0.05, and that is what is read
    // back. A field without a typed text gives back the share it was made with.
    for (MapTileTypeSettingsField* field : panel._tile_settings_fields) {
        if (const std::string* text = typed.Find(field->name()))
            field->_percentage_input_field->SetText(*text);
        shares[field->name()] = field->value();
    }
    return shares;
}

// What the call doesn't say is as in the map that the world has, or for its very first as the creator has it.
std::vector<MapSeedData> DraftMaps(const Call& call, DrawingBoard& board) {
    MapSeedCreator& creator = board.creator();
    // NextMap leaves tile_fill_dictionary unset, so for a world's first map the panel starts with
    // the obstacles alone, plus what --tiles names.
    const MapSeedData old =
        board.world().maps.empty() && !call.Has(kMapOption.name) ? creator.NextMap() : board.ReadMap();
    OrderedMap<std::string, float> fills = SetShares(call, old);
    creator._obstacle_percent = fills[TileNames::kObstacle];
    fills.Remove(TileNames::kObstacle);
    // Without --seed NextMap draws a seed itself, which replaces the one that the loop below sets.
    creator._generate_random_seed = !call.Has("--seed");
    creator._count_of_waypoints = call.WholeNumber("--waypoints", old.count_of_waypoints, 0, 1000);
    creator._spawn_offset = call.WholeNumber("--spawn-offset", old.spawn_offset, 0, 1000);
    creator._pathfinder = Assets::Get<Pathfinder>(call.Text("--pathfinder", old.pathfinder_key));
    creator._grid_sequence = Assets::Get<Datas>(call.Text("--sizes", old.grid_sequence_key));
    creator._generation_method = Assets::Get<GridGenerationMethod>(call.Text("--method", old.generation_method_key));

    const int tries = call.WholeNumber("--tries", 1, 1, 10000);
    // The upper bound leaves room for the tries that follow: with --tries 10 and a 32-bit int the
    // first seed is 2147483638 at most, and the tenth is then 2147483647.
    const int first = call.WholeNumber("--seed", 0, 0, kLargest - tries + 1);
    std::vector<MapSeedData> maps;
    for (int i = 0; i < tries; ++i) {
        creator._seed = first + i;
        maps.push_back(creator.NextMap());
        // NextMap doesn't set the shares, so each draft gets them here. The obstacles aren't among
        // them, as they went through the creator's own field.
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
    // Even "--tries 1" is refused, since the option itself asks for a comparison, whatever its
    // number.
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
    const bool is_in_order = ShowMap(call, maps[0], ChosenStage(call));
    // Success needs a garden in order and, if the map is to be written, a file that came about.
    // With --write and --anyway a map is written in spite of a complaint, and the answer is still
    // false.
    return (!IsToBeWritten(call, is_in_order) || Keep(call, maps[0])) && is_in_order;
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
                        kAnywayOption,
                        {"--overwrite", "", "also when the world has a map of this seed, whose edits are lost then"}},
                       TrySeeds);

// --- The files themselves

bool PrintFile(Call& call) {
    const DrawingBoard board(call);
    // EncryptDecrypt goes both ways: here it makes a scrambled file readable, and in ReplaceFile
    // it scrambles plain JSON into the form that MapFiles::Parse takes.
    call.out << EncryptorDecryptor::EncryptDecrypt(Files::Read(board.file())) << "\n";
    return board.is_in_order();
}

// Works on stage 0 throughout. What is written is the parsed map turned into JSON again, not the
// text of --from, so whatever Parse doesn't take over won't be in the file.
bool ReplaceFile(Call& call) {
    std::optional<MapSeedData> map;
    std::string file;
    {
        DrawingBoard board(call);
        const std::string from = call.Text("--from");
        if (!(map = MapFiles::Parse(from, EncryptorDecryptor::EncryptDecrypt(Files::Read(from)))))
            return false;
        board.CheckName(*map);
        board.Open(*map, 0);
        if (!board.is_in_order())
            return false;
        file = board.file();
    }
    const bool is_in_order = ShowMap(call, *map, 0);
    if (IsToBeWritten(call, is_in_order)) {
        if (!JSONLoader::Save(file, JSONLoader::ToJson(*map), true))
            throw std::runtime_error(file + " can't be written");
        call.out << "\nWritten to " << file << "\n";
    }
    return is_in_order;
}

const Command map_file("map-file", "prints a map's scrambled file as plain JSON, or takes that back",
                       {kWorldOption,
                        kMapOption,
                        {"--from", "FILE", "plain JSON, to be checked and scrambled"},
                        kContentOption,
                        kWriteOption,
                        kAnywayOption},
                       [](Call& call) { return call.Has("--from") ? ReplaceFile(call) : PrintFile(call); });

}  // namespace
