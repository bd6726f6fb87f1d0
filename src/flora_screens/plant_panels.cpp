/*
 * Fills the panels for a tapped plant, planted or wild, and carries out what their buttons ask
 * for. The shared base holds one plant at a time: Hold takes it, Open shows the panel and draws
 * the outline, and Release lets the plant go. Both panels call Hold first, then start a repeating
 * refresh, then Open; a refresh started before Hold would be stopped by Release. Closing switches
 * off the canvas group, whose OnBeforeHide leads to Hide. The plant can change while a panel is
 * open, so digging up and wild interaction check its state again.
 */
#include "flora_screens/plant_panels.h"

#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/physics/collider.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/production.h"
#include "flora_screens/showing.h"
#include "framework/routines.h"
#include "input/outlines.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"
#include "worlds/talents.h"

namespace {

// Takes a fraction of 1, so 0.25 is formatted as 25.
std::string Percent(float fraction) {
    return Showing::Number(double(fraction * 100)) + "%";
}

}  // namespace

// --- What both have

void TappedFloraPanel::Started() {
    _canvas_group_controller->OnBeforeHide.Add(this, &TappedFloraPanel::Hide);
}

// Returns true only when another plant has been taken, and the callers go no further otherwise.
// Tapping the plant that is already held closes the panel.
bool TappedFloraPanel::Hold(const Payload& tapped) {
    auto* plant = tapped.As<FloraController>();
    if (!plant || plant->is_removing)
        return false;
    if (plant == _flora_controller) {
        ClosePanel();
        return false;
    }
    // The last plant is let go first, or it would keep its outline and its on_remove handler. From
    // then on, removal of the new plant closes the panel.
    Release();
    _flora_controller = plant;
    plant->on_remove.Add(this, &TappedFloraPanel::ClosePanel);

    const FloraData& kind = *plant->flora_data;
    Showing::Tint(_icon_ground, kind.line->color);
    Showing::Picture(_seed_image, Showing::SeedOf(kind));
    Showing::Picture(_currency_icon, Showing::CurrencyOf(kind));
    return true;
}

void TappedFloraPanel::Open() {
    _canvas_group_controller->SetActive(true);
    Outline(true);  // after the panels that close for it have taken off theirs
}

// Stops the refresh even when no plant is held. Outline reads _flora_controller, so the pointer is
// cleared last; a second call then ends at the check.
void TappedFloraPanel::Release() {
    StopAllRoutines();
    if (!_flora_controller)
        return;
    _flora_controller->on_remove.Remove(this, &TappedFloraPanel::ClosePanel);
    Outline(false);
    _flora_controller = nullptr;
}

void TappedFloraPanel::Outline(bool on) {
    _line_renderer_highlight_manager->SetHighlight(_flora_controller->object(),
                                                   *_flora_controller->interaction_collider,
                                                   on ? HighlightState::NeutralSelection : HighlightState::Off, on);
}

// Just switches off the canvas group and leaves the clean-up to OnBeforeHide, so that closing the
// group from elsewhere runs the same clean-up.
void TappedFloraPanel::ClosePanel() {
    _canvas_group_controller->SetActive(false);
}

// The translation is read only while something is pending. A text of "Queued" would be shown as
// "Queued...".
void TappedFloraPanel::ShowPending(bool pending, const TranslationData* what) {
    Showing::Only(_action_pending_section, pending);
    if (pending)
        Showing::Text(_action_pending_text, what->text + "...", what);
}

// --- A planted one

void FloraManagementPanel::Started() {
    TappedFloraPanel::Started();
    SetClick(*_merge_button, this, &FloraManagementPanel::HandleMerge);
    SetClick(*_move_button, this, &FloraManagementPanel::MoveFlora);
    SetClick(*_trash_button, this, &FloraManagementPanel::ShowTrashConfirmationPanel);
    SetClick(*_flora_icon_button, this, &FloraManagementPanel::OpenFloraJournalEntryToThisFlora);
    SetClick(*_journal_button, this, &FloraManagementPanel::OpenFloraJournalEntryToThisFlora);
}

void FloraManagementPanel::Show(const Payload& my_object) {
    if (!Hold(my_object))
        return;
    RoutineHelpers::DoEvery(this, 1, [this] { UpdateContents(); });
    UpdateContentsPersistent();
    Open();
    // A tap on another plant swaps it without hiding this panel, so a question asked about the
    // last plant could still be open. Confirming it would then dig up the new one.
    _flora_convert_to_item_confirmation_panel->SetActive(false);
}

void FloraManagementPanel::Hide() {
    TappedFloraPanel::Hide();
    _flora_convert_to_item_confirmation_panel->SetActive(false);
}

// Writes what depends on the kind and so needs no repeating, then sets the first state of the
// parts that UpdateContents refreshes.
void FloraManagementPanel::UpdateContentsPersistent() {
    const FloraData& kind = *_flora_controller->flora_data;
    const FloraType& type = *kind.flora_type;
    Showing::Text(_name, type.GetNameSimple(), _td_merging);
    Showing::Text(_rank, type.GetRank());
    _flora_line_badge->Setup(&kind);
    UpdateMaturityBadges();
    Showing::Text(_description, type.translated_description(), _td_merging);
    Showing::Picture(_image, type.icon());
    Showing::Text(_production_description, Showing::Rhythm(kind) + "\n" + Showing::Worth(kind), _td_merging);
    Showing::Text(_production_range_text, Showing::Yield(kind), _td_merging);
    Showing::Text(_production_frequency_text, Showing::Seconds(kind), _td_merging);
    // A kind may have no talent, and its bonus text is then empty.
    const TalentData* talent = kind.talent_data();
    Showing::Text(_flora_prestige_bonus,
                  talent ? talent->ia->currency()->type->sprite_string() + " +" + talent->GetBonusString() : "");
    // Not animated, so the bars start at this plant's values and don't slide over from those of
    // the last one.
    ShowMaturity(false);
    ShowEnergy(false);
    _trash_button->SetInteractable(!_flora_controller->is_merging);
    ShowPending(_flora_controller->is_merging, _td_merging);
}

void FloraManagementPanel::UpdateContents() {
    if (!_flora_controller)
        return;
    // The bars are redrawn, with animation, only when their fill differs from the plant's value.
    // The badges are refreshed on every tick, because other plants of the kind also change the
    // counts.
    if (_maturity_fill->fill_amount() != _flora_controller->MaturityPct())
        ShowMaturity(true);
    UpdateMaturityBadges();
    if (_energy_fill->fill_amount() != _flora_controller->EnergyPct())
        ShowEnergy(true);
    ShowPending(_flora_controller->is_merging, _td_merging);
}

// Merging and moving both need a mature plant that isn't merging already. The warning is about
// maturity alone: for a mature plant that is merging, both buttons are off and the warning stays
// hidden.
void FloraManagementPanel::ShowMaturity(bool animate) {
    const FloraController& plant = *_flora_controller;
    _maturity_text->SetText(Percent(plant.MaturityPct()));
    _maturity_fill->SetFill(double(plant.MaturityPct()), 1, animate);
    _merge_fill->SetFill(double(plant.MaturityPct()), 1, animate);
    _merge_button->SetInteractable(plant.IsMature() && !plant.is_merging);
    _move_button->SetInteractable(plant.IsMature() && !plant.is_merging);
    Showing::Only(_merge_unavailable_warning, !plant.IsMature());
}

void FloraManagementPanel::ShowEnergy(bool animate) {
    _energy_text->SetText(Percent(_flora_controller->EnergyPct()));
    _energy_fill->SetFill(double(_flora_controller->EnergyPct()), 1, animate);
}

// The first two badges count all active plants of this kind, while the last one tells the state of
// the held plant.
void FloraManagementPanel::UpdateMaturityBadges() {
    const FloraData* kind = _flora_controller->flora_data;
    FloraMaturityBadge::ShowCounts(_matured_flora_badge, _juvenile_flora_badge,
                                   _active_flora_controllers->GetNumActiveControllersOfType(kind, false),
                                   _active_flora_controllers->GetNumActiveControllersOfType(kind, true));
    _maturity_badge->SetFloraMaturityBadge(
        _flora_controller->IsMature() ? FloraMaturity::Matured : FloraMaturity::Juvenile, false);
}

// It closes first: letting go of the plant afterwards would take off the outline that the other has given it.
void FloraManagementPanel::HandOver(GameEventData& channel) {
    // Copied before closing, because Release clears _flora_controller. Without a plant the panel
    // still closes, but nothing is raised.
    FloraController* plant = _flora_controller;
    ClosePanel();
    if (plant)
        channel.Raise(name(), plant);
}

void FloraManagementPanel::OpenFloraJournalEntryToThisFlora() {
    // Sends the kind, not the plant, and leaves this panel open.
    if (_flora_controller && _flora_controller->flora_data)
        _open_flora_journal_to_entry->Raise(name(), _flora_controller->flora_data);
}

void FloraManagementPanel::ShowTrashConfirmationPanel() {
    // With a single plant left the question isn't asked, so the button does nothing.
    if (_active_flora_controllers->GetCount() > 1)
        _flora_convert_to_item_confirmation_panel->SetActive(true);
}

void FloraManagementPanel::HandleConvertToItem() {
    FloraController* plant = _flora_controller;
    // Checked again, since the plant may have begun to merge or to be removed while the question
    // was open.
    if (!plant || plant->is_merging || plant->is_removing)
        return;
    ItemFlora* item = plant->flora_data->item_flora();
    // The item is added before the plant is dug up, and any result but 0 leaves the plant in the
    // ground. A kind without an item is left alone too.
    if (item && _shared_is_player->Value()->Add(item, 1) == 0)
        plant->DigUp();
}

void FloraConvertToItemConfirmationPanel::Started() {
    SetClick(*_confirm, this, &FloraConvertToItemConfirmationPanel::Confirm);
    SetClick(*_cancel, this, &FloraConvertToItemConfirmationPanel::Cancel);
    SetActive(false);
}

void FloraConvertToItemConfirmationPanel::SetActive(bool active) {
    _canvas_group_controller->SetActive(active);
}

void FloraConvertToItemConfirmationPanel::Confirm() {
    // The question closes whether or not the plant could be converted.
    _flora_management_panel->HandleConvertToItem();
    SetActive(false);
}

void FloraMovePanel::Created() {
    SetClick(*_button, this, &FloraMovePanel::OnClick);
}

void FloraMovePanel::SetActive(bool active) {
    _canvas_group_controller->SetActive(active);
}

void FloraMovePanel::OnClick() {
    // Tells the listeners that the move is off and then hides this panel; the move itself isn't
    // handled here.
    _cancel_flora_move->Raise(name());
    SetActive(false);
}

// --- A wild one

void WildFloraInteractionPanel::Started() {
    TappedFloraPanel::Started();
    SetClick(*_button, this, &WildFloraInteractionPanel::Interact);
}

void WildFloraInteractionPanel::ShowPanel(const Payload& wild_flora_controller_object) {
    if (!Hold(wild_flora_controller_object))
        return;
    // Fills everything once, the changing parts included, so the panel is complete before the
    // quarter-second refresh takes over.
    UpdateContents();
    RoutineHelpers::DoEvery(this, 0.25f, [this] { UpdateDynamicContents(); });
    Open();
}

void WildFloraInteractionPanel::Hide() {
    TappedFloraPanel::Hide();
    // Raised after the shared Hide has run, and however the panel was closed, since OnBeforeHide
    // leads here.
    _wild_flora_interaction_panel_closed->Raise(name());
}

void WildFloraInteractionPanel::UpdateContents() {
    if (!_flora_controller)
        return;
    constexpr const char* kUnknown = "????";
    const FloraData& kind = *_flora_controller->flora_data;
    // A weed never counts as unknown, even if it hasn't been discovered, so its texts are shown as
    // they are.
    const bool is_weed = kind.is_weed(), is_unknown = !kind.Discovered() && !is_weed;
    // Puts the question marks in place of a text while the kind is unknown, so the lines below
    // needn't test for it themselves.
    auto say = [&](Label* label, const std::string& text) {
        Showing::Text(label, is_unknown ? kUnknown : text, _td_discover);
    };
    say(_description_text, kind.flora_type->translated_description());
    Showing::Picture(_icon, kind.flora_type->icon(), is_unknown);
    Showing::Only(_seed_panel, !is_weed && kind.rank->random_seed());
    say(_production_description,
        is_weed ? "" : "<sprite name=\"icon_lumen\"> " + kind.production_type()->GetDescription());
    say(_production_range_text, Showing::Yield(kind));
    say(_production_frequency_text, Showing::Seconds(kind));
    Showing::Only(_flora_data_section, !is_weed);
    Showing::Only(_unknown_hint, is_unknown);

    const MergeRecipe* recipe = kind.recipe_to_create;
    for (size_t i = 0; i < _recipe_icons.size(); ++i) {
        const bool is_used = recipe && i < recipe->flora_ingredients.size();
        Showing::Only(_recipe_icons[i], is_used);
        if (is_used)
            Showing::Picture(_recipe_icons[i], recipe->flora_ingredients[i]->flora_type->icon());
    }
    Showing::Only(_flora_recipe_section, false);

    // The weed is tested first. Of the others, an undiscovered plant offers discovery and a known
    // one offers harvest.
    const TranslationData* deed = is_weed ? _td_remove_weed : is_unknown ? _td_discover : _td_harvest_lumen;
    Showing::Text(_button_text, deed->text, _td_discover);
    Showing::Picture(_button_currency_icon, Showing::CurrencyOf(kind));
    _button_cost_section->SetActive(!is_unknown);
    _button_cost_text->SetText(is_weed ? "-" + Showing::Number(kind.weed_removal_cost()->next_cost()) : "+99");
    UpdateDynamicContents();
}

void WildFloraInteractionPanel::UpdateDynamicContents() {
    if (!_flora_controller)
        return;
    const FloraData& kind = *_flora_controller->flora_data;
    const FloraType& type = *kind.flora_type;
    const std::string status =
        "<b><color=\"orange\"><size=38>" + (kind.Discovered() ? _td_discovered->text : "???") + "</size></color></b>";
    const std::string called = kind.is_weed() || kind.Discovered() ? type.GetName() : type.GetNameMystery();
    Showing::Text(_name_text, _td_wild->text + " " + called + " | " + (kind.is_weed() ? _td_weed->text : status),
                  _td_discover);

    const bool is_queued = _flora_controller->ready_to_discover;
    // A queued plant can't be used again. Only weeds cost something here, so the price is not read
    // for other plants.
    _button->SetInteractable(!is_queued && (!kind.is_weed() || _lumens->Enough(kind.weed_removal_cost()->next_cost())));
    ShowPending(is_queued, _td_queued);
}

void WildFloraInteractionPanel::Interact() {
    FloraController* plant = _flora_controller;
    // The refresh comes only every quarter of a second, so the button may lag behind the plant.
    // Without this check, a second tap could pay again for a weed that is already queued.
    if (!plant || plant->ready_to_discover || plant->is_removing)
        return;
    if (plant->flora_data->is_weed()) {
        IdleAttribute& price = *plant->flora_data->weed_removal_cost();
        // A purchase that fails leaves the plant, the price and the panel as they were.
        if (!_lumens->Purchase(price.next_cost()))
            return;
        // Raised only after paying, so that the purchase uses the current price. The price comes
        // from the kind, not from the plant, so the new level also counts for the next weed of
        // that kind.
        price.LevelUp();
    }
    plant->QueueWildFloraForInteraction(false, -1);
    ClosePanel();
}
