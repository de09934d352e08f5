#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/Math.h"
#include "base/Text.h"

struct SDL_Surface;

namespace Orvan {

class FrameDrawer;

// An image in memory.
struct Picture {
    int width = 0, height = 0;
    std::vector<Color32> pixels; // rows from the top

    const Color32& At(int x, int y) const; // from the upper left corner; throws `IndexRange`
    Bytes ToPng() const;
    void SavePng(const std::string& file) const; // throws `Error`
};

// Draws frames into memory, as large as the screen. Needs neither a display nor a graphics card.
class PictureMaker {
public:
    PictureMaker(); // throws `Error`
    ~PictureMaker();
    PictureMaker(const PictureMaker&) = delete;
    PictureMaker& operator=(const PictureMaker&) = delete;

    const Picture& Draw(); // the last frame; good until the next call

private:
    Picture mPicture;
    std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> mSurface;
    std::unique_ptr<FrameDrawer> mDrawer;
};

} // namespace Orvan
