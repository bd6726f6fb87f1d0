/*
 * Turns JSON text into a tree of nodes for the Json class. ParsedJson copies the text,
 * JsonDocument::Read parses that copy in place, and numbers come in through RawNumber. Parse and
 * ParseFile hand out a node that shares ownership of the whole ParsedJson, since the tree needs
 * its text and memory.
 */
#include "engine/data/json.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include <rapidjson/error/en.h>

#include "engine/core/format.h"
#include "engine/data/parsing.h"
#include "engine/device/files.h"

template <unsigned kFlags>
rapidjson::ParseResult JsonDocument::Read(char* text) {
    using namespace rapidjson;
    InsituStringStream stream(text);
    ParseResult result;
    auto read = [&](rapidjson::Document&) {
        result = Reader().Parse<kFlags | kParseInsituFlag | kParseNumbersAsStringsFlag>(stream, *this);
        return !result.IsError();
    };
    // Populate takes over the finished value only when the lambda returns true, so an error has to
    // leave through result.
    Populate(read);
    return result;
}

// Each type must use up all the digits: 1.5 stops at the point as a whole number and goes on to
// double. Where long double reaches further than double, 1e400 returns false and stops the reader,
// while 1e-400 is stored as zero.
bool JsonDocument::RawNumber(const char* digits, rapidjson::SizeType length, bool) {
    auto is_read = [&](auto& number) {
        auto [end, error] = std::from_chars(digits, digits + length, number);
        return error == std::errc() && end == digits + length;
    };
    if (int64_t whole; is_read(whole))
        return Int64(whole);
    if (uint64_t whole; is_read(whole))
        return Uint64(whole);
    if (double real; is_read(real))
        return Double(real);
    long double beyond = 0;  // too large, or next to nothing
    is_read(beyond);
    return std::abs(beyond) < 1 && Double(double(beyond));
}

ParsedJson::ParsedJson(std::string_view its_text, Form form)
    : text(its_text), memory(1024 + 2 * text.size()), document(&memory) {
    using namespace rapidjson;
    // Without recursion, unless people have written it: a text from outside may open a million brackets.
    const ParseResult result = form == kWithComments
                                   ? document.Read<kParseCommentsFlag | kParseTrailingCommasFlag>(text.data())
                                   : document.Read<kParseIterativeFlag>(text.data());
    if (!result.IsError())
        return;
    std::string_view read = its_text.substr(0, result.Offset());
    // The reader gives this code when a handler returns false, as RawNumber does.
    const bool has_refused_number = result.Code() == kParseErrorTermination;
    throw MalformedJson(Format("line {0}: {1}", 1 + std::count(read.begin(), read.end(), '\n'),
                               GetParseError_En(has_refused_number ? kParseErrorNumberTooBig : result.Code())));
}

std::shared_ptr<const JsonNode> Json::Parse(std::string_view text) {
    auto parsed = std::make_shared<ParsedJson>(text);
    return {parsed, AsNode(parsed->document)};
}

std::shared_ptr<const JsonNode> Json::ParseFile(const std::string& file, FileReport& report) {
    try {
        auto parsed = std::make_shared<ParsedJson>(Files::Read(file), ParsedJson::kWithComments);
        return {parsed, AsNode(parsed->document)};
    } catch (const std::runtime_error& error) {
        report.wrong.push_back(error.what());
        return nullptr;
    }
}
