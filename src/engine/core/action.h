// Callbacks that know their owner, and lists of them.
#pragma once

#include <algorithm>
#include <array>
#include <cstring>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/keep.h"
#include "engine/core/ref.h"

// One call that somebody wants. Made again from the same owner and method it equals the first; a lambda equals only
// copies of itself. It does nothing once its owner is gone.
//
//     Callback<bool>(this, &Panel::HandleShown)      a method that takes what is passed, or nothing
//     Callback<bool>(this, &Panel::SetLevel, 3)      a method with a value of its own
//     Callback<bool>(this, [=](bool shown) { … })    a lambda that lives as long as its owner
//     Callback<bool>(record, &Waiting::Check)        a shared record, which the callback keeps alive
template <class... Args>
class Callback {
public:
    Callback() = default;

    template <class Owner, class Class, class Result, class... Taken>
        requires std::is_base_of_v<Class, Owner>
    Callback(Owner* owner, Result (Class::*method)(Taken...)) {
        SetMethod<Class>(owner, method);
    }
    template <class Owner, class Class, class Result, class... Taken>
        requires std::is_base_of_v<Class, Owner>
    Callback(Owner* owner, Result (Class::*method)(Taken...) const) {
        SetMethod<Class>(owner, method);
    }
    template <class Owner, class Class, class Result, class... Taken, class... Values>
        requires(std::is_base_of_v<Class, Owner> && sizeof...(Values) > 0 && sizeof...(Values) == sizeof...(Taken))
    Callback(Owner* owner, Result (Class::*method)(Taken...), Values... values)
        : Callback(owner,
                   [owner, method, ... values = std::move(values)](const Args&...) { (owner->*method)(values...); }) {}

    template <class Record, class Class, class Result, class... Taken>
    Callback(const std::shared_ptr<Record>& record, Result (Class::*method)(Taken...)) {
        kept_ = record;
        has_owner_ = false;
        SetTarget<Class>(record.get(), method);
    }

    template <class Owner, class Function>
        requires(std::is_invocable_v<Function&, Args...> || std::is_invocable_v<Function&>)
    Callback(Owner* owner, Function function) : Callback(std::move(function)) {
        owner_ = LifeOf(owner);
        has_owner_ = true;
    }
    template <class Function>
        requires((std::is_invocable_v<Function&, Args...> || std::is_invocable_v<Function&>) &&
                 !std::is_same_v<std::decay_t<Function>, Callback>)
    Callback(Function function) {
        kept_ = Keep(std::move(function));
        target_ = kept_.get();
        call_ = [](const Callback& self, Args... args) {
            auto& function = *static_cast<Function*>(self.target_);
            if constexpr (std::is_invocable_v<Function&, Args...>)
                function(std::forward<Args>(args)...);
            else
                function();
        };
    }

    explicit operator bool() const { return call_ && (!has_owner_ || owner_.IsAlive()); }
    void operator()(Args... args) const {
        if (*this)
            call_(*this, std::forward<Args>(args)...);
    }
    bool operator==(const Callback& other) const {
        return target_ == other.target_ && call_ == other.call_ && method_ == other.method_ && owner_ == other.owner_;
    }

private:
    template <class...>
    friend class Action;

    template <class Class, class Owner, class Method>
    void SetMethod(Owner* owner, Method method) {
        owner_ = LifeOf(owner);
        has_owner_ = true;
        SetTarget<Class>(owner, method);
    }
    // Not by the owner's class: the same method is the same call, from whichever class it is named.
    template <class Class, class Method>
    void SetTarget(const Class* owner, Method method) {
        static_assert(std::is_invocable_v<Method, Class&, Args...> || std::is_invocable_v<Method, Class&>,
                      "the method takes neither what is passed nor nothing");
        static_assert(sizeof(Method) <= sizeof(method_));
        target_ = const_cast<Class*>(owner);
        std::memcpy(method_.data(), &method, sizeof(Method));
        call_ = [](const Callback& self, Args... args) {
            Method method;
            std::memcpy(&method, self.method_.data(), sizeof(Method));
            auto& owner = *static_cast<Class*>(self.target_);
            if constexpr (std::is_invocable_v<Method, Class&, Args...>)
                (owner.*method)(std::forward<Args>(args)...);
            else
                (owner.*method)();
        };
    }

    void (*call_)(const Callback&, Args...) = nullptr;
    void* target_ = nullptr;
    std::array<std::byte, 16> method_{};
    std::shared_ptr<void> kept_;
    LifeId owner_;
    bool has_owner_ = false;
};

// Where the callbacks of a long list stand, by what they call into. Thousands of plants may wait for one value.
class CallPlaces {
public:
    CallPlaces();
    ~CallPlaces();

    int count() const { return count_; }
    void AddNext(const void* target);
    void Remove(const void* target, int place);
    // Below 0 when there is none.
    int LastBefore(const void* target, int place) const;

private:
    std::unordered_multimap<const void*, int> places_;
    int count_ = 0;
};

// A list of callbacks. It keeps no component and no object alive, and skips those that are gone. A run calls what was
// on the list when it began, whatever the callbacks do to the list meanwhile. An error leaves the run.
template <class... Args>
class Action {
public:
    using Call = Callback<Args...>;

    // Takes what a Callback is made of. Gives the callback back, since only it can take a lambda off again.
    template <class... What>
    Call Add(What&&... what) {
        return Append(Call(std::forward<What>(what)...));
    }
    // Only when no equal one is there.
    template <class... What>
    void AddOnce(What&&... what) {
        if (Call call(std::forward<What>(what)...); Find(call) < 0)
            Append(std::move(call));
    }
    // Takes the last equal one off; none there is fine.
    template <class... What>
    void Remove(What&&... what) {
        TakeOff(Call(std::forward<What>(what)...));
    }
    void Clear() { calls_ = {}; }

    void Run(Args... args) const {
        if (!calls_)
            return;
        const Calls running = calls_;  // Write copies the list while somebody else holds it
        for (const Call& call : running->calls)
            call(args...);
    }
    void operator()(Args... args) const { Run(args...); }

    bool empty() const {
        if (calls_)
            for (const Call& call : calls_->calls)
                if (call)
                    return false;
        return true;
    }
    explicit operator bool() const { return !empty(); }

private:
    static constexpr int kShort = 16;  // a list that is quickest searched one by one

    struct List {
        std::vector<Call> calls;  // one that was taken off leaves an empty one as a gap
        int gaps = 0;
        int users = 1;
        std::unique_ptr<CallPlaces> places = nullptr;  // as far as a search has needed them

        void DropIdle() {
            std::erase_if(calls, [](const Call& call) { return !call; });
            gaps = 0;
            places = nullptr;
        }
    };

    // Shared until somebody writes. A std::shared_ptr counts for all threads, which would be half the cost of a run.
    class Calls {
    public:
        Calls() = default;
        explicit Calls(List* list) : list_(list) {}
        Calls(const Calls& other) : list_(other.list_) {
            if (list_)
                ++list_->users;
        }
        Calls& operator=(Calls other) {
            std::swap(list_, other.list_);
            return *this;
        }
        ~Calls() {
            if (list_ && --list_->users == 0)
                delete list_;
        }
        explicit operator bool() const { return list_; }
        List& operator*() const { return *list_; }
        List* operator->() const { return list_; }

    private:
        List* list_ = nullptr;
    };

    // The place of the last equal one, or below 0.
    int Find(const Call& call) const {
        if (!calls_ || !call.call_)
            return -1;
        List& list = *calls_;
        int place = int(list.calls.size());
        if (place > kShort) {
            if (!list.places)
                list.places.reset(new CallPlaces);
            while (list.places->count() < place)
                list.places->AddNext(list.calls[size_t(list.places->count())].target_);
        }
        do
            place = list.places ? list.places->LastBefore(call.target_, place) : place - 1;
        while (place >= 0 && list.calls[size_t(place)] != call);
        return place;
    }
    Call Append(Call call) {
        List& list = Write();
        if (list.calls.size() == list.calls.capacity()) {
            list.DropIdle();
            list.calls.reserve(2 * list.calls.size());  // or the very next one might search the list again
        }
        list.calls.push_back(call);
        return call;
    }
    void TakeOff(const Call& call) {
        int place = Find(call);
        if (place < 0)
            return;
        List& list = Write();
        if (list.places)
            list.places->Remove(call.target_, place);
        list.calls[size_t(place)] = {};
        if (2 * ++list.gaps > int(list.calls.size()))
            list.DropIdle();
    }
    List& Write() {
        if (!calls_)
            calls_ = Calls(new List);
        else if (calls_->users > 1)
            calls_ = Calls(new List{calls_->calls, calls_->gaps});
        return *calls_;
    }

    Calls calls_;
};

// What widgets and listeners offer: the calls that a scene wired, which stay, and those that code added.
template <class... Args>
class Event {
public:
    // Takes what a Callback is made of. The name is what debug lines print.
    template <class... What>
    void Wire(What&&... what) {
        wired_.Add(std::forward<What>(what)...);
        names_.emplace_back();
    }
    template <class... What>
    void WireNamed(std::string name, What&&... what) {
        wired_.Add(std::forward<What>(what)...);
        names_.push_back(std::move(name));
    }

    template <class... What>
    Callback<Args...> Add(What&&... what) {
        return added_.Add(std::forward<What>(what)...);
    }
    template <class... What>
    void Remove(What&&... what) {
        added_.Remove(std::forward<What>(what)...);
    }
    void RemoveAll() { added_.Clear(); }

    void Invoke(Args... args) const {
        auto added = added_;  // as it stands now, whatever the wired calls do to it
        wired_.Run(args...);
        added.Run(args...);
    }
    void operator()(Args... args) const { Invoke(args...); }

    bool empty() const { return wired_.empty() && added_.empty(); }
    std::string FirstWiredName() const { return names_.empty() ? std::string() : names_.front(); }

private:
    Action<Args...> wired_;
    Action<Args...> added_;
    std::vector<std::string> names_;
};

// Those that are everywhere are compiled once.
extern template class Action<>;
extern template class Action<bool>;
extern template class Event<>;
extern template class Event<bool>;
