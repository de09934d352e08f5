#pragma once

#include <string>
#include <vector>

#include "base/SlotMap.h"
#include "engine/assets/Texture.h"

namespace Orvan {

// Owns textures that were made outside of bundles, by their addresses.
class TextureCache {
public:
    Texture* Find(const std::string& address) const; // null when absent
    void Set(const std::string& address, Texture* texture);

    // Forgets all addresses and destroys the textures, but for those that an image in the scene still shows:
    // they wait for a later call.
    void Clear();

private:
    SlotMap<std::string, Ref<Texture>> mTextures;
    std::vector<Ref<Texture>> mForgotten;
};

} // namespace Orvan
