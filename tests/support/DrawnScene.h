/*
 * Builds a fixed picture in front of one orthographic camera: two overlapping quads in the world,
 * and canvas parts that show tinting, masking, filling and coloured text. The constructor makes
 * all of it through three helpers, which turn a place in pixels into transforms. The camera's
 * size, the offsets in AddQuad and the resolution belong together; change one alone and the places
 * are no longer pixels. The destructor only sets the resolution to 1136 x 640 and leaves the
 * objects in the scene.
 */
#pragma once

#include "engine/SceneObject.h"
#include "engine/device/Screen.h"
#include "engine/scene/Camera.h"
#include "engine/scene/MeshRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "support/Png.h"

namespace Orvan {

// Something of everything that is drawn, on a screen of 400 x 300. Places are pixels from the lower left
// corner.
class DrawnScene {
public:
    // Public so that a test can look at the text's pixels alone: 220 to 380 across and 40 to 80
    // up.
    static constexpr Rect TextPlace{220, 40, 160, 40};

    DrawnScene() {
        Screen::SetResolution(400, 300, true);
        Camera* camera = SceneObject::Create("camera")->AddComponent<Camera>();
        camera->orthographic = true;
        // This is half the height of the view: 150 above and 150 below the centre make 300 units
        // for 300 pixels.
        camera->orthographicSize = 150; // a unit is a pixel
        camera->isMain = true;
        camera->background = Color::From({10, 60, 110, 0});

        const Color32 red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, white{255, 255, 255};
        AddQuad({40, 100, 100, 100}, 20, Image(2, {red, green, blue, white}));
        // The quads share the area from 40 to 120 across and 100 to 180 up, and there the
        // distances 20 and 30 decide which one is seen.
        AddQuad({20, 80, 100, 100}, 30, nullptr); // behind it

        Transform& canvas = AddCanvas("canvas");
        Add<RawImage>(canvas, {100, 100, 100, 100}).color = {0, 0, 0, 0.5f};

        std::vector<Color32> disc;
        for (int i = 0; i < 32 * 32; ++i) {
            // The centre lies between pixels 15 and 16. The middle of an edge is about 15.51 away
            // and stays opaque; a corner is about 21.9 away and becomes clear.
            const Vec2 from{static_cast<float>(i % 32) - 15.5f, static_cast<float>(i / 32) - 15.5f};
            disc.push_back({255, 255, 255, static_cast<std::uint8_t>(from.Length() < 16 ? 255 : 0)});
        }
        RawImage& shape = Add<RawImage>(canvas, {250, 200, 64, 64});
        shape.texture = Image(32, disc);
        shape.AddComponent<Mask>()->showMaskGraphic = false;
        // Reaches beyond the 64 x 64 disc on every side, so the round outline of the green can
        // come from the mask alone.
        Add<RawImage>(shape.GetTransform(), {-20, -20, 200, 200}).color = Color::Green;

        // The type needs its namespace here, because the static function Image hides it inside
        // this class.
        Orvan::Image& half = Add<Orvan::Image>(canvas, {20, 20, 100, 20});
        half.sprite = New<Sprite>();
        half.sprite->texture = Image(1, {white});
        half.sprite->rect = {0, 0, 1, 1};
        half.color = Color::Red;
        half.type = ImageType::Filled;
        half.fillMethod = FillMethod::Horizontal;
        half.SetFillAmount(0.5f);

        Text& text = Add<Text>(canvas, TextPlace);
        text.text = "Hello <color=#00FF00>you</color>";
        text.fontSize = 24;

        // Covers the whole screen, so that a disabled canvas cannot be drawn unnoticed.
        Add<RawImage>(AddCanvas("hidden"), {0, 0, 400, 300});
        SceneObject::Find("hidden")->GetComponent<Canvas>()->SetEnabled(false);
    }

    ~DrawnScene() { Screen::SetResolution(1136, 640, true); }
    DrawnScene(const DrawnScene&) = delete;

private:
    // `pixels` must hold side * side entries, because the PNG writer reads that many whatever the
    // vector's size.
    static Texture* Image(unsigned side, const std::vector<Color32>& pixels) {
        Texture* texture = New<Texture>();
        texture->LoadImage(PngOf(side, side, pixels));
        return texture;
    }

    static void AddQuad(const Rect& place, float distance, Texture* texture) {
        SceneObject* object = SceneObject::Create("quad");
        // The world's origin is the middle of the screen: the place 40, 100 becomes -160, -50.
        object->GetTransform().SetPosition({place.x - 200, place.y - 150, distance});
        object->GetTransform().SetLocalScale({place.width, place.height, 1});
        Mesh* mesh = New<Mesh>();
        mesh->vertices = {{0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}};
        mesh->uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        // Only the indices 0 to 3 name a vertex, so a renderer has to cope with 99.
        mesh->triangles = {0, 1, 2, 2, 3, 0, 0, 1, 99}; // the last one is damaged
        object->AddComponent<MeshHolder>()->mesh = mesh;
        Material* material = Material::Create(nullptr);
        if (texture) {
            material->Set("_MainTex", texture);
        } else {
            material->Set("_Color", Color::Yellow);
        }
        object->AddComponent<MeshRenderer>()->sharedMaterials = {material};
    }

    static Transform& AddCanvas(const char* name) {
        SceneObject* object = SceneObject::Create(name);
        object->AddComponent<Canvas>()->mode = CanvasMode::Screen;
        return object->GetTransform();
    }

    // The place is seen from the parent's lower left corner.
    template <class T> static T& Add(Transform& parent, const Rect& place) {
        SceneObject* object = SceneObject::Create(std::string(T::StaticType().Name()), &parent);
        RectPlacement& rect = object->GetTransform().AddRect();
        // With both anchors on one point, sizeDelta is the whole size; with the pivot at 0, 0 the
        // position is that of the lower left corner.
        rect.anchorMin = rect.anchorMax = rect.pivot = {0, 0};
        rect.anchoredPosition = {place.x, place.y};
        rect.sizeDelta = place.Size();
        return *object->AddComponent<T>();
    }
};

} // namespace Orvan
