// The time of a race: it goes with the world's clock, and stands still for good once the race is decided. So he who has
// won may stay as long as he likes, and keeps his result.
#pragma once

#include "engine/scene/component.h"

class ExecutionState;
class TimeData;
class UserDataWorldContainer;

class RaceClock : public Component {
public:
    TimeData* _time_data = nullptr;
    TimeData* _race_time = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    ExecutionState* _execution_state = nullptr;  // before it, time that has run out would judge half a world
    NEEDS(_time_data, _race_time, _data_world, _execution_state);

    void Stop();

protected:
    void Created() override;
    void Destroyed() override;

private:
    void Run();
    void Follow();

    double _stopped_at = -1;  // below 0 while it runs
};
