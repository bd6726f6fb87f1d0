// The catalogue, in which every item is found by its key. The designer's items stand in lists; those that exist once
// for each plant are made from a template when they are first asked for.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "framework/shared_collections.h"

class FloraCombinedOptions;
class FloraData;
class FloraDatas;
class Item;

class Items : public SharedAssetList<Item> {
public:
    std::string common_key;   // the catalogue asks this list for keys that contain it
    std::string removal_key;  // what a plant's item has in its key besides the plant's

    virtual void Setup() {}
    // None when it has no such item.
    virtual Item* Get(const std::string& key);

    void Fields(FieldList& field) override;
};

class ItemsRuntime : public Items {
public:
    Item* _template = nullptr;

    // What it has made stays: an item never changes, and the world that is going still points at it.
    void Setup() override;
    Item* Get(const std::string& key) override;
    virtual Item* GetNew(const std::string& key);

    void Fields(FieldList& field) override;

private:
    std::unordered_map<std::string, Item*> _items;
};

// Makes an item for a plant, which is asked for by the plant's key or by the item's.
class ItemsRuntimeByFlora : public ItemsRuntime {
public:
    FloraDatas* _valid_flora_datas = nullptr;

    void Fields(FieldList& field) override;

protected:
    FloraData* FloraOf(const std::string& key) const;
};

class ItemsRuntimeFlora : public ItemsRuntimeByFlora {
public:
    void Setup() override;
    Item* GetNew(const std::string& key) override;
};

class ItemsRuntimeSeedSpecific : public ItemsRuntimeByFlora {
public:
    void Setup() override;
    Item* GetNew(const std::string& key) override;
};

// Makes the random seed of an option, by the option's key.
class ItemsRuntimeSeedRandom : public ItemsRuntime {
public:
    FloraCombinedOptions* _flora_combined_options = nullptr;

    Item* GetNew(const std::string& key) override;

    void Fields(FieldList& field) override;
};

class ItemsRuntimeLoader : public Asset {
public:
    std::vector<ItemsRuntime*> _items_runtimes;

    void Load();

    void Fields(FieldList& field) override;
};

class ItemsReference : public Asset {
public:
    std::unordered_map<std::string, Item*> dictionary;  // the designer's items
    Item* empty = nullptr;                              // what an empty slot holds
    Item* expansion = nullptr;                          // what the slot that sells more slots holds
    std::vector<Items*> lists;                          // in the order in which they are asked

    // With every world.
    void Load();
    // None, and a warning, for an unknown key.
    Item* Get(const std::string& key);
    Item* DefaultSearch(const std::string& key) const;
    // The designer's items. Good until the next call.
    const std::vector<Item*>& GetList();

    void Fields(FieldList& field) override;

private:
    std::vector<Item*> _all_items;
};
