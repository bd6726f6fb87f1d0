/*
 * Saves pixels as PNG files and loads them through libpng's simplified interface, with a png_image
 * carrying size, format and any error message between the calls.
 */
#include "engine/render/pixels.h"

#include <stdexcept>

#include <png.h>

namespace {

png_image Describe(const Pixels& pixels) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(pixels.width);
    image.height = png_uint_32(pixels.height);
    image.format = PNG_FORMAT_RGBA;
    return image;
}

[[noreturn]] void Fail(png_image& image, const std::string& path) {
    std::string message = path + ": " + image.message;
    png_image_free(&image);
    throw std::runtime_error(message);
}

}  // namespace

Pixels::Pixels(int width, int height) : width(width), height(height), bytes(size_t(width) * size_t(height) * 4) {}

void Pixels::Save(const std::string& path) const {
    png_image image = Describe(*this);
    if (!png_image_write_to_file(&image, path.c_str(), 0, bytes.data(), 0, nullptr))
        Fail(image, path);
}

Pixels Pixels::Load(const std::string& path) {
    png_image image = Describe({});
    if (!png_image_begin_read_from_file(&image, path.c_str()))
        Fail(image, path);
    // The begin call has put the file's own format here. Asking for RGBA again makes libpng
    // convert grey, palette or opaque files to the four bytes a pixel for which the buffer is
    // sized.
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels(int(image.width), int(image.height));
    if (!png_image_finish_read(&image, nullptr, pixels.bytes.data(), 0, nullptr))
        Fail(image, path);
    return pixels;
}
