/*
 * Turns C++ values into JSON text and JSON nodes back into values, with the same calls for both
 * ways. A FieldList that has out_ writes by appending to that string; one without it reads from
 * node_. Open and Close bracket a record, list or map, and between them a successful BeginMember,
 * BeginItem or BeginKey is matched by one End. While reading, level_ holds the container at hand
 * and path_ the way to it, which Fail puts before its messages. Those are gathered in a report or,
 * without one, end the reading with a JsonError.
 */
#include "engine/data/fields.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <numeric>

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/data/json.h"
#include "engine/data/parsing.h"

namespace {

constexpr char kHex[] = "0123456789ABCDEF";

void AppendText(std::string& out, std::string_view text) {
    out += '"';
    // Start of the stretch not yet copied. Ordinary letters are appended in whole runs, when an
    // escape interrupts them or the text ends.
    size_t written = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        // Unsigned, so that the bytes of UTF-8 letters, 128 and up, don't count as less than a
        // space and get escaped.
        auto c = uint8_t(text[i]);
        if (c >= ' ' && c != '"' && c != '\\')
            continue;
        out.append(text, written, i - written);
        written = i + 1;
        switch (c) {
            case '"': out += "\\\""; break;
            case '\\': out += "\\\\"; break;
            case '\n': out += "\\n"; break;
            default:
                out += "\\u00";
                out += kHex[c >> 4];
                out += kHex[c & 15];
        }
    }
    out.append(text, written);
    out += '"';
}

// The shortest form that reads back equal.
template <class T>
void AppendReal(std::string& out, T number, bool always_with_point) {
    // JSON has no way to write NaN or infinity. Infinity becomes the largest finite number of its
    // sign.
    if (std::isnan(number)) {
        Log::Warning("A value that is not a number is written as 0");
        number = 0;
    } else if (std::isinf(number)) {
        number = std::copysign(std::numeric_limits<T>::max(), number);
    }
    size_t start = out.size();
    FormatValue(number).AppendTo(out, "");
    // Looks only at what was just appended, as earlier text may hold a point. In a save 3 becomes
    // 3.0, so that a reader can tell a real number from a whole one.
    if (always_with_point && out.find_first_of(".e", start) == out.npos)
        out += ".0";
}

// Whether a walk through it could run out of stack.
bool IsDeep(const rapidjson::Value& value, int levels = 100) {
    // Comes before the look at the type, so anything at all 100 levels down counts as deep, and
    // this walk itself never goes further.
    if (levels == 0)
        return true;
    if (value.IsArray())
        for (const auto& item : value.GetArray())
            if (IsDeep(item, levels - 1))
                return true;
    if (value.IsObject())
        for (const auto& member : value.GetObject())
            if (IsDeep(member.value, levels - 1))
                return true;
    return false;
}

// Keeps messages short. Lists and records aren't written out, so JsonText gets no nesting to walk
// through from here.
std::string Described(const rapidjson::Value& value) {
    if (value.IsObject())
        return "{…}";
    if (value.IsArray())
        return "[…]";
    if (value.IsString() && value.GetStringLength() > 60)
        return "a long text";
    return JsonText(value);
}

// How many letters must be put in, taken out or changed to make one word of the other.
size_t Distance(std::string_view a, std::string_view b) {
    // One row of the usual table is enough: before round i, row[j] is the distance from the first
    // i letters of a to the first j of b. For "ab" and "b" the row goes 0 1, then 1 1, then 2 1,
    // and the answer is 1.
    std::vector<size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (size_t i = 0; i < a.size(); ++i) {
        size_t diagonal = row[0];
        row[0] = i + 1;
        for (size_t j = 0; j < b.size(); ++j) {
            size_t changed = diagonal + (a[i] != b[j]);
            // Saves the old value before the next line overwrites it: it is the cost of dropping
            // a[i] now, and the diagonal for the next j.
            diagonal = row[j + 1];
            row[j + 1] = std::min({changed, diagonal + 1, row[j] + 1});
        }
    }
    return row.back();
}

}  // namespace

// The writer goes one call deeper for each level of nesting, so a value of unknown depth must pass
// IsDeep first.
std::string JsonText(const rapidjson::Value& value) {
    rapidjson::StringBuffer text;
    rapidjson::Writer<rapidjson::StringBuffer> writer(text);
    value.Accept(writer);
    return {text.GetString(), text.GetSize()};
}

std::string DidYouMean(std::string_view name, const std::vector<std::string_view>& names) {
    std::string_view nearest;
    // Longer names may differ more: with 6 letters the limit is 4, and at most 3 changes still
    // make a suggestion. Among equally near names the first wins.
    size_t distance = 2 + name.size() / 3;
    for (std::string_view other : names)
        if (size_t its_distance = Distance(name, other); its_distance < distance) {
            nearest = other;
            distance = its_distance;
        }
    return nearest.empty() ? "" : Format(", did you mean \"{0}\"?", nearest);
}

FieldList::FieldList(std::string& out, Use use) : use_(use), out_(&out) {}
FieldList::FieldList(const JsonNode* node, Use use, FileReport* report) : use_(use), node_(node), report_(report) {}
FieldList::~FieldList() = default;

void FieldList::Plain(bool& value) {
    if (out_)
        *out_ += value ? "true" : "false";
    else if (In(node_).IsBool())
        value = In(node_).GetBool();
    else
        Wanted("true or false");
}

void FieldList::Plain(double& value) {
    if (out_)
        AppendReal(*out_, value, use_ == Use::kSave);
    else if (In(node_).IsNumber())
        value = In(node_).GetDouble();
    else
        Wanted("a number");
}

// Formatted as a float, not widened to double, which would need more digits to read back equal.
void FieldList::Plain(float& value) {
    if (out_)
        AppendReal(*out_, value, use_ == Use::kSave);
    else if (In(node_).IsNumber())
        value = In(node_).GetFloat();
    else
        Wanted("a number");
}

// Writing returns the value untouched. Reading returns it too when the node doesn't fit and a
// report takes the message, so the field keeps what it had.
int64_t FieldList::Whole(int64_t value, int64_t min, int64_t max) {
    if (out_) {
        // Just enough for the longest number, -9223372036854775808, with its sign. to_chars adds
        // no closing zero.
        char digits[20];
        out_->append(digits, std::to_chars(digits, std::end(digits), value).ptr);
        return value;
    }
    const auto& node = In(node_);
    int64_t read = value;
    bool is_whole = false;
    if (node.IsInt64()) {
        read = node.GetInt64();
        is_whole = true;
    } else if (node.IsDouble()) {  // "3.0": it was a double once
        double real = node.GetDouble();
        // Below 9e15 a double holds every whole number exactly, and the cast can't overflow. 3.5
        // fails the second test.
        is_whole = std::abs(real) < 9e15 && real == std::floor(real);
        read = is_whole ? int64_t(real) : 0;
    } else if (is_key_) {
        // JSON keys are texts, so a number must be parsed out of one. It has to use up the whole
        // text: "12x" is refused.
        std::string_view text = TextOf(node);
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
        is_whole = error == std::errc() && end == text.data() + text.size();
    }
    if (is_whole && read >= min && read <= max)
        return read;
    Wanted(is_whole ? Format("a number from {0} to {1}", min, max) : "a whole number");
    return value;
}

void FieldList::Plain(std::string& value) {
    const auto* node = out_ ? nullptr : &In(node_);
    if (out_) {
        AppendText(*out_, value);
    } else if (node->IsString()) {
        value = TextOf(*node);
    } else if (node->IsNull()) {
        // Null is taken as an empty text.
        value.clear();
    } else if (report_ || IsDeep(*node)) {
        Wanted("a text");
    } else {  // what stands there, for whoever can read it
        value = JsonText(*node);
    }
}

void FieldList::Plain(DateTime& value) {
    if (out_)
        AppendText(*out_, value.ToIso());
    else if (!In(node_).IsString() || !DateTime::Parse(TextOf(In(node_)), value))
        Wanted("a date like \"2026-05-01T18:30:00Z\"");
}

template <class T>
void FieldList::Numbers(T* numbers, uint32_t count) {
    // The count is checked before anything is read, so a list of the wrong length leaves all
    // numbers as they were. The numbers must lie next to each other in memory, since callers pass
    // the address of the first.
    if (!out_ && !(In(node_).IsArray() && In(node_).Size() == count)) {
        Wanted(Format("a list of {0} numbers", count));
        return;
    }
    Level outer = Open('[', numbers);
    for (uint32_t i = 0; i < count; ++i)
        (*this)(numbers[i]);
    Close(']', outer);
}

void FieldList::Plain(Vec2& value) {
    Numbers(&value.x, 2);
}
void FieldList::Plain(Vec3& value) {
    Numbers(&value.x, 3);
}
void FieldList::Plain(Vec4& value) {
    Numbers(&value.x, 4);
}
void FieldList::Plain(Int2& value) {
    Numbers(&value.x, 2);
}

void FieldList::Plain(Box& value) {
    // Starts from the present values, so when reading fails the box is put together again
    // unchanged.
    float numbers[] = {value.center.x, value.center.y, value.center.z, value.half.x, value.half.y, value.half.z};
    Numbers(numbers, 6);
    value = {{numbers[0], numbers[1], numbers[2]}, {numbers[3], numbers[4], numbers[5]}};
}

void FieldList::Plain(Color& value) {
    if (!out_ && In(node_).IsString()) {
        if (!Color::Parse(TextOf(In(node_)), value))
            Wanted("a colour like \"#FFBE46\"");
        return;
    }
    if (out_) {
        std::string hex = "#";
        for (float part : {value.r, value.g, value.b, value.a}) {
            // Adding a half rounds to the nearest: 0.5 gives 128, written as 80.
            int byte = int(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
            hex += {kHex[byte >> 4], kHex[byte & 15]};
        }
        // The last two digits are alpha; a full one is dropped, leaving # and six digits.
        if (hex.ends_with("FF"))
            hex.resize(7);
        // The short form is used only if it reads back as exactly this colour. Otherwise four
        // numbers are written and nothing is lost to rounding or clamping.
        if (Color same; Color::Parse(hex, same) && same == value) {
            AppendText(*out_, hex);
            return;
        }
    }
    Numbers(&value.r, 4);
}

void FieldList::Plain(LayerSet& value) {
    std::vector<std::string> names;
    if (out_) {
        for (Layer layer = 0; layer < 32; ++layer)
            if (value.Contains(layer))
                names.push_back(Layers::Name(layer).empty() ? std::to_string(layer) : Layers::Name(layer));
        // A single layer stands as a bare text; none or several make a list.
        if (names.size() == 1)
            Plain(names[0]);
        else
            Value(names);
        return;
    }
    if (In(node_).IsString())
        Plain(names.emplace_back());
    else
        Value(names);
    // The set is emptied first, so it holds just the layers found. With a report, an unknown name
    // is noted and the others still count.
    value = {};
    for (const std::string& name : names) {
        if (Layer layer; Layers::Find(name, layer))
            value.Add(layer);
        else
            Fail(Format("there is no layer called \"{0}\"", name));
    }
}

void FieldList::Plain(KeyedCurve& value) {
    Value(value.keys);
    // Keys may stand in any order in a file. Those with equal times keep their order, and writing
    // sorts the curve as well.
    std::stable_sort(value.keys.begin(), value.keys.end(), [](auto& a, auto& b) { return a.time < b.time; });
}
void FieldList::Plain(CurveKey& value) {
    Level outer = Open('[', &value);
    (*this)(value.time);
    (*this)(value.value);
    (*this)(value.arriving);
    (*this)(value.leaving);
    Close(']', outer);
}

void FieldList::Plain(Gradient& value) {
    Value(value.keys);
    std::stable_sort(value.keys.begin(), value.keys.end(), [](auto& a, auto& b) { return a.place < b.place; });
}
void FieldList::Plain(GradientKey& value) {
    Level outer = Open('[', &value);
    (*this)(value.place);
    (*this)(value.color);
    Close(']', outer);
}

int FieldList::Enumeration(int value, const std::vector<std::string_view>& (*names)()) {
    if (use_ != Use::kAsset) {
        const int number = int(Whole(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
        // A negative number turns into a huge size_t and fails the bound. An empty name marks a
        // gap in the enumeration. Copies pass unchecked, and a save with an unknown number falls
        // back to the value the field had.
        if (out_ || use_ == Use::kCopy || (size_t(number) < names().size() && !names()[size_t(number)].empty()))
            return number;
        Log::Warning(Format("{0}: there is no {1}, and {2} takes its place", Path(), number, value));
        return value;
    }
    if (out_) {
        AppendText(*out_, size_t(value) < names().size() ? names()[size_t(value)] : "");
        return value;
    }
    std::string all;
    for (size_t i = 0; i < names().size(); ++i) {
        std::string_view name = names()[i];
        if (name.empty())
            continue;
        if (In(node_).IsString() && TextOf(In(node_)) == name)
            return int(i);
        all += (all.empty() ? "" : ", ") + std::string(name);
    }
    Wanted("one of " + all);
    return value;
}

void* FieldList::Named(void* thing, const NamedThings* things) {
    // A copy carries the bare address as a number, so it is good only within the running program.
    // For a shared material it is the address of the shared_ptr itself, which must still exist
    // when the copy is read.
    if (use_ == Use::kCopy)
        return reinterpret_cast<void*>(Whole(reinterpret_cast<intptr_t>(thing), INT64_MIN, INT64_MAX));
    if (IsNone(!thing))
        return nullptr;
    if (!things) {
        Fail("files can't name things of this class: it lacks its line ASSET_CLASS or NAMED_THINGS");
        return nullptr;
    }
    if (out_) {
        AppendText(*out_, things->name_of(thing));
        return thing;
    }
    std::string name;
    Plain(name);
    void* found = things->find(name);
    if (!found) {
        std::string what = Format("there is no {0} called \"{1}\"", things->kind, name);
        if (report_)
            Fail(what + (things->hint ? things->hint(*things, name) : ""));
        else
            Log::Warning(what);  // a save outlives what it names
    }
    return found;
}

// Writing goes by the argument and puts down the null itself; reading ignores it and asks the
// node.
bool FieldList::IsNone(bool is_none) {
    if (!out_)
        return In(node_).IsNull();
    if (is_none)
        *out_ += "null";
    return is_none;
}

// Reading hands back the enclosing level, which the caller must give to Close. If the node is of
// the wrong kind and a report takes the message, the new level keeps size 0: no member or item is
// found in it, and fields keep their values.
FieldList::Level FieldList::Open(char bracket, const void* record) {
    if (out_) {
        *out_ += bracket;
        open_.push_back(record);
        return {};
    }
    Level outer = level_;
    // Names asked for by this record start here in names_; those of the enclosing records lie
    // before.
    level_ = {.first_name = uint32_t(names_.size())};
    const auto& node = In(node_);
    if (bracket == '[' ? node.IsArray() : node.IsObject()) {
        level_.node = node_;
        level_.size = node.IsArray() ? node.Size() : node.MemberCount();
    } else if (record || !node.IsNull()) {
        Wanted(bracket == '[' ? "a list […]" : "a record {…}");
    }
    return outer;
}

void FieldList::Close(char bracket, const Level& outer) {
    if (out_) {
        // End leaves a comma after every entry, and the last one becomes the bracket. An empty
        // container has none to replace.
        if (out_->back() == ',')
            out_->back() = bracket;
        else
            *out_ += bracket;
        open_.pop_back();
        return;
    }
    if (report_ && level_.found < level_.size)
        NoteUnknown();
    names_.resize(level_.first_name);
    level_ = outer;
}

// Lists and maps push null here, so the question makes sense only for a real address.
bool FieldList::IsOpen(const void* record) const {
    return std::find(open_.begin(), open_.end(), record) != open_.end();
}

// The name is written without escaping and kept by pointer in path_ and names_, so it must be a
// plain text that outlives the reading.
bool FieldList::BeginMember(const char* name) {
    if (out_) {
        ((*out_ += '"') += name) += "\":";
        return true;
    }
    if (report_)
        names_.push_back(name);
    size_t length = std::strlen(name);
    for (uint32_t tried = 0; tried < level_.size; ++tried) {  // mostly the next one is it
        // The search goes on from the last match and wraps round: with 3 members and next at 2 it
        // tries 2, 0, 1. A name that isn't there brings next back to where it was.
        uint32_t at = level_.next;
        level_.next = at + 1 < level_.size ? at + 1 : 0;
        const auto& member = In(level_.node).MemberBegin()[at];
        if (member.name.GetStringLength() == length && std::memcmp(member.name.GetString(), name, length) == 0) {
            ++level_.found;
            node_ = AsNode(member.value);
            path_.push_back({name, 0});
            return true;
        }
    }
    return false;
}

bool FieldList::BeginItem() {
    if (out_)
        return true;
    // Unlike in a record, next doesn't wrap; at the end, further items are simply not read.
    if (level_.next == level_.size)
        return false;
    ++level_.found;
    path_.push_back({nullptr, level_.next});
    node_ = AsNode(In(level_.node)[level_.next++]);
    return true;
}

// Makes the key the current value, so that the ordinary reading and writing works on it. The step
// put on path_ stays until End and serves both the key and its value.
void FieldList::BeginKey() {
    is_key_ = true;
    if (out_) {
        key_start_ = out_->size();
        return;
    }
    ++level_.found;
    const auto& member = In(level_.node).MemberBegin()[level_.next];
    path_.push_back({member.name.GetString(), 0});
    node_ = AsNode(member.name);
}

void FieldList::EndKey() {
    is_key_ = false;
    if (!out_) {
        // Only now does next move on: BeginKey and EndKey must look at the same member.
        node_ = AsNode(In(level_.node).MemberBegin()[level_.next++].value);
        return;
    }
    // Keys must be quoted in JSON. Texts already are, while a number such as 12 gets its quotes
    // here and becomes "12".
    if ((*out_)[key_start_] != '"') {  // a number
        out_->insert(key_start_, 1, '"');
        *out_ += '"';
    }
    *out_ += ':';
}

void FieldList::End() {
    if (out_)
        *out_ += ',';
    else
        path_.pop_back();
}

// Steps items, 2 and name give items[2].name.
std::string FieldList::Path() const {
    std::string path;
    for (const Step& step : path_) {
        if (!step.name)
            path += Format("[{0}]", step.number);
        else
            (path += path.empty() ? "" : ".") += step.name;
    }
    return path;
}

// With a report this returns, so whoever calls it must go on with a usable value.
void FieldList::Fail(std::string what) {
    if (!path_.empty())
        what = Path() + ": " + what;
    if (!report_)
        throw JsonError(what);
    report_->wrong.push_back(std::move(what));
}

// For reading only, and node_ must still be the value complained about, as it is quoted in the
// message.
void FieldList::Wanted(std::string_view what) {
    Fail(Format("{0} is wanted, not {1}", what, Described(In(node_))));
}

// Called when the field's own step is off path_ again or was never on it, so the name is added by
// hand.
void FieldList::NoteMissing(const char* name) {
    if (!report_)
        return;
    std::string path = Path();
    report_->missing.push_back(path + (path.empty() ? "" : ".") + name);
}

// Compares keys as read, not as spelled: "1" and "01" are the same number. Without a report the
// second is read into the entry of the first.
void FieldList::NoteTwice() {
    if (report_)
        Fail("stands there twice");
}

// Members that no field asked for.
void FieldList::NoteUnknown() {
    const auto& node = In(level_.node);
    if (node.IsArray()) {
        // A curve key with 5 items gives 5 too many, 4 known.
        Fail(Format("{0} items are too many, {1} are known", level_.size, level_.found));
        return;
    }
    std::vector<std::string_view> fields(names_.begin() + level_.first_name, names_.end());
    std::vector<std::string_view> members;
    for (const auto& member : node.GetObject()) {
        std::string_view name = TextOf(member.name);
        path_.push_back({member.name.GetString(), 0});
        // Asked before the look at the fields, so a repeated name is reported as such whether it
        // is known or not.
        if (std::find(members.begin(), members.end(), name) != members.end())
            Fail("stands there twice");
        else if (std::find(fields.begin(), fields.end(), name) == fields.end())
            Fail("there is no such field" + DidYouMean(name, fields));
        path_.pop_back();
        members.push_back(name);
    }
}
