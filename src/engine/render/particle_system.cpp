/*
 * Throws out particles, moves them and hands them over as glows to be drawn. Play() starts the
 * clock and the burst, and Update() adds new ones at the set rate, drops those whose life is over
 * and moves the rest. Stop() only ends the supply, so those in flight live on, while Hide()
 * removes them at once.
 */
#include "engine/render/particle_system.h"

#include <algorithm>
#include <numbers>

#include "engine/core/log.h"
#include "engine/scene/frame_time.h"

namespace {

// Not the game's own chance: how many sparkles fly must not change what a seed gives.
float Chance() {
    // Must not start at 0, which these shifts would never leave. The upper 24 bits fit a float
    // exactly, so the result stays below 1.
    static uint32_t state = 0x9E3779B9;
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return float(state >> 8) / float(1 << 24);
}

float Draw(ParticleSystem::Range range) {
    return range.from + (range.to - range.from) * Chance();
}

}  // namespace

void ParticleSystem::Play() {
    is_playing_ = true;
    played_ = owed_ = 0;
    // While it sleeps only the wish is kept; Enabled() then calls Play() again, which gives the
    // burst.
    if (working())
        Begin(burst);
}

void ParticleSystem::Stop() {
    is_playing_ = false;
}

void ParticleSystem::SetDuration(float seconds) {
    if (is_playing_)
        Log::Warning("The duration of particles can only be set while they are stopped", this);
    else
        duration_ = seconds;
}

void ParticleSystem::Enabled() {
    if (plays_at_once || is_playing_)  // it may have been told while it slept
        Play();
}

void ParticleSystem::Hide() {
    is_playing_ = false;
    particles_.clear();
    member_.Leave();
}

void ParticleSystem::Begin(int count) {
    for (int i = 0; i < count; ++i) {
        // The root spreads directions evenly over the cone instead of crowding its middle: at a
        // spread of 30 degrees, a chance of 0.25 leans by 15.
        float turn = 2 * std::numbers::pi_v<float> * Chance(), lean = glm::radians(spread) * std::sqrt(Chance());
        Vec3 direction(std::sin(lean) * std::cos(turn), std::cos(lean), std::sin(lean) * std::sin(turn));
        Vec3 place = area * Vec3(Chance() * 2 - 1, Chance() * 2 - 1, Chance() * 2 - 1);
        Vec3 velocity = direction * Draw(speed);
        // Otherwise they stay in the object's space, and Update() applies its matrix each frame. A
        // velocity takes no translation, hence the mat3.
        if (!follows_object) {
            place = object().matrix() * Vec4(place, 1);
            velocity = glm::mat3(object().matrix()) * velocity;
        }
        // The least life keeps age / life from dividing by 0.
        particles_.push_back({place, velocity, 0, std::max(Draw(seconds), 0.01f), Draw(size)});
    }
}

void ParticleSystem::Update() {
    float passed = FrameTime::Length();
    if (is_playing_) {
        played_ += passed;
        // Fractions carry over: at 10 a second and 0.016 s a frame, 0.16 is owed each time, so the
        // seventh frame begins one and keeps 0.12.
        owed_ += rate * passed;
        Begin(int(owed_));
        owed_ -= std::floor(owed_);
        if (played_ >= duration_)
            looping ? Play() : Stop();
    }
    // Runs before the drawing, so age / life stays below 1 there.
    std::erase_if(particles_, [=](Particle& particle) { return (particle.age += passed) >= particle.life; });
    if (particles_.empty()) {
        member_.Leave();
        return;
    }

    const Mat4& matrix = object().matrix();
    float scale = glm::length(Vec3(matrix[1]));
    // Starts at a place in use; an empty box at the origin would stretch the bounds to there.
    Box around{follows_object ? Vec3(matrix[3]) : particles_[0].position};
    glows_.clear();
    for (Particle& particle : particles_) {
        particle.velocity.y -= gravity * passed;
        particle.position += particle.velocity * passed;
        float age = particle.age / particle.life, size = particle.size * scale * sizes.At(age);
        Vec3 center = follows_object ? Vec3(matrix * Vec4(particle.position, 1)) : particle.position;
        glows_.push_back({center, size, colors.At(age).Packed(), uint8_t(shines ? 255 : 0)});
        around = around.Union({center, Vec3(size)});
    }
    member_.Set(Visuals::World().particles, &glows_, {around.center, glm::length(around.half)}, object().layer());
}
