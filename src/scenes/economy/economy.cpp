// The player's level.
#include "scenes/shared/economy.h"

#include "economy/experience.h"
#include "economy/panels/experience_bars.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/wiring.h"
#include "texts/rules.h"
#include "ui/messages/tooltips.h"

namespace {

// A ring around the level, in place of the entry's picture.
void AddLevelBadge(Hud& hud) {
    Button& entry = hud.AddToMore(td_player_level, "round");
    // The text is read at the tap, not when the entry is made.
    entry.on_click.Wire(&entry, [] { ToolTipSystem::ShowWithDelayShort(td_player_level_about->text, ""); });
    Destroy(&Look::Part(entry, "Icon"));
    Rectangle& ring = entry.rectangle().New("Ring").At(Spot::kTop, {100, 100}, {0, 14});

    auto& badge = entry.object().Add<XPSystemUI>();
    badge._xp_system_persistent = xp_player;
    badge._button = entry;
    badge._fill_image = Look::Icon(ring, "round", Look::kEdge);
    badge._fill_image_alt = Look::Icon(ring.New("Fill"), "round", Look::kAmber);
    badge._fill_image_alt->SetFillsAround(true);
    // Starts empty; the badge holds this image to fill it. The disc made next covers its middle:
    // inset by 12 in a ring of 100, it is 76 wide and leaves a band of 12 visible.
    badge._fill_image_alt->SetFill(0);
    Look::Icon(ring.New("Middle").Fill(12), "round", Look::kCream);
    badge._level_text = Look::Text(ring.New("Number").Fill(16), "", Look::kName, Spot::kCenter);
    badge._level_text->SetOneLine(true);
}

}  // namespace

void AddEconomy(Garden& garden) {
    // Works on the same xp_player that the badge is given, which is how the two are connected. A
    // change of gold refreshes it, and the save notification makes it save.
    auto& experience = Put<XPSystemManager>(garden.scene, "XPSystemManager");
    experience._xp_system_persistent_player = xp_player;
    experience._player_gold = gold;
    When(gold_changed, experience, &XPSystemManager::Refresh);
    When(save_notification, experience, &XPSystemManager::Save);
    AddLevelBadge(garden.hud);
}
