// The catalogue of all that can grow. A kind of plant is a species, of a rank, in a line; what the player has found out
// about it stands here too. A plant in the garden knows only its kind.
#pragma once

#include <string>
#include <vector>

#include "economy/condition.h"
#include "economy/cost.h"
#include "flora/kinds/flora_ranks.h"
#include "framework/kinds.h"

class AnimationIndex;
class BaseFloraProductionType;
class Currency;
class ExternalData;
class FloraDataGeneric;
class FloraDatas;
class GameEvent;
class GameEventData;
class GameEventString;
class ItemFlora;
class ItemsRuntimeFlora;
class ItemsRuntimeSeedSpecific;
class MergeRecipe;
class MinigameInfo;
class ParticleEffectDataTemplate;
class QuestActionData;
class QuestInfo;
class Requirement;
class RequirementDatas;
class ResourceType;
class RestedXP;
class SkinManager;
class Sound;
class Template;
class UserDataWorldContainer;

// A species: what it is called, how it looks, what it gives and how.
class FloraType : public Asset {
public:
    std::string display_name;
    std::string mystery_name;  // until it is discovered
    std::string _key;
    std::string description;
    TranslationData* td_display_name = nullptr;
    TranslationData* td_mystery_name = nullptr;
    TranslationData* td_description = nullptr;
    int rank = 0;                     // 0 for the first of its line
    Sprite* icon_override = nullptr;  // where it has no skins
    ResourceType* resource_type = nullptr;
    BaseFloraProductionType* production_type = nullptr;
    std::vector<ParticleEffectDataTemplate*> particle_effect_data_templates;  // one for each stage of its production
    SkinManager* model_manager = nullptr;

    const std::string& key() const { return _key; }
    std::string translated_name() const;
    std::string translated_mystery_name() const;
    std::string translated_description() const;
    // "Tulip III"
    std::string GetName() const;
    std::string GetNameMystery() const;
    std::string GetNameSimple() const { return translated_name(); }
    // "III"; nothing for the first of a line.
    std::string GetRankModifier() const;
    std::string GetRank() const { return GetRankModifier(); }
    std::string GetColorModifier() const;

    Sprite* icon() const;
    // In the skin that it wears.
    Sprite* current_icon() const;
    const Template* GetModel() const;
    SkinManager* GetSkinManager() const { return model_manager; }
    void SetSkinManager(SkinManager* skin_manager) { model_manager = skin_manager; }

    void Fields(FieldList& field) override;
};

// The numbers of a line's first rank, and how they grow from rank to rank.
class FloraDataValueRanges : public Asset {
public:
    float production_modifier = 1;  // seconds more
    float value_modifier = 1;       // times as much
    std::vector<MinMaxFloat> production_intervals;
    std::vector<MinMaxFloat> value_ranges;

    void Fields(FieldList& field) override;
};

// A family of kinds that merge into one another.
class FloraLine : public Asset {
public:
    std::string display_name;
    std::string mystery_name;
    std::string key;
    Sprite* icon = nullptr;
    Color color;
    int display_order = 0;  // the highest comes first
    FloraDataGeneric* flora_data_generic = nullptr;
    FloraDataValueRanges* flora_data_value_ranges = nullptr;
    std::vector<RequirementDatas*> quest_ingredients;
    std::vector<QuestPatterns*> quest_patterns;
    std::vector<RequirementDatas*> merge_requirement_datas;
    RequirementDatas* flora_requirement_datas = nullptr;
    bool all = false;  // stands for all lines, where the player chooses one
    FloraDatas* flora_datas = nullptr;
    TranslationData* td_display_name = nullptr;
    int seed_weight = 0;
    bool is_weed = false;
    WorldData* active_in_world = nullptr;

    std::string translated_name() const;
    // Below 0: this one comes first.
    int CompareTo(const FloraLine* other) const;
    int NumFlora() const;
    int NumFloraDiscovered() const;
    // Each once.
    std::vector<Requirement*> GetQuestIngredients() const;
    std::vector<Requirement*> GetMergeIngredients() const;

    void Fields(FieldList& field) override;
};

class FloraLines : public SharedList<FloraLine*> {};

// A kind of plant.
class FloraData : public StateDataAsset, public IIngredient {
public:
    std::string key;  // saves, items and events know it by this
    FloraType* flora_type = nullptr;
    FloraRank* rank = nullptr;
    FloraLine* line = nullptr;
    std::vector<MinMaxFloat> production_intervals;  // seconds; one for each stage of its production
    std::vector<MinMaxFloat> value_ranges;
    int times_to_produce_before_tending = 10;
    int times_to_produce_before_mature = 0;
    float xp_per_production = 1000;
    Requirement* requirement_data = nullptr;
    bool _discovered = false;
    bool start_discovered = false;
    bool directly_plantable = false;
    bool require_discovery_for_merge = false;  // it has to be researched
    bool blackout_when_not_discovered = true;
    std::vector<MergeRecipe*> merge_possibilites;  // those that it goes into; gathered when a world starts
    MergeRecipe* recipe_to_create = nullptr;
    std::vector<FloraData*> research_requirements;
    std::vector<ConditionCount> research_conditions;
    std::vector<CostCount> research_costs;
    QuestInfo* research_quest = nullptr;
    int num_to_grant_on_discovery = 1;  // draws of loot from a wild one
    Action<> on_discover;
    int research_building_level_required = 0;

    // The mystery name until it is discovered.
    std::string GetName() const;
    std::string GetRomanRank() const;
    bool is_weed() const { return line->is_weed; }
    float GetSeedWeight() const { return float(line->seed_weight); }
    const Template* GetModel() const { return flora_type->GetModel(); }
    SkinManager* GetSkinManager() const { return flora_type->model_manager; }
    BaseFloraProductionType* production_type() const { return flora_type->production_type; }
    IngredientType* ingredient_type() const override;
    // Its seed, and the plant itself when it has been dug up.
    Item* item() const;
    ItemFlora* item_flora() const;

    int rank_value() const { return rank->value(); }
    float GetFloraValue() const { return rank->resource_generation_rate(); }
    float maturity_xp() const { return rank->maturity_xp(); }
    float GetAdjustedXPPerProduction() const;
    TalentData* talent_data() const { return rank->talent_data; }
    Vec3 scale() const { return rank->scale; }
    Vec3 start_scale() const { return rank->start_scale; }
    IdleAttribute* ia_cost() const { return rank->seed_cost(); }
    IdleAttribute* weed_removal_cost() const { return rank->weed_removal_cost(); }
    float time_to_tend() const { return rank->time_to_tend(); }
    float time_to_sprout_seed() const { return rank->time_to_sprout_seed(); }
    float time_shovel() const { return rank->time_shovel(); }
    float time_discover() const { return rank->time_discover(); }
    float evolution_rate() const { return rank->evolution_rate(); }
    std::vector<Loot> GetLoot(int count, int max_group_size, bool is_guaranteed) const;

    bool CanFullfillRecipe(const MergeRecipe* recipe) const;
    bool recipe_is_not_null() const { return recipe_to_create; }
    bool AnyPrerequisitesAreDiscovered() const;

    bool Discovered() const { return _discovered; }
    bool Start_discovered() const { return start_discovered; }
    bool Directly_plantable() const { return directly_plantable; }
    bool Require_discovery_for_merge() const { return require_discovery_for_merge; }
    bool should_blackout() const { return !_discovered && blackout_when_not_discovered; }
    // Only the first time does anything.
    void Discover(bool silent);
    void DiscoverWithAnimation();
    // These two tell nobody.
    void LoadDiscovered(bool discovered) { _discovered = discovered; }
    void UnDiscover() { _discovered = false; }

    bool ResearchRequirementsMet() const;
    bool ResearchShowRequirementsMet() const;
    // False for a kind that has no price.
    bool CanPayResearchCost() const;
    void PayResearchCost() const;
    std::vector<CostCount> GetResearchCosts() const;

    void ResetUnconditional() override { on_discover.Clear(); }
    void ResetConditional() override { _discovered = start_discovered; }
    void Fields(FieldList& field) override;
};

class FloraDatas : public SharedAssetList<FloraData> {
public:
    UserDataWorldContainer* _current_user_data_world = nullptr;
    ExternalData* _external_data = nullptr;
    QuestActionData* _qsd_seconds = nullptr;

    // None when no kind has this key.
    FloraData* Find(std::string_view key) const;
    // Which of them are discovered.
    void Save();
    void Load();
    // With save, what has changed is written back to the designer's files.
    void ClearAndSetupMergePossibilities(bool save);

    void Fields(FieldList& field) override;
};

// What all plants share: the channels on which they tell of their life, their effects and sounds, the boosts.
class FloraDataGeneric : public Asset {
public:
    UserDataWorldContainer* _user_data_world_container = nullptr;
    Currency* lumens = nullptr;

    GameEventData* spawn_flora_merged = nullptr;
    GameEventData* show_notification = nullptr;
    GameEventData* spawn_loot = nullptr;
    GameEventData* show_flora_rotation = nullptr;
    GameEventString* flora_tended_string = nullptr;
    GameEventString* flora_rediscovered_string = nullptr;
    GameEventString* flora_discovered_string = nullptr;
    GameEventString* flora_matured_string = nullptr;
    GameEventString* weed_interaction = nullptr;
    GameEventString* weed_removed_string = nullptr;
    GameEvent* flora_matured = nullptr;
    GameEvent* flora_depleted = nullptr;
    GameEvent* flora_tended = nullptr;
    GameEvent* weed_removed = nullptr;
    GameEvent* flora_discovered_manual = nullptr;
    GameEvent* wild_flora_interaction = nullptr;

    ParticleEffectDataTemplate* effect_flora_wild = nullptr;
    ParticleEffectDataTemplate* effect_flora_tending = nullptr;
    ParticleEffectDataTemplate* effect_flora_discovery = nullptr;
    ParticleEffectDataTemplate* effect_npc_dig = nullptr;
    Sound* merge_sound = nullptr;
    Sound* flora_discover_sound = nullptr;
    Sound* weed_removal_sound = nullptr;
    Sound* sound_digging = nullptr;
    AnimationIndex* animation_index_tend = nullptr;
    AnimationIndex* animation_index_shovel = nullptr;
    AnimationIndex* animation_index_discover = nullptr;

    MinigameInfo* weeding_minigame = nullptr;  // without one, all weeds are left to the workers
    ItemsRuntimeFlora* items_runtime_flora = nullptr;
    ItemsRuntimeSeedSpecific* items_runtime_seed_specific = nullptr;
    LayerSet tilled_plot_layer_mask;
    SharedFloat* lumen_production_boost = nullptr;
    SharedFloat* early_game_maturity_boost_rate = nullptr;
    TalentData* lumen_talent_data = nullptr;
    int max_loot_group_size = 3;
    TranslationData* td_discovered = nullptr;
    TranslationData* td_discovered_details = nullptr;
    IngredientType* ingredient_type = nullptr;
    RestedXP* _rested_xp = nullptr;

    void ShowDiscoveredNotification(const FloraData* flora_data);
    // Spends so much of the rested bonus. False when none is left.
    bool TryToBoost(float value);
    float rested_xp_maturity_boost_rate() const;
    float rested_xp_production_boost_rate() const;

    void Fields(FieldList& field) override;
};
