/*
 * Ties a shopkeeper to his stump house and to the shop's inventory. Setup finds the house among
 * the buildings and registers him there; UpdateAnchoredPosition then keeps him beside it. Changes
 * in the inventory show over him as they happen, and a click opens his portrait, his text and that
 * same inventory.
 */
#include "buildings/stump_house.h"
#include "framework/event_channels.h"
#include "input/camera_tools.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "workers/npc_controllers.h"

void NPCShopkeeperController::Setup(const NPCSpawnData& npc_spawn_data, SceneObject& character_object) {
    // The cast throws for any other kind of template. SetListeners and HandleClick read the
    // result.
    _shopkeeper_template = &dynamic_cast<NPCShopkeeperDataTemplate&>(*npc_spawn_data.template_);
    NPCController::Setup(npc_spawn_data, character_object);
    // A building of another kind sets _house_controller to null, and the search ends at the first
    // match.
    for (BuildableObject* building : _curr_buildable_objects->value)
        if ((_house_controller = dynamic_cast<StumpHouseBuildingController*>(building)))
            return _house_controller->RegisterShopkeeper(this);
}

void NPCShopkeeperController::SetListeners() {
    NPCController::SetListeners();
    InventorySpace* shop = _shopkeeper_template->inventory_space();
    Listen(shop->on_item_added, shop, this, &NPCShopkeeperController::ShowInventoryChange);
    Listen(shop->on_item_removed, shop, this, &NPCShopkeeperController::ShowInventoryChange);
}

void NPCShopkeeperController::HandleClick() {
    _show_headshot_camera->Raise(name(), HeadshotCameraData{template_()->model});
    _show_npc_text_display_store->Raise(name(), this);
    _show_inventory_panel_store->Raise(name(), _shopkeeper_template->inventory_space());
}

// Without a house he is anchored where he stands. Otherwise the anchor is the stump itself, while
// he stands at _spawn_offset from it.
void NPCShopkeeperController::UpdateAnchoredPosition() {
    if (!_house_controller)
        return fsm_controller->SetAnchored(true, object().position());
    const Vec3 stump = _house_controller->object().position();
    fsm_controller->SetAnchored(true, stump);
    object().SetPosition(stump + _house_controller->_spawn_offset);
}

void NPCShopkeeperController::ShowInventoryChange(Item* item, int count) {
    ShowResourceChange(float(count), item->GetIcon());
}
