/*
 * Registers the battle's entities, answers whether the attackers are beaten, finds targets and
 * resets everything at the end. An entity waits in a queue after AddEntityAfter, joins its
 * containers in AddEntity, is marked by AddDeleteAttr, and in DeleteEntity leaves them for the
 * cache of its category, which Execute checks in each tick. DontNeedKillCount ties these steps to
 * the end of the battle: AddEntity raises it, DeleteEntity lowers it for spared monsters, and
 * IsAttackAllDeadAndDisappear subtracts it.
 */
#include "battle/pve/BattleProxy.h"

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/behaviour/targets/PathProgress.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/shared/UtilBattle.h"
#include "core/Timer.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/util/UtilMath.h"
#include "core/util/UtilObject.h"

namespace Orvan {

ORVAN_DEFINE(BattleProxy)

namespace {

// The containers of an entity by its category; null for an empty place.
std::array<IAttribues*, 2> ContainersOf(BattleDatas& datas, const AttributeEntity& entity) {
    // Stays null for a side other than these two; an Enemy or StaticMonster of such a side joins
    // no container.
    IAttribues* side = nullptr;
    if (entity.Side == eBattleSide::Attack) side = &datas.Attacks;
    if (entity.Side == eBattleSide::Defense) side = &datas.Defense;
    switch (entity.Category) {
    case eEntityCategory::Enemy:
    case eEntityCategory::StaticMonster:
        return {side};
    case eEntityCategory::Tower:
        return {&datas.Towers};
    case eEntityCategory::Affect:
        return {&datas.Affects};
    case eEntityCategory::Obstacle:
        return {&datas.Obstacles};
    case eEntityCategory::SummonAlly:
        return {&datas.SummonAllies};
    case eEntityCategory::Npc:
        return {&datas.NPCs};
    case eEntityCategory::Box:
        return {&datas.Boxes, side};
    case eEntityCategory::EmptyTower:
    case eEntityCategory::SimpleTower:
        return {&datas.EmptyTowers};
    case eEntityCategory::Wanderer:
        // The side isn't asked here: a wanderer stands in Attacks whatever its Side says.
        return {&datas.MidSides, &datas.Attacks};
    default:
        return {&datas.Effects};
    }
}

} // namespace

BattleProxy::BattleProxy() = default;

void BattleProxy::SetIsPause(bool pause) {
    // Two pauses need two resumes: the count goes 1, 2, 1, 0. A resume too many leaves it at 0, so
    // the next pause still works.
    mPauseCount = pause ? mPauseCount + 1 : std::max(mPauseCount - 1, 0);
}

PRandom& BattleProxy::ComRandom() const {
    return UtilBattle::Random;
}

void BattleProxy::Execute() {
    // The clock moves first, so the caches are checked against the tick that has just begun.
    const int now = ++BattleModel::Instance().Now;
    for (auto& [category, cache] : mCacheDicToQueue)
        cache.CheckDelete(now);
}

void BattleProxy::SetSpeed(int speed) {
    // Stored before the recalculation below, so the attributes are computed while the new speed is
    // in force. The cap works only upwards; a low value is taken as it is.
    BattleModel::Instance().BattleSpeed = std::min(speed, BattleModel::FastestBattle);
    const auto refresh = [](auto& container) {
        for (int i = 0; i < container.Count(); ++i)
            container.GetIndex(i)->CalAttribute();
    };
    refresh(Datas.Attacks);
    refresh(Datas.Defense);
    refresh(Datas.Towers);
}

void BattleProxy::AddEntity(AttributeEntity& entity) {
    // Must be read before Joined is overwritten. An entity that already stands in a container is
    // not new, so adding it again doesn't raise DontNeedKillCount a second time.
    const bool isNew = !entity.Joined.front();
    entity.Joined = ContainersOf(Datas, entity);
    for (IAttribues* container : entity.Joined)
        if (container) container->Join(entity);
    if (const AttributeEnemy* monster = isNew ? AsKind<AttributeEnemy>(&entity) : nullptr) {
        // The mark stays on the entity, so that DeleteEntity knows whether to take its share of
        // the count back.
        entity.IsSpared = entity.Category == eEntityCategory::StaticMonster && !monster->NeedToKill();
        const bool mayRise = entity.Category == eEntityCategory::Enemy && monster->IsResurrectable();
        if (entity.IsSpared || mayRise) ++DontNeedKillCount;
    }
    // OnInit and the event come after joining, so both find the entity in its containers. The
    // scripts may clear the battle during the event, so a caller that goes on using the entity
    // should hold a Ref.
    entity.OnInit();
    if (entity.Category == eEntityCategory::Enemy) Facade::DispatchLuaCtrl(ConstCtrl::AttackerSpawm);
}

void BattleProxy::DeleteEntity(AttributeEntity& entity) {
    // Joined is emptied as it is read: a repeated call leaves nothing twice, and a later AddEntity
    // treats the entity as new.
    for (IAttribues* container : std::exchange(entity.Joined, {}))
        if (container) container->Leave(entity);
    if (std::exchange(entity.IsSpared, false)) --DontNeedKillCount;
    // This may run many ticks later. The Ref tells whether the entity still exists by then, and
    // Now() is read at that time, so the cache gets the tick of the return and not that of the
    // deletion.
    const auto cache = [this, gone = Ref<AttributeEntity>(&entity)] {
        if (gone) mCacheDicToQueue[gone->GetCategoryType()].AddCacheQueue(*gone, Now());
    };
    // With NeededUntil at 130 and the clock at 100, the return waits 30 ticks; at 100 or less it
    // happens at once.
    if (const int wait = entity.NeededUntil - Now(); wait > 0) {
        BattleModel::Instance().RunFrame(wait, cache);
    } else {
        cache();
    }
}

void BattleProxy::AddEntityAfter(AttributeEntity& entity, int delayFrameCount) {
    entity.AppearFrame = Now() + delayFrameCount;
    Datas.Add(entity);
}

void BattleProxy::AddDeleteAttr(AttributeEntity& entity) {
    // The hook runs before IsDelete is set, so it still sees the entity unmarked.
    entity.OnAddDelete();
    entity.IsDelete = true;
    DeleteList.push_back(&entity);
}

// One monster in the queue is enough for false. Dead ones whose bodies still stand in Attacks
// don't matter here, unlike in IsAttackAllDeadAndDisappear.
bool BattleProxy::CheckAllAttackDead(bool ignoreEventBrush) const {
    if (IsHasEmeny()) return false;
    for (int i = 0; i < Datas.Attacks.Count(); ++i) {
        const AttributeEnemy* monster = AsKind<AttributeEnemy>(Datas.Attacks.GetIndex(i));
        // With ignoreEventBrush true, event monsters hold the end back like others; with false
        // they are passed over.
        if (!monster || (!ignoreEventBrush && monster->IsEventBrush())) continue;
        if (monster->IsCheckBattleEnd() && !monster->IsStateDead() && monster->NeedToKill()) return false;
    }
    return true;
}

bool BattleProxy::IsAttackAllDeadAndDisappear() const {
    if (IsHasEmeny()) return false;
    int count = 0;
    for (int i = 0; i < Datas.Attacks.Count(); ++i) {
        const AttributeEnemy* monster = AsKind<AttributeEnemy>(Datas.Attacks.GetIndex(i));
        if (monster && monster->IsCheckBattleEnd()) ++count;
    }
    // Boxes and wanderers can stand in Attacks, too, so they are taken off. Six counted less two
    // boxes, one spared and two wanderers leaves 1: not yet. The result can fall below 0, because
    // what is subtracted need not have been counted.
    return count - Datas.Boxes.Count() - DontNeedKillCount - Datas.MidSides.Count() <= 0;
}

// Counts only monsters on the field; those in EnemyQueue are left out, and event monsters are
// included.
int BattleProxy::GetRemainEnemyCount() const {
    int count = 0;
    for (int i = 0; i < Datas.Attacks.Count(); ++i) {
        const AttributeEnemy* monster = AsKind<AttributeEnemy>(Datas.Attacks.GetIndex(i));
        if (monster && !monster->IsStateDead() && monster->NeedToKill()) ++count;
    }
    return count;
}

namespace {

// The first entity that may be aimed at, or the one furthest along its path.
struct Aim {
    Vec3 center;
    float radius;
    bool needSort;
    AttributeEntity* best = nullptr;

    // False once the search is over.
    template <class T> bool Search(const PVEAttributes<T>& container, bool hurtableOnly) {
        for (int i = 0; i < container.Count(); ++i) {
            T* entity = container.GetIndex(i);
            if (!PVESkill::IsForSkillAttack(*entity) || (hurtableOnly && !entity->IsHurtable())) continue;
            // Height is ignored and the border is outside: with a radius of 5, an entity exactly 5
            // away is passed over.
            if (radius <= 100 && UtilMath::PointDistanceIgnoreY(center, entity->PosCurrent()) >= radius)
                continue;
            // A tie keeps the one found earlier. The best is carried into the next container
            // searched, so candidates of both compete.
            if (!best || ComparePathProgress(*entity, *best) < 0) best = entity;
            if (!needSort) return false;
        }
        return true;
    }
};

} // namespace

AttributeEntity* BattleProxy::GetUndeadMonsterInRange(const Vec3& center, float radius, bool needSort) {
    Aim aim{center, radius, needSort};
    // Only in automatic fighting do boxes come first: without sorting, a box in range ends the
    // search before Attacks is looked at. With sorting, both containers are searched.
    if (!IsAutoFight() || aim.Search(Datas.Boxes, true)) aim.Search(Datas.Attacks, true);
    return aim.best;
}

AttributeEntity* BattleProxy::GetTowerInRange(const Vec3& center, float radius, bool needSort) {
    Aim aim{center, radius, needSort};
    aim.Search(Datas.Towers, false);
    return aim.best;
}

bool BattleProxy::IsEntityNear(int id, float x, float y, float z) {
    const AttributeEntity* entity = Datas.GetEntity(id);
    // Height counts here, and a distance of exactly 4 is near. An unknown id gives false.
    return entity && Vec3::Distance(entity->PosCurrent(), {x, y, z}) <= 4;
}

void BattleProxy::InitBattleMonsterInfo() {
    // Created once and filled anew on each call; Clear leaves it in place.
    if (!monsterInfo) monsterInfo = std::make_shared<BattleMonsterInfo>();
    monsterInfo->InitData();
}

void BattleProxy::AddEnemyBuff(const ScriptTable& ids) {
    for (const auto& [index, id] : ids.Entries())
        ListBuffForEnemy.push_back(UtilObject::ToInt(id));
}

void BattleProxy::ClearInBattleTimer() {
    for (const int id : InBattleTimers)
        Gamer::Get<CompTimer>()->RemoveTime(id);
    // Emptied so that a second call doesn't remove the same ids again.
    InBattleTimers.clear();
}

void BattleProxy::Clear() {
    for (auto& [category, cache] : mCacheDicToQueue)
        cache.Clear();
    Map.Clear();
    Datas.Clear();
    DeleteList.clear();
    Bodies.Clear();
    MonsterPieceDict.Clear();
    PhyAtkDamageFactor = MagAtkDamageFactor = MonsterImmuneSkillDamage = 0;
    IsMonsterImmuneControl = false;
    DamageRecord.Clear();
    NormalSkillMissChance = AttackCountCutDamageFactor = 0;
    MonsterDeadDict.Clear();
    // Set after Datas.Clear, so it ends at 0 whatever the removal of the entities did to it.
    DontNeedKillCount = 0;
    ClearInBattleTimer();
    IsEndPointProtect = false;
    // Stops the tick loop in BattleController::Run and makes its next call return at once.
    Timer = -1;
    Datas.IsGuaji = false;
    ListBuffForEnemy.clear();
}

} // namespace Orvan
