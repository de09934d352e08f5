#pragma once

#include "engine/ui/PointerData.h"
#include "ui/widgets/motion/QorlTweener.h"

namespace Orvan {

// Plays the tweeners of an object when something happens to its own one. Of all that may happen only the
// click comes by itself; others tell it of the rest.
class QorlPlayTween : public Behaviour, public IClickHandler {
    ORVAN_TYPE(QorlPlayTween, Behaviour)
    static void Describe(TypeInfo& type);

public:
    enum class Trigger {
        OnClick,
        OnHover,
        OnPress,
        OnHoverTrue,
        OnHoverFalse,
        OnPressTrue,
        OnPressFalse,
        OnActivate, // its object is shown again
        OnActivateTrue,
        OnActivateFalse,
        OnDoubleClick,
        OnSelect,
        OnSelectTrue,
        OnSelectFalse
    };
    enum class EnableCondition { DoNothing, EnableThenPlay, IgnoreDisabledState };
    enum class DisableCondition { DisableAfterReverse = -1, DoNotDisable, DisableAfterForward };
    using Direction = QorlTweener::Direction;

    Ref<SceneObject> tweenTarget; // empty: its own object
    int tweenGroup = 0;           // only these tweeners
    Trigger trigger = Trigger::OnClick;
    Direction playDirection = Direction::Forward;
    bool resetOnPlay = false;
    bool resetIfDisabled = false;                                  // rewinds those that are not running
    EnableCondition ifDisabledOnPlay = EnableCondition::DoNothing; // while the target is hidden
    DisableCondition disableWhenFinished = DisableCondition::DoNotDisable; // hides it after that way
    bool includeChildren = false;

    void Play(bool forward);
    void PlayByName(const Value& isForward) { Play(QorlTweener::IsForward(isForward)); }
    void OnHover(bool isOver);
    void OnPress(bool isPressed);
    void OnSelect(bool isSelected);
    void OnClick();
    void OnDoubleClick();
    void OnDragOver();
    void OnDragOut();

private:
    void OnPointerClick(PointerData&) override { OnClick(); }
    void OnObjectEnabled() override;
    void OnObjectStart() override;
    void OnFrameUpdate() override;
    void React(bool isOn, Trigger both, Trigger whenOn, Trigger whenOff);
    SceneObject& Target() const { return tweenTarget ? *tweenTarget : GetSceneObject(); }

    std::vector<Ref<QorlTweener>> mTweens; // played last, until they are over
    bool mIsPlaying = false;
    bool mStarted = false;
    bool mActivated = false; // played forward, to be undone when a drag leaves
};

// Lets a button grow under a finger.
class QorlButtonScale : public Behaviour, public IPressHandler, public IHoverHandler {
    ORVAN_TYPE(QorlButtonScale, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Transform> tweenTarget; // empty: its own one
    Vec3 hover{1.1f, 1.1f, 1.1f}, pressed{1.05f, 1.05f, 1.05f};
    float duration = 0.2f; // seconds

    void OnPress(bool isPressed);
    void OnHover(bool isOver);
    void OnSelect(bool isSelected);

private:
    void OnPointerDown(PointerData&) override { OnPress(true); }
    void OnPointerUp(PointerData&) override { OnPress(false); }
    void OnPointerEnter(PointerData&) override { OnHover(true); }
    void OnPointerExit(PointerData&) override { OnHover(false); }
    void OnObjectEnabled() override;
    void OnObjectStart() override { Init(); }
    void OnObjectDisabled() override;
    void Init();
    void ScaleBy(const Vec3& factors);

    Vec3 mScale; // the target's own one
    bool mStarted = false;
};

} // namespace Orvan
