#include "engine/EngineLoop.h"

#include <algorithm>

#include "engine/Application.h"
#include "engine/AssetBundle.h"
#include "engine/BuiltinResources.h"
#include "engine/Console.h"
#include "engine/EngineWorld.h"
#include "engine/Gui.h"
#include "engine/Input.h"
#include "engine/PlayerPreferences.h"
#include "engine/Scenes.h"

namespace Orvan {
namespace {

struct Clock {
    int frame = 0;
    float delta = 0, unscaledDelta = 0, scale = 1;
    double time = 0;
    EngineTime::WallClock wall;
    EngineTime::RealClock real;
};

Clock sClock;
bool sQuit = false;

using Update = void (Behaviour::*)();

// Serves those that were in the list when the pass began and are still there when their turn comes.
template <class Call> void ForEach(std::vector<Behaviour*>& list, Call&& call) {
    const std::size_t count = list.size();
    for (std::size_t i = 0; i < count && i < list.size(); ++i) {
        if (Behaviour* one = list[i]; one && one->IsAlive()) call(*one);
    }
}

// Also those that have not been started yet.
template <class Call> void ForEachActive(Call&& call) {
    ForEach(EngineWorld::Get().running, call);
    ForEach(EngineWorld::Get().starting, call);
}

void RunCalls(EngineWorld& world) {
    const std::size_t count = world.calls.size();
    for (std::size_t i = 0; i < count && i < world.calls.size(); ++i) {
        EngineWorld::DelayedCall& entry = world.calls[i];
        if (!entry.target || entry.due > sClock.time || entry.frame == sClock.frame) continue;
        const EngineWorld::DelayedCall call = entry;
        if (call.repeat > 0) {
            entry.due += static_cast<double>(call.repeat);
        } else {
            entry.target = nullptr;
        }
        const MethodInfo* method = call.target->GetType().FindMethod(call.method);
        if (!method) {
            Console::Error(std::string(call.target->GetType().FullName()) + " has no method " + call.method);
            continue;
        }
        Guarded(*call.target, call.method.c_str(), [&] { method->call(*call.target, {}); });
    }
    std::erase_if(world.calls, [](const EngineWorld::DelayedCall& call) { return !call.target; });

    for (std::size_t i = 0; i < world.ends.size(); ++i) {
        if (world.ends[i].due > sClock.time) continue;
        EngineObject::Destroy(world.ends[i].object.get());
        world.ends[i].object = nullptr;
    }
    std::erase_if(world.ends, [](const EngineWorld::DelayedEnd& end) { return !end.object; });
}

void RunRoutines(EngineWorld& world, bool endOfFrame) {
    const std::size_t count = world.routines.size();
    for (std::size_t i = 0; i < count && i < world.routines.size(); ++i) {
        const std::shared_ptr<Routine::State> routine = world.routines[i];
        if (routine->IsDone() || routine->running) continue;
        if (routine->endOfFrame != endOfFrame || (routine->until && !routine->until())) continue;
        Guarded(*routine->owner, "routine", [&] { routine->Step(); });
    }
    std::erase_if(world.routines, [](const auto& routine) { return routine->IsDone(); });
}

} // namespace

int EngineTime::FrameCount() {
    return sClock.frame;
}

float EngineTime::DeltaTime() {
    return sClock.delta;
}

float EngineTime::UnscaledDeltaTime() {
    return sClock.unscaledDelta;
}

double EngineTime::Time() {
    return sClock.time;
}

float EngineTime::TimeScale() {
    return sClock.scale;
}

void EngineTime::SetTimeScale(float scale) {
    sClock.scale = std::max(scale, 0.0f);
}

double EngineTime::RealTime() {
    if (sClock.real) return sClock.real();
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

std::chrono::system_clock::time_point EngineTime::Now() {
    return sClock.wall ? sClock.wall() : std::chrono::system_clock::now();
}

std::int64_t EngineTime::LocalTicks() {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    constexpr std::int64_t ticksBefore1970 = 621'355'968'000'000'000;
    const auto now = Now();
    const std::time_t seconds = std::chrono::system_clock::to_time_t(now);
    std::tm local{};
    localtime_r(&seconds, &local);
    return ticksBefore1970 + std::chrono::duration_cast<Ticks>(now.time_since_epoch()).count() +
           Ticks(std::chrono::seconds(local.tm_gmtoff)).count();
}

void EngineTime::SetWallClock(WallClock clock) {
    sClock.wall = std::move(clock);
}

void EngineTime::SetRealClock(RealClock clock) {
    sClock.real = std::move(clock);
}

EngineWorld& EngineWorld::Get() {
    static EngineWorld* world = new EngineWorld;
    return *world;
}

class EngineLoop::Passes {
public:
    static void Start(EngineWorld& world) {
        std::vector<Behaviour*> starting;
        starting.swap(world.starting);
        for (Behaviour*& one : starting) {
            // A start callback may hide or destroy those after it.
            if (!one || !one->IsAlive() || !one->mRunning || one->mStarted) continue;
            one->mStarted = true;
            world.running.push_back(one);
            Guarded(*one, "OnObjectStart", [&] { one->OnObjectStart(); });
        }
    }

    static void Update(EngineWorld& world) {
        Run(world, 1, "OnFrameUpdate", [](Behaviour& one) { one.OnFrameUpdate(); });
    }

    static void Late(EngineWorld& world) {
        Run(world, 2, "OnLateFrameUpdate", [](Behaviour& one) { one.OnLateFrameUpdate(); });
    }

    static void DrawGui(EngineWorld& world) {
        Gui::BeginPass();
        Run(world, 4, "OnGui", [](Behaviour& one) {
            Gui::SetColor(Color::White);
            one.OnGui();
        });
        Gui::EndPass();
    }

    static void Destroy(EngineWorld& world) {
        // Callbacks may condemn further objects: they go in the same frame.
        for (std::size_t i = 0; i < world.condemned.size(); ++i) {
            EngineObject* object = world.condemned[i].Peek();
            // One that went with an object above it has ended already.
            if (object && object->Header().state == ObjectHeader::Condemned) object->FinishDestroy();
        }
        world.condemned.clear();
        std::erase(world.running, nullptr);
        std::erase(world.starting, nullptr);
    }

    static void Pause(Behaviour& one, bool paused) {
        Guarded(one, "OnApplicationPause", [&] { one.OnApplicationPause(paused); });
    }

    static void Quit(Behaviour& one) {
        Guarded(one, "OnApplicationQuit", [&] { one.OnApplicationQuit(); });
    }

private:
    template <class Call>
    static void Run(EngineWorld& world, std::uint8_t idle, const char* name, Call&& call) {
        ForEach(world.running, [&](Behaviour& one) {
            if (!(one.mIdleSteps & idle)) Guarded(one, name, [&] { call(one); });
        });
    }
};

void EngineLoop::Step(float seconds) {
    if (sQuit) return;
    EngineWorld& world = EngineWorld::Get();
    ++sClock.frame;
    sClock.unscaledDelta = seconds;
    sClock.delta = seconds * sClock.scale;
    sClock.time += static_cast<double>(sClock.delta);
    Input::Advance();

    Passes::Start(world);
    Passes::Update(world);
    RunCalls(world);
    Loading::RunDue();
    RunRoutines(world, false);
    Passes::Late(world);
    Passes::DrawGui(world);
    RunRoutines(world, true);
    Passes::Destroy(world);
    // The fields of destroyed objects stay readable for a while.
    ObjectHeap::Collect(1000);
}

void EngineLoop::Pause(bool paused) {
    ForEachActive([&](Behaviour& one) { Passes::Pause(one, paused); });
}

void EngineLoop::Quit() {
    if (std::exchange(sQuit, true)) return;
    ForEachActive([](Behaviour& one) { Passes::Quit(one); });
    PlayerPreferences::Save();
}

bool EngineLoop::HasQuit() {
    return sQuit;
}

void EngineLoop::Reset() {
    EngineWorld& world = EngineWorld::Get();
    Loading::Reset();
    Passes::Destroy(world); // what is condemned already cannot be destroyed again below
    while (!world.roots.empty())
        EngineObject::DestroyNow(&world.roots.back()->GetSceneObject());
    Scenes::Reset();
    AssetBundle::Reset();
    BuiltinResources::Reset();
    while (!world.templates.empty())
        EngineObject::DestroyNow(&world.templates.back()->GetSceneObject());
    Passes::Destroy(world);
    world.calls.clear();
    world.ends.clear();
    world.routines.clear();
    ObjectHeap::Collect();
    Input::Reset();
    Application::sQuitRequested = false;
    sClock = {};
    sQuit = false;
}

} // namespace Orvan
