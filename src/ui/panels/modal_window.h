// One window for all questions. Whoever asks says what it shows and what its buttons do.
//
//     _show_modal_window->Raise(name(), ModalWindowOptions(ModalWindowOptions::Message, "Close the well?", nullptr,
//                                                          {this, &Well::Close}, "Close"));
#pragma once

#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "ui/panels/panels.h"

// One question as plain data, whose fields can still be changed between construction and raising
// it. A default one shows no area and no choice, just the close button.
struct ModalWindowOptions {
    // Message shows content and footer, ButtonsOnly the footer alone.
    enum ModalWindowLayout { ButtonsOnly, Message, HeroImage };

    // The constructors leave the header off; set this afterwards to get one.
    bool show_header_area = false;
    bool show_header_background = false;
    const Sprite* header_icon = nullptr;
    std::string header_text;
    bool show_content_area = false;
    // SetMessageLayout() turns it off, so it has to be set after that call or after the
    // constructor.
    bool use_vertical_layout = false;  // picture above the text, not beside it
    bool show_content_background = false;
    bool show_content_and_footer_background = false;
    // Like the close button, it closes the window without running any of the three actions.
    bool show_x_button = false;  // in the corner
    bool show_close_button = true;
    const Sprite* content_image = nullptr;
    Color content_image_color;
    std::string content_text;
    bool show_footer_area = false;
    bool show_footer_background = false;
    Callback<> confirm_action, cancel_action, alternate_action;  // a button shows only when it does something
    std::string confirm_text, cancel_text, alternate_text;

    ModalWindowOptions() = default;
    ModalWindowOptions(ModalWindowLayout layout, Callback<> confirm_action, std::string confirm_text,
                       bool use_background = false, Callback<> cancel_action = {}, std::string cancel_text = {},
                       Callback<> alternate_action = {}, std::string alternate_text = {});
    // A null picture hides the image, and an empty text hides its label.
    ModalWindowOptions(ModalWindowLayout layout, std::string content_text, const Sprite* content_image,
                       Callback<> confirm_action, std::string confirm_text, bool use_background = false,
                       Callback<> cancel_action = {}, std::string cancel_text = {}, Callback<> alternate_action = {},
                       std::string alternate_text = {}, Color content_image_color = {});

    void SetButtons(Callback<> confirm, std::string confirm_caption, Callback<> cancel, std::string cancel_caption,
                    Callback<> alternate, std::string alternate_caption);
    // `use_background` is for the footer here and for the content in SetMessageLayout(); the other
    // backgrounds are turned off either way.
    void SetButtonsOnlyLayout(bool use_background);
    void SetMessageLayout(bool use_background);
    void SetHeroImageLayout() {}
    void SetBackgroundsInactive();

private:
    void SetLayout(ModalWindowLayout layout, bool use_background);
};

class ModalWindowPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<SceneObject> _header_area, _header_background;
    Ref<Label> _header_text;
    Ref<Image> _header_icon;
    Ref<Button> _x_button, _close_button;
    Ref<SceneObject> _content_background, _content_and_footer_background;

    struct Content {
        Ref<SceneObject> layout;
        Ref<Label> text;
        Ref<Image> image;
    };
    // Two sets of the same parts. `use_vertical_layout` picks the one that SetupWindow() fills.
    Content _vertical_content, _horizontal_content;

    Ref<SceneObject> _footer_area, _footer_background;

    // A button with its label and what it does for the present question. SetupButtons() replaces
    // the action, while the click handler stays.
    struct Choice {
        Ref<Button> button;
        Ref<Label> text;
        Callback<> action;
    };
    Choice _confirm, _cancel, _alternate;
    // These parts are used without a check. The areas, backgrounds and layouts are not among them
    // and may be missing.
    NEEDS(_canvas_group_controller, _header_text, _header_icon, _x_button, _close_button, _vertical_content.text,
          _vertical_content.image, _horizontal_content.text, _horizontal_content.image, _confirm.button, _confirm.text,
          _cancel.button, _cancel.text, _alternate.button, _alternate.text);

    // The channel's payload.
    void ShowModalWindow(const Payload& options);
    // Fills the window without opening it. On an open window it changes what is shown on the spot,
    // and what the buttons do.
    void SetupWindow(const ModalWindowOptions& options);
    void SetupButtons(const ModalWindowOptions& options);
    void Open() { _canvas_group_controller->SetActive(true); }
    // Hides the window but keeps the stored actions until the next setup.
    void Close() { _canvas_group_controller->SetActive(false); }
    // The window closes first, so that what is chosen can open the next one.
    void Confirm() { Choose(_confirm); }
    void Cancel() { Choose(_cancel); }
    void Alternate() { Choose(_alternate); }

protected:
    void Started() override { InitializeButtons(); }

private:
    void InitializeButtons();
    void Choose(const Choice& choice);
};
