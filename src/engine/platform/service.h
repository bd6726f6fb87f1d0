// What the services of the platform have in common.
#pragma once

#include <optional>
#include <string>

#include "engine/data/ordered_map.h"

// Why a service did not do what it was asked. The codes are the service's own.
struct ServiceError {
    int code = 0;
    std::string message;
};
// How something ended that has nothing else to give: none when all went well.
using MaybeError = std::optional<ServiceError>;

using TextMap = OrderedMap<std::string, std::string>;
