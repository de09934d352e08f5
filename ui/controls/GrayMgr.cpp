/*
 * Turns graphics gray, and back, by giving them shared materials that are made on first use and
 * kept in static members. For an `ImageEx`, `GrayOf` chooses by its default material and atlas,
 * while texts and raw images go through `Share`. `GrayText` works on the string instead, wrapping
 * it in a white colour tag.
 */
#include "ui/controls/GrayMgr.h"

#include "core/log/Logger.h"
#include "data/ConfigAtlas.h"
#include "data/ConfigMgr.h"
#include "engine/ui/Text.h"
#include "ui/ViewTool.h"

namespace Orvan {

ORVAN_DEFINE(GrayText)

namespace {

constexpr const char* kGray = "Gray";

// Gives the graphic a shared material, which is made from the first one's.
void Share(Graphic& graphic, Ref<Material>& shared, bool isGray) {
    // Later graphics get this copy whatever material they had, hence the separate one for each
    // kind and state.
    if (!shared) {
        shared = Material::Copy(*graphic.GetMaterial());
        ViewTool::UpdateMaterial(*shared, kGray, isGray);
    }
    graphic.SetMaterial(shared.get());
}

} // namespace

void GrayMgr::SetGray(ImageEx& image) {
    if (image.IsLoading && !image.sprite) return; // it may keep its former one until a material comes
    // This order matters: taking over a name clears the default material, which the next line then
    // fills in for `GrayOf`.
    image.SyncSpriteName();
    image.SyncDefaultMat();
    if (image.GetSpriteName().empty() && image.IsNull) // it shows nothing; others are plain colours
        return Logger::LogError("img set gray is error " + image.GetSceneObject().name);
    if (!image.GrayMat) image.GrayMat = GrayOf(image);
    image.SetMaterial(image.GrayMat.get());
}

Material* GrayMgr::GrayOf(const ImageEx& image) {
    if (!image.DefaultMat()) {
        if (!mGraySingleImage) mGraySingleImage = Material::Create(ViewTool::LoadShader("UI/DefaultGray"));
        return mGraySingleImage.get();
    }
    // It may still show its former sprite, with that one's material.
    const std::string& sprite = image.sprite ? image.sprite->name : image.GetSpriteName();
    Ref<Material>& gray = mGrayAtlasToMat[Config::ConfigMgr::GetAtlasConfig().GetAtlasName(sprite)];
    // A copy that has lost its texture is made anew from the present default material.
    if (!gray || !gray->MainTexture()) {
        gray = Material::Copy(*image.DefaultMat());
        ViewTool::UpdateMaterial(*gray, kGray, true);
    }
    return gray.get();
}

void GrayMgr::SetGrayText(Graphic& text) {
    Share(text, mGrayText, true);
}

void GrayMgr::SetDefaultText(Graphic& text) {
    Share(text, mDefaultText, false);
}

void GrayMgr::SetGray(RawImage& image) {
    Share(image, mGrayRawImage, true);
}

void GrayMgr::SetDefault(RawImage& image) {
    Share(image, mDefaultRawImage, false);
}

std::string GrayText::White() const {
    return Format("<color=#ffffff>{0}</color>", originStr);
}

std::string GrayText::Plain(const Text& text) {
    const auto* gray = text.GetComponent<GrayText>();
    // While gray, "<color=#ffffff>Go</color>" gives "Go" if that was the original; a text set
    // directly since then is returned unchanged.
    return gray && gray->isGray && text.text == gray->White() ? gray->originStr : text.text;
}

void GrayText::SetPlain(Text& text, const std::string& plain) {
    text.text = plain;
    auto* gray = text.GetComponent<GrayText>();
    if (!gray || !gray->isGray) return;
    gray->originStr = plain;
    text.text = gray->White();
}

void GrayText::SetIsGray(bool gray) {
    if (isGray == gray) return;
    if (!comp) comp = GetComponent<Text>();
    if (gray) {
        originStr = comp->text;
        comp->text = White();
    } else {
        // `Plain` removes the tag only while `isGray` is still set, so the flag changes last.
        comp->text = Plain(*comp); // it may have got another text since
    }
    isGray = gray;
}

} // namespace Orvan
