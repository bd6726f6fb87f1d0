/*
 * Builds the options for a question and lays them out in the one shared window. A payload runs
 * through ShowModalWindow() to SetupWindow(), which sets the parts anew for each question, and
 * then to Open(). The buttons keep the click handlers that InitializeButtons() gives them; a click
 * on one of the three choices goes to Choose(), which takes the action that SetupButtons() stored
 * last.
 */
#include "ui/panels/modal_window.h"

namespace {

// Accepts a missing part, as a window need not have each area and background. The two helpers
// below expect theirs to exist.
void Show(const Ref<SceneObject>& part, bool shown) {
    if (part)
        part->SetActive(shown);
}

// Empty text means no label: its object is switched off, not just left blank.
void ShowText(const Ref<Label>& label, const std::string& text) {
    label->object().SetActive(!text.empty());
    label->SetText(text);
}

void ShowSprite(const Ref<Image>& image, const Sprite* sprite) {
    image->object().SetActive(sprite);
    image->SetSprite(sprite);
}

}  // namespace

ModalWindowOptions::ModalWindowOptions(ModalWindowLayout layout, Callback<> confirm_action, std::string confirm_text,
                                       bool use_background, Callback<> cancel_action, std::string cancel_text,
                                       Callback<> alternate_action, std::string alternate_text) {
    SetLayout(layout, use_background);
    SetButtons(std::move(confirm_action), std::move(confirm_text), std::move(cancel_action), std::move(cancel_text),
               std::move(alternate_action), std::move(alternate_text));
}

// Leaves the layout and the buttons to the other constructor and then adds the content.
ModalWindowOptions::ModalWindowOptions(ModalWindowLayout layout, std::string content_text, const Sprite* content_image,
                                       Callback<> confirm_action, std::string confirm_text, bool use_background,
                                       Callback<> cancel_action, std::string cancel_text, Callback<> alternate_action,
                                       std::string alternate_text, Color content_image_color)
    : ModalWindowOptions(layout, std::move(confirm_action), std::move(confirm_text), use_background,
                         std::move(cancel_action), std::move(cancel_text), std::move(alternate_action),
                         std::move(alternate_text)) {
    // The parameters hide the members of the same name, hence `this->`.
    this->content_text = std::move(content_text);
    this->content_image = content_image;
    this->content_image_color = content_image_color;
}

// Replaces all three choices at once, so one that is left empty loses its former action and
// caption.
void ModalWindowOptions::SetButtons(Callback<> confirm, std::string confirm_caption, Callback<> cancel,
                                    std::string cancel_caption, Callback<> alternate, std::string alternate_caption) {
    confirm_action = std::move(confirm);
    cancel_action = std::move(cancel);
    alternate_action = std::move(alternate);
    confirm_text = std::move(confirm_caption);
    cancel_text = std::move(cancel_caption);
    alternate_text = std::move(alternate_caption);
}

void ModalWindowOptions::SetLayout(ModalWindowLayout layout, bool use_background) {
    if (layout == ButtonsOnly)
        SetButtonsOnlyLayout(use_background);
    else if (layout == HeroImage)
        SetHeroImageLayout();
    else
        SetMessageLayout(use_background);
}

void ModalWindowOptions::SetButtonsOnlyLayout(bool use_background) {
    // Has to come first: it clears all four backgrounds, including the one that is set at the end.
    SetBackgroundsInactive();
    show_header_area = show_content_area = false;
    show_footer_area = true;
    show_footer_background = use_background;
}

// Turns off the header and the vertical layout. Whoever wants either sets it after this call.
void ModalWindowOptions::SetMessageLayout(bool use_background) {
    SetBackgroundsInactive();
    show_header_area = use_vertical_layout = false;
    show_content_area = show_footer_area = true;
    show_content_background = use_background;
}

void ModalWindowOptions::SetBackgroundsInactive() {
    show_content_background = show_content_and_footer_background = show_footer_background = show_header_background =
        false;
}

void ModalWindowPanel::InitializeButtons() {
    // Old handlers go first, so a second run does not make one click count twice. The new ones are
    // bound to the window's methods and not to a question's action, and so stay right when the
    // question changes.
    auto set = [this](const Ref<Button>& button, void (ModalWindowPanel::*action)()) {
        button->on_click.RemoveAll();
        button->on_click.Add(this, action);
    };
    set(_confirm.button, &ModalWindowPanel::Confirm);
    set(_cancel.button, &ModalWindowPanel::Cancel);
    set(_alternate.button, &ModalWindowPanel::Alternate);
    set(_x_button, &ModalWindowPanel::Close);
    set(_close_button, &ModalWindowPanel::Close);
}

void ModalWindowPanel::ShowModalWindow(const Payload& options) {
    // Another kind of payload is ignored and leaves the window as it is.
    if (const auto* wanted = options.As<ModalWindowOptions>()) {
        SetupWindow(*wanted);
        Open();
    }
}

void ModalWindowPanel::SetupWindow(const ModalWindowOptions& options) {
    Show(_header_area, options.show_header_area);
    Show(_header_background, options.show_header_background);
    ShowSprite(_header_icon, options.header_icon);
    ShowText(_header_text, options.header_text);

    // At most one layout is switched on: with the content area on and vertical off it is the
    // horizontal one, and with the content area off it is neither.
    Show(_horizontal_content.layout, options.show_content_area && !options.use_vertical_layout);
    Show(_vertical_content.layout, options.show_content_area && options.use_vertical_layout);
    Show(_content_background, options.show_content_background);
    Show(_content_and_footer_background, options.show_content_and_footer_background);
    // Just the chosen layout is filled. The other keeps its old text and picture, which do not
    // show while its layout is off.
    const Content& content = options.use_vertical_layout ? _vertical_content : _horizontal_content;
    ShowSprite(content.image, options.content_image);
    content.image->SetColor(options.content_image_color);
    ShowText(content.text, options.content_text);

    Show(_footer_area, options.show_footer_area);
    Show(_footer_background, options.show_footer_background);
    SetupButtons(options);
    _x_button->object().SetActive(options.show_x_button);
    _close_button->object().SetActive(options.show_close_button);
}

void ModalWindowPanel::SetupButtons(const ModalWindowOptions& options) {
    auto set = [](Choice& choice, const Callback<>& action, const std::string& caption) {
        // The action decides whether the button shows; a caption alone does not. Storing an empty
        // action also clears the one of the previous question.
        choice.button->object().SetActive(bool(action));
        choice.action = action;
        choice.text->SetText(caption);
    };
    set(_confirm, options.confirm_action, options.confirm_text);
    set(_cancel, options.cancel_action, options.cancel_text);
    set(_alternate, options.alternate_action, options.alternate_text);
}

void ModalWindowPanel::Choose(const Choice& choice) {
    // `choice` refers to a member of this window, so without the copy a new setup would swap the
    // action between the click and the call.
    Callback<> chosen = choice.action;  // closing may set the window up anew
    Close();
    chosen();
}
