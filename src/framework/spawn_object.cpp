/*
 * Lists SpawnObject as an asset class; derived kinds supply Spawn.
 */
#include "framework/spawn_object.h"

ASSET_CLASS(SpawnObject);
