/*
 * Turns changes of a hit-point number into what the player sees: a bar with text, a hurt clip,
 * another material, a blasted look. SetFlag looks up the flag for a map, takes an object from the
 * pool and gives it its maximum and current values. The model arrives later, so SetCurValue stores
 * the number at once and OnLoaded replays it. The bar hangs under a root shared by the flags, not
 * under its own flag, so position, visibility and destruction are passed on by hand. Delayed steps
 * are called by name and have to be registered in Describe.
 */
#include "battle/view/pve/Flag.h"

#include "battle/pve/BattleProxy.h"
#include "core/SceneRoot.h"
#include "core/modules/ScriptHost.h"
#include "core/util/UtilGameObject.h"
#include "io/assets/GameMgr.h"

namespace Orvan {

ORVAN_DEFINE(FlagHp)
ORVAN_DEFINE(Flag)

namespace {

constexpr int kBroken = 3; // hit points at which the crystal breaks

} // namespace

void FlagHp::InitMono() {
    slider = GetComponent<Slider>();
    text = UtilGameObject::GetChild<Text>(&GetSceneObject(), "value");
}

void FlagHp::SetCurValue(int value) {
    // With 3 of 12 the slider stands at 0.25 and the text reads 3/12; the casts keep the division
    // from truncating to 0.
    if (slider) slider->SetValue(static_cast<float>(value) / static_cast<float>(MaxValue));
    if (text) text->text = fmt::format("{}/{}", value, MaxValue);
    SetVisible(value > 0);
}

void Flag::Describe(TypeInfo& type) {
    type.Method("hide", &Flag::hide)
        .Method("playStand", &Flag::playStand)
        .Method("hideHitEffect", &Flag::hideHitEffect);
}

Flag* Flag::SetFlag(SceneObject& parent, int mapId, int maxHp, int curHP) {
    const ScriptTable maps = ScriptHost::Get().FindTable("CfgNumPath");
    const Value row = maps ? maps.Get(mapId) : Value();
    const auto* table = row.If<ScriptTable>();
    if (!table) {
        Logger::LogError(fmt::format("CfgNumPath 没有配置{}", mapId));
        return nullptr;
    }
    const int flagId = FromValue<int>(table->Get("flag"));
    // The key has to equal what GetPoolType returns, or a returned flag would be filed where this
    // lookup does not find it.
    auto* flag = GOMonoPoolMgr::Instance().GetObject<Flag>(std::to_string(flagId), flagId);
    UtilGameObject::AddChild(&parent, &flag->GetSceneObject(), false, "flag_" + std::to_string(mapId));
    UtilGameObject::Reset(&flag->GetSceneObject()); // its last place may have been turned
    // The maximum goes first, because the bar divides by it as soon as the current value is shown.
    flag->SetMaxValue(maxHp);
    flag->SetCurValue(curHP);
    return flag;
}

void Flag::RemoveFlag(Flag* flag) {
    if (!flag || !flag->IsAlive()) return;
    const Ref<SceneObject> pool = SceneRoot::Instance().GetRoot(RootTag::Pool);
    if (flag->GetTransform().Parent() == &pool->GetTransform()) return; // lies there already
    SceneRoot::Instance().AddTo(RootTag::Pool, &flag->GetSceneObject());
    flag->SetVisible(false);
    GOMonoPoolMgr::Instance().Dispose(flag);
}

Transform* Flag::HpRoot() {
    static Ref<SceneObject> root;
    if (!root) {
        SceneObject* canvas = SceneObject::Find("UI_3D/3DUI");
        if (!canvas) return nullptr;
        root = UtilGameObject::AddNewChildTo(canvas, "flagText");
        root->GetTransform().AddRect();
    }
    return &root->GetTransform();
}

// Its assets

void Flag::SetMapId(int flagId) {
    _flagID = flagId;
    SetFlagType(flagId);
}

void Flag::SetFlagType(int type) {
    // A flag reused with the same type keeps its loaded model. The -1 it starts with lets the
    // first type through.
    if (std::exchange(flagHpType, type) == type) return;
    Release();
    const auto arrived = [flag = Ref(this), type](const ResourceList& list, const Value&) {
        // By the time the list arrives the flag may be gone or have another type; such a list is
        // dropped.
        if (flag && flag->flagHpType == type) flag->OnLoaded(list);
    };
    // The order matters: OnLoaded and Break pick the assets by index 0, 1 and 2.
    GameMgr::Loader().LoadAsyncAssetsByList({fmt::format("Battle/zhongdian/flag_0{}.prefab", type),
                                             fmt::format("Battle/shuijing/mat_flag-shuijing{}_02.mat", type),
                                             "Battle/UI/FlagHp.prefab"},
                                            arrived, {});
}

void Flag::OnLoaded(const ResourceList& list) {
    for (const Ref<Resource>& one : list)
        res.emplace_back(&*one);
    if (const SceneObject* model = res[0]->Prefab())
        go = UtilGameObject::AddPrefab(&GetSceneObject(), model, false, "flag");
    const SceneObject* hp = res[2]->Prefab();
    if (Transform* root = hp ? HpRoot() : nullptr) {
        SceneObject* widget = UtilGameObject::AddPrefab(&root->GetSceneObject(), hp, false, "flaghp");
        flagHp = widget->AddComponent<FlagHp>();
        flagHp->MaxValue = _maxValue;
        ShowHp();
        // Places the new bar at once instead of leaving it at the root until the next late update.
        OnLateFrameUpdate();
    }
    if (!go) return;
    dian = UtilGameObject::GetChild(go.get(), "dian");
    zhongdian = UtilGameObject::GetChild(go.get(), "fbx_zhongdian");
    hitEffect = UtilGameObject::GetChild(go.get(), "911702");
    mrenderer = UtilGameObject::GetChild<Renderer>(go.get(), "fbx_zhongdian/shuijing");
    manimation = go->GetComponentInChildren<Animation>(true);
    hideHitEffect();
    // Putting kUnset back first makes the stored value count as a change: a stored 2 breaks the
    // crystal, 0 blasts it and 8 does neither.
    SetCurValue(std::exchange(_blood, kUnset)); // it may have been broken before
}

void Flag::Release() {
    UtilGameObject::DestroySelf(std::exchange(go, nullptr).get());
    if (flagHp) UtilGameObject::DestroySelf(&flagHp->GetSceneObject());
    flagHp = nullptr;
    // The saved material belongs to the model just destroyed; Break has to save the next model's
    // own.
    prevMat = nullptr;
    ReleaseAll(res);
}

void Flag::DestroyMono() {
    Release();
}

// Hit points

void Flag::SetMaxValue(int value) {
    _maxValue = value;
    if (flagHp) flagHp->MaxValue = value;
}

// The cases are tried in order and at most one applies. With the threshold of 3, going from 5 to 3
// breaks the crystal, 3 to 2 is a hit, 2 to 0 blasts and 0 to 5 resurrects; a rise from 2 to 5
// changes just the bar.
void Flag::SetCurValue(int value) {
    const int before = std::exchange(_blood, value);
    ShowHp();
    if (value == before || !go) return;
    if (value <= 0) {
        Blast();
    } else if (value <= kBroken && before > kBroken) {
        Break();
    } else if (value < before && before != kUnset) {
        Hit();
    } else if (value > before && before <= 0) {
        Resurrect();
    }
}

void Flag::ShowHp() {
    if (!flagHp) return;
    flagHp->SetCurValue(_blood);
    // Showing a value above 0 also makes the bar visible, which has to be undone while the flag is
    // inactive.
    if (!GetSceneObject().ActiveInHierarchy()) flagHp->SetVisible(false);
}

void Flag::ShowBlasted(bool isBlasted) {
    if (dian) dian->SetActive(isBlasted);
    if (zhongdian) zhongdian->SetActive(!isBlasted);
}

void Flag::Blast() {
    ShowBlasted(true);
    // Leaves the blasted look on screen for a second; Resurrect and Remove cancel this call.
    CallLater("hide", 1);
}

void Flag::Break() {
    const Ref<Material> broken = As<Material>(res[1]->Obj());
    if (!mrenderer || mrenderer->sharedMaterials.empty() || !broken) return;
    // Saved once per model: with 5, 3, 5, 3 the second break would otherwise save the broken
    // material as the intact one.
    if (!prevMat) prevMat = mrenderer->sharedMaterials.front();
    mrenderer->sharedMaterials.front() = broken;
}

void Flag::Hit() {
    constexpr float kEffectSeconds = 1.5f;
    // Calls left over from an earlier hit would cut this one's clip and effect short.
    CancelCalls("playStand");
    CancelCalls("hideHitEffect");
    if (manimation && manimation->Play("hurt")) CallLater("playStand", manimation->Length("hurt"));
    if (!hitEffect) return;
    // Off and on again, so that an effect still showing from the last hit starts afresh.
    hitEffect->SetActive(false);
    hitEffect->SetActive(true);
    CallLater("hideHitEffect", kEffectSeconds);
}

void Flag::Resurrect() {
    ShowBlasted(false);
    CancelCalls("hide");
    SetVisible(true);
}

void Flag::playStand() {
    if (manimation) manimation->Play("stand");
}

void Flag::hideHitEffect() {
    if (hitEffect) hitEffect->SetActive(false);
}

// Visibility

void Flag::SetVisible(bool b) {
    GetSceneObject().SetActive(b);
    // Hiding is passed on here because the bar is no child of the flag; showing it again is left
    // to OnObjectEnabled.
    if (!b) SetHpVisible(false);
}

void Flag::SetHpVisible(bool b) {
    if (flagHp) flagHp->SetVisible(b);
}

void Flag::OnLateFrameUpdate() {
    if (flagHp)
        flagHp->GetTransform().SetPosition(GetTransform().Position() +
                                           Vec3::Up * BattleProxy::Instance().FlagHpOffset);
}

// Pool

void Flag::ResetPoolable(const Value&) {
    if (GetSceneObject().ActiveSelf()) return;
    hideHitEffect();
    SetVisible(true);
}

void Flag::Remove() {
    // Otherwise a pending hide could make the flag vanish in its next use.
    CancelCalls();
    _blood = kUnset; // what the next one begins with is no hit
    playStand();
    ShowBlasted(false);
    // prevMat stays set, since the same model may break again in its next use.
    if (prevMat && mrenderer) mrenderer->sharedMaterials.front() = prevMat;
}

void Flag::Delete() {
    UtilGameObject::DestroySelf(&GetSceneObject());
}

} // namespace Orvan
