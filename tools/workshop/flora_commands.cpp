// The commands "flora" and "research". Each option is one of the catalogue's tools; those that are named run in the
// order of the help, on the same kinds.
#include <cmath>
#include <sstream>

#include "buildings/research/quest_patterns.h"
#include "engine/core/random.h"
#include "flora/kinds/catalogue.h"
#include "flora/kinds/catalogue_tools.h"
#include "quests/quest_catalogue.h"
#include "scenes/shared/app.h"
#include "workshop/generators.h"
#include "workshop/workbench.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

using namespace CatalogueTools;

namespace {

// What a tool gets.
struct Job {
    // What follows its option.
    template <class T>
    T& Named() const {
        return *Assets::Get<T>(call.Text(option));
    }
    double Number() const { return call.Number(option, 0); }

    Call& call;
    Workbench& bench;
    FloraDatas& kinds;
    std::string option;
};

struct Tool {
    Command::Option option;
    void (*use)(const Job& job);  // none for an option that only other tools read
};

// What a command is about.
struct Subject {
    const char* folder_for_new;
    const char* usual_kinds;
    bool (*is_usual)(const FloraData* kind);
};

FloraDatas& KindsFor(const Call& call, const Subject& subject) {
    const std::string name = call.Text("--kinds", "all_flora");
    if (auto* line = Assets::Find<FloraLine>(name))
        return *line->flora_datas;
    auto* kind = Assets::Find<FloraData>(name);
    FloraDatas& kinds = *Assets::Copy(Assets::Get<FloraDatas>(kind ? "all_flora" : name), name);
    if (kind)
        kinds.Value() = {kind};
    if (!call.Has("--kinds"))
        std::erase_if(kinds.Value(), std::not_fn(subject.is_usual));
    return kinds;
}

Command CommandOf(std::string name, std::string about, Subject subject, std::vector<Tool> tools) {
    std::vector<Command::Option> options;
    for (const Tool& tool : tools)
        options.push_back(tool.option);
    options.insert(
        options.end(),
        {{"--kinds", "NAME", Format("a list of kinds, a line or one kind; {0} if it isn't said", subject.usual_kinds)},
         {"--world", "KEY", "whose ranks count; world_1 if it isn't said"},
         {"--seed", "NUMBER", "of what is drawn by chance; 1 if it isn't said"},
         kCsvOption,
         kWriteOption,
         kContentOption});
    std::erase_if(tools, [](const Tool& tool) { return !tool.use; });
    return Command(name, about, options, [=](Call& call) {
        if (std::ranges::none_of(tools, [&](const Tool& tool) { return call.Has(tool.option.name); }))
            throw WrongCall("Name at least one tool");
        Workbench bench(call);
        if (!bench.is_in_order())
            return false;
        Random::SetSeed(uint32_t(std::fmod(std::abs(call.Number("--seed", 1)), 0x1p32)));
        FloraDatas& kinds = KindsFor(call, subject);
        WorldData* const usual_world =
            std::exchange(current_world->_value, Assets::Get<WorldData>(call.Text("--world", "world_1")));
        for (const Tool& tool : tools)
            if (call.Has(tool.option.name))
                tool.use({call, bench, kinds, tool.option.name});
        current_world->_value = usual_world;
        bench.KeepChanges(subject.folder_for_new);
        return bench.is_in_order();
    });
}

template <void (*tool)(FloraData&)>
void ForEachKind(const Job& job) {
    for (FloraData* kind : job.kinds.Value())
        tool(*kind);
}

// --- The catalogue

void GiveSkinManagers(const Job& job) {
    SkinManagers all;
    all.Value() = Assets::All<SkinManager>();
    const auto& model = job.Named<SkinManager>();
    CreateMissingModelManager(job.kinds, all, model, *model.default_skin, "skins_#key#", "skins_#key#_default");
}

FloraLine& LineOf(const Job& job) {
    if (!job.call.Has("--line") && !job.call.Has("--new-line"))
        throw WrongCall(job.option + " needs --line or --new-line");
    return *Assets::Get<FloraLine>(job.call.Text("--line", job.call.Text("--new-line")));
}

void AddKind(const Job& job) {
    FloraLine& line = LineOf(job);
    if (!line.flora_datas)
        throw std::runtime_error(line.name() + " has no list of kinds yet");
    AddFloraData(line, &job.Named<FloraData>());
}

const Command flora = CommandOf(
    "flora", "derives the numbers of plants from their lines and ranks, and prints tables of them",
    {"flora", "all but weeds", [](const FloraData* kind) { return !kind->is_weed(); }},
    {
        {{"--new-line", "NAME", "makes an empty line"},
         [](const Job& job) { CloneFloraLine(job.call.Text(job.option)); }},
        {{"--line", "LINE", "the line for the next two, unless it is the new one"}},
        {{"--copy-line", "LINE", "the line takes over what this one has"},
         [](const Job& job) { UpdateToCopy(LineOf(job), job.Named<FloraLine>()); }},
        {{"--add-kind", "KIND", "puts it into the line's lists"}, AddKind},
        {{"--rank-settings", "SETTINGS", "they take over what their rank has in the world"},
         [](const Job& job) { UpdateData(job.Named<FloraRankSettings>()); }},
        {{"--rank-costs", "SETTINGS", "of one rank or a list: the usual research cost, from that of the rank below"},
         [](const Job& job) {
             if (auto* one = Assets::Find<FloraRankSettings>(job.call.Text(job.option)))
                 UpdateResearchCostBasedOnPrev(*one);
             else
                 UpdateResearchCostBasedOnPrev(job.Named<FloraRankSettingsList>());
         }},
        {{"--derive", "", "experience, then intervals and values"},
         [](const Job& job) { UpdateXPDataThenAdjustIntervals(job.kinds); }},
        {{"--xp", "", "experience for a production, from how many it takes to ripen"},
         [](const Job& job) { UpdateXPData(job.kinds); }},
        {{"--intervals", "", "seconds between productions, from the line's"},
         ForEachKind<UpdateAdjustedProductionIntervals>},
        {{"--values", "", "what a production gives, from the line's"}, ForEachKind<UpdateAdjustedValueIntervals>},
        {{"--recipes", "", "draws each recipe anew from its pattern"},
         [](const Job& job) { UpdateMergeRecipes(job.kinds); }},
        {{"--research-plants", "", "research costs the plant that the recipe begins with"},
         [](const Job& job) { UpdateResearchToMatchMergeRecipe(job.kinds); }},
        {{"--research-level", "OFFSET", "research needs a greenhouse of the kind's rank less this"},
         [](const Job& job) { UpdateResearchRank(job.kinds, int(std::clamp(job.Number(), -999.0, 999.0))); }},
        {{"--research-costs", "REQUIREMENT", "research costs as much of it as is usual for the rank"},
         [](const Job& job) {
             UpdateFloraResearchCostsFromRank(job.kinds, current_world->Value(), &job.Named<Requirement>());
         }},
        {{"--skin-managers", "MANAGER", "a kind that has none gets a copy of this one"}, GiveSkinManagers},
        {{"--details", "SECONDS", "table: what each kind makes in that time"},
         [](const Job& job) { job.bench.ShowTables([&] { OutputFloraDetails(job.kinds, float(job.Number())); }); }},
        {{"--steps", "", "table: each interval, with one draw"}, [](const Job& job) { OutputForaSteps(job.kinds); }},
        {{"--costs", "", "table: the first research cost of each kind"},
         [](const Job& job) { OutputResearchCost(job.kinds); }},
        {{"--longest-name", "", "tells the longest names"}, [](const Job& job) { PrintLongestName(job.kinds); }},
    });

// --- Research

void Generate(const Job&) {
    for (const auto* generator : Assets::All<RequirementFloraDataGenerator>())
        generator->Generate();
    const std::vector<QuestInfo*> known = Assets::All<QuestInfo>();
    for (const auto* generator : Assets::All<QuestInfoFloraGenerator>())
        generator->Generate();
    for (const auto* generator : Assets::All<RequirementQuestGenerator>()) {
        for (QuestInfo* quest : Assets::All<QuestInfo>())
            if (std::ranges::count(known, quest) == 0)
                generator->_quest_infos->Add(quest);
        generator->Generate();
    }
}

// What the call names stands in for the kind's own pattern and ingredients meanwhile.
void UpdateQuests(const Job& job, const std::function<void(FloraData&)>& update) {
    for (FloraData* kind : job.kinds.Value()) {
        if (!kind->research_quest)
            continue;
        QuestPattern* const own_pattern = kind->research_quest->pattern;
        const std::vector<RequirementDatas*> own_ingredients = kind->line->quest_ingredients;
        if (job.call.Has("--pattern"))
            kind->research_quest->pattern = Assets::Get<QuestPattern>(job.call.Text("--pattern"));
        if (job.call.Has("--ingredients"))
            kind->line->quest_ingredients = {Assets::Get<RequirementDatas>(job.call.Text("--ingredients"))};
        update(*kind);
        kind->research_quest->pattern = own_pattern;
        kind->line->quest_ingredients = own_ingredients;
    }
}

void DrawSteps(FloraData& kind) {
    const QuestPattern* pattern = kind.research_quest->pattern;
    if (pattern && !pattern->CanUse(kind, kind.line->GetQuestIngredients()))  // its steps would come out empty
        return Log::Warning(Format("{0} doesn't suit {1}, or lacks an ingredient: the quest stays", pattern, &kind));
    UpdateQuestWithPattern(kind, true);
}

void DrawGoalsOfUnits(const Job& job) {
    std::vector<QuestPatternUnit*> units;
    std::istringstream names(job.call.Text(job.option));
    for (std::string name; std::getline(names, name, ',');)
        units.push_back(Assets::Get<QuestPatternUnit>(name));
    UpdateQuests(job, [&](FloraData& kind) { UpdateQuestWithPatternAndUnits(kind, units); });
}

const Command research = CommandOf(
    "research", "writes research quests from patterns, and prints tables of them",
    {"quests", "all that are researched", [](const FloraData* kind) { return kind->require_discovery_for_merge; }},
    {
        {{"--generate", "", "makes the quests and requirements that are missing"}, Generate},
        {{"--pattern", "PATTERN", "in place of each quest's own; content/workshop/research.json has some"}},
        {{"--ingredients", "LIST", "in place of each line's own"}},
        {{"--draw", "", "draws new steps"}, [](const Job& job) { UpdateQuests(job, DrawSteps); }},
        {{"--goals", "", "draws only new goals for the steps"},
         [](const Job& job) { UpdateQuests(job, [](FloraData& kind) { UpdateQuestWithPattern(kind, false); }); }},
        {{"--goals-of", "UNIT,UNIT", "the same for these units of the pattern alone"}, DrawGoalsOfUnits},
        {{"--quests", "", "table: the steps of each quest"},
         [](const Job& job) {
             job.bench.ShowTables([&] { OutputFloraResearchQuest(job.kinds, job.call.Has("--with-pattern")); });
         }},
        {{"--with-pattern", "", "that table names the patterns too"}},
        {{"--patterns-used", "", "table: how often each pattern and unit is used"},
         [](const Job& job) { OutputCountPatternsUsed(job.kinds); }},
    });

}  // namespace
