// The pieces of the game's look, side by side:
//
//     build/game/showroom --scene Parts --picture parts.png
#include "scenes/kit/look.h"

#include "engine/canvas/canvas.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scenes.h"

namespace {

// --- All parts on one sheet

struct FirstDeed : Component {
    // Must be set before the scene starts, since Started calls it unchecked and an empty
    // std::function throws.
    std::function<void()> act;
    void Started() override { act(); }
};

// Everything is placed by hand, in distances from the sheet's top. A section put in between means
// moving the y of all that follow. Only the rows made with AsRow place their own children, which
// is why those give a size but no position.
const Scene kParts("Parts", [](SceneObject& scene) {
    Rectangle& sheet = ScreenCanvas::New("Sheet", &scene);
    sheet.Add<Image>().SetColor(Color(Look::kCream));
    auto heading = [&](float y, const char* text) {
        Look::DimText(sheet.New("Heading").AlongTop(50, {54, y, 0, 0}), text, 32);
    };
    // Columns 0, 1 and 2 begin at 48, 384 and 720. A button is 313 wide, so 23 stay free between
    // two of them.
    auto third = [&](float column, float y) -> Rectangle& {
        return sheet.New("Button").At(Spot::kTopLeft, {313, 120}, {48 + 336 * column, y});
    };
    heading(46, "Button: main, pressed, off");
    Look::Button(third(0, 103), "Collect");
    auto& pressed = Look::Button(third(1, 103), "Collect");
    // A pointer that goes down and never comes up keeps the button in its pressed look. The
    // capture outlives this function because pressed is itself a reference, so it leads to the
    // button and not to a local.
    sheet.Add<FirstDeed>().act = [&] { pressed.OnPointerDown({}); };
    Look::Button(third(2, 103), "Collect").SetInteractable(false);
    heading(260, "Second, costs too much, warns");
    Look::Button(third(0, 315), "Later", Look::kSecond);
    Look::Button(third(1, 315), "30K", Look::kPrice, "icon_lumen").SetInteractable(false);
    Look::Button(third(2, 315), "Reset", Look::kWarning);

    heading(472, "Bar: filling, done, nearly full");
    // The three bars are 28 high and begin 54 apart, which leaves 26 between them.
    Look::Bar(sheet.New("Bar").AlongTop(28, {48, 528, 48, 0})).SetFill(0.45f);
    Look::Bar(sheet.New("Bar").AlongTop(28, {48, 582, 48, 0}), Look::kGreen);
    Look::Bar(sheet.New("Bar").AlongTop(28, {48, 636, 48, 0}), Look::kRed).SetFill(0.92f);

    heading(703, "Switch, slider, tick box");
    Rectangle& settings = sheet.New("Settings").AlongTop(90, {48, 758, 48, 0}).AsRow(38);
    Look::Switch(settings.New("Music").SetSize({148, 84})).SetOn(true);
    Look::Switch(settings.New("Sounds").SetSize({148, 84}));
    Look::Slider(settings.New("Volume")).SetValue(0.6f);
    Look::TickBox(settings.New("Tips").SetSize({88, 88})).SetOn(true);

    heading(883, "Badges");
    Rectangle& badges = sheet.New("Badges").AlongTop(56, {48, 940, 0, 0}).AsRow(16);
    Look::Badge(badges.New("Badge"), "Tulips", Look::kRose, "icon_tulips");
    Look::Badge(badges.New("Badge"), "Daisies", Look::kStraw, "icon_daisies");
    Look::Badge(badges.New("Badge"), "Spires", Look::kLilac, "icon_spires");
    Look::Badge(badges.New("Badge"), "Rank 3");
    Look::Badge(badges.New("Badge"), "Ripe", Look::kLeaf);
    // Begins at 940 + 56 + 16, so the gap between the two rows is the same 16 as between the
    // badges of the first.
    Rectangle& more_badges = sheet.New("Badges").AlongTop(56, {48, 1012, 0, 0}).AsRow(20);
    Look::Badge(more_badges.New("Badge"), "Growing");
    Look::Count(more_badges.New("Count").SetSize({44, 44}), "3");

    heading(1103, "Not yet found, found, picked, cannot be picked");
    Rectangle& cells = sheet.New("Cells").AlongTop(228, {48, 1161, 48, 0}).AsRow(24);
    // Reaches into the finished cell for its image. This needs a child named "Picture" with an
    // Image on it, as both results are used without a check; renaming it in Look::Cell breaks this
    // line.
    Image& unknown = *Look::Cell(cells.New("Cell"), "spire_2").rectangle().object().FindBelow("Picture")->Get<Image>();
    // The silhouette keeps only the picture's shape, and the color set next fills it. The cell
    // after this one shows the same "spire_2" untouched, to compare.
    unknown.SetSilhouette(true);
    unknown.SetColor(Color(Look::kUnknown));
    Look::Cell(cells.New("Cell"), "spire_2");
    Look::Cell(cells.New("Cell"), "tulip_3").SetSelected(true);
    Look::Cell(cells.New("Cell"), "daisy_2").SetInteractable(false);

    heading(1421, "Letters: title 56, row 44, text 40, small 34");
    // Each line's height is 1.3 times its letters, rounded: 56 gives 73, 44 gives 57, 40 gives 52
    // and 34 gives 44. Change the two together.
    Look::Text(sheet.New("Title").AlongTop(73, {48, 1475, 0, 0}), "Grow ripe tulips", Look::kTitle);
    Look::Text(sheet.New("Name").AlongTop(57, {48, 1550, 0, 0}), "Grow ripe tulips", Look::kName);
    Look::DimText(sheet.New("Text").AlongTop(52, {48, 1611, 0, 0}), "Grow ripe tulips", Look::kBody);
    Look::DimText(sheet.New("Small").AlongTop(44, {48, 1667, 0, 0}), "Grow ripe tulips");

    heading(1745, "Shapes drawn by the game: close, done, onward, back");
    float x = 48;
    // Each word is both the object's name and the shape to draw, so it must be one that
    // Look::RoundButton knows.
    for (const char* strokes : {"close", "tick", "onward", "back"}) {
        // Compared as a string_view, since == on two char pointers would compare addresses and not
        // letters.
        const bool is_tick = std::string_view(strokes) == "tick";
        Look::RoundButton(sheet.New(strokes).At(Spot::kTopLeft, {104, 104}, {x, 1803}), strokes,
                          is_tick ? Look::kDone : Look::kSecond);
        // A button of 104 and a gap of 44, so they begin at 48, 196, 344 and 492.
        x += 148;
    }
});

// --- What lies over the garden

const Scene kOverlays("Overlays", [](SceneObject& scene) {
    // The screen is one flat color in place of the garden, and all that can lie over it is open at
    // the same time. Positions are picked by hand so that the pieces stay apart.
    Rectangle& screen = ScreenCanvas::New("Screen", &scene);
    screen.Add<Image>().SetColor(Color::Hex(0x9AA55A));
    Look::TooltipParts tip = Look::Tooltip(screen.New("Tip").At(Spot::kTopLeft, {0, 0}, {40, 214}));
    tip.header.SetText("<sprite name=icon_lumen> Lumen");
    tip.text.SetText("Light from your flora. Your jars hold 20K. Build one more to keep what comes next.");
    Look::Arrow(tip.card, {0.14f, 1});

    Rectangle& bubble = Look::SpeechBubble(screen.New("Bubble").At(Spot::kTopLeft, {0, 0}, {640, 505}));
    Look::Text(bubble.New("Text").Fit(), "Time for a nap <sprite name=icon_nap>");
    Look::Arrow(bubble, {0.6f, 0});

    Rectangle& question = Look::Modal(screen.New("Question").At(Spot::kCenter, {900, 560}));
    // Moved up by 116, half of its 232, so the disc's middle lies on the window's upper edge.
    Look::Disc(question.New("Picture").At(Spot::kTop, {232, 232}, {0, -116}), "tulip_3");
    Look::Text(question.New("Title").AlongTop(80, {48, 136, 48, 0}), "Dig up this tulip?", Look::kTitle, Spot::kCenter);
    Look::DimText(question.New("Text").AlongTop(120, {48, 224, 48, 0}),
                  "It goes into your bag. Plant it again on any tilled plot.", Look::kBody, Spot::kCenter);
    // The two buttons share the window's 900: 48 + 390 from each side leaves 24 between them.
    Look::Button(question.New("Keep").At(Spot::kBottomLeft, {390, 120}, {48, 56}), "Keep", Look::kSecond);
    Look::Button(question.New("Dig").At(Spot::kBottomRight, {390, 120}, {48, 56}), "Dig up");

    Look::Field(screen.New("Hint").At(Spot::kBottomLeft, {480, 112}, {48, 540}), "How many?");
    auto& name = Look::Field(screen.New("Name").At(Spot::kBottomLeft, {480, 112}, {48, 400}));
    name.SetText("A name too long for its field");
    // Waits for the start, as focus and keys are for a field that is already live. Focus comes
    // first so that the key press goes to this field. The text is longer than the field on
    // purpose, to show how it is cut.
    screen.Add<FirstDeed>().act = [&] {
        name.Focus();
        Input::Press(Key::kRight);
    };
    auto& choice = Look::Choice(screen.New("Language").At(Spot::kBottomRight, {480, 112}, {48, 400}));
    choice.SetOptions({"English", "Deutsch", "Français", "العربية", "日本語"});
    // Counts from 0, so this picks "Deutsch". The options must be there before one is chosen, and
    // both are set before the list opens.
    choice.SetIndex(1);
    choice.Open();
    Look::Button(screen.New("Merge").At(Spot::kBottomLeft, {368, 120}, {48, 200}), "Merge", Look::kMain, "icon_merge");
    // Begins at 440, which is the first button's 48 + 368 and a gap of 24.
    Look::Button(screen.New("Bag").At(Spot::kBottomLeft, {128, 120}, {440, 200}), "", Look::kSecond, "icon_bag");
});

// --- Texts and bubbles in the world

const Scene kWorldTexts("World texts", [](SceneObject& scene) {
    auto& camera = SceneObject::New("Camera", &scene).Add<Camera>();
    camera.background = Color::Hex(0xC9B6D6);
    // From 21 up, a view tilted 52 degrees meets the ground about 16.4 ahead, at z 0.4. The jars
    // at z 0 therefore stand near the middle of the picture.
    camera.object().SetPosition({0, 21, -16});
    camera.object().SetEuler({52, 0, 0});
    for (float x : {-3.f, 0.f, 3.f}) {
        auto& jar = SceneObject::New("Jar", &scene).Add<MeshRenderer>();
        jar.SetModel("lumen_jar");
        jar.object().SetPosition({x, 0, 0});
    }
    // Gives the label back so that a caller can go on to set its edge, color or order. A turn of
    // 52 matches the camera's tilt and faces it squarely; 90 lays the text on the ground.
    auto text = [&](const char* text, Vec3 place, Vec3 turn) -> WorldLabel& {
        auto& label = SceneObject::New("Text", &scene).Add<WorldLabel>();
        label.SetText(text);
        label.object().SetPosition(place);
        label.object().SetEuler(turn);
        return label;
    };
    text("+24 <sprite name=icon_lumen>", {0, 3, 0}, {52, 0, 0}).SetEdge(Look::kPlum);
    text("flat on the ground", {0, 0, -2.5f}, {90, 0, 0}).SetColor(Look::kPlum);
    // Tests that the order beats the distance. Along the view "above" lies about 0.34 farther than
    // this label, yet its order of 2 puts it over this one's 1.
    WorldLabel& below = text("below", {-3, 2, 0}, {52, 0, 0});
    below.SetOrder(1);
    below.SetColor(Look::kRed);
    text("above", {-3, 1.8f, 0.3f}, {52, 0, 0}).SetOrder(2);  // though it is farther away

    // The same bubble as on the screen, but on a plain Canvas that is placed, turned and scaled
    // like any object of the world.
    Rectangle& bubble = Look::SpeechBubble(SceneObject::New("Bubble", &scene).Add<Canvas>().rectangle());
    bubble.object().SetPosition({3, 3, 0});
    bubble.object().SetEuler({52, 0, 0});
    // Brings canvas units down to the world's: 100 of them become 1.3.
    bubble.object().SetLocalScale(0.013f);
    Look::Text(bubble.New("Text").Fit(), "Nap <sprite name=icon_nap>");
    Look::Arrow(bubble, {0.5f, 0});
});

}  // namespace
