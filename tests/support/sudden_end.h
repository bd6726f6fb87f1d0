// What is left of the game's files when the program is killed while it works on them.
#pragma once

#include <functional>

// Does the work, but none of the files change any more from their n-th change on. False when there were fewer changes.
bool EndsSuddenly(int change, const std::function<void()>& work);
