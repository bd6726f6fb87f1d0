// The event channels and other assets that scenes know by name. A mistyped one doesn't compile, and one that has lost
// its file stops the start. They stand in shared_assets.inc: add yours there.
//
//     time_scale->SetValue(2);
//     auto& saves = scene.Add<SaveManager>();
//     GiveSharedAssets(saves);                  // save_notification is now in the field _save_notification, and so on
//
// Most scenes have both from wiring.h.
#pragma once

#include <string>

#include "engine/data/named_things.h"

void* FindSharedAsset(const NamedThings* things, const char* name);

// Serves as a pointer to the asset.
template <class T>
struct SharedAsset {
    const char* name;

    operator T*() const { return static_cast<T*>(FindSharedAsset(named_things<T>, name)); }
    T* operator->() const { return *this; }
};

#define CHANNEL(Class, name) ASSET(Class, name)
#define ASSET(Class, name) inline constexpr SharedAsset<class Class> name{#name};
#define FIELD(field, name)
#include "scenes/shared_assets.inc"
#undef FIELD
#undef ASSET

// Into the public fields that are called like an asset, with or without an underscore before it, and are pointers to
// its very class. Give a field another asset afterwards.
template <class Component>
void GiveSharedAssets(Component& component) {
    [[maybe_unused]] auto give = []<class T>(T*& field, SharedAsset<T> asset) { field = asset; };
#define FIELD(field, name)                                   \
    if constexpr (requires { give(component.field, name); }) \
        give(component.field, name);
#define ASSET(Class, name) FIELD(name, name) FIELD(_##name, name)
#include "scenes/shared_assets.inc"
#undef FIELD
#undef ASSET
#undef CHANNEL
}

// When the designer's data has been read. Throws an AssetError that lists those that are missing.
void CheckSharedAssets();
