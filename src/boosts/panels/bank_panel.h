// The bank's screen, and the button at the edge that says that it was full.
#pragma once

#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class CanvasGroupController;
class FillBar;
class GameEvent;
class GameEventString;
class IdleIncomeBankManager;

class IdleIncomeBankUI : public Component {
public:
    Ref<Label> _title, _fill_text, _info_text, _gems_text, _earnings_text, _gems_boosted_text, _boost_gem_cost_text;
    Ref<Label> _room_text;  // warns of jars that can't hold it all
    Ref<Label> _confirm_text;
    Ref<Button> _close, _confirm, _confirm_boosted, _sidebar_button;
    GameEventString* _idle_income_interaction = nullptr;
    GameEvent* _out_of_premium_gems = nullptr;
    IdleIncomeBankManager* _idle_income_manager = nullptr;
    std::string _analytics_key = "idle_income";
    Ref<FillBar> _fill_image;
    Ref<CanvasGroupController> _canvas_group_controller, _sidebar_canvas_group_controller;
    NEEDS(_title, _fill_text, _info_text, _gems_text, _earnings_text, _gems_boosted_text, _boost_gem_cost_text,
          _room_text, _confirm_text, _close, _confirm, _confirm_boosted, _sidebar_button, _idle_income_interaction,
          _out_of_premium_gems, _idle_income_manager, _fill_image, _canvas_group_controller,
          _sidebar_canvas_group_controller);

    void Show();
    void Hide();
    void Confirm();
    void TryBoosted();
    void UpdateSidebarCanvas();

protected:
    void Started() override;

private:
    // The plants go on filling the jars while the screen is open.
    void WatchRoom(bool is_open);
    void ShowRoom(double in_jars = 0);
    bool GemsBuySomething() const;
    void Tell(const char* what) const;
};
