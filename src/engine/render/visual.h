// The base of all components that show something in the world.
#pragma once

#include "engine/scene/scene_object.h"

// Whatever changes it, and however often, it is brought up to date once, before the next picture.
class Visual : public Component {
public:
    // Brings all of them up to date.
    static void ShowChanges();

protected:
    Visual() { WatchObject(); }

    // Call this when something has changed that Show uses.
    void Changed();
    virtual void Show() = 0;  // only while it works
    virtual void Hide() = 0;

    void Enabled() override { Changed(); }
    void Disabled() override;
    void ObjectChanged() override { Changed(); }

private:
    int waits_at_ = -1;  // among the changed ones
};
