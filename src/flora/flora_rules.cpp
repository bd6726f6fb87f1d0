/*
 * Lets plants be named in a requirement, paid as a cost and granted as a discovery. Requirements
 * arrive as the base type, so costs and rewards first ask FloraKindOf for the kind; null leads to
 * an empty, false or zero answer, or to nothing being done. CostFlora works on two lists: it
 * counts what could be paid among the active plants, but Pay removes plants from the selected
 * ones. The selection therefore has to be filled before Pay runs.
 */
#include "flora/flora_rules.h"

#include "engine/core/rounding.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "ui/texts/translations.h"

namespace {

// Null for a requirement of another class and also for a RequirementFlora without a kind. A kind
// that is found must have its flora_type set. It uses icon(), not current_icon(), so the skin
// being worn doesn't show.
Sprite* IconOfKind(const Requirement* requirement) {
    const FloraData* kind = FloraKindOf(requirement);
    return kind ? kind->flora_type->icon() : nullptr;
}

}  // namespace

std::string RequirementFlora::GetName() const {
    return flora_data ? flora_data->GetName() : "";
}

// With a kind set, the species' icon wins over the requirement's own; the own icon serves only the
// requirement that has no kind.
Sprite* RequirementFlora::Icon() const {
    return flora_data ? IconOfKind(this) : icon;
}

void RequirementFlora::Fields(FieldList& field) {
    Requirement::Fields(field);
    field.Optional("flora_data", flora_data);
    field.Optional("_td_mature", _td_mature);
}

// There is no fallback as in RequirementFlora: flora_rank must be set before the name or the icon
// is asked for.
std::string RequirementFloraRank::GetName() const {
    return flora_rank->GetName();
}

Sprite* RequirementFloraRank::Icon() const {
    return flora_rank->icon();
}

void RequirementFloraRank::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("flora_rank", flora_rank);
    field.Optional("_active_flora_controllers", _active_flora_controllers);
    field.Optional("_flora_controllers_selected_for_consumption", _flora_controllers_selected_for_consumption);
    field.Optional("_td_mature", _td_mature);
}

// The cast gives null for a null requirement too, so callers need only test the result.
FloraData* FloraKindOf(const Requirement* requirement) {
    auto* plant = dynamic_cast<const RequirementFlora*>(requirement);
    return plant ? plant->flora_data : nullptr;
}

FloraRank* FloraRankOf(const Requirement* requirement) {
    auto* rank = dynamic_cast<const RequirementFloraRank*>(requirement);
    return rank ? rank->flora_rank : nullptr;
}

int CostFlora::CountInGarden(const FloraData* kind) const {
    return _active_flora_controllers->GetNumActiveControllersOfType(kind, _mature_required);
}

void CostFlora::Pay(Requirement* requirement, float count) const {
    const FloraData* kind = FloraKindOf(requirement);
    if (!kind)
        return;
    const auto picked = _flora_controllers_selected_for_consumption->GetActiveControllersOfType(kind, _mature_required);
    const int available = int(picked.size()), wanted = ToInt(count);
    // A selection that is too small is logged but doesn't stop the payment: with 2 picked and 3
    // wanted, the loop below removes the 2.
    if (available < wanted)
        Log::Warning(Format("{0} tried to use {1} but not enough available [{2} < {3}]", this, kind->GetName(),
                            available, wanted),
                     this);
    for (int i = 0; i < std::min(available, wanted); ++i)
        picked[size_t(i)]->Remove(false);
}

// Looks at the whole garden and not at the selection, so true doesn't promise that Pay will find
// enough plants picked.
bool CostFlora::CanPay(Requirement* requirement, float count) const {
    const FloraData* kind = FloraKindOf(requirement);
    return kind && CountInGarden(kind) >= ToInt(count);
}

Sprite* CostFlora::GetIcon(Requirement* requirement) const {
    return IconOfKind(requirement);
}

std::string CostFlora::GetLabel(Requirement*, float) const {
    return TextOr(_td_discover);
}

// A fraction, not a number up to 100, and not capped: 3 plants of 4 give 0.75, and 6 of 4 give
// 1.5. The count is cut to a whole number first, so 4.9 is treated as 4.
float CostFlora::PercentageComplete(Requirement* requirement, float count) const {
    const FloraData* kind = FloraKindOf(requirement);
    return kind ? float(CountInGarden(kind)) / std::trunc(count) : 0;
}

std::string CostFlora::SubtitleText(Requirement* requirement, float) const {
    const FloraData* kind = FloraKindOf(requirement);
    return kind ? kind->GetRomanRank() : "";
}

std::string CostFlora::ProgressText(Requirement* requirement, float count) const {
    const FloraData* kind = FloraKindOf(requirement);
    return kind ? Format("{0} / {1}", CountInGarden(kind), ToInt(count)) : "";
}

std::string CostFlora::RequirementText(Requirement* requirement, float) const {
    return FloraKindOf(requirement) && _mature_required ? TextOr(_td_mature) : "";
}

void CostFlora::Fields(FieldList& field) {
    Cost::Fields(field);
    field("_active_flora_controllers", _active_flora_controllers);
    field("_flora_controllers_selected_for_consumption", _flora_controllers_selected_for_consumption);
    field("_mature_required", _mature_required);
    field.Optional("_td_mature", _td_mature);
    field.Optional("_td_discover", _td_discover);
}

// The test for Discovered has to come first: DiscoverWithAnimation raises the animation before it
// reaches the guard in Discover, so a reward for a known kind would play it again.
void RewardFloraDiscovery::GrantReward(Requirement* requirement, float) const {
    if (FloraData* kind = FloraKindOf(requirement); kind && !kind->Discovered())
        kind->DiscoverWithAnimation();
}

Sprite* RewardFloraDiscovery::GetIcon(Requirement* requirement) const {
    return IconOfKind(requirement);
}

std::string RewardFloraDiscovery::GetLabel(Requirement*, float) const {
    return TextOr(_td_discover);
}

void RewardFloraDiscovery::Fields(FieldList& field) {
    Reward::Fields(field);
    field.Optional("_td_discover", _td_discover);
}

ASSET_CLASS(RequirementFlora);
ASSET_CLASS(RequirementFloraRank);
ASSET_CLASS(CostFlora);
ASSET_CLASS(RewardFloraDiscovery);
