#pragma once

#include "core/SBehaviour.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

// Cuts the rectangle of a target out of its image.
class AntiMask : public UIBehaviourForUpdate {
    ORVAN_TYPE(AntiMask, UIBehaviourForUpdate)
    static void Describe(TypeInfo& type);

public:
    Ref<Transform> rectTransform; // its own
    Ref<Transform> targetRectTransform;
    Ref<Image> img;
    Ref<Material> _mat; // of the image

    void SetData(); // hands the target's present place to the material

protected:
    void OnObjectCreated() override { rectTransform = &GetTransform(); }
    void OnFrame() override;

private:
    Vec4 _value;
};

// A mask whose images are cut by masks; other images are not.
class MaskEx : public Mask {
    ORVAN_TYPE(MaskEx, Mask)

    void OnObjectCreated() override;
};

class Rect2DMaskEx : public RectMask {
    ORVAN_TYPE(Rect2DMaskEx, RectMask)
};

} // namespace Orvan
