// The warnings that come up in ordinary play: a full bag, a gift that is not due. In a test that plays they fail
// nothing, and are not among the Complaints(). A test that is about one reads it here.
#pragma once

#include <string>

namespace EverydayWarnings {

// Those since the last time, with "; " between them.
std::string Heard();

// For the fixtures.
void Allow(bool are_allowed);
// Whether it is one, and allowed. Then it is noted.
bool Take(const std::string& warning);

}  // namespace EverydayWarnings
