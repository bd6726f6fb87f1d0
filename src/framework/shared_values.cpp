/*
 * Adds to Shared<bool> an event that carries the value, and gives SharedVector3 a setter that can
 * log each write.
 */
#include "framework/shared_values.h"

#include "engine/core/format.h"
#include "engine/core/log.h"

void SharedBool::SetValue(bool value) {
    Shared::SetValue(value);
    // Passes _value, not the argument: if a listener of OnValueChanged has set it again, this run
    // tells the newer value.
    OnValueChangedBool.Run(_value);
}

void SharedBool::ResetUnconditional() {
    Shared::ResetUnconditional();
    OnValueChangedBool.Clear();
}

void SharedVector3::SetValue(Vec3 value) {
    _value = value;
    if (_debugging)
        Log::Message(Format("{0} Value Changed: ({1:F2}, {2:F2}, {3:F2})", this, value.x, value.y, value.z), this);
    OnValueChanged.Run();
}

void SharedVector3::Fields(FieldList& field) {
    field("_value", _value);
    field("_debugging", _debugging);
}

ASSET_CLASS(SharedInt);
ASSET_CLASS(SharedFloat);
ASSET_CLASS(SharedDouble);
ASSET_CLASS(SharedString);
ASSET_CLASS(SharedStringAdvanced);
ASSET_CLASS(SharedDateTime);
ASSET_CLASS(SharedBool);
ASSET_CLASS(SharedVector3);
