// Conditions about buildings: how many stand, how far one has risen, how the jars are doing.
#pragma once

#include "economy/watched_condition.h"

class BuildableObject;
class BuildingData;
class ResourceStorageControllers;

class RequirementBuilding : public Requirement {
public:
    BuildingData* building_data = nullptr;

    std::string GetName() const override;
    Sprite* Icon() const override;
    void Fields(FieldList& field) override;
};

class BuildingCondition : public ConditionSharedObservableList<BuildableObject> {
public:
    TranslationData* td_buildings = nullptr;  // what they are called where the requirement names none

    bool IsMet(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;

protected:
    bool TriggerReportsProgress() const override { return true; }
    std::string NameOf(const RequirementBuilding& requirement) const;
};

// A requirement that names no building counts them all.
class ConditionBuildingCount : public BuildingCondition {
public:
    int NumBuildings(const RequirementBuilding& requirement) const;

    int Progress(Requirement* requirement, float count) const override;
    std::string GetDescription(Requirement* requirement, float count) const override;
    std::string ProgressText(Requirement* requirement, float count) const override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
};

// Of the first one of its kind. Only buildings that stand when the wait begins are watched.
class ConditionBuildingLevel : public BuildingCondition {
public:
    int BuildingLevel(const RequirementBuilding& requirement) const;  // 0 without one, or for one without levels

    int Progress(Requirement* requirement, float count) const override;
    Callback<> SetupListener(Requirement* requirement, float count, Callback<> on_progress) const override;
    std::string GetDescription(Requirement* requirement, float count) const override;
    std::string ProgressText(Requirement* requirement, float count) const override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
};

// Up to three tests, each with a switch of its own. It needs neither requirement nor count.
class ConditionLumenCapacity : public WatchedCondition {
public:
    Currency* lumen = nullptr;
    ResourceStorageControllers* list_to_check = nullptr;

    bool require_percentage_of_lumen_capacity_filled = false;
    float percentage_of_lumen_capacity_filled = 0;  // 0.5 is half full

    bool require_count_of_lumen_storage = false;
    bool require_count_of_lumen_storage_to_be_exact = false;
    int count_of_lumen_storage_required = 0;

    bool require_number_of_upgrades_on_lumen_storage = false;
    bool require_upgrades_on_all = false;  // else on one
    bool require_upgrades_to_be_exact = false;
    int count_of_upgrades_required = 0;

    bool IsMet(Requirement*, float) const override { return IsFullEnough() && HasEnoughJars() && HasEnoughUpgrades(); }
    int Progress(Requirement*, float) const override { return 0; }
    int Goal(Requirement*, float) const override { return 1; }

    void Fields(FieldList& field) override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
    bool HasListener() const override { return false; }

    bool IsFullEnough() const;
    bool HasEnoughJars() const;
    bool HasEnoughUpgrades() const;
};
