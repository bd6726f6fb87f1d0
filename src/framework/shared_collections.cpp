/*
 * Lists the concrete collections as asset classes; the header only declares Sprite, SceneObject
 * and GameEvent, so their full definitions are included here.
 */
#include "framework/shared_collections.h"

#include "engine/render/sprite.h"
#include "engine/scene/scene_object.h"
#include "framework/event_channels.h"

ASSET_CLASS(Asset);  // lists can hold any
ASSET_CLASS(SharedIntList);
ASSET_CLASS(SharedFloatList);
ASSET_CLASS(SharedStringList);
ASSET_CLASS(SharedSpriteList);
ASSET_CLASS(SharedDictionaryStringBool);
ASSET_CLASS(SharedBools);
ASSET_CLASS(SharedSceneObjectList);
ASSET_CLASS(SharedSceneObjectQueue);
ASSET_CLASS(GameEvents);
