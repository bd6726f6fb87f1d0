// What always stands over the garden: what one has, what is to be done, and the way to everything else.
#pragma once

#include <string_view>

#include "engine/canvas/rectangle.h"

void AddTopBar(Rectangle& screen);
// The quest that is under way, and a boost that runs down.
void AddTasks(Rectangle& screen);
// Its fields are buttons: "Bag", "Build", "Journal", "Quests" and "Worlds".
Rectangle& AddBottomBar(Rectangle& screen, std::string_view open = {});
