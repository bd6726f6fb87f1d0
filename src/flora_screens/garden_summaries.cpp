/*
 * Sums up the planted garden in figures and rows. The total on the status button is worked out at
 * start and again after changes to the shared plant list, at most once for the changes of one
 * frame; a click raises the event for the details. The info panel rebuilds its pooled rows before
 * each showing, by rank and then by line, with the same sum as the button. The ripening panels
 * work from a list handed to them and animate their bars once the grid is laid out.
 */
#include "flora_screens/garden_summaries.h"

#include <algorithm>

#include "engine/canvas/canvas_tweens.h"
#include "engine/core/format.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora_screens/showing.h"
#include "framework/number_display.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "inventory/items.h"
#include "ui/lists/grid_resizers.h"
#include "ui/panels/image_text_panel.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"

namespace {

// Null entries and wild plants add nothing, so an empty list gives the text for 0. It takes the
// shared list as well as a plain vector of references.
template <class Plants>
std::string WorthOf(const Plants& plants) {
    double sum = 0;
    for (const FloraController* plant : plants)
        if (plant && !plant->is_wild)
            sum += double(plant->flora_data->GetFloraValue());
    return DisplayNumberConverter::ConvertNumber(sum, 0);
}

}  // namespace

// --- What the garden is worth

void FloraProductionStatus::Started() {
    // Once a frame, however many plants come in it.
    _active_flora->value.Updated.Add(this, &FloraProductionStatus::NoteChange);
    UpdateProductionStatus();
    SetClick(*_button, this, &FloraProductionStatus::ShowInfo);
}

void FloraProductionStatus::NoteChange() {
    // The exchange sets the flag and returns what it was. If three plants come in one frame, the
    // first call starts the routine, the other two return here, and the sum is made once.
    if (std::exchange(_is_stale, true))
        return;
    StartRoutine([this]() -> Routine {
        co_await Yielders::EndOfFrame();
        UpdateProductionStatus();
    });
}

void FloraProductionStatus::UpdateProductionStatus() {
    _is_stale = false;
    _text->SetText(WorthOf(_active_flora->value));
}

void FloraProductionStatus::ShowInfo() {
    _show_flora_production_info_panel->Raise(name());
}

void FloraProductionInfoPanel::Started() {
    _canvas_group_controller->OnBeforeShow.Add(this, &FloraProductionInfoPanel::UpdateContents);
}

void FloraProductionInfoPanel::UpdateContents() {
    UpdateContentsSeeds();
    UpdateContentsLines();
}

void FloraProductionInfoPanel::UpdateContentsSeeds() {
    _object_pooler_ui->ReturnAll();
    for (const FloraRank* rank : _flora_ranks->value) {
        const auto plants = _active_flora->GetControllersOfRank(rank);
        auto* seed = dynamic_cast<ItemSeedRandom*>(rank->random_seed());
        // A rank without plants is left out only if its random seed is an ItemSeedRandom that
        // isn't active. With any other seed, or none, it gets a row of zero plants.
        if (!plants.empty() || !seed || seed->is_active())
            AddRow(*_object_pooler_ui, rank->icon(), plants);
    }
    if (_content_resizer)
        _content_resizer->Do();
}

void FloraProductionInfoPanel::UpdateContentsLines() {
    _object_pooler_ui_lines->ReturnAll();
    for (const FloraData* starter : _flora_datas_starters->Value())
        if (const auto plants = _active_flora->GetControllersOfLine(starter->line); !plants.empty())
            AddRow(*_object_pooler_ui_lines, starter->line->icon, plants);
    if (_content_resizer_lines)
        _content_resizer_lines->Do();
}

void FloraProductionInfoPanel::AddRow(ObjectPoolerUI& rows, const Sprite* icon,
                                      const std::vector<Ref<FloraController>>& plants) {
    auto& row = *rows.Get<ImageTextPanel>();
    // The count takes in each plant of the list, the worth only those that aren't wild.
    row.Setup(icon, Format("x{0} {1} = ", plants.size(), _td_flora->text) + WorthOf(plants),
              _td_flora->is_right_to_left);
    row.object().MoveToEnd();
    row.object().SetActive(true);
}

// --- What ripens

void FloraCountPanel::Setup(const FloraController& flora_controller, int cycles) {
    const FloraType& type = *flora_controller.flora_data->flora_type;
    Showing::Picture(_image, type.icon());
    _rank->SetText(type.GetRank());
    _fill_curr->SetFill(flora_controller.MaturityPct());
    _fill_new->SetFill(flora_controller.MaturityPct());
    // The progress can pass the end, so it is capped: 1.4 becomes 1, a full bar.
    _new_fill_amount = std::min(flora_controller.GetMaturityProgress(cycles), 1.0f);
}

void FloraCountPanel::AnimateFill() {
    Tweens::Fill(*_fill_new, _new_fill_amount, 3).OnComplete(this, &FloraCountPanel::UpdateFillColor);
}

void FloraCountPanel::UpdateFillColor() {
    if (_fill_new->fill() >= 1)
        _fill_new->SetColor(_color_full);
}

void FloraCountPanel::Disabled() {
    if (!_fill_new)
        return;
    // The panel goes back to a pool. A tween left running would go on filling it, and might colour
    // it, after its next Setup.
    Tweens::KillAllOf(_fill_new->object());
    _fill_new->SetColor(_color_growing);
}

void FloraMaturedPanel::Setup(std::vector<std::pair<FloraController*, int>> flora_matured_list, bool highlight) {
    _object_pooler_ui->ReturnAll();
    _flora_count_panels.clear();
    // The list is a copy, so the caller's order is untouched. Plants of one kind end up together,
    // in the order they came in. No plant may be null.
    std::ranges::stable_sort(flora_matured_list, {}, [](const auto& entry) { return entry.first->flora_data->key; });
    int ripening = 0;
    for (auto [plant, cycles] : flora_matured_list) {
        if (plant->IsMature())
            continue;
        FloraCountPanel& panel = *_flora_count_panels.emplace_back(_object_pooler_ui->Get<FloraCountPanel>());
        panel.Setup(*plant, cycles);
        // Of four plants, one ripe and two of the others about to ripen, three get a row and the
        // title counts 2.
        ripening += plant->WouldReachMaturity(cycles);
        panel.object().MoveToEnd();
        panel.object().SetActive(true);
    }
    // The grid is resized one physics step after the rows are added, and the bars start another
    // step later, when the layout is in place.
    RoutineHelpers::DoAfterPhysicsStep(this, [this] {
        _flexible_grid_content_resizer->Do();
        RoutineHelpers::DoAfterPhysicsStep(this, [this] { AnimateFill(); });
    });
    _title_text->SetText(Format(_title, ripening));
    if (highlight)
        _title_background->SetColor(_highlight);
}

void FloraMaturedPanel::AnimateFill() {
    for (FloraCountPanel* panel : _flora_count_panels)
        panel->AnimateFill();
}
