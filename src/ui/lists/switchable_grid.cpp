/*
 * Applies one of several layouts to a grid and follows a shared number that says which. Setup
 * picks the first number, at once or when the player's data has loaded, and SetFirst writes it to
 * the shared value. From then on each valid change of that value runs through
 * HandleCurrentSetupChanged, which copies the layout, saves the choice and tells the listeners.
 * Items come from a pool chosen by the layout's template, so they must go back under the index
 * they were taken with.
 */
#include "ui/lists/switchable_grid.h"

void DynamicFlexibleGridController::Created() {
    if (_setup_on_awake)
        Setup();
}

void DynamicFlexibleGridController::Enabled() {
    Subscribe();
    if (_is_setup)  // another panel may have changed it meanwhile
        HandleCurrentSetupChanged();
}

void DynamicFlexibleGridController::Disabled() {
    _current_setup->OnValueChanged.Remove(this, &DynamicFlexibleGridController::HandleCurrentSetupChanged);
}

void DynamicFlexibleGridController::Subscribe() {
    // Both Enabled and SetFirst come here, so the handler may be there already.
    _current_setup->OnValueChanged.AddOnce(this, &DynamicFlexibleGridController::HandleCurrentSetupChanged);
}

void DynamicFlexibleGridController::Setup() {
    // Set before loading ends, so a second call during the wait does not load again.
    if (std::exchange(_was_set_up, true))
        return;
    if (_save_selected_setup)
        _user_data_persistent->data->IsLoaded(Callback<>(this, &DynamicFlexibleGridController::LoadSetup));
    else
        SetFirst(_default_setup);
}

void DynamicFlexibleGridController::LoadSetup() {
    if (!_save_selected_setup)
        return;
    int saved = _user_data_persistent->data->ints.Get(save_key(), _default_setup);
    // With three layouts only 0 to 2 count; a saved 3 gives the default.
    SetFirst(HasSetup(saved) ? saved : _default_setup);
}

void DynamicFlexibleGridController::SaveSetup() {
    if (_save_selected_setup)
        _user_data_persistent->data->ints.Set(save_key(), _current_setup_index);
}

// The first one is applied even if its number is the one that stands there already.
void DynamicFlexibleGridController::SetFirst(int index) {
    Subscribe();
    _current_setup->SetValue(index);
    // Only after SetValue: until then the handler skips its comparison with the index, which
    // starts at 0, and saves nothing.
    _is_setup = true;
}

void DynamicFlexibleGridController::HandleCurrentSetupChanged() {
    int index = _current_setup->Value();
    if (!HasSetup(index) || (_is_setup && index == _current_setup_index))
        return;
    int previous = std::exchange(_current_setup_index, index);
    const DynamicFlexibleGridData& setup = _grid_setups[size_t(index)];
    FlexibleGridLayout& grid = *_flexible_grid_layout;
    grid.fit_type = setup.fit_type;
    grid.cell_size = setup.cell_size;
    grid.spacing = setup.spacing;
    grid.rows = setup.rows;
    grid.columns = setup.columns;
    grid.fit_x = setup.fit_x;
    grid.fit_y = setup.fit_y;
    grid.Refresh();
    if (_is_setup)
        SaveSetup();
    // Last, so that listeners who call GetGridItem already get items of the new layout.
    on_setup_changed.Run(previous);
}

SceneObject* DynamicFlexibleGridController::GetGridItemForSetup(int index) {
    return HasSetup(index) ? _object_poolers->GetSceneObject(_grid_setups[size_t(index)].grid_item_template) : nullptr;
}

void DynamicFlexibleGridController::ReturnGridItemForSetup(int index, SceneObject* item) {
    if (HasSetup(index))
        _object_poolers->Return(_grid_setups[size_t(index)].grid_item_template, item);
}

void DynamicFlexibleGridController::ReturnAllForGridSetup(int index) {
    if (HasSetup(index))
        _object_poolers->GetObjectPooler(_grid_setups[size_t(index)].grid_item_template)->ReturnAll();
}

void DynamicFlexibleGridSlider::Started() {
    _shared_int_slider->SetMinValue(0);
    // Three layouts give a range of 0 to 2.
    _shared_int_slider->SetMaxValue(_dynamic_flexible_grid_controller->count_of_setups() - 1);
}
