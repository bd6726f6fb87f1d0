/*
 * Checks lists of callbacks and the weak references they rest on. Listeners write what they hear
 * into one shared text, so a single string shows who was called, in which order and with what
 * value. The tests add, remove and run callbacks, also while a run is under way or after an owner
 * has died, and compare that text. Run clears it before each run; a test that invokes an Event
 * directly reads all that has gathered since SetUp.
 */
#include "engine/core/action.h"

#include <deque>
#include <random>

#include <gtest/gtest.h>

#include "engine/core/payload.h"

namespace {

struct Listener : Thing {
    explicit Listener(std::string its_name) : called(std::move(its_name)) {}
    const std::string& name() const override { return called; }

    void Hear(int value) { heard += called + std::to_string(value) + " "; }
    void HearNothing() { heard += called + "! "; }
    void Set(std::string text) { heard += text + " "; }

    std::string called;
    static inline std::string heard;
};

struct Tappable {
    virtual ~Tappable() = default;
    virtual int Taps() const = 0;
};
// Tappable is no Thing and lies at another address inside a Bell than Listener does, so references
// to it need a proper cast and not just the same pointer.
struct Bell : Listener, Tappable {
    Bell() : Listener("bell") {}
    int Taps() const override { return 7; }
};

struct ActionTest : testing::Test {
    void SetUp() override { Listener::heard.clear(); }
    std::string Run(const Action<int>& action, int value) {
        Listener::heard.clear();
        action.Run(value);
        return Listener::heard;
    }
    Listener a{"a"}, b{"b"};
};

TEST_F(ActionTest, EqualCallbacksAreFoundAgain) {
    Action<int> action;
    action.Add(&a, &Listener::Hear);
    action.Add(&b, &Listener::HearNothing);
    action.Add(&a, &Listener::Hear);
    // AddOnce finds an equal callback, the same owner with the same method, and adds nothing.
    // Plain Add allows duplicates, and Remove takes away the last of them, or does nothing if
    // there is none.
    action.AddOnce(&a, &Listener::Hear);
    EXPECT_EQ(Run(action, 1), "a1 b! a1 ");
    action.Remove(&a, &Listener::Hear);  // the last one
    action.Remove(&a, &Listener::HearNothing);
    EXPECT_EQ(Run(action, 2), "a2 b! ");

    // Two lambdas can't be compared, so Add returns a handle by which this one can be removed.
    auto lambda = action.Add(&b, [](int value) { Listener::heard += "lambda" + std::to_string(value); });
    // The bound text takes the place of the run's value, which is why Set hears fixed and not 3.
    action.Add(&b, &Listener::Set, std::string("fixed"));
    EXPECT_EQ(Run(action, 3), "a3 b! lambda3fixed ");
    action.Remove(lambda);
    EXPECT_EQ(Run(action, 4), "a4 b! fixed ");
}

TEST_F(ActionTest, AMethodIsTheSameFromWhicheverClassItIsNamed) {
    Bell bell;
    Action<int> action;
    // Listener declares Hear, so &Bell::Hear is a pointer to a Listener method in C++. The owner
    // comes once as a Bell and once as a Listener, and the two must still count as equal.
    action.Add(&bell, &Bell::Hear);
    action.Remove(static_cast<Listener*>(&bell), &Listener::Hear);
    EXPECT_EQ(Run(action, 1), "");
}

TEST_F(ActionTest, LetsGoOfWhatDeadOwnersLeft) {
    auto held = std::make_shared<int>();
    Action<int> action;
    for (int i = 0; i < 100; ++i) {
        // The listener dies at the end of each round, and its lambda holds a share of held.
        // Without tidying up there would be 101 shares; 3 leaves room for held itself and two
        // entries not yet dropped.
        Listener passing("passing");
        action.Add(&passing, [held] {});
    }
    EXPECT_LE(held.use_count(), 3);
}

// Makes 1500 random changes both to an Action and to a plain vector that serves as the model, and
// compares the two after each. The fixed seed repeats the same changes on every run, so a reported
// turn can be reached again.
TEST_F(ActionTest, ALongListBehavesLikeAShortOne) {
    std::deque<Listener> listeners;
    for (int i = 0; i < 40; ++i)
        listeners.emplace_back(std::to_string(i));
    Action<int> action, copy;
    std::vector<Listener*> expected;
    std::mt19937 random(1);
    for (int turn = 0; turn < 1500; ++turn) {
        Listener* one = &listeners[random() % listeners.size()];
        auto last = std::find(expected.rbegin(), expected.rend(), one);
        // Phases of 250 turns take turns: in a growing one 2 of 8 draws remove, in a shrinking one
        // 7 of 8, so the list gets long and short again several times.
        const bool grows = turn / 250 % 2 == 0, adds_once = random() % 3 == 0;
        if (random() % 8 >= (grows ? 6 : 1)) {
            action.Remove(one, &Listener::HearNothing);
            // A reverse iterator's base points one past its element, hence the - 1. The last
            // duplicate is erased, just as Remove does it.
            if (last != expected.rend())
                expected.erase(last.base() - 1);
        } else {
            adds_once ? action.AddOnce(one, &Listener::HearNothing) : void(action.Add(one, &Listener::HearNothing));
            if (!adds_once || last == expected.rend())
                expected.push_back(one);
        }
        if (turn % 50 == 0)
            copy = action;  // as a run holds it
        std::string names;
        for (Listener* listener : expected)
            names += listener->called + "! ";
        ASSERT_EQ(Run(action, 0), names) << turn;
    }
}

TEST_F(ActionTest, RunsOnWhatStoodThereWhenItBegan) {
    Action<int> action;
    auto dying = std::make_unique<Listener>("dying");
    // The first callback changes the list in the middle of its own run: b is removed but still
    // hears 1, a is added but has to wait for the next run, and the dead listener is skipped.
    action.Add([&](int) {
        action.Remove(&b, &Listener::Hear);
        action.Add(&a, &Listener::Hear);
        dying.reset();
    });
    action.Add(&b, &Listener::Hear);
    action.Add(dying.get(), &Listener::Hear);
    EXPECT_EQ(Run(action, 1), "b1 ") << "removed meanwhile: still called; added: not yet; gone: never";
    EXPECT_EQ(Run(action, 2), "a2 ");

    // The second run has added a once more, so the copy holds the lambda and a twice. In the
    // copy's run the lambda changes action, not the copy, and a is heard twice.
    Action<int> copy = action;
    action.Clear();
    EXPECT_TRUE(action.empty());
    EXPECT_EQ(Run(copy, 3), "a3 a3 ");
}

TEST_F(ActionTest, KeepsRecordsButNotThings) {
    struct Record {
        void Count() { ++*count; }
        int* count;
    };
    int count = 0;
    Action<int> action;
    // A Record is no Thing, so the action shares ownership of it and keeps it alive after this
    // statement. A Thing is merely watched: once it dies, its entry no longer counts and the
    // action is empty.
    action.Add(std::make_shared<Record>(Record{&count}), &Record::Count);
    auto listener = std::make_unique<Listener>("gone");
    Action<int> of_things;
    of_things.Add(listener.get(), &Listener::Hear);
    EXPECT_FALSE(of_things.empty());
    listener.reset();
    EXPECT_TRUE(of_things.empty());
    action.Run(1);
    EXPECT_EQ(count, 1);
}

TEST_F(ActionTest, WiredCallsStay) {
    Event<int> event;
    event.Add(&b, &Listener::Hear);
    // Wired calls run before added ones, although this one came second, and RemoveAll leaves them
    // in place.
    event.WireNamed("Hear", &a, &Listener::Hear);
    event.Invoke(1);
    event.RemoveAll();
    event.Invoke(2);
    EXPECT_EQ(Listener::heard, "a1 b1 a2 ");
    EXPECT_EQ(event.FirstWiredName(), "Hear");
}

TEST_F(ActionTest, RefsReadAsNoneOnceTheThingIsGone) {
    auto bell = std::make_unique<Bell>();
    Ref<Listener> ref = bell.get();
    Ref<Tappable> tappable = bell.get();
    std::unordered_map<Ref<Listener>, int> map{{ref, 1}};
    ASSERT_TRUE(ref && tappable);
    EXPECT_EQ(tappable->Taps(), 7);
    Payload payload = bell.get();
    EXPECT_EQ(payload.As<Tappable>(), static_cast<Tappable*>(bell.get()));
    EXPECT_EQ(payload.As<Listener>(), bell.get());

    bell.reset();
    EXPECT_TRUE(ref == nullptr && !tappable && payload.IsNone());
    EXPECT_THROW(ref->HearNothing(), NoneError);
    // The hash and the comparison must not change when the thing dies, or the map could not find
    // the entry to erase it.
    EXPECT_EQ(map.erase(ref), 1u) << "an entry of a dead thing can still be found";
}

// A float is not found as a double or an int: As answers with null and Get throws. A string
// literal is stored as a std::string.
TEST(Payload, MatchesValuesByTheirExactType) {
    Payload payload = 2.5f;
    EXPECT_EQ(payload.As<double>(), nullptr);
    EXPECT_EQ(payload.Get<float>(), 2.5f);
    EXPECT_THROW(payload.Get<int>(), std::bad_cast);
    EXPECT_EQ(Payload("text").Get<std::string>(), "text");
    EXPECT_TRUE(Payload().IsNone());
}

}  // namespace
