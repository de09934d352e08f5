/*
 * Draws a column of buttons and applies the pressed one's action to the monsters or towers of the
 * running battle. The actions go through ForEachMonster and ForEachTower, which read the battle's
 * lists at the moment of the click, so no entity is kept between clicks. Their parameters come
 * from the public fields that Describe registers. TestForward stands apart: it has no button and
 * leaves a frame timer running, which DestroyMono has to stop.
 */
#include "battle/view/pve/PVERun.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/states/PathStates.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "core/util/UtilObject.h"
#include "engine/device/Gui.h"

namespace Orvan {

ORVAN_DEFINE(PVERun)

namespace {

template <class F> void ForEachMonster(F&& call) {
    BattleProxy::Instance().Datas.Attacks.ForEach([&call](AttributeEntity& entity) {
        // The list holds entities of the base type, so those that are no AttributeEnemy are passed
        // over.
        if (auto* monster = AsKind<AttributeEnemy>(&entity)) call(*monster);
    });
}

template <class F> void ForEachTower(F&& call) {
    BattleProxy::Instance().Datas.Towers.ForEach(call);
}

} // namespace

void PVERun::Describe(TypeInfo& type) {
    type.Field("height", &PVERun::height)
        .Field("width", &PVERun::width)
        .Field("buffId", &PVERun::buffId)
        .Field("SkillId", &PVERun::SkillId)
        .Field("AttackSpeed", &PVERun::AttackSpeed);
}

void PVERun::OnGui() {
    constexpr std::pair<const char*, void (PVERun::*)()> kButtons[] = {
        {"杀死怪物", &PVERun::TestKillMonster},      {"对攻击者添加buff", &PVERun::TestBuff},
        {"释放技能", &PVERun::TestCastSkill},        {"删武将普攻", &PVERun::TestClearNormalSkill},
        {"设主动技能", &PVERun::TestAddActiveSkill}, {"设置武将攻速", &PVERun::TestSetAttackSpeed}};
    Rect place{0, 0, static_cast<float>(width), static_cast<float>(height)};
    for (const auto& [text, action] : kButtons) {
        if (Gui::Button(place, text)) (this->*action)();
        // With a height of 50 the buttons start at 0, 50, 100 and so on down to 250.
        place.y += place.height;
    }
}

void PVERun::TestKillMonster() {
    ForEachMonster([](AttributeEnemy& monster) { monster.LoseAllHp(); });
}

void PVERun::TestBuff() {
    const int id = UtilObject::ToInt(Value(buffId));
    ForEachMonster([id](AttributeEnemy& monster) {
        BuffMgr::AddBuff(id, monster, monster, nullptr, BattleProxy::Instance().Datas);
    });
}

void PVERun::TestCastSkill() {
    ForEachMonster([](AttributeEnemy& monster) {
        // A monster without a normal skill gives null and is passed over.
        if (PVESkill* skill = monster.Skills->FirstNormalSkill())
            skill->CastInTurn(monster, BattleProxy::Instance().Datas);
    });
}

void PVERun::TestClearNormalSkill() {
    ForEachTower([](AttributeTower& tower) { tower.Skills->ClearSkill(eSkillTriggerType::NormalSkill); });
}

void PVERun::TestAddActiveSkill() {
    const int id = UtilObject::ToInt(Value(SkillId));
    ForEachTower([id](AttributeTower& tower) {
        const Vec3 place = tower.PosCurrent();
        // The old active skills go first, so that the new one replaces them instead of joining
        // them.
        tower.Skills->ClearSkill(eSkillTriggerType::Active);
        BattleSkills::AddActiveSkillByTower(tower, id, place.x, place.y, place.z, 1, 1);
    });
}

void PVERun::TestSetAttackSpeed() {
    ForEachTower([this](AttributeTower& tower) { tower.SetAttackSpeed(AttackSpeed); });
}

void PVERun::TestForward() {
    constexpr int kMonster = 901010001;
    CompTimer& timers = *Gamer::Get<CompTimer>();
    // Stops the timer of an earlier call; otherwise two would run and the id of the first would be
    // lost.
    timers.RemoveFrame(timerId);
    timerId = timers.EveryFrame(1, [](const Value&) {
        AttributeEntity* monster = LevelSetup::GetEnemy(kMonster);
        StateForward().Check(*monster, BattleProxy::Instance().Datas);
        // Each run gets its own monster, which has to be disposed of here or they would pile up
        // frame by frame.
        BattleFactory::Dispose(*monster);
    });
}

void PVERun::DestroyMono() {
    // The timer is held by CompTimer and would go on running without this object. CompTimer itself
    // may be gone by now, hence the check.
    if (const auto timers = Gamer::Get<CompTimer>()) timers->RemoveFrame(timerId);
}

} // namespace Orvan
