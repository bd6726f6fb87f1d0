// What answers when something in the world is tapped.
#pragma once

#include "engine/device/audio.h"
#include "engine/scene/tween.h"

class Hand;
class LineRenderer;
class Talk;

class Taps : public Component {
public:
    static Taps& New(SceneObject& scene, Hand& hand, Talk& talk, SceneObject& tiles);

private:
    void Tap(SceneObject& object, Vec3 place);
    void MarkTile(Vec3 place);
    void Shake(SceneObject& object);
    // "+24", rising from there.
    void Gain(Vec3 place);

    Ref<Talk> talk_;
    Ref<SceneObject> tiles_;
    Ref<LineRenderer> frame_;  // around the last tile
    Tween shaking_;
    AudioSource source_;
};
