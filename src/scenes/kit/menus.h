// Menus that look like the game: tabs, drawers, the bottom bar, crumbs, and lists of all kinds. For scenes and
// templates that are being built.
//
//     Menus::Tabs tabs = Menus::AddTabs(screen.New("Build").Fill({28, 212, 28, 288}));
//     Rectangle& homes = tabs.Add("Homes", "icon_homes");
//     Rectangle& decor = tabs.Add("Decor", "icon_decor");
//     Menus::AddField(bar.New("Build"), "Build", "icon_build", *tabs.group._canvas_group_controller);
#pragma once

#include <string_view>
#include <vector>

#include "scenes/kit/look.h"
#include "ui/lists/filters.h"
#include "ui/lists/grid_resizers.h"
#include "ui/lists/switchable_grid.h"
#include "ui/panels/drawers.h"
#include "ui/panels/tabs.h"

namespace Menus {

// A card with tabs on its upper edge. The first one is open at first.
struct Tabs {
    TabGroupController& group;
    Rectangle& row;
    Rectangle& card;
    // Gives the room for what the tab shows.
    Rectangle& Add(const Look::Words& text, std::string_view icon);
};
Tabs AddTabs(Rectangle& place);
Tabs AddTabs(Rectangle& place, CanvasGroupController& around);  // in a panel that is there already

// A field of the bottom bar.
MenuBarButton& AddField(Rectangle& place, const Look::Words& text, std::string_view icon, CanvasGroupController& panel);

// A card at an edge of the screen, which slides away over that edge, and a button that sticks out of it. The content
// goes into the place itself.
SlideOutPanel& AddDrawer(Rectangle& place, SlideOutPanel::Direction direction);

// A row of a list that opens: 112 high, and higher by so much when it is open.
struct Section {
    AccordionButton& button;
    Rectangle& body;
};
Section AddSection(Rectangle& rows, const Look::Words& title, float height);

// 56 high.
BreadcrumbsManager& AddBreadcrumbs(Rectangle& place);

// Cells that scroll. Fill them from the pool, then call the resizer.
struct Cells {
    ObjectPoolerUI& pool;
    GridContentResizer& resizer;
};
Cells AddCells(Rectangle& place, const Template& cell, Vec2 cell_size, Vec2 spacing = Vec2(24));

// The same with several layouts, which the player chooses with a slider at the top.
struct SwitchableCells {
    DynamicFlexibleGridController& grid;
    FlexibleGridContentResizer& resizer;
};
SwitchableCells AddSwitchableCells(Rectangle& place, SharedInt* current_setup,
                                   UserDataPersistentContainer* player_settings,
                                   std::vector<DynamicFlexibleGridData> setups);

// The screen's filter menu. Lists open it with a FiltersController.
FiltersSelectionPanel& AddFilters(Rectangle& screen);
extern const Template kFilterButtons;  // for a FilterStyle: its options one below the other

}  // namespace Menus
