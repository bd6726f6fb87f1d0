// Buttons that buy levels: of one attribute, as a talent has it, or of a building or a worker with all that rises
// along. A panel sets one up each time it opens, and keeps it active while it shows. scenes/kit/upgrades.h lays them
// out.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"

class CanvasGroupController;
class CombinedIdleAttribute;
class IdleAttribute;

// A layout may leave out whatever is not needed.
class IdleButton : public Component {
public:
    Ref<Button> _button;
    Ref<Label> _bonus_text, _cost_text, _value_diff_text, _value_curr_text, _value_label_text, _unlock_warning_text;
    Ref<Label> _value_curr_level_text, _description_text, _units_text, _units_text_2, _tool_tip_text;
    Ref<Image> _fill_image, _button_image, _currency_image;
    Ref<SceneObject> _unlock_warning;
    Ref<HoldButton> _tooltip_button;
    bool _use_tooltip = true;
    Ref<CanvasGroupController> _tooltip_canvas;
    NEEDS(_button, _cost_text, _fill_image, _button_image, _currency_image);

    Action<> on_details_updated;

    void Setup(const Callback<>& on_click, IdleAttribute* idle_attribute);
    bool has_price() const;  // the top level has none
    bool is_setup() const { return _is_setup; }
    void SetActive(bool active);  // while it is, it looks four times a second whether the money is there

    void Upgrade();
    void UpgradeFull();  // all that a tap does

    void UpdateDetails();
    void UpdateButtonActive();
    void UpdateButtonImage();
    void SetupTooltip(bool active);
    void SetUnlockWarningStatus(bool status);
    void SetUnlockWarningText(const std::string& warning);

private:
    IdleAttribute* _idle_attribute = nullptr;
    Callback<> _on_click;
    bool _is_setup = false;
};

// One row of a CombinedIdleButton: what a skill is worth, and what the next level adds.
class CombinedSubIdleButton : public Component {
public:
    Ref<Label> _action_text, _value_diff_text, _value_curr_text, _value_label_text, _tooltip_text;
    Ref<Image> _icon_image;
    Ref<HoldButton> _tooltip_button;
    NEEDS(_value_diff_text, _value_curr_text, _value_label_text, _icon_image, _tooltip_button);

    // The robust label is the attribute's name, the other one its unit.
    void Setup(IdleAttribute* idle_attribute, bool use_robust_label, bool use_label_with_icon,
               bool hide_deltas_of_zero);
    void UpdateDetails();
    void SetActive(bool active);

    void SetupTooltip();
    void ShowToolTip();
    void HideToolTip();

private:
    IdleAttribute* _idle_attribute = nullptr;
    bool _hide_deltas_of_zero = false;
};

// How far something else lets a level rise, and what the player is told once it is there.
struct ExternalMaxLevel {
    double value = 0;
    std::string text;
};

class CombinedIdleButton : public Component {
public:
    using GetMaxLevel = std::function<ExternalMaxLevel()>;  // empty: nothing limits it

    Ref<Button> _button, _button_max;
    Ref<Label> _action_text, _cost_text, _cost_max_text, _value_curr_level_text, _value_label_text, _overlay_text;
    Ref<Image> _fill_image, _currency_image, _currency_max_image;
    std::vector<Ref<CombinedSubIdleButton>> _sub_idle_buttons;
    Ref<SceneObject> _overlay;  // shown at the external limit
    Color _insufficient_cost_color{1, 0, 0, 1};
    NEEDS(_button, _button_max, _cost_text, _cost_max_text, _value_curr_level_text, _fill_image);

    // With combined costs each sub-attribute pays its own price too; else they rise for free.
    void Setup(const Callback<>& action_on_upgrade, IdleAttribute* level,
               const std::vector<IdleAttribute*>& idle_attributes, bool combine_costs, GetMaxLevel get_max_level = {},
               bool use_robust_labels = true, bool use_labels_with_icons = true);
    void Setup(const Callback<>& action_on_upgrade, const CombinedIdleAttribute* combined,
               GetMaxLevel get_max_level = {}, bool use_robust_labels = true, bool use_labels_with_icons = true);
    void SetActive(bool active);  // while it is, it looks every second whether the money has come

    bool IdleAttributeCanLevelUp() const;
    bool BelowExternalMaxLevel() const;
    bool CanLevelUp() const { return IdleAttributeCanLevelUp() && BelowExternalMaxLevel(); }
    bool CurrencyHasEnough() const;
    bool CurrencyHasEnoughMax() const;  // for the rest of the tier, as far as the external limit allows

    void Upgrade();
    void UpgradeMax();  // as long as the money lasts

    void UpdateDetails();
    void UpdateButtonDetails();
    void UpdateButtonMaxDetails();
    void UpdateSubButtons();
    void UpdateButtonActiveRoutine();
    void UpdateButtonActiveState();
    void UpdateButtonMaxActiveState();

protected:
    void Created() override { _default_text_color = _cost_text->color(); }

private:
    using Price = double (CombinedIdleButton::*)(const IdleAttribute&) const;

    double PriceOfNext(const IdleAttribute& attribute) const;
    double PriceOfAll(const IdleAttribute& attribute) const;
    bool CanPay(Price price) const;
    std::string PriceText(Price price) const;
    void SetClicks(Button& button, void (CombinedIdleButton::*upgrade)(), const Callback<>& action_on_upgrade);
    bool IsWaitingForMoney() const;
    Routine WaitForMoney();

    IdleAttribute* _level = nullptr;
    std::vector<IdleAttribute*> _idle_attributes;
    bool _combine_costs = false;
    GetMaxLevel _get_max_level;
    Routine _routine;
    Color _default_text_color{0, 0, 0, 1};
};
