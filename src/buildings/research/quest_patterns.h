// The designer's generator of research quests. A pattern is the shape of such a quest: steps of units, each of which
// says what kind of action it becomes, what that may count, and how much. The game only plays what it has made,
// but its quests and lines may name their patterns, so it has to know these classes.
#pragma once

#include <vector>

#include "engine/core/curves.h"
#include "flora/flora_rules.h"
#include "inventory/item_rules.h"
#include "quests/quest_info.h"
#include "ui/widgets/ranges.h"

class FloraData;

using QuestIngredients = std::vector<Requirement*>;

class QuestPatternUnit : public Asset {
public:
    QuestActionData* action_data = nullptr;
    MinMaxFloat range;  // of the goal, before the kind adjusts it
    RequirementType* type = nullptr;
    int _relative_rank = 0, _rank_offset = 0;  // its ingredients are so many ranks below the researched kind

    virtual bool CanUseForFloraWithDatas(const FloraData& flora, const QuestIngredients& ingredients) const;
    bool DataFitsParameters(const FloraData& flora, const Requirement* ingredient) const;
    virtual float GetCount(const FloraData& flora) const;
    bool IsValidRank(const FloraData& flora) const;
    int GetValidRank(const FloraData& flora) const;  // -1 when the world hasn't got the kind's rank
    QuestIngredients GetValidIngredients(const FloraData& flora, const QuestIngredients& ingredients) const;

    void Fields(FieldList& field) override;

protected:
    // What a kind asks of an ingredient of its type.
    virtual bool Accepts(const FloraData&, const Requirement&) const { return true; }
    // Before it is rounded.
    virtual float Adjusted(float goal, const FloraData&) const { return goal; }
};

struct QuestPatternUnitPair {
    QuestActionData* action_data = nullptr;
    QuestPatternUnit* pattern_unit = nullptr;
};

struct QuestPatternStep {
    std::vector<QuestPatternUnit*> pattern_units;

    void Fields(FieldList& field);
};

class QuestPattern : public Asset {
public:
    std::vector<QuestPatternStep> pattern_steps;

    bool CanUse(const FloraData& flora, const QuestIngredients& ingredients) const;
    std::vector<QuestStepData> GetRandomValidSteps(const FloraData& flora, const QuestIngredients& ingredients,
                                                   const Template* step_template) const;
    // Draws the goals of the kind's quest anew, and keeps what they count.
    void UpdateValidSteps(const FloraData& flora) const;
    void UpdateValidStepsWithPatternUnits(const FloraData& flora, const std::vector<QuestPatternUnit*>& units) const;

    void Fields(FieldList& field) override;
};

class QuestPatterns : public SharedAssetList<QuestPattern> {};

// --- Kinds of units

// One that takes only requirements of this class.
template <class Kind>
class QuestPatternUnitOf : public QuestPatternUnit {
protected:
    bool Accepts(const FloraData&, const Requirement& ingredient) const override {
        return dynamic_cast<const Kind*>(&ingredient);
    }
};

class QuestPatternUnitCatch : public QuestPatternUnit {
public:
    KeyedCurve _flora_rank_curve;
    bool _should_scale_with_rank = false;

    // At any rank.
    bool CanUseForFloraWithDatas(const FloraData& flora, const QuestIngredients& ingredients) const override;
    void Fields(FieldList& field) override;

private:
    bool Accepts(const FloraData& flora, const Requirement& ingredient) const override;
    float Adjusted(float goal, const FloraData& flora) const override;
};

// The goals of these two are exponents of ten.
class QuestPatternUnitCurrencyIngredientRatio : public QuestPatternUnitOf<RequirementCurrency> {
public:
    Requirement* _requirement_data = nullptr;  // the goal is a share of what the research costs of this

    float GetCount(const FloraData& flora) const override;
    void Fields(FieldList& field) override;
};

class QuestPatternUnitCurrencyRankRatio : public QuestPatternUnitOf<RequirementCurrency> {
public:
    float GetCount(const FloraData& flora) const override;
};

class QuestPatternUnitFlora : public QuestPatternUnit {
public:
    KeyedCurve _flora_rank_curve;
    bool _should_scale_with_rank = false;
    bool _should_adjust_based_on_merge_count = false;
    FloraData* _any_flora = nullptr;
    bool _any_flora_only = false;
    bool _require_seed_active = false;
    bool _requires_same_flora_line = false;
    bool _requires_not_same_flora_line = false;
    bool _should_adjust_based_on_weight = false;  // less of what seldom sprouts

    void Fields(FieldList& field) override;

private:
    bool Accepts(const FloraData& flora, const Requirement& ingredient) const override;
    float Adjusted(float goal, const FloraData& flora) const override;
};

class QuestPatternUnitFloraRank : public QuestPatternUnit {
public:
    bool _require_seed_active = false;

    void Fields(FieldList& field) override;

private:
    bool Accepts(const FloraData& flora, const Requirement& ingredient) const override;
};

class QuestPatternUnitGameEvent : public QuestPatternUnitOf<RequirementFlora> {};

class QuestPatternUnitGameEventRankRatio : public QuestPatternUnitOf<RequirementGameEvent> {
public:
    bool _use_exponential = false;  // by the square of the rank

    void Fields(FieldList& field) override;

private:
    float Adjusted(float goal, const FloraData& flora) const override;
};

class QuestPatternUnitItem : public QuestPatternUnitOf<RequirementItem> {};

class QuestPatternUnitItemSeed : public QuestPatternUnit {
    bool Accepts(const FloraData& flora, const Requirement& ingredient) const override;
};

class QuestPatternUnitTime : public QuestPatternUnitOf<RequirementSeconds> {};

class QuestPatternUnitWeed : public QuestPatternUnit {
public:
    KeyedCurve _flora_rank_curve;
    FloraData* _fd_any = nullptr;

    void Fields(FieldList& field) override;

private:
    bool Accepts(const FloraData& flora, const Requirement& ingredient) const override;
    float Adjusted(float goal, const FloraData& flora) const override;
};
