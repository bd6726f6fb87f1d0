// Plants that came by themselves: the player marks them, and a worker looks at them or pulls them.
#include "audio/sound.h"
#include "economy/currency.h"
#include "effects/particle_effects.h"
#include "engine/core/random.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "framework/game_events_manager.h"
#include "inventory/inventory_requests.h"
#include "minigames/minigame.h"
#include "texts/flora.h"
#include "ui/messages/reward_alerts.h"
#include "ui/texts/translations.h"
#include "worlds/skins.h"

namespace {

// Paid for a wild plant whose kind is already discovered; a new kind is announced as a discovery
// instead.
constexpr double kLumenOfKnownPlant = 99;

}  // namespace

void FloraController::TurnOffInteractions() {
    SetTag("Flora");
}

void FloraController::SetObjectAsInteractable() {
    SetTag(kTag);
}

// The workers' sensors look at a tag only when its collider comes anew.
void FloraController::SetTag(const char* tag) {
    SetColliderActive(false);
    object().SetTag(tag);
    SetColliderActive(true);
}

void FloraController::QueueWildFloraForInteraction(bool loading, float existing_time_on_minigame) {
    if (!is_wild || is_removing)
        return;
    // Set for weeds and other plants alike; HandleWildFloraInteraction takes it back.
    ready_to_discover = true;
    if (flora_data->is_weed())
        DetermineFloraRemovalMethod(loading, existing_time_on_minigame);
    else
        SetObjectAsInteractable();
}

void FloraController::DetermineFloraRemovalMethod(bool loading, float existing_time_on_minigame) {
    if (MinigameInfo* weeding = _generic->weeding_minigame) {
        // A loaded weed resumes its minigame only with time left: 12.5 goes on with 12.5, while -1
        // leaves the weed to the workers. A newly marked weed asks CheckForMinigameSpawn and
        // passes -1, which SpawnWeedMinigame takes as a fresh start.
        if (loading ? existing_time_on_minigame > 0 : weeding->CheckForMinigameSpawn())
            return SpawnWeedMinigame(loading ? existing_time_on_minigame : -1);
        // Only a fresh marking that brought no minigame counts as an attempt; loading the same
        // weed again must not add one.
        if (!loading)
            weeding->RegisterMinigameSpawnAttempt();
    }
    _scene_object_flora_removal->SetActive(true);
    SetObjectAsInteractable();
}

void FloraController::SpawnWeedMinigame(float existing_time_remaining) {
    MinigameEvents& minigames = GameEventsManager::instance->minigame_events;
    if (existing_time_remaining < 0)
        minigames.StartMinigame(_generic->weeding_minigame->id, &object());
    else
        minigames.LoadMinigame(_generic->weeding_minigame->id, existing_time_remaining, &object());
}

// Gives -1 when nothing is saved, when there is no weeding minigame, or when the saved one is of
// another kind. DetermineFloraRemovalMethod reads that as nothing to resume.
float FloraController::LoadMinigame() const {
    const MinigameSaveData* saved = _user_data_world_container->data->minigames.Value().Find(GetSaveKey());
    const MinigameInfo* weeding = _generic->weeding_minigame;
    return saved && weeding && saved->minigame_key == weeding->id ? saved->time_remaining : -1;
}

void FloraController::PlayInteractionAnimation() {
    if (flora_data->is_weed()) {
        _generic->sound_digging->Play();
        // GiveUpWeed returns this effect when the weed comes out.
        _generic->effect_npc_dig->SpawnParticleEffect(&object());
    } else {
        _generic->flora_discover_sound->Play();
        _generic->effect_flora_discovery->SpawnParticleEffect(&object());
        _skin_controller->RevertSharedMaterials();
    }
}

void FloraController::HandleWildFloraInteraction() {
    on_remove.Run();
    is_removing = true;
    ready_to_discover = false;
    _generic->wild_flora_interaction->Raise(name());
    if (flora_data->is_weed())
        return RemoveWeed(1);

    SpawnLoot(flora_data->num_to_grant_on_discovery, false);
    _skin_controller->RevertSharedMaterials();
    _generic->effect_flora_wild->ReturnParticleEffect(&object(), true);
    // Has to be asked before HandleDiscovered, which marks the kind as known; asked afterwards, a
    // first find would be paid as a known plant too.
    if (flora_data->Discovered()) {
        PayForKnownPlant();
    } else {
        HandleDiscovered(flora_data);
        _generic->flora_discovered_manual->Raise(name());
    }
    CompleteAction();
    Remove(false);
}

void FloraController::PayForKnownPlant() {
    _generic->show_notification->Raise(
        name(), RewardAlertInfo(td_lumen_extracted->text, flora_data->flora_type->icon(), {}, true));
    _generic->flora_rediscovered_string->Raise(name(), flora_data->key);
    _generic->lumens->Add(kLumenOfKnownPlant, true);
}

void FloraController::RemoveWeed(float loot_modifier) {
    GiveUpWeed(loot_modifier);
    Remove(true);
}

void FloraController::RemoveWeed(Vec3 direction, float loot_modifier) {
    GiveUpWeed(loot_modifier);
    Remove(direction);
}

// Does all of a weed's removal that is not common to other plants. It tests _is_leaving but does
// not set it, so a caller must go on to Remove, or a second call would drop the loot again.
void FloraController::GiveUpWeed(float loot_modifier) {
    if (_is_leaving)
        return;  // it drops its loot once
    is_removing = true;
    // The modifier scales the count: 4 with a modifier of 0.5 asks for 2, and a worker's pull
    // passes 1 for the full count.
    SpawnLoot(ToInt(double(float(flora_data->num_to_grant_on_discovery) * loot_modifier)), false);
    _generic->effect_npc_dig->ReturnParticleEffect(&object(), false);
    _generic->weed_removal_sound->Play();
    _generic->weed_interaction->Raise(name(), "removed");
    _generic->weed_removed->Raise(name());
    _generic->weed_removed_string->Raise(name(), flora_data->key);
    _scene_object_flora_removal->SetActive(false);
    CompleteAction();
}

void FloraController::SpawnLoot(int count, bool is_guaranteed) {
    // The delays add up, so the pieces come out one after another: the first at 0, the second
    // after 0.1 to 0.4, the third after 0.2 to 0.8.
    float delay = 0;
    for (const Loot& loot : flora_data->GetLoot(count, _generic->max_loot_group_size, is_guaranteed)) {
        _generic->spawn_loot->Raise(name(), LootSpawnRequest{loot, object().position(), delay});
        delay += Random::Range(0.1f, 0.4f);
    }
}

void FloraController::HandleDiscovered(FloraData* new_flora_data) {
    // Goes out before Discover, so a listener that runs within Raise still finds the kind
    // undiscovered.
    _generic->flora_discovered_string->Raise(name(), new_flora_data->key);
    new_flora_data->Discover(false);
}
