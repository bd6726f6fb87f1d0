/*
 * Builds a small world entirely in code under the scene object it is given: a camera, the ground,
 * a few exhibits, a beam of light, a row of tumbling gifts, a ribbon and fifteen walking figures.
 * The builders place things in tiles or world units, and the components and looping tweens they
 * attach keep these things moving afterwards. Several components take an Animator or LineRenderer
 * from their own object without a null check, so the builders must add that one too. Figures avoid
 * each other, and walls are cut open, by means of physics queries, which work on colliders.
 */
#include "showroom/fair.h"

#include "engine/canvas/label.h"
#include "engine/core/random.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/render/animator.h"
#include "engine/render/camera.h"
#include "engine/render/line_renderer.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/render/point_light.h"
#include "engine/render/world_tweens.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"

namespace {

// World units per tile: tile 1, 3 has its middle at 2, 0, 6.
constexpr float kTileSize = 2;
// Shared by the camera and the name labels, which therefore lie flat to the view. Exhibits are
// turned by 225, half a turn from the camera's 45, so that they look back at it.
const Vec3 kLooksDown(55, 45, 0);

// Place and turn are local to the parent. The object is returned so that callers can hang more
// components on it.
SceneObject& Stand(SceneObject& parent, const char* model, Vec3 place, float turn = 0) {
    SceneObject& object = SceneObject::New(model, &parent);
    object.SetLocalPosition(place);
    object.SetLocalEuler({0, turn, 0});
    object.Add<MeshRenderer>().SetModel(model);
    return object;
}

// Walks about its place, and works or rejoices where it gets to.
class Wanderer : public Component {
public:
    // In world units along x and z separately: goals fall in a square of 8 x 8 around home, not in
    // a circle.
    float reach = 4;

protected:
    void Started() override { StartRoutine(Live()); }

private:
    // Runs for as long as the object lives: choose a goal, walk, then cheer or work, rest, and
    // again.
    Routine Live() {
        auto& animator = *object().Get<Animator>();
        // Taken once, before the first step. Goals measured from the current place would let the
        // figure drift off over time.
        const Vec3 home = object().local_position();
        animator.SetFloat("cycle_offset", Random::Range(0.0f, 1.0f));
        while (true) {
            Vec3 goal = home;
            // After five occupied goals the last one is taken all the same, so that a crowded spot
            // cannot hold up the routine.
            for (int tries = 0; tries < 5; ++tries) {
                goal = home + Vec3(Random::Range(-reach, reach), 0, Random::Range(-reach, reach));
                // The sphere spans heights 0.3 to 1.7 above the goal, which keeps it off flat
                // ground while it still meets a standing figure.
                if (!Physics::IsAnyInSphere(goal + Vec3(0, 1, 0), 0.7f, LayerSet::AllVisible()))
                    break;  // nobody stands there
            }
            // The upper bound is not drawn, so this is true for one value of four.
            const bool runs = Random::Range(0, 4) == 0;
            animator.SetFloat("speed", runs ? 5 : 2);
            // Not awaited: the figure turns during the first quarter of a second of its walk.
            Tweens::Face(object(), goal, 0.25);
            // A speed instead of a duration: 2.8 units at 1.4 per second take two seconds. Linear
            // easing keeps the pace even, in step with the fixed "speed" given to the animator.
            co_await Tweens::LocalPosition(object(), goal, PerSecond{runs ? 3.2 : 1.4}).Eased(Ease::kLinear);
            animator.SetFloat("speed", 0);
            if (Random::Range(0, 3) == 0) {
                animator.SetTrigger("cheer");
                co_await Wait::Seconds(1.5);
            } else {
                // The kind of work is set before the switch, so that the animator has it when work
                // begins. The switch must go off again before the next walk.
                animator.SetInt("work", Random::Range(0, 4));
                animator.SetBool("is_working", true);
                co_await Wait::Seconds(4);
                animator.SetBool("is_working", false);
            }
            co_await Wait::Seconds(0.5);
        }
    }
};

// Cuts a hole into whatever stands between the camera and this object.
class SeenThroughWalls : public Component {
protected:
    // Repeated each frame, because the camera, the object and the walls may all have moved.
    void LateUpdate() override {
        static const MaterialValue kPlace("_cutout_position"), kSize("_cutout_size"), kSoftEdge("_falloff_size");
        Camera* camera = Camera::Base();
        if (!camera)
            return;
        const Vec3 from = camera->object().position(), to = object().position() + Vec3(0, 1, 0);
        const Vec3 place = camera->WorldToView(to);
        std::array<RayHit, 20> hits;
        // The ray ends one unit short of the target, at 39 for a distance of 40, so that what the
        // figure itself is made of stays whole. At most 20 hits fit.
        const int count = Physics::CastRay({from, Normalized(to - from)}, glm::distance(from, to) - 1, hits);
        for (int i = 0; i < count; ++i)
            for (MeshRenderer* wall : hits[size_t(i)].collider->object().GetAllBelow<MeshRenderer>()) {
                Material& material = wall->own_material();
                material.Set(kPlace, Vec4(place.x, place.y / camera->Aspect(), place.z, 0));
                material.Set(kSize, 0.1f);
                material.Set(kSoftEdge, 0.05f);
            }
    }
};

// Place and rotation are set in world space, so the turn of the named thing does not turn its
// label. The thing must already stand in its place.
void Name(SceneObject& thing, const char* text, float height) {
    SceneObject& object = SceneObject::New("Name", &thing);
    object.SetPosition(thing.position() + Vec3(0, height, 0));
    object.SetRotation(FromEuler(kLooksDown));
    auto& label = object.Add<WorldLabel>();
    label.SetText(text);
    label.SetEdge(Color::Hex(0x4A3654));
}

void Outline(SceneObject& scene, Vec3 middle, float half, Color color) {
    SceneObject& object = SceneObject::New("Outline", &scene);
    object.SetLocalEuler({90, 0, 0});
    auto& line = object.Add<LineRenderer>();
    std::vector<Vec3> corners;
    // The corners go round the square in order, and closing the line adds the fourth side. For
    // middle x 2 and half 0.97 they lie at 1.03 and 2.97, which leaves a narrow gap to the next
    // tile. The lift of 0.06 keeps the line out of the ground.
    for (Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)})
        corners.push_back(middle + Vec3(corner.x, 0, corner.y) * half + Vec3(0, 0.06f, 0));
    line.SetPoints(corners);
    line.SetClosed(true);
    line.SetWidth(0.12f);
    line.SetRoundness(4, 0);
    line.SetColors(color, Color::Hex(0xFFF1CC));
}

// The tile is given in tile counts, the height in world units above the object's origin. The name
// may hold markup for pictures and colours.
SceneObject& Exhibit(SceneObject& scene, const char* model, Vec2 tile, const char* name, float height) {
    const Vec3 place = Vec3(tile.x, 0, tile.y) * kTileSize;
    SceneObject& object = Stand(scene, model, place, 225);
    Outline(scene, place, 0.97f, Color::Hex(0xFFBE46));
    Name(object, name, height);
    return object;
}

void ShowBuildings(SceneObject& scene) {
    // Full, and then it is emptied.
    SceneObject& jar = Exhibit(scene, "lumen_jar", {1, 3}, "Lumen <sprite name=\"icon_lumen\">", 2.8f);
    Material& filling = jar.Get<MeshRenderer>()->own_material();
    // The tween starts from this value: up to 1 in five seconds, back to 0.05 in five more.
    filling.Set("_Fill", 0.05f);
    Tweens::Set(filling, "_Fill", 1, 5).Eased(Ease::kInOutSine).Loops(kEndless, Loop::kBackAndForth);

    // Where it may be built.
    SceneObject& ghost = Exhibit(scene, "greenhouse", {-1, 3}, "<color=#FFD57F>Build here?</color>", 2.6f);
    ghost.Get<MeshRenderer>()->SetMaterial(Material::Get("ghost"));

    SceneObject& unknown = Exhibit(scene, "spire_3", {3, 2}, "?", 2.4f);
    unknown.Get<MeshRenderer>()->own_material().SetColor(Color::Hex(0));

    // Somebody stands behind it.
    SceneObject& house = Exhibit(scene, "mushroom_house", {2, 0}, "Who is there?", 4.8f);
    const Box& room = house.Get<MeshRenderer>()->mesh()->bounds;
    // The camera's ray finds colliders, so without this box the house would not be opened. The box
    // stores half extents, hence the doubling.
    auto& walls = house.Add<BoxCollider>();
    walls.SetCenter(room.center);
    walls.SetSize(2.0f * room.half);
    // The camera looks towards positive x and z, so a step of 1.7 along both puts the worker
    // behind the house.
    Stand(scene, "worker_amber", house.position() + Vec3(1.7f, 0, 1.7f), 225).Add<SeenThroughWalls>();
}

// Comes and goes.
class LightShow : public Component {
protected:
    void Started() override { StartRoutine(Shine()); }

private:
    Routine Shine() {
        auto& animator = *object().Get<Animator>();
        while (true) {
            animator.Play("Show");
            co_await Wait::Seconds(5);
            animator.Play("Hide");
            co_await Wait::Seconds(1);
        }
    }
};

void ShowBeam(SceneObject& scene) {
    SceneObject& light = SceneObject::New("Light", &scene);
    light.SetLocalPosition(Vec3(-2, 0, 0) * kTileSize);
    // A copy, because the greenhouse wears the shared "ghost" material and would change its colour
    // too.
    auto ray = Material::Get("ghost")->Copy();
    ray->SetColor({1, 1, 1, 0.7f});
    Stand(light, "light_beam", {}).Get<MeshRenderer>()->SetMaterial(ray);
    light.Add<Animator>();
    // Its routine uses the Animator added just before.
    light.Add<LightShow>();
    auto& sparks = SceneObject::New("Sparks", &light).Add<ParticleSystem>();
    sparks.rate = 25;
    sparks.spread = 8;
    sparks.speed = {1, 2.5f};
    sparks.area = {0.5f, 0, 0.5f};
    sparks.colors = {{{0, Color::Hex(0xFFF696)}, {1, Color::Hex(0xFFBE46)}}};
}

// Ways to move that a game needs now and then.
void ShowAcrobats(SceneObject& scene) {
    auto acrobat = [&](float tile) -> SceneObject& { return Stand(scene, "gift", Vec3(tile, 0, -3) * kTileSize, 45); };
    // The pause is part of the loop: each trick is followed by 0.7 seconds of rest. The turner
    // below does without, as it swings back and forth.
    auto perform = [](Tween trick) { Sequence().Append(trick).Interval(0.7).Loops(kEndless); };
    SceneObject &jumper = acrobat(-2), &flyer = acrobat(-1), &nodder = acrobat(0), &shaker = acrobat(1),
                &turner = acrobat(2);
    // The goal is its own place, so each round ends where it began and the loop does not carry it
    // away.
    perform(Tweens::Jump(jumper, jumper.local_position(), 1, 3, 1.5));
    perform(Tweens::Spiral(flyer, 3, 0.6f, 3, 2.5f));
    perform(Tweens::PunchRotation(nodder, {25, 0, 0}, 1, 4, 1));
    perform(Tweens::ShakeScale(shaker, 0.6, 0.3f, 6, 0.3f));
    Tweens::LocalRotation(turner, FromEuler({0, 180, 0}), 1).Loops(kEndless, Loop::kBackAndForth);
}

// A ribbon that sways between two lamps.
class Garland : public Component {
public:
    // Read anew in each Update, so they can be set after the component has been added.
    Vec3 from{0}, to{0};

protected:
    void Created() override {
        auto& line = *object().Get<LineRenderer>();
        line.faces_camera = true;
        line.SetPointCount(kPoints);
        line.SetWidth(0.09f);
        line.SetRoundness(0, 6);
        line.SetColors(Color::Hex(0xE0607A), Color::Hex(0xFFBE46));
        // Both ends trade colours: after two seconds the gradient is reversed, and after two more
        // it is back.
        Tweens::StartColor(line, Color::Hex(0xFFBE46), 2).Loops(kEndless, Loop::kBackAndForth);
        Tweens::EndColor(line, Color::Hex(0xE0607A), 2).Loops(kEndless, Loop::kBackAndForth);
    }
    void Update() override {
        for (int i = 0; i < kPoints; ++i) {
            // Slack is a parabola: 0 at both ends, 0.75 at a quarter of the way, 1 in the middle.
            // It scales sag and sway alike, so the ends stay fixed to the lamps.
            const float way = float(i) / (kPoints - 1), slack = 4 * way * (1 - way);
            // The share of the way shifts the phase, so that a wave runs along the ribbon instead
            // of the whole swinging at once.
            const float sway = 0.2f * std::sin(float(FrameTime::Now()) * 1.5f + way * 3);
            object().Get<LineRenderer>()->SetPoint(i, glm::mix(from, to, way) + Vec3(sway, -0.7f, -sway) * slack);
        }
    }

private:
    // At least 2, since one less is the divisor in Update.
    static constexpr int kPoints = 24;
};

void HangGarland(SceneObject& scene) {
    SceneObject& object = SceneObject::New("Garland", &scene);
    object.Add<LineRenderer>();
    auto& garland = object.Add<Garland>();
    for (Vec3* end : {&garland.from, &garland.to}) {
        *end = Vec3(-3, 0, end == &garland.from ? 2 : -2) * kTileSize;
        // The lamp stands on the ground, so it is placed before the end is raised by 1.4 to hang
        // the ribbon. The middle then sags to about 0.7.
        auto& light = Stand(scene, "lamp", *end).Add<PointLight>();
        Tweens::Value(light, &PointLight::range, &PointLight::SetRange, 1.8f, 1).Loops(kEndless, Loop::kBackAndForth);
        end->y += 1.4f;
    }
}

// The name is chosen first because it is also the name of the model whose parts are added. A body
// without a "tool" part goes empty-handed. The capsule is what lets other wanderers notice this
// one.
const Template kWanderer("Showroom wanderer", [](SceneObject& wanderer) {
    const char* looks[] = {"worker_red", "worker_amber", "worker_teal", "fairy"};
    const char* tools[] = {"hoe", "watering_can", "axe", "pickaxe"};
    wanderer.SetName(looks[Random::Range(0, 4)]);
    SceneObject& body = AddModelParts(wanderer, wanderer.name());
    if (SceneObject* hand = body.FindBelow("tool"))
        hand->Add<MeshRenderer>().SetModel(tools[Random::Range(0, 4)]);
    wanderer.Add<Animator>();
    wanderer.Add<Wanderer>();
    auto& collider = wanderer.Add<CapsuleCollider>();
    collider.SetCenter({0, 1, 0});
});

}  // namespace

void BuildFair(SceneObject& scene) {
    SceneObject& eye = SceneObject::New("Camera", &scene);
    eye.SetLocalEuler(kLooksDown);
    // Needs the rotation set above, as forward follows from it. Stepping back along it keeps the
    // origin in the middle of the view.
    eye.SetLocalPosition(eye.forward() * -40.0f);
    eye.Add<Camera>();
    Stand(scene, "ground", {});
    ShowBuildings(scene);
    ShowBeam(scene);
    ShowAcrobats(scene);
    HangGarland(scene);
    // Rows of four, the last of three: number 5 is column 1, row 1 and starts at -2.6, 0, -2.6.
    for (int i = 0; i < 15; ++i)
        kWanderer.Copy(&scene, Vec3(float(i % 4) - 3, 0, float(i / 4) - 3) * 1.3f);
}
