#pragma once

#include <png.h>

#include "base/Math.h"
#include "base/Text.h"

namespace Orvan {

// The file of an image with these pixels, rows from the top.
inline Bytes PngOf(unsigned width, unsigned height, const std::vector<Color32>& pixels) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.format = PNG_FORMAT_RGBA;
    image.width = width;
    image.height = height;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    Bytes file(size);
    png_image_write_to_memory(&image, file.data(), &size, 0, pixels.data(), 0, nullptr);
    file.resize(size);
    return file;
}

// The file of a grey image.
inline Bytes PngOf(unsigned width, unsigned height) {
    return PngOf(width, height, std::vector<Color32>(std::size_t{width} * height, {77, 77, 77, 255}));
}

} // namespace Orvan
