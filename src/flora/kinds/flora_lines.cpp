/*
 * Fills the shared lists of plant lines and kinds when the component is created. Each step reads
 * what the one before it wrote, so the order in Created has to stay, and Load comes last, on the
 * finished list of kinds.
 */
#include "flora/kinds/flora_lines.h"

#include "flora/kinds/catalogue.h"
#include "worlds/worlds.h"

void FloraLineManager::Created() {
    DetermineValidFloraLines();
    DetermineValidFlora();
    SetupFloraLineAll();
    _valid_flora->Load();
}

void FloraLineManager::Save() {
    _valid_flora->Save();
}

void FloraLineManager::DetermineValidFloraLines() {
    _valid_flora_lines->SetValue(_current_world->Value()->gameplay_data->default_flora_lines->Value());
}

void FloraLineManager::DetermineValidFlora() {
    std::vector<FloraData*>& kinds = _valid_flora->Value();
    kinds.clear();
    // A line flagged all adds nothing here. A kind that stands in two other lines goes in twice,
    // as nothing sorts out duplicates.
    for (const FloraLine* line : _valid_flora_lines->Value())
        if (!line->all)
            kinds.insert(kinds.end(), line->flora_datas->Value().begin(), line->flora_datas->Value().end());
}

void FloraLineManager::SetupFloraLineAll() {
    _flora_datas_all->Value() = _flora_datas_all_minus_weeds->Value() = _valid_flora->Value();
    std::erase_if(_flora_datas_all_minus_weeds->Value(), [](const FloraData* kind) { return kind->is_weed(); });

    std::vector<FloraLine*>& lines = _valid_flora_lines->Value();
    // Put in front only when absent, so running this again adds no second entry.
    if (std::ranges::count(lines, _flora_line_all) == 0)
        lines.insert(lines.begin(), _flora_line_all);
}
