/*
 * Keeps a cloud over the dark cells of the grid and clears it away when a cell is lit. Setup comes
 * first: it takes clouds from a pool, lays them on the cells and round the terrain, and spreads
 * the mist. UpdateFogOfWar then compares the light with what it last saw and touches only cells
 * that changed, hiding their clouds at once or handing them to MoveFogOfWar. Sheets of fog run on
 * clocks of their own, through their materials. The player's choice arrives as a string and
 * decides which fog object is active.
 */
#include "gridmap/fog.h"

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/tween.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "gridmap/illuminated_tiles.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/save_containers.h"
#include "ui/widgets/shared_string_loaders.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

// --- Clouds and mist

void FogOfWarManager::Setup() {
    // Clouds of an earlier Setup go back to the pool before new ones are taken, so this can run
    // again for another grid.
    _fog_of_war_pooler = object().GetOrAdd<ObjectPoolerWorld>();
    _fog_of_war_pooler->Setup(_model, &object());
    _fog_of_war_pooler->ReturnAll();
    _model_bounds = _model->Get<MeshRenderer>()->bounds();

    const GridSizeData& grid = _tile_grid_manager->grid();
    const Int2 size = grid.grid_size();
    // Half the wanted width over half the model's width. A model with half.x 1.5 on cells of size
    // 1 gets 3 * 1 * 0.5 / 1.5 = 1, and so spans three cells.
    const float width = _for_scalar_adjustment * grid.tile_scalar() * 0.5f / _model_bounds.half.x;
    _cloud_scale = {width, 1, width};
    _fog_of_war = {size.x, size.y};
    _is_lifted = {size.x, size.y};
    _fog_of_war.ForEachCell([&](Coord cell) { _fog_of_war[cell] = AddCloud(grid.CoordToPosition(cell)); });
    AddBorder();

    const Vec3 first = grid.CoordToPosition(0, 0);
    Visuals::World().mist.Cover(Vec2(first.x, first.z) - grid.tile_scalar() / 2, grid.tile_scalar(), size.x, size.y);
    Visuals::World().mist.Settle();
}

SceneObject& FogOfWarManager::AddCloud(Vec3 position) {
    SceneObject& cloud = *_fog_of_war_pooler->Get(position, FromEuler({0, Random::Range(0.f, 360.f), 0}), false);
    // A cloud from the pool may still be shrunk, by ThinOutAround to half or by MoveFogOfWar to
    // nothing, so its scale is set anew.
    cloud.SetLocalScale(_cloud_scale);
    cloud.SetActive(true);
    return cloud;
}

void FogOfWarManager::AddBorder() {
    _border_fog.clear();
    if (_terrain.half.x <= 0)
        return;
    const GridSizeData& grid = _tile_grid_manager->grid();
    const float step = grid.tile_scalar(), half = step / 2;
    const Vec3 from = _terrain.Min() + _padding_between_terrain_edge - half,
               to = _terrain.Max() - _padding_between_terrain_edge;
    const Vec3 low = grid.CoordToPosition(0, 0) - half, high = grid.CoordToPosition(grid.grid_size()) + half;
    for (float x = from.x; x < to.x; x += step)
        for (float z = from.z; z < to.z; z += step)
            if (x < low.x || x > high.x || z < low.z || z > high.z)
                _border_fog.push_back(AddCloud({x, 0, z}));
}

void FogOfWarManager::UpdateFogOfWar(bool animated) {
    const CellGrid<bool>& lit = _illuminated_tiles->illuminated_tiles();
    Mist& mist = Visuals::World().mist;
    std::vector<SceneObject*> lifting;
    _fog_of_war.ForEachCell([&](Coord cell) {
        // The exchange stores the new light and gives back the old, so a cell that is as before is
        // passed over.
        if (std::exchange(_is_lifted[cell], lit.At(cell)) == lit.At(cell))
            return;
        mist.SetLit(cell.x, cell.y, lit.At(cell));
        if (lit.At(cell))
            ThinOutAround(cell, animated);
        if (animated && lit.At(cell))
            lifting.push_back(_fog_of_war[cell]);
        else
            _fog_of_war[cell]->SetActive(!lit.At(cell));
    });
    if (animated)
        MoveFogOfWar(lifting);
    else
        mist.Settle();
}

// Clouds are wider than their cells, and would hide the edge of the open land.
void FogOfWarManager::ThinOutAround(Coord cell, bool animated) {
    // Neighbours beyond the grid have no cloud. The test asks for the light itself, not for
    // _is_lifted, so cells lit in the same update are left out whatever the order of the loop.
    for (int x = cell.x - 1; x <= cell.x + 1; ++x)
        for (int y = cell.y - 1; y <= cell.y + 1; ++y)
            if (SceneObject* cloud = _fog_of_war.At({x, y}); cloud && !_illuminated_tiles->IsIlluminated(x, y))
                Tweens::Scale(*cloud, _cloud_scale * 0.5f, animated ? 1 : 0);
}

void FogOfWarManager::MoveFogOfWar(const std::vector<SceneObject*>& fog_to_remove) {
    for (SceneObject* cloud : fog_to_remove) {
        // Kept because the tween moves the cloud itself, which must lie over its own cell again
        // when it is next shown.
        const Vec3 home = cloud->position();
        const std::optional<Coord> dark = GetClosestNonIlluminatedTileByDistance(home);
        if (!dark) {
            cloud->SetActive(false);
            continue;
        }
        Vec3 goal = _tile_grid_manager->grid().CoordToPosition(*dark);
        goal.y = home.y;
        Tweens::Scale(*cloud, 0, 1).Eased(Ease::kInQuad);
        // It flies past the dark cell's position by half the unscaled model's width: from x 2 to a
        // dark cell at 3, with half.x 1.5, it ends at 4.5.
        Tweens::Position(*cloud, goal + Normalized(goal - home) * _model_bounds.half.x, 1)
            .Eased(Ease::kOutSine)
            .OnComplete(cloud, [=] {
                cloud->SetActive(false);
                cloud->SetPosition(home);
            });
    }
}

std::optional<Coord> FogOfWarManager::GetClosestNonIlluminatedTileByDistance(Vec3 position) const {
    const CellGrid<bool>& lit = _illuminated_tiles->illuminated_tiles();
    const GridSizeData& grid = _tile_grid_manager->grid();
    std::optional<Coord> closest;
    float least = std::numeric_limits<float>::max();
    lit.ForEachCell([&](Coord cell) {
        if (lit[cell])
            return;
        // Only a smaller distance replaces the find, so of equally near cells the first visited
        // wins. When all are lit there is none.
        if (const float distance = glm::distance(grid.CoordToPosition(cell), position); distance < least) {
            least = distance;
            closest = cell;
        }
    });
    return closest;
}

void FogTint::Paint(Color color) {
    Material::Get("cloud")->SetColor(color);
    Visuals::World().mist.tint = color;
}

// --- Sheets

void FogScroller::SetMaterial() {
    mesh_renderer->own_material().SetColor(color);
}

void FogScroller::SetMainTextureOffset(Vec2 offset) {
    mesh_renderer->own_material().SetOffset(offset);
}

void FogScroller::SetCutoffValue(float time) {
    // The sine's -1 to 1 becomes 0 to 1, and then min to max: a range of 0.2 to 0.6 gives 0.4 at
    // time 0.
    if (use_cutoff)
        mesh_renderer->own_material().Set("_Cutoff",
                                          glm::mix(cutoff_value.min, cutoff_value.max, std::sin(time) * 0.5f + 0.5f));
}

void FogOfWarScroller::Started() {
    for (FogScroller& scroller : fog_scrollers)
        scroller.SetMaterial();
    // Scroll reads the speed, so it is drawn before the routine starts. With the default range and
    // divisor each axis moves by 0.001 to 0.005 per second.
    scrollSpeed.x = _scroll_speed_min_max.GetInRange() / divisor;
    scrollSpeed.y = _scroll_speed_min_max.GetInRange() / divisor;
    StartRoutine(Scroll());
}

Routine FogOfWarScroller::Scroll() {
    constexpr float kStep = 0.1f;  // seconds
    // Sheet i runs i phases ahead, so that the cutoffs of several sheets do not swell together.
    const float phase = Random::Range(60.f, 600.f);
    for (double time = kStep;; time += kStep) {
        for (size_t i = 0; i < fog_scrollers.size(); ++i) {
            fog_scrollers[i].SetMainTextureOffset(scrollSpeed * float(time));
            fog_scrollers[i].SetCutoffValue(cutoffOscillationSpeed * (float(time) + phase * float(i)));
        }
        co_await Wait::Seconds(kStep);
    }
}

void FogController::Started() {
    // The step is added before the value is set, so the first is 0.2, and five calls make 1.
    RoutineHelpers::DoEvery(this, 1, [this] { _mesh_renderer->own_material().Set(_var_to_change, _index += 0.2f); });
}

// --- The player's choice

void FogManager::Started() {
    _data_persistent->data->IsLoaded(
        {this, [this] { _skin_controller->Load(_current_world->Value()->gameplay_data->fog_skin_manager, Vec3(1)); }});
}

void FogManager::LoadData() {
    _string_loader->Load();
}

void FogManager::OnValueChanged() {
    const std::string& value = _string_loader->shared_string->Value();
    const bool is_known = std::ranges::count(_string_options->value.GetList(), value, &StringOption::key) > 0;
    if (!is_known)
        Log::Warning(name() + " Option not found " + value + "; setting default", this);
    SetFog(is_known ? value : _default_option->key());
    Save();
}

void FogManager::SetFog(const std::string& key) {
    auto has_key = [&](const FogType& fog) { return fog.option->key() == key; };
    // Without this test a key that no fog has would switch them all off.
    if (std::ranges::any_of(_fogs, has_key))
        for (const FogType& fog : _fogs)
            fog.scene_object->SetActive(has_key(fog));
}

void FogManager::Save() {
    _string_loader->Save();
}
