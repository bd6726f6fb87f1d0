// Things that the designer lets appear in the garden: a plant, a worker.
#pragma once

#include "engine/data/asset.h"

// Each kind says what appears.
class SpawnObject : public Asset {
public:
    virtual void Spawn(Vec3 position, float delay) = 0;
};

struct SpawnObjectAtPosition {
    ::SpawnObject* SpawnObject = nullptr;
    Vec3 Position{0};
    float Delay = 0;  // seconds

    void Spawn() const { SpawnObject->Spawn(Position, Delay); }
    void Fields(FieldList& field) {
        field("SpawnObject", SpawnObject);
        field("Position", Position);
        field("Delay", Delay);
    }
};
