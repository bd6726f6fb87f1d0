// While plants are picked: the picks below the garden, and the recipes or what is asked for above it.
#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/render/sprite.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/merge.h"
#include "flora/merging/recipes.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora_screens/entries.h"
#include "flora_screens/picking_panels.h"
#include "framework/object_pools.h"
#include "input/outlines.h"
#include "scenes/flora/plant.h"
#include "scenes/flora_screens/plant_pieces.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/input.h"
#include "scenes/wiring.h"
#include "texts/flora_screens.h"
#include "tutorial/tutorial_arrows.h"
#include "ui/texts/translations.h"
#include "ui/view/cameras.h"
#include "ui/view/off_screen.h"

using namespace PlantPieces;

namespace {

// The slot's side is also the height of the row in the middle of the sheet and the width of the
// outcome's portrait, so changing it moves all three. The recipe height is shared by the recipe
// cards, the note about more recipes and the strip they scroll in.
constexpr float kSlot = 176, kRecipeHeight = 212;

// The pool copies this for its slots. The group starts active because no event in this file shows
// a single slot; they come and go through the pool.
const Template kPick("Pick", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().SetSize(Vec2(kSlot));
    auto& slot = object.Add<FloraSelectionSlot>();
    slot._canvas_group_controller = Pieces::Panel(place);
    slot._canvas_group_controller->_start_active = true;
    slot._button = Look::RowButton(place);
    slot._icon = Look::Icon(place.New("Picture").Fill(10), "icon_florasimple");
    slot._remove_icon = Look::Icon(place.New("Drop").At(Spot::kTopRight, {30, 30}, {16, 16}), "close", Look::kRed);
    // The panel gets the text and also the object that carries it, so number and ground can be
    // switched off together.
    Rectangle& count = place.New("Count").At(Spot::kBottom, {96, 44}, {0, -8});
    slot._count_text = Look::Count(count, "", Look::kTeal);
    slot._count_info_section = count.object();
});

// The order of the checks decides the text: a known outcome comes first, then a plant that can
// still be picked, then missing research, and last the reasons why nothing goes on. With one plant
// picked and a fitting one outlined it asks for a partner, even if research is needed as well.
std::string HeadingOf(const MergeManager& merging, bool has_choice) {
    if (const MergeRecipe* recipe = merging.GetMergeRecipeMetAndDiscovered())
        return recipe->outcome->Discovered() ? Format(td_merge_gives->text, recipe->outcome->GetName())
                                             : td_merge_gives_new->text;
    const bool has_picked = !merging.GetFloraSelected().empty();
    if (has_choice)
        return (has_picked ? td_pick_partner : td_pick_first)->text;
    // A recipe that is met but still unknown ends up here, since a known one has returned at the
    // top.
    if (merging.GetMergeRecipeMet() || merging.NeedsResearch())
        return td_needs_research->text;
    if (!has_picked)
        return td_nothing_to_merge->text;
    // There are picks by now. If no recipe includes them, no further plant would help; otherwise a
    // partner exists in principle but none can be picked at the moment.
    return (merging.GetAllRecipesThatIncludeFloraSelected().empty() ? td_merges_no_further : td_needs_partner)->text;
}

// Says what to do next, and marks the plants for it: in a full garden their outlines lie under the leaves.
class PickingGuide : public Component {
public:
    Ref<FloraSelectionPanel> _panel;
    Ref<Label> _heading;
    NEEDS(_panel, _heading);

    // It just remembers the selector. The work waits for LateUpdate, so several changes within one
    // frame cost one refresh, and it does not matter whether the panel hears of the event before
    // or after the guide.
    void Follow(FloraSelector& selector) { _changed = selector; }
    // Runs before the sheet hides. Forgetting the choice lets the next picking move the camera
    // even if it starts with the same picks, for example none both times.
    void End() {
        TakeMarksAway();
        _has_choice = false;
        if (!_picks.empty() && _picks.front() && _picks.front()->is_merging)  // the new plant grows in its place
            ShowNearest({_picks.front()}, Vec3(0));
    }

private:
    using Plants = FloraSelector::Plants;

    // Both lists are emptied before they are walked, so calling this twice does no harm. Entries
    // are checked because a plant or its mark may have been destroyed since.
    void TakeMarksAway() {
        for (SceneObject* mark : std::exchange(_marks, {}))
            if (mark)
                Destroy(mark);
        // Every plant whose thirst sign was put away gets it back, unless it no longer exists.
        for (FloraController* plant : std::exchange(_without_thirst_sign, {}))
            if (plant)
                PutThirstSignAway(*plant, false);
    }

    // By now the outlines are drawn, which tell what may be picked.
    void LateUpdate() override {
        // Taking the selector out makes this run once for each change and not in each frame. The
        // picking may have ended between the event and now, hence the second check.
        FloraSelector* selector = std::exchange(_changed, nullptr);
        if (!selector || !selector->is_selecting())
            return;
        // Must come before the heading and the explanation, which both read the choice that Mark
        // finds out.
        Mark(*selector);
        // Merging and giving up share this guide. When the cast yields null, plants are being
        // given up, and one fixed heading serves.
        const auto* merging = dynamic_cast<const MergeManager*>(selector);
        const std::string heading = merging ? HeadingOf(*merging, _has_choice) : td_pick_to_give->text;
        // The heading is a plain string by now and could stem from any of several texts, so the
        // direction of writing is taken from one of them; they are all in the same language.
        _heading->SetText(heading, td_pick_first->is_right_to_left);

        // While another plant could complete the picks there is nothing to explain, nor a price yet.
        const bool is_stuck = !selector->GetFloraSelected().empty() || (merging && merging->NeedsResearch());
        // Example: with one pick and no plant outlined it is shown; as soon as a partner ripens it
        // goes. With no picks it is shown if merging needs research and nothing can be chosen.
        _panel->_explanation_text->object().SetActive(!_has_choice && is_stuck);
        const bool has_price = selector->IsSelectionValidAndActionable();
        _panel->_cost_text->object().SetActive(has_price);
        if (!has_price)
            _panel->_coin_image->object().SetActive(false);  // of the last price
    }

    // Brings signs, thirst signs and camera in line with the current picks. Signs that are still
    // right are carried over and the rest are destroyed at the end. The old picks and the old
    // choice are compared before they are overwritten.
    void Mark(FloraSelector& selector) {
        // The signs are children of their plants, so the parent tells which plant an old sign
        // belongs to.
        std::unordered_map<SceneObject*, SceneObject*> before;  // by their plants
        for (SceneObject* mark : std::exchange(_marks, {}))
            if (mark)
                before[mark->parent()] = mark;
        // The signs have just been moved out of their list, so this gives back the thirst signs
        // and destroys no mark.
        TakeMarksAway();
        const Plants& picks = selector.GetFloraSelected();
        // When another one ripens, he may have turned from what he could pick already, or be dragging the view.
        const auto stays = [](const Touch& touch) { return !touch.just_ended; };
        // Has to be worked out before the picks are stored below. Example: if the picks are the
        // same and there was a choice already, the view stays; if a second plant was added, it may
        // move.
        const bool keeps_view = _picks == picks && (_has_choice || std::ranges::any_of(Input::Touches(), stays));
        // Has to happen before the loop over the plants, which reads the outlines to find the
        // choice.
        if (picks.empty())
            selector.AlertSelectionPossibilities();  // dropping all picks leaves no outlines
        auto mark = [&](FloraController& plant, const Template& sign) {
            if (plant.object().GetBelow<BouncingArrowController>())
                return;  // the tutorial's stands in the same place
            // One that is right stays: without it, his finger would be on the plant behind.
            const auto there = before.find(&plant.object());
            // The templates are compared by address. A plant that goes from possible to picked
            // needs another sign, so its old one is left in the map and destroyed below.
            const bool stays = there != before.end() && there->second->made_from() == &sign;
            _marks.push_back(stays ? *there->second : sign.Copy(&plant.object()));
            // What is taken out of the map survives the clearing at the end.
            if (stays)
                before.erase(there);
        };
        for (FloraController* pick : picks)
            mark(*pick, kPicked);
        _picks = picks;
        Plants choice;
        for (FloraController* plant : active_flora_controllers->GetList()) {
            // Done for every active plant and not just the outlined ones. Each is noted down so
            // that its sign can be given back.
            PutThirstSignAway(*plant, true);  // it would be taken for a mark
            _without_thirst_sign.push_back(plant);
            if (line_renderer_highlight_manager->StateOf(plant->object()) == HighlightState::ValidSelection) {
                mark(*plant, kMayBePicked);
                choice.push_back(plant);
            }
        }
        // Left over are signs of plants that are neither picked nor possible now, those that
        // changed their kind, and those where the tutorial's arrow has taken over.
        for (auto [plant, mark] : before)
            Destroy(mark);
        // Once the picks can be acted on there is nothing to look for, so the view is left alone.
        // Otherwise the search starts from the last pick, or from the camera while there is none.
        if (!keeps_view && !selector.IsSelectionValidAndActionable())
            ShowNearest(choice,
                        (picks.empty() ? CameraController::Main()->object() : picks.back()->object()).position());
        // Read by LateUpdate in this frame, and by the next call of Mark to decide whether the
        // view may move.
        _has_choice = !choice.empty();
    }

    // Where none is within sight, he would search the whole garden.
    void ShowNearest(const Plants& choice, Vec3 from) const {
        std::vector<Vec3> places;
        for (const FloraController* plant : choice)
            places.push_back(plant->object().position());
        // Without a result the camera stays where it is.
        if (const auto place = OffScreen::NearestOutOfReach(places, from, {40, 460, 40, 580}))
            move_camera_to_position->Raise(name(), *place);
    }

    // Null while there is nothing to refresh.
    Ref<FloraSelector> _changed;
    // The picks as they were at the last marking. They are kept when the picking ends, because End
    // looks at the first of them.
    Plants _picks;
    bool _has_choice = false;  // of something to pick
    std::vector<Ref<SceneObject>> _marks;
    std::vector<Ref<FloraController>> _without_thirst_sign;
};

// What the two kinds of picking still have to fill in or hide after the common sheet is built.
struct Picker {
    FloraSelectionPanel& panel;
    Rectangle& middle;
    Rectangle& outcome;  // with the arrow before it
};

// Builds the sheet that merging and giving up have in common. The event wired here reaches the
// guide alone; showing the panel is left to the caller, since giving up has to show its
// requirements first.
Picker AddPicker(Hud& hud, const char* name, const Look::Words& deed, const SharedAsset<GameEventData>& shown,
                 GameEvent* closed) {
    Hud::Sheet sheet = hud.AddSheet(name, 528);
    Rectangle& card = sheet.card;
    auto& panel = sheet.controller.object().Add<FloraSelectionPanel>();
    panel._canvas_group_controller = sheet.controller;
    panel._flora_selection_panel_closed = closed;
    panel._cancel_button = sheet.close;
    // Both sheets listen to the same event, so a cancel reaches whichever is open.
    When(selection_canceled, panel, &FloraSelectionPanel::Hide);
    auto& guide = panel.object().Add<PickingGuide>();
    guide._panel = panel;
    guide._heading = Look::Text(card.New("Heading").AlongTop(64, {40, 40, 150, 0}), "", Look::kName);
    guide._heading->SetOneLine(true);
    When(shown, guide, &PickingGuide::Follow);
    sheet.controller.OnBeforeHide.Add(&guide, &PickingGuide::End);
    panel._explanation_text =
        Look::InkedText(card.New("Explanation").AlongTop(38, {40, 102, 150, 0}), "", Look::kPaleText, 28);

    Rectangle& middle = card.New("Middle").AlongTop(kSlot, {36, 152, 36, 0});
    // Room for three slots and the two gaps between them: 3 * 176 + 2 * 20 = 568.
    Rectangle& picks = middle.New("Picks").AlongLeft(3 * kSlot + 2 * 20).AsRow(20);
    panel._flora_selection_slot_pooler = AddPool(picks, kPick);
    // Covers the same stretch as the slots, and takes its width from them, so they must be laid
    // out first.
    Rectangle& hint = middle.New("Hint").AlongLeft(picks.width());
    Look::Icon(hint, "row", Look::kSand);
    Look::DimText(hint.New("Text").Fill({32, 0}), td_pick_plants, Look::kBody, Spot::kCenter);
    panel._selection_panel_text = hint.object();

    // Of the 304 across, the portrait takes 176 and its margin 16, which leaves 112 for the arrow
    // of 56.
    Rectangle& outcome = middle.New("Outcome").AlongRight(kSlot + 128);
    Look::Icon(outcome.New("Arrow").At(Spot::kLeft, {56, 56}), "onward", Look::kDimText);
    panel._outcome_image = AddPortrait(outcome.New("Portrait").AlongRight(kSlot, {0, 0, 16, 0})).icon;
    panel._no_recipe_met_sprite = Sprites::Find("icon_unknown");

    Rectangle& buttons = card.New("Buttons").AlongBottom(120, {36, 0, 36, 44}).AsRow(20);
    Rectangle& choose = buttons.New("Choose");
    // One button both picks all and drops all, so the panel gets both captions and the picture for
    // the second deed to swap in.
    panel._auto_select_button = Look::Button(choose, td_auto_select->text, Look::kSecond, "icon_pick_all");
    panel._auto_select_button_text = Look::LabelOf(*panel._auto_select_button);
    panel._auto_select_button_image = Look::Part<Image>(choose, "Picture");
    panel._auto_select_button_deselect_sprite = Sprites::Find("icon_pick_none");
    panel._auto_select_text = td_auto_select->text;
    panel._deselect_all_text = td_deselect_all->text;

    Rectangle& finish = buttons.New("Finish");
    panel._finalize_selection_button = Look::Button(finish, deed);
    panel._merge_valid_merge_button_sprite = Sprites::Find("button");
    panel._default_merge_button_sprite = Sprites::Find("button_off");
    // The label shrinks to its text so that caption, coin and price can stand side by side in the
    // centre of the button.
    Look::LabelOf(*panel._finalize_selection_button).rectangle().Fit();
    Rectangle& face = Look::Part<Rectangle>(finish, "Face").AsRow(16, 0, Spot::kCenter);
    Rectangle& coin = face.New("Coin").SetSize({56, 56});
    Look::Icon(coin, "round", Look::kCard);  // behind it, and gone with it
    panel._coin_image = Look::Icon(coin, "icon_lumen");
    // Hidden until there is a price; the guide hides it again when the price goes.
    coin.object().SetActive(false);
    panel._cost_text = face.New("Cost").Fit().Add<Label>();
    panel._cost_text->SetFontSize(Look::kName);
    panel._default_text_color = Look::kPlum;
    panel._insufficient_cost_color = Look::kRed;
    return {panel, middle, outcome};
}

// --- Merging

const Template kRecipe("Recipe", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().SetSize({532, kRecipeHeight});
    Look::Card(place);
    auto& entry = object.Add<FloraEntry>();  // without the journal, which would end the merge
    entry._td_weight = td_plant_weight;
    entry._discovered_background = Look::Icon(place.New("Met").Fill(8), "row");
    entry._highlight = Look::Icon(place.New("Possible"), "card_line");
    auto [icon, ground] = AddPortrait(place.New("Portrait").At(Spot::kBottomLeft, {120, 120}, {24, 22}));
    entry._icon = icon;
    entry._icon_ground = ground;
    Name name = AddName(place.New("Title").AlongTop(56, {28, 12, 20, 0}), Look::kSmall);
    entry._name_text = name.name;
    entry._rank_text = name.rank;
    Look::Icon(place.New("From").At(Spot::kBottomLeft, {28, 28}, {150, 68}), "back", Look::kDimText);
    // Three ingredients and two gaps take 3 * 104 + 2 * 8 = 328, which from 182 on ends at 510 of
    // the card's 532.
    Rectangle& row = place.New("Ingredients").AlongBottom(104, {182, 0, 0, 30}).AsRow(8);
    for (int i = 0; i < 3; ++i)
        entry._ingredient_flora_labels.push_back(AddLabel(row.New("Ingredient").SetSize({104, 104}), false));
});

void AddRecipes(Garden& garden) {
    // The extra 60 are the row's own margins, 8 above the cards and 52 below.
    Rectangle& place = garden.hud.over_garden().New("Recipes").AlongTop(kRecipeHeight + 60, {0, 188, 0, 0});
    auto& panel = place.Add<MergeRecipeDisplayPanel>();
    panel._canvas_group_controller = Pieces::Panel(place);
    auto& view = place.Add<ScrollView>();
    view.horizontal = true;
    view.vertical = false;
    view.takes_pointer = false;  // between the cards the garden is within reach
    // The content starts without width and grows with its cards, which is what makes it scroll.
    Rectangle& row = view.content().AlongLeft(0).FitWidth().AsRow(16, {28, 8, 28, 52}, Spot::kTopLeft);
    panel._flora_entry_object_pooler = AddPool(row, kRecipe);
    // The notes lie in the same row as the pooled recipes, so they scroll along with them. The
    // object is returned so that the panel can switch the whole card.
    auto note = [&](const char* name, const Look::Words& text, Vec2 size) -> SceneObject& {
        Rectangle& card = Look::Card(row.New(name).SetSize(size));
        Look::Text(card.New("Text").Fill({28, 0}), text, Look::kBody, Spot::kCenter);
        return card.object();
    };
    // Left empty here, because the panel gets two messages below that may go into it.
    panel._no_valid_recipes_text = note("None", "", {1024, 140});
    panel._too_many_recipes_text = note("More", td_more_recipes, {440, kRecipeHeight});
    panel._no_recipes_message = td_no_recipes->text;
    panel._undiscovered_message = td_recipes_unknown->text + "\n" + td_to_greenhouse->text;

    constexpr Color kClear{0, 0, 0, 0};
    panel._success_background_recipe_selected = Look::kAmber.WithAlpha(0.3f);
    panel._success_background_ingredient_selected = Look::kAmber.WithAlpha(0.7f);
    panel._success_highlight_recipe_possible = panel._success_highlight_ingredient_possible = Look::kGreen;
    // Clear colours mean that a failed check leaves no mark; a missing ingredient is the exception
    // and gets a faint red.
    panel._failure_background_recipe_selected = panel._failure_highlight_recipe_possible = kClear;
    panel._failure_background_ingredient_selected = kClear;
    panel._failure_highlight_ingredient_possible = Look::kRed.WithAlpha(0.45f);
    // Scrolling back comes after showing, so that each picking begins at the first card and not
    // where the last one was left.
    When(show_merge_recipe_display_panel, panel, &MergeRecipeDisplayPanel::ShowPanel)
        .Then(view, &ScrollView::SetHorizontalPosition, 0.0f);
    garden.Find<MergeManager>().OnChecked.Add(&panel, &MergeRecipeDisplayPanel::Refresh);
    When(merge_selection_panel_closed, *panel._canvas_group_controller, &CanvasGroupController::SetActiveFromInspector,
         false);
}

// --- Giving plants up

void AddGivingUp(Hud& hud) {
    Picker picker =
        AddPicker(hud, "Giving up", td_give_plants, show_consumption_selection, consumption_selection_panel_closed);
    // Nothing grows out of this, so the portrait is hidden. It is not removed, as the panel still
    // refers to its image.
    picker.outcome.object().SetActive(false);
    Rectangle& row = picker.middle.New("Asked for").AlongRight(kSlot + 192).AsRow(8, 0, Spot::kCenter);
    auto& asked = row.Add<FloraConsumptionRequirementsDisplayPanel>();
    asked._canvas_group_controller = Pieces::Panel(row);
    asked._selection_panel_canvas_group = picker.panel._canvas_group_controller;
    asked._text_image_pooler = AddPool(row, kPictureAndText);
    // One event shows both, the requirements first and then the picks.
    When(show_consumption_selection, asked, &FloraConsumptionRequirementsDisplayPanel::Show)
        .Then(picker.panel, &FloraSelectionPanel::Show);
}

}  // namespace

void AddPickingPanels(Garden& garden) {
    Picker merging = AddPicker(garden.hud, "Merging", td_do_merge, show_merge_selection, merge_selection_panel_closed);
    When(show_merge_selection, merging.panel, &FloraSelectionPanel::Show);
    AddRecipes(garden);
    AddGivingUp(garden.hud);
}
