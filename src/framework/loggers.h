// Loggers: what developers want to know, by topics that can be switched off, muted or singled out.
#pragma once

#include <string>
#include <vector>

#include "engine/core/format.h"
#include "engine/data/asset.h"
#include "framework/singleton.h"

class DebugLogger : public Asset {
public:
    bool _show_logs = false;
    std::string _prefix;  // the topic
    Color _prefix_color;
    std::vector<std::string> block_list;   // phrases that mute a message
    std::vector<std::string> filter_list;  // unless it is empty, a message must have one of these phrases

    bool enabled() const { return _show_logs; }

    // A text, or anything else that a text can show.
    struct Message {
        template <class T>
        Message(const T& what) : shown(what) {
            if constexpr (std::is_convertible_v<T, std::string_view>)
                text = what;
        }
        FormatValue shown;
        std::string_view text;  // where phrases are looked for
    };
    void Log(const Message& message, const Thing* about = nullptr) const;
    void LogWarning(const Message& message, const Thing* about = nullptr) const;
    void LogError(const Message& message, const Thing* about = nullptr) const;
    // Even when the logger is switched off.
    void LogLineBreak() const;
    template <class Map>
    void LogDictionary(const std::string& name, const Map& dictionary) const;

    bool LogIsBlocked(std::string_view message) const;
    std::string FormatMessage(const FormatValue& message) const;
    std::string GetPrefix() const;

    void Fields(FieldList& field) override;
};

// The topics that everybody shares.
class DebugLoggerHub : public Singleton<DebugLoggerHub> {
public:
    DebugLogger* _general_logger = nullptr;
    DebugLogger* _data_manager_logger = nullptr;
    DebugLogger* _game_events_logger = nullptr;
    DebugLogger* _grid_map_logger = nullptr;
    DebugLogger* _object_pooler_logger = nullptr;
    DebugLogger* _quest_system_logger = nullptr;

    static DebugLogger* general_logger() { return Get(&DebugLoggerHub::_general_logger); }
    static DebugLogger* data_manager_logger() { return Get(&DebugLoggerHub::_data_manager_logger); }
    static DebugLogger* game_events_logger() { return Get(&DebugLoggerHub::_game_events_logger); }
    static DebugLogger* grid_map_logger() { return Get(&DebugLoggerHub::_grid_map_logger); }
    static DebugLogger* object_pooler_logger() { return Get(&DebugLoggerHub::_object_pooler_logger); }
    static DebugLogger* quest_system_logger() { return Get(&DebugLoggerHub::_quest_system_logger); }

private:
    static DebugLogger* Get(DebugLogger* DebugLoggerHub::*logger) {
        DebugLoggerHub* hub = Instance();
        return hub ? hub->*logger : nullptr;
    }
};

namespace VerboseLogger {

// The keys alone, whatever is switched off.
template <class Map>
void LogDictionary(const std::string& name, const Map& dictionary) {
    Log::Message("VerboseLogger: " + name + " Log Dictionary");
    for (const auto& entry : dictionary)
        Log::Message(Format("key: {0}", entry.first));
}

}  // namespace VerboseLogger

template <class Map>
void DebugLogger::LogDictionary(const std::string& name, const Map& dictionary) const {
    if (!_show_logs)
        return;
    ::Log::Message("Log Dictionary: " + name);
    for (const auto& [key, value] : dictionary)
        ::Log::Message(FormatMessage(Format("key: {0} {1}", key, value)));
}
