#include "engine/data/asset.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/data/json.h"
#include "engine/data/parsing.h"
#include "engine/device/files.h"

namespace fs = std::filesystem;

namespace {

std::map<std::string, std::unique_ptr<Asset>, std::less<>> all;
std::vector<std::unique_ptr<Asset>> copies;

}  // namespace

Action<>& Assets::BeforeLoad() {
    static Action<> before_load;
    return before_load;
}

void Assets::Load(const std::string& folder) {
    BeforeLoad().Run();
    struct File {
        std::string path;
        std::unique_ptr<ParsedJson> json = nullptr;
        Asset* asset = nullptr;
        FileReport report = {};
    };
    std::vector<File> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".json")
            files.push_back({entry.path().string()});
    std::sort(files.begin(), files.end(), [](const File& a, const File& b) { return a.path < b.path; });

    for (File& file : files) {
        try {
            file.json = std::make_unique<ParsedJson>(Files::Read(file.path));
            auto asset = Make(AsNode(file.json->document));
            asset->file_ = file.path;
            Asset* added = asset.get();
            Add(std::move(asset), fs::path(file.path).stem().string());
            file.asset = added;
        } catch (const std::runtime_error& error) {
            file.report.wrong.push_back(error.what());
        }
    }
    for (File& file : files)
        if (file.asset)
            Read(*file.asset, AsNode(file.json->document), FieldList::Use::kAsset, &file.report);

    std::string wrong;
    for (const File& file : files)
        for (const std::string& what : file.report.wrong)
            wrong += Format("\n{0}: {1}", fs::relative(file.path, folder).generic_string(), what);
    if (!wrong.empty())
        throw AssetError("The designer's data is not in order:" + wrong);
    for (const File& file : files)
        for (const std::string& field : file.report.missing)
            Log::Warning(Format("{0}: {1} is not set", file.asset->name(), field));
}

std::unique_ptr<Asset> Assets::Make(const JsonNode* root) {
    std::string name;
    if (In(root).IsObject() && In(root).HasMember("class") && In(root)["class"].IsString())
        name = In(root)["class"].GetString();
    if (name.empty())
        throw AssetError("\"class\" is missing, which says what kind of asset this is");
    std::vector<std::string_view> names;
    for (const Class& its_class : Classes()) {
        if (its_class.name == name)
            return std::unique_ptr<Asset>(its_class.make());
        names.push_back(its_class.name);
    }
    throw AssetError(Format("there is no class \"{0}\"{1}", name, DidYouMean(name, names)));
}

void Assets::Add(std::unique_ptr<Asset> asset, std::string name) {
    auto [place, is_new] = all.try_emplace(name);
    if (!is_new) {
        std::string folder = fs::path(place->second->file_).parent_path().filename().string();
        throw AssetError(
            Format("there is an asset called \"{0}\" already{1}", name, folder.empty() ? "" : ", in " + folder));
    }
    asset->name_ = std::move(name);
    place->second = std::move(asset);
}

Asset* Assets::CopyOf(const Asset& original, std::string name) {
    std::string text = Write(original, FieldList::Use::kCopy);
    Asset& copy = *copies.emplace_back(ClassOf(original).make());
    copy.name_ = name.empty() ? original.name() : std::move(name);
    Read(copy, AsNode(ParsedJson(text).document), FieldList::Use::kCopy, nullptr);
    return &copy;
}

void Assets::Forget() {
    copies.clear();
    all.clear();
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
    field("class", class_name);
    asset.Fields(field);
    field.Close('}', outer);
}

std::vector<Assets::Class>& Assets::Classes() {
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
    for (const Class& its_class : Classes())
        if (*its_class.type == typeid(asset))
            return its_class;
    throw AssetError(Format("{0} lacks its line ASSET_CLASS", ClassNameOf(asset)));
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
    for (auto& [name, asset] : all)
        if (things.find(name))
            names.push_back(name);
    return DidYouMean(wrong_name, names);
}
