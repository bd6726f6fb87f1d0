// A gift that is there once.
#include "economy/user_reward.h"

#include "economy/currency.h"
#include "engine/canvas/canvas.h"
#include "framework/event_channels.h"
#include "scenes/kit/look.h"
#include "support/player_test.h"

namespace {

struct UserRewardTest : PlayerTest {
    SceneObject& AddButton(const char* name) {
        SceneObject& object = screen.New(name).At(Spot::kCenter, {400, 120}).object();
        // The button gets its parts and its gift while the object is off, so that it wakes with
        // the gift already known and can decide whether to show itself.
        object.SetActive(false);
        auto& button = object.Add<UserRewardButton>();
        button._button = Look::Button(*object.Get<Rectangle>(), "Take");
        button._image = button._button;
        button._user_reward = gift;
        object.SetActive(true);
        RunFrame();
        return object;
    }

    Rectangle& screen = ScreenCanvas::New("Screen");
    UserReward* gift = Assets::Create<UserReward>("gift");
};

// The tap pays 5 gems and hides the button. GrantReward called once more must add nothing, so the
// balance stays 5. A second button for the same gift is gone after its first frame, because the
// gift remembers that it was taken.
TEST_F(UserRewardTest, IsGivenOnce) {
    gift->currency = Assets::Create<Currency>("gems");
    gift->currency->type = Assets::Create<CurrencyType>("gem");
    gift->currency->Currency_changed = Assets::Create<GameEvent>("gems_changed");
    gift->value = 5;
    gift->save_string = "gift";
    gift->_data_persistent_container = Assets::Create<UserDataPersistentContainer>("settings");
    AddButton("First");
    Tap("First");
    EXPECT_FALSE(Sees("First"));
    gift->GrantReward();
    EXPECT_EQ(gift->currency->Value, 5);
    AddButton("Second");
    EXPECT_FALSE(Sees("Second"));
}

}  // namespace
