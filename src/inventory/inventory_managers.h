// Who puts the bag, the store and the tools into play when a world starts, and who gives items away.
#pragma once

#include <vector>

#include "engine/core/payload.h"
#include "engine/data/asset.h"
#include "engine/scene/component.h"

class ExecutionState;
class GameEvent;
class GameEventData;
class InventorySpace;
class InventorySpaceByWorld;
class Item;
class SharedInventorySpace;
class TranslationData;

class InventoryManager : public Component {
public:
    InventorySpace* _inventory_space = nullptr;
    SharedInventorySpace* _shared_inventory_space = nullptr;
    ExecutionState* _execution_state = nullptr;  // it loads when this starts, and never completes it
    NEEDS(_shared_inventory_space, _execution_state);

    virtual InventorySpace* GetInventorySpace() const;
    virtual void Load() { PutIntoPlay(_inventory_space); }
    virtual void Show();
    // Both take an ItemCount.
    void AddToInventory(const Payload& item_count);
    void RemoveFromInventory(const Payload& item_count);
    void Save();

protected:
    void Created() override;
    void PutIntoPlay(InventorySpace* space);
};

// Each world has a space of its own.
class InventoryManagerByWorld : public InventoryManager {
public:
    InventorySpaceByWorld* _is_by_world = nullptr;

    void Load() override;
};

class InventoryManagerPlayer : public InventoryManagerByWorld {
public:
    GameEventData* _show_inventory_panel_player_data = nullptr;

    void Show() override;
};

class InventoryManagerStore : public InventoryManagerByWorld {
public:
    GameEventData* _show_inventory_panel_store = nullptr;

    void Show() override;
};

// --- Gifts

// So many of an item, whenever a channel is raised.
class ItemGrantGameEvent : public Asset {
public:
    GameEvent* game_event = nullptr;
    Item* item = nullptr;
    int count = 1;

    void Fields(FieldList& field) override;
};

class ItemGrantGameEvents : public Asset {
public:
    std::vector<ItemGrantGameEvent*> list;

    void Fields(FieldList& field) override;
};

// These two are the designer's notes: nothing reads them.
class ItemGrantCondition : public Asset {
public:
    std::vector<Item*> items;

    void Fields(FieldList& field) override;
};

class ItemGrantConditions : public Asset {
public:
    std::vector<ItemGrantCondition*> list;

    void Fields(FieldList& field) override;
};

class ItemGranter : public Component {
public:
    SharedInventorySpace* _shared_is = nullptr;
    ItemGrantGameEvents* _item_grant_game_events = nullptr;
    Ref<SceneObject> _game_event_listener;  // gets a listener for each
    GameEventData* _show_notification = nullptr;
    TranslationData* _td_lumen_harvested = nullptr;  // what the news says
    TranslationData* _td_menu_title_inventory = nullptr;
    TranslationData* _td_out_of_space = nullptr;
    NEEDS(_shared_is, _item_grant_game_events, _game_event_listener, _show_notification);

    // An ItemCount: all of it if it fits, else nothing.
    void HandleItemGrant(const Payload& item_count);
    void Grant(Item* item, int count);

protected:
    void Started() override;
};
