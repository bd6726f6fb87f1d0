/*
 * Keeps count of what a plant has produced but not yet paid, and pays it into the currency of its
 * resource type. Add books an amount and lets a delayed routine pay it; Settle cuts the wait short
 * and pays the whole balance. Setup must have run before either, as it supplies the resource type.
 */
#include "flora/plants/resources.h"

#include "economy/currency.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/resource_orbs.h"
#include "framework/routines.h"

ASSET_CLASS(ResourceType);

void ResourceType::AddToCurrency(float value) {
    currency->Add(double(value));
}

void ResourceType::Fields(FieldList& field) {
    field.Optional("model", model);
    field("currency", currency);
}

void FloraResourceController::Setup(const ResourceData& record, int times_to_produce_before_tending,
                                    FloraType* species) {
    resource_data = record;
    _unpaid = 0;
    _times_to_produce_before_tending = times_to_produce_before_tending;
    flora_type = species;
    resource_type = species->resource_type;
}

void FloraResourceController::AddResourceManager(ResourceManager* manager) {
    _resource_manager = manager;
}

ResourceManager* FloraResourceController::resource_manager() const {
    return _resource_manager;
}

void FloraResourceController::Add(float amount, float delay_before_adding) {
    _unpaid += double(amount);
    RoutineHelpers::DoAfterDelay(this, delay_before_adding, [this, amount] {
        _unpaid -= double(amount);
        AddResourceOnComplete(amount);
    });
}

bool FloraResourceController::Settle() {
    if (_unpaid <= 0)
        return false;
    // Stopped first, or the waiting routines would pay again: with 3 and 5 under way, 8 is paid
    // here.
    StopAllRoutines();
    resource_type->currency->Add(std::exchange(_unpaid, 0));
    return true;
}
