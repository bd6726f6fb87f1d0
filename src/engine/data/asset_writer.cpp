// Puts assets back into their files as a person would write them.
#include <functional>

#include "engine/core/format.h"
#include "engine/data/asset.h"
#include "engine/data/parsing.h"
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

// Takes out what a class sets by itself: without it, reading gives the same asset.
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

}  // namespace

void Assets::Save(Asset& asset, const std::string& folder) {
    if (!folder.empty())
        asset.file_ = folder + "/" + asset.name() + ".json";
    if (asset.file_.empty())
        throw AssetError(Format("{0} has no file yet: say in which folder it belongs", asset.name()));

    std::string whole = Write(asset, FieldList::Use::kAsset);
    ParsedJson json(whole);
    auto is_same = [&](size_t errors) {
        if (!json.document.HasMember("class"))
            return false;
        FileReport report;
        auto again = Make(AsNode(json.document));
        Read(*again, AsNode(json.document), FieldList::Use::kAsset, &report);
        return report.wrong.size() <= errors && Write(*again, FieldList::Use::kAsset) == whole;
    };
    LeaveOutDefaults(json.document, json.document, is_same);
    std::string text;
    AppendStyled(text, json.document, 0);

    Files::Write(asset.file_, text + "\n");
}

void Assets::SaveChanges() {
    for (Asset* asset : Everything()) {
        if (asset->file_.empty())
            continue;
        ParsedJson json(Files::Read(asset->file_));
        auto as_filed = Make(AsNode(json.document));
        FileReport report;
        Read(*as_filed, AsNode(json.document), FieldList::Use::kAsset, &report);
        if (Write(*as_filed, FieldList::Use::kAsset) != Write(*asset, FieldList::Use::kAsset))
            Save(*asset);
    }
}
