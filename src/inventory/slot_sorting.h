// The orders in which the player can have his slots.
#pragma once

#include "framework/kinds.h"
#include "inventory/inventory_space.h"

class TranslationManager;

// The filled ones come first in either direction, and equal ones keep their order.
class InventorySlotSortOption : public SortOption<std::shared_ptr<InventorySlot>> {
public:
    TranslationData* td_short_name = nullptr;

    InventorySlots Sort(const InventorySlots& slots, bool ascending) const final;
    // What the button that chooses among them says.
    static std::vector<std::string> ShortNames(const std::vector<InventorySlotSortOption*>& options);

    void Fields(FieldList& field) override;

protected:
    virtual bool ComesBefore(const Item& a, const Item& b) const = 0;
};

class InventorySlotSortOptionCost : public InventorySlotSortOption {
    bool ComesBefore(const Item& a, const Item& b) const override;
};

// In the order of the player's language.
class InventorySlotSortOptionNameAlphabetical : public InventorySlotSortOption {
public:
    TranslationManager* _translation_manager = nullptr;

    void Fields(FieldList& field) override;

private:
    bool ComesBefore(const Item& a, const Item& b) const override;
};

class InventorySlotSortOptionTypeAlphabetical : public InventorySlotSortOption {
    bool ComesBefore(const Item& a, const Item& b) const override;
};
