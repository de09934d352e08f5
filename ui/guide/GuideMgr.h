#pragma once

#include "core/Singleton.h"
#include "engine/scene/Tween.h"
#include "ui/UIDepth.h"
#include "ui/guide/GuideDrag.h"

namespace Orvan {

class AntiMask;
class ButtonEx;
class ImageEx;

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
    Ref<SceneObject> _currentRaycastGO;
    Ref<Transform> _currentRaycastTransform, _currentSceneRaycastTransform;

    // Touch area
    void _doUINormal(float offsetX, float offsetY, bool isCheckVisibility);
    void _doSceneNormal(float offsetX, float offsetY);
    void _setTouchSize(float width, float height);
    void _setTouchSizeFull();
    Vec2 PosRectTouch() const { return _rectTouch->AddRect().anchoredPosition; }
    Vec2 SizeRectTouch() const { return _rectTouch->AddRect().sizeDelta; }

    // Background and mask
    void SetBgRaycast(bool isRaycast);
    void SetBgAlpha(float alpha);
    void UpdateAntiMask(AntiMask& mask);
    static void SetRectAnchor(AntiMask& mask, float minX, float minY, float maxX, float maxY);

    // What the target does when it is touched
    void _doUITouch();
    void _doSceneTouch(PointerData& data) { _drag.Tap(data); }
    void TestTouch();

    // Where a guided drag has to go
    void SetAppointedGuidePos(float x, float y, float z, bool isAdjustPosByAngle);
    void ClearAppointedGuidePos() { _drag._appointedPos = Vector2Ex::Max; }
    void SetAppointedGuideAttrID(int id) { _drag._appointedAttrID = id; }
    // Empty: none; throws `NullReference` when it is missing.
    void SetAppointedTransform(const std::string& path);
    bool IsEmbattleGuideValid(const Transform* transform) const {
        return !_drag._appointedTransform || _drag._appointedTransform == transform;
    }

    // Finger and arrow
    void TryDoFingerAnim(SceneObject& finger);
    void ClearFingerTween();
    void ShowFinger(bool isShown);
    void SyncArrow(Transform& arrow, const Transform& target);

    // State
    void SetGuideState(int state) { _state = static_cast<eGuideState>(state); }
    bool IsRunning() const;
    bool IsChecking = false;
    bool IsNeedActiveCam = false;
    void SetEffectCamActive(bool active); // the front guide camera, unless it isn't wanted

    // Asked by the battle
    bool IsBatttleCanTouch() const { return !IsRunning() || IsCanDrag(); }
    bool IsCanDrag() const { return _drag.IsCanDrag(); }
    bool IsValidMask(int entityId) const { return _drag.IsValidMask(entityId); }
    bool IsValidMaskByDir(Vec2 screen) const { return _drag.IsValidMaskByDir(screen); }
    bool IsValidByHorizontalScrape(Vec2 screen) const { return _drag.IsValidByHorizontalScrape(screen); }

private:
    void OnTouch(PointerData& data);

    template <class... Args> void CallCtrl(const char* name, const Args&... args) const;
    void PutLiftedBack();

    eGuideState _state = eGuideState::Stop;
    ScriptTable _luaCtrl;
    Ref<Transform> _rectBg, _rectFinger;
    Ref<ImageEx> _imgBg;
    Ref<ButtonEx> _btnTouch;
    Ref<Tween> _tweenFinger;
    Ref<UIBehaviour> _currentUIComp; // button or toggle of a UI target
    Ref<Transform> _lifted;          // the scene target that is shown above the background
    std::vector<std::pair<Ref<SceneObject>, int>> _originSceneGOLayer; // of each of its parts
    std::optional<float> _originEffectDepth;                           // while a scene target is lifted
    int _countUIError = 0;
    Ref<UIDepth> _compDepthRoot;
    GuideDrag _drag{*this};
};

} // namespace Orvan
