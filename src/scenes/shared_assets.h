// The event channels and other assets that scenes know by name. A mistyped one doesn't compile, and one that the
// designer's data lacks stops the start. Each subject states its own in scenes/shared/:
//
//     CHANNEL(GameEventData, spawn_seed);         // needs no file; in tests, a raise that nobody hears is a failure
//     NOTICE(GameEvent, seed_planted);            // a channel that needs no listener
//     ASSET(SharedFloat, time_scale);             // one of the designer's
//     FIELD(_shared_time_scale, time_scale);      // components call it by another name, too
//
//     time_scale->SetValue(2);
//     auto& saves = scene.Add<SaveManager>();
//     GiveSharedAssets(saves);                    // fills _save_notification with save_notification, and so on
//
// Where one field name means different assets in different classes, the assets get names that match no field, and the
// scene sets them by hand.
#pragma once

#include <string_view>

#include "engine/data/named_things.h"

class Asset;

class SharedAssetName {
public:
    enum Kind { kAsset, kChannel, kNotice };

    const char* name() const { return name_; }

protected:
    SharedAssetName(const char* name, const NamedThings* const& things, Kind kind);
    void* Find() const;

private:
    friend class SharedAssets;

    const char* name_;
    const NamedThings* const& things_;  // of its class
    Kind kind_;
};

// Serves as a pointer to the asset.
template <class T>
class SharedAsset : public SharedAssetName {
public:
    SharedAsset(const char* name, Kind kind) : SharedAssetName(name, named_things<T>, kind) {}
    operator T*() const { return static_cast<T*>(Find()); }
    T* operator->() const { return *this; }
};

#define CHANNEL(Class, name) inline const SharedAsset<class Class> name(#name, SharedAssetName::kChannel)
#define NOTICE(Class, name) inline const SharedAsset<class Class> name(#name, SharedAssetName::kNotice)
#define ASSET(Class, name) inline const SharedAsset<class Class> name(#name, SharedAssetName::kAsset)
#define FIELD(field, name) inline const bool name##_is_for_##field = SharedAssets::AddField(#field, name)

class SharedAssets {
public:
    // When the designer's data has been read. Throws an AssetError that lists those that are missing.
    static void Check();
    static bool NeedsListener(const Asset& channel);

    static bool AddField(std::string_view field, const SharedAssetName& asset);
    // None when no asset of this class is meant for fields of this name.
    static void* ForField(std::string_view field, const NamedThings* const& things);

private:
    static void MakeChannels();
    static const bool channels_are_made;
};

// Into the pointers that are still none and are called like an asset of their very class, with or without an underscore
// before the name. Give a field another asset afterwards.
template <class Component>
void GiveSharedAssets(Component& component);

// ---------------------------------------------------------------------------------------------------------------------

// The compiler shows it each member of a class and of its bases, as it would show them to printf.
struct SharedAssetGiver {
    template <class T>
        requires(!std::is_const_v<T> && std::is_class_v<T>)
    void operator()(const char*, const char*, const char*, const char* name, T*& field) const {
        if (!field)
            field = static_cast<T*>(SharedAssets::ForField(name, named_things<T>));
    }
    void operator()(const char*, const auto&...) const {}
};

template <class Component>
void GiveSharedAssets(Component& component) {
    SharedAssetGiver give;
    __builtin_dump_struct(&component, give);
}
