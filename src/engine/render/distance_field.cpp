/*
 * Draws a closed outline as distances to its edge: every piece lowers the distances of the texels
 * near it and marks where rows cross it, and a last pass adds the sign and turns the rows around.
 */
#include "engine/render/distance_field.h"

#include <algorithm>
#include <cmath>

std::vector<uint8_t> DrawField(const std::vector<Edge>& outline, int width, int height, float reach) {
    // Distances are squared until the end. Starting at the square of the reach keeps the result
    // between 1 and 255.
    std::vector<float> nearest(size_t(width) * size_t(height), reach * reach);
    std::vector<int> turns(nearest.size());  // by how much the outline runs around more of a row from here on
    for (const auto& [from, to] : outline) {
        const Vec2 along = to - from;
        // This is the squared length; the lower bound avoids a division by zero for a piece
        // without length.
        const float length = std::max(glm::dot(along, along), 1e-9f);
        const Vec2 low = glm::min(from, to) - reach, high = glm::max(from, to) + reach;
        const int left = std::max(int(low.x), 0), right = std::min(int(high.x) + 1, width);
        for (int row = std::max(int(low.y), 0); row < std::min(int(high.y) + 1, height); ++row) {
            const float y = float(row) + 0.5f;
            float* texels = &nearest[size_t(row * width)];
            for (int x = left; x < right; ++x) {
                const Vec2 point = Vec2(float(x) + 0.5f, y) - from;
                const Vec2 away = point - along * std::clamp(glm::dot(point, along) / length, 0.f, 1.f);
                texels[x] = std::min(texels[x], glm::dot(away, away));
            }
            // Counting only one of the two ends lets a corner between two pieces count once, and
            // leaves out level pieces, for which `along.y` would be 0 below.
            if ((from.y <= y) != (to.y <= y)) {
                const float crossing = from.x + along.x * (y - from.y) / along.y;
                // The first texel whose middle isn't left of the crossing: 3.2 gives texel 3. A
                // crossing left of the picture counts from texel 0.
                const int first = std::clamp(int(std::ceil(crossing - 0.5f)), 0, width);
                if (first < width)
                    turns[size_t(row * width + first)] += along.y > 0 ? 1 : -1;
            }
        }
    }
    std::vector<uint8_t> field(nearest.size());
    for (int row = 0; row < height; ++row)
        for (int x = 0, around = 0; x < width; ++x) {
            const size_t at = size_t(row * width + x);
            around += turns[at];
            const float distance = std::sqrt(nearest[at]) / reach * 127;
            // With a reach of 7, a distance of 3.5 becomes 192 inside and 65 outside.
            field[size_t((height - 1 - row) * width + x)] = uint8_t(std::lround(128 + (around ? distance : -distance)));
        }
    return field;
}
