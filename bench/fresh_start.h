// The start and the memory can only be measured in a new process: this program starts itself again with this word.
#pragma once

inline constexpr char kStartAfresh[] = "--start-afresh";
// Prints how many seconds it took, and how many megabytes.
void StartAfresh();
