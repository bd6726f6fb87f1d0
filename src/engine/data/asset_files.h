// What the designer's files say, for the inside of data/ alone. asset.h tells how they are written.
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/data/asset.h"
#include "engine/data/parsing.h"

class AssetFiles {
public:
    struct Entry {
        std::string name;
        std::string file;
        bool is_alone = false;                     // in a file that is named after it
        const rapidjson::Value* own = nullptr;     // what stands under its name; none when it was only brought
        rapidjson::Value brought;                  // what the one who brings it says
        const Assets::Class* its_class = nullptr;  // none for what is no asset, or can't be made
        rapidjson::Value whole;                    // with all that it takes from elsewhere
        std::vector<std::string> wrong;
    };

    static constexpr int kLongestLikeness = 20;

    explicit AssetFiles(const std::string& folder);

    std::deque<Entry>& entries() { return entries_; }
    Entry* Find(std::string_view name);
    // What the entry's whole would be if this stood under its name.
    rapidjson::Value WholeWith(const Entry& entry, const rapidjson::Value* own);
    // Puts their names in place of "every Class".
    void SpellOutLists(rapidjson::Value& value);
    bool BringsOthers(const Assets::Class& its_class) { return KindOf(its_class).defaults.HasMember("brings"); }
    // A line for each thing that is wrong, file by file. If files can't be read, only they are named.
    std::string Wrong() const;
    rapidjson::MemoryPoolAllocator<>& memory() { return memory_; }

private:
    struct Defaults {
        const Assets::Class* of;
        const rapidjson::Value* values;
    };
    // What goes for all assets of one class.
    struct Kind {
        std::unique_ptr<Asset> specimen;
        rapidjson::Value defaults;
        bool has_key = false;
    };

    void ReadFile(const std::string& file);
    Entry& Add(std::string name, const std::string& file, const rapidjson::Value* own, bool is_alone);
    void TakeDefaults(Entry& entry);
    void Make(Entry& entry);
    void Bring(Entry& bringer, const rapidjson::Value& assets);

    rapidjson::Value Stated(const Entry& entry, const rapidjson::Value* own, int depth = 0);
    rapidjson::Value WithDefaults(const Entry& entry, const rapidjson::Value& stated);
    const Kind& KindOf(const Assets::Class& its_class);
    void LayOver(rapidjson::Value& below, const rapidjson::Value& above);
    void PutName(rapidjson::Value& value, const std::string& name);

    std::string folder_;
    rapidjson::MemoryPoolAllocator<> memory_;
    std::deque<ParsedJson> files_;
    std::deque<Entry> entries_;
    // The assets of the files, then those that are brought: whether a file says more about one doesn't move it.
    std::vector<Entry*> in_order_;
    std::map<std::string, Entry*, std::less<>> by_name_;
    std::vector<Defaults> defaults_;  // those of base classes first
    std::map<const Assets::Class*, Kind> kinds_;
};
