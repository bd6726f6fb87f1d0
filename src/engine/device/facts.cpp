/*
 * Collects facts about the machine from system calls, a system folder and the environment. The
 * first call of Get does the work and later ones return the same object. Within FindOut the order
 * decides who wins: the locale is read first, then the game's own variables replace what it gave.
 */
#include "engine/device/facts.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include <sys/utsname.h>
#include <unistd.h>

#include "engine/core/text.h"
#include "engine/device/files.h"

namespace {

constexpr int64_t kMegabyte = 1 << 20;

// A variable that is not set and one that is empty look the same to the callers.
std::string Setting(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

// Some drivers tell it in a file of the system.
int GraphicsMemory() {
    // With several cards the largest counts. A folder that can't be opened gives an empty loop,
    // and so 0.
    int64_t most = 0;
    std::error_code none;
    for (const auto& card : std::filesystem::directory_iterator("/sys/class/drm", none)) {
        std::string path = card.path() / "device/mem_info_vram_total";
        if (Files::FileExists(path))
            most = std::max<int64_t>(most, std::atoll(Files::Read(path).c_str()));
    }
    return int(most / kMegabyte);
}

// Of "pt_BR.UTF-8". "C" says nothing.
void ReadLocale(std::string locale, Facts& facts) {
    // find gives npos when nothing is found, and min turns that into the whole length.
    // "pt_BR.UTF-8" becomes "pt_BR" with its border at 2, so "pt" and "BR"; "C" has its border at
    // 1 and is left out.
    locale.resize(std::min(locale.find_first_of(".@"), locale.size()));
    size_t border = std::min(locale.find('_'), locale.size());
    if (border != 2 && border != 3)
        return;
    facts.language = locale.substr(0, border);
    if (border < locale.size())
        facts.region = locale.substr(border + 1);
}

}  // namespace

Facts& Facts::Get() {
    static Facts facts = FindOut();
    return facts;
}

Facts Facts::FindOut() {
    Facts facts;
    utsname system{};
    uname(&system);
    facts.system_name = std::string(system.sysname) + " " + system.release + " " + system.machine;
    facts.processors = int(std::thread::hardware_concurrency());
    facts.system_memory = int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) / kMegabyte);
    facts.graphics_memory = GraphicsMemory();

    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (std::string locale = Setting(name); !locale.empty()) {
            // The first variable that isn't empty decides, even if it is "C": LANG is then not
            // asked.
            ReadLocale(locale, facts);
            break;
        }

    if (std::string language = Setting("GARDEN_LANGUAGE"); !language.empty())
        facts.language = language;
    if (std::string region = Setting("GARDEN_REGION"); !region.empty())
        facts.region = region;
    ParseNumber(Setting("GARDEN_GRAPHICS_MEMORY"), facts.graphics_memory);
    return facts;
}
