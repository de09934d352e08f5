#pragma once

#include "core/SBehaviour.h"
#include "engine/ui/PointerData.h"
#include "engine/ui/UIBehaviour.h"

namespace Orvan {

class ISCVCenter;

// Brings a scroll view to rest with one of several places exactly in its middle: the nearest one, when a drag
// or what follows it has become slow.
class Centring : public SBehaviour {
    ORVAN_TYPE(Centring, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    float doCenterOnVelocity = 60; // units a second, from which on it is slow
    float centerSpeed;             // part of the way that is left, a second
    bool setMovementTyeCenter = true;
    std::function<void(SceneObject* chosen)> onCenter; // has arrived
    Ref<SceneObject> centerChild;                      // chosen last

    void stop(bool isFinish); // true: as if it had arrived

protected:
    Centring(float speed, bool isWaiting) : centerSpeed(speed), isChecking(isWaiting) {}
    virtual ISCVCenter* FindView() const = 0;
    virtual std::vector<Transform*> Places() const = 0;

    void OnObjectStart() override;
    void OnFrameUpdate() override;
    void OnObjectDisabled() override;
    Transform* Content() const; // null when there is none
    void Aim(const Transform& place);
    void MoveTo(float position); // of the content

    Ref<ISCVCenter> _scrollView;
    float _targetPos = 0; // of the content, in its parent

private:
    void OnBeginDrag(PointerData&);
    void OnEndDrag(PointerData&);
    void checkCenter();
    void doCenter();
    float Position() const;

    bool isChecking; // until it is slow
    bool _centering = false;
    bool mIsDragged = false;
    Axis axis = Axis::Horizontal;
};

// The places are the children of the content.
class CenterChild : public Centring {
    ORVAN_TYPE(CenterChild, Centring)

public:
    CenterChild() : Centring(3, true) {}

protected:
    ISCVCenter* FindView() const override;
    std::vector<Transform*> Places() const override;
};

// Above a grid.
class WrapContentCenterChild : public CenterChild {
    ORVAN_TYPE(WrapContentCenterChild, CenterChild)
};

// On a loop list.
class LoopCenterChild : public CenterChild {
    ORVAN_TYPE(LoopCenterChild, CenterChild)
};

// The places are fixed markers.
class CenterToPoint : public Centring {
    ORVAN_TYPE(CenterToPoint, Centring)
    static void Describe(TypeInfo& type);

public:
    std::vector<Ref<Transform>> Points;

    CenterToPoint() : Centring(6, false) {}
    // At once, to the marker nearest to this child of the own object.
    void CenterToChildByIndex(int index);

protected:
    ISCVCenter* FindView() const override;
    std::vector<Transform*> Places() const override;
    void OnObjectStart() override;

private:
    void Jump();

    bool _isStarted = false;
};

} // namespace Orvan
