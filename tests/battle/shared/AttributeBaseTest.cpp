/*
 * Checks how an entity joins its own values with those of its buffs, and how HP, shields, states,
 * change flags and triggers behave on that ground. Entities are made by TestEntity::Make and
 * filled through With, which takes the key, the entity's own value and the part of the buffs. The
 * factory is cleared after each test, before the kernel is torn down.
 */
#include <gmock/gmock.h>

#include "Entities.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComMotion.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class AttributeBaseTest : public KernelFixture {
protected:
    void TearDown() override {
        BattleFactory::Clear();
        KernelFixture::TearDown();
    }
};

TEST_F(AttributeBaseTest, HealsAndHurtsAsItsValuesAllow) {
    struct Case {
        const char* what;
        int key;
        float buff;
        // What AddHp is given, what it returns and the HP left. The returned value is not cut to
        // the limits: 200 on top of 50 returns 200, while the HP stop at 150.
        std::int64_t change, applied, hp;
        bool fromSelf;
    };
    constexpr int none = eAttribute::Null;
    for (const Case& c : {
             Case{"damage", none, 0, -30, -30, 20, false},
             Case{"deadly damage", none, 0, -80, -80, 0, false},
             Case{"a heal up to the top", none, 0, 200, 200, 150, false},
             Case{"a heal that hurts", eAttribute::HealChangeToDamage, 2, 10, -20, 30, false},
             Case{"a weakened heal", eAttribute::AntiHeal, 50, 101, 51, 101, false},
             Case{"more than the whole heal", eAttribute::AntiHeal, 150, 10, 0, 50, false},
             Case{"a heal by another", eAttribute::AntiHealOther, 1, 10, 0, 50, false},
             Case{"a heal by itself", eAttribute::AntiHealOther, 1, 10, 10, 60, true},
         }) {
        SCOPED_TRACE(c.what);
        TestEntity& entity = TestEntity::Make(7).WithHp(50, 150).With(c.key, 0, c.buff);
        entity.AddKind(EntityKind::PVPEntity);
        entity.AddComp<PVPComAttack>()->AttackId = 8;
        EXPECT_EQ(entity.AddHp(c.change, nullptr, c.fromSelf), c.applied);
        EXPECT_EQ(entity.Hp(), c.hp);
        EXPECT_EQ(entity.IsDead(), c.hp == 0);
        EXPECT_EQ(entity.TipQueue.size(), c.key == eAttribute::HealChangeToDamage ? 1u : 0u);
    }
}

TEST_F(AttributeBaseTest, LargeHpStaysExact) {
    // Too large for 32 bits, and a float could not hold its last digit. Any rounding on the way
    // would miss the single point that has to be left.
    constexpr std::int64_t hp = 3'000'000'001;
    TestEntity& boss = TestEntity::Make().WithHp(hp, hp);
    boss.AddHp(-(hp - 1), nullptr, false);
    EXPECT_EQ(boss.Hp(), 1);
    EXPECT_FALSE(boss.IsDead());
    boss.AddHp(-boss.Hp(), nullptr, false);
    EXPECT_TRUE(boss.IsDead());
    // Healing returns 0 here; only the rebirth below brings the HP back.
    EXPECT_EQ(boss.AddHp(5, nullptr, false), 0) << "the dead don't heal";
    boss.SetReBornWithHp(5, nullptr);
    EXPECT_FALSE(boss.IsDead());
    EXPECT_EQ(boss.Hp(), 5);
}

TEST_F(AttributeBaseTest, HpSinksWithItsLimit) {
    TestEntity& entity = TestEntity::Make().With(eAttribute::MaxHp, 100, 50);
    entity.SetHp(150);
    EXPECT_EQ(entity.Hp(), 150);
    entity.With(eAttribute::MaxHp, 100, 0);
    EXPECT_EQ(entity.Hp(), 100);
    // The limit is 150 again, but the HP lost when it sank don't come back with it.
    entity.With(eAttribute::MaxHp, 100, 50);
    EXPECT_EQ(entity.Hp(), 100);
}

TEST_F(AttributeBaseTest, NoHpFallBelowZero) {
    // The limit comes to -40, and the HP still read 0.
    TestEntity& tower = TestEntity::Make().With(eAttribute::MaxHp, 0, -40); // a debuff on one without any
    EXPECT_EQ(tower.Hp(), 0);
    TestEntity& wall = TestEntity::Make().WithHp(30, 30);
    wall.SetHp(-3);
    EXPECT_EQ(wall.Hp(), 0);
    EXPECT_EQ(TestEntity::Make().WithHp(-1, -1).Hp(), -1) << "a ground area that nothing hurts";
}

TEST_F(AttributeBaseTest, CombinesOwnAndBuffValues) {
    TestEntity& entity = TestEntity::Make();
    const auto with = [&](int key, float own, float buffs) -> TestEntity& {
        return entity.With(key, own, buffs);
    };
    // Both parts are cut to whole numbers before they are added: 10 + 2 is 12, while 10.9 + 2.9
    // would give 13. The results below stay from 0 up for attack and defence, and up to 100 for
    // defence.
    EXPECT_EQ(with(eAttribute::PhysicalAttack, 10.9f, 2.9f).PhysicalAttack(), 12);
    EXPECT_EQ(with(eAttribute::PhysicalAttack, 10, -20).PhysicalAttack(), 0);
    EXPECT_EQ(with(eAttribute::PhysicalDefense, 80, 50).PhysicalDefense(), 100);
    EXPECT_EQ(with(eAttribute::MagicDefense, 10, -20).MagicDefense(), 0);
    EXPECT_EQ(with(eAttribute::AttackSpeed, 1, 0.5f).AttackSpeed(), 1.5f);
    EXPECT_TRUE(entity.IsCanFireEntity());
    EXPECT_FALSE(with(eAttribute::PVEIsCanFireEntity, 0, -1).IsCanFireEntity());
    EXPECT_TRUE(entity.IsHurtable());
    EXPECT_FALSE(with(eAttribute::Invincible, 0, 1).IsHurtable());
    EXPECT_EQ(entity.GetCamp(), 1);

    // A buff of -1 takes away the whole speed, yet 0.1 remains; only the stun brings it to 0. The
    // speed is worked out in CalAttribute, so that has to run after each change.
    with(eAttribute::MoveSpeed, 4, -1).CalAttribute();
    EXPECT_FLOAT_EQ(entity.MoveSpeed(), 0.1f);
    with(eAttribute::Stunning, 0, 1).CalAttribute();
    EXPECT_TRUE(entity.IsStunning());
    EXPECT_EQ(entity.MoveSpeed(), 0);
}

TEST_F(AttributeBaseTest, KeepsUsualAndRareKeys) {
    TestEntity& entity = TestEntity::Make();
    // Takes in neighbouring, far and negative keys. A stored 0 or false has to be told from a
    // missing value, which is why the defaults passed in are 9 and true.
    for (const int key : {0, 1, 232, 233, 500, 50000, -1}) {
        SCOPED_TRACE(key);
        EXPECT_EQ(entity.GetBasicData(key, 9), 9);
        entity.SetBasicData(key, 0);
        EXPECT_EQ(entity.GetBasicData(key, 9), 0);
        EXPECT_TRUE(entity.GetBoolData(key, true));
        entity.SetBoolData(key, false);
        EXPECT_FALSE(entity.GetBoolData(key, true));
        entity.SetIntData(key, key);
        EXPECT_EQ(entity.GetIntData(key, 9), key);
    }
    EXPECT_EQ(entity.GetBasicData()->Count(), 7);
    entity.IsDelete = true;
    entity.SetIntData(1, 5);
    // Key 1 still holds the 1 from the loop, as the 5 was refused, whereas the basic value now
    // falls back to the default.
    EXPECT_EQ(entity.GetIntData(1, 9), 1) << "who goes takes no more states";
    EXPECT_EQ(entity.GetBasicData(1, 9), 9);
}

TEST_F(AttributeBaseTest, ShieldsGrowAndBreak) {
    TestEntity& entity = TestEntity::Make();
    entity.AddDamageShield(30);
    EXPECT_EQ(entity.DamageShield(), 30);
    // The maximum stands one above the shield that was added, and returns to 1 when the shield
    // breaks.
    EXPECT_EQ(entity.MaxDamageShield(), 31);
    entity.AddDamageShield(-40);
    EXPECT_EQ(entity.DamageShield(), 0);
    EXPECT_EQ(entity.MaxDamageShield(), 1);
}

TEST_F(AttributeBaseTest, TellsOnceThatAValueHasChanged) {
    TestEntity& entity = TestEntity::Make().WithHp(5, 5);
    EXPECT_FALSE(entity.IsModifyHp());
    entity.AddHp(-1, nullptr, false);
    entity.SetBuffData(eAttribute::AttackSpeed, 1);
    EXPECT_TRUE(entity.IsModifyHp());
    // Asking clears the flag, so the second call says no. The flag of the attack speed is kept
    // apart and is still set.
    EXPECT_FALSE(entity.IsModifyHp());
    EXPECT_TRUE(entity.IsAttackSpeedChanged());
}

TEST_F(AttributeBaseTest, StandsStillForAWhile) {
    BattleModel::Instance().Now = 10;
    TestEntity& entity = TestEntity::Make();
    // 0.1 s is 3 frames, so from frame 10 the entity stands through 12 and is free at 13.
    entity.SetStandTime(0.1f);
    const ComDelayIdle& idle = *entity.GetComp<ComDelayIdle>();
    EXPECT_TRUE(idle.IsStand(12));
    EXPECT_FALSE(idle.IsStand(13));
    // The model is shared by the whole process, so the frame set above must not reach other tests.
    BattleModel::Instance().Clear();
}

// Reports whom it runs for.
struct Shout : IBattleTrigger {
    void Run(AttributeBase& en, IBattleData& /*datas*/, AttributeBase* argument) override {
        heard.push_back(en.ID());
        if (argument) heard.push_back(argument->ID());
    }

    // Static, because triggers are added by type and the test holds no instance that it could ask.
    static inline std::vector<int> heard;
};

TEST_F(AttributeBaseTest, TriggersReachWhoListens) {
    NoData datas;
    TestEntity &one = TestEntity::Make(1), &two = TestEntity::Make(2);
    one.AddTrigger<Shout>(); // has no place for it
    one.SendTrigger<Shout>(datas);
    // From here on the first entity can keep triggers. Adding Shout twice still makes it run once,
    // or 1 and 2 would be heard twice; the second entity has room but no listener, and after the
    // removal the first is silent too.
    one.AddKept(one.mTriggers);
    two.AddKept(two.mTriggers);
    one.AddTrigger<Shout>();
    one.AddTrigger<Shout>();
    one.SendTrigger<Shout>(datas, &two);
    two.SendTrigger<Shout>(datas);
    one.RemoveTrigger<Shout>();
    one.SendTrigger<Shout>(datas);
    EXPECT_THAT(Shout::heard, ElementsAre(1, 2));
}

} // namespace
} // namespace Orvan
