#include "engine/data/asset.h"

#include <algorithm>
#include <fstream>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/data/json.h"
#include "engine/data/parsing.h"

namespace fs = std::filesystem;

std::string ReadFile(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    std::string text(size_t(fs::file_size(file)), '\0');
    if (!in.read(text.data(), std::streamsize(text.size())))
        throw AssetError(Format("{0} can't be read", file.string()));
    return text;
}

void Assets::Load(const fs::path& folder) {
    struct File {
        fs::path path;
        std::unique_ptr<ParsedJson> json = nullptr;
        Asset* asset = nullptr;
        FileReport report = {};
    };
    std::vector<File> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".json")
            files.push_back({entry.path()});
    std::sort(files.begin(), files.end(), [](const File& a, const File& b) { return a.path < b.path; });

    for (File& file : files) {
        try {
            file.json = std::make_unique<ParsedJson>(ReadFile(file.path));
            auto asset = Make(AsNode(file.json->document));
            asset->file_ = file.path;
            file.asset = Add(std::move(asset), file.path.stem().string());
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
            return its_class.make();
        names.push_back(its_class.name);
    }
    throw AssetError(Format("there is no class \"{0}\"{1}", name, DidYouMean(name, names)));
}

Asset* Assets::Add(std::unique_ptr<Asset> asset, std::string name) {
    auto [place, is_new] = all_.try_emplace(name);
    if (!is_new) {
        const fs::path& file = place->second->file_;
        throw AssetError(Format("there is an asset called \"{0}\" already{1}", name,
                                file.empty() ? "" : ", in " + file.parent_path().filename().string()));
    }
    asset->name_ = std::move(name);
    place->second = std::move(asset);
    return place->second.get();
}

Asset* Assets::CopyOf(const Asset& original, std::string name) {
    std::string text = Write(original, FieldList::Use::kCopy);
    Asset& copy = *copies_.emplace_back(ClassOf(original).make());
    copy.name_ = name.empty() ? original.name() : std::move(name);
    Read(copy, AsNode(ParsedJson(text).document), FieldList::Use::kCopy, nullptr);
    return &copy;
}

void Assets::Forget() {
    copies_.clear();
    all_.clear();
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
    throw AssetError(Format("The class of {0} lacks its line ASSET_CLASS", asset.name()));
}

void Assets::Lack(const NamedThings* things, std::string_view name) {
    throw AssetError(things ? Format("There is no {0} called \"{1}\"{2}", things->kind, name, things->hint(name))
                            : Format("There is no asset called \"{0}\" of the class that is wanted", name));
}

std::string Assets::Hint(std::string_view wrong_name, bool (*fits)(Asset&)) {
    if (auto other = all_.find(wrong_name); other != all_.end())
        return Format(", it is a {0}", ClassOf(*other->second).name);
    std::vector<std::string_view> names;
    for (auto& [name, asset] : all_)
        if (fits(*asset))
            names.push_back(name);
    return DidYouMean(wrong_name, names);
}
