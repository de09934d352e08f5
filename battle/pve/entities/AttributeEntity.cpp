/*
 * Holds what everything on the PVE field has in common: identity, place, facing, animation,
 * lifetime, values, skills and buff effects. `InitAttri` creates the stores and must come before
 * most setters, since these write into them. Each tick `OnUpdate` lets the AI act and then the
 * buffs. Many values are the sum of an own part and a buff part, and `CalAttribute` derives the
 * skill permission and the animation speed from them, so setters that affect these call it.
 * Changes that the view has to follow set `IsModify`.
 */
#include "battle/pve/entities/AttributeEntity.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/pve/entities/PVEBuffRotater.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/types/Effect.h"
#include "core/modules/ConstApp.h"

namespace Orvan {

ORVAN_DEFINE(AttributeEntity)

AttributeEntity::AttributeEntity() {
    AddKind(Kind);
}

// Defined where `PVEBuffRotater` is a whole type, as the `unique_ptr` to it requires.
AttributeEntity::~AttributeEntity() = default;

IBattleData& AttributeEntity::Battle() {
    return BattleProxy::Instance().Datas;
}

// The order matters: the stores are added before the setters fill them, and `LoadConfig` comes
// last because it needs the id of the row and may replace the defaults.
void AttributeEntity::InitAttri(int configId) {
    AddKept(mBools);
    AddKept(mInts);
    SetAutoId();
    InitRenderComp();
    AddKept(mComBasicData).SetData(eAttribute::Scale, 1.0f);
    SetAttackSpeed(1);
    SetDamagePer(1);
    SetConfigId(configId);
    LoadConfig();
}

void AttributeEntity::SetAutoId() {
    // 0 stands for "no entity" in targets and hits; after a long battle the ids begin anew.
    BattleDatas& datas = BattleProxy::Instance().Datas;
    // An id is taken only if it isn't 0 and neither an entity nor a view still uses it; a view
    // left under the same id would otherwise be mixed up with the new entity.
    int id = datas.ClientAutoID();
    while (id == 0 || datas.GetEntity(id) || IBattleViews::Get().ContainKey(id))
        id = datas.ClientAutoID();
    SetGeneralId(id);
}

void AttributeEntity::OnUpdate(BattleDatas& datas) {
    // The AI may remove this very entity. `self` is then null, and nothing of the object may be
    // touched any more.
    const Ref<AttributeEntity> self(this);
    if (ComAI) ComAI->Update(*this, datas);
    ComBuff* buff = self ? GetBuff() : nullptr;
    if (!buff) return;
    buff->Execute(*this, datas.FrameCount(), datas);
    if (mBuffRotater) mBuffRotater->UpdateBuffEffect();
}

// The buffs end first, while their effects still exist; whatever effects remain are then dropped.
void AttributeEntity::Clear(IBattleData& datas) {
    if (ComBuff* buff = GetBuff()) buff->Clear(*this, datas);
    ForceClearBuffEffect();
}

void AttributeEntity::SetPosCurrent(const Vec3& position) {
    mPosCurrent = position;
    IsModify = true;
}

void AttributeEntity::SetPosDst(const Vec3& position) {
    // A new destination gives the entity something to turn to, so the angle counts again after
    // `ClearAngle`.
    SetIsIgnoreAngle(false);
    mPosDst = position;
    IsModify = true;
}

// Sets the destination too, or the entity would still head for its old one.
void AttributeEntity::SetPosition(float x, float y, float z) {
    SetPosCurrent({x, y, z});
    SetPosDst({x, y, z});
}

Vec3 AttributeEntity::TopPoint() const {
    return Presentation::GetPoint(this, eHangingPoint::Top);
}

Vec3 AttributeEntity::HitPoint() const {
    return Presentation::GetPoint(this, eHangingPoint::Hit);
}

void AttributeEntity::SafeUpdateRotation() {
    IBattleViews::Get().ForceUpdateRotaion(*this);
}

// 90 is above the limit of 40 in `IsAngleOkNow`, so the entity counts as not yet turned.
void AttributeEntity::ClearAngle() {
    SetIsIgnoreAngle(true);
    SetDstAngle(90);
}

void AttributeEntity::SetAnimation(eAnimationState state) {
    // Two attacks in a row have the same state, so the flag is what makes the clip start again.
    if (state == eAnimationState::Attack) SetIsClearAnimation(true);
    CurAnimationState = state;
    IsModify = true;
}

void AttributeEntity::SetDisappearTime(int time, int intervalFrame) {
    SetLastDisappearFrame(time);
    SetDisappearFrame(intervalFrame);
}

bool AttributeEntity::IsToDisappear() const {
    const int begin = LastDisappearFrame();
    // Begun at frame 100 with 10 frames, it is true from frame 111 on.
    return begin != -1 && begin + DisappearFrame() < BattleModel::Instance().Now;
}

int AttributeEntity::FramesToDisappear() const {
    return std::max(LastDisappearFrame() + DisappearFrame() - BattleModel::Instance().Now, 0);
}

// The sum of 0 and 0 lies before the current frame, so `IsToDisappear` becomes true. This also
// overrides the -1 of `SetAsNotDisapear`. One that is already being deleted is left alone.
void AttributeEntity::ClearDisappearTime() {
    if (!IsDelete) SetDisappearTime(0, 0);
}

void AttributeEntity::SetChaseTarget(const AttributeEntity* target) {
    SetIntData(eAttribute::ChaseTarget, target ? target->ID() : 0);
    SetIsChase(target != nullptr);
}

// A freeze or a nonzero `IsCastSkill` from buffs forbids skills. Without a buff component the
// permission stays as it was.
void AttributeEntity::CalAttribute() {
    if (IsDelete) return;
    AttributeBase::CalAttribute();
    if (GetBuff()) {
        const bool isFrozen = GetBuffValue(eAttribute::Frozen) > 0;
        const bool isCanRelease = GetBuffValue(eAttribute::IsCastSkill) == 0;
        SetBoolData(eAttribute::mIsCanReleaseSkill, isCanRelease && !isFrozen);
    }
    const float speed = MoveSpeed(), base = BaseSpeed();
    const auto battle = static_cast<float>(BattleModel::GetBattleSpeed());
    // The clip follows the feet: at half the base speed and battle speed 2 it plays at 1. When
    // either speed is 0 the battle speed is used alone, which avoids a division by zero and keeps
    // the clip of a standing entity running.
    SetAnimationSpeed(speed == 0 || base == 0 ? battle : speed / base * battle);
}

// Truncating each part makes 1.6 and 1.6 add up to 2, not 3.
int AttributeEntity::IntSumOf(int type) const {
    return TruncToInt(GetBasicData(type, 0)) + TruncToInt(GetBuffValue(type));
}

void AttributeEntity::SetScale(float value) {
    SetBasicData(eAttribute::Scale, value);
    CalAttribute();
}

// The falling height is added on each read and never stored; `SetHeight` writes the own part only.
float AttributeEntity::Height() const {
    return GetBasicData(eAttribute::Height, 0) + GetFallingHeight();
}

void AttributeEntity::SetHeight(float value) {
    SetBasicData(eAttribute::Height, value);
    CalAttribute();
    IsModify = true;
}

void AttributeEntity::SetAttackType(int value) {
    SetBasicData(eAttribute::AttackStateAttribute, static_cast<float>(value));
}

// A buff's type wins while it is above 0.
int AttributeEntity::DefenseType() const {
    const int type = TruncToInt(GetBuffValue(eAttribute::DefenseStateAttribute));
    return type > 0 ? type : OrginalDefenseType();
}

void AttributeEntity::SetDefenseType(int value) {
    SetBasicData(eAttribute::DefenseStateAttribute, static_cast<float>(value));
}

int AttributeEntity::OrginalDefenseType() const {
    return TruncToInt(GetBasicData(eAttribute::DefenseStateAttribute, 0));
}

// The store holds the speed per second, the result is per frame; a negative value counts as 0.
float AttributeEntity::BaseSpeed() const {
    return std::max(GetBasicData(eAttribute::MoveSpeed, 0), 0.0f) / static_cast<float>(ConstApp::BattleFrame);
}

void AttributeEntity::SetMoveSpeed(float ms) {
    SetBasicData(eAttribute::MoveSpeed, ms);
    CalAttribute();
}

void AttributeEntity::InitHp(int hp) {
    const Ref<ComBasicData> data = GetBasicData(); // a script may have left out `InitAttri`
    // Written as double, which holds every `int` exactly; a float would round large hit points.
    data->SetData(eAttribute::HP, static_cast<double>(hp));
    data->SetData(eAttribute::MaxHp, static_cast<double>(hp));
}

// Goes through the virtual `AddHp`, so whatever a subclass does on a loss happens here too.
void AttributeEntity::LoseAllHp(ISkillAdpator* sourceSkill) {
    AddHp(-Hp(), sourceSkill, false);
}

int AttributeEntity::ModifyTargetDamageAsAttacker(int damage, AttributeEntity&,
                                                  const Config::ConfigItemCfgDamage*) {
    return damage;
}

// Prefers the second skill only while its cooldown allows it. The result may still be null, when
// there is no first one either.
std::shared_ptr<PVESkill> AttributeEntity::CurActiveSkill() const {
    const auto second = SecondActiveSkill();
    return second && second->IsVaildCD() ? second : FirstActiveSkill();
}

// Null for a missing component, a missing list or an index out of range, so callers need only one
// test.
std::shared_ptr<PVESkill> AttributeEntity::GetActiveSkill(int index) const {
    const auto* list = Skills ? Skills->ActiveSkillList() : nullptr;
    if (!list || index < 0 || index >= static_cast<int>(list->size())) return nullptr;
    return (*list)[static_cast<std::size_t>(index)];
}

// Reads the flag that `CalAttribute` wrote last; until then skills are allowed. Stunning is asked
// directly.
bool AttributeEntity::IsCanReleaseSkill() const {
    return !IsStunning() && GetBoolData(eAttribute::mIsCanReleaseSkill, true);
}

void AttributeEntity::EnterAttackSpeedBuff(float value) {
    if (Skills) Skills->EnterAttackSpeedBuff(value);
}

void AttributeEntity::ExitAttackSpeedBuff(float value) {
    if (Skills) Skills->ExitAttackSpeedBuff(value);
}

// The rotater is created with the first effect, so entities without any carry none, and the other
// methods test for it.
void AttributeEntity::AddBuffEffect(int effectId, AttributeEntity* attacker, AttributeEntity* defense) {
    if (effectId == 0) return;
    if (!mBuffRotater) mBuffRotater = std::make_unique<PVEBuffRotater>();
    mBuffRotater->AddBuffEffect(effectId, attacker, defense);
}

void AttributeEntity::RemoveBuffEffect(int effectId) {
    if (mBuffRotater) mBuffRotater->RemoveBuffEffect(effectId);
}

void AttributeEntity::ForceClearBuffEffect() {
    if (mBuffRotater) mBuffRotater->ForceClearBuffEffect();
}

void AttributeEntity::AddBuffTip(const BuffTipData& tipData, IBattleData&) {
    mBuffListTip.push_back({tipData.TipText, {}});
}

// Adds to what is left: 30 and then 20 give 50. It lies in the buff part, where `MagicShield`
// reads it.
void AttributeEntity::AddMagicShield(int value) {
    SetBuffData(eAttribute::MagicShield, GetBuffValue(eAttribute::MagicShield) + static_cast<float>(value));
    CalAttribute();
    IsModify = true;
}

ComSummonMonster* AttributeEntity::SummonData() const {
    return GetComp<ComSummonMonster>();
}

// The category is part of the key, so a tower and a monster with the same asset don't share a
// pool.
std::string AttributeEntity::ObjectPoolPath() const {
    return fmt::format("{}_{}", ViewAssetPath, EnumName(Category));
}

void AttributeEntity::HideView() {
    IBattleViews::Get().HideView(*this);
}

void AttributeEntity::SetTimeBubbles(const BubbleData* listBubble) {
    if (!listBubble || BattleProxy::Instance().IsGuaji()) return;
    for (const BubbleUnit& unit : listBubble->BubbleUnits)
        SpeechBubbles::GenBubbleCSByData(unit, ID(), true);
}

} // namespace Orvan
