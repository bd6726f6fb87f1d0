// What sits on a character's model: the tools in his hand, and the way he faces when he is a flat picture.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"

class AnimationIndex;
class Animator;

class NPCTool : public Component {
public:
    AnimationIndex* animation_index = nullptr;  // the work that it is for
    NEEDS(animation_index);
};

class NPCToolManager : public Component {
public:
    std::vector<Ref<NPCTool>> npc_tools;

    // He puts all others away.
    void SetToolActive(const AnimationIndex* animation_index);
    void SetInactive() { SetToolActive(nullptr); }
};

// Chooses among eight ways to stand and to walk.
// In no scene: the game uses Animator.
class NPCAnimator : public Component {
public:
    Ref<Animator> _animator;
    std::array<std::string, 8> _static_directions{"Static N", "Static NW", "Static W", "Static SW",
                                                  "Static S", "Static SE", "Static E", "Static NE"};
    std::array<std::string, 8> _walk_directions{"Walk N", "Walk NW", "Walk W", "Walk SW",
                                                "Walk S", "Walk SE", "Walk E", "Walk NE"};
    NEEDS(_animator);

    // Without one he stands as he last walked. Gives the state that plays.
    const std::string& SetDirection(Vec2 direction);
    // 0 is up, and on against the clock.
    int DirectionToIndex(Vec2 direction) const;

private:
    int _last_direction = 0;
};
