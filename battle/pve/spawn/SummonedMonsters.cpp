/*
 * Gives monsters that already exist their path, position and delay. The simple entries copy the
 * path and the next point from the summon or bullet into the monster's Forward.
 * SetAttackPathInSummonAngle does more: it reads the summon's row, checks that its lists cover
 * this monster, and then, by the row's type, throws it out from its owner or sets it at a birth
 * point or at the place of the summon. Last, it hands the monster to BattleController to wait.
 */
#include "battle/pve/spawn/SummonedMonsters.h"

#include "battle/behaviour/states/PathStates.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

namespace {

// The path is shared with the summon or bullet, not copied. A monster without a Forward is left as
// it is.
void Follow(AttributeEntity& monster, const std::shared_ptr<AttackLine>& path, int nextIndex) {
    if (!monster.Forward) return;
    monster.Forward->AttackPaths = path;
    monster.Forward->NextAttackPathIndex = nextIndex;
}

} // namespace

void SummonedMonsters::SetAttackPathInSummonLine(AttributeEntity& attr, const ComSummon& summon) {
    Follow(attr, summon.AttackPaths, summon.AttackPathIndex);
}

void SummonedMonsters::SetAttackPathForBossSummon(AttributeEntity& attr, const ComBossSummon& summon) {
    Follow(attr, summon.AttackPaths, summon.AttackPathIndex);
    attr.SetDelayFrame(summon.Delay);
}

void SummonedMonsters::SetAttackPathInSpawnBullet(AttributeEntity& attr, const AttributeSpawnBullet& bullet) {
    Follow(attr, bullet.AttackPaths, bullet.AttackPathIndex);
}

// The owner must have a Forward.
ComForwardData SummonedMonsters::GetSummonPos(const AttributeEntity& owner, float distance) {
    return owner.Forward->GetData(distance, owner.PosCurrent());
}

namespace {

using SummonRow = Config::ConfigItemCfgSummon;

// For other types no place is needed: IsPlaceKnown accepts them, and their path and position are
// left alone.
enum SummonType { ThrownOut = 2, AtBirthPoint = 3, AtNearestPath = 4 };

// Whether the lists that say where and when reach as far as this monster.
bool IsPlaceKnown(const ComSummon& summon, const SummonRow& row, int i) {
    // The index must lie within every list given: 2 fails for sizes 3, 3 and 2, because the last
    // ends at 1. A negative index is refused before the cast to an unsigned type would make it
    // huge.
    const auto reaches = [i](const auto&... lists) {
        return i >= 0 && ((static_cast<std::size_t>(i) < lists.size()) && ...);
    };
    switch (row.type) {
    case ThrownOut:
        return summon.Owner && reaches(summon.CurPos, summon.EndPos, summon.NextIndex);
    case AtBirthPoint:
        return reaches(row.mapPoint, row.mapPath, row.summonTime);
    case AtNearestPath:
        return reaches(row.mapPath, row.summonTime);
    default:
        return true;
    }
}

// At its place, on the way to the path that the row names.
void PlaceAtPath(AttributeEntity& monster, const SummonRow& row, int i, const Vec3& place,
                 const AttackData& next) {
    // The path comes from the row here, not from the summon, and differs from monster to monster.
    monster.Forward->AttackPaths = BattleProxy::Instance().Map.GetPath(At(row.mapPath, i));
    monster.Forward->NextAttackPathIndex = next.nextIndex;
    monster.Forward->SetNextPos(next.end);
    monster.SetPosition(place);
    if (row.effect > 0) EffectCreation::CreateEffectAtPos(row.effect, place);
    monster.SetDelayFrame(GetFrameByTime(At(row.summonTime, i)));
}

// Flies from its owner to the path.
void ThrowOut(AttributeEntity& monster, const ComSummon& summon, const SummonRow& row, int i) {
    constexpr float kSecondsBefore = 0.7f;
    Follow(monster, summon.AttackPaths, summon.AttackPathIndex);
    if (auto* enemy = AsKind<AttributeEnemy>(&monster)) enemy->SetIsLimit(false);
    const Vec3 start = summon.Owner->PosCurrent();
    monster.SetPosition(start);
    monster.Forward->SetNextPos(At(summon.EndPos, i));
    // Replaces the index that Follow took from the summon, as each monster lands at its own place
    // and heads for its own next point.
    monster.Forward->NextAttackPathIndex = At(summon.NextIndex, i);
    monster.SetDelayFrame(GetFrameByTime(kSecondsBefore));
    // The delay must be set before this, because the last argument is the frame at which it ends:
    // at frame 1000 with a delay of 21 that is 1021. The flight goes from the owner's position to
    // this monster's CurPos.
    StateKnock::SetKnock(monster, start, At(summon.CurPos, i), GetFrameByTime(row.totalTime),
                         UtilBattle::CreateCurveFromConfig(row.motionCurve),
                         BattleModel::Instance().Now + monster.DelayFrame());
    if (row.effect > 0) IBattleViews::Get().AddEffectId(row.effect, monster, row.totalTime);
}

} // namespace

void SummonedMonsters::SetAttackPathInSummonAngle(AttributeEntity* attr, const ComSummon& summon, int index) {
    if (!attr || attr->IsDestory || !attr->Forward) return;
    const SummonRow* row = summon.Config();
    if (!row) return;
    const BattleMap& map = BattleProxy::Instance().Map;
    // Callers count from 1 and the lists from 0. An index of 0 becomes -1, which IsPlaceKnown
    // refuses for the types that use lists.
    const int i = index - 1;
    const bool isKnown = IsPlaceKnown(summon, *row, i);
    if (!isKnown) { // it sets out from where it was summoned
        Logger::LogError(fmt::format("summon {} has no place for monster {}", row->name, index));
        Follow(*attr, summon.AttackPaths, summon.AttackPathIndex);
        attr->SetPosition(summon.SummonPos);
    }
    // A monster without a known place passes 0, which matches no case, so the fallback position
    // and path above stay and the lists aren't read past their end.
    switch (isKnown ? row->type : 0) {
    case ThrownOut:
        ThrowOut(*attr, summon, *row, i);
        break;
    case AtBirthPoint: {
        // The row's birth points count from 1 as well, so 3 asks the map for number 2.
        const Vec3 place = map.GetBirthPoint(At(row->mapPoint, i) - 1);
        PlaceAtPath(*attr, *row, i, place, map.GetNearPoint(At(row->mapPath, i), place));
        break;
    }
    case AtNearestPath:
        // The monster stays where it was summoned; only the point to head for is sought on the
        // path.
        PlaceAtPath(*attr, *row, i, summon.SummonPos,
                    map.GetClosestPoint(At(row->mapPath, i), summon.SummonPos));
        break;
    default:
        break;
    }
    // Applies to every type and to the fallback too.
    attr->Forward->BornFrames = GetFrameByTime(static_cast<float>(summon.BornTime));
    attr->Forward->BornToMoveFrames = GetFrameByTime(static_cast<float>(summon.BornToMoveTime));
    // Comes last, when the position, path and delay have been set.
    BattleController::AddDelayEntity(*attr);
}

} // namespace Orvan
