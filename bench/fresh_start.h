// The start and the memory can only be measured in a new process: this program starts itself again with this word.
#pragma once

inline constexpr char kStartAfresh[] = "--start-afresh";
// Prints how many seconds it took, how many megabytes, and the seconds of the slowest first picture of a model.
void StartAfresh();
