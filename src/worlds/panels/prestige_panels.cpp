/*
 * Takes the player through a prestige: the menu shows what it would bring, the confirm panel
 * carries it out, and two more panels explain the points by flora rank and offer upgrades. The
 * panels read their figures from the settings and other assets and refill their texts just before
 * they show. The menu merely raises an event to call up the question; PrestigeSettings::Do is run
 * by the confirm panel, each time behind GetReady.
 */
#include "worlds/panels/prestige_panels.h"

#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "economy/panels/upgrade_buttons.h"
#include "engine/render/sprite.h"
#include "flora/kinds/catalogue.h"
#include "framework/number_display.h"
#include "texts/worlds.h"
#include "ui/lists/grid_resizers.h"
#include "ui/panels/image_text_panel.h"
#include "ui/panels/panels.h"
#include "ui/widgets/buttons.h"
#include "worlds/prestige.h"

namespace {

std::string Amount(double amount, const std::string& icon) {
    return DisplayNumberConverter::ConvertNumber(amount, 10) + " " + icon;
}

}  // namespace

// --- The menu

void PrestigeMenuPanel::Created() {
    SetClick(*_prestige_button, this, &PrestigeMenuPanel::DoPrestige);
    _canvas_group_controller->OnBeforeShow.Add(this, &PrestigeMenuPanel::UpdatePanel);
    // Gems can change while the menu is open, so the totals follow the currency and not just the
    // moment of showing.
    _prestige_gems->on_currency_changed.Add(this, &PrestigeMenuPanel::UpdateGems);
}

void PrestigeMenuPanel::Destroyed() {
    // The group may be gone before this panel is, hence the test. Without the removals, the group
    // and the currency would keep handlers to a destroyed panel.
    if (_canvas_group_controller)
        _canvas_group_controller->OnBeforeShow.Remove(this, &PrestigeMenuPanel::UpdatePanel);
    _prestige_gems->on_currency_changed.Remove(this, &PrestigeMenuPanel::UpdateGems);
}

void PrestigeMenuPanel::UpdatePanel() {
    UpdateText();
    UpdatePrestigeStatus();
}

// Kept apart from UpdateText so that a change of currency refreshes the two totals without
// touching the title or the gain.
void PrestigeMenuPanel::UpdateGems() {
    PrestigeSettings& settings = *_prestige_boost_settings;
    _current_gems_text->SetText(Amount(settings.GetCurrPrestigePoints(), settings.sprite_string()));
    _new_tot_gems_text->SetText("∑: " + Amount(settings.GetPointsIfPrestige(), settings.sprite_string()));
}

void PrestigeMenuPanel::UpdateText() {
    PrestigeSettings& settings = *_prestige_boost_settings;
    UpdateGems();
    const std::string gain = "+ " + Amount(settings.GetNewPrestigePoints(), settings.sprite_string());
    _gems_to_earn_text->SetText(gain);
    _button_get_text->SetText(gain);
    _title_text->SetText(Format("{0} #{1:N0}", _td_menu_title_prestige->text, settings.GetNumPrestiges()),
                         _td_menu_title_prestige->is_right_to_left);
}

// The button and the overlay follow the same answer in opposite ways, so a locked menu has both a
// dead button and a cover. The minimum is written in either case.
void PrestigeMenuPanel::UpdatePrestigeStatus() {
    const bool is_open = _prestige_boost_settings->CanPrestige();
    _prestige_button->SetInteractable(is_open);
    _prestige_minimum_text->SetText(Format(td_dawn_available->text, _prestige_boost_settings->AvailableInMaps()));
    _locked_overlay->SetActive(!is_open);
}

// Nothing is reset here; the event leads to the last question and this menu closes.
void PrestigeMenuPanel::DoPrestige() {
    _show_prestige_confirm_panel->Raise(name());
    _canvas_group_controller->SetActive(false);
}

// --- The last question

void PrestigeConfirmPanel::Started() {
    SetClick(*_confirm, this, &PrestigeConfirmPanel::Confirm);
    SetClick(*_confirm_boosted, this, &PrestigeConfirmPanel::TryBoosted);
    _canvas_group_controller->OnBeforeShow.Add(this, &PrestigeConfirmPanel::Show);
}

void PrestigeConfirmPanel::Destroyed() {
    if (_canvas_group_controller)
        _canvas_group_controller->OnBeforeShow.Remove(this, &PrestigeConfirmPanel::Show);
}

void PrestigeConfirmPanel::Show() {
    _gems_text->SetText("+" + Amount(_settings->GetNewPrestigePoints(), _settings->sprite_string()));
    // The multiplier is shown as a percentage of the normal gain: 1.5 reads as 150%.
    _get_bonus_number->SetText(Format("{0:N0}%", _settings->boost_offer_multiplier * 100));
    _boost_gem_cost_text->SetText(Amount(double(_settings->boost_gem_cost), _boost_gems->type->sprite_string()));
}

// Has to pass before any prestige. A prestige already in progress is refused first, so a second
// click asks for no further save. The flag of failure is read right after the save is requested,
// and a failure blocks the prestige.
bool PrestigeConfirmPanel::GetReady() {
    if (_prestige_in_progress->Value())
        return false;
    _request_cloud_save->Raise(name());
    return !_save_has_failed->Value();
}

void PrestigeConfirmPanel::Confirm() {
    if (!GetReady())
        return;
    _boost_interaction->Raise(name(), "prestige_normal");
    _settings->Do(1);
}

void PrestigeConfirmPanel::TryBoosted() {
    if (!GetReady())
        return;
    // Paid only after GetReady has agreed, so a refusal costs no gems. If the purchase fails, no
    // prestige follows and the player is told of the missing gems instead.
    if (_boost_gems->Purchase(double(_settings->boost_gem_cost))) {
        _boost_interaction->Raise(name(), "prestige_boosted");
        _settings->Do(_settings->boost_offer_multiplier);
    } else {
        _boost_interaction->Raise(name(), "prestige_boosted_failed");
        _out_of_premium_gems->Raise(name());
    }
}

void PrestigeConfirmPanel::PrestigeWithMulti(float mult) {
    if (!GetReady())
        return;
    // Show makes the same call, but this method can be run without the panel having been shown, so
    // it makes the call itself before Do.
    _settings->GetNewPrestigePoints();  // which the panel works out when it shows
    _settings->Do(mult);
}

// --- The explanation

void PrestigeTokenInfoPanel::Started() {
    _canvas_group_controller->OnBeforeShow.Add(this, &PrestigeTokenInfoPanel::UpdateContents);
}

void PrestigeTokenInfoPanel::Destroyed() {
    if (_canvas_group_controller)
        _canvas_group_controller->OnBeforeShow.Remove(this, &PrestigeTokenInfoPanel::UpdateContents);
}

void PrestigeTokenInfoPanel::UpdateContents() {
    // The rows of the last showing go back to the pool first, or they would stand beside the new
    // ones.
    _object_pooler_ui->ReturnAll();
    for (const FloraRank* rank : _flora_ranks->value) {
        // Counts the discovered kinds of this rank; a rank with none gets no row.
        const auto count = std::ranges::count_if(
            _valid_flora->Value(), [=](const FloraData* kind) { return kind->Discovered() && kind->rank == rank; });
        if (count == 0)
            continue;
        const std::string pay = Amount(_prestige_boost_settings->GetPrestigePointsWithFloraRank(rank->value()),
                                       _prestige_boost_settings->sprite_string());
        auto& row = *_object_pooler_ui->Get<ImageTextPanel>();
        row.Setup(rank->icon(), Format("x{0} {1} = {2}", count, _td_discovered->text, pay),
                  _td_presige_currency->is_right_to_left);
        row.object().SetActive(true);
        // The pool may hand out rows from any place among their siblings, so each is moved to the
        // end to keep the order of the ranks.
        row.object().MoveToEnd();
    }
    // Comes last, as the size depends on the rows now in use.
    _content_resizer->Do();
}

// --- The upgrades

void PrestigeDetailsPanel::Started() {
    _canvas_group_controller->SetActive(false, true);
    SetClick(*_close, this, &PrestigeDetailsPanel::Hide);
}

void PrestigeDetailsPanel::AddRows() {
    for (IdleAttribute* attribute : _idle_attributes) {
        SceneObject& row = _idle_button->Copy(&_idle_button_parent->object());
        row.SetName(attribute->name());
        _idle_buttons.emplace_back(row.Get<IdleButton>())
            ->Setup({this, &PrestigeDetailsPanel::ActionOnUpgrade}, attribute);
    }
    // Four attributes make a holder of 4 * kRowHeight, placed 2 * kRowHeight down. With its pivot
    // in the middle, that keeps the top edge still however many rows there are.
    const float height = kRowHeight * float(_idle_attributes.size());
    _idle_button_parent->SetHeight(height);
    _idle_button_parent->SetAnchoredPosition({_idle_button_parent->anchored_position().x, -height / 2});
}

void PrestigeDetailsPanel::Show() {
    // Rows are made at the first showing and kept, so later showings only refresh them; attributes
    // added after that get no row.
    if (_idle_buttons.empty())
        AddRows();
    StopAllRoutines();
    UpdateContents();
    _canvas_group_controller->SetActive(true);
}

void PrestigeDetailsPanel::Hide() {
    StopAllRoutines();
    _canvas_group_controller->SetActive(false);
}

void PrestigeDetailsPanel::UpdateContents() {
    for (IdleButton* row : _idle_buttons)  // what one of them has cost, the others can't have
        row->UpdateDetails();
    _display_name->SetText(td_dawn_upgrades->text);
    _description->SetText(Format("{0:N0}", _gems_currency->Value));
}

// Handed to each row as its callback. The rows are refreshed before the event goes out, since one
// purchase changes what the others can afford.
void PrestigeDetailsPanel::ActionOnUpgrade() {
    UpdateContents();
    _update_towers->Raise(name());
}
