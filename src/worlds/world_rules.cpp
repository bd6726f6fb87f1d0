/*
 * Fits worlds, skins and run statistics to the interfaces for requirements, conditions and
 * rewards. The methods receive a plain requirement and find out for themselves what it stands for:
 * a cast yields the world, a search the skin, a lookup the kind of flora. Where nothing fits, the
 * world condition is unmet and the skin reward gives nothing. The Watch methods name the signals
 * that call for a new check.
 */
#include "worlds/world_rules.h"

#include "flora/flora_rules.h"
#include "ui/texts/translations.h"
#include "worlds/run_statistics.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

namespace {

// Null for a null requirement as well as for one of another class, since the cast yields null in
// both cases. The callers count on that and test only the result.
WorldData* WorldOf(const Requirement* requirement) {
    auto* world = dynamic_cast<const RequirementWorld*>(requirement);
    return world ? world->world_data : nullptr;
}

}  // namespace

std::string RequirementWorld::GetName() const {
    return world_data->title();
}

Sprite* RequirementWorld::Icon() const {
    return world_data->icon;
}

void RequirementWorld::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("world_data", world_data);
}

bool ConditionWorldUnlocked::IsMet(Requirement* requirement, float) const {
    const WorldData* world = WorldOf(requirement);
    // Its condition looks at the land of the moment, which may be another world's, or that of a later run.
    return world && (world->unlocked || world->unlock_condition.IsMet());
}

std::string ConditionWorldUnlocked::GetDescription(Requirement* requirement, float) const {
    return WorldOf(requirement) ? action_text() + " " + requirement->GetName() : "";
}

// Only the unlocking is heard here, not changes in what the world's own unlock condition looks at.
bool ConditionWorldUnlocked::Watch(Requirement* requirement, float, ConditionWatch& watch) const {
    WorldData* world = WorldOf(requirement);
    return world && watch.Hear(world->on_unlocked);
}

// Requirements are compared by address, and the first skin that fits both requirement and type
// wins, so several kinds of skin can share one requirement. A miss is logged at each call, even
// when CanGrantReward is merely asking.
SkinData* RewardSkinData::FindSkin(const Requirement* requirement) const {
    for (SkinData* skin : _skin_datas->Value())
        if (skin->requirement == requirement && skin->type == _skin_type)
            return skin;
    Log::Warning(Format("{0} No skin data found for requirement {1} in skin datas {2}", this, requirement, _skin_datas),
                 this);
    return nullptr;
}

void RewardSkinData::GrantReward(Requirement* requirement, float) const {
    if (const SkinData* skin = FindSkin(requirement))
        skin->_skin_manager->UnlockSkin(skin);
}

Sprite* RewardSkinData::GetIcon(Requirement* requirement) const {
    const SkinData* skin = FindSkin(requirement);
    return skin ? skin->GetIcon() : nullptr;
}

std::string RewardSkinData::GetLabel(Requirement* requirement, float) const {
    const SkinData* skin = FindSkin(requirement);
    return skin ? skin->GetName() : "";
}

void RewardSkinData::Fields(FieldList& field) {
    Reward::Fields(field);
    field("_skin_type", _skin_type);
    field("_skin_datas", _skin_datas);
}

std::string ConditionRunStatSheet::GetDescription(Requirement*, float) const {
    return TextOr(_td_description);
}

// Each source takes and drops its listener through its own pair of methods, hence the two lambdas.
// They capture the pointer by value, because they may run when the loop variable is long gone.
bool ConditionRunStatSheet::Watch(Requirement*, float, ConditionWatch& watch) const {
    for (RunStatSheetAction* source : _check_for_progress_on_action)
        watch.Hear([source](const Callback<>& check) { source->Setup(check); },
                   [source](const Callback<>& check) { source->Breakdown(check); });
    return true;
}

void ConditionRunStatSheet::Fields(FieldList& field) {
    Condition::Fields(field);
    field("_check_for_progress_on_action", _check_for_progress_on_action);
    field.Optional("_td_description", _td_description);
}

// The requirement for any flora is recognised by its address and counts the whole list. Others
// count only their own kind, and one that names no kind gives 0. IsMet compares with >=, so a
// count of 10 is met at exactly 10.
int ConditionRSSFloraPlanted::GetNumFloraInRun(Requirement* requirement) const {
    if (requirement == _requirement_flora_any)
        return int(_flora_planted->Value().size());
    const FloraData* kind = FloraKindOf(requirement);
    return kind ? _flora_planted->GetNumFloraOfType(kind) : 0;
}

// The number is the one asked for, not the one reached so far. The inherited ProgressText calls
// this method and so shows the same.
std::string ConditionRSSFloraPlanted::GetDescription(Requirement*, float count) const {
    return Format("{0} {1}", count, TextOr(_td_description));
}

void ConditionRSSFloraPlanted::Fields(FieldList& field) {
    ConditionRunStatSheet::Fields(field);
    field("_flora_planted", _flora_planted);
    field("_requirement_flora_any", _requirement_flora_any);
}

ASSET_CLASS(RequirementWorld);
ASSET_CLASS(ConditionWorldUnlocked);
ASSET_CLASS(RewardSkinData);
ASSET_CLASS(ConditionRunStatSheet);
ASSET_CLASS(ConditionRSSFloraPlanted);
