/*
 * Measures how long a frame takes to draw into memory, for an empty scene and for a full one. The
 * objects are placed by arithmetic instead of chance, so every run draws the same picture. One
 * engine step and one untimed drawing come before the loop, which keeps first-time work out of the
 * figures.
 */
#include <benchmark/benchmark.h>

#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "engine/render/Picture.h"
#include "engine/scene/Camera.h"
#include "engine/scene/MeshRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Orvan {
namespace {

float Spread(int i, int step, int range) {
    // Multiplies first, then wraps: Spread(12, 97, 1000) is 1164 % 1000 = 164.
    return static_cast<float>(i * step % range);
}

void AddQuads(int count) {
    Mesh* mesh = New<Mesh>();
    mesh->vertices = {{0, 0, 0}, {0, 60, 0}, {60, 60, 0}, {60, 0, 0}};
    mesh->uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    // Two triangles that share the diagonal between corners 0 and 2.
    mesh->triangles = {0, 1, 2, 2, 3, 0};
    PictureMaker maker;
    Texture* texture = New<Texture>();
    // The texture is a drawing of the scene as it is now, with a camera and no quads yet, sent
    // through PNG.
    texture->LoadImage(maker.Draw().ToPng());
    Material* material = Material::Create(nullptr);
    material->SetMainTexture(texture);
    for (int i = 0; i < count; ++i) {
        SceneObject* quad = SceneObject::Create("quad");
        // x runs from -550 to at most 449 and y from -310 to 249. With 60 added for the quad's
        // size, all stay inside the visible 568 by 320 on either side of the centre.
        quad->GetTransform().SetPosition({Spread(i, 97, 1000) - 550, Spread(i, 61, 560) - 310, 50});
        // All quads share one mesh and one material.
        quad->AddComponent<MeshHolder>()->mesh = mesh;
        quad->AddComponent<MeshRenderer>()->sharedMaterials = {material};
    }
}

void AddUi(int images, int texts) {
    SceneObject* canvas = SceneObject::Create("canvas");
    canvas->AddComponent<Canvas>()->mode = CanvasMode::Screen;
    const auto add = [&](int i) {
        SceneObject* part = SceneObject::Create("part", &canvas->GetTransform());
        part->GetTransform().AddRect().anchoredPosition = {Spread(i, 89, 1000) - 500,
                                                           Spread(i, 53, 600) - 300};
        return part;
    };
    for (int i = 0; i < images; ++i)
        add(i)->AddComponent<Image>()->color = {0.2f, 0.4f, 0.8f, 0.5f};
    // The text has 20 letters besides its spaces, so 50 texts make the 1000 letters.
    for (int i = 0; i < texts; ++i)
        add(i)->AddComponent<Text>()->text = "twenty letters each one";
}

// Into memory, at 1136 x 640: 300 textured quads, 50 images and 1000 letters, or nothing at all.
void DrawFrame(benchmark::State& state) {
    EngineLoop::Reset();
    Camera* camera = SceneObject::Create("camera")->AddComponent<Camera>();
    camera->orthographic = true;
    camera->orthographicSize = 320;
    if (state.range(0)) {
        AddQuads(300);
        AddUi(50, 50);
    }
    EngineLoop::Step(0.1f);
    PictureMaker maker;
    maker.Draw();
    for (auto _ : state)
        benchmark::DoNotOptimize(maker.Draw().pixels.data());
    EngineLoop::Reset();
}

BENCHMARK(DrawFrame)->ArgName("full")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Orvan
