// The designer's tools for the catalogue of plants: they derive the numbers of a kind from those of its line and its
// rank, and print tables to balance them by.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"

class FloraData;
class FloraDatas;
class FloraLine;
class FloraRankSettings;
class FloraRankSettingsList;
class QuestPatternUnit;
class Requirement;
class SkinData;
class SkinManager;
class SkinManagers;
class WorldData;

namespace CatalogueTools {

// --- One kind

// So that it ripens after just as many productions as it says.
void UpdateXPData(FloraData& kind);
void UpdateAdjustedProductionIntervals(FloraData& kind);
void UpdateAdjustedValueIntervals(FloraData& kind);
void UpdateAdjustedIntervals(FloraData& kind);
void UpdateMergeRecipe(FloraData& kind);
// Research asks for the plant that its recipe begins with.
void UpdateResearchToMatchMergeRecipe(FloraData& kind);
// With new ingredients from its line, or only with new goals.
void UpdateQuestWithPattern(FloraData& kind, bool randomize_ingredients);
void UpdateQuestWithPatternAndUnits(FloraData& kind, const std::vector<QuestPatternUnit*>& pattern_units);

// --- All kinds of a list

void UpdateXPData(FloraDatas& kinds);
void UpdateAllAdjustedIntervals(FloraDatas& kinds);
void UpdateXPDataThenAdjustIntervals(FloraDatas& kinds);
void UpdateMergeRecipes(FloraDatas& kinds);
void UpdateResearchToMatchMergeRecipe(FloraDatas& kinds);
void UpdateResearchRank(FloraDatas& kinds, int rank_offset);
void UpdateFloraResearchCostsFromRank(FloraDatas& kinds, WorldData* world_data, const Requirement* requirement);
// In the two names, "#key#" stands for the kind.
void CreateMissingModelManager(FloraDatas& kinds, SkinManagers& model_managers,
                               const SkinManager& skin_manager_to_clone, const SkinData& skin_data_to_clone,
                               const std::string& skin_manager_name, const std::string& skin_data_name);

// --- Tables, in the log

void OutputFloraDetails(const FloraDatas& kinds, float seconds);
void OutputForaSteps(const FloraDatas& kinds);
void OutputResearchCost(const FloraDatas& kinds);
void OutputFloraResearchQuest(const FloraDatas& kinds, bool with_pattern);
void OutputCountPatternsUsed(const FloraDatas& kinds);
void PrintLongestName(const FloraDatas& kinds);

// --- Ranks

// Takes over what its rank has in the present world.
void UpdateData(FloraRankSettings& settings);
void UpdateResearchCostBasedOnPrev(FloraRankSettings& settings);
void UpdateResearchCostBasedOnPrev(FloraRankSettingsList& list);

// --- Lines

// All but its world and its lists of requirements for merges and of its own kinds.
void UpdateToCopy(FloraLine& line, const FloraLine& flora_line);
// A new, empty one.
FloraLine* CloneFloraLine(const std::string& name);
void AddFloraData(FloraLine& line, FloraData* flora_data);

}  // namespace CatalogueTools

// What the assets of a new line are to be called.
class FloraAssetCreator : public Asset {
public:
    std::string key;
    std::string flora_datas_folder;
    std::string flora_type_folder;
    std::vector<std::string> flora_types;
    int num_ranks_flora = 3;

    static constexpr char flora_line_name[] = "fld_#key#";
    static constexpr char flora_datas_name[] = "flora_datas_#key#";
    static constexpr char flora_line_value_ranges_name[] = "flvr_#key#";
    static constexpr char flora_line_display_name[] = "td_floraline_#key#";
    static constexpr char flora_data_name[] = "fd_#key#_#n1#";
    static constexpr char flora_merge_recipe_name[] = "mr_#key#_#n1#";
    static constexpr char flora_requirement_data_name[] = "req_#key#";
    static constexpr char flora_research_quest_name[] = "qid_#key#_#n1#";
    static constexpr char flora_type_name[] = "ft_#type#_#name#_#n1#";
    static constexpr char flora_type_display_name[] = "td_flora_#type#_#n1#_name";
    static constexpr char flora_type_mystery_name[] = "td_flora_#type#_#n1#_name_mystery";
    static constexpr char flora_type_description_name[] = "td_flora_#type#_#n1#_description";
    static constexpr char requirement_datas_name[] = "reqs_flora_#key#";

    void Fields(FieldList& field) override;
};
