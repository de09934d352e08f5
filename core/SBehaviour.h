#pragma once

#include "core/Timer.h"
#include "engine/SceneObject.h"

namespace Orvan {

// Base of the game's behaviours.
class SBehaviour : public Behaviour {
    ORVAN_TYPE(SBehaviour, Behaviour)

public:
    Transform& CachedTransform() const { return GetTransform(); }
    SceneObject& CachedGameObject() const { return GetSceneObject(); }

    // True also before the scripts have started and after quit.
    bool IsDestory() const;

protected:
    SBehaviour() = default; // a base only: nobody makes one by its name
    void OnObjectCreated() override { InitMono(); }
    void OnObjectDestroyed() final;

    virtual void InitMono() {}
    virtual void DestroyMono() {} // once; left out while the scripts are not running

private:
    bool mIsDestory = false;
};

// The every-frame timer of one behaviour: runs while the behaviour is enabled, within the tick of
// `CompTimer`.
class UpdateTimer {
public:
    void Start(TimeHandler handler);
    void Stop();

private:
    int _timer = -1;
};

// A behaviour with a call every frame from the shared timers.
class SBehaviourForUpdate : public SBehaviour {
    ORVAN_TYPE(SBehaviourForUpdate, SBehaviour)

public:
    void _OnFrame(const Value& data);

protected:
    virtual void OnFrame() = 0;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

private:
    UpdateTimer mUpdate;
};

// The same for parts of the UI. A class that overrides a callback calls this one's first.
class UIBehaviourForUpdate : public Behaviour {
    ORVAN_TYPE(UIBehaviourForUpdate, Behaviour)

public:
    void _OnFrame(const Value& data);

protected:
    virtual void OnFrame() = 0;
    void OnObjectCreated() override {}
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

private:
    UpdateTimer mUpdate;
};

} // namespace Orvan
