// How conditions wait. A kind says only where its changes come from:
//
//     bool Watch(Requirement* requirement, float, ConditionWatch& watch) const override {
//         Currency* currency = CurrencyOf(requirement);
//         return currency && watch.Hear(currency->on_currency_changed);
//     }
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "economy/condition.h"

// One wait, for one trigger or one listener. Its sources keep it alive.
class ConditionWatch : public std::enable_shared_from_this<ConditionWatch> {
public:
    explicit ConditionWatch(std::function<void(ConditionWatch&)> on_change) : _on_change(std::move(on_change)) {}

    // A source in the garden comes with its owner, since it may be gone before the wait ends. Always true.
    template <class... Args>
    bool Hear(Action<Args...>& source, const Component* owner = nullptr) {
        source.Add(shared_from_this(), &ConditionWatch::CheckTrigger);
        _leave_sources.push_back([this, &source, is_owned = bool(owner), owner = Ref<const Component>(owner)] {
            if (!is_owned || owner)
                source.Remove(shared_from_this(), &ConditionWatch::CheckTrigger);
        });
        return true;
    }
    // For other ways to listen.
    using Subscribe = std::function<void(const Callback<>&)>;
    void Hear(const Subscribe& subscribe, Subscribe unsubscribe);

    void CheckTrigger();
    void RemoveCheck();
    bool has_ended() const { return _has_ended; }

private:
    std::function<void(ConditionWatch&)> _on_change;
    std::vector<std::function<void()>> _leave_sources;
    bool _has_ended = false;
};

class WatchedCondition : public Condition {
public:
    Callback<> SetupTrigger(Requirement* requirement, float count, Callback<> on_triggered,
                            Callback<> on_progress) const override;
    Callback<> SetupListener(Requirement* requirement, float count, Callback<> on_progress) const override;

protected:
    // False when there is nothing to watch.
    virtual bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const = 0;

    virtual bool TriggerReportsProgress() const { return false; }
    virtual bool FiresAtOnceIfMet() const { return false; }
    virtual bool FiresWithoutTest() const { return false; }
    virtual bool HasListener() const { return true; }

private:
    Callback<> Start(Requirement* requirement, float count, std::function<void(ConditionWatch&)> on_change) const;
};

// One that is met or not, with nothing in between.
class YesOrNoCondition : public WatchedCondition {
public:
    int Progress(Requirement* requirement, float count) const override { return IsMet(requirement, count); }
    int Goal(Requirement*, float) const override { return 1; }
    std::string ProgressText(Requirement* requirement, float count) const override;  // "Discover Tulip (0/1)"
};

// One that counts in a list of the garden, and hears when its items come, go or change.
template <class T>
class ConditionSharedObservableList : public WatchedCondition {
public:
    SharedObservableList<Ref<T>>* list_to_check = nullptr;

protected:
    bool Watch(Requirement*, float, ConditionWatch& watch) const override {
        return list_to_check && watch.Hear(list_to_check->value.Updated) &&
               watch.Hear(list_to_check->value.OnInternalItemUpdated);
    }

    template <class Fits>
    int CountThat(Fits fits) const {
        if (!list_to_check)
            return 0;
        return int(
            std::ranges::count_if(list_to_check->value, [&](const Ref<T>& item) { return item && fits(*item); }));
    }

    // Files name the list by its own class.
    template <class List>
    void ListFields(FieldList& field) {
        Condition::Fields(field);
        auto* list = static_cast<List*>(list_to_check);
        field("list_to_check", list);
        list_to_check = list;
    }
};
