/*
 * Writes messages to the log under a coloured prefix, if the logger's switch and phrase lists let
 * them through. The three levels work alike: LogIsBlocked decides by the text of the message, then
 * FormatMessage builds the line from its shown value. What is no text has an empty one to search,
 * so a filter list normally holds it back and a block list normally doesn't.
 */
#include "framework/loggers.h"

#include <cstdio>

#include "engine/core/log.h"

namespace {

// Upper and lower case count as different. An empty list has no match.
bool HasPhraseOf(const std::vector<std::string>& list, std::string_view message) {
    return std::any_of(list.begin(), list.end(),
                       [&](const std::string& phrase) { return message.find(phrase) != std::string_view::npos; });
}

}  // namespace

void DebugLogger::Log(const Message& message, const Thing* about) const {
    if (!LogIsBlocked(message.text))
        ::Log::Message(FormatMessage(message.shown), about);
}

void DebugLogger::LogWarning(const Message& message, const Thing* about) const {
    if (!LogIsBlocked(message.text))
        ::Log::Warning(FormatMessage(message.shown), about);
}

void DebugLogger::LogError(const Message& message, const Thing* about) const {
    if (!LogIsBlocked(message.text))
        ::Log::Error(FormatMessage(message.shown), about);
}

bool DebugLogger::LogIsBlocked(std::string_view message) const {
    if (!_show_logs)
        return true;
    // With a filter list the block list isn't asked at all.
    if (!filter_list.empty())
        return !HasPhraseOf(filter_list, message);
    return HasPhraseOf(block_list, message);
}

std::string DebugLogger::GetPrefix() const {
    if (_prefix.empty())
        return {};
    // Rounds to the nearest, so 0.5 becomes 128. The clamp keeps each part at two hex digits,
    // which the nine chars need: eight digits and the closing zero.
    auto byte = [](float part) { return int(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
    char color[9];
    std::snprintf(color, sizeof color, "%02X%02X%02X%02X", byte(_prefix_color.r), byte(_prefix_color.g),
                  byte(_prefix_color.b), byte(_prefix_color.a));
    return std::string("<color=#") + color + ">[" + _prefix + "]</color>";
}

std::string DebugLogger::FormatMessage(const FormatValue& message) const {
    std::string line = GetPrefix() + " ";
    message.AppendTo(line, "");
    return line;
}

void DebugLogger::LogLineBreak() const {
    ::Log::Message(FormatMessage("--------------------"));
}

void DebugLogger::Fields(FieldList& field) {
    field("_show_logs", _show_logs);
    field("_prefix", _prefix);
    field("_prefix_color", _prefix_color);
    field("block_list", block_list);
    field("filter_list", filter_list);
}

ASSET_CLASS(DebugLogger);
