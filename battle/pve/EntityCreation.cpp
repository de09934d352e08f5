/*
 * Builds the bullets, obstacles, allies and gates that skills bring into battle. A bullet is made
 * in three stages: basic setup from its id, then look and aim, which differ by kind, and last
 * SetBulletAttribute, which links it to skill and attacker, applies its row and queues it. That
 * last stage overwrites position and, with a target, the destination, so whatever must win over it
 * is set after the call, and whatever it reads must be set before. Obstacles and allies skip these
 * stages and act as their own source, while gates come in linked pairs.
 */
#include "battle/pve/EntityCreation.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeAlly.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/pve/entities/MapObjects.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/types/Effect.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

namespace {

int BulletIdOf(const PVESkill& skill, int buttleId) {
    return buttleId != 0 ? buttleId : skill.Config().buttleId;
}

// Without a render configuration the bullet keeps what InitAttri gave it.
void LoadLook(AttributeBullet& bullet, const BulletRenderConfig* render) {
    if (render) bullet.InitByRenderConfig(*render);
}

// At the one it chases, else at the place.
void AimAt(AttributeBullet& bullet, const AttributeEntity* def, const Vec3& targetPos) {
    // A null target is passed on as well, which leaves the bullet with nobody to chase. With a
    // target, the destination is left to FlyTo in SetBulletAttribute.
    bullet.SetChaseTarget(def);
    if (!def) bullet.SetPosDst(targetPos);
}

// What every bullet begins with.
template <class T>
T* MakeBullet(AttributeEntity& atk, int id, eEntityState explodeWay,
              eBulletMoveWay moveWay = eBulletMoveWay::Curve) {
    // InitAttri comes first since it loads the bullet by its id; the steps after it adjust that
    // state. The move way given here is a starting value, as SetBulletAttribute later calls
    // InitMoveWay with the row.
    T* bullet = BattleFactory::Create<T>();
    bullet->InitAttri(id);
    bullet->SetMoveWay(moveWay);
    bullet->InitAI(explodeWay);
    bullet->Side = atk.Side;
    return bullet;
}

void LoadEnd(AttributeBullet& bullet, const Config::ConfigItemCfgBullet& row) {
    bullet.ShotPlaneDisappearFC = GetFrameByTime(static_cast<float>(row.shotPlaneDisappearSec));
    bullet.DisappearWay = static_cast<eBulletDisappearWay>(row.disappearWay);
    bullet.ReflectFactor = row.reflectFactor;
    bullet.ReflectDelay = row.reflectDelay;
    bullet.ReflectY = row.reflectY;
    // An id of 0 and an id without a row both mean no shake. The CamShake values are then left
    // untouched, so IsNeedShake has to be checked before they are used.
    const auto* shake = row.cameraShakeID != 0
                            ? Config::ConfigMgr::GetCameraShakeConfig().GetItem(row.cameraShakeID)
                            : nullptr;
    bullet.IsNeedShake = shake != nullptr;
    if (!shake) return;
    bullet.CamShakeTime = shake->duration;
    bullet.CamShakeX = shake->x;
    // The row's y goes to the z axis of the shake.
    bullet.CamShakeZ = shake->y;
    bullet.CamShakeDelay = shake->delayTime;
    bullet.CamShakeCurve = UtilBattle::CreateCurveFromConfig(shake->motionCurve);
}

// Where an area bullet goes; nothing when its row doesn't say.
std::optional<Vec3> AreaAimOf(AttributeAOEBullet& bullet, const AttributeEntity& atk,
                              const AttributeEntity* def, const PVESkill& skill, const Vec3& targetPos) {
    // A place chosen for the cast wins over the target type of the row.
    if (skill.CastType == eCastType::CurSelectPos) return skill.ActivePos;
    const auto* row = bullet.Row();
    // Types 1 and 3 chase the target or the attacker, so the aim can move with them; 2 and 4 name
    // a fixed place. Type 1 without a target falls back to targetPos. A missing row counts as 0
    // and gives no aim.
    switch (row ? row->targetType : 0) {
    case 1:
        bullet.SetChaseTarget(def);
        return def ? def->PosCurrent() : targetPos;
    case 2:
        return targetPos;
    case 3:
        bullet.SetChaseTarget(&atk);
        return atk.PosCurrent();
    case 4:
        return atk.PosCurrent();
    default:
        return {};
    }
}

} // namespace

void EntityCreation::SetBulletAttribute(AttributeBullet& attr, AttributeEntity& atk, AttributeEntity* def,
                                        PVESkill& skill) {
    // The bullet holds a shared pointer, so the skill stays alive while the bullet still refers to
    // it.
    attr.SourceSkill = std::static_pointer_cast<PVESkill>(Keep(&skill));
    skill.AddBullect(attr);
    if (def) attr.FlyTo(*def);
    attr.SkillAttackCount = skill.CurrentAtkCount;
    // Attack values are copied at launch; a later change of the attacker's physical attack does
    // not reach this copy.
    attr.SetPhysicalAttack(atk.PhysicalAttack());
    attr.SetAttackType(atk.AttackType());
    attr.SetIsChase(true);
    const auto* row = attr.Row();
    if (row) LoadEnd(attr, *row);
    attr.Attack->SetNormalAttack(&atk, def);
    attr.Attack->SkillId = skill.SkillConfigId;
    if (skill.IsTowerNormalSkill) {
        const float speed = atk.AttackSpeed();
        // Faster attacks shorten the wait and speed up the bullet alike. A delay of 10 frames at
        // speed 1.5 becomes 6, as 6.67 is cut off. Extra delay frames must be added before this
        // call, or they would not be scaled.
        attr.SetDelayFrame(TruncToInt(static_cast<float>(attr.DelayFrame()) / speed));
        attr.SetSpeedFactor(speed, BattleModel::Instance().Now);
    }
    if (row) attr.InitMoveWay(*row);
    BattleController::AddDelayEntity(attr);
    // The bullet starts at the attacker's hanging point. Callers that want another start must set
    // the position after this method.
    attr.SetPosCurrent(Presentation::GetPoint(&atk, attr.HangPoint));
    BattleController::SetSource(&atk, attr);
}

AttributeBullet* EntityCreation::CreateBullet(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill,
                                              const Vec3& targetPos, int sameTargetHit,
                                              const BulletRenderConfig* render, int buttleId) {
    auto* bullet = MakeBullet<AttributeBullet>(atk, BulletIdOf(skill, buttleId), eEntityState::Explode);
    LoadLook(*bullet, render);
    bullet->SetAsCheckTargetDead();
    AimAt(*bullet, def, targetPos);
    bullet->SameTargetHitCount = sameTargetHit;
    // The bullet splits on its first hit when the skill counts attacks for splitting and this
    // attack completes the count. IsTriggerAtkCount is asked last, and just for such skills.
    bullet->IsSplitBullectWithFirstHit = skill.atkCountType == eAttackCountTrigger::SplitBullet &&
                                         skill.atkCountTrigger > 0 && skill.IsTriggerAtkCount();
    SetBulletAttribute(*bullet, atk, def, skill);
    return bullet;
}

AttributeBullet* EntityCreation::CreateBounceBullet(AttributeEntity& atk, AttributeEntity* def,
                                                    PVESkill& skill, const Vec3& targetPos) {
    auto* bullet =
        MakeBullet<AttributeBounceBullet>(atk, BulletIdOf(skill, 0), eEntityState::ExplodeBounceBullet);
    LoadLook(*bullet, skill.GetMainBulletRenderData());
    AimAt(*bullet, def, targetPos);
    SetBulletAttribute(*bullet, atk, def, skill);
    return bullet;
}

AttributeBullet* EntityCreation::CreateMissileBullet(AttributeEntity& atk, AttributeEntity* def,
                                                     PVESkill& skill, const Vec3& targetPos) {
    auto* bullet = MakeBullet<AttributeMissileBullet>(atk, BulletIdOf(skill, 0), eEntityState::ExplodeAOE,
                                                      eBulletMoveWay::MissileChase);
    LoadLook(*bullet, skill.GetMainBulletRenderData());
    AimAt(*bullet, def, targetPos);
    // Remembers where the target's hit point was at launch, whatever the target does afterwards.
    bullet->TargetStartPos = def ? Presentation::GetPoint(def, eHangingPoint::Hit) : targetPos;
    SetBulletAttribute(*bullet, atk, def, skill);
    return bullet;
}

AttributeAOEBullet* EntityCreation::CreateAOEBullet(AttributeEntity& atk, AttributeEntity* def,
                                                    PVESkill& skill, const Vec3& targetPos,
                                                    const BulletRenderConfig* render, int bulletId,
                                                    int addDelayFrames) {
    auto* bullet = MakeBullet<AttributeAOEBullet>(atk, BulletIdOf(skill, bulletId), eEntityState::ExplodeAOE);
    LoadLook(*bullet, render);
    const AttributeTower* tower = skill.OwnerTower();
    // A tower's extra range widens circles alone, and just for normal and probability skills. With
    // an extra of 1.5, a circle of width and height 4 grows to 5.5 both ways.
    if (tower && bullet->RangeType == eRangeType::Circle &&
        (skill.IsNormalSkill() || skill.IsProbabilitySkill())) {
        bullet->RangeWidth += tower->ExtraAOERange();
        bullet->RangeHeight += tower->ExtraAOERange();
    }
    // Found before SetBulletAttribute because it may also set the chase target.
    const std::optional<Vec3> aim = AreaAimOf(*bullet, atk, def, skill, targetPos);
    bullet->SetDelayFrame(bullet->DelayFrame() + addDelayFrames);
    SetBulletAttribute(*bullet, atk, def, skill);
    // SetBulletAttribute has already sent the bullet towards def, so the area's own aim must come
    // second to replace it. With no aim, the earlier destination stands.
    if (aim) bullet->FlyTo(*aim);
    // Source is filled in by SetBulletAttribute, so this test has to follow it. An empty aim never
    // equals a position, and the result is then false.
    bullet->IsAroundSource = bullet->Source == &atk && aim == atk.PosCurrent();
    bullet->SourceDst = atk.PosDst();
    return bullet;
}

AttributeSpawnBullet* EntityCreation::CreateSpawnBullet(AttributeEntity& atk, PVESkill& skill,
                                                        float distance) {
    auto* bullet = MakeBullet<AttributeSpawnBullet>(atk, BulletIdOf(skill, 0), eEntityState::ExplodeAOE);
    LoadLook(*bullet, skill.GetMainBulletRenderData());
    if (const ComForward* forward = atk.Forward.get()) {
        // The place is looked up along the attacker's path at the given distance. Path and next
        // index go with the bullet, so that what it drops can go on from there. An attacker
        // without Forward leaves these fields as they were.
        const ComForwardData place = forward->GetForwardData(distance, atk.PosCurrent());
        bullet->AttackPaths = forward->AttackPaths;
        bullet->AttackPathIndex = place.NextIndex;
        bullet->pos = place.Pos;
        bullet->SetPosDst(place.Pos);
    }
    if (const auto* row = bullet->Row()) bullet->monsterID = row->dropSpawnMonsterID;
    SetBulletAttribute(*bullet, atk, nullptr, skill);
    return bullet;
}

AttributeSpawnBullet* EntityCreation::CreateSpawnBulletAtPos(AttributeEntity& atk, PVESkill& skill) {
    // The skill's first point value is the index of the path. Lacking it is logged as a
    // configuration error, while an index without a path just gives null.
    if (!skill.IsHasCDPointData()) {
        Logger::LogError(fmt::format("skill {} names no path for its bullet", skill.SkillConfigId));
        return nullptr;
    }
    const auto path = BattleProxy::Instance().Map.GetPath(skill.GetCDPointValue(0));
    if (!path) return nullptr;
    auto* bullet = MakeBullet<AttributeSpawnBullet>(atk, BulletIdOf(skill, 0), eEntityState::ExplodeAOE);
    LoadLook(*bullet, skill.GetMainBulletRenderData());
    bullet->AttackPaths = path;
    // The bullet goes to the beginning of the path, wherever the attacker stands.
    bullet->pos = path->GetPoint(0);
    bullet->SetPosDst(bullet->pos);
    if (const auto* row = bullet->Row()) bullet->monsterID = row->dropSpawnMonsterID;
    SetBulletAttribute(*bullet, atk, nullptr, skill);
    return bullet;
}

void EntityCreation::InitScrapeBullet(AttributeScraperByDirectionBullet& bullet, AttributeEntity& atk,
                                      PVESkill& skill, int bulletId, const Vec3& startPos, const Vec3& dir,
                                      const BulletRenderConfig* render, int addDelayFrames) {
    constexpr float kLength = 80;
    bullet.InitAttri(BulletIdOf(skill, bulletId));
    bullet.InitAI(eEntityState::ExplodeAOE);
    bullet.Side = atk.Side;
    LoadLook(bullet, render);
    // Added before SetBulletAttribute, so a tower's attack speed shortens these frames too.
    bullet.SetDelayFrame(bullet.DelayFrame() + addDelayFrames);
    bullet.MoveDir = dir.Normalized();
    SetBulletAttribute(bullet, atk, nullptr, skill);
    // Replaces the attacker's hanging point that SetBulletAttribute has just set. The end lies
    // along dir: from z = 5 with dir (0, 0, 1), the bullet flies to z = 85.
    bullet.SetPosCurrent(startPos);
    bullet.PosStart = startPos;
    bullet.PosNext = startPos + dir * kLength;
    bullet.SetPosDst(bullet.PosNext);
}

// Other entities

void EntityCreation::CreateObstacle(const Vec3& pos, int skillId, int phyAtk) {
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(skillId);
    if (!row) return;
    auto* obstacle = BattleFactory::Create<AttributeObstacle>();
    obstacle->InitAttri(row->ObstacleId);
    obstacle->SetPosition(pos);
    obstacle->SetPhysicalAttack(phyAtk);
    obstacle->Attack->SkillId = skillId;
    BattleController::AddDelayEntity(*obstacle);
    // The caster isn't passed in, just its attack value, so the obstacle counts as its own source.
    BattleController::SetSource(obstacle, *obstacle);
}

AttributeAlly* EntityCreation::CreateSummonAlly(const Vec3& pos, int skillId, int phyAtk, int delayFrames) {
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(skillId);
    if (!row) return nullptr;
    auto* ally = BattleFactory::Create<AttributeAlly>();
    ally->InitAttri(row->summonId);
    ally->SetDelayFrame(delayFrames);
    ally->SetPosition(pos);
    ally->SetPhysicalAttack(phyAtk);
    // No attacker is at hand to take a damage type from, so it is fixed here.
    ally->SetAttackDamageType(1);
    ally->Attack->SkillId = skillId;
    BattleController::AddDelayEntity(*ally);
    BattleController::SetSource(ally, *ally);
    return ally;
}

void EntityCreation::CreateGate(AttributeEnemy* owner, int skillID) {
    const auto* skill = Config::ConfigMgr::GetSkillConfig().GetItem(skillID);
    const auto* row = skill ? Config::ConfigMgr::GetGate().GetItem(skill->gateID) : nullptr;
    // The owner needs a path, because both gates are placed by distance along it.
    if (!row || !owner || !owner->Forward) return;
    const auto make = [&](int distance, const std::string& model) {
        auto* gate = BattleFactory::Create<AttributeGate>();
        gate->InitAttri(skill->gateID);
        gate->EffectPath = model;
        gate->IDEffectOnTransferCompleteFrom = row->effectIDOnCompleteFrom;
        gate->IDEffectOnTransferCompleteTo = row->effectIDOnCompleteTo;
        gate->LoadConfigGate();
        // Measured from where the owner stands now. Both gates are made in the same call, so they
        // share that starting point even if they appear at different times.
        gate->DataTransfer =
            owner->Forward->GetForwardData(static_cast<float>(distance), owner->PosCurrent());
        gate->SetPosCurrent(gate->DataTransfer.Pos);
        BattleController::SetSource(owner, *gate);
        return gate;
    };
    AttributeGate* entry = make(row->gateFromPos, row->effectRes);
    AttributeGate* exit = make(row->gateToPos, row->effectResExit);
    // The entry alone gets a range and a link to the exit, which makes the pair work in one
    // direction.
    entry->SetRange();
    entry->AddGate(*exit);
    // Each gate has its own delay in seconds, turned into frames, so the two may appear apart.
    BattleProxy::Instance().AddEntityAfter(*entry, GetFrameByTime(row->delayGateFrom));
    BattleProxy::Instance().AddEntityAfter(*exit, GetFrameByTime(row->delayGateTo));
}

} // namespace Orvan
