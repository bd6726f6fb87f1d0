// Puts assets back into their files as a person would: only what has changed is touched.
#include <filesystem>
#include <functional>

#include "engine/core/format.h"
#include "engine/data/asset_changes.h"
#include "engine/data/asset_files.h"
#include "engine/data/written_json.h"
#include "engine/device/files.h"

using rapidjson::Value;

namespace {

// Takes out what an asset has anyway: without it, reading gives the same asset.
void LeaveOutDefaults(Value& part, rapidjson::Document& document, const std::function<bool(size_t)>& is_same) {
    // Works by trial: each part is taken out of the tree in turn, and is_same, which must look at
    // that same tree, tells whether the asset still comes out equal.
    if (part.IsObject()) {
        for (auto member = part.MemberBegin(); member != part.MemberEnd();) {
            // The name is only set aside, not the member erased, so that a field that turns out to
            // be needed is back in its old place.
            Value name;
            name.Swap(member->name);
            member->name.SetString("");  // nobody asks for it, which is the one error that may come of it
            if (is_same(1)) {
                member = part.EraseMember(member);
                continue;
            }
            member->name.Swap(name);
            // What can't go as a whole may still hold smaller parts that can.
            LeaveOutDefaults(member->value, document, is_same);
            ++member;
        }
    } else if (part.IsArray()) {
        for (auto& item : part.GetArray())
            LeaveOutDefaults(item, document, is_same);
        // Items go only from the end, since taking one from the middle would shift those behind
        // it. The first that is needed is put back and ends the search.
        while (!part.Empty()) {
            Value last;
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
std::string WithDollarsKept(std::string text) {
    // Doubles each sign, as PutName undoes when the file is read: "5$" becomes "5$$". The step of
    // 2 passes over both, or the loop would find its own sign again.
    for (size_t at = 0; (at = text.find('$', at)) != text.npos; at += 2)
        text.insert(at, 1, '$');
    return text;
}

const Value* MemberOf(const Value& record, const Value& name) {
    const auto found = record.FindMember(name);
    return found == record.MemberEnd() ? nullptr : &found->value;
}

void WriteNewFile(const std::string& file, const WrittenJson& written) {
    // A new file never replaces one that is there, which may hold other things.
    if (Files::FileExists(file))
        throw AssetError(Format("There is a file {0} already", file));
    Files::Write(file, written.Text());
}

// Down to the smallest parts that differ.
void ListChanges(const std::string& asset, const std::string& field, const Value& before, const Value& now,
                 std::vector<AssetChanges::Change>& changes) {
    if (before == now)
        return;
    auto is_still_there = [&](const auto& member) { return now.HasMember(member.name); };
    // Goes deeper only if both records have the same names; else the whole record is one change.
    // Lists are followed item by item if they are equally long and hold records or lists. They
    // can't both be empty there, as they would have been equal, so before[0] exists.
    if (before.IsObject() && now.IsObject() && before.MemberCount() == now.MemberCount() &&
        std::all_of(before.MemberBegin(), before.MemberEnd(), is_still_there))
        for (const auto& [name, value] : before.GetObject())
            ListChanges(asset, Format(field.empty() ? "{1}" : "{0}.{1}", field, TextOf(name)), value, now[name],
                        changes);
    else if (before.IsArray() && now.IsArray() && before.Size() == now.Size() &&
             (before[0].IsArray() || before[0].IsObject()))
        for (unsigned i = 0; i < now.Size(); ++i)
            ListChanges(asset, Format("{0}[{1}]", field, int(i)), before[i], now[i], changes);
    else
        changes.push_back({asset, field, OnOneLine(before), OnOneLine(now)});
}

// One value of an asset: all of it as the files give it, all of it as it is now, and the least that says the same.
struct Versions {
    // These are references, so the documents behind them must last until the mending is done.
    const Value &before, &now, &brief;
};

// Makes what is written say what is now.
class Mender {
public:
    explicit Mender(AssetFiles& files) : files_(files) {}

    void Mend(WrittenJson& written, const Versions& value) {
        // What hasn't changed isn't touched, and so keeps its layout and comments.
        if (value.before == value.now)
            return;
        // Goes inside only if the text, the old value and the new one are of the same kind.
        // Otherwise there is nothing to match up, and the value is replaced.
        if (written.is_record() && value.before.IsObject() && value.now.IsObject())
            MendRecord(written, value);
        else if (written.is_list() && value.before.IsArray() && value.now.IsArray())
            MendList(written, value);
        else
            written.Set(value.brief);
    }

private:
    void MendRecord(WrittenJson& written, const Versions& record) {
        // Erases what is gone, and what has changed to a value that the asset would have anyway:
        // if a "_start_value" of 100 goes back to a default of 0, brief lacks it and the line
        // disappears.
        for (const auto& [name, before] : record.before.GetObject())
            if (const size_t place = written.PlaceOf(TextOf(name)); place < written.size())
                if (!record.now.HasMember(name) || (record.now[name] != before && !record.brief.HasMember(name)))
                    written.Erase(place);
        for (const auto& [name, now] : record.now.GetObject()) {
            const Value *before = MemberOf(record.before, name), *brief = MemberOf(record.brief, name);
            // A field that brief lacks comes from elsewhere and needs no words here.
            if (!brief || (before && *before == now))
                continue;
            if (const size_t place = written.PlaceOf(TextOf(name)); place < written.size() && before)
                Mend(written[place], {*before, now, *brief});
            else
                written.Insert(written.size(), TextOf(name), *brief);
        }
    }

    void MendList(WrittenJson& written, const Versions& list) {
        // The brief list may be shorter than the list as it is now, because items at its end were
        // left out. Past its end the full value is used.
        auto brief = [&](size_t i) -> const Value& { return (i < list.brief.Size() ? list.brief : list.now)[i]; };
        // An item that stands for several assets, or for none, breaks the match between places in
        // the text and places in the lists.
        bool has_a_run = false;
        for (size_t place = 0; place < written.size(); ++place)
            has_a_run |= ItemsIn(written[place]) != 1;
        size_t place = 0, said = 0;
        // With one value for each written item and equal lengths, items can be mended in place.
        // The loop after it then finds nothing left to do.
        if (list.before.Size() == list.now.Size() && !has_a_run) {
            for (; place < written.size(); said = ++place)
                Mend(written[place], {list.before[place], list.now[place], brief(place)});
        }
        // Items have come or gone. Those that are still there stay as they are written.
        for (const Value* first = list.before.Begin() + place; place < written.size();) {
            // Each written item covers the stretch from first to last of the old list, which is
            // looked for in the new list behind what has been said already.
            const Value* last = first + ItemsIn(written[place]);
            const Value* again = std::search(list.now.Begin() + said, list.now.End(), first, last);
            // An empty stretch is found anywhere, so an "every Class" that has no assets yet is
            // kept.
            if (again == list.now.End() && first != last) {
                written.Erase(place);
            } else {
                // From [a, b] to [x, b, c]: a isn't found and is erased, b is found at 1, so x
                // goes in before it, and c is added at the end.
                for (; list.now.Begin() + said < again; ++said)
                    written.Insert(place++, "", brief(said));
                said += last - first;
                ++place;
            }
            first = last;
        }
        for (; said < list.brief.Size(); ++said)
            written.Insert(written.size(), "", brief(said));
    }

    // "every Class" stands for many.
    size_t ItemsIn(const WrittenJson& item) {
        // Wrapped in a list because SpellOutLists replaces such texts only inside one. An ordinary
        // item gives 1.
        Value list(rapidjson::kArrayType);
        list.PushBack(Value(std::string(item.quoted()).c_str(), files_.memory()), files_.memory());
        files_.SpellOutLists(list);
        return list.Size();
    }

    AssetFiles& files_;
};

}  // namespace

class AssetWriter {
public:
    // Reads all files of the folder, so each new writer compares with what they say at that
    // moment.
    explicit AssetWriter(const std::string& folder) : files_(folder) {}

    static std::vector<AssetChanges::Change> Changes() {
        std::vector<AssetChanges::Change> changes;
        for (const std::string& folder : Assets::Folders()) {
            AssetWriter writer(folder);
            for (const Asset* asset : writer.Changed(Assets::Everything()))
                ListChanges(asset->name(), "", ParsedJson(writer.Filed(*asset)).document,
                            ParsedJson(Now(*asset)).document, changes);
        }
        return changes;
    }

    static Asset* Clone(const Asset& original, std::string name) {
        Asset* clone = Assets::ClassOf(original).make();
        // Added before the fields are read: a name that is taken throws here, and from then on the
        // map owns the clone.
        Assets::Add(std::unique_ptr<Asset>(clone), std::move(name));
        const ParsedJson fields(Assets::Write(original, FieldList::Use::kCopy));
        Assets::Read(*clone, AsNode(fields.document), FieldList::Use::kCopy, nullptr);
        return clone;
    }

    // One that is like another comes after it, with the files read anew: it may follow the change, or have to say that
    // it doesn't.
    static void SaveChanges(const std::string& folder, const std::vector<Asset*>& assets) {
        // Ends when the files, read anew, give each asset as it is now.
        for (int round = 0;; ++round) {
            AssetWriter writer(folder);
            const std::vector<Asset*> changed = writer.Changed(assets);
            if (changed.empty())
                return;
            // Each round can settle one link of a chain of likeness, and a chain has at most 20.
            // If more rounds are needed, what is written doesn't come back as it should.
            if (round > AssetFiles::kLongestLikeness)
                throw AssetError(Format("The files can't say what has changed in {0}", changed.front()->name()));
            // If "lumen" and "gold", which is like it, have both changed, the first round writes
            // only "lumen". The next one sees what "gold" still has to say for itself.
            for (const Asset* asset : changed)
                if (std::ranges::none_of(changed, [&](auto* other) { return writer.IsLike(*asset, *other); }))
                    writer.WriteChanges(*asset);
        }
    }

    // Those that are like it stay what they are, and what else has changed stays unsaved.
    static void SaveChangesOf(const std::string& folder, Asset& asset) {
        std::vector<Asset*> assets = Assets::Everything();
        // Only the others that differ already are dropped. Those that match their files stay in
        // the list: if "gold" takes its 100 from "lumen" and that is saved with 200, "gold" gets a
        // 100 of its own.
        for (Asset* other : AssetWriter(folder).Changed(assets))
            if (other != &asset)
                std::erase(assets, other);
        SaveChanges(folder, assets);
    }

    bool Has(const Asset& asset) {
        const Entry* entry = files_.Find(asset.name());
        // An entry without a class is a pattern or has failed, and can't be compared with an
        // asset.
        return entry && entry->its_class;
    }

    void SaveNew(const Asset& asset, const std::string& file) {
        const Assets::Class& its_class = Assets::ClassOf(asset);
        Value own(rapidjson::kObjectType);
        own.AddMember("class", rapidjson::StringRef(its_class.name), files_.memory());
        // The null stops a "brings" of the class defaults, which would make further assets at the
        // next load.
        if (files_.BringsOthers(its_class))  // it is to be what it is now, and no more
            own.AddMember("brings", Value(), files_.memory());
        // Made only for this call and not one of files_. With the class alone as its own value,
        // Reading gives what the defaults make of it, and only differences from that are written.
        const Entry entry{.name = asset.name(), .own = &own, .its_class = &its_class};
        WrittenJson written("{\n}\n");
        for (const Value brief = Own(entry, Now(asset), Reading(entry, &own).text);
             const auto& field : brief.GetObject())
            written.Insert(written.size(), TextOf(field.name), field.value);
        WriteNewFile(file, written);
    }

private:
    using Entry = AssetFiles::Entry;

    static std::string Now(const Asset& asset) { return Assets::Write(asset, FieldList::Use::kAsset); }
    std::string Filed(const Asset& asset) {
        // Has must have said yes for the asset before, or there is no entry to follow.
        const Entry& entry = *files_.Find(asset.name());
        return Reading(entry, entry.own).text;
    }
    std::vector<Asset*> Changed(std::vector<Asset*> assets) {
        // Both texts come from the same Write, so equal texts mean equal fields.
        std::erase_if(assets, [&](const Asset* asset) { return !Has(*asset) || Now(*asset) == Filed(*asset); });
        return assets;
    }
    bool IsLike(const Asset& asset, const Asset& model) {
        const Value* own = files_.Find(asset.name())->own;
        // Sees only the models that the entry itself names, alone or in a list. Likeness through a
        // third asset is left to the later rounds of SaveChanges.
        const Value* like = own ? MemberOf(*own, Value("like")) : nullptr;
        const Value name(rapidjson::StringRef(model.name().c_str()));
        return like && (like->IsArray() ? std::count(like->Begin(), like->End(), name) > 0 : *like == name);
    }

    bool IsOfOneAsset(const std::string& file) {
        return std::ranges::any_of(files_.entries(),
                                   [&](const Entry& one) { return one.is_alone && one.file == file; });
    }

    // The asset that would come of it, written whole.
    struct Read {
        std::string text;
        size_t errors;
    };
    Read Reading(const Entry& entry, const Value* own) {
        // A new object that is in no map and is freed at the end, so trying out a text doesn't
        // disturb the real asset. It also brings in the defaults that the class sets in its code.
        const std::unique_ptr<Asset> again(entry.its_class->make());
        FileReport report;
        Assets::Read(*again, AsNode(files_.WholeWith(entry, own)), FieldList::Use::kAsset, &report);
        return {Now(*again), report.wrong.size()};
    }

    // What is to stand under its name: fields that have not changed as they stood, the others as briefly as can be.
    Value Own(const Entry& entry, const std::string& now, const std::string& filed) {
        auto& memory = files_.memory();
        // The texts have their names filled in already, so a $ in them is a plain sign and must be
        // doubled to survive the next reading.
        ParsedJson changes(WithDollarsKept(now)), before(WithDollarsKept(filed));
        Value kept(rapidjson::kObjectType);
        if (entry.own)
            kept.CopyFrom(*entry.own, memory);
        // Each field ends up on one side: unchanged ones leave changes, changed ones leave kept.
        // So joined can put the two together without a name standing twice.
        for (auto member = changes.document.MemberBegin(); member != changes.document.MemberEnd();) {
            if (const Value* old = MemberOf(before.document, member->name); old && *old == member->value)
                member = changes.document.EraseMember(member);
            else
                kept.EraseMember((member++)->name);
        }
        // Built anew at each call, because LeaveOutDefaults alters changes between the trials.
        auto joined = [&] {
            Value own(kept, memory);
            for (const auto& [name, value] : changes.document.GetObject())
                own.AddMember(Copied(name), Copied(value), memory);
            return own;
        };
        LeaveOutDefaults(changes.document, changes.document, [&](size_t errors) {
            const Value own = joined();
            const Read read = Reading(entry, &own);
            // The whole asset must come out as it is now, not just the field on trial. The one
            // error allowed for a record's member is the emptied name.
            return read.errors <= errors && read.text == now;
        });
        return joined();
    }

    // With texts of its own: those of a parsed file lie in that file.
    Value Copied(const Value& value) {
        rapidjson::Document copy(&files_.memory());
        // Full precision brings each double back exactly. A slight difference would make the
        // comparison with the current text fail.
        copy.Parse<rapidjson::kParseFullPrecisionFlag>(JsonText(value).c_str());
        // The value lives in the memory of files_, so it outlasts the document that it is moved
        // out of.
        return std::move(static_cast<Value&>(copy));
    }

    void WriteChanges(const Asset& asset) {
        const Entry& entry = *files_.Find(asset.name());
        const std::string now = Now(asset), filed = Filed(asset);
        const Value brief = Own(entry, now, filed);
        // The asset is only brought, by one that has the file to itself. What it says goes into a
        // new file next to it, under its name, where Bring finds it at the next reading.
        if (!entry.own && IsOfOneAsset(entry.file)) {  // which has no room for another
            WrittenJson beside("{\n}\n");
            beside.Insert(0, entry.name, brief);
            return WriteNewFile(std::filesystem::path(entry.file).replace_filename(entry.name + ".json"), beside);
        }
        // Read again for each asset, so several changes to one file in the same round add up.
        WrittenJson file(Files::Read(entry.file));
        // An asset alone in its file is the whole record, others are a member of it. One that was
        // only brought so far gets a new member at the end.
        if (entry.own)
            Mender(files_).Mend(
                entry.is_alone ? file : file[file.PlaceOf(entry.name)],
                {ParsedJson(WithDollarsKept(filed)).document, ParsedJson(WithDollarsKept(now)).document, brief});
        else
            file.Insert(file.size(), entry.name, brief);
        const std::string text = file.Text();
        Files::Write(entry.file, text.ends_with('\n') ? text : text + "\n");
    }

    AssetFiles files_;
};

std::vector<AssetChanges::Change> AssetChanges::All() {
    return AssetWriter::Changes();
}

Asset* AssetChanges::CloneAny(const Asset& original, std::string name) {
    return AssetWriter::Clone(original, std::move(name));
}

void Assets::Save(Asset& asset, const std::string& folder) {
    // An asset that some loaded folder has goes back to its file there, and the folder asked for
    // plays no part.
    for (const std::string& loaded : Folders())
        if (AssetWriter(loaded).Has(asset))
            return AssetWriter::SaveChangesOf(loaded, asset);
    if (folder.empty())
        throw AssetError(Format("{0} has no file yet: say in which folder it belongs", asset.name()));
    // The defaults are those of the files that it will be read with.
    auto above = std::ranges::find_if(Folders(), [&](const std::string& loaded) { return folder.starts_with(loaded); });
    // Only the defaults come from the loaded folder above; the file itself goes where it was asked
    // for. With no such folder, the files in the given one set the defaults.
    AssetWriter(above == Folders().end() ? folder : *above).SaveNew(asset, folder + "/" + asset.name() + ".json");
}

void Assets::SaveChanges() {
    // Each folder is offered all assets, and Changed drops those that it doesn't hold.
    for (const std::string& folder : Folders())
        AssetWriter::SaveChanges(folder, Everything());
}
