/*
 * Fills the root entity with the kernel's services and passes the frame's updates on to them,
 * after the actions queued for the main thread.
 */
#include "core/Main.h"

#include "core/ThreadQueue.h"
#include "core/Timer.h"
#include "core/log/Guard.h"

namespace Orvan {

OneThreadSynchronizationContext& OneThreadSynchronizationContext::Instance() {
    // Never deleted, so that it can still be used while statics are destroyed at exit.
    static auto* instance = new OneThreadSynchronizationContext;
    return *instance;
}

void OneThreadSynchronizationContext::Post(std::function<void(const Value&)> callback, Value state) {
    Add([callback = std::move(callback), state = std::move(state)] { callback(state); });
}

void OneThreadSynchronizationContext::Update() {
    while (!queue.empty()) {
        const std::function<void()> a = queue.Dequeue();
        if (a) RunGuarded(a);
    }
}

void Main::OnLoad() {
    GameScene& root = Gamer::Scene();
    // The clock comes first because the timers are initialized with it.
    auto* now = root.AddComponent<ComGameNow>();
    root.AddComponent<CompTimer>()->Init(*now);
    for (const AddService add : sServices) {
        // A place that no layer has filled is null.
        if (add) add(root);
    }
    root.AddComponent<CompThread>();
    root.AddComponent<CompThreadQueue>()->Start();
}

void Main::OnUpdate(float dt) {
    OneThreadSynchronizationContext::Instance().Update();
    Gamer::EventSystem().OnUpdate(dt);
}

void Main::OnLateUpdate() {
    Gamer::EventSystem().OnLateUpdate();
}

} // namespace Orvan
