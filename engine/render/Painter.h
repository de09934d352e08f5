#pragma once

#include "engine/render/DrawnPolygon.h"
#include "engine/render/Images.h"

struct SDL_Vertex;

namespace Orvan {

class Material;

// What counts of a material and its shader.
struct Look {
    Color tint = Color::White;
    Color blend = Color::Clear; // laid over it
    ImageKind image = ImageKind::Plain;

    explicit Look(const Material* material); // null: nothing special
};

// Puts polygons onto an SDL renderer, those with the same texture together.
class Painter {
public:
    explicit Painter(SDL_Renderer* renderer); // takes it over
    ~Painter();
    Painter(const Painter&) = delete;
    Painter& operator=(const Painter&) = delete;

    Images& GetImages() { return mImages; }
    SDL_Renderer& GetRenderer() const { return *mRenderer; }

    // What follows is drawn into a target; null: what the renderer belongs to. The whole screen fits into
    // either.
    void Aim(const Texture* target);
    void Clear(const Rect& place, Color color);
    // The polygon is used up. Null: without a texture. Texture places beyond 0 to 1 repeat the texture.
    void Draw(DrawnPolygon& polygon, SDL_Texture* texture);
    void Flush();

private:
    void Add(const DrawnPolygon& polygon);

    SDL_Renderer* const mRenderer;
    Images mImages;
    Vec2 mScale;                      // from the screen's pixels to the target's
    Vec2 mSize;                       // of the texture
    SDL_Texture* mTexture = nullptr;  // of the polygons that wait
    std::vector<SDL_Vertex> mCorners; // of the polygon that is added
    std::vector<SDL_Vertex> mVertices;
    std::vector<int> mTriangles;
};

} // namespace Orvan
