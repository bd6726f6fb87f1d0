/*
 * Turns a talent's level, held in an IdleAttribute as a percentage, into a multiplier and into
 * texts for display. The base class supplies name, description and bonus; the currency and seed
 * talents add the name or icon of what they are about. All read through their pointers at each
 * call and store nothing.
 */
#include "worlds/talents.h"

#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/render/sprite.h"
#include "framework/number_display.h"
#include "inventory/items.h"
#include "ui/texts/translations.h"

std::string TalentData::GetName() const {
    return TextOr(td_display_name, display_name);
}

std::string TalentData::GetDescription() const {
    return TextOr(td_description, description);
}

bool TalentData::IsRightToLeft() const {
    return td_display_name && td_display_name->is_right_to_left;
}

// The value is in percent: 25 gives 25 / 100 + 1 = 1.25, and 0 gives 1, which changes nothing.
float TalentData::GetBonus() const {
    return float(ia->curr_value() / 100 + 1);
}

std::string TalentData::GetBonusString() const {
    return DisplayNumberConverter::ConvertNumberPercent(float(ia->curr_value()) / 100);
}

void TalentData::Reset() {
    ia->Load(0, 0);
}

void TalentData::Fields(FieldList& field) {
    field("display_name", display_name);
    field("description", description);
    field.Optional("td_display_name", td_display_name);
    field.Optional("td_description", td_description);
    field.Optional("_icon", _icon);
    field("ia", ia);
}

std::string TalentDataCurrency::GetName() const {
    return TalentData::GetName() + ": " + _currency->type->GetName();
}

Sprite* TalentDataCurrency::GetSprite() const {
    return _currency->type->icon;
}

void TalentDataCurrency::Fields(FieldList& field) {
    TalentData::Fields(field);
    field("_currency", _currency);
}

// Looked up anew at each call, so name, description and icon follow the current world.
Item* TalentDataSeed::item() const {
    return _item_by_world->GetCurrWorldValue();
}

std::string TalentDataSeed::GetName() const {
    return TalentData::GetName() + ": " + item()->GetName();
}

std::string TalentDataSeed::GetDescription() const {
    return TalentData::GetDescription() + " [" + item()->GetDescription() + "]";
}

bool TalentDataSeed::IsRightToLeft() const {
    // The item decides the direction of the text here, not the talent's own translation.
    return item()->IsRightToLeft();
}

Sprite* TalentDataSeed::GetSprite() const {
    return item()->GetIcon();
}

void TalentDataSeed::Fields(FieldList& field) {
    TalentData::Fields(field);
    field("_item_by_world", _item_by_world);
}

ASSET_CLASS(TalentData);
ASSET_CLASS(TalentDataSeed);
ASSET_CLASS(TalentDataCurrency);
ASSET_CLASS(TalentDatas);
