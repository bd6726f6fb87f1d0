// The kinds of fairies: how each looks, what she says, and what she pays when she is caught.
#pragma once

#include <string>

#include "economy/cost.h"
#include "engine/core/curves.h"

class LootData;
class Template;
struct HeadshotCameraData;

class TreasureGoblinData : public Asset {
public:
    TranslationData* text = nullptr;  // her line
    TranslationData* boost_description = nullptr;
    TranslationData* instructions = nullptr;  // of her game of cards
    std::string key;
    std::string display_name;
    const Template* visual_model = nullptr;
    const Template* headshot_model = nullptr;  // none: no portrait
    Vec3 headshot_size{1};
    Vec3 headshot_position{0};
    float cooldown = 0;  // seconds from a catch until she may come again
    float duration = 0;  // seconds that she stays; 0: until she is caught
    Sprite* icon = nullptr;
    Color color;
    LootData* loot = nullptr;
    KeyedCurve minigame_probability_by_attempt;  // by the catches since the cards last came
    CurrencyCostPairing minigame_refresh_cost;
    Vec2 minigame_randomized_multiplier{0};  // the range of the first card
    Vec2 minigame_randomized_increment{0};   // and of the step to the next

    HeadshotCameraData GetHeadshotCameraData() const;

    void Fields(FieldList& field) override;
};

class RequirementTreasureGoblin : public Requirement {
public:
    TreasureGoblinData* treasure_goblin_data = nullptr;

    std::string GetName() const override { return treasure_goblin_data->display_name; }
    Sprite* Icon() const override { return treasure_goblin_data->icon; }
    void Fields(FieldList& field) override;
};
