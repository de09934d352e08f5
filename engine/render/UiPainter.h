#pragma once

#include <unordered_map>

#include "engine/render/Painter.h"
#include "engine/ui/Graphic.h"

namespace Orvan {

class Placement;
class View;
struct UiElement;

// Draws the elements of canvases, cut to their masks, and the immediate-mode GUI.
class UiPainter {
public:
    explicit UiPainter(Painter& painter) : mPainter(painter) {}

    void BeginFrame() { mAreas.clear(); }
    void Draw(const UiElement& element, const View& view);
    void DrawGui();

private:
    struct Style {
        Vec2 offset;        // in the element's own space
        const Color* color; // in place of its own ones; null: those
        Look look;
    };

    void Draw(const UiElement& element, const View& view, const Style& style);
    // Takes the mesh's characters from sheets, in the size in which they appear.
    void FitCharacters(const Placement& place, const View& view);
    // The polygon prepared, in pixels.
    void DrawClipped(const UiElement& element, const View& view, SDL_Texture* texture);
    // The shapes in which a mask shows what lies below it.
    const std::vector<DrawnPolygon>& AreaOf(const Mask& mask, const View& view);
    void DrawRect(const Rect& place, const Rect& uv, Color color, SDL_Texture* texture);

    Painter& mPainter;
    std::unordered_map<const Mask*, std::vector<DrawnPolygon>> mAreas; // in this frame
    UiMesh mMesh;
    std::vector<SDL_Texture*> mSheets; // one a character of the mesh; null: it has no ink
    DrawnPolygon mPolygon, mPart;
};

} // namespace Orvan
