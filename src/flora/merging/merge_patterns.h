// For the designer: patterns from which a recipe's ingredients are drawn. No running game uses them.
#pragma once

#include <string>
#include <vector>

#include "economy/requirement.h"
#include "engine/core/curves.h"
#include "framework/kinds.h"
#include "ui/widgets/ranges.h"

class FloraData;
class Template;

// Says what one ingredient may be, and how many of it, for the kind that is to come out.
class MergePatternUnit : public Asset {
public:
    MinMaxFloat range;  // of the count
    RequirementType* type = nullptr;
    int _relative_rank = 0;  // the ingredient's rank lies both of these below the outcome's
    int _rank_offset = 0;

    virtual bool CanUseForFloraWithDatas(const FloraData* outcome, const std::vector<Requirement*>& datas) const;
    virtual bool DataFitsParameters(const FloraData* outcome, const Requirement* requirement) const;
    virtual float GetCount(const FloraData* outcome) const;
    virtual bool IsValidRank(const FloraData* outcome) const;
    // -1 where the world doesn't have the outcome's rank.
    virtual int GetValidRank(const FloraData* outcome) const;
    std::vector<Requirement*> GetValidIngredients(const FloraData* outcome,
                                                  const std::vector<Requirement*>& datas) const;

    void Fields(FieldList& field) override;
};

class MergePatternUnitFlora : public MergePatternUnit {
public:
    KeyedCurve _flora_rank_curve;  // times the count, by the outcome's rank
    bool _should_scale_with_rank = false;
    bool _should_adjust_based_on_weight = false;  // a line whose seeds are rare takes fewer
    FloraData* _any_flora = nullptr;              // stands for any kind at all
    bool _any_flora_only = false;
    bool _require_seed_active = false;  // the outcome's world has a random seed of the ingredient's rank
    bool _requires_same_flora_line = false;
    bool _requires_not_same_flora_line = false;

    bool DataFitsParameters(const FloraData* outcome, const Requirement* requirement) const override;
    float GetCount(const FloraData* outcome) const override;

    void Fields(FieldList& field) override;
};

class MergePattern : public Asset {
public:
    std::vector<MergePatternUnit*> pattern_units;

    // At most one for each unit.
    std::vector<RequirementCount> GetRandomValidIngredients(const FloraData* flora_data,
                                                            const std::vector<Requirement*>& datas) const;

    void Fields(FieldList& field) override;
};

class MergePatterns : public SharedAssetList<MergePattern> {};
class MergePatternIngredients : public SharedInterfaceList<IIngredient> {};

class MergePatternData : public Asset {
public:
    const Template* model = nullptr;
    TranslationData* translation_data = nullptr;
    IngredientType* type = nullptr;

    std::string td_text() const;
    void Load(const MergePatternData& other, const std::vector<IIngredient*>& ingredients);
    // An empty one, and a warning.
    MergePatternData* GetInstance() const;

    void Fields(FieldList& field) override;
};
