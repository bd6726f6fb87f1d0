// One choice out of several, in a list that opens over everything else.
#pragma once

#include <string>
#include <vector>

#include "engine/canvas/widget.h"

class Label;

class Dropdown : public Widget, public ClickHandler {
public:
    Dropdown();

    // All are replaced, and the first one is chosen. Nobody is told.
    const std::vector<std::string>& options() const { return options_; }
    void SetOptions(std::vector<std::string> options);
    // -1 is none.
    int index() const { return index_; }
    void SetIndex(int index);
    // Whoever has changed it.
    Event<int> on_change;

    // What the list looks like. Its texts are like the label.
    const Sprite* list_sprite = nullptr;
    const Sprite* option_sprite = nullptr;
    const Sprite* chosen_sprite = nullptr;
    Label& label() const { return *label_; }
    Event<Rectangle&> on_open;  // whoever wants to change the list before it shows

    void Open();
    void Close();

    bool TakesClicks() const override { return interactable(); }
    void OnClick(const PointerEvent&) override { Open(); }

private:
    void Disabled() override;
    void Choose(int index);
    void Show();

    std::vector<std::string> options_;
    int index_ = -1;
    Ref<Label> label_;
    Ref<SceneObject> list_;  // while it is open
};
