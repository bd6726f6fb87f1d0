// The journal: a window with two tabs. One lists how many plants of each kind stand in the garden; in the other the
// player leafs from the lines to the kinds of one line, and on to the page of one kind.
#pragma once

#include <string>
#include <vector>

#include "engine/core/curves.h"
#include "engine/core/payload.h"
#include "flora_screens/badges.h"

class BreadcrumbsManager;
class CanvasGroupController;
class FlexibleGridLayout;
class FloraDatas;
class FloraEntry;
class FloraInfoPanel;
class FloraLines;
class FloraSortOption;
class GameEvent;
class GridContentResizer;
class LineRendererHighlightManager;
class ObjectPoolerUI;
class ObjectPoolerUIDictionary;
class OptionButton;
class SharedFloraControllers;
class Template;

// --- What is planted

class FloraInventoryEntry : public Component {
public:
    Ref<Button> _button;
    Ref<Label> _name_text, _matured_text, _not_matured_text;
    Ref<Image> _icon, _icon_ground, _icon_seed;
    Ref<SceneObject> _icon_seed_panel;
    Ref<FloraLineBadge> _flora_line_badge;
    NEEDS(_button, _name_text, _matured_text, _not_matured_text, _icon);

    FloraData* flora_data() const { return _flora_data; }

    void Setup(FloraData* kind, const Callback<FloraData*>& on_click);
    void UpdateContents();
    void UpdateIconSeed();
    void UpdateDynamicContents(int num_matured, int num_not_matured);
    void SetBlackout(bool blackout) { _is_blackout = blackout; }
    void HandleClick() { _on_click(_flora_data); }

protected:
    void Started() override;

private:
    FloraData* _flora_data = nullptr;
    bool _is_blackout = false;
    Callback<FloraData*> _on_click;
};

// Its rows stay, in the player's order, until there is a new kind to list.
class FloraInventoryPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    FloraDatas* _flora = nullptr;
    SharedFloraControllers* _shared_flora_controllers = nullptr;
    Ref<ObjectPoolerUI> _flora_entry_object_pooler;
    Ref<GridContentResizer> _content_resizer;
    GameEventData* _open_flora_journal_to_entry = nullptr;
    Ref<OptionButton> _sort_button;  // its choice is saved under this object's name
    std::vector<FloraSortOption*> _sort_options;
    NEEDS(_canvas_group_controller, _flora, _shared_flora_controllers, _flora_entry_object_pooler, _content_resizer,
          _open_flora_journal_to_entry, _sort_button, _sort_options);

    void SetActive(bool active);
    bool ShouldRefresh() const;
    void SetupPanel();
    void UpdateEntries();
    void SortFlora(int option, bool asc);
    void OpenFloraJournalToEntry(FloraData* flora_data);

protected:
    void Enabled() override;

private:
    void CountPlants();

    std::vector<Ref<FloraInventoryEntry>> _flora_inventory_entries;
};

// --- The journal proper

class FloraLineEntry : public Component {
public:
    Ref<Button> _button;
    Ref<Image> _icon, _icon_ground;
    Ref<FloraMaturityBadge> _matured_flora_badge, _juvenile_flora_badge;
    Ref<FloraLineBadge> _line_badge;
    Ref<Label> _discovered_text;
    Gradient _discovered_text_gradient;  // from none of its kinds to all
    NEEDS(_button, _icon, _matured_flora_badge, _juvenile_flora_badge, _line_badge, _discovered_text);

    void Setup(FloraLine* flora_line, bool discovered, const Callback<FloraLine*>& on_click,
               const SharedFloraControllers& active_flora);
    void OnButtonClick() { _on_click(_flora_line); }

protected:
    void Enabled() override;

private:
    void CountPlants();

    const SharedFloraControllers* _active_flora = nullptr;
    Callback<FloraLine*> _on_click;
    FloraLine* _flora_line = nullptr;
};

struct FloraJournalLevel {
    std::string label;  // that of the first level is the first crumb
    const Template* model_for_level = nullptr;
    int columns = 1;
    Vec2 cell_size{0};
};

// It stays at its page while it is closed.
class FloraJournalPanel : public Component {
public:
    enum Level { kLines, kKinds, kPage };

    Ref<CanvasGroupController> _canvas_group_controller;
    FloraDatas* _flora = nullptr;
    FloraLines* _flora_lines = nullptr;
    SharedFloraControllers* _active_flora = nullptr;
    std::vector<FloraJournalLevel> _flora_journal_levels;
    Ref<ObjectPoolerUIDictionary> _poolers_for_journal_entries;
    Ref<FlexibleGridLayout> _flexible_grid_layout;
    Ref<GridContentResizer> _flexible_grid_content_resizer;
    Ref<BreadcrumbsManager> _breadcrumbs_manager;
    Ref<Button> _back_button, _highlight_button;
    Ref<OptionButton> _sort_button;  // its choice is saved under this object's name
    std::vector<FloraSortOption*> _sort_options_for_lines, _sort_options_for_all;
    LineRendererHighlightManager* _line_renderer_highlight_manager = nullptr;
    GameEvent* _close_flora_journal = nullptr;
    GameEventData* _move_camera_to_position = nullptr;
    TranslationData* _td_flora = nullptr;  // the crumbs run the same way
    std::string _line_text = "{0} Line";
    NEEDS(_canvas_group_controller, _flora, _flora_lines, _active_flora, _flora_journal_levels,
          _poolers_for_journal_entries, _flexible_grid_layout, _flexible_grid_content_resizer, _breadcrumbs_manager,
          _back_button, _highlight_button, _sort_button, _line_renderer_highlight_manager, _close_flora_journal,
          _move_camera_to_position, _td_flora);

    void SetActive(bool active);
    void SetupPanel() { SetupPanelForLevel(_current_level); }
    void SetupPanelForLevel(int level);
    // With what is known by now. They stay where they are under his finger, and new ones come last.
    void UpdateEntries();
    void SelectFloraLine(FloraLine* flora_line);
    void SelectFlora(FloraData* flora_data, FloraLine* flora_line);
    void GoBack();
    // At a kind or a line. All else is ignored.
    void OpenFloraJournalToEntry(const Payload& entry_to_open_to_data);
    void SortFlora(int option, bool asc);

    // Outlines the plants in the garden, and makes way. If none is in sight, the view goes to the nearest.
    void HighlightCurrentSelection();
    void HighlightFloraOfType(FloraData* flora_data);
    void HighlightFloraOfType(FloraLine* flora_line);
    void ClearAllHighlights();

protected:
    void Started() override;
    void Enabled() override;

private:
    ObjectPoolerUI& Pool() const;
    void ShowBreadcrumbs();
    void ShowLines();
    void ShowKinds();
    void AddKinds();  // those that aren't there yet
    void AddEntry(FloraData* kind, const Callback<>& on_click);
    bool IsOnSelectedLine(const FloraData& kind) const;
    bool CanHighlight() const;
    template <class Fits>
    void Highlight(Fits fits, std::string category, const Sprite* icon);

    int _current_level = kLines;
    FloraLine* _current_line_selected = nullptr;
    FloraData* _current_flora_selected = nullptr;
    std::vector<Ref<FloraEntry>> _flora_entries;
    std::vector<FloraSortOption*> _in_use_sort_options;
};

// --- The window. It opens with the tab that it was closed with.

class FloraJournalManagementPanel : public Component {
public:
    enum Section { kPlanted, kJournal, kNone = 99 };

    int _default_panel = kJournal;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Button> _section_one_button, _section_two_button;  // the one that is open is selected
    Ref<FloraInventoryPanel> _flora_inventory_panel;
    Ref<FloraJournalPanel> _flora_journal_panel;
    Ref<FloraInfoPanel> _flora_info_panel;
    NEEDS(_canvas_group_controller, _section_one_button, _section_two_button, _flora_inventory_panel,
          _flora_journal_panel);

    // Before the window shows.
    void Show();
    void ShowSection(int index);
    // Opens the window at a kind or a line. All else is ignored.
    void OpenToEntry(const Payload& entry);
    // A merge may end while he reads.
    void HandleDiscovery();

protected:
    void Started() override;

private:
    int _curr_section_active = kNone;
};
