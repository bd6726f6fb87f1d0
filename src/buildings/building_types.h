// The kinds of buildings: what each is called, how it looks at each level, and which of its numbers rise with it. A
// placed building has a copy of its kind, with levels of its own; the asset itself stays as the designer made it.
#pragma once

#include <string>
#include <vector>

#include "economy/idle_attribute.h"

class BuildableObjects;
class ButtonDetails;
class HouseBuildingController;
class NodeType;
class RestedXP;
class Sound;
class Template;
class UserDataWorldContainer;

// --- Models by level

class BuildingModel : public Asset {
public:
    virtual const Template* GetModel(int rank) const = 0;
};

class BuildingModelSingle : public BuildingModel {
public:
    const Template* model = nullptr;

    const Template* GetModel(int) const override { return model; }
    void Fields(FieldList& field) override;
};

// In a file: [3, "mushroom_house_2 on its ground"]
struct BuildingModelAtRank {
    int rank = 0;
    const Template* model = nullptr;

    void Items(FieldList& item);
};

class BuildingModelRanks : public BuildingModel {
public:
    std::vector<BuildingModelAtRank> model_at_ranks;  // ascending; the first also serves all below it

    const Template* GetModel(int rank) const override;
    void Fields(FieldList& field) override;
};

// --- Kinds

class BuildingType : public Asset {
public:
    std::string key;  // saves know the kind by it
    std::string display_name;
    std::string description;
    std::string description_long;
    TranslationData* td_name = nullptr;
    TranslationData* td_description = nullptr;
    TranslationData* td_description_long = nullptr;
    Sprite* icon = nullptr;
    Sound* sound = nullptr;  // of being placed or moved
    bool is_unique = false;
    bool is_prestige_resistant = false;
    GameEvent* building_controller_upgraded = nullptr;
    GameEvent* management_panel_shown = nullptr;
    GameEventData* show_management_panel = nullptr;  // carries the placed building
    const Template* model = nullptr;

    std::string translated_name() const;
    std::string translated_description() const;
    std::string translated_descrption_long() const;
    bool text_is_right_to_left() const;

    virtual std::string GetDescription() const { return {}; }
    virtual std::vector<IdleAttribute*> GetSubIdleAttributes() const { return {}; }
    virtual const Template* GetModel() const { return model; }

    // The key is that of one placed building.
    virtual void Load(UserDataWorldContainer*, const std::string& /*controller_key*/) {}
    virtual void Save(UserDataWorldContainer*, const std::string& /*controller_key*/) const {}
    virtual void SavePrestige(UserDataWorldContainer*, const std::string& /*controller_key*/) const {}
    virtual void Remove(UserDataWorldContainer*, const std::string& /*controller_key*/) const {}

    void Fields(FieldList& field) override;
};

class BuildingTypes : public Asset {
public:
    std::vector<BuildingType*> value;

    void Fields(FieldList& field) override;
};

// The numbers of a place that sells what is gathered. No building has any.
class BaseDataTemplate : public Asset {
public:
    std::string display_name;
    float max_value = 0, sell_interval = 0, sell_rate = 0;
    NodeType* node_type = nullptr;
    Vec3 position{0};
    IdleAttribute* ia_base_purchased = nullptr;
    IdleAttribute* ia_base_cost = nullptr;

    void Fields(FieldList& field) override;
};

class BuildingTypeUpgradeable : public BuildingType {
public:
    CombinedIdleAttribute* combined_idle_attribute = nullptr;
    BuildingModel* building_model = nullptr;
    std::vector<ButtonDetails*> building_button_details;  // more buttons for its panel
    bool restrict_upgrades_based_on_house_controller = false;
    std::string max_upgrade_ia_string;  // the key of the house's attribute that caps this kind's level
    BuildableObjects* _curr_buildable_objects = nullptr;
    TranslationData* _td_no_limit = nullptr;
    TranslationData* _td_house_upgrade_required = nullptr;

    IdleAttribute* ia_level() const { return combined_idle_attribute->level; }
    int GetLevel() const { return combined_idle_attribute->GetLevel(); }  // from 1
    bool CanLevelUp() const { return combined_idle_attribute->CanLevelUp(); }
    bool Enough() const { return combined_idle_attribute->Enough(); }
    std::vector<IdleAttribute*> GetSubIdleAttributes() const override;
    const Template* GetModel() const override;

    // The first house that was placed, of whatever kind.
    HouseBuildingController* GetHouseController() const;
    IdleAttribute* GetMaxUpgrade() const;
    // The highest level allowed, and what to tell a player who has reached it.
    std::pair<double, std::string> GetMaxUpgradeLevel() const;

    void Load(UserDataWorldContainer* user_data_world_container, const std::string& controller_key) override;
    void Save(UserDataWorldContainer* user_data_world_container, const std::string& controller_key) const override;
    void SavePrestige(UserDataWorldContainer* user_data_world_container,
                      const std::string& controller_key) const override;
    void Remove(UserDataWorldContainer* user_data_world_container, const std::string& controller_key) const override;
    // With attributes of its own from here on.
    virtual void Load(int level_cascade = 0);
    virtual void InstantiateDataAssets();

    void Fields(FieldList& field) override;

protected:
    // None when the kind lacks it.
    IdleAttribute* ByKey(const std::string& ia_key) const { return combined_idle_attribute->GetIAByKey(ia_key); }

private:
    std::string LevelKey(const std::string& controller_key) const { return controller_key + "_" + ia_level()->key; }
};

class BuildingTypeHouse : public BuildingTypeUpgradeable {
public:
    IdleAttribute* GetIAByKey(const std::string& ia_key) const { return ByKey(ia_key); }
};

class BuildingTypeStorage : public BuildingTypeUpgradeable {
public:
    IdleAttribute* ia_storage_capacity() const { return ByKey("lumen_storage_capacity"); }
};

// The moon dial. The asset itself is kept at the level of the placed one, or at 0 without one: time away reads it.
class BuildingTypeIdleIncome : public BuildingTypeUpgradeable {
public:
    IdleAttribute* ia_max_minutes() const { return ByKey("ia_income_max_minutes_away"); }
    IdleAttribute* ia_income_percent() const { return ByKey("ia_income_percent"); }
    IdleAttribute* ia_maturity_percent() const { return ByKey("ia_income_maturity_percent"); }
    IdleAttribute* ia_rested_xp_max_minutes() const { return ByKey("ia_rested_xp_minutes_max"); }
    IdleAttribute* ia_rested_xp_rate() const { return ByKey("ia_rested_xp_minutes_rate"); }
};

class BuildingTypeCompost : public BuildingTypeUpgradeable {
public:
    RestedXP* _rested_xp = nullptr;

    IdleAttribute* ia_capacity() const { return ByKey("building_compost_capacity"); }
    IdleAttribute* ia_rate() const { return ByKey("building_compost_rate"); }
    float rested_xp_boost_rate() const;
    // Spends so much moonlight, or what there is. False when there is none.
    bool TryToBoost(double value) const;

    void Fields(FieldList& field) override;
};

class BuildingTypeDailyQuest : public BuildingTypeUpgradeable {
public:
    IdleAttribute* ia_maximum_daily_quests() const { return ByKey("ia_building_daily_quest_max_quests"); }
    IdleAttribute* ia_reward_level() const { return ByKey("ia_building_daily_quest_reward_level"); }
};

class BuildingTypeFairyHouse : public BuildingTypeUpgradeable {};

class BuildingTypeStumpHouse : public BuildingTypeUpgradeable {
public:
    IdleAttribute* ia_seed_rank() const { return ByKey("ia_stump_house_seed_rank"); }
};

// Stands in the garden like any decoration: nothing reads its numbers.
class BuildingTypeBoost : public BuildingType {
public:
    IdleAttribute* ia_boost_level = nullptr;
    IdleAttribute* ia_boost_bonus = nullptr;  // percent
    IdleAttribute* ia_boost_radius = nullptr;

    float boost_modifier() const { return float(ia_boost_bonus->curr_value() / 100 + 1); }

    using BuildingType::Load;
    // With attributes of its own from here on.
    void Load(int level = 0);

    void Fields(FieldList& field) override;
};
