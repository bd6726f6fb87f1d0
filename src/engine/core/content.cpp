#include "engine/core/content.h"

const std::string& ContentFolder() {
    static const std::string folder = GARDEN_ROOT "/content/";
    return folder;
}
