/*
 * Keeps a rich text as laid out lines and shows them: characters and bars as a mesh, inline images
 * as child objects. SetText rebuilds the lines and places the images at once, while a changed
 * style, colour or rectangle is found by comparison in OnFrameUpdate. UpdateLines only raises
 * mHasNewLines, and PlaceImages lowers it when it brings the images in step. Images that are no
 * longer needed go to an idle list that all texts share. Clicks are tested against the link
 * rectangles kept in the lines.
 */
#include "ui/widgets/text/InlineText.h"

#include "engine/ui/Layout.h"
#include "engine/ui/UiSpace.h"
#include "ui/OrvanExt.h"
#include "ui/UICamera.h"
#include "ui/controls/SpriteSheet.h"

namespace Orvan {

ORVAN_DEFINE(InlineText)

namespace {

// Plays the frames "fire_1", "fire_2" and so on, beginning with the sprite, when there is more than one.
void PlayFrames(ImageEx& image, const std::string& sprite, int count) {
    constexpr int kInterval = 3;
    auto* frames = image.GetComponent<SpriteSheet>();
    if (count > 1) {
        if (!frames) frames = image.AddComponent<SpriteSheet>();
        // "fire_1" gives "fire"; a name without an underscore is used whole.
        frames->Set(sprite.substr(0, sprite.find('_')), count, kInterval);
    } else if (frames) {
        // An image from the idle list may still carry the frames of its last use, which would go
        // on playing over a still sprite.
        frames->SetEnabled(false);
    }
}

} // namespace

void InlineText::Describe(TypeInfo& type) {
    // A pointer such as &InlineText::font belongs to InlineTextStyle, where the member is
    // declared, so the owner has to be named for Field.
    const auto style = [&]<class T>(std::string_view name, T InlineTextStyle::*member) {
        type.Field<InlineText, T>(name, member);
    };
    type.Field("text", &InlineText::mText);
    style("font", &InlineText::font);
    style("fontSize", &InlineText::fontSize);
    style("lineHeght", &InlineText::lineHeght);
    style("lineSpacing", &InlineText::lineSpacing);
    style("offCharX", &InlineText::offCharX);
    style("maxChars", &InlineText::maxChars);
    style("isCustomWidthToNewLine", &InlineText::isCustomWidthToNewLine);
    style("customWidthToNewLine", &InlineText::customWidthToNewLine);
    style("horizontalOverflow", &InlineText::horizontalOverflow);
    style("verticalOverflow", &InlineText::verticalOverflow);
    style("alignment", &InlineText::alignment);
    style("enableRichText", &InlineText::enableRichText);
    style("isAutoAdaptiveWidthHeight", &InlineText::isAutoAdaptiveWidthHeight);
    type.Field("isNeedOutLine", &InlineText::isNeedOutLine).Field("outLineColor", &InlineText::outLineColor);
}

void InlineText::SetText(const std::string& text) {
    // The flag is cleared first in any case, so the first call builds the lines even when mText
    // already holds the same text.
    if (!std::exchange(mIsFirst, false) && mText == text) return;
    mText = text;
    UpdateLines();
    PlaceImages();
}

void InlineText::OnFrameUpdate() {
    // Compares just the InlineTextStyle part of the object with the copy that UpdateLines took.
    if (mStyle != *this || mColor != color || mPlace != UiSpace::Local(GetTransform())) UpdateLines();
    if (mHasNewLines) PlaceImages();
}

LayoutSize InlineText::GetLayoutSize(Axis axis) const {
    return {0, axis == Axis::Horizontal ? mPreferredSize.x : mPreferredSize.y, -1};
}

void InlineText::BuildMesh(UiMesh& mesh) const {
    constexpr Vec2 kOutline[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
    for (const LineData& line : mLines) {
        for (const CharData& one : line.charDatas) {
            if (one.cType != CharType::Normal) {
                mesh.Add(one.vertices);
                continue;
            }
            const UiMesh::Character character{&GetFont(), one.code, one.size, one.style};
            // Four copies in one colour, shifted by one unit along the diagonals, are added before
            // the character so that it lies over them. Bars get none.
            for (std::size_t i = 0; isNeedOutLine && i < std::size(kOutline); ++i) {
                UiMesh::Quad copy = one.vertices;
                for (UiVertex& corner : copy) {
                    corner.position += kOutline[i];
                    corner.color = outLineColor;
                }
                mesh.Add(copy, character);
            }
            mesh.Add(one.vertices, character);
        }
    }
}

void InlineText::PlaceImages() {
    mHasNewLines = false;
    // An idle image stays a child of the text that last used it and can be destroyed with it.
    // ImageAt uses its entries without a check, so empty ones must go first.
    for (auto* images : {&mImages, &sIdleImages})
        std::erase_if(*images, [](const Ref<ImageEx>& image) { return !image; });
    std::size_t count = 0;
    for (const LineData& line : mLines) {
        if (!IsEnabled()) break; // its images would be seen without it
        for (const AssetData& one : line.assetDatas) {
            ImageEx& image = ImageAt(count++);
            image.raycastTarget = raycastTarget;
            OrvanExt::SetSprite(&image, one.spriteName);
            PlayFrames(image, one.spriteName, one.frameCount);
            Transform& place = image.GetTransform();
            // An image from the idle list may still hang under another text.
            place.SetParent(&GetTransform(), false);
            place.SetAsFirst();
            place.SetAnchors({0, 0}, {0, 0});
            place.AddRect().sizeDelta = {one.width, one.height};
            place.SetLocalPosition({one.x, one.y, 0});
        }
    }
    // Takes back the images beyond those just placed; a disabled text has placed none and gives
    // back all.
    ReleaseImages(count);
    // Only a direction that may overflow is resized. In the other one the rectangle limits the
    // lines, and fitting it to them would change that limit.
    if (!isAutoAdaptiveWidthHeight) return;
    if (horizontalOverflow == TextOverflow::Overflow)
        Layout::SetSize(GetTransform(), Axis::Horizontal, mPreferredSize.x);
    if (verticalOverflow == TextOverflow::Overflow)
        Layout::SetSize(GetTransform(), Axis::Vertical, mPreferredSize.y);
}

// The index is at most the number of images, as PlaceImages counts up one by one; a new image at
// the back thus gets that index.
ImageEx& InlineText::ImageAt(std::size_t index) {
    if (index < mImages.size()) return *mImages[index];
    Ref<ImageEx> image;
    if (sIdleImages.empty()) {
        SceneObject* object = SceneObject::Create("image", &GetTransform());
        object->GetTransform().AddRect();
        image = object->AddComponent<ImageEx>();
        image->IsMask = true; // as the text is
    } else {
        image = sIdleImages.back();
        sIdleImages.pop_back();
        image->SetEnabled(true);
    }
    image->GetSceneObject().layer = GetSceneObject().layer;
    mImages.push_back(image);
    return *image;
}

void InlineText::ReleaseImages(std::size_t from) {
    // Goes from the back, so the first images keep their places. Empty entries are dropped and do
    // not reach the idle list.
    for (; mImages.size() > from; mImages.pop_back()) {
        const Ref<ImageEx> image = mImages.back();
        if (!image) continue;
        PlayFrames(*image, "", 0);
        image->SetEnabled(false);
        sIdleImages.push_back(image);
    }
}

void InlineText::OnPointerClick(PointerData& data) {
    const Camera* camera = UICamera::Instance().UIMainCamera();
    Vec2 point;
    if (data.dragging || !camera || !UiSpace::ToLocal(GetTransform(), data.position, camera, point)) return;
    for (const LineData& line : mLines) {
        for (const LinkData& link : line.linkDatas) {
            if (!link.rect.Contains(point)) continue;
            // A new text clears mLines, and the link with its string along with them. For the same
            // reason the loops are left right after the call.
            const std::string arg = link.arg; // a listener may change the text
            return onLinkClick(arg);
        }
    }
}

} // namespace Orvan
