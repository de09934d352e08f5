#pragma once

#include "engine/assets/Material.h"
#include "engine/ui/UIBehaviour.h"

namespace Orvan {

class Camera;
class Canvas;
class Texture;

struct UiVertex {
    Vec2 position; // in the rectangle's own space
    Vec2 uv;       // of the texture, from its lower left corner
    Color color;
};

// Triangles of a graphic, three indices each.
struct UiMesh {
    std::vector<UiVertex> vertices;
    std::vector<int> triangles;

    void Clear();
    void AddQuad(const Rect& place, const Rect& uv, Color color);
};

// Something of the UI that is drawn, and that fingers can touch.
class Graphic : public UIBehaviour {
    ORVAN_TYPE(Graphic, UIBehaviour)
    static void Describe(TypeInfo& type);

public:
    Color color = Color::White;
    bool raycastTarget = true;

    Material* GetMaterial() const; // the shared one of its kind when it has none of its own
    void SetMaterial(Material* material) { mMaterial = material; }
    const Ref<Material>& OwnMaterial() const { return mMaterial; }

    Canvas* GetCanvas() const; // the nearest one on or above it, or null
    int Depth() const;         // place in the drawing order of its canvas; -1 without one

    virtual Texture* MainTexture() const { return nullptr; }
    virtual bool IsMaskable() const { return true; } // clipped by masks above it
    virtual void BuildMesh(UiMesh& mesh) const;      // as it is drawn; texts have glyphs instead
    virtual bool IsHit(Vec2 /*screen*/, const Camera*) const { return true; } // for points in its rectangle

private:
    Ref<Material> mMaterial;
};

// A line around the graphic on its object.
class Outline : public UIBehaviour {
    ORVAN_TYPE(Outline, UIBehaviour)
    static void Describe(TypeInfo& type);

public:
    Color effectColor{0, 0, 0, 0.5f};
    Vec2 effectDistance{1, -1};
};

// Shows what lies below it only inside the shape of the graphic on its object.
class Mask : public UIBehaviour {
    ORVAN_TYPE(Mask, UIBehaviour)

    static void Describe(TypeInfo& type) { type.Field("showMaskGraphic", &Mask::showMaskGraphic); }

public:
    bool showMaskGraphic = true;

    const Mask* Above() const; // the next one that cuts this one's shape, or null
};

// Shows what lies below it only inside its rectangle.
class RectMask : public UIBehaviour {
    ORVAN_TYPE(RectMask, UIBehaviour)
};

} // namespace Orvan
