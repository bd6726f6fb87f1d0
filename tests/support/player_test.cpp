/*
 * Lets a test act on the running game as a person would, by names and texts on the screen instead
 * of calls into the game. Look turns a target into an object and a pixel, and a check passed to it
 * decides whether that object will do. The checks build on each other: WhyHidden asks if it shows,
 * WhyOutOfReach also if a finger gets to it, WhyNoTap also if it is usable. Gestures then feed the
 * pixel to Input and run frames between their steps, since the game takes notice of input only as
 * frames pass. An action whose target fails its check throws, while WhyNot and Sees merely answer.
 */
#include "support/player_test.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/canvas/pointer_events.h"
#include "engine/canvas/widget.h"
#include "engine/device/window.h"
#include "engine/offscreen_gl.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/visuals.h"
#include "engine/scene/scenes.h"

namespace {

constexpr float kLeastAlpha = 0.05f;  // less can't be seen
constexpr float kTolerance = 2;       // by which a text may overrun its place
constexpr float kSight = 1000;
constexpr int kDragFrames = 15;
constexpr float kPinchDistance = 100;  // of each finger from the middle, in pixels

// As it is read: without tags.
std::string TextOf(const SceneObject& object) {
    const Rectangle* rectangle = Rectangle::Of(object);
    const Label* label = rectangle ? object.Get<Label>() : nullptr;
    std::string text = label ? label->text() : "";
    // Only these four tags are cut out, closing ones included, so "<color=red>Go</color> " is read
    // as "Go". Another "<" stays as text. After a cut the position stays where it is, because the
    // next character has moved up to it.
    for (size_t at = 0; (at = text.find('<', at)) != text.npos;) {
        const size_t name = text.find_first_not_of('/', at + 1), end = text.find('>', at);
        const std::string tag = end == text.npos ? "" : text.substr(name, text.find_first_of(" =>", name) - name);
        if (tag == "b" || tag == "color" || tag == "size" || tag == "sprite")
            text.erase(at, end + 1 - at);
        else
            ++at;
    }
    // With nothing but spaces the search gives npos, and npos + 1 is 0, so the whole text goes.
    text.erase(text.find_last_not_of(' ') + 1);
    return text.erase(0, text.find_first_not_of(' '));
}

// All that "Shop/Close" may mean, in the order of the tree. Tests ask this thousands of times, of thousands of objects.
void FindAll(SceneObject& object, std::string_view path, std::vector<SceneObject*>& found) {
    const std::string text = TextOf(object);
    auto is_called = [&](std::string_view what) { return object.name() == what || (!what.empty() && text == what); };
    // The whole path is tried first, so a name or text that has a slash in it can be found too.
    // Otherwise an object that fits the first part uses it up for all that lies below it. The
    // parts needn't be parent and child: "Close" may lie at any depth under "Shop". Siblings
    // aren't affected, as path is a copy.
    if (is_called(path))
        found.push_back(&object);
    else if (size_t slash = path.find('/'); slash != path.npos && is_called(path.substr(0, slash)))
        path.remove_prefix(slash + 1);
    for (int i = 0, count = object.ChildCount(); i < count; ++i)
        FindAll(object.Child(i), path, found);
}

// Who hears of a finger on this object.
SceneObject* ListenerFor(SceneObject* object) {
    for (; object; object = object->parent())
        if (object->Get<ClickHandler>() || object->Get<PressHandler>() || object->Get<DragHandler>())
            return object;
    return nullptr;
}

Vec2 PixelOf(SceneObject& object) {
    if (auto* rectangle = object.Get<Rectangle>())
        return rectangle->ToPointer(rectangle->rect().Center());
    auto* collider = object.GetBelow<Collider>();
    Vec3 center = collider ? collider->extent().center : object.position();
    // Without a camera, or behind it, the answer is (-1, -1). That lies outside the window, so
    // WhyHidden turns it down.
    Vec3 point = Camera::Base() ? Camera::Base()->WorldToScreen(center) : Vec3(-1);
    return point.z < 0 ? Vec2(-1) : Vec2(point);
}

float AlphaOf(const SceneObject& object) {
    float alpha = 1;
    for (const SceneObject* step = &object; step; step = step->parent())
        if (Rectangle* rectangle = Rectangle::Of(*step))
            if (auto* group = rectangle->Find<CanvasGroup>())
                alpha *= group->alpha();
    return alpha;
}

// Why it doesn't show at this pixel.
std::string WhyHidden(SceneObject& object, Vec2 pixel) {
    if (!object.awake())
        return "is asleep";
    if (!Rect{Vec2(0), Vec2(Window::Size())}.Contains(pixel))
        return "lies outside the screen";
    // Goes up through all parents, as a canvas that is switched off or a mask further up hides
    // what is inside it. Parents without a rectangle are passed over.
    for (SceneObject* step = &object; step; step = step->parent()) {
        auto* rectangle = step->Get<Rectangle>();
        if (!rectangle)
            continue;
        if (rectangle->IsSwitchedOff())
            return "is on a canvas that is switched off";
        if (rectangle->Find<Mask>() && !rectangle->Contains(rectangle->FromPointer(pixel)))
            return "is cut off by \"" + step->name() + "\"";
    }
    return AlphaOf(object) < kLeastAlpha ? "has faded out" : "";
}

// ModelPlayer::Press looks for the words "is covered" to learn whether clearing away news may
// help, so they have to stay the same here and there.
std::string WhyOutOfReach(SceneObject& object, Vec2 pixel) {
    if (std::string hidden = WhyHidden(object, pixel); !hidden.empty())
        return hidden;
    SceneObject* topmost = PointerEvents::Topmost(pixel);
    if (!object.Get<Rectangle>()) {
        // Whatever the canvas has at this pixel gets the finger before things in the world do.
        if (topmost)
            return "is covered by \"" + topmost->name() + "\"";
        std::array<RayHit, 20> hits;
        int count = Physics::CastRay(Camera::Base()->RayThrough(pixel), kSight, hits);
        // Only the first count entries have been filled by the ray; the rest of the array means
        // nothing.
        bool is_met = std::any_of(hits.begin(), hits.begin() + count,
                                  [&](const RayHit& hit) { return hit.collider->object().IsBelow(object); });
        return is_met ? "" : "has no collider under the finger";
    }
    SceneObject* listener = ListenerFor(&object);
    // What lies on top may be a part of the object, or something else that has the same listener,
    // such as the picture behind a button's label. If the object lies within the topmost one, that
    // isn't called covered: the finger just goes to the parent.
    if (!topmost || (!topmost->IsBelow(object) && (!listener || ListenerFor(topmost) != listener)))
        return topmost && !object.IsBelow(*topmost) ? "is covered by \"" + topmost->name() + "\"" : "takes no finger";
    return "";
}

// A list can be dragged by a button that is out of use.
std::string WhyNoTap(SceneObject& object, Vec2 pixel) {
    if (std::string out_of_reach = WhyOutOfReach(object, pixel); !out_of_reach.empty())
        return out_of_reach;
    // It is the listener under the finger that must be usable, not the object itself, so a label
    // on a disabled button can't be tapped either.
    SceneObject* listener = ListenerFor(PointerEvents::Topmost(pixel));
    auto* widget = listener ? listener->Get<Widget>() : nullptr;
    return widget && !widget->IsUsable() ? "is not interactable" : "";
}

}  // namespace

// Of several that fit, the first that has no problem.
PlayerTest::Reach PlayerTest::Look(const Target& target, const Check& check) {
    // A bare pixel is taken as it is, without any check.
    if (!target.object && target.name.empty())
        return {nullptr, target.pixel, ""};
    std::vector<SceneObject*> all;
    if (target.object)
        all.push_back(target.object);
    else
        for (SceneObject* root : Scenes::Roots())
            FindAll(*root, target.name, all);
    Reach first{nullptr, Vec2(0), "There is no \"" + target.name + "\""};
    for (SceneObject* object : all) {
        Vec2 pixel = PixelOf(*object);
        std::string problem = check(*object, pixel);
        if (problem.empty())
            return {object, pixel, ""};
        // The first failure is kept along with its object. It gives the message, and Find can
        // still return an object that is there but hidden.
        if (!first.object)
            first = {object, pixel, "\"" + target.name + "\" " + problem};
    }
    return first;
}

Vec2 PlayerTest::PlaceFor(const Target& target, const Check& check) {
    Reach reach = Look(target, check);
    if (!reach.problem.empty())
        Fail(target, reach.problem);
    return reach.pixel;
}

void PlayerTest::Tap(const Target& target) {
    Hold(target, 0);
}

void PlayerTest::Hold(const Target& target, double seconds) {
    Vec2 place = PlaceFor(target, WhyNoTap);
    // The target is looked up again after each frame, since it may have moved on or gone.
    for (; PointerEvents::IsTooSoon(place); place = PlaceFor(target, WhyNoTap))
        RunFrame();  // a person takes his time to see what has come under his finger
    Input::PointerDown(place);
    RunFrame();
    RunSeconds(seconds);
    Input::PointerUp();
    RunFrame();
}

void PlayerTest::Drag(const Target& target, Vec2 by) {
    Vec2 from = PlaceFor(target, WhyOutOfReach);
    Input::PointerDown(from);
    RunFrame();
    // Fifteen equal moves with a frame after each: a drag by 150 pixels goes 10 at a time, so that
    // the game sees a moving finger and not a jump.
    for (int step = 1; step <= kDragFrames; ++step) {
        Input::PointerMove(from + by * (float(step) / kDragFrames));
        RunFrame();
    }
    RunFrame();  // at rest, so that nothing glides on
    Input::PointerUp();
    RunFrame();
}
void PlayerTest::DragOnto(const Target& target, const Target& other) {
    // Both places are read before the finger goes down, so the drag ends where the other target
    // was at the start, even if it moves meanwhile.
    Drag(target, PlaceFor(other, WhyOutOfReach) - PlaceFor(target, WhyOutOfReach));
}

void PlayerTest::Pinch(const Target& target, float factor) {
    Vec2 center = PlaceFor(target, WhyOutOfReach);
    auto each_finger = [&](auto act, float distance) {
        act(center - Vec2(distance, 0), 1);
        act(center + Vec2(distance, 0), 2);
        RunFrame();
    };
    each_finger(Input::PointerDown, kPinchDistance);
    // The distance grows by the same ratio at each step. With a factor of 8 the fingers are 100
    // pixels from the middle at first, 200 after five steps, 400 after ten and 800 at the end. The
    // factor must be above 0.
    for (int step = 1; step <= kDragFrames; ++step)
        each_finger(Input::PointerMove, kPinchDistance * std::pow(factor, float(step) / kDragFrames));
    Input::LiftAll();
    RunFrame();
}

void PlayerTest::TurnWheel(const Target& target, float notches) {
    // The pointer goes there first, as the wheel itself is given no place.
    Input::PointerMove(PlaceFor(target, WhyOutOfReach));
    Input::TurnWheel(notches);
    RunFrame();
}

void PlayerTest::Type(std::string_view text) {
    Input::Type(text);
    RunFrame();
}
void PlayerTest::Press(Key key) {
    Input::Press(key);
    RunFrame();
}

std::string PlayerTest::WhyNot(const Target& target) {
    return Look(target, WhyNoTap).problem;
}
bool PlayerTest::Sees(const Target& target) {
    return Look(target, WhyHidden).problem.empty();
}
// Throws only if nothing goes by that name. An object that is hidden or asleep is returned all the
// same, so use Sees to learn whether it shows.
SceneObject& PlayerTest::Find(const Target& target) {
    Reach reach = Look(target, WhyHidden);
    if (!reach.object)
        Fail(target, reach.problem);
    return *reach.object;
}

std::string PlayerTest::Read(const Target& target) {
    std::string texts;
    // Labels that are empty or don't show are left out, and the others are joined: "Shop" and "12"
    // give "Shop; 12".
    for (Label* label : Find(target).GetAllBelow<Label>())
        if (std::string text = TextOf(label->object()); !text.empty() && Sees(*label))
            texts += (texts.empty() ? "" : "; ") + text;
    return texts;
}

std::vector<PlayerTest::Writing> PlayerTest::WritingIn(const Target& target) {
    std::vector<Writing> all;
    for (Label* label : Find(target).GetAllBelow<Label>()) {
        std::string text = TextOf(label->object());
        if (text.empty() || !label->enabled() || AlphaOf(label->object()) < kLeastAlpha)
            continue;
        const Rect place = label->rectangle().rect();
        const Vec2 room = place.Size(), size = label->ContentSize(room.x);
        auto* canvas = label->object().GetAbove<ScreenCanvas>();
        const bool is_mirrored = canvas && canvas->mirrored();
        // Text that runs from right to left has its alignment turned round, but not on a mirrored
        // canvas. There it is left as it stands.
        const bool from_right = label->right_to_left() && !is_mirrored;
        const Vec2 align(from_right ? 1 - label->align().x : label->align().x, label->align().y);
        // Finds the text itself within its label: 40 wide in a room of 100, aligned at 0.5, it
        // starts 30 from the edge.
        const Vec2 corner = place.min + (room - size) * align;
        const Vec2 a = label->rectangle().ToPointer(corner), b = label->rectangle().ToPointer(corner + size);
        // The corners may change places on the way to pixels, hence min and max. Each side is
        // drawn in by kTolerance, so that texts which merely touch don't count as overlapping.
        all.push_back({label, std::move(text), {glm::min(a, b) + kTolerance, glm::max(a, b) - kTolerance}});
    }
    return all;
}

std::string PlayerTest::Unreadable(const Target& target) {
    constexpr float kLeastScale = 0.75f;
    std::string wrong;
    auto note = [&](const std::string& what) { wrong += (wrong.empty() ? "" : "; ") + what; };
    auto list_of = [](const Label* label) { return label->object().GetAbove<Mask>(); };
    const std::vector<Writing> all = WritingIn(target);
    for (size_t i = 0; i < all.size(); ++i) {
        const auto& [label, text, pixels] = all[i];
        const Vec2 room = label->rectangle().size(), size = label->ContentSize(room.x);
        const Vec2 in_one_line = RichText(label->text(), {label->font_size(), label->font()}).Size();
        if (size.x > room.x + kTolerance || size.y > room.y + kTolerance)
            note("\"" + text + "\" doesn't fit");
        else if (size.y == in_one_line.y && room.x < in_one_line.x * kLeastScale)
            note("\"" + text + "\" is tiny");
        // Compares with the earlier ones only, so a pair is noted once. Texts under different
        // masks are passed over, as one may be scrolled out of sight there. The same text at the
        // same pixels reads as one.
        for (const Writing& other : std::span(all).first(i))
            if (const bool reads_as_one = text == other.text && pixels == other.pixels;
                !reads_as_one && !pixels.Overlap(other.pixels).IsEmpty() && list_of(other.label) == list_of(label))
                note("\"" + text + "\" lies over \"" + other.text + "\"");
    }
    return wrong;
}

SceneObject* PlayerTest::Under(Vec2 pixel) {
    if (SceneObject* topmost = PointerEvents::Topmost(pixel))
        return topmost;
    std::array<RayHit, 1> hit;
    Camera* camera = Camera::Base();
    // The world is asked only where the canvas has nothing, in the same order as for a finger.
    // Null when there is nothing at all, or no camera.
    return camera && Physics::CastRay(camera->RayThrough(pixel), kSight, hit) ? &hit[0].collider->object() : nullptr;
}

Pixels PlayerTest::TakePicture() {
    const Int2 size = Window::Size();
    Pixels picture;
    {
        OffscreenGl window(size);
        Drawing::Begin();
        Visuals::World().mist.Settle();  // it lifts only while frames are drawn
        picture = Drawing::TakePicture();
        Drawing::End();
    }
    Window::SetSize(size);
    return picture;
}

void PlayerTest::Fail(const Target& target, const std::string& problem) {
    // The message begins with the file and line that the target carries, so that a failure points
    // there and not into these helpers.
    throw std::runtime_error(std::string(target.line.file_name()) + ":" + std::to_string(target.line.line()) + ": " +
                             problem);
}
