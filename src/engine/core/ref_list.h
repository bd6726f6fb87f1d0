// References in the order in which they came, for lists of thousands: adding one and taking one off cost the same
// however long the list is.
#pragma once

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "engine/core/ref.h"

// One whose thing is gone stays on the list, and counts, until it is dropped.
template <class T>
class RefList {
public:
    void Add(T& thing) {
        if (!thing.life().IsAlive())
            return;
        ticket_of_.emplace(thing, next_ticket_);
        tickets_.push_back(next_ticket_++);
        refs_.push_back(thing);
    }
    // The first one, if it is there twice. Tells whether it was there.
    bool Remove(T* thing) {
        auto [first, end] = ticket_of_.equal_range(thing);
        if (first == end)
            return false;
        auto oldest = std::min_element(first, end, [](auto& a, auto& b) { return a.second < b.second; });
        LeaveGap(size_t(std::lower_bound(tickets_.begin(), tickets_.end(), oldest->second) - tickets_.begin()));
        CloseGapsIfMany();
        return true;
    }
    // The first whose thing is still there, or none. Those before it are dropped.
    T* TakeFirst() {
        T* taken = nullptr;
        for (; !taken && leading_gaps_ < refs_.size(); ++leading_gaps_) {
            taken = refs_[leading_gaps_];
            LeaveGap(leading_gaps_);
        }
        CloseGapsIfMany();
        return taken;
    }
    void DropGone() {
        for (size_t place = 0; place < refs_.size(); ++place)
            if (!refs_[place])
                LeaveGap(place);
    }
    std::vector<Ref<T>> TakeAll() {
        std::vector<Ref<T>> taken = all();
        *this = {};
        return taken;
    }

    // Right until the list changes.
    const std::vector<Ref<T>>& all() const {
        if (refs_.size() > size())
            CloseGaps();
        return refs_;
    }
    size_t size() const { return ticket_of_.size(); }
    bool empty() const { return ticket_of_.empty(); }

private:
    bool IsGap(size_t place) const { return refs_[place].life() == LifeId(); }
    void LeaveGap(size_t place) {
        if (IsGap(place))
            return;
        auto [first, end] = ticket_of_.equal_range(refs_[place]);
        ticket_of_.erase(std::find_if(first, end, [&](auto& entry) { return entry.second == tickets_[place]; }));
        refs_[place] = nullptr;
    }
    void CloseGapsIfMany() {
        if (refs_.size() > 2 * size())
            CloseGaps();
    }
    void CloseGaps() const {
        size_t count = 0;
        for (size_t place = 0; place < refs_.size(); ++place)
            if (!IsGap(place)) {
                refs_[count] = refs_[place];
                tickets_[count++] = tickets_[place];
            }
        refs_.resize(count);
        tickets_.resize(count);
        leading_gaps_ = 0;
    }

    mutable std::vector<Ref<T>> refs_;
    mutable std::vector<uint64_t> tickets_;  // one for each place, rising: unlike places they outlast CloseGaps
    mutable size_t leading_gaps_ = 0;        // at least
    std::unordered_multimap<Ref<T>, uint64_t> ticket_of_;
    uint64_t next_ticket_ = 0;
};
