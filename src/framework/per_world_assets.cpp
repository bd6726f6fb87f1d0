/*
 * Registers WorldContainer as an asset class; the templates need no code here.
 */
#include "framework/per_world_assets.h"

ASSET_CLASS(WorldContainer);
