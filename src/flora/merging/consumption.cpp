/*
 * Lets the player pick the plants that a request asks for, then hands them to whoever asked.
 * SetConsumptionRequirementsAndShow stores the request, takes off what was given earlier and opens
 * the selection. From then on, what is still wanted is judged by the adjusted counts against the
 * plants picked so far. FinalizeSelection puts the picks into _flora_to_consume, calls back the
 * asker, who takes them from there, and shows a glow where a plant has gone.
 */
#include "flora/merging/consumption.h"

#include <algorithm>

#include "flora/kinds/catalogue.h"
#include "flora/merging/glows.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "framework/object_pools.h"
#include "input/outlines.h"

void FloraCount::Items(FieldList& item) {
    item(flora);
    item(count);
}

void FloraConsumptionManager::Started() {
    _consumption_glow_pooler = object().Add<ObjectPoolerWorld>();
    _consumption_glow_pooler->Setup(_selection_glow, &object());
}

void FloraConsumptionManager::SetConsumptionRequirementsAndShow(const Payload& requirements) {
    const auto* request = requirements.As<FloraConsumptionRequirements>();
    // A payload of another type changes nothing, and the earlier request stays.
    if (!request)
        return;
    _consumption_requirements = *request;
    // Has to come before the selection opens, as the checks and highlights read the adjusted
    // counts.
    DetermineAdjustedFloraConsumptionRequirements();
    InitiateSelection();
}

void FloraConsumptionManager::DetermineAdjustedFloraConsumptionRequirements() {
    _adjusted_flora_consumption_requirements = GetConsumptionRequirements();
    for (FloraCount& demand : _adjusted_flora_consumption_requirements)
        if (const int* given = GetFloraAlreadyConsumed().Find(demand.flora->key))
            demand.count = std::max(demand.count - *given, 0);
}

void FloraConsumptionManager::InitiateSelection() {
    // Tests the full request, not the adjusted one, so a request already met by earlier gifts
    // still opens a selection.
    if (!GetConsumptionRequirements().empty())
        return FloraSelector::InitiateSelection();
    _flora_selected.clear();  // they were picked for somebody else
    FinalizeSelection();
}

void FloraConsumptionManager::AutoSelect() {
    if (_allow_auto_select)
        AutoSelectFloraThatFitCriteria();
}

void FloraConsumptionManager::AutoSelectFloraThatFitCriteria() {
    // The need is checked afresh for each plant, so once the picks reach the count wanted, the
    // rest of that kind are passed over.
    for (const FloraCount& demand : _adjusted_flora_consumption_requirements)
        for (FloraController* plant :
             _active_flora_controllers->GetActiveControllersOfType(demand.flora, _require_matured_flora_for_selection))
            if (!IsPicked(plant) && IsFloraValidForSelection(plant))
                AddToSelection(plant);
}

void FloraConsumptionManager::FinalizeSelection() {
    struct Pick {
        Ref<FloraController> plant;
        int generation;
        Vec3 position;
    };
    TurnOffAllHighlights();
    // Place and generation are noted before the callback, because a plant that is taken may be
    // gone afterwards or carry a new generation.
    std::vector<Pick> picks;
    for (FloraController* plant : _flora_selected)
        picks.push_back({plant, plant->generation(), plant->object().position()});
    _flora_to_consume->value.Clear();
    // The exchange empties _flora_selected before the callback runs, so a request made from inside
    // it does not start with these picks.
    _flora_to_consume->value.AddRange(std::exchange(_flora_selected, {}));

    FloraConsumptionRequirements request = _consumption_requirements;  // he may make another from inside
    request.on_selection_complete();

    // A plant that he has not taken after all goes on as before.
    for (const auto& [plant, generation, position] : picks)
        if (!plant || plant->generation() != generation)
            Glows::SwellAndVanish(Glows::ShowSmall(*_consumption_glow_pooler, position, 1), 1);
    // Sends the copy, which still belongs to the selection that ends here.
    FinishSelection(_selection_completed_data, request);
}

bool FloraConsumptionManager::IsSelectionValidAndActionable() const {
    // With partial giving one pick is enough. Otherwise no demand may be open, which also holds
    // when all the counts are 0.
    return (_consumption_requirements.allow_partial_consumption && !_flora_selected.empty()) || IsSelectionComplete();
}

int FloraConsumptionManager::GetFloraTypeNeededCount(const FloraData* flora_data) const {
    // The first entry of a kind decides, so a request should name each kind once. A kind not asked
    // for needs 0 and is never still needed.
    for (const FloraCount& demand : _adjusted_flora_consumption_requirements)
        if (demand.flora == flora_data)
            return demand.count;
    return 0;
}

bool FloraConsumptionManager::IsStillNeeded(const FloraData* flora_data) const {
    return CountPicked(flora_data) < GetFloraTypeNeededCount(flora_data);
}

bool FloraConsumptionManager::IsSelectionValidToAddTo() const {
    return std::any_of(_adjusted_flora_consumption_requirements.begin(), _adjusted_flora_consumption_requirements.end(),
                       [&](const FloraCount& demand) { return CountPicked(demand.flora) < demand.count; });
}

// Ripeness is not tested here; the automatic choice leaves that to the list it asks for plants.
bool FloraConsumptionManager::IsFloraValidForSelection(const FloraController* flora_controller) const {
    return !flora_controller->is_merging && IsStillNeeded(flora_controller->flora_data);
}

void FloraConsumptionManager::AlertSelectionPossibilities() {
    if (!_selection_initiated)
        return;
    HighlightAll(_active_flora_controllers->GetList(), [&](const FloraController& plant) {
        // Comes first, so once a kind has enough picks all its plants go Off here, the picked ones
        // too.
        if (plant.is_removing || !IsStillNeeded(plant.flora_data))
            return HighlightState::Off;
        if (plant.is_merging || (_require_matured_flora_for_selection && !plant.IsMature()))
            return HighlightState::InvalidSelection;
        return IsPicked(&plant) ? HighlightState::ValidSelected : HighlightState::ValidSelection;
    });
}

void FloraConsumptionManager::HighlightSelected() {
    for (FloraController* pick : _flora_selected)
        Highlight(*pick, HighlightState::CompleteSelected);
}
