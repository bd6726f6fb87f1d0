// What the player's fingers, mouse and keys do, as the game reads it every frame. The mouse is a finger.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/vectors.h"

enum class Key {
    kBack,  // the phone's back key; escape on a keyboard
    kSpace,
    kEnter,
    kBackspace,
    kDelete,
    kLeft,
    kRight,
    kHome,
    kEnd,
    kText,  // not one key: something was typed
};

struct Stroke {
    Key key;
    std::string text;        // of kText
    bool is_repeat = false;  // the key is only still held
};

struct Touch {
    int finger;
    Vec2 position;
    Vec2 movement{0};  // since the last frame
    bool just_begun = false;
    bool just_ended = false;  // gone in the next frame
    bool is_lost = false;     // it ended since the window lost it: that was no tap
};

// While one lives, what happens is the player's doing: a panel that opens then takes his taps at once. Fingers and keys
// are answered within one.
class PlayersDeed {
public:
    explicit PlayersDeed(bool is_his = true) : is_his_(is_his) { going_on_ += is_his_; }
    ~PlayersDeed() { going_on_ -= is_his_; }
    PlayersDeed(const PlayersDeed&) = delete;
    PlayersDeed& operator=(const PlayersDeed&) = delete;

    static bool IsGoingOn() { return going_on_ > 0; }

private:
    static inline int going_on_ = 0;
    const bool is_his_;
};

// All places are in pixels from the lower left corner of the window.
namespace Input {

inline constexpr int kMouse = -1;

// --- Stays as it is for a whole frame

// The mouse, or the first finger that is down.
Vec2 PointerPosition();
bool PointerWentDown();
bool PointerIsHeld();
bool PointerWentUp();
// While it is held: to the right, in widths of the screen.
float PointerMovement();
// In notches, forward is positive.
float Wheel();

// A pressed mouse is one of them. The one that began first comes first.
const std::vector<Touch>& Touches();

bool WentDown(Key key);
// Everything typed, in order, for text fields.
const std::vector<Stroke>& Strokes();

// --- What the window or a test's hands do. The game sees it in the next frame.

// What would hide something else in the same frame, or come before it, waits for the next one. So each touch is seen to
// begin where it began, and then to move. Only a tap may begin and end in one frame, or fast ones would be heard late.
void PointerDown(Vec2 position, int finger = kMouse);
void PointerMove(Vec2 position, int finger = kMouse);
void PointerUp(int finger = kMouse);
void LiftAll();
void TurnWheel(float notches);
void Press(Key key, bool is_repeat = false);
void Type(std::string_view text);

// Begins a frame.
void NextFrame();
void Reset();

}  // namespace Input
