/*
 * Lists a character's template, house, state with target, position, stamina and whether it is
 * still lost.
 */
#include "persistence/records/npc_save_data.h"

void NPCSaveData::Fields(FieldList& field) {
    field("template_key", template_key);
    field("base_controller_key", base_controller_key);
    field("fsm_state", fsm_state);
    field("fsm_target", fsm_target);
    field("position", position);
    field("curr_stamina", curr_stamina);
    field("is_lost", is_lost);
}
