#pragma once

#include "core/SBehaviour.h"
#include "engine/ui/Text.h"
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

class TextEx : public Text {
    ORVAN_TYPE(TextEx, Text)

    static void Describe(auto& type) { type.Field("IsHandleLow", &TextEx::IsHandleLow); }

public:
    bool IsHandleLow = true;
};

// Copies the first text into the others.
class UISetText : public Behaviour {
    ORVAN_TYPE(UISetText, Behaviour)

    static void Describe(auto& type) { type.Field("copyText", &UISetText::copyText); }

public:
    std::vector<Ref<Text>> copyText;

private:
    void OnObjectEnabled() override;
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
