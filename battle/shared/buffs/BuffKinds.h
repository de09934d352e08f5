#pragma once

#include <memory_resource>

#include "battle/types/Buff.h"

namespace Orvan {

class BuffBase;

// Which class of buff serves an attribute key. Keys without one of their own get a plain `BuffBase`.
class BuffKinds {
public:
    using Factory = std::shared_ptr<BuffBase> (*)(int duration, int lastFrame, int interval,
                                                  eMathType mathType, float value, int eAttr, int id);

    static Factory Of(int key);
    template <class Kind>
    static std::shared_ptr<BuffBase> Make(int duration, int lastFrame, int interval, eMathType mathType,
                                          float value, int eAttr, int id) {
        return std::allocate_shared<Kind>(std::pmr::polymorphic_allocator<Kind>(&sMemory), duration,
                                          lastFrame, interval, mathType, value, eAttr, id);
    }

    // Battles make and drop buffs all the time. Never destroyed: static handles may hold the last ones.
    static inline std::pmr::memory_resource& sMemory = *new std::pmr::unsynchronized_pool_resource;

    // For kinds of one battle alone, which stand above this layer: a static variable of this type.
    struct Entry {
        Entry(int key, Factory factory);
    };
};

} // namespace Orvan
