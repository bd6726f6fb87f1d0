/*
 * Fills entries about a kind of plant: name, description, recipe, badges, seed and an optional
 * button. Setup stores the kind and lets the virtual UpdateContents write everything, so the full
 * page can add its merges and values on top. Blackout is worked out first, because names and ranks
 * depend on it. Counts of living plants and the state of the button are refreshed by repeating
 * routines. The simple entry shares only the naming, and the info panel wraps a whole entry that
 * pops up.
 */
#include "flora_screens/entries.h"

#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "flora/plants/flora_list.h"
#include "flora_screens/showing.h"
#include "framework/routines.h"
#include "inventory/items.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"
#include "worlds/panels/skin_panels.h"

namespace {

void ShowName(const FloraData& kind, bool blackout, Label* name, Label* rank, Image* icon,
              const TranslationData* runs_like) {
    const FloraType& type = *kind.flora_type;
    // A kind in blackout gets its mystery name and no rank, while its icon is still passed on,
    // with the flag, to be darkened or not.
    Showing::Text(name, blackout ? type.GetNameMystery() : type.GetNameSimple(), runs_like);
    Showing::Text(rank, blackout ? "" : type.GetRank(), runs_like);
    Showing::Picture(icon, type.icon(), blackout);
}

}  // namespace

// --- An entry

void FloraEntry::Setup(FloraData* kind, bool ignore_discovered_state, const Callback<>& on_click,
                       std::string button_label) {
    // All of this must be stored before UpdateContents, which reads the members and takes no
    // arguments. The kind must not be null.
    _flora_data = kind;
    _on_click = on_click;
    _button_label = std::move(button_label);
    _ignore_discovered_state = ignore_discovered_state;
    if (_skin_button_panel)
        _skin_button_panel->Setup(kind->GetSkinManager());
    UpdateContents();
}

void FloraEntry::UpdateContents() {
    const FloraData& kind = *_flora_data;
    // Worked out anew on each update, so a kind discovered in the meantime loses its blackout when
    // the entry is next filled.
    _is_blackout = kind.should_blackout();
    UpdateName();
    Showing::Text(_description_text, Known(kind.flora_type->translated_description()), _td_weight);
    if (_extra_description_text)
        Showing::Text(_extra_description_text, ExtraDescription(), _td_weight);
    Showing::Picture(_currency_icon, Showing::CurrencyOf(kind));
    UpdateRecipe();

    UpdateButton();
    if (_icon_button)
        SetClick(*_icon_button, this, [this] { OpenFloraJournalToEntry(_flora_data); });

    UpdateDynamicContents();
    Showing::Seed(_icon_seed_panel, _icon_seed, kind);
    if (_line_badge)
        _line_badge->Setup(&kind);
    if (_rank_badge)
        _rank_badge->Setup(&kind);
    CountPlants();
}

void FloraEntry::Enabled() {
    if (_matured_badge || _juvenile_badge)  // they grow while he reads
        RoutineHelpers::DoEvery(this, 1, [this] { CountPlants(); });
}

void FloraEntry::CountPlants() {
    // The routine may start with Enabled before Setup has given the entry a kind, so a missing one
    // is passed over.
    if (_flora_data && _active_flora && (_matured_badge || _juvenile_badge))
        FloraMaturityBadge::ShowCounts(_matured_badge, _juvenile_badge,
                                       _active_flora->GetNumActiveControllersOfType(_flora_data, false),
                                       _active_flora->GetNumActiveControllersOfType(_flora_data, true));
}

void FloraEntry::UpdateName() {
    ShowName(*_flora_data, _is_blackout, _name_text, _rank_text, _icon, _td_weight);
    Showing::Tint(_icon_ground, _flora_data->line->color);
}

void FloraEntry::UpdateButton() {
    // An entry set up without an action has no button; SetButton can bring it back.
    Showing::Only(_button, bool(_on_click));
    Showing::Text(_button_text, _button_label, _td_weight);
    if (_button)
        SetClick(*_button, _on_click);
}

std::string FloraEntry::Weight() const {
    // Not every item is organic, and one that isn't has no weight. The empty string lets callers
    // leave out the line.
    auto* organic = dynamic_cast<IItemOrganic*>(_flora_data->item());
    return organic ? Known(_td_weight->text + ": " + Showing::Number(organic->weight())) : "";
}

std::string FloraEntry::ExtraDescription() const {
    const std::string weight = Weight();
    if (!_flora_data->production_type())
        return weight;
    const std::string production = Known(Showing::Rhythm(*_flora_data) + "\n" + Showing::Worth(*_flora_data));
    // The weight goes on a line of its own below rhythm and worth, with no stray line break when
    // there is none.
    return weight.empty() ? production : production + "\n" + weight;
}

void FloraEntry::UpdateDynamicContents() {
    // The overlay covers what the player hasn't discovered, unless Setup was told to ignore that.
    Showing::Only(_discovery_overlay, !_flora_data->Discovered() && !_ignore_discovered_state);
    UpdateButtonStatus();
}

void FloraEntry::UpdateButtonStatus() {
    // Without a condition the button keeps the state it was last given.
    if (_button && _button_is_interactable)
        _button->SetInteractable(_button_is_interactable());
}

void FloraEntry::SetActive(bool active) {
    // Stopped first in either case, so that activating twice doesn't leave two loops running.
    _active_update_loop.Stop();
    if (!active)
        return;
    UpdateDynamicContents();
    // The condition can change while the entry is open, so it is polled. _uses_button comes from
    // SetButton, which must therefore be called before the entry is activated.
    if (_uses_button)
        _active_update_loop = RoutineHelpers::DoEvery(this, 0.25f, [this] { UpdateButtonStatus(); });
}

// Call this after Setup: UpdateContents puts the button's visibility, text and click back to what
// Setup was given. Without an action the button stays visible but can't be pressed.
void FloraEntry::SetButton(const Callback<>& on_click, std::string_view button_label,
                           std::string_view second_button_label, std::function<bool()> interactable) {
    _uses_button = bool(on_click);
    Showing::Only(_button, true);
    Showing::Text(_button_text, on_click ? button_label : "--", _td_weight);
    // An empty label hides the text altogether, even the dashes for a missing action.
    Showing::Only(_button_text, !button_label.empty());
    Showing::Text(_button_text_second_line, second_button_label, _td_weight);
    Showing::Only(_button_text_second_line, !second_button_label.empty());
    // The condition is dropped together with the action; an old one could make a button
    // interactable that does nothing.
    _button_is_interactable = on_click ? std::move(interactable) : nullptr;
    if (!_button)
        return;
    SetClick(*_button, on_click);
    // This is the state for a button without a condition; if there is one, the next call overrides
    // it at once.
    _button->SetInteractable(_uses_button);
    UpdateButtonStatus();
}

void FloraEntry::ShowOverlayPanel(bool active, std::string_view text) {
    Showing::Only(_overlay_panel, active);
    Showing::Text(_overlay_panel_text, text, _td_weight);
}

void FloraEntry::OpenFloraJournalToEntry(FloraData* kind) {
    OpenJournal(kind);
}

void FloraEntry::OpenFloraJournalToEntry(FloraLine* line) {
    OpenJournal(line);
}

void FloraEntry::OpenJournal(const Payload& entry) {
    // The second tap of a double tap is ignored, so it doesn't raise the event again.
    if (_open_flora_journal_to_entry && !PointerEvents::IsDoubleTap())
        _open_flora_journal_to_entry->Raise(name(), entry);
}

// --- Its recipe

std::vector<FloraData*> FloraEntry::Ingredients() const {
    // A kind without a recipe has an empty list, so the callers need no case of their own for it.
    return _flora_data->recipe_to_create ? _flora_data->recipe_to_create->flora_ingredients : std::vector<FloraData*>();
}

void FloraEntry::ShowKind(FloraLabelWithBackground& label, FloraData* kind) {
    const FloraType& type = *kind->flora_type;
    // Blackout has to be set before Set, which reads it. The label hides name and rank itself, so
    // the plain ones can be passed.
    label.SetBlackout(kind->should_blackout());
    label.Set(type.icon(), type.GetNameSimple(), type.GetRank(), {this, [=, this] { OpenFloraJournalToEntry(kind); }});
}

void FloraEntry::UpdateRecipe() {
    Showing::Only(_origin_flora_text, !_flora_data->recipe_to_create);
    const Labels& labels = _ingredient_flora_labels;
    if (labels.empty())
        return;
    const std::vector<FloraData*> ingredients = Ingredients();
    size_t used = 0;
    if (labels.size() < ingredients.size()) {
        // Three ingredients don't fit on two labels, so they are grouped by kind, each with its
        // count. Grouped is told the number of labels, because this loop doesn't check for the end
        // of the list.
        for (auto [kind, count] : Showing::Grouped(ingredients, labels.size())) {
            ShowKind(*labels[used], kind);
            labels[used++]->SetCount(count);
        }
    } else {
        // With enough labels each ingredient gets its own, duplicates included, and no count.
        for (FloraData* kind : ingredients)
            ShowKind(*labels[used++], kind);
    }
    // Labels left over may still show the recipe of an earlier kind.
    for (; used < labels.size(); ++used)
        labels[used]->SetAsEmpty();
}

void FloraEntry::SetBackgroundColors(const Color& flora_background_color,
                                     const std::vector<Color>& recipe_background_colors) {
    Showing::Tint(_discovered_background, flora_background_color);
    // The colours go by the position of the ingredient in the recipe, not by label. The labels
    // must already show the recipe, since grouped ones are recognised by their icons.
    ColorIngredients(recipe_background_colors, &FloraLabelWithBackground::SetBackgroundColor);
}

void FloraEntry::SetHighlightColors(const Color& flora_highlight_color,
                                    const std::vector<Color>& recipe_highlight_colors) {
    Showing::Tint(_highlight, flora_highlight_color);
    ColorIngredients(recipe_highlight_colors, &FloraLabelWithBackground::SetHighlightColor);
}

void FloraEntry::ColorIngredients(const std::vector<Color>& colors,
                                  void (FloraLabelWithBackground::*set)(const Color&)) {
    const std::vector<FloraData*> ingredients = Ingredients();
    // The same test as in UpdateRecipe; if the two differed, colours would land on the wrong
    // labels.
    const bool is_grouped = _ingredient_flora_labels.size() < ingredients.size();
    for (size_t i = 0; i < _ingredient_flora_labels.size(); ++i) {
        FloraLabelWithBackground& label = *_ingredient_flora_labels[i];
        // Labels without a matching colour become transparent, which also removes an earlier tint.
        Color color{0, 0, 0, 0};
        if (is_grouped) {  // the last of its kind counts
            // For ingredients A, A, B the label of A first takes colour 0, then colour 1, and
            // keeps the latter. The shorter of both lists sets the end.
            for (size_t k = 0; k < std::min(ingredients.size(), colors.size()); ++k)
                if (label.IsSetupForFlora(ingredients[k]))
                    color = colors[k];
        } else if (i < colors.size()) {
            color = colors[i];
        }
        (label.*set)(color);
    }
}

// --- A page

void FloraEntryFull::UpdateContents() {
    // The base fills the shared parts and works out the blackout before the page adds its own.
    FloraEntry::UpdateContents();
    const FloraData& kind = *_flora_data;
    const std::vector<MergeRecipe*>& merges = kind.merge_possibilites;
    for (size_t i = 0; i < _component_in_labels.size(); ++i) {
        // One label for each merge that this kind can take part in, showing its outcome. Spare
        // labels are hidden, and merges beyond the last label aren't shown.
        Showing::Only(_component_in_labels[i], i < merges.size());
        if (i < merges.size())
            ShowKind(*_component_in_labels[i], merges[i]->outcome);
    }
    // A kind that can't be merged any further is the end of its line.
    Showing::Only(_end_of_line_text, merges.empty());
    Showing::Text(_weight_text, Weight(), _td_weight);
    Showing::Text(_flora_value_text, Known(Showing::Worth(kind)), _td_weight);
    Showing::Text(_production_description_text, kind.is_weed() ? "" : Known(Showing::Rhythm(kind)), _td_weight);
}

// --- The small one

void FloraEntrySimple::Setup(FloraData* flora_data) {
    _flora_data = flora_data;
    UpdateContents();
}

void FloraEntrySimple::UpdateContents() {
    if (!_flora_data)
        return Clear();
    // No blackout is worked out here, unlike in the full entry; the flag is used as it stands.
    ShowName(*_flora_data, _is_blackout, _name_text, _rank_text, _icon, nullptr);
    Showing::Seed(_icon_seed_panel, _icon_seed, *_flora_data);
}

void FloraEntrySimple::Clear() {
    // Forgetting the kind keeps a later UpdateContents from showing it again.
    _flora_data = nullptr;
    Showing::Text(_rank_text, "");
    Showing::Only(_icon_seed_panel, false);
}

// --- An entry that pops up

void FloraInfoPanel::Show(const Payload& my_object) {
    // A payload that is no kind of plant is ignored, and the panel stays as it was.
    if (auto* kind = my_object.As<FloraData>()) {
        // Filled before it is shown, without an action, so the entry's button stays hidden.
        _flora_entry->Setup(kind, false, {}, "");
        _canvas_group_controller->SetActive(true);
    }
}

void FloraInfoPanel::Hide() {
    _canvas_group_controller->SetActive(false);
}
