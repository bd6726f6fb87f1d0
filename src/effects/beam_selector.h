// Shows one of several beams of light.
#pragma once

#include <vector>

#include "engine/render/animator.h"
#include "engine/scene/template.h"

class BeamSelector : public Component {
public:
    std::vector<const Template*> templates;  // their Animators know "Show" and "Hide"

    void CreateBeam(int index) {
        Destroy(beam.get());
        beam = templates.at(size_t(index))->Copy(&object());
    }
    void Show() { Play("Show"); }
    void Hide() { Play("Hide"); }

private:
    void Play(const char* state) {
        if (beam)
            beam->Get<Animator>()->Play(state);
    }

    Ref<SceneObject> beam;
};
