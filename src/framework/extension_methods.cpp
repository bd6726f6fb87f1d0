/*
 * Carries out small, independent chores on scene objects, numbers, texts and colours. None of them
 * keeps state between calls. Some build on others: ModifyWeighted only works out a new multiplier
 * for Modify, and ToSigned puts a space before what AsPositive writes for a negative number.
 */
#include "framework/extension_methods.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/rounding.h"
#include "engine/core/text.h"
#include "engine/scene/scene_object.h"

void ExtensionMethods::RemoveAllChildren(SceneObject& object) {
    for (SceneObject* child : object.children())
        Destroy(child);
}

void ExtensionMethods::RemoveAllComponents(SceneObject& object) {
    // Goes through a copy, so that changes to the object's own list can't upset the loop.
    for (const Ref<Component>& component :
         std::vector<Ref<Component>>(object.components().begin(), object.components().end()))
        Destroy(component.get());
}

void ExtensionMethods::ShowChildren(SceneObject& object) {
    for (SceneObject* child : object.children())
        child->SetActive(true);
}

void ExtensionMethods::HideChildren(SceneObject& object) {
    for (SceneObject* child : object.children())
        child->SetActive(false);
}

int ExtensionMethods::GetChildCountActive(const SceneObject& object) {
    auto children = object.children();
    return int(std::count_if(children.begin(), children.end(), [](SceneObject* child) { return child->active(); }));
}

float ExtensionMethods::Round(float value, int decimal_places) {
    // Zero or fewer places leave steps of 1, which gives a whole number.
    float steps = decimal_places > 0 ? 10 * float(decimal_places) : 1;
    return RoundHalfEven(value * steps) / steps;
}

int ExtensionMethods::Modify(int value, float multiplier) {
    // Half of 5 is 2.5 and becomes 2, half of 7 is 3.5 and becomes 4.
    return ToInt(double(RoundHalfEven(float(value) * multiplier)));
}

int ExtensionMethods::ModifyWeighted(int value, float multiplier, float weight) {
    float part = (1 - weight) / 2;
    Log::Message(Format("{0}% of {1}", part * 100, 2 - multiplier));
    // Moves from the multiplier towards 2 minus the multiplier, by the clamped part. With 1.5, a
    // weight of 0.5 gives a part of 0.25 and so 1.25; a weight of 0 gives 1, and -1 gives 0.5.
    multiplier += (2 - 2 * multiplier) * std::clamp(part, 0.0f, 1.0f);
    Log::Message(Format("Multiplier is {0}", multiplier));
    return Modify(value, multiplier);
}

std::string ExtensionMethods::ToCoin(int value) {
    return Format("{0:N0}", value);
}

std::string ExtensionMethods::AsNegative(int value) {
    // Widened first, since the smallest int has no positive counterpart among ints.
    return Format("-{0}", std::abs(int64_t(value)));
}

std::string ExtensionMethods::AsPositive(int value) {
    return Format(value < 0 ? "{0}" : "+{0}", value);
}

std::string ExtensionMethods::ToSigned(int value) {
    return (value < 0 ? " " : "") + AsPositive(value);
}

std::vector<std::u16string_view> StringExtensions::SplitInParts(std::u16string_view text, int part_length) {
    // A length of 0 would keep the loop below from ending.
    if (part_length <= 0)
        throw std::invalid_argument("Part length has to be positive.");
    std::vector<std::u16string_view> parts;
    // The parts are views into the text, so its characters must outlive them. Five units in parts
    // of 2 give 2, 2 and 1.
    for (size_t at = 0; at < text.size(); at += size_t(part_length))
        parts.push_back(text.substr(at, size_t(part_length)));
    return parts;
}

std::string StringExtensions::FirstCharToUpper(std::string_view input) {
    if (input.empty())
        throw std::invalid_argument("input cannot be empty");
    std::string first;
    // Takes the first character off the view, so that input then holds the rest; the caller's text
    // stays as it is.
    AppendCharacter(first, TakeCharacter(input));
    return ToUpper(first) + std::string(input);
}

Color ColorExtensions::ChangeHDRColorIntensity(const Color& color, float change) {
    // A change of -1 halves the light and 0 leaves it; alpha is not light and stays.
    float factor = std::exp2(change);
    return {color.r * factor, color.g * factor, color.b * factor, color.a};
}
