/*
 * Reads PNG and JPEG images but keeps only their size: the pixels are decoded into temporary
 * memory, so that a decoding error counts as failure, and then dropped. LoadImage tries PNG first
 * and JPEG second. sTotalByteSize is the sum over the existing textures, so a change of size must
 * subtract the old ByteSize before and add the new one after.
 */
#include "engine/Texture.h"

#include <csetjmp>
#include <cstdio>
#include <optional>

#include <jpeglib.h>
#include <png.h>

namespace Orvan {

ORVAN_DEFINE(Texture, "Orvan.Texture")

namespace {

constexpr unsigned kMaxSide = 8192; // what drawing devices take

struct Size {
    int width, height;
};

std::size_t sTotalByteSize = 0;

std::optional<Size> DecodePng(std::span<const std::uint8_t> bytes) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return {};
    // Tested before the pixels are allocated, which limits them to 8192 x 8192 x 4 bytes, or 256
    // MiB. The image holds memory of the library at this point; png_image_finish_read would free
    // it, an early return must do so itself.
    if (image.width > kMaxSide || image.height > kMaxSide) {
        png_image_free(&image);
        return {};
    }
    // Must be set before PNG_IMAGE_SIZE, which depends on it: 100 x 50 pixels with 4 bytes each
    // need 20000.
    image.format = PNG_FORMAT_RGBA;
    std::vector<png_byte> pixels(PNG_IMAGE_SIZE(image));
    if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr)) return {};
    return Size{static_cast<int>(image.width), static_cast<int>(image.height)};
}

struct JpegFailure : jpeg_error_mgr {
    std::jmp_buf place;
};

// Only plain data lives here: a failure jumps out of the library.
bool DecodeJpeg(const std::uint8_t* bytes, unsigned long count, Size* size) {
    jpeg_decompress_struct image;
    JpegFailure failure;
    image.err = jpeg_std_error(&failure);
    // The library's own handler ends the process. The cast works because image.err points to the
    // base part of a JpegFailure.
    failure.error_exit = [](j_common_ptr one) {
        std::longjmp(static_cast<JpegFailure*>(one->err)->place, 1);
    };
    failure.output_message = [](j_common_ptr) {};
    // Gives 0 at first and 1 after a jump, so errors in the calls below end up here.
    if (setjmp(failure.place)) {
        jpeg_destroy_decompress(&image);
        return false;
    }
    jpeg_create_decompress(&image);
    jpeg_mem_src(&image, bytes, count);
    jpeg_read_header(&image, TRUE);
    const bool fits = image.image_width <= kMaxSide && image.image_height <= kMaxSide;
    if (fits) {
        jpeg_start_decompress(&image);
        const JDIMENSION rowSize = image.output_width * static_cast<JDIMENSION>(image.output_components);
        // The row belongs to the image's memory pool and goes with jpeg_destroy_decompress.
        JSAMPARRAY row =
            image.mem->alloc_sarray(reinterpret_cast<j_common_ptr>(&image), JPOOL_IMAGE, rowSize, 1);
        while (image.output_scanline < image.output_height)
            jpeg_read_scanlines(&image, row, 1);
        *size = {static_cast<int>(image.output_width), static_cast<int>(image.output_height)};
    }
    jpeg_destroy_decompress(&image);
    return fits;
}

} // namespace

Texture::~Texture() {
    sTotalByteSize -= ByteSize();
}

Texture* Texture::CreateTarget(int width, int height) {
    Texture* target = New<Texture>();
    target->mWidth = width;
    target->mHeight = height;
    sTotalByteSize += target->ByteSize();
    return target;
}

bool Texture::LoadImage(std::span<const std::uint8_t> bytes) {
    std::optional<Size> size = DecodePng(bytes);
    if (Size jpeg{}; !size && DecodeJpeg(bytes.data(), bytes.size(), &jpeg)) size = jpeg;
    // After a failure the texture keeps its former size.
    if (!size) return false;
    sTotalByteSize -= ByteSize();
    mWidth = size->width;
    mHeight = size->height;
    sTotalByteSize += ByteSize();
    return true;
}

std::size_t Texture::TotalByteSize() {
    return sTotalByteSize;
}

} // namespace Orvan
