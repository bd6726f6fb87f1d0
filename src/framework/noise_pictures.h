// Cloudy pictures that say where things grow close together.
#pragma once

#include "engine/core/noise.h"

namespace PerlinNoiseTextureGenerator {

// The larger the scale, the smaller its clouds.
GreyPicture GenerateTexture(int width, int height, float scale, float offset_x, float offset_y);
// One point of such a picture: how light it is, from 0 to 1.
float CalculateColor(int x, int y, int width, int height, float scale, float offset_x, float offset_y);

}  // namespace PerlinNoiseTextureGenerator
