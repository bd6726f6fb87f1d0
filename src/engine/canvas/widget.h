// The base of all that players press, switch, drag or type into.
#pragma once

#include "engine/canvas/image.h"
#include "engine/canvas/pointer_events.h"
#include "engine/core/action.h"

enum class WidgetLook {
    kNormal,
    kHighlighted,  // held, but the finger has slid off
    kPressed,
    kSelected,
    kDisabled,
};

// Shown in place of the widget's own sprite while it has another look. Where one is missing, a selected widget shows
// the selected one, and others their own.
struct LookSprites {
    const Sprite* highlighted = nullptr;
    const Sprite* pressed = nullptr;
    const Sprite* selected = nullptr;
    const Sprite* disabled = nullptr;
};

// It shows a sprite for each of its looks; without any it is only a place to touch. It takes fingers at least over the
// size of a fingertip, however small it is drawn.
class Widget : public Image, public PressHandler {
public:
    static constexpr float kLeastTouch = 104;

    // Its own switch. The groups above can lock it too, which doesn't change its look.
    bool interactable() const { return interactable_; }
    void SetInteractable(bool interactable);
    bool IsUsable() const;

    // The chosen one of several, such as the open tab.
    bool selected() const { return selected_; }
    void SetSelected(bool selected);

    WidgetLook look() const { return look_; }
    Event<WidgetLook> on_look_change;
    const LookSprites& sprites() const { return sprites_; }
    void SetSprites(const LookSprites& sprites);
    const Sprite* ShownSprite() const;

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerMove(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPressLost(const PointerEvent& event) override;
    bool TakesPointerAt(Vec2 own_point) const override;
    void Draw(FlatBatch& batch) const override;

protected:
    // A finger that may use it is down on it, wherever it has moved to.
    bool is_held() const { return is_held_; }
    bool is_finger_over() const { return is_finger_over_; }
    void Disabled() override { SetHeld(false, false); }

private:
    void SetHeld(bool held, bool finger_over);
    void UpdateLook();

    bool interactable_ = true;
    bool selected_ = false;
    bool is_held_ = false;
    bool is_finger_over_ = false;
    WidgetLook look_ = WidgetLook::kNormal;
    LookSprites sprites_;
};
