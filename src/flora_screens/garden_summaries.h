// All plants at a glance: what the garden is worth, by rank and by line, and which plants are about to ripen.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class CanvasGroupController;
class FloraController;
class FloraDatas;
class FloraRanks;
class GameEvent;
class GridContentResizer;
class ObjectPoolerUI;
class SharedFloraControllers;
class TranslationData;

// The worth of all that is planted, on a button that tells more.
class FloraProductionStatus : public Component {
public:
    SharedFloraControllers* _active_flora = nullptr;
    Ref<Label> _text;
    Ref<Button> _button;
    GameEvent* _show_flora_production_info_panel = nullptr;
    NEEDS(_active_flora, _text, _button, _show_flora_production_info_panel);

    void UpdateProductionStatus();
    void ShowInfo();

protected:
    void Started() override;

private:
    void NoteChange();

    bool _is_stale = false;
};

class FloraProductionInfoPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    SharedFloraControllers* _active_flora = nullptr;
    FloraRanks* _flora_ranks = nullptr;
    FloraDatas* _flora_datas_starters = nullptr;                     // one of each line
    Ref<ObjectPoolerUI> _object_pooler_ui, _object_pooler_ui_lines;  // of ImageTextPanels
    Ref<GridContentResizer> _content_resizer, _content_resizer_lines;
    TranslationData* _td_flora = nullptr;
    NEEDS(_canvas_group_controller, _active_flora, _flora_ranks, _flora_datas_starters, _object_pooler_ui,
          _object_pooler_ui_lines, _td_flora);

    void UpdateContents();
    void UpdateContentsSeeds();
    void UpdateContentsLines();

protected:
    void Started() override;

private:
    void AddRow(ObjectPoolerUI& rows, const Sprite* icon, const std::vector<Ref<FloraController>>& plants);
};

// A plant whose bar fills up to where some more productions bring it.
// In no scene.
class FloraCountPanel : public Component {
public:
    Ref<Image> _image, _fill_curr, _fill_new;
    Ref<Label> _rank;
    Color _color_full;
    NEEDS(_image, _fill_curr, _fill_new, _rank);

    void Setup(const FloraController& flora_controller, int cycles);
    void AnimateFill();
    void UpdateFillColor();

protected:
    void Created() override { _color_growing = _fill_new->color(); }
    void Disabled() override;

private:
    float _new_fill_amount = 0;
    Color _color_growing;
};

// In no scene.
class FloraMaturedPanel : public Component {
public:
    Ref<ObjectPoolerUI> _object_pooler_ui;  // of FloraCountPanels
    Ref<GridContentResizer> _flexible_grid_content_resizer;
    Ref<Label> _title_text;
    Ref<Image> _title_background;
    Color _highlight;
    std::string _title = "Matured ({0})";
    NEEDS(_object_pooler_ui, _flexible_grid_content_resizer, _title_text, _title_background);

    // Each plant with a number of productions. Ripe ones are left out.
    void Setup(std::vector<std::pair<FloraController*, int>> flora_matured_list, bool highlight);
    void AnimateFill();

private:
    std::vector<Ref<FloraCountPanel>> _flora_count_panels;
};
