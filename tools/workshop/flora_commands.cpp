// The commands "flora" and "research". Each option is one of the catalogue's tools; those that are named run in the
// order of the help, on the same kinds. Nothing is written after a warning: it may be half done.
#include <limits>

#include "buildings/research/quest_patterns.h"
#include "engine/core/random.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/merge_patterns.h"
#include "flora/merging/recipes.h"
#include "quests/quest_catalogue.h"
#include "scenes/shared/app.h"
#include "workshop/catalogue_tools.h"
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
        // The option's text is the name of an asset, looked up as the type that the tool asks for,
        // such as FloraLine for --copy-line.
        return *Assets::Get<T>(call.Text(option));
    }
    // The 0 is what counts when nothing is said, as the 1 is for --seed. The bounds are the tool's
    // own, such as -99 to 99 for --research-level.
    int Number(int lowest, int highest) const { return call.WholeNumber(option, 0, lowest, highest); }

    // These references are borrowed from the run in CommandOf, which makes a Job for one tool and
    // drops it when that tool returns.
    Call& call;
    Workbench& bench;
    FloraDatas& kinds;
    // With its dashes, such as --derive: the key under which Named and Number find what was typed.
    std::string option;
};

// An option of the help with the function behind it. As use is a plain function pointer, a lambda
// in the tables below can't capture, and what it needs from the run has to come through Job.
struct Tool {
    // Told by the help text alone. A tool whose text starts with "table:" doesn't lead to
    // KeepChanges by itself, so one that changes assets must not start that way.
    bool only_tells() const { return option.about.starts_with("table:"); }

    Command::Option option;
    void (*use)(const Job& job);  // none for an option that only other tools read
};

// What a command is about.
struct Subject {
    const char* folder_for_new;
    const char* usual_kinds;
    // Asked only when the call has no --kinds, so a weed can still be worked on by naming it.
    bool (*is_usual)(const FloraData* kind);
};

// Tries the name as a kind, then as a line, then as a list, so a kind wins over a line of the same
// name. A single kind comes back as a list of one.
std::vector<FloraData*> KindsCalled(const std::string& name) {
    if (auto* kind = Assets::Find<FloraData>(name))
        return {kind};
    auto* line = Assets::Find<FloraLine>(name);
    return (line ? line->flora_datas : Assets::Get<FloraDatas>(name))->Value();
}

// Works on a copy, because the list is thinned out and refilled here while all_flora has to stay
// whole.
FloraDatas& KindsFor(const Call& call, const Subject& subject) {
    FloraDatas& kinds = *Assets::Copy(Assets::Get<FloraDatas>("all_flora"), call.Text("--kinds"));
    // With --kinds this empties the copy, and the loop below fills it in the order of the names.
    // Without it, only the kinds that aren't usual for the command go, and the loop has nothing to
    // add.
    std::erase_if(kinds.Value(), [&](FloraData* kind) { return call.Has("--kinds") || !subject.is_usual(kind); });
    for (const std::string& name : call.List("--kinds"))
        std::ranges::copy(KindsCalled(name), std::back_inserter(kinds.Value()));
    return kinds;
}

// Builds the help and the run from one table, so a new tool needs only its entry there. The run
// holds its own copies of tools and subject, since it is called long after this function has
// returned.
Command CommandOf(std::string name, std::string about, Subject subject, std::vector<Tool> tools) {
    std::vector<Command::Option> options;
    for (const Tool& tool : tools)
        options.push_back(tool.option);
    options.insert(
        options.end(),
        {{"--kinds", "NAME,NAME", Format("kinds, lines or lists of kinds; {0} if it isn't said", subject.usual_kinds)},
         {"--world", "NAME", "whose ranks count; world_1 if it isn't said"},
         {"--seed", "NUMBER", "of what is drawn by chance; 1 if it isn't said"},
         kCsvOption,
         kWriteOption,
         kContentOption});
    // Comes after the options are gathered: the help still lists those without a function, while
    // the run can call use on whatever is left.
    std::erase_if(tools, [](const Tool& tool) { return !tool.use; });
    return Command(name, about, options, [=](Call& call) {
        // Options that only other tools read are gone from the list by now, so a call with nothing
        // but --pattern or --kinds is refused too.
        if (std::ranges::none_of(tools, [&](const Tool& tool) { return call.Has(tool.option.name); }))
            throw WrongCall("Name at least one tool");
        Workbench bench(call);
        if (!bench.is_in_order())
            return false;
        // Set before the first tool draws, so the same call on the same content draws the same.
        // The upper bound, 2147483647, fits both int and uint32_t, so the cast changes nothing.
        Random::SetSeed(uint32_t(call.WholeNumber("--seed", 1, 0, std::numeric_limits<int>::max())));
        FloraDatas& kinds = KindsFor(call, subject);
        // Tools such as SetResearchCosts read the world from current_world and not from the job,
        // so it is swapped for the length of the loop and put back before KeepChanges.
        WorldData* const usual_world =
            std::exchange(current_world->_value, Assets::Get<WorldData>(call.Text("--world", "world_1")));
        for (const Tool& tool : tools)
            if (call.Has(tool.option.name))
                tool.use({call, bench, kinds, tool.option.name});
        current_world->_value = usual_world;
        if (!bench.is_in_order() && call.Has(kWriteOption.name))
            throw std::runtime_error("No file is changed: mend what is warned of, or choose other --kinds");
        // One changing tool is enough: --costs alone skips this, --costs with --derive doesn't.
        if (std::ranges::any_of(tools,
                                [&](const Tool& tool) { return call.Has(tool.option.name) && !tool.only_tells(); }))
            bench.KeepChanges(subject.folder_for_new);
        // Asked anew, since the tools may have warned after the check at the start. Without
        // --write, such a warning doesn't throw but still makes the result false.
        return bench.is_in_order();
    });
}

// The tool is a template argument, so each instance is a plain function that fits Tool::use
// without a capture.
template <void (*tool)(FloraData&)>
void ForEachKind(const Job& job) {
    for (FloraData* kind : job.kinds.Value())
        tool(*kind);
}

// What the call names stands in for a thing's own pattern and its line's ingredients meanwhile.
template <class Pattern>
void WithPattern(const Job& job, FloraData& kind, Pattern*& pattern, std::vector<RequirementDatas*>& ingredients,
                 const std::function<void(FloraData&)>& update) {
    // A missing pattern of its own matters only if the call names none; --ingredients alone
    // doesn't help.
    if (!pattern && !job.call.Has("--pattern"))
        throw std::runtime_error(Format("{0} has no pattern for {1}: name one with --pattern. {2}", &kind, job.option,
                                        "content/workshop/ has some, and --ingredients for them"));
    Pattern* const own_pattern = pattern;
    // A copy, not a reference, because the list itself is overwritten below. It belongs to the
    // line, which other kinds may share, so it has to be back before the next kind's turn.
    const std::vector<RequirementDatas*> own_ingredients = ingredients;
    if (job.call.Has("--pattern"))
        pattern = Assets::Get<Pattern>(job.call.Text("--pattern"));
    // One named list takes the place of all the line's lists together.
    if (job.call.Has("--ingredients"))
        ingredients = {Assets::Get<RequirementDatas>(job.call.Text("--ingredients"))};
    update(kind);
    pattern = own_pattern;
    ingredients = own_ingredients;
}

// Shared by both commands. It has no function: WithPattern reads it.
const Tool kIngredients{{"--ingredients", "LIST", "in place of each line's own"}};

// --- The catalogue

void DrawRecipes(const Job& job) {
    // A kind without a recipe is passed over in silence. One whose recipe has no pattern stops the
    // run, unless --pattern names one.
    for (FloraData* kind : job.kinds.Value())
        if (MergeRecipe* recipe = kind->recipe_to_create)
            WithPattern(job, *kind, recipe->pattern, kind->line->merge_requirement_datas, UpdateMergeRecipe);
}

// Looks through all kinds first and changes them only afterwards, so a throw leaves no costs half
// done.
void SetResearchCosts(const Job& job) {
    const Requirement* requirement = &job.Named<Requirement>();
    for (const FloraData* kind : job.kinds.Value()) {
        const FloraRankSettings* settings = kind->rank->GetSettingsByWorld(current_world->Value());
        // A default of 0 is a fault only for a kind that already has this requirement among its
        // costs; other kinds pass whatever their rank says.
        if (settings->default_research_cost <= 0 &&
            std::ranges::count(kind->research_costs, requirement, &CostCount::requirement) > 0)
            throw std::runtime_error(
                Format("{0} has no default_research_cost: {1} would be researched for nothing", settings, kind));
    }
    UpdateFloraResearchCostsFromRank(job.kinds, current_world->Value(), requirement);
}

// The list of managers is made on the spot from all there are, and lasts only for this call. The
// model must have a default skin, as that is dereferenced here.
void GiveSkinManagers(const Job& job) {
    SkinManagers all;
    all.Value() = Assets::All<SkinManager>();
    const auto& model = job.Named<SkinManager>();
    CreateMissingModelManager(job.kinds, all, model, *model.default_skin, "skins_#key#", "skins_#key#_default");
}

// --line wins if both are named. A new line can be found here because --new-line stands before the
// tools that call this, and so has run already.
FloraLine& LineOf(const Job& job) {
    if (!job.call.Has("--line") && !job.call.Has("--new-line"))
        throw WrongCall(job.option + " needs --line or --new-line");
    return *Assets::Get<FloraLine>(job.call.Text("--line", job.call.Text("--new-line")));
}

// Needs a line with a list. A new line can get one in the same call, since --copy-line runs first.
// A kind that is in the list already is refused, so it can't get in twice.
void AddKind(const Job& job) {
    FloraLine& line = LineOf(job);
    if (!line.flora_datas)
        throw std::runtime_error(line.name() + " has no list of kinds yet");
    FloraData* kind = &job.Named<FloraData>();
    if (std::ranges::count(line.flora_datas->Value(), kind) > 0)
        throw std::runtime_error(Format("{0} has {1} already", &line, kind));
    AddFloraData(line, kind);
}

// The place in this table decides when a tool runs, whatever the order in the call: "--add-kind K
// --copy-line A --new-line B" makes B, fills it from A, then adds K. Ranks come before what is
// derived from them, and tables come last, so they show the new numbers.
const Command flora = CommandOf(
    "flora", "derives the numbers of plants from their lines and ranks, and prints tables of them",
    {"flora", "all but weeds", [](const FloraData* kind) { return !kind->is_weed(); }},
    {
        {{"--new-line", "NAME", "makes an empty line, which --copy-line has to fill"},
         [](const Job& job) { CloneFloraLine(job.call.Text(job.option)); }},
        {{"--line", "LINE", "the line for the next two, unless it is the new one"}},
        {{"--copy-line", "LINE", "the line takes over what this one has, and shares its list of kinds"},
         [](const Job& job) { UpdateToCopy(LineOf(job), job.Named<FloraLine>()); }},
        {{"--add-kind", "KIND", "puts it into the line's lists"}, AddKind},
        {{"--rank-settings", "SETTINGS", "they take over what their rank has in the world"},
         [](const Job& job) { UpdateData(job.Named<FloraRankSettings>()); }},
        {{"--rank-costs", "SETTINGS", "of one rank or a list: the usual research cost, from that of the rank below"},
         [](const Job& job) {
             // A single rank's settings are tried first; any other name has to be a list of them.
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
        {{"--recipes", "", "draws each recipe anew from its pattern"}, DrawRecipes},
        {{"--pattern", "PATTERN", "in place of each recipe's own; content/workshop/recipes.json has some"}},
        kIngredients,
        {{"--research-plants", "", "research costs the plant that the recipe begins with"},
         [](const Job& job) { UpdateResearchToMatchMergeRecipe(job.kinds); }},
        {{"--research-level", "OFFSET", "research needs a greenhouse of the kind's rank less this"},
         [](const Job& job) { UpdateResearchRank(job.kinds, job.Number(-99, 99)); }},
        {{"--research-costs", "REQUIREMENT", "research costs as much of it as is usual for the rank"},
         SetResearchCosts},
        {{"--skin-managers", "MANAGER", "a kind that has none gets a copy of this one"}, GiveSkinManagers},
        {{"--details", "SECONDS", "table: what each kind makes in that time"},
         [](const Job& job) {
             // Whole seconds up to a million are exact in a float, so the cast loses nothing.
             job.bench.ShowTables([&] { OutputFloraDetails(job.kinds, float(job.Number(0, 1'000'000))); });
         }},
        {{"--steps", "", "table: each interval, with one draw"}, [](const Job& job) { OutputForaSteps(job.kinds); }},
        {{"--costs", "", "table: the first research cost of each kind"},
         [](const Job& job) { OutputResearchCost(job.kinds); }},
        {{"--longest-name", "", "table: the longest names"}, [](const Job& job) { PrintLongestName(job.kinds); }},
    });

// --- Research

void Generate(const Job&) {
    // The kinds' requirements come first, because the quest generator copies them into the rewards
    // of new quests. The generators go by their own lists, so --kinds doesn't narrow this.
    for (const auto* generator : Assets::All<RequirementFloraDataGenerator>())
        generator->Generate();
    // Taken before any quest is made: what isn't in it afterwards is new.
    const std::vector<QuestInfo*> known = Assets::All<QuestInfo>();
    for (const auto* generator : Assets::All<QuestInfoFloraGenerator>())
        generator->Generate();
    for (const auto* generator : Assets::All<RequirementQuestGenerator>()) {
        // A requirement generator sees only the quests of its list, so the new ones are added to
        // it. Each such generator gets them, but once the first has given a quest its requirement,
        // the others skip it.
        for (QuestInfo* quest : Assets::All<QuestInfo>())
            if (std::ranges::count(known, quest) == 0)
                generator->_quest_infos->Add(quest);
        generator->Generate();
    }
}

// Kinds without a quest are passed over, though --generate in the same call may have given them
// one by now.
void UpdateQuests(const Job& job, const std::function<void(FloraData&)>& update) {
    for (FloraData* kind : job.kinds.Value())
        if (QuestInfo* quest = kind->research_quest)
            WithPattern(job, *kind, quest->pattern, kind->line->quest_ingredients, update);
}

// Runs inside WithPattern, so the pattern tested is the one named in the call, if there is one. A
// misfit is only warned of and the other kinds go on, but with --write the warning keeps the files
// as they are.
void DrawSteps(FloraData& kind) {
    const QuestPattern* pattern = kind.research_quest->pattern;
    if (!pattern->CanUse(kind, kind.line->GetQuestIngredients()))  // its steps would come out empty
        return Log::Warning(Format("{0} doesn't suit {1}, or lacks an ingredient: the quest stays", pattern, &kind));
    UpdateQuestWithPattern(kind, true);
}

// All units are looked up before the first quest is touched.
void DrawGoalsOfUnits(const Job& job) {
    std::vector<QuestPatternUnit*> units;
    for (const std::string& name : job.call.List(job.option))
        units.push_back(Assets::Get<QuestPatternUnit>(name));
    UpdateQuests(job, [&](FloraData& kind) { UpdateQuestWithPatternAndUnits(kind, units); });
}

// --generate stands first so that the tools after it find the new quests. With both --draw and
// --goals, the goals are drawn for the new steps. The usual kinds are chosen by the flag that
// QuestInfoFloraGenerator goes by.
const Command research = CommandOf(
    "research", "writes research quests from patterns, and prints tables of them",
    {"quests", "all that are researched", [](const FloraData* kind) { return kind->require_discovery_for_merge; }},
    {
        {{"--generate", "", "makes the quests and requirements that are missing"}, Generate},
        {{"--pattern", "PATTERN", "in place of each quest's own; content/workshop/research.json has some"}},
        kIngredients,
        {{"--draw", "", "draws new steps"}, [](const Job& job) { UpdateQuests(job, DrawSteps); }},
        {{"--goals", "", "draws only new goals for the steps"},
         [](const Job& job) { UpdateQuests(job, [](FloraData& kind) { UpdateQuestWithPattern(kind, false); }); }},
        {{"--goals-of", "UNIT,UNIT", "the same for these units of the pattern alone"}, DrawGoalsOfUnits},
        {{"--quests", "", "table: the steps of each quest"},
         [](const Job& job) {
             // --with-pattern has no function of its own and is read here, so alone it prints
             // nothing.
             job.bench.ShowTables([&] { OutputFloraResearchQuest(job.kinds, job.call.Has("--with-pattern")); });
         }},
        {{"--with-pattern", "", "that table names the patterns too"}},
        {{"--patterns-used", "", "table: how often each pattern and unit is used"},
         [](const Job& job) { OutputCountPatternsUsed(job.kinds); }},
    });

}  // namespace
