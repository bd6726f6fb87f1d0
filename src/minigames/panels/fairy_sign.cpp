#include "minigames/panels/fairy_sign.h"

#include "minigames/fairies.h"
#include "texts/tutorial.h"
#include "ui/messages/tooltips.h"
#include "ui/texts/translations.h"

void TreasureGoblinIsActiveDisplay::Started() {
    _hold_button->onPointerDown.Add(this, &TreasureGoblinIsActiveDisplay::ShowTooltip);
    _hold_button->onPointerUp.Add(this, [] { ToolTipSystem::Release(); });
}

void TreasureGoblinIsActiveDisplay::OnTreasureGoblinSpawned(TreasureGoblinController& fairy) {
    _treasure_goblin_controllers.emplace_back(fairy);
    ShowFirst();
}

void TreasureGoblinIsActiveDisplay::OnTreasureGoblinReturned(TreasureGoblinController& fairy) {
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

void TreasureGoblinIsActiveDisplay::ShowTooltip() {
    if (!_treasure_goblin_controllers.empty())
        ToolTipSystem::Show(TextOr(_treasure_goblin_controllers.front()->treasure_goblin_data()->text),
                            td_t_fairy->text);  // the sign looks as if it would catch her
}
