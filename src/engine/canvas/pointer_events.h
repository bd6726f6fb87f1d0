// What fingers do to interface objects. An event goes to the topmost element under the finger that takes it, or else to
// the nearest object above that one in the tree which has a handler for it. All working handlers of that object get it.
//
// A tap may wander by a millimetre and a half. Whoever goes on has a drag, which goes to the nearest one that follows
// in this direction. Something that still rolls is only stopped: the finger may drag it on, and presses nothing.
//
// The second tap of a double tap is meant for what the first one has hit, and IsDoubleTap() tells whoever would undo
// that. If something else is there by now, a press so soon and so near presses nothing either, neither here nor in the
// world. More time to stop is given to whoever has tapped one thing again and again, or meets a question
// (CanvasGroup::asks), and the most to whoever taps on there without a pause. However long a frame takes, a tenth of a
// second of it counts: the player sees only at its end what has changed, and may have tapped at its beginning.
//
// Nor does a press count on something that has just opened by itself (CanvasGroup::interactable_from).
#pragma once

#include <vector>

#include "engine/core/vectors.h"

class SceneObject;

struct PointerEvent {
    int finger = 0;
    Vec2 position{0};  // pixels
    Vec2 movement{0};  // since the last frame
    Vec2 pressed_at{0};
    bool is_drag = false;
    bool is_over_pressed = false;    // what lies topmost under the finger belongs to whoever got the press
    SceneObject* dragged = nullptr;  // who gets the drag

    // What lies under the finger and takes it, the topmost first, each followed by those above it in the tree.
    std::vector<SceneObject*> ObjectsBelow() const;
};

// Components become handlers by deriving from these.

struct PressHandler {
    virtual void OnPointerDown(const PointerEvent&) {}
    // These come to whoever got the press, wherever the finger is now.
    virtual void OnPointerMove(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    // Somebody else takes the finger, a list that scrolls, say, or another window: no click will come. "Up" still does.
    virtual void OnPressLost(const PointerEvent&) {}
};

struct ClickHandler {
    // Pressed and let go on the same object, without a drag.
    virtual void OnClick(const PointerEvent&) = 0;
    // Asked at the press and again at the end, besides the groups above.
    virtual bool TakesClicks() const { return true; }
};

struct DragHandler {
    // At each press: it may become a drag. Those above in the tree hear of it too.
    virtual void OnInitializePotentialDrag(const PointerEvent&) {}
    // Asked when it does. If none follows in this direction, the nearest gets the drag.
    virtual bool Follows(Vec2) const { return true; }
    // It moves by itself, too fast for anybody to aim at what is on it.
    virtual bool IsRolling() const { return false; }
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) = 0;
    virtual void OnEndDrag(const PointerEvent&) {}
};

struct DropHandler {
    // Something was dragged here and let go. It learns of its end afterwards.
    virtual void OnDrop(const PointerEvent&) = 0;
};

struct WheelHandler {
    // About 0.1 for each notch, forward is positive.
    virtual void OnWheel(float amount) = 0;
};

namespace PointerEvents {

// Whether the interface has this finger, or the pointer: the mouse or the first finger. While one is down, the answer
// is that of the moment when it came down. One that came too soon is no more the world's than the interface's.
bool IsOverInterface(int finger);
bool IsOverInterface();

// What takes a finger at this pixel; none leaves it to the world.
SceneObject* Topmost(Vec2 pixel);

// Whether a press here would come too soon, as told above, or begin the second tap of a double tap.
bool IsTooSoon(Vec2 pixel);

// Of the taps that follow each other in the same place, each within a third of a second, the number of the one that
// ends in this frame. Whoever sells levels ignores the second alone: who taps on means it.
int TapsInTurn();

// Whether it is not the first. Whoever would undo what that one did, or take once more what is rare, does nothing then.
bool IsDoubleTap();

// Tells everybody what has happened since the last frame.
void Run();
void Reset();

}  // namespace PointerEvents
