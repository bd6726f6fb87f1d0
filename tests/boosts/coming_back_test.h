// A garden with two plants, which the player leaves and comes back to.
#pragma once

#include "boosts/boost.h"
#include "boosts/offers.h"
#include "buildings/building_data.h"
#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "flora/plants_test.h"
#include "scenes/shared/app.h"
#include "scenes/shared/boosts.h"

class ComingBackTest : public PlantsTest {
protected:
    void SetUp() override {
        PlantsTest::SetUp();
        OpenSections(1);
        Plant("tulip_2", kHere);
        Plant("tulip_4", kThere);
        CloseNews();
    }
    void Start() override {
        Clock::Move(TimeSpan::FromHours(std::exchange(hours_away_, 0)));
        PlantsTest::Start();
        CloseNews();
    }
    // The game stays closed meanwhile. With less than none, the clock has been set back.
    void ComeBackAfter(double hours) {
        hours_away_ = hours;
        Restart();
    }
    // The game stays open.
    static void Pass(double seconds) {
        Clock::Move(TimeSpan::FromSeconds(seconds - 16));
        for (int i = 0; i < 64; ++i)
            RunFrame(0.25);
    }
    // It stands from the next start on.
    static void GiveDial() {
        Assets::Get<BuildingData>("dial")->LevelUp();
        save_current_world->data->buildings.Set("dial", {"dial", Vec3(3, 0, -3), 180});
    }

    static Boost& BoostOf(const char* key) { return *Assets::Get<Boost>(key); }
    static BoostSpecialOfferManager& Moths() { return *Scenes::Find<BoostSpecialOfferManager>(); }
    static BoostGoblinController* Moth() { return Moths().object().GetBelow<BoostGoblinController>(); }
    static Vec2 PlaceOfMoth() { return Camera::Base()->WorldToScreen(Moth()->object().position() + Vec3(0, 0.6f, 0)); }
    void TapMoth() {
        Play(1);
        Use(PlaceOfMoth());
    }

private:
    double hours_away_ = 0;
};
