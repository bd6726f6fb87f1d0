// All that is saved, in three kinds of containers: what all worlds share, each world, and what the server has to say.
//
//     UserDataWorldContainer* _user_data_world_container;
//     …
//     _user_data_world_container->data->IsLoaded(Callback<>(this, &SeedLoader::LoadSeeds));
//
// Every load puts a new object in place of `data`. So always go through the asset, and never keep `data` or a part of
// it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/action.h"
#include "engine/data/asset.h"
#include "engine/platform/service.h"
#include "persistence/records/building_save_data.h"
#include "persistence/records/flora_save_data.h"
#include "persistence/records/loot_save_data.h"
#include "persistence/records/minigame_save_data.h"
#include "persistence/records/node_save_data.h"
#include "persistence/records/npc_save_data.h"
#include "persistence/records/quest_save_data.h"
#include "persistence/records/rewarded_ad_history.h"
#include "persistence/save_fields.h"
#include "persistence/saved_scene_objects.h"

class UserDataTemplate {
public:
    virtual ~UserDataTemplate();

    std::string key;  // names its file, and its record in the player's account
    DataSimple<DateTime> Time_last_saved;
    DataSimple<int> Save_Version;  // one more with every save: the higher one wins

    // Runs the action at once, or as soon as the container is loaded. Tells which.
    bool IsLoaded(Callback<> action);
    bool is_loaded() const { return _is_loaded; }
    void OnLoaded();
    // Not loaded any more, and nobody waits for it.
    void Reset();

    virtual void SetDefaults();
    virtual void CheckData();
    // Takes over the key and what the designer has set for each field.
    void LoadDefaults(const UserDataTemplate& designed);
    // Those who wait for the other object wait for this one from now on.
    void TakeWaiting(UserDataTemplate& replaced);

    void UpdateTimeLastSaved() { Time_last_saved.SetValue(Clock::UtcNow()); }
    void IncrementSaveVersion();

    // The container's record in the player's account: the JSON of each field that is marked for it, by key and name.
    virtual void SaveCloudSaveData(TextMap& record);
    // Takes the record's fields if its save version is higher, or by force. Tells whether it did.
    virtual bool LoadCloudSaveData(const TextMap& record, bool force_cloud_download);
    // For a look at a record. Throws a JsonError when it has no save version, or a field that can't be read.
    void LoadWholeRecord(const TextMap& record);

    void Fields(FieldList& field);

protected:
    UserDataTemplate();

    // A container states its fields once, for all of the above.
    class SaveFieldList {
    public:
        void operator()(const char* name, SaveField& field) { fields.emplace_back(name, &field); }

        std::vector<std::pair<const char*, SaveField*>> fields;
    };
    virtual void SaveFields(SaveFieldList& field) = 0;
    std::vector<std::pair<const char*, SaveField*>> AllFields() const;
    // Those that have no saved name get their own.
    void NameFields();

    std::string EntryName(const SaveField& field) const { return key + "_" + field.name(); }
    // Throws a JsonError, where the other one warns.
    void ReadEntry(SaveField& field, const TextMap& record) const;
    void LoadEntry(SaveField& field, const TextMap& record) const;

private:
    bool _is_loaded = false;
    Action<> _on_loaded;
};

template <class T>
using DataByName = DataDictionary<std::string, T>;
using BoostQueue = std::vector<TypeTypePair<DateTime, float>>;

class UserDataPersistent : public UserDataTemplate {
public:
    DataByName<bool> bools;
    DataByName<bool> achievement_status;
    DataByName<bool> tutorial_states;
    DataByName<bool> world_unlock_status;
    DataByName<double> doubles;
    DataByName<double> achievement_goal_progress;
    DataByName<DateTime> dates;
    DataByName<std::vector<DateTime>> dates_list;
    DataByName<std::vector<RewardedAdHistory>> ad_history;
    DataByName<float> floats;
    DataByName<int> ints;
    DataByName<std::string> strings;
    DataByName<std::string> title_news_viewed;
    DataDictionary<DateTime, std::vector<float>> List_sessions;  // by day
    DataByName<DateTime> boosts;
    DataByName<DateTime> boost_last_purchased;
    DataByName<DateTime> special_boost_last_offered;
    DataByName<BoostQueue> boost_increase_multipliers;
    DataByName<Vector3Simple> vector3s;
    DataByName<std::string> skins_current;
    DataByName<std::vector<std::string>> skins_unlocked;

    UserDataPersistent();
    ~UserDataPersistent() override;

private:
    void SaveFields(SaveFieldList& field) override;
};

class UserDataWorld : public UserDataTemplate {
public:
    DataByName<bool> bools;
    DataByName<bool> achievement_status;
    DataByName<double> doubles;
    DataByName<double> achievement_goal_progress;
    DataByName<DateTime> dates;
    DataByName<DateTime> flora_research;
    DataByName<float> floats;
    DataByName<int> ints;
    DataByName<int> ints_prestige;
    DataByName<int> analytics;
    DataByName<int> idle_attributes;
    DataByName<std::string> strings;
    DataByName<std::vector<SavedSceneObject>> Saved_scene_objects;
    DataSimple<std::vector<double>> Idle_income_rates;
    DataByName<NPCSaveData> npcs;
    DataByName<BuildingSaveData> buildings;
    DataByName<NodeSaveData> nodes;
    DataByName<SeedSaveData> seeds;
    DataByName<QueuedFloraSaveData> queued_flora;
    DataByName<FloraSaveData> flora;
    DataByName<TilledPlotSaveData> tilled_plots;
    DataByName<std::vector<StringIntPair>> inventory;
    DataByName<QuestData> quests;
    DataByName<QuestStorageData> quest_storage;
    DataByName<LootSaveData> loot;
    DataByName<WeeklyQuestSaveData> weekly_quest_data;
    DataByName<MinigameSaveData> minigames;
    DataByName<int> minigame_spawn_data;
    DataByName<FloraSpawnedAnalyticsData> flora_analytics;
    DataByName<DateTime> boosts;
    DataByName<DateTime> boost_last_purchased;
    DataByName<DateTime> special_boost_last_offered;
    DataByName<BoostQueue> boost_increase_multipliers;
    DataByName<Vector3Simple> vector3s;

    UserDataWorld();
    ~UserDataWorld() override;

    // A world that starts afresh goes on counting its saves, or an older one from the player's account would win.
    void SetDefaults() override;
    // Also mends places and sizes that nothing can have, with a warning.
    void CheckData() override;

private:
    void SaveFields(SaveFieldList& field) override;
};

class UserDataServerSide : public UserDataTemplate {
public:
    DataSimple<bool> data_download_required;  // the server has changed the record
    DataByName<bool> bools;
    DataByName<double> doubles;

    UserDataServerSide();
    ~UserDataServerSide() override;

    // The amount that the server has promised under this name. From now on it counts as paid.
    double PayGrant(const std::string& name);

    void SaveCloudSaveData(TextMap& record) override;
    // The record itself can say whether it must win. What has been paid of its grants already is gone from them,
    // and is not taken back when the server promises less.
    bool LoadCloudSaveData(const TextMap& record, bool force_cloud_download) override;

private:
    void SaveFields(SaveFieldList& field) override;
};

template <class T>
class UserDataContainer : public Asset {
public:
    std::shared_ptr<T> data;
    bool backend_is_public = false;  // other players can read its record

    UserDataContainer();
    void Fields(FieldList& field) override;
};

class UserDataPersistentContainer : public UserDataContainer<UserDataPersistent> {};
class UserDataWorldContainer : public UserDataContainer<UserDataWorld> {};
class UserDataServerSideContainer : public UserDataContainer<UserDataServerSide> {};
