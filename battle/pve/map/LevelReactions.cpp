/*
 * Binds three reactions to their kinds through static entries at the end: a trigger action that
 * moves a monster to a birth point, one that sets a wall's hit points, and a buff that sets them
 * with a protecting value added. The entries hold factories, so the classes are reached through
 * their kind and stay private to this unit. Both ways to a wall's hit points share one helper,
 * which changes the wall first and then passes the result on to be shown.
 */
#include "battle/behaviour/states/PathStates.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffBase.h"
#include "battle/shared/buffs/BuffKinds.h"
#include "battle/shared/triggers/TriggerAction.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

// What skills and buffs do to the level itself: its monsters' places and its walls.

namespace {

// An empty list counts as 0, so an action without values looks up row 0 or sets 0 hit points.
float FirstOf(const std::vector<float>& values) {
    return values.empty() ? 0 : values.front();
}

// Entities that aren't end points are ignored. The value to show is read back from the wall after
// SetHp, so it follows what the wall holds and not what was asked for.
void SetWallHp(AttributeBase& entity, int hp) {
    auto* wall = AsKind<AttributeEndPoint>(&entity);
    if (!wall) return;
    wall->SetHp(hp);
    BattleProxy::Instance().Datas.EndPointsMgr.UpdateEndPointHp(wall->PathIndex,
                                                                static_cast<int>(wall->Hp()));
}

// Sends a monster to a birth point, from where it finds back to its path.
class MonsterJumpAction : public TriggerAction {
public:
    bool Run(AttributeBase& en, IBattleData&, AttributeBase*) override {
        auto* monster = AsKind<AttributeEntity>(&en);
        const auto* row = Config::ConfigMgr::GetMonsterGoTo().GetItem(TruncToInt(FirstOf(Values)));
        if (!monster || !row) return true;
        const Vec3 place = BattleProxy::Instance().Map.GetBirthPoint(row->gotoPos);
        // Both effects are created now, even when the jump itself is delayed.
        EffectCreation::CreateEffectAtPos(row->returnStartEffect, monster->PosCurrent());
        EffectCreation::CreateEffectAtPos(row->returnEndEffect, place);
        // The jump may run frames later, so it holds its own reference to the monster and copies
        // of the place and time, and checks again that the monster isn't deleted.
        const auto jump = [monster = Ref<AttributeEntity>(monster), place, seconds = row->standTime] {
            if (monster && !monster->IsDelete) OnRun(*monster, place, seconds);
        };
        if (row->delayTo <= 0) {
            jump();
        } else {
            BattleModel::Instance().RunFrame(UtilBattle::GetFrameByTime(row->delayTo), jump);
        }
        return true;
    }

private:
    static void OnRun(AttributeEntity& monster, const Vec3& place, float standSeconds) {
        StateKnock::PutAt(monster, place);
        monster.SetPosDst(place);
        // With a path, MoveTo comes first because NextPos is read after it; that position then
        // replaces the birth point as the destination. Without a path the birth point stays the
        // destination.
        if (monster.Forward && monster.Forward->AttackPaths) {
            monster.Forward->MoveTo(place, monster.Forward->AttackPaths->Id);
            monster.SetPosDst(monster.Forward->NextPos());
        }
        monster.SetStandTime(standSeconds);
    }
};

class EndPointSetHpAction : public TriggerAction {
public:
    bool Run(AttributeBase& en, IBattleData&, AttributeBase*) override {
        SetWallHp(en, TruncToInt(FirstOf(Values)));
        return true;
    }
};

// Sets the wall's hit points for good; a protecting buff adds its own.
class EndPointSetHp : public BuffBase {
public:
    using BuffBase::BuffBase;

    // The protecting value is added before the cut to a whole number: 50 of protection and data of
    // 200 set 250.
    void AddCalc(AttributeBase& entity, bool, IBattleData&) override {
        SetWallHp(entity, TruncToInt(entity.GetBuffValue(eAttribute::EndPointProtect) + data));
    }
};

template <class Action> std::unique_ptr<TriggerAction> MakeReaction(int) {
    return std::make_unique<Action>();
}

const TriggerAction::Entry gJump(eTriggerType::MonsterGoto, MakeReaction<MonsterJumpAction>);
const TriggerAction::Entry gSetHp(eTriggerType::EndPointHp, MakeReaction<EndPointSetHpAction>);
const BuffKinds::Entry gSetHpBuff(eAttribute::EndPointSetHp, BuffKinds::Make<EndPointSetHp>);

} // namespace

} // namespace Orvan
