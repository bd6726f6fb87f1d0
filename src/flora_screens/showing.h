// What all screens about plants say and show alike. A screen leaves out what it has no room for, so each of these does
// nothing with a widget that is none.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class FloraData;
class TranslationData;

namespace Showing {

// In the direction of the other text, if one is given.
void Text(Label* label, std::string_view text, const TranslationData* runs_like = nullptr);
// Without a sprite nothing is drawn. Blacked out, only its shape is.
void Picture(Image* image, const Sprite* sprite, bool blackout = false);
void Tint(Image* image, const Color& color);
void Only(SceneObject* object, bool shown);
void Only(Component* widget, bool shown);

// What it gives, and the seed that it may come from.
const Sprite* CurrencyOf(const FloraData& kind);
const Sprite* SeedOf(const FloraData& kind);
void Seed(SceneObject* panel, Image* icon, const FloraData& kind);

std::string Number(double value);
// "4 - 6", of the first stage of its production.
std::string Seconds(const FloraData& kind);
std::string Yield(const FloraData& kind);
// Each behind its icon: how it produces, and what it adds to the garden's worth.
std::string Rhythm(const FloraData& kind);
std::string Worth(const FloraData& kind);

// The player hears of a kind once he knows it or one of its ingredients, or at once if no recipe makes it.
bool IsListed(const FloraData& kind);

// Each kind once with its count, in the order in which they first come; no more than there is room for.
using KindCounts = std::vector<std::pair<FloraData*, int>>;
KindCounts Grouped(const std::vector<FloraData*>& kinds, size_t room);

}  // namespace Showing
