/*
 * Hangs an effect on a point of a fighter's model for a set time. Enabling the object starts Wait,
 * which looks once a frame for the fighter's finished view and then hands over to Attach. Attach
 * sets the parent, starts the timer and begins loading the prefab. Finish undoes the hiding and
 * destroys the object.
 */
#include "battle/view/effects/PVEEffect.h"

#include "battle/shared/UtilBattle.h"
#include "battle/view/pve/BattleRender.h"
#include "core/util/UtilGameObject.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "io/assets/GameMgr.h"

namespace Orvan {

ORVAN_DEFINE(PVEEffect)

PVEEffect* PVEEffect::AddEffectId(int effectId, AttributeEntity& en, float time, bool IsHideSelf) {
    SceneObject* object = SceneObject::Create("PVEEffect");
    object->SetActive(false); // until all is set
    // Added while the object is inactive, so Wait starts only with the activation below, when it
    // can read the effect and the fighter.
    auto* effect = object->AddComponent<PVEEffect>();
    effect->EffectId = effectId;
    effect->en = &en;
    effect->FinishTime = time;
    effect->IsHide = IsHideSelf;
    object->SetActive(true);
    return effect;
}

Routine PVEEffect::Wait() {
    // The timer is -1 until Attach has run, so another value means that the effect already hangs
    // in place and must not be attached twice.
    if (mTimer != -1) { // it hangs on a model that is shown again, maybe for another fighter
        if (!en || en->IsDeleteFun()) Finish();
        co_return;
    }
    const auto* row = Config::ConfigMgr::GetEffectConfig().GetItem(EffectId);
    while (row && en && !en->IsDeleteFun()) {
        Transform* place =
            en->IsFinishRender ? BattleRender::Instance().GetPointTransform(row->point, *en) : nullptr;
        if (place) {
            Attach(*place);
            co_return;
        }
        co_await NextFrame();
    }
    // Reached without a table row or when the fighter went first. Nothing has been hidden yet, so
    // Finish is not needed.
    EngineObject::Destroy(&GetSceneObject());
}

void PVEEffect::Attach(Transform& place) {
    GetTransform().SetParent(&place, false);
    HideTurnPoint();
    // The time runs from here, so loading counts towards it. Both callbacks hold a Ref and test
    // it, as the effect may be gone when they come.
    mTimer = Gamer::Get<CompTimer>()->RunTime(FinishTime, [effect = Ref(this)](const Value&) {
        if (effect) effect->Finish();
    });
    ViewAssetPath = UtilBattle::GetEffectPath(EffectId);
    GameMgr::Loader().LoadAsyncAsset(ViewAssetPath,
                                     [effect = Ref(this)](Resource* resource, const Value&) {
                                         if (effect && resource && resource->Prefab())
                                             effect->OnLoaded(resource);
                                     },
                                     {});
}

void PVEEffect::OnLoaded(Resource* resource) {
    // Held as long as the view made from its prefab is in use; DestroyMono lets it go.
    mRes = resource;
    mView = UtilGameObject::AddPrefab(&GetSceneObject(), resource->Prefab());
    mView->GetTransform().SetLocalPosition({});
}

void PVEEffect::HideTurnPoint() {
    const Transform* turn =
        IsHide ? BattleRender::Instance().GetPointTransform(eHangingPoint::Turn, *en) : nullptr;
    if (!turn) return;
    mHidden = &turn->GetSceneObject();
    mHidden->SetActive(false);
}

void PVEEffect::Finish() {
    if (mHidden) mHidden->SetActive(true); // also when the fighter has gone: its model is used again
    EngineObject::Destroy(&GetSceneObject());
}

void PVEEffect::DestroyMono() {
    mRes = nullptr;
    if (const auto timers = Gamer::Get<CompTimer>()) timers->RemoveTime(mTimer);
}

} // namespace Orvan
