/*
 * Keeps the fairies now in the garden in a list and shows the icon and color of the one who came
 * first. Spawning appends to the list and returning erases from it; after either, ShowFirst draws
 * the sign anew from the front, or hides it when nobody is left. Pressing the button closes other
 * canvas groups, shows her words and moves the camera to her, and lifting the finger releases the
 * tooltip.
 */
#include "minigames/panels/fairy_sign.h"

#include "framework/event_channels.h"
#include "minigames/fairies.h"
#include "texts/tutorial.h"
#include "ui/messages/tooltips.h"
#include "ui/texts/translations.h"

void TreasureGoblinIsActiveDisplay::Started() {
    _hold_button->onPointerDown.Add(this, &TreasureGoblinIsActiveDisplay::LeadToFirst);
    _hold_button->onPointerUp.Add(this, [] { ToolTipSystem::Release(); });
}

void TreasureGoblinIsActiveDisplay::OnTreasureGoblinSpawned(TreasureGoblinController& fairy) {
    _treasure_goblin_controllers.emplace_back(fairy);
    ShowFirst();
}

void TreasureGoblinIsActiveDisplay::OnTreasureGoblinReturned(TreasureGoblinController& fairy) {
    // When the front one goes, the next oldest moves up and ShowFirst gives the sign to her.
    std::erase(_treasure_goblin_controllers, &fairy);
    ShowFirst();
}

void TreasureGoblinIsActiveDisplay::ShowFirst() {
    const bool anybody = !_treasure_goblin_controllers.empty();
    if (anybody) {
        const TreasureGoblinData& kind = *_treasure_goblin_controllers.front()->treasure_goblin_data();
        _icon->SetSprite(kind.icon);
        _glow->SetColor(kind.color);
    }
    if (anybody != _canvas_group_controller->is_active())
        _canvas_group_controller->SetActive(anybody);
}

// The sign looks as if it would catch her.
void TreasureGoblinIsActiveDisplay::LeadToFirst() {
    if (_treasure_goblin_controllers.empty())
        return;
    const TreasureGoblinController& fairy = *_treasure_goblin_controllers.front();
    _close_other_exclusive_canvas_groups->Raise(name(), {});  // they may cover her
    ToolTipSystem::Show(TextOr(fairy.treasure_goblin_data()->text), td_t_fairy->text);
    constexpr Vec3 kUpTheScreen{3, 0, 3};  // or the words would lie over her
    _move_camera_to_position->Raise(name(), fairy.object().position() + kUpTheScreen);
}
