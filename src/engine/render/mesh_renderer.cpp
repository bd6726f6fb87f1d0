/*
 * Connects a scene object with the drawing of a mesh in a material. The setters store what to show
 * and report it through Changed(); Show() hands mesh, material, matrix and layer to the instance,
 * or hides it when one is lacking or a canvas stands above. Names of models become templates here,
 * and AddModelParts() makes one object for each piece of a model.
 */
#include "engine/render/mesh_renderer.h"

#include <deque>

#include "engine/canvas/canvas.h"
#include "engine/render/models.h"
#include "engine/scene/template.h"

namespace {

const Template* MakeTemplateOfModel(std::string_view name) {
    constexpr std::string_view kAs = " as ";
    const size_t as = name.find(kAs);
    const std::string model(name.substr(0, as)), material(as == name.npos ? "model" : name.substr(as + kAs.size()));
    if (std::ranges::count(Models::Names(), model) == 0 || !Material::Get(material))
        return nullptr;
    // A deque leaves its elements where they are when it grows at the end, so the pointers given
    // out earlier stay valid. A vector would move them.
    static std::deque<Template> templates;
    return &templates.emplace_back(std::string(name), [=](SceneObject& object) {
        auto& renderer = object.Add<MeshRenderer>();
        renderer.SetModel(model);
        renderer.SetMaterial(Material::Get(material));
    });
}

[[maybe_unused]] const bool models_are_templates = (Template::make_unknown = MakeTemplateOfModel);

}  // namespace

void MeshRenderer::SetMesh(const Mesh* mesh) {
    mesh_ = mesh;
    Changed();
}

void MeshRenderer::SetModel(std::string_view name) {
    SetMesh(&Models::Get(name));
}

void MeshRenderer::SetMaterial(std::shared_ptr<Material> material) {
    material_ = std::move(material);
    owns_material_ = false;
    Changed();
}

Material& MeshRenderer::own_material() {
    if (!owns_material_) {
        SetMaterial(material_->Copy());
        // Must come after SetMaterial(), which clears this flag.
        owns_material_ = true;
    }
    return *material_;
}

Box MeshRenderer::bounds() const {
    return mesh_ ? BoxAt(*mesh_, object().matrix()) : Box{object().position()};
}

void MeshRenderer::Enabled() {
    is_on_canvas_ = object().GetAbove<ScreenCanvas>();
    Visual::Enabled();
}

void MeshRenderer::Show() {
    if (mesh_ && material_ && !is_on_canvas_)
        instance_.Show(Visuals::World(), *mesh_, material_, object().matrix(), object().layer());
    else
        instance_.Hide();
}

void MeshRenderer::Hide() {
    instance_.Hide();
}

SceneObject& AddModelParts(SceneObject& object, std::string_view model) {
    std::vector<SceneObject*> parts;
    for (const ModelPart& part : Models::Parts(model)) {
        // The list has each part after its parent, so the parent's object exists by now. Only the
        // first has -1 and hangs below the given object.
        SceneObject& here = SceneObject::New(part.name, part.parent < 0 ? &object : parts[size_t(part.parent)]);
        here.SetLocalPosition(part.place);
        here.SetLocalEuler(part.turn);
        if (part.mesh)
            here.Add<MeshRenderer>().SetMesh(part.mesh);
        parts.push_back(&here);
    }
    return *parts[0];
}
