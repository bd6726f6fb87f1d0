// What lies over what in the picture of the interface.
#include "engine/canvas/canvas.h"
#include "engine/canvas/graphic.h"
#include "engine/offscreen_gl.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/flat_batch.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/shapes.h"
#include "support/engine_test.h"

namespace {

struct Paint : Graphic {
    void Draw(FlatBatch& batch) const override { batch.Add({.rect = rectangle().rect(), .color = color()}); }
};

struct Broken : Graphic {
    void Draw(FlatBatch&) const override { throw std::runtime_error("no ink"); }
};

// Puts squares on a screen canvas, draws a frame off screen and reads it back as letters. gl is a
// member, so it is there before the constructor's body calls Drawing::Begin, and it outlives the
// call of Drawing::End.
struct CanvasPictureTest : EngineTest {
    CanvasPictureTest() { Drawing::Begin(); }
    ~CanvasPictureTest() override { Drawing::End(); }

    // A square of 100 units, which are 25 pixels here.
    static Paint& Add(Rectangle& parent, char color, float x) {
        auto& paint = parent.New(std::string(1, color)).At(Spot::kBottomLeft, {100, 100}, {x, 0}).Add<Paint>();
        paint.SetColor({float(color == 'r'), float(color == 'g'), float(color == 'b')});
        return paint;
    }

    // The colours in a row of squares, from the left; a dot is black.
    static std::string Look() {
        RunFrame();
        Pixels picture = Drawing::TakePicture();
        std::string colors;
        for (int i = 0; i < 5; ++i) {
            // Takes the middle of each square: 50, 150, 250 units and so on become the pixel
            // columns 12, 37, 62, 87 and 112. Rows count from the top, hence the 12 taken off the
            // height.
            const uint8_t* pixel = picture.At((50 + 100 * i) / 4, picture.height - 50 / 4);
            int strongest = int(std::max_element(pixel, pixel + 3) - pixel);
            // A channel must pass 30 of 255 to count as seen: full red at an alpha of 0.1 gives
            // about 25 and reads as a dot, at 0.5 about 127.
            colors += pixel[strongest] > 30 ? "rgb"[strongest] : '.';
        }
        return colors;
    }

    OffscreenGl gl;
    Rectangle& screen = ScreenCanvas::New("Screen");
};

TEST_F(CanvasPictureTest, OneThatFailsLeavesTheOthers) {
    Add(screen, 'r', 0);
    // Comes between the two squares, so the green one shows that drawing goes on after the
    // exception.
    screen.New("Sign").Add<Broken>();
    Add(screen, 'g', 100);
    EXPECT_EQ(Look(), "rg...");
    EXPECT_TRUE(Complaints().starts_with("Broken on \"Sign\" failed when drawn: no ink"));
}

TEST_F(CanvasPictureTest, LaterThingsLieOverEarlierOnes) {
    Rectangle& panel = screen.New("Panel").At(Spot::kBottomLeft, {500, 100});
    Paint& red = Add(panel, 'r', 0);
    // Green is a child of red and so fades and turns with it. Both green and blue cover 100 to
    // 200, where blue wins as the later child of the panel.
    Paint& green = Add(red.rectangle(), 'g', 100);
    Paint& blue = Add(panel, 'b', 100);
    auto& group = red.rectangle().Add<CanvasGroup>();
    auto& canvas = red.rectangle().Add<Canvas>();
    auto& mask = panel.Add<Mask>();
    auto& all = panel.Add<CanvasGroup>();

    // A model stands in the interface like everything else, and a canvas of the world lies under all of it.
    const Mesh block = BuildMesh("block", {{.foot = Color::Hex(0x00A000), .tip = Color::Hex(0x00A000)}});
    // A point without size in the middle of the fourth square, where Look takes its sample.
    Rectangle& stage = panel.New("Stage").At(Spot::kBottomLeft, {0, 0}, {350, 5});
    SceneObject& model = SceneObject::New("Model", &stage.object());
    model.Add<MeshRenderer>().SetMesh(&block);
    model.SetLocalScale(90);
    model.SetLocalPosition({0, 0, -40});
    SceneObject& camera = SceneObject::New("Camera");
    camera.SetPosition({0, 0, -10});
    camera.Add<Camera>().orthographic = true;
    // The view reaches from -960 to 960 in height, so the bubble at -910 lies 50 above the lower
    // edge, level with the squares.
    camera.Get<Camera>()->half_height = 960;
    camera.Get<Camera>()->background = {0, 0, 0};
    Rectangle& bubble = SceneObject::New("Bubble").Add<Canvas>().rectangle().SetSize({1, 1});
    bubble.object().SetLocalScale(200);
    bubble.object().SetPosition({-140, -910, 5});
    bubble.Add<Paint>().SetColor({1, 0, 0});

    auto blue_at = [&](float x) { blue.rectangle().At(Spot::kBottomLeft, {100, 100}, {x, 0}); };
    // Each step keeps what the ones before it changed: green, turned off in the fourth, stays away
    // until the canvas is on again. The mask of 100 cuts off green and the model, so the bubble
    // shows in the fourth place too. The half turn at the end throws green to the left of red, out
    // of the picture.
    struct {
        const char* what;
        std::function<void()> change;
        const char* seen;
    } steps[] = {
        {"as built", [] {}, "rb.gr"},
        {"blue moves aside", [&] { blue_at(200); }, "rgbgr"},
        {"and behind", [&] { blue.object().SetSiblingIndex(0), blue_at(100); }, "rg.gr"},
        {"green off", [&] { green.SetEnabled(false); }, "rb.gr"},
        {"blue as wide as all", [&] { blue.rectangle().Fill(); }, "rbbgb"},
        {"blue in front", [&] { blue.object().MoveToEnd(); }, "bbbbb"},
        {"blue asleep", [&] { blue.object().SetActive(false); }, "r..gr"},
        {"the group faded out", [&] { group.SetAlpha(0); }, "...gr"},
        {"and in again", [&] { group.SetAlpha(0.5f); }, "r..gr"},
        {"its canvas off", [&] { canvas.SetEnabled(false); }, "...gr"},
        {"and on again", [&] { canvas.SetEnabled(true), green.SetEnabled(true); }, "rg.gr"},
        {"all but gone", [&] { all.SetAlpha(0.1f); }, "...rr"},
        {"and back", [&] { all.SetAlpha(1); }, "rg.gr"},
        {"a narrow mask", [&] { panel.SetWidth(100); }, "r..rr"},
        {"no mask", [&] { mask.SetEnabled(false); }, "rg.gr"},
        {"red upside down", [&] { red.object().Turn(Vec3(0, 0, 1), 180); }, "r..gr"},
    };
    for (auto& step : steps) {
        step.change();
        EXPECT_EQ(Look(), step.seen) << step.what;
    }
}

}  // namespace
