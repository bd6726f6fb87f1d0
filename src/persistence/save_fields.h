// What save containers are made of: dictionaries and single values with a saved name, and defaults from the designer.
//
//     double lumens = world->data->doubles.Get("lumen");
//     world->data->doubles.Set("lumen", lumens + 5);
//     for (auto& [name, plot] : world->data->tilled_plots.Value()) …
#pragma once

#include <string>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/data/json.h"

class SaveField {
public:
    explicit SaveField(std::string name = {}) : _name(std::move(name)) {}
    virtual ~SaveField() = default;

    bool save_to_cloud = false;
    // What the player's account calls it.
    const std::string& name() const { return _name; }

    // Takes over what the designer has set for this field, and leaves the value alone.
    virtual void PortDefaultValues(const SaveField& designed);
    virtual void SetDefault(bool silent = false) = 0;
    // Adds the defaults that a loaded value lacks.
    virtual void CheckData() {}

    virtual std::string ValueToJson() const = 0;
    // Throws a JsonError and keeps the value when the text doesn't fit.
    virtual void ValueFromJson(std::string_view text) = 0;

    virtual void Fields(FieldList& field);

protected:
    friend class UserDataTemplate;
    virtual void ValueFields(FieldList& field) = 0;

    std::string _name;
};

template <class TKey, class TValue>
class DataDictionary : public SaveField {
public:
    using Map = OrderedMap<TKey, TValue>;
    using Key = typename Map::Key;

    explicit DataDictionary(std::string name = {}, Map default_keys = {})
        : SaveField(std::move(name)), _default_keys(std::move(default_keys)) {}

    Map& Value() { return _value; }
    const Map& Value() const { return _value; }
    void SetValue(Map value) { _value = std::move(value); }

    TValue Get(const Key& key, TValue default_value = {}) const {
        const TValue* value = _value.Find(key);
        return value ? *value : default_value;
    }
    TValue& GetAndSaveDefault(const Key& key, TValue default_value = {}) {
        AddIfNotContained(key, std::move(default_value));
        return _value[key];
    }
    void AddIfNotContained(const Key& key, TValue default_value) { _value.Add(key, std::move(default_value)); }
    void Set(const Key& key, TValue value) { _value[key] = std::move(value); }
    void Remove(const Key& key) { _value.Remove(key); }
    void Clear() { _value.Clear(); }

    void PortDefaultValues(const SaveField& designed) override {
        SaveField::PortDefaultValues(designed);
        _default_keys = static_cast<const DataDictionary&>(designed)._default_keys;
    }
    void SetDefault(bool = false) override { _value = _default_keys; }
    void CheckData() override {
        for (const auto& [key, value] : _default_keys)
            AddIfNotContained(key, value);
    }

    std::string ValueToJson() const override { return Json::Write(_value); }
    void ValueFromJson(std::string_view text) override { _value = Json::Read<Map>(text); }

    void Fields(FieldList& field) override {
        SaveField::Fields(field);
        if (field.IsForAsset())
            field("_default_keys", _default_keys);
    }

private:
    void ValueFields(FieldList& field) override { field("Value", _value); }

    Map _value;
    Map _default_keys;
};

template <class T>
class DataSimple : public SaveField {
public:
    DataSimple(std::string name, T default_value)
        : SaveField(std::move(name)), _default_value(std::move(default_value)) {}

    // Nothing at first, not the default.
    T& Value() { return _value; }
    const T& Value() const { return _value; }
    void SetValue(T value) { _value = std::move(value); }

    void SetDefault(bool silent = false) override {
        if (!silent)
            Log::Message(Format("[{0}] Setting Defaults", _name));
        _value = _default_value;
    }
    using SaveField::CheckData;
    void CheckData(const T& value_check) {
        if (_value == value_check)
            SetDefault(true);
    }

    std::string ValueToJson() const override { return Json::Write(_value); }
    void ValueFromJson(std::string_view text) override { _value = Json::Read<T>(text); }

private:
    void ValueFields(FieldList& field) override { field("Value", _value); }

    T _value{};
    T _default_value;
};
