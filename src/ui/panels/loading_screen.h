// Covers the game while a world loads, with a picture, a tip and how far it is.
#pragma once

#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/slider.h"
#include "framework/shared_collections.h"
#include "ui/panels/panels.h"

class Camera;
class SharedTranslationData;

// `_active` should change through SetActive() alone, which also adds and removes the listeners.
class LoadingPanelController : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    // The first is shown while the panel is not active; the second is only hidden here, by
    // Setup().
    Ref<CanvasGroupController> _black_background, _black_background_overlay;
    Ref<CanvasGroupController> _background_image_controller;
    Ref<Label> _tip_text, _loading_progress_text, _default_loading_text;
    Ref<Image> _background_image;
    Ref<Slider> _loading_progress_bar;
    SharedFloat* _loading_progress = nullptr;  // from 0 to 1
    // This list and the tips may be empty; the panel then goes without a picture or a tip.
    SharedSpriteList* _background_sprites = nullptr;
    SharedTranslationData* _shared_td_tips = nullptr;
    Ref<CanvasGroupController> _tip_section, _default_loading_text_section;
    float _minimum_duration = 1;  // seconds
    // May be missing, so each use checks it. It is on from Created() and during a show, and off
    // once the panel is told to hide.
    Ref<Camera> _loading_camera;
    NEEDS(_canvas_group_controller, _black_background, _black_background_overlay, _background_image_controller,
          _tip_text, _loading_progress_text, _default_loading_text, _background_image, _loading_progress_bar,
          _loading_progress, _background_sprites, _shared_td_tips, _tip_section, _default_loading_text_section);

    // Twice as long for the first world of a run.
    float minimum_duration() const { return _is_first_load ? 2 * _minimum_duration : _minimum_duration; }

    void Show() { SetActive(true); }
    void SetActive(bool active);
    void Setup();
    // Works without fades, as the parts have to be in place at once when the panel is shown.
    void Reset();
    void UpdateLoadingProgressBar();
    void CheckForLoadingFinished();
    void LoadingFinished();
    void SetRandomBackgroundSprite();
    void ShowRandomTip();

protected:
    void Created() override;
    void Started() override;
    void Update() override;
    void Destroyed() override;

private:
    // Ends with the first show and is not started again.
    Routine AnimateDefaultLoadingText();
    void HandleMinimumDurationMet();
    void StopListening();

    // Set at each show; the bar's limit during the minimum time counts from it.
    double _shown_at = 0;  // frame time
    bool _minimum_duration_met = false;
    bool _active = false;
    // Cleared by LoadingFinished(), so hiding through SetActive(false) alone leaves the longer
    // minimum in force.
    bool _is_first_load = true;
};
