/*
 * Orders lists of kinds by line or rank and narrows them by discovery, line or rank. Sort and
 * Filter work on copies, so the caller's list stays as it was. Each filter hands its test to one
 * shared helper, which drops the kinds that fail it and keeps the rest in order.
 */
#include "flora_screens/sort_options.h"

#include "flora/kinds/catalogue.h"
#include "ui/texts/translations.h"

ASSET_CLASS(FloraSortOption);
ASSET_CLASS(FloraSortOptionLine);
ASSET_CLASS(FloraSortOptionRank);
ASSET_CLASS(FilterOptionDiscovered);
ASSET_CLASS(FilterOptionLine);
ASSET_CLASS(FilterOptionRank);

namespace {

// The list comes by value, so erasing touches only this copy.
template <class Fits>
FloraKinds Those(FloraKinds kinds, Fits fits) {
    std::erase_if(kinds, std::not_fn(fits));
    return kinds;
}

}  // namespace

// One name for each option in the same order, so an index into the names also fits the options.
std::vector<std::string> FloraSortOption::ShortNames(const std::vector<FloraSortOption*>& options) {
    std::vector<std::string> names;
    for (const FloraSortOption* option : options)
        names.push_back(TextOr(option->td_short_name, option->short_name));
    return names;
}

void FloraSortOption::Fields(FieldList& field) {
    SortOption::Fields(field);
    field.Optional("td_short_name", td_short_name);
}

FloraKinds FloraSortOptionLine::Sort(const FloraKinds& list, bool ascending) const {
    FloraKinds sorted = list;
    std::ranges::stable_sort(sorted, [=](const FloraData* a, const FloraData* b) {
        const int by_line = a->line->CompareTo(b->line);
        // The direction turns only the lines around. Equal lines must be split off first: in a
        // descending sort the comparison with ascending would hold for them both ways, which
        // breaks the strict order that stable_sort needs.
        return by_line ? (by_line < 0) == ascending : a->rank->CompareTo(b->rank) < 0;
    });
    return sorted;
}

FloraKinds FloraSortOptionRank::Sort(const FloraKinds& list, bool ascending) const {
    FloraKinds sorted = list;
    std::ranges::stable_sort(sorted, [=](const FloraData* a, const FloraData* b) {
        const int by_rank = a->rank->CompareTo(b->rank);
        // Here the second key falls, whatever the direction of the ranks.
        return by_rank ? (by_rank < 0) == ascending : a->line->CompareTo(b->line) > 0;
    });
    return sorted;
}

// --- Filters

void DiscoveredOptionData::Fields(FieldList& field) {
    field("state", state);
    field("name", name);
    field("key", key);
    field("description", description);
}

FloraKinds FilterOptionDiscovered::Filter(const FloraKinds& list_to_filter) const {
    return Those(list_to_filter, [this](const FloraData* kind) {
        return std::ranges::any_of(_options, [=](const DiscoveredOptionData& option) {
            // An option rejects only the state opposite to its own, so Both lets every kind
            // through. A discovered kind passes with Discovered or Both. Without options nothing
            // passes.
            return option.state != (kind->Discovered() ? DiscoveredState::NotDiscovered : DiscoveredState::Discovered);
        });
    });
}

const FilterOptionSettings& FilterOptionDiscovered::GetFilterOptionSettings() {
    // Rebuilt on each call, so clearing keeps options from piling up. The returned reference shows
    // the member itself, which the next call changes.
    settings.options.clear();
    for (const DiscoveredOptionData& option : _options)
        settings.options.push_back({option.name, option.key, option.description});
    return settings;
}

void FilterOptionDiscovered::Fields(FieldList& field) {
    FloraFilterOption::Fields(field);
    field("_options", _options);
}

// With no valid lines the result is empty, not the full list.
FloraKinds FilterOptionLine::Filter(const FloraKinds& list_to_filter) const {
    return Those(list_to_filter,
                 [this](const FloraData* kind) { return std::ranges::count(_valid_lines_for_filtering, kind->line); });
}

void FilterOptionLine::Fields(FieldList& field) {
    FloraFilterOption::Fields(field);
    field("_valid_lines_for_filtering", _valid_lines_for_filtering);
}

FloraKinds FilterOptionRank::Filter(const FloraKinds& list_to_filter) const {
    return Those(list_to_filter, [this](const FloraData* kind) {
        // Compares key texts, so the options must carry exactly the keys of the ranks.
        return std::ranges::count(settings.options, kind->rank->key, &FilterOptionInfo::key);
    });
}
