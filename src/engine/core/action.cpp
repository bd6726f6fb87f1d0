/*
 * Indexes a callback list by target, so that Action's Find() need not compare every entry once the
 * list is longer than 16.
 */
#include "engine/core/action.h"

CallPlaces::CallPlaces() = default;
CallPlaces::~CallPlaces() = default;

void CallPlaces::AddNext(const void* target) {
    // A null target still takes up a place, which keeps count_ in step with the list.
    if (target)
        places_.emplace(target, count_);
    ++count_;
}

void CallPlaces::Remove(const void* target, int place) {
    auto [first, end] = places_.equal_range(target);
    places_.erase(std::find_if(first, end, [=](const auto& entry) { return entry.second == place; }));
}

int CallPlaces::LastBefore(const void* target, int place) const {
    int last = -1;
    for (auto [entry, end] = places_.equal_range(target); entry != end; ++entry)
        if (entry->second < place)
            last = std::max(last, entry->second);
    return last;
}

template class Action<>;
template class Action<bool>;
template class Event<>;
template class Event<bool>;
