/*
 * Moves the player between panels by tabs, bottom bar buttons and a row of pooled crumbs. A tapped
 * tab calls back into its group, which closes the old tab, opens the new one and then shows
 * itself. A tab's panel shown from elsewhere takes the same path through OnBeforeShow, and a flag
 * breaks the circle. A tab needs Setup before it can be selected, since that stores the callback.
 */
#include "ui/panels/tabs.h"

#include "ui/widgets/buttons.h"

// --- Tabs

void TabButton::Setup(const Callback<TabButton&>& on_tab_selected, bool selected) {
    _on_tab_selected = on_tab_selected;
    SetClick(*_button, this, &TabButton::SelectTab);
    _button->SetSelected(selected);
    _ignore_on_internal_call_to_on_before_show = false;
    // AddOnce lets Setup run again without a second call for each show.
    for (const Ref<CanvasGroupController>& panel : _canvas_group_controllers)
        panel->OnBeforeShow.AddOnce(this, &TabButton::OnBeforeShow);
}

void TabButton::SelectTab() {
    _on_tab_selected(*this);
    // Holds whatever the callback does with the button.
    _button->SetSelected(true);
}

void TabButton::SetActive(bool active, bool change_selected_status) {
    // Showing a panel raises OnBeforeShow, which would select this tab again and come back here
    // without end. Hiding doesn't raise it, so the flag stays off then.
    _ignore_on_internal_call_to_on_before_show = active;
    for (const Ref<CanvasGroupController>& panel : _canvas_group_controllers)
        panel->SetActive(active);
    if (change_selected_status)
        _button->SetSelected(active);
    _ignore_on_internal_call_to_on_before_show = false;
}

void TabButton::OnBeforeShow() {
    if (!_ignore_on_internal_call_to_on_before_show)
        SelectTab();
}

void TabGroupController::Started() {
    SetupTabs();
    _canvas_group_controller->OnBeforeShow.Add(this, &TabGroupController::OnBeforeShow);
    _canvas_group_controller->OnAfterHide.Add(this, &TabGroupController::OnHide);
}

void TabGroupController::SetupTabs() {
    for (const Ref<TabButton>& tab : _tabs)
        tab->Setup(Callback<TabButton&>(this, &TabGroupController::OpenTab), tab == _default_tab);
    // SelectTab rather than OpenTab: the default tab is made ready, but the group stays as it is.
    SelectTab(*_default_tab);
}

void TabGroupController::OpenTab(TabButton& tab) {
    // Selecting first clears _is_tab_hidden, so the group's OnBeforeShow has nothing left to do.
    SelectTab(tab);
    _canvas_group_controller->SetActive(true);
}

void TabGroupController::SelectTab(TabButton& tab) {
    // The old tab closes first. If it is the same tab, the other order would leave it closed.
    if (_currently_active_tab)
        _currently_active_tab->SetActive(false, true);
    _currently_active_tab = tab;
    _is_tab_hidden = false;
    tab.SetActive(true, true);
}

// Opened in another way than by a tab, the group would be empty.
void TabGroupController::OnBeforeShow() {
    if (_is_tab_hidden)
        SelectTab(*_currently_active_tab);
}

void TabGroupController::OnHide() {
    _is_tab_hidden = true;
    // The buttons keep their look, and _currently_active_tab stays set, so the next show can bring
    // that tab back.
    for (const Ref<TabButton>& tab : _tabs)
        tab->SetActive(false, false);
}

// --- The bottom bar

void MenuBarButton::Started() {
    _button->on_click.Add(this, &MenuBarButton::Toggle);
    _canvas_group_controller->OnAfterHide.Add(this, &MenuBarButton::OnAfterHideCallback);
    SetActive(_start_active);
}

void MenuBarButton::Setup(bool start_active) {
    _start_active = start_active;
    SetActive(start_active);
}

void MenuBarButton::SetActive(bool active) {
    _canvas_group_controller->SetActive(active);
    _button->SetSelected(active);
}

void MenuBarButton::Toggle() {
    // A tap on a selected button does nothing. Once the panel hides, OnAfterHide deselects the
    // button and it can open the panel again.
    if (!_button->selected())
        SetActive(true);
}

// --- Crumbs

void BreadcrumbController::Setup(std::string_view text, bool is_right_to_left, const Callback<>& on_click) {
    _text->SetText(text, is_right_to_left);
    _is_divider = false;
    EnableBackground(true);
    _button->SetEnabled(bool(on_click));
    SetClick(*_button, on_click);
}

void BreadcrumbController::SetupAsDivider(std::string_view text) {
    _text->SetText(text);
    _button->SetEnabled(false);
    // A pooled crumb may have been a link before, so both setups write the flag, the background
    // and the button.
    _is_divider = true;
    EnableBackground(false);
}

void BreadcrumbController::EnableBackground(bool status) {
    if (_background)
        _background->SetEnabled(status);
}

void BreadcrumbsManager::AddBreadcrumb(std::string_view text, bool is_right_to_left, const Callback<>& on_click) {
    // Every crumb but the first gets a divider ahead of it: two crumbs make three entries.
    if (!_breadcrumbs.empty() && _use_dividers && !AddDivider())
        return;
    if (BreadcrumbController* crumb = AddCrumb())
        crumb->Setup(text, is_right_to_left, on_click);
}

bool BreadcrumbsManager::AddDivider() {
    BreadcrumbController* divider = AddCrumb();
    if (divider)
        divider->SetupAsDivider(_divider_text);
    return divider;
}

BreadcrumbController* BreadcrumbsManager::AddCrumb() {
    auto* crumb = _pooler->Get<BreadcrumbController>();
    if (!crumb)
        return nullptr;
    _breadcrumbs.push_back(crumb);
    crumb->object().SetActive(true);
    // A reused object may lie anywhere among its siblings; at the end it matches its place in
    // _breadcrumbs.
    crumb->object().MoveToEnd();
    return crumb;
}

void BreadcrumbsManager::RemoveLastBreadcrumb() {
    RemoveLast();
    // From "Journal / Tulips" this takes "Tulips" and then "/". With a single crumb the second
    // call finds the list empty.
    if (_use_dividers)
        RemoveLast();
}

void BreadcrumbsManager::RemoveLast() {
    if (_breadcrumbs.empty())
        return;
    _pooler->Return(&_breadcrumbs.back()->object());
    _breadcrumbs.pop_back();
}

void BreadcrumbsManager::ResetBreadcrumbs() {
    _pooler->ReturnAll();
    _breadcrumbs.clear();
}
