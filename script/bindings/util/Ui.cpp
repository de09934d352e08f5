/*
 * Gives scripts control of UI widgets, of where UI objects stand, and of the cameras behind the UI
 * and its touches. Three tables of bindings share the work: one for components on an object, one
 * for turning scene or touch positions into UI places, and one for cameras, guide and culling. The
 * functions look up the component or manager anew at each call and keep nothing between calls.
 * Where the object comes as a Maybe, a null object or a missing component ends the call without
 * effect.
 */
#include "core/SceneRoot.h"
#include "core/log/Logger.h"
#include "core/util/UtilClick.h"
#include "engine/EngineLoop.h"
#include "engine/device/TouchGestures.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/UiSpace.h"
#include "io/assets/Resource.h"
#include "script/bindings/util/Arguments.h"
#include "ui/OrvanExt.h"
#include "ui/UICamera.h"
#include "ui/ViewMgr.h"
#include "ui/ViewTool.h"
#include "ui/controls/MaskEx.h"
#include "ui/guide/GuideMgr.h"
#include "ui/touch/GlobalUITouchMgr.h"

namespace Orvan::Script {
namespace {

// Sets the preferred size only, which a layout group may take into account; the rectangle itself
// isn't written here.
void SetLayoutElementSize(Maybe<SceneObject> go, float x, float y) {
    auto* element = go ? go->GetComponent<LayoutElement>() : nullptr;
    if (!element) return;
    element->preferredWidth = x;
    element->preferredHeight = y;
}

void SetGridArgs(const SceneObject& go, float sizeX, float sizeY, float spacX, float spacY) {
    auto* grid = go.GetComponent<GridLayoutGroup>();
    // The message says that the grid layout component wasn't found. Neither field is written in
    // that case.
    if (!grid) return Logger::LogError("找不到组件gridlayout");
    grid->cellSize = {sizeX, sizeY};
    grid->spacing = {spacX, spacY};
}

void SetMaskEnable(const SceneObject& go, bool isEnabled) {
    if (auto* mask = go.GetComponent<MaskEx>()) mask->SetEnabled(isEnabled);
}

void SetRadar(const SceneObject& go, float a, float b, float c, float d, float e) {
    auto& radar = Need(go.GetComponent<Radar>());
    // The five values are replaced together and refresh comes after, so that it works from the new
    // set.
    radar.Values = {a, b, c, d, e};
    radar.refresh();
}

// Folds a null object and a missing component into one null, so that the three functions below
// need a single test.
UIDepth* DepthOf(Maybe<SceneObject> go) {
    return go ? go->GetComponent<UIDepth>() : nullptr;
}

void RefreshSorting(Maybe<SceneObject> go, int order) {
    UIDepth* depth = DepthOf(go);
    if (!depth) return;
    // Has to come before the refresh, which would otherwise work with the former order.
    depth->SetOrder(order);
    depth->TotalRefresh();
}

void RefreshDepth(Maybe<SceneObject> go, bool isForce) {
    UIDepth* depth = DepthOf(go);
    if (!depth) return;
    depth->IsForceUseRender = isForce;
    depth->TotalRefresh();
}

void SetUIDepthEnabled(Maybe<SceneObject> go, bool isEnabled) {
    if (UIDepth* depth = DepthOf(go)) depth->SetEnabled(isEnabled);
}

const Binding kUiWidgets("Orvan.UtilLua", [](const Module& util) {
    util.bind<[](const SceneObject& go, const std::string& text) {
            Need(go.GetComponent<Text>()).text = text;
        }>("SetTextByGo")
        .bind<[](const SceneObject& go, const std::string& name) {
            OrvanExt::SetSprite(&Need(go.GetComponent<ImageEx>()), name);
        }>("SetSpriteName")
        .members<&ViewTool::SetGrayImage, &SetMaskEnable, &SetRadar, &SetLayoutElementSize>()
        .bind<[](const SceneObject& go, bool isEnabled) {
            // Switches the layout component, not the object, so the children stay as they are.
            Need(go.GetComponent<GridLayoutGroup>()).SetEnabled(isEnabled);
        }>("SetGridGroupActive")
        .members<&SetGridArgs, &RefreshSorting, &RefreshDepth, &SetUIDepthEnabled>()
        .bind<[] { return EngineTime::FrameCount() - UtilClick::LastFrameCount; }>(
            "FrameCountUntilTheLastClick")
        .bind<[](bool isShown) { GlobalUITouchMgr::Instance().SetActive(isShown); }>("SetGlobalUITouch");
});

// Goes from the scene to the screen through the given camera, then from the screen into the
// rectangle of the popup canvas. The depth is dropped at the end.
Vec2 GetRectLocalPos(const Vec3& scene, const Camera& camera) {
    return UICamera::Instance()
        .GetRectLocalPos(ViewMgr::Instance().GetCanvasRect(ROOT_POPUP), camera.WorldToScreen(scene))
        .ToVec2();
}

void SetUIPosByWorldPos(SceneObject& go, float worldX, float worldY, float worldZ) {
    const Vec3 place = UICamera::Instance().GetRectPos({worldX, worldY, worldZ});
    // Only x and y come from the conversion; z is set to 0 whatever depth it gave.
    go.GetTransform().SetPosition({place.x, place.y, 0});
}

// To where the finger has come down on the UI.
void SetPosByEventData(SceneObject& go, const PointerData& data) {
    // The pressed object comes first; if the press hit none, the object that the pointer has
    // entered stands in.
    const SceneObject& pressed = Need(data.pointerPress ? data.pointerPress.get() : data.pointerEnter.get());
    Vec3 place;
    // The place is used only when the conversion succeeds; otherwise the object stays where it
    // was.
    if (UiSpace::ToWorld(pressed.GetTransform(), data.pressPosition, data.pressCamera.get(), place))
        go.GetTransform().SetPosition(place);
}

// Over the whole popup layer, with a canvas of its own. The function is never called.
void PlayEyeAnimation(SceneObject& go, const ScriptFunction&) {
    ViewMgr::Instance().AddToAndCanvas(ROOT_POPUP, go);
    // Set after joining the layer, because a change of parent can change the local scale.
    go.GetTransform().SetLocalScale({1, 1, 1});
    RectPlacement& rect = go.GetTransform().AddRect();
    rect.sizeDelta = rect.anchoredPosition = {0, 0};
    // Comes last, so the object is switched on only when its scale and rectangle are in place.
    go.SetActive(true);
}

const Binding kPlaces("Orvan.UtilLua", [](const Module& util) {
    util.bind<[](SceneObject& go) { return ViewMgr::Instance().AddTo3D(go); }>("AddTo3D")
        .members<&GetRectLocalPos, &SetUIPosByWorldPos, &SetPosByEventData, &PlayEyeAnimation>();
});

// The cameras that pick objects for touches, and the one on the object. Null when either is missing.
std::pair<TouchGestures*, Camera*> GestureCamera(Maybe<SceneObject> go) {
    // The event root itself may be missing, so it is tested before its component is asked for.
    const Ref<SceneObject> events = SceneRoot::Instance().GetRoot(RootTag::Event);
    return {events ? events->GetComponent<TouchGestures>() : nullptr,
            go ? go->GetComponent<Camera>() : nullptr};
}

void RemoveCameraFromGestures(Maybe<SceneObject> go) {
    const auto [gestures, camera] = GestureCamera(go);
    // Removes every entry equal to this camera and does nothing when it isn't in the list.
    if (gestures && camera) std::erase(gestures->cameras, Ref(camera));
}

void AddCameraToGestures(Maybe<SceneObject> go) {
    // Removing first keeps a camera in the list at most once: adding it twice leaves one entry,
    // now at the end.
    RemoveCameraFromGestures(go);
    const auto [gestures, camera] = GestureCamera(go);
    if (gestures && camera) gestures->cameras.push_back(camera);
}

// The two Instance functions are bound as they are, so scripts get the managers themselves and
// call their own bound methods; the lambdas spare scripts that step for single settings.
const Binding kUiCameras("Orvan.UtilLua", [](const Module& util) {
    util.bind<&UICamera::Instance>("GetUICam")
        .bind<&GuideMgr::Instance>("GetGuideMgr")
        .bind<[](bool isActive) { GuideMgr::Instance().SetEffectCamActive(isActive); }>("SetEffectCamActive")
        .bind<[](const std::string& layer) { ViewMgr::Instance().CullWith(layer); }>("CullWith")
        .bind<[](const std::string& layer) { ViewMgr::Instance().CullWithout(layer); }>("CullWithout")
        .bind<[](bool check) { ViewMgr::Instance().SetCullingMask(check); }>("SetCullingMask")
        .bind<[](float level, float time, float fps) {
            UICamera::Instance().Shake2DCamera(level, time, fps);
        }>("SetUICameraShake")
        .members<&AddCameraToGestures, &RemoveCameraFromGestures>();
});

} // namespace
} // namespace Orvan::Script
