// Lists of characters and their rows: all who are in the garden, their levels, and those who might move into a house.
#pragma once

#include <string_view>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"
#include "ui/widgets/fill_bars.h"

class CanvasGroupController;
class Currency;
class GameEventData;
class IdleAttribute;
class NPCController;
class NPCControllers;
class NPCWorkerController;
class ObjectPoolerUI;
class Template;

// A gauge for one of a character's stats.
// In no scene: the game uses SlicedFillImageUI.
class NPCFillImageUI : public FillImageUI {
public:
    void UpdateUI(float current, float maximum) { Setup(current, maximum); }
};

// A picture, a name, up to three lines and a button.
class NPCRow : public Component {
public:
    Ref<Image> _icon;
    Ref<Label> _name;
    Ref<Label> _stat_1, _stat_2, _stat_3;  // a layout may leave them out
    Ref<Button> _button;
    Ref<Label> _button_text;
    NEEDS(_icon, _name, _button, _button_text);

    // For somebody who is not in the garden.
    virtual void Setup(const Sprite* sprite, std::string_view name, std::string_view stat_1, std::string_view stat_2,
                       std::string_view stat_3, const Callback<>& on_click);
    void RefreshButton(std::string_view text, bool interactable);

protected:
    void Show(NPCController& character, const Callback<>& on_click, std::string_view button_text);
    // Also when he reaches the next one.
    virtual void ShowLevel() {}

    Ref<NPCController> _npc_controller;
};

class NPCManagePanel : public NPCRow {
public:
    NEEDS(_stat_2);

    using NPCRow::Setup;
    void Setup(NPCController& character, const Callback<>& on_click, std::string_view button_text);
    NPCController* npc_controller() const;
};

class NPCUpgradePanel : public NPCRow {
public:
    Ref<Label> _lvl_text;
    NEEDS(_lvl_text);

    void Setup(NPCController& character, const Callback<>& on_click, std::string_view button_text);
    void Setup(const Sprite* sprite, std::string_view name, std::string_view stat_1, std::string_view stat_2,
               std::string_view stat_3, const Callback<>& on_click) override;

private:
    void ShowLevel() override;
};

class NPCAssignRow : public NPCRow {
public:
    Ref<Image> _level_image;
    Ref<Label> _level;
    NEEDS(_level_image, _level, _stat_1, _stat_2, _stat_3);

    using NPCRow::Setup;
    // The action may be empty.
    void Setup(NPCWorkerController& worker, std::string_view assigned_text, const Callback<>& on_click,
               std::string_view button_text);

private:
    void ShowLevel() override;
};

// In no scene: the game uses LostNPCRecruitPanel.
class NPCPurchasePanel : public NPCRow {};

// A panel whose rows come from a pool.
class NPCList : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<SceneObject> _content_transform;
    NEEDS(_canvas_group_controller, _content_transform);

protected:
    void MakePool(const Template* row);
    // Awake, below the others.
    SceneObject& AddRow();

    Ref<ObjectPoolerUI> _object_pooler_ui;
};

class NPCManagementPanel : public NPCList {
public:
    const Template* _npc_manage_panel_template_object = nullptr;
    NPCControllers* _active_npc_controllers = nullptr;
    Ref<Label> _discovered_text;
    NEEDS(_npc_manage_panel_template_object, _active_npc_controllers, _discovered_text);

    void RefreshNPCList();
    void AddToNPCList(NPCController& character);

protected:
    void Started() override;
};

class NPCUpgradePanelManager : public NPCList {
public:
    const Template* _npc_upgrade_panel_template_object = nullptr;
    NPCControllers* _active_npc_controllers = nullptr;
    GameEventData* _show_npc_details_panel = nullptr;
    NEEDS(_npc_upgrade_panel_template_object, _active_npc_controllers, _show_npc_details_panel);

    void SetActive(bool active);
    void Refresh() { UpdateNPCList(); }
    void UpdateNPCList();
    void ShowNPCDetailsPanel(NPCController* character);

protected:
    void Started() override;
};

// Workers for hire. The game offers none: all are found in the garden.
// In no scene: the game uses LostNPCRecruitPanel.
class NPCPurchasePanelManager : public NPCList {
public:
    const Template* _npc_purchase_panel_template_object = nullptr;
    Ref<Button> _close_button, _refresh_npc_button;
    Ref<Label> _refresh_text;
    IdleAttribute* _ia_worker_purchase = nullptr;  // the price of the next one
    Currency* _currency = nullptr;
    float _refresh_cost = 50;
    int _refresh_num = 5;
    NEEDS(_npc_purchase_panel_template_object, _close_button, _refresh_npc_button, _refresh_text, _ia_worker_purchase,
          _currency);

    void SetActive(bool active);
    void RefreshNPCList(int count);
    // Their prices, and who can be paid.
    void RefreshNPCsInList();
    void PayToRefreshList();
    // An empty row, for whoever has an offer.
    NPCPurchasePanel& AddToNPCList();
    void ReturnToPooler(NPCPurchasePanel& row);

protected:
    void Started() override;

private:
    std::vector<Ref<NPCPurchasePanel>> _curr_active_npc_purchase_panels;
    Routine _refresh_routine;
};
