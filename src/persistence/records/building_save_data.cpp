/*
 * Lists a building's template, position and rotation as named fields.
 */
#include "persistence/records/building_save_data.h"

void BuildingSaveData::Fields(FieldList& field) {
    field("template_key", template_key);
    field("position", position);
    field("y_rotation", y_rotation);
}
