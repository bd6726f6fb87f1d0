/*
 * Adds a tab with one row for each world: picture, name, map and a button that raises go_to_world
 * with that world. The rows are made once, from worlds->list and current_world as they stand at
 * that time, so both have to be set before AddWorldList is called, and a later change does not
 * show.
 */
#include "scenes/worlds/world_list.h"

#include "engine/render/sprite.h"
#include "framework/event_senders.h"
#include "scenes/garden/hud.h"
#include "scenes/wiring.h"
#include "texts/worlds.h"
#include "worlds/worlds.h"

void AddWorldList(Hud& hud) {
    Hud::Tabs& frame = hud.TabsOf(Hud::kWorlds, td_worlds, "icon_worlds");
    Hud::Panel panel = frame.AddList(td_worlds, "icon_worlds");
    hud.AppearAt("t_world", frame.tabs.group._tabs.back()->_button->rectangle());
    hud.AppearAt("t_world", frame.tabs.row);  // one tab alone is no choice
    hud.PointAt("t_world", *frame.field);
    for (WorldData* world : worlds->list) {
        const bool is_here = world == current_world->Value();
        Rectangle& row = Look::Row(panel.list.rows.New(world->name()).SetHeight(228)).AsRow(24, 22);
        Look::Picture(row.New("Picture").SetWidth(184), world->icon->name());
        Rectangle& texts = row.New("Texts");
        Look::Text(texts.New("Name").AlongTop(60, {0, 38, 0, 0}), world->display_name(), Look::kName).SetOneLine(true);
        Look::DimText(texts.New("Map").AlongTop(100, {0, 98, 0, 0}), world->map_name(), 36, Spot::kTopLeft);

        Button& go = Look::Button(row.New("Go").SetSize({236, 112}), is_here ? td_you_are_here : td_go_there);
        // The row of the current world stays in sight, but can't send the player where he is
        // already.
        go.SetInteractable(!is_here);
        // The sender sits on the button's own object, so each row carries its own world to the
        // event.
        auto& sends = go.object().Add<SendGameEventDataWithAsset>();
        sends._game_event = go_to_world;
        sends._so_to_send = world;
        go.on_click.Wire(&sends, &SendGameEventDataWithAsset::SendGameEvent);
    }
}
