// What the player does with workers and the shopkeeper.
#include "economy/currency.h"
#include "economy/experience.h"
#include "economy/idle_attribute.h"
#include "engine/canvas/canvas.h"
#include "engine/core/random.h"
#include "engine/render/camera.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/input.h"
#include "ui/texts/translations.h"
#include "workers/panels/focus_panels.h"
#include "workers/panels/npc_lists.h"
#include "workers/panels/npc_panels.h"
#include "workers/workers_test.h"

namespace {

struct WorkerPanelsTest : WorkersTest {
    static float Speed(NPCController& character) { return character.stats_controller->speed->current_value(); }
    // So that a finger can meet him.
    static void HoldStill(NPCController& character) {
        character.fsm_controller->StopMoving();
        character.fsm_controller->StopAllRoutines();
    }
    void OpenDetails() {
        Stand(Pim(), {8, 8});
        HoldStill(Pim());
        TapOn(Pim());
    }
};

TEST_F(WorkerPanelsTest, TheWorldAnswersToFingers) {
    EXPECT_FALSE(Sees("Worker details"));
    Use("More/Handle");
    OpenDetails();
    EXPECT_TRUE(Sees("Worker details"));
    EXPECT_FALSE(Sees("More/Workers")) << "the open drawer would stick out above the sheet";
    Tap("Worker details/Close");
    Play(1.5);
    EXPECT_FALSE(Sees("Worker details"));
    EXPECT_EQ(WhyNot("More/Workers"), "");

    const SceneObject& eye = Camera::Base()->object();
    // Where the line of sight meets the ground at y = 0. From a height of 10 with forward.y at
    // -0.5 that is 20 along it; the camera must look downwards.
    auto middle = [&] { return eye.position() + eye.forward() * (eye.position().y / -eye.forward().y); };
    const Vec3 before = middle();
    Drag(Vec2(540, 960), {0, -150});
    EXPECT_GT(middle().x, before.x + 1);
    // x and z change alike because the view runs along the diagonal of the ground.
    EXPECT_NEAR(middle().x - before.x, middle().z - before.z, 0.1f) << "the ground follows the finger";
    TurnWheel(Vec2(540, 960), 500);
    // Taken after the wheel has turned, so the rise that follows is due to the pinches alone.
    const float height = eye.position().y;
    for (int i = 0; i < 2; ++i)
        Pinch(Vec2(540, 960), 0.5f);
    EXPECT_GT(eye.position().y, height * 1.3f);

    move_camera_to_position->Raise("test", PlaceOf({10, 9}));
    // The flight takes time; after 1.1 seconds it has to be over, within half a unit of the cell.
    Play(1.1);
    EXPECT_LT(glm::distance(middle(), PlaceOf({10, 9})), 0.5f);
}

TEST_F(WorkerPanelsTest, AWorkerHearsATapOnAllOfHimAndNoneBesideHim) {
    Stand(Pim(), {8, 8});
    HoldStill(Pim());
    ReachCell({8, 8}, &Pim());
    const Vec3 place = Pim().object().position();
    // Three heights above his feet, then a point on the ground 0.8 away from him on both axes,
    // about 1.13 in all, which must not count as him.
    for (auto [height, before, hears] :
         {std::tuple{1.4f, 0.f, true}, {0.5f, 0.f, true}, {0.1f, 0.f, true}, {0.f, 0.8f, false}}) {
        Use(Vec2(Camera::Base()->WorldToScreen(place + Vec3(-before, height, -before))));
        EXPECT_EQ(Sees("Worker details"), hears) << height;
        // A sheet left open would make the next case pass or fail for the wrong reason.
        if (Sees("Worker details"))
            Use("Worker details/Close");
    }
}

TEST_F(WorkerPanelsTest, ExperienceLetsThePlayerBuyALevel) {
    Assets::Get<Currency>("talent_tokens")->Add(10);
    OpenDetails();
    EXPECT_EQ(The<NPCDetailsPanel>()._stat_1->text(), "<b>Speed</b>: 420.0 (420.0)");
    EXPECT_FALSE(Sees("Worker details/Stats")) << "the skills say it";
    // The tokens are there, but without experience they buy nothing.
    EXPECT_NE(WhyNot("Worker details/Buttons/Upgrade"), "");

    save_notification->Raise("test");
    // Spent after the save, so the save says 60 while he has 40.
    Pim().fsm_controller->ReduceStamina(20);
    Pim().AddXP(30);
    Play(0.2);
    EXPECT_EQ(Unreadable("Worker details"), "");
    Tap("Worker details/Buttons/Upgrade");
    // A level adds 6 to both numbers: 40 of 60 becomes 46 of 66, and the 20 he lacks stay lacking.
    EXPECT_EQ(Read("Worker details/Stamina"), "Stamina; 46/66") << "as tired as before, whatever was saved";
    EXPECT_NE(WhyNot("Worker details/Buttons/Upgrade"), "");
    Restart();
    EXPECT_EQ(Speed(Pim()), 440);
    EXPECT_EQ(Stamina(Pim()), 46);
    reset_npc_levels->Raise("test");
    EXPECT_EQ(Speed(Pim()), 420);
}

TEST_F(WorkerPanelsTest, OneWhoIsNotFoundAgainKeepsHisLevelUntilItIsRefunded) {
    // Hob is not in the scene yet, so his key is built through Pim's experience, and his level and
    // experience are written straight into the save.
    const std::string experience = Pim().xp_system->KeyWith("hob_xp");
    save_current_world->data->ints.Set("hob_level", 3);
    save_current_world->data->doubles.Set(experience, 500);
    save_notification_prestige->Raise("test");
    EXPECT_EQ(save_prestige_world->data->ints.Get("hob_level"), 3);
    EXPECT_EQ(save_prestige_world->data->doubles.Get(experience), 500);

    // Raised while hob is away: the reset has to reach his saved level, as there is no worker to
    // hear it, and leave his experience alone.
    reset_npc_levels->Raise("test");
    NPCWorkerController& hob = Hire("hob", {8, 8});
    EXPECT_EQ(hob.GetLevel(), 0);
    EXPECT_EQ(hob.xp_system->lifetime_xp(), 500);
}

TEST_F(WorkerPanelsTest, FocusGrowsWithWorkAndBecomesABoost) {
    OpenDetails();
    NPCFocusBoost& focus = *Pim().focus_boost;
    Pim().fsm_controller->ReduceStamina(1);
    Play(3.05);
    // About 0.015 for each second of the three.
    EXPECT_NEAR(focus.curr_power_amount(), 0.045, 0.002);
    EXPECT_NE(WhyNot("Hurry"), "");

    focus.UpdateCurrPowerAmount(1.48f);
    Random::GiveNext({0.9, 0.1});
    increase_focus_boost->Raise("test");
    increase_focus_boost->Raise("test");  // adds nothing, but draws
    EXPECT_FLOAT_EQ(focus.curr_power_amount(), 1.58f);
    Tap("Hurry");
    // Walking gains a quarter, 420 * 1.25 = 525, and the pace of his work half as much, an eighth.
    EXPECT_NEAR(Speed(Pim()), 525, 1);
    EXPECT_NEAR(Pim().fsm_controller->speed_action_modifier(), 1.125, 0.01);
    EXPECT_NE(WhyNot("Hurry"), "");
    // A little more than the boost lasts; afterwards the speed is the old one and the gathered
    // amount is used up.
    Play(15.2);
    EXPECT_EQ(Speed(Pim()), 420);
    EXPECT_EQ(focus.curr_power_amount(), 0);

    focus.UpdateCurrPowerAmount(0.455f);
    focus.IncreaseModifierSmall();
    // Nobody taps this time: the offer has to lapse by itself within five seconds.
    focus.ActivateBoostAvailable();
    Play(5);
    EXPECT_FALSE(focus.boost_available());
}

TEST_F(WorkerPanelsTest, HobIsFoundLostAndTakenIn) {
    HoldStill(Pim());
    save_notification->Raise("test");
    OpenSections(3);
    CloseNews();
    RunUntil([] { return Character("hob"); }, 10);
    Restart();
    HoldStill(Pim());
    // Pim is held still, so hob is the one who could take it; as long as he is lost he has to
    // leave it alone.
    Errand& job = Errand::At(Worker("hob").object().position() + Vec3(0, -2, 0));
    Play(16);
    EXPECT_FALSE(job.is_targeted() || job.is_done);

    Worker("hob").object().SetPosition(PlaceOf({8, 8}));
    Pim().object().SetPosition(PlaceOf({11, 8}));
    HoldStill(Worker("hob"));
    TapOn(Worker("hob"));
    EXPECT_EQ(Read("Lost worker"), "Recruit Hob!; I was not lost. The path was.; Recruit");
    Tap("Take in");
    // The job that lay untouched for 16 seconds is taken up once he belongs.
    RunUntil([&] { return job.is_done; });
    Restart();
    EXPECT_FALSE(Worker("hob").is_lost());
    EXPECT_EQ(npc_controllers->value.Count(), 2);

    Tap("More/Handle");
    Play(0.5);
    Tap("More/Workers");
    Play(0.5);
    EXPECT_EQ(Read(*Find<NPCUpgradePanelManager>("Garden/Screen")._content_transform),
              "Pim; Upgrade; Lvl 0; Hob; Upgrade; Lvl 0");
    Pim().AddXP(30);  // he works on
    // The list stays open meanwhile, so it has to take up the new level without being shown
    // afresh.
    Play(1.1);
    EXPECT_EQ(Read(*Find<NPCUpgradePanelManager>("Garden/Screen")._content_transform),
              "Pim; Upgrade; Lvl 1; Hob; Upgrade; Lvl 0");
    Tap("Everybody");
    Play(0.5);
    EXPECT_EQ(Read(*Find<NPCManagementPanel>("Garden/Screen")._content_transform),
              "Discovered: 2; Pim; Speed: 420; Hob; Speed: 380")
        << "without a button: a lost one could be taken in without being found";
    EXPECT_EQ(Unreadable(Find<NPCManagementPanel>("Garden/Screen")), "");
}

TEST_F(WorkerPanelsTest, TheShopkeeperTalksWhileHisStoreIsOpen) {
    HoldStill(Pim());
    Assets::Get<SpawnObjectNPC>("spawn_burdock")->Spawn(PlaceOf({8, 8}), 0);
    Restart();  // he is saved like the others, and what he shows is set up while the loading screen has the picture
    NPCController& burdock = *Character("burdock");
    // Two forward vectors with a product above 0.99 differ by about 8 degrees at most, so what he
    // shows faces the picture squarely.
    EXPECT_GT(glm::dot(burdock.object().GetBelow<Canvas>()->object().forward(), Camera::Base()->object().forward()),
              0.99f);
    Pim().object().SetPosition(PlaceOf({11, 8}));
    HoldStill(Pim());
    // The portrait comes from an overlay camera, so a working overlay is taken for a portrait.
    auto shows_portrait = [] { return std::ranges::any_of(Camera::Base()->overlays, &Camera::working); };

    TapOn(burdock);
    Play(1);
    EXPECT_TRUE(Sees("Store") && shows_portrait());
    const std::vector<TranslationData*>& lines = burdock.template_()->conversation_data->_td_options;
    // Which line he says is open, so any of his own will do, with his name in front.
    EXPECT_TRUE(std::ranges::any_of(lines, [&](auto* line) { return Read("Speech") == "Burdock; " + line->text; }));
    const ScreenArea portrait = Find<Camera>("Portrait camera").Area();
    // A label fails if its position lies inside the portrait's area and it can be seen; hidden
    // ones may lie there.
    for (Label* label : Find("Screen").GetAllBelow<Label>()) {
        const Vec3 at = label->object().position();
        EXPECT_FALSE(at.x > portrait.x && at.x < portrait.x + portrait.width && at.y > portrait.y &&
                     at.y < portrait.y + portrait.height && Sees(*label))
            << label->text() << " lies over him";
    }
    // Closing the store also has to end his speech and put the portrait away.
    Tap("Store/Close");
    Play(0.5);
    EXPECT_EQ(Read("Speech"), "");
    EXPECT_FALSE(shows_portrait());
}

TEST_F(WorkerPanelsTest, OneFocusCanServeEverybody) {
    auto* bonus = Assets::Create<SharedFloat>("bonus for all");
    Hire("hob", {8, 8});
    Rectangle& place = ScreenCanvas::New("Focus for all", nullptr, 5).New("Panel").At(Spot::kCenter, {400, 120});
    // Off while the fields are filled, so that the panel does not wake with empty ones.
    place.object().SetActive(false);
    auto& panel = place.Add<FocusBoostTapPanel>();
    panel._npc_speed_modifier = bonus;
    panel._active_npc_controllers = npc_controllers;
    // Falls from 0.5 to 0, which is why Pim starts at 420 * 1.5 = 630.
    panel._boost_decay_curve = {{{0, 0.5f}, {1, 0}}};
    panel._confirmation_panel = Pieces::Panel(place);
    for (auto* image : {&panel._fill_image, &panel._boost_fill_image, &panel._icon_image})
        *image = place.New("Image").Add<Image>();
    panel._button = Look::Button(place.New("All hurry"), "");
    place.object().SetActive(true);
    Pim()._npc_speed_modifier = bonus;
    // Hob gets neither the modifier nor this listener, so his 380 has to stay.
    bonus->OnValueChanged.Add(&Pim(), &NPCController::UpdateSpeedByModifier);
    Play(0.1);

    Random::GiveNext({0.3});  // enough for two
    for (int i = 0; i < 4; ++i)
        panel.IncreaseModifierHuge();
    EXPECT_NEAR(panel.curr_power_amount(), 2 / std::pow(2, 0.6), 1e-4);
    Play(0.3);
    Tap("All hurry");
    EXPECT_NEAR(Speed(Pim()), 630, 2);
    EXPECT_EQ(Speed(Worker("hob")), 380);
    Play(15.2);
    EXPECT_EQ(Speed(Pim()), 420);

    std::string told;
    // The listener writes into a local string, so it is removed before that string goes.
    const auto reading = Log::Written().Add([&](const LogLine& line) { told += line.text; });
    panel.OutputSpeedModifier();
    Log::Written().Remove(reading);
    EXPECT_EQ(told, "Panel _npc_speed_modifier.value: 0");
}

TEST_F(WorkerPanelsTest, AListOfWorkersForHireIsRefreshedForMoney) {
    // The list is given a pointer to this template, so it is static and outlives the test body.
    static const Template row("Worker for hire", [](SceneObject& object) {
        auto& panel = object.Add<NPCPurchasePanel>();
        Rectangle& place = object.Add<Rectangle>().At(Spot::kCenter, {300, 100});
        panel._button = Look::Button(place, "-");
        // Name and price share one label, so each offer reads as a single text.
        panel._name = panel._button_text = Look::LabelOf(*panel._button);
        panel._icon = object.GetBelow<Image>(true);
    });
    Rectangle& place = ScreenCanvas::New("Hire", nullptr, 5).New("Panel");
    auto& list = place.Add<NPCPurchasePanelManager>();
    list._canvas_group_controller = Pieces::Panel(place);
    list._content_transform = place.object();
    list._npc_purchase_panel_template_object = &row;
    list._close_button = Look::Button(place.New("Enough").AlongTop(120), "Enough");
    list._refresh_npc_button = Look::Button(place.New("Others").AlongBottom(120), "?");
    list._refresh_text = Look::LabelOf(*list._refresh_npc_button);
    list._ia_worker_purchase = Assets::Get<IdleAttribute>("level_xp_worker");  // 30
    list._currency = gold;
    Play(0.1);
    list.SetActive(true);
    NPCPurchasePanel& offer = list.AddToNPCList();
    Play(0.3);
    // There is no gold yet, so this tap must change nothing: 50 is the price of other workers, 30
    // that of the offer.
    Tap("Others");
    EXPECT_EQ(Read("Hire"), "Enough; 50; 30");
    EXPECT_FALSE(offer._button->interactable());
    gold->Add(60);
    Play(0.2);
    EXPECT_TRUE(offer._button->interactable());
    Tap("Others");
    EXPECT_EQ(Read("Hire"), "Enough; 50");
    // 60 less the 50 for the refresh; the old offer is gone.
    EXPECT_EQ(gold->Value, 10);

    auto& gauge = place.New("Gauge").Add<NPCFillImageUI>();
    gauge._fill_image = place.New("Fill").Add<Image>();
    gauge._background_image = place.New("Back").Add<Image>();
    // 15 of 60 is a quarter, and the gauge is given 0.3 seconds to get there.
    gauge.UpdateUI(15, 60);
    Play(0.3);
    EXPECT_EQ(gauge._fill_image->fill(), 0.25f);
}

}  // namespace
