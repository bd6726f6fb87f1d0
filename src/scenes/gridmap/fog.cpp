// The fog over the land that is not open yet.
#include "scenes/gridmap/fog.h"

#include "engine/core/seeded_random.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/scene/template.h"
#include "gridmap/fog.h"
#include "scenes/garden/garden.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/worlds.h"
#include "scenes/wiring.h"
#include "ui/widgets/shared_string_loaders.h"
#include "worlds/skins.h"

namespace {

// Neighbours differ, and the same place always has the same one.
class CloudShape : public Component {
public:
    Ref<MeshRenderer> _renderer;

private:
    void Started() override {
        const Vec3 place = object().position();
        const auto spot = uint32_t(std::lround(place.x) * 1013 + std::lround(place.z));
        SeededRandom luck(int((spot * 2654435761u >> 15) * 2246822519u >> 1));
        _renderer->SetModel(std::array{"cloud_1", "cloud_2", "cloud_3"}[size_t(luck.Next(0, 3))]);
        _renderer->object().SetLocalScale({1, 0.6f + 0.07f * float(luck.Next(0, 7)), 1});
        if (luck.Next(0, 10) == 0) {  // the top of a tree looks out of it
            const std::vector<const char*>& trees = TreesOfTheLand();
            const char* tree = trees[size_t(luck.Next(0, int(trees.size())))];
            Template::Find(tree)->Copy(&object()).SetLocalScale({0.85f, 1, 0.85f});
        }
    }
};

const Template kCloud("Cloud", [](SceneObject& cloud) {
    auto& renderer = SceneObject::New("Model", &cloud).Add<MeshRenderer>();
    renderer.SetModel("cloud_1");  // all are measured by this one
    renderer.SetMaterial(Material::Get("cloud"));
    cloud.Add<CloudShape>()._renderer = renderer;
});

// The models of the fog's skins.
const Template kEveningFog("Evening fog", [](SceneObject& fog) { fog.Add<FogTint>(); });
const Template kStarryFog("Starry fog", [](SceneObject& fog) {
    fog.Add<FogTint>()._color = Color::Hex(0x6472B8);
    auto& specks = SceneObject::New("Specks", &fog).Add<ParticleSystem>();
    specks.object().SetLocalPosition({0, 1.6f, 0});
    specks.area = {30, 0.5f, 30};
    specks.rate = 120;
    specks.seconds = {3, 5};
    specks.size = {0.12f, 0.26f};
    specks.speed = {0.02f, 0.1f};
    specks.colors = {{{0, Color::Hex(0xFFF6C8)}, {1, Color::Hex(0xBFD4FF)}}};
});

// Makes the clouds drift, swell and shrink. This renderer shows nothing, but all of them are drawn in its material.
void AddDrift(SceneObject& scene) {
    auto& renderer = SceneObject::New("Drift", &scene).Add<MeshRenderer>();
    renderer.SetMaterial(std::make_shared<Material>("cloud", Shading::kCloud, MaterialValues{.speed = 0.05f}));
    renderer.own_material();
    Material::Add(renderer.shared_material());
    renderer.object().Add<FogOfWarScroller>().fog_scrollers = {
        {.cutoff_value = {0, 0.1f}, .mesh_renderer = renderer, .use_cutoff = true}};
    renderer.object().Add<FogController>()._mesh_renderer = renderer;
}

}  // namespace

void AddFog(Garden& garden) {
    AddDrift(garden.scene);  // it starts first, or it would paint over the skin's colour
    auto& looks = Put<FogManager>(garden.scene, "Fog");
    auto& fog = Put<FogOfWarManager>(looks.object(), "Clouds");
    fog._model = &kCloud;
    fog._for_scalar_adjustment = 1.5f;
    When(obstacles_generated, looks.object()).Then(fog, &FogOfWarManager::Setup);
    When(update_fog_of_war, looks.object()).Then(fog, &FogOfWarManager::UpdateFogOfWar);

    looks._string_loader = fog_loader;
    looks._string_options = fog_options;
    looks._default_option = fog_clouds;
    looks._fogs = {{fog_clouds, fog.object()}, {fog_mist, SceneObject::New("Mist alone", &looks.object())}};
    looks._skin_controller = Put<SkinController>(looks.object(), "Skin");
    When(update_skins_with_requirement_data, *looks._skin_controller, &SkinController::UpdateSkin);
    fog_look->OnValueChanged.Add(&looks, &FogManager::OnValueChanged);
    When(world_started, looks, &FogManager::LoadData).Then(looks, &FogManager::OnValueChanged);
    When(save_notification, looks, &FogManager::Save);
}
