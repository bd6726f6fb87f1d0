// The showroom's screens: each field of the bottom bar opens one, and closes it again.
#pragma once

#include <map>
#include <string>

#include "engine/canvas/rectangle.h"

class Button;
class CanvasGroupController;

class Pages : public Component {
public:
    // On a canvas over the fair. One can stand open from the start.
    static Pages& New(SceneObject& scene, const std::string& open = {});

    // The open one closes. None only does that.
    void Open(const std::string& name);
    void Toggle(const std::string& name) { Open(name == open_ ? "" : name); }

private:
    struct Page {
        Ref<CanvasGroupController> panel;
        Ref<Button> button;
    };
    std::map<std::string, Page> pages_;
    std::string open_;
};

// --- What they hold. Each gives back the button that closes it.

Button& ShowManyRows(Rectangle& page);
Button& ShowWidgets(Rectangle& page);
Button& ShowTexts(Rectangle& page);
Button& ShowCards(Rectangle& page);
Button& ShowDevice(Rectangle& page);
