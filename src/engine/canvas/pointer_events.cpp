/*
 * Turns the touches of a frame into calls to the handlers of scene objects. Run keeps a Press for
 * each finger and takes it through Begin, Move and End, which search the canvases for the topmost
 * object under the pointer and tell the nearest one with a fitting handler, from there upwards.
 * End remembers the last tap, and Begin compares the next press with it: one that follows quickly
 * at the same place, but would meet something else by now, presses and clicks nothing. Presses,
 * event and last tap are shared by the whole file, so everything depends on the order in which Run
 * handles the touches.
 */
#include "engine/canvas/pointer_events.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "engine/canvas/canvas.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/label.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/life_cycle.h"
#include "engine/scene/template.h"

namespace {

// Canvas units, of which a phone has 16 in a millimetre.
constexpr float kLeastDrag = 24;
// Serves twice: for how far apart two taps may lie, and for how far a finger may slip and still
// have tapped.
constexpr float kSamePlace = 80;
constexpr double kDoubleTap = 1.0 / 3;  // seconds from the end of the first tap
constexpr double kSlowDoubleTap = 0.6;  // the same where a question has opened
constexpr double kOneOfMany = 1;        // the same behind three on one thing, as in a game of skill
constexpr double kLongestSeries = 1.2;  // the same where a question has opened and he taps on without a pause
constexpr double kMostOfAFrame = 0.1;   // counts between them, however long it took

// Stays in the list until the Run after its end, so that IsOverInterface can still answer in the
// frame in which the finger goes up.
struct Press {
    int finger;
    Vec2 pressed_at;
    bool on_interface = false;
    std::string taker;                           // of a tap; empty when nobody takes it
    Ref<SceneObject> pressed, clicked, dragged;  // who has a handler
    bool follows = false;                        // at once on another tap, if it ends as one
    bool is_too_soon = false;
    bool is_drag = false;
    bool is_over = false;
};
std::vector<Press> presses;
// One for all presses. Run fills it for a touch before Begin, Move and End hand it on.
PointerEvent event;
// Run clears it first, so it is 0 except in a frame in which a tap has ended.
int taps_in_turn = 0;

struct Tap {
    Vec2 place{0};
    // So far back that even at time 0 no tap seems to have come before: 0 + 1 is not less than
    // kOneOfMany.
    double ended = -kOneOfMany;
    std::string taker;
    int in_turn = 0;  // see TapsInTurn()
    int count = 0;    // of those that it has taken in less quick turn
    bool is_of_last_frame = false;
    double went_on = -kOneOfMany;  // when he last tapped once more though something else was there by then
    double unseen = 0;             // of its own frame: only at the end there was something new to see
} last_tap;

// A press may have come at any time in it.
double UnseenOfThisFrame() {
    // A frame of 0.5 seconds leaves 0.4 out of the count, one of 0.05 nothing.
    return std::max(FrameTime::Length() - kMostOfAFrame, 0.0);
}

// --- What lies under the pointer

// Calls `found` for each object that takes the pointer, the topmost first, until one call gives true.
template <class Found>
bool Search(SceneObject& object, const Ray& ray, Found& found) {
    if (!object.awake())
        return false;
    auto* rectangle = Rectangle::Of(object);
    if (rectangle) {
        auto* group = rectangle->Find<CanvasGroup>();
        if (rectangle->IsSwitchedOff() || (group && !group->takes_pointer))
            return false;
        // Outside of a mask the whole branch is ruled out, whatever sticks out of it.
        if (rectangle->Find<Mask>() && !rectangle->Contains(rectangle->Under(ray)))
            return false;
    }
    // Backwards, and before the object itself: later children lie above earlier ones, and all of
    // them above their parent's graphics.
    for (int i = object.ChildCount(); i-- > 0;)
        if (Search(object.Child(i), ray, found))
            return true;
    if (!rectangle || !rectangle->Find<Graphic>())
        return false;
    Vec2 point = rectangle->Under(ray);
    bool takes = false;
    rectangle->ForEach<Graphic>([&](Graphic& graphic) { takes |= graphic.TakesPointerAt(point); });
    // When the call gives false, the search goes on with what lies behind.
    return takes && found(object);
}

template <class Found>
void SearchAll(Vec2 pixel, Found found) {
    // Canvases on the screen come before those in the world, and in both lists the last one is
    // asked first.
    const auto& on_screen = ScreenCanvas::InOrder();
    for (size_t i = on_screen.size(); i-- > 0;)
        if (Search(on_screen[i]->object(), Canvas::RayThrough(pixel, nullptr), found))
            return;
    Camera* camera = Camera::Base();
    if (!camera)
        return;
    const auto& in_world = Canvas::InWorld(camera->object().position());
    for (size_t i = in_world.size(); i-- > 0;)
        if (camera->layers.Contains(in_world[i]->object().layer()))
            if (Search(in_world[i]->object(), camera->RayThrough(pixel), found))
                return;
}

SceneObject* TopmostWithout(const SceneObject* left_out, Vec2 pixel) {
    SceneObject* topmost = nullptr;
    SearchAll(pixel, [&](SceneObject& object) {
        // What is being dragged lies under the finger and would hide the place where it is
        // dropped.
        if (left_out && object.IsBelow(*left_out))
            return false;
        topmost = &object;
        return true;
    });
    return topmost;
}

// --- Who is told

template <class Handler>
Handler* AsHandler(Component* component) {
    return component->working() ? dynamic_cast<Handler*>(component) : nullptr;
}

template <class Handler>
SceneObject* FindHandler(SceneObject* object) {
    for (; object; object = object->parent())
        for (Component* component : object->components())
            if (AsHandler<Handler>(component))
                return object;
    return nullptr;
}

template <class Handler, class Call>
void Tell(SceneObject* object, Call call) {
    if (!object)
        return;
    static std::vector<Component*> told;  // handlers may add and remove components
    // A handler may lead to another Tell, which uses the same vector. Each appends behind the
    // others and cuts back to its own start, so the outer one keeps its entries.
    size_t first = told.size();
    for (Component* component : object->components())
        if (AsHandler<Handler>(component))
            told.push_back(component);
    // By index, since a nested call may move the storage. Each is asked again, because a handler
    // before it may have switched it off.
    for (size_t i = first; i < told.size(); ++i)
        if (Handler* handler = AsHandler<Handler>(told[i]))
            LifeCycle::Try(*told[i], "touched", [&] { call(*handler); });
    told.resize(first);
}

// --- Who is meant

const std::string kWorld = "the world";  // all of it is one: neighbouring plants can be picked fast

// Of a number or a price, which each tap may change, nothing is left.
std::string LettersOf(const std::string& text) {
    std::string letters;
    for (char character : text)
        if (uint8_t(character) >= 0x80 || std::isalpha(character))
            letters += character;
    return letters;
}

// Its way down from the canvas, and the first words of its row or window. So it stays the same when a tap makes it
// anew, and is another when its row now tells of something else.
std::string TakerOfTaps(SceneObject* topmost) {
    if (!topmost)
        return kWorld;
    SceneObject* taker = FindHandler<ClickHandler>(topmost);
    if (!taker)
        taker = FindHandler<PressHandler>(topmost);
    // Stays empty where something is on top but nobody handles a click or press, and End then
    // counts no tap.
    std::string way;
    const SceneObject* row = nullptr;
    for (SceneObject* step = taker; step && Rectangle::Of(*step); step = step->parent()) {
        if (!row && (step->made_from() || Rectangle::Of(*step)->Find<CanvasGroup>()))
            row = step;
        // A template's name is taken before the object's own. A button in a row of a shop may give
        // "Button/Row/Shop/", followed by "Seeds" from the row's first label.
        way += (step->made_from() ? step->made_from()->name() : step->name()) + "/";
    }
    const Label* words = row ? row->GetBelow<Label>() : nullptr;
    return words ? way + LettersOf(words->text()) : way;
}

bool IsSoonAfterLastTap(Vec2 pixel, double wait) {
    const double unseen = std::max(last_tap.unseen, UnseenOfThisFrame());
    // With a tap that ended at 10.0 and a frame of 0.5 seconds now at 10.6, only 0.2 seconds
    // count, which is still soon for a double tap.
    return FrameTime::Now() - last_tap.ended - unseen < wait &&
           glm::distance(pixel, last_tap.place) < kSamePlace * ScreenCanvas::PixelsPerUnit();
}

// Another row of the same list has the same way down.
bool IsOfSameList(const std::string& taker, const std::string& other) {
    // Cuts off the words behind the last slash: "Button/Row/Shop/Seeds" and
    // "Button/Row/Shop/Tools" are of one list. The world has no slash and is compared as a whole.
    return taker.substr(0, taker.rfind('/')) == other.substr(0, other.rfind('/'));
}

// The player can't have meant what is there.
bool IsTooSoonFor(SceneObject* topmost, const std::string& taker, Vec2 pixel) {
    bool asks = false;
    for (SceneObject* step = topmost; step; step = step->parent())
        if (auto* rectangle = Rectangle::Of(*step))
            if (auto* group = rectangle->Find<CanvasGroup>()) {
                // Until then no tap counts here, wherever the last one was.
                if (FrameTime::Now() < group->interactable_from)
                    return true;
                asks |= group->asks;
            }
    double wait = asks ? kSlowDoubleTap : kDoubleTap;
    // Each tap that is held back renews went_on, but the wait itself counts from the last tap that
    // was taken. So tapping on can't put off a question without end.
    if (asks && FrameTime::Now() - last_tap.went_on < wait && !IsOfSameList(taker, last_tap.taker))
        wait = kLongestSeries;
    else if (last_tap.count >= 3 && last_tap.taker != kWorld)
        wait = kOneOfMany;
    // The same taker is never too soon by this rule, so a button can be tapped as fast as one
    // likes.
    return taker != last_tap.taker && IsSoonAfterLastTap(pixel, wait);
}

// --- The fingers

template <class Handler, class Test>
bool Any(const SceneObject& object, Test test) {
    return std::ranges::any_of(object.components(), [&](Component* component) {
        auto* handler = AsHandler<Handler>(component);
        return handler && test(*handler);
    });
}

bool CanClick(SceneObject* object) {
    return object && CanvasGroup::LeaveInteractable(*object) &&
           Any<ClickHandler>(*object, [](ClickHandler& handler) { return handler.TakesClicks(); });
}

// Of those that may be dragged, from the nearest up, the first that passes; or none.
template <class Test>
SceneObject* FindDragged(SceneObject* nearest, Test test) {
    // FindHandler takes a null parent and gives null, which ends the loop at the top.
    for (SceneObject* each = FindHandler<DragHandler>(nearest); each; each = FindHandler<DragHandler>(each->parent()))
        if (Any<DragHandler>(*each, test))
            return each;
    return nullptr;
}

void Begin(Press& press) {
    SceneObject* topmost = PointerEvents::Topmost(event.position);
    std::string taker = TakerOfTaps(topmost);
    const bool is_too_soon = press.is_too_soon = IsTooSoonFor(topmost, taker, event.position);
    // A tap that comes too soon counts as one on the interface even over the world, so that it
    // doesn't go through to there.
    press.on_interface = topmost || is_too_soon;
    press.follows = IsSoonAfterLastTap(event.position, kDoubleTap);
    // Something that is still rolling takes the whole press: there is no taker then, and nothing
    // under the finger is pressed or clicked.
    press.dragged = FindDragged(topmost, [](DragHandler& handler) { return handler.IsRolling(); });
    if (!press.dragged) {
        press.dragged = FindHandler<DragHandler>(topmost);
        // Too soon only rules out pressing and clicking. It may still become a drag.
        if (!is_too_soon) {
            press.taker = std::move(taker);
            press.pressed = FindHandler<PressHandler>(topmost);
            if (SceneObject* clicked = FindHandler<ClickHandler>(topmost); CanClick(clicked))
                press.clicked = clicked;
        }
    }
    event.dragged = press.dragged;
    Tell<PressHandler>(press.pressed, [](PressHandler& handler) { handler.OnPointerDown(event); });
    // All of them up the tree are told, as Move may hand the drag to one further up.
    for (SceneObject* each = press.dragged; each; each = FindHandler<DragHandler>(each->parent()))
        Tell<DragHandler>(each, [](DragHandler& handler) { handler.OnInitializePotentialDrag(event); });
}

void Move(Press& press) {
    event.is_over_pressed =
        press.pressed && FindHandler<PressHandler>(PointerEvents::Topmost(event.position)) == press.pressed;
    Tell<PressHandler>(press.pressed, [](PressHandler& handler) { handler.OnPointerMove(event); });
    if (!press.dragged)
        return;
    // Until the finger has gone far enough the press may still be a click. With 2 pixels to a unit
    // that is 48 pixels.
    if (!press.is_drag) {
        const Vec2 by = event.position - press.pressed_at;
        if (glm::length(by) < kLeastDrag * ScreenCanvas::PixelsPerUnit())
            return;
        press.is_drag = event.is_drag = true;
        press.clicked = nullptr;
        // The nearest one that follows this movement takes over, as with a list inside of another.
        // If none does, it stays with the one from Begin.
        if (SceneObject* follows =
                FindDragged(press.dragged, [=](DragHandler& handler) { return handler.Follows(by); }))
            press.dragged = event.dragged = follows;
        // One that is dragged itself keeps its press. Others lose it, but still hear of moves and
        // of the finger going up.
        if (press.pressed != press.dragged)
            Tell<PressHandler>(press.pressed, [](PressHandler& handler) { handler.OnPressLost(event); });
        Tell<DragHandler>(press.dragged, [](DragHandler& handler) { handler.OnBeginDrag(event); });
    }
    Tell<DragHandler>(press.dragged, [](DragHandler& handler) { handler.OnDrag(event); });
}

void End(Press& press, bool is_lost) {
    // A press that has nothing to drag never becomes a drag, so the distance has to be checked
    // here as well.
    const bool has_stayed =
        !is_lost && !press.is_drag &&
        glm::distance(event.position, press.pressed_at) < kSamePlace * ScreenCanvas::PixelsPerUnit();
    if (has_stayed && press.is_too_soon)
        last_tap.went_on = FrameTime::Now();
    if (has_stayed && !press.taker.empty()) {
        taps_in_turn = press.follows ? last_tap.in_turn + 1 : 1;
        // Both counts are read from the last tap before it is overwritten. Unlike taps in turn,
        // this one asks for the same taker, but allows a whole second and any place.
        const bool goes_on = press.taker == last_tap.taker && FrameTime::Now() - last_tap.ended < kOneOfMany;
        // What isn't listed falls back to its default: went_on is forgotten, and the next Run
        // fills in unseen.
        last_tap = {
            press.pressed_at, FrameTime::Now(), press.taker, taps_in_turn, goes_on ? last_tap.count + 1 : 1, true};
    }
    if (is_lost) {
        press.clicked = nullptr;
        Tell<PressHandler>(press.pressed, [](PressHandler& handler) { handler.OnPressLost(event); });
    } else if (press.is_drag) {
        // The target hears of the drop before the press and the drag are told of their end. A lost
        // press drops nothing, but both are still told.
        SceneObject* target = FindHandler<DropHandler>(TopmostWithout(press.dragged, event.position));
        Tell<DropHandler>(target, [](DropHandler& handler) { handler.OnDrop(event); });
    }
    Tell<PressHandler>(press.pressed, [](PressHandler& handler) { handler.OnPointerUp(event); });
    if (press.is_drag)
        Tell<DragHandler>(press.dragged, [](DragHandler& handler) { handler.OnEndDrag(event); });
    else if (press.clicked && FindHandler<ClickHandler>(PointerEvents::Topmost(event.position)) == press.clicked &&
             CanClick(press.clicked))
        Tell<ClickHandler>(press.clicked, [](ClickHandler& handler) {
            // CanClick is content with one handler that takes clicks, so each is asked for itself.
            if (handler.TakesClicks())
                handler.OnClick(event);
        });
}

}  // namespace

std::vector<SceneObject*> PointerEvent::ObjectsBelow() const {
    std::vector<SceneObject*> below;
    SearchAll(position, [&](SceneObject& object) {
        // Objects found share their ancestors, and each of these is only listed once, behind the
        // first that led to it.
        for (SceneObject* step = &object; step; step = step->parent())
            if (std::find(below.begin(), below.end(), step) == below.end())
                below.push_back(step);
        return false;
    });
    return below;
}

SceneObject* PointerEvents::Topmost(Vec2 pixel) {
    return TopmostWithout(nullptr, pixel);
}

void PointerEvents::Run() {
    std::erase_if(presses, [](const Press& press) { return press.is_over; });
    taps_in_turn = 0;
    // How long the frame of the tap took is only known once it is over, so this waits for the next
    // Run.
    if (std::exchange(last_tap.is_of_last_frame, false))
        last_tap.unseen = UnseenOfThisFrame();
    const PlayersDeed answering_him;
    for (const Touch& touch : Input::Touches()) {
        if (touch.just_begun)
            presses.push_back({touch.finger, touch.position});
        // A finger's number may come again in the same frame, while its old press is still in the
        // list.
        auto press = std::find_if(presses.begin(), presses.end(),
                                  [&](const Press& press) { return press.finger == touch.finger && !press.is_over; });
        // After a Reset, a finger that is still down has no press, and is ignored until it goes
        // down anew.
        if (press == presses.end())
            continue;
        event.finger = touch.finger;
        event.position = touch.position;
        event.movement = touch.movement;
        event.pressed_at = press->pressed_at;
        event.is_drag = press->is_drag;
        event.dragged = press->dragged;
        // A short tap may begin, move and end within one frame, so all three steps can follow each
        // other here.
        if (touch.just_begun)
            Begin(*press);
        if (touch.movement != Vec2(0))
            Move(*press);
        press->is_over = touch.just_ended;
        if (press->is_over)
            End(*press, touch.is_lost);
    }
    if (Input::Wheel() != 0)
        Tell<WheelHandler>(FindHandler<WheelHandler>(Topmost(Input::PointerPosition())),
                           [](WheelHandler& handler) { handler.OnWheel(Input::Wheel() * 0.1f); });
}

bool PointerEvents::IsTooSoon(Vec2 pixel) {
    SceneObject* topmost = Topmost(pixel);
    // Stricter than Begin: a quick second tap at the same place is too soon even for the same
    // taker.
    return IsSoonAfterLastTap(pixel, kDoubleTap) || IsTooSoonFor(topmost, TakerOfTaps(topmost), pixel);
}

int PointerEvents::TapsInTurn() {
    return taps_in_turn;
}

bool PointerEvents::IsDoubleTap() {
    // Also true for the third and each further one.
    return taps_in_turn > 1;
}

bool PointerEvents::IsOverInterface(int finger) {
    auto press =
        std::find_if(presses.begin(), presses.end(), [=](const Press& press) { return press.finger == finger; });
    return press != presses.end() && press->on_interface;
}

bool PointerEvents::IsOverInterface() {
    // While a finger is down, the answer from its beginning holds, wherever it has moved since.
    return presses.empty() ? Topmost(Input::PointerPosition()) != nullptr : presses.front().on_interface;
}

void PointerEvents::Reset() {
    // The handlers of these presses are not told that they have ended.
    presses.clear();
    last_tap = {};
    taps_in_turn = 0;
}
