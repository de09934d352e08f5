#pragma once

#include "engine/render/Painter.h"

namespace Orvan {

class Material;
class Renderer;
class SceneObject;
class View;

// Draws the renderers of the scene, far ones first.
class ScenePainter {
public:
    explicit ScenePainter(Painter& painter) : mPainter(painter) {}

    void Collect(const View& view); // all that the view's camera sees
    // Those collected whose sorting order is not higher, and that have not been drawn yet.
    void DrawUpTo(int sortingOrder);

private:
    struct Face {
        int sortingOrder, renderQueue;
        float distance; // of its farthest corner: what stands on the ground is drawn after the ground
        std::size_t corner, count; // in `mCorners`
        SDL_Texture* texture;
    };

    void Collect(const SceneObject& object, const View& view);
    void Collect(const Renderer& renderer, const View& view);
    // The corners of a triangle or parallelogram in the world.
    void AddSurface(const Renderer& renderer, const Material* material, const Texture* texture,
                    const View& view);
    // Takes the polygon prepared.
    void Add(const Renderer& renderer, const Material* material, const Texture* texture);

    Painter& mPainter;
    std::vector<Face> mFaces;
    std::vector<Vertex> mCorners;
    std::size_t mDrawn = 0;
    DrawnPolygon mPolygon, mSurface;
};

} // namespace Orvan
