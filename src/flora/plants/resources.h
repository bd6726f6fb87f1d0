// What a plant gives, and how long it can go on giving before it needs water.
#pragma once

#include <algorithm>

#include "engine/data/asset.h"
#include "engine/scene/component.h"
#include "persistence/records/flora_save_data.h"

class Currency;
class FloraType;
class ResourceManager;
class Template;

class ResourceType : public Asset {
public:
    const Template* model = nullptr;  // of an orb that carries it
    Currency* currency = nullptr;

    void AddToCurrency(float value);

    void Fields(FieldList& field) override;
};

// A plant's bookkeeping.
class FloraResourceController : public Component {
public:
    ResourceData resource_data;
    ResourceType* resource_type = nullptr;
    FloraType* flora_type = nullptr;

    void Setup(const ResourceData& record, int times_to_produce_before_tending, FloraType* species);
    void Load(const ResourceData& record) { resource_data = record; }
    void AddResourceManager(ResourceManager* manager);
    ResourceManager* resource_manager() const;

    // The player may water it a little before it is dry; workers wait until it is.
    bool can_tend() const { return used_up() > 0.8f; }
    bool can_npc_tend() const { return used_up() > 0.99f; }
    bool can_produce() const { return times_left_to_produce() > 0; }
    int times_left_to_produce() const { return std::max(_times_to_produce_before_tending - TimesToTend(), 0); }
    float energy_pct() const { return float(times_left_to_produce()) / float(_times_to_produce_before_tending); }

    // Never paid when the plant goes meanwhile.
    void Add(float amount, float delay_before_adding);
    // Pays at once what is under way, for a save has no place for it. False when there was nothing.
    bool Settle();
    void AddResourceOnComplete(float value) { resource_type->AddToCurrency(value); }

    int TimesToTend() const { return resource_data.times_produced; }
    void PrepareForTend() { resource_data.times_produced = std::min(TimesToTend(), _times_to_produce_before_tending); }
    void TendTimes(int num) { resource_data.times_produced = std::max(TimesToTend() - num, 0); }
    void TendOnce() { TendTimes(1); }
    void Tend() { resource_data.times_produced = 0; }

private:
    float used_up() const { return float(TimesToTend()) / float(_times_to_produce_before_tending); }

    int _times_to_produce_before_tending = 10;
    double _unpaid = 0;
    Ref<ResourceManager> _resource_manager;
};
