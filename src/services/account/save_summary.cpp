/*
 * Brings the save on this device and the records from the server into the same few figures, both
 * by way of Summarize, so that they can be compared.
 */
#include "services/account/save_summary.h"

#include "engine/platform/backend.h"
#include "persistence/save_containers.h"
#include "persistence/user_data_manager.h"

namespace {

// Also keeps the minutes within an int: 1e9 seconds are about 16.7 million minutes.
constexpr float kLongestPlay = 1e9;  // seconds

SaveSummary Summarize(const UserDataPersistent& player, const UserDataWorld& world) {
    return {.saved = player.Time_last_saved.Value(),
            .played = TimeSpan::FromSeconds(std::clamp(player.floats.Get("time_played"), 0.f, kLongestPlay)),
            .plants = int(world.flora.Value().size()),
            .prestiges = world.ints.Get("prestige"),
            .lumen = world.doubles.Get("lumen"),
            .gems = player.doubles.Get("boost_gems")};
}

// Tells whether there is a record for it.
bool ReadRecord(UserDataTemplate& data, const UserDataTemplate& designed, const BackendRecords& records) {
    // Without a record these defaults stay, so a save with only one of its two records can still
    // be summarized.
    data.LoadDefaults(designed);
    const std::string* text = records.texts.Find(data.key);
    if (text)
        data.LoadWholeRecord(Json::Read<TextMap>(*text));
    return text;
}

}  // namespace

SaveSummary SaveSummary::OfThisDevice(const UserDataManager& saves) {
    return Summarize(*saves._persistent_container->data, *saves.FirstWorld());
}

std::optional<SaveSummary> SaveSummary::Of(const BackendRecords& records, const UserDataManager& saves) {
    UserDataPersistent player;
    UserDataWorld world;
    // Both records are read before the results are joined. A direct || would skip the world once
    // the player is found.
    const bool has_player = ReadRecord(player, *saves._persistent_container->data, records);
    const bool has_world = ReadRecord(world, *saves._data_world_containers.front()->data, records);
    for (size_t i = 1; i < saves._data_world_containers.size(); ++i) {  // they are not shown, but come with it
        UserDataWorld other;
        // The result is dropped. An unreadable record throws here, before the player is offered
        // this save.
        ReadRecord(other, *saves._data_world_containers[i]->data, records);
    }
    return has_player || has_world ? std::optional(Summarize(player, world)) : std::nullopt;
}
