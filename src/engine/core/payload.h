// What a data channel carries: nothing, one value, or a reference to a thing.
#pragma once

#include <any>
#include <string>
#include <type_traits>

#include "engine/core/ref.h"

// A value is found again only under its exact type (a float is no double), a thing under its class, every base class
// and every interface it has. A thing that is gone reads as none.
class Payload {
public:
    Payload() = default;
    Payload(std::nullptr_t) {}
    Payload(const char* text);
    template <class T>
        requires(!std::is_same_v<std::decay_t<T>, Payload>)
    Payload(T&& value) {
        using Value = std::decay_t<T>;
        if constexpr (std::is_pointer_v<Value>) {
            using Pointed = std::remove_const_t<std::remove_pointer_t<Value>>;
            static_assert(std::is_polymorphic_v<Pointed>, "pass a plain record by value or as a shared pointer");
            SetThing(const_cast<Pointed*>(value));
        } else if constexpr (IsRef<Value>::value) {
            SetThing(value.get());
        } else {
            value_ = std::forward<T>(value);
        }
    }

    bool IsNone() const { return !value_.has_value() && !thing_.get(); }

    // None when it carries something else. A value comes as const T*, a thing as T*.
    template <class T>
    auto As() const {
        if constexpr (IsThing<T> || std::is_abstract_v<T>)
            return dynamic_cast<T*>(thing_.get());
        else
            return std::any_cast<T>(&value_);
    }
    // The same, but a wrong type is an error.
    template <class T>
    auto& Get() const {
        auto* found = As<T>();
        if (!found)
            throw std::bad_cast();
        return *found;
    }

private:
    template <class T>
    struct IsRef : std::false_type {};
    template <class T>
    struct IsRef<Ref<T>> : std::true_type {};

    template <class T>
    void SetThing(T* thing) {
        if constexpr (IsThing<T>)
            thing_ = thing;
        else
            thing_ = dynamic_cast<Thing*>(thing);
    }

    std::any value_;
    Ref<Thing> thing_;
};
