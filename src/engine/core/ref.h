// References that find out when their thing is gone. Objects, components, assets and templates are Things.
#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <type_traits>

// Names one life of one thing; never given out twice. The default one names nothing.
class LifeId {
public:
    bool IsAlive() const { return numbers[slot] == number; }
    bool operator==(const LifeId&) const = default;
    size_t Hash() const { return (size_t(number) << 32 | slot) * 0x9E3779B97F4A7C15ull; }

private:
    friend class Thing;
    static LifeId Begin();
    void End();

    uint32_t slot = 0;
    uint32_t number = 1;  // slot 0 stays at 0, so the default id is never alive
    static const uint32_t* numbers;
};

class Thing {
public:
    Thing() : life_(LifeId::Begin()) {}
    Thing(const Thing&) : Thing() {}
    Thing& operator=(const Thing&) { return *this; }
    virtual ~Thing() { life_.End(); }

    // What log lines call it.
    virtual const std::string& name() const = 0;
    LifeId life() const { return life_; }

protected:
    // From here on every reference to it reads as none. Its memory may stay a while longer.
    void EndLife() { life_.End(); }

private:
    LifeId life_;
};

struct NoneError : std::logic_error {
    using std::logic_error::logic_error;
};

template <class T>
concept IsThing = std::is_base_of_v<Thing, std::remove_const_t<T>>;

template <class T>
LifeId LifeOf(T* thing) {
    if (!thing)
        return {};
    if constexpr (IsThing<T>)
        return thing->life();
    else
        return dynamic_cast<const Thing&>(*thing).life();  // an interface: what implements it is a Thing
}

// Hold things that can be destroyed by this, not by a pointer. It turns into a pointer by itself, and into none
// once the thing is gone. Two refs are equal when they mean the same thing, dead or alive, so refs serve as map keys.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* thing) : thing_(thing), life_(LifeOf(thing)) {}
    Ref(T& thing) : Ref(&thing) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : thing_(other.thing_), life_(other.life_) {}

    T* get() const { return life_.IsAlive() ? thing_ : nullptr; }
    operator T*() const { return get(); }
    T& operator*() const { return *Need(); }
    T* operator->() const { return Need(); }

    LifeId life() const { return life_; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.life_ == b.life_; }
    friend bool operator==(const Ref& a, T* b) { return a.get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.get(); }

private:
    template <class U>
    friend class Ref;

    T* Need() const {
        if (!life_.IsAlive())
            throw NoneError(life_ == LifeId() ? "a reference is not set" : "a reference's thing is gone");
        return thing_;
    }

    T* thing_ = nullptr;
    LifeId life_;
};

template <class T>
struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const { return ref.life().Hash(); }
};
