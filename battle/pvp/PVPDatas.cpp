#include "battle/pvp/PVPDatas.h"

#include <algorithm>

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPSettings.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/events/PVPNotices.h"
#include "battle/pvp/grid/PVPStation.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "core/log/Logger.h"
#include "core/util/UtilMath.h"

namespace Orvan {

namespace {

eAutoIdKey IdKeyOf(const PVPEntity& entity) {
    if (entity.Is(EntityKind::PVPRole) || entity.Is(EntityKind::PVPBullet)) return eAutoIdKey::General;
    return entity.Is(EntityKind::PVPArtifactSkill) ? eAutoIdKey::Artifact : eAutoIdKey::Effect;
}

template <class List> PVPEntity* FindById(const List& list, int id) {
    const auto found = std::ranges::find_if(list, [&](const auto* entity) { return entity->ID() == id; });
    return found == list.end() ? nullptr : *found;
}

} // namespace

void PVPDatas::Init(PVPEntity& entity) {
    entity.Init();
    entity.SetGeneralId(GenerateId(IdKeyOf(entity)));
}

int PVPDatas::GenerateId(eAutoIdKey key) {
    const int* last = autoKeyToIds.Find(key);
    return autoKeyToIds.Set(key, (last ? *last : static_cast<int>(key)) + 1);
}

void PVPDatas::AddEntity(PVPEntity& entity) {
    if (entity.Now() == 0) entity.SetNow(Now());
    entity.IsAway = false;
    const int id = entity.ID();
    if (entity.Category != eEntityCategory::Generals) {
        if (mOthers.ContainsKey(id)) {
            Logger::LogError("error id mOthers " + ToText(id));
        } else {
            mOthers.Add(entity);
            EffectCount += entity.Is(EntityKind::PVPEffect);
        }
    } else {
        const bool isDefense = entity.Side() == eBattleSide::Defense;
        PVPHeroes& heroes = isDefense ? DefenseGenerals : AttackGenerals;
        if (heroes.Contains(id)) {
            Logger::LogError((isDefense ? "error id DefenseGenerals " : "error id attack ") + ToText(id));
        } else {
            heroes.Add(id, &entity);
        }
    }
    entity.OnEntityCreate(*this);
}

void PVPDatas::RemoveEntity(PVPEntity& entity) {
    entity.IsAway = true;
    if (entity.Category != eEntityCategory::Generals) {
        mOthers.Remove(entity);
        EffectCount -= entity.Is(EntityKind::PVPEffect);
    } else {
        (entity.Side() == eBattleSide::Defense ? DefenseGenerals : AttackGenerals).Remove(entity.ID());
    }
}

// A frame that has failed leaves the list for the next one, in which its entities ask again.
void PVPDatas::AddDelete(PVPEntity& entity) {
    if (std::ranges::find(DeleteList, &entity) == DeleteList.end()) DeleteList.push_back(&entity);
}

void PVPDatas::AddDelayHeroEntity(PVPEntity& entity, int delayTime) {
    entity.AppearFrame = Now() + delayTime;
    HeroDelayList.AddByAppearFrame(entity);
}

void PVPDatas::AddDelayOtherEntity(PVPEntity& entity, int delayTime) {
    entity.AppearFrame = delayTime + (entity.Source ? entity.Source->Now() : Now());
    OtherDelayList.AddByAppearFrame(entity);
}

void PVPDatas::SetEntityDelayTime(int id, int delayTime) {
    for (EntityQueue* queue : {&HeroDelayList, &OtherDelayList}) {
        AttributeBase* entity = queue->GetEntityById(id);
        if (!entity) continue;
        queue->Remove(*entity);
        entity->AppearFrame = Now() + delayTime;
        queue->AddByAppearFrame(*entity);
        return;
    }
}

PVPElf& PVPDatas::TryGetElf(eBattleSide side) {
    if (PVPElf* elf = GetElf(side)) return *elf;
    PVPElf* elf = CreateEntity<PVPElf>();
    elf->Init(*this);
    elf->BaseData().Side = side;
    return *_dictElf.Set(side, elf);
}

PVPEntity* PVPDatas::Get(int id) const {
    if (PVPEntity* hero = GetRole(id)) return hero;
    if (PVPEntity* other = mOthers.TryGet(id)) return other;
    for (const auto& [side, caster] : mArtifactSkillDic) {
        if (caster->ID() == id) return caster;
    }
    for (const auto& [side, elf] : _dictElf) {
        if (elf->ID() == id) return elf;
    }
    if (God && God->ID() == id) return God;
    if (PVPEntity* dead = FindById(DeadRoleList, id)) return dead;
    for (const auto& [side, roles] : ReserveRoleDict) {
        if (PVPEntity* role = FindById(roles, id)) return role;
    }
    return GetEntityByDelay(id);
}

AttributeBase* PVPDatas::GetEntity(int id) {
    return Get(id);
}

PVPEntity* PVPDatas::GetRole(int id) const {
    PVPEntity* const* hero = AttackGenerals.Find(id);
    if (!hero) hero = DefenseGenerals.Find(id);
    return hero ? *hero : nullptr;
}

PVPEntity* PVPDatas::GetEntityByDelay(int id) const {
    AttributeBase* entity = HeroDelayList.GetEntityById(id);
    if (!entity) entity = OtherDelayList.GetEntityById(id);
    return static_cast<PVPEntity*>(entity);
}

PVPEntity* PVPDatas::GetRoleIncludeDelay(eBattleSide side, int index) const {
    const auto isThere = [&](const PVPEntity& entity) {
        return entity.Side() == side && entity.PosIndex == index && !entity.Is(EntityKind::PVPClone);
    };
    for (const auto& [id, hero] : Heroes(side)) {
        if (isThere(*hero)) return hero;
    }
    if (AttributeBase* hero = HeroDelayList.GetEntityBySideAndPosIndex(static_cast<int>(side), index)) {
        return static_cast<PVPEntity*>(hero);
    }
    for (const auto& [key, roles] : ReserveRoleDict) {
        for (PVPEntityRole* role : roles) {
            if (isThere(*role)) return role;
        }
    }
    return nullptr;
}

const PVPHeroes& PVPDatas::Heroes(eBattleSide side) const {
    return side == eBattleSide::Attack ? AttackGenerals : DefenseGenerals;
}

const PVPHeroes& PVPDatas::Partners(const PVPEntity& entity) const {
    return entity.Side() == eBattleSide::Defense ? DefenseGenerals : AttackGenerals;
}

const PVPHeroes& PVPDatas::Opponents(const PVPEntity& entity) const {
    return entity.Side() == eBattleSide::Defense ? AttackGenerals : DefenseGenerals;
}

float PVPDatas::GetHpPercent(eBattleSide side, int index) const {
    PVPEntity* hero = GetRoleIncludeDelay(side, index);
    return hero && !hero->IsDead() ? hero->GetHpRatio() : 0;
}

int PVPDatas::GetCurHp(eBattleSide side, int index) const {
    PVPEntity* hero = GetRoleIncludeDelay(side, index);
    return hero ? static_cast<int>(hero->Hp()) : 0;
}

int PVPDatas::GetMaxHp(eBattleSide side, int index) const {
    const PVPEntity* hero = GetRoleIncludeDelay(side, index);
    return hero ? static_cast<int>(hero->MaxHp()) : 0;
}

int PVPDatas::GetReserveCount(eBattleSide side) const {
    const auto* roles = ReserveRoleDict.Find(side);
    return roles ? static_cast<int>(roles->size()) : 0;
}

int PVPDatas::GetRealPartnerCount(const PVPHeroes& heroes, bool isIncludeReserve) const {
    int count = 0;
    for (const auto& [id, hero] : heroes) {
        const bool isLeftOut =
            hero->Is(EntityKind::PVPClone) || (isIncludeReserve && hero->Is(EntityKind::PVPReserve));
        count += !isLeftOut;
    }
    return count;
}

int PVPDatas::GetCampCountByBattleSide(eBattleSide side, int camp) const {
    int count = 0;
    for (const auto& [id, hero] : Heroes(side))
        count += hero->GetCamp() == camp;
    return count;
}

bool PVPDatas::IsNobodyAlive(const PVPHeroes& heroes) {
    for (const auto& [id, hero] : heroes) {
        if (!hero->IsDead()) return false;
    }
    return true;
}

bool PVPDatas::IsHasUndeadAlly(const PVPEntity& entity) const {
    for (const auto& [id, hero] : Partners(entity)) {
        if (hero != &entity && !hero->IsDead()) return true;
    }
    return false;
}

std::vector<PVPEntity*> PVPDatas::GetAllyInRange(const PVPEntity& entity, float radius) const {
    std::vector<PVPEntity*> allies;
    for (const auto& [id, hero] : Partners(entity)) {
        if (hero->IsDead()) continue;
        const float distance = UtilMath::PointDistanceIgnoreY(hero->Position(), entity.Position());
        if (distance <= radius) allies.push_back(hero);
    }
    return allies;
}

Vec3 PVPDatas::GetCenterPos(const PVPEntity* atk, eEffectChaseType chaseType) const {
    if (!atk) {
        Logger::LogError("没有攻击者");
        return {};
    }
    std::vector<Vec3> points;
    const bool isOwn = chaseType == eEffectChaseType::SameSideCenter;
    for (const auto& [id, hero] : isOwn ? Partners(*atk) : Opponents(*atk))
        points.push_back(hero->Position());
    return points.empty() ? atk->Position() : UtilMath::GetCenterForPoints(points);
}

int PVPDatas::RemainingBattleFrame() const {
    return StartBattleFrame + ConstPVP::PVPBattleMaxFrame - BattleModel::Instance().UINow;
}

void PVPDatas::AddEnergyForAtkSide(int count) {
    EnergyForAtkSide = std::clamp(EnergyForAtkSide + count, 0, ConstPVP::MaxEnergyCount);
    PVPNotices::ToView(ConstView::OnEnergyChange);
}

void PVPDatas::AddEnergyForDefSide(int count) {
    EnergyForDefSide = std::clamp(EnergyForDefSide + count, 0, ConstPVP::MaxEnergyCount);
}

void PVPDatas::UseEnergyForAtkSide(int count) {
    EnergyForAtkSide -= count;
    PVPNotices::ToView(ConstView::OnEnergyChange);
}

void PVPDatas::CheckEnergyRecover() {
    const auto isDue = [](int energy, int& ticks, float rate) {
        if (energy >= ConstPVP::MaxEnergyCount) {
            ticks = 0;
            return false;
        }
        if (rate * static_cast<float>(PVPController::ENERGY_RECOVER_FRAMES) > static_cast<float>(++ticks)) {
            return false;
        }
        ticks = 0;
        return true;
    };
    if (isDue(EnergyForAtkSide, AtkEnergyTickCount, AtkEnergyTotalFrameRate)) AddEnergyForAtkSide(1);
    if (isDue(EnergyForDefSide, DefEnergyTickCount, DefEnergyTotalFrameRate)) AddEnergyForDefSide(1);
}

void PVPDatas::UpdateLogic() {
    BattleModel& clock = BattleModel::Instance();
    clock.AddTime();
    if (!PVPHalfPauseMgr::IsAnyHalfPausingNow()) {
        CheckEnergyRecover();
        clock.AddUITime();
    }
    Record.Update(*this);
    for (const PVPHeroes* heroes : {&AttackGenerals, &DefenseGenerals}) {
        for (const auto& [id, hero] : *heroes) {
            hero->UpdateLogic(*this);
            HandleTrigger(*hero);
        }
    }
    const int others = mOthers.Count(); // those that join meanwhile wait
    for (int i = 0; i < others; ++i)
        mOthers.GetIndex(i)->UpdateLogic(*this);
    for (const auto& [side, caster] : mArtifactSkillDic)
        caster->UpdateLogic(*this);
    for (const auto& [side, elf] : _dictElf)
        elf->UpdateLogic(*this);

    for (const PVPHeroes* heroes : {&AttackGenerals, &DefenseGenerals}) {
        for (const auto& [id, hero] : *heroes)
            hero->BaseData().Sync();
    }
    for (int i = 0; i < mOthers.Count(); ++i)
        mOthers.GetIndex(i)->BaseData().Sync();
    if (God) God->UpdateLogic(*this);
}

void PVPDatas::HandleTrigger(PVPEntity& hero) {
    constexpr int kMax = 1000; // reactions that cause each other without end
    for (int i = 0; !hero.TriggerQueue.empty(); ++i) {
        if (i == kMax) {
            Logger::LogError("too many triggers " + ToText(hero.ID()));
            hero.TriggerQueue.Clear();
            return;
        }
        IBattleTrigger& trigger = *hero.TriggerQueue.Dequeue();
        if (CompTrigger* triggers = hero.GetComp<CompTrigger>()) triggers->Run(hero, *this, trigger);
    }
}

void PVPDatas::RecordFinalDamage(PVPEntity& attacker) {
    FinalAttackAtkEntity = &attacker;
}

void PVPDatas::NotifyEntityDead(PVPEntity& dead) {
    for (const auto& [id, hero] : AttackGenerals) {
        if (!hero->IsDead()) hero->SkillData()->OnEntityDead(dead, *this);
    }
    for (const auto& [id, hero] : DefenseGenerals)
        hero->SkillData()->OnEntityDead(dead, *this);
}

void PVPDatas::Clear() {
    mComTimer.Clear();
    Record.Clear();
    autoKeyToIds.Clear();
    AttackGenerals.Clear();
    DefenseGenerals.Clear();
    HeroDelayList.Clear();
    OtherDelayList.Clear();
    mOthers.Clear();
    EffectCount = 0;
    DeleteList.clear();
    DeadRoleList.clear();
    ReserveRoleDict.Clear();
    mArtifactSkillDic.Clear();
    _dictElf.Clear();
    God = nullptr;
    ClearFinalDamage();
    mMap.Clear();
    EnergyForAtkSide = EnergyForDefSide = AtkEnergyTickCount = DefEnergyTickCount = 0;
    AtkEnergyTotalFrameRate = DefEnergyTotalFrameRate = 1;
    CowardHeroList.clear();
    BattleFactory::Clear(PVPEntity::StaticType());
    PVPSettings::Reload();
    PVPStation::Reload();
}

} // namespace Orvan
