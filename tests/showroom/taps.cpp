/*
 * Answers a tap in the garden with sound and movement. The hand's tapped event leads to Tap, which
 * sorts by what was hit: a thing with an Animator cheers and speaks through Talk, the ground gets
 * a frame around the tile and lights up, and anything else is shaken and shows a gain. The frame
 * and the shaken things share one tween, so a new punch first completes the last.
 */
#include "showroom/taps.h"

#include "engine/canvas/canvas_tweens.h"
#include "engine/core/random.h"
#include "engine/render/animator.h"
#include "engine/render/line_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/scene/template.h"
#include "scenes/kit/look.h"
#include "showroom/garden.h"
#include "showroom/hand.h"
#include "showroom/land.h"
#include "showroom/talk.h"

namespace {

const Template kSparkles("Showroom sparkles", [](SceneObject& sparkles) {
    auto& sparks = sparkles.Add<ParticleSystem>();
    sparks.rate = 0;
    sparks.burst = 24;
    sparks.looping = false;
    sparks.spread = 80;
    sparks.speed = {1, 3};
    sparks.gravity = 4;
    sparks.seconds = {0.5f, 1};
    sparks.colors = {{{0, Color::Hex(0xFFF696)}, {1, Color::Hex(0xFFBE46)}}};
});

const Template kGain("Showroom gain", [](SceneObject& gain) {
    gain.SetLocalEuler({55, 45, 0});
    auto& label = gain.Add<WorldLabel>();
    label.SetText("+24 <sprite name=\"icon_lumen\">");
    label.SetEdge(Look::kText);
});

}  // namespace

Taps& Taps::New(SceneObject& scene, Hand& hand, Talk& talk, SceneObject& tiles) {
    SceneObject& object = SceneObject::New("Taps", &scene);
    auto& taps = object.Add<Taps>();
    taps.talk_ = talk;
    taps.tiles_ = tiles;
    SceneObject& frame = SceneObject::New("Frame", &object);
    frame.SetLocalEuler({90, 0, 0});
    taps.frame_ = frame.Add<LineRenderer>();
    // The points count from the frame object, so MarkTile moves the square by moving that object.
    taps.frame_->in_world = false;
    taps.frame_->SetPoints({{-0.95f, -0.95f, 0}, {0.95f, -0.95f, 0}, {0.95f, 0.95f, 0}, {-0.95f, 0.95f, 0}});
    taps.frame_->SetClosed(true);
    taps.frame_->SetWidth(0.12f);
    taps.frame_->SetRoundness(4, 0);
    taps.frame_->SetColors(Color::Hex(0xFFF696), Color::Hex(0xFFF696));
    frame.SetActive(false);
    hand.tapped.Add(&taps, &Taps::Tap);
    return taps;
}

void Taps::Tap(SceneObject& object, Vec3 place) {
    const char* words[] = {"Time for a nap <sprite name=\"icon_nap\">",
                           "The <b>tulips</b> will be <color=#B04676>ripe</color> soon <sprite name=\"icon_tulips\">",
                           "Have you seen my <size=54>hat</size>?"};
    source_.clip = AudioClip::Find(object.name() == "Ground" ? "tap_1" : "collect_1");
    source_.Play();
    if (auto* animator = object.Get<Animator>()) {
        animator->SetTrigger("cheer");
        // The object's name is also the name of the model that Talk shows.
        talk_->Say(object.name(), words[Random::Range(0, 3)]);
    } else if (object.name() == "Ground") {
        MarkTile(place);
        LightUp(*tiles_, place);
    } else {
        Shake(object);
    }
}

void Taps::MarkTile(Vec3 place) {
    // Snaps to the nearest multiple of the tile size: if tiles were 2 wide, x = 4.7 would give
    // round(2.35) * 2 = 4.
    const Vec3 tile = glm::round(place / kTileSize) * kTileSize;
    SceneObject& frame = frame_->object();
    frame.SetActive(true);
    frame.SetPosition({tile.x, kTileTop + 0.05f, tile.z});
    shaking_.Complete();  // which leaves it as it was
    shaking_ = Tweens::PunchScale(frame, Vec3(0.2f), 0.4, 3, 0.5f);
}

void Taps::Shake(SceneObject& object) {
    // Has to come before local_scale() is read: a second tap in mid-shake would otherwise take the
    // squashed size for the thing's own.
    shaking_.Complete();
    // A share of the thing's own scale: at scale 2 the punch is 0.2, -0.3, 0.2.
    shaking_ = Tweens::PunchScale(object, object.local_scale() * Vec3(0.1f, -0.15f, 0.1f), 0.5, 4, 0.6f);
    Gain(object.position() + Vec3(0, 2.5f, 0));
}

void Taps::Gain(Vec3 place) {
    Destroy(&kSparkles.Copy(&object(), place), 2);
    SceneObject& gain = kGain.Copy(&object(), place, FromEuler({55, 45, 0}));
    Destroy(&gain, 1.5);
    Tweens::Y(gain, place.y + 1.5f, 1.5);
    // Fades late: halfway through, only an eighth (0.5 cubed) of the way to clear is done. The end
    // falls together with the Destroy above.
    Tweens::Alpha(*gain.Get<WorldLabel>(), 0, 1.5).Eased(Ease::kInCubic);
}
