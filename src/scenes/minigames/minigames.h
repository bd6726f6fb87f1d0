// The two halves of AddMinigames.
#pragma once

#include <string>

class SceneObject;
struct Color;
struct Garden;

void AddFairies(Garden& garden);
void AddGamesOfSkill(Garden& garden);

// Makes a visitor's look of a model: it flutters about, glows, and leaves a trail.
void AddFlight(SceneObject& visual, const std::string& model, const Color& glow);
