/*
 * Keeps the values of materials and lets callers write them by name. MaterialValue turns a name
 * into a place among the floats of MaterialValues, and Set and GetVector copy to and from that
 * place, so the named values must remain plain floats. Known() holds the shared materials together
 * with their first values, for Get, Add and ResetAll. Changes raise one counter that all materials
 * share.
 */
#include "engine/render/material.h"

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <map>

#include "engine/scene/frame_time.h"

namespace {

struct NamedValue {
    std::string_view name;
    size_t offset;
    int count;
};
// Offsets are in bytes, counts in floats. A value that isn't listed, such as `piece`, can't be
// reached through Set.
constexpr NamedValue kNamedValues[] = {
    {"_Color", offsetof(MaterialValues, color), 4},
    {"_FillColor", offsetof(MaterialValues, fill_color), 4},
    {"_Emission", offsetof(MaterialValues, emission), 4},
    {"_direction", offsetof(MaterialValues, direction), 4},
    {"_cutout_position", offsetof(MaterialValues, cutout_position), 4},
    {"_bend_strength", offsetof(MaterialValues, bend_strength), 1},
    {"_speed", offsetof(MaterialValues, speed), 1},
    {"_Cutoff", offsetof(MaterialValues, cutoff), 1},
    {"_PseudoTime", offsetof(MaterialValues, pseudo_time), 1},
    {"_cutout_size", offsetof(MaterialValues, cutout_size), 1},
    {"_falloff_size", offsetof(MaterialValues, falloff_size), 1},
    {"_Fill", offsetof(MaterialValues, fill), 1},
};

struct KnownMaterial {
    std::shared_ptr<Material> material;
    MaterialValues first_values;
};

// Fills itself at the first call, so the built-in ones are there before anything is found or
// added. std::less<> lets Get search by string_view without making a string.
std::map<std::string, KnownMaterial, std::less<>>& Known() {
    static std::map<std::string, KnownMaterial, std::less<>> known;
    if (known.empty()) {
        auto add = [](const char* name, Shading shading, const MaterialValues& values) {
            known[name] = {std::make_shared<Material>(name, shading, values), values};
        };
        add("model", Shading::kSolid, {});
        add("plant", Shading::kSolid, {.bend_strength = 0.04f, .speed = 0.35f});
        add("ghost", Shading::kSeeThrough, {.color = {1, 1, 1, 0.45f}});
        add("line", Shading::kSolid, {});
        add("cloud", Shading::kCloud, {.speed = 0.05f});
    }
    return known;
}

}  // namespace

MaterialValue::MaterialValue(std::string_view name) {
    for (const NamedValue& known : kNamedValues)
        if (known.name == name) {
            // From bytes to floats: _Fill comes after five Vec4 and six floats, at byte 104, which
            // makes 26. An unlisted name leaves count_ at 0, so nothing is copied for it.
            first_ = int(known.offset / sizeof(float));
            count_ = known.count;
        }
}

Material::Material(std::string name, Shading shading, const MaterialValues& values)
    : name_(std::move(name)), shading_(shading), values_(values) {}

std::shared_ptr<Material> Material::Get(std::string_view name) {
    auto found = Known().find(name);
    return found == Known().end() ? nullptr : found->second.material;
}

// Replaces a known one of the same name. Whoever holds the old one keeps it, but ResetAll no
// longer reaches it.
std::shared_ptr<Material> Material::Add(std::shared_ptr<Material> material) {
    Known()[material->name()] = {material, material->values_};
    return material;
}

void Material::ResetAll() {
    for (auto& [name, known] : Known())
        known.material->values_ = known.first_values;
    ++changes_of_all;
}

// Takes the present values but doesn't become known, so ResetAll passes it by. It starts without a
// hole, as hole_frame_ isn't copied.
std::shared_ptr<Material> Material::Copy() const {
    return std::make_shared<Material>(name_, shading_, values_);
}

Color Material::color() const {
    return {values_.color.r, values_.color.g, values_.color.b, values_.color.a};
}

void Material::SetColor(Color color) {
    values_.color = color.AsVec4();
    ++changes_of_all;
}

void Material::SetOffset(Vec2 offset) {
    values_.offset = offset;
    ++changes_of_all;
}

void Material::Set(MaterialValue value, float number) {
    Write(value, &number, 1);
}

void Material::Set(MaterialValue value, Vec2 numbers) {
    Write(value, &numbers.x, 2);
}

void Material::Set(MaterialValue value, Vec4 numbers) {
    Write(value, &numbers.x, 4);
}

Vec4 Material::GetVector(MaterialValue value) const {
    Vec4 numbers(0);
    std::memcpy(&numbers.x, reinterpret_cast<const float*>(&values_) + value.first_,
                size_t(value.count_) * sizeof(float));
    return numbers;
}

bool Material::HasHole() const {
    // A position written in frame 10 counts in 10 and 11, no longer in 12. Starting at -2 keeps
    // the hole closed even in frame 0.
    return values_.cutout_size > 0 && hole_frame_ >= FrameTime::Number() - 1;
}

void Material::Write(MaterialValue value, const float* numbers, int count) {
    static const MaterialValue kHole("_cutout_position");
    // Stands before the comparison, because writing the same position again must also keep the
    // hole open.
    if (value.first_ == kHole.first_)
        hole_frame_ = FrameTime::Number();
    auto* place = reinterpret_cast<float*>(&values_) + value.first_;
    // The smaller count wins: a single float given to _Color changes only its red.
    size_t size = size_t(std::min(count, value.count_)) * sizeof(float);
    if (std::memcmp(place, numbers, size) == 0)
        return;
    std::memcpy(place, numbers, size);
    ++changes_of_all;
}
