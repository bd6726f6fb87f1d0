// The screens that welcome the player back: with what the garden has done meanwhile, and with the moonlight.
#pragma once

#include <string>

#include "boosts/panels/welcome_back.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class AwayReward;
class FillBar;
class GameEvent;
class GameEventString;
class IdleMaturity;
class ObjectPoolerUI;
class RestedXP;
class SharedBool;
class SharedQuestSlots;
class SharedWeeklyQuestData;
class TranslationData;

// One line of them.
class IdleIncomeItemPanel : public Component {
public:
    Ref<Label> _name, _description;
    NEEDS(_name, _description);

    void Setup(const std::string& name, const std::string& description);
};

class AwayRewardPanel : public ReturnScreen {
public:
    Ref<Label> _description, _fill_text, _earnings_text, _boost_gem_cost_text;
    Ref<Label> _room_text;  // what a plain collection pays, where that is not all of it
    TranslationData* _td_room = nullptr;
    Ref<Button> _close, _confirm, _confirm_boosted;
    GameEventString* _idle_income_interaction = nullptr;
    GameEvent* _out_of_premium_gems = nullptr;
    Ref<FillBar> _fill_image;
    TranslationData* _td_idle_boost_desc = nullptr;
    TranslationData *_td_renewable_quest = nullptr, *_td_available = nullptr, *_td_free = nullptr;
    TranslationData* _td_notice_board = nullptr;  // heads the row of an empty slot
    Ref<ObjectPoolerUI> _object_pooler_ui_items;
    SharedQuestSlots* _shared_quest_slots = nullptr;
    SharedWeeklyQuestData* _weekly_quest_data = nullptr;
    SharedBool* _darkmode_enabled = nullptr;
    NEEDS(_description, _fill_text, _earnings_text, _boost_gem_cost_text, _close, _confirm, _confirm_boosted,
          _idle_income_interaction, _out_of_premium_gems, _fill_image, _canvas_group_controller, _td_idle_boost_desc,
          _object_pooler_ui_items, _shared_quest_slots, _weekly_quest_data, _darkmode_enabled, _room_text, _td_room);

    void CheckForShow() override;
    // Once in a scene.
    void Show();
    void Hide();
    void Close();  // without collecting
    void Confirm();
    void TryBoosted();

protected:
    void Started() override;

    virtual AwayReward& reward() const = 0;
    // Its own texts, and the lines after the first.
    virtual void ShowMore(bool with_boost) = 0;
    virtual std::string reward_name() const = 0;
    void SetupNewItem(const std::string& text, const std::string& description);
    // "+120 (240)"
    std::string Gain(const std::string& plain, const std::string& boosted, bool with_boost) const;

private:
    void UpdateFill();
    // The garden goes on while the screen is open.
    void WatchRoom(bool is_open);
    void ShowRoom(double change = 0);
    bool ShouldShowBoost(double percent_filled) const;
    void PointToNoticeBoard();

    bool _is_setup = false;
};

class IdleIncomeUI : public AwayRewardPanel {
public:
    IdleMaturity* _idle_maturity = nullptr;
    Ref<Label> _title;
    TranslationData *_td_title = nullptr, *_td_description = nullptr, *_td_lumen = nullptr, *_td_mature = nullptr;
    NEEDS(_idle_maturity, _title, _td_lumen, _td_mature);

private:
    AwayReward& reward() const override;
    std::string reward_name() const override;
    void ShowMore(bool with_boost) override;
};

class RestedXPPanel : public AwayRewardPanel {
public:
    RestedXP* _rested_xp = nullptr;
    Ref<Label> _time_played_text;
    TranslationData* _td_rested_xp = nullptr;
    NEEDS(_rested_xp, _time_played_text, _td_rested_xp);

private:
    AwayReward& reward() const override;
    std::string reward_name() const override;
    void ShowMore(bool with_boost) override;
};
