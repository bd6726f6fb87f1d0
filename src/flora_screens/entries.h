// A kind of plant on a card: in the journal, among the recipes, in a slot. What the player hasn't discovered is blacked
// out.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/payload.h"
#include "engine/scene/routine.h"
#include "flora_screens/badges.h"

class CanvasGroupController;
class SharedFloraControllers;
class SkinButtonPanel;

// It fills those of its widgets that it has been given.
class FloraEntry : public Component {
public:
    using Labels = std::vector<Ref<FloraLabelWithBackground>>;

    Ref<Label> _name_text, _rank_text, _description_text, _extra_description_text;
    Ref<Image> _icon, _icon_ground;  // the ground takes the colour of its line
    Ref<Button> _icon_button;
    Ref<SceneObject> _icon_seed_panel;
    Ref<Image> _icon_seed, _currency_icon;
    Ref<Image> _discovered_background, _highlight;
    Ref<SceneObject> _discovery_overlay;
    Labels _ingredient_flora_labels;
    Ref<Label> _origin_flora_text;  // in their place, when no recipe makes it
    Ref<Button> _button;
    Ref<Label> _button_text, _button_text_second_line;
    bool _uses_button = false;
    Ref<SceneObject> _overlay_panel;
    Ref<Label> _overlay_panel_text;
    Ref<FloraMaturityBadge> _matured_badge, _juvenile_badge;
    Ref<FloraLineBadge> _line_badge;
    Ref<FloraRankBadge> _rank_badge;
    Ref<SkinButtonPanel> _skin_button_panel;
    SharedFloraControllers* _active_flora = nullptr;
    GameEventData* _open_flora_journal_to_entry = nullptr;
    TranslationData* _td_weight = nullptr;  // all its texts run the same way
    NEEDS(_name_text, _icon, _td_weight);

    FloraData* flora_data() const { return _flora_data; }

    void Setup(FloraData* kind, bool ignore_discovered_state, const Callback<>& on_click, std::string button_label);
    virtual void UpdateContents();
    void ForceUpdateContents() { UpdateContents(); }
    void UpdateDynamicContents();
    virtual void UpdateButtonStatus();
    // While it is, its button follows what the player can do.
    void SetActive(bool active);

    // The entry's own colour, and one for each ingredient of its recipe.
    void SetBackgroundColors(const Color& flora_background_color, const std::vector<Color>& recipe_background_colors);
    void SetHighlightColors(const Color& flora_highlight_color, const std::vector<Color>& recipe_highlight_colors);

    void SetButton(const Callback<>& on_click, std::string_view button_label, std::string_view second_button_label,
                   std::function<bool()> interactable);
    void ShowOverlayPanel(bool active, std::string_view text);
    void SetBlackout(bool blackout) { _is_blackout = blackout; }

    void OpenFloraJournalToEntry(FloraData* kind);
    void OpenFloraJournalToEntry(FloraLine* line);

protected:
    void Enabled() override;
    void UpdateName();  // with its picture
    void UpdateButton();
    // Question marks in place of the text while the kind is blacked out.
    std::string Known(std::string text) const { return _is_blackout ? "?????" : text; }
    // Nothing for a kind that can't be composted.
    std::string Weight() const;
    void ShowKind(FloraLabelWithBackground& label, FloraData* kind);

    FloraData* _flora_data = nullptr;

private:
    void CountPlants();
    void OpenJournal(const Payload& entry);
    std::string ExtraDescription() const;
    std::vector<FloraData*> Ingredients() const;
    void UpdateRecipe();
    void ColorIngredients(const std::vector<Color>& colors, void (FloraLabelWithBackground::*set)(const Color&));

    Callback<> _on_click;
    std::string _button_label;
    bool _ignore_discovered_state = false;
    bool _is_blackout = false;
    std::function<bool()> _button_is_interactable;
    Routine _active_update_loop;
};

// A whole page of the journal.
class FloraEntryFull : public FloraEntry {
public:
    Labels _component_in_labels;  // what it merges into
    Ref<Label> _end_of_line_text;
    Ref<Label> _weight_text, _flora_value_text, _production_description_text;
    NEEDS(_weight_text, _flora_value_text, _production_description_text);

    void UpdateContents() override;
};

// No more than its picture and its name.
class FloraEntrySimple : public Component {
public:
    Ref<Label> _name_text, _rank_text;
    Ref<Image> _icon, _icon_seed;
    Ref<SceneObject> _icon_seed_panel;
    NEEDS(_name_text, _icon);

    void Setup(FloraData* flora_data);
    void UpdateContents();
    void ForceUpdateContents() { UpdateContents(); }
    void SetBlackout(bool blackout) { _is_blackout = blackout; }
    // The picture and the name stay.
    void Clear();

private:
    FloraData* _flora_data = nullptr;
    bool _is_blackout = false;
};

// In no scene: the game uses FloraManagementPanel.
class FloraInfoPanel : public Component {
public:
    Ref<FloraEntry> _flora_entry;
    Ref<CanvasGroupController> _canvas_group_controller;
    NEEDS(_flora_entry, _canvas_group_controller);

    // What is no kind of plant is ignored.
    void Show(const Payload& my_object);
    void Hide();
};
