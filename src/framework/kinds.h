// What designers sort the game's things by: kinds, ranks, and orders for lists.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"

class IngredientType : public Asset {
public:
    std::string key;

    void Fields(FieldList& field) override;
};

// An asset that can go into a recipe.
struct IIngredient {
    virtual ~IIngredient() = default;
    virtual IngredientType* ingredient_type() const = 0;
};

struct IIngredientCount {
    IIngredient* ingredient = nullptr;
    float count = 0;

    void Fields(FieldList& field);
};

class Rarity : public Asset {
public:
    std::string display_name;
    int rank = 0;
    Color color;

    void Fields(FieldList& field) override;
};

// An order that players can choose for a list of T.
template <class T>
class SortOption : public Asset {
public:
    std::string key;
    std::string display_name;
    std::string short_name;  // on the button that chooses it
    std::string description;

    virtual std::vector<T> Sort(const std::vector<T>& list, bool ascending) const = 0;

    void Fields(FieldList& field) override {
        field("key", key);
        field("display_name", display_name);
        field("short_name", short_name);
        field("description", description);
    }
};
