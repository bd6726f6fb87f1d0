// Dialogs in which the player enters something, for whoever asks for it.
//
//     AmountSelectorData request;
//     request.title = "Water the tree";
//     request.max_available = [this] { return _water->Value(); };
//     request.is_interactable = [](float amount) { return amount > 0; };
//     request.confirm_amount_selected = Callback<float>(this, &Tree::Water);
//     _show_amount_selector_panel->Raise(name(), request);
#pragma once

#include <functional>
#include <string>

#include "engine/canvas/text_input.h"
#include "ui/widgets/bound_widgets.h"

struct AmountSelectorData {
    std::function<bool(float amount)> is_interactable;  // whether it can be confirmed; without this nothing can
    std::function<float()> max_available;
    std::function<float()> min_allowed;  // of what is typed
    Callback<float> confirm_amount_selected;
    const Sprite* icon = nullptr;
    std::string button_text;
    std::string subtext;
    std::string title;
};

class AmountSelectorPanel : public Component {
public:
    float _default_min = 1;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Image> _icon;
    Ref<Button> _confirm_button, _min_button, _max_button;
    Ref<SharedFloatSlider> _shared_float_slider;
    SharedFloat* _amount_selected = nullptr;  // written by the slider
    Ref<Label> _subtext, _title_text, _button_text, _count_text;
    Ref<TextInput> _input_field;
    NEEDS(_canvas_group_controller, _icon, _confirm_button, _min_button, _max_button, _shared_float_slider,
          _amount_selected, _subtext, _title_text, _button_text, _count_text, _input_field);

    // The payload of the channel with the requests.
    void SetActive(const Payload& amount_selector_data);
    void Hide();
    void DoAction();

    void SetTransferToMax() { ReceiveSubmittedText(GetMaxAvailable()); }
    void SetTransferToMin() { ReceiveSubmittedText(GetMin()); }
    float GetMin() const;
    float GetMaxAvailable() const;

    // What the typed text gives within the limits. The upper one wins.
    double ValidateText(const std::string& text) const;
    void SetAmountSelected(const std::string& text);
    void ReceiveSubmittedText(float amount);

protected:
    void Started() override;
    void Destroyed() override { StopListening(); }

private:
    void HandleAmountChanged();
    void UpdateConfirmButton();
    void ShowAmount();
    void StopListening();

    AmountSelectorData _amount_selector_data;  // the last request
};

struct TextInputPanelData {
    Callback<const std::string&> on_text_submission;
    std::function<std::string(const std::string&)> validate_text;  // what is to stand there instead
    std::string starting_text;
    ContentType content_type = ContentType::kAny;
};

// In no scene.
class TextInputPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Button> _confirm_button;
    Ref<TextInput> _input_field;
    NEEDS(_canvas_group_controller, _confirm_button, _input_field);

    // The payload of the channel with the requests.
    void Show(const Payload& text_input_panel_data);
    void ConfirmText();
    void ValidateText(const std::string& text);

protected:
    void Started() override;

private:
    TextInputPanelData _text_input_panel_data;  // the last request
};
