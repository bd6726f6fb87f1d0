// What sparkles, rises and flies in the garden and over it. The effects themselves are assets: "effect_till",
// "effect_harvest" and so on.
#pragma once

class ButtonAnimations;
class Camera;
class CurrencyAnimationUIManager;
class FloatingCombatTextManager;
class ParticleEffectsManager;
class Rectangle;
class RisingTextDisplay;
class SceneObject;

namespace GameEffects {

ParticleEffectsManager& AddParticles(SceneObject& world);
FloatingCombatTextManager& AddCombatTexts(SceneObject& world, Camera& camera);

// Amounts that rise from the middle of the place.
RisingTextDisplay& AddRisingTexts(Rectangle& place);
// Icons that fly over the screen to a counter. Somebody has to call Spawn.
CurrencyAnimationUIManager& AddCurrencyFlights(Rectangle& screen, Rectangle& counter, Camera& camera);
// For a button: all of its animations, with a stripe of light for the sheen.
ButtonAnimations& AddAnimations(Rectangle& button);

}  // namespace GameEffects
