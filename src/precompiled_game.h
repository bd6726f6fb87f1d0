// What nearly every file of the game uses of the engine, compiled once.
#pragma once

#include "precompiled.h"

#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/rectangle.h"
#include "engine/core/action.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/payload.h"
#include "engine/data/asset.h"
#include "engine/scene/routine.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "framework/event_channels.h"
#include "framework/event_listeners.h"
#include "framework/object_pools.h"
#include "framework/shared_values.h"
