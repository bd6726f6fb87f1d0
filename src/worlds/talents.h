// Talents: lasting bonuses in percent, which the player raises level by level. Whatever one speeds up or enlarges
// multiplies by its GetBonus().
#pragma once

#include <string>

#include "framework/shared_collections.h"

class Currency;
class IdleAttribute;
class Item;
class ItemByWorld;
class Sprite;
class TranslationData;

class TalentData : public Asset {
public:
    std::string display_name;
    std::string description;
    TranslationData* td_display_name = nullptr;
    TranslationData* td_description = nullptr;
    Sprite* _icon = nullptr;
    IdleAttribute* ia = nullptr;  // its level, which is saved with the world

    virtual std::string GetName() const;
    virtual std::string GetDescription() const;
    virtual bool IsRightToLeft() const;
    virtual Sprite* GetSprite() const { return _icon; }

    float GetBonus() const;              // 1.25
    std::string GetBonusString() const;  // "25%"
    void Reset();

    void Fields(FieldList& field) override;
};

// One that brings more of a currency.
class TalentDataCurrency : public TalentData {
public:
    Currency* _currency = nullptr;

    std::string GetName() const override;
    Sprite* GetSprite() const override;

    void Fields(FieldList& field) override;
};

// One about the seed of a rank, which is another in each world.
class TalentDataSeed : public TalentData {
public:
    ItemByWorld* _item_by_world = nullptr;

    Item* item() const;

    std::string GetName() const override;
    std::string GetDescription() const override;
    bool IsRightToLeft() const override;
    Sprite* GetSprite() const override;

    void Fields(FieldList& field) override;
};

class TalentDatas : public SharedAssetList<TalentData> {};
