/*
 * Copies a field's designed settings, and lists what of a field goes into an asset or a save.
 */
#include "persistence/save_fields.h"

void SaveField::PortDefaultValues(const SaveField& designed) {
    _name = designed._name;
    save_to_cloud = designed.save_to_cloud;
}

void SaveField::Fields(FieldList& field) {
    // An asset gets no current value; a dictionary adds its default entries after this.
    if (field.IsForAsset()) {
        field("_name", _name);
        field("save_to_cloud", save_to_cloud);
        return;
    }
    field("save_to_cloud", save_to_cloud);
    ValueFields(field);
    field.WriteOnly("name", _name);
}
