/*
 * Gives a test eyes and hands for the screens of the game, in one language, window size and shade
 * at a time. SetOut applies that setting and restarts, so it comes before the first look. Inspect
 * waits for a screen, may save a picture, and gathers the faults found in its texts and buttons;
 * it also notes which panels of all canvases were open, and Missed lists the others at the end.
 * Open, OpenFromDrawer and Touch first close the news and bring their goal within reach, then
 * press it.
 */
#include "long/tour.h"

#include <regex>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/scroll_view.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/render/sprite.h"
#include "input/panels/ring_menu.h"
#include "scenes/shared/screens.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"

namespace {

std::string PathOf(const SceneObject& object) {
    // Takes off the id of a copy, 36 characters long, or a single digit at the end, so that all
    // copies count as one panel: "Slot 3" becomes "Slot", but "Slot 12" stays. The walk up ends at
    // a canvas, so the object must stand below one.
    static const std::regex of_a_copy("[0-9a-f]{8}-[0-9a-f-]{27}| [0-9]$");
    const std::string name = std::regex_replace(object.name(), of_a_copy, "");
    return object.Get<ScreenCanvas>() ? name : PathOf(*object.parent()) + "/" + name;
}

// An axis may run the other way in pixels, so the smaller and larger values are sorted out again.
Rect PixelsOf(const Rectangle& place) {
    const Vec2 a = place.ToPointer(place.rect().min), b = place.ToPointer(place.rect().max);
    return {glm::min(a, b), glm::max(a, b)};
}

// One pixel of grace on each side: in a window 450 wide, a text that ends at 450.8 still lies in
// it, and one that ends at 452 does not.
bool LiesIn(const Rect& inner, const Rect& outer) {
    return inner.Overlap({outer.min - 1.f, outer.max + 1.f}) == inner;
}

// The nearest card, row, button or badge that a text stands on. None in a list, which may hold more than it shows.
const Rectangle* GroundOf(const Label& label) {
    for (const SceneObject* step = label.object().parent(); step && !step->Get<ScrollView>(); step = step->parent())
        if (const Image* image = step->Get<Image>(); image && image->sprite() && image->sprite()->frame())
            return &image->rectangle();
    return nullptr;
}

bool IsOpen(const SceneObject& object) {
    for (const SceneObject* step = &object; step; step = step->parent())
        if (auto* panel = step->Get<CanvasGroupController>(); panel && !panel->is_active())
            return false;
    return object.awake();
}

}  // namespace

std::vector<TourSetting> TourSetting::All() {
    // The shade alternates over all 18 settings. As each language has three windows, English gets
    // only its tall one dark, and German its small and wide ones.
    std::vector<TourSetting> all;
    // The small one has the shape in which there is the least room.
    for (const char* language : {"english", "german", "french", "spanish", "arabic", "japanese"})
        for (auto [window, size] : {std::pair("small", Int2(450, 800)), {"tall", {540, 1200}}, {"wide", {1280, 720}}})
            all.push_back({language, window, size, all.size() % 2 == 1});
    return all;
}

void Tour::SetOut() {
    // Language and size are set before the restart, so the screens are built with them.
    translation_manager->SetNewLanguage(*Assets::Get<TranslationLanguage>(GetParam().language));
    Window::SetSize(GetParam().size);
    Restart();
    darkmode_enabled->SetValue(GetParam().is_dark);  // in a garden that was built in the light, as a player does it
}

// --- Eyes

void Tour::Inspect(const Target& screen, const std::string& name) {
    Play(0.5);
    const char *folder = std::getenv("GARDEN_PICTURES"), *wanted = std::getenv("GARDEN_PICTURES_OF");
    // The number goes up even when no picture is taken, so a picture keeps its number whichever
    // ones are asked for. The seventh is written as 007.
    if (++pictures_; folder && (!wanted || std::regex_search(name, std::regex(wanted))))
        TakePicture().Save(Format("{0}/{1} {2:D3} {3}.png", folder, GetParam().Name(), pictures_, name));
    // This leaves only Inspect. The chapter that called it goes on with its next step.
    ASSERT_FALSE(WritingIn(screen).empty()) << name << " has not come up";
    const std::vector<Button*> buttons = Find(screen).GetAllBelow<Button>();
    // A screen counts as covered when each of its buttons is blocked by something else than its
    // own state. A single button that can be pressed, or is merely switched off, shows that
    // nothing lies over it.
    const bool is_covered = !buttons.empty() && std::ranges::all_of(buttons, [this](Button* button) {
        const std::string why = WhyNot(*button);
        return !why.empty() && !why.ends_with("is not interactable") && !why.ends_with("takes no finger");
    });
    EXPECT_FALSE(is_covered) << name;
    for (const std::string& fault : {Unreadable(screen), Misplaced(screen), Deaf(screen), Untranslated(screen)})
        if (!fault.empty())
            ADD_FAILURE_AT(screen.line.file_name(), int(screen.line.line())) << name << ": " << fault;
    NotePanels(Find(screen));
}

void Tour::InspectToItsEnd(const Target& screen, const std::string& name) {
    Inspect(screen, name);
    for (ScrollView* list : Find(screen).GetAllBelow<ScrollView>())
        if (list->vertical && IsOpen(list->object()))
            list->SetVerticalPosition(0);
    Inspect(screen, name + " end");
}

std::string Tour::Misplaced(const Target& screen) {
    const Rect window{Vec2(0), Vec2(Window::Size())};
    auto lies_outside = [&](const SceneObject& object, Rect pixels) {
        const ScrollView* list = object.GetAbove<ScrollView>();
        if (!list)
            return !LiesIn(pixels, window);
        const Rect view = PixelsOf(list->viewport());
        const int along = list->vertical ? 1 : 0;
        // In a list, a text may lie beyond the edge in the direction of scrolling, so its extent
        // there is replaced by that of the view. A text far below passes, but one that is too wide
        // is reported.
        pixels.min[along] = view.min[along];
        pixels.max[along] = view.max[along];
        return !LiesIn(pixels, view.Overlap(window));
    };
    std::vector<Button*> buttons = Find(screen).GetAllBelow<Button>();
    std::erase_if(buttons, [](Button* button) { return !button->sprite() || !IsOpen(button->object()); });

    std::string wrong;
    for (const auto& [label, text, pixels] : WritingIn(screen)) {
        if (lies_outside(label->object(), pixels))
            wrong += "\"" + text + "\" is cut off; ";
        const Rectangle* ground = GroundOf(*label);
        if (ground && !LiesIn(pixels, PixelsOf(*ground)))
            wrong += "\"" + text + "\" sticks out of " + ground->name() + "; ";
        // A text may lie on a button if it is its caption, if the button stands on other ground,
        // or if another mask cuts it. What is left is a real collision.
        for (Button* button : buttons)
            if (!label->object().IsBelow(button->object()) &&
                !pixels.Overlap(PixelsOf(button->rectangle())).IsEmpty() &&
                (!ground || button->object().IsBelow(ground->object())) &&
                button->object().GetAbove<Mask>() == label->object().GetAbove<Mask>())
                wrong += "\"" + text + "\" runs into the button " + button->name() + "; ";
    }
    for (Button* button : buttons)
        if (lies_outside(button->object(), PixelsOf(button->rectangle())))
            wrong += "the button " + button->name() + " is cut off; ";
    return wrong;
}

std::string Tour::Deaf(const Target& screen) {
    constexpr int kParts = 6;  // across and down
    std::string wrong;
    for (Button* button : Find(screen).GetAllBelow<Button>()) {
        const Rect place = PixelsOf(button->rectangle());
        if (place.Size().x > float(Window::Size().x) - 1)  // a scrim, with its card
            continue;
        // Tries the middles of 36 fields. Part 8 is column 2 of row 1, so it lies at 2.5/6 of the
        // width and 1.5/6 of the height. Only something narrower than the button that belongs to
        // no widget counts as in the way.
        for (int part = 0; part < kParts * kParts && WhyNot(*button).empty(); ++part) {
            const Vec2 share = (Vec2(part % kParts, part / kParts) + 0.5f) / float(kParts);
            const SceneObject* met = PointerEvents::Topmost(place.min + place.Size() * share);
            if (met && !met->GetAbove<Widget>() && PixelsOf(*Rectangle::Of(*met)).Size().x < place.Size().x) {
                wrong += "the button " + button->name() + " is deaf under " + met->name() + "; ";
                break;
            }
        }
    }
    return wrong;
}

// What the code says by itself is the same in all languages, so those without Latin letters give it away.
std::string Tour::Untranslated(const Target& screen) {
    // The first pattern finds keys such as td_gold, unfilled places such as {0, tags and broken
    // numbers. The second finds two Latin letters in a row, after the international words are
    // taken out: in Japanese "FPS 60" passes and "Save" does not.
    static const std::regex key(R"([a-z]_[a-z0-9]|\{\d|<[a-z/]|\bnan\b|\binf\b)"), word("[A-Za-z]{2,}");
    static const std::regex international(
        R"(\b([IVX]+|FPS|UTC|BGM|SNS|Aa|OK|English|Deutsch)\b|Français|Español|https://\S+)");
    const bool has_latin_letters = GetParam().language != "arabic" && GetParam().language != "japanese";
    std::string wrong;
    for (const Writing& writing : WritingIn(screen))
        if (std::regex_search(writing.text, key) ||
            (!has_latin_letters && std::regex_search(std::regex_replace(writing.text, international, ""), word)))
            wrong += "\"" + writing.text + "\" is not translated; ";
    return wrong;
}

void Tour::NotePanels(SceneObject& screen) {
    for (ScreenCanvas* canvas : ScreenCanvas::InOrder())
        for (CanvasGroupController* panel : canvas->object().GetAllBelow<CanvasGroupController>(true)) {
            SceneObject& object = panel->object();
            const bool is_mark = !object.GetBelow<Label>(true) || object.GetBelow<Label>(true)->text() == "!";
            if (is_mark)
                continue;
            const bool is_seen = (object.IsBelow(screen) || screen.IsBelow(object)) && IsOpen(object);
            // The first access enters the panel as not visited, and once it has been seen it stays
            // so. Panels of other screens are entered too, which is how Missed learns of them.
            was_visited_[PathOf(object)] |= is_seen;
        }
}

std::string Tour::Missed() const {
    std::string missed;
    for (const auto& [panel, was_visited] : was_visited_)
        if (!was_visited)
            missed += panel + "\n";
    return missed;
}

// --- Hands

void Tour::Open(const Target& button) {
    CloseNews();
    // Goes from the top, 1, to the end, 0, in steps of 0.05. The limit lies a little below zero,
    // so that rounding does not leave out the last position.
    if (ScrollView* list = Find(button).GetAbove<ScrollView>(); list && list->vertical)
        for (float position = 1; position > -0.01f && !WhyNot(button).empty(); position -= 0.05f) {
            list->SetVerticalPosition(position);
            RunFrame();
        }
    Use(button);
}

void Tour::OpenFromDrawer(const std::string& entry) {
    CloseNews();
    // The handle would close a drawer that is already open, so it is pressed only when the entry
    // cannot be reached.
    if (!WhyNot("Around the garden/More/" + entry).empty())
        Use("More/Handle");
    Use("Around the garden/More/" + entry);
}

void Tour::Touch(Component& thing, float height) {
    CloseNews();
    ReachCell(CellOf(thing), &thing);
    // Worked out anew at each call, since the drag below moves the view.
    auto pixel = [&] { return Vec2(Camera::Base()->WorldToScreen(thing.object().position() + Vec3(0, height, 0))); };
    if (const Vec2 middle = Vec2(Window::Size()) / 2.f; PointerEvents::Topmost(pixel()))  // the drawer may be open
        Drag(middle, middle - pixel());
    Use(pixel());
    // Where several things lie under the finger, a ring offers them, and the slot that belongs to
    // this thing is pressed. Without such a slot, the touch was enough.
    for (auto* slot : The<InputContextualRingPanel>().object().GetAllBelow<InteractionSlotPanel>())
        if (slot->target() && slot->target()->IsBelow(thing.object()) && WhyNot(*slot).empty())
            return Use(*slot);
}
