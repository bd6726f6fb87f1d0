// The colours of the whole interface. There are several styles to choose from, and a dark one; whatever follows the
// style has a small controller beside it, which paints it anew when there is another one.
//
//     auto& card = place.Add<BackgroundStyleController>();
//     card._image = image;
//     card._is_inside = true;
#pragma once

#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "framework/object_pools.h"
#include "framework/shared_values.h"
#include "persistence/save_containers.h"

class ExecutionState;

// By itself it is the style of cream paper and plum ink.
class StyleType : public Asset {
public:
    std::string key;  // in the player's settings
    Color image_color = Color::Hex(0xFFF7E8);
    Color image_color_transparent =
        Color::Hex(0x3E2B4E, 0.52f);                   // what lies over the garden, and lets it shine through
    Color inside_image_color = Color::Hex(0xF8E9D0);   // of panels in a panel
    Color colored_image_color = Color::Hex(0x4A3654);  // of what stands out
    Color button_color = Color::Hex(0xFFBE46);
    Color button_inactive_color = Color::Hex(0xE9DDCE);
    Color text_color = Color::Hex(0x4A3654);
    Color text_inactive_color = Color::Hex(0xA9969E);
    Color text_colored_background_color = Color::Hex(0xFFF7E8);

    void Fields(FieldList& field) override;
};

class SharedStyleType : public Shared<StyleType*> {
public:
    // The one of the whole game.
    static SharedStyleType& Get();

    ExecutionState* execution_state_to_load = nullptr;  // the player's style is there when it has completed

    void Fields(FieldList& field) override;
};

// A colour of the style, or one of its own for light styles and for dark ones. As a plain colour it is the one of this
// moment, which would stay when the player chooses another style: so whoever paints with it again keeps this.
struct StyleColor {
    constexpr StyleColor(const Color& color = {}) : StyleColor(color, color) {}
    constexpr StyleColor(const Color& on_light, const Color& on_dark) : on_light(on_light), on_dark(on_dark) {}
    constexpr StyleColor(Color StyleType::*of_style, const Color& on_light = {}, const Color& on_dark = {})
        : of_style(of_style), on_light(on_light), on_dark(on_dark) {}
    Color In(const StyleType& style) const;
    explicit operator Color() const { return In(*SharedStyleType::Get().Value()); }

    Color StyleType::*of_style = nullptr;
    Color on_light, on_dark;  // These multiply that of the style.
};

// Keeps the player's choice.
class StyleManager : public Component {
public:
    StyleType* _default_style_type = nullptr;
    SharedStyleType* _shared_style_type = nullptr;
    std::vector<StyleType*> _style_types;
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    NEEDS(_default_style_type, _shared_style_type, _user_data_persistent);

    // As soon as the player's settings are there.
    void Load();
    void LoadSettings();
    void SaveSettings();

protected:
    void Destroyed() override;

private:
    bool _is_setup = false;
};

class DarkmodeController : public Component {
public:
    bool _darkmode_default_state = false;
    SharedBool* _darkmode_enabled = nullptr;
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    NEEDS(_darkmode_enabled, _user_data_persistent);

    // With the player's settings there.
    void Load();
    void SaveSettings();

protected:
    void Destroyed() override;

private:
    bool _is_setup = false;
};

// --- What follows the style

// It leaves alone what somebody else has given another colour since it was painted.
class StyleController : public Component {
public:
    SharedStyleType* _shared_style_type = nullptr;

    void Setup();
    void UpdateColor();

protected:
    void Enabled() override;
    void Destroyed() override;

    virtual Graphic* target() const = 0;
    virtual Color ColorIn(const StyleType& style) const = 0;

private:
    bool _is_setup = false;
    bool _has_painted = false;
    Color _painted;
};

class BackgroundStyleController : public StyleController {
public:
    Ref<Image> _image;
    // The first one that is set counts.
    bool _is_colored = false;
    bool _is_inside = false;
    bool _is_transparent = false;
    NEEDS(_image);

protected:
    Graphic* target() const override { return _image; }
    Color ColorIn(const StyleType& style) const override;
};

class ButtonStyleController : public StyleController {
public:
    Ref<Image> _image;
    NEEDS(_image);

protected:
    Graphic* target() const override { return _image; }
    Color ColorIn(const StyleType& style) const override { return style.button_color; }
};

class TextStyleController : public StyleController {
public:
    Ref<Label> _text;
    bool _is_colored_background = false;

    void AssignText() { _text = object().Get<Label>(); }

protected:
    void Enabled() override;
    Graphic* target() const override { return _text; }
    Color ColorIn(const StyleType& style) const override {
        return _is_colored_background ? style.text_colored_background_color : style.text_color;
    }
};

// --- Where the player chooses it

// One of the styles, with a small picture of itself.
class StyleTypeOptionPanel : public Component {
public:
    Ref<Image> _image, _image_button;
    Ref<SceneObject> _highlight;  // on the one in force
    Ref<Label> _text_main;
    Ref<Button> _button;
    SharedStyleType* _shared_style_type = nullptr;
    NEEDS(_image, _image_button, _highlight, _text_main, _button, _shared_style_type);

    void Setup(StyleType* style);
    void UpdateContents();
    void OnClick();

protected:
    void Created() override;
    void Destroyed() override;

private:
    StyleType* _style_type = nullptr;
    bool _is_setup = false;
};

class StyleTypePanel : public Component {
public:
    Ref<ObjectPoolerUI> _pooler_ui;  // of StyleTypeOptionPanel
    std::vector<StyleType*> _style_types;
    NEEDS(_pooler_ui);

protected:
    void Started() override;
};
