// A network that shows other people's videos, for which the player gets a reward.
#pragma once

#include <memory>
#include <string>

#include "engine/core/action.h"
#include "engine/platform/service.h"

// One that has been loaded. It can be shown once.
class NetworkAd {
public:
    virtual ~NetworkAd() = default;

    virtual bool CanShow() const = 0;
    // Fills the screen. `rewarded` runs when the player has earned the reward, which may be before the end.
    virtual void Show(Callback<> rewarded) = 0;

    Action<> OnOpened;
    Action<> OnClosed;
    Action<const ServiceError&> OnFailed;  // it could not be shown
};

class AdNetwork {
public:
    virtual ~AdNetwork() = default;

    virtual void Start(Callback<> ready) = 0;
    // The extras go along with the request: "npa" = "1" asks for ads that know nothing of the player.
    virtual void Load(const std::string& unit_id, const TextMap& extras, Callback<std::shared_ptr<NetworkAd>> then,
                      Callback<const ServiceError&> failed) = 0;
};
