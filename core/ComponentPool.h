#pragma once

#include <vector>

#include "base/Queue.h"
#include "core/SComponent.h"

namespace Orvan {

// Idle components, class by class, oldest first. They stay until the process ends.
class ComponentPool {
public:
    // The oldest idle object of exactly this class, constructed anew, or a new one.
    SComponent* Fetch(const TypeInfo& type);
    template <class T> T* Fetch() { return static_cast<T*>(Fetch(T::StaticType())); }
    void Recycle(SComponent& object);           // does nothing when it is in the pool already
    int AllPoolCount() const { return mCount; } // idle objects of all classes

private:
    struct Idle {
        Queue<SComponent*> objects;
        int newCount = 0; // made so far, for debuggers
    };

    Idle& Of(const TypeInfo& type);

    std::vector<Idle> mIdle; // by type index
    int mCount = 0;
};

} // namespace Orvan
