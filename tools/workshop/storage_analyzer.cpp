/*
 * Plays the purchases of a growing store of jars against the prices of the land and logs the
 * course as a table. In every step a Simulation tries to unlock, then to upgrade, then to
 * purchase, and holds each price against Capacity(); nothing is ever paid out of it, so what
 * counts is how much the jars can hold. The command at the end picks a view, then compares the
 * dearest land with what full jars could hold.
 */
#include "workshop/storage_analyzer.h"

#include "economy/idle_attribute.h"
#include "gridmap/sections.h"
#include "workshop/workbench.h"

namespace {

// Upgrades and purchases count towards this, unlocked sections don't.
constexpr int kStepsOfAPass = 99;

IdleAttribute* CopyAt(const IdleAttribute* attribute, int level) {
    IdleAttribute* copy = Assets::Copy(attribute);
    copy->LoadCascade(level);
    return copy;
}

class Simulation {
public:
    Simulation(const LumenStorageAnalyzer& analyzer, bool shares_levels)
        : analyzer_(analyzer),
          sections_(analyzer._grid_sections->Value()),
          shares_levels_(shares_levels),
          purchase_(CopyAt(analyzer.ia_purchase_cost, 1)) {
        // The player starts with one jar, which is why purchase_ starts at level 1 and not at 0.
        AddStorage();
    }

    void Show() {
        // The members keep their state between passes, so each pass goes on where the last one
        // stopped.
        for (int pass = 0; pass < purchase_->max_level(); ++pass)
            RunPass();
        Log::Warning(table_, &analyzer_);
        Log::Warning(
            JoinTexts(storages_, "", [](auto& one) { return Format("({0}), ", one.level->GetCascadeLevel()); }),
            &analyzer_);
    }

private:
    struct Storage {
        IdleAttribute *level, *capacity;
    };

    void RunPass() {
        for (int steps = 0;
             steps < kStepsOfAPass && purchase_->CanLevelUp() && (shares_levels_ || HasASectionLeft());) {
            // Every unlock moves section_ on, so this can't go round for ever although it skips
            // ++steps.
            if (Unlock())
                continue;
            // A jar is bought only when no upgrade is within reach, and a purchase that fails ends
            // the pass.
            if (!Upgrade() && !Purchase())
                return;
            ++steps;
        }
    }

    bool Unlock() {
        if (!HasASectionLeft() || sections_[section_]->cost_to_unlock.cost >= Capacity())
            return false;
        // Noted before section_ moves, so that the row bears the number of the section being
        // opened.
        Note(section_, "Unlock", sections_[section_]->cost_to_unlock.cost);
        ++section_;
        return true;
    }

    bool Upgrade() {
        // Takes the first jar that can go up, not the cheapest, so the oldest jars run ahead of
        // the newer ones.
        const auto storage = std::ranges::find_if(
            storages_, [&](auto& one) { return one.level->CanLevelUp() && one.level->next_cost() <= Capacity(); });
        if (storage == storages_.end())
            return false;
        // The row has to come before LevelUp(), which changes the level, the next cost and the
        // capacity that it shows.
        Note(section_, shares_levels_ ? Format("Upgrading ({0})", storage->level->GetCascadeLevel()) : "Upgrading",
             storage->level->next_cost());
        // Level and capacity are separate attributes and must go up together, or the jar would pay
        // for levels that hold nothing more.
        storage->level->LevelUp();
        storage->capacity->LevelUp();
        return true;
    }

    bool Purchase() {
        const bool is_held = purchase_->next_cost() <= Capacity();
        // A failed purchase gets its row too, which shows where the player got stuck. The section
        // is the one opened last, or -1 while none is open.
        Note(section_ - 1, is_held ? "Purchase SUCCESS" : "Purchase FAIL", purchase_->next_cost());
        if (is_held) {
            purchase_->LevelUp();
            AddStorage();
        }
        return is_held;
    }

    // After three calls there are three storages with levels of their own, or one storage and a
    // count_ of 3 when levels are shared.
    void AddStorage() {
        if (count_++ == 0 || !shares_levels_)
            storages_.push_back({CopyAt(analyzer_.ia_level, 0), CopyAt(analyzer_.ia_storage_capacity, 0)});
    }

    // With shared levels the sum is that of a single jar: one that holds 50, with a count_ of 3,
    // gives 150.
    double Capacity() const {
        double sum = 0;
        for (const Storage& storage : storages_)
            sum += storage.capacity->curr_value();
        return shares_levels_ ? sum * count_ : sum;
    }

    bool HasASectionLeft() const { return section_ < int(sections_.size()); }

    void Note(int section, const std::string& event, double cost) {
        table_ += Format("{0}; {1}; {2}; {3:N0}; {4:N0}\n", section, event, count_, Capacity(), cost);
    }

    const LumenStorageAnalyzer& analyzer_;
    const std::vector<GridSection*>& sections_;
    const bool shares_levels_;  // then one storage stands for all
    IdleAttribute* purchase_;
    std::vector<Storage> storages_;
    int count_ = 0;
    int section_ = 0;  // the next to open
    std::string table_ = "map; event; count; value; cost\n";
};

void WarnOfLandOutOfReach(const LumenStorageAnalyzer& analyzer) {
    // There is a jar from the start, so at least one counts even if the cost has no levels. Four
    // jars of 500 hold 2,000, and a section for 2,500 is reported.
    const int jars = std::max(1, analyzer.ia_purchase_cost->NumTotalLevels());
    const double most = jars * CopyAt(analyzer.ia_storage_capacity, analyzer.ia_level->NumTotalLevels())->curr_value();
    Log::Message(Format("{0} jars at their last level hold {1:N0}", jars, most));
    for (const GridSection* section : analyzer._grid_sections->Value())
        if (section->cost_to_unlock.cost > most)
            Log::Warning(Format("{0} costs {1:N0}, more than all jars hold", section, section->cost_to_unlock.cost));
}

const Command storage("storage", "shows how the jars keep pace with the price of the land",
                      {{"--analyzer", "NAME", "meadow_storage if it isn't said; see content/workshop/storage.json"},
                       {"--together", "", "all jars share one level"},
                       {"--prices", "", "shows only by how much each section is dearer"},
                       kCsvOption,
                       kContentOption},
                      [](Call& call) {
                          Workbench bench(call);
                          const auto& analyzer =
                              *Assets::Get<LumenStorageAnalyzer>(call.Text("--analyzer", "meadow_storage"));
                          // This check stops before a table is shown; the one at the end gives the
                          // command's result.
                          if (!bench.is_in_order())
                              return false;
                          bench.ShowTables([&] {
                              if (call.Has("--prices"))
                                  analyzer.ShowLumenValues();
                              else if (call.Has("--together"))
                                  analyzer.ShowUpgradePathsGroupUpgrade();
                              else
                                  analyzer.ShowUpgradePaths();
                          });
                          WarnOfLandOutOfReach(analyzer);
                          return bench.is_in_order();
                      });

}  // namespace

void LumenStorageAnalyzer::ShowUpgradePaths() const {
    Simulation(*this, false).Show();
}

void LumenStorageAnalyzer::ShowUpgradePathsGroupUpgrade() const {
    Simulation(*this, true).Show();
}

void LumenStorageAnalyzer::ShowLumenValues() const {
    const auto& sections = _grid_sections->Value();
    // The cast keeps an empty list from wrapping round to a huge unsigned bound. A price of 900
    // after one of 600 is shown as 300 more, with a third of that, 100, in brackets.
    for (int i = 1; i < int(sections.size()) - 1; ++i) {
        const double cost = sections[i]->cost_to_unlock.cost, before = sections[i - 1]->cost_to_unlock.cost;
        Log::Message(
            Format("[{0}] {1:N0} - {2:N0} = {3:N0} [{4:N0}]", i, cost, before, cost - before, (cost - before) / 3),
            this);
    }
}

void LumenStorageAnalyzer::Fields(FieldList& field) {
    field("ia_level", ia_level);
    field("ia_storage_capacity", ia_storage_capacity);
    field("ia_purchase_cost", ia_purchase_cost);
    field("_grid_sections", _grid_sections);
}

ASSET_CLASS(LumenStorageAnalyzer);
