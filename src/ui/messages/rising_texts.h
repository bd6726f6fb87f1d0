// Amounts that were gained or spent: they pop up over a plant or a panel, rise and fade.
//
//     _rising_text_display->ShowValueAndImage(24, lumen->icon);
#pragma once

#include <string>
#include <string_view>

#include "engine/canvas/label.h"
#include "engine/core/action.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"

class Canvas;
class Image;
class ObjectPoolerUI;
class Sprite;
class Template;

// One of the texts.
class RisingText : public Element {
public:
    Ref<Label> _text;
    float _duration = 1;  // seconds
    Vec2 _end_position_offset{0};
    Vec2 _random_range{60, 60};  // how far from the middle it may begin, to either side
    NEEDS(_text);

    Vec2 start_position() const { return _start_position; }
    float text_width() const { return _text->ContentSize(RichText::kAnyWidth).x; }

    void SetupAndAnimate(const std::string& value, const Color& color, const Callback<>& on_complete, bool bold = false,
                         bool random_position = false);
    void Stop() { _rise.Kill(); }

private:
    Tween _rise;
    Vec2 _start_position{0};
};

// One of the icons beside them.
class RisingImage : public Element {
public:
    Ref<Image> _image;
    float _duration = 1;
    Vec2 _end_position_offset{0};
    NEEDS(_image);

    // Its left edge begins at this place.
    void SetupAndAnimate(const Sprite* image, const Color& color, const Callback<>& on_complete, Vec2 start);
    void Stop() { _rise.Kill(); }

private:
    Tween _rise;
};

class RisingTextDisplay : public Component {
public:
    const Template* _text_template = nullptr;   // has a RisingText
    const Template* _image_template = nullptr;  // has a RisingImage
    Ref<SceneObject> _rect_transform;           // where they rise
    Ref<Canvas> _own_canvas;                    // may be none; it works only while something rises
    Color _normal, _low, _high;
    NEEDS(_text_template, _image_template);

    void ShowValue(const std::string& value) { ShowText(value, _normal, false, false); }
    void ShowValue(const std::string& value, double pct_of_normal, bool bold, bool random_position = false);
    void ShowValue(const std::string& value, bool is_negative, bool is_bonus, bool random_position = false);
    void ShowImage(const Sprite* image, bool show_adjacent_to_last_text);
    void ShowValueAndImage(const std::string& value, bool is_negative, const Sprite* image, bool is_bonus);
    // "+1,500"
    void ShowValueAndImage(int value, const Sprite* image, bool random_position = false);
    Routine ShowValueAndImageAfterDelay(std::string value, bool is_negative, const Sprite* image, float delay,
                                        bool is_bonus = false);

    // Each goes back by itself when it has faded.
    void ReturnText(SceneObject* text);
    void ReturnImage(SceneObject* image);

protected:
    void Created() override;

private:
    RisingText& ShowText(const std::string& value, const Color& color, bool bold, bool random_position);
    void UpdateCanvas();
    void ShowImageAt(const Sprite* image, Vec2 start);

    Ref<ObjectPoolerUI> _text_pooler, _image_pooler;
    float _most_recent_text_width = 0;
};
