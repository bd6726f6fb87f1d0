// Buttons that know what they do, and pictures with a text that may be buttons.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "framework/event_channels.h"
#include "ui/panels/panels.h"

class Sound;
class TextInput;
class TranslationData;

// From now on the button does this, and nothing else that code has given it. Takes what a Callback is made of.
template <class... What>
void SetClick(Button& button, What&&... what) {
    button.on_click.RemoveAll();
    button.on_click.Add(std::forward<What>(what)...);
}

// On a button: it raises channels. Most buttons of the menus are of this kind.
class GameEventButton : public Component {
public:
    GameEvent* _game_event_to_fire = nullptr;
    std::vector<GameEvent*> _game_events_to_fire;
    bool _clear_listeners = true;
    Sound* _sound_on_click = nullptr;
    Event<> _action_on_click;

    // After the channels.
    void AddListener(const Callback<>& action);

protected:
    void Created() override;

private:
    void HandleClick();
};

// A price above a name, say; with a cover, and a ground that can stand out.
class BasicButton : public Component {
public:
    Ref<Button> _button;
    Ref<Label> _text_main, _text_sub;
    Ref<Image> _image_overlay, _image_background;
    const Sprite* _highlight_sprite = nullptr;
    const Sprite* _regular_sprite = nullptr;
    NEEDS(_button, _text_main, _text_sub, _image_overlay, _image_background);

    // An empty text takes no room.
    void SetText(std::string_view main_text, std::string_view sub_text, bool is_right_to_left);
    void SetImageOverlayActive(bool active);
    void SetBackgroundImageHighlight(bool active);
    void SetAction(const Callback<>& on_click);
    void SetInteractable(bool interactable);

protected:
    void Created() override;

private:
    void HandleClick() { _on_click(); }

    Callback<> _on_click;
};

// Tells when it looks different, and whether it can be used then.
// In no scene.
class ButtonInteractable : public Button {
public:
    Event<bool> on_interactable_changed;

    ButtonInteractable();
};

// What stands in lists: a cost, a reward, a bonus.
class ImageTextPairing : public Component {
public:
    Ref<Image> _image;
    Ref<Label> _text;
    bool _hide_null_images = true;
    NEEDS(_image, _text);

    void Setup(const Sprite* sprite, std::string_view text);
};

// Its button is no more than a place to touch, which is there only when a touch does something.
class ImageTextPairingButton : public ImageTextPairing {
public:
    Ref<Button> _button;
    NEEDS(_button);

    void Setup(const Sprite* sprite, std::string_view text, const Callback<>& on_click = {});
};

// --- Ways out of the game

class URLButton : public Component {
public:
    Event<> action_on_click;
    std::string _url;
    Ref<Button> _button;
    NEEDS(_button);

    void SetURL(const std::string& url) { _url = url; }
    void OpenURL();

protected:
    void Started() override;
};

// Opens a letter that the player only has to send.
class EmailButton : public Component {
public:
    Event<> action_on_click;
    std::string _email, _subject, _body;
    Ref<Button> _button;
    NEEDS(_button);

    void SendEmail();

protected:
    void Started() override;
};

// --- Buttons that get their work from elsewhere

// Sends what is written in a field.
// In no scene.
class InputFieldButton : public Component {
public:
    Ref<TextInput> _input_field;
    Ref<Button> _button;
    GameEventData* _send_input = nullptr;  // carries a std::string
    NEEDS(_input_field, _button, _send_input);

    void SendInput();

protected:
    void Started() override;
};

// What a building offers, say: its look and its action come from the designer.
class ButtonDetails : public Asset {
public:
    TranslationData* td_name = nullptr;
    const Sprite* icon = nullptr;
    const Sprite* background_image = nullptr;

    virtual void OnClick() = 0;
    void Fields(FieldList& field) override;
};

class ButtonDetailsGameEvent : public ButtonDetails {
public:
    GameEvent* game_event = nullptr;

    void OnClick() override;
    void Fields(FieldList& field) override;
};

class ButtonDetailsButton : public Component {
public:
    Ref<Button> _button;
    Ref<Image> _icon, _background;
    Ref<Label> _name_text;  // may be none
    NEEDS(_button, _icon, _background);

    void Setup(ButtonDetails& button_details, const Payload& my_object = {});
    const Payload& my_object() const { return _my_object; }  // whose button it is

protected:
    void Started() override;

private:
    void HandleClick();

    ButtonDetails* _button_details = nullptr;
    Payload _my_object;
};

// Whatever is dragged here and let go stays here.
// In no scene.
class DragDropSlot : public Element, public DropHandler {
public:
    void OnDrop(const PointerEvent& event) override;
};
