// Where free gems are claimed, and the sign that they are there.
#pragma once

#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"

class CanvasGroupController;
class FreeCurrencyData;

// Started wires the button up, but the texts are filled in by SetActive, which the controller
// calls as its screen opens and closes.
class FreeCurrencyButton : public Component {
public:
    // May be null, so it is not among the NEEDS. Without it a warning is logged and nothing here
    // calls SetActive.
    Ref<CanvasGroupController> _canvas_group_controller_to_set_active_with;
    Ref<CanvasGroupController> _gems_available_section, _gems_unavailable_section;  // the first covers the second
    Ref<Button> _button;
    Ref<Label> _every_x_hours_text, _next_gems_in_x_hours_text, _gems_to_grant_text;
    FreeCurrencyData* _free_currency_data = nullptr;
    std::string _placement_key;  // analytics know the button by it
    NEEDS(_gems_available_section, _gems_unavailable_section, _button, _every_x_hours_text, _next_gems_in_x_hours_text,
          _gems_to_grant_text, _free_currency_data);

    void SetActive(bool status);
    // The duration is the pause between two updates in seconds, not the length of the loop.
    void StartUpdateContentLoop(float duration);
    void StopUpdateContentLoop() { _content_loop.Stop(); }
    void UpdateContent();
    void FreeGemsAvailable() { UpdateContent(); }
    void HandleFreeGems();

protected:
    void Started() override;
    void Destroyed() override;

private:
    // Ends itself as soon as an update finds the gems there.
    Routine _content_loop;
};

// Works without a screen being opened: events switch the highlight, and a slow loop moves the
// fill.
class FreeCurrencyAvailableListener : public Component {
public:
    FreeCurrencyData* _free_currency_data = nullptr;
    Ref<Image> _highlight_image;  // shows while they are there
    Ref<Image> _fill_image;       // grows until then
    NEEDS(_free_currency_data, _highlight_image, _fill_image);

    void UpdateVisibility();
    void UpdateFill();

protected:
    void Started() override;
    void Destroyed() override;

private:
    bool _is_available = false;
    // Runs while the gems are still to come.
    Routine _check;
};
