#pragma once

#include "core/SBehaviour.h"
#include "engine/ui/PointerData.h"
#include "engine/ui/UIBehaviour.h"

namespace Orvan {

class CanvasGroup;
class Graphic;
class Image;
class ScrollRectEx;

// Small behaviours that stand on or inside a scroll view and react to its drags and its position.

// Inside another scroll view: hands on the drags along that one's axis.
class DoubleScrollRectDrag : public UIBehaviour, public IDragHandler {
    ORVAN_TYPE(DoubleScrollRectDrag, UIBehaviour)

public:
    void OnBeginDrag(PointerData& data) override;
    void OnDrag(PointerData& data) override;
    void OnEndDrag(PointerData& data) override {
        if (mFinger == &data) EndDrag();
    }

private:
    void OnObjectDisabled() override { EndDrag(); } // nobody tells a hidden view of the end
    void EndDrag();
    ScrollRectEx* ParentScrollRect() const;

    Ref<ScrollRectEx> mDragged; // the other one, during a drag
    Ref<PointerData> mFinger;   // the last one that has begun to drag
};

// An item that a finger can pull upwards out of its list, while the list scrolls on.
class DragScrollViewItem : public Behaviour {
    ORVAN_TYPE(DragScrollViewItem, Behaviour)

public:
    // `drag` and `end` get the finger's place on the screen; a pull that is broken off ends at (-999, -999).
    void SetCallBack(const ScriptFunction& begin, const ScriptFunction& drag, const ScriptFunction& end);

protected:
    void OnObjectCreated() override;
    void OnObjectDisabled() override;
    void OnObjectDestroyed() override { SetCallBack({}, {}, {}); }
    void OnApplicationPause(bool) override { End(kBrokenOff); }
    void OnApplicationFocus(bool) override { End(kBrokenOff); }

private:
    static constexpr Vec2 kBrokenOff{-999, -999};

    void OnBeginDrag(PointerData& data);
    void OnDrag(PointerData& data);
    void OnEndDrag(PointerData& data);
    void End(Vec2 position); // of a pull, if there is one

    ScriptFunction beginDragCallBack, dragCallBack, dragEndCallBack;
    bool IsDragging = false;
    int mFinger = 0; // that pulls
};

// Shows a graphic of a grid's item only while the item is in the middle.
class HideOnDrag : public SBehaviour {
    ORVAN_TYPE(HideOnDrag, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<SceneObject> Root; // the item
    Ref<CanvasGroup> Graphic;
    float MinAlpha = 0, MaxAlpha = 1;
    float FadeTime = 0.3f; // seconds

protected:
    void OnObjectStart() override;
    void OnFrameUpdate() override;

private:
    void OnCenterChild(SceneObject* child, int index);

    float TargetAlpha = 0, StartAlpha = 0;
    double StartTime = 0;
    bool IsTweenIng = false;
};

// Fades the arrows of the scroll view on its object as they have less to point to.
class ScrollArrow : public Behaviour {
    ORVAN_TYPE(ScrollArrow, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Image> Arrow_Vetical, Arrow_Horizontal;

protected:
    void OnObjectStart() override;

private:
    void OnValueChange(Vec2 value);
};

// The farther from the middle of the list, the more is seen of a group.
class SetAlphaByDistToTarget : public SBehaviour {
    ORVAN_TYPE(SetAlphaByDistToTarget, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<CanvasGroup> Graphic;
    float MinAlpha = 0, MaxAlpha = 0.5f;
    float MaxDistance = 50;

protected:
    void OnObjectEnabled() override;
    void OnFrameUpdate() override;

private:
    Ref<Transform> targetTrans;
};

// Shows a graphic during the drags on a scroll view.
class SetAlphaByDragScrollView : public SBehaviour {
    ORVAN_TYPE(SetAlphaByDragScrollView, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<ScrollRectEx> _scrollView;
    bool ResetForEnable = true; // hidden whenever the component is enabled
    bool InitInParent = false;  // looks for the scroll view above
    Ref<Orvan::Graphic> Graphic;
    float MinAlpha = 0, MaxAlpha = 1;
    float FadeTime = 0.5f, FadeBackTime = 0.1f; // seconds of hiding and of showing

protected:
    void InitMono() override;
    void OnObjectEnabled() override;
    void OnFrameUpdate() override;

private:
    void OnBeginDrag(PointerData&) { Fade(MaxAlpha, FadeBackTime); }
    void OnEndDrag(PointerData&) { Fade(MinAlpha, FadeTime); }
    void Fade(float alpha, float seconds);

    float TargetAlpha = 0, StartAlpha = 0, TweenTime = 0;
    double StartTime = 0;
};

} // namespace Orvan
