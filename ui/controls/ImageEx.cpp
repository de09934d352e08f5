/*
 * Draws images whose sprite may come later than the request for it, and some smaller graphics for
 * touches, tints and a chart. An `ImageEx` keeps a name, a default material and a gray one; a
 * newly set name drops both materials, and `SyncDefaultMat` notes the present one so that
 * `SetDefault` can return to it. `Radar` computes its corners in `refresh`, and `BuildMesh` draws
 * what was stored there.
 */
#include "ui/controls/ImageEx.h"

#include "engine/ui/UiSpace.h"
#include "ui/OrvanExt.h"
#include "ui/ViewTool.h"

namespace Orvan {

ORVAN_DEFINE(ImageChangeMat)
ORVAN_DEFINE(ImageEx)
ORVAN_DEFINE(RawImageEx)
ORVAN_DEFINE(CircleRaycastImgageEx)
ORVAN_DEFINE(Empty4Raycast)
ORVAN_DEFINE(QorlColor)
ORVAN_DEFINE(CheckUIRaycast)
ORVAN_DEFINE(Radar)

void ImageEx::Describe(TypeInfo& type) {
    type.Field("IsGray", &ImageEx::IsGray)
        .Field("IsNull", &ImageEx::IsNull)
        .Field("IsMask", &ImageEx::IsMask)
        .Field("spriteName", &ImageEx::mSpriteName)
        .Field("IsLoading", &ImageEx::IsLoading)
        .Field("IsChangeMat", &ImageEx::IsChangeMat);
}

void ImageEx::OnObjectCreated() {
    if (request == 0) { // nobody has asked this one: it may be a copy, whose original waits for its sprite
        // Has to be worked out before `IsLoading` is cleared, because `IsComing` reads it.
        const bool isWaiting = !sprite && IsComing();
        IsLoading = false;
        if (isWaiting) OrvanExt::SetSprite(this, mSpriteName);
    }
    SyncSpriteName();
    if (IsChangeMat) mChangeMat = GetComponent<ImageChangeMat>();
    if (ImageType != eImageType::Default) UpdateChangeMat(); // its sprite has come before it was shown
}

void ImageEx::SyncSpriteName() {
    if (sprite && mSpriteName.empty()) SetSpriteName(sprite->name);
}

void ImageEx::SetSpriteName(const std::string& spriteName) {
    if (mSpriteName != spriteName) mSizeBefore.reset(); // it waited for the size of the former one
    mSpriteName = spriteName;
    ++request;
    mDefaultMat = nullptr;
    GrayMat = nullptr;
}

void ImageEx::SetDefaultMat(Material* mat) {
    // The gray material was chosen for the former default; setting the same one again keeps it.
    if (mDefaultMat != mat) GrayMat = nullptr;
    SetMaterial(mat);
    mDefaultMat = mat;
}

void ImageEx::SyncDefaultMat() {
    if (ImageType != eImageType::Default || mDefaultMat) return;
    // Taking the gray material for the default would make `SetDefault` bring back the gray.
    if (!GrayMat || OwnMaterial() != GrayMat) mDefaultMat = OwnMaterial(); // or it is gray already
}

void ImageEx::UpdateChangeMat() {
    if (mChangeMat) SetMaterial(mChangeMat->Mat.get());
}

void ImageEx::SetDefault() {
    if (!IsGray) return;
    SetMaterial(mDefaultMat.get());
    // Comes last, so that a forced material wins over the default one.
    UpdateChangeMat();
}

void ImageEx::SetNull() {
    sprite = nullptr;
    SetMaterial(nullptr);
    IsNull = true;
}

void ImageEx::SetNativeSize() {
    Image::SetNativeSize();
    // Noted after the call above, so that a later difference can only come from somebody else's
    // change.
    if (IsComing()) mSizeBefore = GetTransform().AddRect().sizeDelta;
}

void ImageEx::OnSpriteCome() {
    const std::optional<Vec2> before = std::exchange(mSizeBefore, std::nullopt);
    // If 100 by 100 was noted and is still there, the new sprite's size is taken; if it has become
    // 80 by 80, that stays.
    if (before && *before == GetTransform().AddRect().sizeDelta) SetNativeSize();
}

void ImageEx::BuildMesh(UiMesh& mesh) const {
    if (sprite || !IsNull) Image::BuildMesh(mesh);
}

void RawImageEx::setGray() {
    ViewTool::SetGrayImage(this, true);
}

void RawImageEx::BuildMesh(UiMesh& mesh) const {
    if (texture || !IsNull) RawImage::BuildMesh(mesh);
}

bool CircleRaycastImgageEx::IsHit(Vec2 screen, const Camera* camera) const {
    Vec3 world;
    // The radius grows with the scale: 5 at a scale of 2 reaches 10 world units. The base class
    // must accept the touch as well.
    return UiSpace::ToWorld(GetTransform(), screen, camera, world) &&
           Vec3::Distance(GetTransform().Position(), world) <= Raius * GetTransform().WorldScale().x &&
           ImageEx::IsHit(screen, camera);
}

void QorlColor::OnFrameUpdate() {
    const ImageEx* image = mat ? nullptr : GetComponent<ImageEx>();
    if (image) mat = image->OwnMaterial();
    // Written in each frame, so a changed `Color` shows without a further call.
    if (mat) mat->Set("_Color", Color);
}

void Radar::Describe(TypeInfo& type) {
    type.Field("Values", &Radar::Values).Field("maxPoints", &Radar::maxPoints).Field("tex", &Radar::tex);
}

void Radar::refresh() {
    // Corners beyond the fifth are ignored, and one without a rect falls to the centre.
    for (std::size_t i = 0; i < std::min(maxPoints.size(), vertexes.size()); ++i) {
        const RectPlacement* rect = maxPoints[i] ? maxPoints[i]->Rect() : nullptr;
        // A value of 0.5 with its corner at (0, 80) gives (0, 40).
        vertexes[i] =
            rect ? rect->anchoredPosition.ToVec3() * Clamp01(At(Values, static_cast<int>(i))) : Vec3();
    }
}

void Radar::BuildMesh(UiMesh& mesh) const {
    for (const Vec3& vertex : vertexes)
        mesh.vertices.push_back({vertex.ToVec2(), {0, 1}, Color::White});
    // The centre has to follow the five corners, as the triangles refer to it by index 5.
    mesh.vertices.push_back({{0, 0}, {0.5f, 0.5f}, Color::White});
    for (int i = 0; i < 5; ++i)
        for (const int corner : {i, (i + 1) % 5, 5})
            mesh.triangles.push_back(corner);
}

} // namespace Orvan
