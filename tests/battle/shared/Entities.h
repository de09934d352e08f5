/*
 * Builds entities for battle tests. Make has the factory create one and adds its bags; With and
 * WithHp then fill in attributes and can be chained, as both return the entity. The public fields
 * steer what the overrides answer. NoData serves steps that need battle data but look nobody up.
 */
#pragma once

#include "battle/shared/AttributeBase.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/buffs/ComBuff.h"

namespace Orvan {

// An entity with all its bags.
class TestEntity : public AttributeBase {
    ORVAN_LOCAL_TYPE(TestEntity, AttributeBase, "Test.Entity")

public:
    eBattleSide Side = eBattleSide::Attack;
    int PosIndex = 0;
    int Clock = -1; // its own, when it isn't negative

    using AttributeBase::AddKept;
    using AttributeBase::AddKind;
    using AttributeBase::mComBasicData;
    using AttributeBase::mTriggers;
    eBattleSide GetSide() const override { return Side; }
    int GetPosIndex() const override { return PosIndex; }
    eAnimationState AnimationState() const override { return eAnimationState::Idle; }
    int GetMyTimeNow() const override { return Clock < 0 ? AttributeBase::GetMyTimeNow() : Clock; }

    // The bags go in before the entity is handed out, because With and WithHp write straight into
    // them.
    static TestEntity& Make(int id = 0) {
        auto* entity = BattleFactory::Create<TestEntity>();
        entity->SetGeneralId(id);
        entity->AddKept(entity->mComBasicData);
        entity->AddKept(entity->mInts);
        entity->AddKept(entity->mBools);
        entity->AddKept(entity->_comBuff);
        return *entity;
    }

    // A value's own part and what buffs add to it.
    TestEntity& With(int key, float own, float buffs = 0) {
        // Leaving out buffs writes 0, so a second With for the same key also wipes the buff part
        // set earlier.
        GetBasicData()->SetData(key, own);
        GetBuff()->BasicAtt.SetData(key, buffs);
        return *this;
    }

    TestEntity& WithHp(std::int64_t hp, std::int64_t maxHp) {
        GetBasicData()->SetData(eAttribute::MaxHp, maxHp);
        SetHp(hp);
        return *this;
    }
};

struct NoData final : IBattleData {
    AttributeBase* GetEntity(int /*id*/) override { return nullptr; }
};

} // namespace Orvan
