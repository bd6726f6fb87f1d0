/*
 * Keeps track of which skins a player has and which one is chosen for each thing, and gives
 * designers bulk operations to set up the assets. A SkinData passes questions and changes on to
 * its SkinManager, which reads and writes the saved data under its own key and stores skins by the
 * key of their type. Choosing a skin saves it first and then raises an event with the requirement,
 * on which the wearers of that thing reload. Asking whether a skin is unlocked can itself unlock
 * it, with a notification. Skins therefore need their manager set, and managers their default
 * skin, before any of this is used.
 */
#include "worlds/skins.h"

#include "engine/render/sprite.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "flora/kinds/flora_models.h"
#include "framework/event_channels.h"
#include "persistence/save_containers.h"
#include "ui/messages/reward_alerts.h"
#include "ui/texts/translations.h"

std::string SkinType::GetName() const {
    return TextOr(td_name);
}

bool SkinType::IsRightToLeft() const {
    return td_name && td_name->is_right_to_left;
}

void SkinType::Fields(FieldList& field) {
    field("key", key);
    field("td_name", td_name);
}

bool SkinData::IsUnlocked() {
    // Free skins are answered here without a look at the manager, so they count as unlocked though
    // their key need not be in the save.
    return IsFree() || _skin_manager->IsUnlocked(this);
}

bool SkinData::Unlock(bool ignore_cost) {
    // With ignore_cost the payment is not even tried. When paying fails, nothing is unlocked and
    // no news goes out.
    if (!ignore_cost && !unlock_requirement.PayCost())
        return false;
    _skin_manager->UnlockSkin(this);
    return true;
}

bool SkinData::IsCurrent() const {
    return _skin_manager->IsCurrent(this);
}

void SkinData::SetCurrent() {
    // The check may unlock the skin on the spot, so one whose conditions have just come true can
    // be chosen in a single step.
    if (IsUnlocked())
        _skin_manager->SetCurrent(this);
    else
        Log::Warning(name() + " Not Unlocked!", this);
}

void SkinData::Fields(FieldList& field) {
    field.Optional("requirement", requirement);
    field("type", type);
    field("unlock_requirement", unlock_requirement);
    field("override_scale", override_scale);
    field("scale", scale);
    field("override_position", override_position);
    field("position_offset", position_offset);
    field("model", model);
    field("_skin_manager", _skin_manager);
    field("_icon", _icon);
}

void SkinDataGeneric::ShowUnlockedNotification(const SkinData* skin_data) const {
    _show_notification->Raise(name(),
                              RewardAlertInfo(skin_data->GetName(), _td_discovered->text, skin_data->GetIcon()));
}

void SkinDataGeneric::NotifySkinUpdatedForRequiement(Requirement* requirement) const {
    _update_skins_with_requirement_data->Raise(name(), requirement);
}

void SkinDataGeneric::Fields(FieldList& field) {
    field("_update_skins_with_requirement_data", _update_skins_with_requirement_data);
    field("_show_notification", _show_notification);
    field("_td_discovered", _td_discovered);
}

// A manager without a requirement takes its name from its default skin, which must then be set.
std::string SkinManager::GetName() const {
    return requirement ? requirement->GetName() : default_skin->GetName();
}

std::string SkinManager::CurrentKey() const {
    // As long as nothing has been chosen, the default skin's key stands in.
    return _persistent_data->data->skins_current.Get(key, default_skin->GetKey());
}

// The default skin is looked for in valid_skins like the others. If it is missing there it is
// still returned, but with a warning at each call. The fallback also covers a saved key whose skin
// has left the list.
SkinData* SkinManager::GetCurrentSkinData() const {
    const std::string current = CurrentKey();
    for (SkinData* skin : valid_skins)
        if (skin->GetKey() == current)
            return skin;
    Log::Warning(Format("{0} has no skin {1}", this, current), this);
    return default_skin;
}

void SkinManager::SetCurrent(const SkinData* skin_data) {
    // Save before notifying: the wearers ask GetCurrentSkinData when the event reaches them and
    // would otherwise load the old skin. Whether the skin is unlocked is checked in
    // SkinData::SetCurrent, not here.
    _persistent_data->data->skins_current.Set(key, skin_data->GetKey());
    _skin_data_generic->NotifySkinUpdatedForRequiement(requirement);
}

// Gives a reference into the saved data, not a copy, so that UnlockSkin can add to it directly.
std::vector<std::string>& SkinManager::UnlockedKeys() {
    return _persistent_data->data->skins_unlocked.GetAndSaveDefault(key);
}

void SkinManager::UnlockSkin(const SkinData* skin_data) {
    _skin_data_generic->ShowUnlockedNotification(skin_data);
    // A key is stored once, however often the skin is unlocked.
    if (!std::ranges::count(UnlockedKeys(), skin_data->GetKey()))
        UnlockedKeys().push_back(skin_data->GetKey());
}

bool SkinManager::IsUnlocked(const SkinData* skin_data) {
    // The save is asked before the conditions, so a skin once unlocked stays so even if its
    // conditions no longer hold.
    if (std::ranges::count(UnlockedKeys(), skin_data->GetKey()))
        return true;
    if (!skin_data->CanUnlock())
        return false;
    skin_data->_skin_manager->UnlockSkin(skin_data);
    return true;
}

// Counting is not without effects: each skin is asked through IsUnlocked, so those whose
// conditions are met get unlocked and announced here. Free skins count too.
int SkinManager::NumUnlockedValidSkins() const {
    return int(std::ranges::count_if(valid_skins, &SkinData::IsUnlocked));
}

void SkinManager::Fields(FieldList& field) {
    field("key", key);
    field.Optional("requirement", requirement);
    field("default_skin", default_skin);
    field("valid_skins", valid_skins);
    field("_persistent_data", _persistent_data);
    field("_skin_data_generic", _skin_data_generic);
}

void SkinDatas::Fields(FieldList& field) {
    SharedAssetList::Fields(field);
    field.Optional("_models", _models);
}

// --- For the designer

void SkinData::SetIcon(Sprite* icon) {
    Log::Warning(name() + " Setting Icon", this);
    _icon = icon;
}

void SkinData::AddDataToManager() {
    if (_skin_manager)
        _skin_manager->AddToValidSkins(this);
    else
        Log::Warning(name() + " has no skin manager", this);
}

void SkinData::UpdateModelFromList(const std::vector<const Template*>& models) {
    const FloraData* kind = FloraKindOf(requirement);
    if (!kind)
        return;
    // Both the key and the rank are matched as plain parts of the name. For rank 0 the text is
    // "1", which a name with "10" in it also contains; two such finds count as several.
    const std::string rank = std::to_string(kind->flora_type->rank + 1);
    std::vector<const Template*> found;
    std::ranges::copy_if(models, std::back_inserter(found), [&](const Template* each) {
        return each->name().find(kind->key) != std::string::npos && each->name().find(rank) != std::string::npos;
    });
    // Only a single match is taken. With none or several the skin keeps the model it had, and the
    // warnings tell the designer to sort it out.
    if (found.size() == 1) {
        model = found.front();
        return;
    }
    Log::Warning(Format("{0} Found {1} for {2} of rank {3}", this, found.empty() ? "no model" : "several models",
                        kind->key, rank),
                 this);
    if (!found.empty())
        Log::Warning(name() + " Found: \n" + JoinTexts(found, "\n", &Template::name) + "\n", this);
}

void SkinManager::AddToValidSkins(SkinData* skin_data) {
    // Makes repeated runs of AddDataToManager harmless to the list: the same asset is not added
    // twice.
    if (!std::ranges::count(valid_skins, skin_data))
        valid_skins.push_back(skin_data);
}

void SkinDatas::AddDataToManager() {
    std::ranges::for_each(Value(), &SkinData::AddDataToManager);
}

void SkinDatas::UpdateModelsFromList() {
    Log::Message(name() + " Updating models", this);
    for (SkinData* skin : Value())
        skin->UpdateModelFromList(_models->Value());
}

void SkinDatas::CloneDatasWithAppend(const std::string& append, SkinType* type) {
    for (SkinData* skin : Value()) {
        SkinData* copy = Assets::Copy(skin, skin->name() + append);
        // Only the type is changed, and with it the key by which saves know the skin. The copy
        // then joins the manager that it names.
        copy->type = type;
        copy->AddDataToManager();
    }
}

void SkinManagers::AddManagerToDefault() {
    for (SkinManager* manager : Value())
        if (manager->default_skin)
            manager->default_skin->SetManager(manager);
}

// AddToValidSkins only ever adds, so emptying the lists is the way to drop old entries before
// SkinDatas::AddDataToManager fills them again.
void SkinManagers::ClearDatas() {
    for (SkinManager* manager : Value())
        manager->valid_skins.clear();
}

ASSET_CLASS(SkinType);
ASSET_CLASS(SkinData);
ASSET_CLASS(SkinDataGeneric);
ASSET_CLASS(SkinManager);
ASSET_CLASS(SkinDatas);
ASSET_CLASS(SkinManagers);
ASSET_CLASS(SkinsByWorld);
// The variable is there only so that the call runs while globals are initialized.
[[maybe_unused]] const bool lists_of_skins_can_be_named =
    Assets::AddClass<SharedAssetList<SkinData>>("SharedAssetList of SkinData");
