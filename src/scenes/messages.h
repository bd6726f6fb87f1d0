// What comes up over all other screens: short alerts, news about rewards, questions.
#pragma once

#include "engine/canvas/rectangle.h"

class AlertController;
class ModalWindowPanel;
class RewardAlertPanel;

namespace Messages {

// In the middle of the screen.
AlertController& AddAlerts(Rectangle& screen);
RewardAlertPanel& AddRewards(Rectangle& screen);
ModalWindowPanel& AddModalWindow(Rectangle& screen);

}  // namespace Messages
