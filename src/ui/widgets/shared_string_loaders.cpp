/*
 * Carries one shared string out of a save and back, under the same _key both ways. Load falls back
 * on the default when nothing is stored; Save writes whatever the shared string holds by then. The
 * persistent loader also checks the text against its options, while the world loader takes it as
 * it is.
 */
#include "ui/widgets/shared_string_loaders.h"

#include "framework/shared_values.h"
#include "persistence/save_containers.h"
#include "ui/widgets/ranges.h"

void SharedStringLoaderPersistent::Load() {
    shared_string->SetValue(_data_persistent->data->strings.Get(_key, _default_value));
    for (StringOption* option : _string_options->value)
        if (option->_key == shared_string->Value())
            return;
    Log::Warning(name() + " Option not found " + shared_string->Value() + "; setting default", this);
    // Replaces the text in the shared string only; the save keeps the unknown one until Save is
    // called. The default itself is not looked up among the options.
    shared_string->SetValue(_default_value);
}

void SharedStringLoaderPersistent::Save() {
    _data_persistent->data->strings.Set(_key, shared_string->Value());
}

void SharedStringLoaderPersistent::Fields(FieldList& field) {
    field("shared_string", shared_string);
    field("_string_options", _string_options);
    field("_data_persistent", _data_persistent);
    field("_key", _key);
    field("_default_value", _default_value);
}

void SharedStringLoaderWorld::Load() {
    shared_string->SetValue(_data_world->data->strings.Get(_key, _default_value));
}

void SharedStringLoaderWorld::Save() {
    _data_world->data->strings.Set(_key, shared_string->Value());
}

void SharedStringLoaderWorld::Fields(FieldList& field) {
    field("shared_string", shared_string);
    field("_data_world", _data_world);
    field("_key", _key);
    field("_default_value", _default_value);
}

ASSET_CLASS(SharedStringLoaderPersistent);
ASSET_CLASS(SharedStringLoaderWorld);
