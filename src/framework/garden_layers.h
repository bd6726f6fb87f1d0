// The layers that the garden's things are on: they say what a finger can meet, and what a camera sees. Files know them
// by the names in garden_layers.cpp. The engine has "Default" and "Hidden", which is for all on unlit ground.
#pragma once

#include "engine/scene/layers.h"

inline constexpr Layer kTerrainObjectsLayer = 3;  // scenery
inline constexpr Layer kNodesLayer = 4;           // trees and rocks that can be cleared
inline constexpr Layer kBasesLayer = 5;           // buildings
inline constexpr Layer kForSaleSignLayer = 6;
inline constexpr Layer kLightSourcesLayer = 7;
inline constexpr Layer kEffectTargetsLayer = 8;
inline constexpr Layer kGroundLayer = 9;
inline constexpr Layer kPlotsLayer = 10;
inline constexpr Layer kSeedsLayer = 11;  // also plants that wait to be planted
inline constexpr Layer kFloraLayer = 12;
inline constexpr Layer kLootLayer = 13;
inline constexpr Layer kCellsLayer = 14;
inline constexpr Layer kCharactersLayer = 15;
inline constexpr Layer kExclusiveCellsLayer = 16;  // while only some cells can be picked
inline constexpr Layer kTutorialCellLayer = 17;
inline constexpr Layer kVisitorsLayer = 18;  // fairies and the moth
inline constexpr Layer kMinigamesLayer = 19;
inline constexpr Layer kPortraitLayer = 20;  // seen by the camera for portraits alone
inline constexpr Layer kShowcaseLayer = 21;
