/*
 * Hangs bombs on an entity, limits how many of one look it carries, passes hits on to them and
 * spreads them out side by side. TryAddHitBomb makes a bomb and appends it to the list, which the
 * other methods then share. A bomb's place in that list decides its offset, so adding or removing
 * one shifts the others.
 */
#include "battle/pvp/entities/ComHitBomb.h"

#include <algorithm>

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(ComHitBomb)

namespace {

int ResOf(int bulletId) {
    const auto* row = Config::ConfigMgr::GetBulletConfig().GetItem(bulletId);
    return row ? row->res : 0;
}

// The bomb is handed to the battle before its config, source and skill are known; TryAddHitBomb
// must fill them in right after the return.
PVPEntityHitBomb* CreateEntityHitBomb(PVPEntity& sourceEntity, PVPEntity& targetEntity) {
    constexpr int kMode = 3; // hanging point
    auto* bomb = HeroFight().CreateEntity<PVPEntityHitBomb>();
    bomb->SetData(sourceEntity, kMode);
    bomb->ChaseTarget = &targetEntity;
    bomb->PlaceAt(targetEntity.Position(), HeroFight()); // it may explode in its first frame
    bomb->AimAt(targetEntity.Position());
    bomb->AttackData().AttackId = sourceEntity.ID();
    HeroFight().AddDelayOtherEntity(*bomb, 0);
    return bomb;
}

} // namespace

void ComHitBomb::TryAddHitBomb(PVPEntity& en, PVPEntity& target, PVPSkillBase& srcSkill,
                               const std::vector<int>& data) {
    // Must come before the length check, whose message reads data[0].
    if (data.empty()) return;
    constexpr std::size_t kLength = 4; // bullet, ally flag, level, maximum
    if (data.size() < kLength) return Logger::LogError("error bomb " + ToText(data[0]));
    // Bombs that are gone leave empty refs behind, which would still take up room in GetPosOffSet.
    std::erase_if(mHitBombList, [](const Ref<PVPEntityHitBomb>& bomb) { return !bomb; });
    // At the maximum the new bomb is dropped, and no older one makes way for it.
    if (CountBombById(data[0]) >= data[3]) return;
    PVPEntityHitBomb& bomb = *CreateEntityHitBomb(en, target);
    bomb.SetConfig(data);
    bomb.Source = &en;
    bomb.SouceSkill = KeepSkill(&srcSkill);
    bomb.AttackData().SkillId = srcSkill.SkillConfigId;
    mHitBombList.push_back(&bomb);
}

int ComHitBomb::CountBombById(int bulletId) const {
    const int res = ResOf(bulletId);
    // Compares models, so different bullet ids with the same res count towards one limit.
    return static_cast<int>(std::ranges::count_if(
        mHitBombList, [res](const Ref<PVPEntityHitBomb>& bomb) { return bomb && bomb->ModelId == res; }));
}

void ComHitBomb::OnGotHit(const PVPEntity& attackUnit, const PVPEntity& defenseUnit) {
    const bool isSameSide = attackUnit.Side() == defenseUnit.Side();
    // The loop walks the list itself, so TakeHit must not add or remove bombs of this carrier
    // before it returns.
    for (const Ref<PVPEntityHitBomb>& bomb : mHitBombList) {
        if (bomb && (bomb->IsAllyAccept || isSameSide)) bomb->TakeHit();
    }
}

void ComHitBomb::RemoveBomb(const PVPEntityHitBomb& bomb) {
    std::erase_if(mHitBombList, [&](const Ref<PVPEntityHitBomb>& other) { return other == &bomb; });
}

float ComHitBomb::GetPosOffSet(const PVPEntityHitBomb& hitBomb) const {
    const auto at = std::ranges::find_if(mHitBombList,
                                         [&](const Ref<PVPEntityHitBomb>& bomb) { return bomb == &hitBomb; });
    // A bomb that isn't in the list sits in the middle.
    if (at == mHitBombList.end()) return 0;
    const auto index = static_cast<float>(at - mHitBombList.begin());
    // Centres the row on the carrier: two bombs stand at -1 and 1, three at -2, 0 and 2.
    return PosGap * (index - static_cast<float>(mHitBombList.size() - 1) / 2);
}

} // namespace Orvan
