#pragma once

#include "core/SBehaviour.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

class Text;

// Turns images and texts gray by materials that they share: one for each atlas, one for all single images,
// one for all texts, one for all raw images.
class GrayMgr {
public:
    static void SetGray(ImageEx& image); // as soon as its sprite has come
    static void SetDefault(ImageEx& image) { image.SetDefault(); }
    static void SetGrayText(Graphic& text); // rich texts, too
    static void SetDefaultText(Graphic& text);
    static void SetGray(RawImage& image);
    static void SetDefault(RawImage& image);

private:
    static Material* GrayOf(const ImageEx& image);

    static inline Ref<Material> mDefaultText, mGrayText, mDefaultRawImage, mGrayRawImage, mGraySingleImage;
    static inline SlotMap<std::string, Ref<Material>> mGrayAtlasToMat; // by the atlas
};

// Makes the whole of a text with colours white while it is gray, so that it has one tone.
class GrayText : public Behaviour {
    ORVAN_TYPE(GrayText, Behaviour)

public:
    bool IsGray() const { return isGray; }
    void SetIsGray(bool gray);
    // Without the white that a text has while it is gray.
    static std::string Plain(const Text& text);
    static void SetPlain(Text& text, const std::string& plain);

private:
    std::string White() const;

    Ref<Text> comp;
    std::string originStr; // before it turned gray
    bool isGray = false;
};

} // namespace Orvan
