/*
 * Builds the UI's cameras and layers, and decides which view of a layer is drawn on top and which
 * are switched off beneath it. `AddLuaView` makes a module's view, `Open` and `Close` show and
 * hide it, and `Clear` destroys it. Opening and closing meet in the layer's `open` list:
 * `SetUIShow` counts it to choose what the back camera sees, and `CheckOpenMediator` sorts it to
 * find the full-screen view that stays on. Scripts may call back in during these steps, so state
 * is tested again afterwards. `Init` has to run first.
 */
#include "ui/ViewMgr.h"

#include <algorithm>

#include "core/log/Logger.h"
#include "core/util/ConstLayer.h"
#include "core/util/Util.h"
#include "core/util/UtilGameObject.h"
#include "engine/Layers.h"
#include "engine/assets/BuiltinResources.h"
#include "io/assets/GameMgr.h"
#include "platform/UtilPlatform.h"
#include "platform/audio/AudioMgr.h"
#include "ui/GameMediator.h"
#include "ui/UIDepth.h"
#include "ui/widgets/lists/ReloadChildCompoent.h"
#include "ui/widgets/lists/WrapContent.h"

namespace Orvan {

ORVAN_DEFINE(ViewMgr)

namespace {

constexpr float kNearOfFlatView = -200; // the UI lies on both sides of its cameras
constexpr int kOpenSound = 614;

// A row's tag gives the layer its sorting order, its place in the table gives the depth:
// `InitLayer` sets the first at 0, the second at -1000 and the eighth at -7000. Moving a row
// shifts layers in depth but leaves their orders alone.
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
    object.layer = ConstLayer::UI;
    object.GetTransform().SetParent(&root, false);
    object.GetTransform().SetLocalPosition({0, 0, 0});
    Camera& camera = *UtilGameObject::AddComponetIfNone<Camera>(&object);
    camera.clear = CameraClear::Depth;
    camera.orthographic = true;
    camera.orthographicSize = 10;
    camera.fieldOfView = 80;
    camera.nearDistance = kNearOfFlatView;
    camera.farDistance = 200;
    camera.cullingMask = ConstLayer::GetUIMask();
    camera.depth = 5;
    return camera;
}

// A canvas for UI that stands in the scene.
Canvas* AddSceneCanvas(const std::string& name, Transform& root) {
    SceneObject* object = SceneObject::Create(name);
    Canvas* canvas = UtilGameObject::AddCanvasComponent(object);
    Transform& place = object->GetTransform();
    place.AddRect();
    place.SetParent(&root);
    // The canvas takes the main camera's rotation of this moment and does not follow later turns.
    if (const Camera* battle = Camera::Main()) place.SetRotation(battle->GetTransform().Rotation());
    // With 100 reference pixels per unit the scale is 0.01, and an element 250 wide covers 2.5
    // units of the scene.
    place.SetLocalScale(Vec3::One / object->GetComponent<CanvasScaler>()->referencePixelsPerUnit);
    UtilGameObject::SetLayer(object, ConstLayer::Default, true);
    return canvas;
}

// An object that fills its parent.
SceneObject* CreateStretched(const std::string& name) {
    SceneObject* object = SceneObject::Create(name);
    Util::AddRectTransform(*object);
    return object;
}

// The lists in a view give their items back to the pool that all views share.
template <class List> void ReturnItems(const SceneObject* view) {
    if (!view) return;
    const std::vector<List*> found = view->GetComponentsInChildren<List>(true);
    for (const Ref<List>& list : std::vector<Ref<List>>(found.begin(), found.end()))
        if (list) list->UnLoad(); // an item that goes takes the lists on it along
}

// A mediator without a panel or canvas gets the lowest value, so it sorts last in
// `CheckOpenMediator` and first when a band is packed.
int OrderOf(const Ref<GameMediator>& mediator) {
    const bool hasCanvas = mediator && mediator->LuaPanel && mediator->LuaPanel->mCanvas;
    return hasCanvas ? mediator->LuaPanel->mCanvas->sortingOrder : INT32_MIN;
}

} // namespace

void ViewMgr::Init() {
    Canvas3D = AddSceneCanvas("3DUI", Root3D());
    CanvasNew3D = AddSceneCanvas("New3DUI", Root3D());
    Camera2DBack = &AddCamera("2DCamera", Root2D());
    Camera2DFront = &AddCamera("Guide2DCamera", Root2D());
    Camera2DFront->depth = 7;
    Camera2DFront->SetEnabled(false);
    Camera2DFront->cullingMask = 1 << ConstLayer::UI_GUIDE;
    for (const auto& [tag, name] : kLayers)
        InitLayer(tag, name);
    // This has to follow the loop, since `InitLayer` puts the layer's object on `UI`. Now it
    // matches the mask of the front camera.
    UtilGameObject::SetLayer(&GetCanvasRect(ROOT_GUIDE).GetSceneObject(), ConstLayer::UI_GUIDE, true);
}

void ViewMgr::InitLayer(CANVAS_TAG tag, const char* name) {
    SceneObject* layer = CreateStretched(name);
    Transform& place = layer->GetTransform();
    place.SetParent(&Root2D(), false);
    place.SetLocalPosition({0, 0, CANVAS_OFFSET * static_cast<float>(_canvas2dCount++)});
    mLayers[tag].rect = &place;
    Canvas* canvas = UtilGameObject::AddCanvasComponent(layer);
    canvas->sortingOrder = tag * EveryCanvasOrder;
    auto* scaler = layer->GetComponent<CanvasScaler>();
    scaler->referenceResolution = referenceResolution;
    scaler->isWhole = tag != ROOT_LOADING; // that one always keeps the width
    UtilGameObject::SetLayer(layer, ConstLayer::UI, true);
    canvas->mode = CanvasMode::Camera;
    canvas->camera = Camera2DBack;
    canvas->Fit();
}

void ViewMgr::_initScreenSize() {
    for (const auto& [tag, name] : kLayers)
        GetCanvasRect(tag).GetSceneObject().GetComponent<Canvas>()->Fit();
    ScreenSize = GetCanvasRect(ROOT_MAIN).RectSize();
}

Transform& ViewMgr::Root2D() {
    if (!_root2D) _root2D = &FindOrCreate("UI_2D");
    return _root2D->GetTransform();
}

Transform& ViewMgr::Root3D() {
    if (!_root3D) _root3D = SceneObject::Create("UI_3D");
    return _root3D->GetTransform();
}

Transform& ViewMgr::GetCanvasRect(CANVAS_TAG tag) const {
    if (!Contains(tag)) throw KeyNotFound("there is no layer " + ToText(static_cast<int>(tag)));
    return *mLayers[tag].rect;
}

bool ViewMgr::Contains(CANVAS_TAG tag) const {
    return tag >= 0 && tag < static_cast<int>(mLayers.size()) && mLayers[tag].rect;
}

int ViewMgr::GetLayer(CANVAS_TAG tag) {
    return tag == ROOT_MAIN ? ConstLayer::UI_MAIN : tag == ROOT_POPUP ? ConstLayer::UI_POPUP : ConstLayer::UI;
}

// Makes two objects side by side in the layer: one carries the script panel, the other the canvas
// with the copy of the template below it. The mediator gets the panel last, when it is complete.
LuaPanel* ViewMgr::AddLuaView(const std::string& path, const ScriptTable& table, GameMediator& mediator) {
    Resource* resource = GameMgr::Loader().Load(path);
    const SceneObject* original = resource ? resource->Prefab() : nullptr;
    if (!original) throw NullReference("the view " + path + " is not loaded");
    GetCanvasRect(mediator.Hierarichy); // throws before anything is made

    SceneObject* object = CreateStretched(mediator.GetModuleName());
    // Switched off before the panel goes on, so the panel is not active while its module table is
    // still missing.
    object->SetActive(false);
    auto* panel = object->AddComponent<LuaPanel>();
    panel->isRelease = mediator.IsRelease();
    panel->SetLuaModule(table);
    AddTo(mediator.Hierarichy, *object);
    mModulePanels[&mediator].push_back(panel);

    SceneObject* root = CreateStretched(mediator.GetModuleName());
    AddTo(mediator.Hierarichy, *root);
    panel->mCanvas = AddUICanvas(*root, mediator.Hierarichy);
    panel->SetCanvasEnable(false, false);
    panel->ViewGO = UtilGameObject::Clone(original, {}, &root->GetTransform());
    panel->ViewRootGO = root;
    mediator.GOViewRoot = root;
    mediator.LuaPanel = panel;
    return panel;
}

void ViewMgr::Open(LuaPanel& panel, GameMediator& mediator) {
    auto& open = At(mLayers, mediator.Hierarichy).open;
    const auto isOpen = [&] { return std::find(open.begin(), open.end(), Ref(&mediator)) != open.end(); };
    // The list as it was before the script runs. Views that the script opens on top are missing
    // here, so `ParkBelow` leaves them in sight.
    const std::vector<Ref<GameMediator>> former = open;
    // The mediator joins the list before its script runs, so a script that closes the view at once
    // finds it there to remove.
    if (!isOpen()) open.push_back(&mediator);
    panel.SetVisible(true); // its script may close it again, or open others above it
    if (!isOpen()) return;
    SetUIShow();
    ParkBelow(mediator, former);
    if (mediator.IsOpenWithAudio()) AudioMgr::Instance().PlayAudio(kOpenSound);
    if (!mediator.IsWindow()) CheckOpenMediator(mediator.Hierarichy);
}

// Moves the full-screen popups below the mediator out of sight. Windows stay, and `Close` or
// `Reparent` brings a view back with `Move(true)`.
void ViewMgr::ParkBelow(GameMediator& mediator, const std::vector<Ref<GameMediator>>& others) {
    if (mediator.Hierarichy != ROOT_POPUP || mediator.IsWindow()) return;
    for (const Ref<GameMediator>& other : others) {
        if (!other || other == &mediator || other->IsWindow()) continue;
        // With the mediator at 10 in its band, a popup at 12 got its order later and stays, while
        // one at 8 is parked.
        if (OrderOf(other) > OrderOf(&mediator)) continue; // the script has opened it again
        const auto* panels = mModulePanels.Find(other.get());
        if (!panels) continue;
        for (const Ref<LuaPanel>& parked : *panels)
            if (parked) parked->Move(false);
    }
}

// A closed view just gets the higher order. For an open full-screen one, parking and switching
// follow as in `Open`, and they need the new order to compare with.
void ViewMgr::Reparent(GameMediator& mediator) {
    if (!mediator.LuaPanel) return;
    Reparent(mediator.Hierarichy, *mediator.LuaPanel->mCanvas);
    const std::vector<Ref<GameMediator>> open = At(mLayers, mediator.Hierarichy).open;
    if (std::ranges::find(open, Ref(&mediator)) == open.end() || !IsFullScreen(&mediator)) return;
    mediator.LuaPanel->Move(true);
    ParkBelow(mediator, open);
    CheckOpenMediator(mediator.Hierarichy);
}

void ViewMgr::Close(LuaPanel* panel, GameMediator& mediator) {
    if (panel) panel->SetVisible(false);
    if (panel && panel->GetSceneObject().ActiveSelf()) return; // its script has opened it again
    auto& open = At(mLayers, mediator.Hierarichy).open;
    // Removed before `SetUIShow`, whose popup count would otherwise still include this view.
    std::erase(open, Ref(&mediator));
    SetUIShow();
    if (mediator.IsWindow()) return;
    CheckOpenMediator(mediator.Hierarichy);
    if (mediator.Hierarichy != ROOT_POPUP) return;
    // The view that shows now comes back into sight: the highest one, whose canvas has just been switched on.
    for (const Ref<GameMediator>& other : open) {
        // The list has just been sorted from high to low, so the first match is the top view. A
        // mediator without a canvas falls below 1 and is passed over.
        if (!IsFullScreen(other) || OrderOf(other) < 1) continue;
        const auto* panels = mModulePanels.Find(other.get());
        if (panels && !panels->empty() && panels->front()) panels->front()->Move(true);
        return;
    }
}

// A view that is closing is still open while its script hears of that, and may close others.
bool ViewMgr::IsFullScreen(const Ref<GameMediator>& mediator) const {
    const auto* panels = mediator && !mediator->IsWindow() ? mModulePanels.Find(mediator.get()) : nullptr;
    return panels && std::ranges::any_of(*panels, [](const Ref<LuaPanel>& panel) {
               return panel && panel->GetSceneObject().ActiveSelf();
           });
}

// Switches on the canvas of the highest full-screen view and switches off those of the full-screen
// views below. With views at 12, 8 and 4 in the band, where 12 is a window, 8 goes on, 4 goes off
// and the window is not touched.
void ViewMgr::CheckOpenMediator(CANVAS_TAG tag) {
    Layer& layer = At(mLayers, tag);
    std::erase(layer.open, nullptr);
    std::ranges::stable_sort(layer.open, std::greater(), OrderOf);
    // A nested call, made by a script inside the loop, raises the count. The outer loop then sees
    // a different number and stops, so its older picture does not overwrite the newer one.
    const unsigned check = ++layer.checks;
    bool isTop = true;
    for (const Ref<GameMediator>& mediator : std::vector(layer.open)) {
        if (IsFullScreen(mediator)) mediator->SetCanvasEnable(std::exchange(isTop, false));
        // Its script hears of that, and may close views or open others: then all canvases have been switched.
        if (layer.checks != check) return;
    }
}

// A full-screen popup hides the main layer and what the battle shows on the screen.
void ViewMgr::SetUIShow() {
    if (UtilPlatform::IsIOS() || !IsCheckCullingMask || !Camera2DBack) return;
    Camera2DBack->cullingMask =
        GetOpenMediatorCount(ROOT_POPUP) > 0 ? ConstLayer::GetPopUpMask() : ConstLayer::GetMainMask();
}

void ViewMgr::SetCullingMask(bool isCheck) {
    // Holds are counted: after two calls with false and one with true the count is 1 and the
    // switching is still off; the second true brings it to 0.
    mMaskCount += isCheck ? -1 : 1;
    if (mMaskCount < 0) Logger::LogError("error mask count");
    IsCheckCullingMask = mMaskCount == 0;
    // A hold shows the full UI mask at once. Its release leaves the mask as it is until the next
    // `SetUIShow`.
    if (!isCheck) Camera2DBack->cullingMask = ConstLayer::GetUIMask();
}

void ViewMgr::Clear(GameMediator& mediator) {
    auto* panels = mModulePanels.Find(&mediator);
    if (!panels) return;
    for (const Ref<LuaPanel>& panel : std::exchange(*panels, {})) {
        if (!panel) continue;
        ReturnItems<WrapContent>(panel->ViewRootGO.get());
        ReturnItems<ReloadChildCompoent>(panel->ViewRootGO.get());
        EngineObject::Destroy(&panel->GetSceneObject());
    }
}

int ViewMgr::GetOpenViewCount(CANVAS_TAG tag) const {
    return Contains(tag) ? static_cast<int>(At(mLayers, tag).open.size()) : 0;
}

int ViewMgr::GetOpenMediatorCount(CANVAS_TAG tag) const {
    if (!Contains(tag)) return 0;
    const auto& open = At(mLayers, tag).open;
    return static_cast<int>(
        std::count_if(open.begin(), open.end(), [](const auto& one) { return one && !one->IsWindow(); }));
}

void ViewMgr::AddTo(CANVAS_TAG tag, SceneObject& object) {
    Transform& layer = GetCanvasRect(tag);
    object.GetTransform().SetParent(&layer, false);
    object.layer = layer.GetSceneObject().layer;
}

Canvas* ViewMgr::AddToAndCanvas(CANVAS_TAG tag, SceneObject& object) {
    AddTo(tag, object);
    Canvas* canvas = object.GetComponent<Canvas>();
    if (!canvas) return AddUICanvas(object, tag);
    canvas->overrideSorting = true;
    SetCanvasSortingOrder(*canvas, tag);
    object.layer = GetLayer(tag);
    return canvas;
}

Canvas* ViewMgr::AddUICanvas(SceneObject& object, CANVAS_TAG tag) {
    Canvas* canvas = UtilGameObject::AddPanelCanvas(&object);
    canvas->overrideSorting = true;
    SetCanvasSortingOrder(*canvas, tag);
    object.layer = GetLayer(tag);
    return canvas;
}

Transform* ViewMgr::AddTo3D(SceneObject& object) {
    return UtilGameObject::AddViewToParent(&Canvas3D->GetTransform(), &object, false);
}

void ViewMgr::Reparent(CANVAS_TAG tag, Canvas& canvas) {
    SetCanvasSortingOrder(canvas, tag);
}

SceneObject* ViewMgr::Reparent(CANVAS_TAG, SceneObject& object) {
    UtilGameObject::ReParent(&object);
    return &object;
}

// Hands out orders in steps of 2 from the layer's base: with a base of 4000 the first canvas gets
// 4002 and the second 4004. The counter does not go down when views close, so a band of 2000 is
// used up after 1000 calls, and the next call packs it anew.
void ViewMgr::SetCanvasSortingOrder(Canvas& canvas, CANVAS_TAG tag) {
    const int base = tag * EveryCanvasOrder;
    Layer& layer = At(mLayers, tag);
    layer.order += 2;
    canvas.sortingOrder = base + layer.order;
    if (layer.order <= EveryCanvasOrder) return;

    // The band is full: its open views move together, the new canvas comes above them.
    std::ranges::stable_sort(layer.open, {}, OrderOf);
    // Three open views get 5, 10 and 15 above the base, the new canvas 20, and the next call gives
    // 22. Steps of 5 leave four free orders between neighbours.
    layer.order = ViewAddOrder;
    for (const Ref<GameMediator>& mediator : layer.open) {
        if (mediator && mediator->LuaPanel && mediator->LuaPanel->mCanvas)
            mediator->LuaPanel->mCanvas->sortingOrder = base + layer.order;
        layer.order += ViewAddOrder;
    }
    // The canvas may belong to one of the open views and have been moved in the loop, so its own
    // order is written last.
    canvas.sortingOrder = base + layer.order;
    UIDepthMgr::Instance().ResetOrder();
}

SceneObject* ViewMgr::CloneUI(const SceneObject& original, CANVAS_TAG tag) {
    Transform& root = GetCanvasRect(tag);
    Logger::LogError("root " + root.GetSceneObject().name);
    return UtilGameObject::Clone(&original, {}, &root);
}

void ViewMgr::RemoveView(Behaviour& view) {
    EngineObject::Destroy(&view.GetSceneObject());
}

Component* ViewMgr::AddView(CANVAS_TAG tag, const std::string& path, const TypeInfo& type) {
    const auto* original = As<SceneObject>(BuiltinResources::Load(path));
    if (!original) throw NullReference("there is no view " + path);
    SceneObject* view = UtilGameObject::Clone(original, std::string(type.Name()));
    Component* component = view->AddComponent(type);
    AddToAndCanvas(tag, *view);
    return component;
}

std::uint64_t ViewMgr::AddPrefabByPath(const std::string& path, CANVAS_TAG tag) {
    GetCanvasRect(tag); // throws now rather than when the template arrives
    const std::uint64_t id = _autoID++;
    // The empty entry stands for a load under way. It is set before the loader is called, so the
    // callback finds it even if it comes at once.
    mShown.Set(id, {});
    const auto show = [this, id, tag, path](Resource* resource, const Value&) {
        // `Remove` fails when `DestroyPrefabByAudoID` has already taken the entry away, and then
        // nothing is shown. After a failed load the id is gone as well, and destroying by it does
        // nothing.
        if (!mShown.Remove(id) || !resource || !resource->Prefab()) return;
        SceneObject* copy = UtilGameObject::Clone(resource->Prefab(), path);
        mShown.Set(id, {resource, copy});
        AddToAndCanvas(tag, *copy);
    };
    GameMgr::Loader().LoadAsyncAsset(path, show, {});
    return id;
}

void ViewMgr::DestroyPrefabByAudoID(std::uint64_t id) {
    const Shown* found = mShown.Find(id);
    if (!found) return;
    // Copied because `found` points into the map, from which the entry is about to go. The copy
    // also keeps the resource until the object has been passed to `Destroy`.
    const Shown shown = *found;
    mShown.Remove(id);
    EngineObject::Destroy(shown.object.get());
}

void ViewMgr::Set2DCamTo3D(bool isTo3D, float fov) {
    Camera2DBack->orthographic = !isTo3D;
    // A perspective needs a near distance above zero, while the flat view can also take in what
    // lies behind the camera's plane.
    Camera2DBack->nearDistance = isTo3D ? 0.01f : kNearOfFlatView;
    if (isTo3D) Camera2DBack->fieldOfView = fov;
}

void ViewMgr::CullWith(const std::string& layer) {
    // An unknown name changes nothing. The bit lasts until `SetUIShow` or a hold writes the whole
    // mask anew.
    if (const int index = Layers::Find(layer); index >= 0) Camera2DBack->cullingMask |= 1 << index;
}

void ViewMgr::CullWithout(const std::string& layer) {
    if (const int index = Layers::Find(layer); index >= 0) Camera2DBack->cullingMask &= ~(1 << index);
}

// Places the canvas once, for where the camera stands now. After the camera has moved, it takes
// another call to bring the canvas along.
void ViewMgr::Update3dUI(Camera& camera) {
    CanvasNew3D->camera = &camera;
    CanvasNew3D->mode = CanvasMode::Camera; // takes its place in front of the camera,
    CanvasNew3D->Fit();
    CanvasNew3D->mode = CanvasMode::World; // and stays there
}

} // namespace Orvan
