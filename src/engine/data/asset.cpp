/*
 * Keeps the named assets, the copies for the running game and the list of asset classes, and turns
 * assets into JSON text and back. Loading a folder makes an object for each usable entry first and
 * fills in the fields in a second pass, so a reference finds its target whatever the order.
 * Writing and reading both go through the asset's own Fields, which is also how a copy is made:
 * written as text, then read into a new object of the same class. Copies stay outside the map of
 * names, so no lookup finds them.
 */
#include "engine/data/asset.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/data/asset_copies.h"
#include "engine/data/asset_files.h"

namespace {

// Its order makes Everything sorted by name, and std::less<> lets FindAny look up a string_view
// without building a string.
std::map<std::string, std::unique_ptr<Asset>, std::less<>> all;

// Without an owner it stays until Forget; with one, FreeOrphans takes it once that life is over.
struct AssetCopy {
    std::unique_ptr<Asset> asset;
    std::optional<LifeId> owner = {};
};
std::vector<AssetCopy> copies;  // the oldest first

}  // namespace

Action<>& Assets::BeforeLoad() {
    static Action<> before_load;
    return before_load;
}

void Assets::Load(const std::string& folder) {
    if (Folders().empty())  // what it makes is there for further folders too
        BeforeLoad().Run();
    // Entered before the files are read, so a load that throws still counts, and BeforeLoad runs
    // again only after Forget.
    Folders().push_back(folder);
    AssetFiles files(folder);
    std::vector<std::pair<Asset*, AssetFiles::Entry*>> made;
    for (AssetFiles::Entry& entry : files.entries()) {
        // Patterns, defaults and entries that failed have no class. Their errors still come out
        // through files.Wrong().
        if (!entry.its_class)
            continue;
        try {
            Asset* asset = entry.its_class->make();
            Add(std::unique_ptr<Asset>(asset), entry.name);
            made.emplace_back(asset, &entry);
        } catch (const AssetError& error) {
            entry.wrong.push_back(error.what());
        }
    }
    std::vector<std::string> missing;
    // All objects of this folder exist by now, so fields may point to one another in circles.
    for (auto [asset, entry] : made) {
        FileReport report;
        Read(*asset, AsNode(entry->whole), FieldList::Use::kAsset, &report);
        entry->wrong.insert(entry->wrong.end(), report.wrong.begin(), report.wrong.end());
        for (const std::string& field : report.missing)
            missing.push_back(Format("{0}: {1} is not set", asset->name(), field));
    }
    if (const std::string wrong = files.Wrong(); !wrong.empty())
        throw AssetError("The designer's data is not in order:" + wrong);
    for (const std::string& line : missing)
        Log::Warning(line);
}

std::vector<std::string>& Assets::Folders() {
    static std::vector<std::string> folders;
    return folders;
}

void Assets::Add(std::unique_ptr<Asset> asset, std::string name) {
    // A name that is taken leaves the asset in the map untouched, and the new one is freed with
    // the argument.
    auto [place, is_new] = all.try_emplace(name);
    if (!is_new)
        throw AssetError(Format("there is an asset called \"{0}\" already", name));
    asset->name_ = std::move(name);
    place->second = std::move(asset);
}

Asset* Assets::CopyOf(const Asset& original, std::string name) {
    std::string text = Write(original, FieldList::Use::kCopy);
    copies.push_back({std::unique_ptr<Asset>(ClassOf(original).make())});
    // Refers to the asset itself, not to its place in the vector, which may move when copies
    // grows.
    Asset& copy = *copies.back().asset;
    copy.name_ = name.empty() ? original.name() : std::move(name);
    Read(copy, AsNode(ParsedJson(text).document), FieldList::Use::kCopy, nullptr);
    return &copy;
}

void AssetCopies::GiveTo(const Thing& owner, Asset* copy) {
    auto made = std::find_if(copies.rbegin(), copies.rend(), [&](auto& each) { return each.asset.get() == copy; });
    if (made != copies.rend())
        made->owner = owner.life();
}

void AssetCopies::FreeOrphans() {
    for (AssetCopy& copy : copies)  // a copy comes after the one that owns it, so both go at once
        if (copy.owner && !copy.owner->IsAlive())
            copy.asset.reset();
    // Erasing keeps the others in their order, on which the single pass above relies.
    std::erase_if(copies, [](const AssetCopy& copy) { return !copy.asset; });
}

void Assets::Forget() {
    copies.clear();
    all.clear();
    Folders().clear();
}

std::string Assets::Write(const Asset& asset, FieldList::Use use) {
    std::string text;
    FieldList field(text, use);
    auto& changeable = const_cast<Asset&>(asset);  // writing leaves it as it is
    auto outer = field.Open('{', &asset);
    std::string class_name = ClassOf(asset).name;
    field("class", class_name);
    changeable.Fields(field);
    field.Close('}', outer);
    return text;
}

void Assets::Read(Asset& asset, const JsonNode* root, FieldList::Use use, FileReport* report) {
    FieldList field(root, use, report);
    auto outer = field.Open('{', &asset);
    std::string class_name;
    // The value is dropped, since the object has its class already. It is asked for because a name
    // that nobody asks for counts as an error.
    field("class", class_name);
    asset.Fields(field);
    field.Close('}', outer);
}

std::vector<Assets::Class>& Assets::Classes() {
    // Made at the first call, since ASSET_CLASS registers classes while other statics are still
    // being set up.
    static std::vector<Class> classes;
    return classes;
}

void Assets::AddClass(const Class& its_class) {
    for (const Class& other : Classes())
        if (std::string_view(other.name) == its_class.name)
            throw AssetError(Format("Two classes of assets are called {0}", its_class.name));
    Classes().push_back(its_class);
}

const Assets::Class& Assets::ClassOf(const Asset& asset) {
    // Compares the exact class: one that derives from a registered class needs its own
    // ASSET_CLASS.
    for (const Class& its_class : Classes())
        if (*its_class.type == typeid(asset))
            return its_class;
    throw AssetError(Format("{0} lacks its line ASSET_CLASS", ClassNameOf(asset)));
}

const Assets::Class& Assets::ClassCalled(std::string_view name) {
    for (const Class& its_class : Classes())
        if (its_class.name == name)
            return its_class;
    std::vector<std::string_view> names;
    for (const Class& its_class : Classes())
        names.push_back(its_class.name);
    throw AssetError(Format("there is no class \"{0}\"{1}", name, DidYouMean(name, names)));
}

Asset* Assets::FindAny(std::string_view name) {
    auto found = all.find(name);
    return found == all.end() ? nullptr : found->second.get();
}

std::vector<Asset*> Assets::Everything() {
    std::vector<Asset*> assets;
    for (auto& [name, asset] : all)
        assets.push_back(asset.get());
    return assets;
}

void Assets::Lack(const std::string& class_name, const NamedThings* things, std::string_view name) {
    throw AssetError(Format("There is no {0} called \"{1}\"{2}", class_name, name, things ? Hint(*things, name) : ""));
}

std::string Assets::Hint(const NamedThings& things, std::string_view wrong_name) {
    if (const Asset* other = FindAny(wrong_name))
        return Format(", it is a {0}", ClassOf(*other).name);
    std::vector<std::string_view> names;
    // Suggests only names that would have fitted the wanted class.
    for (auto& [name, asset] : all)
        if (things.find(name))
            names.push_back(name);
    return DidYouMean(wrong_name, names);
}
