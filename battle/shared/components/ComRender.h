#pragma once

#include "base/Event.h"
#include "base/Value.h"
#include "battle/shared/BattleEntity.h"

namespace Orvan {

// What the logic asks of an entity's view, by the keys of `ConstRenderEvent`; the view registers the answers.
class ComRenderEvent : public ICom {
    ORVAN_TYPE(ComRenderEvent, ICom)

public:
    using EventHandler = Handler<void(const Value& payload)>;

    void Register(int key, EventHandler handler) { mEvent.Set(key, std::move(handler)); }
    void Remove(int key) { mEvent.Remove(key); }
    void Handle(int key, const Value& payload = {}); // a key without handler does nothing

private:
    SlotMap<int, EventHandler> mEvent;
};

// A camera shake of the shake table.
class ComShakeCamera : public ICom {
    ORVAN_TYPE(ComShakeCamera, ICom)

public:
    int CameraShakeID = 0; // 0 for none

    void Run() const;

protected:
    void OnDispose() override { CameraShakeID = 0; }
};

} // namespace Orvan
