/*
 * Hits are added up under their skill id until CheckShowDamage hands the sum to DamageTextMgr as a
 * total. The record stays in the map with its damage at 0, ready for the next cast.
 */
#include "battle/hud/texts/SkillDamageTracker.h"

#include "battle/hud/texts/DamageTextMgr.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"

namespace Orvan {

ORVAN_DEFINE(SkillDamageTracker)

namespace {

constexpr int kPauseFrames = 45; // rendered ones

} // namespace

void SkillDamageTracker::AddSkillDamage(int skillId, int damage, const Vec3& _pos) {
    // Hits of 30 and 50 leave a sum of 80 at the place of the second.
    DamageRecord& record = DictSkillDamage[skillId];
    record.Damage += damage;
    record.pos = _pos;
}

void SkillDamageTracker::CheckShowDamage(int skillId, bool pause) {
    DamageRecord* found = DictSkillDamage.Find(skillId);
    if (!found || found->Damage <= 0) return;
    const DamageRecord record = *found;
    found->Damage = 0;
    DamageTextMgr::Instance().ShowDamage(record.pos, record.Damage,
                                         pause ? eDamageTextType::TotalPlus : eDamageTextType::Total);
    if (!pause) return;
    BattleController::Instance().PauseBattle();
    // The lambda keeps the battle's number by value. If Clear has raised sBattle from 3 to 4
    // meanwhile, the callback of battle 3 leaves the pause of battle 4 alone.
    Gamer::Get<CompTimer>()->RunFrame(kPauseFrames, [battle = sBattle](const Value&) {
        if (battle == sBattle) BattleProxy::Instance().SetIsPause(false);
    });
}

void SkillDamageTracker::ClearSkillDamage(int skillId) {
    if (DamageRecord* record = DictSkillDamage.Find(skillId)) record->Damage = 0;
}

} // namespace Orvan
