/*
 * Gathers changed components in one list, where waits_at_ is a component's index or -1, so
 * repeated changes add it once.
 */
#include "engine/render/visual.h"

#include "engine/scene/life_cycle.h"

namespace {

std::vector<Visual*> changed;  // with gaps where one has gone

}  // namespace

void Visual::Changed() {
    if (waits_at_ >= 0 || !working())
        return;
    waits_at_ = int(changed.size());
    changed.push_back(this);
}

void Visual::Disabled() {
    if (waits_at_ >= 0)
        changed[size_t(waits_at_)] = nullptr;
    waits_at_ = -1;
    Hide();
}

void Visual::ShowChanges() {
    // Counted by index, since Show may append further changes, which this same pass then shows.
    for (size_t i = 0; i < changed.size(); ++i)
        if (Visual* visual = changed[i]) {
            visual->waits_at_ = -1;
            LifeCycle::Try(*visual, "shown", [=] { visual->Show(); });
        }
    changed.clear();
}
