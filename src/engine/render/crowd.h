// Equal things side by side in memory, so that those in view are found and drawn together.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/view.h"
#include "engine/scene/layers.h"

// The room that an item takes up, which `ForEachIn` tests against the view in place of the item
// itself.
struct Ball {
    Vec3 center{0};
    float radius = 0;
};

// Four arrays run in parallel: one index means the same item, ball, layer and member in all of
// them, so they must grow and shrink together. Indices are not lasting, since leaving moves the
// last item; only the member knows its present one.
template <class Item>
class Crowd {
public:
    // A place in a crowd. It is left when this goes.
    class Member {
    public:
        Member() = default;
        // The crowd holds the address of its member, so a member can be neither copied nor moved.
        Member(const Member&) = delete;
        Member& operator=(const Member&) = delete;
        ~Member() { Leave(); }

        // Joins, or moves over, or only changes what stands there.
        void Set(Crowd& crowd, const Item& item, const Ball& ball, Layer layer) {
            if (crowd_ != &crowd) {
                Leave();
                crowd_ = &crowd;
                // The index is the size before the arrays grow, so it has to be read first.
                index_ = uint32_t(crowd.items_.size());
                crowd.members_.push_back(this);
                crowd.items_.emplace_back();
                crowd.balls_.emplace_back();
                crowd.layers_.emplace_back();
            }
            crowd.items_[index_] = item;
            crowd.balls_[index_] = ball;
            crowd.layers_[index_] = layer;
            ++crowd.changes_;
        }
        void Leave() {
            if (!crowd_)
                return;
            crowd_->Remove(index_);
            crowd_ = nullptr;
        }
        explicit operator bool() const { return crowd_; }

    private:
        friend class Crowd;
        Crowd* crowd_ = nullptr;
        uint32_t index_ = 0;
    };

    Crowd() = default;
    Crowd(const Crowd&) = delete;
    Crowd& operator=(const Crowd&) = delete;
    ~Crowd() {
        // Members may outlive their crowd. Without this, their destructors would call into a crowd
        // that is gone.
        for (Member* member : members_)
            member->crowd_ = nullptr;
    }

    template <class Function>
    void ForEachIn(const Frustum& frustum, LayerSet layers, Function use) const {
        // `use` gets references into the arrays, so it must not let anything join or leave.
        for (size_t i = 0; i < items_.size(); ++i)
            if (layers.Contains(layers_[i]) && frustum.Meets(balls_[i].center, balls_[i].radius))
                use(items_[i], balls_[i]);
    }

    size_t size() const { return items_.size(); }
    const Item& operator[](size_t index) const { return items_[index]; }
    // Grows with every change.
    uint32_t changes() const { return changes_; }

private:
    void Remove(uint32_t index) {
        // The last one fills the gap: when 1 of 5 leaves, number 4 becomes number 1 and its member
        // is told. This takes the same time in a crowd of any size, but doesn't keep the order. If
        // the last itself leaves, it is copied onto itself and then dropped.
        members_[index] = members_.back();
        members_[index]->index_ = index;
        items_[index] = items_.back();
        balls_[index] = balls_.back();
        layers_[index] = layers_.back();
        members_.pop_back();
        items_.pop_back();
        balls_.pop_back();
        layers_.pop_back();
        ++changes_;
    }

    std::vector<Item> items_;
    std::vector<Ball> balls_;
    std::vector<Layer> layers_;
    std::vector<Member*> members_;
    uint32_t changes_ = 0;
};
