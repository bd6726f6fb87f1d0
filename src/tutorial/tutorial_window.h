// What the player sees of the tutorial: its window, and the parts of the screen that come with its steps.
#pragma once

#include <string_view>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "framework/object_pools.h"
#include "ui/panels/panels.h"

class ExternalData;
class TutorialManager;
class TutorialStateData;
class TutorialTermData;

// Swings a rectangle out and back, ten times.
class BounceImage {
public:
    void DoHorizontal(Rectangle& rect) { Swing(rect, {kReach, 0, 0}); }
    void DoVertical(Rectangle& rect) { Swing(rect, {0, kReach, 0}); }

private:
    static constexpr float kReach = 30;
    void Swing(Rectangle& rect, Vec3 by);

    Tween _my_sequence;
};

class TutorialTermPanel : public Component {
public:
    Ref<Image> _image;
    Ref<Label> _text;
    NEEDS(_image, _text);

    void Setup(const TutorialTermData& term);
};

class TutorialTermsPanel : public Component {
public:
    Ref<ObjectPoolerUI> _object_pooler;
    NEEDS(_object_pooler);

    void Show(const std::vector<TutorialTermData*>& terms);
};

class TutorialWindow : public Component {
public:
    Ref<Rectangle> _rect_transform;
    Ref<SceneObject> _arrow;
    Ref<SceneObject> _image_panel;  // holds the title's image
    Ref<Label> _text, _title;
    Ref<CanvasGroup> _canvas_group;
    Ref<TutorialTermsPanel> _terms_panel;
    Ref<Image> _title_image;
    NEEDS(_rect_transform, _arrow, _image_panel, _text, _title, _canvas_group, _terms_panel, _title_image);

    Vec2 offset() const { return _rect_transform->size() / 2.f; }

    void SetActive(bool shown, bool immediate);
    void SetArrowActive(bool active) { _arrow->SetActive(active); }
    void UpdateAnchoredPosition(Vec3 position) { _rect_transform->SetAnchoredPosition(Vec2(position)); }
    void UpdatePosition(Vec3 position) { _rect_transform->SetLocalPosition(position); }
    void UpdateSize(Vec2 size) { _rect_transform->SetSizeDelta(size); }
    void UpdateText(std::string_view text) { _text->SetText(text); }
    // What is empty leaves its room to the text.
    void UpdateTitle(std::string_view title);
    void UpdateTitleImage(const Sprite* sprite);
    void SetTerms(const std::vector<TutorialTermData*>& terms);
    void Bounce(bool horizontal);

private:
    BounceImage _bounce_image;
    Tween _fade;
};

// A part of the screen that is hidden until a step comes or, when the hiding comes second, shows until then. Where one
// of the two steps is not of this world, it is as after both.
class ShowOnTutorialState : public Component {
public:
    TutorialStateData* _state_to_hide_on = nullptr;
    TutorialStateData* _state_to_show_on = nullptr;
    Ref<CanvasGroupController> _canvas_group_controller;
    ExternalData* _external_data = nullptr;
    bool _hide_comes_second = false;
    NEEDS(_state_to_hide_on, _state_to_show_on, _canvas_group_controller, _external_data);

private:
    void Started() override;
    void Destroyed() override { Listen(false); }
    void Check();
    void Listen(bool listens);

    bool _registered_actions = false;
};

// For developers: the steps that are live.
class TutorialDebugPanel : public Component {
public:
    Ref<TutorialManager> _tutorial_manager;
    const Template* _text_model = nullptr;  // of a line
    Ref<SceneObject> _scroll_view;
    Ref<SceneObject> _parent;  // of the lines
    Ref<Rectangle> _transform;
    Ref<Button> _expand_contract_button;
    Ref<Image> _expand_contract_icon;
    const Sprite *_plus_icon = nullptr, *_minus_icon = nullptr;
    Vec2 _contracted_size{0}, _expanded_size{0};
    NEEDS(_tutorial_manager, _text_model, _scroll_view, _parent, _transform, _expand_contract_button,
          _expand_contract_icon);

private:
    void Started() override;
    void Destroyed() override;
    void Refresh();
    void AddLine(std::string_view text);
    void Toggle();

    Ref<ObjectPoolerUI> _object_pooler;
    bool _contracted = true;
};
