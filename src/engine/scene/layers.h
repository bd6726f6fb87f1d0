// Layers sort objects for cameras, rays and overlaps. An object is on one of 32; a set of them is a filter.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

using Layer = uint8_t;

inline constexpr Layer kDefaultLayer = 0;
inline constexpr Layer kHiddenLayer = 1;     // no camera shows it, and no ray meets it unless it asks
inline constexpr Layer kInterfaceLayer = 2;  // drawn by canvases

class LayerSet {
public:
    constexpr LayerSet() = default;
    constexpr LayerSet(Layer layer) : bits_(1u << layer) {}
    constexpr LayerSet(std::initializer_list<Layer> layers) {
        for (Layer layer : layers)
            Add(layer);
    }
    static constexpr LayerSet All() { return FromBits(~0u); }
    static constexpr LayerSet AllVisible() { return All().Without(kHiddenLayer); }
    static constexpr LayerSet FromBits(uint32_t bits) {
        LayerSet set;
        set.bits_ = bits;
        return set;
    }

    constexpr void Add(Layer layer) { bits_ |= 1u << layer; }
    constexpr LayerSet Without(Layer layer) const { return FromBits(bits_ & ~(1u << layer)); }
    constexpr bool Contains(Layer layer) const { return bits_ >> layer & 1; }
    constexpr bool IsEmpty() const { return bits_ == 0; }
    constexpr uint32_t bits() const { return bits_; }
    constexpr bool operator==(const LayerSet&) const = default;

private:
    uint32_t bits_ = 0;
};

// The names that the data uses for layers.
namespace Layers {

void SetName(Layer layer, std::string name);
// Empty without one.
const std::string& Name(Layer layer);
// False for an unknown name; "14" means layer 14.
bool Find(std::string_view name, Layer& layer);

}  // namespace Layers
