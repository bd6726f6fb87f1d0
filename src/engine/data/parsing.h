// Parsed JSON, for the inside of data/ alone.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include <rapidjson/document.h>

struct JsonNode;

inline const rapidjson::Value& In(const JsonNode* node) {
    return *reinterpret_cast<const rapidjson::Value*>(node);
}
inline const JsonNode* AsNode(const rapidjson::Value& value) {
    return reinterpret_cast<const JsonNode*>(&value);
}

inline std::string_view TextOf(const rapidjson::Value& value) {
    return {value.GetString(), value.GetStringLength()};
}

// The standard library reads its numbers: RapidJSON's own exact reading looks outside its tables for some.
class JsonDocument : public rapidjson::Document {
public:
    using GenericDocument::GenericDocument;

    template <unsigned kFlags>
    rapidjson::ParseResult Read(char* text);

    // For the reader. False when no double can hold it.
    bool RawNumber(const char* digits, rapidjson::SizeType length, bool is_copied);
};

struct ParsedJson {
    enum Form { kStrict, kWithComments };  // which people write: also with a comma behind the last of a list

    // Throws MalformedJson, with the line.
    explicit ParsedJson(std::string_view its_text, Form form = kStrict);

    std::string text;  // the document's texts lie in it
    rapidjson::MemoryPoolAllocator<> memory;
    JsonDocument document;
};

std::string JsonText(const rapidjson::Value& value);

// ", did you mean "…"?", or nothing when no name comes near.
std::string DidYouMean(std::string_view name, const std::vector<std::string_view>& names);
