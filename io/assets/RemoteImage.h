#pragma once

#include "engine/ui/Image.h"

namespace Orvan {

// Base of images that can show a downloaded texture.
class RemoteImage : public RawImage {
    ORVAN_TYPE(RemoteImage, RawImage)

public:
    int DownloadID = -1; // changed by whoever shows something else: a texture on its way is then not taken
    std::string uri;     // last address asked for
};

} // namespace Orvan
