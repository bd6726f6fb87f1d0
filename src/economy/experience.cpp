/*
 * Keeps two sums of experience, one for a lifetime and one within the present level, while the
 * level itself lives in an IdleAttribute. Gains raise both sums; a level takes its price from the
 * second only. Loading rebuilds level and remainder from the lifetime sum. A world system checks
 * for a level at each gain, whereas the player's collects gains from gold until the manager
 * refreshes it.
 */
#include "economy/experience.h"

#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/core/rounding.h"
#include "engine/data/asset_copies.h"
#include "framework/loggers.h"

namespace {

constexpr const char* kLifetime = "_lifetime_xp";

}  // namespace

Color XPSystemColors::GetColor(int rank) const {
    return colors.empty() ? Color() : colors[size_t(std::clamp(rank, 0, int(colors.size()) - 1))];
}

// Spreads the ranks over the palette: with five colours, rank 5 of 10 gives 0.5 * 4 = 2, the third
// colour.
Color XPSystemColors::GetColorTier(int rank, int max_rank) const {
    return GetColor(ToInt(float(rank) / float(max_rank) * float(int(colors.size()) - 1)));
}

int XPSystem::curr_level() const {
    return _xp_idle_attribute->curr_tier_curr_level();
}

// This is the attribute's curr_cost(), the same price that LoadCascadeCost climbs by. If the two
// differed, a load would give another level than play did.
double XPSystem::next_cost() const {
    return _xp_idle_attribute->curr_cost();
}

float XPSystem::progress_to_level() const {
    return _xp_idle_attribute->CanLevelUp() ? float(_curr_xp / next_cost()) : 1;
}

void XPSystem::Add(double value) {
    _curr_xp += value;
    _lifetime_xp += value;
}

void XPSystem::CheckLevelUp() {
    if (_xp_idle_attribute->CanLevelUp() && _curr_xp >= next_cost())
        LevelUp();
}

void XPSystem::LevelUp() {
    // The price has to be taken before the attribute moves, because next_cost() depends on its
    // level.
    _curr_xp -= next_cost();
    _xp_idle_attribute->LevelUp();
}

void XPSystem::Refresh() {
    CheckLevelUp();
    action_on_change.Run();
}

void XPSystem::LoadLifetime(double lifetime_xp) {
    if (lifetime_xp < 0) {
        Log::Warning(Format("{0} was saved with experience {1}", _key, lifetime_xp), this);
        lifetime_xp = 0;
    }
    _lifetime_xp = lifetime_xp;
    // The climb starts again from the first level, so loading twice does no harm to the sums. Each
    // level climbed also raises the attribute's own level-up events.
    _curr_xp = _xp_idle_attribute->LoadCascadeCost(lifetime_xp);
    action_on_change.Run();
}

void XPSystem::Fields(FieldList& field) {
    field("_key", _key);
}

void XPSystemPersistent::Load() {
    const double saved = _user_data_persistent_container->data->doubles.Get(_key + kLifetime);
    Log::Message(Format("{0} Loading lifetime: {1}", this, saved), this);
    LoadLifetime(saved);
}

void XPSystemPersistent::Save() const {
    Log::Message(Format("{0} Saving lifetime: {1}", this, lifetime_xp()), this);
    _user_data_persistent_container->data->doubles.Set(_key + kLifetime, lifetime_xp());
}

void XPSystemPersistent::Fields(FieldList& field) {
    XPSystem::Fields(field);
    // The base class leaves this field out, since a world system fills it with a copy when it
    // loads.
    field("_xp_idle_attribute", _xp_idle_attribute);
    field("_user_data_persistent_container", _user_data_persistent_container);
}

int XPSystemWorld::curr_value() const {
    return ToInt(_xp_idle_attribute->curr_value());
}

int XPSystemWorld::GetCascadeLevel() const {
    return _xp_idle_attribute->GetCascadeLevel();
}

Color XPSystemWorld::GetColor() const {
    return _xp_system_colors->GetColorTier(curr_level(), _xp_idle_attribute->curr_tier_max_level());
}

void XPSystemWorld::Add(double value) {
    XPSystem::Add(value);
    Refresh();
}

void XPSystemWorld::LevelUp() {
    XPSystem::LevelUp();
    action_on_level_up.Run();
}

void XPSystemWorld::Load() {
    LoadFrom(KeyWith(""));
}

void XPSystemWorld::LoadWithKey(const std::string& key_modifier) {
    _key_modifier = key_modifier;
    LoadFrom(GetKey());
}

void XPSystemWorld::LoadFrom(const std::string& key) {
    // The copy must exist before LoadLifetime climbs it. Until then the attribute may be null, and
    // the level and cost getters can't be used.
    _xp_idle_attribute = AssetCopies::For(*this, _xp_idle_attribute_template);
    LoadLifetime(_user_data_world_container->data->doubles.Get(key));
}

void XPSystemWorld::SaveToWorld(UserDataWorldContainer* world) const {
    world->data->doubles.Set(GetKey(), lifetime_xp());
}

// Key "worker" with modifier "3" gives "worker_3_lifetime_xp", and without a modifier
// "worker_lifetime_xp". Saves are found by this form.
std::string XPSystemWorld::KeyWith(const std::string& key_modifier) const {
    return _key + (key_modifier.empty() ? "" : "_" + key_modifier) + kLifetime;
}

void XPSystemWorld::Fields(FieldList& field) {
    XPSystem::Fields(field);
    field("_xp_idle_attribute_template", _xp_idle_attribute_template);
    field("_user_data_world_container", _user_data_world_container);
    field("_xp_system_colors", _xp_system_colors);
    field.Optional("_logger", _logger);
}

void XPSystemManager::Started() {
    _xp_system_persistent_player->Load();
    _is_loaded = true;
    _player_gold->on_currency_changed.Add(_xp_system_persistent_player, &XPSystem::Add);
}

void XPSystemManager::Destroyed() {
    _player_gold->on_currency_changed.Remove(_xp_system_persistent_player, &XPSystem::Add);
}

void XPSystemManager::Save() {
    if (_is_loaded)  // or a save in the world's very first frame would wipe out the experience
        _xp_system_persistent_player->Save();
}

void XPSystemManager::Refresh() {
    // The flag lets many calls before the routine wakes share one routine.
    if (!std::exchange(_is_refreshing, true))
        StartRoutine(TakeEarnedLevels());
}

Routine XPSystemManager::TakeEarnedLevels() {
    co_await Wait::Frame();  // gold tells of a change before it says how much
    // Cleared before the work, so that a refresh asked for by a listener during it starts a new
    // routine and is not lost.
    _is_refreshing = false;
    XPSystem& track = *_xp_system_persistent_player;
    // With 30 experience and prices of 10, 12 and 15, two levels are taken and 8 is left.
    // Listeners to action_on_change hear once, from the Refresh after the loop.
    while (track._xp_idle_attribute->CanLevelUp() && track.curr_xp() >= track.next_cost())
        track.LevelUp();
    track.Refresh();
}

ASSET_CLASS(XPSystemColors);
ASSET_CLASS(XPSystemList);
ASSET_CLASS(XPSystemPersistent);
ASSET_CLASS(XPSystemWorld);
