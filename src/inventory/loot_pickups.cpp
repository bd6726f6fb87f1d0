/*
 * Spawns, shows, saves and collects loot by way of pooled objects. LootManager takes a holder and
 * a visual from their pools, sets up the holder's LootController and adds it to the shared list,
 * which name placement, save keys and collection all read. LootCollectionManager raises an event
 * for a tapped pickup and its neighbours; LootManager::CollectLoot takes such a payload, checks
 * for room and lets the controller play its exit, whose end calls back to return the objects. A
 * record's key is the name of the pickup's object, so a pickup that already has a record needs
 * Load right after SpawnLootAt.
 */
#include "inventory/loot_pickups.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/core/random.h"
#include "engine/core/text.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/render/line_renderer.h"
#include "engine/render/sprite.h"
#include "framework/number_display.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "inventory/inventory_requests.h"
#include "inventory/inventory_space.h"
#include "persistence/save_containers.h"
#include "ui/panels/panels.h"
#include "ui/view/face_camera.h"

namespace {

// Keeps only kind, ground position and count. Height is dropped because a pickup may be saved in
// mid-hop, and AnimateIn brings it down to 0 anyway.
LootSaveData RecordOf(const Loot& loot, Vec3 position) {
    return {loot.data()->key, Vector3Simple(position.x, 0, position.z), loot.count()};  // where its hop ends
}

// Null without a template, so a kind that lacks a visual or a beam needs no special case before
// the call. Callers activate the object themselves once it is set up.
SceneObject* TakeFromPool(const Template* pooled, Vec3 position, Quat rotation, SceneObject& parent) {
    return pooled ? ObjectPoolerDispatcher::GetPooler(pooled)->Get(position, rotation, &parent) : nullptr;
}

// Only for objects that came out of a pool: the pooler is found by the template they were made
// from and is dereferenced unchecked.
ObjectPoolerWorld& PoolOf(const SceneObject& pooled) {
    return *ObjectPoolerDispatcher::GetPooler(pooled.made_from());
}

}  // namespace

// --- One pickup

void LootController::Setup(const Loot& loot, SceneObject* visual_object, Callback<> action_on_return, Camera* camera,
                           bool animate) {
    _action_on_return = std::move(action_on_return);
    _loot = loot;
    _visual_object = visual_object;
    // The controller is reused from the pool, so the marks of its last pickup must go. Otherwise
    // CollectLoot would return at once and Save would skip it.
    _collected = _has_name = false;
    // A zero scale counts as not set and becomes 1. It is written each time because the visual is
    // pooled too.
    if (const Vec3 scale = loot_data()->visual_template_scale; visual_object)
        visual_object->SetLocalScale(scale == Vec3(0) ? Vec3(1) : scale);

    _world_space_canvas->SetEnabled(_show_text);
    _face_camera->SetCamera(camera);
    _canvas_group_controller->SetActive(false, true);
    const std::string count = DisplayNumberConverter::ConvertNumber(loot.count(), 10);
    _text->SetText((loot.count() > 1 ? "<b>(" + count + ")</b> " : "") + loot.GetDisplayName());
    // The capsule's height includes its two round ends, so they are added to the text: a name 100
    // wide with a radius of 10 gives 120. PlaceName later uses this height as the width of the
    // name.
    _name_reach->SetHeight(_text->ContentSize(RichText::kAnyWidth).x + 2 * _name_reach->radius());

    if (animate) {
        AnimateIn();
    } else {
        object().SetLocalScale(_default_scale);
        ShowLootHighlights();
    }
}

void LootController::Save() {
    // Once collected, a late save must not bring back the record that CollectLoot removed.
    if (!_collected)
        _user_data_world_container->data->loot.Set(GetSaveKey(), RecordOf(_loot, object().position()));
}

void LootController::CollectLoot() {
    // Sets the mark and tests it in one step, so a second call can't pay out the same loot again.
    if (std::exchange(_collected, true))
        return;
    FloatingCombatTextManager::GetFloatingCombatText(
        object().position() + Vec3(0, 0.4f, 0), CollectionText(),
        _loot.is_boosted() ? _floating_combat_text_settings_boosted : _floating_combat_text_settings);
    _user_data_world_container->data->loot.Remove(GetSaveKey());
    _loot.CollectLoot();
    AnimateOut();
}

// The kind's own sprite name wins; otherwise the icon's name in lower case is used. The number is
// the worth of the whole stack rather than its count, and boosted loot gets an exclamation mark.
std::string LootController::CollectionText() const {
    std::string sprite = loot_data()->floating_combat_sprite_override;
    if (const Sprite* icon = _loot.GetIcon(); sprite.empty() && icon)
        sprite = ToLower(icon->name());
    return "+" + DisplayNumberConverter::ConvertNumber(loot_data()->GetWorth(_loot.count()), 10) +
           (_loot.is_boosted() ? "!" : "") + " <sprite name=\"" + _sprite_sheet_menu_prepend + sprite + "\">";
}

// Shares are relative to the default scale, so 1 is the normal size: with a default of 0.5, a
// share of 1.2 ends at 0.6.
Tween LootController::ScaleTo(float share, double seconds) {
    return Tweens::Scale(object(), share * _default_scale, seconds).Eased(Ease::kInOutCubic);
}

// Grows from nothing while it flies. The scale steps take 0.45 seconds and the sideways moves
// 0.55, so with a beam delay of 0.2 the highlights come about 0.75 seconds after the start. With a
// reach of 0.75, x and z each end at most 0.75 from the end of the hop.
void LootController::AnimateIn() {
    KillAnimations();
    object().SetLocalScale(0);
    const Vec3 end = object().position() + _hop;
    const float reach = _random_movement_x_z_magnitude;
    const float peak = Random::Range(_random_movement_y_lower_bound, _random_movement_y_upper_bound);
    Sequence hop;
    hop.Append(ScaleTo(1, 0.25)).Append(ScaleTo(1.2f, 0.1)).Append(ScaleTo(1, 0.1));
    hop.Insert(0, Tweens::Y(object(), peak, 0.35)).Insert(0.25, Tweens::Y(object(), 0, 0.2));
    hop.Insert(0, Tweens::X(object(), end.x + Random::Range(-reach, reach), 0.55));
    hop.Insert(0, Tweens::Z(object(), end.z + Random::Range(-reach, reach), 0.55));
    _entrance_animation =
        hop.Interval(double(_delay_before_loot_beam_spawn)).Call(this, &LootController::ShowLootHighlights);
}

// Reached at the end of the hop, or straight from Setup for loot that is not animated. In the
// second case the holder is still inactive and not yet in the shared list.
void LootController::ShowLootHighlights() {
    SpawnLootBeam();
    if (!_show_text)
        return;
    PlaceName();
    // No routine: it may still sleep.
    Sequence delay;
    _label_delay = delay.Interval(double(_text_delay))
                       .Call(_canvas_group_controller.get(), &CanvasGroupController::SetActiveFromInspector, true);
}

// Starts at the usual place and moves below each name in the way until none is left. With a radius
// of 6 a line is 20: a name 5 above pushes this one down by 15 and is then 20 away, beyond the
// limit of 19. Each step goes down by more than 1, so the search ends. Distances are measured from
// the canvas object, which therefore has to move along with the name.
void LootController::PlaceName() {
    SceneObject &name = _name_reach->object(), &label = _world_space_canvas->object();
    name.SetLocalPosition(_name_location);
    _has_name = true;
    const float line = 2 * _name_reach->radius() + 8;
    auto from_here_to = [&](const LootController& other) {
        return label.ToOwn(other._name_reach->object().position());
    };
    auto is_in_the_way = [&](const LootController* other) {
        // Names not placed yet still have to find their own spot, and collected ones are about to
        // vanish, so neither blocks. The test for itself matters after a hop, when this pickup is
        // already listed.
        if (!other || other == this || !other->_has_name || other->_collected)
            return false;
        const Vec3 apart = from_here_to(*other);
        // The capsules lie on their side, so their heights are widths here, and two names touch
        // when their centres are closer than half of both together.
        return std::abs(apart.x) < (_name_reach->height() + other->_name_reach->height()) / 2 &&
               std::abs(apart.y) < line - 1;
    };
    const auto& finds = _shared_loot_controllers->value;
    auto next_in_the_way = [&] { return std::ranges::find_if(finds, is_in_the_way); };
    for (auto other = next_in_the_way(); other != finds.end(); other = next_in_the_way())
        name.SetPosition(label.ToWorld({0, from_here_to(**other).y - line, 0}));
}

void LootController::SpawnLootBeam() {
    const LootData& kind = *loot_data();
    _loot_beam =
        TakeFromPool(kind.loot_beam_template, kind.loot_beam_offset + _loot_beam_spawn_location, kNoRotation, object());
    if (!_loot_beam)
        return;
    // The width is worked out from the template, not from this beam, which may still have the
    // width of its last use. A template width of 0.2 and a factor of 2 give 0.4 every time, where
    // the beam's own width would grow with each reuse.
    if (auto* line = _loot_beam->Get<LineRenderer>())
        line->SetWidth(kind.loot_beam_template->Get<LineRenderer>()->width() * kind.loot_beam_width);
    _loot_beam->SetLocalScale(_loot_beam_scale * Vec3(1, kind.loot_beam_y_scale_factor, 1));
    _loot_beam->SetActive(true);
}

// Clears the reference before the return, so a second call does nothing.
void LootController::ReturnLootBeam() {
    if (SceneObject* beam = std::exchange(_loot_beam, nullptr))
        PoolOf(*beam).Return(beam);
}

void LootController::OnMouseButtonDown() {
    _entrance_animation.Complete();  // or it would hang in the air
    KillAnimations();
    _click_animation = ScaleTo(0.95f, 0.1);
}

// A quick tap ends before the 0.1 second squeeze does. The bounce then waits for it instead of
// cutting it off.
void LootController::OnMouseButtonUp() {
    if (_click_animation.IsAlive())
        _click_animation.OnComplete(this, &LootController::PressAnimation);
    else
        PressAnimation();
}

void LootController::PressAnimation() {
    _entrance_animation.Complete();
    KillAnimations();
    Sequence bounce;
    _click_animation = bounce.Append(ScaleTo(1.05f, 0.1)).Append(ScaleTo(1, 0.1));
}

// The label delay is killed here because KillAnimations leaves it alone, so that a mere press
// doesn't cost the pickup its name. The beam goes back on its own, as it belongs to another pool
// than the holder it hangs on. After 0.4 seconds Return tells the manager.
void LootController::AnimateOut() {
    KillAnimations();
    _label_delay.Kill();
    ReturnLootBeam();
    Sequence shrink;
    shrink.Append(ScaleTo(1.1f, 0.15)).Append(ScaleTo(0, 0.25));
    _exit_animation = shrink.OnComplete(this, &LootController::Return);
}

void LootController::KillAnimations() {
    for (Tween* animation : {&_entrance_animation, &_click_animation, &_exit_animation})
        animation->Kill();
}

// --- All of them

int SharedLootControllers::GetNumActiveControllersOfType(const LootData* loot_data) const {
    return int(GetActiveControllersOfType(loot_data).size());
}

// Compares keys, not addresses. The kind must not be null.
std::vector<Ref<LootController>> SharedLootControllers::GetActiveControllersOfType(const LootData* loot_data) const {
    return GetActiveControllersOfType(loot_data->key);
}

std::vector<Ref<LootController>> SharedLootControllers::GetActiveControllersOfType(const std::string& key) const {
    std::vector<Ref<LootController>> found;
    for (const Ref<LootController>& pickup : value)
        if (pickup && pickup->GetLootDataKey() == key)
            found.push_back(pickup);
    return found;
}

void LootManager::SpawnLoot(const Payload& request) {
    if (const auto* wanted = request.As<LootSpawnRequest>())
        SpawnAfter(wanted->delay, wanted->loot, wanted->position);
}

// The base position is read when the request comes in, not when the delay is over.
void LootManager::SpawnLootAtBase(const Payload& request) {
    if (const auto* wanted = request.As<LootAtBaseRequest>())
        SpawnAfter(wanted->delay, wanted->loot, _house_loot_position->Value());
}

void LootManager::SpawnAfter(float delay, const Loot& loot, Vec3 position) {
    if (delay <= 0) {
        SpawnLootAt(loot, position, Vec3(0), true);
        return;
    }
    // It is the player's from now on, also if the game ends before it has appeared.
    const std::string save_key = _loot_controller_template->name() + "-" + Random::NewId().substr(0, 8);
    _user_data_world_container->data->loot.Set(save_key, RecordOf(loot, position));
    _delayed_keys.insert(save_key);
    // Loot, position and key are captured by value, since the request is gone when the delay ends.
    // The key leaves the delayed set and becomes the pickup's name in the same call, so
    // GetSaveKeys never misses it in between.
    RoutineHelpers::DoAfterDelay(this, delay, [=, this] {
        _delayed_keys.erase(save_key);
        SpawnLootAt(loot, position, Vec3(0), true).Load(save_key);
    });
}

std::unordered_set<std::string> LootManager::GetSaveKeys() const {
    std::unordered_set<std::string> keys = _delayed_keys;
    for (const Ref<LootController>& pickup : _shared_loot_controllers->value)
        keys.insert(pickup->GetSaveKey());
    return keys;
}

// The loot must have a kind, as its data is read unchecked. Setup runs before activation, so
// nothing of the holder's last use is shown.
LootController& LootManager::SpawnLootAt(const Loot& loot, Vec3 position, Vec3 rotation, bool animate) {
    SceneObject* holder = TakeFromPool(_loot_controller_template, position, kNoRotation, object());
    holder->SetLocalScale(1);  // it went back shrunk to nothing
    SceneObject* visual =
        TakeFromPool(loot.GetVisualTemplate(), loot.data()->visual_template_offset, FromEuler(rotation), *holder);
    auto& pickup = *holder->Get<LootController>();
    pickup.Setup(loot, visual, {this, [this, holder, visual = Ref(visual)] { ReturnLoot(holder, visual); }}, _camera,
                 animate);
    holder->SetActive(true);
    if (visual)
        visual->SetActive(true);
    _shared_loot_controllers->value.Add(pickup);
    return pickup;
}

// Without room the pickup stays listed and uncollected and can be tapped again. The key can still
// be read after the collection, because the holder goes back to its pool only after the exit
// animation.
void LootManager::CollectLoot(const Payload& payload) {
    auto* pickup = payload.As<LootController>();
    if (!pickup || pickup->collected())
        return;
    if (!pickup->CanCollectLoot())
        return ShowOutOfSpace(_td_menu_title_inventory, _td_out_of_space,
                              Format(" ({0})", pickup->NumInventorySpaceRequired()));
    _shared_loot_controllers->value.Remove(pickup);
    pickup->CollectLoot();
    _loot_collected->Raise(name());
    _loot_collected_string->Raise(name(), pickup->GetLootDataKey());
}

void LootManager::CollectWhatLasts() {
    // Works on a copy, since CollectLoot takes pickups out of the shared list while this loop
    // runs.
    const std::vector<Ref<LootController>> pickups = _shared_loot_controllers->value.GetList();
    for (LootController* pickup : pickups)
        if (pickup && pickup->loot_data()->outlasts_prestige)
            CollectLoot(pickup);
}

// Also unlists a pickup that returns without having been collected. The visual goes back
// separately, or the next loot to use this holder would find it still attached.
void LootManager::ReturnLoot(SceneObject* pickup, SceneObject* visual_object) {
    _shared_loot_controllers->value.Remove(pickup->Get<LootController>());
    for (SceneObject* pooled : {visual_object, pickup})
        if (pooled)
            PoolOf(*pooled).ReturnAfterDelay(pooled, _return_delay);
}

void LootLoader::Load() {
    _user_data_world_container->data->IsLoaded({this, &LootLoader::LoadLoot});
}

void LootLoader::LoadLoot() {
    const auto records = _user_data_world_container->data->loot.Value();
    // A delayed spawn writes its record before it appears, so without this check such loot would
    // be created twice.
    const auto present = _loot_manager->GetSaveKeys();  // dropped while the world was loading
    for (const auto& [save_key, record] : records) {
        if (present.contains(save_key))
            continue;
        LootData* kind = _valid_loot_list->Find(record.loot_data_key);
        // Records that can't be placed are logged and passed over, but not deleted from the save.
        if (!kind)
            Log::Warning(
                Format("{0} Loot not found in valid loot list {1} {2}", this, record.loot_data_key, record.count),
                this);
        else if (!record.position || record.count <= 0)
            Log::Warning(Format("{0} Left out {1}, which has no place or no count", this, save_key), this);
        else
            _loot_manager->SpawnLootAt({kind, record.count}, record.position->ToVector3(), Vec3(0), false)
                .Load(save_key);
    }
    _loot_loaded->Raise(name());
}

// --- Picking them up

void LootCollectionManager::CollectLoot(const Payload& pickup) {
    auto* tapped = pickup.As<LootController>();
    if (!tapped || tapped->collected())
        return;
    // The tapped pickup goes first, whatever the radius. A radius of 0.001 or less turns off the
    // search for neighbours.
    _collect_loot->Raise(name(), tapped);
    if (_collection_radius->Value() <= 0.001f)
        return;
    int found = Physics::FindInSphere(tapped->object().position(), _collection_radius->Value(), _layer, _colliders);
    // Only the first found entries belong to this search; the rest of the buffer may date from an
    // earlier one. A pickup with two colliders can be announced twice, and so can the tapped one,
    // so receivers must ignore what is already collected, as LootManager::CollectLoot does.
    for (Collider* collider : std::span(_colliders).first(size_t(found))) {
        auto* near = collider->object().GetAbove<LootController>();
        if (!near)
            break;
        _collect_loot->Raise(name(), near);
    }
}

std::vector<InteractionData> LootInteractionManager::GetInteractionData(const TappedObjects& objects,
                                                                        InteractionModeType type) {
    std::vector<InteractionData> candidates = SceneObjectInteractionManager::GetInteractionData(objects, type);
    // Can only take automatic interaction away, never grant it. A hit on the object that carries
    // the controller keeps its flag; a hit elsewhere, such as on the name, keeps it only if the
    // loot fits.
    for (InteractionData& candidate : candidates)
        candidate.auto_interact &=
            candidate.game_object->Get<LootController>() || GetScript(candidate.game_object)->CanCollectLoot();
    return candidates;
}

void LootInteractionManager::HandleObjectTapped(LootController& pickup, const InteractionModeAction& action) {
    if (!IsInteractionAllowed(pickup))
        return;
    _loot_controller = pickup;
    pickup.OnMouseButtonUp();
    Announce(&pickup, action);
}

void LootInteractionManager::HandleObjectPressed(LootController& pickup, const InteractionModeAction&) {
    if (!pickup.collected())
        pickup.OnMouseButtonDown();
}

ASSET_CLASS(SharedLootControllers);
