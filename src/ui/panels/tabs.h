// Ways from one panel to another: tabs, the buttons of the bottom bar, and crumbs.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "framework/object_pools.h"
#include "ui/panels/panels.h"

// Opens its panels. However else one of them is opened, its tab becomes the chosen one.
class TabButton : public Component {
public:
    Ref<Button> _button;                                                // selected while the tab is the chosen one
    std::vector<Ref<CanvasGroupController>> _canvas_group_controllers;  // in no other tab
    NEEDS(_button);

    void Setup(const Callback<TabButton&>& on_tab_selected, bool selected);
    void SelectTab();
    void SetActive(bool active, bool change_selected_status);

private:
    void OnBeforeShow();

    Callback<TabButton&> _on_tab_selected;
    bool _ignore_on_internal_call_to_on_before_show = false;
};

// One tab of a row is chosen. It stays so while the group is closed.
class TabGroupController : public Component {
public:
    std::vector<Ref<TabButton>> _tabs;
    Ref<TabButton> _default_tab;
    Ref<CanvasGroupController> _canvas_group_controller;  // around all of it
    NEEDS(_default_tab, _canvas_group_controller);

    void SetupTabs();
    void SelectTab(TabButton& tab);
    // The group, too.
    void OpenTab(TabButton& tab);

protected:
    void Started() override;

private:
    void OnBeforeShow();
    void OnHide();

    Ref<TabButton> _currently_active_tab;
    bool _is_tab_hidden = false;
};

// Opens a panel, and stands out until that is closed, which is the panel's own affair.
class MenuBarButton : public Component {
public:
    Ref<Button> _button;  // selected while the panel is open
    Ref<CanvasGroupController> _canvas_group_controller;
    bool _start_active = false;
    NEEDS(_button, _canvas_group_controller);

    // Whether its panel is open at first; after the start it is opened or closed now.
    void Setup(bool start_active);
    void Toggle();
    void SetActive(bool active);

protected:
    void Started() override;

private:
    void OnAfterHideCallback() { _button->SetSelected(false); }
};

// In no scene: the game uses Hud.
class MenuBarPanel : public Component {
public:
    std::vector<Ref<MenuBarButton>> _menu_bar_buttons;
};

// --- Where the player is: "Journal / Tulips / Tulip V"

class BreadcrumbController : public Component {
public:
    Ref<Label> _text;
    Ref<Button> _button;  // only a place to touch
    Ref<Image> _background;
    NEEDS(_text, _button);

    bool is_divider() const { return _is_divider; }

    // Without an action it can't be touched.
    void Setup(std::string_view text, bool is_right_to_left, const Callback<>& on_click);
    void SetupAsDivider(std::string_view text);
    void EnableBackground(bool status);

private:
    bool _is_divider = false;
};

class BreadcrumbsManager : public Component {
public:
    std::string _divider_text = "/";
    bool _use_dividers = true;
    Ref<ObjectPoolerUI> _pooler;  // of crumbs; dividers are crumbs too
    NEEDS(_pooler);

    void AddBreadcrumb(std::string_view text, bool is_right_to_left, const Callback<>& on_click = {});
    // False when the pool has no crumbs.
    bool AddDivider();
    void RemoveLastBreadcrumb();
    void ResetBreadcrumbs();

private:
    BreadcrumbController* AddCrumb();
    void RemoveLast();

    std::vector<Ref<BreadcrumbController>> _breadcrumbs;
};
