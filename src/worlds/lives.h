// The lives of a world that is played in waves.
#pragma once

#include "engine/core/vectors.h"
#include "engine/data/asset.h"

class CurrencyType;
class GameEvent;
class GameEventData;
class SharedInt;

class Lives : public Asset {
public:
    SharedInt* value = nullptr;  // those that are left
    GameEvent* life_lost = nullptr;
    GameEvent* out_of_lives = nullptr;
    GameEventData* _lives_to_remove = nullptr;  // CurrencyPairing
    CurrencyType* _type = nullptr;              // how lost ones are shown

    void Set(int n_value);
    void Reduce(int num, Vec3 position);

    void Fields(FieldList& field) override;
};
