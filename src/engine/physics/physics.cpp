#include "engine/physics/physics.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <queue>
#include <utility>

#include "engine/scene/life_cycle.h"

namespace {

// The ground is cut into squares. Each has a list of what stands on it; squares that are far apart share one.
constexpr float kSquare = 4;
constexpr int kSquares = 64;      // in a row, before the lists repeat
constexpr float kMargin = 1e-3f;  // so that what is rounded away is not missed

Int2 SquareOf(float x, float z) {
    auto number = [](float place) { return int(std::floor(std::clamp(place, -1e6f, 1e6f) / kSquare)); };
    return {number(x), number(z)};
}

// What queries know of a collider.
struct Entry {
    Collider* collider = nullptr;
    uint32_t stay = 0;  // a new one each time that it is switched on; 0 while it is off
    uint32_t seen = 0;  // the last query that has looked at it
    uint32_t layer = 0;
    Vec3 low{0}, high{0};
    ColliderShape shape;
    Int2 first{0}, last{-1};  // its squares
    bool is_to_be_placed = false;
    bool has_moved = false;  // since the last step

    bool Meets(Vec3 from, Vec3 to) const {
        return glm::all(glm::lessThanEqual(low, to)) && glm::all(glm::lessThanEqual(from, high));
    }
};

std::vector<Entry> entries;  // by the colliders' slots
// The lowest first, so that the order in which things are found doesn't depend on what was there before.
std::priority_queue<int, std::vector<int>, std::greater<int>> free_slots;
std::vector<int> to_be_placed, moved;
std::array<std::vector<int>, kSquares * kSquares> squares;
std::vector<int> wide;  // those that stand on so many squares that they are looked at every time
uint32_t stays = 0, queries = 0;

std::vector<Collider*> triggers;
bool any_trigger_changed = false;

std::vector<int>& SquareAt(int x, int z) {
    return squares[size_t((x & (kSquares - 1)) + (z & (kSquares - 1)) * kSquares)];
}

// Each list on which the collider stands.
template <class Function>
void ForEachList(const Entry& entry, Function function) {
    Int2 count = entry.last - entry.first + 1;
    if (count.x > 8 || count.y > 8)
        return function(wide);
    for (int x = entry.first.x; x <= entry.last.x; ++x)
        for (int z = entry.first.y; z <= entry.last.y; ++z)
            function(SquareAt(x, z));
}

void TakeOffSquares(Entry& entry, int slot) {
    ForEachList(entry, [=](std::vector<int>& list) {
        auto found = std::find(list.begin(), list.end(), slot);
        *found = list.back();
        list.pop_back();
    });
    entry.last = entry.first - 1;
}

void Note(std::vector<int>& list, bool Entry::*is_noted, int slot) {
    if (!std::exchange(entries[size_t(slot)].*is_noted, true))
        list.push_back(slot);
}

// Calls once in a query for each collider on the list whose extent meets this part of the world.
template <class Function>
void ForEachOn(const std::vector<int>& list, Vec3 low, Vec3 high, LayerSet layers, Function function) {
    for (int slot : list) {
        Entry& entry = entries[size_t(slot)];
        if (entry.seen == queries || !(entry.layer & layers.bits()) || !entry.Meets(low, high))
            continue;
        entry.seen = queries;
        function(entry);
    }
}

template <class Function>
void ForEachNear(Vec3 low, Vec3 high, LayerSet layers, Function function) {
    Int2 first = SquareOf(low.x, low.z);
    Int2 last = glm::min(SquareOf(high.x, high.z), first + kSquares - 1);  // further on the lists repeat
    for (int x = first.x; x <= last.x; ++x)
        for (int z = first.y; z <= last.y; ++z)
            ForEachOn(SquareAt(x, z), low, high, layers, function);
}

// Keeps the first ones in a buffer that is in order.
template <class T, class Before>
void Keep(const T& item, std::span<T> buffer, int& count, Before before) {
    auto place = std::upper_bound(buffer.begin(), buffer.begin() + count, item, before);
    if (place == buffer.end())
        return;
    count = std::min(count + 1, int(buffer.size()));
    std::move_backward(place, buffer.begin() + count - 1, buffer.begin() + count);
    *place = item;
}

}  // namespace

// --- Queries

int Physics::CastRay(const Ray& asked, float length, std::span<RayHit> hits, LayerSet layers) {
    Ray ray{asked.origin, Normalized(asked.direction)};
    if (ray.direction == Vec3(0))
        return 0;
    PlaceChanged();
    ++queries;
    int count = 0;
    auto meet = [&](const Entry& entry) {
        RayHit hit{.collider = entry.collider};
        if (!entry.shape.Meets(ray, length, hit.distance, hit.normal))
            return;
        hit.point = ray.At(hit.distance);
        Keep(hit, hits, count, [](const RayHit& a, const RayHit& b) { return a.distance < b.distance; });
    };
    // Piece by piece, so that the extent of each is small.
    float ground = length * std::max(std::abs(ray.direction.x), std::abs(ray.direction.z));
    int pieces = int(std::min(ground / kSquare, 1000.0f)) + 1;
    for (int i = 0; i < pieces; ++i) {
        Vec3 from = ray.At(length * float(i) / float(pieces)), to = ray.At(length * float(i + 1) / float(pieces));
        ForEachNear(glm::min(from, to), glm::max(from, to), layers, meet);
    }
    Vec3 end = ray.At(length);
    ForEachOn(wide, glm::min(ray.origin, end), glm::max(ray.origin, end), layers, meet);
    return count;
}

int Physics::Find(const ColliderShape& shape, LayerSet layers, std::span<Collider*> found) {
    PlaceChanged();
    ++queries;
    int count = 0;
    auto test = [&](const Entry& entry) {
        if (shape.Overlaps(entry.shape))
            Keep(entry.collider, found, count, [](Collider* a, Collider* b) { return a->slot_ < b->slot_; });
    };
    Box extent = shape.Extent();
    ForEachNear(extent.Min(), extent.Max(), layers, test);
    ForEachOn(wide, extent.Min(), extent.Max(), layers, test);
    return count;
}

int Physics::FindInBox(const Box& box, LayerSet layers, std::span<Collider*> found) {
    return Find({.center = box.center, .half = box.half}, layers, found);
}

int Physics::FindInSphere(Vec3 center, float radius, LayerSet layers, std::span<Collider*> found) {
    return Find({.center = center, .radius = radius}, layers, found);
}

bool Physics::IsAnyInSphere(Vec3 center, float radius, LayerSet layers) {
    std::array<Collider*, 1> found;
    return FindInSphere(center, radius, layers, found) > 0;
}

// --- Colliders that come, move and go

void Physics::Add(Collider& collider) {
    if (collider.is_trigger_) {
        triggers.push_back(&collider);
        collider.inside_.clear();
    } else if (collider.slot_ < 0) {
        if (free_slots.empty()) {
            free_slots.push(int(entries.size()));
            entries.emplace_back();
        }
        collider.slot_ = free_slots.top();
        free_slots.pop();
        entries[size_t(collider.slot_)].collider = &collider;
    }
    Changed(collider);
}

void Physics::Remove(Collider& collider) {
    if (collider.is_trigger_) {
        *std::find(triggers.begin(), triggers.end(), &collider) = nullptr;  // the list may just be walked
        return;
    }
    Entry& entry = entries[size_t(collider.slot_)];
    TakeOffSquares(entry, collider.slot_);
    entry.stay = 0;
    Note(moved, &Entry::has_moved, collider.slot_);
}

void Physics::Forget(Collider& collider) {
    if (collider.slot_ < 0)
        return;
    for (Collider* trigger : triggers)
        if (trigger && size_t(collider.slot_) < trigger->inside_.size())
            trigger->inside_[size_t(collider.slot_)] = 0;
    entries[size_t(collider.slot_)].collider = nullptr;
    free_slots.push(std::exchange(collider.slot_, -1));
}

void Physics::Changed(Collider& collider) {
    if (collider.is_trigger_)
        collider.has_changed_ = any_trigger_changed = true;
    else
        Note(to_be_placed, &Entry::is_to_be_placed, collider.slot_);
}

void Physics::PlaceChanged() {
    for (size_t i = 0; i < to_be_placed.size(); ++i) {
        int slot = to_be_placed[i];
        Entry& entry = entries[size_t(slot)];
        entry.is_to_be_placed = false;
        if (!entry.collider || !entry.collider->working() || entry.collider->is_trigger_)
            continue;
        if (!entry.stay)
            entry.stay = ++stays;
        entry.layer = LayerSet(entry.collider->object().layer()).bits();
        entry.shape = entry.collider->shape();
        Box extent = entry.shape.Extent();
        entry.low = extent.Min() - kMargin;
        entry.high = extent.Max() + kMargin;
        Int2 first = SquareOf(entry.low.x, entry.low.z), last = SquareOf(entry.high.x, entry.high.z);
        if (first != entry.first || last != entry.last) {
            TakeOffSquares(entry, slot);
            entry.first = first;
            entry.last = last;
            ForEachList(entry, [=](std::vector<int>& list) { list.push_back(slot); });
        }
        Note(moved, &Entry::has_moved, slot);
    }
    to_be_placed.clear();
}

// --- Triggers

void Physics::RunStep() {
    PlaceChanged();
    if (moved.empty() && !any_trigger_changed)
        return;
    any_trigger_changed = false;
    static std::vector<int> now;  // what moves from here on is for the next step
    now.swap(moved);
    for (int slot : now)
        entries[size_t(slot)].has_moved = false;
    for (size_t i = 0, count = triggers.size(); i < count; ++i)
        if (triggers[i])
            Check(*triggers[i], now);
    now.clear();
    std::erase(triggers, nullptr);
}

void Physics::Check(Collider& trigger, const std::vector<int>& moved) {
    static std::vector<Ref<Collider>> left, entered;
    left.clear();
    entered.clear();
    ColliderShape shape = trigger.shape();
    Box extent = shape.Extent();
    auto check = [&](int slot) {
        const Entry& entry = entries[size_t(slot)];
        bool is_inside = entry.stay && entry.Meets(extent.Min(), extent.Max()) && shape.Overlaps(entry.shape);
        uint32_t stay = is_inside ? entry.stay : 0;
        uint32_t before = std::exchange(trigger.inside_[size_t(slot)], stay);
        if (stay == before)
            return;
        if (before)
            left.push_back(entry.collider);
        if (stay)
            entered.push_back(entry.collider);
    };
    trigger.inside_.resize(entries.size());
    if (std::exchange(trigger.has_changed_, false))
        for (int slot = 0; slot < int(entries.size()); ++slot)
            check(slot);
    else
        for (int slot : moved)
            check(slot);

    auto tell = [&](const std::vector<Ref<Collider>>& others, void (*tell)(SceneObject&, Collider&)) {
        for (Collider* other : others)
            if (other && trigger.working())
                tell(trigger.object(), *other);
    };
    tell(left, &LifeCycle::TellLeft);
    tell(entered, &LifeCycle::TellEntered);
}
