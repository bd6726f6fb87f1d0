// Many small soft lights or puffs that come out of an object: sparkles, dust, drops, motes.
#pragma once

#include <vector>

#include "engine/core/curves.h"
#include "engine/render/visual.h"
#include "engine/render/visuals.h"

class ParticleSystem : public Visual {
public:
    struct Range {
        float from = 0, to = 0;
    };

    // --- What it looks like. Sizes grow with the object's scale.

    float rate = 10;          // new ones a second
    int burst = 0;            // and so many at the start of each round
    Range seconds{1, 2};      // that each lives
    Range size{0.05f, 0.1f};  // from the middle to the edge
    Range speed{0.3f, 0.6f};
    float spread = 30;                              // degrees by which they leave the object's up direction
    Vec3 area{0};                                   // half the size of the box in which they begin
    float gravity = 0;                              // negative lets them rise
    Gradient colors;                                // over their life
    KeyedCurve sizes{{{0, 0}, {0.2f, 1}, {1, 0}}};  // over their life
    bool shines = true;                             // adds light; else they cover what is behind them
    bool follows_object = true;                     // else they stay where they left it
    bool plays_at_once = true;                      // whenever the object wakes

    // --- Playing

    // A new round. One round lasts `duration` seconds, and starts again if it loops.
    void Play();
    // No new ones come; those that live go on.
    void Stop();
    bool IsPlaying() const { return is_playing_; }
    bool looping = true;
    float duration() const { return duration_; }
    void SetDuration(float seconds);  // only while it is stopped

protected:
    void Enabled() override;
    void Update() override;
    void Show() override {}
    void Hide() override;

private:
    struct Particle {
        Vec3 position, velocity;
        float age, life, size;
    };
    void Begin(int count);

    bool is_playing_ = false;
    float duration_ = 5, played_ = 0, owed_ = 0;
    std::vector<Particle> particles_;
    std::vector<Glow> glows_;
    Crowd<const std::vector<Glow>*>::Member member_;
};
