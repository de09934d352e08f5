/*
 * Reads the state of heroes in the running fight and turns a failed lookup into 0 or false, so
 * callers need no null checks. Attributes are looked up by id with `Get`, buffs and states with
 * `GetRole`, and health by side and index through the fight's data itself.
 */
#include "battle/pvp/PVPHeroStatus.h"

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPComponents.h"
#include "battle/pvp/entities/PVPEntityRole.h"

namespace Orvan {

namespace {

constexpr eBattleSide SideOf(int side) {
    return static_cast<eBattleSide>(side);
}

} // namespace

float PVPHeroStatus::GetDataByID(int id, int attributeType) {
    const PVPEntity* entity = HeroFight().Get(id);
    return entity ? entity->GetBasicData(attributeType, 0) : 0;
}

float PVPHeroStatus::GetHpPercent(int side, int index) {
    return HeroFight().GetHpPercent(SideOf(side), index);
}

float PVPHeroStatus::GetCurHp(int side, int index) {
    return static_cast<float>(HeroFight().GetCurHp(SideOf(side), index));
}

float PVPHeroStatus::GetMaxHp(int side, int index) {
    return static_cast<float>(HeroFight().GetMaxHp(SideOf(side), index));
}

int PVPHeroStatus::GetRoleId(int side, int index) {
    const PVPEntity* role = HeroFight().GetRoleIncludeDelay(SideOf(side), index);
    // 0 stands for no hero, the same number that `PVPRoster::AddGenerals` returns when it makes
    // none.
    return role ? role->ID() : 0;
}

int PVPHeroStatus::GetExecutingBuffCount(int id) {
    const auto* hero = AsKind<PVPEntityRole>(HeroFight().GetRole(id));
    return hero ? hero->GetExecutingBuffCount() : 0;
}

int PVPHeroStatus::GetExecutingBuffLeftTime(int id, int index) {
    const auto* hero = AsKind<PVPEntityRole>(HeroFight().GetRole(id));
    // The time left is measured against the hero's own clock, not the fight's.
    return hero ? hero->GetExecutingBuffLeftTime(index, hero->Now()) : 0;
}

int PVPHeroStatus::GetExecutingBuffId(int id, int index) {
    const auto* hero = AsKind<PVPEntityRole>(HeroFight().GetRole(id));
    return hero ? hero->GetExecutingBuffId(index) : 0;
}

bool PVPHeroStatus::IsEntityBeKnocking(int id) {
    const PVPEntity* hero = HeroFight().GetRole(id);
    return hero && hero->KnockData().KnockFrames > 0;
}

bool PVPHeroStatus::IsEntityTurnSheep(int id) {
    const PVPEntity* hero = HeroFight().GetRole(id);
    // This is a count, so the answer stays true until it is back at 0.
    return hero && hero->SheepStateCount > 0;
}

} // namespace Orvan
