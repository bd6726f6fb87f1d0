/*
 * Collects input as it arrives and lets it happen at the start of a frame, so what the game reads
 * stays the same until the next one. NextFrame first clears what lasted one frame, then takes the
 * waiting happenings in order until one would hide something that this frame has to show. That one
 * and all behind it wait, so their order is kept. The pointer is drawn from the touches: it goes
 * down with the first and up with the last.
 */
#include "engine/device/input.h"

#include <algorithm>

#include "engine/device/window.h"

namespace {

enum class Deed { kDown, kMove, kUp, kLiftAll, kWheel, kStroke };

struct Happening {
    Deed deed;
    int finger = Input::kMouse;
    Vec2 position{0};
    float notches = 0;
    Stroke stroke{};
};

std::vector<Happening> waiting;

Vec2 pointer{0};
float wheel = 0;
std::vector<Touch> touches;
std::vector<Stroke> strokes;

Touch* FindTouch(int finger) {
    for (Touch& touch : touches)
        if (touch.finger == finger)
            return &touch;
    return nullptr;
}

bool AnyTouch(bool Touch::*flag) {
    return std::any_of(touches.begin(), touches.end(), [=](const Touch& touch) { return touch.*flag; });
}
// False without touches, where all_of alone would say true.
bool AllTouches(bool Touch::*flag) {
    return !touches.empty() &&
           std::all_of(touches.begin(), touches.end(), [=](const Touch& touch) { return touch.*flag; });
}

// False when it would hide what the present frame already has to show.
bool Happen(Happening& happening) {
    bool begun = AnyTouch(&Touch::just_begun);
    bool ended = AnyTouch(&Touch::just_ended);
    Touch* touch = FindTouch(happening.finger);
    switch (happening.deed) {
        case Deed::kDown:
            // An ended touch stays in the list for its frame, so a new one must wait. Of a quick
            // double click, the first press and release share a frame and the second press comes
            // in the next.
            if (ended || wheel != 0 || !strokes.empty())
                return false;
            // A second press of a finger that is already down changes nothing.
            if (!touch)
                touches.push_back({happening.finger, happening.position, Vec2(0), true});
            return true;
        case Deed::kMove:
            // The place where a touch began or ended stays visible for its frame.
            if (touch && (touch->just_begun || touch->just_ended))
                return false;
            if (touch) {
                // Moves within a frame add up: from 10 to 14 to 11 gives 4 - 3 = 1.
                touch->movement += happening.position - touch->position;
                touch->position = happening.position;
            } else if (happening.finger == Input::kMouse) {
                pointer = happening.position;
            }
            return true;
        case Deed::kUp:
            // A lone touch may begin and end in one frame and then shows both. With more fingers
            // the end waits, or the new touch would be missed.
            if ((begun && touches.size() > 1) || wheel != 0)
                return false;
            if (touch)
                touch->just_ended = true;
            return true;
        case Deed::kLiftAll:
            if (begun || wheel != 0)
                return false;
            for (Touch& each : touches)
                each.just_ended = each.is_lost = true;
            return true;
        case Deed::kWheel:
            // Turns of the wheel may share a frame with each other and with strokes, but not with
            // a touch that begins or ends.
            if (begun || ended)
                return false;
            wheel += happening.notches;
            return true;
        case Deed::kStroke:
            if (begun || ended)
                return false;
            strokes.push_back(std::move(happening.stroke));
            return true;
    }
    return true;
}

}  // namespace

Vec2 Input::PointerPosition() {
    return pointer;
}
bool Input::PointerWentDown() {
    // A second finger that joins later is no new press, as the first is no longer just begun.
    return AllTouches(&Touch::just_begun);
}
bool Input::PointerIsHeld() {
    // With two fingers down and one lifted this stays true, and PointerWentUp stays false.
    return !touches.empty() && !AllTouches(&Touch::just_ended);
}
bool Input::PointerWentUp() {
    return AllTouches(&Touch::just_ended);
}
float Input::PointerMovement() {
    // A share of the window's width: 96 in a window 1920 wide is 0.05.
    return touches.empty() ? 0 : touches.front().movement.x / float(Window::Size().x);
}
float Input::Wheel() {
    return wheel;
}
const std::vector<Touch>& Input::Touches() {
    return touches;
}

bool Input::WentDown(Key key) {
    for (const Stroke& stroke : strokes)
        if (stroke.key == key && !stroke.is_repeat)
            return true;
    return false;
}
const std::vector<Stroke>& Input::Strokes() {
    return strokes;
}

void Input::PointerDown(Vec2 position, int finger) {
    waiting.push_back({Deed::kDown, finger, position});
}
void Input::PointerMove(Vec2 position, int finger) {
    waiting.push_back({Deed::kMove, finger, position});
}
void Input::PointerUp(int finger) {
    waiting.push_back({Deed::kUp, finger});
}
void Input::LiftAll() {
    waiting.push_back({Deed::kLiftAll});
}
void Input::TurnWheel(float notches) {
    waiting.push_back({.deed = Deed::kWheel, .notches = notches});
}
void Input::Press(Key key, bool is_repeat) {
    waiting.push_back({.deed = Deed::kStroke, .stroke = {key, "", is_repeat}});
}
void Input::Type(std::string_view text) {
    waiting.push_back({.deed = Deed::kStroke, .stroke = {Key::kText, std::string(text)}});
}

void Input::NextFrame() {
    // Ended touches go before new happenings come, so that the same finger can go down again.
    std::erase_if(touches, [](const Touch& touch) { return touch.just_ended; });
    for (Touch& touch : touches) {
        touch.just_begun = false;
        touch.movement = Vec2(0);
    }
    wheel = 0;
    strokes.clear();

    size_t done = 0;
    // The first one is never refused, as the marks, the wheel and the strokes were just cleared.
    // So the queue moves on in each frame.
    while (done < waiting.size() && Happen(waiting[done]))
        ++done;
    waiting.erase(waiting.begin(), waiting.begin() + ptrdiff_t(done));
    // Without touches the pointer stays where the last one left it, or where the mouse moved it.
    if (!touches.empty())
        pointer = touches.front().position;
}

// Unlike LiftAll, this forgets the touches without showing their end.
void Input::Reset() {
    waiting.clear();
    touches.clear();
    strokes.clear();
    wheel = 0;
    pointer = Vec2(0);
}
