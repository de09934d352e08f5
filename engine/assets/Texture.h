#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/EngineObject.h"

namespace Orvan {

// An image. One from a file stays packed; whoever draws unpacks it.
class Texture : public EngineObject {
    ORVAN_TYPE(Texture, EngineObject)

public:
    ~Texture() override;

    // Whether `LoadImage` would take them. For any thread.
    static bool IsImage(std::span<const std::uint8_t> bytes);
    // Takes over a PNG or JPEG image; false, and no change, when the bytes are none or are damaged.
    bool LoadImage(std::span<const std::uint8_t> bytes);
    // Takes over pixels as `Pixels` gives them.
    void SetPixels(int width, int height, std::vector<Color32> pixels);
    // An empty one, for cameras to draw into.
    static Texture* CreateTarget(int width, int height);

    // Rows from the top, unpacked by each call. Empty for a target.
    std::vector<Color32> Pixels() const;
    int Revision() const { return mRevision; } // another one for each image taken over

    int Width() const { return mWidth; }
    int Height() const { return mHeight; }

    // What the image takes in the memory of a drawing device.
    std::size_t ByteSize() const {
        return static_cast<std::size_t>(mWidth) * static_cast<std::size_t>(mHeight) * sizeof(Color32);
    }

    static std::size_t TotalByteSize(); // of all textures

private:
    void Resize(int width, int height);

    // One of them; a target has neither.
    Bytes mFile;
    std::vector<Color32> mPixels;

    int mRevision = 0;
    int mWidth = 0;
    int mHeight = 0;
};

} // namespace Orvan
