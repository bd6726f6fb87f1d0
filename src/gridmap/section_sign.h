// The sign that sells the next section. It rises as the player's money comes near the price, pops up when he can pay,
// and sinks when he does.
#pragma once

#include "engine/scene/tween.h"
#include "input/tap_routing.h"

class GameEventData;
class GridSection;
class GridSections;
class SharedFloraControllers;
class SkinController;
class TileGridManager;

// On the sign. Until it has popped up, fingers meet only what hangs below it in its place.
class GridSectionForSaleSection : public Component {
public:
    GridSection* grid_section = nullptr;
    Ref<SceneObject> _sign_object;  // the model
    float _default_scale = 0.03f;
    float _sign_pop_duration = 0.5f;  // seconds
    WorldContainer* _current_world = nullptr;
    Ref<SkinController> _skin_controller;  // may be none
    NEEDS(_sign_object);

    Action<bool> on_shown;  // it has popped up, or is hidden and may be for another section now

    bool has_popped() const;
    void HideSign();
    void StartScaleInAnimation();
    void OnMouseButtonDown();
    void OnMouseButtonUp();
    void PressAnimation();
    void KillAnimations() { _animation_sequence.Kill(); }

protected:
    void Started() override;
    void Disabled() override { KillAnimations(); }

private:
    Tween ScaleTo(float of_default, double seconds) const;

    Tween _animation_sequence;
};

class ForSaleSectionInteractionManager : public SceneObjectInteractionManager<GridSectionForSaleSection> {
public:
    void HandleObjectPressed(GridSectionForSaleSection& sign, const InteractionModeAction&) override {
        if (sign.has_popped())
            sign.OnMouseButtonDown();
    }
    void HandleObjectTapped(GridSectionForSaleSection& sign, const InteractionModeAction& action) override;
    void HandleObjectDeselected() override { _current_for_sale_section = nullptr; }

private:
    Ref<GridSectionForSaleSection> _current_for_sale_section;
};

// Keeps somebody told of all that can change what is for sale.
class SectionOfferListener {
public:
    void Listen(GridSections& sections, SharedFloraControllers& flora, Callback<double> on_money, Callback<> on_flora,
                Callback<> on_section);
    void RemoveListeners() { std::exchange(_remove, {})(); }

private:
    Callback<> _remove;
};

// Moves the sign, and takes the payment.
class GridSectionUnlockManager : public Component {
public:
    static constexpr float kSunk = -10, kRisen = 0.1f;  // the sign's heights

    Ref<GridSectionForSaleSection> _for_sale_section;
    float _animate_out_duration = 1;  // seconds, also of each rise
    GridSections* _grid_sections = nullptr;
    SharedFloraControllers* _active_shared_flora_controllers = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    GameEventData* _unlock_grid_section = nullptr;  // carries the GridSection that was paid
    NEEDS(_for_sale_section, _grid_sections, _active_shared_flora_controllers, _tile_grid_manager,
          _unlock_grid_section);

    // The player buys the next section. He pays when the sign has sunk.
    void FinalizeUnlockSection();

    // Takes the sign to the next section.
    void UpdateIsland();
    bool IsVisible() const;
    void AnimateIn();
    // The sign only ever rises.
    void Pop(float percentage_to_final_position, float animation_duration);
    void CheckForSignPop();
    void AnimateOut(const Callback<>& action_on_complete);
    void UnlockSection();

protected:
    void Started() override;
    void Destroyed() override { _offer.RemoveListeners(); }

private:
    void UpdateBasedOnCurrency(double) { UpdateBasedOnFlora(); }
    void UpdateBasedOnFlora();
    void UpdateForSaleSignPosition(const GridSection& section);
    void SetYPositionFinal();
    SceneObject& sign() const { return _for_sale_section->object(); }

    Tween _animation;
    float _heading_for = kSunk;
    bool _update_island_pending = false;  // a purchase is under way
    GridSection* _current_section = nullptr;
    SectionOfferListener _offer;
};
