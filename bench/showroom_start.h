// The start can only be measured in a new process: this program starts itself again with this word.
#pragma once

inline constexpr char kStartShowroom[] = "--start-showroom";
// Prints how many seconds it took.
void StartShowroom();
