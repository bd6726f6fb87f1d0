// Shared values: data assets that hold one value for many components, which read and write it without knowing one
// another.
//
//     _shared_time_scale->OnValueChanged.AddOnce(this, &TimeKeeper::UpdateTimeScale);
//     _shared_time_scale->SetValue(2);
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/action.h"
#include "framework/resettable_assets.h"

// Whether the designer can give such a value. What lives in a scene and what the game makes by itself is in no file.
template <class T>
inline constexpr bool kIsInFiles = true;
template <class T>
inline constexpr bool kIsInFiles<Ref<T>> = false;
template <class T>
inline constexpr bool kIsInFiles<std::shared_ptr<T>> = false;
template <class T>
inline constexpr bool kIsInFiles<std::vector<T>> = kIsInFiles<T>;
template <class K, class V>
inline constexpr bool kIsInFiles<OrderedMap<K, V>> = kIsInFiles<V>;

// Assets are held as T*, what lives in a scene as Ref<T>.
template <class T>
class Shared : public StateDataAsset {
public:
    // After every write, also of the same value, but not after a reset.
    Action<> OnValueChanged;
    T _value{};

    const T& Value() const { return _value; }
    virtual void SetValue(T value) {
        _value = std::move(value);
        OnValueChanged.Run();
    }

    void ResetUnconditional() override { OnValueChanged.Clear(); }
    // To nothing, not to what the designer set.
    void ResetConditional() override { _value = T(); }

    void Fields(FieldList& field) override {
        StateDataAsset::Fields(field);
        if constexpr (std::is_pointer_v<T>)
            field.Optional("_value", _value);
        else if constexpr (kIsInFiles<T>)
            field("_value", _value);
    }
};

class SharedInt : public Shared<int> {};
class SharedFloat : public Shared<float> {};
class SharedDouble : public Shared<double> {};
class SharedString : public Shared<std::string> {};
class SharedStringAdvanced : public Shared<std::string> {};
class SharedDateTime : public Shared<DateTime> {};

class SharedBool : public Shared<bool> {
public:
    Action<bool> OnValueChangedBool;  // after the other one

    void SetValue(bool value) override;
    void ResetUnconditional() override;
};

// A place or a direction. No reset touches it.
class SharedVector3 : public Asset {
public:
    Action<> OnValueChanged;
    Vec3 _value{0};
    bool _debugging = false;

    Vec3 Value() const { return _value; }
    void SetValue(Vec3 value);

    void Fields(FieldList& field) override;
};
