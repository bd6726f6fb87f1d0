/*
 * Turns the data of a kind of plant into texts, pictures and visibility for widgets. The setters
 * test their widget for null first, so a screen can pass on whatever it has. The text functions
 * only read the kind and return a new string. Nothing is remembered between calls, so a screen
 * calls again whenever its kind changes.
 */
#include "flora_screens/showing.h"

#include <algorithm>

#include "economy/currency.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/rounding.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/production.h"
#include "flora/plants/resources.h"
#include "framework/number_display.h"
#include "ui/texts/translations.h"
#include "worlds/talents.h"

namespace {

// Only the first range is read, and the adjustment applies to both of its ends: 4 to 6 with 2
// added reads "6 - 8". No ranges give an empty text.
template <class Adjusted>
std::string FirstRange(const std::vector<MinMaxFloat>& ranges, Adjusted adjusted) {
    return ranges.empty() ? "" : Format("{0} - {1}", adjusted(ranges[0].min), adjusted(ranges[0].max));
}

}  // namespace

void Showing::Text(Label* label, std::string_view text, const TranslationData* runs_like) {
    if (label)
        label->SetText(text, runs_like && runs_like->is_right_to_left);
}

void Showing::Picture(Image* image, const Sprite* sprite, bool blackout) {
    if (!image)
        return;
    image->SetSprite(sprite);
    image->SetEnabled(sprite != nullptr);
    // The color is set on each call, so a picture that was blacked out before recovers when its
    // kind is shown. A Tint must therefore come after Picture, or it is lost.
    image->SetColor(blackout ? Color{0, 0, 0, 1} : Color());
}

void Showing::Tint(Image* image, const Color& color) {
    if (image)
        image->SetColor(color);
}

void Showing::Only(SceneObject* object, bool shown) {
    if (object && object->active() != shown)
        object->SetActive(shown);
}

// Switches the whole object that holds the widget, so other components on that object go with it.
void Showing::Only(Component* widget, bool shown) {
    if (widget)
        Only(&widget->object(), shown);
}

const Sprite* Showing::CurrencyOf(const FloraData& kind) {
    const ResourceType* resource = kind.flora_type->resource_type;
    // Only the resource type may be missing; its currency, and the type of that, must exist.
    return resource ? resource->currency->type->icon : nullptr;
}

const Sprite* Showing::SeedOf(const FloraData& kind) {
    return kind.rank->icon();
}

void Showing::Seed(SceneObject* panel, Image* icon, const FloraData& kind) {
    const bool has_seed = kind.rank->random_seed();
    Only(panel, has_seed);
    // Without a seed the icon keeps its old sprite, since the panel is hidden anyway. An icon
    // without a panel is never touched.
    if (panel && has_seed)
        Picture(icon, SeedOf(kind));
}

std::string Showing::Number(double value) {
    return DisplayNumberConverter::ConvertNumber(value, 10);
}

std::string Showing::Seconds(const FloraData& kind) {
    const float beside = kind.production_type() ? kind.production_type()->SecondsBesideInterval() : 0;
    return FirstRange(kind.production_intervals, [=](float interval) { return interval + beside; });
}

std::string Showing::Yield(const FloraData& kind) {
    const TalentData* talent = kind.line->flora_data_generic->lumen_talent_data;  // it lasts, unlike a boost
    const float bonus = talent ? talent->GetBonus() : 1;
    // Halves go to the even neighbor: a range of 2 to 3 with a bonus of 1.5 gives 3 and 4.5, shown
    // as "3 - 4".
    return FirstRange(kind.value_ranges, [=](float value) { return RoundHalfEven(value * bonus); });
}

std::string Showing::Rhythm(const FloraData& kind) {
    return kind.production_type() ? "<sprite name=\"icon_time\"> " + kind.production_type()->GetDescription() : "";
}

std::string Showing::Worth(const FloraData& kind) {
    return "<sprite name=\"icon_florasimple\"> " + Number(double(kind.GetFloraValue()));
}

bool Showing::IsListed(const FloraData& kind) {
    return !kind.recipe_to_create || kind.Discovered() || kind.AnyPrerequisitesAreDiscovered();
}

Showing::KindCounts Showing::Grouped(const std::vector<FloraData*>& kinds, size_t room) {
    KindCounts counts;
    for (FloraData* kind : kinds) {
        auto counted = std::ranges::find(counts, kind, &KindCounts::value_type::first);
        if (counted == counts.end())
            counts.emplace_back(kind, 1);
        else
            ++counted->second;
    }
    if (counts.size() > room) {
        Log::Message("Too Many Flora Types For Current Display");
        // Cut only after all are counted, so the kinds that stay have their full count: A, B, A, C
        // with room for 2 gives A twice and B once.
        counts.resize(room);
    }
    return counts;
}
