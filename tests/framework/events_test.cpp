// Who hears a channel, when, and in which order.
#include "framework/event_senders.h"
#include "framework/event_triggers.h"
#include "framework/game_events_manager.h"
#include "support/engine_test.h"

namespace {

// Shared by the listeners and checks of this file. Listeners only append to it, so a test that
// raises a channel directly has to clear it first or count on its being empty.
std::string heard;

struct EventsTest : EngineTest {
    EventsTest() { heard.clear(); }
    // A listener on an object of its own, which says its name and what it heard.
    template <class Channel>
    auto& Listen(const std::string& name, const std::vector<Channel*>& channels, std::function<void()> also = {}) {
        SceneObject& object = SceneObject::New(name);
        // Asleep at first, so that a test can set the listener's fields and choose the moment, and
        // with it the order, in which it starts to hear.
        object.SetActive(false);
        // Captures by value, since name and also are parameters of Listen and the callback is
        // called long after it has returned.
        auto hear = [=](const auto& value) {
            heard += name;
            // A bool adds its sign, so "1" becomes "1+" or "1-". Other payloads add the name
            // alone; the check is made at compile time because they need not convert to bool.
            if constexpr (std::is_same_v<std::decay_t<decltype(value)>, bool>)
                heard += value ? "+" : "-";
            if (also)
                also();
        };
        return channels.size() == 1 ? CreateComponent(object, channels[0], hear)
                                    : CreateComponent(object, channels, hear);
    }
    // Gives back a copy of what this one raise caused, so two results can be joined although the
    // later raise clears heard again.
    std::string Raise(GameEvent* channel, bool started = true) {
        heard.clear();
        channel->Raise("test", started);
        return heard;
    }

    GameEvent* a = Assets::Create<GameEvent>("a");
    GameEvent* b = Assets::Create<GameEvent>("b");
};

TEST_F(EventsTest, ReachThoseThatWereThereAndStillAre) {
    Ref<SceneObject> first, second, third;
    auto& one = Listen<GameEvent>("1", {a});
    auto& two = Listen<GameEvent>("2", {a});
    // Captures the three references themselves, which are still empty here. They are filled below,
    // before the first raise runs this callback.
    auto& three = Listen<GameEvent>("3", {a}, [&] {
        second->SetActive(false);  // still called in this raise
        Destroy(first.get());      // not called any more
        heard += "!";
    });
    first = one.object(), second = two.object(), third = three.object();
    // Switching on registers, so the order here is 1, 2, 3 and a raise goes 3, 2, 1.
    for (SceneObject* object : {first.get(), second.get(), third.get()})
        object->SetActive(true);
    EXPECT_EQ(Raise(a), "3+!2+") << "whoever registered last hears it first";
    // By now 2 is switched off and 1 is destroyed, so 3 is the one left to hear it.
    EXPECT_EQ(Raise(a, false), "3-!");

    a->RegisterListener(nullptr);
    EXPECT_EQ(Complaints(), "a Tried to add null listener");
}

TEST_F(EventsTest, KeepTheirOrderAsListenersComeAndGo) {
    std::vector<GameEventListener*> all;
    // Names equal indexes into all, so the digits in the expected texts can be read as positions
    // in that vector.
    for (char name : std::string("012345")) {
        all.push_back(&Listen<GameEvent>({name}, {a}));
        all.back()->object().SetActive(true);
    }
    // A second registration is kept as a second entry. From oldest to newest the list is 0 1 2 3 4
    // 5 1, and a raise reads it backwards.
    a->RegisterListener(all[1]);
    EXPECT_EQ(Raise(a), "1+5+4+3+2+1+0+");
    // Taking out 1 removes its older entry: 0 2 3 4 5 1. Without 0, 4 and 2 that leaves 3 5 1.
    // Then 0 joins at the end and 5 goes, which gives 3 1 0, heard as 0, 1, 3.
    for (size_t i : {1, 0, 4, 2})
        a->UnregisterListener(all[i]);
    a->RegisterListener(all[0]);
    a->UnregisterListener(all[5]);
    EXPECT_EQ(Raise(a), "0+1+3+") << "one that is there twice loses its first place";
    a->RegisterListener(all[3]);
    // 3 is in the list twice at this point, first and last, and destroying it has to end both
    // entries.
    Destroy(all[3]);
    EXPECT_EQ(Raise(a), "0+1+");
    EXPECT_EQ(a->listeners.size(), 2u);
}

TEST_F(EventsTest, CombineSeveralChannels) {
    enum Mode { kAll, kAny, kIgnore };
    struct Case {
        Mode mode;
        const char* raises;  // a, b: with true; A, B: with false
        const char* heard;
    };
    // With kAll a raise counts when the latest value of both channels is true: in "abaBab" that is
    // after the first b, the second a and the last b. With kAny one true value is enough, so the
    // two raises with false stay unheard. With kIgnore each raise passes with its own flag.
    for (const Case& test : {Case{kAll, "abaBab", "+++"}, Case{kAny, "aAbB", "++"}, Case{kIgnore, "aAbB", "+-+-"}}) {
        // An empty name leaves just the signs in heard.
        auto& listener = Listen<GameEvent>("", {a, b});
        listener._LogicalOREvents = test.mode == kAny;
        listener.IgnoreLogicalEvents = test.mode == kIgnore;
        listener.object().SetActive(true);
        heard.clear();
        for (char raise : std::string(test.raises))
            (std::tolower(raise) == 'a' ? a : b)->Raise("test", std::islower(raise));
        EXPECT_EQ(heard, test.heard) << test.raises;
        // Both channels were last true in the kAll case, so without forgetting them a raise of a
        // alone would be heard at once.
        listener.object().SetActive(false);
        listener.object().SetActive(true);
        if (test.mode == kAll) {
            EXPECT_EQ(Raise(a), "") << "enabled anew, it remembers nothing";
        }
        // The next case uses the same two channels, and a listener left over would add its signs
        // to that case's text.
        Destroy(&listener.object());
    }
}

TEST_F(EventsTest, AMissingChannelIsToldAndEndsThePlainListenersWalk) {
    auto* data = Assets::Create<GameEventData>("data");
    // Registers with a, meets the null and stops there, so b is never reached. The data listener
    // below complains too but goes on to its second channel.
    auto& plain = Listen<GameEvent>("plain", {a, nullptr, b});
    auto& of_data = Listen<GameEventData>("data", {nullptr, data});
    // Lets a raise of a pass by itself, without waiting for the other channels of the list.
    plain.IgnoreLogicalEvents = true;
    plain.object().SetActive(true);
    of_data.object().SetActive(true);
    EXPECT_EQ(Complaints(), "plain Null event; data Null event");
    EXPECT_EQ(Raise(a) + Raise(b), "plain+");
    heard.clear();
    data->Raise("test", 3);
    // The payload is no bool, so the name comes without a sign.
    EXPECT_EQ(heard, "data");
    Destroy(&plain.object()), Destroy(&of_data.object());
    EXPECT_EQ(Complaints(), "plain Null event; data Null event") << "on the way out as well";
}

TEST_F(EventsTest, HoldersOfANameHearItAlone) {
    a->_exclusive_game_event_channel = Assets::Create<ExclusiveGameEventChannel>("exclusive");
    auto& one = Listen<GameEvent>("1", {a});
    auto& two = Listen<GameEvent>("2", {a});
    one.object().SetActive(true), two.object().SetActive(true);
    // The holder is entered under the channel's own name, "a". As long as it is there, 2 hears
    // nothing although it stays registered.
    a->_exclusive_game_event_channel->Add("a", &one.object());
    EXPECT_EQ(Raise(a), "1+");
    a->_exclusive_game_event_channel->Remove("a", &one.object());
    EXPECT_EQ(Raise(a), "2+1+");
}

TEST_F(EventsTest, ComponentsListenFromCode) {
    auto& listener = SceneObject::New("panel").Add<ComponentListener>();
    listener.Setup("test");
    // The second call changes nothing: there is still one child below, and it carries the name
    // from the first.
    listener.Setup("again");
    listener.Add(a, [](bool started) { heard += started ? "with flag " : "without "; });
    // Several channels are not combined here: a raise of either one is heard, even with false.
    // Added last, this callback comes before the one above.
    listener.Add(std::vector{a, b}, [] { heard += "any "; });
    EXPECT_EQ(listener.object().ChildCount(), 1);
    EXPECT_EQ(listener.object().Child(0).name(), "Listener_test");
    EXPECT_EQ(Raise(a, false), "any without ");
    EXPECT_EQ(Raise(b), "any ");
    // Destroys the component and not its object, and the callbacks added through it must fall
    // silent all the same.
    Destroy(&listener);
    EXPECT_EQ(Raise(a), "");
}

TEST_F(EventsTest, RaiseOthers) {
    auto* data = Assets::Create<GameEventData>("data");
    auto* level_up = Assets::Create<DataTriggerIntIntPair>("level_up");
    level_up->_event_to_listen_for = data;
    // Both entries wait for the same pair. The first match ends the search, so a is fired and b is
    // not.
    level_up->_event_to_fire_trigger_pairs = {{a, {1, 2}}, {b, {1, 2}}};
    SceneObject& relay = SceneObject::New("relay");
    relay.SetActive(false);
    relay.Add<DataTriggerListener>()._data_triggers = {level_up};
    auto& any = relay.Add<TriggerListener>();
    any._triggers = {a, b};
    any._event_to_send = Assets::Create<GameEvent>("any");
    relay.SetActive(true);
    // Gets the relay registered before the listeners below. They are therefore called ahead of it,
    // which puts "a +" before the "any +" that the relay sends on.
    RunFrame();

    for (GameEvent* channel : {a, b, any._event_to_send})
        Listen<GameEvent>(channel->name() + " ", {channel}).object().SetActive(true);
    data->Raise("test", IntIntPair{1, 2});
    EXPECT_EQ(heard, "a +any +");
    heard.clear();
    data->Raise("test", IntIntPair{2, 1});
    // A payload of another type is passed over quietly, just like a pair in the wrong order.
    data->Raise("test", "no pair at all");
    EXPECT_EQ(heard, "");
    // Whatever flag set it off, the relay sends true.
    EXPECT_EQ(Raise(b, false), "b -any +");
}

TEST_F(EventsTest, AreHeardByWhoeverBorrowsAListener) {
    // Static, so the address handed to Setup stays valid after the test body ends.
    static const Template kListener("EventListener", [](SceneObject&) {});
    auto& manager = SceneObject::New("events").Add<GameEventsManager>();
    manager._object_pooler_listeners = manager.object().Add<ObjectPoolerWorld>();
    manager._object_pooler_listeners->Setup(&kListener, &manager.object());
    auto hear = [](const char* what) { return Callback<>([=] { heard += what; }); };

    Callback<> cancel = GameEventListenerExtensions::SetupGameEventListener(a, hear("first "));
    EXPECT_EQ(Raise(a, false), "first ");
    // Hands the object back. Without this, the next setup would need another object, and front()
    // would still be the one named for channel a.
    cancel();
    cancel = GameEventListenerExtensions::SetupGameEventListener(b, hear("second "));
    EXPECT_EQ(manager._object_pooler_listeners->GetActive().front()->name(), "GameEventListener_b");
    EXPECT_EQ(Raise(b), "second ");
    EXPECT_EQ(Raise(a), "") << "the object is the same, and no longer hears the first channel";
    cancel();

    auto* text = Assets::Create<GameEventString>("text");
    GameEventListenerExtensions::SetupGameEventStringListener(text, hear("text "));
    auto& sender = SceneObject::New("sender").Add<SendGameEventString>();
    sender._game_event = text;
    // heard is still empty from the last raise of a, so it can be compared without clearing.
    sender.SendGameEvent();
    EXPECT_EQ(heard, "text ");
}

}  // namespace
