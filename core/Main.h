#pragma once

#include <functional>

#include "base/Queue.h"
#include "core/SEntity.h"

namespace Orvan {

// Actions for the main thread, run at the start of the next kernel update. Main thread only.
class OneThreadSynchronizationContext {
public:
    static OneThreadSynchronizationContext& Instance();
    void Add(std::function<void()> action) { queue.Enqueue(std::move(action)); }
    void Post(std::function<void(const Value&)> callback, Value state);

    // Runs all actions, also those that are added meanwhile.
    void Update();

private:
    Queue<std::function<void()>> queue;
};

// Drives the kernel: fills the root entity and runs the scheduler's passes.
class Main {
public:
    // Root services of upper layers. They are updated after the timers and before the threads, in this order.
    enum Place { Http, Download, PlaceCount };

    using AddService = void (*)(GameScene& root);

    // `const Main::Service kHttp(Main::Http, [](GameScene& root) { root.AddComponent<CompHttp>(); });`
    struct Service {
        Service(Place place, AddService add) { sServices[place] = add; }
    };

    static void OnLoad();
    static void OnUpdate(float dt);
    static void OnLateUpdate();

private:
    static inline constinit AddService sServices[PlaceCount] = {};
};

} // namespace Orvan
