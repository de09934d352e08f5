#pragma once

#include <functional>

#include "ui/OrvanExt.h"

namespace Orvan {

// One thing that waits, then flies ever faster to a point and hides its object there.
class FlyToScreenPoint : public Behaviour {
    ORVAN_TYPE(FlyToScreenPoint, Behaviour)
    static void Describe(TypeInfo& type);

public:
    using FlyCallBack = std::function<void(SceneObject& go)>;

    float DelayTime = 1.5f; // seconds
    float InitSpeed = 0, Acceleration = 100;
    Ref<Transform> FlyTarget; // the part that moves; its own object unless the template sets one
    Vec3 targetPos;
    FlyCallBack CallBack; // called once, when the object is hidden
    bool IsFlying = false;

    void ResetFly();
    void Finish();

private:
    void OnFrameUpdate() override;
    void OnObjectDisabled() override { Finish(); }

    float mCurTime = 0, curSpeed = 0;
};

// Makes copies of a template child one after the other, to let them fly. Its script callback comes once, when
// all have arrived or the object is hidden.
class CopyFlight : public LuaCallBackMono {
    ORVAN_TYPE(CopyFlight, LuaCallBackMono)
    static void Describe(TypeInfo& type);

public:
    Ref<SceneObject> Prefab;
    float Interval = 0.1f; // seconds between two copies
    int FlyCount = 5;

protected:
    void InitMono() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override { Finish(); }

    virtual void FlyOne() = 0;
    virtual void Finish();
    void Spawn(); // the next one, when it is time
    bool HasSpawnedAll() const { return curCount >= FlyCount; }
    SceneObject* TakeCopy();     // an idle one, or a new one
    void Cache(SceneObject& go); // it is idle from now on

    std::vector<Ref<SceneObject>> flyList, cacheList;
    float curTime = 0;
    int curCount = 0;
};

// Lets drops fly to the place under an element of the UI.
class FlyChildByCount : public CopyFlight {
    ORVAN_TYPE(FlyChildByCount, CopyFlight)

public:
    void InitData(const Vec3& uiPos, int childCount, const ScriptFunction& call);
    void SetTarget(const Vec3& uiWorldPoint);
    void FlyItemCallBack(SceneObject& go) { Cache(go); }

protected:
    void FlyOne() override;

private:
    void OnFrameUpdate() override;

    Vec3 targetPos;
};

// Lets copies fly from around the template to a node. It starts whenever its object is shown, and hides it at
// the end.
class FlyEffectTool : public CopyFlight {
    ORVAN_TYPE(FlyEffectTool, CopyFlight)
    static void Describe(TypeInfo& type);

public:
    Ref<Transform> targetPoint;
    float FlySpeed = 1000;  // units a second
    Vec2 RndOffset{10, 50}; // least and greatest distance from the template at the start

protected:
    void FlyOne() override;
    void Finish() override;

private:
    void OnFrameUpdate() override;
    bool MoveAll(); // whether any has moved
};

} // namespace Orvan
