/*
 * Carries behaviours through their life and keeps their routines and delayed calls. UpdateActivity
 * compares what should hold now with what the flags say was done last, and runs the callbacks that
 * lie between. Behaviours wait in the world's starting list until the loop starts them, then live
 * in its running list. Calls and routines are queued in the world too, where the loop runs them.
 */
#include "engine/Component.h"

#include <algorithm>

#include "engine/EngineLoop.h"
#include "engine/EngineWorld.h"

namespace Orvan {

ORVAN_DEFINE(Component)
ORVAN_DEFINE(Behaviour)

Transform& Component::GetTransform() const {
    return mSceneObject->GetTransform();
}

Component* Component::GetComponent(const TypeInfo& type) const {
    return mSceneObject->GetComponent(type);
}

Component* Component::AddComponent(const TypeInfo& type) const {
    return mSceneObject->AddComponent(type);
}

// The callbacks come first, while the component still belongs to its object. The base comes last,
// since it hands the component to the heap.
void Component::FinishDestroy() {
    UpdateActivity(false, false);
    std::erase(mSceneObject->mComponents, this);
    EngineObject::FinishDestroy();
}

void Behaviour::SetEnabled(bool enabled) {
    mEnabled = enabled;
    // One that has not been created yet waits for its object, so that copies get all their fields first.
    if (mCreated && IsAlive() && GetSceneObject().ActiveInHierarchy()) UpdateActivity(true, true);
}

// Flags change before their callbacks run, so a callback that hides, disables or destroys its own
// behaviour can enter here again without repeating a step.
void Behaviour::UpdateActivity(bool shown, bool present) {
    EngineWorld& world = EngineWorld::Get();
    if (shown && present && !mCreated) {
        mCreated = true;
        Guarded(*this, "OnObjectCreated", [&] { OnObjectCreated(); });
        // The callback may have destroyed or hidden this behaviour.
        shown = GetSceneObject().ActiveInHierarchy();
        if (!IsAlive()) return;
    }
    const bool run = shown && present && mEnabled;
    if (run && !mRunning) {
        mRunning = true;
        Join(mStarted ? world.running : world.starting);
        Guarded(*this, "OnObjectEnabled", [&] { OnObjectEnabled(); });
    } else if (!run && mRunning) {
        mRunning = false;
        Leave(mStarted ? world.running : world.starting);
        Guarded(*this, "OnObjectDisabled", [&] { OnObjectDisabled(); });
    }
    if (!shown) StopAllRoutines();
    if (!present) {
        // Once, even when the callback ends the whole object.
        if (std::exchange(mCreated, false)) Guarded(*this, "OnObjectDestroyed", [&] { OnObjectDestroyed(); });
        // When OnObjectDestroyed has ended the whole object, the nested call has run OnEnd, and
        // the state check prevents a second one.
        if (Header().state != ObjectHeader::Destroyed) Guarded(*this, "OnEnd", [&] { OnEnd(); });
    }
}

void Behaviour::Join(std::vector<Behaviour*>& list) {
    mPlace = list.size();
    list.push_back(this);
}

// The place stays until the frame's end: a pass may be walking the list.
void Behaviour::Leave(std::vector<Behaviour*>& list) const {
    // The place can be out of date, because the start pass swaps the starting list away. Without
    // the comparison this could clear another behaviour's entry.
    if (mPlace < list.size() && list[mPlace] == this) list[mPlace] = nullptr;
}

// Reached when a class has no update of its own, or when an override calls it. The bit is never
// cleared, so the loop skips this callback from then on.
void Behaviour::OnFrameUpdate() {
    mIdleSteps |= IdleUpdate;
}

void Behaviour::OnLateFrameUpdate() {
    mIdleSteps |= IdleLate;
}

void Behaviour::OnGui() {
    mIdleSteps |= IdleGui;
}

RoutineHandle Behaviour::StartRoutine(Routine routine) {
    std::shared_ptr<Routine::State> state = routine.Take();
    if (!IsAlive() || !GetSceneObject().ActiveInHierarchy()) {
        throw Error("a routine cannot start on the inactive object " + GetSceneObject().name);
    }
    state->owner = this;
    std::erase_if(mRoutines, [](const auto& routine) { return routine->IsDone(); });
    mRoutines.push_back(state);
    EngineWorld::Get().routines.push_back(state);
    // The routine is in both lists before its first step, so that code in that step can already
    // stop it through its owner.
    state->Step();
    return RoutineHandle(state);
}

void Behaviour::StopRoutine(const RoutineHandle& routine) {
    if (routine.mState) routine.mState->Stop();
}

void Behaviour::StopAllRoutines() {
    while (!mRoutines.empty()) { // ending a routine runs destructors, which may start others
        for (const std::shared_ptr<Routine::State>& routine : std::exchange(mRoutines, {}))
            routine->Stop();
    }
}

// A negative delay counts as 0. At game time 10, a delay of 2 makes the call due at 12; the frame
// number holds back even a call that is due at once.
void Behaviour::CallLater(std::string_view method, float seconds, float repeat) {
    EngineWorld::Get().calls.push_back({this, std::string(method),
                                        EngineTime::Time() + static_cast<double>(std::max(seconds, 0.0f)),
                                        repeat, EngineTime::FrameCount()});
}

// Entries are only emptied here, because RunCalls may be walking the list; it erases them when it
// is done.
void Behaviour::CancelCalls(std::string_view method) {
    for (EngineWorld::DelayedCall& call : EngineWorld::Get().calls) {
        if (call.target == this && (method.empty() || call.method == method)) call.target = nullptr;
    }
}

} // namespace Orvan
