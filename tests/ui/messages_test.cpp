// Alerts, news and questions, as the player meets them.
#include "scenes/kit/messages.h"

#include "engine/render/sprite.h"
#include "support/player_test.h"
#include "ui/messages/alerts.h"
#include "ui/messages/reward_alerts.h"
#include "ui/panels/modal_window.h"

namespace {

struct MessagesTest : PlayerTest {
    void Start() override { screen = ScreenCanvas::New("Screen"); }
    Ref<Rectangle> screen;
    std::string chosen;
};

TEST_F(MessagesTest, TheLatestAlertTakesThePlace) {
    auto& alert = Messages::AddAlerts(*screen);
    RunFrame();
    AlertSystem::Show("Not here");
    // An alert is seen for more than 3 seconds and at most 4. The second comes when the first is 3
    // seconds old and must get its full time. If the first one's clock still ran, it would close
    // the second after a second or less.
    RunSeconds(3);
    AlertSystem::Show("Nor there");
    RunSeconds(3);
    EXPECT_TRUE(Sees("Nor there"));
    RunSeconds(1);
    EXPECT_FALSE(Sees("Nor there"));

    // The layout element is only switched on from 31 letters; 30 is the last length without it.
    for (int length : {30, 31}) {
        alert.SetText(std::string(size_t(length), 'x'));
        EXPECT_EQ(alert._layout_element->enabled(), length > 30);
    }
}

TEST_F(MessagesTest, NewsWaitForOneAnother) {
    auto& news = Messages::AddRewards(*screen);
    RunFrame();
    news.ShowPanel(RewardAlertInfo(
        "New flora!", "Daisy III", Sprites::Find("daisy_3"), [this] { chosen += "tap "; }, true,
        NotificationStyle::Large));
    news.ShowPanel(RewardAlertInfo("+50 gold", Sprites::Find("icon_gold")));
    // A number is no news, so it is passed over and holds up nothing.
    news.ShowPanel(3);
    RunSeconds(0.5);
    EXPECT_TRUE(Sees("Daisy III") && Sees("Scrim") && !Sees("+50 gold"));
    Tap("Daisy III");
    RunSeconds(0.3);
    EXPECT_FALSE(Sees("Daisy III") || Sees("+50 gold")) << "gone early, but the next one keeps its time";
    EXPECT_EQ(chosen, "tap ");
    EXPECT_FALSE(Sees("Scrim")) << "the garden doesn't stay dark meanwhile";
    RunSeconds(2.9);
    EXPECT_TRUE(Sees("+50 gold"));
    RunSeconds(2.5);
    EXPECT_FALSE(Sees("+50 gold"));
    // The panels are pooled, and the ones used must have gone back, including the one that was
    // tapped away early.
    EXPECT_EQ(news.object().Get<ObjectPoolerUI>()->GetCountActive(), 0);

    // Without styles there is nothing to show the news with. That ends in a complaint, not in a
    // crash.
    news._notification_styles.clear();
    news.ShowPanel(RewardAlertInfo("lost", nullptr));
    RunSeconds(0.3);
    EXPECT_EQ(Complaints(), "News Notification style not supported");
}

TEST_F(MessagesTest, NewsThatComeBetweenTwoOthersWaitToo) {
    auto& news = Messages::AddRewards(*screen);
    RunFrame();
    news.ShowPanel(RewardAlertInfo("first", nullptr));
    news.ShowPanel(RewardAlertInfo("second", nullptr));
    RunSeconds(2.1);
    // At 2.1 seconds the first is on its way out and the second isn't up yet. The third must still
    // join the end of the queue and not slip into the gap. Read gives all the text of the panel,
    // so the checks below also prove that only one is there.
    news.ShowPanel(RewardAlertInfo("third", nullptr));
    RunSeconds(0.7);
    EXPECT_EQ(Read("News"), "second");
    EXPECT_FALSE(Sees("Scrim")) << "short ones don't darken the garden";
    RunSeconds(2.25);
    EXPECT_EQ(Read("News"), "third");
}

TEST_F(MessagesTest, PanelsTakeTurnsBehindAChannel) {
    auto& channel = SceneObject::New("Turns").Add<NotificationChannel>();
    auto* ask = Assets::Create<GameEventData>("ask");
    SceneObject& listener = SceneObject::New("Listener");
    // The listener is inactive while its component is made, so that the event and the method to
    // call are in place before it starts to listen.
    listener.SetActive(false);
    CreateComponent(listener, ask, &channel, &NotificationChannel::ShowNotification);
    listener.SetActive(true);
    RewardAlertPanel* panels[] = {&Messages::AddRewards(*screen), &Messages::AddRewards(*screen)};
    // With this event set, a panel asks the channel for its turn, and the channel is shared by
    // both panels. News then come in the order they were asked for, even when they alternate
    // between the panels.
    for (auto* panel : panels)
        panel->_subscribe_to_notification_channel = ask;
    RunFrame();
    panels[0]->ShowPanel(RewardAlertInfo("first", nullptr));
    panels[1]->ShowPanel(RewardAlertInfo("second", nullptr));
    panels[0]->ShowPanel(RewardAlertInfo("third", nullptr));
    std::string order;
    // Looks every tenth of a second for 7 seconds and writes down a text when it is first seen.
    for (int i = 0; i < 70; ++i, RunSeconds(0.1))
        for (const char* text : {"first", "second", "third"})
            if (Sees(text) && order.find(text) == std::string::npos)
                order += std::string(text) + " ";
    EXPECT_EQ(order, "first second third ");
}

TEST_F(MessagesTest, QuestionsCloseBeforeTheyAct) {
    auto& window = Messages::AddModalWindow(*screen);
    RunFrame();
    // The first action notes whether the window is still active when it runs. "closed" therefore
    // proves that the window closes before it acts, so an action could open the next question
    // without having it closed again.
    auto ask = [&](const char* question) {
        window.ShowModalWindow(ModalWindowOptions(
            ModalWindowOptions::Message, question, nullptr,
            [&] { chosen += window._canvas_group_controller->is_active() ? "open " : "closed "; }, "Yes", false,
            [&] { chosen += "no "; }, "No"));
        RunSeconds(0.3);
    };
    ask("Stop?");
    EXPECT_EQ(Read("Question"), "Stop?; No; Yes");
    Tap("Yes");
    ask("Really?");
    Tap("No");
    ask("Sure?");
    // Closing is no answer: neither action runs, and chosen stays as it was.
    Tap("Close");
    EXPECT_EQ(chosen, "closed no ");
    RunSeconds(0.3);
    EXPECT_FALSE(Sees("Sure?"));
}

}  // namespace
