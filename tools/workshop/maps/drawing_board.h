// Where maps are made and edited: a world's bare board, with the designer's tools around it. Nothing is lit or built
// on it, as it would be in a garden, so a cell differs from the generated one only where the designer wants it so.
#pragma once

#include "workshop/maps/map_tools.h"
#include "workshop/workbench.h"

class MapSequenceManager;
class WorldGameplayData;

inline const Command::Option kMapOption{"--map", "NAME", "of the world's folder; its first map if it isn't said"};

class DrawingBoard {
public:
    explicit DrawingBoard(Call& call);

    bool is_in_order() const { return bench_.is_in_order(); }
    // Of the map that the call names.
    std::string file() const;
    // Throws when it is missing or damaged.
    MapSeedData ReadMap() const;
    // Throws unless that file is called as this map must be. The editor finds a map's file by that name alone.
    void CheckName(const MapSeedData& map) const;
    // Whether the game would ever choose it for this world.
    bool IsListed(const MapSeedData& map) const;
    const WorldGameplayData& world() const { return world_; }

    // Generates it, and lays out the cells of this stage.
    void Open(const MapSeedData& map, int stage);
    // Makes the cell its next kind, as the edit mode of this name has it; for an empty name, the first by name.
    void Click(Coord cell, const std::string& mode);

    MapSequenceEditor& editor() { return *editor_; }
    MapSeedCreator& creator() { return *creator_; }
    // By what the editor has told last.
    bool has_unsaved_edits() const { return has_unsaved_edits_; }
    // The file that the creator has written; empty when it has not.
    const std::string& created_file() const { return created_file_; }

private:
    void AddBoard(SceneObject& scene);
    void AddEditor(SceneObject& scene);
    void AddCreator(SceneObject& scene);

    Call& call_;
    Workbench bench_;
    WorldGameplayData& world_;
    SharedString* edit_mode_;
    Ref<MapSequenceManager> stages_;
    Ref<MapSequenceEditor> editor_;
    Ref<MapSeedCreator> creator_;
    bool has_unsaved_edits_ = false;
    std::string created_file_;
};
