#include "engine/physics/physics.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <limits>
#include <memory>
#include <queue>
#include <utility>

#include "engine/scene/life_cycle.h"

// What a trigger remembers from step to step. A sphere, such as a worker's senses, holds thousands of colliders and
// moves a little in every step. So it lists those near its rim, each with how far the sphere can go before it matters,
// and looks at the others again only when it has strayed from where it made that list.
struct TriggerState {
    struct Known {
        uint32_t stay = 0;  // the one that it has told of; 0 when that collider is outside
        int on_rim = -1;
    };
    struct OnRim {
        int slot;
        float due;  // when `travelled` comes to this
    };
    struct Change {
        int slot;
        bool has_left, has_entered;
    };

    Collider* collider = nullptr;  // none once it has ceased to work
    bool has_changed = false;
    bool has_looked = false;
    ColliderShape shape;
    Box extent;
    std::vector<Known> known;  // by slots
    std::vector<Change> changes;

    std::vector<OnRim> rim;
    Vec3 anchor{0};  // where the rim was listed
    float anchor_radius = 0;
    float strayed = 0;    // from there, as the crow flies
    float travelled = 0;  // since then

    void MoveTo(const ColliderShape& now);
    void Look(int slot);

private:
    void LookAtDue();
    void LookAt(const std::vector<int>& list);
    void LookWithin(const Box& box);
    void LookAlongRim(float width);
};

namespace {

// The ground is cut into squares. Each has a list of what stands on it; squares that are far apart share one.
constexpr float kSquare = 4;
constexpr int kSquares = 64;          // in a row, before the lists repeat
constexpr float kMargin = 1e-3f;      // so that what is rounded away is not missed
constexpr float kLeeway = 2;          // how far a sphere may stray before it lists its rim anew
constexpr float kLongestTravel = 50;  // on the spot; beyond it, adding up tiny ways would lose them
constexpr float kInfinity = std::numeric_limits<float>::infinity();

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

struct Square {
    std::vector<int> slots;
    float bottom = kInfinity, top = -kInfinity;  // of all that has ever stood on it
};

std::vector<Entry> entries;  // by the colliders' slots
// The lowest first, so that the order in which things are found doesn't depend on what was there before.
std::priority_queue<int, std::vector<int>, std::greater<int>> free_slots;
std::vector<int> to_be_placed, moved;
std::array<Square, kSquares * kSquares> squares;
Square wide;  // those that stand on so many squares that they are looked at every time
uint32_t stays = 0, queries = 0;

std::vector<std::unique_ptr<TriggerState>> triggers;
bool any_trigger_changed = false;

Square& SquareAt(int x, int z) {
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
    ForEachList(entry, [=](Square& square) {
        auto& list = square.slots;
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
void ForEachOn(const Square& square, Vec3 low, Vec3 high, LayerSet layers, Function function) {
    for (int slot : square.slots) {
        Entry& entry = entries[size_t(slot)];
        if (entry.seen == queries || !(entry.layer & layers.bits()) || !entry.Meets(low, high))
            continue;
        entry.seen = queries;
        function(entry);
    }
}

template <class Function>
void ForEachSquare(Vec3 low, Vec3 high, Function function) {
    Int2 first = SquareOf(low.x, low.z);
    Int2 last = glm::min(SquareOf(high.x, high.z), first + kSquares - 1);  // further on the lists repeat
    for (int x = first.x; x <= last.x; ++x)
        for (int z = first.y; z <= last.y; ++z)
            function(SquareAt(x, z));
}

template <class Function>
void ForEachNear(Vec3 low, Vec3 high, LayerSet layers, Function function) {
    ForEachSquare(low, high, [&](const Square& square) { ForEachOn(square, low, high, layers, function); });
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
        collider.trigger_ = triggers.emplace_back(std::make_unique<TriggerState>()).get();
        collider.trigger_->collider = &collider;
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
        std::exchange(collider.trigger_, nullptr)->collider = nullptr;
        any_trigger_changed = true;  // the next step takes it off the list, which may just be walked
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
    for (auto& trigger : triggers)
        if (size_t(collider.slot_) < trigger->known.size())
            trigger->known[size_t(collider.slot_)].stay = 0;
    entries[size_t(collider.slot_)].collider = nullptr;
    free_slots.push(std::exchange(collider.slot_, -1));
}

void Physics::Changed(Collider& collider) {
    if (collider.trigger_)
        collider.trigger_->has_changed = any_trigger_changed = true;
    else if (!collider.is_trigger_)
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
            ForEachList(entry, [=](Square& square) { square.slots.push_back(slot); });
        }
        ForEachList(entry, [&](Square& square) {
            square.bottom = std::min(square.bottom, entry.low.y);
            square.top = std::max(square.top, entry.high.y);
        });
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
        if (triggers[i]->collider)
            Check(*triggers[i], now);
    now.clear();
    std::erase_if(triggers, [](const auto& trigger) { return !trigger->collider; });
}

void Physics::Check(TriggerState& trigger, const std::vector<int>& moved) {
    trigger.known.resize(entries.size());
    if (std::exchange(trigger.has_changed, false))
        trigger.MoveTo(trigger.collider->shape());
    for (int slot : moved)
        trigger.Look(slot);
    if (trigger.changes.empty())
        return;

    static std::vector<Ref<Collider>> left, entered;
    left.clear();
    entered.clear();
    std::sort(trigger.changes.begin(), trigger.changes.end(), [](auto& a, auto& b) { return a.slot < b.slot; });
    for (const TriggerState::Change& change : trigger.changes) {
        if (change.has_left)
            left.push_back(entries[size_t(change.slot)].collider);
        if (change.has_entered)
            entered.push_back(entries[size_t(change.slot)].collider);
    }
    trigger.changes.clear();

    auto tell = [&](const std::vector<Ref<Collider>>& others, void (*tell)(SceneObject&, Collider&)) {
        for (Collider* other : others)
            if (other && trigger.collider)
                tell(trigger.collider->object(), *other);
    };
    tell(left, &LifeCycle::TellLeft);
    tell(entered, &LifeCycle::TellEntered);
}

void TriggerState::MoveTo(const ColliderShape& now) {
    // A turning object's scale is off by a hair, and so is the radius: it counts as way.
    const float way = glm::distance(now.center, shape.center) + std::abs(now.radius - shape.radius);
    const bool was_sphere = has_looked && shape.IsSphere();
    const Box former_extent = extent;
    shape = now;
    extent = {now.center, now.IsSphere() ? Vec3(now.radius + kLeeway) : now.Extent().half};
    strayed = glm::distance(now.center, anchor) + std::abs(now.radius - anchor_radius);
    travelled += way;
    if (was_sphere && now.IsSphere() && strayed < kLeeway && travelled < kLongestTravel)
        return LookAtDue();

    for (const OnRim& near : rim)
        known[size_t(near.slot)].on_rim = -1;
    rim.clear();
    anchor = now.center;
    anchor_radius = now.radius;
    strayed = travelled = 0;
    ++queries;
    if (was_sphere && now.IsSphere() && way < now.radius && now.radius < kSquare * kSquares / 2) {
        LookAlongRim(std::max(way, kLeeway) + kMargin);
    } else {
        if (has_looked)
            LookWithin(former_extent);
        LookWithin(extent);
    }
    LookAt(wide.slots);
    has_looked = true;
}

void TriggerState::Look(int slot) {
    const Entry& entry = entries.data()[slot];
    Known& that = known.data()[slot];
    bool is_inside = false;
    if (shape.IsSphere()) {
        const float gap = entry.stay ? entry.shape.GapTo(shape) : kInfinity;
        const float slack = fabsf(gap) - kMargin;
        is_inside = gap <= 0;
        if (that.on_rim >= 0) {
            rim.data()[that.on_rim].due = travelled + slack;
        } else if (slack <= kLeeway + strayed) {
            that.on_rim = int(rim.size());
            rim.push_back({slot, travelled + slack});
        }
    } else {
        is_inside = entry.stay && entry.Meets(extent.Min(), extent.Max()) && shape.Overlaps(entry.shape);
    }
    const uint32_t stay = is_inside ? entry.stay : 0;
    if (stay != that.stay)
        changes.push_back({slot, that.stay != 0, stay != 0});
    that.stay = stay;
}

void TriggerState::LookAtDue() {
    const float now = travelled;
    for (const OnRim *near = rim.data(), *end = near + rim.size(); near != end; ++near)
        if (near->due <= now)
            Look(near->slot);  // it is on the list already, which therefore doesn't grow
}

void TriggerState::LookAt(const std::vector<int>& list) {
    Entry* all = entries.data();
    for (const int *slot = list.data(), *end = slot + list.size(); slot != end; ++slot)
        if (all[*slot].seen != queries) {
            all[*slot].seen = queries;
            Look(*slot);
        }
}

void TriggerState::LookWithin(const Box& box) {
    ForEachSquare(box.Min(), box.Max(), [&](const Square& square) { LookAt(square.slots); });
}

// At the squares that are neither deep inside the sphere nor far outside.
void TriggerState::LookAlongRim(float width) {
    const Vec3 center = shape.center;
    const float inner = std::max(shape.radius - width, 0.0f), outer = shape.radius + width;
    const Int2 first = SquareOf(center.x - outer, center.z - outer),
               last = SquareOf(center.x + outer, center.z + outer);
    for (int x = first.x; x <= last.x; ++x) {
        const float to_x = fabsf((float(x) + 0.5f) * kSquare - center.x);
        const float near_x = fmaxf(to_x - kSquare / 2, 0), far_x = to_x + kSquare / 2;
        for (int z = first.y; z <= last.y; ++z) {
            const Square& square = SquareAt(x, z);
            const float to_z = fabsf((float(z) + 0.5f) * kSquare - center.z);
            const float near_z = fmaxf(to_z - kSquare / 2, 0), far_z = to_z + kSquare / 2;
            const float far_y = fmaxf(square.top - center.y, center.y - square.bottom);
            if (near_x * near_x + near_z * near_z <= outer * outer &&
                far_x * far_x + far_y * far_y + far_z * far_z >= inner * inner)
                LookAt(square.slots);
        }
    }
}
