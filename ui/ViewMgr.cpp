#include "ui/ViewMgr.h"

#include "core/util/Util.h"
#include "ui/GameMediator.h"

namespace Orvan {

ORVAN_DEFINE(ViewMgr, "Orvan.ViewMgr")

namespace {

constexpr int kBand = 2000;             // sorting orders of a layer
constexpr float kNearOfFlatView = -200; // the UI lies on both sides of its cameras

constexpr std::pair<CANVAS_TAG, const char*> kLayers[] = {{ROOT_MAIN, "ROOT_MAIN"},
                                                          {ROOT_ABOVE_MAIN, "ROOT_ABOVE_MAIN"},
                                                          {ROOT_POPUP, "ROOT_POPUP"},
                                                          {ROOT_NOTIFY, "ROOT_NOTIFY"},
                                                          {ROOT_TOP, "ROOT_TOP"},
                                                          {ROOT_GUIDE, "ROOT_GUIDE"},
                                                          {ROOT_ABSOLUTE_TOP, "ROOT_ABSOLUTE_TOP"},
                                                          {ROOT_LOADING, "ROOT_LOADING"}};

SceneObject& FindOrCreate(const std::string& name) {
    SceneObject* found = SceneObject::Find(name);
    return found ? *found : *SceneObject::Create(name);
}

// The one the scene has, or a new one.
Camera& AddCamera(const std::string& name, Transform& root) {
    SceneObject& object = FindOrCreate(name);
    object.GetTransform().SetParent(&root, false);
    Camera* found = object.GetComponent<Camera>();
    Camera& camera = found ? *found : *object.AddComponent<Camera>();
    camera.orthographic = true;
    camera.orthographicSize = 10;
    camera.fieldOfView = 80;
    camera.nearDistance = kNearOfFlatView;
    return camera;
}

// The screen in UI units: at least as wide and as high as the design.
Vec2 SizeOfScreen() {
    constexpr Vec2 kDesign{1136, 640};
    const float ratio = Util::GetScreenRatio();
    return ratio > kDesign.x / kDesign.y ? Vec2{kDesign.y * ratio, kDesign.y}
                                         : Vec2{kDesign.x, kDesign.x / ratio};
}

} // namespace

void ViewMgr::Init() {
    Transform& root = FindOrCreate("UI_2D").GetTransform();
    root.AddRect().sizeDelta = SizeOfScreen();
    Camera2DBack = &AddCamera("2DCamera", root);
    Camera2DFront = &AddCamera("Guide2DCamera", root);
    Camera2DFront->SetEnabled(false);
    for (const auto& [tag, name] : kLayers) {
        SceneObject* layer = SceneObject::Create(name, &root);
        mLayers[tag] = &Util::AddRectTransform(*layer);
        layer->AddComponent<Canvas>()->sortingOrder = tag * kBand;
        layer->AddComponent<CanvasScaler>();
        layer->AddComponent<UiRaycaster>();
    }
}

void ViewMgr::_initScreenSize() {
    ScreenSize = GetCanvasRect(ROOT_MAIN).RectSize();
}

Transform& ViewMgr::GetCanvasRect(CANVAS_TAG tag) const {
    return *At(mLayers, tag);
}

void ViewMgr::Set2DCamTo3D(bool isTo3D, float fov) {
    Camera2DBack->orthographic = !isTo3D;
    Camera2DBack->nearDistance = isTo3D ? 0.01f : kNearOfFlatView;
    if (isTo3D) Camera2DBack->fieldOfView = fov;
}

void ViewMgr::Clear(GameMediator& mediator) {
    if (mediator.LuaPanel) EngineObject::Destroy(&mediator.LuaPanel->GetSceneObject());
    EngineObject::Destroy(mediator.GOViewRoot.get());
}

void ViewMgr::Reparent(CANVAS_TAG tag, Canvas& canvas) {
    canvas.sortingOrder = tag * kBand + (At(mCanvasOrder, tag) += 2);
}

} // namespace Orvan
