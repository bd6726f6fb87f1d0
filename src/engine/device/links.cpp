/*
 * Checks a link and hands it to the opener that was set or, without one, to xdg-open in a process
 * of its own. A detached thread waits for that process and posts a failure to the main thread, so
 * that Failed() isn't called from the waiting one. If the process can't even be started, Failed()
 * is called before Open returns.
 */
#include "engine/device/links.h"

#include <algorithm>
#include <cstring>
#include <thread>

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/core/text.h"

namespace {

std::function<void(const std::string&)> opener;

// Without a colon, npos + 1 wraps to 0, so the scheme is empty and matches none.
bool IsAllowed(std::string_view link) {
    std::string scheme = ToLower(link.substr(0, link.find(':') + 1));
    return (scheme == "http:" || scheme == "https:" || scheme == "mailto:") &&
           std::none_of(link.begin(), link.end(), [](unsigned char c) { return c <= ' ' || c == 127; });
}

void Fail(const std::string& link, const std::string& reason) {
    Log::Error("The desktop can't open " + link + ": " + reason);
    Links::Failed()(link);
}

void HandToDesktop(const std::string& link) {
    const char* arguments[] = {"xdg-open", link.c_str(), nullptr};
    pid_t program = 0;
    int failure = posix_spawnp(&program, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ);
    if (failure != 0) {
        Fail(link, std::string("xdg-open: ") + std::strerror(failure));
        return;
    }
    std::thread([link, program] {  // it may run as long as the browser does
        int status = 0;
        // Also clears away the ended process, which would stay a zombie otherwise. A nonzero exit
        // code and death by a signal both give a status other than 0.
        waitpid(program, &status, 0);
        if (status != 0)
            MainThread::Post([link] { Fail(link, "it has no program for it"); });
    })
        .detach();
}

}  // namespace

void Links::Open(const std::string& link) {
    if (!IsAllowed(link))
        Log::Error("Not a link that the game opens: " + link);
    else if (opener)
        opener(link);
    else
        HandToDesktop(link);
}

Action<const std::string&>& Links::Failed() {
    static Action<const std::string&> failed;
    return failed;
}

void Links::SetOpener(std::function<void(const std::string&)> its_opener) {
    opener = std::move(its_opener);
}
