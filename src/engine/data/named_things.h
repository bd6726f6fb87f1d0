// Fields can point at whatever has a name: assets, and also sprites, sounds, fonts, materials and templates. Whoever
// has such things says once, in a .cpp file, how to find one; the file then names it, and nobody else need know.
//
//     NAMED_THINGS(Sprite, Sprites::Find);    // gives the sprite with this name, or none
#pragma once

#include <string>
#include <string_view>

struct NamedThings {
    const char* kind;
    void* (*find)(std::string_view name);
    const std::string& (*name_of)(const void* thing);
    // What may have been meant.
    std::string (*hint)(const NamedThings& things, std::string_view wrong_name) = nullptr;
};

// None as long as nobody has said how. A declaration of the class is enough to ask.
template <class T>
inline const NamedThings* named_things = nullptr;

#define NAMED_THINGS(Class, Find)                                                                                  \
    [[maybe_unused]] inline const bool Class##_has_names = [] {                                                    \
        static const NamedThings things{                                                                           \
            #Class, [](std::string_view name) { return const_cast<void*>(static_cast<const void*>(Find(name))); }, \
            [](const void* thing) -> const std::string& { return static_cast<const Class*>(thing)->name(); }};     \
        named_things<Class> = &things;                                                                             \
        return true;                                                                                               \
    }()
