// What differs from world to world: the size of the bag, the skins on offer, how ranks are valued.
#pragma once

#include <functional>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "framework/shared_collections.h"

class WorldData;

class WorldContainer : public Shared<WorldData*> {};

// One value for each world that has its own, and one for all others.
template <class T>
class AssetByWorld : public Asset {
public:
    WorldContainer* current_world = nullptr;
    OrderedMap<WorldData*, T> world_settings;
    T settings_default{};

    const T& GetValueByWorld(WorldData* world) const {
        const T* own = world_settings.Find(world);
        return own ? *own : settings_default;
    }
    const T& GetCurrWorldValue() const { return GetValueByWorld(current_world->Value()); }

    void Fields(FieldList& field) override {
        field("current_world", current_world);
        field("world_settings", world_settings);
        if constexpr (std::is_pointer_v<T>)
            field.Optional("settings_default", settings_default);
        else
            field("settings_default", settings_default);
    }
};

// A list for each world, of which the first that suits the caller counts.
template <class T>
class AssetsListByWorld : public Asset {
public:
    using Qualifier = std::function<bool(const T&)>;

    WorldContainer* current_world = nullptr;
    OrderedMap<WorldData*, SharedAssetList<T>*> world_settings;
    T* settings_default = nullptr;

    T* GetSettingsByWorld(WorldData* world, const Qualifier& qualifier) const;
    T* GetCurrWorldSettings(const Qualifier& qualifier) const {
        return GetSettingsByWorld(current_world->Value(), qualifier);
    }
    // The current world alone; the default doesn't count.
    bool HasSettingsForWorld(const Qualifier& qualifier) const {
        return FirstThatSuits(current_world->Value(), qualifier);
    }
    int Count() const {
        auto* list = world_settings.Find(current_world->Value());
        return list ? int((*list)->Value().size()) : 0;
    }

    void Fields(FieldList& field) override {
        field("current_world", current_world);
        field("world_settings", world_settings);
        field.Optional("settings_default", settings_default);
    }

private:
    T* FirstThatSuits(WorldData* world, const Qualifier& qualifier) const {
        if (auto* list = world_settings.Find(world))
            for (T* settings : (*list)->Value())
                if (settings && qualifier(*settings))
                    return settings;
        return nullptr;
    }
};

template <class T>
T* AssetsListByWorld<T>::GetSettingsByWorld(WorldData* world, const Qualifier& qualifier) const {
    if (!world_settings.Contains(world))
        return settings_default;
    if (T* settings = FirstThatSuits(world, qualifier))
        return settings;
    Log::Warning(Format("No settings found for {0} with qualifier {1}", world, ClassName<T>()), this);
    return settings_default;
}
