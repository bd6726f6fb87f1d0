/*
 * Fills a grey picture by asking for the noise at each of its points.
 */
#include "framework/noise_pictures.h"

GreyPicture PerlinNoiseTextureGenerator::GenerateTexture(int width, int height, float scale, float offset_x,
                                                         float offset_y) {
    GreyPicture picture(width, height);
    for (int x = 0; x < width; ++x)
        for (int y = 0; y < height; ++y)
            picture.At(x, y) = CalculateColor(x, y, width, height, scale, offset_x, offset_y);
    return picture;
}

float PerlinNoiseTextureGenerator::CalculateColor(int x, int y, int width, int height, float scale, float offset_x,
                                                  float offset_y) {
    // Places are fractions of the size, so a picture of another size shows the same clouds. At x
    // 25 of 100 with scale 4, the noise is taken at 1 plus the offset.
    return Noise(float(x) / float(width) * scale + offset_x, float(y) / float(height) * scale + offset_y);
}
