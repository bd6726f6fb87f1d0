// How long and on how many days the game has been played.
#pragma once

#include <vector>

#include "engine/data/asset.h"
#include "engine/scene/component.h"
#include "engine/scene/routine.h"

class GameEvent;
class GameEventString;
class UserDataPersistentContainer;

// Notes each day on which the game is opened. Stands in the worlds' scenes: the first session counts as the first only
// while no day is noted yet.
class PlayerSessionManager : public Component {
public:
    UserDataPersistentContainer* _data_persistent = nullptr;
    std::vector<int> _days_to_trigger{1, 3, 5, 7, 14, 21, 28};  // days played after the first one
    GameEventString* _day_played_string = nullptr;
    NEEDS(_data_persistent, _day_played_string);

protected:
    void Started() override;

private:
    void CheckForListSessions();
};

// Counts in steps, while the game runs.
class Playtime : public Asset {
public:
    std::vector<int> _intervals;  // minutes, ascending: milestones
    float _wait_interval = 30;    // seconds of a step
    GameEvent* _playtime_one_minute = nullptr;
    GameEventString* _playtime_time_played = nullptr;
    UserDataPersistentContainer* _data_persistent = nullptr;

    float time_played_seconds() const { return _time_played; }
    float time_played_minutes() const { return _time_played / 60; }

    void Load();
    void Save();
    // In place of the counting that it began before.
    void StartLogging(Component* host);

    void Fields(FieldList& field) override;

private:
    void CountStep();

    float _time_played = 0;
    int _curr_index = 0;  // of the next milestone
    Routine _logging;
};
