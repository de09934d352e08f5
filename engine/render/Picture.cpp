/*
 * Renders frames into main memory and turns them into PNG data, files or textures. At start-up it
 * installs itself in `ScreenCapture`, whose calls then build a new maker each and draw one frame.
 * The surface wraps the picture's own pixels and the renderer draws onto that surface, so the
 * order of the members matters: the drawer ends first, the pixels last.
 */
#include "engine/render/Picture.h"

#include <SDL.h>
#include <png.h>

#include "base/File.h"
#include "engine/device/Screen.h"
#include "engine/device/ScreenCapture.h"
#include "engine/render/FrameDrawer.h"

namespace Orvan {
namespace {

[[maybe_unused]] const bool kInstalled = [] {
    // The temporary maker lives until the end of the whole statement, so the picture it returns by
    // reference is still there while it is saved.
    ScreenCapture::writer = [](const std::string& file) { PictureMaker().Draw().SavePng(file); };
    ScreenCapture::reader = [] {
        PictureMaker maker;
        const Picture& picture = maker.Draw();
        Texture* texture = New<Texture>();
        texture->SetPixels(picture.width, picture.height, picture.pixels);
        return texture;
    };
    return true;
}();

} // namespace

const Color32& Picture::At(int x, int y) const {
    if (x < 0 || y < 0 || x >= width || y >= height) throw IndexRange("outside of the picture");
    return pixels[static_cast<std::size_t>(y) * static_cast<std::size_t>(width) +
                  static_cast<std::size_t>(x)];
}

Bytes Picture::ToPng() const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.format = PNG_FORMAT_RGBA;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    // An upper bound; writing puts the true length into `size`, and the rest is cut off.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    Bytes content(size);
    if (!png_image_write_to_memory(&image, content.data(), &size, 0, pixels.data(), 0, nullptr))
        throw Error("cannot pack a picture: " + std::string(image.message));
    content.resize(size);
    return content;
}

void Picture::SavePng(const std::string& file) const {
    ReplaceFile(file, AsText(ToPng()));
}

PictureMaker::PictureMaker() : mSurface(nullptr, SDL_FreeSurface) {
    mPicture.width = Screen::width;
    mPicture.height = Screen::height;
    mPicture.pixels.resize(static_cast<std::size_t>(Screen::width) *
                           static_cast<std::size_t>(Screen::height));
    // The surface only points to the pixels: the vector must not be resized from here on.
    mSurface.reset(SDL_CreateRGBSurfaceWithFormatFrom(mPicture.pixels.data(), Screen::width, Screen::height,
                                                      32, Screen::width * static_cast<int>(sizeof(Color32)),
                                                      SDL_PIXELFORMAT_RGBA32));
    SDL_Renderer* renderer = mSurface ? SDL_CreateSoftwareRenderer(mSurface.get()) : nullptr;
    if (!renderer) throw Error("cannot draw into memory: " + std::string(SDL_GetError()));
    mDrawer = std::make_unique<FrameDrawer>(renderer);
}

PictureMaker::~PictureMaker() = default;

const Picture& PictureMaker::Draw() {
    mDrawer->Draw();
    // SDL queues its drawing, so the pixels are complete only after this.
    SDL_RenderFlush(&mDrawer->GetRenderer());
    for (Color32& pixel : mPicture.pixels)
        pixel.a = 255; // blending has rounded it down
    return mPicture;
}

} // namespace Orvan
