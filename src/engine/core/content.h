// Where the designer's files lie: assets, texts, maps, models, sounds.
#pragma once

#include <string>

// "content/" of the project that this was built from.
const std::string& ContentFolder();
