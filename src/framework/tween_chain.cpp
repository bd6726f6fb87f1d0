/*
 * Lets only the front sequence of the queue play; when it completes, it is dropped and the next
 * one starts.
 */
#include "framework/tween_chain.h"

void TweenChain::AddAndPlay(const Tween& tween) {
    Sequence& sequence = SequenceQueue.emplace_back();
    sequence.Append(tween).OnComplete([this] { OnComplete(); });
    if (SequenceQueue.size() > 1)
        sequence.Pause();
}

void TweenChain::OnComplete() {
    SequenceQueue.pop_front();
    if (IsRunning())
        SequenceQueue.front().Play();
}

void TweenChain::Destroy() {
    for (Sequence& sequence : std::exchange(SequenceQueue, {}))
        sequence.Kill();
}
