// Where the designer's files lie: assets, texts, maps, models, sounds.
#pragma once

#include <string>

// "content/" beside the program, or else that of the project that it was built from.
const std::string& ContentFolder();
// Another one, with its slash at the end. Models and sprites that were read already stay.
void SetContentFolder(const std::string& folder);
