/*
 * Flattens the trees under the root canvases into one list of graphics, sorted so that the topmost
 * comes last, and finds what a touch hits by going through that list backwards. A recursive walk
 * hands the inherited state (canvas, camera, clip, mask, alpha) down by value, so what one branch
 * changes never reaches its siblings. The list is a single shared buffer that is rebuilt on every
 * request, so a hit test also replaces the elements an earlier caller still refers to.
 */
#include "engine/ui/UiScene.h"

#include <algorithm>
#include <tuple>

#include "engine/Layers.h"
#include "engine/SceneObject.h"
#include "engine/device/Screen.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {
namespace {

std::vector<UiElement> sElements;

// Without an overlap the size is held at 0 instead of going negative: spans 0 to 10 and 20 to 30
// give x = 20 and a width of max(0, 10 - 20) = 0.
Rect Overlap(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.0f, std::min(a.XMax(), b.XMax()) - x),
            std::max(0.0f, std::min(a.YMax(), b.YMax()) - y)};
}

// Gives the upright box around the four projected corners, so a turned rectangle clips to a larger
// area than its own shape.
Rect OnScreen(const Transform& rect, const Camera* camera) {
    const std::array<Vec3, 4> corners = UiSpace::Corners(rect);
    Vec2 low = UiSpace::ToScreen(corners[0], camera), high = low;
    for (const Vec3& corner : corners) {
        const Vec2 at = UiSpace::ToScreen(corner, camera);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// What stands in the scene may have a layer that another camera draws.
const Camera* CameraOf(Canvas& canvas, const Camera* usual) {
    const int layer = canvas.GetSceneObject().layer;
    if (!usual || Layers::Has(usual->cullingMask, layer)) return usual;
    // Only a world canvas whose root names no camera may switch to another one; the search below
    // takes the first that draws to the screen and sees the layer.
    if (const Canvas& root = canvas.Root(); root.mode != CanvasMode::World || root.camera) return usual;
    for (const Camera* camera : Camera::All())
        if (!camera->targetTexture && Layers::Has(camera->cullingMask, layer)) return camera;
    return usual;
}

// Walks a tree with what holds for everything below the place reached.
void WalkElements(const SceneObject& object, UiElement state, bool isBlocking) {
    // Looking at the object's own flag is enough: the walk starts at a root that is active in the
    // hierarchy and stops at the first inactive object on the way down.
    if (!object.ActiveSelf()) return;
    Graphic* graphic = nullptr;
    Mask* mask = nullptr;
    bool isClipping = false;
    for (Component* component : object.Components()) {
        if (!component->IsAlive()) continue;
        if (Canvas* canvas = As<Canvas>(component)) {
            // A disabled canvas hides its whole subtree, so the walk ends here and not just for
            // this component.
            if (!canvas->IsEnabled()) return;
            // Only the layers of root canvases and of the views right in them count.
            const bool isView =
                !state.canvas || (&state.canvas->GetTransform() == object.GetTransform().Parent() &&
                                  &state.canvas->Root() == state.canvas);
            if (canvas->overrideSorting || !state.canvas) state.order = canvas->sortingOrder;
            // Drops the cuts inherited from above; masks on this object or below still apply, as
            // they are added after this.
            if (canvas->isUncut) {
                state.clip = Screen::Area();
                state.mask = nullptr;
            }
            const UiRaycaster* raycaster = object.GetComponent<UiRaycaster>();
            state.canvas = canvas;
            state.camera = CameraOf(*canvas, state.camera);
            if (isView)
                state.isVisible = !state.camera || Layers::Has(state.camera->cullingMask, object.layer);
            state.isTouchable = state.isVisible && raycaster && raycaster->IsEnabled();
        } else if (const CanvasGroup* group = As<CanvasGroup>(component); group && group->IsEnabled()) {
            // Alphas multiply on the way down: 0.5 inside 0.5 gives 0.25, but 0.5 if the inner
            // group ignores its parents. Blocking works alike, so one group that doesn't block
            // turns off touches for all below it until a group ignores its parents.
            state.alpha = (group->ignoreParentGroups ? 1 : state.alpha) * group->alpha;
            isBlocking = (group->ignoreParentGroups || isBlocking) && group->blocksRaycasts;
        } else if (Graphic* one = As<Graphic>(component); one && one->IsEnabled()) {
            graphic = one;
        } else if (const Selectable* control = As<Selectable>(component)) {
            // Passed on to the children, because the picture of a control may sit on an object
            // below it.
            state.control = control;
        } else if (Mask* shape = As<Mask>(component); shape && shape->IsEnabled()) {
            mask = shape;
        } else if (component->GetType().IsA(RectMask::StaticType())) {
            isClipping = static_cast<RectMask*>(component)->IsEnabled();
        }
    }
    if (graphic) {
        // Changes to this copy hold for the one graphic; the children go on with `state`.
        UiElement element = state;
        element.graphic = graphic;
        // The index before sorting. It puts children above their parents at equal order, and being
        // unique it leaves the unstable sort no ties.
        element.place = static_cast<int>(sElements.size());
        if (!graphic->IsMaskable()) element.mask = nullptr;
        if (state.control && state.control->GetGraphic() != graphic) element.control = nullptr;
        element.isTouchable = state.isTouchable && isBlocking && graphic->raycastTarget;
        // A mask with a hidden graphic isn't drawn, yet it can still be touched, since
        // `isTouchable` doesn't look at this.
        element.isVisible = state.isVisible && (!mask || mask->showMaskGraphic);
        sElements.push_back(element);
    }
    // Mask and clip are set only after the object's own graphic was added, so they cut the
    // children but not that graphic. A mask without a graphic cuts nothing.
    if (mask && graphic) state.mask = mask;
    if (isClipping) state.clip = Overlap(state.clip, OnScreen(object.GetTransform(), state.camera));
    const Transform& place = object.GetTransform();
    for (int i = 0; i < place.ChildCount(); ++i) {
        if (const Transform* child = place.Child(i)) WalkElements(child->GetSceneObject(), state, isBlocking);
    }
}

bool IsInMasks(const UiElement& element, Vec2 screen) {
    if (!element.clip.Contains(screen)) return false;
    for (const Mask* mask = element.mask; mask; mask = mask->Above()) {
        if (!UiSpace::Contains(mask->GetTransform(), screen, element.camera)) return false;
    }
    return true;
}

} // namespace

const std::vector<UiElement>& UiScene::Elements() {
    sElements.clear();
    for (Canvas* canvas : Canvas::All()) {
        // Nested canvases are reached through their root; starting at them as well would list
        // their graphics twice.
        if (&canvas->Root() != canvas || !canvas->GetSceneObject().ActiveInHierarchy()) continue;
        UiElement state{};
        state.camera = canvas->EventCamera();
        state.clip = Screen::Area();
        state.alpha = 1;
        WalkElements(canvas->GetSceneObject(), state, true);
    }
    // What lies on the screen itself comes last; the others go by their cameras.
    const auto key = [](const UiElement& element) {
        // The camera's depth outweighs the sorting order: depth 1 with order 9 lies below depth 2
        // with order 0, and both lie below anything without a camera.
        return std::tuple(element.camera ? 0 : 1, element.camera ? element.camera->depth : 0, element.order,
                          element.place);
    };
    std::sort(sElements.begin(), sElements.end(),
              [&](const UiElement& a, const UiElement& b) { return key(a) < key(b); });
    return sElements;
}

Graphic* UiScene::At(Vec2 screen) {
    const std::vector<UiElement>& elements = Elements();
    for (std::size_t i = elements.size(); i-- > 0;) {
        const UiElement& element = elements[i];
        if (element.isTouchable &&
            UiSpace::Contains(element.graphic->GetTransform(), screen, element.camera) &&
            IsInMasks(element, screen) && element.graphic->IsHit(screen, element.camera)) {
            return element.graphic;
        }
    }
    return nullptr;
}

} // namespace Orvan
