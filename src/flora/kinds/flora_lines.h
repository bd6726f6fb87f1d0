// Each world has lines of plants of its own.
#pragma once

#include "engine/scene/component.h"

class FloraDatas;
class FloraLine;
class FloraLines;
class WorldContainer;

// Says what grows in this world, and what of it the player knows. Before anything else asks.
class FloraLineManager : public Component {
public:
    static constexpr Places kPlaces{.created = -1};

    FloraDatas* _valid_flora = nullptr;
    FloraDatas* _flora_datas_all_minus_weeds = nullptr;
    FloraDatas* _flora_datas_all = nullptr;
    FloraLine* _flora_line_all = nullptr;
    FloraLines* _valid_flora_lines = nullptr;
    WorldContainer* _current_world = nullptr;
    NEEDS(_valid_flora, _flora_datas_all_minus_weeds, _flora_datas_all, _flora_line_all, _valid_flora_lines,
          _current_world);

    void Save();

protected:
    void Created() override;

private:
    void DetermineValidFloraLines();
    void DetermineValidFlora();
    void SetupFloraLineAll();
};
