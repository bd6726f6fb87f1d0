// Small records that saves and data channels carry.
#pragma once

#include <string>

#include "engine/core/rounding.h"
#include "engine/data/fields.h"

template <class T1, class T2>
struct TypeTypePair {
    T1 item_1{};
    T2 item_2{};

    bool operator==(const TypeTypePair&) const = default;
    void Fields(FieldList& field) {
        field("item_1", item_1);
        field("item_2", item_2);
    }
};

using IntIntPair = TypeTypePair<int, int>;
using StringIntPair = TypeTypePair<std::string, int>;

// One of several, drawn by their weights.
template <class T>
struct Weighted {
    float weight = 0;
    T value{};

    void Fields(FieldList& field) {
        field("weight", weight);
        field("value", value);
    }
};

// A value that can be switched off.
template <class T>
struct OptionalTypePair {
    bool is_active = false;
    T value{};

    void Fields(FieldList& field) {
        field("is_active", is_active);
        field("value", value);
    }
};

// A place in a save.
struct Vector3Simple {
    float x = 0, y = 0, z = 0;

    Vector3Simple() = default;
    Vector3Simple(float x, float y, float z) : x(x), y(y), z(z) {}
    Vector3Simple(Vec3 place) : Vector3Simple(place.x, place.y, place.z) {}
    Vec3 ToVector3() const { return {x, y, z}; }

    bool operator==(const Vector3Simple&) const = default;
    void Fields(FieldList& field) {
        field("x", x);
        field("y", y);
        field("z", z);
    }
};

// The same in whole numbers, cut towards zero.
struct SerializableVector3Int {
    int x = 0, y = 0, z = 0;

    SerializableVector3Int() = default;
    SerializableVector3Int(float x, float y, float z) : x(ToInt(double(x))), y(ToInt(double(y))), z(ToInt(double(z))) {}

    bool operator==(const SerializableVector3Int&) const = default;
    void Fields(FieldList& field) {
        field("x", x);
        field("y", y);
        field("z", z);
    }
};
