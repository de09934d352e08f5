#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/SceneObject.h"

namespace Orvan {

// What the engine keeps between frames. Only the engine's own files use it.
struct EngineWorld {
    struct DelayedCall {
        Ref<Behaviour> target;
        std::string method;
        double due;
        float repeat;
        int frame; // it was asked for in: runs in a later one
    };

    struct DelayedEnd {
        Ref<EngineObject> object;
        double due;
    };

    std::vector<Transform*> roots;
    std::vector<Transform*> templates; // tops of template trees, outside the scene
    // Behaviours in the order in which they were enabled; a null stands for one that left in mid-pass.
    std::vector<Behaviour*> starting, running;
    std::vector<DelayedCall> calls;
    std::vector<DelayedEnd> ends;
    std::vector<std::shared_ptr<Routine::State>> routines;
    std::vector<Ref<EngineObject>> condemned; // read with `Peek`

    int activeScene = 0; // number of the scene that new objects join

    static EngineWorld& Get();
};

void LogCallbackFailure(const EngineObject& place, const char* callback, const std::exception& failure);

// Runs a callback of the game; what it throws is logged with the place.
template <class Call> void Guarded(const EngineObject& place, const char* callback, Call&& call) {
    try {
        call();
    } catch (const std::exception& failure) {
        LogCallbackFailure(place, callback, failure);
    }
}

} // namespace Orvan
