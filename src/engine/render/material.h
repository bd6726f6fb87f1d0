// How a model is drawn: its tint, its sway, how full it is, and whether one can see through it.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/ref.h"
#include "engine/core/vectors.h"

enum class Shading : uint8_t {
    kSolid,
    kSeeThrough,  // by the alpha of its colour; only the side that faces the camera
    kCloud,       // drifts, and gets thinner with _Cutoff
};

// All values of a material, in the order in which the shaders read them.
struct MaterialValues {
    Vec4 color{1};
    Vec4 fill_color{0};  // instead of the glowing parts' own colour, by its alpha
    Vec4 emission{0};
    Vec4 direction{1, 0, 0, 0};          // of the sway, in the world
    Vec4 cutout_position{0};             // 0 to 1 across the screen, in both directions; z: depth
    float bend_strength = 0, speed = 1;  // world units for each unit of height; waves a second
    float cutoff = 0, pseudo_time = 0;
    float cutout_size = 0, falloff_size = 0;  // in the width of the screen
    float fill = 1;                           // how high the glowing parts are filled
    float piece = 0;
    Vec2 offset{0};        // of a cloud's drift
    Vec2 glow_heights{0};  // this and `piece` belong to the model, and are set when it is drawn
};

// Names one value. Look it up once where it is written often:
//
//     static const MaterialValue kFill("_Fill");
//     material->Set(kFill, 0.5f);
class MaterialValue {
public:
    MaterialValue(const char* name) : MaterialValue(std::string_view(name)) {}
    MaterialValue(const std::string& name) : MaterialValue(std::string_view(name)) {}
    MaterialValue(std::string_view name);

private:
    friend class Material;
    int first_ = 0, count_ = 0;  // numbers within MaterialValues
};

// Shared by everything that was given the same one. Writing an unknown value does nothing, and reading it gives 0.
class Material final : public Thing {
public:
    explicit Material(std::string name, Shading shading = Shading::kSolid, const MaterialValues& values = {});

    // The one that all who ask for this name share. None for an unknown name.
    static std::shared_ptr<Material> Get(std::string_view name);
    // Makes it known under its name.
    static std::shared_ptr<Material> Add(std::shared_ptr<Material> material);
    // Gives all known ones the values that they had when they were made known.
    static void ResetAll();
    std::shared_ptr<Material> Copy() const;

    const std::string& name() const override { return name_; }
    Shading shading() const { return shading_; }

    Color color() const;
    void SetColor(Color color);  // brighter than 1 is allowed
    Vec2 offset() const { return values_.offset; }
    void SetOffset(Vec2 offset);

    void Set(MaterialValue value, float number);
    void Set(MaterialValue value, Vec2 numbers);
    void Set(MaterialValue value, Vec4 numbers);
    void Set(MaterialValue value, Color color) { Set(value, color.AsVec4()); }
    float GetFloat(MaterialValue value) const { return GetVector(value).x; }
    Vec4 GetVector(MaterialValue value) const;

    const MaterialValues& values() const { return values_; }
    // Whoever wants a hole sets it anew in every frame: it closes by itself.
    bool HasHole() const;
    // Grows with every change of any material.
    static uint32_t ChangesOfAll() { return changes_of_all; }

private:
    void Write(MaterialValue value, const float* numbers, int count);

    static inline uint32_t changes_of_all = 0;

    std::string name_;
    Shading shading_;
    MaterialValues values_;
    int hole_frame_ = -2;
};
