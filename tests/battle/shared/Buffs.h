/*
 * Gives the buff tests a battle with nothing to show, and a fixture that makes entities and runs
 * frames. Creating a battle double makes it the running one through IBattle::Running. The fixture
 * itself is the IBattleData that the buff calls take, and finds entities by id. A test loads its
 * rows, makes entities, adds buffs and calls Run, then reads the result from the entity or from
 * the public fields of the double.
 */
#pragma once

#include <gtest/gtest.h>

#include "Entities.h"
#include "battle/shared/buffs/Buff.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/shared/skills/SkillBase.h"
#include "support/KernelFixture.h"
#include "support/UseRows.h"

namespace Orvan {

struct TestSkill : SkillBase {
    explicit TestSkill(int id, AttributeBase* source = nullptr) : SkillBase(id), source(source) {}
    bool IsShowNormalBuffTip() const override { return true; }
    AttributeBase* GetSource() const override { return source; }
    eAttackDamageType GetDamageType() const override { return eAttackDamageType::PhysicalAttack; }
    int GetRealProbability() const override { return Probability; }

    // Not owned: the entity has to be there for as long as the skill is asked for it.
    AttributeBase* source;
};

// A battle of one kind or the other in which a hit deals 100 and nothing is shown.
template <class Kind> class TestBattle : public Kind {
public:
    // The battle created last is the running one. Its destructor leaves none running, not the one
    // before, so a second battle has to be the last that a test needs.
    TestBattle() { IBattle::Running = this; }
    virtual ~TestBattle() { IBattle::Running = nullptr; }

    std::vector<std::pair<int, int>> kills; // who, whom
    int effects = 0;                        // shown now
    SkillHolder* skills = nullptr;

    SkillHolder* GetSkills(AttributeBase&) override { return skills; }
    int GetHitDamage(eAttackDamageType, AttributeBase&, AttributeBase&) override { return 100; }

    void DamageByBuff(const Buff& buff, AttributeBase& owner, int damage, bool) override {
        // Death is compared before and after the hit, so that a hit on the dead isn't counted as
        // another kill.
        const bool wasDead = owner.IsDead();
        owner.AddHp(-damage, buff.SourceSkill.get(), false);
        if (!wasDead && owner.IsDead()) kills.emplace_back(buff.SourceAttr->ID(), owner.ID());
    }

    void AddHpByBuff(const Buff&, AttributeBase& owner, int amount) override {
        owner.AddHp(amount, nullptr, false);
    }
    void ShowBuffEffect(Buff& buff, int, AttributeBase&, AttributeBase&) override {
        ++effects;
        // Serves as the handle of the effect and as the 1 that HideBuffEffect takes off the count.
        buff.EffectId = 1;
    }
    // The exchange takes the id off the count and sets it to 0, so hiding the same buff twice
    // changes nothing the second time.
    void HideBuffEffect(Buff& buff, AttributeBase&) override { effects -= std::exchange(buff.EffectId, 0); }
    void PlayEffect(int, AttributeBase&, ISkillAdpator*) override {}
    void PlayAnimation(AttributeBase&, const std::string&) override {}
    std::shared_ptr<void> DrawLine(AttributeBase&, AttributeBase&, int) override { return nullptr; }
    void ShowShape(AttributeBase&) override {}
    void RecoverShape(AttributeBase&) override {}
};

class TestTowers : public TestBattle<ITowerBattle> {
public:
    bool IsImmune(AttributeBase&, int) override { return false; }
    void SetAnimation(AttributeBase&, int) override {}
    bool IsFrozenEnd(AttributeBase&) override { return false; }
    void SetReverseForward(AttributeBase&, bool) override {}
    void ClearSkillCD(AttributeBase&, int) override {}
    void AddSkillEnergy(AttributeBase&, float, bool) override {}
    void EnterAttackSpeedBuff(AttributeBase&, float) override {}
    void ExitAttackSpeedBuff(AttributeBase&, float) override {}
    bool InterruptSkill(AttributeBase&) override { return false; }
    void EnterShapeShift(AttributeBase&, int id) override { shape = id; }
    void ExitShapeShift(AttributeBase&) override { shape = 0; }
    // The id entered last, 0 after an exit. It keeps no stack, so a shape below another has to be
    // entered again.
    int shape = 0;
};

class TestHeroes : public TestBattle<IHeroBattle> {
public:
    Entities heroes; // of both sides
    // Keyed by the target id of an effect row. GetTargets looks it up with [], so an id that was
    // not set gives an empty list.
    std::map<int, Entities> targets;
    float rate = 1;

    Entities GetHeroes(eBattleSide side) override {
        Entities own;
        std::copy_if(heroes.begin(), heroes.end(), std::back_inserter(own),
                     [=](AttributeBase* hero) { return hero->GetSide() == side; });
        return own;
    }

    // Answers with the camp number itself, so the camp asked for also sets the count.
    int GetCampCount(eBattleSide, int camp) override { return camp; }
    Entities GetTargets(AttributeBase&, int targetId) override { return targets[targetId]; }
    std::unique_ptr<IBattleCondition> GetConditions(const std::vector<int>&) override { return nullptr; }
    int SideEnergy(eBattleSide) override { return energy; }
    // Both sides share one store, kept from 0 to 10: adding 4 to 8 gives 10.
    void AddSideEnergy(eBattleSide, int count) override { energy = std::clamp(energy + count, 0, 10); }
    int energy = 0;
    // A reference, so a buff changes the rate in place and has to put it back itself. The side
    // makes no difference here.
    float& SideEnergyRate(eBattleSide) override { return rate; }
    void DecreaseActiveSkillCD(AttributeBase&, float) override {}
    void ResetActiveSkillCD(AttributeBase&) override {}
    std::function<void()> ChangeSkills(AttributeBase&, const std::vector<int>& ids) override {
        // The undo puts back the whole list of that moment. From {7}, a change to {1} and then to
        // {2} gives undos that hold {7} and {1}, so running them out of order ends with the wrong
        // list. They point to this battle and must not outlive it.
        return [this, old = std::exchange(skills, ids)] { skills = old; };
    }
    std::vector<int> skills;
    void ResetFear(AttributeBase&) override {}
    void RefreshPauseState(AttributeBase&) override {}
    void ChangeModel(AttributeBase&, const std::string& id) override { // a second one isn't shown
        // To show another model, RecoverShape has to be called first.
        if (model.empty()) model = id;
    }
    void RecoverShape(AttributeBase&) override { model.clear(); }
    std::string model;
    void MoveBeside(AttributeBase&, AttributeBase&) override {}
    void Push(AttributeBase&, AttributeBase&, const Config::ConfigItemCfgTriggerEffect&) override {}
    void RebornDeadRole(AttributeBase&, float, ISkillAdpator*) override {}
};

// Entities with buffs, and the clock that runs them.
class BuffFixture : public KernelFixture, public IBattleData {
protected:
    // Groups 31 to 33, 999998 and 999999 get the same stacking type 3, so what sets them apart has
    // to come from the group id or the buff row.
    void SetUp() override {
        KernelFixture::SetUp();
        // One stacking group for each rule.
        UseRows<Config::ConfigCfgBuffRule>(
            R"({1:{"type":1},2:{"type":2},3:{"type":3},4:{"type":4},5:{"type":5},6:{"type":6},
                31:{"type":3},32:{"type":3},33:{"type":3},999998:{"type":3},999999:{"type":3}})");
    }

    void TearDown() override {
        // Pending timers are dropped first, so that none is left to reach an entity that is gone.
        BattleModel::Instance().Clear();
        BattleFactory::Clear();
        entities.clear();
        KernelFixture::TearDown();
    }

    static void UseBuffs(std::string_view json) { UseRows<Config::ConfigCfgBuff>(json); }

    TestEntity& MakeEntity() {
        // Ids start at 1 and follow the list: entity n sits at index n - 1, which GetEntity relies
        // on. Entries must not be taken out or reordered.
        TestEntity& entity = TestEntity::Make(static_cast<int>(entities.size()) + 1);
        entity.AddKept(entity.mTriggers);
        entity.GetBasicData()->SetData(eAttribute::MoveSpeed, 3);
        entity.WithHp(1000, 1000).CalAttribute();
        entities.push_back(&entity);
        return entity;
    }

    // Null for an id outside the list, such as that of an entity made without MakeEntity.
    AttributeBase* GetEntity(int id) override {
        return id >= 1 && id <= static_cast<int>(entities.size()) ? At(entities, id - 1).get() : nullptr;
    }

    // Frames of the battle: buffs first, then timers.
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) {
            // Time moves on before anything runs, so a buff added at frame 0 has its first update
            // at frame 1. The loop below walks the vector itself, so nothing that runs in it may
            // call MakeEntity. An entity that was disposed of leaves an empty Ref and is passed
            // over.
            BattleModel::Instance().AddTime();
            for (const Ref<TestEntity>& entity : entities)
                if (entity) entity->GetBuff()->Update(*entity, BattleModel::Instance().Now, *this);
            BattleModel::Instance().Execute();
        }
    }

    void Add(int buff, AttributeBase& target, ISkillAdpator* skill = nullptr) {
        // The target is its own source, so the buff lands on it whichever of the two the row aims
        // at.
        BuffMgr::AddBuff(buff, target, target, skill, *this);
    }

    // In list order, which runs from the newest buff to the oldest.
    static std::vector<int> Held(AttributeBase& entity) {
        std::vector<int> ids;
        for (const auto& buff : entity.GetBuff()->GetBuffLinkedList())
            ids.push_back(buff->BuffConfigId);
        return ids;
    }

    static std::map<int, double> Totals(AttributeBase& entity) { // those that are not 0
        std::map<int, double> totals;
        entity.GetBuff()->BasicAtt.ForEach([&](int key, double value) {
            // Compared exactly with 0, so even a tiny rounding rest shows up as a leftover.
            if (value != 0) totals[key] = value;
        });
        return totals;
    }

    std::vector<Ref<TestEntity>> entities;
};

} // namespace Orvan
