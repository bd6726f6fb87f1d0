/*
 * Fills two dialogs from requests that arrive as payloads, and hands what the player entered back
 * through the request's callback. In the amount dialog, the buttons and the typed text meet in
 * ReceiveSubmittedText(), which moves the slider; the shared `_amount_selected` then holds the
 * amount that is shown, checked and confirmed. The text dialog passes changes of its field through
 * the request's validator and reads the field on confirming. Either dialog keeps its own copy of
 * the last request, which the next one replaces.
 */
#include "ui/panels/input_dialogs.h"

#include "framework/number_display.h"
#include "ui/widgets/buttons.h"

// --- An amount

void AmountSelectorPanel::Started() {
    SetClick(*_max_button, this, &AmountSelectorPanel::SetTransferToMax);
    SetClick(*_min_button, this, &AmountSelectorPanel::SetTransferToMin);
    SetClick(*_confirm_button, this, &AmountSelectorPanel::DoAction);
    _input_field->on_change.RemoveAll();
    _input_field->on_submit.Add(this, &AmountSelectorPanel::SetAmountSelected);
    ShowAmount();
}

void AmountSelectorPanel::SetActive(const Payload& amount_selector_data) {
    const auto* request = amount_selector_data.As<AmountSelectorData>();
    if (!request)
        return;
    _amount_selector_data = *request;
    _subtext->SetText(request->subtext);
    _subtext->object().SetActive(!request->subtext.empty());
    _title_text->SetText(request->title);
    _button_text->SetText(request->button_text);
    _icon->SetSprite(request->icon);

    if (request->max_available) {
        float max = request->max_available();
        _shared_float_slider->SetValues(max, max);
        // The slider's lower end is 0 when the maximum leaves no room above 1: a maximum of 0.5
        // gives 0, one of 20 gives 1.
        _shared_float_slider->SetMinValue(max <= 1 ? 0 : 1);
        SetTransferToMax();
    }
    // A closed dialog does not listen to the amount yet, so direct calls bring the display and the
    // button up to date for the first one.
    ShowAmount();
    _canvas_group_controller->SetActive(true);
    UpdateConfirmButton();
    _amount_selected->OnValueChanged.AddOnce(this, &AmountSelectorPanel::HandleAmountChanged);
}

void AmountSelectorPanel::Hide() {
    _canvas_group_controller->SetActive(false);
    StopListening();
}

// Destroyed() needs this as well, as the shared amount may outlive the dialog and would go on
// calling it.
void AmountSelectorPanel::StopListening() {
    _amount_selected->OnValueChanged.Remove(this, &AmountSelectorPanel::HandleAmountChanged);
}

void AmountSelectorPanel::HandleAmountChanged() {
    UpdateConfirmButton();
    ShowAmount();
}

void AmountSelectorPanel::UpdateConfirmButton() {
    const auto& is_interactable = _amount_selector_data.is_interactable;
    _confirm_button->SetInteractable(is_interactable && is_interactable(_amount_selected->Value()));
}

void AmountSelectorPanel::ShowAmount() {
    float amount = _amount_selected->Value();
    _count_text->SetText(Format("{0}", amount));
    _input_field->SetText(DisplayNumberConverter::ConvertNumber(double(amount), 10));
}

void AmountSelectorPanel::DoAction() {
    // It may ask for the next amount, which takes the place of this request.
    const Callback<float> confirm = _amount_selector_data.confirm_amount_selected;
    // Without a callback nothing is confirmed and the dialog stays open.
    if (!confirm)
        return;
    confirm(_amount_selected->Value());
    Hide();
}

float AmountSelectorPanel::GetMin() const {
    return _amount_selector_data.min_allowed ? _amount_selector_data.min_allowed() : _default_min;
}

float AmountSelectorPanel::GetMaxAvailable() const {
    return _amount_selector_data.max_available ? _amount_selector_data.max_available() : 0;
}

double AmountSelectorPanel::ValidateText(const std::string& text) const {
    try {
        double value = DisplayNumberConverter::ConvertStringToScore(text, 2);
        // With limits of 1 and 20, a value of 50 gives 20 and 0.2 gives 1. With nothing available,
        // 5 gives 0, which is below the minimum.
        return std::min(std::max(value, double(GetMin())), double(GetMaxAvailable()));
    } catch (const std::exception&) {
        // Text that cannot be read as a number counts as 0, whatever the limits are.
        return 0;
    }
}

void AmountSelectorPanel::ReceiveSubmittedText(float amount) {
    // The amount is taken from the slider afterwards, not from the argument, so that the two
    // agree.
    _shared_float_slider->SetValue(amount);
    // A slider that stands there already says nothing, though the amount may have changed since.
    if (float chosen = _shared_float_slider->_slider->value(); chosen != _amount_selected->Value())
        _amount_selected->SetValue(chosen);
}

void AmountSelectorPanel::SetAmountSelected(const std::string& text) {
    ReceiveSubmittedText(float(ValidateText(text)));
    ShowAmount();  // else the typed text stays when it gives the amount that was there before
}

// --- A text

void TextInputPanel::Started() {
    SetClick(*_confirm_button, this, &TextInputPanel::ConfirmText);
    _input_field->on_change.RemoveAll();
    _input_field->on_change.Add(this, &TextInputPanel::ValidateText);
}

void TextInputPanel::Show(const Payload& text_input_panel_data) {
    const auto* request = text_input_panel_data.As<TextInputPanelData>();
    if (!request)
        return;
    // Stored before the field gets its text, so that a change reported from there meets the new
    // validator.
    _text_input_panel_data = *request;
    _input_field->content_type = request->content_type;
    _input_field->SetText(request->starting_text);
    _canvas_group_controller->SetActive(true);
    _input_field->Focus();
}

void TextInputPanel::ValidateText(const std::string& text) {
    if (!_text_input_panel_data.validate_text)
        return;
    // Writes back only a text that differs. Otherwise a field that reports its own SetText() would
    // call this again without end.
    if (std::string validated = _text_input_panel_data.validate_text(text); validated != text)
        _input_field->SetText(validated);
}

void TextInputPanel::ConfirmText() {
    const auto submit = _text_input_panel_data.on_text_submission;  // it may ask for the next text
    submit(_input_field->text());
    _canvas_group_controller->SetActive(false);
}
