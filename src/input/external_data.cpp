/*
 * Lists the switches as fields and raises the event that comes before a save, with the asset's own
 * name.
 */
#include "input/external_data.h"

#include "framework/event_channels.h"
#include "persistence/execution_states.h"

void ExternalData::PrepareForSave() {
    // Needs `_prepare_for_save`, which is an optional field and null from the start.
    _prepare_for_save->Raise(name());
}

void ExternalData::Fields(FieldList& field) {
    field("reset_data_qa", reset_data_qa);
    field("_reset_cloud_save_data_qa", _reset_cloud_save_data_qa);
    field("disable_intro", disable_intro);
    field("test_data", test_data);
    field("test_mode", test_mode);
    field("disable_tutorial", disable_tutorial);
    field("enable_cloud_save", enable_cloud_save);
    field.Optional("es_tutorial", es_tutorial);
    field.Optional("_prepare_for_save", _prepare_for_save);
}

ASSET_CLASS(ExternalData);
