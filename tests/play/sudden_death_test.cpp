// The battery is pulled, again and again, while the game saves.
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <random>

#include "persistence/save_containers.h"
#include "persistence/user_data_manager.h"
#include "scenes/shared/app.h"
#include "support/game_test.h"

namespace {

// Forks a child that loads the last save and then keeps saving higher numbers, reporting each
// through a pipe. The parent kills it at a random moment and starts another. Both numbers rise
// together, so a save torn between its two containers would show as unequal counts at the next
// load.
struct Counts {
    int of_all_worlds = 0, of_this_world = 0;
    bool operator==(const Counts&) const = default;
};

// Loads the last save and tells what it held. Then it saves a higher number as fast as it can, and tells each that is
// safe.
[[noreturn]] void PlayUntilKilled(int pipe) {
    auto tell = [=](Counts counts) {
        if (write(pipe, &counts, sizeof counts) != sizeof counts)
            _exit(1);
    };
    user_data_manager->Reset();
    user_data_manager->Load();
    user_data_manager->LoadUserDataWorld(false);
    Counts counts{save_persistent->data->ints.Get("count"), save_current_world->data->ints.Get("count")};
    tell(counts);
    while (true) {
        save_persistent->data->ints.Set("count", ++counts.of_all_worlds);
        save_current_world->data->ints.Set("count", ++counts.of_this_world);
        // Told only after the save has succeeded, so the parent never counts on a number that
        // wasn't stored.
        if (user_data_manager->Save(false))
            tell(counts);
    }
}

struct SuddenDeathTest : GameTest {};

TEST_F(SuddenDeathTest, NothingIsLost) {
    RunSeconds(5);
    std::mt19937 chance(7);
    int last_told = 0;
    for (int life = 0; life < 150; ++life) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        pid_t game = fork();
        if (game == 0) {
            close(ends[0]);
            PlayUntilKilled(ends[1]);
        }
        // While the parent held this end open, its reading would never come to an end.
        close(ends[1]);
        Counts counts;
        ASSERT_EQ(read(ends[0], &counts, sizeof counts), ssize_t(sizeof counts)) << "life " << life;
        EXPECT_EQ(counts.of_all_worlds, counts.of_this_world) << "life " << life;
        // More than the last told is fine: the child may die between saving and telling.
        EXPECT_GE(counts.of_this_world, last_told) << "life " << life;
        usleep(chance() % 50000);
        kill(game, SIGKILL);
        // Reads what is left in the pipe; the last whole report stays in counts.
        while (read(ends[0], &counts, sizeof counts) == ssize_t(sizeof counts)) {
        }
        last_told = counts.of_this_world;
        close(ends[0]);
        waitpid(game, nullptr, 0);
    }
    EXPECT_GT(last_told, 50) << "it did save";
}

}  // namespace
