/*
 * Lists the fields of a node: its key and place, its present and greatest value, its looks and its
 * removal mark.
 */
#include "persistence/records/node_save_data.h"

void NodeSaveData::Fields(FieldList& field) {
    field("node_key", node_key);
    field("position", position);
    field("current_value", current_value);
    field("max_value", max_value);
    field("terrain_object_index", terrain_object_index);
    field("model_index", model_index);
    field("scale_factor", scale_factor);
    field("queued_for_removal", queued_for_removal);
    field("rotation", rotation);
}
