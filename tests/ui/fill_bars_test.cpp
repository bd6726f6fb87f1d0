// Bars that fill, beat, and do something then.
#include "ui/widgets/fill_bars.h"

#include "engine/canvas/canvas.h"
#include "scenes/kit/pieces.h"
#include "support/engine_test.h"

namespace {

// Plays a bar, two gauges and a mark through time and checks what they show and when the bar calls
// back. DoAfter hands the bar an action that appends its word to heard, so heard records which
// actions ran and in what order. The members are built in the order written: the bar needs the
// screen, and fill needs the bar.
struct FillBarsTest : EngineTest {
    void DoAfter(const char* what) {
        bar.DoAfterAnimationIsDone([=, this] { heard += what; });
    }

    Rectangle& screen = ScreenCanvas::New("Screen");
    FillBar& bar = Pieces::Progress(screen.New("Bar").At(Spot::kCenter, {400, 28}));
    Image& fill = *bar._fill_image;
    std::string heard;
};

TEST_F(FillBarsTest, TellWhenTheyAreFull) {
    DoAfter("nothing moves; ");
    bar.SetFill(5, 10, true);
    // One action waits at a time, so the next call replaces this one. That one waits until the bar
    // is full, past the stop at 0.5.
    DoAfter("lost; ");
    DoAfter("full; ");
    RunSeconds(0.3);
    EXPECT_FLOAT_EQ(bar.fill_amount(), 0.5f);
    EXPECT_FALSE(bar.IsAnimating());
    EXPECT_EQ(heard, "nothing moves; ") << "half full is not full";

    bar.SetFill(10, 10, true);
    RunSeconds(0.4);
    EXPECT_GT(fill.object().local_scale().x, 1.05f);
    RunSeconds(0.4);
    EXPECT_EQ(fill.object().local_scale(), Vec3(1));
    EXPECT_EQ(fill.color(), Look::kGreen);
    EXPECT_EQ(heard, "nothing moves; full; ");
}

TEST_F(FillBarsTest, AreWhatTheyWereSetToLast) {
    bar.SetFill(10, 10, true);
    RunSeconds(0.3);  // it beats, and turns green
    // A maximum of 0 gives an empty bar instead of a division by zero.
    bar.SetFill(3, 0, false);
    RunSeconds(0.5);
    EXPECT_EQ(bar.fill_amount(), 0);
    EXPECT_EQ(fill.color(), Look::kAmber) << "the old colour came back";
    EXPECT_EQ(fill.object().local_scale(), Vec3(1));

    bar.SetFill(1, 1, true);
    // The amount is still 0 here, so comparing it with the new goal is not enough: the first
    // animation has to be stopped, or it would run on to 1.
    bar.SetFill(0, 1, true);
    RunSeconds(0.5);
    EXPECT_EQ(bar.fill_amount(), 0) << "there already, but on its way from there";

    bar._use_gradient_for_colors = true;
    bar._color_gradient = {{{0, Look::kRed}, {0.5f, Look::kAmber}}};
    bar.SetFill(0.5, 1, false);
    EXPECT_EQ(fill.color(), Look::kAmber);
}

TEST_F(FillBarsTest, GaugesOfNothingAreEmpty) {
    FillImageUI& gauge = Pieces::Gauge(screen.New("Seeds").At(Spot::kTop, {132, 132}), "icon_water");
    SlicedFillImageUI& amount = Pieces::Amount(screen.New("Amount").AlongTop(56));
    gauge.Setup(0, 0);
    amount.Setup(0, 0, 10);
    RunSeconds(0.3);
    EXPECT_EQ(gauge._fill_image->fill(), 0);
    EXPECT_EQ(gauge._background_image->fill(), 0);
    EXPECT_EQ(amount._fill_image->fill(), 0);
    gauge.Setup(1, 4);
    // 1500 keeps two decimals as 1.50k, while a round 2000 is cut to 2k.
    amount.Setup(1500, 2000, 10);
    RunSeconds(0.3);
    EXPECT_FLOAT_EQ(gauge._fill_image->fill(), 0.25f);
    EXPECT_EQ(gauge._background_image->fill(), 1);
    EXPECT_EQ(amount._text->text(), "1.50k / 2k");
}

TEST_F(FillBarsTest, MarksFillAtTheirLastWord) {
    FilledUnfilledImage& star = Pieces::Mark(screen.New("Star").At(Spot::kTop, {96, 96}), "icon_star");
    RunFrame();
    star.SetFilled(true, false);
    RunSeconds(0.1);
    // The first fade may still be running; it must not end later than this one and leave the mark
    // filled.
    star.SetFilled(false, true);
    RunSeconds(0.3);
    EXPECT_EQ(star._filled_image->alpha(), 0);
    star.SetFilled(true, false);
    RunSeconds(0.3);
    EXPECT_EQ(star._filled_image->alpha(), 1);
}

}  // namespace
