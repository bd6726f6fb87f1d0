/*
 * Shows and hides the loading panel and drives its progress bar. SetActive(true) resets the parts,
 * starts the minimum time and listens to `_loading_progress`; a second after progress has reached
 * 1 and the minimum time is over, the panel hides. Until that time is over, Update() moves the bar
 * along with the clock; afterwards, changes of the progress do. The delayed steps of hiding check
 * `_active` again, since the panel may have been hidden or shown anew while they waited.
 */
#include "ui/panels/loading_screen.h"

#include "engine/core/format.h"
#include "engine/core/random.h"
#include "engine/render/camera.h"
#include "engine/scene/frame_time.h"
#include "framework/number_display.h"
#include "framework/routines.h"
#include "ui/texts/translations.h"

void LoadingPanelController::Created() {
    if (_loading_camera)
        _loading_camera->object().SetActive(true);
}

void LoadingPanelController::Started() {
    Setup();
    StartRoutine(AnimateDefaultLoadingText());
}

void LoadingPanelController::Update() {
    if (_active && !_minimum_duration_met)
        UpdateLoadingProgressBar();
}

void LoadingPanelController::Destroyed() {
    if (_active)
        StopListening();
}

void LoadingPanelController::Setup() {
    Reset();
    _black_background_overlay->SetActive(false, true);
}

void LoadingPanelController::Reset() {
    _black_background->SetActive(true, true);
    _tip_section->SetActive(false, true);
    _default_loading_text_section->SetActive(true, true);
    _background_image_controller->SetActive(false, true);
}

Routine LoadingPanelController::AnimateDefaultLoadingText() {
    constexpr const char* kTexts[] = {"... {0}", "... ... {0}", "... ... ... {0}"};
    // One text a second until the first show. The dots follow `count % 3`, so a count of 4 gives
    // "... ... 4".
    for (int count = 0; !_active; ++count) {
        co_await Yielders::Get(1);
        _default_loading_text->SetText(Format(kTexts[count % 3], count));
    }
}

void LoadingPanelController::SetActive(bool active) {
    if (active == _active)
        return;
    _active = active;
    if (active) {
        Setup();
        _minimum_duration_met = false;
        // Has to be set before UpdateLoadingProgressBar() below, which measures from it. The time
        // of an earlier show would let the bar start too far along.
        _shown_at = FrameTime::Now();
        RoutineHelpers::DoAfterDelay(this, minimum_duration(), [this] { HandleMinimumDurationMet(); });
        _loading_progress->OnValueChanged.Add(this, &LoadingPanelController::UpdateLoadingProgressBar);
        _loading_progress->OnValueChanged.Add(this, &LoadingPanelController::CheckForLoadingFinished);
    } else {
        StopListening();
    }
    // The opposite of the panel, and without a fade: it is there at once when the panel starts to
    // go.
    _black_background->SetActive(!active, true);
    if (_loading_camera)
        _loading_camera->object().SetActive(active);
    _canvas_group_controller->SetActive(active);
    if (active) {
        UpdateLoadingProgressBar();
        SetRandomBackgroundSprite();
        ShowRandomTip();
    }
}

void LoadingPanelController::StopListening() {
    _loading_progress->OnValueChanged.Remove(this, &LoadingPanelController::UpdateLoadingProgressBar);
    _loading_progress->OnValueChanged.Remove(this, &LoadingPanelController::CheckForLoadingFinished);
}

void LoadingPanelController::UpdateLoadingProgressBar() {
    float progress = _loading_progress->Value();
    // The limit is rounded down to whole hundredths. At 0.5 s into a minimum of 2 s it is 0.25, so
    // a progress of 0.6 shows as 0.25.
    if (!_minimum_duration_met)  // the player waits for that, too
        progress = std::min(progress, std::floor(float(FrameTime::Now() - _shown_at) / minimum_duration() * 100) / 100);
    _loading_progress_bar->SetValue(progress);
    _loading_progress_text->SetText(DisplayNumberConverter::ConvertNumber(double(progress * 100), 10) + "%");
}

void LoadingPanelController::HandleMinimumDurationMet() {
    _minimum_duration_met = true;
    UpdateLoadingProgressBar();
    // Progress may have reached 1 before the time was over, and then no further change might come
    // to start the hiding.
    CheckForLoadingFinished();
}

// Several changes at 1 may each book a LoadingFinished(). The first hides the panel, and the
// others return when they find it inactive.
void LoadingPanelController::CheckForLoadingFinished() {
    if (_active && _loading_progress->Value() >= 1 && _minimum_duration_met)
        RoutineHelpers::DoAfterDelay(this, 1, [this] { LoadingFinished(); });
}

void LoadingPanelController::LoadingFinished() {
    if (!_active || _loading_progress->Value() < 1)  // the next world loads already
        return;
    // From the next show on, minimum_duration() is half as long: 1 s instead of 2 s with the
    // default.
    _is_first_load = false;
    SetActive(false);
    // Picture and tip stay for a second after the panel is told to hide, then make way for the
    // default text.
    RoutineHelpers::DoAfterDelay(this, 1, [this] {
        if (!_active)  // shown again meanwhile, it keeps what it shows
            Reset();
    });
}

void LoadingPanelController::SetRandomBackgroundSprite() {
    const auto& sprites = _background_sprites->Value();
    if (sprites.empty())
        return;
    _background_image->SetSprite(sprites[size_t(Random::Range(0, int(sprites.size())))]);
    _background_image_controller->SetActive(true);
}

void LoadingPanelController::ShowRandomTip() {
    const auto& tips = _shared_td_tips->Value();
    // Without tips the default loading text stays, which Reset() has turned on.
    if (tips.empty())
        return;
    const TranslationData& tip = *tips[size_t(Random::Range(0, int(tips.size())))];
    _tip_text->SetText(tip.text, tip.is_right_to_left);
    _default_loading_text_section->SetActive(false, true);
    _tip_section->SetActive(true);
}
