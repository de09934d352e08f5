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

// Gives the material of the image on its object a colour, for all who use it.
class QorlColor : public Behaviour {
    ORVAN_TYPE(QorlColor, Behaviour)

    static void Describe(auto& type) { type.Field("Color", &QorlColor::Color); }

public:
    Orvan::Color Color = Orvan::Color::White;

private:
    void OnFrameUpdate() override;

    Ref<Material> mat;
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
    int request = 0;       // changes whenever it asks for a sprite and its material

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
    // When its sprite is still to come, it takes that one's size then, unless it has got another meanwhile.
    void SetNativeSize() override;
    void OnSpriteCome();

    bool IsMaskable() const override { return IsMask; }
    void BuildMesh(UiMesh& mesh) const override;

private:
    void OnObjectCreated() override;
    bool IsComing() const { return IsLoading && !mSpriteName.empty() && mSpriteName != "0"; }

    std::string mSpriteName;
    std::optional<Vec2> mSizeBefore; // while it waits for the native one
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

// Marks objects of templates.
class CheckUIRaycast : public Behaviour {
    ORVAN_TYPE(CheckUIRaycast, Behaviour)
};

// Shows five values as a pentagon.
class Radar : public Graphic {
    ORVAN_TYPE(Radar, Graphic)
    static void Describe(TypeInfo& type);

public:
    std::vector<float> Values;             // 0 to 1
    std::vector<Ref<Transform>> maxPoints; // the corners at 1
    Ref<Texture> tex;

    void refresh(); // after the values have changed
    Texture* MainTexture() const override { return tex.get(); }
    void BuildMesh(UiMesh& mesh) const override;

private:
    void OnObjectEnabled() override { refresh(); }

    std::array<Vec3, 5> vertexes{};
};

} // namespace Orvan
