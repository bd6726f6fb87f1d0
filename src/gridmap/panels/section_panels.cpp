/*
 * Offers sections of the map in three places: a panel that asks, a button that stands in the
 * garden, and a list with a row for each section. The panel and the list only check the price and
 * raise an event with the section, while the garden's button takes the payment itself before it
 * raises its own. Panel and button follow one section at a time and drop its listeners before they
 * turn to the next. The list works out after an unlock which locked section comes next, and only
 * that row can be for sale.
 */
#include "gridmap/panels/section_panels.h"

#include "economy/currency.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_tweens.h"
#include "framework/event_channels.h"
#include "framework/number_display.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "gridmap/sections.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/execution_states.h"
#include "ui/messages/reward_alerts.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"

namespace {

std::string Short(double amount) {
    return DisplayNumberConverter::ConvertNumber(amount, 10);
}

// Looks at the money without taking it.
bool CanBuy(const GridSection& section) {
    return !section.unlocked && section.cost_to_unlock.Enough();
}

}  // namespace

void SectionPriceButton::ShowPrice(const GridSection& section) {
    const CurrencyCostPairing& price = section.cost_to_unlock;
    _cost_text->SetText(Short(price.cost));
    _cost_image->SetSprite(price.currency->type->icon);
    // A free section shows no price, not a zero.
    _cost_section->SetActive(price.cost > 0);
    _button->SetInteractable(price.Enough());
}

// --- The question

void GridSectionUnlockPanel::Started() {
    _button->on_click.Add(this, &GridSectionUnlockPanel::UnlockCurrentSection);
    // The listener on the currency has to go however the panel is closed, not only after a
    // purchase.
    _canvas_group_controller->OnBeforeHide.Add(this, &GridSectionUnlockPanel::ClearSection);
}

void GridSectionUnlockPanel::ShowPanel(GridSectionForSaleSection& for_sale_section) {
    // Asking again for the section on show closes the panel. Hiding also clears the section, so
    // the next request opens it anew.
    if (_current_section == for_sale_section.grid_section)
        return _canvas_group_controller->SetActive(false);
    // While the old section is still known, since its price tells which currency holds the
    // listener.
    ClearSection();
    _current_section = for_sale_section.grid_section;
    // A free section needs no question: it goes straight to the unlock, without opening the panel.
    if (_current_section->cost_to_unlock.cost == 0)
        return UnlockCurrentSection();
    _current_section->cost_to_unlock.currency->on_currency_changed.Add(this,
                                                                       &GridSectionUnlockPanel::UpdateButtonContents);
    if (_name)
        _name->SetText(_current_section->translated_name());
    if (_description)
        _description->SetText(_current_section->translated_description());
    UpdateButtonContents();
    _canvas_group_controller->SetActive(true);
}

void GridSectionUnlockPanel::UpdateButtonContents() {
    if (_current_section)
        ShowPrice(*_current_section);
}

void GridSectionUnlockPanel::UnlockCurrentSection() {
    if (_current_section)
        UnlockSection(*_current_section);
    ClearSection();
}

void GridSectionUnlockPanel::UnlockSection(GridSection& section) {
    if (!CanBuy(section))
        return;
    _finalize_unlock_grid_section->Raise(name(), &section);
    _canvas_group_controller->SetActive(false);
}

void GridSectionUnlockPanel::ClearSection() {
    // A purchase can come here twice, by the hide event and at the end of UnlockCurrentSection.
    // After the exchange the second call does nothing.
    if (GridSection* section = std::exchange(_current_section, nullptr))
        section->cost_to_unlock.currency->on_currency_changed.Remove(this,
                                                                     &GridSectionUnlockPanel::UpdateButtonContents);
}

// --- The button in the garden

void GridSectionUnlockButton::Started() {
    _button->on_click.Add(this, [this] {
        if (_current_section)
            UnlockSection(*_current_section);
    });
    _grid_sections->IsLoaded({this, &GridSectionUnlockButton::UpdateButton});
}

void GridSectionUnlockButton::Disabled() {
    // The button may be disabled while it still waits for the sections to load.
    _grid_sections->on_loaded.Remove(this, &GridSectionUnlockButton::UpdateButton);
    _offer.RemoveListeners();
}

void GridSectionUnlockButton::UpdateButton() {
    // While the button shrinks after its own purchase it keeps the old section. The end of
    // AnimateOut lifts the flag and calls this again.
    if (_unlocked_section_via_button)
        return;
    // Also needed when no section is left, so it comes before that test.
    _offer.RemoveListeners();
    _current_section = _grid_sections->next();
    if (!_current_section)
        return;
    UpdateButtonContents();
    _offer.Listen(
        *_grid_sections, *_active_shared_flora_controllers, {this, &GridSectionUnlockButton::UpdateButtonContents},
        {this, &GridSectionUnlockButton::DetermineButtonVisibility}, {this, &GridSectionUnlockButton::UpdateButton});
    // A running animation sets the scale itself. Otherwise the button is half as large again until
    // the first section is unlocked.
    if (!_animation.IsPlaying())
        object().SetLocalScale(_grid_sections->count_unlocked() == 0 ? 1.5f : 1);
    // After the scale is set, because AnimateIn takes the present scale as the size to swell to.
    DetermineButtonVisibility();
    UpdateButtonPosition(*_current_section);
}

void GridSectionUnlockButton::UpdateButtonPosition(const GridSection& section) {
    object().SetPosition(_tile_grid_manager->grid().CoordToPosition(section.map_unlock_location_tile));
}

void GridSectionUnlockButton::DetermineButtonVisibility() {
    // Can only show the button. Once visible, it stays so even if a condition is no longer met,
    // until a purchase through it starts AnimateOut.
    if (!_visible && !_unlocked_section_via_button && _current_section->condition_to_unlock.IsMet())
        AnimateIn();
}

void GridSectionUnlockButton::UnlockSection(GridSection& section) {
    // The order matters: Purchase takes the money, so an open section has to be ruled out before
    // it.
    if (section.unlocked || !section.cost_to_unlock.Purchase())
        return;
    // Set before the event, whose listeners may lead back to UpdateButton while it is being
    // raised. The button would then jump to the next section before it has shrunk.
    _unlocked_section_via_button = true;
    _unlock_grid_section->Raise(name(), &section);
    AnimateOut();
}

void GridSectionUnlockButton::AnimateIn() {
    // Read before the scale goes to 0, or there would be no size to return to.
    const Vec3 size = object().local_scale();
    object().SetLocalScale(0);
    _canvas_group_controller->SetActive(true, true);
    _animation = Swell(size, size);
    _visible = true;
}

void GridSectionUnlockButton::AnimateOut() {
    _animation = Swell(object().local_scale(), Vec3(0)).OnComplete(this, [this] {
        _canvas_group_controller->SetActive(false, true);
        // Has to come before UpdateButton, which returns at once while the flag is set.
        _unlocked_section_via_button = false;
        UpdateButton();
    });
    // Holds from the start of the shrinking. Until that ends, the purchase flag keeps
    // DetermineButtonVisibility from bringing the button back.
    _visible = false;
}

Sequence GridSectionUnlockButton::Swell(Vec3 size, Vec3 end) {
    // Two animations must not pull at the same scale.
    _animation.Kill();
    // From a size of 1.5 the button grows to 1.65 and then goes to its end size, in 0.6 seconds
    // altogether.
    return Sequence()
        .Append(Tweens::Scale(object(), size * 1.1f, 0.3).Eased(Ease::kInOutCubic))
        .Append(Tweens::Scale(object(), end, 0.3).Eased(Ease::kInOutCubic));
}

// --- A row of the list

void GridSectionEntry::Setup(GridSection& section, Callback<GridSection&> on_unlock) {
    _section = &section;
    _on_unlock = std::move(on_unlock);
    // Rows come from a pool, and one that was used before would otherwise still answer for its
    // former section.
    _unlock_button->on_click.RemoveAll();
    _unlock_button->on_click.Add(this, &GridSectionEntry::Unlock);
    UpdateContents();
}

void GridSectionEntry::SetActive(bool active) {
    // Also when the row is opened again, so that no two refreshes run side by side.
    StopAllRoutines();
    if (!active)
        return;
    UpdateContents();
    RoutineHelpers::DoEvery(this, 1, [this] {
        // Read before the refresh, so that only the change to being for sale counts, and not each
        // second after it.
        const bool was_for_sale = _button_section->active();
        UpdateContents();
        if (_button_section->active() && !was_for_sale)
            object().GetOrAdd<CanvasGroup>().GiveTimeToSee();
    });
}

void GridSectionEntry::UpdateContents() {
    // An open section counts as met whatever its condition says now, and so shows no text about
    // it.
    const bool is_open = _section->unlocked, is_met = is_open || _section->condition_to_unlock.IsMet();
    // A section that isn't next in order stays locked even when its condition is met.
    const bool is_for_sale = !is_open && _unlockable && is_met;
    _discovered_section->SetActive(is_open);
    _unlock_button_section->SetActive(!is_open);
    _locked_overlay_text->SetText(is_met ? "" : _section->condition_to_unlock.GetDescription());
    _locked_section->SetActive(!is_open && !is_for_sale);
    _button_section->SetActive(is_for_sale);
    _flora_info_section->SetActive(is_for_sale);
    // The next section has this height even before its condition is met, while its button is still
    // hidden.
    _rect_transform->SetHeight(!is_open && _unlockable ? _unlocked_height : _locked_height);
    _name->SetText(_section->translated_name(), _td_grid_section_plant_more->is_right_to_left);
    _description->SetText(_section->translated_description(), _td_grid_section_plant_more->is_right_to_left);
    if (_icon)
        _icon->SetSprite(_section->icon);
    _currency_icon->SetSprite(_section->cost_to_unlock.currency->type->icon);
    _unlock_cost->SetText(Short(_section->cost_to_unlock.cost));
    UpdateButtonStatus();
}

void GridSectionEntry::UpdateButtonStatus() {
    _unlock_button->SetInteractable(_section->cost_to_unlock.Enough());
}

// --- The list

void GridSectionsPanel::Started() {
    _canvas_group_controller->OnBeforeSetActive.Add(this, &GridSectionsPanel::SetActive);
    _execution_state->HasCompleted(name(), {this, &GridSectionsPanel::Setup});
}

void GridSectionsPanel::Setup() {
    auto& pool = object().GetOrAdd<ObjectPoolerUI>();
    pool.Setup(_grid_section_entry_model, &_entry_holder->object());
    // Setup can run again: the rows of the last time go back before new ones are taken, and its
    // routine is stopped further down.
    pool.ReturnAll();
    _fill_image->SetColor(_color);
    _menu_sliced_fill_image->SetColor(_loading_color);
    _entries.clear();
    for (GridSection* section : _grid_sections->Value()) {
        GridSectionEntry& entry = *_entries.emplace_back(pool.Get<GridSectionEntry>());
        entry.Setup(*section, {this, &GridSectionsPanel::UnlockGridSection});
        entry.object().SetActive(true);
    }
    StopAllRoutines();
    RoutineHelpers::DoEvery(this, 0.5f, [this] { UpdateProgressBarRepeat(); });
    // After the rows are made, because it walks through them.
    _grid_sections->IsLoaded({this, &GridSectionsPanel::DetermineUnlockableEntry});
    _grid_sections->on_section_unlocked.AddOnce(this, &GridSectionsPanel::UpdateAfterUnlock);  // also at the sign
}

void GridSectionsPanel::SetActive(bool active) {
    _is_active = active;
    // Before the rows are switched on, since they refresh at once and need to know which of them
    // is next.
    if (active)
        DetermineUnlockableEntry();
    for (GridSectionEntry* entry : _entries)
        entry->SetActive(active);
}

void GridSectionsPanel::DetermineUnlockableEntry() {
    _unlockable_entry = nullptr;
    for (GridSectionEntry* entry : _entries) {
        // The first locked section in the list's order. If the first two are open, the third is
        // unlockable and the rest are not; if all are open, there is none.
        if (!_unlockable_entry && !entry->section().unlocked)
            _unlockable_entry = entry;
        entry->SetUnlockable(_unlockable_entry == entry);
    }
    UpdateProgressBar();
}

void GridSectionsPanel::UpdateProgressBar() {
    if (_unlockable_entry)
        ShowProgress(_unlockable_entry->section());
    UpdateProgressBarRepeat();
}

// Runs twice a second even while the list is closed, because the bar in the menu goes on showing
// the progress. The list's own figures follow only while it is open.
void GridSectionsPanel::UpdateProgressBarRepeat() {
    for (SceneObject* part : _progress)
        part->SetActive(bool(_unlockable_entry));
    if (!_unlockable_entry) {
        _next_unlock_progress->SetText("--");
        _fill_image->SetFill(0);
    } else if (_is_active) {
        ShowProgress(_unlockable_entry->section());
    }
    ShowProgressInMenu(_unlockable_entry ? _unlockable_entry->section().PriceInHand() : 0);
}

void GridSectionsPanel::ShowProgress(const GridSection& next) {
    const CurrencyCostPairing& price = next.cost_to_unlock;
    _currency_icon->SetSprite(price.currency->type->icon);
    _next_unlock_progress->SetText(Short(price.currency->Value) + "/" + Short(price.cost));
    _fill_image->SetFill(next.PriceInHand());
}

void GridSectionsPanel::ShowProgressInMenu(float progress) {
    Image& bar = *_menu_sliced_fill_image;
    bar.SetFill(progress);
    // Asking whether the pulse is alive makes both branches act only when the progress crosses 1.
    // Otherwise each call at a full bar would start the pulse anew.
    if (progress < 1 && _pulse_tween.IsAlive()) {
        _pulse_tween.Kill();
        bar.SetColor(_loading_color);
    } else if (progress >= 1 && !_pulse_tween.IsAlive()) {
        bar.SetColor(_active_color);
        // One pulse fades to 0.7 and back in 2.5 seconds.
        _pulse_tween =
            Sequence().Append(Tweens::Alpha(bar, 0.7f, 1.25)).Append(Tweens::Alpha(bar, 1, 1.25)).Loops(kEndless);
    }
}

void GridSectionsPanel::UnlockGridSection(GridSection& section) {
    if (!CanBuy(section))
        return;
    _canvas_group_controller->SetActive(false);
    // Noted before the event is raised, since the section may be unlocked, and UpdateAfterUnlock
    // called, before Raise returns.
    _asked_for = &section;
    _unlock_grid_section->Raise(name(), &section);
}

void GridSectionsPanel::UpdateAfterUnlock() {
    // Sections are unlocked in other places too, and only one that was asked for here is
    // announced. The exchange uses the request up, so a later unlock doesn't announce it again.
    if (const GridSection* section = std::exchange(_asked_for, nullptr); section && section->unlocked)
        _show_notification->Raise(name(), RewardAlertInfo(Format(_td_discovered->text, section->translated_name()), "",
                                                          section->icon, {}, false, NotificationStyle::MapDiscovery));
    // Before the rows are refreshed, as what they show depends on which section is next.
    DetermineUnlockableEntry();
    for (GridSectionEntry* entry : _entries)
        entry->UpdateContents();
}
