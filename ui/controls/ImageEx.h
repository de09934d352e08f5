#pragma once

#include "engine/ui/Image.h"
#include "io/assets/RemoteImage.h"

namespace Orvan {

enum class eImageType { Atlas, Single, Default }; // where its sprite comes from; `Default`: from the template

// Forces a material on the image of its object.
class ImageChangeMat : public Behaviour {
    ORVAN_TYPE(ImageChangeMat, Behaviour)

    static void Describe(auto& type) { type.Field("Mat", &ImageChangeMat::Mat); }

public:
    Ref<Material> Mat;
};

// An image whose sprite is set by name, and that can be turned gray.
class ImageEx : public Image {
    ORVAN_TYPE(ImageEx, Image)
    static void Describe(TypeInfo& type);

public:
    eImageType ImageType = eImageType::Default;
    bool IsLoading = false;
    bool IsGray = false; // is, or will be when its sprite has come
    bool IsNull = true;  // draws nothing while there is no sprite
    bool IsMask = false; // is cut by masks above it
    bool IsChangeMat = false;
    Ref<Material> GrayMat; // its choice of gray, until the default material changes

    const std::string& GetSpriteName() const { return mSpriteName; } // last asked for
    void SetSpriteName(const std::string& spriteName);               // forgets the default material
    void SyncSpriteName(); // takes that of its template's sprite when nobody has asked for any
    Material* DefaultMat() const { return mDefaultMat.get(); } // to go back to from gray
    void SetDefaultMat(Material* mat);
    void SyncDefaultMat(); // takes the present one when nobody has set any
    void UpdateChangeMat();
    void SetAlpha(float alpha) { color.a = alpha; }
    void SetDefault(); // out of gray
    void SetNull();    // no sprite, no material

    bool IsMaskable() const override { return IsMask; }
    void BuildMesh(UiMesh& mesh) const override;

private:
    void OnObjectCreated() override;

    std::string mSpriteName;
    Ref<Material> mDefaultMat;
    Ref<ImageChangeMat> mChangeMat;
};

// A raw image that can show a downloaded texture, and be turned gray.
class RawImageEx : public RemoteImage {
    ORVAN_TYPE(RawImageEx, RemoteImage)

    static void Describe(auto& type) { type.Field("IsNull", &RawImageEx::IsNull); }

public:
    bool IsNull = false; // draws nothing while there is no texture
    bool isLoading = false;
    bool IsGray = false;
    std::string spriteName;
    std::function<void()> callback;

    void setGray();
    void BuildMesh(UiMesh& mesh) const override;
};

// Only a disc around the image's pivot takes touches.
class CircleRaycastImgageEx : public ImageEx {
    ORVAN_TYPE(CircleRaycastImgageEx, ImageEx)

    static void Describe(auto& type) { type.Field("Raius", &CircleRaycastImgageEx::Raius); }

public:
    float Raius = 5; // in the image's units

    bool IsHit(Vec2 screen, const Camera* camera) const override;
};

// Takes touches and draws nothing.
class Empty4Raycast : public Graphic {
    ORVAN_TYPE(Empty4Raycast, Graphic)

public:
    void BuildMesh(UiMesh&) const override {}
};

} // namespace Orvan
