/*
 * Splits JSON text into a tree of items that keep their spaces, comments and line breaks, and
 * joins it again. Reading cuts piece after piece off the front of one view: ReadValue takes a
 * value, ReadItems the items inside it, and each of these calls ReadValue in turn. AppendTo puts
 * the pieces back together. Set and Insert lay a new value out as text with Styled and then read
 * it like the rest.
 */
#include "engine/data/written_json.h"

#include <algorithm>
#include <cctype>

namespace {

constexpr size_t kLineLength = 120;
constexpr size_t kNowhere = std::string_view::npos;
const std::string kStep = "    ";

std::string Take(std::string_view& rest, size_t count) {
    const std::string taken(rest.substr(0, count));
    rest.remove_prefix(taken.size());
    return taken;
}

// Spaces and comments.
std::string TakeGap(std::string_view& rest) {
    // A // comment ends before its line break, which the next round takes as a space. With no
    // break left, end becomes npos and Take cuts that down to what is there.
    size_t end = 0;
    while (end < rest.size() && (std::isspace(uint8_t(rest[end])) || rest[end] == '/'))
        end = rest[end] != '/' ? end + 1 : rest[end + 1] == '*' ? rest.find("*/", end + 2) + 2 : rest.find('\n', end);
    return Take(rest, end);
}

std::string TakePlainValue(std::string_view& rest) {
    if (rest.front() != '"')
        return Take(rest, rest.find_first_of(",]}/ \t\r\n"));
    size_t end = 1;
    // A backslash takes the next sign with it, so the inner quote of "a\"b" does not end the text.
    while (rest[end] != '"')
        end += rest[end] == '\\' ? 2 : 1;
    return Take(rest, end + 1);
}

// A comment that ends the line.
std::string TakeRemark(std::string_view& rest) {
    const size_t begin = rest.find_first_not_of(" \t");
    return begin != kNowhere && rest.substr(begin).starts_with("//") ? Take(rest, rest.find('\n')) : "";
}

bool BreaksTheLine(const std::string& gap) {
    return gap.find('\n') != kNowhere;
}

std::string IndentAfter(const std::string& gap) {
    const size_t begin = gap.rfind('\n') + 1;
    return gap.substr(begin, gap.find_first_not_of(" \t", begin) - begin);
}

// With a line for each item where it is too long for one.
std::string Styled(const rapidjson::Value& value, const std::string& indent, size_t column) {
    const std::string line = OnOneLine(value);
    // A size of 2 means {} or [], which have no items to put on lines.
    if (column + line.size() < kLineLength || line.size() == 2 || !(value.IsObject() || value.IsArray()))
        return line;
    std::string lines(1, line.front());
    auto append = [&](const std::string& name, const rapidjson::Value& item) {
        const std::string start = indent + kStep + name;
        lines += "\n" + start + Styled(item, indent + kStep, start.size()) + ",";
    };
    if (value.IsObject())
        for (const auto& member : value.GetObject())
            append(JsonText(member.name) + ": ", member.value);
    else
        for (const auto& item : value.GetArray())
            append("", item);
    // The comma of the last item turns into the line break before the closing bracket.
    lines.back() = '\n';
    return lines + indent + line.back();
}

}  // namespace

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

// --- Reading and writing

WrittenJson::WrittenJson(std::string_view text) {
    lead_ = TakeGap(text);
    ReadValue(text);
    remark_ = text;
}

// Replaces the value alone: lead_, name_, remark_ and indent_ stay, and so Set keeps the comments
// around it.
void WrittenJson::ReadValue(std::string_view& rest) {
    items_.clear();
    closing_.clear();
    ends_with_comma_ = false;
    sign_ = rest.front() == '{' || rest.front() == '[' ? Take(rest, 1) : TakePlainValue(rest);
    if (is_record() || is_list())
        ReadItems(rest);
}

void WrittenJson::ReadItems(std::string_view& rest) {
    std::string gap = TakeGap(rest), indent = indent_;
    while (rest.front() != '}' && rest.front() != ']') {
        WrittenJson item;
        item.lead_ = gap;
        // An item that begins no line has the indent of the one before it.
        item.indent_ = indent = BreaksTheLine(gap) ? IndentAfter(gap) : indent;
        if (is_record()) {
            item.name_ = TakePlainValue(rest);
            item.name_ += TakeGap(rest);
            item.name_ += Take(rest, 1);
            item.name_ += TakeGap(rest);
        }
        item.ReadValue(rest);
        std::string_view beyond = rest;
        gap = TakeGap(beyond);
        ends_with_comma_ = beyond.front() == ',';
        if (ends_with_comma_)
            rest = beyond.substr(1);
        else
            gap.clear();
        item.remark_ = TakeRemark(rest);
        gap += TakeGap(rest);
        items_.push_back(std::move(item));
    }
    closing_ = gap;
    rest.remove_prefix(1);
}

std::string WrittenJson::Text() const {
    std::string text;
    AppendTo(text, false);
    return text;
}

void WrittenJson::AppendTo(std::string& out, bool with_comma) const {
    out += lead_ + name_ + sign_;
    for (const WrittenJson& item : items_)
        item.AppendTo(out, ends_with_comma_ || &item != &items_.back());
    if (is_record() || is_list())
        out += closing_ + (is_record() ? "}" : "]");
    // The comma goes before the remark, or a // comment would swallow it.
    out += (with_comma ? "," : "") + remark_;
}

std::string_view WrittenJson::quoted() const {
    return sign_.starts_with('"') ? std::string_view(sign_).substr(1, sign_.size() - 2) : "";
}

// The closing quote is part of the search, so "min" does not find "minimum".
size_t WrittenJson::PlaceOf(std::string_view name) const {
    const std::string start = '"' + std::string(name) + '"';
    return std::ranges::find_if(items_, [&](auto& item) { return item.name_.starts_with(start); }) - items_.begin();
}

// --- Changing

void WrittenJson::Set(const rapidjson::Value& value) {
    // indent_ and name_ must be set by now: they give the column at which the value starts.
    const std::string text = Styled(value, indent_, indent_.size() + name_.size());
    std::string_view rest = text;
    ReadValue(rest);
}

void WrittenJson::Insert(size_t place, std::string_view name, const rapidjson::Value& value) {
    WrittenJson item;
    item.lead_ = LeadOfANewItem(place);
    // With 0 put in front of [1, 2], the new item takes the empty lead of 1, which gets the space
    // instead: [0, 1, 2].
    if (place == 0 && !items_.empty() && !BreaksTheLine(item.lead_))
        std::swap(item.lead_, items_.front().lead_);
    item.indent_ = BreaksTheLine(item.lead_) ? IndentAfter(item.lead_) : indent_;
    item.name_ = is_record() ? '"' + std::string(name) + "\": " : "";
    item.Set(value);
    const bool is_on_one_line = !BreaksTheLine(item.lead_ + closing_);
    items_.insert(items_.begin() + long(place), std::move(item));

    // The length up to the end of the value, with the indent but without the lead and the remark
    // around it.
    const size_t length = indent_.size() + Text().size() - lead_.size() - remark_.size();
    if (is_on_one_line && length > kLineLength)
        BreakIntoLines();
}

std::string WrittenJson::LeadOfANewItem(size_t place) const {
    const auto begins_a_line = [](const WrittenJson& item) { return BreaksTheLine(item.lead_); };
    if (const auto first = std::ranges::find_if(items_, begins_a_line); first != items_.end())
        return "\n" + first->indent_;
    // Behind a // remark a new item needs a line of its own, or it would become part of the
    // comment.
    if (items_.empty() ? BreaksTheLine(closing_) : place > 0 && !items_[place - 1].remark_.empty())
        return "\n" + indent_ + kStep;
    return items_.empty() ? "" : " ";
}

void WrittenJson::BreakIntoLines() {
    for (WrittenJson& item : items_) {
        item.indent_ = indent_ + kStep;
        // Keeps the lead from its first slash on, where a comment begins. Without one, min turns
        // npos into the size and nothing is left over.
        item.lead_ = "\n" + item.indent_ + item.lead_.substr(std::min(item.lead_.find('/'), item.lead_.size()));
        std::string text = item.Text();
        if (!BreaksTheLine(text.substr(1)))
            continue;
        // Starts at 1 to pass over the line break that begins the lead, whose indent is already
        // right. The lines after it move in by one step, and reading the value again brings the
        // leads and indents of the inner items up to date.
        for (size_t at = 1; (at = text.find('\n', at)) != kNowhere; ++at)
            text.insert(at + 1, kStep);
        std::string_view rest = std::string_view(text).substr(item.lead_.size() + item.name_.size());
        item.ReadValue(rest);
    }
    closing_ += "\n" + indent_;
}

void WrittenJson::Erase(size_t place) {
    const WrittenJson gone = std::move(items_[place]);
    items_.erase(items_.begin() + long(place));
    const bool was_last = place == items_.size();
    // The gap behind the removed item belongs to its successor, or to the closing bracket when
    // there is none.
    std::string& gap = was_last ? closing_ : items_[place].lead_;
    if (std::string comments = gone.lead_ + gone.remark_; comments.find('/') != kNowhere) {
        comments.erase(comments.find_last_not_of(" \t\r\n") + 1);
        // A line break has to follow the comments, or the next item or bracket would end up inside
        // a // comment.
        gap = comments + (BreaksTheLine(gap) ? gap : "\n" + gone.indent_);
    } else if (!was_last && !BreaksTheLine(gap)) {
        // Without 1, the 2 of [1, 2] takes over the empty lead, which gives [2] with no space in
        // front.
        gap = gone.lead_;
    }
}
