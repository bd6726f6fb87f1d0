// A kind of plant in the greenhouse's list, with what its research costs.
#pragma once

#include <vector>

#include "economy/cost.h"
#include "flora_screens/entries.h"

class ImageLabelWithBackground;

// Prices as a row of tiles, each of which fills as far as the player can pay it.
class ResearchIngredientsList : public Component {
public:
    std::vector<Ref<ImageLabelWithBackground>> _research_ingredient_labels;

    void Setup(std::vector<CostCount> research_costs);
    void UpdateContents();

    // In the order of the tiles.
    void SetFillAmounts(const std::vector<float>& amounts);
    void SetHighlightColors(const std::vector<Color>& colors);
    void SetBackgroundColors(const std::vector<Color>& colors);

private:
    template <class Value>
    void SetEach(const std::vector<Value>& values, void (ImageLabelWithBackground::*set)(Value));

    std::vector<CostCount> _research_costs;
};

// Only SetBlackout blacks it out.
class FloraResearchEntry : public FloraEntry {
public:
    Ref<ResearchIngredientsList> _research_ingredients_list;
    bool _flora_icon_links_to_journal = true;
    NEEDS(_research_ingredients_list);

    void UpdateContents() override;
    // Its prices follow the garden as its button does.
    void UpdateButtonStatus() override;
    void OpenFloraJournalToThisEntry() { OpenFloraJournalToEntry(_flora_data); }

private:
    void UpdateIconSeed();
    void UpdateIngredientsSection();
    void SetupIconButton();
};
