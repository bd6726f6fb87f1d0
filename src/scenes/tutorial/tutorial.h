// The pieces of the tutorial's scene.
#pragma once

#include <string_view>

#include "scenes/garden/garden.h"

class TutorialManager;

// It gets an arrow during the step: that of "<step>_arrow" in the designer's data.
void AddArrowTarget(SceneObject& object, std::string_view step);

void AddTutorialWindow(Hud& hud, TutorialManager& tutorial);
void AddTutorialArrows(Garden& garden);
