// Conditions about the garden: which plants stand in it, which are known, how many plots there are.
#pragma once

#include "economy/watched_condition.h"

// Tests a requirement and a count against the garden's plants, the discovered kinds or the tilled
// plots. The plant counts share one base: a subclass supplies CountFlora and Understands, and may
// replace NameOf, while the base hands the count on as Progress. The discovery conditions give a
// yes or no answer instead. The plot count leaves the requirement aside altogether and compares
// one number with the count asked for.
class FloraController;
class TilledPlotController;

// --- Plants that stand in the garden. Wild ones don't count, unless they are asked for.

class FloraCountCondition : public ConditionSharedObservableList<FloraController> {
public:
    bool matured_flora_only = false;
    bool is_exactly = false;
    TranslationData* _td_mature = nullptr;

    // Progress hands this number on unchanged and ignores the count asked for, so it isn't capped
    // at the goal: 7 plants against a goal of 5 give a progress of 7.
    virtual int CountFlora(Requirement* requirement) const = 0;

    bool IsMet(Requirement* requirement, float count) const override;
    int Progress(Requirement* requirement, float) const override { return CountFlora(requirement); }
    std::string GetDescription(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;

protected:
    virtual bool Understands(Requirement* requirement) const = 0;
    // The requirement is dereferenced without a check, so it must not be null here. A subclass
    // whose requirement has no fitting name of its own overrides this.
    virtual std::string NameOf(Requirement* requirement) const { return requirement->GetName(); }
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
    bool IsPlantedAndRipeEnough(const FloraController& plant) const;
    std::string MatureSuffix() const;
};

class ConditionFloraCount : public FloraCountCondition {
public:
    Requirement* requirement_flora_any = nullptr;
    bool wild_only = false;  // of the named kind, ripe or not
    TranslationData* _td_flora = nullptr;

    int CountFlora(Requirement* requirement) const override;
    // The progress text is the description itself, so a change to GetDescription shows in both
    // places.
    std::string ProgressText(Requirement* requirement, float count) const override {
        return GetDescription(requirement, count);
    }

    void Fields(FieldList& field) override;

private:
    bool Understands(Requirement* requirement) const override;
    std::string NameOf(Requirement* requirement) const override;
};

// Keeps the inherited NameOf and adds no fields of its own, so the requirement's own name is used.
// Only the counting, the test for a fitting requirement and the progress text differ from the
// base.
class ConditionFloraRankCount : public FloraCountCondition {
public:
    int CountFlora(Requirement* requirement) const override;
    std::string ProgressText(Requirement* requirement, float count) const override;

private:
    bool Understands(Requirement* requirement) const override;
};

// The ranks of all plants of a kind, added up.
class ConditionFloraValue : public ConditionSharedObservableList<FloraController> {
public:
    bool IsMet(Requirement* requirement, float count) const override;
    int Progress(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;
};

// --- What the player knows

class ConditionFloraDiscovered : public YesOrNoCondition {
public:
    bool IsMet(Requirement* requirement, float count) const override;
    std::string GetDescription(Requirement* requirement, float count) const override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
};

// It can't be waited for: nothing is ever forgotten.
class ConditionFloraUndiscovered : public Condition {
public:
    bool IsMet(Requirement* requirement, float count) const override;
    // The bool turns into 1 or 0, which matches the fixed Goal of 1.
    int Progress(Requirement* requirement, float count) const override { return IsMet(requirement, count); }
    int Goal(Requirement*, float) const override { return 1; }
    Callback<> SetupTrigger(Requirement*, float, Callback<>, Callback<>) const override;
};

// Some plant of the rank.
class ConditionFloraRankDiscovered : public YesOrNoCondition {
public:
    bool IsMet(Requirement* requirement, float count) const override;
    std::string GetDescription(Requirement* requirement, float count) const override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
};

// Enough of the plants that a random seed may become. The requirement is the seed.
class ConditionFloraCombinedOptionDiscovered : public Condition {
public:
    bool IsMet(Requirement* requirement, float count) const override;
    int Progress(Requirement* requirement, float count) const override;
    // One is the goal whatever count is asked for, so Progress has to be read against 1 and not
    // against that count.
    int Goal(Requirement*, float) const override { return 1; }
    std::string GetDescription(Requirement* requirement, float count) const override;
    std::string ProgressText(Requirement* requirement, float count) const override {
        return GetDescription(requirement, count);
    }
};

// --- Plots

class ConditionTilledPlotCount : public ConditionSharedObservableList<TilledPlotController> {
public:
    bool require_plots_to_be_finished_tilling = false;
    bool require_plots_to_be_unoccupied = false;

    int CountTilledPlots() const;

    // The comparison is made in float, so a fractional count isn't rounded first: 2 plots don't
    // meet 2.5, but 3 do. A count of 0 is met by a tally of 0.
    bool IsMet(Requirement*, float count) const override { return float(CountTilledPlots()) >= count; }
    int Progress(Requirement*, float) const override { return CountTilledPlots(); }

    void Fields(FieldList& field) override;
};
