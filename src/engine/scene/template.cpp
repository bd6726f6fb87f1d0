/*
 * Builds objects from named functions. A new object is made outside the tree, filled by its
 * builder while it sleeps, and wakes only when SetParent hangs it under an awake parent. Templates
 * enlist themselves by name on construction and leave the list on destruction.
 */
#include "engine/scene/template.h"

#include <map>

#include "engine/core/log.h"
#include "engine/data/named_things.h"
#include "engine/scene/life_cycle.h"
#include "engine/scene/scenes.h"

namespace {

std::map<std::string, const Template*, std::less<>>& AllTemplates() {
    static std::map<std::string, const Template*, std::less<>> all;
    return all;
}

}  // namespace

NAMED_THINGS(Template, Template::Find);

Template::Template(std::string name, Builder build) : name_(std::move(name)), build_(std::move(build)) {
    if (!AllTemplates().emplace(name_, this).second)
        Log::Error("Two templates are called \"" + name_ + "\": give one another name");
}

Template::~Template() {
    // A second template of the same name was never listed, so its end must not strike out the
    // first.
    if (auto found = AllTemplates().find(name_); found != AllTemplates().end() && found->second == this)
        AllTemplates().erase(found);
}

const Template* Template::Find(std::string_view name) {
    auto found = AllTemplates().find(name);
    if (found != AllTemplates().end())
        return found->second;
    return make_unknown ? make_unknown(name) : nullptr;
}

SceneObject& Template::Build() const {
    auto* copy = new SceneObject(name_);
    copy->made_from_ = this;
    try {
        Needs::Check([&] { build_(*copy); });
    } catch (...) {
        Destroy(copy);
        throw;
    }
    return *copy;
}

SceneObject& Template::Copy(SceneObject* parent) const {
    SceneObject& copy = Build();
    copy.SetParent(parent);
    return copy;
}

SceneObject& Template::Copy(SceneObject* parent, Vec3 position, Quat rotation) const {
    SceneObject& copy = Build();
    // Turns world values into the parent's: under a parent turned by 90 degrees, a wanted 90 about
    // the same axis becomes 0. For a scene's root the values are used as they are.
    if (parent && !parent->is_scene_) {
        rotation = glm::inverse(parent->rotation()) * rotation;
        position = parent->ToOwn(position);
    }
    copy.SetLocalRotation(rotation);
    copy.SetLocalPosition(position);
    copy.SetParent(parent);
    return copy;
}

const SceneObject& Template::Specimen() const {
    // Scenes::Clear destroys the specimen; the Ref then reads as none, and the next call builds a
    // new one.
    if (!specimen_) {
        specimen_ = &Build();
        specimen_->SetParent(&Scenes::SleepingRoot());
    }
    return *specimen_;
}
