/*
 * Skills that bring monsters, gates, obstacles, allies and spawn bullets into the battle. Monsters
 * go through SkillSummon::Summon, which other skills call as well: it fills the caster's ComSummon
 * and hands it to the Lua side by an event. The remaining kinds are made directly by
 * EntityCreation. SkillFlyAndSummon also moves its caster to another path line and finishes that
 * move in a delayed step.
 */
#include "battle/behaviour/skills/kinds/SummonSkills.h"

#include "battle/behaviour/skills/Directions.h"
#include "battle/behaviour/states/PathStates.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/EntityCreation.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/pve/entities/AttributeAlly.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(SkillOnTheSpot)
ORVAN_DEFINE(SkillSummon)
ORVAN_DEFINE(SkillFlyAndSummon)
ORVAN_DEFINE(SkillTriggerSummonMonster)
ORVAN_DEFINE(SkillSummonGate)
ORVAN_DEFINE(SkillSummonObstacle)
ORVAN_DEFINE(SkillSummonAlly)
ORVAN_DEFINE(SkillSpawn)
ORVAN_DEFINE(SkillSpawnAtPos)

using UtilBattle::GetFrameByTime;

namespace {

const BattleMap& Map() {
    return BattleProxy::Instance().Map;
}

// Throws the summons out around the caster; each lands on the path next to where it fell.
void PlaceAround(const Config::ConfigItemCfgSummon& row, ComSummon& summon, const Vec3& center) {
    // The component is used again by later casts, so old places must go first. The three lists
    // filled below run in parallel, one entry in each per monster.
    summon.Clear();
    if (!summon.AttackPaths) return;
    const int count = std::min(row.count, static_cast<int>(row.posDistance.size()));
    if (count < row.count) Logger::LogError("summon without a distance for each monster: " + row.name);
    for (int i = 0; i < count; ++i) {
        const auto distance = static_cast<float>(At(row.posDistance, i));
        // The offset is distance times the square root of 2 long, as both ground axes get the
        // distance. The first monster is already turned by one step: an angle of 90 and a count of
        // 4 give 90, 180, 270 and 360 degrees, all the way round.
        const Vec3 offset = TurnOnGround({distance, 0, distance}, static_cast<float>(row.angle * (i + 1)));
        // The fall itself may end beside the path. CurPos keeps that place, EndPos the near point
        // on the path and NextIndex where to walk on from there.
        const AttackData ground = Map().GetNearPoint(summon.AttackPaths->Id, center + offset);
        summon.NextIndex.push_back(ground.nextIndex);
        summon.CurPos.push_back(center + offset);
        summon.EndPos.push_back(ground.end);
    }
}

} // namespace

bool SkillSummon::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    Summon(caster, SkillConfigId);
    EffectCreation::CreateAttackEffect(caster, &caster, *this);
    return false;
}

void SkillSummon::Summon(AttributeEntity& caster, int skillId) {
    constexpr int kThrownOut = 2;
    // A caster without this component summons nothing; the skill's cast still goes on around it.
    ComSummon* summon = caster.GetComp<ComSummon>();
    if (!summon) return;
    // Set before Config() is asked for the row below.
    summon->SkillId = skillId;
    summon->SummonPos = caster.PosCurrent();
    summon->Owner = &caster;
    summon->side = caster.Side;
    if (const ComForward* forward = caster.Forward.get()) {
        summon->AttackPaths = forward->AttackPaths;
        summon->AttackPathIndex = forward->SectionEnd();
    }
    const Config::ConfigItemCfgSummon* row = summon->Config();
    if (!row) return;
    if (row->type == kThrownOut) PlaceAround(*row, *summon, caster.PosCurrent());
    // Both times are needed; a shorter list leaves the component's values as they are.
    if (row->initAni.size() >= 2) {
        summon->BornTime = row->initAni[0];
        summon->BornToMoveTime = row->initAni[1];
    }
    // Has to come last: the receiver gets the component itself, so its path, places and times must
    // be filled in by now.
    Facade::DispatchLuaCtrl(ConstCtrl::BattleEnemySummon, summon);
}

bool SkillFlyAndSummon::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    const std::vector<int>&points = Config().movePoint, &lines = Config().moveline;
    // Each flight uses up one pair of point and line, and count is the number flown. With 3 points
    // and 2 lines there are two flights; later casts end here without summoning.
    if (count >= static_cast<int>(std::min(points.size(), lines.size()))) return false;
    EffectCreation::CreateAttackEffect(caster, &caster, *this);
    // Comes before MoveTo, so the monsters are given the place and path that the caster is
    // leaving.
    SkillSummon::Summon(caster, SkillConfigId);
    EffectCreation::CreateEffectAtPos(Config().returnStartEffect, caster.PosCurrent());
    const Vec3 place = Map().GetBirthPoint(At(points, count));
    EffectCreation::CreateEffectAtPos(Config().returnEndEffect, place);
    const int line = At(lines, count);
    if (caster.Forward) caster.Forward->MoveTo(place, line);
    const auto land = [flyer = Ref<AttributeEntity>(&caster), place, line] {
        if (!flyer || !flyer->Forward) return;
        ComForward& forward = *flyer->Forward;
        forward.MoveTo(place, line); // anew: it may have walked on or been sent elsewhere meanwhile
        forward.ContinueFrom(forward.SectionEnd());
        if (auto* monster = AsKind<AttributeEnemy>(flyer)) { // a gate that it stands in leads there, too
            monster->gatePos = place;
            monster->SetgateLineIndex(forward.SectionEnd());
        }
        // The order matters: the body is put down first, then aimed at the next point of the new
        // line, and the rotation is updated from that.
        StateKnock::PutAt(*flyer, place);
        flyer->SetPosDst(forward.NextPos());
        flyer->SafeUpdateRotation();
    };
    BattleModel::Instance().RunFrame(GetFrameByTime(Config().delayTime), land);
    // Counted at take-off, so a cast during the flight already takes the next pair.
    ++count;
    return false;
}

bool SkillTriggerSummonMonster::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    EffectCreation::CreateAttackEffect(caster, nullptr, *this);
    caster.CheckAndAddComp<ComSummonMonster>()->SetData(Config().summonId);
    return false;
}

bool SkillSummonGate::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    EntityCreation::CreateGate(AsKind<AttributeEnemy>(&caster), SkillConfigId);
    EffectCreation::CreateAttackEffect(caster, nullptr, *this);
    return false;
}

bool SkillSummonObstacle::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    // A place set beforehand serves one cast only: the exchange empties it, and the next cast
    // falls back to ActivePos. The obstacle and the area bullet share the chosen place.
    const Vec3 place = std::exchange(mSummonPos, std::nullopt).value_or(ActivePos);
    EntityCreation::CreateObstacle(place, SkillConfigId, caster.PhysicalAttack());
    EntityCreation::CreateAOEBullet(caster, AttackTarget(), *this, place, GetMainBulletRenderData());
    EffectCreation::CreateAttackEffect(caster, nullptr, *this);
    return false;
}

bool SkillSummonAlly::Cast(AttributeEntity& caster, BattleDatas& datas) {
    // While the ally is still there, a cast just renews its time. It returns before
    // SkillAttack::Cast, so nothing else of a cast happens and there is no second ally.
    if (createdAlly && !createdAlly->IsDeleteFun()) {
        createdAlly->ResetLiveTime();
        return false;
    }
    SkillAttack::Cast(caster, datas);
    if (Config().buttleId != 0)
        EntityCreation::CreateAOEBullet(caster, &caster, *this, caster.PosDst(), GetMainBulletRenderData());
    Vec3 place = caster.PosCurrent();
    // The first point of the row replaces the caster's own place, and the start effect is shown
    // only in that case.
    if (!Config().movePoint.empty()) {
        place = Map().GetBirthPoint(Config().movePoint.front());
        EffectCreation::CreateEffectAtPos(Config().returnStartEffect, place);
    }
    createdAlly = EntityCreation::CreateSummonAlly(place, SkillConfigId, caster.PhysicalAttack(),
                                                   GetFrameByTime(Config().delayTime));
    ShowAttack(caster, AttackTarget());
    return false;
}

bool SkillSpawn::Cast(AttributeEntity& caster, BattleDatas& datas) {
    SkillAttack::Cast(caster, datas);
    // This bullet is given the attack range, while the one of SkillSpawnAtPos is created from the
    // caster and the skill alone.
    EntityCreation::CreateSpawnBullet(caster, *this, AttackRange());
    ShowAttack(caster, nullptr);
    return false;
}

bool SkillSpawnAtPos::Cast(AttributeEntity& caster, BattleDatas& datas) {
    SkillAttack::Cast(caster, datas);
    EntityCreation::CreateSpawnBulletAtPos(caster, *this);
    ShowAttack(caster, nullptr);
    return false;
}

} // namespace Orvan
