// Rules and widgets of buildings that need no garden.
#include "buildings/building_data.h"
#include "buildings/highlights.h"
#include "buildings/panels/building_widgets.h"
#include "economy/currency.h"
#include "engine/scene/template.h"
#include "support/engine_test.h"

struct BuildingPartsTest : EngineTest {};

TEST_F(BuildingPartsTest, ALevelHasTheLastModelThatItReaches) {
    const Template low("low model", [](SceneObject&) {}), high("high model", [](SceneObject&) {});
    auto& models = *Assets::Create<BuildingModelRanks>("models");
    // With no ranks at all there is nothing to fall back on, so the result is null and a complaint
    // is made.
    EXPECT_EQ(models.GetModel(0), nullptr);
    EXPECT_EQ(Complaints(), "models has no models");
    models.model_at_ranks = {{2, &low}, {5, &high}};
    // The last rank not above the level wins: 4 still gets the model of 2, while 5 and 9 get that
    // of 5. Level 0 lies below the first rank and gets the first model all the same.
    for (auto [level, model] : {std::pair{0, &low}, {4, &low}, {5, &high}, {9, &high}})
        EXPECT_EQ(models.GetModel(level), model) << level;
}

TEST_F(BuildingPartsTest, APurchaseThatFailsHalfwayCostsNothing) {
    auto& building = *Assets::Create<BuildingData>("well");
    building._curr_world = Assets::Create<WorldContainer>("world");
    // The current world has no prices of its own, so the purchase has to fall back on those kept
    // under null.
    auto& prices = building.costs_by_world[nullptr];
    for (const char* name : {"pebbles", "shells"}) {
        IdleAttribute* price = prices.emplace_back(Assets::Create<IdleAttribute>(std::string("price in ") + name));
        price->_currency = Assets::Create<Currency>(name);
        TierAttribute& tier = price->tier_attributes.emplace_back();
        // Both prices are 10 at level 0, and the tier reaches far enough for the one purchase made
        // here.
        tier.max_level = 3;
        tier.cost.base_value = 10;
        tier.cost.curve = Assets::Create<LinearIncreasing>(std::string("curve of ") + name);
    }
    Currency &pebbles = *prices[0]->currency(), &shells = *prices[1]->currency();
    // Pebbles come first in the list and would suffice, but there are no shells. A purchase that
    // took each price as it went would have lost the pebbles by the time it failed.
    pebbles.Value = 10;
    EXPECT_FALSE(building.Purchase());
    EXPECT_EQ(pebbles.Value, 10);
    EXPECT_EQ(building.CurrLevel(), 0);
    shells.Value = 10;
    EXPECT_TRUE(building.Purchase());
    EXPECT_EQ(pebbles.Value + shells.Value, 0);
    EXPECT_EQ(building.CurrLevel(), 1);
}

TEST_F(BuildingPartsTest, OfSeveralSparklesOnlyTheWeightiestShows) {
    // A highlight whose wish is set by the test, so that just the choice between several is tried.
    struct Sparkle : BuildingHighlightController {
        bool wants = false;
        bool UpgradeIsAvailable() override { return wants; }
    };
    SceneObject& building = SceneObject::New("Building");
    Sparkle &first = building.Add<Sparkle>(), &second = building.Add<Sparkle>();
    // Each has to know the other, since they settle between themselves which one shows.
    first._other_highlight_controllers = {second};
    second._other_highlight_controllers = {first};
    const struct {
        bool first_wants, second_wants;
        int second_priority;
        bool first_shows, second_shows;
    } steps[] = {{true, false, 5, true, false},
                 {true, true, 5, true, false},
                 {true, true, 7, false, true},
                 {true, false, 7, true, false}};
    for (const auto& step : steps) {
        first.wants = step.first_wants;
        second.wants = step.second_wants;
        second.priority = step.second_priority;
        // Long enough for the highlights to look again at what is wanted.
        RunSeconds(0.6);
        EXPECT_EQ(first.highlight_is_active(), step.first_shows) << &step - steps;
        EXPECT_EQ(second.highlight_is_active(), step.second_shows) << &step - steps;
    }
}

TEST_F(BuildingPartsTest, WidgetsShowHowMuchThereIs) {
    Rectangle& place = SceneObject::New("Widgets").Add<Rectangle>();
    auto& tile = place.Add<ImageLabelWithBackground>();
    auto& bar = place.Add<BuildingInventoryUI>();
    // Pointers to the fields themselves, so that one loop can fill the references of both widgets.
    for (Ref<Image>* image : {&tile._icon, &tile._background, &tile._highlight, &bar._fill_image})
        *image = place.New("Image").Add<Image>();
    for (Ref<Label>* label : {&tile._label, &tile._rank, &bar._curr_capacity_text, &bar._max_capacity_text})
        *label = place.New("Label").Add<Label>();
    tile._hold_button = place.Add<HoldButton>();
    // A colour of its own, to tell a full tile from one that is still filling.
    tile._filled_color = {0, 1, 0, 1};

    tile.SetBlackout(true);
    tile.Set(nullptr, "Tulip", "III", false);
    EXPECT_EQ(tile._label->text() + tile._rank->text(), "???");
    // Almost full is not full: 0.999 keeps the filling colour, and the change comes at 1.
    tile.SetFillAmount(0.999f);
    EXPECT_EQ(tile._highlight->color(), tile._filling_color);
    tile.SetFillAmount(1);
    EXPECT_EQ(tile._highlight->color(), tile._filled_color);

    // Whole numbers with thousands separators: the 0.4 is dropped.
    bar.UpdateUI(1200.4f, 5000);
    EXPECT_EQ(bar._curr_capacity_text->text() + bar._max_capacity_text->text(), "1,200/ 5,000");
    bar.UpdateFillImage(0, 1, 1);
    // Begun while the fill towards 1 is still under way. The wait outlasts both, so an end at 0.5
    // shows that the earlier one no longer writes to the image.
    bar.UpdateFillImage(0, 0.5f, 0.2f);
    RunSeconds(1.1);
    EXPECT_EQ(bar._fill_image->fill(), 0.5f);

    place.Add<BuildingDesignModel>().UpdateSize(2);
    EXPECT_EQ(place.object().local_scale(), Vec3(2));
}
