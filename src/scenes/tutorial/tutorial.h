// The pieces of the tutorial's scene.
#pragma once

#include <string_view>

#include "scenes/garden/garden.h"
#include "scenes/shared_assets.h"

class TutorialManager;

// What ends a tip that has no button.
NOTICE(GameEvent, arrow_followed);  // a tap on the button at which it points
NOTICE(GameEvent, tip_read);        // it has been in sight long enough

// It gets an arrow during the step: that of "<step>_arrow" in the designer's data.
void AddArrowTarget(SceneObject& object, std::string_view step);

void AddTutorialWindow(Hud& hud, TutorialManager& tutorial);
void AddTutorialArrows(Garden& garden);
