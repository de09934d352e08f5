/*
 * Decodes PNG and JPEG images into RGBA pixels and counts the bytes that living textures take.
 * LoadImage runs a full decode to check a file, then keeps its packed bytes, which Pixels decodes
 * anew at each call; SetPixels keeps ready pixels instead. Both end in Resize, which moves the
 * shared total along with the size, and the destructor takes the last size off again.
 */
#include "engine/assets/Texture.h"

#include <csetjmp>
#include <cstdio>

#include <jpeglib.h>
#include <png.h>

namespace Orvan {

ORVAN_DEFINE(Texture)

namespace {

constexpr unsigned kMaxSide = 8192; // what drawing devices take

struct Size {
    int width, height;
};

std::size_t sTotalByteSize = 0;

// Both decode the whole image, into `pixels` when it is given; that has room for the size found before.
bool DecodePng(std::span<const std::uint8_t> bytes, Size* size, Color32* pixels) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return false;
    // The header is read by now but no pixels, so the limit holds before memory is taken for them:
    // at most 8192 * 8192 * 4 bytes, or 256 MiB.
    if (image.width > kMaxSide || image.height > kMaxSide) {
        png_image_free(&image);
        return false;
    }
    image.format = PNG_FORMAT_RGBA;
    // With no target a scratch buffer takes the pixels, as damage may show only when they are
    // unpacked.
    std::vector<png_byte> own(pixels ? 0 : PNG_IMAGE_SIZE(image));
    *size = {static_cast<int>(image.width), static_cast<int>(image.height)};
    return png_image_finish_read(&image, nullptr, pixels ? static_cast<void*>(pixels) : own.data(), 0,
                                 nullptr);
}

struct JpegFailure : jpeg_error_mgr {
    std::jmp_buf place;
};

// Only plain data lives here: a failure jumps out of the library.
bool DecodeJpeg(std::span<const std::uint8_t> bytes, Size* size, Color32* pixels) {
    jpeg_decompress_struct image;
    JpegFailure failure;
    image.err = jpeg_std_error(&failure);
    // The library's own handler ends the process, and a handler must not return, so this one jumps
    // back to setjmp.
    failure.error_exit = [](j_common_ptr one) {
        std::longjmp(static_cast<JpegFailure*>(one->err)->place, 1);
    };
    failure.output_message = [](j_common_ptr) {};
    if (setjmp(failure.place)) {
        jpeg_destroy_decompress(&image);
        return false;
    }
    jpeg_create_decompress(&image);
    jpeg_mem_src(&image, bytes.data(), bytes.size());
    jpeg_read_header(&image, TRUE);
    const bool fits = image.image_width <= kMaxSide && image.image_height <= kMaxSide;
    if (fits) {
        const bool isPrint = image.num_components == 4; // inks, which the library leaves as they are
        image.out_color_space = isPrint ? JCS_CMYK : JCS_EXT_RGBA;
        jpeg_start_decompress(&image);
        const JDIMENSION rowSize = image.output_width * sizeof(Color32);
        // One row from the image's own pool, which jpeg_destroy_decompress frees after a jump too;
        // the jump would skip a vector's destructor.
        JSAMPARRAY own =
            image.mem->alloc_sarray(reinterpret_cast<j_common_ptr>(&image), JPOOL_IMAGE, rowSize, 1);
        while (image.output_scanline < image.output_height) {
            Color32* to = pixels ? pixels + image.output_scanline * image.output_width : nullptr;
            JSAMPROW row = to ? reinterpret_cast<JSAMPROW>(to) : *own;
            jpeg_read_scanlines(&image, &row, 1);
            for (JDIMENSION x = 0; to && isPrint && x < image.output_width; ++x) {
                // The fourth ink scales the others: 200 with a fourth of 128 gives 200 * 128 / 255
                // = 100. All three are worked out before 255 replaces the fourth.
                const auto with = [&](int ink) { return static_cast<std::uint8_t>(ink * to[x].a / 255); };
                to[x] = {with(to[x].r), with(to[x].g), with(to[x].b), 255};
            }
        }
        *size = {static_cast<int>(image.output_width), static_cast<int>(image.output_height)};
    }
    jpeg_destroy_decompress(&image);
    return fits;
}

bool Decode(std::span<const std::uint8_t> bytes, Size* size, Color32* pixels) {
    return DecodePng(bytes, size, pixels) || DecodeJpeg(bytes, size, pixels);
}

} // namespace

Texture::~Texture() {
    sTotalByteSize -= ByteSize();
}

Texture* Texture::CreateTarget(int width, int height) {
    Texture* target = New<Texture>();
    target->Resize(width, height);
    return target;
}

bool Texture::IsImage(std::span<const std::uint8_t> bytes) {
    Size size{};
    return Decode(bytes, &size, nullptr);
}

bool Texture::LoadImage(std::span<const std::uint8_t> bytes) {
    Size size{};
    // Decoded before a member changes, so a failure leaves the old image in place.
    if (!Decode(bytes, &size, nullptr)) return false;
    mFile.assign(bytes.begin(), bytes.end());
    mPixels = {};
    ++mRevision;
    Resize(size.width, size.height);
    return true;
}

void Texture::SetPixels(int width, int height, std::vector<Color32> pixels) {
    mFile = {};
    mPixels = std::move(pixels);
    ++mRevision;
    Resize(width, height);
}

void Texture::Resize(int width, int height) {
    // ByteSize reads the fields, so the old size goes off first: from 100 x 100 to 200 x 60 the
    // total loses 40000 and gains 48000.
    sTotalByteSize -= ByteSize();
    mWidth = width;
    mHeight = height;
    sTotalByteSize += ByteSize();
}

std::vector<Color32> Texture::Pixels() const {
    if (mFile.empty()) return mPixels;
    // Room for width * height pixels, as found when LoadImage decoded these same bytes.
    std::vector<Color32> pixels(ByteSize() / sizeof(Color32));
    Size size{};
    Decode(mFile, &size, pixels.data());
    return pixels;
}

std::size_t Texture::TotalByteSize() {
    return sTotalByteSize;
}

} // namespace Orvan
