// What the saves keep of a worker or the shopkeeper.
#pragma once

#include <string>

#include "framework/value_types.h"

struct NPCSaveData {
    std::string template_key;
    std::string base_controller_key;  // the worker's house
    std::string fsm_state;            // what the character was about to do, and with what
    std::string fsm_target;
    Vector3Simple position;
    float curr_stamina = -1;  // below 0: full
    bool is_lost = false;     // not recruited yet

    void Fields(FieldList& field);
};
