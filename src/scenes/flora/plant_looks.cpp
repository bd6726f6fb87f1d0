// What plants look like. Files name "flora tulip_1" for an object that shows the model "tulip_1" when the plant is
// ripe, and "tulip_1_growing", if there is one, until then.
#include <deque>

#include "engine/render/mesh_renderer.h"
#include "engine/render/models.h"
#include "engine/render/particle_system.h"
#include "engine/render/point_light.h"
#include "engine/scene/template.h"
#include "flora/kinds/flora_models.h"

namespace {

// --- Models

SceneObject& AddLook(SceneObject& plant, const char* name, const std::string& model) {
    SceneObject& look = SceneObject::New(name, &plant);
    look.SetLocalEuler({0, 225, 0});  // towards the player
    auto& renderer = look.Add<MeshRenderer>();
    renderer.SetModel(model);
    renderer.SetMaterial(Material::Get("plant"));
    return look;
}

// Null means that the name is not one of a plant: either the prefix is missing or there is no
// model for the ripe plant. The caller then tries the other maker. "flora tulip_1" gives
// "tulip_1"; without a model "tulip_1_growing", that one serves for both looks.
const Template* MakePlantTemplate(std::string_view name) {
    constexpr std::string_view kPrefix = "flora ";
    if (!name.starts_with(kPrefix))
        return nullptr;
    const std::vector<std::string> models = Models::Names();
    const std::string ripe(name.substr(kPrefix.size()));
    if (std::ranges::count(models, ripe) == 0)
        return nullptr;
    const std::string growing = std::ranges::count(models, ripe + "_growing") ? ripe + "_growing" : ripe;

    // Pointers to these templates are handed out, and a deque does not move its elements when it
    // grows at the end, as a vector would.
    static std::deque<Template> templates;
    // The names are captured by value, because the template is built after this function has
    // returned.
    return &templates.emplace_back(std::string(name), [=](SceneObject& plant) {
        SceneObject& bud = AddLook(plant, "Growing", growing);
        bud.SetActive(false);
        // Both looks are in every plant from the start, with the growing one hidden; the
        // controller gets the two to switch between.
        plant.Add<FloraModelController>().SetSceneObjects(&bud, &AddLook(plant, "Ripe", ripe));
    });
}

const Template* (*make_other_template)(std::string_view name) = nullptr;

// Not sooner: the engine has to have named its own maker first.
[[maybe_unused]] const bool plants_are_templates = [] {
    Assets::BeforeLoad().Add([] {
        // Runs the swap once. A second exchange would store this very maker as the other one, and
        // an unknown name would then call it without end.
        if (!make_other_template)
            make_other_template = std::exchange(Template::make_unknown, [](std::string_view name) {
                const Template* plant = MakePlantTemplate(name);
                return plant ? plant : make_other_template(name);
            });
    });
    return true;
}();

// --- Effects. Those that last are plain lights, which cost nothing from frame to frame.

void AddLight(SceneObject& effect, uint32_t color, float strength) {
    auto& light = effect.Add<PointLight>();
    light.SetColor(Color::Hex(color));
    light.SetStrength(strength);
}

ParticleSystem& AddSpecks(SceneObject& effect, float rate, uint32_t from, uint32_t to) {
    auto& specks = effect.Add<ParticleSystem>();
    specks.rate = rate;
    // The colour changes over the first 0.6 of a speck's life and fades to nothing over the rest.
    specks.colors = {{{0, Color::Hex(from)}, {0.6f, Color::Hex(to)}, {1, Color::Hex(to, 0)}}};
    return specks;
}

const Template kNightLight("Night light", [](SceneObject& effect) { AddLight(effect, 0xFFD66E, 0.22f); });
const Template kBlueLight("Blue light", [](SceneObject& effect) { AddLight(effect, 0x9FC4FF, 0.35f); });
const Template kBreath("Breath", [](SceneObject& effect) {
    // At 2.5 a second and about a second of life, two or three motes are in the air.
    auto& motes = AddSpecks(effect, 2.5f, 0xFFF696, 0xFFD66E);
    motes.seconds = {0.8f, 1.2f};
    motes.size = {0.07f, 0.15f};
    motes.area = {0.5f, 0.2f, 0.5f};
});
const Template kDrizzle("Drizzle", [](SceneObject& effect) {
    auto& drops = AddSpecks(effect, 26, 0x9AD4F5, 0x4FA3E3);
    drops.seconds = {0.55f, 0.65f};
    drops.size = {0.07f, 0.13f};
    drops.speed = {0, 0.2f};
    drops.area = {0.6f, 0.1f, 0.6f};
    // In 0.6 seconds a drop falls about 9 * 0.6 * 0.6 / 2 = 1.6 units, so its lifetime also sets
    // how deep the drizzle reaches.
    drops.gravity = 9;
    drops.shines = false;
});

}  // namespace
