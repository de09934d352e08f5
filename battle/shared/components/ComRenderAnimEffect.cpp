/*
 * Shows an effect on a view that depends on the owner's animation state. AddData names an effect
 * per state, Start ties the component to an entity and its view, and OnUpdate shows the effect of
 * the current state, loading it the first time it is needed. Loads finish later, so each entry may
 * be replaced or dropped before its effect arrives. IsModify is set whenever there is something
 * new for an update to pick up.
 */
#include "battle/shared/components/ComRenderAnimEffect.h"

#include "battle/shared/AttributeBase.h"
#include "battle/shared/UtilBattle.h"
#include "core/util/UtilGameObject.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "io/assets/GameMgr.h"
#include "io/assets/ResourceRef.h"

namespace Orvan {

ORVAN_DEFINE(ComRenderAnimEffect)

struct ComRenderAnimEffect::AnimEffectData {
    int EffectID = 0;
    int IndexPoint = 0;
    bool IsAsked = false;
    Ref<SceneObject> Effect; // empty until it is loaded

    // The entry owns its clone, so replacing or dropping the entry also removes the effect from
    // the scene.
    ~AnimEffectData() { EngineObject::Destroy(Effect.get()); }
};

void ComRenderAnimEffect::AddData(int state, int effectId) {
    const auto data = std::make_shared<AnimEffectData>();
    data->EffectID = effectId;
    // A new entry takes the place of an old one for the state, and starts unloaded even if the
    // effect is the same.
    _dic.Set(state, data);
    if (attr) attr->IsModify = true;
}

void ComRenderAnimEffect::Start(AttributeBase& entity, SceneObject& view, Placer placer) {
    attr = &entity;
    comp = &view;
    mPlacer = std::move(placer);
    entity.IsModify = true;
}

void ComRenderAnimEffect::OnUpdate() {
    if (!attr || !comp) return;
    const DataPtr* found = _dic.Find(static_cast<int>(attr->AnimationState()));
    const DataPtr data = found ? *found : nullptr;
    // Also hides the effect of an entry that was replaced under the same state, which _curData has
    // kept alive until now.
    if (_curData != data && _curData && _curData->Effect) _curData->Effect->SetActive(false);
    _curData = data;
    if (!data) return;
    // Marked before loading, so that the updates in between do not ask again. An effect without a
    // row is not asked for again either.
    if (!std::exchange(data->IsAsked, true)) Load(data);
    if (!data->Effect) return;
    data->Effect->SetActive(true);
    // Asked anew on every update, so the effect follows its point while the state lasts.
    const Place place = mPlacer(data->IndexPoint);
    data->Effect->GetTransform().SetPosition(place.position);
    data->Effect->GetTransform().SetLocalEuler(place.euler);
}

// What arrives when its entry has gone is dropped.
void ComRenderAnimEffect::Load(const DataPtr& data) const {
    const auto* row = Config::ConfigMgr::GetEffectConfig().GetItem(data->EffectID);
    if (!row) return;
    data->IndexPoint = row->point;
    // Holds the entry weakly: a load under way must not keep alive an entry that AddData or Clear
    // has dropped.
    const auto arrived = [waiting = std::weak_ptr(data), view = comp, entity = attr](Resource* resource,
                                                                                     const Value&) {
        const DataPtr entry = waiting.lock();
        const SceneObject* original = entry && view && resource ? resource->Prefab() : nullptr;
        if (!original) return;
        entry->Effect = UtilGameObject::Clone(original, {}, &view->GetTransform());
        entry->Effect->SetActive(false); // until the next look at the state
        entry->Effect->AddComponent<ResourceRef>()->SetRes(resource);
        if (entity) entity->IsModify = true; // one that stands still is looked at, too
    };
    GameMgr::Loader().LoadAsyncAsset(UtilBattle::GetEffectPath(data->EffectID), arrived, {});
}

void ComRenderAnimEffect::Clear() {
    // Keeps which effect belongs to which state but starts each entry afresh, so clones go and
    // late loads find nobody. It comes before the reset of attr, which AddData still marks as
    // modified.
    for (const auto& [state, data] : _dic)
        AddData(state, data->EffectID);
    // Lets go of the last old entry, and with it the clone that was showing.
    _curData = nullptr;
    attr = nullptr;
    comp = nullptr;
    mPlacer = nullptr;
}

} // namespace Orvan
