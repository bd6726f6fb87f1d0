#include "support/sudden_end.h"

#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace {

constexpr int kNever = -1;
int changes_left = kNever;

bool HasEnded() {
    if (changes_left > 0)
        --changes_left;
    return changes_left == 0;
}

}  // namespace

// In place of the system's own. Whatever the game writes gets its name by the first.
extern "C" int rename(const char* from, const char* to) noexcept {
    return HasEnded() ? 0 : int(syscall(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0));
}
extern "C" int unlink(const char* path) noexcept {
    return HasEnded() ? 0 : int(syscall(SYS_unlinkat, AT_FDCWD, path, 0));
}
extern "C" int fsync(int) {
    return 0;  // no test ends with the machine, and the disk is slow
}

bool EndsSuddenly(int change, const std::function<void()>& work) {
    changes_left = change;
    work();
    bool has_ended = changes_left == 0;
    changes_left = kNever;
    return has_ended;
}
