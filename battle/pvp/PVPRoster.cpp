/*
 * Builds heroes from plain numbers and moves entities through their time in the fight. `MakeRole`
 * makes a hero, which then goes to the delay list or, as a reserve, to the waiting line of its
 * side. `CheckAddDelayLogic` runs the delay lists, and `Enter` puts those whose frame has come
 * into the data and the view. `CheckDeleteLogic` works through the list of the dead, and a hero's
 * death can call up the next reserve. Dead heroes that may return go to `DeadRoleList`, from which
 * `BringBack` sends them through the delay list again.
 */
#include "battle/pvp/PVPRoster.h"

#include <algorithm>

#include "battle/pvp/PVPController.h"
#include "battle/pvp/ai/PVPAI.h"
#include "battle/pvp/entities/PVPComponents.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/events/PVPNotices.h"
#include "battle/pvp/grid/PVPComMove.h"
#include "battle/pvp/grid/PVPStation.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/UtilGrid.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"

namespace Orvan {

namespace {

// A new value of `ePVPEntityType` needs its own case here: `MakeRole` checks the number against
// the names of the enum and then dereferences the result, so a named value without a case would be
// a null dereference.
PVPEntityRole* CreateRole(PVPDatas& datas, int entityType) {
    switch (static_cast<ePVPEntityType>(entityType)) {
    case ePVPEntityType::Role:
        return datas.CreateEntity<PVPEntityRole>();
    case ePVPEntityType::Boss:
        return datas.CreateEntity<PVPEntityBoss>();
    case ePVPEntityType::Clone:
        return datas.CreateEntity<PVPEntityClone>();
    case ePVPEntityType::Reserve:
        return datas.CreateEntity<PVPEntityReserve>();
    }
    return nullptr;
}

} // namespace

PVPEntityRole* PVPRoster::MakeRole(const RoleData& data) {
    const ValueList* speeds = Config::ConfigMgr::GetOtherConfig().GetArray("PVP_MOVE_SPEED");
    // The length of the speed list also sets how many stations there are, so with six entries the
    // indexes 1 to 6 pass and 0 or 7 fail.
    const bool isStation = speeds && data.index > 0 && static_cast<std::size_t>(data.index) <= speeds->size();
    const bool isSide = data.side == 0 || data.side == 1;
    if (!isStation || !isSide || !EnumOf<ePVPEntityType>().NameOf(data.entityType).size()) {
        // All checks come before the entity is created, so bad data leaves nothing behind to
        // dispose of.
        Logger::LogError("error role index " + ToText(data.index) + " side " + ToText(data.side) + " type " +
                         ToText(data.entityType));
        return nullptr;
    }
    const auto side = static_cast<eBattleSide>(data.side);
    PVPEntityRole& role = *CreateRole(HeroFight(), data.entityType);
    role.SetData();
    SetSource(role, role);
    const auto set = [&](int type, auto value) { role.SetBaseData(static_cast<float>(value), type); };
    set(eAttribute::HitRate, data.hitRate);
    set(eAttribute::Dodge, data.dodge);
    set(eAttribute::Critic, data.crit);
    set(eAttribute::AntiCritic, data.antiCrit);
    set(eAttribute::PhysicalAttack, data.phyAtk);
    role.SetHp(data.hp);
    set(eAttribute::MaxHp, data.maxHp);
    role.BaseData().Side = side;
    set(eAttribute::PVPAttackSpeed, 1);
    // The speed is the station's entry plus the hero's own: station 2 reads entry 1, and an entry
    // of 3 with a `moveSpeed` of 0.5 gives 3.5.
    const Value& speed = (*speeds)[static_cast<std::size_t>(data.index - 1)];
    set(eAttribute::MoveSpeed, FromValue<float>(speed) + data.moveSpeed);
    set(eAttribute::Camp, data.Camp);
    set(eAttribute::Level, data.level);
    role.DamageType = static_cast<eAttackDamageType>(data.damageType);
    role.CheckAndAddComp<PVPComAI>()->AI = &PVPAIMgr::RoleAI;
    role.AttributeState(); // added by a buff's first change, it would miss that one's frame
    role.Init(HeroFight());

    // Only the address is kept, so the station item has to outlive the role; `OnHeroDead` still
    // reads `Order` from it.
    role.StationItem = &PVPStation::GetItem(data.index, side);
    role.InitPos(role.StationItem->Pos);
    role.PosIndex = data.index;
    return &role;
}

int PVPRoster::AddGenerals(int index, int side, int phyAtk, float moveSpeed, int hitRate, int dodge,
                           float crit, float antiCrit, int hp, int maxHp, int time, int damageType,
                           int entityType, int Camp, int level) {
    PVPEntityRole* role = MakeRole({index, side, phyAtk, moveSpeed, hitRate, dodge, crit, antiCrit, hp, maxHp,
                                    damageType, entityType, Camp, level});
    if (!role) return 0;
    // The cell is worked out from the position that `MakeRole` has just taken from the station, so
    // it cannot be set any earlier.
    role->MoveData()->SetCellByWorld(role->Position().x, role->Position().z);
    role->IsRun = true;
    // The hero only queues here, and its id goes back at once. That leaves the caller time for
    // `AddDecoration`, which looks among the waiting heroes alone.
    HeroFight().AddDelayHeroEntity(*role, time);
    return role->ID();
}

int PVPRoster::AddReserveRole(int index, int side, int phyAtk, float moveSpeed, int hitRate, int dodge,
                              float crit, float antiCrit, int hp, int maxHp, int, int damageType, int,
                              int Camp, int level, int appearEffectID, int preshowDisappearEffectID) {
    PVPEntityRole* role = MakeRole({index, side, phyAtk, moveSpeed, hitRate, dodge, crit, antiCrit, hp, maxHp,
                                    damageType, static_cast<int>(ePVPEntityType::Reserve), Camp, level});
    if (!role) return 0;
    // The type passed above is fixed to `Reserve`, for which `CreateRole` makes a
    // `PVPEntityReserve`; the unchecked cast depends on that.
    auto& reserve = static_cast<PVPEntityReserve&>(*role);
    reserve.AppearEffectID = appearEffectID;
    reserve.PreshowDisappearEffectID = preshowDisappearEffectID;
    // A reserve goes to the waiting line of its side and not to the delay list, so it stays out
    // until `CheckReserveRoleBySide` picks it.
    HeroFight().AddReserveRole(reserve, reserve.Side());
    Logger::Log("AddReserveRole role id " + ToText(reserve.ID()));
    return reserve.ID();
}

// Keeps the chain one step long: if A made B and B now makes C, then C gets A as its source, not
// B. An entity without a source counts as its own, which is what `MakeRole` uses for new heroes.
void PVPRoster::SetSource(PVPEntity& from, PVPEntity& newAttr) {
    newAttr.Source = from.Source ? from.Source : Ref(&from);
}

bool PVPRoster::HandleAddHero(PVPEntity& entity) {
    return Enter(entity, HeroFight().Now());
}

// True means that the entity need not wait any longer, whether it has entered or been disposed of.
// Those disposed of here were not yet in the data or the view, so `DeleteEntity` is not needed for
// them.
bool PVPRoster::HandleAddOther(PVPEntity& entity) {
    const auto* bullet = AsKind<PVPEntityBullet>(&entity);
    // A later shot of a skill that has been broken off in the meantime must not appear any more.
    // The tests run from left to right, so `Owner` is known to be set before it is dereferenced.
    const bool isBrokenOff =
        bullet && bullet->IsLaterShot && bullet->Owner && bullet->SouceSkill->IsBrokenOff(*bullet->Owner);
    if (isBrokenOff || IsFull(entity)) {
        BattleFactory::Dispose(entity);
        return true;
    }
    // One with a source waits by the clock of that source, and only one without uses the fight's
    // clock, as heroes do.
    return Enter(entity, entity.Source ? entity.Source->Now() : HeroFight().Now());
}

// Effects count apart: a fight must go the same way when nobody watches it.
bool PVPRoster::IsFull(const PVPEntity& next) {
    PVPDatas& datas = HeroFight();
    const int effects = datas.EffectCount, all = datas.mOthers.Count();
    // With 30 others of which 12 are effects, a new effect is measured against 12 and a new bullet
    // against 18.
    const int count = next.Is(EntityKind::PVPEffect) ? effects : all - effects;
    return UtilBattle::IsFull(count, next, next.ConfigId);
}

bool PVPRoster::Enter(PVPEntity& entity, int now) {
    PVPDatas& datas = HeroFight();
    // The frame itself counts as due: with an `AppearFrame` of 120 the entity still waits at 119
    // and enters at 120.
    if (now < entity.AppearFrame) return false;
    datas.AddEntity(entity);
    if (PVPController::IsRender) PVPRenderCtrl::Instance().Add(entity, datas);
    return true;
}

void PVPRoster::CheckAddDelayLogic() {
    PVPDatas& datas = HeroFight();
    datas.HeroDelayList.CheckLogic(datas.Now());
    datas.OtherDelayList.CheckLogic(datas.Now());
}

void PVPRoster::CheckDeleteLogic() {
    std::vector<PVPEntity*>& list = HeroFight().DeleteList;
    // Goes by index and reads the size again on each turn, because handling a death runs other
    // code. Entries added meanwhile are handled in this same pass and cannot invalidate the loop.
    for (std::size_t i = 0; i < list.size(); ++i) {
        PVPEntity& entity = *list[i];
        if (!entity.BaseData().IsDelete()) continue; // it was brought back to life at the last moment
        // Has to come before `DeleteEntity`, while the side and the station of the hero can still
        // be read.
        if (auto* hero = AsKind<PVPEntityRole>(&entity)) OnHeroDead(*hero);
        DeleteEntity(entity);
    }
    list.clear();
}

void PVPRoster::OnHeroDead(PVPEntityRole& hero) {
    PVPNotices::ToCtrl(ConstCtrl::PVPHeroDie, static_cast<int>(hero.Side()), hero.StationItem->Order + 1);
    // Those who are due enter first, so that the reserve check below sees a reserve that has just
    // come in.
    CheckAddDelayLogic();
    if (hero.IsCanReborn()) HeroFight().DeadRoleList.push_back(&hero);
    // A clone's death calls up no reserve.
    if (!hero.Is(EntityKind::PVPClone)) CheckReserveRoleBySide(hero.Side());
}

void PVPRoster::CheckReserveRoleBySide(eBattleSide side) {
    PVPDatas& datas = HeroFight();
    for (const auto& [id, hero] : datas.Heroes(side)) {
        // The hero who has just died is still listed, as `DeleteEntity` runs later. Without the
        // test for `IsDead`, a dead reserve would block the next one.
        if (hero->Is(EntityKind::PVPReserve) && !hero->IsDead()) return; // one at a time
    }
    std::vector<PVPEntityRole*>* waiting = datas.ReserveRoleDict.Find(side);
    if (!waiting || waiting->empty()) return;
    auto& reserve = static_cast<PVPEntityReserve&>(*waiting->front());
    reserve.IsInBattle = true;
    PVPRenderCtrl::Instance().PreshowHide(reserve, reserve.PreshowDisappearEffectID);
    // The first in line goes first. `reserve` refers to the entity and not to the slot in the
    // list, so it stays valid after the erase.
    waiting->erase(waiting->begin());
    reserve.InitFrame = datas.Now();
    datas.AddDelayHeroEntity(reserve, 0);
}

// The order matters: the entity hears of its end while it is still whole, then the view and the
// data let go of it, and only then is it cleared. Disposal comes last, since nothing may touch the
// entity afterwards.
void PVPRoster::DeleteEntity(PVPEntity& entity) {
    PVPDatas& datas = HeroFight();
    entity.OnGotDelete();
    PVPRenderCtrl::Instance().Remove(entity);
    datas.RemoveEntity(entity);
    entity.Clear(datas);
    // Heroes stay: they may come back, and scripts read them after the battle.
    if (!AsKind<PVPEntityRole>(&entity)) BattleFactory::Dispose(entity);
}

void PVPRoster::RebornDeadRole(PVPEntity* entity, float hpPercent, ISkillAdpator* sourceSkill) {
    if (!entity) return;
    // The health is cut to a whole number: half of 999 gives 499.
    BringBack(*entity, TruncToInt(static_cast<float>(entity->MaxHp()) * hpPercent), sourceSkill);
}

bool PVPRoster::BringBack(PVPEntity& entity, int hp, ISkillAdpator* sourceSkill) {
    std::vector<PVPEntity*>& dead = HeroFight().DeadRoleList;
    const auto found = std::ranges::find(dead, &entity);
    // Only a hero on the dead list can come back. It is taken off before it is revived, so a
    // second call for the same death returns false and does not queue it twice.
    if (found == dead.end()) return false;
    dead.erase(found);
    entity.SetReBornWithHp(hp, sourceSkill);
    HeroFight().AddDelayHeroEntity(entity, 0);
    return true;
}

// True from the moment the reserve is called up, even while it still waits in the delay list.
bool PVPRoster::IsReserveHeroInBattle(int id) {
    const PVPEntityReserve* reserve = AsKind<PVPEntityReserve>(HeroFight().Get(id));
    return reserve && reserve->IsInBattle;
}

Vec3 PVPRoster::GetRolePos(const PVPEntity& sourceEntity, int guestId) {
    const Vec3 pos = sourceEntity.Position();
    const PVPComMove& move = *sourceEntity.MoveData();
    const float cellX = UtilGrid::GridSizeX, cellZ = UtilGrid::GridSizeY;
    const float xLimit = UtilGrid::CellToWorldX(static_cast<float>(UtilGrid::MaxCellX));
    const float zLimit = UtilGrid::CellToWorldY(static_cast<float>(UtilGrid::MaxCellY));
    const float ahead = sourceEntity.Side() == eBattleSide::Attack ? cellX : -cellX;
    // Starts two cells ahead of the hero, towards positive x for the attacking side and negative x
    // for the other, then steps back past the hero. With cells 1 wide, an attacker at x 5 tries 7,
    // 6, 5, 4 and so on down to the limit.
    for (float x = pos.x + 2 * ahead; x > -xLimit && (ahead > 0 || x < xLimit); x -= ahead) {
        // For each x the search widens from the hero's own z to both sides at once, and it goes on
        // while at least one side is within the limit. Nearer places are therefore tried first.
        for (float e = cellZ; pos.z + e <= zLimit || pos.z - e >= -zLimit; e += cellZ) {
            for (const float z : {pos.z + e, pos.z - e}) {
                // Rows within 1 of the hero's z are skipped: from z 0 with cells 0.5 deep, the
                // offsets 0.5 and 1 are passed over and 1.5 is the first to be tried.
                if (std::abs(pos.z - z) > 1 && move.IsFree(x, z, guestId)) return {x, 0, z};
            }
        }
    }
    return {};
}

} // namespace Orvan
