// Checks that look for gaps in the designer's data. What is a fault they log as a warning.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"

class DebugLogger;
class QuestInfosManager;
class StateDataAsset;
class StateDataAssetReseter;

class AutomatedCheck : public Asset {
public:
    bool _robust_output = true;  // each finding, not only how many there are
    DebugLogger* _logger = nullptr;

    // Whether all is in order.
    virtual bool DoCheck(const DebugLogger& logger, const std::string& label, bool robust_output) = 0;
    virtual bool DoCheck() { return DoCheck(*_logger, name(), _robust_output); }

    void Fields(FieldList& field) override;
};

// A quest without steps or a name, or with a hole in a step, is a fault. What else it may lack is only counted.
class QuestsCheck : public AutomatedCheck {
public:
    QuestInfosManager* _quest_infos_manager = nullptr;

    using AutomatedCheck::DoCheck;
    bool DoCheck(const DebugLogger& logger, const std::string& label, bool robust_output) override;
    bool CheckForSetupErrors(const DebugLogger& logger, bool robust_output) const;

    void Fields(FieldList& field) override;

private:
    static void OutputSummary(const DebugLogger& logger, const OrderedMap<std::string, int>& counts);
};

// How the list of what is reset differs from an earlier one.
class StateDataAssetReseterCheck : public AutomatedCheck {
public:
    using List = std::vector<StateDataAsset*>;

    StateDataAssetReseter* _reseter = nullptr;

    using AutomatedCheck::DoCheck;
    bool DoCheck(const DebugLogger&, const std::string&, bool) override { return true; }  // no list is wrong by itself
    void LogChanges(const DebugLogger& logger, int starting_count, const List& starting_list, bool robust_output) const;
    std::string GetAssetsAdded(const List& starting_list) const;
    std::string GetAssetsRemoved(const List& starting_list) const;

    void Fields(FieldList& field) override;
};
