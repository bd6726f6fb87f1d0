// A grid for which the player chooses among several layouts, such as large cards, small ones and a list. Each layout
// has items of its own, and the choice is remembered.
//
//     auto* card = grid->GetGridItem();
//     …
//     grid->on_setup_changed.Add(this, &SeedList::HandleSetupChanged);  // gives all items back, and takes others
#pragma once

#include <string>
#include <vector>

#include "framework/object_pools.h"
#include "framework/shared_values.h"
#include "persistence/save_containers.h"
#include "ui/lists/flexible_grid.h"
#include "ui/widgets/bound_widgets.h"

struct DynamicFlexibleGridData {
    std::string label;
    const Template* grid_item_template = nullptr;
    FlexibleGridLayout::FitType fit_type = FlexibleGridLayout::Uniform;
    int rows = 1;
    int columns = 1;
    Vec2 cell_size{100};
    Vec2 spacing{0};
    bool fit_x = false;
    bool fit_y = false;
};

// In no scene: the game uses FlexibleGridLayout.
class DynamicFlexibleGridController : public Component {
public:
    std::vector<DynamicFlexibleGridData> _grid_setups;
    int _default_setup = 0;
    bool _save_selected_setup = true;  // under the name of the shared value
    bool _setup_on_awake = false;
    SharedInt* _current_setup = nullptr;
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    Ref<FlexibleGridLayout> _flexible_grid_layout;
    Ref<ObjectPoolerUIDictionary> _object_poolers;
    NEEDS(_current_setup, _flexible_grid_layout, _object_poolers);

    // With the layout before. The items that are out still belong to that one.
    Action<int> on_setup_changed;

    int count_of_setups() const { return int(_grid_setups.size()); }
    SharedInt* current_setup() const { return _current_setup; }
    std::string save_key() const { return _current_setup ? _current_setup->name() : ""; }

    // Once; more often does nothing.
    void Setup();

    // None when there is no such layout.
    SceneObject* GetGridItem() { return GetGridItemForSetup(_current_setup_index); }
    SceneObject* GetGridItemForSetup(int index);
    void ReturnGridItemForCurrentSetup(SceneObject* object) { ReturnGridItemForSetup(_current_setup_index, object); }
    void ReturnGridItemForSetup(int index, SceneObject* object);
    void ReturnAllForGridSetup(int index);

    void LoadSetup();
    void SaveSetup();

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    bool HasSetup(int index) const { return index >= 0 && index < count_of_setups(); }
    void Subscribe();
    void SetFirst(int index);
    void HandleCurrentSetupChanged();

    bool _was_set_up = false;  // or waits for the player's settings
    bool _is_setup = false;
    int _current_setup_index = 0;
};

// Lets the player choose the layout.
// In no scene.
class DynamicFlexibleGridSlider : public Component {
public:
    // Before the slider looks at the shared value: without its range it would cut the value down.
    static constexpr Places kPlaces{.started = -1};

    Ref<SharedIntSlider> _shared_int_slider;
    Ref<DynamicFlexibleGridController> _dynamic_flexible_grid_controller;
    NEEDS(_shared_int_slider, _dynamic_flexible_grid_controller);

protected:
    void Started() override;
};
