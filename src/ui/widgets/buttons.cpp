/*
 * Turns presses into actions: raised channels, stored callbacks, opened links or sent text. Most
 * components subscribe to their button once, in Created or Started, and look up what to do at the
 * press, so the action can be exchanged later. ImageTextPairingButton instead subscribes anew at
 * each Setup. SetClick drops whatever else listened to the button, while URLButton and EmailButton
 * add themselves beside it.
 */
#include "ui/widgets/buttons.h"

#include "audio/sound.h"
#include "engine/canvas/text_input.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/device/links.h"
#include "ui/texts/translations.h"

void GameEventButton::Created() {
    auto& button = *object().Get<Button>();
    // Clears what was added to the button itself before this point; actions given through
    // AddListener are held here and survive.
    if (_clear_listeners)
        button.on_click.RemoveAll();
    button.on_click.Add(this, &GameEventButton::HandleClick);
}

void GameEventButton::AddListener(const Callback<>& action) {
    _action_on_click.Add(action);
}

void GameEventButton::HandleClick() {
    if (_game_event_to_fire)
        _game_event_to_fire->Raise(name());
    // Goes through a copy, so that a listener may change the list while it runs.
    for (GameEvent* game_event : std::vector(_game_events_to_fire))
        game_event->Raise(name());
    _action_on_click();
    if (_sound_on_click)
        _sound_on_click->Play();
}

void BasicButton::Created() {
    SetClick(*_button, this, &BasicButton::HandleClick);
}

void BasicButton::SetText(std::string_view main_text, std::string_view sub_text, bool is_right_to_left) {
    auto show = [=](Label& label, std::string_view text) {
        label.object().SetActive(!text.empty());
        label.SetText(text, is_right_to_left);
    };
    show(*_text_main, main_text);
    show(*_text_sub, sub_text);
}

void BasicButton::SetImageOverlayActive(bool active) {
    _image_overlay->object().SetActive(active);
}

void BasicButton::SetBackgroundImageHighlight(bool active) {
    _image_background->SetSprite(active ? _highlight_sprite : _regular_sprite);
    _button->on_look_change(_button->look());  // each ground has its own colour in the player's style
}

void BasicButton::SetAction(const Callback<>& on_click) {
    _on_click = on_click;
}

void BasicButton::SetInteractable(bool interactable) {
    _button->SetInteractable(interactable);
}

ButtonInteractable::ButtonInteractable() {
    // Passes on each change of look, even one that leaves the button as usable as before.
    on_look_change.Wire(this, [this] { on_interactable_changed(interactable()); });
}

void ImageTextPairing::Setup(const Sprite* sprite, std::string_view text) {
    // Set on each Setup, both ways: a pairing that was hidden for want of a picture has to come
    // back when it gets one.
    _image->SetAlpha(!sprite && _hide_null_images ? 0 : 1);
    _image->SetSprite(sprite);
    _text->SetText(text);
}

void ImageTextPairingButton::Setup(const Sprite* sprite, std::string_view text, const Callback<>& on_click) {
    // Without an action the button is off. SetClick still runs, so that the action of an earlier
    // Setup is gone.
    _button->SetEnabled(bool(on_click));
    SetClick(*_button, on_click);
    ImageTextPairing::Setup(sprite, text);
}

void URLButton::Started() {
    _button->on_click.Add(this, &URLButton::OpenURL);
}

void URLButton::OpenURL() {
    // Listeners run before the link opens.
    action_on_click();
    Links::Open(_url);
}

void EmailButton::Started() {
    _button->on_click.Add(this, &EmailButton::SendEmail);
}

void EmailButton::SendEmail() {
    action_on_click();
    // Form encoding writes a space as "+", which a mail link would show as a plus. A real plus is
    // "%2B" by then, so only spaces are replaced: "Tea & milk" becomes "Tea%20%26%20milk".
    auto escaped = [](std::string_view text) {
        std::string in_link;
        for (char character : FormEncode(text))
            character == '+' ? in_link += "%20" : in_link += character;
        return in_link;
    };
    Links::Open("mailto:" + _email + "?subject=" + escaped(_subject) + "&body=" + escaped(_body));
}

void InputFieldButton::Started() {
    SetClick(*_button, this, &InputFieldButton::SendInput);
}

void InputFieldButton::SendInput() {
    _send_input->Raise(name(), _input_field->text());
}

void ButtonDetails::Fields(FieldList& field) {
    field("td_name", td_name);
    field("icon", icon);
    // May be missing from the asset; the pointer then stays null.
    field.Optional("background_image", background_image);
}

void ButtonDetailsGameEvent::OnClick() {
    game_event->Raise(name());
}

void ButtonDetailsGameEvent::Fields(FieldList& field) {
    ButtonDetails::Fields(field);
    field("game_event", game_event);
}

ASSET_CLASS(ButtonDetails);
ASSET_CLASS(ButtonDetailsGameEvent);

void ButtonDetailsButton::Setup(ButtonDetails& button_details, const Payload& my_object) {
    _my_object = my_object;
    // Only the address is kept: the details must outlive their use here, and Setup must come
    // before the first press, which calls OnClick through it.
    _button_details = &button_details;
    _icon->SetSprite(button_details.icon);
    _background->SetSprite(button_details.background_image);
    if (_name_text)
        _name_text->SetText(TextOr(button_details.td_name));
}

void ButtonDetailsButton::Started() {
    SetClick(*_button, this, &ButtonDetailsButton::HandleClick);
}

void ButtonDetailsButton::HandleClick() {
    _button_details->OnClick();
}

void DragDropSlot::OnDrop(const PointerEvent& event) {
    Log::Message("OnDrop", this);
    // A drop that carries no object, or one without a Rectangle, moves nothing.
    if (auto* dragged = event.dragged ? event.dragged->Get<Rectangle>() : nullptr)
        dragged->SetAnchoredPosition(rectangle().anchored_position());
}
