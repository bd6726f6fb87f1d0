// Giving up plants. A quest or a research says which it wants, and the player picks them in the garden.
#pragma once

#include <string>
#include <vector>

#include "flora/merging/selection.h"

class SharedFloraControllers;

// In a file: ["tulip_1", 3]
struct FloraCount {
    FloraData* flora = nullptr;
    int count = 0;

    void Items(FieldList& item);
};

// set_consumption_requirements_and_show
struct FloraConsumptionRequirements {
    using CountsByKey = OrderedMap<std::string, int>;

    std::vector<FloraCount> flora_required_for_consumption;
    // Finds the plants in flora_selected_for_consumption, and removes those that it takes.
    Callback<> on_selection_complete;
    CountsByKey flora_already_consumed = {};
    bool allow_partial_consumption = false;
};

class FloraConsumptionManager : public FloraSelector {
public:
    SharedFloraControllers* _flora_to_consume = nullptr;
    SharedFloraControllers* _active_flora_controllers = nullptr;
    GameEventData* _selection_completed_data = nullptr;  // carries the requirements
    const Template* _selection_glow = nullptr;
    NEEDS(_flora_to_consume, _active_flora_controllers, _selection_completed_data, _selection_glow);

    // Takes FloraConsumptionRequirements.
    void SetConsumptionRequirementsAndShow(const Payload& requirements);
    const std::vector<FloraCount>& GetConsumptionRequirements() const {
        return _consumption_requirements.flora_required_for_consumption;
    }
    const FloraConsumptionRequirements::CountsByKey& GetFloraAlreadyConsumed() const {
        return _consumption_requirements.flora_already_consumed;
    }

    void InitiateSelection() override;
    // Adds to what is picked.
    void AutoSelect() override;
    void FinalizeSelection() override;

    bool IsSelectionValidAndActionable() const override;
    bool IsSelectionComplete() const override { return !IsSelectionValidToAddTo(); }
    std::vector<CurrencyCostPairing> GetCostsToFinalizeSelection() const override { return {}; }
    Sprite* GetOutcomeSprite() const override { return nullptr; }
    std::string GetExplanationText() const override { return {}; }
    int GetFloraTypeNeededCount(const FloraData* flora_data) const override;
    void AlertSelectionPossibilities() override;
    bool IsSelectionValidToAddTo() const override;
    bool IsFloraValidForSelection(const FloraController* flora_controller) const override;

protected:
    void Started() override;
    void HighlightSelected() override;

private:
    void DetermineAdjustedFloraConsumptionRequirements();
    void AutoSelectFloraThatFitCriteria();
    bool IsStillNeeded(const FloraData* flora_data) const;

    FloraConsumptionRequirements _consumption_requirements;
    std::vector<FloraCount> _adjusted_flora_consumption_requirements;  // without what was given before
    Ref<ObjectPoolerWorld> _consumption_glow_pooler;
};
