// Texts in JSON, from and to anything that can be a field (fields.h).
//
//     std::string text = Json::Write(record);
//     Json::Read(text, record);
//     auto amounts = Json::Read<OrderedMap<std::string, double>>(text);
//
// Members of an unknown record can be read one by one: read it as a map of texts, then each text as what it should be.
#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/fields.h"

// Says what is wrong and where: "plots.plot_3.level: a number is wanted, not "two"".
struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
// The text is no JSON at all.
struct MalformedJson : JsonError {
    using JsonError::JsonError;
};

class Json {
public:
    template <class T>
    static std::string Write(const T& value) {
        static size_t last_size = 0;  // a save is large, and would spend most of its time on growing
        std::string text;
        text.reserve(last_size + last_size / 8);
        FieldList(text, FieldList::Use::kSave).Value(const_cast<T&>(value));  // writing leaves it as it is
        last_size = text.size();
        return text;
    }

    // Members that the text leaves out stay as they are; those that nobody knows are ignored. An error leaves a value
    // half read: read into a fresh one where the old one counts.
    template <class T>
    static void Read(std::string_view text, T& value) {
        auto root = Parse(text);
        FieldList(root.get(), FieldList::Use::kSave).Value(value);
    }
    template <class T>
    static T Read(std::string_view text) {
        T value{};
        Read(text, value);
        return value;
    }

    // For files of the designer that are no assets: enumerations stand there by name. Gives a line for each thing that
    // is wrong, also for members that nobody knows; the rest has been read.
    template <class T>
    static std::vector<std::string> ReadFile(const std::string& file, T& value) {
        FileReport report;
        if (auto root = ParseFile(file, report))
            FieldList(root.get(), FieldList::Use::kAsset, &report).Value(value);
        return report.wrong;
    }

private:
    static std::shared_ptr<const JsonNode> Parse(std::string_view text);
    static std::shared_ptr<const JsonNode> ParseFile(const std::string& file, FileReport& report);
};
