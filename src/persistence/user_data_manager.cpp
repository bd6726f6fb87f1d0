/*
 * Loads, merges, saves and resets the player's data: one persistent container, one server-side
 * container and one per world, plus the world being played. LoadAll reads the files, merges the
 * account's records and pays promised grants; LoadUserDataWorld then makes one world current. Both
 * must have run before SaveData writes anything. Files that must agree go into one SaveBatch,
 * while records for the account leave through _send_cloud_save_data. _unsent_worlds tracks which
 * worlds the account may not hold yet, and _worlds_are_unwritten marks memory as newer than the
 * files.
 */
#include "persistence/user_data_manager.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/device/files.h"
#include "engine/device/preferences.h"
#include "engine/platform/backend.h"
#include "framework/event_channels.h"
#include "persistence/save_containers.h"
#include "persistence/save_files.h"
#include "persistence/update_user_data_request.h"

namespace {

const std::string kFirstWorld = "world_1";
const std::string kDeviceSaveWins = "device_save_wins";

// For "lumen" and "world_1" this gives world_1_lumen_to_grant, the key of the promise in the
// server-side doubles.
std::string GrantName(const std::string& currency, const std::string& world_key) {
    return world_key + "_" + currency + "_to_grant";
}

template <class Container>
UpdateUserDataRequestData RecordOf(const Container& container) {
    TextMap record;
    container.data->SaveCloudSaveData(record);
    return {{container.data->key, JSONLoader::ToJson(record)},
            container.backend_is_public ? RecordPermission::kPublic : RecordPermission::kPrivate};
}

bool AreOfOneSave(const UserDataTemplate& data, const TextMap& record) {
    const std::string* version = record.Find(data.key + "_" + data.Save_Version.name());
    return version && *version == data.Save_Version.ValueToJson();
}

}  // namespace

void UserDataManager::Reset() {
    // With both flags off, SaveData refuses to write until LoadAll and LoadUserDataWorld have run,
    // so the emptied data can't replace a file.
    _is_user_data_loaded = false;
    _is_world_loaded = false;
    _persistent_container->data->Reset();
    _curr_data_world_container->data->Reset();
}

void UserDataManager::Load(const BackendRecords* records, bool force_cloud_download) {
    LoadAll(false, records, force_cloud_download);
}

void UserDataManager::ResetDataAll() {
    auto log = [this](const char* when) {
        Log::Message(name() + when + JSONLoader::ToJson(*_persistent_container->data), this);
    };
    log("(0) ");
    Reset();
    LoadAll(true, nullptr, false);
    // From here on LoadAll passes no account records to the player and the worlds, so the old save
    // there can't undo the reset. HandleUploaded ends this.
    SetDeviceSaveWins(true);
    log("(1) ");
}

void UserDataManager::SetDeviceSaveWins(bool wins) {
    if (Preferences::GetInt(kDeviceSaveWins) != int(wins))
        Preferences::Set(kDeviceSaveWins, int(wins));
}

void UserDataManager::LoadAll(bool reset_data, const BackendRecords* records, bool force_cloud_download) {
    _is_world_loaded = false;  // the present one must not be written over what comes now
    _worlds_are_unwritten = false;
    try {
        FileMoves::CompleteLast();
    } catch (const FileError& error) {
        Log::Error(error.what(), this);
    }

    // Must come before the preference is read, or the records that were asked for would be left
    // out.
    if (force_cloud_download)
        SetDeviceSaveWins(false);
    const bool device_save_wins = Preferences::GetInt(kDeviceSaveWins);
    const BackendRecords* players_records = device_save_wins ? nullptr : records;
    const bool is_given_up = force_cloud_download && records && HoldsSave(*records);

    bool is_as_saved = !is_given_up;
    auto load = [&](auto& data, const BackendRecords* its_records) {
        if (reset_data)
            data->SetDefaults();
        // The &= doesn't short-circuit, so the file is read even after an earlier container
        // differed. With reset_data nothing is read and is_as_saved turns false, which has all
        // files written below.
        is_as_saved &= !reset_data && Read(data);
        if (is_given_up)
            GiveUp(*data, *records);
        is_as_saved &= !Merge(*data, its_records, force_cloud_download);
    };

    auto& persistent = _persistent_container->data;
    load(persistent, players_records);
    persistent->CheckData();
    persistent->OnLoaded();

    for (UserDataWorldContainer* world : _data_world_containers) {
        if (world->data->Save_Version.Value() == 0)  // as the designer made it
            world->data->SetDefaults();
        // Counts as unsent until Merge finds the account's record at the same version. With
        // version 12 here and 9 in a record that isn't taken, the key stays and SendOtherWorlds
        // sends the world.
        _unsent_worlds.insert(world->data->key);
        load(world->data, players_records);
        if (world->data->Save_Version.Value() == 0 && !device_save_wins)  // he has never been there
            _unsent_worlds.erase(world->data->key);
    }

    auto& server_side = _server_side_container->data;
    // Takes the records even when the device save wins: grants come from the server side, and only
    // the player's own progress is held back.
    load(server_side, records);
    if (!is_as_saved) {  // the player and the worlds belong together
        SaveBatch files;
        files.Add({_game_key, persistent->key}, *persistent);
        for (UserDataWorldContainer* world : _data_world_containers)
            files.Add({_game_key, world->data->key}, *world->data);
        files.Add({_game_key, server_side->key}, *server_side);
        // If the write fails, memory is ahead of the files, and ReadWorld must not fetch the old
        // state back until a later save succeeds.
        _worlds_are_unwritten = !files.Write();
    }
    GrantLumenToWorld(kFirstWorld, true);
    GrantBoostGems(kFirstWorld, true);
    server_side->CheckData();
    server_side->OnLoaded();
    _is_user_data_loaded = true;
}

template <class T>
bool UserDataManager::Read(std::shared_ptr<T>& data) const {
    // Keeps the old object alive, because Load swaps in a new one that still needs the old one's
    // defaults and what waits on it. When Load fails, data stays as it was.
    auto replaced = data;
    if (!Loader(_game_key, data->key).Load(data))
        return false;
    data->LoadDefaults(*replaced);
    data->TakeWaiting(*replaced);
    return true;
}

// Reports success without reading while memory is newer than the files.
bool UserDataManager::ReadWorld(std::shared_ptr<UserDataWorld>& world) const {
    return _worlds_are_unwritten || Read(world);
}

// Only the player's container and the worlds count; a server-side record alone is no save to give
// the device's data up for.
bool UserDataManager::HoldsSave(const BackendRecords& records) const {
    auto is_held = [&](const auto* container) { return records.texts.Contains(container->data->key); };
    return is_held(_persistent_container) || std::ranges::any_of(_data_world_containers, is_held);
}

// It may have been saved more often than the chosen one, and must never come back and count as newer: not as a backup,
// not as a file that a full disk has left in place, and not where it stands in for a record that can't be read.
void UserDataManager::GiveUp(UserDataTemplate& data, const BackendRecords& chosen) const {
    Loader(_game_key, data.key).Delete();
    if (!chosen.texts.Contains(data.key))
        data.SetDefaults();
    data.Save_Version.SetValue(0);
}

bool UserDataManager::Merge(UserDataTemplate& data, const BackendRecords* records, bool force_cloud_download) {
    const std::string* text = records ? records->texts.Find(data.key) : nullptr;
    if (!text)
        return false;
    try {
        const auto record = Json::Read<TextMap>(*text);
        const bool is_taken = data.LoadCloudSaveData(record, force_cloud_download);
        // Runs after LoadCloudSaveData, so it compares the version that data ends up with, whether
        // the record was taken or not. For keys that are no worlds the erase does nothing.
        if (AreOfOneSave(data, record))
            _unsent_worlds.erase(data.key);
        return is_taken;
    } catch (const JsonError& error) {
        Log::Warning(Format("{0}: the player's record \"{1}\" can't be read: {2}", name(), data.key, error.what()),
                     this);
        return false;
    }
}

void UserDataManager::RefreshCloudSaveData(const BackendRecords* records) {
    auto& server_side = *_server_side_container->data;
    if (!records || !records->texts.Contains(server_side.key))
        return;
    Merge(server_side, records, false);
    if (!server_side.data_download_required.Value())
        return;
    // With no bypass, the world being played gets no lumen; its promise stays until the next
    // LoadAll.
    GrantLumenToWorld(kFirstWorld, false);
    GrantBoostGems(kFirstWorld, false);
    _server_side_data_refreshed->Raise(name());
}

void UserDataManager::LoadUserDataWorld(bool reset_data) {
    curr_user_data_world_key = _persistent_container->data->strings.Get("curr_user_data_world", kFirstWorld);
    auto& current = _curr_data_world_container->data;
    // The current container shares the object of the world's own container until ReadWorld
    // replaces it with one from the file; left holds the object that was current before.
    auto left = std::exchange(current, WorldContainer(curr_user_data_world_key).data);
    ReadWorld(current);
    if (reset_data) {
        current->SetDefaults();
        current->IncrementSaveVersion();
        Log::Message(Format("{0} SetupAndLoadDataWorldLoader save version: {1}", name(), current->Save_Version.Value()),
                     this);
    } else {
        current->CheckData();
    }
    if (!left->is_loaded())
        current->TakeWaiting(*left);
    // Set before OnLoaded, so that a save started from there isn't refused.
    _is_world_loaded = true;
    current->OnLoaded();
}

void UserDataManager::GrantLumenToWorld(const std::string& world_key, bool bypass_world_check) {
    if (!IsPromised("lumen", world_key) || (_curr_data_world_container->data->key == world_key && !bypass_world_check))
        return;
    auto& world = WorldContainer(world_key).data;
    ReadWorld(world);
    Grant("lumen", world_key, *world);
    _unsent_worlds.insert(world_key);
}

void UserDataManager::GrantBoostGems(const std::string& world_key, bool bypass_world_check) {
    // A running world would write its own count over them with its next save.
    if (IsPromised("boost_gems", world_key) && (!_is_world_loaded || bypass_world_check))
        Grant("boost_gems", world_key, *_persistent_container->data);
}

bool UserDataManager::IsPromised(const std::string& currency, const std::string& world_key) const {
    return _server_side_container->data->doubles.Get(GrantName(currency, world_key)) > 0;
}

template <class T>
void UserDataManager::Grant(const std::string& currency, const std::string& world_key, T& receiver) {
    auto& server_side = *_server_side_container->data;
    const auto promised = server_side.doubles, owned = receiver.doubles;
    const int version = receiver.Save_Version.Value();
    receiver.IncrementSaveVersion();  // or his other devices would take it for the one that they have
    double amount = server_side.PayGrant(GrantName(currency, world_key));
    receiver.doubles.Value()[currency] += amount;
    receiver.doubles.Value()[currency + "_lifetime"] += amount;
    // The promise and the payment are written together, so a stop in between can neither pay twice
    // nor lose the amount. With 50 promised and 120 owned, the receiver gets 170, and its lifetime
    // count also rises by 50.
    SaveBatch files;
    files.Add({_game_key, receiver.key}, receiver);
    files.Add({_game_key, server_side.key}, server_side);
    if (!files.Write()) {  // the next start tries again
        server_side.doubles = promised;
        receiver.doubles = owned;
        receiver.Save_Version.SetValue(version);
    }
}

UserDataWorldContainer& UserDataManager::WorldContainer(const std::string& world_key) const {
    for (UserDataWorldContainer* world : _data_world_containers)
        if (world->data->key == world_key)
            return *world;
    throw AssetError(Format("{0} has no world \"{1}\"", name(), world_key));
}

// The world being played is returned live. Otherwise the copy is refreshed from its file first; if
// that can't be loaded, it stays as memory has it.
std::shared_ptr<const UserDataWorld> UserDataManager::FirstWorld() const {
    if (_curr_data_world_container->data->key == kFirstWorld)
        return _curr_data_world_container->data;
    auto& world = WorldContainer(kFirstWorld).data;
    ReadWorld(world);
    return world;
}

void UserDataManager::ResetTutorial() {
    _persistent_container->data->tutorial_states.Clear();
}

bool UserDataManager::Save(bool save_to_cloud, const std::string& custom_save_location, bool counts) {
    _is_unwritten = !SaveData(save_to_cloud, custom_save_location, counts, *_persistent_container,
                              *_server_side_container, *_curr_data_world_container);
    return !_is_unwritten;
}

bool UserDataManager::SaveUserDataWorld(bool save_to_cloud, const std::string& custom_save_location) {
    return SaveData(save_to_cloud, custom_save_location, true, *_curr_data_world_container);
}

template <class... Containers>
bool UserDataManager::SaveData(bool save_to_cloud, const std::string& custom_save_location, bool counts,
                               const Containers&... containers) {
    if (!_is_user_data_loaded || !_is_world_loaded) {
        Log::Warning(name() + " Trying to save but data not loaded; returning", this);
        return false;
    }
    SaveBatch files;
    std::vector<UpdateUserDataRequestData> records;
    auto add = [&](const auto& container) {
        auto& data = *container.data;
        // Time and version change before the record and the file's text are made, so both carry
        // the same version.
        data.UpdateTimeLastSaved();
        if (counts)
            data.IncrementSaveVersion();
        if (save_to_cloud)
            records.push_back(RecordOf(container));
        files.Add({_game_key, data.key}, data);
    };
    (add(containers), ...);
    // Stays marked even when save_to_cloud is set, as only HandleUploaded confirms the arrival.
    _unsent_worlds.insert(_curr_data_world_container->data->key);
    // A save under its own name doesn't bring the usual files up to date, so only a plain save
    // adds the other worlds and clears the flag.
    const bool catches_up = _worlds_are_unwritten && custom_save_location.empty();
    for (const UserDataWorldContainer* world : _data_world_containers)
        if (catches_up && world->data->key != _curr_data_world_container->data->key)
            files.Add({_game_key, world->data->key}, *world->data);
    const bool is_written = files.Write(custom_save_location);
    if (catches_up && is_written)
        _worlds_are_unwritten = false;
    for (const UserDataWorldContainer* world : _data_world_containers)
        if (is_written && !custom_save_location.empty() && world->data->key != _curr_data_world_container->data->key)
            Loader(_game_key, world->data->key).Delete(custom_save_location);  // left by an older save of this name
    // Also with a full disk: the account is then the only place that keeps his progress.
    for (UpdateUserDataRequestData& record : records)
        _send_cloud_save_data->Raise(name(), std::move(record));
    return is_written;
}

void UserDataManager::SendOtherWorlds() {
    for (UserDataWorldContainer* world : _data_world_containers) {
        const std::string key = world->data->key;
        // ReadWorld stands last, so files are read only for worlds that are still unsent. The keys
        // stay in the set until HandleUploaded.
        if (key != _curr_data_world_container->data->key && _unsent_worlds.contains(key) && ReadWorld(world->data))
            _send_cloud_save_data->Raise(name(), RecordOf(*world));
    }
}

// Clears the whole set at once, so it fits only when all outstanding worlds have arrived.
void UserDataManager::HandleUploaded() {
    _unsent_worlds.clear();
    SetDeviceSaveWins(false);
}

// First of three steps, before SavePrestigeData and PrestigeUserDataWorld. It puts a fresh object
// in the prestige container, so calling it again drops what SavePrestigeData copied.
void UserDataManager::SetupPrestigeUserDataWorld() {
    auto next = std::make_shared<UserDataWorld>();
    next->LoadDefaults(*_curr_data_world_container->data);
    next->SetDefaults();
    _prestige_data_world_container->data = next;
}

void UserDataManager::SavePrestigeData() {
    auto& ending = *_curr_data_world_container->data;
    auto& next = *_prestige_data_world_container->data;
    next.achievement_status = ending.achievement_status;
    next.achievement_goal_progress = ending.achievement_goal_progress;
    next.analytics = ending.analytics;
    next.flora_analytics = ending.flora_analytics;
    next.quests = ending.quests;
    next.quest_storage = ending.quest_storage;
    // The version goes on from the ending world's and rises, so the new world doesn't look older
    // than the saves of the old one.
    next.Save_Version = ending.Save_Version;
    next.IncrementSaveVersion();
}

void UserDataManager::PrestigeUserDataWorld() {
    // The prepared world becomes current and an empty one takes its place. Nothing is written
    // until the next save.
    _curr_data_world_container->data =
        std::exchange(_prestige_data_world_container->data, std::make_shared<UserDataWorld>());
}

void UserDataManager::Fields(FieldList& field) {
    field("_game_key", _game_key);
    field("curr_user_data_world_key", curr_user_data_world_key);
    field("_persistent_container", _persistent_container);
    field("_server_side_container", _server_side_container);
    field("_data_world_containers", _data_world_containers);
    field("_curr_data_world_container", _curr_data_world_container);
    field("_prestige_data_world_container", _prestige_data_world_container);
    field("_send_cloud_save_data", _send_cloud_save_data);
    field("_server_side_data_refreshed", _server_side_data_refreshed);
}

ASSET_CLASS(UserDataManager);
