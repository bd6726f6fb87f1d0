// Tells the player which world he is in.
#pragma once

#include "engine/canvas/label.h"

class WorldContainer;

class WorldNamePanel : public Component {
public:
    Ref<Label> _title;
    Ref<Label> _subtitle;
    WorldContainer* _world_container = nullptr;
    NEEDS(_title, _subtitle, _world_container);

protected:
    void Started() override;
};
