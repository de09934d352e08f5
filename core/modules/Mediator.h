#pragma once

#include "core/modules/Controller.h"

namespace Orvan {

enum class eMediatorState { open, running, close };

// The half of a UI module that owns its view and resources.
class Mediator : public Object, public Logic {
    ORVAN_TYPE(Mediator, Object)

public:
    bool IsOpen() const { return mMediatorState == eMediatorState::open; }

    // `open` is taken only while running.
    void SetMediatorState(eMediatorState state);

    // What the facade and the controller ask for.
    virtual void Open(const ValueList& param) = 0;
    virtual void Close(const ValueList& param) = 0;
    virtual void Clear() = 0;                    // gives up view and resources
    virtual void SetIsNotify(bool isNotify) = 0; // tell the scripts once when it has opened
    virtual void AddDependRes(const std::string& path) = 0;
    virtual bool IsFinishInit() const = 0;

    // What the module itself does on the way.
    virtual void OnEnter(const ValueList& param) = 0;
    virtual void OnExit(const ValueList& param) = 0;
    virtual void OnReOpen(const ValueList& /*param*/) {}

private:
    eMediatorState mMediatorState = eMediatorState::close;
};

} // namespace Orvan
