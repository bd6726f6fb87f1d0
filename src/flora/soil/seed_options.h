// What can come out of a seed that doesn't name its plant. The draw balances itself: a kind that has come up too seldom
// becomes more likely.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "framework/screenshotable.h"
#include "framework/shared_collections.h"

class ExecutionState;
class FloraData;
class FloraRank;
class ManagedModels;
class Sprite;
class Template;
class TranslationData;
class UserDataWorldContainer;
class WorldContainer;
class WorldData;
struct FloraSpawnedAnalyticsData;

class FloraCombinedOption : public StateDataAsset, public IScreenshotable {
public:
    std::string display_name;  // where there is no translation
    TranslationData* td_display_name = nullptr;
    std::string key;
    std::vector<FloraData*> list;         // the candidates
    std::vector<FloraData*> valid_flora;  // those that are discovered: only they are drawn
    int num_required_to_plant = 1;        // of them; only a condition asks
    FloraRank* rank = nullptr;
    int seed_rank = 0;  // 0 is called "I"
    const Template* model = nullptr;
    std::string _model_key;  // the name by which the designer's tools find the model again
    Sprite* icon = nullptr;
    Action<> on_discovered;  // the first candidate is
    UserDataWorldContainer* _user_data_world = nullptr;
    WorldContainer* _world_container = nullptr;

    // --- When a world starts
    void Setup();
    void Load();
    void CheckFlora();
    void RegisterDiscoveryListeners();
    void UnregisterDiscoveryListeners();
    // Takes in the candidates that have been discovered meanwhile.
    void RefreshList();
    void OnDiscovered() { on_discovered.Run(); }

    // --- What it is
    bool is_discovered() const { return !valid_flora.empty(); }
    bool HasOptions() const { return is_discovered(); }
    int num_total() const { return int(list.size()); }
    float total_weight() const;
    bool IsSeedActiveInWorld(const WorldData* world_data) const;
    bool IsSeedActiveInCurrWorld() const;
    const std::string& translated_name() const;
    // "Lucky seed III"
    std::string GetName() const;
    std::string GetRankModifier() const;
    // "R3"
    std::string GetRankName() const;
    // The names of all candidates.
    std::string GetStringList() const;
    Sprite* GetIcon() const override { return icon; }
    const Template* GetModel() const override { return model; }

    // --- Drawing. The save counts how often each kind has come up.
    // None while nothing is discovered.
    FloraData* GetFlora();
    // One for each of the valid flora.
    std::vector<float> GetWeights(bool use_adjusted);
    void UpdateWeights();
    void UpdateNumSpawnedTotal();

    // --- For the designer
    void SetIcon(Sprite* new_icon) override { icon = new_icon; }
    std::string GetFileName() const override { return name(); }
    void UpdateModelKey();
    void UpdateModelFromList(const std::vector<const Template*>& models);
    static std::string GetOutputFromList(const std::vector<float>& weights);
    void OutputDict() const;

    void ResetUnconditional() override;
    void ResetConditional() override;
    void Fields(FieldList& field) override;

private:
    FloraSpawnedAnalyticsData& RecordOf(const FloraData* flora_data) const;

    int _num_spawned_total = 0;
};

class FloraCombinedOptions : public SharedAssetList<FloraCombinedOption> {
public:
    ManagedModels* _seed_models = nullptr;  // may be none

    // For the designer.
    void UpdateModels();

    void Fields(FieldList& field) override;
};

class FloraCombinedManager : public Component {
public:
    FloraCombinedOptions* _flora_combined_options = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_flora_combined_options, _execution_state);

    void SetupCombinedFlora();

protected:
    void Started() override;
};
