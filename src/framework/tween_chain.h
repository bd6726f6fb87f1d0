// Tweens that wait for one another, whenever they are added.
#pragma once

#include <deque>

#include "engine/scene/tween.h"

class TweenChain {
public:
    TweenChain() = default;
    TweenChain(const TweenChain&) = delete;
    ~TweenChain() { Destroy(); }

    // Plays once all that were added before have ended.
    void AddAndPlay(const Tween& tween);
    bool IsRunning() const { return !SequenceQueue.empty(); }
    // Stops the one that plays where it is, and forgets the rest.
    void Destroy();

private:
    void OnComplete();

    std::deque<Sequence> SequenceQueue;
};
