/*
 * Checks what the log tells of a late saved garden, and how lists of models are examined and
 * filled in. The first fixture lays the save in its constructor, which runs before SetUp, so the
 * garden can start from it. Its test gathers the log lines into one text and looks for telling
 * pieces. The model tests put together small templates of their own and compare complaints or the
 * names of the models chosen.
 */
#include "boosts/rested_xp.h"
#include "buildings/compost.h"
#include "economy/idle_attribute.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "flora/kinds/flora_models.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/idle_maturity.h"
#include "flora/plants_test.h"
#include "flora/soil/seed_options.h"
#include "input/player_input.h"
#include "support/saved_gardens.h"
#include "tutorial/tutorial_manager.h"

namespace {

// What a designer calls from the debugger to look into a running garden.
struct LogTablesTest : PlantsTest {
    LogTablesTest() { LaySavedGarden("late"); }
};

TEST_F(LogTablesTest, TellOfTheGardenAsItIs) {
    std::string log;
    // The bar ends each log line, so an expected piece that begins and ends with a bar has to
    // match whole lines.
    const auto reading = Log::Written().Add([&](const LogLine& line) { log += line.text + "|"; });
    Assets::Get<RestedXP>("rested_bonus")->OutputIdleSecondsAdjusted(60);
    Assets::Get<IdleMaturity>("idle_maturity")->OutputIncomeSecondsAdjusted(90);
    active_flora_controllers->OutputFloraValue();
    Assets::All<FloraCombinedOption>().front()->OutputDict();
    The<CompostBuildingController>().OutputList(Kind("tulip_4")->GetLoot(1, 3, true));
    The<TutorialManager>().OutputDict();
    The<TutorialManager>().OutputDictSavedData();
    const RayHit hit{The<CompostBuildingController>().collider()};
    // The same hit is passed twice, so the list must number it 0 and 1 under one name.
    The<PlayerInputManager>().OutputHits(std::vector{hit, hit});
    // The curve is replaced on a copy, so level_jar keeps its own.
    IdleAttribute* attribute = Assets::Copy(Assets::Get<IdleAttribute>("level_jar"));
    // Each row printed is index, time and value, so the second key comes out as 1, 10, 20.
    attribute->_animation_curve = {{{0, 5}, {10, 20}}};
    attribute->OutputAnimationCurveValues();
    Log::Written().Remove(reading);
    EXPECT_TRUE(Mentions(log, {"rested_bonus Seconds Away 60; ", "idle_maturity Seconds Away 90; ", "line_tulip ",
                               " merged: ", "|Loot: 1\n", " Saved Data|", "|0, 0, 5\n1, 10, 20|"}));
    // The log is cut before the saved data, so t_sow True must come from the first of the two
    // tutorial tables.
    EXPECT_TRUE(Mentions(log.substr(0, log.find(" Saved Data|")), {" t_sow True|"}));
    EXPECT_TRUE(Mentions(log, {Format("|0 {0}\n1 {0}\n|", hit.collider->name()).c_str()}));
}

// And what he calls there to look after the models.
struct ModelListsTest : GardenTest {};

TEST_F(ModelListsTest, TellWhichPlantLacksALook) {
    // This one has its controller but only one of the two objects, wild_seed has no controller at
    // all, and tulip_1 is complete and goes unmentioned.
    const Template half("half", [](SceneObject& plant) {
        plant.Add<FloraModelController>().SetSceneObjects(&SceneObject::New("Bud", &plant), nullptr);
    });
    auto& models = *Assets::Create<FloraModels>("models");
    models.Value() = {Kind("tulip_1")->GetModel(), Template::Find("wild_seed"), &half};
    models.AnyFloraModelControllersMissingModels();
    EXPECT_EQ(Complaints(), "wild_seed is missing its FloraModelController; half is missing models");
}

TEST_F(ModelListsTest, GiveEachSeedTheModelOfItsKey) {
    auto& options = *Assets::Get<FloraCombinedOptions>("meadow_seed_options");
    for (FloraCombinedOption* option : options.Value())
        option->UpdateModelKey();
    options.UpdateModels();  // it has no list of models
    // The third option now shares its key with the last, so lucky_seed_5 has to turn up twice.
    options.Value()[2]->_model_key = "seed_5";

    // A name may go on after the key, as wild_seed_redrawn does, yet lucky_seed_2 must be chosen
    // although lucky_seed_2_old stands before it in the list.
    const Template redrawn("wild_seed_redrawn", [](SceneObject&) {}), alike("lucky_seed_2_old", [](SceneObject&) {});
    options._seed_models = Assets::Create<ManagedModels>("models");
    options._seed_models->Value() = {&redrawn, &alike, Template::Find("lucky_seed_2"), Template::Find("lucky_seed_5")};
    options.UpdateModels();
    std::string models;
    // No model in the list fits the fourth option, which keeps lucky_seed_4.
    for (const FloraCombinedOption* option : options.Value())
        models += option->model->name() + " ";
    EXPECT_EQ(models, "wild_seed_redrawn lucky_seed_2 lucky_seed_5 lucky_seed_4 lucky_seed_5 ");
}

}  // namespace
