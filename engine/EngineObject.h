#pragma once

#include <string>

#include "base/Value.h"

namespace Orvan {

// Base of scene objects, components and assets: a named thing that the engine can destroy.
class EngineObject : public Object {
    ORVAN_TYPE(EngineObject, Object)

    static void Describe(auto& type) { type.Field("name", &EngineObject::name); }

public:
    EngineObject();

    std::string name;

    int InstanceId() const { return mInstanceId; } // unique in the process

    // Empties every reference to the object and all below it at once; callbacks, removal from the scene
    // and the end of its memory follow at the end of the frame. Null and dead objects are ignored.
    static void Destroy(EngineObject* object);
    // The same after so many seconds of game time.
    static void Destroy(EngineObject* object, float seconds);
    // The same at once, callbacks included.
    static void DestroyNow(EngineObject* object);

protected:
    friend class EngineLoop;
    virtual void Condemn();       // refs to this and what belongs to it become empty
    virtual void FinishDestroy(); // callbacks and removal; the object's memory may go afterwards

private:
    static bool CanEnd(const EngineObject* object); // throws for a transform

    const int mInstanceId;
};

} // namespace Orvan
