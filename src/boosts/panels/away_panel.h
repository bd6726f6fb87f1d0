// The screen that welcomes the player back, with what the garden has done meanwhile.
#pragma once

#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class CanvasGroupController;
class FillBar;
class GameEvent;
class GameEventString;
class IdleMaturity;
class ObjectPoolerUI;
class SharedQuestSlots;
class TranslationData;

// One line of it.
class IdleIncomeItemPanel : public Component {
public:
    Ref<Label> _name, _description;
    NEEDS(_name, _description);

    void Setup(const std::string& name, const std::string& description);
};

class IdleIncomeUI : public Component {
public:
    Ref<Label> _title, _description, _fill_text, _earnings_text, _boost_gem_cost_text;
    Ref<Button> _close, _confirm, _confirm_boosted;
    GameEventString* _idle_income_interaction = nullptr;
    GameEvent* _out_of_premium_gems = nullptr;
    IdleMaturity* _idle_maturity = nullptr;
    Ref<FillBar> _fill_image;
    Ref<CanvasGroupController> _canvas_group_controller;
    TranslationData *_td_title = nullptr, *_td_description = nullptr, *_td_idle_boost_desc = nullptr;
    TranslationData *_td_lumen = nullptr, *_td_mature = nullptr;
    TranslationData *_td_renewable_quest = nullptr, *_td_available = nullptr, *_td_free = nullptr;
    Ref<ObjectPoolerUI> _object_pooler_ui_items;
    SharedQuestSlots* _shared_quest_slots = nullptr;
    NEEDS(_title, _description, _fill_text, _earnings_text, _boost_gem_cost_text, _close, _confirm, _confirm_boosted,
          _idle_income_interaction, _out_of_premium_gems, _idle_maturity, _fill_image, _canvas_group_controller,
          _td_idle_boost_desc, _td_lumen, _td_mature, _object_pooler_ui_items, _shared_quest_slots);

    // Also when the reward has been worked out: a world may take longer to load than the screen waits.
    void CheckForShowSoon();
    void CheckForShow();
    // Once in a scene.
    void Show();
    void Hide();
    void Confirm();
    void TryBoosted();

protected:
    void Started() override;

private:
    void UpdateFill();
    void PointToNoticeBoard();
    bool ShouldShowBoost(double percent_filled) const;
    void SetupNewItem(const std::string& text, const std::string& description);

    bool _is_setup = false;
};
