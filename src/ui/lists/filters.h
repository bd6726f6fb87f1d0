// The filter menu of a list: a panel that opens beside the list, with a section for each of the list's filters.
#pragma once

#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "ui/panels/panels.h"

class FilterType : public Asset {
public:
    std::string key;
    void Fields(FieldList& field) override;
};

class FilterStyle : public Asset {
public:
    std::string key;
    const Template* section_template_for_style = nullptr;  // has a FilterSection
    void Fields(FieldList& field) override;
};

struct FilterOptionInfo {
    std::string label;
    std::string key;
    std::string description;

    void Fields(FieldList& field);
};

// What the player has chosen in one filter.
struct FilterOptionData {
    std::string key;
    Payload value;
};

struct FilterOptionSettings {
    std::string key;
    std::string display_name;
    std::string short_name;
    std::string description;
    FilterType* filter_type = nullptr;
    FilterStyle* filter_style = nullptr;
    std::vector<FilterOptionInfo> options;

    void Fields(FieldList& field);
};

// A way to narrow down a list of T, and what the menu shows of it.
template <class T>
class FilterOption : public Asset {
public:
    FilterOptionSettings settings;

    virtual std::vector<T> Filter(const std::vector<T>& list_to_filter) const = 0;
    virtual const FilterOptionSettings& GetFilterOptionSettings() { return settings; }

    void Fields(FieldList& field) override { field("settings", settings); }
};

// One filter with its options. Each style has a class and a template.
// In no scene.
class FilterSection : public Component {
public:
    Ref<Label> _header;
    Ref<ObjectPoolerUI> _object_pooler;  // of its options
    NEEDS(_header);

    void Setup(const FilterOptionSettings& settings, const Callback<>& return_action);
    // Goes back to where it was taken from.
    void Return();
    // Forgets where that is.
    virtual void Reset() { _return_action = {}; }

protected:
    virtual void SetupSection(const FilterOptionSettings& settings) = 0;

private:
    Callback<> _return_action;
};

// In no scene.
class FilterButton : public Component {
public:
    Ref<Button> _button;
    Ref<Label> _title_text, _description_text;
    NEEDS(_title_text, _description_text);

    void Setup(const FilterOptionInfo& info);
};

// In no scene.
class FilterSectionButtons : public FilterSection {
public:
    NEEDS(_object_pooler);

private:
    void SetupSection(const FilterOptionSettings& settings) override;
};

// The place for a tag of each filter that is in force.
// In no scene.
class ActiveFilters : public Component {
public:
    Ref<ObjectPoolerUI> _active_filter_pooler;
};

// Beside the list whose filters these are.
// In no scene.
class FiltersController : public Component {
public:
    std::string title;
    Ref<ActiveFilters> _active_filters;                     // may be none
    GameEventData* _show_filter_selection_panel = nullptr;  // carries this controller
    NEEDS(_show_filter_selection_panel);

    void Setup(std::vector<FilterOptionSettings> option_data) { _option_data = std::move(option_data); }
    const std::vector<FilterOptionSettings>& option_data() const { return _option_data; }
    void ShowFilterSelectionPanel() { _show_filter_selection_panel->Raise(name(), this); }

private:
    std::vector<FilterOptionSettings> _option_data;
};

// One for the whole screen.
// In no scene.
class FiltersSelectionPanel : public Component {
public:
    Ref<Label> _header_text;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<ObjectPoolerUIDictionary> _object_pooler_dictionary;  // of sections
    NEEDS(_header_text, _canvas_group_controller, _object_pooler_dictionary);

    // The channel's payload. It opens where the controller is.
    void ShowPanel(const Payload& filters_controller);
    void Setup(const std::vector<FilterOptionSettings>& option_data, const std::string& title);

private:
    void CleanupSections();
    void SetupOptionSection(const FilterOptionSettings& settings);

    std::vector<Ref<FilterSection>> _filter_sections;
};
