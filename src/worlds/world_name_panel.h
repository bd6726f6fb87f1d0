// Tells the player which world he is in.
#pragma once

#include "engine/canvas/label.h"

class WorldContainer;

class WorldNamePanel : public Component {
public:
    Ref<Label> _title;
    Ref<Label> _subtitle;
    WorldContainer* _world_container = nullptr;

protected:
    void Started() override;
};
