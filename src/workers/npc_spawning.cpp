/*
 * Turns saved records, the first house and sections into spawn requests, and requests into
 * characters with a controller and a figure from the pools. NPCLoader raises one request for each
 * record whose template it finds, then completes its execution state; SpawnObjectNPC waits on such
 * a state before it asks. NPCSpawner drops a request when a character with that key is already
 * active. AbsentWorkers treats the templates that have a saved level but no active controller. The
 * characters share the list in _active_npc_controllers, which both the spawner and AbsentWorkers
 * read.
 */
#include "workers/npc_spawning.h"

#include <algorithm>

#include "buildings/builder.h"
#include "buildings/house.h"
#include "economy/experience.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/render/animator.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "workers/npc_controllers.h"

// --- From the save

void NPCLoader::Created() {
    _execution_state->HasStarted(name(), {this, &NPCLoader::Load});
}

// Complete comes last, so whoever waits for it finds the saved characters already requested.
void NPCLoader::Load() {
    LoadNPCs();
    building_builder->GetDefaultHouseController();  // which makes it known to all
    _execution_state->Complete(name());
}

void NPCLoader::LoadNPCs() {
    SpawnStartingNPCIfNoNPCExist();
    for (const auto& [key, record] : _user_data_world_container->data->npcs.Value())
        LoadNPC(record);
}

// A record with an unknown template is skipped with a warning and the others still load. The house
// is looked up first because it also supplies the position for one who was saved outside the map.
void NPCLoader::LoadNPC(const NPCSaveData& record) {
    NPCSpawnData request{.house_controller = GetHouseController(record),
                         .position = record.position.ToVector3(),
                         .template_ = _valid_npc_templates->Find(record.template_key),
                         .npc_save_data = record};
    if (!request.template_)
        return Log::Warning(name() +
                                " LoadNPCs - could not find npc_data_template in valid_templates, quiet failing: " +
                                record.template_key,
                            this);
    const bool is_on_map =
        _tile_grid_manager->CoordIsInBounds(_tile_grid_manager->grid().PositionToCoord(request.position));
    // Without a house there is no door to bring him to, so the saved position stands even when it
    // is outside.
    if (!is_on_map && request.house_controller) {
        Log::Warning(record.template_key + " was saved outside the map, and comes back at his house", this);
        request.position = request.house_controller->spawn_point->position();
    }
    _spawn_npc_data->Raise(name(), request);
}

// Does nothing while the house is absent or not revealed, and sets up no second try: it has to be
// called again once the house is there.
void NPCLoader::SpawnStartingNPCIfNoNPCExist() {
    // Only his own record counts: a stranger's, the shopkeeper's or a lost one's would leave nobody to do the work.
    for (const auto& [key, record] : _user_data_world_container->data->npcs.Value())
        if (record.template_key == _default_npc_data_template->key)
            return;
    HouseBuildingController* house = building_builder->GetDefaultHouseController();
    if (!house || !house->revealed())
        return;
    Log::Message(name() + " Loading " + _default_npc_data_template->key, this);
    RoutineHelpers::DoAfterDelay(this, 1.4f, [this, house = Ref(house)] {
        // Only now is his door where it will stay: the house has come up with its ground.
        _spawn_npc_data->Raise(name(), NPCSpawnData{house, house->spawn_point->position(), _default_npc_data_template});
    });
}

// Houses are matched by name against the saved base_controller_key, which
// NPCWorkerController::Save writes from the same name.
HouseBuildingController* NPCLoader::GetHouseController(const NPCSaveData& record) const {
    for (BuildableObject* building : building_builder->curr_buildable_objects->value)
        if (auto* house = dynamic_cast<HouseBuildingController*>(building);
            house && house->name() == record.base_controller_key)
            return house;
    return building_builder->GetDefaultHouseController();
}

// --- Those who are not found again

std::vector<NPCDataTemplate*> AbsentWorkers::WithSavedLevel() const {
    // This is a copy, so the erasing below leaves the shared list of templates whole.
    std::vector<NPCDataTemplate*> absent = _valid_npc_templates->value;
    std::erase_if(absent, [this](const NPCDataTemplate* who) {
        const auto is_he = [who](const NPCController* npc) { return npc->template_key() == who->key; };
        // Drops those without a saved level and those who are active. Of three templates with two
        // saved levels, one of them active, a single one is left.
        return !_user_data_world_container->data->ints.Value().Contains(who->level_save_key()) ||
               std::ranges::any_of(_active_npc_controllers->value, is_he);
    });
    return absent;
}

void AbsentWorkers::ResetLevels() {
    for (const NPCDataTemplate* who : WithSavedLevel())
        _user_data_world_container->data->ints.Set(who->level_save_key(), 0);
}

// Copies from the present save to the next one and leaves the present one as it is. It has to run
// before ResetLevels, or the level copied would be 0.
void AbsentWorkers::SavePrestige() {
    const auto &now = _user_data_world_container->data, &next = _user_data_prestige->data;
    for (const NPCDataTemplate* who : WithSavedLevel()) {
        if (!who->level_is_prestige_resistant)
            continue;
        // The level is kept under the template's own key, as in "key_level", but the experience
        // key also passes through xp_system, so both must be built this way to match.
        const std::string level = who->level_save_key(), experience = who->xp_system->KeyWith(who->xp_save_key());
        next->ints.Set(level, now->ints.Get(level));
        next->doubles.Set(experience, now->doubles.Get(experience));
    }
}

// --- Into the garden

void NPCSpawner::Spawn(const Payload& payload) {
    if (payload.IsNone())
        return;
    const auto& request = payload.Get<NPCSpawnData>();
    if (request.delay <= 0)
        return SpawnNow(request);
    Log::Message(Format("{0} Spawning NPC after delay {1} {2}", name(), request.template_->key, request.delay), this);
    // The request is copied into the callback, since the payload it came from need not last
    // through the delay. Who is present is checked only in SpawnNow, so two delayed requests for
    // one character still bring him once.
    RoutineHelpers::DoAfterDelay(this, request.delay, [this, request] { SpawnNow(request); });
}

// Takes a holder and a figure from their pools, the figure as a child of the holder, and sets the
// controller up while it is not yet in the shared list. The state machine starts last of the
// three, after both objects are active and the controller is listed.
void NPCSpawner::SpawnNow(const NPCSpawnData& request) {
    const NPCDataTemplate& who = *request.template_;
    for (NPCController* present : _active_npc_controllers->value)
        if (present && present->template_key() == who.key)  // sections ask at every load
            return Log::Warning(name() + " Already spawned NPC " + who.key + ", returning", this);

    SceneObject& holder = GetControllerObject(who.controller, &object(), request.position, Vec3(1));
    _active_npc_objects.emplace_back(holder);
    NPCController& controller = *holder.Get<NPCController>();
    SceneObject& character = GetNPCCharacter(who.model, &holder);
    _active_npc_characters.emplace_back(character);
    controller.Setup(request, character);
    _active_npc_controllers->value.Add(controller);  // those who hear of him ask who he is
    holder.SetActive(true);
    character.SetActive(true);
    character.LookAtFlat(request.position + _facing);
    // He starts at a fifth of his size and grows to full size in 0.4 seconds.
    character.SetLocalScale(0.2f);
    Tweens::Scale(character, 1, 0.4).Eased(Ease::kOutCubic);
    controller.animator()->SetFloat("cycle_offset", Random::Range(0.0f, 1.0f));
    controller.StartFSM(request.npc_save_data.fsm_state, request.npc_save_data.fsm_target);
    _object_to_monitor_for_transparency->Raise(name(), &character);
    if (request.npc_save_data.is_lost)
        _lost_npc_spawned->Raise(name());
}

SceneObject& NPCSpawner::GetControllerObject(const Template* template_object, SceneObject* parent, Vec3 position,
                                             Vec3 scale) {
    SceneObject& taken = *ObjectPoolerDispatcher::GetPooler(template_object)->Get(parent);
    taken.SetPosition(position);
    taken.SetLocalScale(scale);
    return taken;
}

SceneObject& NPCSpawner::GetNPCCharacter(const Template* template_object, SceneObject* parent) {
    return *ObjectPoolerDispatcher::GetPooler(template_object)->Get(parent);
}

// The request is built only when the execution state has completed, which may be later than this
// call. Position and delay are therefore copied, while the house is read at that later moment. The
// delay counts from then.
void SpawnObjectNPC::Spawn(Vec3 position, float delay) {
    auto ask = [=, this] {
        NPCSpawnData request{.position = position, .template_ = _npc_data_template, .delay = delay};
        if (_use_house_controller)
            request.house_controller = _house_controller->Value();
        request.npc_save_data.is_lost = _is_lost;
        _spawn_event->Raise(name(), request);
    };
    // The lambda is tied to this object and runs under its own name in the execution state.
    _execution_state->HasCompleted(name(), {this, ask});
}

void SpawnObjectNPC::Fields(FieldList& field) {
    field("_spawn_event", _spawn_event);
    field("_npc_data_template", _npc_data_template);
    field("_use_house_controller", _use_house_controller);
    field("_is_lost", _is_lost);
    field("_house_controller", _house_controller);
    field("_execution_state", _execution_state);
}

// The pool is made here, so SpawnNPC and ReturnToPooler can be used only after creation.
void Spawner::Created() {
    _pooler = object().Add<ObjectPoolerWorld>();
    _pooler->Setup(_npc_template_object, &object());
}

SceneObject& Spawner::SpawnNPC(Vec3 position) {
    SceneObject& npc = *_pooler->Get(position, kNoRotation, true);
    npc.SetActive(true);
    return npc;
}

void Spawner::ReturnToPooler(SceneObject* npc) {
    _pooler->Return(npc);
}

ASSET_CLASS(SpawnObjectNPC);
