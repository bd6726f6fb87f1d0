/*
 * Decides what a tap on a character leads to, and fills the panels for details, recruiting and
 * speech. Each panel casts the payload it is given and returns early on the wrong kind. The
 * details and recruiting panels then keep the worker, and most of their methods use him unchecked,
 * so showing comes first. The details panel follows its worker's events from ShowWithStats until
 * it hides, and redraws only the part that changed.
 */
#include "workers/panels/npc_panels.h"

#include "economy/experience.h"
#include "economy/idle_attribute.h"
#include "economy/panels/experience_bars.h"
#include "economy/panels/upgrade_buttons.h"
#include "engine/canvas/canvas_tweens.h"
#include "engine/core/format.h"
#include "framework/event_channels.h"
#include "texts/workers.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"
#include "workers/panels/focus_panels.h"
#include "workers/states.h"

// Whoever is no worker handles the click himself, lost or not. A worker is announced only by the
// manager whose _is_lost matches his state: a lost one passes where it is true and is dropped
// where it is false.
void NPCInteractionManager::HandleObjectTapped(NPCController& character, const InteractionModeAction& action) {
    if (!dynamic_cast<NPCWorkerController*>(&character))
        character.HandleClick();
    else if (IsInteractionAllowed(character))
        Announce(&character, action);
}

// --- Details

void NPCDetailsPanel::Started() {
    // Tied to the canvas group, so the clean-up runs whoever closes the panel.
    _canvas_group_controller->OnBeforeHide.Add(this, &NPCDetailsPanel::BeforeHide);
}

void NPCDetailsPanel::ShowWithStats(const Payload& character) {
    auto* worker = character.As<NPCWorkerController>();
    if (!worker)
        return;
    // The panel may go straight from one worker to the next without hiding. The old one has to be
    // let go while the pointer still leads to him, or his events would go on redrawing this panel.
    UnsubscribeFromEvents();
    _npc_worker_controller = worker;
    _focus_boost_tap_panel->Show(*worker);
    SubscribeToEvents();
    _canvas_group_controller->SetActive(true);
    UpdateText();
    SetupButtons();
}

// Afterwards no worker is held, so the update methods must not be called before the next
// ShowWithStats.
void NPCDetailsPanel::BeforeHide() {
    UnsubscribeFromEvents();
    _focus_boost_tap_panel->Hide();
    if (_combined_idle_button->object().awake())
        _combined_idle_button->SetActive(false);
}

void NPCDetailsPanel::SubscribeToEvents() {
    NPCWorkerController& worker = *_npc_worker_controller;
    worker.fsm_controller->state_updated.Add(this, &NPCDetailsPanel::UpdateStateText);
    worker.stats_controller->stamina->on_has_changed.Add(this, &NPCDetailsPanel::UpdateStaminaDisplay);
    // The experience of somebody who cannot be upgraded is not shown, so it is not followed
    // either.
    if (!can_upgrade())
        return;
    worker.xp_system->action_on_change.Add(this, &NPCDetailsPanel::UpdateXPBar);
    // A new experience level raises the ceiling for bought levels, so the buttons are set up
    // again.
    worker.xp_system->action_on_level_up.Add(this, &NPCDetailsPanel::SetupButtons);
}

// Clears the pointer first, so a second call does nothing. The experience handlers are removed
// without asking can_upgrade, which would read the pointer just cleared.
void NPCDetailsPanel::UnsubscribeFromEvents() {
    NPCWorkerController* worker = std::exchange(_npc_worker_controller, nullptr);
    if (!worker)
        return;
    worker->fsm_controller->state_updated.Remove(this, &NPCDetailsPanel::UpdateStateText);
    worker->stats_controller->stamina->on_has_changed.Remove(this, &NPCDetailsPanel::UpdateStaminaDisplay);
    worker->xp_system->action_on_change.Remove(this, &NPCDetailsPanel::UpdateXPBar);
    worker->xp_system->action_on_level_up.Remove(this, &NPCDetailsPanel::SetupButtons);
}

void NPCDetailsPanel::UpdateText() {
    const NPCWorkerController& worker = *_npc_worker_controller;
    const StatsController& stats = *worker.stats_controller;
    _image->SetSprite(worker.icon());
    _name->SetText(worker.display_name());
    // The usual speed stands in brackets: 3.5 now against a default of 3 reads "3.5 (3.0)".
    _stat_1->SetText(Format("<b>{0}</b>: {1:N1} ({2:N1})", td_npc_speed->text, stats.speed->current_value(),
                            stats.speed->default_value()));
    _stat_2->SetText(Format("<b>{0}</b>: {1:N1}", td_npc_action_speed->text, stats.speed_action->current_value()));
    _stat_3->SetText(Format("<b>{0}</b>: {1:N1}", td_npc_strength->text, stats.strength->current_value()));
    UpdateStaminaDisplay();
    UpdateStateText();
    _xp_system_ui_bar->object().SetActive(can_upgrade());
    UpdateXPBar();
}

// The default value counts as full: 30 with a default of 40 fills three quarters and reads
// "30/40".
void NPCDetailsPanel::UpdateStaminaDisplay() {
    const Stat& stamina = *_npc_worker_controller->stats_controller->stamina;
    _fill_bar->SetFill(double(stamina.current_value()), double(stamina.default_value()), false);
    _fill_bar_label->SetText(Format("{0:N0}/{1:N0}", stamina.current_value(), stamina.default_value()));
}

void NPCDetailsPanel::UpdateStateText() {
    const State* state = _npc_worker_controller->fsm_controller->current_state;
    // Between states there may be none; the label is then blank and runs left to right.
    _state_display->SetText(state ? state->translated_name() : "", state && state->is_right_to_left());
}

void NPCDetailsPanel::UpdateXPBar() {
    if (can_upgrade())
        _xp_system_ui_bar->Setup(_npc_worker_controller->xp_system);
}

void NPCDetailsPanel::SetupButtons() {
    _upgrade_section->SetActive(can_upgrade());
    const CombinedIdleAttribute& skills = *_npc_worker_controller->template_()->cia_stats;
    // The ceiling is passed as a function, not a number, so it can be asked for again after he has
    // gained experience.
    _combined_idle_button->Setup(
        {this, &NPCDetailsPanel::LevelUp}, skills.level, skills.sub_attributes, false,
        [this] { return GetMaxUpgradeLevel(); }, false, false);
    if (_combined_idle_button->object().awake())
        _combined_idle_button->SetActive(true);
}

// His experience level caps the levels that can be bought: at experience level 4, the ceiling is
// 4. The button holds on to this function, so it may be asked when no worker is shown; the ceiling
// is then 0.
ExternalMaxLevel NPCDetailsPanel::GetMaxUpgradeLevel() const {
    const int experience_level = _npc_worker_controller ? _npc_worker_controller->xp_system->curr_level() : 0;
    return {double(experience_level), _td_increase_level->text};
}

void NPCDetailsPanel::LevelUp() {
    // Comes before UpdateText, which reads the stats anew.
    _npc_worker_controller->OnLevelUp();
    UpdateText();
    _npc_upgraded_analytics->Raise(name());
}

// --- Recruiting

void LostNPCRecruitPanel::Setup() {
    // Wired once. Recruit looks up the worker when pressed, so the button serves whoever is shown
    // then.
    SetClick(*_recruit_button, this, &LostNPCRecruitPanel::Recruit);
}

void LostNPCRecruitPanel::ShowPanelForNPC(const Payload& character) {
    auto* worker = character.As<NPCWorkerController>();
    if (!worker)
        return;
    _npc_worker_controller = worker;
    // Filled before the panel shows, so the previous worker is not seen in it.
    UpdateContents();
    _canvas_group_controller->SetActive(true);
}

void LostNPCRecruitPanel::UpdateContents() {
    // One direction serves all three texts, on the premise that they are in the same language.
    const bool right_to_left = _td_recruit->is_right_to_left;
    _image->SetSprite(_npc_worker_controller->icon());
    _name->SetText(_td_recruit->text, right_to_left);
    _description->SetText(Format(td_npc_recruit_whom->text, _npc_worker_controller->display_name()), right_to_left);
    _words->SetText(_npc_worker_controller->template_()->conversation_data->GetOption(), right_to_left);
}

void LostNPCRecruitPanel::Recruit() {
    _npc_worker_controller->RecruitLostNPC();
    _canvas_group_controller->SetActive(false);
}

// --- Speech

void NPCTextDisplay::Show(const Payload& character) {
    // Takes any character, where the other two panels insist on a worker.
    const auto* speaker = character.As<NPCController>();
    if (!speaker)
        return;
    UpdateContent(speaker->display_name(), speaker->template_()->conversation_data->GetOption());
    SetActive(true);
}

void NPCTextDisplay::UpdateContent(std::string_view name, std::string content) {
    _name->SetText(name);
    // A line still being typed would go on writing into the same label, so it is stopped before
    // the label is emptied.
    _typing.Kill();
    _content->SetText("");
    _typing = Tweens::Type(*_content, std::move(content), 1).Eased(Ease::kLinear);
}

void NPCTextDisplay::SetActive(bool active) {
    _canvas_group_controller->SetActive(active);
}
