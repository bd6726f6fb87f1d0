/*
 * Says how tile kinds are read from files and found again by name, through lookup tables that the
 * two lists build when first asked.
 */
#include "gridmap/tile.h"

#include "engine/scene/template.h"

ASSET_CLASS(Tile);
ASSET_CLASS(Tiles);
ASSET_CLASS(TileObjects);

void Tile::Fields(FieldList& field) {
    field("_name", _name);
    field("_model", _model);
    field("_passable", _passable);
    field("_buildable", _buildable);
    field("_user_tappable", _user_tappable);
}

TilesByName::TilesByName(const std::vector<Tile*>& kinds) {
    // The list must hold no null, as each name is read here.
    for (Tile* kind : kinds)
        kinds_[kind->Name()] = kind;
}

Tile* TilesByName::Find(std::string_view name) const {
    auto found = kinds_.find(name);
    return found == kinds_.end() ? nullptr : found->second;
}

const TilesByName& Tiles::TileDictionary() {
    // An empty table counts as not built, so an empty list is tried again at the next call.
    if (_tile_dictionary.empty())
        _tile_dictionary = TilesByName(value);
    return _tile_dictionary;
}

void Tiles::Fields(FieldList& field) {
    field("value", value);
    field("empty", empty);
}

const TilesByName& TileObjects::TileDictionary() {
    if (_tile_dictionary.empty())
        _tile_dictionary = TilesByName(_tile_list);
    return _tile_dictionary;
}

void TileObjects::Fields(FieldList& field) {
    field("_tile_list", _tile_list);
}
