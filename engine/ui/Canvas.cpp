/*
 * Gives root canvases their size and place, and finds the canvas, sorting order and camera that
 * count for a nested one. `FitAll` goes through all canvases; `Fit` takes the scale from a
 * `CanvasScaler` on the same object, if there is one, and the view from `EventCamera`.
 */
#include "engine/ui/Canvas.h"

#include "engine/SceneObject.h"
#include "engine/device/Screen.h"
#include "engine/scene/Camera.h"

namespace Orvan {

ORVAN_DEFINE(UIBehaviour)
ORVAN_DEFINE(Canvas)
ORVAN_DEFINE(CanvasScaler)
ORVAN_DEFINE(CanvasGroup)
ORVAN_DEFINE(UiRaycaster)

void Canvas::Describe(TypeInfo& type) {
    type.Field("sortingOrder", &Canvas::sortingOrder)
        .Field("overrideSorting", &Canvas::overrideSorting)
        .Field("mode", &Canvas::mode)
        .Field("camera", &Canvas::camera)
        .Field("planeDistance", &Canvas::planeDistance);
}

Canvas& Canvas::Root() {
    Canvas* root = this;
    // Goes on to the very top, so a later find replaces a nearer one.
    for (const Transform* at = GetTransform().Parent(); at; at = at->Parent()) {
        if (Canvas* above = at->GetComponent<Canvas>()) root = above;
    }
    return *root;
}

int Canvas::Order() {
    for (const Transform* at = &GetTransform(); at; at = at->Parent()) {
        Canvas* canvas = at->GetComponent<Canvas>();
        // Canvases in between that don't override are passed over: below a root of order 1, one of
        // order 5 counts as 1, or as 5 if it overrides.
        if (canvas && (canvas->overrideSorting || &canvas->Root() == canvas)) return canvas->sortingOrder;
    }
    return sortingOrder;
}

Camera* Canvas::EventCamera() {
    const Canvas& root = Root();
    if (root.mode == CanvasMode::Screen) return nullptr;
    if (root.camera) return root.camera.get();
    // Only a canvas in the world falls back to the main camera; in `Camera` mode without a camera
    // the result is null, and `Fit` lays it on the screen.
    return root.mode == CanvasMode::World ? Camera::Main() : nullptr;
}

void Canvas::Fit() {
    if (mode == CanvasMode::World || &Root() != this) return;
    const Vec2 pixels = Screen::Size();
    const CanvasScaler* scaler = GetComponent<CanvasScaler>();
    const float pixelsPerUnit = scaler ? scaler->PixelsPerUnit() : 1;
    Transform& place = GetTransform();
    RectPlacement& rect = place.AddRect();
    rect.anchorMin = rect.anchorMax = rect.pivot = {0.5f, 0.5f};
    // In UI units: 1920 x 1080 pixels at 2 pixels per unit make 960 x 540.
    rect.sizeDelta = pixels / pixelsPerUnit;
    float scale = pixelsPerUnit;
    if (const Camera* view = EventCamera()) {
        // From pixels to the scene's units: a view 10 high over 1000 pixels turns a scale of 2
        // into 0.02.
        scale *= view->ViewHeight(planeDistance) / pixels.y;
        place.SetRotation(view->GetTransform().Rotation());
        place.SetPosition(view->GetTransform().Position() + view->GetTransform().Forward() * planeDistance);
    } else {
        place.SetRotation({});
        place.SetPosition((pixels * 0.5f).ToVec3());
    }
    const Vec3 above = place.Parent() ? place.Parent()->WorldScale() : Vec3::One;
    // The parents' scale is divided out, so it doesn't change the size on the screen. If one axis
    // is 0, the old scale stays.
    if (above.x != 0 && above.y != 0 && above.z != 0) {
        place.SetLocalScale({scale / above.x, scale / above.y, scale / above.z});
    }
}

void Canvas::FitAll() {
    for (std::size_t i = 0; i < All().size(); ++i)
        All()[i]->Fit();
}

void CanvasScaler::Describe(TypeInfo& type) {
    type.Field("referenceResolution", &CanvasScaler::referenceResolution)
        .Field("match", &CanvasScaler::match)
        .Field("isWhole", &CanvasScaler::isWhole)
        .Field("referencePixelsPerUnit", &CanvasScaler::referencePixelsPerUnit);
}

float CanvasScaler::PixelsPerUnit() const {
    if (referenceResolution.x <= 0 || referenceResolution.y <= 0) return 1;
    // Between the two ratios on a scale where twice and half as large are equally far away.
    const float width = std::log2(Screen::Size().x / referenceResolution.x);
    const float height = std::log2(Screen::Size().y / referenceResolution.y);
    // Ratios of 2 and 0.5 become 1 and -1: a `match` of 0.5 gives 0, so 1 pixel per unit, while
    // `isWhole` takes the smaller, 0.5.
    return std::exp2(isWhole ? std::min(width, height) : Lerp(width, height, match));
}

void CanvasGroup::Describe(TypeInfo& type) {
    type.Field("alpha", &CanvasGroup::alpha)
        .Field("interactable", &CanvasGroup::interactable)
        .Field("blocksRaycasts", &CanvasGroup::blocksRaycasts)
        .Field("ignoreParentGroups", &CanvasGroup::ignoreParentGroups);
}

} // namespace Orvan
