// What many features borrow: draws by weight, chains of tweens, scrolling to a row.
#include "engine/canvas/canvas.h"
#include "engine/canvas/scroll_view.h"
#include "engine/core/random.h"
#include "engine/data/json.h"
#include "framework/extension_methods.h"
#include "framework/kinds.h"
#include "framework/plain_pools.h"
#include "framework/random_helpers.h"
#include "framework/routines.h"
#include "framework/scroll_rect_extensions.h"
#include "framework/spawn_object.h"
#include "framework/tween_chain.h"
#include "support/engine_test.h"

namespace {

struct HelpersTest : EngineTest {};

TEST_F(HelpersTest, DrawByWeight) {
    struct Case {
        std::vector<float> weights;
        double draw;
        int additive, index;
    };
    // Weights 1, 0, 3 add up to 1, 1, 4, and the first sum above the draw wins: 0.5 gives index 0,
    // while 1 passes both sums of 1 and gives 2. A draw equal to the total finds none, where one
    // function answers -1 and the other the last index, even if its weight is 0. Without weights
    // both give -1.
    for (const Case& test : {Case{{1, 0, 3}, 0.5, 0, 0}, Case{{1, 0, 3}, 1, 2, 2}, Case{{1, 0, 3}, 4, -1, 2},
                             Case{{1, 0}, 1, -1, 1}, Case{{0, 0}, 0, -1, 1}, Case{{}, 0, -1, -1}}) {
        // The same draw twice, one for each of the two functions.
        Random::GiveNext({test.draw, test.draw});
        EXPECT_EQ(WeightedRandom::GetIndexWithWeightAdditive(test.weights), test.additive);
        EXPECT_EQ(RandomExtensions::GetWeightedIndex(test.weights), test.index);
    }
    // A fixed seed makes the count repeatable. Weight 3 of 4 should win about 750 of 1000 draws.
    SeededRandom random(1);
    int drawn[2] = {};
    for (int i = 0; i < 1000; ++i)
        ++drawn[RandomExtensions::GetWeightedIndex(random, {1, 3})];
    EXPECT_NEAR(drawn[1], 750, 50);
}

TEST_F(HelpersTest, MapsAreShuffledTheSameForever) {
    std::vector<std::string> cells{"0,0", "0,1", "1,0", "1,1", "2,0", "2,1"};
    RandomExtensions::ShuffleArray(cells, 1);
    // The literal order is the point: saved maps are named by their seed, so another way of
    // drawing or swapping would turn the same seed into a different map.
    EXPECT_EQ(cells, (std::vector<std::string>{"0,1", "0,0", "1,1", "2,1", "1,0", "2,0"}));
    std::vector<int> cards{1, 2, 3};
    // The draws fit a walk from the front: place 0 swaps with place 2, then place 1 with itself,
    // which makes 3, 2, 1.
    Random::GiveNext({2, 1});
    RandomExtensions::Shuffle(cards);
    EXPECT_EQ(cards, (std::vector<int>{3, 2, 1}));
}

TEST_F(HelpersTest, SmallChores) {
    using namespace ExtensionMethods;
    EXPECT_EQ(ToCoin(1500) + AsNegative(5) + AsPositive(5) + ToSigned(5) + ToSigned(-5), "1,500-5+5+5 -5");
    // Below zero it goes to the upper bound itself, 10 and not 9.
    EXPECT_EQ(WrapZero(-1, 10), 10);
    // 2.5 becomes 2, not 3.
    EXPECT_EQ(Modify(5, 0.5f), 2);
    using List = std::vector<int>;
    EXPECT_EQ(Shift(List{1, 2, 3}), (List{2, 3, 1}));
    // With true the first item is dropped instead of being moved to the end. An empty list stays
    // empty.
    EXPECT_EQ(Shift(List{1, 2, 3}, true), (List{2, 3}));
    EXPECT_EQ(Shift(List{}, true), List{});
    // Asks whether each wanted item occurs, not how often: a single 2 satisfies 2, 2.
    EXPECT_TRUE(ContainsAllItems(List{1, 2}, List{2, 2}) && !ContainsAllItems(List{1, 2}, List{2, 3}));

    SceneObject& object = SceneObject::New("Later");
    auto& later = object.Add<PseudoroutineManager>();
    later.AddToQueue({[] { ADD_FAILURE() << "it only collects"; }});
    RunSeconds(0.1);
    EXPECT_EQ(later.queue().size(), 1u);
    object.Add<RemoteRoutineManager>();
    RemoveAllComponents(object);
    EXPECT_FALSE(object.Get<Component>());
}

TEST_F(HelpersTest, OnlyIngredientsAreCounted) {
    // Inherits from both, so its IIngredient part may lie at another address than the asset. The
    // lookup by name has to convert properly for the comparison below to hold.
    struct Flour : Asset, IIngredient {
        IngredientType* ingredient_type() const override { return nullptr; }
    };
    IIngredient* flour = Assets::Create<Flour>("flour");
    Assets::Create<Rarity>("rare");
    EXPECT_EQ(Json::Read<IIngredientCount>(R"({"ingredient": "flour", "count": 2})").ingredient, flour);
    // An asset of this name exists but is of another kind. The field stays null and the complaint
    // names the wanted kind.
    EXPECT_FALSE(Json::Read<IIngredientCount>(R"({"ingredient": "rare"})").ingredient);
    EXPECT_EQ(Complaints(), "there is no IIngredient called \"rare\"");
}

TEST_F(HelpersTest, TweensWaitForOneAnother) {
    SceneObject& sign = SceneObject::New("Sign");
    TweenChain chain;
    // All three are added at once, yet each starts when the one before has ended. Played together
    // they would not pass 1 after one second and 2 after two.
    for (float x : {1.0f, 2.0f, 3.0f})
        chain.AddAndPlay(Tweens::LocalX(sign, x, 1).Eased(Ease::kLinear));
    std::string way;
    for (int i = 0; i < 2; ++i) {
        RunSeconds(1);
        // Cuts "1.000000" to "1.0" without rounding, so a sign that stops a little short of its
        // place would show as "0.9".
        way += std::to_string(sign.local_position().x).substr(0, 3) + " ";
    }
    EXPECT_EQ(way, "1.0 2.0 ");
    RunSeconds(0.5);
    // Stops the third tween halfway from 2 to 3 and leaves the sign there; it neither jumps to the
    // end nor goes on.
    chain.Destroy();
    EXPECT_FALSE(chain.IsRunning());
    RunSeconds(1);
    EXPECT_NEAR(sign.local_position().x, 2.5, 0.05);
}

TEST_F(HelpersTest, ScrollToARow) {
    auto& view = ScreenCanvas::New("Screen").New("List").At(Spot::kCenter, {200, 100}).Add<ScrollView>();
    Rectangle& rows = view.content().AsColumn();
    std::vector<Rectangle*> row;
    for (int i = 0; i < 10; ++i)
        row.push_back(&rows.New("Row").SetHeight(50));
    // Height of a row's lower edge above that of the viewport. Own coordinates start in the middle
    // of the viewport, which is 100 high, so 50 is added.
    auto lower_edge = [&](int i) {
        return std::lround(view.viewport().object().ToOwn(row[size_t(i)]->InWorld(Spot::kBottom)).y + 50);
    };
    ScrollRectExtensions::EnsureVisibility(view, *row[5], {30, 10});
    EXPECT_EQ(lower_edge(5), 10);
    // Row 4 had its upper edge at 110, since row 5 began at 10 and both are 50 high. The viewport
    // ends at 100, so the content moves by 10 and row 5 comes to 0. It is the second number of the
    // margin that counts for height.
    ScrollRectExtensions::EnsureVisibility(view, *row[4], {30, 0});
    EXPECT_EQ(lower_edge(5), 0) << "no further than it takes";
    ScrollRectExtensions::EnsureVisibility(view, *row[0]);
    EXPECT_EQ(lower_edge(0), 50);
}

TEST_F(HelpersTest, RecordsAreUsedAgain) {
    struct Pool : SimplePooler<int> {
        // Adds instead of setting, so the number tells how often it was reset: 2 becomes 102 after
        // one reset and would be 202 after two.
        void ResetObject(int& number) override { number += 100; }
    } pool;
    int* one = pool.Get();
    int* two = pool.Get();
    *two = 2;
    pool.Return(two);
    // A second return must be ignored, or the same record would be idle twice and go to two users.
    pool.Return(two);
    EXPECT_EQ(pool.Get(), two);
    EXPECT_EQ(*two, 102) << "cleared once";
    pool.ReturnAll();
    EXPECT_EQ(pool.Get(), one);

    GenericPooler<std::string> names;
    EXPECT_EQ(names.Get(), "");
    // A value the pool did not hand out leaves its count alone.
    names.Return("never handed out");
    EXPECT_EQ(names.GetCountActive(), 1);
}

TEST_F(HelpersTest, NumbersAndTexts) {
    using namespace ExtensionMethods;
    // Past either end it goes to the opposite bound, however far it overshot. Counting on round
    // the range would give 4 here.
    EXPECT_EQ(Wrap(12, 3, 10), 3);
    EXPECT_EQ(Wrap(2, 3, 10), 10);
    EXPECT_EQ(Round(1.234f, 1), 1.2f);
    // 1.25 and not 1.23, so the second argument is not simply a number of decimals.
    EXPECT_EQ(Round(1.234f, 2), 1.25f);
    EXPECT_EQ(Round(1.6f, 0), 2);
    EXPECT_EQ(ModifyWeighted(100, 1.2f, 1), 120);
    // A negative weight turns the change around: the 20 that 1.2 would add to 100 is taken off.
    // Dividing by 1.2 would give about 83.
    EXPECT_EQ(ModifyWeighted(100, 1.2f, -1), 80);
    // An exact multiple leaves no empty part at the end.
    EXPECT_EQ(StringExtensions::SplitInParts(std::u16string(700, 'x'), 350).size(), 2);
    // The first letter takes two bytes in UTF-8, so changing the first byte alone would not do.
    EXPECT_EQ(StringExtensions::FirstCharToUpper("élan"), "Élan");
}

TEST(SpawnObjectTest, AppearsAtItsPlaceAfterItsDelay) {
    struct Puff : SpawnObject {
        void Spawn(Vec3 position, float delay) override { spawned = {position, delay}; }
        Vec4 spawned{0};
    } puff;
    SpawnObjectAtPosition{&puff, {1, 2, 3}, 0.5f}.Spawn();
    EXPECT_EQ(puff.spawned, Vec4(1, 2, 3, 0.5f));
}

}  // namespace
