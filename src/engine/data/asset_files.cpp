/*
 * Reads the JSON files of a folder and works out for each asset one whole record, with all that it
 * takes from elsewhere. The constructor goes through fixed stages: files become entries, the
 * defaults of classes are gathered, assets are made and may bring others, and last the "every
 * Class" lists are spelled out, when all assets are known. LayOver does the merging, with the more
 * special laid over the more general. Errors are kept with their entries, so one bad asset doesn't
 * hide what is wrong with the next, and Wrong turns them into text.
 */
#include "engine/data/asset_files.h"

#include <algorithm>
#include <filesystem>

#include <cxxabi.h>

#include "engine/core/format.h"
#include "engine/device/files.h"

namespace fs = std::filesystem;
using rapidjson::Value;

namespace {

// The space makes such a name a pattern for IsNoAsset, and what follows it is the class: "every
// Currency" leaves "Currency".
constexpr std::string_view kEvery = "every ";

std::string_view TextAt(const Value& record, const char* name) {
    // A missing member and one that is no text both give an empty text, so callers have one case
    // to test.
    auto found = record.FindMember(name);
    return found != record.MemberEnd() && found->value.IsString() ? TextOf(found->value) : "";
}

// Patterns and defaults.
bool IsNoAsset(std::string_view name) {
    return name.find(' ') != name.npos;
}

// About an asset that another brings.
bool SaysOnlyMore(const Value& own) {
    return !own.HasMember("class") && !own.HasMember("like");
}

int CountBases(const std::type_info& type) {
    // Counts the bases at all levels, through the type information of the C++ ABI. A class has
    // more than any of its bases, so sorting by the number puts bases first: with B derived from A
    // and C from B, the counts are 0, 1 and 2. A base reached by two ways counts twice, which
    // doesn't disturb that order.
    int count = 0;
    if (auto* one = dynamic_cast<const abi::__si_class_type_info*>(&type))
        count = 1 + CountBases(*one->__base_type);
    if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type))
        for (const auto* base = several->__base_info; base != several->__base_info + several->__base_count; ++base)
            count += 1 + CountBases(*base->__base_type);
    return count;
}

}  // namespace

AssetFiles::AssetFiles(const std::string& folder) : folder_(folder) {
    std::vector<std::string> paths;
    for (const auto& file : fs::recursive_directory_iterator(folder))
        if (file.path().extension() == ".json")
            paths.push_back(file.path().string());
    // A directory is listed in no particular order, while the order of assets and the choice of
    // which duplicate comes first depend on it.
    std::sort(paths.begin(), paths.end());
    for (const std::string& path : paths)
        ReadFile(path);

    // Skips an entry that is wrong already. One that fails here loses its class, so that
    // Assets::Load makes no object of it.
    auto attempt = [](Entry& entry, auto step) {
        try {
            if (entry.wrong.empty())
                step();
        } catch (const AssetError& error) {
            entry.wrong.push_back(error.what());
            entry.its_class = nullptr;
        }
    };
    // All defaults must be gathered and sorted before the first Make, because KindOf merges them
    // once for each class and keeps the result.
    for (Entry& entry : entries_)
        if (entry.name.starts_with(kEvery))
            attempt(entry, [&] { TakeDefaults(entry); });
    std::ranges::stable_sort(defaults_, {}, [](const Defaults& one) { return CountBases(*one.of->type); });

    for (Entry& entry : entries_)
        if (entry.own && !IsNoAsset(entry.name) && !SaysOnlyMore(*entry.own))
            in_order_.push_back(&entry);
    // Goes by index because Bring appends to this vector and may move its contents. The entries
    // themselves stay in place in their deque.
    for (size_t i = 0; i < in_order_.size(); ++i)  // making one can add more
        attempt(*in_order_[i], [&] { Make(*in_order_[i]); });
    // Make is called for its error here: with neither "class" nor "like" it throws that the class
    // is missing.
    for (Entry& entry : entries_)  // nobody has brought them, and they lack a class
        if (!entry.its_class && !IsNoAsset(entry.name))
            attempt(entry, [&] { Make(entry); });
    for (Entry& entry : entries_)
        if (entry.its_class)
            try {
                SpellOutLists(entry.whole);
            } catch (const AssetError& error) {
                entry.wrong.push_back(error.what());
                // The list may be half moved out when the error comes, so nothing of it is to be
                // read. The class stays, and others can still name this asset.
                entry.whole.SetObject();
            }
}

void AssetFiles::ReadFile(const std::string& file) {
    const std::string stem = fs::path(file).stem().string();
    try {
        // The entries point into this document, and a deque doesn't move its elements when files
        // are added behind.
        const Value& root = files_.emplace_back(Files::Read(file), ParsedJson::kWithComments).document;
        // Tells the two sorts of file apart: if each member is a record, they are assets by name;
        // a single text such as "class": "Currency" makes the whole file one asset.
        auto is_record = [](const auto& member) { return member.value.IsObject(); };
        if (root.IsObject() && std::all_of(root.MemberBegin(), root.MemberEnd(), is_record))
            for (const auto& member : root.GetObject())
                Add(std::string(TextOf(member.name)), file, &member.value, false);
        else if (root.IsObject())
            Add(stem, file, &root, true);
        else
            throw AssetError("a record {…} is wanted");
    } catch (const std::runtime_error& error) {
        // Being alone without an own value is the mark by which Wrong knows a file that couldn't
        // be read.
        entries_.push_back({.name = stem, .file = file, .is_alone = true, .wrong = {error.what()}});
    }
}

AssetFiles::Entry& AssetFiles::Add(std::string name, const std::string& file, const Value* own, bool is_alone) {
    Entry& entry = entries_.emplace_back(Entry{.name = name, .file = file, .is_alone = is_alone, .own = own});
    // The name keeps leading to the first entry. The second is kept too, but only to carry its
    // error.
    if (auto [first, is_new] = by_name_.try_emplace(name, &entry); !is_new)
        entry.wrong.push_back(Format("there is an asset called \"{0}\" already, in {1}", name,
                                     fs::relative(first->second->file, folder_).generic_string()));
    return entry;
}

AssetFiles::Entry* AssetFiles::Find(std::string_view name) {
    auto found = by_name_.find(name);
    return found == by_name_.end() ? nullptr : found->second;
}

void AssetFiles::TakeDefaults(Entry& entry) {
    entry.whole = Stated(entry, entry.own);
    // Points to the entry's whole, which stays in place in the deque. The entry gets no class, so
    // no asset is made of it.
    defaults_.push_back({&Assets::ClassCalled(entry.name.substr(kEvery.size())), &entry.whole});
}

void AssetFiles::Make(Entry& entry) {
    const Value stated = Stated(entry, entry.own);
    // Tested after "like" is worked in, so the class may come from the model.
    if (TextAt(stated, "class").empty())
        throw AssetError("\"class\" is missing, which says what kind of asset this is");
    entry.its_class = &Assets::ClassCalled(TextAt(stated, "class"));
    if (!entry.its_class->make)
        throw AssetError(Format("{0} is only a base of other classes: name one of those", entry.its_class->name));
    entry.whole = WithDefaults(entry, stated);
    // "brings" is an instruction and no field, so it is taken out before the asset is read. Bring
    // leaves this record alone, and the iterator stays good meanwhile.
    if (auto brings = entry.whole.FindMember("brings"); brings != entry.whole.MemberEnd()) {
        Bring(entry, brings->value);
        entry.whole.EraseMember(brings);
    }
}

void AssetFiles::Bring(Entry& bringer, const Value& assets) {
    // Null overrules a "brings" that comes from the defaults or from a model.
    if (assets.IsNull())
        return;
    if (!assets.IsObject())
        throw AssetError("brings: a record {…} of assets is wanted");
    for (const auto& [name, asset] : assets.GetObject()) {
        if (asset.IsNull())
            continue;
        if (!asset.IsObject())
            throw AssetError(Format("brings.{0}: a record {…} is wanted", TextOf(name)));
        // If a class brought "req_$" of its own kind, "lumen" would lead to "req_lumen",
        // "req_req_lumen" and so on, 4 characters longer each time. The 49th has 201 and ends it.
        if (TextOf(name).size() > 200)
            throw AssetError("it brings others without end");
        Entry* entry = Find(TextOf(name));
        // An entry that only says more is joined with what is brought, once. In the other cases
        // Add makes a new entry, and reports the name if it is taken.
        if (!entry || !entry->own || !entry->brought.IsNull() || !SaysOnlyMore(*entry->own))
            entry = &Add(std::string(TextOf(name)), bringer.file, nullptr, false);
        entry->brought.CopyFrom(asset, memory_);
        in_order_.push_back(entry);
    }
}

// What the entry says itself, over what it is like. It may be like a list of others, each over those before it.
Value AssetFiles::Stated(const Entry& entry, const Value* own, int depth) {
    // What is brought goes first, so that what the files say under the name has the last word.
    Value said(rapidjson::kObjectType);
    if (entry.brought.IsObject())
        LayOver(said, entry.brought);
    if (own)
        LayOver(said, *own);
    if (!said.HasMember("like"))
        return said;
    Value stated(rapidjson::kObjectType);
    auto take = [&](std::string_view name) {
        const Entry* model = Find(name);
        if (!model) {
            std::vector<std::string_view> names;
            for (const auto& other : by_name_)
                names.push_back(other.first);
            throw AssetError(Format("like: there is nothing called \"{0}\"{1}", name, DidYouMean(name, names)));
        }
        // A circle isn't told from a very long chain: both end when an entry at depth 20 is still
        // like something.
        if (depth == kLongestLikeness)
            throw AssetError("like: in the end it is like itself");
        Value taken = Stated(*model, model->own, depth + 1);
        if (stated.ObjectEmpty())
            stated.Swap(taken);
        else
            LayOver(stated, taken);
    };
    if (const Value& like = said["like"]; like.IsArray())
        for (const Value& name : like.GetArray())
            take(name.IsString() ? TextOf(name) : "");
    else
        take(TextAt(said, "like"));
    said.EraseMember(said.FindMember("like"));
    // With "lumen" giving 100 and "gold" like it but with "_start_value" 0, "gold" ends with the
    // class and conditions of "lumen" and its own 0.
    LayOver(stated, said);
    return stated;
}

Value AssetFiles::WithDefaults(const Entry& entry, const Value& stated) {
    const Kind& kind = KindOf(*entry.its_class);
    // A deep copy, since the defaults are shared by all assets of the class.
    Value whole(kind.defaults, memory_);
    LayOver(whole, stated);
    // With has_key the defaults hold a "key", so the lookup finds one. The "$" becomes the name in
    // the next step.
    if (kind.has_key && whole["key"].IsString() && TextAt(whole, "key").empty())
        whole["key"] = "$";
    // Comes after the merging, so that a $ from defaults or a model gives this asset's name and
    // not theirs.
    PutName(whole, entry.name);
    return whole;
}

Value AssetFiles::WholeWith(const Entry& entry, const Value* own) {
    Value whole = WithDefaults(entry, Stated(entry, own));
    whole.EraseMember("brings");
    SpellOutLists(whole);
    return whole;
}

void AssetFiles::SpellOutLists(Value& value) {
    if (value.IsObject())
        for (auto& member : value.GetObject())
            SpellOutLists(member.value);
    if (!value.IsArray())
        return;
    Value list(rapidjson::kArrayType);
    for (Value& item : value.GetArray()) {
        const std::string_view text = item.IsString() ? TextOf(item) : "";
        // Only a capital behind "every " means a class, so "every day" stays a text. The size is
        // tested before the letter is looked at.
        if (!text.starts_with(kEvery) || text.size() == kEvery.size() || !std::isupper(text[kEvery.size()])) {
            SpellOutLists(item);
            list.PushBack(item, memory_);
            continue;
        }
        const Assets::Class& wanted = Assets::ClassCalled(text.substr(kEvery.size()));
        // The real objects may not exist yet, so a specimen of each entry's class answers whether
        // it fits.
        for (const Entry* entry : in_order_)
            if (entry->its_class && wanted.has(*KindOf(*entry->its_class).specimen))
                list.PushBack(Value(entry->name.c_str(), memory_), memory_);
    }
    value = list;
}

const AssetFiles::Kind& AssetFiles::KindOf(const Assets::Class& its_class) {
    // Filled at the first question. The key is an address in the list of classes, so no class may
    // be added while this object is in use.
    Kind& kind = kinds_[&its_class];
    if (kind.specimen)
        return kind;
    kind.specimen.reset(its_class.make());
    kind.defaults.SetObject();
    // Written out to learn whether the class has a text field "key", and what stands in it by
    // default.
    const ParsedJson fields(Assets::Write(*kind.specimen, FieldList::Use::kCopy));
    if (auto key = fields.document.FindMember("key"); key != fields.document.MemberEnd() && key->value.IsString()) {
        kind.has_key = true;
        kind.defaults.AddMember("key", Value(key->value.GetString(), memory_), memory_);
    }
    // Base classes come first, so if a base says 1 and the derived class says 2 for a field, 2
    // remains.
    for (const Defaults& defaults : defaults_)
        if (defaults.of->has(*kind.specimen))
            LayOver(kind.defaults, *defaults.values);
    return kind;
}

// Records inside keep what the upper one doesn't name. All else is replaced.
void AssetFiles::LayOver(Value& below, const Value& above) {
    // {"x": 5} over {"x": 1, "y": 2} gives {"x": 5, "y": 2}, at any depth of records.
    for (auto member = above.MemberBegin(); member != above.MemberEnd(); ++member) {
        auto found = below.FindMember(member->name);
        const bool stands_twice = above.FindMember(member->name) != member;  // which the reading tells
        if (found == below.MemberEnd() || stands_twice)
            below.AddMember(Value(member->name, memory_), Value(member->value, memory_), memory_);
        else if (found->value.IsObject() && member->value.IsObject())
            LayOver(found->value, member->value);
        else
            found->value.CopyFrom(member->value, memory_);
    }
}

void AssetFiles::PutName(Value& value, const std::string& name) {
    if (value.IsObject()) {
        for (auto& member : value.GetObject()) {
            PutName(member.name, name);
            PutName(member.value, name);
        }
    } else if (value.IsArray()) {
        for (Value& item : value.GetArray())
            PutName(item, name);
    } else if (value.IsString() && TextOf(value).find('$') != std::string_view::npos) {
        std::string text;
        // With the name "gold", "$$5 for $" becomes "$5 for gold". A second run would take the $
        // that is left for the name, so each text may pass here only once.
        for (std::string_view rest = TextOf(value); !rest.empty(); rest.remove_prefix(rest.starts_with("$$") ? 2 : 1))
            text += rest[0] == '$' && !rest.starts_with("$$") ? name : rest.substr(0, 1);
        value.SetString(text.c_str(), memory_);
    }
}

std::string AssetFiles::Wrong() const {
    auto is_unread = [](const Entry& entry) { return entry.is_alone && !entry.own; };
    const bool lacks_a_file = std::ranges::any_of(entries_, is_unread);
    // Sorts by file, while lines of the same file keep the order of the entries.
    std::multimap<std::string, std::string> lines;
    for (const Entry& entry : entries_)
        if (!lacks_a_file || is_unread(entry))  // whatever stands in it is missed everywhere else
            for (const std::string& what : entry.wrong)
                lines.emplace(fs::relative(entry.file, folder_).generic_string(),
                              entry.is_alone ? what : entry.name + ": " + what);
    std::string wrong;
    for (const auto& [file, what] : lines)
        wrong += Format("\n{0}: {1}", file, what);
    return wrong;
}
