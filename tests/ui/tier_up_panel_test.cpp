// News about a tier that is done.
#include "ui/panels/tier_up_panel.h"

#include "scenes/kit/dialogs.h"
#include "scenes/kit/look.h"
#include "support/player_test.h"
#include "ui/texts/translations.h"

namespace {

struct TierUpPanelTest : PlayerTest {
    TierUpPanelTest() {
        // Each text says its own name; they have to exist before a panel looks for them.
        for (const char* name : {"td_tier_earned", "td_tier_bonus", "td_tier_together"})
            Assets::Create<TranslationData>(name)->text = name;
    }
    // The channel is handed over while the screen is inactive, so the panel knows it when it
    // starts. A test that wants turns must set channel before this call.
    TierUpInfoPanel& NewPanel() {
        Rectangle& screen = ScreenCanvas::New("Screen");
        screen.object().SetActive(false);
        TierUpInfoPanel& panel = Dialogs::AddTierUp(screen);
        panel._subscribe_to_notification_channel = channel;
        screen.object().SetActive(true);
        RunFrame();
        return panel;
    }

    // While this is null, a panel shows itself at once.
    GameEventData* channel = nullptr;
};

TEST_F(TierUpPanelTest, ShowsTheNumbersForAMoment) {
    TierUpInfoPanel& panel = NewPanel();
    // ShowPanel takes a value of any type and finds out only when it runs that a plain number is
    // no TierUpInfo.
    EXPECT_THROW(panel.ShowPanel(3), std::bad_cast);
    panel.ShowPanel(TierUpInfo{3, 1000, 200});
    RunSeconds(0.5);
    // The 800 is not passed in: it is the total of 1000 less the bonus of 200. The total itself is
    // shortened to 1k.
    for (const char* text : {"Tier 3 Defeated", "800", "1k", "200"})
        EXPECT_TRUE(Sees(text)) << text;
    RunSeconds(1);
    EXPECT_FALSE(Sees("Tier 3 Defeated"));
}

TEST_F(TierUpPanelTest, WaitsForItsTurn) {
    channel = Assets::Create<GameEventData>("ask_for_a_turn");
    auto& turns = SceneObject::New("Turns").Add<NotificationChannel>();
    SceneObject& listener = SceneObject::New("Listener");
    listener.SetActive(false);
    // Connects the channel to the queue: a panel that raises the event is handed to
    // ShowNotification and waits there for its turn.
    CreateComponent(listener, channel, &turns, &NotificationChannel::ShowNotification);
    listener.SetActive(true);
    TierUpInfoPanel& first = NewPanel();
    TierUpInfoPanel& second = NewPanel();
    // With 0 a panel doesn't leave by itself, so five seconds later the first one still holds back
    // the second.
    first._dismiss_after_x_seconds = second._dismiss_after_x_seconds = 0;
    first.ShowPanel(TierUpInfo{1, 10, 2});
    second.ShowPanel(TierUpInfo{2, 10, 2});
    RunSeconds(5);
    EXPECT_TRUE(Sees("Tier 1 Defeated"));
    EXPECT_FALSE(Sees("Tier 2 Defeated"));
    Tap("Tier 1 Defeated");
    RunSeconds(0.5);
    EXPECT_FALSE(Sees("Tier 1 Defeated"));
    EXPECT_TRUE(Sees("Tier 2 Defeated")) << "a tap makes way for the next one";
}

}  // namespace
