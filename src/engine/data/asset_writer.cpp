// Puts assets back into their files as a person would write them.
#include <functional>

#include "engine/core/format.h"
#include "engine/data/asset_files.h"
#include "engine/device/files.h"

namespace {

constexpr size_t kLineLength = 100;

// {"min": 1, "max": [2, 3]}
std::string OnOneLine(const rapidjson::Value& value) {
    std::string line;
    if (value.IsObject()) {
        for (const auto& member : value.GetObject())
            line += (line.empty() ? "" : ", ") + JsonText(member.name) + ": " + OnOneLine(member.value);
        return "{" + line + "}";
    }
    if (value.IsArray()) {
        for (const auto& item : value.GetArray())
            line += (line.empty() ? "" : ", ") + OnOneLine(item);
        return "[" + line + "]";
    }
    return JsonText(value);
}

// Breaks what is too long for a line. The text so far ends where the value begins.
void AppendStyled(std::string& out, const rapidjson::Value& value, size_t depth) {
    std::string line = OnOneLine(value);
    size_t column = out.size() - (out.rfind('\n') + 1);
    bool is_broken = value.IsObject() ? value.MemberCount() > 0 : value.IsArray() && !value.Empty();
    if (!is_broken || (depth > 0 && column + line.size() < kLineLength)) {
        out += line;
        return;
    }
    std::string indent(4 * depth + 5, ' ');
    indent[0] = '\n';
    out += line.front();
    auto append_part = [&](const rapidjson::Value& part, const std::string& name) {
        out += indent + name;
        AppendStyled(out, part, depth + 1);
        out += ',';
    };
    if (value.IsObject())
        for (const auto& member : value.GetObject())
            append_part(member.value, JsonText(member.name) + ": ");
    else
        for (const auto& item : value.GetArray())
            append_part(item, "");
    out.back() = '\n';
    out.append(4 * depth, ' ') += line.back();
}

// Takes out what an asset has anyway: without it, reading gives the same asset.
void LeaveOutDefaults(rapidjson::Value& part, rapidjson::Document& document,
                      const std::function<bool(size_t)>& is_same) {
    if (part.IsObject()) {
        for (auto member = part.MemberBegin(); member != part.MemberEnd();) {
            rapidjson::Value name;
            name.Swap(member->name);
            member->name.SetString("");  // nobody asks for it, which is the one error that may come of it
            if (is_same(1)) {
                member = part.EraseMember(member);
                continue;
            }
            member->name.Swap(name);
            LeaveOutDefaults(member->value, document, is_same);
            ++member;
        }
    } else if (part.IsArray()) {
        for (auto& item : part.GetArray())
            LeaveOutDefaults(item, document, is_same);
        while (!part.Empty()) {
            rapidjson::Value last;
            last.Swap(part[part.Size() - 1]);
            part.PopBack();
            if (!is_same(0)) {
                part.PushBack(last, document.GetAllocator());
                break;
            }
        }
    }
}

// A sign that is no name.
void KeepDollars(std::string& text) {
    for (size_t at = 0; (at = text.find('$', at)) != text.npos; at += 2)
        text.insert(at, 1, '$');
}

// Where a record stands in a file that is known to be in order.
struct Span {
    size_t begin = 0, end = 0;
    size_t last_sign = 0;               // before its closing bracket
    std::vector<std::string> comments;  // inside it
};

// The record under this name; without a name, the whole file's.
Span FindRecord(std::string_view text, std::string_view name) {
    const int its_depth = name.empty() ? 0 : 1;
    Span span;
    bool is_inside = false;
    std::string_view last_text;
    int depth = 0;
    for (size_t at = 0; at < text.size(); ++at) {
        if (text[at] == '/') {
            const size_t end =
                text[at + 1] == '*' ? text.find("*/", at + 2) + 2 : std::min(text.find('\n', at), text.size());
            if (is_inside)
                span.comments.emplace_back(text.substr(at, end - at));
            at = end - 1;
            continue;
        }
        if (text[at] == '"') {
            const size_t first = ++at;
            while (text[at] != '"')
                at += text[at] == '\\' ? 2 : 1;
            last_text = text.substr(first, at - first);
        } else if (text[at] == '{' && depth++ == its_depth && last_text == name) {
            span.begin = at;
            is_inside = true;
        } else if (text[at] == '}' && --depth == its_depth && is_inside) {
            span.end = at + 1;
            break;
        }
        if (!std::isspace(uint8_t(text[at])))
            span.last_sign = at;
    }
    return span;
}

// The rest of the file stays as it is. The record's comments move to its top.
void Replace(std::string& text, const Span& span, const rapidjson::Value& record, size_t depth) {
    std::string changed = text.substr(0, span.begin);
    AppendStyled(changed, record, depth);
    const std::string indent = "\n" + std::string(4 * depth + 4, ' ');
    std::string comments;
    for (const std::string& comment : span.comments)
        comments += indent + comment;
    if (!comments.empty() && changed[span.begin + 1] != '\n')
        comments += indent;
    text = changed.insert(span.begin + 1, comments) + text.substr(span.end);
}

}  // namespace

class AssetWriter {
public:
    explicit AssetWriter(const std::string& folder) : files_(folder) {}

    bool Has(const Asset& asset) {
        const Entry* entry = files_.Find(asset.name());
        return entry && entry->its_class;
    }

    void SaveChanges(const Asset& asset) {
        const Entry& entry = *files_.Find(asset.name());
        const std::string now = Assets::Write(asset, FieldList::Use::kAsset);
        const std::string filed = Reading(entry, entry.own).text;
        if (now != filed)
            WriteInto(entry, Own(entry, now, filed));
    }

    void SaveNew(const Asset& asset, const std::string& file) {
        const Assets::Class& its_class = Assets::ClassOf(asset);
        rapidjson::Value own(rapidjson::kObjectType);
        own.AddMember("class", rapidjson::StringRef(its_class.name), files_.memory());
        const Entry entry{.name = asset.name(), .own = &own, .its_class = &its_class};
        std::string text;
        AppendStyled(text, Own(entry, Assets::Write(asset, FieldList::Use::kAsset), Reading(entry, &own).text), 0);
        Files::Write(file, text + "\n");
    }

private:
    using Entry = AssetFiles::Entry;

    // The asset that would come of it, written whole.
    struct Read {
        std::string text;
        size_t errors;
    };
    Read Reading(const Entry& entry, const rapidjson::Value* own) {
        const std::unique_ptr<Asset> again(entry.its_class->make());
        FileReport report;
        Assets::Read(*again, AsNode(files_.WholeWith(entry, own)), FieldList::Use::kAsset, &report);
        return {Assets::Write(*again, FieldList::Use::kAsset), report.wrong.size()};
    }

    // What is to stand under its name: fields that have not changed as they stood, the others as briefly as can be.
    rapidjson::Value Own(const Entry& entry, const std::string& now, const std::string& filed) {
        auto& memory = files_.memory();
        std::string now_to_file = now, filed_to_file = filed;
        KeepDollars(now_to_file);
        KeepDollars(filed_to_file);
        ParsedJson changes(now_to_file), before(filed_to_file);
        rapidjson::Value kept(rapidjson::kObjectType);
        if (entry.own)
            kept.CopyFrom(*entry.own, memory);
        for (auto member = changes.document.MemberBegin(); member != changes.document.MemberEnd();) {
            if (auto old = before.document.FindMember(member->name);
                old != before.document.MemberEnd() && old->value == member->value)
                member = changes.document.EraseMember(member);
            else
                kept.EraseMember((member++)->name);
        }
        auto joined = [&] {
            rapidjson::Value own(kept, memory);
            for (const auto& [name, value] : changes.document.GetObject())
                own.AddMember(Copied(name), Copied(value), memory);
            return own;
        };
        LeaveOutDefaults(changes.document, changes.document, [&](size_t errors) {
            const rapidjson::Value own = joined();
            const Read read = Reading(entry, &own);
            return read.errors <= errors && read.text == now;
        });
        return joined();
    }

    // With texts of its own: those of a parsed file lie in that file.
    rapidjson::Value Copied(const rapidjson::Value& value) {
        rapidjson::Document copy(&files_.memory());
        copy.Parse<rapidjson::kParseFullPrecisionFlag>(JsonText(value).c_str());
        return std::move(static_cast<rapidjson::Value&>(copy));
    }

    static void WriteInto(const Entry& entry, const rapidjson::Value& own) {
        std::string text = Files::Read(entry.file);
        if (!entry.own) {
            const size_t last_sign = FindRecord(text, "").last_sign;
            text.insert(last_sign + 1,
                        Format("{0}\n    \"{1}\": ", text[last_sign] == ',' ? "" : ",", entry.name) + "{}");
        }
        Replace(text, FindRecord(text, entry.is_alone ? "" : entry.name), own, entry.is_alone ? 0 : 1);
        Files::Write(entry.file, text.ends_with('\n') ? text : text + "\n");
    }

    AssetFiles files_;
};

void Assets::Save(Asset& asset, const std::string& folder) {
    for (const std::string& loaded : Folders())
        if (AssetWriter writer(loaded); writer.Has(asset))
            return writer.SaveChanges(asset);
    if (folder.empty())
        throw AssetError(Format("{0} has no file yet: say in which folder it belongs", asset.name()));
    // The defaults are those of the files that it will be read with.
    auto above = std::ranges::find_if(Folders(), [&](const std::string& loaded) { return folder.starts_with(loaded); });
    AssetWriter(above == Folders().end() ? folder : *above).SaveNew(asset, folder + "/" + asset.name() + ".json");
}

void Assets::SaveChanges() {
    for (const std::string& folder : Folders()) {
        AssetWriter writer(folder);
        for (Asset* asset : Everything())
            if (writer.Has(*asset))
                writer.SaveChanges(*asset);
    }
}
