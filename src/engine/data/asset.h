// The designer's data: objects that JSON files describe, made before the first scene and there for the whole run.
//
//     class Currency : public Asset {
//     public:
//         double _start_value = 0;
//         Sprite* _icon = nullptr;
//         std::vector<Condition*> _conditions;
//         void Fields(FieldList& field) override {
//             field("_start_value", _start_value);
//             field("_icon", _icon);
//             field("_conditions", _conditions);
//         }
//     };
//     ASSET_CLASS(Currency);
//
// A file is about one thing of the game, holds its assets by their names, and says only what is special about each:
//
//     {
//         // Comments, and a comma behind the last of a list, are allowed.
//         "every Currency": {"_icon": "icon_$"},
//         "lumen": {"class": "Currency", "_start_value": 100, "_conditions": ["first_harvest"]},
//         "gold": {"like": "lumen", "_start_value": 0},
//     }
//
//     "like"           takes all that the other says, or each of a list in turn. A name with a space ("a tulip") is
//                      only there to be like.
//     "every Class"    as a name: the defaults of this class and its kinds, in whichever file they stand.
//                      In a list: all assets of the class, in the order of the files.
//     $                in a text is the asset's own name, also where the text comes from elsewhere. $$ is the sign.
//     "key"            is the asset's name where it is empty.
//     "brings"         more assets by their names, in which $ is the name of the one who brings them:
//                      "every Currency": {"brings": {"req_$": {"class": "RequirementCurrency", "_currency": "$"}}}.
//                      A file can say more about one under its name, without a class; null takes one away.
//
// Records {…} are laid over those that they take from elsewhere, lists replace them. A file with a "class" of its own
// is one asset, named after the file.
#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/action.h"
#include "engine/core/class_name.h"
#include "engine/core/ref.h"
#include "engine/data/fields.h"

class Asset : public Thing {
public:
    // Saves count on it.
    const std::string& name() const final { return name_; }
    virtual void Fields(FieldList&) {}

private:
    friend class Assets;
    std::string name_;
};

// Lists everything that is wrong with the designer's data: file, field and name.
struct AssetError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Assets {
public:
    // Makes the assets of each .json file in the folder and below, then reads them all: so they can name one another in
    // circles. Throws an AssetError that lists whatever is wrong.
    static void Load(const std::string& folder);
    // Runs before the files are read: the place to make assets that need none, but which files may name.
    static Action<>& BeforeLoad();

    // None when there is none of this class. Base classes and interfaces will do.
    template <class T>
    static T* Find(std::string_view name) {
        return dynamic_cast<T*>(FindAny(name));
    }
    // Throws an AssetError when there is none.
    template <class T>
    static T* Get(std::string_view name) {
        T* asset = Find<T>(name);
        if (!asset)
            Lack(ClassName<T>(), named_things<T>, name);
        return asset;
    }
    // Sorted by name.
    template <class T>
    static std::vector<T*> All() {
        std::vector<T*> fitting;
        for (Asset* asset : Everything())
            if (T* its_kind = dynamic_cast<T*>(asset))
                fitting.push_back(its_kind);
        return fitting;
    }

    // A new one without a file.
    template <class T>
    static T* Create(std::string name) {
        auto* asset = new T;
        Add(std::unique_ptr<Asset>(asset), std::move(name));
        return asset;
    }
    // A copy for the running game: its fields as they stand now, with records of its own and the same assets, and no
    // callbacks. It keeps the name unless it gets another, and is never found by it. None gives none.
    template <class T>
    static T* Copy(const T* original, std::string name = {}) {
        return original ? dynamic_cast<T*>(CopyOf(*original, std::move(name))) : nullptr;
    }

    // Writes what has changed back to the asset's file, or all to a new one in the folder, as a person would: without
    // what it takes from elsewhere.
    static void Save(Asset& asset, const std::string& folder = {});
    // Writes those that differ from their files.
    static void SaveChanges();

    // All assets and copies are gone, and the game can be started anew.
    static void Forget();

    template <class T>
    static bool AddClass(const char* name) {
        static NamedThings things;
        things = {name, [](std::string_view name) { return static_cast<void*>(Find<T>(name)); },
                  [](const void* thing) -> const std::string& {
                      return dynamic_cast<const Asset&>(*static_cast<const T*>(thing)).name();
                  },
                  Hint};
        named_things<T> = &things;
        Class its_class{name, &typeid(T), [](const Asset& asset) { return dynamic_cast<const T*>(&asset) != nullptr; }};
        if constexpr (std::is_base_of_v<Asset, T> && !std::is_abstract_v<T>)
            its_class.make = []() -> Asset* { return new T; };
        AddClass(its_class);
        return true;
    }

private:
    friend class AssetFiles;
    friend class AssetWriter;

    struct Class {
        const char* name;
        const std::type_info* type;
        bool (*has)(const Asset& asset);
        Asset* (*make)() = nullptr;  // none for a mere base
    };
    static std::vector<Class>& Classes();
    static void AddClass(const Class& its_class);
    static const Class& ClassOf(const Asset& asset);
    static const Class& ClassCalled(std::string_view name);
    static std::vector<std::string>& Folders();  // that were loaded

    static Asset* FindAny(std::string_view name);
    static std::vector<Asset*> Everything();
    static void Add(std::unique_ptr<Asset> asset, std::string name);
    static Asset* CopyOf(const Asset& original, std::string name);
    [[noreturn]] static void Lack(const std::string& class_name, const NamedThings* things, std::string_view name);
    static std::string Hint(const NamedThings& things, std::string_view wrong_name);

    static std::string Write(const Asset& asset, FieldList::Use use);
    static void Read(Asset& asset, const JsonNode* root, FieldList::Use use, FileReport* report);
};

// Lets files make assets of this class, or, if it is a base class or an interface, name assets of its kinds.
#define ASSET_CLASS(Class) [[maybe_unused]] inline const bool Class##_is_asset_class = Assets::AddClass<Class>(#Class)
