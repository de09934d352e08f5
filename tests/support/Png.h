#pragma once

#include <png.h>

#include "base/Text.h"

namespace Orvan {

// The file of a grey image.
inline Bytes PngOf(unsigned width, unsigned height) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.format = PNG_FORMAT_RGB;
    image.width = width;
    image.height = height;
    const Bytes pixels(PNG_IMAGE_SIZE(image), 77);
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    Bytes file(size);
    png_image_write_to_memory(&image, file.data(), &size, 0, pixels.data(), 0, nullptr);
    file.resize(size);
    return file;
}

} // namespace Orvan
