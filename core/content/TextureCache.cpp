/*
 * Keeps textures by address and puts off destroying them while the scene shows them. Set and Clear
 * both move outgoing textures to mForgotten, and Clear alone goes through that list. A texture
 * replaced by Set therefore lives at least until the next Clear.
 */
#include "core/content/TextureCache.h"

#include <unordered_set>

#include "engine/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace Orvan {

Texture* TextureCache::Find(const std::string& address) const {
    const Ref<Texture>* texture = mTextures.Find(address);
    return texture ? texture->get() : nullptr;
}

void TextureCache::Set(const std::string& address, Texture* texture) {
    if (Texture* old = Find(address)) mForgotten.push_back(old);
    mTextures.Set(address, texture);
}

void TextureCache::Clear() {
    for (const auto& [address, texture] : mTextures)
        mForgotten.push_back(texture);
    mTextures.Clear();
    // Spares the walk over the whole scene when nothing waits to be destroyed.
    if (mForgotten.empty()) return;
    std::unordered_set<const Texture*> shown;
    for (const SceneObject* root : SceneObject::Roots()) {
        for (const Graphic* graphic : root->GetComponentsInChildren<Graphic>(true))
            shown.insert(graphic->MainTexture());
    }
    std::erase_if(mForgotten, [&](const Ref<Texture>& texture) {
        if (shown.contains(texture.get())) return false;
        EngineObject::Destroy(texture.get());
        return true;
    });
}

} // namespace Orvan
