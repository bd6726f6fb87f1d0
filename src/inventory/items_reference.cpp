/*
 * Finds items by key across several lists, and makes some of them on demand. ItemsReference::Load
 * sets up the lists and then indexes what they hold; Get asks the lists in order and turns to that
 * index last. A runtime list copies its template the first time a key is asked for and answers
 * from its own map afterwards, so those copies never show up in GetList or the index.
 */
#include "inventory/items_reference.h"

#include "inventory/items.h"

// Compares GetKey() and not the field, since subclasses build their keys. The first match wins.
Item* Items::Get(const std::string& key) {
    for (Item* item : Value())
        if (item && item->GetKey() == key)
            return item;
    return nullptr;
}

void Items::Fields(FieldList& field) {
    SharedAssetList<Item>::Fields(field);
    field("common_key", common_key);
    field("removal_key", removal_key);
}

void ItemsRuntime::Setup() {
    if (!_template)
        Log::Error(name() + " _template cannot be null", this);
}

Item* ItemsRuntime::Get(const std::string& key) {
    auto made = _items.find(key);
    return made == _items.end() ? GetNew(key) : made->second;
}

// The map is private, so an override has its item remembered only by calling this version.
Item* ItemsRuntime::GetNew(const std::string& key) {
    return _items[key] = Assets::Copy(_template, key);
}

void ItemsRuntime::Fields(FieldList& field) {
    Items::Fields(field);
    field("_template", _template);
}

void ItemsRuntimeLoader::Load() {
    for (ItemsRuntime* list : _items_runtimes)
        list->Setup();
}

void ItemsRuntimeLoader::Fields(FieldList& field) {
    field("_items_runtimes", _items_runtimes);
}

void ItemsReference::Load() {
    // Starting empty keeps items of an earlier load from lingering. If two items share a key, the
    // later one stays in the index.
    dictionary.clear();
    for (Items* list : lists)
        list->Setup();
    for (Item* item : GetList()) {
        if (item)
            dictionary[item->GetKey()] = item;
        else
            Log::Warning(name() + " Null item found", this);
    }
}

Item* ItemsReference::Get(const std::string& key) {
    if (key == empty->GetKey())
        return empty;
    for (Items* list : lists)
        if (key.find(list->common_key) != std::string::npos)
            if (Item* item = list->Get(key))
                return item;
    Log::Warning(name() + " Getting " + key + " - not found, returning default", this);
    // Reached also by an item whose key lacks its list's common_key. The index still finds it,
    // after the warning.
    return DefaultSearch(key);
}

Item* ItemsReference::DefaultSearch(const std::string& key) const {
    auto found = dictionary.find(key);
    return found == dictionary.end() ? nullptr : found->second;
}

// Refills one shared buffer, so a reference from an earlier call sees the new contents. Null
// entries are passed along, and Load skips them.
const std::vector<Item*>& ItemsReference::GetList() {
    _all_items.clear();
    for (Items* list : lists)
        _all_items.insert(_all_items.end(), list->Value().begin(), list->Value().end());
    return _all_items;
}

void ItemsReference::Fields(FieldList& field) {
    field("empty", empty);
    field("expansion", expansion);
    field("lists", lists);
}

ASSET_CLASS(Items);
ASSET_CLASS(ItemsReference);
ASSET_CLASS(ItemsRuntime);
ASSET_CLASS(ItemsRuntimeLoader);
