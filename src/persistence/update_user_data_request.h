// One record on its way to the player's account.
#pragma once

#include <string>
#include <utility>

#include "engine/platform/backend.h"

struct UpdateUserDataRequestData {
    std::pair<std::string, std::string> user_data;  // key and text
    RecordPermission permission = RecordPermission::kPrivate;
};
