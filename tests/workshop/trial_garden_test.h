// For commands that start the game: it finds the same date and the same luck each time.
#pragma once

#include "engine/core/date_time.h"
#include "engine/core/random.h"
#include "workshop/workshop_test.h"

class TrialGardenTest : public WorkshopTest {
protected:
    TrialGardenTest() {
        Clock::Set(DateTime(2026, 5, 1, 12));
        Random::SetSeed(1);
    }
    ~TrialGardenTest() override { Clock::Release(); }

    bool Says(const std::string& text) const { return (out + messages).find(text) != std::string::npos; }
};
