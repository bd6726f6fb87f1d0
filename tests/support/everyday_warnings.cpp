#include "support/everyday_warnings.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace {

// Each is a piece of its line.
constexpr std::string_view kEveryday[] = {
    " May not work ... Not Tested",  // a quest waits for a building's level
    " [UpdateIsland] Player has unlocked the last map. No more maps to unlock",
    "Which one Too many results returned to display",  // things lie in a heap
    "Tools Too many results returned to display",      // a full ring leads to the list
    " Add: No slot capacity & all stacks full - show player warning",
    "use_tool_hoe Not a valid placement tile",  // a tap on a cell that is taken
    " Already spawned NPC ",                    // sections ask for their workers at every load
    "No Active Day, Skipping Giving Credit for a Daily Quest Completed",
    " HandleClick: Daily Reward not available yet",
    "Items to choose from DoAction - Can't use item",  // a tonic is kept while its boost is full
};

bool allowed = false;
std::string heard;

}  // namespace

std::string EverydayWarnings::Heard() {
    return std::exchange(heard, {});
}

void EverydayWarnings::Allow(bool are_allowed) {
    allowed = are_allowed;
    heard.clear();
}

bool EverydayWarnings::Take(const std::string& warning) {
    if (!allowed || std::ranges::none_of(kEveryday, [&](auto piece) { return warning.find(piece) != warning.npos; }))
        return false;
    heard += (heard.empty() ? "" : "; ") + warning;
    return true;
}
