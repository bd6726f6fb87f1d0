// The skins screen: the things of this world that have skins, the skins of one of them, and one skin with its price.
#pragma once

#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class BasicButton;
class CanvasGroupController;
class GameEvent;
class GameEventData;
class GridContentResizer;
class ObjectPoolerUI;
class SkinData;
class SkinManager;
class SlicedFillImageUI;
class TranslationData;
class WorldContainer;

// What the entries of both lists have: a picture with a name, perhaps locked.
class SkinEntry : public Component {
public:
    Ref<Button> _button;
    Ref<Label> _display_name;
    Ref<Image> _image;
    Ref<SceneObject> _lock_panel;
    NEEDS(_button, _display_name, _image, _lock_panel);

    virtual void UpdateContent() = 0;
    virtual void OnClick() = 0;

protected:
    void Started() override;
    void ShowSkin(SkinData& skin, const std::string& name);
};

// And what both lists have.
class SkinList : public Component {
public:
    Ref<ObjectPoolerUI> _object_pooler_ui;
    Ref<GridContentResizer> _resizer;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Label> _title_text;
    TranslationData* _td_skins_title = nullptr;
    NEEDS(_object_pooler_ui, _resizer, _canvas_group_controller, _title_text, _td_skins_title);

    virtual void UpdateContent();
    void ReturnSlots();

protected:
    template <class Entry, class... Values>
    void AddSlot(Values... values);

    std::vector<Ref<SkinEntry>> _slots;
    SkinManager* _curr_skin_manager = nullptr;
};

// --- The skins of one thing

class SkinSlotPanel : public SkinEntry {
public:
    Ref<SceneObject> _highlight_panel;  // on the chosen one
    GameEventData* _show_skin_info_panel = nullptr;
    NEEDS(_highlight_panel, _show_skin_info_panel);

    void Setup(SkinData* skin_data);
    void UpdateContent() override;
    void OnClick() override;

private:
    SkinData* _skin_data = nullptr;
};

class SkinManagerPanel : public SkinList {
public:
    void Show(SkinManager* skin_manager, Callback<> on_close = {});
    void OnClose() { _on_close(); }

protected:
    void Started() override;

private:
    Callback<> _on_close;
};

// --- All things

class SkinManagerSlotPanel : public SkinEntry {
public:
    Ref<SlicedFillImageUI> _sliced_fill_image_ui;
    NEEDS(_sliced_fill_image_ui);

    void Setup(SkinManager* skin_manager, Callback<SkinManager*> on_click);
    void UpdateContent() override;
    void OnClick() override { _on_click(_skin_manager); }

private:
    SkinManager* _skin_manager = nullptr;
    Callback<SkinManager*> _on_click;
};

class SkinsPanel : public SkinList {
public:
    Ref<SkinManagerPanel> _skin_manager_panel;
    WorldContainer* _current_world = nullptr;
    NEEDS(_skin_manager_panel, _current_world);

    void Show();
    void Load();                    // the list, the first time
    void UpdateContent() override;  // and the count in the title
    void OnClick(SkinManager* skin_manager);
    void ShowSkinManager(SkinManager& skin_manager);  // over the list

private:
    const std::vector<SkinManager*>& Managers() const;
};

// --- One skin

class SkinInfoPanel : public Component {
public:
    Ref<Image> _image;
    Ref<Label> _display_name, _description;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<BasicButton> _unlock_button, _set_button;
    GameEvent* _refresh_skins_panel = nullptr;
    TranslationData* _td_unlock = nullptr;
    TranslationData* _td_set = nullptr;
    TranslationData* _td_active = nullptr;
    TranslationData* _td_requirements = nullptr;
    TranslationData* _td_free = nullptr;
    NEEDS(_image, _display_name, _description, _canvas_group_controller, _unlock_button, _set_button,
          _refresh_skins_panel, _td_unlock, _td_set, _td_active, _td_requirements, _td_free);

    void Show(SkinData& skin_data);
    void Hide();
    void UpdateContent();
    void ActionOnUnlock();  // what is bought is also chosen
    void ActionOnSet();

protected:
    void Started() override;

private:
    std::string Terms() const;

    SkinData* _skin_data = nullptr;
};

// Says how many of a plant's skins the player has, and leads to them.
class SkinButtonPanel : public Component {
public:
    Ref<Button> _button;
    Ref<SlicedFillImageUI> _fillImageUI;
    GameEventData* _show_skins_panel = nullptr;
    NEEDS(_button, _fillImageUI, _show_skins_panel);

    void Setup(SkinManager* skin_manager);
    void UpdateContent();
    void OnClick();

protected:
    void Started() override;

private:
    SkinManager* _skin_manager = nullptr;
};
