/*
 * Links two panels to the events that open and close them. The highlight manager drives the first
 * one: its events fill and show the list or hide it, while the close button goes back through the
 * manager so that the outlines go too. The second remembers the position of the tile it was last
 * given and turns clicks into events for others to carry out.
 */
#include "gridmap/panels/tile_panels.h"

#include "framework/object_pools.h"
#include "inventory/inventory_requests.h"
#include "ui/panels/panels.h"
#include "ui/widgets/buttons.h"

void TileGridHighlightStatusPanel::Created() {
    _line_renderer_highlight_manager->on_show_panel.Add(this, &TileGridHighlightStatusPanel::ShowPanel);
    _line_renderer_highlight_manager->on_turn_off_highlights.Add(this, &TileGridHighlightStatusPanel::HidePanelSilent);
    _canvas_group_controller->SetActiveAlpha(_alpha);
    // Whatever was hooked to the button before is dropped, so that a click runs this handler
    // alone.
    _close_button->on_click.RemoveAll();
    _close_button->on_click.Add(this, &TileGridHighlightStatusPanel::HidePanel);
}

void TileGridHighlightStatusPanel::ShowPanel(const HighlightedCategories& categories_highlighted) {
    // An empty list changes nothing: a panel already open keeps its rows.
    if (categories_highlighted.empty())
        return;
    // The rows of the last call go back first, or the new ones would be added to them.
    _highlighted_category_info_pooler->ReturnAll();
    for (const auto& [text, sprite] : categories_highlighted) {
        auto* entry = _highlighted_category_info_pooler->Get<ImageTextPairing>();
        if (!entry)
            return;
        entry->Setup(sprite, text);
        entry->object().SetActive(true);
    }
    _canvas_group_controller->SetActive(true);
}

void TileGridHighlightStatusPanel::HidePanel() {
    _line_renderer_highlight_manager->TurnOffAllHighlights(false);
    HidePanelSilent();
}

// This also answers the manager's on_turn_off_highlights, so it must not ask the manager to turn
// them off again.
void TileGridHighlightStatusPanel::HidePanelSilent() {
    _canvas_group_controller->SetActive(false);
}

void TileInteractionPanel::Started() {
    _button->on_click.RemoveAll();
    // The position is read at the click, not here, so the button tills the tile last passed to
    // Show.
    _button->on_click.Add(this, [this] { SetTileToBeTilled(_current_tile_position); });
    _canvas_group_controller->OnBeforeHide.Add(this, &TileInteractionPanel::Hide);
}

void TileInteractionPanel::Show(SceneObject& tile_data) {
    _current_tile_position = tile_data.position();
    _show_inventory_panel_contextual_with_item_type->Raise(
        name(), InventoryContextualItem(_inventory_item_use_type, tile_data, false));
}

void TileInteractionPanel::SetTileToBeTilled(Vec3 position) {
    _spawn_tilled_land->Raise(name(), position);
    // Deselecting is left to Hide, which hangs on the group's OnBeforeHide.
    _canvas_group_controller->SetActive(false);
}

void TileInteractionPanel::Hide() {
    _deselect_tile->Raise(name());
}
