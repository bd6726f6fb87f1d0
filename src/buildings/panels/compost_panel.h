// The compost's panel: what lies in it, how long that will take, and the way to throw in more.
#pragma once

#include "buildings/compost.h"
#include "buildings/panels/management_panels.h"

class InventoryPanel;
class SharedInventorySpace;

class CompostBuildingManagementPanel : public BuildingManagementPanelOf<CompostBuildingController> {
public:
    Ref<Button> _add_button;
    Ref<Label> _capacity_text, _rate_text, _time_text, _next_process_text;
    Ref<InventoryPanel> _inventory_panel;
    SharedInventorySpace* _shared_is_player = nullptr;
    TranslationData* _td_weight = nullptr;
    TranslationData* _td_compost_rate = nullptr;
    TranslationData* _td_time_remaining = nullptr;
    GameEvent* _compost_building_management_panel_shown = nullptr;
    GameEventData* _show_inventory_panel_custom_interaction = nullptr;
    GameEventData* _show_inventory_amount_selected_panel = nullptr;
    NEEDS(_combined_idle_button, _add_button, _capacity_text, _rate_text, _time_text, _next_process_text,
          _inventory_panel, _shared_is_player, _td_weight, _td_compost_rate, _td_time_remaining,
          _compost_building_management_panel_shown, _show_inventory_panel_custom_interaction,
          _show_inventory_amount_selected_panel);

    // A second tap on the compost leaves it open.
    void Show(const Payload& my_object) override;
    void Hide() override;
    void LevelUp() override;

    // Lists what the bag has for it; a tap there asks how many.
    void Add();
    void AddToCompost(InventorySlot& inventory_slot);
    bool CanAddToCompost(InventorySlot& inventory_slot) const;

private:
    void Started() override;
    void UpdateContent() override;
    void SetupButtons() override;
    GameEvent* shown_event() const override { return _compost_building_management_panel_shown; }
    void ShowHeap();
    void UpdateCapacityText();
};
