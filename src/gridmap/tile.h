// What a cell can hold: nothing, a tree, a plot, a plant. The kind says who may cross it, build on it and tap it.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/data/asset.h"

class Template;

class Tile : public Asset {
public:
    std::string _name;  // maps and code know the kind by it
    const Template* _model = nullptr;
    bool _passable = true;
    bool _buildable = true;
    bool _user_tappable = true;

    const std::string& Name() const { return _name; }
    const Template* Model() const { return _model; }
    bool Passable() const { return _passable; }
    bool Buildable() const { return _buildable; }
    bool User_tappable() const { return _user_tappable; }

    void Fields(FieldList& field) override;
};

// The kinds that the map's own code needs.
namespace TileNames {

inline constexpr char kEmpty[] = "Empty";
inline constexpr char kNewEmpty[] = "NewEmpty";  // only while a map grows
inline constexpr char kSpawn[] = "Spawn";
inline constexpr char kTarget[] = "Target";
inline constexpr char kObstacle[] = "Obstacle";
inline constexpr char kTower[] = "Tower";        // under a building
inline constexpr char kExplored[] = "Explored";  // free and lit
inline constexpr char kTilledPlot[] = "Tilled Plot";
inline constexpr char kSeed[] = "Seed";
inline constexpr char kFlora[] = "Flora";

}  // namespace TileNames

// Kinds by their names. Of two with the same name it has the later.
class TilesByName {
public:
    TilesByName() = default;
    explicit TilesByName(const std::vector<Tile*>& kinds);

    // None for an unknown name.
    Tile* Find(std::string_view name) const;
    bool empty() const { return kinds_.empty(); }

private:
    std::map<std::string, Tile*, std::less<>> kinds_;
};

// All kinds that the board can show.
class Tiles : public Asset {
public:
    std::vector<Tile*> value;
    Tile* empty = nullptr;

    // As the list was when somebody first asked.
    const TilesByName& TileDictionary();
    const TilesByName& GetDictionary() { return TileDictionary(); }

    void Fields(FieldList& field) override;

private:
    TilesByName _tile_dictionary;
};

// The kinds that maps are generated from.
class TileObjects : public Asset {
public:
    std::vector<Tile*> _tile_list;

    // As the list was when somebody first asked.
    const TilesByName& TileDictionary();

    void Fields(FieldList& field) override;

private:
    TilesByName _tile_dictionary;
};
