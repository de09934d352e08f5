#pragma once

#include <array>

#include "core/Singleton.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Canvas.h"
#include "io/assets/Resource.h"
#include "ui/CanvasTag.h"

namespace Orvan {

class GameMediator;
class LuaPanel;

// Builds the scene of the UI, opens and closes the views of the modules in its layers, and gives canvases
// their sorting orders from the band of each layer.
class ViewMgr : public QSingleton<ViewMgr> {
    ORVAN_TYPE(ViewMgr, Object)

public:
    static constexpr int EveryCanvasOrder = 2000; // width of a layer's band
    static constexpr int ViewAddOrder = 5;        // between views when a band is packed anew
    static constexpr float CANVAS_OFFSET = -1000; // between the layers in depth
    static constexpr Vec2 referenceResolution{1136, 640};

    // Builds the cameras, the two canvases for UI in the scene, and one full-screen canvas a layer.
    void Init();
    void _initScreenSize(); // once the canvases are laid out

    Vec2 ScreenSize;                // in UI units
    Ref<Camera> Camera2DBack;       // sees every layer
    Ref<Camera> Camera2DFront;      // of the tutorial
    Ref<Canvas> Canvas3D;           // of what the battle shows at places of the scene
    Ref<Canvas> CanvasNew3D;        // the same, seen by the battle's camera
    bool IsCheckCullingMask = true; // opening and closing switch cameras and layers

    Transform& Root2D(); // both are found or made on first use
    Transform& Root3D();
    Camera* GetCam2D() const { return Camera2DBack.get(); }

    // Of the layer; throws `NullReference` before `Init`.
    Transform& GetCanvasRect(CANVAS_TAG tag) const;
    bool Contains(CANVAS_TAG tag) const;
    static int GetLayer(CANVAS_TAG tag); // render layer of the canvases in it

    // The view of a module from a template that is loaded already: hidden, and to be opened by `Open`.
    LuaPanel* AddLuaView(const std::string& path, const ScriptTable& table, GameMediator& mediator);
    void Open(LuaPanel& panel, GameMediator& mediator);
    void Close(LuaPanel* panel, GameMediator& mediator);
    void Clear(GameMediator& mediator); // destroys the module's panels
    int GetOpenViewCount(CANVAS_TAG tag) const;
    int GetOpenMediatorCount(CANVAS_TAG tag) const; // without windows

    void AddTo(CANVAS_TAG tag, SceneObject& object);
    // These give the object a canvas of its own, above all others of the layer.
    Canvas* AddToAndCanvas(CANVAS_TAG tag, SceneObject& object);
    Canvas* AddUICanvas(SceneObject& object, CANVAS_TAG tag);
    Transform* AddTo3D(SceneObject& object);
    // Draws the canvas above all others of the layer.
    void Reparent(CANVAS_TAG tag, Canvas& canvas);
    void Reparent(GameMediator& mediator); // the module's view; others that it covers are hidden
    SceneObject* Reparent(CANVAS_TAG tag, SceneObject& object); // only to the last place among its siblings
    SceneObject* CloneUI(const SceneObject& original, CANVAS_TAG tag);
    static void RemoveView(Behaviour& view); // destroys its object
    // A view class on a copy of a template that is built into the program.
    template <class T> static T* AddView(CANVAS_TAG tag, const std::string& path) {
        return static_cast<T*>(Instance().AddView(tag, path, T::StaticType()));
    }

    // Shows a template as soon as it is loaded. The id ends it, or keeps it from appearing.
    std::uint64_t AddPrefabByPath(const std::string& path, CANVAS_TAG tag);
    void DestroyPrefabByAudoID(std::uint64_t id);

    // Gives the back camera a perspective, or takes it away.
    void Set2DCamTo3D(bool isTo3D, float fov);
    void CullWith(const std::string& layer);    // the back camera sees the render layer,
    void CullWithout(const std::string& layer); // or no longer
    // Every `false` holds the automatic switching until a `true` gives it back.
    void SetCullingMask(bool isCheck);
    void Update3dUI(Camera& camera); // the battle's

private:
    struct Layer {
        Ref<Transform> rect;
        std::vector<Ref<GameMediator>> open;
        int order = 0;       // the last one given to a canvas, from the layer's base
        unsigned checks = 0; // how often its canvases have been switched
    };

    struct Shown { // empty while it loads
        Kept<Resource> resource;
        Ref<SceneObject> object;
    };

    Component* AddView(CANVAS_TAG tag, const std::string& path, const TypeInfo& type);
    void InitLayer(CANVAS_TAG tag, const char* name);
    void SetCanvasSortingOrder(Canvas& canvas, CANVAS_TAG tag);
    void SetUIShow();
    void ParkBelow(GameMediator& mediator, const std::vector<Ref<GameMediator>>& others);
    bool IsFullScreen(const Ref<GameMediator>& mediator) const;
    void CheckOpenMediator(CANVAS_TAG tag);

    std::array<Layer, 10> mLayers; // by tag
    SlotMap<GameMediator*, std::vector<Ref<LuaPanel>>> mModulePanels;
    int _canvas2dCount = 0;
    int mMaskCount = 0; // holds on the automatic switching
    std::uint64_t _autoID = 0;
    SlotMap<std::uint64_t, Shown> mShown; // by what `AddPrefabByPath` has given
    Ref<SceneObject> _root2D, _root3D;
};

} // namespace Orvan
