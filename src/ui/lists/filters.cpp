/*
 * Fills the filter menu from the settings that a controller carries and opens it where that
 * controller stands. ShowPanel takes the controller out of the payload, and Setup sends the old
 * sections back and takes one from the pools for each filter, by the template of its style. Each
 * section keeps a callback that returns it to the pool it came from, so the panel needn't remember
 * the style.
 */
#include "ui/lists/filters.h"

void FilterType::Fields(FieldList& field) {
    field("key", key);
}

void FilterStyle::Fields(FieldList& field) {
    field("key", key);
    field("section_template_for_style", section_template_for_style);
}

ASSET_CLASS(FilterType);
ASSET_CLASS(FilterStyle);

void FilterOptionInfo::Fields(FieldList& field) {
    field("label", label);
    field("key", key);
    field("description", description);
}

void FilterOptionSettings::Fields(FieldList& field) {
    field("key", key);
    field("display_name", display_name);
    field("short_name", short_name);
    field("description", description);
    field("filter_type", filter_type);
    field("filter_style", filter_style);
    field("options", options);
}

// --- Sections

void FilterSection::Setup(const FilterOptionSettings& settings, const Callback<>& return_action) {
    _header->SetText(settings.display_name);
    _return_action = return_action;
    SetupSection(settings);
}

void FilterSection::Return() {
    // The action is taken out of the member before it is called, so the section no longer holds it
    // while it goes back.
    std::exchange(_return_action, {})();
    Reset();
}

void FilterSectionButtons::SetupSection(const FilterOptionSettings& settings) {
    _object_pooler->ReturnAll();
    for (const FilterOptionInfo& option : settings.options) {
        auto* button = _object_pooler->Get<FilterButton>();
        // A pool that gives no FilterButton ends the whole section, not just this option.
        if (!button)
            return;
        button->Setup(option);
        button->object().SetActive(true);
        button->object().MoveToEnd();
    }
}

void FilterButton::Setup(const FilterOptionInfo& info) {
    _title_text->SetText(info.label);
    _description_text->SetText(info.description);
    // An empty description is switched off, and switched on again when the pooled button is reused
    // with a text.
    _description_text->object().SetActive(!info.description.empty());
}

// --- The panel

void FiltersSelectionPanel::ShowPanel(const Payload& filters_controller) {
    auto* controller = filters_controller.As<FiltersController>();
    // A payload that holds no FiltersController leaves the panel as it was.
    if (!controller)
        return;
    const Vec3 place = controller->object().position();
    const Rectangle& screen = object().GetAbove<ScreenCanvas>()->rectangle();
    object().Get<Rectangle>()->SetPivot(screen.SpotUnder(place));  // so that it stays on the screen
    object().SetPosition(place);
    // The sections are filled before the panel is made active, so it appears with its new content.
    Setup(controller->option_data(), controller->title);
    _canvas_group_controller->SetActive(true);
}

void FiltersSelectionPanel::Setup(const std::vector<FilterOptionSettings>& option_data, const std::string& title) {
    _header_text->SetText(title);
    CleanupSections();
    for (const FilterOptionSettings& settings : option_data)
        SetupOptionSection(settings);
}

void FiltersSelectionPanel::CleanupSections() {
    // The member is emptied first and the loop runs over the old list, so the panel holds no
    // section that is already on its way back.
    for (const Ref<FilterSection>& section : std::exchange(_filter_sections, {}))
        section->Return();
}

void FiltersSelectionPanel::SetupOptionSection(const FilterOptionSettings& settings) {
    // The style must be set, since it is read without a test.
    const Template* style = settings.filter_style->section_template_for_style;
    SceneObject* taken = _object_pooler_dictionary->GetSceneObject(style);
    // The style and the object are captured by value because the callback runs long after this
    // call. The style is the key that finds the same pool again.
    auto give_back = [this, style, taken = Ref(taken)] { _object_pooler_dictionary->Return(style, taken); };
    auto* section = taken->Get<FilterSection>();
    // A template without a FilterSection is handed straight back, and its filter is left out of
    // the menu.
    if (!section) {
        give_back();
        return;
    }
    taken->SetActive(true);
    taken->MoveToEnd();
    section->Setup(settings, Callback<>(this, give_back));
    _filter_sections.push_back(section);
}
