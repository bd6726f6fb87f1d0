/*
 * Runs two panels about a terrain object: one outlines it and shows its name, description and
 * icon, the other takes gold to have it removed. Each holds the object that it shows and listens
 * to its removal, which closes the panel. Letting go of the object always takes that listener off
 * again, and both do so from events of their canvas group controller.
 */
#include "gridmap/panels/node_panels.h"

#include "economy/currency.h"
#include "engine/canvas/button.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/physics/collider.h"
#include "input/outlines.h"
#include "ui/panels/panels.h"
#include "ui/texts/durations.h"

void NodeManagementPanel::Started() {
    // Tied to the controller's event, so the object is also let go when something else closes the
    // panel.
    _canvas_group_controller->OnBeforeHide.Add(this, &NodeManagementPanel::Hide);
}

void NodeManagementPanel::Show(NodeController& node) {
    if (_node_controller == &node)
        return ClosePanel();
    // The panel may still be open for another object, whose outline and listener have to go first.
    Hide();
    _canvas_group_controller->SetActive(true);  // first: panels that close for it may clear all outlines
    _node_controller = node;
    node.on_remove.Add(this, &NodeManagementPanel::ClosePanel);
    _line_renderer_highlight_manager->SetHighlight(node.object(), *node.interaction_collider,
                                                   HighlightState::InvalidSelection, true);
    UpdateContentsPersistent();
}

void NodeManagementPanel::Hide() {
    // The field is emptied before anything else, so a repeated call finds nothing to do.
    if (NodeController* node = std::exchange(_node_controller, nullptr)) {
        node->on_remove.Remove(this, &NodeManagementPanel::ClosePanel);
        _line_renderer_highlight_manager->TurnOffHighlight(node->object());
    }
}

void NodeManagementPanel::ClosePanel() {
    _canvas_group_controller->SetActive(false);
}

void NodeManagementPanel::UpdateContentsPersistent() {
    const NodeType& type = *_node_controller->Node_data->type;
    _name->SetText(type.translated_name(), type.text_is_right_to_left());
    _description->SetText(type.translated_description(), type.text_is_right_to_left());
    _image->SetSprite(type.icon);
}

void NodeRemovalPanel::Started() {
    _clear_button->on_click.Add(this, &NodeRemovalPanel::Clear);
    _canvas_group_controller->OnBeforeSetActive.Add(this, &NodeRemovalPanel::SetActive);
}

void NodeRemovalPanel::Show(NodeController& node_object) {
    Watch(&node_object);
    _time_text->SetText(DurationText(TimeSpan::FromSeconds(node_object.Node_data->time_to_remove)));
    _offer->SetActive(!node_object.queued_for_removal());
    _paid_note->SetActive(node_object.queued_for_removal());
    _canvas_group_controller->SetActive(true);
}

void NodeRemovalPanel::Clear() {
    // An object that already waits for its removal isn't charged a second time.
    if (!_current_node || _current_node->queued_for_removal())
        return Close();
    // Paying comes before queueing: without enough gold nothing is queued, and the panel stays
    // open.
    if (!_gold_currency->Purchase(kPrice))
        return;
    _current_node->QueueForRemoval();
    Close();
}

void NodeRemovalPanel::SetActive(bool active) {
    if (active) {
        _gold_currency->on_currency_changed.AddOnce(this, &NodeRemovalPanel::UpdateInteractable);
        // The balance may have changed while the panel was closed and not listening.
        UpdateInteractable();
    } else {
        _gold_currency->on_currency_changed.Remove(this, &NodeRemovalPanel::UpdateInteractable);
        Watch(nullptr);
    }
}

void NodeRemovalPanel::UpdateInteractable() {
    _clear_button->SetInteractable(_gold_currency->Enough(kPrice));
}

void NodeRemovalPanel::Close() {
    _canvas_group_controller->SetActive(false);
}

void NodeRemovalPanel::Watch(NodeController* node) {
    // The old listener goes first, so showing the same object again leaves it with one, not two.
    if (_current_node)
        _current_node->on_remove.Remove(this, &NodeRemovalPanel::Close);
    _current_node = node;
    if (node)
        node->on_remove.Add(this, &NodeRemovalPanel::Close);
}
