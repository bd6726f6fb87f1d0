// The designer's data: one object for each JSON file, made before the first scene and there for the whole run.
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
// and in lumens.json:
//
//     {
//         "class": "Currency",
//         "_start_value": 100,
//         "_icon": "lumen",
//         "_conditions": ["first_harvest"]
//     }
#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/ref.h"
#include "engine/data/fields.h"

class Asset : public Thing {
public:
    // That of its file, without ".json". Saves count on it.
    const std::string& name() const final { return name_; }
    virtual void Fields(FieldList&) {}

private:
    friend class Assets;
    std::string name_;
    std::filesystem::path file_;  // none for one that code has made
};

// Lists everything that is wrong with the designer's data: file, field and name.
struct AssetError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Assets {
public:
    // Makes an asset of each .json file in the folder and below, then reads them all: so they can name one another in
    // circles. Throws an AssetError that lists whatever is wrong.
    static void Load(const std::filesystem::path& folder);

    // None when there is none of this class. Base classes and interfaces will do.
    template <class T>
    static T* Find(std::string_view name) {
        auto found = all_.find(name);
        return found == all_.end() ? nullptr : dynamic_cast<T*>(found->second.get());
    }
    // Throws an AssetError when there is none.
    template <class T>
    static T* Get(std::string_view name) {
        T* asset = Find<T>(name);
        if (!asset)
            Lack(named_things<T>, name);
        return asset;
    }
    // Sorted by name.
    template <class T>
    static std::vector<T*> All() {
        std::vector<T*> fitting;
        for (auto& [name, asset] : all_)
            if (T* its_kind = dynamic_cast<T*>(asset.get()))
                fitting.push_back(its_kind);
        return fitting;
    }

    // A new one without a file.
    template <class T>
    static T* Create(std::string name) {
        auto asset = std::make_unique<T>();
        T* created = asset.get();
        Add(std::move(asset), std::move(name));
        return created;
    }
    // A copy for the running game: its fields as they stand now, with records of its own and the same assets, and no
    // callbacks. It keeps the name unless it gets another, and is never found by it. None gives none.
    template <class T>
    static T* Copy(const T* original, std::string name = {}) {
        return original ? dynamic_cast<T*>(CopyOf(*original, std::move(name))) : nullptr;
    }

    // Writes the asset back to its file, or to a new one in the folder, as a person would: without what the class
    // sets by itself.
    static void Save(Asset& asset, const std::filesystem::path& folder = {});
    // Writes those that differ from their files.
    static void SaveChanges();

    // All assets and copies are gone, and the game can be started anew.
    static void Forget();

    template <class T>
    static bool AddClass(const char* name) {
        static const NamedThings things{
            name, [](std::string_view name) { return static_cast<void*>(Find<T>(name)); },
            [](const void* thing) -> const std::string& {
                return dynamic_cast<const Asset&>(*static_cast<const T*>(thing)).name();
            },
            [](std::string_view wrong_name) {
                return Hint(wrong_name, [](Asset& asset) { return dynamic_cast<T*>(&asset) != nullptr; });
            }};
        named_things<T> = &things;
        if constexpr (std::is_base_of_v<Asset, T> && !std::is_abstract_v<T>)
            AddClass({name, &typeid(T), []() -> std::unique_ptr<Asset> { return std::make_unique<T>(); }});
        return true;
    }

private:
    struct Class {
        const char* name;
        const std::type_info* type;
        std::unique_ptr<Asset> (*make)();
    };
    static std::vector<Class>& Classes();
    static void AddClass(const Class& its_class);
    static const Class& ClassOf(const Asset& asset);

    static std::unique_ptr<Asset> Make(const JsonNode* root);
    static Asset* Add(std::unique_ptr<Asset> asset, std::string name);
    static Asset* CopyOf(const Asset& original, std::string name);
    [[noreturn]] static void Lack(const NamedThings* things, std::string_view name);
    static std::string Hint(std::string_view wrong_name, bool (*fits)(Asset&));

    static std::string Write(const Asset& asset, FieldList::Use use);
    static void Read(Asset& asset, const JsonNode* node, FieldList::Use use, FileReport* report);

    static inline std::map<std::string, std::unique_ptr<Asset>, std::less<>> all_;
    static inline std::vector<std::unique_ptr<Asset>> copies_;
};

// Lets files make assets of this class, or, if it is a base class or an interface, name assets of its kinds.
#define ASSET_CLASS(Class) [[maybe_unused]] inline const bool Class##_is_asset_class = Assets::AddClass<Class>(#Class)
