// Buttons that know what they do, and the small signs on screens.
#include "ui/widgets/buttons.h"

#include "audio/sound.h"
#include "engine/core/text.h"
#include "engine/device/clipboard.h"
#include "engine/render/sprite.h"
#include "framework/event_senders.h"
#include "framework/game_speed.h"
#include "scenes/kit/pieces.h"
#include "support/player_test.h"
#include "ui/messages/chat_bubble.h"
#include "ui/panels/small_panels.h"
#include "ui/widgets/clipboard_button.h"
#include "ui/widgets/fill_bars.h"
#include "ui/widgets/indicators.h"
#include "ui/widgets/options.h"
#include "worlds/reload_manager.h"

namespace {

// The constructor puts the screen to sleep, so a test can build and connect widgets before any of
// them starts. Open then wakes it and runs 0.3 s. What happens is written into heard, word by
// word, so that order and number can be checked in one comparison.
struct ButtonsTest : PlayerTest {
    ButtonsTest() { screen.object().SetActive(false); }
    void Open() {
        screen.object().SetActive(true);
        RunSeconds(0.3);
    }
    // Each call goes one row down, to 700, 550, 400 and so on. With a height of 120 that leaves 30
    // between two places, so no widget takes the taps of another.
    Rectangle& Place(const char* name) {
        return screen.New(name).At(Spot::kCenter, {400, 120}, {0, 700 - 150 * row++});
    }
    // Tells when it is raised.
    template <class Channel>
    Channel* Hear(const char* name) {
        // The name is kept as a bare pointer until the channel is raised, so it has to be a
        // literal or something else that lasts as long. The listener is woken only when it is
        // complete.
        auto* channel = Assets::Create<Channel>(name);
        SceneObject& listener = SceneObject::New("Listener");
        listener.SetActive(false);
        CreateComponent(listener, channel, [this, name] { heard += std::string(name) + " "; });
        listener.SetActive(true);
        return channel;
    }

    Rectangle& screen = ScreenCanvas::New("Screen");
    UserDataPersistentContainer* settings = Assets::Create<UserDataPersistentContainer>("settings");
    std::string heard;
    float row = 0;
};

TEST_F(ButtonsTest, RaiseTheirChannels) {
    Button& plant = Look::Button(Place("Plant"), "Plant");
    // This listener is lost when the button is handed to Pieces::Raise below: its word is missing
    // from what is heard.
    plant.on_click.Add([&] { heard += "cleared "; });
    GameEventButton& raises = Pieces::Raise(plant, Hear<GameEvent>("first"));
    // The channel given to Raise comes first, then these in their order, then the added action,
    // and the sound last.
    raises._game_events_to_fire = {Hear<GameEvent>("second"), Hear<GameEvent>("third")};
    raises.AddListener([&] { heard += "action "; });
    raises._sound_on_click = Assets::Create<Sound>("pop");
    raises._sound_on_click->game_event_data = Hear<GameEventData>("sound");
    Open();
    Tap("Plant");
    EXPECT_EQ(heard, "first second third action sound ");
}

TEST_F(ButtonsTest, DoWhatTheirDetailsSay) {
    auto* details = Assets::Create<ButtonDetailsGameEvent>("feed");
    details->icon = Sprites::Find("icon_chestnut");
    details->game_event = Hear<GameEvent>("fed");
    Rectangle& place = Place("Feed");
    auto& button = place.Add<ButtonDetailsButton>();
    button._button = Look::Button(place, "", Look::kSecond, "icon_water");
    button._background = button._button;
    // The button was made with another icon. Its picture is handed to the widget, so that Setup
    // can replace it with the one from the details.
    button._icon = place.object().FindBelow("Picture")->Get<Image>();
    Rectangle& send = Place("Send");
    auto& sends = send.Add<InputFieldButton>();
    sends._button = Look::Button(send, "Send");
    sends._input_field = Look::Field(Place("Name"));
    sends._send_input = Assets::Create<GameEventData>("named");
    SceneObject& listener = SceneObject::New("Listener");
    listener.SetActive(false);
    CreateComponent(listener, sends._send_input, [&](const Payload& name) { heard += name.Get<std::string>(); });
    listener.SetActive(true);
    Open();
    // The second argument is the object that the button stands for. The button keeps it and gives
    // it back by my_object.
    button.Setup(*details, &listener);
    EXPECT_EQ(button.my_object().As<SceneObject>(), &listener);
    EXPECT_EQ(button._icon->sprite(), details->icon);
    Tap("Feed");
    sends._input_field->SetText("Anne");
    Tap("Send");
    EXPECT_EQ(heard, "fed Anne");
}

// The first false is told and its repetition is not. The true is told, and the tap adds two more,
// although the button stays usable all the time.
TEST_F(ButtonsTest, TellWhetherTheyCanBeUsed) {
    auto& button = Look::Button<ButtonInteractable>(Place("Buy"), "Buy");
    button.on_interactable_changed.Add([&](bool usable) { heard += usable ? "yes " : "no "; });
    Open();
    button.SetInteractable(false);
    button.SetInteractable(false);
    button.SetInteractable(true);
    Tap("Buy");
    EXPECT_EQ(heard, "no yes yes yes ") << "pressed, it looks different too";
}

TEST_F(ButtonsTest, SlotsKeepWhatIsDroppedOnThem) {
    // Being a drag handler is all it takes to be dragged. It does nothing itself, so when the seed
    // ends up at the place of the slot, the slot has put it there.
    struct Seed : Component, DragHandler {
        void OnDrag(const PointerEvent&) override {}
    };
    Rectangle& seed = Look::Row(Place("Seed"));
    seed.Add<Seed>();
    Rectangle& slot = Look::Row(Place("Slot"));
    slot.Add<DragDropSlot>();
    Open();
    DragOnto("Seed", "Slot");
    EXPECT_EQ(seed.anchored_position(), slot.anchored_position());
}

TEST_F(ButtonsTest, LeadOutOfTheGame) {
    auto& page = Place("Page").Add<URLButton>();
    page._button = Look::Button(*page.object().Get<Rectangle>(), "News");
    page._url = "https://garden.example/news";
    auto& letter = Place("Letter").Add<EmailButton>();
    letter._button = Look::Button(*letter.object().Get<Rectangle>(), "Write");
    letter._email = "help@garden.example";
    // In a mail link an ampersand would begin the next field, and a plus may be read as a space.
    // So both are escaped, here as %26 and in the body as %2B, and spaces become %20.
    letter._subject = "My tulips & daisies";
    letter._body = "1+1 are gone";
    Open();
    Tap("News");
    Tap("Write");
    EXPECT_EQ(Asked("links"),
              "https://garden.example/news; "
              "mailto:help@garden.example?subject=My%20tulips%20%26%20daisies&body=1%2B1%20are%20gone");
}

TEST_F(ButtonsTest, GoThroughTheirOptions) {
    auto& panel = Pieces::Panel(screen.New("Bag"));
    panel._start_active = true;
    OptionButton& sort = Pieces::Options(panel.object().Get<Rectangle>()->New("Sort").AlongTop(112), panel);
    sort._user_data_persistent_container = settings;
    Open();
    // There is no sixth option among the three below, so the sorting must start with the first.
    settings->data->ints.Set("bag_ob_curr_index", 5);
    // Setup itself calls nothing: eight taps give eight words. The direction starts as down, so
    // the first tap on it gives 0up, and the next on the option gives 1up. After the third option
    // it starts again at 0.
    sort.Setup(
        {"Name", "Rank", "Age"}, [&](int option, bool up) { heard += Format("{0}{1} ", option, up ? "up" : "down"); },
        "bag");
    for (const char* option : {"Name", "Rank", "Age", "Name"}) {
        EXPECT_TRUE(Sees(option));
        Tap("Direction");
        Tap("Option");
    }
    EXPECT_EQ(heard, "0up 1up 1down 2down 2up 0up 0down 1down ") << "a new option keeps the direction";
    panel.SetActive(false);
    // The place of the last option is kept in the settings, under a key made from the name given
    // to Setup.
    EXPECT_EQ(settings->data->ints.Get("bag_ob_curr_index"), 1);
    // With nothing to choose from the button hides, and its empty callback is never called.
    sort.Setup({}, {}, "bag");
    EXPECT_FALSE(sort.object().active());
}

// An option has two names: the one the player sees, and the key that goes into the shared value.
// Choosing Low must write "low".
TEST_F(ButtonsTest, ADropdownShowsNamesAndSetsKeys) {
    auto* options = Assets::Create<StringOptions>("qualities");
    for (const char* name : {"Low", "High"}) {
        auto* option = Assets::Create<StringOption>(name);
        option->_key = ToLower(name);
        option->_display_name = name;
        options->value.Add(option);
    }
    auto* quality = Assets::Create<SharedString>("quality");
    LabelDropdownPanel& choice = Pieces::Choice(screen.New("Rows").AsColumn(), "Picture", options, quality);
    Open();
    // The value is still empty and fits no option. The complaint has two spaces in a row where the
    // value would stand.
    choice.Load();
    EXPECT_EQ(Complaints(), "Value Option  not found quality");
    quality->SetValue("high");
    choice.Load();
    EXPECT_TRUE(Sees("High"));
    Tap("High");
    Tap("Options/Low");
    EXPECT_EQ(quality->Value(), "low");
    // This is the way back, from the shown name to the key. An unknown name must end in a
    // complaint.
    choice.OnValueChanged("Ultra");
    EXPECT_EQ(Complaints(), "Value Option not found Ultra");
}

TEST_F(ButtonsTest, ExplainThemselves) {
    InfoButtonLocal& info = Pieces::Info(Place("Info"));
    // The text comes from a function, so what the bubble says can be made when it is needed.
    info.Setup([] { return std::pair(std::string("Sun helps."), false); });
    Pieces::Stat(Place("Stat"), "So many per hour.").Setup(nullptr, "Lumen", "12");
    BasicOneButtonMenu& visitor = Pieces::ButtonMenu(Place("Visitor"), "A visitor");
    visitor.AddSetActiveListener([&] { heard += "menu "; });
    visitor.SetActionButtonListener([&] { heard += "welcome "; });
    Look::LabelOf(*visitor._action_button).SetText("Come in");
    Open();
    EXPECT_EQ(heard, "menu ") << "also the first state";
    Tap("Info");
    RunSeconds(0.3);
    Tap("Sun helps.");
    EXPECT_FALSE(info._canvas_group_controller->is_active());
    // The finger stays down across the wait. This text shows only while it is held, unlike the
    // bubble above, which stays until it is tapped.
    Input::PointerDown(Vec2(Find("Stat").position()));
    RunSeconds(0.3);
    EXPECT_TRUE(Sees("So many per hour."));
    Input::PointerUp();
    RunSeconds(0.3);
    EXPECT_FALSE(Sees("So many per hour."));
    Tap("A visitor");
    RunSeconds(0.3);
    Tap("Come in");
    Tap("Visitor/Close");
    // The menu tells its first state, its opening and its closing. The welcome lies between the
    // last two, since the action leaves the menu open for its Close.
    EXPECT_EQ(heard, "menu menu welcome menu ");
}

TEST_F(ButtonsTest, CopyATextAndCloseASummary) {
    Rectangle& summary = Place("Summary");
    auto& menu = summary.Add<LevelEndMenu>();
    menu._canvas_group_controller = Pieces::Panel(summary);
    menu._close_button = Look::Button(summary, "Close");
    // The copier sits on the screen itself and not on its button: the text and the button are
    // handed to it and may be anywhere.
    auto& copier = screen.Add<ClipboardButton>();
    copier._text_to_copy = Look::Text(Place("Score"), "1200 points");
    copier._button = Look::Button(Place("Copy"), "Copy");
    Open();
    menu.SetActive(true);
    RunSeconds(0.3);
    Tap("Copy");
    EXPECT_EQ(Clipboard::Text(), "1200 points");
    Tap("Close");
    RunSeconds(0.3);
    EXPECT_FALSE(Sees("Close"));
}

TEST_F(ButtonsTest, RelaysPassTheirDataOn) {
    auto* data = Assets::Create<GameEventData>("data");
    auto* pause = Assets::Create<GameEvent>("pause");
    CreateComponent(screen.object(), pause, [this](bool pauses) { heard += pauses ? "pause " : "resume "; });
    // The channel carries either an asset or a text. The asset is tried first; anything else is
    // taken for a text without a further check, so nothing but these two may be sent here.
    CreateComponent(screen.object(), data, [this](const Payload& sent) {
        heard += sent.As<Asset>() ? sent.As<Asset>()->name() + " " : *sent.As<std::string>();
    });
    auto& pauser = screen.Add<PauseGameManager>();
    pauser._pause_game_event = pause;
    auto& sender = screen.Add<SendGameEventDataWithAsset>();
    sender._game_event = data;
    sender._so_to_send = Assets::Create<Asset>("parcel");
    auto& reloader = screen.Add<ReloadManager>();
    reloader._show_alert = data;
    Open();
    pauser.Pause();
    pauser.Resume();
    sender.SendGameEvent();
    reloader.HandleReload();
    EXPECT_EQ(heard, "pause resume parcel Back to checkpoint. Farm more gold and try again!");
}

TEST_F(ButtonsTest, BubblesSayOneThingAfterTheOther) {
    ChatBubble& bubble = Pieces::SpeechBubble(Place("Bubble"));
    Open();
    // An empty text hides the label, as a missing picture hides the image further down.
    bubble.ShowAndHideAfterDelay(Sprites::Find("icon_water"), "", 2);
    RunSeconds(1.5);
    EXPECT_TRUE(bubble._image->object().awake());
    EXPECT_FALSE(bubble._text->object().awake());
    // The first bubble would close at 2 s, in the middle of the second, which comes at 1.5 s. At 3
    // s the second must still be there, so the older timer has no say any more. It goes by its own
    // 2 s and is gone at 4 s.
    bubble.ShowAndHideAfterDelay(nullptr, "zZzZ", 2);
    RunSeconds(1.5);
    EXPECT_TRUE(Sees("zZzZ"));
    EXPECT_FALSE(bubble._image->object().awake()) << "without a picture there is no room for one";
    RunSeconds(1);
    EXPECT_FALSE(Sees("zZzZ"));
    // This one has no time to end. It waits for a tap and calls back.
    bubble.Show(nullptr, "Tap me", [&] { heard += "tapped "; });
    RunSeconds(0.3);
    Tap("Tap me");
    EXPECT_EQ(heard, "tapped ");
}

TEST_F(ButtonsTest, SignsComeAndGo) {
    NotificationDot& dot = Pieces::Dot(Place("Bag"));
    LoadingEllipses& loading = Pieces::Loading(Place("Loading"));
    TimerIcon& clock = Pieces::Clock(Place("Clock"));
    Timer& countdown = Pieces::Countdown(Place("Countdown"));
    NotificationDot& early_dot = Pieces::Dot(Place("Early"));
    clock.SetActive(true);  // before it has started
    early_dot.SetActive(true);
    Open();
    dot.SetActive(true);
    // The second call must not disturb the first: at 0.27 s the dot has grown beyond its size, and
    // 0.2 s later it is back at exactly 1.
    dot.SetActive(true);
    RunSeconds(0.3 * 0.9);
    EXPECT_GT(dot.object().local_scale().x, 1.1f);
    RunSeconds(0.2);
    EXPECT_EQ(dot.object().local_scale().x, 1);
    EXPECT_TRUE(Sees(early_dot));
    dot.SetActive(false);
    // Closing takes its time as well: at 0.2 s the dot is still there, at 0.4 s it is gone.
    RunSeconds(0.2);
    EXPECT_TRUE(dot._canvas_group_controller->is_active());
    RunSeconds(0.2);
    EXPECT_FALSE(dot._canvas_group_controller->is_active());

    loading.AnimateEllipses();
    std::string lit;
    for (int step = 0; step < 6; ++step) {
        // It looks 0.01 s before the end of each beat of 0.3 s, when the circle of that beat has
        // nearly its full light. One, two and three are lit, then none, and it begins again.
        RunSeconds(0.29);
        int count = 0;
        for (const Ref<Image>& circle : loading._circles)
            count += circle->alpha() > 0.9f;
        lit += std::to_string(count);
        RunSeconds(0.01);
    }
    EXPECT_EQ(lit, "123012");
    loading.AnimateNextCircle();
    // Stopped in the middle of a beat, the circles must all go dark, and none may light up
    // afterwards.
    loading.KillAnimation();
    RunSeconds(0.5);
    for (const Ref<Image>& circle : loading._circles)
        EXPECT_EQ(circle->alpha(), 0);

    const float fill = clock._interior->fill();
    EXPECT_GT(fill, 0);
    // Switched off, the clock stands still: its filling is the same 3.5 s later.
    clock.SetActive(false);
    RunSeconds(3.5);
    EXPECT_EQ(clock._interior->fill(), fill);

    countdown.StartTimer(2);
    RunSeconds(1);
    EXPECT_GT(countdown._timer_fill_image->fill(), 0.5f);
    // That makes 2.1 s, just past the 2 s of the countdown, which closes its panel by itself.
    RunSeconds(1.1);
    EXPECT_FALSE(countdown._canvas_group_controller->is_active());
}

}  // namespace
