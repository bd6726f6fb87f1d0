/*
 * Lists the fields of ingredient types, ingredient counts and rarities under their names, and
 * declares the asset classes among these kinds.
 */
#include "framework/kinds.h"

void IngredientType::Fields(FieldList& field) {
    field("key", key);
}

void IIngredientCount::Fields(FieldList& field) {
    field("ingredient", ingredient);
    field("count", count);
}

void Rarity::Fields(FieldList& field) {
    field("display_name", display_name);
    field("rank", rank);
    field("color", color);
}

ASSET_CLASS(IIngredient);
ASSET_CLASS(IngredientType);
ASSET_CLASS(Rarity);
