// The way from any thread to the game's own one. Answers of the platform take it.
#pragma once

#include "engine/core/action.h"

namespace MainThread {

// Runs it in the next frame, in the order of handing in. Callable from any thread. Callbacks that have an owner, and
// copies of an Action, are made on the main thread alone; here they may only travel along.
void Post(Callback<> call);

// Once a frame: runs what waited when it was called. An error in one is logged and doesn't stop the others.
void RunWaiting();
// Forgets what waits.
void Clear();

}  // namespace MainThread
