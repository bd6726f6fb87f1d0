// A picture of all parts that screens are made of, to be looked at:
//
//     build/tests/tests --gtest_also_run_disabled_tests --gtest_filter='*FlatSheet*'
#include <gtest/gtest.h>

#include "engine/canvas/rich_text.h"
#include "engine/offscreen_gl.h"
#include "engine/render/flat_painter.h"
#include "engine/render/sprite.h"

namespace {

constexpr Color kText = Color::Hex(0x4A3654), kDim = Color::Hex(0x705A79), kCream = Color::Hex(0xFFF7E8);
constexpr Color kAmber = Color::Hex(0xFFBE46), kGreen = Color::Hex(0x7DB45C), kRed = Color::Hex(0xD85F4B);

// Gathers the parts of one sheet, 1080 x 1920 units, in a single batch. The helpers only add to
// it, in the order in which things should cover each other; nothing is drawn until the test hands
// the batch to a painter.
struct Sheet {
    FlatBatch batch;

    // From the top left.
    static Rect At(float x, float y, float width, float height) {
        // The batch counts y upward, the layout downward, so y is flipped here: At(48, 103, 313,
        // 128) reaches from y 1689 to 1817.
        return {{x, 1920 - y - height}, {x + width, 1920 - y}};
    }
    void Image(const Rect& rect, const char* sprite, const Color& tint = {}, Fill fill = {}) {
        // The result of Find is dereferenced at once, so the name must belong to a known sprite.
        batch.Add(rect, *Sprites::Find(sprite), tint, fill);
    }
    // The two parts of align are shares of the free room: {0, 0.5} is left and halfway up, {1,
    // 0.5} right, and the default puts the text in the middle.
    void Text(const Rect& rect, const char* text, float size, const Color& color, Vec2 align = {0.5f, 0.5f}) {
        RichText(text, {.size = size}).Draw(batch, rect, {.color = color, .align = align});
    }
    void Heading(float y, const char* text) { Text(At(54, y, 1000, 50), text, 32, kDim, {0, 0.5f}); }
    // Columns 0 to 2 start at x 48, 384 and 720, which leaves 23 units between buttons. The
    // label's box keeps a height of 120 whatever sunk is: at 0 its middle lies 4 units above the
    // button's, at 6 it lies 2 below, so the label goes down with the pressed face.
    void Button(int column, float y, const char* sprite, const char* text, const Color& color = kText, float sunk = 0) {
        Rect rect = At(48 + 336 * float(column), y, 313, 128);
        Image(rect, sprite);
        rect.min.y += 8 - sunk;
        rect.max.y -= sunk;
        Text(rect, text, 44, color);
    }
    // Track and bar share one rect; the fill cuts the bar to its amount, so callers needn't work
    // out a width.
    void Bar(float y, const Color& color, float amount) {
        Image(At(48, y, 984, 28), "bar_track");
        Image(At(48, y, 984, 28), "bar", color, {amount});
    }
    // Measures the label first, since the badge is as wide as its text plus 22 units at either
    // end. Returns where the next badge in the row begins, 16 units on.
    float Badge(float x, float y, const char* text, Color color) {
        RichText label(text, {.size = 34});
        Rect rect = At(x, y, label.Size().x + 44, 56);
        Image(rect, "round", color);
        label.Draw(batch, rect, {.color = kText, .align = {0.5f, 0.5f}});
        return rect.max.x + 16;
    }
    // The stroke is centred on the upper 104 x 104 units of the frame, not on its full height of
    // 110. At x 48 a stroke of size 40 covers x 88 - 8 = 80 to 120.
    void Disc(float x, const char* frame, const char* stroke, float size, const Color& color) {
        Image(At(x, 1803, 104, 110), frame);
        Image(At(x + 52 - size / 2, 1803 + 52 - size / 2, size, size), stroke, color);
    }
};

void DrawParts(Sheet& sheet) {
    // The ground has to be added first, or it would cover the parts.
    sheet.batch.Add({.rect = Sheet::At(0, 0, 1080, 1920), .color = kCream});

    sheet.Heading(46, "Button: main, pressed, off");
    sheet.Button(0, 103, "button", "Collect");
    // The 6 units of sunk go with the pressed picture; the other buttons leave it at 0.
    sheet.Button(1, 103, "button_pressed", "Collect", kText, 6);
    sheet.Button(2, 103, "button_off", "Collect", Color::Hex(0xA9969E));
    sheet.Heading(260, "Second, costs too much, warns");
    sheet.Button(0, 315, "button_second", "Later");
    sheet.Button(1, 315, "button_off", "<sprite name=\"icon_lumen\"> 30K", Color::Hex(0xB94941));
    sheet.Button(2, 315, "button_warning", "Reset", Color());

    sheet.Heading(472, "Bar: filling, done, nearly full");
    sheet.Bar(528, kAmber, 0.45f);
    sheet.Bar(582, kGreen, 1);
    sheet.Bar(636, kRed, 0.92f);

    sheet.Heading(703, "Switch, slider, tick box");
    sheet.Image(Sheet::At(48, 761, 148, 84), "round", kGreen);
    // On, the knob ends 8 units before the right end of the switch (188 of 196); off, it begins 8
    // units after the left one (242 from 234).
    sheet.Image(Sheet::At(120, 769, 68, 68), "switch_knob");
    sheet.Image(Sheet::At(234, 761, 148, 84), "bar_track");
    sheet.Image(Sheet::At(242, 769, 68, 68), "switch_knob");
    sheet.Image(Sheet::At(420, 792, 486, 22), "bar_track");
    sheet.Image(Sheet::At(420, 792, 486, 22), "bar", kAmber, {0.6f});
    // The knob's middle, 672 + 40 = 712, sits where the bar ends: 420 + 0.6 * 486 is about 712.
    sheet.Image(Sheet::At(672, 763, 80, 84), "knob");
    sheet.batch.Add({.rect = Sheet::At(944, 759, 88, 88), .color = kGreen, .corner = 24});
    sheet.Image(Sheet::At(954, 769, 68, 68), "tick", Color());

    sheet.Heading(883, "Badges");
    // Each call passes on the x at which the next badge starts, so the row closes up by itself
    // when a text changes.
    float x = sheet.Badge(48, 940, "<sprite name=\"icon_tulips\"> Tulips", Color::Hex(0xFAC9CE));
    x = sheet.Badge(x, 940, "<sprite name=\"icon_daisies\"> Daisies", Color::Hex(0xFBE3AB));
    x = sheet.Badge(x, 940, "<sprite name=\"icon_spires\"> Spires", Color::Hex(0xD5D0F5));
    x = sheet.Badge(x, 940, "Rank 3", Color::Hex(0xF8E9D0));
    sheet.Badge(x, 940, "Ripe", Color::Hex(0xCFE3B8));
    // A new row starts again at x 48, and the count that follows it takes its place from the
    // returned x.
    x = sheet.Badge(48, 1012, "Growing", Color::Hex(0xF8E9D0));
    sheet.Image(Sheet::At(x + 4, 1018, 44, 44), "round", kRed);
    sheet.Text(Sheet::At(x + 4, 1018, 44, 44), "3", 30, Color());

    sheet.Heading(1103, "Not yet found, found, picked, cannot be picked");
    // One cell for each state in the heading: 0 is tinted black to a silhouette, 1 is plain, 2 has
    // a frame 8 units larger on each side, 3 is half transparent.
    for (int i = 0; i < 4; ++i) {
        Rect cell = Sheet::At(48 + 252 * float(i), 1161, 228, 228);
        // The alpha belongs to the batch and holds for whatever is added while it is set. Without
        // the reset at the end of the loop the rest of the sheet would be pale too.
        sheet.batch.alpha = i == 3 ? 0.5f : 1;
        if (i == 2)
            sheet.Image({cell.min - 8.f, cell.max + 8.f}, "picture_picked");
        else
            sheet.Image(cell, "row");
        sheet.Image({cell.min + 30.f, cell.max - 30.f}, "icon_tulips", i == 0 ? Color{0, 0, 0} : Color());
        sheet.batch.alpha = 1;
    }

    sheet.Heading(1421, "Letters: title 56, row 44, text 40, small 34");
    sheet.Text(Sheet::At(48, 1475, 900, 73), "Grow ripe tulips", 56, kText, {0, 0.5f});
    sheet.Text(Sheet::At(48, 1550, 900, 57), "Grow ripe tulips", 44, kText, {0, 0.5f});
    sheet.Text(Sheet::At(48, 1611, 900, 52), "Grow ripe tulips", 40, kDim, {0, 0.5f});
    sheet.Text(Sheet::At(48, 1667, 900, 44), "Grow ripe tulips", 34, kDim, {0, 0.5f});
    sheet.Heading(1745, "Shapes drawn by the game: close, done, onward, back");
    sheet.Disc(48, "disc", "close", 40, kText);
    sheet.Disc(196, "disc_done", "tick", 64, Color());
    sheet.Disc(344, "disc", "onward", 40, kText);
    sheet.Disc(493, "disc", "back", 40, kText);
}

// What lies over the garden.
void DrawOverlays(Sheet& sheet) {
    // A plain sheet in two colours takes the garden's place, added first so that the rest lies
    // over it.
    sheet.batch.Add({.rect = Sheet::At(0, 0, 1080, 1920), .color = Color::Hex(0xD7BFD2), .foot = Color::Hex(0x8A9F5B)});

    sheet.Image(Sheet::At(48, 72, 360, 94), "pill");
    sheet.Image(Sheet::At(20, 67, 104, 104), "round", kCream);
    sheet.Image(Sheet::At(36, 83, 72, 72), "icon_lumen");
    // The colour in the markup is the value of kDim; a change of one needs the other.
    sheet.Text(Sheet::At(132, 78, 260, 56), "12.4K <color=#705A79><size=34>/ 20K</size></color>", 44, kText, {0, 0.5f});
    sheet.Image(Sheet::At(132, 134, 249, 16), "bar_track");
    // The amount agrees with the text above the bar: 12.4 of 20 is 0.62.
    sheet.Image(Sheet::At(132, 134, 249, 16), "bar", kAmber, {0.62f});

    sheet.Image(Sheet::At(28, 196, 640, 144), "card");
    sheet.Image(Sheet::At(46, 214, 100, 100), "row");
    sheet.Image(Sheet::At(56, 224, 80, 80), "icon_tulips");
    sheet.Text(Sheet::At(166, 210, 480, 68), "Grow ripe tulips", 40, kText, {0, 0.5f});
    // Shares its row with the title: one is aligned left, the other right, ending at x 640 like
    // the bar below.
    sheet.Text(Sheet::At(166, 210, 474, 68), "3/5", 40, kText, {1, 0.5f});
    sheet.Image(Sheet::At(166, 280, 474, 28), "bar_track");
    sheet.Image(Sheet::At(166, 280, 474, 28), "bar", kAmber, {0.6f});

    const Rect ring = Sheet::At(916, 196, 136, 136);
    sheet.Image(ring, "bar_track");
    // A corner of 68, half the side of 136, makes the rect a circle, and the line keeps only a rim
    // of 12 units, filled round to 0.68.
    sheet.batch.Add({.rect = ring, .color = kAmber, .corner = 68, .line = 12, .fill = {0.68f, true}});
    // Covers the middle of the track, inset by the ring's own 12 units, so only the rim stays in
    // sight.
    sheet.Image({ring.min + 12.f, ring.max - 12.f}, "round", kCream);
    sheet.Image({ring.min + 30.f, ring.max - 30.f}, "icon_boost");
    sheet.Image(Sheet::At(928, 304, 112, 52), "round", kText);
    sheet.Text(Sheet::At(928, 304, 112, 52), "x2", 34, Color());

    sheet.Image(Sheet::At(140, 250, 800, 800), "rays");
    // The next two texts call RichText themselves, because Text has no parameter for an edge.
    RichText gain("+24 <sprite name=\"icon_lumen\">", {.size = 52});
    gain.Draw(sheet.batch, Sheet::At(440, 780, 200, 70), {.color = {}, .edge = kText});
    RichText title("New flora!", {.size = 76});
    title.Draw(sheet.batch, Sheet::At(0, 420, 1080, 100), {.color = {}, .align = {0.5f, 0.5f}, .edge = kText});

    sheet.Image(Sheet::At(60, 560, 960, 108), "card");
    sheet.Image(Sheet::At(80, 576, 920, 70), "empty");
    sheet.Text(Sheet::At(80, 576, 920, 70), "More soon", 34, kDim);

    sheet.Image(Sheet::At(60, 900, 720, 300), "tooltip");
    sheet.Text(Sheet::At(100, 930, 640, 60), "<sprite name=\"icon_lumen\"> <color=#FFD57F>Lumen</color>", 44, kCream,
               {0, 1});
    // Too long for one line of 640 units, so it shows how a paragraph breaks within its box.
    sheet.Text(Sheet::At(100, 1000, 640, 180),
               "Light from your flora. Your jars hold 20K. Build one more to keep what comes next.", 40, kCream,
               {0, 1});

    // Rows of 60 units with accented Latin, Greek, Cyrillic, Japanese, Chinese and Korean letters,
    // symbols and markup, so that a glyph that is missing or sits badly meets the eye.
    float y = 1240;
    for (const char* text :
         {"Größe, Žluťoučký kůň, Việt, Ελληνικά, Привет", "庭にチューリップを植えましょう。∑: 5 → ★ ✔",
          "花园里种满了郁金香，真漂亮！ 정원에 꽃", "<b>bold 123</b> plain 123 <color=purple>purple</color>"}) {
        sheet.Text(Sheet::At(48, y, 984, 60), text, 40, kText, {0, 0.5f});
        y += 60;
    }
    // Arabic and Hebrew run from right to left, but the numbers and the Latin word among them
    // still read from left to right.
    for (const char* text : {"مرحبا! لديك 25 زهرة في الحديقة (ripe)", "שלום! יש לך 25 פרחים"}) {
        RichText(text, {.right_to_left = true}).Draw(sheet.batch, Sheet::At(48, y, 984, 60), {.color = kText});
        y += 60;
    }
    sheet.Image(Sheet::At(28, 1664, 1024, 208), "card");
}

}  // namespace

// Expects nothing of the pictures and only saves them to the folder for temporary files, printing
// each path.
TEST(FlatSheet, DISABLED_Draw) {
    OffscreenGl gl;
    FlatPainter painter;
    // The first entry spells out std::tuple to settle the type of the list; the others, in bare
    // braces, take it on.
    for (auto [draw, scale, name] : {std::tuple(&DrawParts, 0.65f, "parts_small.png"),
                                     {&DrawParts, 1.f, "parts.png"},
                                     {&DrawOverlays, 1.f, "overlays.png"}}) {
        Sheet sheet;
        draw(sheet);
        GpuTarget target(int(1080 * scale), int(1920 * scale));
        target.Use();
        // The matrix maps the full 1080 x 1920 units to clip space at any scale. At 0.65 the same
        // layout therefore lands on about 702 x 1248 pixels, which shows how small letters and
        // thin lines hold up.
        painter.Draw(sheet.batch,
                     glm::translate(Mat4(1), Vec3(-1, -1, 0)) * glm::scale(Mat4(1), Vec3(2.f / 1080, 2.f / 1920, 1)),
                     {target.width(), target.height()});
        target.Read().Save(testing::TempDir() + name);
        printf("%s%s\n", testing::TempDir().c_str(), name);
    }
}
