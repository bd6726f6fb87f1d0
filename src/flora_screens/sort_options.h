// The orders in which the journal can list kinds of plants, and ways to narrow such a list down.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "framework/kinds.h"
#include "ui/lists/filters.h"

class FloraData;
class FloraLine;
class TranslationData;

using FloraKinds = std::vector<FloraData*>;

// Kinds that are equal to it keep their order.
class FloraSortOption : public SortOption<FloraData*> {
public:
    TranslationData* td_short_name = nullptr;

    // For the button that chooses one of them.
    static std::vector<std::string> ShortNames(const std::vector<FloraSortOption*>& options);

    // Rows that show a kind each change their places in their list, too.
    template <class Row>
    void SortRows(std::vector<Ref<Row>>& rows, bool ascending) const;

    void Fields(FieldList& field) override;
};

// Within a line the ranks always rise.
class FloraSortOptionLine : public FloraSortOption {
public:
    FloraKinds Sort(const FloraKinds& list, bool ascending) const override;
};

// Within a rank the last line always comes first.
class FloraSortOptionRank : public FloraSortOption {
public:
    FloraKinds Sort(const FloraKinds& list, bool ascending) const override;
};

// Names depend on the language and hide until a kind is discovered, so this one leaves a list as it is.
// In no scene: the game uses FloraSortOptionLine and FloraSortOptionRank.
class SortOptionAlphabetical : public Component {};

// --- Filters

class FloraFilterOption : public FilterOption<FloraData*> {};

enum class DiscoveredState { Discovered, NotDiscovered, Both };

struct DiscoveredOptionData {
    DiscoveredState state = DiscoveredState::Discovered;
    std::string name, key, description;

    void Fields(FieldList& field);
};

// Lets through what any of its options stands for.
class FilterOptionDiscovered : public FloraFilterOption {
public:
    std::vector<DiscoveredOptionData> _options;

    FloraKinds Filter(const FloraKinds& list_to_filter) const override;
    const FilterOptionSettings& GetFilterOptionSettings() override;
    void Fields(FieldList& field) override;
};

class FilterOptionLine : public FloraFilterOption {
public:
    std::vector<FloraLine*> _valid_lines_for_filtering;

    FloraKinds Filter(const FloraKinds& list_to_filter) const override;
    void Fields(FieldList& field) override;
};

// Lets through the ranks whose keys are those of its options.
class FilterOptionRank : public FloraFilterOption {
public:
    FloraKinds Filter(const FloraKinds& list_to_filter) const override;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class Row>
void FloraSortOption::SortRows(std::vector<Ref<Row>>& rows, bool ascending) const {
    FloraKinds kinds;
    for (Row* row : rows)
        kinds.push_back(row->flora_data());
    kinds = Sort(kinds, ascending);
    std::ranges::stable_sort(rows, {}, [&](Row* row) { return std::ranges::find(kinds, row->flora_data()); });
    for (Row* row : rows)
        row->object().MoveToEnd();
}
