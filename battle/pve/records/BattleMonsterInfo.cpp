/*
 * Copies the state of the attackers on the field into plain records, so that a reader going
 * through them by index sees the same values until InitData runs again.
 */
#include "battle/pve/records/BattleMonsterInfo.h"

#include "base/Number.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/IBattleViews.h"

namespace Orvan {

ORVAN_DEFINE(BattleMonsterInfo)

void BattleMonsterInfo::InitData() {
    RecordList.clear();
    const auto& attacks = BattleProxy::Instance().Datas.Attacks;
    for (int i = 0; i < attacks.Count(); ++i) {
        AttributeEnemy* monster = AsKind<AttributeEnemy>(attacks.GetIndex(i));
        // Dead monsters and other kinds of attackers are skipped, so an index in RecordList isn't
        // an index in Attacks.
        if (!monster || monster->IsStateDead()) continue;
        MonsterRecord& record = RecordList.emplace_back();
        record.Id = monster->ConfigId();
        record.Hp = monster->Hp();
        record.MaxHp = monster->MaxHp();
        // Hundredths as whole numbers, with the rest cut off: 3.456 becomes 345.
        record.PosX = TruncToInt(monster->PosCurrent().x * 100);
        record.PosZ = TruncToInt(monster->PosCurrent().z * 100);
        // Without a Forward the line and next index keep their 0, and so does the line when there
        // is no path.
        if (const ComForward* forward = monster->Forward.get()) {
            record.Line = forward->AttackPaths ? forward->AttackPaths->Id : 0;
            record.NextIndex = forward->NextAttackPathIndex;
        }
        record.AngleY = TruncToInt(IBattleViews::Get().GetEulerAngle(eHangingPoint::Turn, *monster));
    }
}

} // namespace Orvan
