/*
 * Keeps the table of numbers that IsAlive compares ids with: Begin copies the number of a free or
 * new slot into the id, and End raises it, so that every copy of the id stops matching before the
 * slot is used again.
 */
#include "engine/core/ref.h"

#include <vector>

namespace {

constexpr uint32_t kNone = 0;

struct Slots {
    std::vector<uint32_t> numbers{0};
    std::vector<uint32_t> free;
};
Slots& AllSlots() {
    static auto* slots = new Slots;  // outlives whatever is still alive when the program ends
    return *slots;
}

}  // namespace

constinit const uint32_t* LifeId::numbers = &kNone;

LifeId LifeId::Begin() {
    Slots& slots = AllSlots();
    LifeId id;
    if (slots.free.empty()) {
        id.slot = uint32_t(slots.numbers.size());
        slots.numbers.push_back(1);
        // Growing may have moved the numbers.
        numbers = slots.numbers.data();
    } else {
        id.slot = slots.free.back();
        slots.free.pop_back();
    }
    id.number = numbers[id.slot];
    return id;
}

void LifeId::End() {
    if (!IsAlive())
        return;
    ++AllSlots().numbers[slot];
    AllSlots().free.push_back(slot);
}
