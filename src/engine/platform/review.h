// Lets players review the game without leaving it.
#pragma once

#include "engine/core/action.h"
#include "engine/platform/service.h"

class StoreReview {
public:
    virtual ~StoreReview() = default;

    virtual void RequestFlow(Callback<const MaybeError&> then) = 0;
    // The one that was requested. It ends without an error also when the player has written nothing.
    virtual void LaunchFlow(Callback<const MaybeError&> then) = 0;
};
