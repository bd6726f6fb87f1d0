// Asks the players, where the law wants it, whether ads may know them.
#pragma once

#include "engine/core/action.h"
#include "engine/platform/service.h"

enum class ConsentStatus { kUnknown, kNotRequired, kRequired, kObtained };

class Consent {
public:
    virtual ~Consent() = default;

    // Finds out what the law wants here. Comes first in each run.
    virtual void Update(Callback<const MaybeError&> then) = 0;
    // `then` runs when the player has closed the form, or at once where none is required.
    virtual void ShowFormIfRequired(Callback<const MaybeError&> then) = 0;
    // For players who want to change their answer.
    virtual void ShowPrivacyOptions(Callback<const MaybeError&> then) = 0;

    virtual ConsentStatus Status() const = 0;
    virtual bool CanRequestAds() const = 0;
    // Forgets the answer.
    virtual void Reset() = 0;
};
