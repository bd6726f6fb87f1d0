// As long as there is one of these, each world starts for a player whose save has the whole tutorial done.
#pragma once

#include "framework/event_channels.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "tutorial/tutorial_state.h"

class PastTheTutorial {
public:
    PastTheTutorial() = default;
    PastTheTutorial(const PastTheTutorial&) = delete;
    ~PastTheTutorial() { channel_raised.Remove(hearing_); }

private:
    Callback<const Asset&> hearing_ = channel_raised.Add([](const Asset& channel) {
        if (channel.name() == world_started.name())
            for (const TutorialStateData* step : Assets::All<TutorialStateData>())
                save_persistent->data->tutorial_states.Set(step->key, true);
    });
};
