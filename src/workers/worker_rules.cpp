/*
 * Decides whether the characters in a shared list meet a requirement, and words the texts for it.
 * Both conditions pick out a character through IsMeant; one also looks at the size of the list and
 * at who is lost, the other at whether he is resting. Their Watch methods name the event after
 * which the answer may have changed.
 */
#include "workers/worker_rules.h"

#include "ui/texts/translations.h"
#include "workers/npc_controllers.h"

namespace {

const RequirementNPC* AsNPC(const Requirement* requirement) {
    // Null for a requirement of another kind; the callers use that to turn it away.
    return dynamic_cast<const RequirementNPC*>(requirement);
}

bool IsMeant(const NPCController& npc, const Requirement* requirement) {
    auto* wanted = AsNPC(requirement);
    // Compares the keys of the templates, not the templates themselves.
    return wanted && wanted->npc_data_template && npc.template_key() == wanted->npc_data_template->key;
}

}  // namespace

std::string RequirementNPC::GetName() const {
    return npc_data_template ? npc_data_template->translated_name() : "";
}

Sprite* RequirementNPC::Icon() const {
    return npc_data_template ? npc_data_template->icon : icon;
}

void RequirementNPC::Fields(FieldList& field) {
    Requirement::Fields(field);
    field.Optional("npc_data_template", npc_data_template);
}

bool ConditionNPC::IsMet(Requirement* requirement, float count) const {
    const auto fits = [&](const NPCController& npc) {
        // Unless require_lost_state is set, is_lost has no influence.
        return IsMeant(npc, requirement) && (!require_lost_state || npc.is_lost() == is_lost);
    };
    // The count is for the whole list, not for those who fit. With a count of 3, four characters
    // of whom one fits are enough, while five of whom none fits are not.
    return float(list_to_check->value.Count()) >= count && CountThat(fits) > 0;
}

std::string ConditionNPC::NameOf(Requirement* requirement) const {
    // The cast is used without a test, so callers must have checked AsNPC first, as both texts
    // below do.
    return AsNPC(requirement)->npc_data_template ? requirement->GetName() : TextOr(td_tenders);
}

std::string ConditionNPC::GetDescription(Requirement* requirement, float count) const {
    return AsNPC(requirement) ? Format("{0} {1} {2}", action_text(), count, NameOf(requirement)) : "";
}

std::string ConditionNPC::ProgressText(Requirement* requirement, float count) const {
    if (!AsNPC(requirement))
        return {};
    return Format("{0} {1}/{2} {3}", action_text(), ProgressToGoal(requirement, count), count, NameOf(requirement));
}

bool ConditionNPC::Watch(Requirement* requirement, float, ConditionWatch& watch) const {
    return AsNPC(requirement) && watch.Hear(list_to_check->value.Updated);
}

void ConditionNPC::Fields(FieldList& field) {
    ListFields<NPCControllers>(field);
    field.Optional("td_tenders", td_tenders);
    field("require_lost_state", require_lost_state);
    field("is_lost", is_lost);
}

NPCController* ConditionNPCResting::GetController(Requirement* requirement) const {
    // Empty entries are skipped, and the first who fits is taken even if several share the
    // template.
    for (const auto& npc : _npc_controllers->value)
        if (npc && IsMeant(*npc, requirement))
            return npc;
    return nullptr;
}

bool ConditionNPCResting::IsMet(Requirement* requirement, float) const {
    const NPCController* npc = GetController(requirement);
    return npc && npc->fsm_controller->is_resting;
}

std::string ConditionNPCResting::GetDescription(Requirement* requirement, float) const {
    return AsNPC(requirement) ? TextOr(_td_rest) + ": " + requirement->GetName() : "Invalid";
}

bool ConditionNPCResting::Watch(Requirement* requirement, float, ConditionWatch& watch) const {
    const NPCController* npc = GetController(requirement);
    // If he is not in the list yet there is no controller to listen to, and the answer is false.
    return npc && watch.Hear(npc->fsm_controller->on_resting, npc->fsm_controller);
}

void ConditionNPCResting::Fields(FieldList& field) {
    Condition::Fields(field);
    field.Optional("_td_rest", _td_rest);
    field("_npc_controllers", _npc_controllers);
}

ASSET_CLASS(RequirementNPC);
ASSET_CLASS(ConditionNPC);
ASSET_CLASS(ConditionNPCResting);
