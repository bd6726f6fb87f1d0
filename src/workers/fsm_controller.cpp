#include "workers/fsm_controller.h"

#include "workers/interactable_object.h"

void FSMController::UntargetExistingTarget() {
    if (!current_target)
        return;
    if (auto* job = current_target->Get<InteractableObject>())
        job->UntargetFSM();
    has_target = false;
    current_target = nullptr;
}
