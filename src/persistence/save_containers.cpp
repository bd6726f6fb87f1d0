/*
 * Loads, checks, merges and writes the save containers. Each kind lists its fields once in
 * SaveFields, and the shared code walks that list for names, defaults, checks and the account
 * record. Time_last_saved and Save_Version are not in those lists, so the shared methods treat
 * them separately. An account record is taken only if its save version is higher or the load is
 * forced, and then a field that can't be read keeps its local value. The world container also
 * mends places and sizes, and the server container takes what it has already paid off the grants
 * in a record.
 */
#include "persistence/save_containers.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/core/rounding.h"

namespace {

// The server goes on promising a grant until it gets a newer record. So beside each grant stands what has been paid of
// it, and the save version of the record that it came with.
const std::string kGrant = "_to_grant";
// Goes behind the whole name of the grant: "gems_to_grant" has its paid amount in
// "gems_to_grant_paid". That name no longer ends in "_to_grant", so it isn't taken for a grant
// itself.
const std::string kPaid = "_paid";
const std::string kGrantsVersion = "grants_version";

constexpr float kHighest = 10;     // above the ground, or below
constexpr float kFarthest = 1000;  // beyond the edge of every map
constexpr float kSmallestScale = 0.01f, kLargestScale = 10;
constexpr float kLargestTurn = 1000;

bool IsNull(std::string_view json) {
    // For blank text the search gives npos, and substr would throw; the size instead gives an
    // empty view, which is not null.
    return json.substr(std::min(json.find_first_not_of(" \t\r\n"), json.size())).starts_with("null");
}

// Whether it lies on the map is for its loader to say: that only needs numbers that it can reckon with.
void MendPlace(const std::string& key, Vector3Simple& place) {
    if (std::abs(place.y) > kHighest) {
        Log::Warning(Format("The saved {0} is far off the ground, and is put back on it", key));
        place.y = 0;
    }
    // Sideways it is only limited, without a warning: 2500 becomes 1000, which is still beyond
    // every map, so the loader can tell that it is outside.
    place.x = std::clamp(place.x, -kFarthest, kFarthest);
    place.z = std::clamp(place.z, -kFarthest, kFarthest);
}

template <class Record>
void MendPlaces(DataByName<Record>& records) {
    for (auto& [key, record] : records.Value())
        MendPlace(key, record.position);
}

// It needs no cell, so nobody else would notice.
void MendLoot(const std::string& key, Vector3Simple& place) {
    MendPlace(key, place);
    // MendPlace has limited the coordinates by now, so one that was too far is exactly 1000 and
    // fails this test, while 999 passes.
    if (std::max(std::abs(place.x), std::abs(place.z)) < kFarthest)
        return;
    Log::Warning(Format("The saved {0} lies outside the map, and is put in its middle", key));
    place = {};
}

void MendScale(const std::string& key, float& scale) {
    // It asks for what is allowed, so that NaN, which fails both comparisons, also ends up as 1.
    if (scale >= kSmallestScale && scale <= kLargestScale)
        return;
    Log::Warning(Format("The saved {0} has an impossible size, and gets the usual one", key));
    scale = 1;
}

}  // namespace

UserDataTemplate::UserDataTemplate()
    : Time_last_saved("Time Last Saved", Clock::UtcNow()), Save_Version("Save Version", 0) {}
UserDataTemplate::~UserDataTemplate() = default;

bool UserDataTemplate::IsLoaded(Callback<> action) {
    if (_is_loaded)
        action();
    else
        _on_loaded.Add(std::move(action));
    return _is_loaded;
}

void UserDataTemplate::OnLoaded() {
    // Set before the actions run, so that one of them that calls IsLoaded again is served at once
    // and not put in the list that is just being run.
    _is_loaded = true;
    _on_loaded.Run();
}

void UserDataTemplate::Reset() {
    _is_loaded = false;
    _on_loaded.Clear();
}

// The pointers lead into this object and are good only as long as it lives. Their order is that of
// SaveFields, which LoadDefaults relies on.
std::vector<std::pair<const char*, SaveField*>> UserDataTemplate::AllFields() const {
    SaveFieldList list;
    const_cast<UserDataTemplate*>(this)->SaveFields(list);  // only tells where they are
    return std::move(list.fields);
}

// Has to be called from the constructor of each concrete container, because SaveFields is still
// pure virtual while the base is being built. A name given in a constructor stays:
// Saved_scene_objects is "Saved Objects", while npcs becomes "npcs".
void UserDataTemplate::NameFields() {
    for (auto& [name, field] : AllFields())
        if (field->_name.empty())
            field->_name = name;
}

void UserDataTemplate::SetDefaults() {
    for (auto& [name, field] : AllFields())
        field->SetDefault(true);
    Time_last_saved.SetDefault(true);
    Save_Version.SetDefault(true);
}

void UserDataTemplate::CheckData() {
    for (auto& [name, field] : AllFields())
        field->CheckData();
    // CheckData without an argument does nothing for a single value, so it must be told which
    // value counts as missing. The default is the time when this object was made.
    Time_last_saved.CheckData(DateTime::kMin);
    if (Save_Version.Value() < 0)
        Save_Version.SetDefault(true);
}

void UserDataTemplate::LoadDefaults(const UserDataTemplate& designed) {
    key = designed.key;
    auto fields = AllFields(), designed_fields = designed.AllFields();
    // The fields are paired by position, and a dictionary casts its partner to its own type. So
    // both containers must be of the same class.
    for (size_t i = 0; i < fields.size(); ++i)
        fields[i].second->PortDefaultValues(*designed_fields[i].second);
    Time_last_saved.PortDefaultValues(designed.Time_last_saved);
    Save_Version.PortDefaultValues(designed.Save_Version);
}

void UserDataTemplate::TakeWaiting(UserDataTemplate& replaced) {
    if (&replaced == this || replaced._on_loaded.empty())
        return;
    auto waiting = std::exchange(replaced._on_loaded, {});
    // The actions of the other object come after those that wait here already, bundled into one
    // that holds its own copy of them. Nothing runs them at this point, so this has to happen
    // before OnLoaded is called on this object.
    if (_on_loaded.empty())
        _on_loaded = std::move(waiting);
    else
        _on_loaded.Add([waiting] { waiting.Run(); });
}

void UserDataTemplate::IncrementSaveVersion() {
    // The sum is made as a double, because adding 1 to the highest int would overflow.
    Save_Version.SetValue(ToInt(Save_Version.Value() + 1.0));
}

// Only adds or replaces its own entries, named like "world1_doubles" for the key "world1", so
// containers with different keys can share one record. The time and the version go in only if they
// are marked for it, too.
void UserDataTemplate::SaveCloudSaveData(TextMap& record) {
    auto add = [&](const SaveField& field) {
        if (field.save_to_cloud)
            record[EntryName(field)] = field.ValueToJson();
    };
    for (auto& [name, field] : AllFields())
        add(*field);
    add(Time_last_saved);
    add(Save_Version);
}

bool UserDataTemplate::LoadCloudSaveData(const TextMap& record, bool force_cloud_download) {
    int version = Save_Version.Value();
    // The version is read straight into the field to compare it. With 12 here, a record with 12 or
    // 9 is refused and 12 is put back; 13 is taken. By force even 9 is taken, and the version then
    // is 9. A record without a readable version leaves 12 as it is, and so is refused unless
    // forced.
    LoadEntry(Save_Version, record);
    if (!force_cloud_download && Save_Version.Value() <= version) {
        Save_Version.SetValue(version);
        return false;
    }
    LoadEntry(Time_last_saved, record);
    for (auto& [name, field] : AllFields())
        LoadEntry(*field, record);
    return true;
}

// Stops at the first bad entry, and the fields read before it have changed by then. So use an
// object that can be thrown away when this fails.
void UserDataTemplate::LoadWholeRecord(const TextMap& record) {
    // ReadEntry passes over a missing entry in silence, so the version has to be asked for here.
    if (!record.Contains(EntryName(Save_Version)))
        throw JsonError(key + " has no save version");
    ReadEntry(Save_Version, record);
    ReadEntry(Time_last_saved, record);
    for (auto& [name, field] : AllFields())
        ReadEntry(*field, record);
}

void UserDataTemplate::ReadEntry(SaveField& field, const TextMap& record) const {
    const std::string* text = field.save_to_cloud ? record.Find(EntryName(field)) : nullptr;
    // A field that isn't marked for the account, or that the record doesn't have, keeps its value,
    // and that is no error.
    if (!text)
        return;
    if (IsNull(*text))  // it would be read as an empty one
        throw JsonError("a value is wanted, not null");
    field.ValueFromJson(*text);
}

void UserDataTemplate::LoadEntry(SaveField& field, const TextMap& record) const {
    try {
        ReadEntry(field, record);
    } catch (const JsonError& error) {  // the others may well be good
        Log::Warning(Format("{0} stays as it is on this device: {1}", EntryName(field), error.what()));
    }
}

void UserDataTemplate::Fields(FieldList& field) {
    field("key", key);
    field("Time_last_saved", Time_last_saved);
    field("Save_Version", Save_Version);
    // Here the fields go by the names of their members, while the account record uses their saved
    // names.
    for (auto& [name, its] : AllFields())
        field(name, *its);
}

UserDataPersistent::UserDataPersistent() : List_sessions("List Sessions") {
    NameFields();
}
UserDataPersistent::~UserDataPersistent() = default;

// A new member has to be listed here as well, or it gets no saved name and is left out of
// defaults, checks and saves.
void UserDataPersistent::SaveFields(SaveFieldList& field) {
    field("bools", bools);
    field("achievement_status", achievement_status);
    field("tutorial_states", tutorial_states);
    field("world_unlock_status", world_unlock_status);
    field("doubles", doubles);
    field("achievement_goal_progress", achievement_goal_progress);
    field("dates", dates);
    field("dates_list", dates_list);
    field("ad_history", ad_history);
    field("floats", floats);
    field("ints", ints);
    field("strings", strings);
    field("title_news_viewed", title_news_viewed);
    field("List_sessions", List_sessions);
    field("boosts", boosts);
    field("boost_last_purchased", boost_last_purchased);
    field("special_boost_last_offered", special_boost_last_offered);
    field("boost_increase_multipliers", boost_increase_multipliers);
    field("vector3s", vector3s);
    field("skins_current", skins_current);
    field("skins_unlocked", skins_unlocked);
}

UserDataWorld::UserDataWorld()
    : Saved_scene_objects("Saved Objects"),
      Idle_income_rates("Idle Income Rates", {1, 1, 1, 1}),
      tilled_plots("plots") {
    NameFields();
}
UserDataWorld::~UserDataWorld() = default;

// Leaves out the base's version on purpose of the count: a world at save 40 goes on to 41, where
// the base would start again from 0. Time_last_saved stays too.
void UserDataWorld::SetDefaults() {
    for (auto& [name, field] : AllFields())
        field->SetDefault(true);
}

void UserDataWorld::CheckData() {
    for (auto& [name, field] : AllFields())
        field->CheckData();
    // Comes after the fields' own checks, so that default entries added there are looked at as
    // well.
    MendPlaces(npcs);
    MendPlaces(buildings);
    MendPlaces(nodes);
    MendPlaces(seeds);
    MendPlaces(queued_flora);
    MendPlaces(flora);
    MendPlaces(tilled_plots);
    for (auto& [name, pickup] : loot.Value())
        if (pickup.position)
            MendLoot(name, *pickup.position);
    for (auto& [name, node] : nodes.Value()) {
        // A node with nothing left may keep any scale, even 0.
        if (node.current_value > 0)
            MendScale(name, node.scale_factor);
        // Negated so that a rotation with NaN in it, for which no comparison holds, is dropped
        // like one that is too large.
        if (node.rotation && !(glm::length(node.rotation->ToVector3()) < kLargestTurn))
            node.rotation.reset();
    }
}

void UserDataWorld::SaveFields(SaveFieldList& field) {
    field("bools", bools);
    field("achievement_status", achievement_status);
    field("doubles", doubles);
    field("achievement_goal_progress", achievement_goal_progress);
    field("dates", dates);
    field("flora_research", flora_research);
    field("floats", floats);
    field("ints", ints);
    field("ints_prestige", ints_prestige);
    field("analytics", analytics);
    field("idle_attributes", idle_attributes);
    field("strings", strings);
    field("Saved_scene_objects", Saved_scene_objects);
    field("Idle_income_rates", Idle_income_rates);
    field("npcs", npcs);
    field("buildings", buildings);
    field("nodes", nodes);
    field("seeds", seeds);
    field("queued_flora", queued_flora);
    field("flora", flora);
    field("tilled_plots", tilled_plots);
    field("inventory", inventory);
    field("quests", quests);
    field("quest_storage", quest_storage);
    field("loot", loot);
    field("weekly_quest_data", weekly_quest_data);
    field("minigames", minigames);
    field("minigame_spawn_data", minigame_spawn_data);
    field("flora_analytics", flora_analytics);
    field("boosts", boosts);
    field("boost_last_purchased", boost_last_purchased);
    field("special_boost_last_offered", special_boost_last_offered);
    field("boost_increase_multipliers", boost_increase_multipliers);
    field("vector3s", vector3s);
}

UserDataServerSide::UserDataServerSide() : data_download_required("Data Download Required", false) {
    NameFields();
}
UserDataServerSide::~UserDataServerSide() = default;

void UserDataServerSide::SaveCloudSaveData(TextMap& record) {
    // Cleared before the record is written. Otherwise the uploaded record would still demand to
    // win at the next load.
    data_download_required.SetValue(false);
    UserDataTemplate::SaveCloudSaveData(record);
}

bool UserDataServerSide::LoadCloudSaveData(const TextMap& record, bool force_cloud_download) {
    if (const std::string* text = record.Find(EntryName(data_download_required))) {
        try {
            // The record's word replaces the caller's in both directions: false in the record also
            // cancels a forced download.
            force_cloud_download = Json::Read<bool>(*text);
        } catch (const JsonError&) {  // then the caller decides
        }
    }
    // A copy, made before the load overwrites the amounts: what has been paid is known only here.
    const auto known = doubles;
    if (!UserDataTemplate::LoadCloudSaveData(record, force_cloud_download))
        return false;
    // Unchanged amounts have had the payments taken off already; doing it again would count them
    // twice.
    if (doubles.Value() == known.Value())
        return true;
    // Payments count only against the record that they belong to. Say 50 came with version 7 and
    // was paid: version 7 loaded again by force gives 50 - 50 = 0, or 30 if it now promises 80.
    // With version 8 the paid amount starts at 0 and the whole promise is due.
    bool is_known_record = known.Get(kGrantsVersion) == Save_Version.Value();
    for (auto& [name, amount] : doubles.Value()) {
        if (!name.ends_with(kGrant))
            continue;
        double paid = is_known_record ? known.Get(name + kPaid) : 0;
        // With 50 paid and only 30 promised, this gives 0 and not -20.
        amount = std::max(amount - paid, 0.0);
        doubles.Set(name + kPaid, paid);
        doubles.Set(kGrantsVersion, Save_Version.Value());
    }
    return true;
}

// Wants the full name, with "_to_grant" at its end, or a later load won't find the payment. A
// promise of 50 is returned once, leaving 0 and adding 50 to the paid amount; a second call
// returns 0, as does an unknown name. Only the container in memory changes.
double UserDataServerSide::PayGrant(const std::string& name) {
    double amount = std::exchange(doubles.Value()[name], 0);
    doubles.Value()[name + kPaid] += amount;
    return amount;
}

void UserDataServerSide::SaveFields(SaveFieldList& field) {
    field("data_download_required", data_download_required);
    field("bools", bools);
    field("doubles", doubles);
}

template <class T>
UserDataContainer<T>::UserDataContainer() : data(std::make_shared<T>()) {}

template <class T>
void UserDataContainer<T>::Fields(FieldList& field) {
    field("data", data);
    field("backend_is_public", backend_is_public);
}

// The template's members are defined in this file, so every kind of container needs a line here,
// or the program won't link.
template class UserDataContainer<UserDataPersistent>;
template class UserDataContainer<UserDataWorld>;
template class UserDataContainer<UserDataServerSide>;

ASSET_CLASS(UserDataPersistentContainer);
ASSET_CLASS(UserDataWorldContainer);
ASSET_CLASS(UserDataServerSideContainer);
