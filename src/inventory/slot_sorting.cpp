/*
 * Sorts a copy of the slots by cost, by name or by type. Sort is the same for all of them and asks
 * the chosen option's ComesBefore only about two slots that are both filled or both empty. So
 * every slot needs an item, even at a count of 0.
 */
#include "inventory/slot_sorting.h"

#include <algorithm>

#include "engine/core/text.h"
#include "inventory/items.h"
#include "ui/texts/translations.h"

InventorySlots InventorySlotSortOption::Sort(const InventorySlots& slots, bool ascending) const {
    InventorySlots sorted = slots;
    std::stable_sort(sorted.begin(), sorted.end(), [&](const auto& a, const auto& b) {
        if ((a->count > 0) != (b->count > 0))
            return a->count > 0;
        // Descending swaps the two instead of negating the answer, which would say of equal items
        // that each comes before the other. Costs of 3, 5, 5 become 5, 5, 3, with the two fives in
        // their old order.
        return ascending ? ComesBefore(*a->item, *b->item) : ComesBefore(*b->item, *a->item);
    });
    return sorted;
}

std::vector<std::string> InventorySlotSortOption::ShortNames(const std::vector<InventorySlotSortOption*>& options) {
    std::vector<std::string> names;
    for (const InventorySlotSortOption* option : options)
        names.push_back(TextOr(option->td_short_name, option->short_name));
    return names;
}

void InventorySlotSortOption::Fields(FieldList& field) {
    SortOption::Fields(field);
    field.Optional("td_short_name", td_short_name);
}

bool InventorySlotSortOptionCost::ComesBefore(const Item& a, const Item& b) const {
    return CompareByCost()(&a, &b);
}

bool InventorySlotSortOptionNameAlphabetical::ComesBefore(const Item& a, const Item& b) const {
    const TranslationLanguage* language = _translation_manager->curr_language;
    return CompareForPlayers(a.GetName(), b.GetName(), language ? language->language_code : "") < 0;
}

void InventorySlotSortOptionNameAlphabetical::Fields(FieldList& field) {
    InventorySlotSortOption::Fields(field);
    field("_translation_manager", _translation_manager);
}

bool InventorySlotSortOptionTypeAlphabetical::ComesBefore(const Item& a, const Item& b) const {
    // Type first, then use key; CompareTo decides only when both agree.
    auto kind = [](const Item& item) { return std::pair(item.type->key, item.GetUseKey()); };
    return kind(a) != kind(b) ? kind(a) < kind(b) : a.CompareTo(&b) < 0;
}

ASSET_CLASS(InventorySlotSortOption);
ASSET_CLASS(InventorySlotSortOptionCost);
ASSET_CLASS(InventorySlotSortOptionNameAlphabetical);
ASSET_CLASS(InventorySlotSortOptionTypeAlphabetical);
