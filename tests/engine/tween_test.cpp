// Tweens and sequences against the times and values that they promise.
#include <cmath>

#include "engine/core/format.h"
#include "engine/engine.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"
#include "support/engine_test.h"

namespace {

constexpr double kFrame = 1.0 / 60;

struct Noter : Component {
    std::string notes;
    // Runs inside the completion, so a test can kill, restart or start tweens from there.
    std::function<void()> act;

    // With the time since the start.
    void Note(std::string what) { notes += Format("{0}@{1:F2} ", what, FrameTime::Now()); }
    // The note is written first, so it stands whatever act does to the tween.
    void End() {
        Note("end");
        if (act)
            act();
    }
};

struct TweenTest : EngineTest {
    SceneObject& object = SceneObject::New("O");
    Noter& noter = SceneObject::New("N").Add<Noter>();

    // Steps whole frames and shortens the last one so that the clock lands on the time asked for:
    // up to 1.4142 it takes 84 frames of 1/60 and one of about 0.014. The tolerance prevents one
    // more tiny frame after rounding. A time that has already passed runs nothing.
    static void PlayUntil(double time) {
        while (FrameTime::Now() < time - FrameTime::kTolerance)
            Engine::RunFrame(std::min(kFrame, time - FrameTime::Now()));
    }
    float x() const { return object.local_position().x; }
    NewTween ToX(float x, double seconds) { return Tweens::LocalX(object, x, seconds); }
};

TEST_F(TweenTest, SequencesKeepTheirTimes) {
    const Ease kLinear = Ease::kLinear;
    // Linear steps let the expected values be worked out by hand.
    auto to = [&](float x, double seconds) { return Tween(ToX(x, seconds).Eased(kLinear)); };
    auto note = [&](const char* what) { return Callback<>(&noter, &Noter::Note, std::string(what)); };
    struct Case {
        const char* name;
        std::function<Tween()> make;
        // Pairs of a time since the start and the x expected then, in rising order because the
        // clock only runs forward.
        std::vector<std::pair<double, float>> x_at;
        // Everything that must have been noted by 5 s. An empty text marks a tween that never
        // ends.
        const char* notes;
    };
    // In the first case x reaches 10 at 1, rests for 0.5 and is back at 0 at 2.5, so it is 5 at 2.
    // Where each pass adds, the next one builds on the end of the last: a pass ends at 2, so the
    // peak of 4 becomes 6 at 1.5 and the second pass ends at 4.
    const Case cases[] = {
        {"steps, a pause, calls",
         [&] { return Sequence().Call(note("a")).Append(to(10, 1)).Call(note("b")).Interval(0.5).Append(to(0, 1)); },
         {{0.25, 2.5}, {1, 10}, {1.4, 10}, {2, 5}, {2.5, 0}},
         "a@0.00 b@1.00 end@2.50 "},
        {"beside and at a second",
         [&] {
             // Join starts together with the step appended before it. The inserted step waits 0.5
             // from 1.5, so it runs from 2 to 2.5 and x is 1 at 2.25. The last call comes after
             // the longest part, at 2.5, and not at 1 where the appended step ends.
             return Sequence()
                 .Append(Tweens::LocalY(object, 1, 1))
                 .Join(to(2, 0.5))
                 .Insert(1.5, to(0, 0.5).Delay(0.5))
                 .CallAt(0.75, note("a"))
                 .Call(note("b"));
         },
         {{0.25, 1}, {0.5, 2}, {1.9, 2}, {2.25, 1}},
         "a@0.75 b@2.50 end@2.50 "},
        {"a step without length waits for its turn",
         [&] { return Sequence().Interval(1).Append(ToX(5, 0)); },
         {{0.9, 0}, {1, 5}},
         "end@1.00 "},
        {"again from where the first pass began",
         [&] { return Sequence().Append(to(4, 0.5)).Append(to(2, 0.5)).Call(note("a")).Loops(2); },
         {{0.5, 4}, {0.75, 3}, {1.25, 2}, {2, 2}},
         "a@1.00 a@2.00 end@2.00 "},
        {"back and forth",
         [&] {
             // The second pass runs the first one in reverse, calls included: what came at 0.75 of
             // a pass of 2 s comes again 1.25 into the next, at 3.25.
             return Sequence().Append(to(4, 1)).CallAt(0.75, note("a")).Append(to(0, 1)).Loops(2, Loop::kBackAndForth);
         },
         {{0.5, 2}, {1, 4}, {1.5, 2}, {2.25, 1}, {3, 4}, {3.5, 2}, {4, 0}},
         "a@0.75 a@3.25 end@4.00 "},
        {"each pass adds",
         [&] { return Sequence().Append(to(4, 0.5)).Append(to(2, 0.5)).Loops(3, Loop::kAdd); },
         {{1, 2}, {1.5, 6}, {2, 4}, {3, 6}},
         "end@3.00 "},
        {"a tween that adds", [&] { return to(2, 1).Loops(kEndless, Loop::kAdd); }, {{1.5, 3}, {4.25, 8.5}}, ""},
        {"a tween that goes back and forth",
         [&] { return ToX(4, 1).Loops(3, Loop::kBackAndForth); },
         {{0.5, 3}, {1.5, 3}, {2, 0}, {3, 4}},
         "end@3.00 "},
        {"sequences in a sequence; what is endless plays once",
         [&] {
             // The inner sequence takes two passes of 0.5, so the spin starts at 1 and has reached
             // 4 at 1.25. The negative interval moves nothing back. With one pass of the spin the
             // whole is 1.5 long, and two of those end at 3.
             Sequence inner;
             inner.Append(to(1, 0.25)).Call(note("i")).Append(to(0, 0.25)).Loops(2);
             Sequence spin;
             spin.Append(to(8, 0.5)).Loops(kEndless);
             return Sequence().Append(inner).Interval(-5).Append(spin).Loops(2);
         },
         {{0.25, 1}, {0.5, 0}, {0.75, 1}, {1.25, 4}, {1.75, 1}, {3, 8}},
         "i@0.25 i@0.75 i@1.75 i@2.25 end@3.00 "},
        {"an ease over the whole, on top of the steps' own",
         [&] { return Sequence().Append(to(1, 1)).Append(to(0, 1)).Call(note("a")).Eased(Ease::kInQuad); },
         {{1, 0.5}, {std::sqrt(2), 1}, {2, 0}},
         "a@2.00 end@2.00 "},
        {"one that leads backwards calls once",
         [&] { return Sequence().Append(to(1, 1)).CallAt(0.9, note("a")).Eased(Ease::kOutBounce); },
         {{1 / 2.75, 1}, {1.5 / 2.75, 0.75}, {1, 1}},
         "a@0.35 end@1.00 "},
    };
    // In the last two cases the ease bends the time of the whole sequence. With kInQuad half of
    // the 2 s gives a quarter of the way, so x is 0.5 at 1. With kOutBounce the progress passes
    // 0.9 near 0.345, falls back to 0.75 and passes it again, yet the call is made only the first
    // time.
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        // The cases share one object and one clock, so both go back to zero before the next tween
        // is made.
        object.SetLocalPosition(Vec3(0));
        FrameTime::Reset();
        noter.notes.clear();
        Tween tween = one.make().OnComplete(&noter, &Noter::End);
        EXPECT_EQ(x(), 0) << "nothing happens inside the call";
        // A frame without length starts the tween while the clock still shows 0, which is when the
        // first case expects its first note.
        Engine::RunFrame(0);
        for (auto [time, expected] : one.x_at) {
            PlayUntil(time);
            EXPECT_NEAR(x(), expected, 1e-3) << "at " << time;
        }
        // The longest case that ends takes 4 s, so at 5 only the endless one may be alive.
        PlayUntil(5);
        EXPECT_EQ(noter.notes, one.notes);
        EXPECT_EQ(tween.IsAlive(), !*one.notes);
        // The endless one would otherwise go on moving x during the next case.
        tween.Kill();
    }
}

TEST_F(TweenTest, CompletionsCarryTheGame) {
    // A tween that ends starts the next one, and ends before a routine that waits as long.
    Tween tween = ToX(1, 0.25).OnComplete(&noter, &Noter::End);
    // Replaces the tween from inside its own completion. The new one has no length.
    noter.act = [&] { tween = Tweens::LocalX(object, 2, 0).OnComplete(&noter, &Noter::Note, std::string("next")); };
    noter.StartRoutine([&]() -> Routine {
        co_await Wait::Seconds(0.25);
        noter.Note("routine");
        // The variable is read only when the routine gets here, after the completion has put the
        // next tween into it, so this waits for the second tween and not the first.
        co_await tween;
        noter.Note("waited");
    });
    // Tweens go on while their object is inactive, as x still has to reach 2.
    object.SetActive(false);
    PlayUntil(0.25);
    EXPECT_EQ(noter.notes, "end@0.25 routine@0.25 ");
    EXPECT_EQ(x(), 2) << "without a length the value is set at once";
    EXPECT_TRUE(tween.IsPlaying());
    noter.notes.clear();
    Engine::RunFrame(kFrame);
    EXPECT_EQ(noter.notes, "next@0.27 waited@0.27 ") << "and its completion comes with the next step";

    // What is killed tells nobody; what is completed does.
    noter.act = nullptr;
    noter.notes.clear();
    tween = ToX(3, 1).OnComplete(&noter, &Noter::End);
    // After this the tween is dead, and completing it neither moves x nor makes the call.
    tween.Kill();
    tween.Complete();
    tween = ToX(4, 1).Loops(kEndless).OnComplete(&noter, &Noter::End);
    // An endless tween can be completed as well: it goes to the end of its pass, x is 4, and it
    // tells.
    tween.Complete();
    EXPECT_EQ(x(), 4);
    tween = ToX(5, 1).OnComplete(&noter, &Noter::End);
    // OnComplete without arguments takes the call away, so this one ends in silence and the single
    // note below is that of the endless tween.
    tween.OnComplete().Complete();
    EXPECT_EQ(x(), 5);
    EXPECT_EQ(noter.notes, "end@0.27 ");
    Engine::RunFrame(kFrame);
    EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(TweenTest, PausedAndStartedAgain) {
    // Paused from the start, it has not begun and so has not yet read where the object stands.
    Tween tween = ToX(1, 0.5).Eased(Ease::kLinear).Pause();
    PlayUntil(1);
    EXPECT_EQ(x(), 0);
    object.SetLocalPosition({0.5f, 0, 0});
    tween.Play();
    // From 0.5 to 1 in half a second makes 0.75 after a quarter.
    PlayUntil(1.25);
    EXPECT_NEAR(x(), 0.75, 1e-5) << "it begins where the object stands when it begins";
    PlayUntil(2);
    EXPECT_FALSE(tween.IsAlive());
    object.SetLocalPosition({3, 0, 0});
    // A tween that has ended can be started again through its handle and reads its start anew:
    // from 3 to 1, it is at 2 halfway.
    tween.Restart();
    PlayUntil(2.25);
    EXPECT_NEAR(x(), 2, 1e-5);
}

TEST_F(TweenTest, AnythingMayEndInside) {
    SceneObject& other = SceneObject::New("P");
    Tween tween;
    Sequence sequence;
    // The call waits for the longer of the two joined steps, so it comes at 0.3 and not at 0.1.
    sequence.Append(ToX(1, 0.1)).Join(Tweens::LocalX(other, 1, 0.3)).Call(&noter, &Noter::End).Append(ToX(9, 1));
    // Both handles name the same sequence, so killing it through tween has to show in sequence.
    tween = sequence;

    // The sequence dies during its own call. Its step to 9 is never played, and the new tween
    // brings x to 2.
    noter.act = [&] { tween.Kill(), tween = ToX(2, 0.1); };
    PlayUntil(0.3);
    EXPECT_FALSE(sequence.IsAlive());
    PlayUntil(0.5);
    EXPECT_EQ(x(), 2);

    // Restarted by its own call, it goes on from the beginning.
    int left = 2;
    // Two restarts and then an end to everything make three calls, 0.1 apart from 0.5 on. The step
    // to 7 behind the call has its turn in none of them, so x stays 2.
    noter.act = [&] { left-- > 0 ? tween.Restart() : Tweens::KillAll(); };
    tween = Sequence().Interval(0.1).Call(&noter, &Noter::End).Append(ToX(7, 0));
    noter.notes.clear();
    PlayUntil(1);
    EXPECT_EQ(noter.notes, "end@0.60 end@0.70 end@0.80 ");
    EXPECT_EQ(x(), 2);

    // A target that goes ends its own steps. With the last one the sequence ends, and tells nobody.
    noter.act = nullptr;
    noter.notes.clear();
    Tween alone = Tweens::LocalX(other, 5, 1).OnComplete(&noter, &Noter::End);
    // Destroying the target of the first step at 1.1 does not shorten the sequence: the second
    // step still runs from 1.5 to 2, and the completion comes at 2.
    Tween both = Sequence().Append(Tweens::LocalX(other, 5, 0.5)).Append(ToX(3, 0.5)).OnComplete(&noter, &Noter::End);
    Tween killed = Sequence().Append(Tweens::Scale(noter.object(), 2, 0.5)).OnComplete(&noter, &Noter::End);
    PlayUntil(1.1);
    Destroy(&other);
    Tweens::KillAllOf(noter.object());
    EXPECT_FALSE(killed.IsAlive());
    PlayUntil(2);
    EXPECT_FALSE(alone.IsAlive());
    EXPECT_EQ(x(), 3);
    EXPECT_EQ(noter.notes, "end@2.00 ");
}

TEST_F(TweenTest, AStepEndsWhenItHasPlayedOrWithItsSequence) {
    struct Case {
        const char* name;
        std::function<void(Tween& whole)> act;  // after 0.1 s
        const char* notes;
    };
    const Case cases[] = {
        {"played", [](Tween&) {}, "end@0.50 "},
        {"killed", [](Tween& whole) { whole.Kill(); }, "end@0.12 "},
        {"completed", [](Tween& whole) { whole.Complete(); }, "end@0.12 "},
        {"paused and let go", [](Tween& whole) { whole.Pause(), whole = {}; }, "end@0.12 "},
        {"started again", [](Tween& whole) { whole.Complete(), whole.Restart(); }, "end@0.60 "},
    };
    for (const Case& one : cases) {
        // The clock is not reset between these cases, so times are measured from here.
        const double start = FrameTime::Now();
        Tween step = ToX(1, 0.5);
        // The step lies two sequences deep, and the long interval keeps the whole alive well after
        // the step has ended.
        Tween whole = Sequence().Append(Sequence().Append(step)).Interval(5);
        std::string notes;
        noter.StartRoutine([&]() -> Routine {
            co_await step;
            notes = Format("end@{0:F2} ", FrameTime::Now() - start);
        });
        PlayUntil(start + 0.1);
        // This happens at 0.1, and the waiting routine sees it one frame later, at 7/60, noted as
        // 0.12. Completed and restarted at once, the step counts as not ended and plays its full
        // 0.5 again, up to 0.60.
        one.act(whole);
        PlayUntil(start + 1);
        EXPECT_EQ(notes, one.notes) << one.name;
        // The routine refers to variables of this pass, so it must not outlive them.
        noter.StopAllRoutines();
        whole.Kill();
    }
}

TEST_F(TweenTest, PausedOnesAreKilledToo) {
    Tween alone = ToX(1, 1).Pause();
    Tween nested = Sequence().Append(Sequence().Append(ToX(1, 1))).Pause();
    Tween of_another = Tweens::Scale(noter.object(), 2, 1).Pause();
    PlayUntil(0.1);
    // Reaches paused tweens too, and steps inside nested sequences, but leaves those of other
    // objects alone.
    Tweens::KillAllOf(object);
    EXPECT_FALSE(alone.Play().IsAlive());
    EXPECT_FALSE(nested.Play().IsAlive());
    EXPECT_TRUE(of_another.IsAlive());
    Tweens::KillAll();
    EXPECT_FALSE(of_another.IsAlive());
}

TEST_F(TweenTest, EasesKeepTheirShape) {
    // Relies on the eases being numbered without gaps from kLinear to kInOutBounce.
    for (Ease ease = Ease::kLinear; ease <= Ease::kInOutBounce; ease = Ease(int(ease) + 1)) {
        SCOPED_TRACE(int(ease));
        EXPECT_EQ(Eased(ease, 0), 0);
        EXPECT_EQ(Eased(ease, 1), 1);
        double before = 0;
        // 1/64 is exact in binary, so the loop really arrives at 1.
        for (double t = 0; t <= 1; t += 1.0 / 64) {
            EXPECT_LE(std::abs(Eased(ease, t) - before), 0.2) << "no jumps, at " << t;
            before = Eased(ease, t);
        }
    }
    // Worked out by hand: kOutQuad at 0.25 is 1 - 0.75 * 0.75 = 0.4375, and kInOutCirc at 0.3 is
    // (1 - 0.8) / 2 = 0.1.
    const std::tuple<Ease, double, double> cases[] = {
        {Ease::kInSine, 0.5, 1 - std::sqrt(0.5)}, {Ease::kOutQuad, 0.25, 0.4375},
        {Ease::kInOutCubic, 0.25, 0.0625},        {Ease::kInQuart, 0.5, 0.0625},
        {Ease::kOutExpo, 0.5, 0.96875},           {Ease::kInOutCirc, 0.3, 0.1},
        {Ease::kOutBounce, 1.5 / 2.75, 0.75},     {Ease::kInBounce, 1 - 2 / 2.75, 0},
    };
    for (auto [ease, time, expected] : cases)
        EXPECT_NEAR(Eased(ease, time), expected, 1e-9) << int(ease) << " at " << time;
}

TEST_F(TweenTest, PunchesSwingBack) {
    struct Case {
        int vibrations;
        float elasticity;
        std::vector<float> peaks;  // at equal times, without the start and the end
    };
    // The swings shrink evenly, and every second one goes the other way, scaled by the elasticity.
    // With four peaks the sizes are 1, 0.75, 0.5 and 0.25, so an elasticity of 0.4 gives 1, -0.3,
    // 0.5 and -0.1.
    const Case cases[] = {
        {0, 0, {1}}, {1, 1, {1, -0.5f}}, {2, 0, {1, 0, 1 / 3.0f}}, {3, 0.4f, {1, -0.3f, 0.5f, -0.1f}}};
    for (const Case& one : cases) {
        SCOPED_TRACE(one.vibrations);
        double start = FrameTime::Now();
        Tweens::PunchPosition(object, {2, 0, 0}, 1, one.vibrations, one.elasticity).Eased(Ease::kLinear);
        Engine::RunFrame(0);
        for (size_t i = 0; i < one.peaks.size(); ++i) {
            PlayUntil(start + double(i + 1) / double(one.peaks.size() + 1));
            EXPECT_NEAR(x(), 2 * one.peaks[i], 1e-3);
        }
        PlayUntil(start + 1);
        // Compared exactly, so that repeated punches cannot make an object drift.
        EXPECT_EQ(object.local_position(), Vec3(0));
    }
}

TEST_F(TweenTest, TurnsTakeTheirWay) {
    auto y = [&] { return object.euler().y; };
    // Plays one second of a tween that was just made and returns the angle halfway. The end can be
    // read from the object afterwards.
    auto play = [&](const Tween&) {
        Engine::RunFrame(0);
        PlayUntil(FrameTime::Now() + 0.5);
        float half = y();
        PlayUntil(FrameTime::Now() + 0.5);
        return half;
    };
    object.SetEuler({0, 350, 0});
    // A rotation takes the short way: 40 degrees through 0, so halfway is 10 and not 190.
    EXPECT_NEAR(play(Tweens::Rotation(object, FromEuler({0, 30, 0}), 1).Eased(Ease::kLinear)), 10, 0.01);
    // Euler angles are followed as numbers: from 30 to 390 is a whole turn, with 210 in the
    // middle.
    EXPECT_NEAR(play(Tweens::LocalEuler(object, {0, 390, 0}, 1).Eased(Ease::kLinear)), 210, 0.01);
    EXPECT_NEAR(y(), 30, 0.01);
    // A turn is added to the present angle: half of 2970 on top of 30 is 1515, which is 75 after
    // four full turns.
    EXPECT_NEAR(play(Tweens::Turn(object, {0, 2880 + 90, 0}, 1).Eased(Ease::kLinear)), 75, 0.01);
    EXPECT_NEAR(y(), 120, 0.01);
    object.SetPosition({1, 0, 1});
    // The target lies straight behind at 180 degrees, so halfway from 120 is 150. Its height of 7
    // must not tilt the object.
    EXPECT_NEAR(play(Tweens::Face(object, {1, 7, -5}, 1).Eased(Ease::kLinear)), 150, 0.01);
    EXPECT_NEAR(object.euler().x, 0, 0.01);
    object.SetPosition({0, 0, 0});
    // At 2 units per second the way to 3 takes 1.5 s, so after the one second played x is 2.
    EXPECT_NEAR((play(Tweens::LocalX(object, 3, PerSecond{2}).Eased(Ease::kLinear)), x()), 2, 0.01);
}

}  // namespace
