// Small chores with objects, numbers, texts and colours that many features share.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/vectors.h"

class SceneObject;

namespace ExtensionMethods {

// --- Objects

void RemoveAllChildren(SceneObject& object);
void ShowChildren(SceneObject& object);
void HideChildren(SceneObject& object);
// Those that are switched on themselves, whether or not they are awake.
int GetChildCountActive(const SceneObject& object);

// --- Numbers

// Beyond one end it comes in again at the other.
template <class Number>
Number Wrap(Number value, Number min, Number max) {
    return value > max ? min : value < min ? max : value;
}
// In steps of a tenth for one decimal place, of a twentieth for two, of a thirtieth for three.
float Round(float value, int decimal_places);
// With a weight of 1 by the multiplier; the lower the weight, the nearer it comes to as much in the other direction.
int ModifyWeighted(int value, float multiplier, float weight);

}  // namespace ExtensionMethods

namespace StringExtensions {

// Pieces of so many 16-bit units; the last may be shorter.
std::vector<std::u16string_view> SplitInParts(std::u16string_view text, int part_length);
std::string FirstCharToUpper(std::string_view input);

}  // namespace StringExtensions

namespace ColorExtensions {

// Each step of 1 doubles the light.
Color ChangeHDRColorIntensity(const Color& color, float change);

}  // namespace ColorExtensions
