// The fog over land that is not lit: a cloud on each cell, and mist on the ground between them.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/render/material.h"
#include "engine/scene/routine.h"
#include "engine/scene/scene_object.h"
#include "gridmap/coord.h"
#include "ui/widgets/ranges.h"

class IlluminatedTiles;
class MeshRenderer;
class ObjectPoolerWorld;
class SharedStringLoaderPersistent;
class SkinController;
class TileGridManager;
class UserDataPersistentContainer;
class WorldContainer;

class FogOfWarManager : public Component {
public:
    const Template* _model = nullptr;  // one cloud
    // What of it lies outside the grid gets clouds that never go. Our worlds name none: their Surroundings reach much
    // further, with larger clouds and a forest.
    Box _terrain;
    Vec3 _padding_between_terrain_edge{0};
    TileGridManager* _tile_grid_manager = nullptr;
    float _for_scalar_adjustment = 3;  // how many cells wide a cloud is
    IlluminatedTiles* _illuminated_tiles = nullptr;
    NEEDS(_model, _tile_grid_manager, _illuminated_tiles);

    // For the grid as it is now: cells that it gains later have no fog.
    void Setup();
    void UpdateFogOfWar(bool animated);
    // Each drifts to the nearest cell that is still dark, and goes.
    void MoveFogOfWar(const std::vector<SceneObject*>& fog_to_remove);
    std::optional<Coord> GetClosestNonIlluminatedTileByDistance(Vec3 position) const;

    SceneObject* CloudOver(Coord cell) const { return _fog_of_war.At(cell); }
    const std::vector<Ref<SceneObject>>& border_fog() const { return _border_fog; }

private:
    SceneObject& AddCloud(Vec3 position);
    void AddBorder();
    void ThinOutAround(Coord cell, bool animated);

    Ref<ObjectPoolerWorld> _fog_of_war_pooler;
    Box _model_bounds;
    Vec3 _cloud_scale{1};
    CellGrid<Ref<SceneObject>> _fog_of_war;
    std::vector<Ref<SceneObject>> _border_fog;
    CellGrid<bool> _is_lifted;
};

// On the model of a fog's skin: colours all clouds and the mist while it is shown.
class FogTint : public Component {
public:
    Color _color;

protected:
    void Enabled() override { Paint(_color); }
    void Disabled() override { Paint({}); }

private:
    static void Paint(Color color);
};

// --- What keeps a sheet of fog alive

struct FogScroller {
    MinMaxFloat cutoff_value;
    Ref<MeshRenderer> mesh_renderer;
    Color color;
    bool use_cutoff = false;

    void SetMaterial();
    void SetMainTextureOffset(Vec2 offset);
    void SetCutoffValue(float time);
};

class FogOfWarScroller : public Component {
public:
    Vec2 scrollSpeed{0.1f, 0.05f};  // drawn anew when it starts
    MinMaxFloat _scroll_speed_min_max{0.1f, 0.5f};
    float cutoffOscillationSpeed = 1;
    float divisor = 100;
    std::vector<FogScroller> fog_scrollers;

protected:
    void Started() override;

private:
    Routine Scroll();
};

// A slow clock for a material.
class FogController : public Component {
public:
    Ref<MeshRenderer> _mesh_renderer;
    NEEDS(_mesh_renderer);

protected:
    void Started() override;

private:
    MaterialValue _var_to_change{"_PseudoTime"};
    float _index = 0;
};

// --- The player's choice

struct FogType {
    StringOption* option = nullptr;
    Ref<SceneObject> scene_object;
};

class FogManager : public Component {
public:
    SharedStringLoaderPersistent* _string_loader = nullptr;
    StringOptions* _string_options = nullptr;
    StringOption* _default_option = nullptr;
    UserDataPersistentContainer* _data_persistent = nullptr;
    std::vector<FogType> _fogs;
    Ref<SkinController> _skin_controller;
    WorldContainer* _current_world = nullptr;
    NEEDS(_string_loader, _string_options, _default_option, _data_persistent, _skin_controller, _current_world);

    void LoadData();
    void OnValueChanged();
    // An unknown key changes nothing.
    void SetFog(const std::string& key);
    void Save();

protected:
    void Started() override;
};
