#pragma once

#include "core/ObjectPools.h"
#include "core/Singleton.h"
#include "core/util/UtilMath.h"
#include "engine/device/TouchGestures.h"
#include "engine/scene/Tween.h"
#include "engine/ui/PointerData.h"
#include "ui/UIDepth.h"

namespace Orvan {

class AntiMask;
class ButtonEx;
class ImageEx;

// What the tutorial tells of a drag on its touch area. Pooled.
class GuideDragData : public Object, public IPoolableObject {
    ORVAN_TYPE(GuideDragData, Object)
    static void Describe(TypeInfo& type);

public:
    Ref<SceneObject> GO; // the present target
    Ref<PointerData> Data;

    void InitPoolable(const Value&) override {}
    void ResetPoolable(const Value&) override {}
    void Remove() override {}
    void Delete() override {}
    std::string GetPoolType() const override { return "GuideDragData"; }
};

// The native arm of the tutorial, which a script controller leads. A dark background covers the screen; the
// present target, a control or an object of the scene, is lifted above it, and a touch area lies over the
// target.
class GuideMgr : public QSingleton<GuideMgr> {
    ORVAN_TYPE(GuideMgr, Object)

public:
    enum class eGuideState { Stop = 1, Step, Normal, CheckCondition };
    enum eSearchType { GLOBAL, UI_BTN, SCENE, UI_LONG_PRESS_BTN };

    static constexpr float DISTANCE_APPOINTED_POS = 200; // pixels from the appointed point
    static constexpr float DISTANCE_APPOINTED_ID = 200;  // or entity, within which a drag counts as there
    static constexpr float ANGLE_FOR_ADSORB = 30;        // degrees from the appointed direction

    // Set-up and root
    SceneObject* Init(const ScriptTable& luaCtrl);
    Transform* _newTemplateGO(const std::string& name);
    void SetActiveRoot(bool active);
    void _doStop();
    Ref<Transform> _rectRoot, _rectTouch;

    // Search and highlight
    bool _doSearching(const std::string& fullPath, int searchType, const std::string& basePath,
                      const std::string& nodeName); // false also when it is hidden
    void _doUITarget();
    void _doSceneTarget();
    void _clearCurrentUIDepth();
    void _clearSceneTarget();
    int GetCurrentOrder() const;
    void ResetCurrentOrder(int order);
    void ResetOrder(SceneObject& object, int order);
    void ResetRootOrder(int order);
    Ref<Transform> _currentRaycastTransform, _currentSceneRaycastTransform;

    // Touch area
    void _doUINormal(float offsetX, float offsetY, bool isCheckVisibility);
    void _doSceneNormal(float offsetX, float offsetY);
    void _setTouchSize(float width, float height);
    void _setTouchSizeFull();
    Vec2 PosRectTouch() const;
    Vec2 SizeRectTouch() const;

    // Background and mask
    void SetBgRaycast(bool isRaycast);
    void SetBgAlpha(float alpha);
    void UpdateAntiMask(AntiMask& mask);
    static void SetRectAnchor(AntiMask& mask, float minX, float minY, float maxX, float maxY);

    // What the target does when it is touched
    void _doUITouch();
    void _doSceneTouch(PointerData& data);
    void TestTouch();

    // Where a guided drag has to go
    void SetAppointedGuidePos(float x, float y, float z, bool isAdjustPosByAngle);
    void ClearAppointedGuidePos();
    void SetAppointedGuideAttrID(int id) { _appointedAttrID = id; }
    void
    SetAppointedTransform(const std::string& path); // empty: none; throws `NullReference` when it is missing
    bool IsEmbattleGuideValid(const Transform* transform) const;

    // Finger and arrow
    void TryDoFingerAnim(SceneObject& finger);
    void ClearFingerTween();
    void SyncArrow(Transform& arrow, const Transform& target);

    // State
    void SetGuideState(int state) { _state = static_cast<eGuideState>(state); }
    bool IsRunning() const;
    bool IsChecking = false;
    bool IsNeedActiveCam = false;
    void SetEffectCamActive(bool active); // the front guide camera, unless it isn't wanted

    // Asked by the battle
    bool IsBatttleCanTouch() const { return !IsRunning() || _isCanDrag; }
    bool IsCanDrag() const { return _isCanDrag; }
    bool IsValidMask(int entityId) const { return _appointedAttrID == kNone || _appointedAttrID == entityId; }
    bool IsValidMaskByDir(Vec2 screen) const;
    bool IsValidByHorizontalScrape(Vec2 screen) const;

private:
    static constexpr int kNone = -1;

    void OnTouch(PointerData& data);
    void OnTouchBg(PointerData& data);
    void OnDown(PointerData& data);
    void OnDragBegin(PointerData& data);
    void OnDrag(PointerData& data);
    void OnDragEnd(PointerData& data);
    void OnUp(PointerData& data);

    template <class... Args> void CallCtrl(const char* name, const Args&... args) const;
    TouchGesture GestureOf(const PointerData& data, Vec2 position) const;
    void SendDrag(std::int32_t key, PointerData& data);
    void SendDragEnd(PointerData& data);   // once a drag
    bool CheckDrag(TouchGesture& gesture); // false: there is nothing to check
    void BreakOff();
    void EndDrag();
    bool HasAppointedPos() const;
    Vec2 AppointedScreenPos() const;
    Vec2 TargetScreenPos() const;
    void ShowFinger(bool isShown);
    void PutLiftedBack(); // onto its layer

    eGuideState _state = eGuideState::Stop;
    ScriptTable _luaCtrl;
    Ref<Transform> _rectBg, _rectFinger;
    Ref<ImageEx> _imgBg;
    Ref<ButtonEx> _btnTouch;
    Ref<Tween> _tweenFinger;
    Ref<SceneObject> _currentRaycastGO;
    Ref<UIBehaviour> _currentUIComp; // button or toggle of a UI target
    Ref<Transform> _lifted;          // the scene target whose layer has not been restored yet
    int _originSceneGOLayer = 0;
    std::optional<float> _originEffectDepth; // while a scene target is lifted
    int _countUIError = 0;
    Ref<UIDepth> _compDepthRoot;
    int _appointedAttrID = kNone;
    Vec2 _appointedPos = Vector2Ex::Max; // in the UI camera's world
    Ref<Transform> _appointedTransform;
    bool _isAdjustPosByAngle = false;
    bool _isCanDrag = false, _isDraging = false;
    Ref<SceneObject> _dragged; // the target when the drag began, whichever the next step has
    bool _isDragSent = false;  // its begin, and not its end
    bool _isCastValid = false; // the drag would end on an accepted point,
    Vec2 _posTarget;           // this one of the screen
};

} // namespace Orvan
