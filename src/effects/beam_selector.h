// Shows one of several beams of light.
#pragma once

#include <vector>

#include "engine/scene/template.h"

// In no scene.
class BeamSelector : public Component {
public:
    std::vector<const Template*> templates;  // their Animators know "Show" and "Hide"
    NEEDS(templates);

    void CreateBeam(int index);
    void Show() { Play("Show"); }
    void Hide() { Play("Hide"); }

private:
    void Play(const char* state);

    Ref<SceneObject> beam;
};
