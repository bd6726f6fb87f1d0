/*
 * Draws a plant's research prices as a row of labels and ties that row to the plant's entry in the
 * list. ResearchIngredientsList keeps the prices that Setup was given, so a later UpdateContents
 * reads their progress anew without fetching them. The entry fetches them from the plant when its
 * whole contents are drawn, and merely redraws them when its button's status is updated.
 */
#include "buildings/panels/research_entries.h"

#include "buildings/panels/building_widgets.h"
#include "flora/kinds/catalogue.h"
#include "flora_screens/showing.h"
#include "ui/widgets/buttons.h"

void ResearchIngredientsList::Setup(std::vector<CostCount> research_costs) {
    _research_costs = std::move(research_costs);
    UpdateContents();
}

void ResearchIngredientsList::UpdateContents() {
    std::vector<float> amounts;
    for (size_t i = 0; i < _research_ingredient_labels.size(); ++i) {
        ImageLabelWithBackground& label = *_research_ingredient_labels[i];
        Showing::Only(&label, i < _research_costs.size());
        // Labels without a price are hidden and add no amount: five labels and two prices give two
        // amounts, for the first two labels.
        if (i >= _research_costs.size())
            continue;
        const CostCount& cost = _research_costs[i];
        const std::string condition = cost.RequirementText();
        label.SetBlackout(!cost.HasDiscovered());
        label.Set(cost.Icon(), cost.ProgressText(), cost.SubtitleText(), true);
        label.SetTooltip(condition + (condition.empty() ? "" : " ") + cost.DisplayName(), cost.ProgressText());
        amounts.push_back(cost.PercentageComplete());
    }
    SetFillAmounts(amounts);
}

template <class Value>
void ResearchIngredientsList::SetEach(const std::vector<Value>& values, void (ImageLabelWithBackground::*set)(Value)) {
    // The shorter list sets the end, so three colors for five labels leave the last two as they
    // were.
    for (size_t i = 0; i < std::min(values.size(), _research_ingredient_labels.size()); ++i)
        (*_research_ingredient_labels[i].*set)(values[i]);
}

void ResearchIngredientsList::SetFillAmounts(const std::vector<float>& amounts) {
    SetEach(amounts, &ImageLabelWithBackground::SetFillAmount);
}

void ResearchIngredientsList::SetHighlightColors(const std::vector<Color>& colors) {
    SetEach(colors, &ImageLabelWithBackground::SetHighlightColor);
}

void ResearchIngredientsList::SetBackgroundColors(const std::vector<Color>& colors) {
    SetEach(colors, &ImageLabelWithBackground::SetBackgroundColor);
}

// --- An entry

void FloraResearchEntry::UpdateContents() {
    UpdateName();
    UpdateIngredientsSection();
    UpdateButton();
    // Called on the base by name, because this class's own override would draw the prices a second
    // time, right after Setup has done so.
    FloraEntry::UpdateButtonStatus();
    UpdateIconSeed();
    SetupIconButton();
}

void FloraResearchEntry::UpdateButtonStatus() {
    FloraEntry::UpdateButtonStatus();
    _research_ingredients_list->UpdateContents();
}

void FloraResearchEntry::UpdateIconSeed() {
    Showing::Seed(_icon_seed_panel, _icon_seed, *_flora_data);
}

void FloraResearchEntry::UpdateIngredientsSection() {
    _research_ingredients_list->Setup(_flora_data->GetResearchCosts());
}

void FloraResearchEntry::SetupIconButton() {
    if (!_icon_button)
        return;
    _icon_button->SetInteractable(_flora_icon_links_to_journal);
    SetClick(*_icon_button, this, &FloraResearchEntry::OpenFloraJournalToThisEntry);
}
