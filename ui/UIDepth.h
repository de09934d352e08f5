#pragma once

#include "core/Singleton.h"
#include "engine/scene/Renderer.h"
#include "engine/ui/Canvas.h"

namespace Orvan {

// Gives a part of the UI, or a group of renderers, a sorting order of its own: a fixed one, or one above the
// canvas that it lies in.
class UIDepth : public UIBehaviour {
    ORVAN_TYPE(UIDepth, UIBehaviour)
    static void Describe(TypeInfo& type);

public:
    int order = 0;                   // or the distance above the canvas,
    bool isDynamicCalcOrder = false; // when this is set
    bool isUI = true;                // orders a canvas, not only renderers
    bool IsForceUseRender = false;   // orders renderers only
    bool IsNeedEvent = false;        // a canvas that has to be added takes touches
    bool mEnable = true;             // the last value given to `SetEnable`

    int GetOrder() const { return _guideOrder == kNone ? order : _guideOrder; }
    void SetOrder(int value) { order = value; } // applied by the next `ResetOrder`
    bool IsDynamicCalcOrder() const { return _guideOrder == kNone && isDynamicCalcOrder; }
    void SetIsDynamicCalcOrder(bool isDynamic) { isDynamicCalcOrder = isDynamic; }

    void InitCacheComponent();                       // finds what it orders
    virtual void ResetOrder(bool isAddDefaultOrder); // applies the order, from its first frame on
    void TotalRefresh();                             // both
    void SetEnable(bool enable);                     // true applies the order again
    void SetGuideOrder(int guideOrder);              // the tutorial's, in place of its own
    void ClearGuideOrder() { SetGuideOrder(kNone); }

protected:
    void OnObjectEnabled() override;
    void OnObjectStart() override;
    void OnObjectDisabled() override;
    void OnObjectDestroyed() override; // gives the canvas back as it was

private:
    static constexpr int kNone = -1;

    void ResetWithParts();

    int _guideOrder = kNone;
    bool mIsCached = false;
    bool _isOrigHasCavas = false;
    int _origCanvasOrder = 0;
    bool _isStarted = false;
    Ref<Canvas> _canvas;
    Ref<UiRaycaster> _raycaster; // added by this component
    std::vector<Ref<Renderer>> _renders;
};

class UIDepthOffset : public UIDepth {
    ORVAN_TYPE(UIDepthOffset, UIDepth)
};

// The enabled depth components, for applying all orders after a layer's canvases have moved.
class UIDepthMgr : public QSingleton<UIDepthMgr> {
    ORVAN_TYPE(UIDepthMgr, Object)

public:
    void AddUIDepth(UIDepth* depth) { mList.push_back(depth); }
    void RemoveUIDepth(UIDepth* depth);
    void ResetOrder();

private:
    std::vector<Ref<UIDepth>> mList; // in the order in which they were enabled
};

} // namespace Orvan
