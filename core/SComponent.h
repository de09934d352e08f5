#pragma once

#include "base/Object.h"

namespace Orvan {

// Ids of components and connection channels, unique in the process.
class IdGenerater {
public:
    static std::int64_t GetId() { return mId++; }

private:
    static inline std::int64_t mId = 1;
};

// Base of all that comes from the component pool: scene-wide services, short-lived records, battle
// entities and their parts. Made by `SComponentFactory`, given back by `Dispose`. References to a disposed
// component are empty; reading through one shows the state that `OnDispose` left.
class SComponent : public Object {
    ORVAN_TYPE(SComponent, Object)

public:
    SComponent();
    std::int64_t AutoId() const { return Header().id; } // stays the same when the object is used again

    bool IsDestory = false;

    // Ends the component and returns it to the pool. Does nothing on a disposed one.
    virtual void Dispose();

protected:
    // Lets go of whatever must not wait for the next use, when the component is constructed anew. Resets only
    // what others may still read through an old reference.
    virtual void OnDispose() = 0;
};

// Takes components out of the pool and puts them back.
class SComponentFactory {
public:
    // A component from the pool, known to the scheduler, with its creation call done.
    template <class T> static T* Create() {
        static_assert(std::is_same_v<T, typename T::ThisType>, "the class has no ORVAN_TYPE line of its own");
        return static_cast<T*>(Create(T::StaticType()));
    }

    static SComponent* Create(const TypeInfo& type);
    static void Recycle(SComponent& com);
};

using SEntityFactory = SComponentFactory; // entities are made in the same way

} // namespace Orvan
