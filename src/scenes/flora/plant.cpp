/*
 * Builds the object a garden plant lives in and the signs that float over it. kPlant puts the
 * controller, a collider for taps, the skin, the canvas for gains and two signs of need on one
 * object, and hands them to the controller through its fields. Signs and canvas place themselves
 * whenever they are enabled, by asking the FloraController above them for the model on show; they
 * do not follow growth while they stay visible. kMayBePicked and kPicked work the same way, so
 * they too must be created below a plant.
 */
#include "scenes/flora/plant.h"

#include "effects/particle_effects.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/sprite.h"
#include "engine/render/world_sprite.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/resources.h"
#include "framework/garden_layers.h"
#include "scenes/kit/effects.h"
#include "scenes/kit/look.h"
#include "scenes/kit/sounds.h"
#include "scenes/shared/flora.h"
#include "scenes/wiring.h"
#include "ui/messages/rising_texts.h"
#include "ui/view/cameras.h"
#include "worlds/skins.h"

namespace {

// So far above the plant as it has grown by now.
void PlaceOverPlant(SceneObject& object, float gap) {
    // Needs a FloraController above the object. Without a model, or a mesh renderer in it, the
    // object keeps the place it has.
    const auto& plant = *object.GetAbove<FloraController>();
    const SceneObject* model = plant.skin_controller()->current_model();
    const MeshRenderer* shown = model ? model->GetBelow<MeshRenderer>() : nullptr;
    if (!shown)
        return;
    const Box& bounds = shown->mesh()->bounds;
    // The top of the mesh is its centre plus half its height, scaled as the plant is; the gap is
    // not scaled. With a centre of 0.4, a half height of 0.4, a scale of 1.5 and a gap of 1.2 the
    // object goes to 0.8 * 1.5 + 1.2 = 2.4.
    object.SetLocalPosition({0, (bounds.center.y + bounds.half.y) * plant.GetVisualScale().y + gap, 0});
}

// Copies the camera's rotation instead of aiming at the camera, so all signs lie parallel to the
// picture. Without a main camera the rotation stays as it is.
void TurnToViewer(SceneObject& object) {
    if (const Camera* camera = CameraController::Main())
        object.SetRotation(camera->object().rotation());
}

// These two find their place when they appear, and cost nothing after that.
class NeedSign : public Component {
public:
    // The part that is turned. The sign itself keeps its rotation, so a stretch of the sign stays
    // upright.
    Ref<SceneObject> _face;

private:
    void Enabled() override {
        PlaceOverPlant(object(), 1.2f);
        TurnToViewer(*_face);
    }
};

class GainsCanvas : public Canvas {
    void Enabled() override {
        PlaceOverPlant(object(), 0.5f);
        TurnToViewer(object());
        // This override hides the canvas's own Enabled, so it has to be called, and it comes last
        // to find the canvas already in place.
        Canvas::Enabled();
    }
};

// It stands a little towards the viewer, in front of the neighbours' leaves.
class PickSign : public Component {
    void Enabled() override {
        PlaceOverPlant(object(), 1);
        TurnToViewer(object());
        // Has to follow the turn: forward is now the camera's direction of view, so a step back
        // along it leads to the viewer.
        object().SetPosition(object().position() - object().forward() * 1.5f);
    }
};

// A negative depth brings the picture nearer to the viewer, as the face looks the way the camera
// does. Layers of one sign need different depths to keep their order.
WorldSprite& AddPicture(SceneObject& face, const char* sprite, float size, float depth) {
    auto& picture = SceneObject::New(sprite, &face).Add<WorldSprite>();
    picture.object().SetLocalPosition({0, 0, depth});
    picture.SetSprite(Sprites::Find(sprite));
    picture.SetSize(Vec2(size));
    return picture;
}

void BuildPickSign(SceneObject& sign, const char* strokes, const Color& ground) {
    sign.Add<PickSign>();
    AddPicture(sign, "round", 1.08f, 0).SetColor(Look::kPlum);
    // The smaller disc leaves a plum rim of (1.08 - 0.94) / 2 = 0.07 around it.
    AddPicture(sign, "round", 0.94f, -0.05f).SetColor(ground);
    AddPicture(sign, strokes, 0.55f, -0.1f).SetColor(Look::kPlum);
}

// Of pictures, not on a canvas: a whole garden may be thirsty at once, and these are drawn together.
SceneObject& AddNeed(SceneObject& plant, const char* name, const char* icon, float stretch) {
    SceneObject& sign = SceneObject::New(name, &plant);
    SceneObject& level = SceneObject::New("Level", &sign);
    // Undoes the stretch of the sign in height, so that the pictures stay round: 1.2 times 1 / 1.2
    // is 1. The stretch must not be zero.
    level.SetLocalScale({1, 1 / stretch, 1});
    SceneObject& face = SceneObject::New("Face", &level);
    sign.Add<NeedSign>()._face = face;
    AddPicture(face, "disc", 1.05f, 0).SetColor(Look::kCard);
    AddPicture(face, icon, 0.75f, -0.05f);
    sign.SetActive(false);
    return sign;
}

RisingTextDisplay& AddGains(SceneObject& plant) {
    constexpr float kUnitsOfCanvas = 0.011f;
    auto& canvas = SceneObject::New("Gains", &plant).Add<GainsCanvas>();
    // The canvas of 300 by 100 becomes 3.3 by 1.1 units in the garden.
    canvas.object().SetLocalScale(kUnitsOfCanvas);
    RisingTextDisplay& gains = GameEffects::AddRisingTexts(canvas.rectangle().SetSize({300, 100}));
    gains._own_canvas = canvas;
    return gains;
}

ParticleEffectDataTemplate* Effect(const char* name) {
    return Assets::Get<ParticleEffectDataTemplate>(name);
}

}  // namespace

const Template kMayBePicked("May be picked", [](SceneObject& sign) {
    BuildPickSign(sign, "plus", Look::kAmber);
    // The layer and the collider let a tap find this sign; kPicked gets neither.
    sign.SetLayer(kFloraLayer);
    sign.Add<SphereCollider>().SetRadius(0.5f);
});
const Template kPicked("Picked", [](SceneObject& sign) { BuildPickSign(sign, "tick", Color::Hex(0x8FF0A0)); });

void PutThirstSignAway(FloraController& plant, bool is_away) {
    SceneObject& sign = *plant._scene_object_flora_depleted;
    // Switches the face and the collider and leaves the sign's own active state alone. The need
    // can thus come or go meanwhile, and the sign is right again when it is brought back.
    sign.Get<NeedSign>()->_face->SetActive(!is_away);
    sign.Get<SphereCollider>()->SetEnabled(!is_away);
}

const Template kPlant("Flora", [](SceneObject& object) {
    object.SetLayer(kFloraLayer);
    auto& plant = Put<FloraController>(object);
    plant.interaction_collider = object.Add<BoxCollider>();
    plant.interaction_collider->SetSize({1.6f, 1.2f, 1.6f});
    // Half the height of 1.2, so the box stands on the ground.
    plant.interaction_collider->SetCenter({0, 0.6f, 0});
    plant.flora_resource_controller = object.Add<FloraResourceController>();
    plant._skin_controller = object.Add<SkinController>();
    plant._rising_text_display = AddGains(object);
    plant._scene_object_flora_depleted = AddNeed(object, "Thirst", "icon_water", 1.2f);  // thirst stretches its sign
    plant._scene_object_flora_depleted->SetLayer(kFloraLayer);
    plant._scene_object_flora_depleted->Add<SphereCollider>().SetRadius(0.5f);
    plant._scene_object_flora_removal = AddNeed(object, "To be pulled", "icon_weed", 1);

    plant._on_appearing = {Effect("effect_plant"), sound_collect};
    plant._on_ripening = {Effect("effect_harvest"), sound_tick};
    plant._on_tending = {nullptr, sound_water};
    plant._on_moving = {Effect("effect_plant"), sound_plant};
    plant._on_digging_up = {Effect("effect_dig"), sound_dig};
});
