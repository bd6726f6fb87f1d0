// JSON as a person has written it, for the inside of data/ alone. One item of a record or a list can be changed, and
// every other sign stays where it stood: comments, line breaks, the commas at the end.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/data/parsing.h"

class WrittenJson {
public:
    // Of a text that is known to be in order.
    explicit WrittenJson(std::string_view text);
    std::string Text() const;

    bool is_record() const { return sign_ == "{"; }
    bool is_list() const { return sign_ == "["; }
    // The text between the quotes; empty for what is no text.
    std::string_view quoted() const;

    size_t size() const { return items_.size(); }
    WrittenJson& operator[](size_t place) { return items_.at(place); }
    // In a record. The size when there is none.
    size_t PlaceOf(std::string_view name) const;

    void Set(const rapidjson::Value& value);
    // It is laid out like its neighbours. Items of a list have no name.
    void Insert(size_t place, std::string_view name, const rapidjson::Value& value);
    // Its comments stay.
    void Erase(size_t place);

private:
    WrittenJson() = default;
    void ReadValue(std::string_view& rest);
    void ReadItems(std::string_view& rest);
    void AppendTo(std::string& out, bool with_comma) const;
    std::string LeadOfANewItem(size_t place) const;
    void BreakIntoLines();

    // As an item:  lead_  "name":  value  ,  remark_
    std::string lead_, name_, remark_;
    std::string indent_;  // of the line in which it begins
    std::string sign_;    // a plain value, or the opening bracket
    std::vector<WrittenJson> items_;
    bool ends_with_comma_ = false;
    std::string closing_;  // before the closing bracket
};

// {"min": 1, "max": [2, 3]}
std::string OnOneLine(const rapidjson::Value& value);
