// Somebody says something: a card with his words, and his portrait over it.
#pragma once

#include "engine/scene/routine.h"

class Camera;
class CanvasGroupController;
class Label;

class Talk : public Component {
public:
    // The portrait is drawn over what this camera sees.
    static Talk& New(SceneObject& scene, Camera& garden_camera);

    // For some seconds.
    void Say(const std::string& model, const std::string& text);

private:
    Routine Show(std::string model, std::string text);

    Ref<SceneObject> studio_;  // where the portrait is taken
    Ref<SceneObject> speaker_;
    Ref<CanvasGroupController> card_;
    Ref<Label> words_;
};
