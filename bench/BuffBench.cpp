/*
 * Measures the buff code alone, on entities that have little else, in a battle that shows nothing.
 * BuffTick gives each Carrier its buffs and then moves one common clock forward, updating every
 * carrier at each count. The buff code reaches the battle through IBattle::Running, so a
 * PlainBattle has to live for as long as buffs are added or updated.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/buffs/BuffBase.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/types/Attribute.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {
namespace {

class Carrier : public AttributeBase {
    ORVAN_LOCAL_TYPE(Carrier, AttributeBase, "Bench.Carrier")

public:
    // Call it once after the entity is created and before GetBuff is used, because the buff
    // component is added here. The maximum is set before the hit points are filled up to it.
    void Init() {
        AddKept(mComBasicData).SetData(eAttribute::MaxHp, 1000);
        AddKept(_comBuff);
        SetHp(1000);
    }
};

struct Nobody final : IBattleData {
    AttributeBase* GetEntity(int /*id*/) override { return nullptr; }
};

// Shows nothing; damage is plain.
class PlainBattle final : public IBattle {
public:
    PlainBattle() { Running = this; }
    // Sets the pointer to null and doesn't bring back an earlier battle, so only one may exist at
    // a time.
    ~PlainBattle() { Running = nullptr; }
    SkillHolder* GetSkills(AttributeBase&) override { return nullptr; }
    int GetHitDamage(eAttackDamageType, AttributeBase&, AttributeBase&) override { return 0; }
    void DamageByBuff(const Buff&, AttributeBase& owner, int damage, bool) override {
        // AddHp takes a signed change, so a damage of 10 is passed on as -10.
        owner.AddHp(-damage, nullptr, false);
    }
    void AddHpByBuff(const Buff&, AttributeBase&, int) override {}
    void ShowBuffEffect(Buff&, int, AttributeBase&, AttributeBase&) override {}
    void HideBuffEffect(Buff&, AttributeBase&) override {}
    void PlayEffect(int, AttributeBase&, ISkillAdpator*) override {}
    void PlayAnimation(AttributeBase&, const std::string&) override {}
    std::shared_ptr<void> DrawLine(AttributeBase&, AttributeBase&, int) override { return nullptr; }
    void ShowShape(AttributeBase&) override {}
    void RecoverShape(AttributeBase&) override {}
};

// One tick of 200 entities with five buffs each: three that last, a heal in every tick and damage in every
// tenth.
void BuffTick(benchmark::State& state) {
    constexpr int kForever = 1 << 30;
    // Ten heals of 1 make up for one damage of 10 in every ten ticks, so no carrier runs out of
    // hit points, however long the benchmark goes on.
    const struct {
        int key, interval;
        float value;
        eBuffExecuteType type;
    } buffs[] = {
        {eAttribute::MoveSpeed, 0, -1, eBuffExecuteType::ContinuedAttribute},
        {eAttribute::PhysicalAttack, 0, 5, eBuffExecuteType::ContinuedAttribute},
        {eAttribute::ControlImmune, 0, 1, eBuffExecuteType::ContinuedAttribute},
        {eAttribute::HP, 0, 1, eBuffExecuteType::ContinuedExecute},
        {eAttribute::HP, 10, -10, eBuffExecuteType::ContinuedExecute},
    };
    auto rows = std::make_unique<Config::ConfigCfgBuff>();
    rows->LoadObjectByText("{0:{}}");
    Config::ConfigMgr::Add(std::move(rows));
    PlainBattle battle;
    Nobody datas;
    std::vector<Carrier*> carriers;
    for (int i = 0; i < 200; ++i) {
        Carrier& carrier = *carriers.emplace_back(BattleFactory::Create<Carrier>());
        carrier.Init();
        for (const auto& [key, interval, value, type] : buffs) {
            // Makes a separate buff for each carrier, 1000 in all, so none is shared. Its rule and
            // type are set before AddBuff gets it.
            const auto buff =
                std::make_shared<BuffBase>(kForever, 0, interval, eMathType::IntType, value, key, 0);
            buff->OverlayRuleType = eBuffRuleType::Value;
            buff->ExecuteTypeBuff = type;
            carrier.GetBuff()->AddBuff(buff, carrier, datas);
        }
    }

    int now = 0;
    // The clock is shared by the warm-up and the measurement, so time goes on without a jump back.
    const auto tick = [&] {
        ++now;
        for (Carrier* carrier : carriers)
            carrier->GetBuff()->Update(*carrier, now, datas);
    };
    for (int i = 0; i < 20; ++i)
        tick();
    Measure(state, tick);
    BattleFactory::Clear();
}

BENCHMARK(BuffTick)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Orvan
