/*
 * Fills rows with characters and keeps lists of such rows on pooled objects. Started makes a
 * list's pool, which has to exist before a row is asked for. The management and upgrade lists hand
 * all their rows back and build them anew from the active controllers before they show. The
 * purchase list also remembers which rows it has handed out, and reprices them while it is open.
 */
#include "workers/panels/npc_lists.h"

#include "economy/currency.h"
#include "economy/experience.h"
#include "economy/idle_attribute.h"
#include "engine/core/format.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "texts/workers.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"
#include "workers/npc_controllers.h"

namespace {

std::string StatLine(const TranslationData* name, const Stat& stat) {
    return Format("{0}: {1:N0}", name->text, stat.current_value());
}

}  // namespace

// --- Rows

void NPCRow::Setup(const Sprite* sprite, std::string_view name, std::string_view stat_1, std::string_view stat_2,
                   std::string_view stat_3, const Callback<>& on_click) {
    _icon->SetSprite(sprite);
    _name->SetText(name);
    // The first pair is spelled out because the list takes its element type from it; the braces
    // after it could not supply one.
    for (auto [label, text] : {std::pair(_stat_1, stat_1), {_stat_2, stat_2}, {_stat_3, stat_3}})
        if (label)
            label->SetText(text);
    SetClick(*_button, on_click);
}

void NPCRow::RefreshButton(std::string_view text, bool interactable) {
    _button_text->SetText(text);
    _button->SetInteractable(interactable);
}

// The character is stored first because ShowLevel reads him. The qualified Setup goes past an
// override such as the one in NPCUpgradePanel, and its empty strings wipe the stats that a reused
// row still holds. ShowLevel is virtual, so each kind of row writes the level in its own way.
void NPCRow::Show(NPCController& character, const Callback<>& on_click, std::string_view button_text) {
    _npc_controller = character;
    NPCRow::Setup(character.icon(), character.display_name(), "", "", "", on_click);
    _button_text->SetText(button_text);
    ShowLevel();
    character.xp_system->action_on_level_up.AddOnce(this, &NPCRow::ShowLevel);
}

void NPCManagePanel::Setup(NPCController& character, const Callback<>& on_click, std::string_view button_text) {
    Show(character, on_click, button_text);
    // Has to follow Show, which blanks all three stats.
    _stat_2->SetText(StatLine(td_npc_speed, *character.stats_controller->speed));
}

NPCController* NPCManagePanel::npc_controller() const {
    return _npc_controller;
}

void NPCUpgradePanel::Setup(NPCController& character, const Callback<>& on_click, std::string_view button_text) {
    Show(character, on_click, button_text);
    // Written on every setup, yes or no, so that a reused row does not keep the state it had for
    // somebody else.
    _button->SetInteractable(character.template_()->can_upgrade);
}

void NPCUpgradePanel::ShowLevel() {
    _lvl_text->SetText(Format(td_npc_level->text, _npc_controller->xp_system->curr_level()));
}

// Without a character there is no level to read, so the label is emptied; the base class does not
// know of it.
void NPCUpgradePanel::Setup(const Sprite* sprite, std::string_view name, std::string_view stat_1,
                            std::string_view stat_2, std::string_view stat_3, const Callback<>& on_click) {
    NPCRow::Setup(sprite, name, stat_1, stat_2, stat_3, on_click);
    _lvl_text->SetText("");
}

void NPCAssignRow::Setup(NPCWorkerController& worker, std::string_view assigned_text, const Callback<>& on_click,
                         std::string_view button_text) {
    Show(worker, on_click, button_text);
    _stat_1->SetText(StatLine(td_npc_speed, *worker.stats_controller->speed));
    _stat_2->SetText(StatLine(td_npc_stamina, *worker.stats_controller->stamina));
    _stat_3->SetText(assigned_text);
    // With an empty action the row still shows, but its button cannot be pressed.
    _button->SetInteractable(bool(on_click));
}

void NPCAssignRow::ShowLevel() {
    const XPSystemWorld& experience = *_npc_controller->xp_system;
    _level->SetText(Format("{0}", experience.curr_level()));
    _level_image->SetColor(experience.GetColor());
}

// --- Lists

void NPCList::MakePool(const Template* row) {
    _object_pooler_ui = object().Add<ObjectPoolerUI>();
    _object_pooler_ui->Setup(row, _content_transform);
}

// A pooled row may still sit where it was last used. Moving it to the end makes the order of the
// calls the order on screen.
SceneObject& NPCList::AddRow() {
    SceneObject& row = *_object_pooler_ui->Get();
    row.MoveToEnd();
    row.SetActive(true);
    return row;
}

void NPCManagementPanel::Started() {
    MakePool(_npc_manage_panel_template_object);
    // The rows are built just before the panel shows. Somebody who joins while it is open appears
    // at the next refresh.
    _canvas_group_controller->OnBeforeShow.Add(this, &NPCManagementPanel::RefreshNPCList);
}

void NPCManagementPanel::RefreshNPCList() {
    // Without this, every refresh would add the same characters a second time.
    _object_pooler_ui->ReturnAll();
    _discovered_text->SetText(Format(td_npc_discovered->text, _active_npc_controllers->value.Count()));
    for (NPCController* character : _active_npc_controllers->value)
        AddToNPCList(*character);
}

void NPCManagementPanel::AddToNPCList(NPCController& character) {
    AddRow().Get<NPCManagePanel>()->Setup(character, {}, td_npc_manage->text);
}

void NPCUpgradePanelManager::Started() {
    MakePool(_npc_upgrade_panel_template_object);
    _canvas_group_controller->OnBeforeShow.Add(this, &NPCUpgradePanelManager::UpdateNPCList);
}

void NPCUpgradePanelManager::SetActive(bool active) {
    _canvas_group_controller->SetActive(active);
}

// Each button's callback carries its own character, so one handler serves all the rows.
void NPCUpgradePanelManager::UpdateNPCList() {
    _object_pooler_ui->ReturnAll();
    for (Ref<NPCController> character : _active_npc_controllers->value)
        AddRow().Get<NPCUpgradePanel>()->Setup(
            *character, {this, &NPCUpgradePanelManager::ShowNPCDetailsPanel, character}, td_npc_upgrade->text);
}

// Only raises the event, with the character as its payload; opening the details is up to whoever
// listens.
void NPCUpgradePanelManager::ShowNPCDetailsPanel(NPCController* character) {
    _show_npc_details_panel->Raise(name(), character);
}

// The close button is bound to SetActive with false. RefreshNPCList comes last because it uses the
// pool.
void NPCPurchasePanelManager::Started() {
    SetClick(*_close_button, this, &NPCPurchasePanelManager::SetActive, false);
    SetClick(*_refresh_npc_button, this, &NPCPurchasePanelManager::PayToRefreshList);
    MakePool(_npc_purchase_panel_template_object);
    RefreshNPCList(_refresh_num);
}

void NPCPurchasePanelManager::SetActive(bool active) {
    _canvas_group_controller->SetActive(active);
    // Stopped whether the panel opens or closes, so opening it twice does not leave two routines
    // running.
    _refresh_routine.Stop();
    if (!active)
        return;
    // Sets the prices at once; the routine then repeats it every 0.1 seconds, as the currency may
    // change while the panel is open.
    RefreshNPCsInList();
    _refresh_routine = RoutineHelpers::DoEvery(this, 0.1f, [this] { RefreshNPCsInList(); });
}

void NPCPurchasePanelManager::RefreshNPCList(int) {
    _object_pooler_ui->ReturnAll();
    // Emptied together with the pool: a row that has gone back must not stay listed, or
    // RefreshNPCsInList would go on writing to it.
    _curr_active_npc_purchase_panels.clear();
    _refresh_text->SetText(Format("{0:N0}", _refresh_cost));
}

void NPCPurchasePanelManager::RefreshNPCsInList() {
    // All rows show the same price, that of the next hire. At 120, each reads 120, and its button
    // works only if the currency has enough.
    const double price = _ia_worker_purchase->next_cost();
    for (NPCPurchasePanel* row : _curr_active_npc_purchase_panels)
        row->RefreshButton(Format("{0:N0}", price), _currency->Enough(price));
}

void NPCPurchasePanelManager::PayToRefreshList() {
    // If the purchase fails, the present rows stay as they are.
    if (_currency->Purchase(double(_refresh_cost)))
        RefreshNPCList(_refresh_num);
}

// Lists the row before handing it out, so that the next pass of RefreshNPCsInList prices it too.
NPCPurchasePanel& NPCPurchasePanelManager::AddToNPCList() {
    return *_curr_active_npc_purchase_panels.emplace_back(AddRow().Get<NPCPurchasePanel>());
}

void NPCPurchasePanelManager::ReturnToPooler(NPCPurchasePanel& row) {
    // Leaves the list before the pool takes it back, by the same rule as in RefreshNPCList.
    std::erase(_curr_active_npc_purchase_panels, &row);
    _object_pooler_ui->Return(&row.object());
}
