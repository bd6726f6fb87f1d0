// What comes up over all other screens: short alerts, news about rewards, questions.
#pragma once

#include "engine/canvas/rectangle.h"

class AlertController;
class AlertPanel;
class ModalWindowPanel;
class RewardAlertPanel;
class ToolTipController;

namespace Messages {

// In the middle of the screen.
AlertController& AddAlerts(Rectangle& screen);
// Below the counters, for texts that a channel brings.
AlertPanel& AddAlertPanel(Rectangle& screen);
RewardAlertPanel& AddRewards(Rectangle& screen);
ModalWindowPanel& AddModalWindow(Rectangle& screen);
// Add it last: it lies over everything.
ToolTipController& AddTooltip(Rectangle& screen);

}  // namespace Messages
