#pragma once

#include "io/assets/Resource.h"
#include "ui/controls/SpriteMgr.h"

namespace Orvan {

// Shows the sprites "name_1", "name_2" and so on in turn.
class SpriteSheet : public Behaviour {
    ORVAN_TYPE(SpriteSheet, Behaviour)

public:
    Ref<Image> img;
    std::string Prefix;
    int CurrentFrame = 0; // of the last change
    int Interval = 0;     // in frames
    int Count = 0;
    int CurrentIndex = 1;

    void Set(const std::string& prefix, int count, int interval);

private:
    void OnObjectCreated() override { img = GetComponent<Image>(); }
    void OnFrameUpdate() override;
    void OnObjectDestroyed() override { Clear(); }
    void Clear(); // lets go of the sprites

    SlotMap<std::string, Ref<SpriteItem>> _dic; // seen already, and held: the image holds only one
};

// Fills the image of its object with a texture of the package.
class ImageLoadStreamingAssets : public Behaviour {
    ORVAN_TYPE(ImageLoadStreamingAssets, Behaviour)

    static void Describe(auto& type) { type.Field("Path", &ImageLoadStreamingAssets::Path); }

public:
    std::string Path;

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDestroyed() override { EngineObject::Destroy(mSprite.get()); }
    Routine Show();

    Ref<Image> mImage;
    Ref<RawImage> mRawImage;
    Ref<Sprite> mSprite; // made here
    bool mIsLoaded = false;
};

// Loads the texture of the raw image on its object from an asset path.
class LoaderUIBgTexture : public Behaviour {
    ORVAN_TYPE(LoaderUIBgTexture, Behaviour)

    static void Describe(auto& type) { type.Field("Path", &LoaderUIBgTexture::Path); }

public:
    std::string Path;

private:
    void OnObjectCreated() override { mImage = GetComponent<RawImage>(); }
    void OnObjectStart() override;
    void OnObjectDestroyed() override { mRes = nullptr; }

    Ref<RawImage> mImage;
    Kept<Resource> mRes;
};

} // namespace Orvan
