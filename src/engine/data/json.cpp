#include "engine/data/json.h"

#include <algorithm>

#include <rapidjson/error/en.h>

#include "engine/core/format.h"
#include "engine/data/parsing.h"
#include "engine/device/files.h"

ParsedJson::ParsedJson(std::string_view its_text, Form form)
    : text(its_text), memory(1024 + 2 * text.size()), document(&memory) {
    using namespace rapidjson;
    if (form == kWithComments)
        document.ParseInsitu<kParseFullPrecisionFlag | kParseCommentsFlag | kParseTrailingCommasFlag>(text.data());
    else  // Exact numbers, and no recursion: a text from outside may open a million brackets.
        document.ParseInsitu<kParseFullPrecisionFlag | kParseIterativeFlag>(text.data());
    if (!document.HasParseError())
        return;
    std::string_view read = its_text.substr(0, document.GetErrorOffset());
    throw MalformedJson(Format("line {0}: {1}", 1 + std::count(read.begin(), read.end(), '\n'),
                               rapidjson::GetParseError_En(document.GetParseError())));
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
