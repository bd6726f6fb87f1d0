/*
 * Checks the content for faults and gaps, through a command that runs the checks stored as assets.
 * The command loads the content and stops if that already went wrong, then goes through the
 * models, the automated checks and the lists of assets to be reset. A quest check counts what its
 * quests lack and fails on the lacks marked as faults. Comparing the reset lists yields log lines
 * and no verdict of its own.
 */
#include "workshop/data_checks.h"

#include "engine/render/models.h"
#include "framework/loggers.h"
#include "framework/resettable_assets.h"
#include "quests/quest_catalogue.h"
#include "workshop/workbench.h"

namespace {

// One thing a quest may lack: the key it is counted under, whether it makes the check fail, and
// the test for it. The tests are lambdas without captures, so they fit a plain function pointer.
struct Lack {
    const char* key;
    bool is_fault;
    bool (*is_in)(const QuestInfo& quest);
};

// A row is all that a new test needs, as CheckForSetupErrors goes through this table. Rows marked
// false are counted in the summary but never listed as a quest's faults.
constexpr Lack kLacks[] = {
    {"quest_step_data_missing", true, [](const QuestInfo& quest) { return quest.quest_step_data.empty(); }},
    {"quest_translation_data_missing", true, [](const QuestInfo& quest) { return !quest.translation_data; }},
    {"quest_has_no_translation_append_data", false,
     [](const QuestInfo& quest) { return !quest.translation_data_append; }},
    {"quest_has_no_requirements", false,
     [](const QuestInfo& quest) { return quest.quest_requirements.conditions().empty(); }},
    {"quest_has_no_phase_outs", false,
     [](const QuestInfo& quest) { return quest.quest_phase_out.conditions().empty(); }},
    {"quest_has_no_rewards", false, [](const QuestInfo& quest) { return quest.rewards.Count() == 0; }},
};

std::vector<std::string> HolesInTheSteps(const QuestInfo& quest) {
    std::vector<std::string> holes;
    int number = 0;
    for (const QuestStepData& step : quest.quest_step_data) {
        // The number goes up once, when the lambda is made for the step, and not when it is
        // called. So steps are numbered from 1, and several notes on one step carry the same
        // number.
        auto note = [&, place = ++number](const char* what) {
            holes.push_back(Format("step {0} has {1}", place, what));
        };
        if (!step.template_object)
            note("no template");
        for (const QuestActionDataRequirement& action : step.quest_step_action_data_pairs) {
            if (!action.questStepActionData)
                note("an action of no kind");
            // Noted once for an action, however many of its counts have no requirement.
            if (std::ranges::count(action.requirements, nullptr, &RequirementCount::requirement) > 0)
                note("a count of nothing");
        }
    }
    return holes;
}

// The names of those in the one list that the other lacks.
std::string NamesOnlyIn(std::vector<StateDataAsset*> list, const std::vector<StateDataAsset*>& other) {
    // Works on its own copy of the list, so the caller's stays whole. Empty entries go as well,
    // since their names are asked for next: a, b and a null against b leaves "a".
    std::erase_if(list, [&](const StateDataAsset* asset) { return !asset || std::ranges::count(other, asset) > 0; });
    return JoinTexts(list, ", ", &Asset::name);
}

const Command check("check", "looks for what is wrong or missing in the content", {kContentOption}, [](Call& call) {
    Workbench bench(call);
    call.out << bench.game_assets().size() << " assets are read\n";
    if (!bench.is_in_order())  // the checks themselves may lack something
        return false;
    for (const std::string& model : Models::Names())
        Models::Get(model);  // which tells what is wrong in it
    bool is_in_order = true;
    // Unlike &&, this doesn't skip the call once the result is false, so the checks after a failed
    // one still run and report.
    for (AutomatedCheck* check : Assets::All<AutomatedCheck>())
        is_in_order &= check->DoCheck();

    // Gathered by type from the loaded assets, to hold against what each reseter lists.
    std::vector<StateDataAsset*> resettable;
    for (Asset* asset : bench.game_assets())
        if (auto* one = dynamic_cast<StateDataAsset*>(asset))
            resettable.push_back(one);
    for (const auto* check : Assets::All<StateDataAssetReseterCheck>()) {
        call.out << check->name() << ", against all assets that can be reset\n";
        // The logger and the reseter must both be set on the check, as they are followed without a
        // test.
        check->LogChanges(*check->_logger, int(resettable.size()), resettable, check->_robust_output);
    }
    // The workbench is asked again, since its first answer came before the models and the checks
    // were run.
    return is_in_order && bench.is_in_order();
});

}  // namespace

// Derived checks call this first and then add their own fields.
void AutomatedCheck::Fields(FieldList& field) {
    field("_robust_output", _robust_output);
    field("_logger", _logger);
}

// --- Quests

bool QuestsCheck::DoCheck(const DebugLogger& logger, const std::string& label, bool robust_output) {
    Log::Message(label, this);
    return CheckForSetupErrors(logger, robust_output);
}

bool QuestsCheck::CheckForSetupErrors(const DebugLogger& logger, bool robust_output) const {
    OrderedMap<std::string, int> counts;
    counts["quests"] = 0;
    // Starts the lacks at zero, so that the summary shows a line even for those that no quest has.
    for (const Lack& lack : kLacks)
        counts[lack.key] = 0;
    bool is_in_order = true;
    for (const QuestInfo* quest : _quest_infos_manager->GetAllQuests()) {
        ++counts["quests"];
        std::vector<std::string> faults = HolesInTheSteps(*quest);
        for (const Lack& lack : kLacks) {
            // The test's answer adds 0 or 1, so harmless lacks are counted too, while the next
            // lines collect the faults.
            counts[lack.key] += lack.is_in(*quest);
            if (lack.is_fault && lack.is_in(*quest))
                faults.push_back(lack.key);
        }
        is_in_order &= faults.empty();
        // The robust output decides whether the quest is named in a warning; the verdict above is
        // the same without it.
        if (robust_output && !faults.empty())
            logger.LogWarning(Format("{0}: {1}", quest, JoinTexts(faults, ", ", std::identity())), quest);
    }
    OutputSummary(logger, counts);
    return is_in_order;
}

void QuestsCheck::OutputSummary(const DebugLogger& logger, const OrderedMap<std::string, int>& counts) {
    for (const auto& [key, count] : counts)
        logger.Log(Format("{0}: {1}", key, count));
}

void QuestsCheck::Fields(FieldList& field) {
    AutomatedCheck::Fields(field);
    field("_quest_infos_manager", _quest_infos_manager);
}

// --- What is reset

void StateDataAssetReseterCheck::LogChanges(const DebugLogger& logger, int starting_count, const List& starting_list,
                                            bool robust_output) const {
    logger.Log(Format("{0} are listed, of {1}", int(_reseter->_state_data_assets.size()), starting_count), this);
    // The two totals are logged in any case; the names cost a comparison of the lists and come on
    // request.
    if (!robust_output)
        return;
    if (const std::string added = GetAssetsAdded(starting_list); !added.empty())
        logger.Log("added: " + added, this);
    if (const std::string removed = GetAssetsRemoved(starting_list); !removed.empty())
        logger.Log("left out: " + removed, this);
}

// Names what the reseter lists but the given list lacks. GetAssetsRemoved swaps the two arguments:
// with a and b in the reseter and b and c given, a is added and c is left out.
std::string StateDataAssetReseterCheck::GetAssetsAdded(const List& starting_list) const {
    return NamesOnlyIn(_reseter->_state_data_assets, starting_list);
}

std::string StateDataAssetReseterCheck::GetAssetsRemoved(const List& starting_list) const {
    return NamesOnlyIn(starting_list, _reseter->_state_data_assets);
}

void StateDataAssetReseterCheck::Fields(FieldList& field) {
    AutomatedCheck::Fields(field);
    field("_reseter", _reseter);
}

ASSET_CLASS(AutomatedCheck);
ASSET_CLASS(QuestsCheck);
ASSET_CLASS(StateDataAssetReseterCheck);
