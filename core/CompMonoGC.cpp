/*
 * Parks objects under a place of the scene root and queues them; a repeating timer then destroys
 * one per call.
 */
#include "core/CompMonoGC.h"

#include "core/SEntity.h"
#include "core/SceneRoot.h"
#include "core/Timer.h"
#include "core/util/UtilGameObject.h"

namespace Orvan {

ORVAN_DEFINE(CompMonoGC)

namespace {

const ObjectSystem<CompMonoGC> kSystem;

} // namespace

void CompMonoGC::Awake() {
    timer = Gamer::Get<CompTimer>()->EveryFrame(3, {this, &CompMonoGC::DestroyNext});
}

void CompMonoGC::Destory(SceneObject* go) {
    mList.Enqueue(SceneRoot::Instance().AddTo(RootTag::Destory, go));
}

void CompMonoGC::DestroyNext(const Value& /*data*/) {
    if (mList.empty()) return;
    // An object that has ended while it waited comes out as an empty reference and just uses up
    // this turn.
    if (const Ref<SceneObject> go = mList.Dequeue()) UtilGameObject::DestroySelf(go.get());
}

void CompMonoGC::OnDispose() {
    // At quit the timers may have gone first.
    if (const Ref<CompTimer> timers = Gamer::Get<CompTimer>()) timers->RemoveFrame(timer);
}

} // namespace Orvan
