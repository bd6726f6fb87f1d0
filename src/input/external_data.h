// The switches of developers and testers.
#pragma once

#include "engine/core/action.h"
#include "engine/data/asset.h"

// Holds the switches for resets, tests, intro, tutorial and cloud saves; only cloud saving is on
// by default.
class ExecutionState;
class GameEvent;

class ExternalData : public Asset {
public:
    bool reset_data_qa = false, _reset_cloud_save_data_qa = false, disable_intro = false, test_data = false;
    bool test_mode = false;
    bool disable_tutorial = false;
    bool enable_cloud_save = true;
    // Setting `test_mode` doesn't raise this, as that is a plain field.
    Action<> on_test_mode_toggled;
    ExecutionState* es_tutorial = nullptr;
    GameEvent* _prepare_for_save = nullptr;

    void PrepareForSave();

    void Fields(FieldList& field) override;
};
