/*
 * Runs the journal window and its two tabs, both filled with rows from pools. The window passes
 * control to one tab at a time and remembers which. The planted tab keeps its rows and only
 * refreshes them, unless the number of listed kinds has changed. The journal tab is driven by its
 * current level and the selected line and kind: clicks, crumbs and outside requests set the
 * selection first and then set up the level, which replaces the rows. Plant counts are taken anew
 * on a timer, and discoveries refresh both tabs while the window is open.
 */
#include "flora_screens/journal.h"

#include <algorithm>

#include "engine/core/format.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora_screens/entries.h"
#include "flora_screens/showing.h"
#include "flora_screens/sort_options.h"
#include "framework/routines.h"
#include "input/outlines.h"
#include "ui/lists/flexible_grid.h"
#include "ui/lists/grid_resizers.h"
#include "ui/panels/tabs.h"
#include "ui/texts/translations.h"
#include "ui/view/cameras.h"
#include "ui/view/off_screen.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/options.h"

namespace {

// A row from a pool stands wherever it was used last.
void Append(Component& row) {
    row.object().MoveToEnd();
    row.object().SetActive(true);
}

}  // namespace

// --- What is planted

void FloraInventoryEntry::Started() {
    SetClick(*_button, this, &FloraInventoryEntry::HandleClick);
}

void FloraInventoryEntry::Setup(FloraData* kind, const Callback<FloraData*>& on_click) {
    // UpdateContents reads the kind and the blackout flag, so SetBlackout has to come before
    // Setup, as in SetupPanel.
    _flora_data = kind;
    UpdateContents();
    _on_click = on_click;
}

void FloraInventoryEntry::UpdateContents() {
    const FloraType& type = *_flora_data->flora_type;
    // The blackout covers the name and the picture. The ground, the seed and the line badge are
    // filled from the kind without regard to the flag.
    _name_text->SetText(_is_blackout ? type.GetNameMystery() : type.GetName());
    Showing::Picture(_icon, type.icon(), _is_blackout);
    Showing::Tint(_icon_ground, _flora_data->line->color);
    UpdateIconSeed();
    if (_flora_line_badge)
        _flora_line_badge->Setup(_flora_data);
}

void FloraInventoryEntry::UpdateIconSeed() {
    Showing::Seed(_icon_seed_panel, _icon_seed, *_flora_data);
}

void FloraInventoryEntry::UpdateDynamicContents(int num_matured, int num_not_matured) {
    _matured_text->SetText(Format("{0:N0}", num_matured));
    _not_matured_text->SetText(Format("{0:N0}", num_not_matured));
}

void FloraInventoryPanel::SetActive(bool active) {
    _canvas_group_controller->SetActive(active);
    if (!active)
        return;
    // Rebuilding gives up the current order of the rows, so it is done only when the number of
    // kinds is off. The texts and counts are refreshed either way, without waiting for the timer.
    if (ShouldRefresh())
        SetupPanel();
    UpdateEntries();  // a discovery need not change the number of rows
    CountPlants();
}

void FloraInventoryPanel::UpdateEntries() {
    for (FloraInventoryEntry* entry : _flora_inventory_entries) {
        // The flag comes first, since UpdateContents picks the name and the picture by it.
        entry->SetBlackout(entry->flora_data()->should_blackout());
        entry->UpdateContents();
    }
}

void FloraInventoryPanel::Enabled() {
    RoutineHelpers::DoEvery(this, 1, [this] { CountPlants(); });  // they grow while he reads
}

void FloraInventoryPanel::CountPlants() {
    for (FloraInventoryEntry* entry : _flora_inventory_entries) {
        const int all = _shared_flora_controllers->GetNumActiveControllersOfType(entry->flora_data(), false);
        const int matured = _shared_flora_controllers->GetNumActiveControllersOfType(entry->flora_data(), true);
        // The first count includes the ripe plants, so the rest is the difference: 7 in all with 3
        // ripe shows 3 and 4.
        entry->UpdateDynamicContents(matured, all - matured);
    }
}

bool FloraInventoryPanel::ShouldRefresh() const {
    // Only the numbers are compared: 12 listed kinds against 11 rows calls for a rebuild. Before
    // the first setup there are no rows, so one listed kind is enough.
    return std::ranges::count_if(_flora->Value(), [](const FloraData* kind) { return Showing::IsListed(*kind); }) !=
           std::ssize(_flora_inventory_entries);
}

void FloraInventoryPanel::SetupPanel() {
    // The rows go back to the pool and the references are dropped together, or the panel would go
    // on updating and sorting rows it no longer holds.
    _flora_entry_object_pooler->ReturnAll();
    _flora_inventory_entries.clear();
    for (FloraData* kind : _flora->Value()) {
        if (!Showing::IsListed(*kind))
            continue;
        auto& entry = *_flora_inventory_entries.emplace_back(_flora_entry_object_pooler->Get<FloraInventoryEntry>());
        entry.SetBlackout(kind->should_blackout());
        entry.Setup(kind, {this, &FloraInventoryPanel::OpenFloraJournalToEntry});
        Append(entry);
    }
    _content_resizer->Do();
    // The button comes after the rows, because its callback sorts them.
    _sort_button->Setup(FloraSortOption::ShortNames(_sort_options), {this, &FloraInventoryPanel::SortFlora}, name());
}

void FloraInventoryPanel::SortFlora(int option, bool asc) {
    // The option is an index into the same list that gave the button its names, so both must keep
    // one order.
    _sort_options[size_t(option)]->SortRows(_flora_inventory_entries, asc);
}

void FloraInventoryPanel::OpenFloraJournalToEntry(FloraData* flora_data) {
    _open_flora_journal_to_entry->Raise(name(), flora_data);
}

// --- A line

void FloraLineEntry::Setup(FloraLine* flora_line, bool discovered, const Callback<FloraLine*>& on_click,
                           const SharedFloraControllers& active_flora) {
    // CountPlants, further down and on the timer, needs both the line and the plant list, so they
    // are set first.
    _flora_line = flora_line;
    _active_flora = &active_flora;
    _on_click = on_click;
    Showing::Picture(_icon, flora_line->icon, !discovered);
    Showing::Tint(_icon_ground, flora_line->color);
    _line_badge->Setup(flora_line);
    CountPlants();
    // A pooled row may still show the figures of another line. One without a list of kinds is left
    // with no text.
    _discovered_text->SetText("");
    if (flora_line->flora_datas) {
        const int known = flora_line->NumFloraDiscovered(), all = flora_line->NumFlora();
        _discovered_text->SetText(Format("{0}/{1}", known, all));
        // With 3 of 12 kinds known, the colour is taken at 0.25. A line with no kinds takes the
        // start of the gradient instead of dividing by zero.
        _discovered_text->SetColor(_discovered_text_gradient.At(all ? float(known) / float(all) : 0));
    }
    SetClick(*_button, this, &FloraLineEntry::OnButtonClick);
}

void FloraLineEntry::Enabled() {
    RoutineHelpers::DoEvery(this, 1, [this] { CountPlants(); });
}

void FloraLineEntry::CountPlants() {
    auto count = [this](bool only_mature) {
        // The line marked as all stands for the whole garden, so its plants are counted without
        // looking at their own lines.
        return _flora_line->all ? _active_flora->GetNumActiveControllers(only_mature)
                                : _active_flora->GetNumActiveControllersOfLine(_flora_line, only_mature);
    };
    FloraMaturityBadge::ShowCounts(_matured_flora_badge, _juvenile_flora_badge, count(false), count(true));
}

// --- Leafing

void FloraJournalPanel::Started() {
    SetClick(*_back_button, this, &FloraJournalPanel::GoBack);
    SetClick(*_highlight_button, this, &FloraJournalPanel::HighlightCurrentSelection);
}

void FloraJournalPanel::Enabled() {
    // Plants come and go while the page is open, so the button is checked again on each tick.
    RoutineHelpers::DoEvery(this, 1, [this] { _highlight_button->SetInteractable(CanHighlight()); });
}

void FloraJournalPanel::SetActive(bool active) {
    _canvas_group_controller->SetActive(active);
    if (active)
        SetupPanel();
}

void FloraJournalPanel::SelectFloraLine(FloraLine* flora_line) {
    // The line has to be set before the level, since the crumbs and the rows are made from it.
    _current_line_selected = flora_line;
    SetupPanelForLevel(kKinds);
}

void FloraJournalPanel::SelectFlora(FloraData* flora_data, FloraLine* flora_line) {
    // The line is the one the player came through, which may be the line marked as all. Going back
    // then returns to that list and not to the kind's own line.
    _current_flora_selected = flora_data;
    _current_line_selected = flora_line;
    SetupPanelForLevel(kPage);
}

void FloraJournalPanel::GoBack() {
    // The second tap of a double tap is ignored, so that it doesn't skip a level.
    if (_current_level > kLines && !PointerEvents::IsDoubleTap())
        SetupPanelForLevel(_current_level - 1);
}

void FloraJournalPanel::OpenFloraJournalToEntry(const Payload& entry_to_open_to_data) {
    // The page is set up before the window part is shown. This shows the canvas group directly, as
    // SetActive would set the same level up a second time.
    if (auto* kind = entry_to_open_to_data.As<FloraData>())
        SelectFlora(kind, kind->line);
    else if (auto* line = entry_to_open_to_data.As<FloraLine>())
        SelectFloraLine(line);
    else
        return;
    _canvas_group_controller->SetActive(true);
}

ObjectPoolerUI& FloraJournalPanel::Pool() const {
    // The pool depends on the current level, so rows must be returned before the level changes.
    return *_poolers_for_journal_entries->GetObjectPooler(
        _flora_journal_levels[size_t(_current_level)].model_for_level);
}

void FloraJournalPanel::SetupPanelForLevel(int level) {
    if (level >= std::ssize(_flora_journal_levels))
        return;
    // These are still the rows of the old level. Once _current_level is changed, Pool() would give
    // the pool of the new one, and the old rows would stay on screen.
    Pool().ReturnAll();
    _flora_entries.clear();
    _sort_button->SavePreferences();  // setting it up again reads them
    _current_level = level;
    _flexible_grid_layout->cell_size = _flora_journal_levels[size_t(level)].cell_size;
    _flexible_grid_layout->columns = _flora_journal_levels[size_t(level)].columns;
    _flexible_grid_layout->Refresh();
    ShowBreadcrumbs();
    _back_button->SetInteractable(level > kLines);
    _highlight_button->SetInteractable(CanHighlight());
    Showing::Only(_sort_button, level == kKinds);

    // The page holds a single entry without a click action. It stays empty if the kind isn't
    // listed or isn't on the selected line.
    if (level == kLines)
        ShowLines();
    else if (level == kKinds)
        ShowKinds();
    else if (IsOnSelectedLine(*_current_flora_selected))
        AddEntry(_current_flora_selected, {});
    _flexible_grid_content_resizer->Do();
}

void FloraJournalPanel::UpdateEntries() {
    // The rows of lines aren't kept in _flora_entries, so at this level they are returned and made
    // afresh.
    if (_current_level == kLines) {
        Pool().ReturnAll();
        return ShowLines();
    }
    ShowBreadcrumbs();
    for (FloraEntry* entry : _flora_entries)
        entry->UpdateContents();
    // Kinds discovered since the list was set up get their rows now, and only then does the grid
    // need a new size.
    if (_current_level == kKinds) {
        AddKinds();
        _flexible_grid_content_resizer->Do();
    }
}

void FloraJournalPanel::ShowBreadcrumbs() {
    auto add = [this](Level level, const std::string& text, const TranslationData* runs_like) {
        // A crumb leads back to its level with the selection as it is. On a page there are three:
        // the lines, the line, the kind. Without translation data the text runs left to right.
        _breadcrumbs_manager->AddBreadcrumb(text, runs_like && runs_like->is_right_to_left,
                                            {this, &FloraJournalPanel::SetupPanelForLevel, int(level)});
    };
    _breadcrumbs_manager->ResetBreadcrumbs();
    add(kLines, _flora_journal_levels[kLines].label, _td_flora);
    if (_current_level >= kKinds)
        add(kKinds, _current_line_selected->translated_name(), _current_line_selected->td_display_name);
    if (_current_level >= kPage)
        add(kPage, _current_flora_selected->GetName(), _td_flora);
}

void FloraJournalPanel::ShowLines() {
    // Nothing is selected at this level, so HighlightCurrentSelection finds neither a kind nor a
    // line left over from before.
    _current_line_selected = nullptr;
    _current_flora_selected = nullptr;
    for (FloraLine* line : _flora_lines->Value()) {
        // The line marked as all counts as discovered from the start, any other once one of its
        // kinds is.
        const bool is_discovered = line->all || std::ranges::any_of(_flora->Value(), [=](const FloraData* kind) {
                                       return kind->line == line && kind->Discovered();
                                   });
        auto& entry = *Pool().Get<FloraLineEntry>();
        entry.Setup(line, is_discovered, {this, &FloraJournalPanel::SelectFloraLine}, *_active_flora);
        Append(entry);
    }
}

void FloraJournalPanel::ShowKinds() {
    // With the kind cleared, highlighting from this level goes for the whole line.
    _current_flora_selected = nullptr;
    AddKinds();
    _in_use_sort_options = _current_line_selected->all ? _sort_options_for_all : _sort_options_for_lines;
    _sort_button->Setup(FloraSortOption::ShortNames(_in_use_sort_options), {this, &FloraJournalPanel::SortFlora},
                        name());
}

void FloraJournalPanel::AddKinds() {
    const auto is_shown = [this](const FloraData* kind) {
        return std::ranges::any_of(_flora_entries, [=](FloraEntry* entry) { return entry->flora_data() == kind; });
    };
    // After a fresh setup no entry exists, so each listed kind of the line is added. On a refresh
    // with 5 rows and 6 listed kinds, just the sixth is appended, and the others keep their
    // places.
    for (FloraData* kind : _flora->Value())
        if (IsOnSelectedLine(*kind) && !is_shown(kind))
            AddEntry(kind, {this, &FloraJournalPanel::SelectFlora, kind, _current_line_selected});
}

bool FloraJournalPanel::IsOnSelectedLine(const FloraData& kind) const {
    return (kind.line == _current_line_selected || _current_line_selected->all) && Showing::IsListed(kind);
}

void FloraJournalPanel::AddEntry(FloraData* kind, const Callback<>& on_click) {
    // Keeping the entry in the list lets UpdateEntries and SortFlora reach it later.
    FloraEntry& entry = *_flora_entries.emplace_back(Pool().Get<FloraEntry>());
    entry.Setup(kind, false, on_click, "");
    Append(entry);
}

void FloraJournalPanel::SortFlora(int option, bool asc) {
    // The index belongs to the options that ShowKinds chose last, as those for all kinds and those
    // for one line are separate lists.
    _in_use_sort_options[size_t(option)]->SortRows(_flora_entries, asc);
}

// --- Showing them in the garden

bool FloraJournalPanel::CanHighlight() const {
    // On a page a plant must be of the very kind shown; in the list of kinds, its own line must be
    // the selected one.
    return _current_level > kLines && std::ranges::any_of(_active_flora->value, [this](const FloraController* plant) {
               return _current_level == kPage ? plant->flora_data == _current_flora_selected
                                              : plant->flora_data->line == _current_line_selected;
           });
}

void FloraJournalPanel::HighlightCurrentSelection() {
    // On a page both are set, so the kind is tried first; otherwise the page would highlight its
    // whole line.
    if (_current_flora_selected)
        HighlightFloraOfType(_current_flora_selected);
    else if (_current_line_selected)
        HighlightFloraOfType(_current_line_selected);
    else
        return;
    _close_flora_journal->Raise(name());
}

template <class Fits>
void FloraJournalPanel::Highlight(Fits fits, std::string category, const Sprite* icon) {
    // Old outlines go first, so that only the plants of the new choice are marked. Plants being
    // removed are passed over.
    ClearAllHighlights();
    std::vector<Vec3> places;
    for (FloraController* plant : _active_flora->value)
        if (!plant->is_removing && fits(*plant->flora_data)) {
            _line_renderer_highlight_manager->SetHighlight(plant->object(), *plant->interaction_collider,
                                                           HighlightState::ValidSelection, false);
            places.push_back(plant->object().position());
        }
    const Vec3 here = CameraController::Main()->object().position();
    // The camera is sent off only if a place comes back; otherwise the view stays where it is.
    if (const auto place = OffScreen::NearestOutOfReach(places, here, {40, 460, 40, 580}))
        _move_camera_to_position->Raise(name(), *place);
    _line_renderer_highlight_manager->ShowHighlightStatusPanel({{std::move(category), icon}});
}

void FloraJournalPanel::HighlightFloraOfType(FloraData* flora_data) {
    // Kinds are compared by address, so the catalogue's own object has to be passed.
    Highlight([=](const FloraData& kind) { return &kind == flora_data; }, flora_data->GetName(),
              flora_data->flora_type->icon());
}

void FloraJournalPanel::HighlightFloraOfType(FloraLine* flora_line) {
    // With the default text, a line called Fern is announced as "Fern Line".
    Highlight([=](const FloraData& kind) { return kind.line == flora_line; },
              Format(_line_text, flora_line->translated_name()), flora_line->icon);
}

void FloraJournalPanel::ClearAllHighlights() {
    _line_renderer_highlight_manager->TurnOffAllHighlights(true);
}

// --- The window

void FloraJournalManagementPanel::Started() {
    _canvas_group_controller->OnBeforeShow.Add(this, &FloraJournalManagementPanel::Show);
    SetClick(*_section_one_button, this, &FloraJournalManagementPanel::ShowSection, int(kPlanted));
    SetClick(*_section_two_button, this, &FloraJournalManagementPanel::ShowSection, int(kJournal));
}

void FloraJournalManagementPanel::Show() {
    if (_flora_info_panel)
        _flora_info_panel->Hide();
    // kNone holds only until a section is first shown. From then on the last one is used instead
    // of the default.
    ShowSection(_curr_section_active == kNone ? _default_panel : _curr_section_active);
}

void FloraJournalManagementPanel::ShowSection(int index) {
    // Any index other than kJournal opens the planted tab, so the remembered section is one of the
    // two.
    const bool is_journal = index == kJournal;
    _flora_journal_panel->SetActive(is_journal);
    _flora_inventory_panel->SetActive(!is_journal);
    _section_one_button->SetSelected(!is_journal);
    _section_two_button->SetSelected(is_journal);
    _curr_section_active = is_journal ? kJournal : kPlanted;
}

void FloraJournalManagementPanel::HandleDiscovery() {
    // A closed window needs no refresh here, since Show sets up the open tab the next time.
    if (!_canvas_group_controller->is_active())
        return;
    _flora_journal_panel->UpdateEntries();
    _flora_inventory_panel->UpdateEntries();
}

void FloraJournalManagementPanel::OpenToEntry(const Payload& entry) {
    // Checked before anything changes, so a foreign payload neither opens the window nor switches
    // the tab.
    if (!entry.As<FloraData>() && !entry.As<FloraLine>())
        return;
    _flora_journal_panel->OpenFloraJournalToEntry(entry);
    // Show reads the section, so it is set before either way of getting there: directly if the
    // window is open, through OnBeforeShow if it is closed. The journal tab then sets up the level
    // just chosen.
    _curr_section_active = kJournal;
    if (_canvas_group_controller->is_active())
        Show();
    else
        _canvas_group_controller->SetActive(true);
}
