#pragma once

#include <array>

#include "engine/assets/Material.h"
#include "engine/ui/UIBehaviour.h"

namespace Orvan {

class Camera;
class Canvas;
class Font;
class Texture;
enum class FontStyle;

struct UiVertex {
    Vec2 position; // in the rectangle's own space
    Vec2 uv;       // of the texture, from its lower left corner
    Color color;
};

// Triangles of a graphic, three indices each.
struct UiMesh {
    using Quad = std::array<UiVertex, 4>; // clockwise

    struct Character {
        Font* font;
        char32_t code;
        int size;
        FontStyle style;
    };

    std::vector<UiVertex> vertices;
    std::vector<int> triangles;
    // Characters with the place of their first triangle. Two triangles each show the character in place of
    // the texture; texture places are those of its ink.
    std::vector<std::pair<std::size_t, Character>> characters;

    void Clear();
    void Add(const Quad& quad);
    void Add(const Quad& quad, const Character& character);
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
    virtual void BuildMesh(UiMesh& mesh) const;
    void GetMesh(UiMesh& mesh) const; // as it is drawn, with all effects, in place of what the mesh held
    virtual bool IsHit(Vec2 /*screen*/, const Camera*) const { return true; } // for points in its rectangle

private:
    Ref<Material> mMaterial;
};

// Changes the mesh of the graphic on its object.
class MeshEffect : public UIBehaviour {
    ORVAN_TYPE(MeshEffect, UIBehaviour)

public:
    virtual void ModifyMesh(UiMesh& mesh) const = 0;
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

    static void Describe(auto& type) { type.Field("showMaskGraphic", &Mask::showMaskGraphic); }

public:
    bool showMaskGraphic = true;

    const Mask* Above() const; // the next one that cuts this one's shape, or null
};

// Shows what lies below it only inside its rectangle.
class RectMask : public UIBehaviour {
    ORVAN_TYPE(RectMask, UIBehaviour)
};

} // namespace Orvan
