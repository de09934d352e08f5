#pragma once

#include "engine/ui/Image.h"

namespace Orvan {

// Blends two colours over the graphic on its object.
class Gradient : public MeshEffect {
    ORVAN_TYPE(Gradient, MeshEffect)
    static void Describe(TypeInfo& type);

public:
    enum gType { TopToBottom, LeftToRight };

    Color topColor = Color::White, bottomColor = Color::Black;
    gType GradientType = TopToBottom;

    void ModifyMesh(UiMesh& mesh) const override;

private:
    void BlendAcross(UiMesh& mesh) const;
};

// An image with round corners.
class SimpleRoundedImage : public Image {
    ORVAN_TYPE(SimpleRoundedImage, Image)
    static void Describe(TypeInfo& type);

public:
    static constexpr int MinTriangleNum = 1, MaxTriangleNum = 20;

    float Radius = 0;
    int TriangleNum = MinTriangleNum; // for each corner

    void BuildMesh(UiMesh& mesh) const override;
};

// Draws a simple image in the close shape of its sprite, so that less of it is transparent.
class PolygonImage : public MeshEffect {
    ORVAN_TYPE(PolygonImage, MeshEffect)

public:
    void ModifyMesh(UiMesh& mesh) const override;
};

// Where a child stands.
class ChildLayoutConfig : public Shared {
    ORVAN_TYPE(ChildLayoutConfig, Shared)

    static void Describe(auto& type) {
        type.Field("Pos", &ChildLayoutConfig::Pos).Field("Rot", &ChildLayoutConfig::Rot);
    }

public:
    Vec3 Pos, Rot; // local; degrees
};

// Keeps the shown children of its object in their places.
class CustomUILayout : public Behaviour {
    ORVAN_TYPE(CustomUILayout, Behaviour)

    static void Describe(auto& type) { type.Field("ChildConfigs", &CustomUILayout::ChildConfigs); }

public:
    std::vector<std::shared_ptr<ChildLayoutConfig>> ChildConfigs; // in the order of the children

private:
    void OnFrameUpdate() override;
};

} // namespace Orvan
