// The pill that shows how much moonlight is left, and the card that says what it does.
#pragma once

#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"

class CanvasGroupController;
class GameEvent;
class ObjectPoolerUI;
class RestedXP;
class SharedBool;
class TranslationData;

// Number and visibility have separate sources: the number and the fill follow the currency, while
// _active_game_object follows the shared flag that RestedXP keeps up to date.
class RestedXPStatusPanel : public Component {
public:
    Ref<Label> _text;
    Ref<SceneObject> _active_game_object;  // shows while there is some
    Ref<Image> _sliced_fill_image;
    Ref<Button> _button;
    GameEvent* _show_rested_xp_info_panel = nullptr;
    SharedBool* _rested_xp_status = nullptr;
    RestedXP* _rested_xp = nullptr;
    NEEDS(_text, _active_game_object, _sliced_fill_image, _button, _show_rested_xp_info_panel, _rested_xp_status,
          _rested_xp);

    // The parameter is there to fit the currency's event and is not read; its default lets Started
    // call the method directly.
    void UpdateTextValue(double value = 0);
    void UpdateStatus();
    void ShowInfo();

protected:
    void Started() override;
    void Destroyed() override;
};

// The text is a key for RateOf and is not itself displayed.
struct RestedXPBoostInfo {
    const Sprite* icon = nullptr;
    std::string text;  // which rate: "compost", "lumen" or "maturity"
};

class RestedXPInfoPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    RestedXP* _rested_xp = nullptr;
    Ref<ObjectPoolerUI> _object_pooler_ui;  // of ImageTextPanel
    TranslationData* _td_rested_xp = nullptr;
    // Rows appear in this order. The list is not among the NEEDS, and when it is empty the card
    // shows just the stock.
    std::vector<RestedXPBoostInfo> _boosts;
    Ref<Label> _value_text;
    NEEDS(_canvas_group_controller, _rested_xp, _object_pooler_ui, _td_rested_xp, _value_text);

    void UpdateContent();
    void UpdateValue(double value = 0);
    // Paired with RemoveListener around the time that the card is visible.
    void AddListener();
    void RemoveListener();

protected:
    void Started() override;
    void Destroyed() override;

private:
    std::string RateOf(const std::string& key) const;
};
