#pragma once

#include <functional>

#include "battle/shared/AttributeBase.h"
#include "battle/shared/WalkList.h"

namespace Orvan {

// Entities that wait for their time. Once a tick its owner is asked for each whether it takes it.
class EntityQueue {
public:
    using EntityQueueAdd = std::function<bool(AttributeBase& entity, int now)>; // true: taken

    EntityQueueAdd Callback; // without one, entities only wait

    void AddByAppearFrame(AttributeBase& entity) { AddAttribute.Add(&entity); } // at the end
    void AddFirst(AttributeBase& entity) { AddByAppearFrame(entity); }          // there as well
    void Remove(AttributeBase& entity) { AddAttribute.Remove(&entity); }
    void Clear() { AddAttribute.Clear(); }
    int Count() const { return static_cast<int>(AddAttribute.size()); }
    // Those taken in a running `CheckLogic` are empty references.
    const std::vector<Ref<AttributeBase>>& GetList() const { return AddAttribute.Items(); }

    // The first that fits, or null.
    AttributeBase* GetEntityById(int id) const;
    // Among PVP heroes; their clones don't count.
    AttributeBase* GetEntityBySideAndPosIndex(int side, int index) const;

    // Offers every waiting entity in the order of joining; those that join meanwhile wait for the next tick.
    void CheckLogic(int now);

private:
    template <class F> AttributeBase* Find(F&& fits) const;

    WalkList<Ref<AttributeBase>> AddAttribute;
};

} // namespace Orvan
