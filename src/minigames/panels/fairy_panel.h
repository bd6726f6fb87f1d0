// What a caught fairy pays, to be taken plainly or boosted. Now and then she hides it under cards.
#pragma once

#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "minigames/fairy_kinds.h"

class CanvasGroupController;
class CardGameController;
class GridSections;
class SharedFloraControllers;
class SharedBool;
class TreasureGoblinController;
class WatchAdButton;

class TreasureGoblinInteractionPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Label> _title, _description;
    Ref<Image> _portrait;                // shows her icon
    Ref<SceneObject> _blackout_overlay;  // while an ad plays
    TranslationData* _td_fairy_discovered = nullptr;
    NEEDS(_canvas_group_controller, _title, _description, _portrait, _blackout_overlay, _td_fairy_discovered);

    // --- Her gift, when it lies open
    Ref<Image> _chest_image;
    Ref<Label> _value_text, _bonus_explanation;
    SharedFloraControllers* _shared_flora_controllers = nullptr;
    GridSections* _grid_sections = nullptr;
    KeyedCurve _additional_seconds_by_grid_section_unlocked;
    NEEDS(_chest_image, _value_text, _bonus_explanation, _shared_flora_controllers, _grid_sections);

    // --- Or under cards
    Ref<CardGameController> _card_game_controller;
    Ref<Label> _instructions_text, _replay_minigame_cost_text;
    Ref<Button> _replay_minigame_button;
    int _cards_on_offer_lumen = 3, _cards_on_offer_gems = 5;
    Color _lumen_card_color, _gems_card_color;
    UserDataWorldContainer* _user_data_world_container = nullptr;
    NEEDS(_card_game_controller, _instructions_text, _replay_minigame_cost_text, _replay_minigame_button,
          _user_data_world_container);

    // --- Taking it
    Ref<Button> _collect_button, _collect_bonus_button;
    Ref<Label> _collect_button_amount, _collect_bonus_amount, _collect_bonus_cost;
    Currency* _boost_gems = nullptr;
    NEEDS(_collect_button, _collect_bonus_button, _collect_button_amount, _collect_bonus_amount, _collect_bonus_cost,
          _boost_gems);

    // --- A gem fairy gives more for an ad
    Ref<SceneObject> _ad_offer;
    Ref<WatchAdButton> _watch_ad_button;
    SharedBool* _ad_is_showing = nullptr;
    NEEDS(_ad_offer, _watch_ad_button, _ad_is_showing);

    GameEventData* _treasure_goblin_caught = nullptr;         // carries her controller
    GameEventString* _treasure_goblin_interaction = nullptr;  // a word for each thing that the player does
    GameEventData* _spawn_loot = nullptr;
    GameEvent* _out_of_boost_gems = nullptr;
    GameEventData* _show_headshot_camera = nullptr;
    GameEvent* _hide_headshot_camera = nullptr;
    NEEDS(_treasure_goblin_caught, _treasure_goblin_interaction, _spawn_loot, _out_of_boost_gems, _show_headshot_camera,
          _hide_headshot_camera);

    void Show(TreasureGoblinController& fairy);
    void Hide();
    // Who leaves the game before he has taken her gift finds it in the garden, where she was.
    void Save();
    // Before the world begins anew.
    void CollectWhatLasts();
    double GetAmountToGrant(const TreasureGoblinData* kind) const { return kind == _kind ? _amount_to_grant : 0; }
    static std::string GetMinigameSaveKey(const TreasureGoblinData& kind) { return kind.key + "_minigame_attempts"; }

    void OnAmountSelected(int index);
    void DetermineReplayButtonStatus();
    void ReplayMinigame();

    void Collect();
    void TryToBoostAndCollect();
    void OnAdShown();
    // The ad was watched to its end.
    void BoostGoblinDataBoostGems();

protected:
    void Started() override;

private:
    void SetupPanel(TreasureGoblinController& fairy);
    double DetermineAmount() const;
    double AmountIfHeLeaves() const;
    bool ShouldSpawnMinigame() const;
    void RegisterMinigameSpawnAttempt(bool attempt_successful);
    void DetermineAmountsToGrant(int count);
    std::vector<std::string> CardValues() const;
    void SetComponentsActive(bool has_cards);
    void SetButtonsForPick();
    void SetButtonsForCollection();
    void TryToBoostGoblinDataCurrency(const TreasureGoblinDataCurrency& kind);
    void DropLoot(LootData* loot_data, double count);

    TreasureGoblinDataCurrency* lumen_kind() const { return dynamic_cast<TreasureGoblinDataCurrency*>(_kind); }
    const Color& card_color() const { return lumen_kind() ? _lumen_card_color : _gems_card_color; }
    double boosted_amount() const { return _amount_to_grant * _kind->multiplier_to_offer_for_ad_view; }

    // Her controller goes back to its pool while the panel is open, so it can't be asked later.
    bool _has_fairy = false;
    PayingFairyData* _kind = nullptr;  // none for one who pays nothing
    Vec3 _position{0};
    std::string _save_key;
    double _amount_to_grant = 0, _amount_to_grant_unmodified = 0;
    std::vector<double> _amounts_to_grant;  // of the cards, ascending
};
