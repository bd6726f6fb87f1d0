#include "support/garden_test.h"

#include "persistence/execution_states.h"
#include "scenes/shared/app.h"

namespace {

constexpr double kLongFrame = 0.1;

}  // namespace

void GardenTest::Start() {
    GameTest::Start();
    RunUntil([] { return es_final->has_completed(); });
    Play(4);  // the loading screen stays so long
}

void GardenTest::Play(double seconds) {
    for (double left = seconds; left > 1e-6; left -= kLongFrame)
        RunFrame(std::min(left, kLongFrame));
}

void GardenTest::RunUntil(const std::function<bool()>& holds, double most_seconds, std::source_location line) {
    for (double waited = 0; !holds(); waited += kLongFrame) {
        if (waited >= most_seconds) {
            ADD_FAILURE_AT(line.file_name(), int(line.line())) << "It did not come in " << most_seconds << " seconds";
            throw testing::AssertionException({testing::TestPartResult::kFatalFailure, "", 0, ""});
        }
        RunFrame(kLongFrame);
    }
}
