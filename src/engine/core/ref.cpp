#include "engine/core/ref.h"

LifeId LifeId::Begin() {
    LifeId id;
    if (free_slots.empty()) {
        id.slot = uint32_t(numbers.size());
        numbers.push_back(1);
    } else {
        id.slot = free_slots.back();
        free_slots.pop_back();
    }
    id.number = numbers[id.slot];
    return id;
}

void LifeId::End() {
    if (!IsAlive())
        return;
    ++numbers[slot];
    free_slots.push_back(slot);
}
