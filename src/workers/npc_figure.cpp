/*
 * Shows the tool that fits an animation and picks the walking or standing state for a direction,
 * keeping the last one so that a figure who stops still faces the same way.
 */
#include "workers/npc_figure.h"

#include <cmath>

#include "engine/render/animator.h"

void NPCToolManager::SetToolActive(const AnimationIndex* animation_index) {
    for (NPCTool* tool : npc_tools)
        tool->object().SetActive(tool->animation_index == animation_index);
}

const std::string& NPCAnimator::SetDirection(Vec2 direction) {
    const bool walks = glm::length(direction) >= 0.01f;
    if (walks)
        _last_direction = DirectionToIndex(direction);
    const std::string& state = (walks ? _walk_directions : _static_directions)[size_t(_last_direction)];
    _animator->Play(state);
    return state;
}

int NPCAnimator::DirectionToIndex(Vec2 direction) const {
    if (glm::length(direction) <= 1e-5f)
        return 0;
    const int count = int(_static_directions.size());
    // Rounds to the nearest slice, counted from +y towards -x: with eight directions, (1, 0) is
    // -90 degrees, slice -2, and adding count makes it 6.
    const float slices = glm::degrees(std::atan2(-direction.x, direction.y)) / (360.0f / float(count));
    return (int(std::floor(slices + 0.5f)) + count) % count;
}
