#pragma once

#include "engine/assets/Assets.h"
#include "engine/ui/Graphic.h"

namespace Orvan {

enum class ImageType { Simple, Sliced, Tiled, Filled };
enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };

// Shows a sprite.
class Image : public Graphic {
    ORVAN_TYPE(Image, Graphic)
    static void Describe(TypeInfo& type);

public:
    Ref<Sprite> sprite;
    ImageType type = ImageType::Simple; // `Sliced` keeps the sprite's borders unstretched
    FillMethod fillMethod = FillMethod::Radial360;
    int fillOrigin = 0; // 0 to 3: from the left or bottom; at a corner or side, clockwise from the lower left
    bool fillClockwise = true;
    bool preserveAspect = false;

    float GetFillAmount() const { return mFillAmount; }
    void SetFillAmount(float amount) { mFillAmount = amount > 0 ? Clamp01(amount) : 0; }
    virtual void SetNativeSize(); // one UI unit for each pixel

    Texture* MainTexture() const override;
    void BuildMesh(UiMesh& mesh) const override;
    LayoutSize GetLayoutSize(Axis axis) const override;

private:
    void BuildFilled(UiMesh& mesh, const Rect& place, const Rect& uv) const;

    float mFillAmount = 1;
};

// Shows a texture as it is.
class RawImage : public Graphic {
    ORVAN_TYPE(RawImage, Graphic)
    static void Describe(TypeInfo& type);

public:
    Ref<Texture> texture;
    Rect uvRect{0, 0, 1, 1};

    Texture* MainTexture() const override { return texture.get(); }
    void BuildMesh(UiMesh& mesh) const override;
};

} // namespace Orvan
