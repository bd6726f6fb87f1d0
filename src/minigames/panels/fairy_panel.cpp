/*
 * Runs the panel on which a caught fairy offers a gift, either as a plain sum or as a choice of
 * face-down cards. Show works out the amount and decides on cards; a plain gift can be collected
 * at once, while cards keep the buttons locked until OnAmountSelected settles the amount. The gift
 * is then taken as it is, or multiplied for gems or for an ad, depending on the kind of fairy.
 * _kind is set while a paying gift is open and cleared by Hide, so whatever needs it has to be
 * done first. Save stores an open gift as loot, and Hide removes that entry again.
 */
#include "minigames/panels/fairy_panel.h"

#include <cmath>

#include "economy/currency.h"
#include "engine/core/format.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "framework/event_channels.h"
#include "framework/number_display.h"
#include "framework/random_helpers.h"
#include "framework/shared_values.h"
#include "gridmap/sections.h"
#include "input/camera_tools.h"
#include "inventory/inventory_requests.h"
#include "minigames/fairies.h"
#include "minigames/panels/card_game.h"
#include "services/ads/watch_ad_button.h"
#include "texts/visitors.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"

namespace {

constexpr float kSampleSeconds = 600;  // over which the garden's yield is measured
constexpr float kLeastSeconds = 15;    // of that yield, which she pays
constexpr float kAdOpensWithin = 2;    // seconds

std::string Number(double value) {
    return DisplayNumberConverter::ConvertNumber(value, 10);
}

std::string Sum(double value, const Currency& currency) {
    return Number(value) + currency.type->sprite_string();
}

}  // namespace

void TreasureGoblinInteractionPanel::Started() {
    using Panel = TreasureGoblinInteractionPanel;
    _collect_button->on_click.Add(this, &Panel::Collect);
    _collect_bonus_button->on_click.Add(this, &Panel::TryToBoostAndCollect);
    _replay_minigame_button->on_click.Add(this, &Panel::ReplayMinigame);
    // Also makes the pool that SetCards draws from, so it has to run before the first gift with
    // cards.
    _card_game_controller->Setup({this, &Panel::OnAmountSelected}, {this, &Panel::DetermineReplayButtonStatus});
    // Cards that nobody picked would wiggle on unseen.
    _canvas_group_controller->OnAfterHideAnimation.Add(this,
                                                       [this] { _card_game_controller->object().SetActive(false); });
    _blackout_overlay->SetActive(false);
}

void TreasureGoblinInteractionPanel::Show(TreasureGoblinController& fairy) {
    // Set for a fairy that pays nothing too: _kind is then null, and Collect merely closes the
    // panel.
    _has_fairy = true;
    SetupPanel(fairy);
    _canvas_group_controller->SetActive(true);
    if (const TreasureGoblinData* kind = fairy.treasure_goblin_data(); kind->headshot_model)
        _show_headshot_camera->Raise(name(), kind->GetHeadshotCameraData());
    _treasure_goblin_interaction->Raise(name(), "show");
    _treasure_goblin_caught->Raise(name(), &fairy);
}

void TreasureGoblinInteractionPanel::Hide() {
    // The gift has been dealt with by now; a saved entry left behind would grant it a second time.
    _user_data_world_container->data->loot.Remove(_save_key);
    _has_fairy = false;
    _kind = nullptr;
    _blackout_overlay->SetActive(false);
    _canvas_group_controller->SetActive(false);
    _hide_headshot_camera->Raise(name());
}

void TreasureGoblinInteractionPanel::Save() {
    if (!_kind)
        return;
    // Stored as loot on the ground where the fairy was. The key stays the same for the whole gift,
    // so a later save replaces the entry, and an empty gift leaves none.
    if (const double amount = AmountIfHeLeaves(); amount > 0)
        _user_data_world_container->data->loot.Set(
            _save_key, {_kind->loot->key, Vector3Simple(_position.x, 0, _position.z), amount});
}

void TreasureGoblinInteractionPanel::CollectWhatLasts() {
    if (!_kind || !_kind->loot->outlasts_prestige)
        return;
    // Credited directly instead of being dropped in the garden. Hide comes after it, because it
    // clears _kind.
    _kind->loot->CollectLoot(AmountIfHeLeaves());
    Hide();
}

// Of cards that lie face down, which he may have paid for, it is the middle one.
double TreasureGoblinInteractionPanel::AmountIfHeLeaves() const {
    // The collect button doubles as the sign that the amount is settled. Amounts left from an
    // earlier fairy do no harm, as a gift without cards switches the button on. Otherwise three
    // cards give index 1 and four give index 2.
    const bool is_known = _collect_button->interactable() || _amounts_to_grant.empty();
    return is_known ? _amount_to_grant : _amounts_to_grant[_amounts_to_grant.size() / 2];
}

// --- What she offers

void TreasureGoblinInteractionPanel::SetupPanel(TreasureGoblinController& fairy) {
    // Null for a fairy that isn't of a paying kind; the rest of the panel is then left as it was.
    _kind = dynamic_cast<PayingFairyData*>(fairy.treasure_goblin_data());
    if (!_kind)
        return;
    _position = fairy.object().position();
    _save_key = "Fairy gift-" + Random::NewId().substr(0, 8);
    // The unmodified amount is kept as the base for the cards and to return to on a replay, while
    // _amount_to_grant changes with the pick.
    _amount_to_grant = _amount_to_grant_unmodified = DetermineAmount();

    const std::string tag = _kind->currency_to_grant->type->sprite_string();
    const bool right_to_left = _td_fairy_discovered->is_right_to_left;
    _title->SetText(tag + " " + _td_fairy_discovered->text, right_to_left);
    _portrait->SetSprite(_kind->icon);
    _description->SetText(TextOr(_kind->text), right_to_left);
    _instructions_text->SetText(TextOr(_kind->instructions), right_to_left);
    _value_text->SetText("<b>" + Number(_amount_to_grant) + "</b>" + tag);
    _bonus_explanation->SetText(Format("{0} <b>{1}X</b>{2}{3}", TextOr(_kind->boost_description),
                                       _kind->multiplier_to_offer_for_ad_view, tag, lumen_kind() ? "" : "!"),
                                right_to_left);
    // Puts the buttons in their locked state first; a gift without cards unlocks them below.
    SetButtonsForPick();

    const bool has_cards = ShouldSpawnMinigame();
    SetComponentsActive(has_cards);
    if (has_cards) {
        DetermineAmountsToGrant(lumen_kind() ? _cards_on_offer_lumen : _cards_on_offer_gems);
        _card_game_controller->SetCards(CardValues(), _kind->loot->GetIcon(), card_color(), false);
        _replay_minigame_cost_text->SetText(Number(_kind->minigame_refresh_cost.cost));
    } else {
        SetButtonsForCollection();
    }
    // Has to follow ShouldSpawnMinigame, which reads the count that this changes.
    RegisterMinigameSpawnAttempt(has_cards);
}

// Halves go to the even neighbour.
double TreasureGoblinInteractionPanel::DetermineAmount() const {
    const float modifier = _kind->GetPercentageModifier();
    if (auto* gem_kind = dynamic_cast<TreasureGoblinDataBoostGems*>(_kind))
        return std::nearbyint(modifier * float(gem_kind->amount_to_grant));
    const float seconds =
        kLeastSeconds + _additional_seconds_by_grid_section_unlocked.At(float(_grid_sections->count_unlocked()));
    float yield = 0;
    // Adds up what the plants would yield in 600 s and scales it to the seconds she pays for. A
    // yield of 1200 with a modifier of 1 and 45 additional seconds gives 1200 * 60 / 600 = 120. A
    // garden without plants gives 0.
    for (const FloraController* plant : _shared_flora_controllers->GetList())
        yield += plant->GetMaturityWithTime(kSampleSeconds, true).value;
    return std::nearbyint(yield * (modifier * seconds / kSampleSeconds));
}

// Shows either the cards with their instructions and replay button, or the plain sum with its
// chest and bonus text.
void TreasureGoblinInteractionPanel::SetComponentsActive(bool has_cards) {
    _instructions_text->object().SetActive(has_cards);
    _card_game_controller->object().SetActive(has_cards);
    _replay_minigame_button->object().SetActive(has_cards);
    _value_text->object().SetActive(!has_cards);
    _chest_image->object().SetActive(!has_cards);
    _bonus_explanation->object().SetActive(!has_cards);
}

// Locks everything while the amount is open, and shows multipliers in place of sums. Lumen gifts
// get the button that costs gems, others the ad offer.
void TreasureGoblinInteractionPanel::SetButtonsForPick() {
    _replay_minigame_button->SetInteractable(false);
    _collect_button->SetInteractable(false);
    _collect_button_amount->SetText(td_fairy_collect->text);
    _collect_bonus_button->SetInteractable(false);
    _collect_bonus_button->object().SetActive(lumen_kind());
    _ad_offer->SetActive(!lumen_kind());
    _watch_ad_button->SetInteractable(false);
    // Empty callbacks take the place of those of an earlier gift, so that an ad can't pay out
    // before a card is picked.
    _watch_ad_button->SetupForCustomReward({}, {},
                                           Format(td_fairy_boost_times->text, _kind->multiplier_to_offer_for_ad_view));
    if (const TreasureGoblinDataCurrency* kind = lumen_kind()) {
        _collect_bonus_amount->SetText(Format(td_fairy_boost_times->text, kind->multiplier_to_offer_for_ad_view));
        _collect_bonus_cost->SetText(Sum(kind->boost_gem_cost_for_multiplier, *_boost_gems));
    }
}

// Needs the final _amount_to_grant, since the labels and the boosted sum are derived from it.
void TreasureGoblinInteractionPanel::SetButtonsForCollection() {
    _collect_button->SetInteractable(true);
    _collect_button_amount->SetText(Sum(_amount_to_grant, *_kind->currency_to_grant));
    // With nothing to multiply, gems would be spent in vain.
    _collect_bonus_button->SetInteractable(_amount_to_grant > 0);
    _collect_bonus_amount->SetText(Sum(boosted_amount(), *_kind->currency_to_grant));
    _watch_ad_button->SetupForCustomReward(
        {this, &TreasureGoblinInteractionPanel::OnAdShown},
        {this, &TreasureGoblinInteractionPanel::BoostGoblinDataBoostGems},
        Format("{0} {1:N0}", _kind->currency_to_grant->type->sprite_string(), boosted_amount()));
    _watch_ad_button->SetInteractable(true);
}

// --- Cards

bool TreasureGoblinInteractionPanel::ShouldSpawnMinigame() const {
    const int attempts = _user_data_world_container->data->ints.Get(GetMinigameSaveKey(*_kind));
    // The curve turns the number of gifts in a row without cards into a chance: a value of 0.3
    // brings cards about three times in ten.
    return Random::Range(0.0f, 1.0f) < _kind->minigame_probability_by_attempt.At(float(attempts));
}

void TreasureGoblinInteractionPanel::RegisterMinigameSpawnAttempt(bool attempt_successful) {
    DataByName<int>& ints = _user_data_world_container->data->ints;
    const std::string key = GetMinigameSaveKey(*_kind);
    // Cards set the count back to 0. The sum is made as a double, so the addition itself can't
    // overflow an int.
    ints.Set(key, attempt_successful ? 0 : ToInt(ints.Get(key) + 1.0));
}

void TreasureGoblinInteractionPanel::DetermineAmountsToGrant(int count) {
    _amounts_to_grant.clear();
    // Starts at a random multiplier and adds a random step after each card. If both came out at
    // 0.5, a base of 100 would give three cards of 50, 100 and 150.
    float multiplier = RandomExtensions::GetRandomValueBetween(_kind->minigame_randomized_multiplier);
    for (int i = 0; i < count; ++i) {
        const double amount = multiplier * _amount_to_grant_unmodified;
        _amounts_to_grant.push_back(lumen_kind() ? amount : std::nearbyint(amount));  // gems come whole
        multiplier += RandomExtensions::GetRandomValueBetween(_kind->minigame_randomized_increment);
    }
}

std::vector<std::string> TreasureGoblinInteractionPanel::CardValues() const {
    std::vector<std::string> values;
    // Keeps the order of _amounts_to_grant, because the index a card reports is used to look up
    // its amount there.
    std::ranges::transform(_amounts_to_grant, std::back_inserter(values), Number);
    return values;
}

void TreasureGoblinInteractionPanel::OnAmountSelected(int index) {
    // Ignores a pick that comes after the panel has closed, or an index outside the list.
    if (!_kind || index < 0 || index >= int(_amounts_to_grant.size()))
        return;
    _amount_to_grant = _amounts_to_grant[size_t(index)];
    SetButtonsForCollection();
}

// Runs once for each missed card as it finishes turning, with the same result each time. Of 50,
// 100 and 150, a pick of 100 allows a replay if the player can pay for it, while 150 doesn't; a
// tie for the highest counts as the best.
void TreasureGoblinInteractionPanel::DetermineReplayButtonStatus() {
    const bool has_best_card =
        std::ranges::none_of(_amounts_to_grant, [this](double amount) { return amount > _amount_to_grant; });
    _replay_minigame_button->SetInteractable(_kind && !has_best_card && _kind->minigame_refresh_cost.Enough());
}

void TreasureGoblinInteractionPanel::ReplayMinigame() {
    if (!_kind || !_kind->minigame_refresh_cost.Purchase())
        return;
    // Gives up the earlier pick. The buttons are locked before the cards leave, so that it can't
    // be collected meanwhile. The same amounts are dealt again in a new order, not drawn afresh.
    _amount_to_grant = _amount_to_grant_unmodified;
    SetButtonsForPick();
    _card_game_controller->ReplayGame(CardValues(), _kind->loot->GetIcon(), card_color());
}

// --- Taking it

void TreasureGoblinInteractionPanel::Collect() {
    // Hide clears the flag, so a second tap while the panel is fading out grants nothing more.
    if (!_has_fairy)
        return;
    if (_kind)
        DropLoot(_kind->loot, _amount_to_grant);
    // Raised before Hide, since the choice of the event's name depends on _kind.
    _treasure_goblin_interaction->Raise(name(), _kind && !lumen_kind() ? "normal_bgems" : "normal");
    Hide();
}

void TreasureGoblinInteractionPanel::TryToBoostAndCollect() {
    if (!_has_fairy)
        return;
    if (const TreasureGoblinDataCurrency* kind = lumen_kind())
        TryToBoostGoblinDataCurrency(*kind);
    // Raised for each try, after the event that tells whether it worked.
    _treasure_goblin_interaction->Raise(name(), "boosted_try");
}

void TreasureGoblinInteractionPanel::TryToBoostGoblinDataCurrency(const TreasureGoblinDataCurrency& kind) {
    // On too few gems the panel stays open, so the plain gift can still be collected.
    if (!_boost_gems->Purchase(kind.boost_gem_cost_for_multiplier)) {
        _out_of_boost_gems->Raise(name());
        return _treasure_goblin_interaction->Raise(name(), "boosted_fail");
    }
    // The boosted sum is worked out before Hide clears the gift. The parameter refers to the
    // fairy's data and not to _kind, so clearing that member doesn't affect it.
    DropLoot(kind.loot_ignore_max_cap, boosted_amount());
    Hide();
    _treasure_goblin_interaction->Raise(name(), "boosted");
}

// After an ad that fails or is cut short, her plain gift is still to be had.
void TreasureGoblinInteractionPanel::OnAdShown() {
    _blackout_overlay->SetActive(true);
    StartRoutine([this]() -> Routine {
        // The ad may take a moment to open. Without this wait the next line could find none
        // showing and lift the overlay too early.
        co_await Wait::Seconds(kAdOpensWithin);
        co_await Wait::Until([this] { return !_ad_is_showing->Value(); });
        _blackout_overlay->SetActive(false);
    });
}

void TreasureGoblinInteractionPanel::BoostGoblinDataBoostGems() {
    // The reward arrives some time after the tap, and the panel may have closed by then.
    if (!_kind)
        return;
    DropLoot(_kind->loot, boosted_amount());
    _treasure_goblin_interaction->Raise(name(), "boosted_bgems");
    Hide();
}

// Works from the position noted when the panel opened, so it doesn't need the fairy herself.
void TreasureGoblinInteractionPanel::DropLoot(LootData* loot_data, double count) {
    if (const Loot loot(loot_data, count); loot.count() > 0)  // a bare garden has spilled nothing
        _spawn_loot->Raise(name(), LootSpawnRequest{loot, _position, 0});
}
