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

PVPEntityRole* PVPController::MakeRole(const RoleData& data) {
    const ValueList* speeds = Config::ConfigMgr::GetOtherConfig().GetArray("PVP_MOVE_SPEED");
    const bool isStation = speeds && data.index > 0 && static_cast<std::size_t>(data.index) <= speeds->size();
    const bool isSide = data.side == 0 || data.side == 1;
    if (!isStation || !isSide || !EnumOf<ePVPEntityType>().NameOf(data.entityType).size()) {
        Logger::LogError("error role index " + ToText(data.index) + " side " + ToText(data.side) + " type " +
                         ToText(data.entityType));
        return nullptr;
    }
    const auto side = static_cast<eBattleSide>(data.side);
    PVPEntityRole& role = *CreateRole(DatasInstance, data.entityType);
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
    const Value& speed = (*speeds)[static_cast<std::size_t>(data.index - 1)];
    set(eAttribute::MoveSpeed, FromValue<float>(speed) + data.moveSpeed);
    set(eAttribute::Camp, data.Camp);
    set(eAttribute::Level, data.level);
    role.DamageType = static_cast<eAttackDamageType>(data.damageType);
    role.CheckAndAddComp<PVPComAI>()->AI = &PVPAIMgr::RoleAI;
    role.AttributeState(); // added by a buff's first change, it would miss that one's frame
    role.Init(DatasInstance);

    role.StationItem = &PVPStation::GetItem(data.index, side);
    role.InitPos(role.StationItem->Pos);
    role.PosIndex = data.index;
    return &role;
}

int PVPController::AddGenerals(int index, int side, int phyAtk, float moveSpeed, int hitRate, int dodge,
                               float crit, float antiCrit, int hp, int maxHp, int time, int damageType,
                               int entityType, int Camp, int level) {
    PVPEntityRole* role = MakeRole({index, side, phyAtk, moveSpeed, hitRate, dodge, crit, antiCrit, hp, maxHp,
                                    damageType, entityType, Camp, level});
    if (!role) return 0;
    role->MoveData()->SetCellByWorld(role->Position().x, role->Position().z);
    role->IsRun = true;
    DatasInstance.AddDelayHeroEntity(*role, time);
    return role->ID();
}

int PVPController::AddReserveRole(int index, int side, int phyAtk, float moveSpeed, int hitRate, int dodge,
                                  float crit, float antiCrit, int hp, int maxHp, int, int damageType, int,
                                  int Camp, int level, int appearEffectID, int preshowDisappearEffectID) {
    PVPEntityRole* role = MakeRole({index, side, phyAtk, moveSpeed, hitRate, dodge, crit, antiCrit, hp, maxHp,
                                    damageType, static_cast<int>(ePVPEntityType::Reserve), Camp, level});
    if (!role) return 0;
    auto& reserve = static_cast<PVPEntityReserve&>(*role);
    reserve.AppearEffectID = appearEffectID;
    reserve.PreshowDisappearEffectID = preshowDisappearEffectID;
    DatasInstance.AddReserveRole(reserve, reserve.Side());
    Logger::Log("AddReserveRole role id " + ToText(reserve.ID()));
    return reserve.ID();
}

void PVPController::SetSource(PVPEntity& from, PVPEntity& newAttr) {
    newAttr.Source = from.Source ? from.Source : Ref(&from);
}

bool PVPController::HandleAddHero(PVPEntity& entity) {
    return Enter(entity, Now());
}

bool PVPController::HandleAddOther(PVPEntity& entity) {
    const auto* bullet = AsKind<PVPEntityBullet>(&entity);
    const bool isBrokenOff =
        bullet && bullet->IsLaterShot && bullet->Owner && bullet->SouceSkill->IsBrokenOff(*bullet->Owner);
    if (isBrokenOff || IsFull(entity)) {
        BattleFactory::Dispose(entity);
        return true;
    }
    return Enter(entity, entity.Source ? entity.Source->Now() : Now());
}

// Effects count apart: a fight must go the same way when nobody watches it.
bool PVPController::IsFull(const PVPEntity& next) const {
    const int effects = DatasInstance.EffectCount, all = DatasInstance.mOthers.Count();
    const int count = next.Is(EntityKind::PVPEffect) ? effects : all - effects;
    return UtilBattle::IsFull(count, next, next.ConfigId);
}

bool PVPController::Enter(PVPEntity& entity, int now) {
    if (now < entity.AppearFrame) return false;
    DatasInstance.AddEntity(entity);
    if (IsRender) PVPRenderCtrl::Instance().Add(entity, DatasInstance);
    return true;
}

void PVPController::CheckAddDelayLogic() {
    DatasInstance.HeroDelayList.CheckLogic(Now());
    DatasInstance.OtherDelayList.CheckLogic(Now());
}

void PVPController::CheckDeleteLogic() {
    std::vector<PVPEntity*>& list = DatasInstance.DeleteList;
    for (std::size_t i = 0; i < list.size(); ++i) {
        PVPEntity& entity = *list[i];
        if (!entity.BaseData().IsDelete()) continue; // it was brought back to life at the last moment
        if (auto* hero = AsKind<PVPEntityRole>(&entity)) OnHeroDead(*hero);
        DeleteEntity(entity);
    }
    list.clear();
}

void PVPController::OnHeroDead(PVPEntityRole& hero) {
    PVPNotices::ToCtrl(ConstCtrl::PVPHeroDie, static_cast<int>(hero.Side()), hero.StationItem->Order + 1);
    CheckAddDelayLogic();
    if (hero.IsCanReborn()) DatasInstance.DeadRoleList.push_back(&hero);
    if (!hero.Is(EntityKind::PVPClone)) CheckReserveRoleBySide(hero.Side());
}

void PVPController::CheckReserveRoleBySide(eBattleSide side) {
    for (const auto& [id, hero] : DatasInstance.Heroes(side)) {
        if (hero->Is(EntityKind::PVPReserve) && !hero->IsDead()) return; // one at a time
    }
    std::vector<PVPEntityRole*>* waiting = DatasInstance.ReserveRoleDict.Find(side);
    if (!waiting || waiting->empty()) return;
    auto& reserve = static_cast<PVPEntityReserve&>(*waiting->front());
    reserve.IsInBattle = true;
    PVPRenderCtrl::Instance().PreshowHide(reserve, reserve.PreshowDisappearEffectID);
    waiting->erase(waiting->begin());
    reserve.InitFrame = Now();
    DatasInstance.AddDelayHeroEntity(reserve, 0);
}

void PVPController::DeleteEntity(PVPEntity& entity) {
    entity.OnGotDelete();
    PVPRenderCtrl::Instance().Remove(entity);
    DatasInstance.RemoveEntity(entity);
    entity.Clear(DatasInstance);
    // Heroes stay: they may come back, and scripts read them after the battle.
    if (!AsKind<PVPEntityRole>(&entity)) BattleFactory::Dispose(entity);
}

void PVPController::RebornDeadRole(PVPEntity* entity, float hpPercent, ISkillAdpator* sourceSkill) {
    if (!entity) return;
    BringBack(*entity, TruncToInt(static_cast<float>(entity->MaxHp()) * hpPercent), sourceSkill);
}

bool PVPController::BringBack(PVPEntity& entity, int hp, ISkillAdpator* sourceSkill) {
    std::vector<PVPEntity*>& dead = DatasInstance.DeadRoleList;
    const auto found = std::ranges::find(dead, &entity);
    if (found == dead.end()) return false;
    dead.erase(found);
    entity.SetReBornWithHp(hp, sourceSkill);
    DatasInstance.AddDelayHeroEntity(entity, 0);
    return true;
}

bool PVPController::IsReserveHeroInBattle(int id) const {
    const PVPEntityReserve* reserve = AsKind<PVPEntityReserve>(DatasInstance.Get(id));
    return reserve && reserve->IsInBattle;
}

Vec3 PVPController::GetRolePos(const PVPEntity& sourceEntity) {
    const Vec3 pos = sourceEntity.Position();
    const PVPComMove& move = *sourceEntity.MoveData();
    const float cellX = UtilGrid::GridSizeX, cellZ = UtilGrid::GridSizeY;
    const float xLimit = UtilGrid::CellToWorldX(static_cast<float>(UtilGrid::MaxCellX));
    const float zLimit = UtilGrid::CellToWorldY(static_cast<float>(UtilGrid::MaxCellY));
    const float ahead = sourceEntity.Side() == eBattleSide::Attack ? cellX : -cellX;
    for (float x = pos.x + 2 * ahead; x > -xLimit && (ahead > 0 || x < xLimit); x -= ahead) {
        for (float e = cellZ; pos.z + e <= zLimit || pos.z - e >= -zLimit; e += cellZ) {
            for (const float z : {pos.z + e, pos.z - e}) {
                if (std::abs(pos.z - z) > 1 && move.IsCanMoveTo(x, z)) return {x, 0, z};
            }
        }
    }
    return {};
}

} // namespace Orvan
