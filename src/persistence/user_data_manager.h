// Owns all that is saved: loads it when the game starts and when the player goes to a world, writes every save, pays
// what the server grants, and prepares the next run of a world.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/core/date_time.h"
#include "engine/data/asset.h"

class GameEvent;
class GameEventData;
class SaveBatch;
class UserDataPersistentContainer;
class UserDataServerSideContainer;
class UserDataTemplate;
class UserDataWorld;
class UserDataWorldContainer;
struct BackendRecords;

class UserDataManager : public Asset {
public:
    // The time of a save when none is known.
    static constexpr DateTime kNever{DateTime::kMin.ticks + 1};

    std::string _game_key = "game_key";  // the names of all save files begin with it
    UserDataPersistentContainer* _persistent_container = nullptr;
    UserDataServerSideContainer* _server_side_container = nullptr;
    std::vector<UserDataWorldContainer*> _data_world_containers;
    UserDataWorldContainer* _curr_data_world_container = nullptr;
    UserDataWorldContainer* _prestige_data_world_container = nullptr;  // the next run, while a prestige prepares it
    GameEventData* _send_cloud_save_data = nullptr;
    GameEvent* _server_side_data_refreshed = nullptr;

    std::string curr_user_data_world_key = "world_1";

    // --- The game starts

    // Nothing is loaded any more, and nobody waits for it.
    void Reset();
    // From the device, merged with the player's records if there are any. By force they take the place of all that
    // the device has: a world that they lack begins anew.
    void Load(const BackendRecords* records = nullptr, bool force_cloud_download = false);
    // For developers: everything as in a new game.
    void ResetDataAll();
    // For a save that a developer has put in place: the account's counts as newer, but must not replace it. It holds,
    // also over restarts, until the account has got this one.
    void SetDeviceSaveWins(bool wins);
    // Records that came later: only what the server has to say counts.
    void RefreshCloudSaveData(const BackendRecords* records);

    // --- Worlds

    // The one that the persistent string "curr_user_data_world" names. It can start afresh.
    void LoadUserDataWorld(bool reset_data);
    // Pays what the server has promised a world. The current world has to wait for the next start, unless that is
    // bypassed.
    void GrantLumenToWorld(const std::string& world_key, bool bypass_world_check);
    // Gems are shared by all worlds: they have to wait whichever is the current one.
    void GrantBoostGems(const std::string& world_key, bool bypass_world_check);
    void ResetTutorial();
    // As it was last saved, wherever the player is.
    std::shared_ptr<const UserDataWorld> FirstWorld() const;

    // --- Saving

    // Writes all or nothing, into a folder of its own when it gets a name for it. False: the last save still stands.
    // One that doesn't count replaces the one before under its number.
    bool Save(bool save_to_cloud, const std::string& custom_save_location = {}, bool counts = true);
    // For a save that failed before it came here.
    void HandleUnwritten() { _is_unwritten = true; }
    // The last one that was tried. It is still known after a reload.
    bool is_unwritten() const { return _is_unwritten; }
    // The current world alone.
    bool SaveUserDataWorld(bool save_to_cloud, const std::string& custom_save_location = {});
    // A save sends the current world alone. This sends those others whose last save has not reached the account.
    void SendOtherWorlds();
    // All that was sent has arrived.
    void HandleUploaded();

    // --- Prestige, in this order. Before the last step, others write into the next run what is to last.

    void SetupPrestigeUserDataWorld();
    void SavePrestigeData();
    void PrestigeUserDataWorld();

    void Fields(FieldList& field) override;

private:
    void LoadAll(bool reset_data, const BackendRecords* records, bool force_cloud_download);
    template <class T>
    bool Read(std::shared_ptr<T>& data) const;
    bool ReadWorld(std::shared_ptr<UserDataWorld>& world) const;
    bool HoldsSave(const BackendRecords& records) const;
    void GiveUp(UserDataTemplate& data, const BackendRecords& chosen) const;
    // Tells whether the record was taken.
    bool Merge(UserDataTemplate& data, const BackendRecords* records, bool force_cloud_download);
    bool IsPromised(const std::string& currency, const std::string& world_key) const;
    template <class T>
    void Grant(const std::string& currency, const std::string& world_key, T& receiver);
    UserDataWorldContainer& WorldContainer(const std::string& world_key) const;
    template <class... Containers>
    bool SaveData(bool save_to_cloud, const std::string& custom_save_location, bool counts,
                  const Containers&... containers);

    bool _is_user_data_loaded = false;
    bool _is_world_loaded = false;
    bool _is_unwritten = false;
    // What came from the account found no room on the device. Until a save gets through, the worlds' files are older
    // than the player's gems, and must not be read again.
    bool _worlds_are_unwritten = false;
    std::set<std::string> _unsent_worlds;  // their keys
};
