/*
 * Turns a call to Spawn into a wild plant request on an event channel, carrying the kind, place
 * and delay.
 */
#include "flora/flora_manager.h"

#include "flora/flora_requests.h"
#include "framework/event_channels.h"

void SpawnObjectFlora::Spawn(Vec3 position, float delay) {
    _spawn_event->Raise(name(), WildFloraRequest{_flora_data, position, delay});
}

void SpawnObjectFlora::Fields(FieldList& field) {
    field("_spawn_event", _spawn_event);
    field("_flora_data", _flora_data);
}

ASSET_CLASS(SpawnObjectFlora);
