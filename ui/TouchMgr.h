#pragma once

#include "core/Singleton.h"
#include "engine/SceneObject.h"
#include "engine/TouchGestures.h"

namespace Orvan {

// Hands the gestures of the fingers to the parts of the game, by priority.
class TouchMgr : public QSingleton<TouchMgr> {
    ORVAN_TYPE(TouchMgr, Object)

public:
    // Takes the gestures that are recognised on the object "Scene/Event".
    void Init() {
        const SceneObject* event = SceneObject::Find("Scene/Event");
        mGestures = event ? event->GetComponent<TouchGestures>() : nullptr;
    }

private:
    Ref<TouchGestures> mGestures;
};

} // namespace Orvan
