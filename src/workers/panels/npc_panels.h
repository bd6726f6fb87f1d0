// What a tap on a character brings up: a worker's details, the offer to take a lost one in, the shopkeeper's words.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/tween.h"
#include "input/tap_routing.h"
#include "workers/npc_controllers.h"

class CanvasGroupController;
class CombinedIdleButton;
class FillBar;
class NPCFocusBoostTapPanel;
class XPSystemUIBar;
struct ExternalMaxLevel;

// One of these serves the lost, another everybody else.
class NPCInteractionManager : public SceneObjectInteractionManager<NPCController> {
public:
    bool _is_lost = false;

    bool IsInteractionAllowed(NPCController& character) override { return character.is_lost() == _is_lost; }
    const Sprite* GetSprite(NPCController& character) override { return character.icon(); }
    void HandleObjectTapped(NPCController& character, const InteractionModeAction& action) override;
};

class NPCDetailsPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Image> _image;
    Ref<Label> _name, _state_display;
    Ref<Label> _stat_1, _stat_2, _stat_3;  // how fast he walks and works, and how strong he is
    Ref<FillBar> _fill_bar;                // stamina
    Ref<Label> _fill_bar_label;
    Ref<XPSystemUIBar> _xp_system_ui_bar;
    Ref<SceneObject> _upgrade_section;
    Ref<CombinedIdleButton> _combined_idle_button;
    Ref<NPCFocusBoostTapPanel> _focus_boost_tap_panel;
    TranslationData* _td_increase_level = nullptr;  // when he must learn more before his next level can be bought
    GameEvent* _npc_upgraded_analytics = nullptr;
    NEEDS(_canvas_group_controller, _image, _name, _state_display, _stat_1, _stat_2, _stat_3, _fill_bar,
          _fill_bar_label, _xp_system_ui_bar, _upgrade_section, _combined_idle_button, _focus_boost_tap_panel,
          _td_increase_level, _npc_upgraded_analytics);

    // What is no worker is ignored.
    void ShowWithStats(const Payload& character);
    void UpdateText();
    void UpdateStaminaDisplay();
    void UpdateStateText();
    void UpdateXPBar();
    void SetupButtons();
    ExternalMaxLevel GetMaxUpgradeLevel() const;
    // One has been bought.
    virtual void LevelUp();
    void BeforeHide();

protected:
    void Started() override;

private:
    bool can_upgrade() const { return _npc_worker_controller->template_()->can_upgrade; }
    void SubscribeToEvents();
    void UnsubscribeFromEvents();

    Ref<NPCWorkerController> _npc_worker_controller;
};

class LostNPCRecruitPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Image> _image;
    Ref<Label> _name, _description;  // of the deed
    Ref<Label> _words;               // his own
    Ref<Button> _recruit_button;
    TranslationData* _td_recruit = nullptr;
    NEEDS(_canvas_group_controller, _image, _name, _description, _words, _recruit_button, _td_recruit);

    void Setup();
    // What is no worker is ignored.
    void ShowPanelForNPC(const Payload& character);
    void UpdateContents();
    void Recruit();

protected:
    void Started() override { Setup(); }

private:
    Ref<NPCWorkerController> _npc_worker_controller;
};

// A character's name, and one of his lines letter by letter.
class NPCTextDisplay : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Label> _name, _content;
    NEEDS(_canvas_group_controller, _name, _content);

    // What is no character is ignored.
    void Show(const Payload& character);
    void UpdateContent(std::string_view name, std::string content);
    void SetActive(bool active);
    void Hide() { SetActive(false); }

private:
    Tween _typing;
};
