/*
 * Drives a frame through its passes in a fixed order and ends or restarts the engine. The passes
 * work on the lists in EngineWorld, which callbacks may change at any moment, so they walk by
 * index and leave gaps in the behaviour lists until the destruction pass closes them. Callbacks
 * run through Guarded, so that a standard exception from one doesn't keep the others from their
 * turn. After Quit, frames do nothing until Reset has emptied the world.
 */
#include "engine/EngineLoop.h"

#include <algorithm>

#include "engine/Application.h"
#include "engine/EngineWorld.h"
#include "engine/Scenes.h"
#include "engine/assets/AssetBundle.h"
#include "engine/assets/BuiltinResources.h"
#include "engine/device/Console.h"
#include "engine/device/Gui.h"
#include "engine/device/Input.h"
#include "engine/device/PlayerPreferences.h"
#include "engine/device/ScreenCapture.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace Orvan {
namespace {

bool sQuit = false;

// Serves those that were in the list when the pass began and are still there when their turn comes.
template <class Call> void ForEach(std::vector<Behaviour*>& list, Call&& call) {
    // Callbacks may append to the list and move its memory, hence the index. The count keeps
    // newcomers out of this pass; the second check covers a list that has shrunk.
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

// Runs the delayed calls that are due, then the delayed destructions. Calls added by a called
// method wait for a later frame.
void RunCalls(EngineWorld& world) {
    const std::size_t count = world.calls.size();
    for (std::size_t i = 0; i < count && i < world.calls.size(); ++i) {
        EngineWorld::DelayedCall& entry = world.calls[i];
        if (!entry.target || entry.due > EngineTime::Time() || entry.frame == EngineTime::FrameCount())
            continue;
        // A copy, since the method may add calls and so move the entries. The entry is settled
        // before the call, which lets a method cancel its own repetition.
        const EngineWorld::DelayedCall call = entry;
        if (call.repeat > 0) {
            // Counts from the due time and not from now, so delays don't add up: due at 2.0 and
            // run at 2.1 with a repeat of 0.5, it is next due at 2.5. A call that is several turns
            // behind runs once a frame until it has caught up.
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
        if (world.ends[i].due > EngineTime::Time()) continue;
        EngineObject::Destroy(world.ends[i].object.get());
        world.ends[i].object = nullptr;
    }
    // This also drops entries whose object was destroyed by other means before its time.
    std::erase_if(world.ends, [](const EngineWorld::DelayedEnd& end) { return !end.object; });
}

// Called twice a frame: once for ordinary waits, once for routines that wait for the frame's end.
// A routine without a condition goes on at the next pass of its kind.
void RunRoutines(EngineWorld& world, bool endOfFrame) {
    const std::size_t count = world.routines.size();
    for (std::size_t i = 0; i < count && i < world.routines.size(); ++i) {
        // Holds the state during the step, even if the step makes the lists let go of it.
        const std::shared_ptr<Routine::State> routine = world.routines[i];
        if (routine->IsDone() || routine->running) continue;
        if (routine->endOfFrame != endOfFrame || (routine->until && !routine->until())) continue;
        Guarded(*routine->owner, "routine", [&] { routine->Step(); });
    }
    std::erase_if(world.routines, [](const auto& routine) { return routine->IsDone(); });
}

} // namespace

class EngineLoop::Passes {
public:
    static void Start(EngineWorld& world) {
        std::vector<Behaviour*> starting;
        // Behaviours enabled by a start callback land in the emptied list and start in the next
        // frame.
        starting.swap(world.starting);
        for (Behaviour*& one : starting) {
            // A start callback may hide or destroy those after it.
            if (!one || !one->IsAlive() || !one->mRunning || one->mStarted) continue;
            one->Leave(world.starting); // hidden and shown again by a start callback
            // The flag and the list change together and before the callback, so that a behaviour
            // which disables itself in OnObjectStart leaves the running list.
            one->mStarted = true;
            one->Join(world.running);
            Guarded(*one, "OnObjectStart", [&] { one->OnObjectStart(); });
        }
    }

    static void Update(EngineWorld& world) {
        Run(world, Behaviour::IdleUpdate, "OnFrameUpdate", [](Behaviour& one) { one.OnFrameUpdate(); });
    }

    static void Late(EngineWorld& world) {
        Run(world, Behaviour::IdleLate, "OnLateFrameUpdate", [](Behaviour& one) { one.OnLateFrameUpdate(); });
    }

    static void DrawGui(EngineWorld& world) {
        Gui::BeginPass();
        Run(world, Behaviour::IdleGui, "OnGui", [](Behaviour& one) {
            // Keeps a colour set by one behaviour from reaching the next.
            Gui::SetColor(Color::White);
            one.OnGui();
        });
    }

    static void Destroy(EngineWorld& world) {
        // Callbacks may condemn further objects: they go in the same frame.
        for (std::size_t i = 0; i < world.condemned.size(); ++i) {
            // An ordinary read of the reference gives null once the object is condemned, hence
            // `Peek`.
            EngineObject* object = world.condemned[i].Peek();
            // One that went with an object above it has ended already.
            if (object && object->Header().state == ObjectHeader::Condemned) object->FinishDestroy();
        }
        world.condemned.clear();
        Close(world.running);
        Close(world.starting);
    }

    static void Pause(Behaviour& one, bool paused) {
        Guarded(one, "OnApplicationPause", [&] { one.OnApplicationPause(paused); });
    }

    static void Focus(Behaviour& one, bool focused) {
        Guarded(one, "OnApplicationFocus", [&] { one.OnApplicationFocus(focused); });
    }

    static void Quit(Behaviour& one) {
        Guarded(one, "OnApplicationQuit", [&] { one.OnApplicationQuit(); });
    }

private:
    // Takes out the places of those that have left.
    static void Close(std::vector<Behaviour*>& list) {
        // With A, null, C the erase moves C from place 2 to 1. Leave finds a behaviour by its
        // place, so the places must be numbered anew.
        if (std::erase(list, nullptr) == 0) return;
        for (std::size_t i = 0; i < list.size(); ++i)
            list[i]->mPlace = i;
    }

    template <class Call>
    static void Run(EngineWorld& world, Behaviour::IdleStep idle, const char* name, Call&& call) {
        // Walks only started behaviours, and skips those whose idle bit shows that the base body
        // has answered.
        ForEach(world.running, [&](Behaviour& one) {
            if (!(one.mIdleSteps & idle)) Guarded(one, name, [&] { call(one); });
        });
    }
};

// Quitting is checked only here, so a frame in which Quit is called still runs to its end.
void EngineLoop::Step(float seconds) {
    if (sQuit) return;
    EngineWorld& world = EngineWorld::Get();
    EngineTime::Advance(seconds);
    Input::Advance();

    // Start comes before the updates, so that a behaviour has been started before it gets its
    // first one.
    Passes::Start(world);
    Passes::Update(world);
    RunCalls(world);
    Loading::RunDue();
    RunRoutines(world, false);
    Tween::AdvanceAll();
    Passes::Late(world);
    // Canvases and layout follow the late updates, so that changes made there are in place for
    // this frame's GUI pass.
    Canvas::FitAll();
    Layout::RebuildAll();
    Passes::DrawGui(world);
    RunRoutines(world, true);
    ScreenCapture::WriteAll();
    // Destruction comes after the passes that walk the behaviour lists, because it moves their
    // entries.
    Passes::Destroy(world);
    // The fields of destroyed objects stay readable for a while.
    ObjectHeap::Collect(1000);
}

void EngineLoop::Pause(bool paused) {
    ForEachActive([&](Behaviour& one) { Passes::Pause(one, paused); });
}

void EngineLoop::Focus(bool focused) {
    ForEachActive([&](Behaviour& one) { Passes::Focus(one, focused); });
}

void EngineLoop::Quit() {
    // Set before the callbacks, so a callback that calls Quit again returns at once and HasQuit is
    // already true for them. Preferences are saved afterwards to include what the callbacks
    // change.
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
    // Callbacks may add or remove roots, so the last one is looked up afresh each time. DestroyNow
    // ignores a condemned object, and without the other branch the loop would not end.
    while (!world.roots.empty()) {
        Transform& last = *world.roots.back();
        if (last.IsAlive()) {
            EngineObject::DestroyNow(&last.GetSceneObject());
        } else { // condemned by a callback
            Passes::Destroy(world);
        }
    }
    // Scenes and assets go after the scene's objects, whose last callbacks may still use them.
    Scenes::Reset();
    AssetBundle::Reset();
    BuiltinResources::Reset();
    while (!world.templates.empty())
        EngineObject::DestroyNow(&world.templates.back()->GetSceneObject());
    // Finishes what the callbacks of the templates have condemned and closes the gaps in the
    // behaviour lists.
    Passes::Destroy(world);
    // Cleared only now, because the callbacks above may have queued more.
    world.calls.clear();
    world.ends.clear();
    world.routines.clear();
    Tween::Reset();
    ObjectHeap::Collect();
    Input::Reset();
    // Also drops a request made by a callback during this reset.
    Application::sQuitRequested = false;
    EngineTime::Reset();
    sQuit = false;
}

} // namespace Orvan
