// Small chores with objects, numbers, texts and colours that many features share.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/vectors.h"

class SceneObject;

namespace ExtensionMethods {

// --- Objects

void RemoveAllChildren(SceneObject& object);
void RemoveAllComponents(SceneObject& object);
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
template <class Number>
Number WrapZero(Number value, Number max) {
    return Wrap(value, Number(0), max);
}
// In steps of a tenth for one decimal place, of a twentieth for two, of a thirtieth for three.
float Round(float value, int decimal_places);
// Rounded, a half to the even number.
int Modify(int value, float multiplier);
// With a weight of 1 by the multiplier; the lower the weight, the nearer it comes to as much in the other direction.
int ModifyWeighted(int value, float multiplier, float weight);

std::string ToCoin(int value);      // "1,500"
std::string AsNegative(int value);  // "-5" for 5
std::string AsPositive(int value);  // "+5"
std::string ToSigned(int value);    // "+5" or " -5"

// --- Lists

// The first one goes to the end, or is left out.
template <class T>
std::vector<T> Shift(std::vector<T> list, bool remove_first = false) {
    if (list.empty())
        return list;
    std::rotate(list.begin(), list.begin() + 1, list.end());
    if (remove_first)
        list.pop_back();
    return list;
}

template <class T>
bool ContainsAllItems(const std::vector<T>& list, const std::vector<T>& items) {
    return std::all_of(items.begin(), items.end(),
                       [&](const T& item) { return std::find(list.begin(), list.end(), item) != list.end(); });
}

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
