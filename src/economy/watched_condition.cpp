/*
 * Runs the wait for a condition to be met, or for its progress to change. Start makes a
 * ConditionWatch and lets the kind's Watch connect it to its sources; a change then reaches
 * CheckTrigger, which calls the on_change given by SetupTrigger or SetupListener. The caller gets
 * back a Callback to RemoveCheck that ends the wait, and a trigger ends its own wait when it
 * fires.
 */
#include "economy/watched_condition.h"

#include "engine/core/format.h"

void ConditionWatch::Hear(const Subscribe& subscribe, Subscribe unsubscribe) {
    subscribe({shared_from_this(), &ConditionWatch::CheckTrigger});
    // Captures this and not a shared pointer, since the list belongs to the watch, which would
    // then keep itself alive.
    _leave_sources.push_back([this, unsubscribe] { unsubscribe({shared_from_this(), &ConditionWatch::CheckTrigger}); });
}

void ConditionWatch::CheckTrigger() {
    if (!_has_ended)  // a source that is telling just now calls all that listened when it began
        _on_change(*this);
}

void ConditionWatch::RemoveCheck() {
    // Leaving the sources can drop the last other pointer to this watch while the loop still needs
    // it.
    const auto alive = shared_from_this();
    _has_ended = true;
    // The list is emptied first, so a second call, by the owner after the trigger has fired for
    // instance, has nothing left to leave.
    for (const auto& leave : std::exchange(_leave_sources, {}))
        leave();
}

Callback<> WatchedCondition::SetupTrigger(Requirement* requirement, float count, Callback<> on_triggered,
                                          Callback<> on_progress) const {
    if (FiresAtOnceIfMet() && DoIfMet(requirement, count, on_triggered))
        return {};
    return Start(requirement, count, [=, this](ConditionWatch& watch) {
        if (TriggerReportsProgress())
            on_progress();
        // on_progress may have ended the wait, so this is asked again after it.
        if (watch.has_ended() || !(FiresWithoutTest() || IsMet(requirement, count)))
            return;
        watch.RemoveCheck();  // first: the owner may well change what was watched, by paying for instance
        on_triggered();
    });
}

Callback<> WatchedCondition::SetupListener(Requirement* requirement, float count, Callback<> on_progress) const {
    if (!HasListener())
        return Condition::SetupListener(requirement, count, on_progress);
    return Start(requirement, count, [on_progress](ConditionWatch&) { on_progress(); });
}

Callback<> WatchedCondition::Start(Requirement* requirement, float count,
                                   std::function<void(ConditionWatch&)> on_change) const {
    auto watch = std::make_shared<ConditionWatch>(std::move(on_change));
    if (!Watch(requirement, count, *watch))
        return {};
    return {watch, &ConditionWatch::RemoveCheck};
}

std::string YesOrNoCondition::ProgressText(Requirement* requirement, float count) const {
    const std::string description = GetDescription(requirement, count);
    if (description.empty())
        return {};
    return Format("{0} ({1}/{2})", description, Progress(requirement, count), Goal(requirement, count));
}
