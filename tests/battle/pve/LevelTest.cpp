/*
 * Plays small battles on Level's path and checks when things happen as well as how they end. Run()
 * plays one fixed level and returns mLog, which events and view calls fill with lines stamped by
 * the battle's own clock. OnNotify() takes the place of the scripts: it records requests for the
 * end, and it can clear the battle and begin another from inside an event, so a restart falls in
 * the middle of a running tick. The controller and its state are shared instances, so tests that
 * play several battles clear one before building the next.
 */
#include "Level.h"

#include "battle/pve/BattleSkills.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/SpecialEntities.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/components/ComAttack.h"
#include "core/Timer.h"
#include "support/ConsoleLog.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class LevelTest : public Level {
protected:
    // Plays a level with three monsters and room for two, and gives what the rules did, tick by tick.
    std::vector<std::string> Run(int speed) {
        // This static setting outlives Clear(), so Run() puts 30 back after the level. With room
        // for two, the third monster has to wait although its frame has come.
        GameSettings::PVEMonsterMaxCount = 2;
        mLog.clear();
        mChecks.clear();
        Build(10);
        for (const int frame : {10, 10, 12})
            LevelSetup::SetEnemyData(MakeMonster(), frame, 1, 0, nullptr);
        State().SetSpeed(speed);
        Battle().StartBattle();
        while (State().Now() < 176)
            Tick();
        Battle().Clear();
        GameSettings::PVEMonsterMaxCount = 30;
        return mLog;
    }

    void OnNotify(int key) override {
        if (key == mRestartAt) {
            // Zeroed before anything else, because the new battle raises the same keys and would
            // otherwise restart again. The tests also read 0 as proof that the restart took place.
            mRestartAt = 0;
            Battle().Clear();
            Build(10);
            AddMonster();
            Battle().StartBattle();
        }
        if (key == ConstCtrl::OnAddMonster) Note("enters");
        if (key == ConstCtrl::BattleCheckEnd) mChecks.push_back(State().Now());
        // The function is taken out before it runs, so a second death finds none, and the
        // temporary keeps it alive during its own call.
        if (key == ConstCtrl::AttackerDead && mOnDeath) std::exchange(mOnDeath, nullptr)();
    }

    void AddEntity(AttributeEntity& entity) override {
        EXPECT_TRUE(entity.IsAlive()) << "a view of one that has gone";
        Level::AddEntity(entity);
    }

    void PlayAudio(int id) override { mCasts += id; }
    void SetEndPointHp(AttributeEntity&, int hp) override { Note("wall " + ToText(hp)); }
    void Note(const std::string& text) { mLog.push_back(ToText(State().Now()) + " " + text); }

    std::vector<std::string> mLog;
    int mCasts = 0;
    std::function<void()> mOnDeath; // what the scripts do then
    int mRestartAt = 0;             // the event in which the scripts clear the battle and begin another
    std::vector<int> mChecks;       // when the scripts were asked for the end
};

TEST_F(LevelTest, MonstersQueueWalkAndBringTheWallDownTheSameWayEveryTime) {
    // The wall starts at 10 and loses 4 at an arrival: 6 and 2 at tick 90, and then 2 - 4 stops at
    // 0. Entering at 10 and at 93 and walking 80 ticks gives the arrivals at 90 and 173.
    const std::vector<std::string> log = Run(1);
    // The third one, due at 12, waits as long as the field was full: from 10 to 91.
    EXPECT_THAT(log,
                ElementsAre("10 enters", "10 enters", "90 wall 6", "90 wall 2", "93 enters", "173 wall 0"));
    EXPECT_THAT(mChecks, ElementsAre(90, 173, 174, 175));

    EXPECT_EQ(Run(1), log);
    LevelSetup::AddAttackPath(5, 9, 0, 9); // another level in between
    LevelSetup::AddAttackPath(5, -9, 0, 9);
    LevelSetup::AddWall(3, {5}, 5);
    LevelSetup::SetEnemyData(MakeMonster(), 1, 5, 2, nullptr);
    Battle().StartBattle();
    Tick(40);
    Battle().Clear();
    EXPECT_EQ(Run(1), log);
    EXPECT_EQ(Run(3), log);
    // The wall still falls at tick 173, but that lies inside a frame of three ticks, so the
    // request is noted only at 174.
    EXPECT_THAT(mChecks, ElementsAre(90, 174)); // asked between rendered frames
}

// The lambda kills two monsters in the same tick and tells whether the first to die also leads
// DeleteList. Removing the two timers leaves their places free in reverse order, so bodies handled
// by the place of their timers would swap in the second call.
TEST_F(LevelTest, BodiesGoInTheSameOrderWhateverTimersRanBefore) {
    const auto order = [] {
        Build(10);
        AttributeEnemy &first = AddMonster(), &second = AddMonster();
        Battle().StartBattle();
        Tick(2);
        const int id = first.ID();
        first.LoseAllHp();
        second.LoseAllHp();
        while (!first.IsDelete)
            Tick();
        const bool isFirst = State().DeleteList.front()->ID() == id;
        Battle().Clear();
        return isFirst;
    };
    EXPECT_TRUE(order());
    CompTimer& timers = *Gamer::Get<CompTimer>();
    const int one = timers.EveryTime(1, nullptr), other = timers.EveryTime(1, nullptr);
    Tick();
    timers.RemoveTime(one); // the places of both are taken from the last one on
    timers.RemoveTime(other);
    Tick();
    EXPECT_TRUE(order());
}

TEST_F(LevelTest, TheWallOfALineShowsTheHpItIsGiven) {
    LevelSetup::AddWall(10, {7}, 2);
    LevelSetup::SetEndPointHp(7, 4);
    EXPECT_EQ(LevelSetup::GetEndPointHp(7), 4);
    EXPECT_THAT(mLog, ElementsAre("0 wall 4"));
    LevelSetup::SetEndPointHp(2, 3); // the number of its path
    EXPECT_EQ(mLog.size(), 1u);
    LevelSetup::SetEndPointHp(7, 14);
    EXPECT_EQ(mLog.back(), "0 wall 10") << "it can have no more";
}

TEST_F(LevelTest, EveryPauseNeedsItsResume) {
    Build(10);
    Battle().StartBattle();
    Tick(3);
    const int now = State().Now();
    Facade::Command(ConstCtrl::BattlePause);
    // Pauses are counted, whether they come as a command or as a direct call. Two are open here,
    // so the first resume leaves the clock standing.
    Battle().PauseBattle();
    Facade::Command(ConstCtrl::BattleResume);
    Tick(3);
    EXPECT_EQ(State().Now(), now);
    Facade::Command(ConstCtrl::BattleResume);
    Battle().StartBattle(); // a second start runs no second loop
    Tick(3);
    EXPECT_EQ(State().Now(), now + 3);

    Facade::Command(ConstCtrl::BattleEndBattle);
    mChecks.clear();
    Tick(3);
    EXPECT_TRUE(mChecks.empty());
}

TEST_F(LevelTest, EffectsAreClearedAlsoWhenTheBattleEndsInThatFrame) {
    Build(10);
    Battle().StartBattle();
    auto* effect = BattleFactory::Create<AttributeEffect>();
    effect->InitAttri(1);
    Battle().AddEntity(*effect);
    // EndBattle() follows before a tick has run, so the clearing must not depend on a battle that
    // goes on. The count has to fall from two, effect and wall, to one.
    Battle().ClearBattleEffect();
    Battle().EndBattle();
    Tick(2);
    EXPECT_EQ(State().Datas.Effects.Count(), 1) << "the wall stands there, too";
}

TEST_F(LevelTest, ABattleClearedBeforeItsFrameRunsNoTick) {
    Gamer::Get<CompTimer>()->RunFrame(2, [](const Value&) { Battle().Clear(); });
    Build(10);
    Battle().StartBattle();
    State().Datas.FocusID = 3;
    Tick(2);
    EXPECT_EQ(State().Now(), 0);
    EXPECT_FALSE(State().Datas.IsSetedFocusID());
}

TEST_F(LevelTest, ABattleBegunAnewAtADeathBeginsWithAWholeTick) {
    Build(10);
    AttributeEnemy& monster = AddMonster();
    Battle().StartBattle();
    Tick(2);
    Ref<AttributeTower> tower;
    mOnDeath = [&tower] {
        Battle().Clear();
        Build(10);
        tower = &Cast<AttributeTower>(*SpecialEntities::GetSimpleTower(1, 0, 0, 0));
        tower->SetMaxEnergy(100);
        Battle().AddEntity(*tower);
        Battle().StartBattle();
    };
    monster.BeAttack->SetNormalAttack(&monster, &monster);
    monster.LoseAllHp();
    // The death falls inside a tick of the old battle. If the new battle joined in the rest of
    // that tick, the tower would already hold energy; its first point has to come with the tick
    // that takes Now() to 1.
    Tick(2);
    ASSERT_TRUE(tower);
    EXPECT_EQ(tower->CurEnergy(), 0);
    Tick();
    EXPECT_EQ(tower->CurEnergy(), 1);
    EXPECT_EQ(State().Now(), 1);
}

TEST_F(LevelTest, NobodyAsksForTheEndInIdleMode) {
    Build(10);
    LevelSetup::SetIsGuaji(true);
    AttributeEnemy& monster = AddMonster();
    Battle().StartBattle();
    Tick(2);
    monster.LoseAllHp();
    Tick(60);
    EXPECT_EQ(State().Datas.GetAttacksCount(), 0);
    EXPECT_TRUE(mChecks.empty());
}

struct BrokenMonster : AttributeEnemy {
    ORVAN_LOCAL_TYPE(BrokenMonster, AttributeEnemy, "Test.BrokenMonster")

public:
    void OnUpdate(BattleDatas&) override { throw NullReference("broken"); }
};

TEST_F(LevelTest, AFallenWallCastsItsSkillsAndTheLevelGoesOn) {
    UseRows<Config::ConfigCfgSkill>(
        R"({1:{"type":30,"castAudio":1,"skillTriggerType":2}, 2:{"type":30,"castAudio":1,"skillTriggerType":2},
                                         3:{"type":30,"castAudio":1,"skillTriggerType":4}})");
    Build(4);
    for (const int skill : {1, 2, 3})
        BattleSkills::AddEndPointsSkillByTriggerSkill(skill);
    AddMonster();
    Battle().StartBattle();
    Tick(90);
    EXPECT_EQ(LevelSetup::GetEndPointHp(1), 0);
    EXPECT_EQ(mCasts, 3);
    EXPECT_FALSE(mChecks.empty()) << "nobody asks for the end";
}

// The broken monster throws whenever it is updated, and that must not cost the other one its
// steps: 10 - 4 = 6 shows that the healthy monster walked the whole path.
TEST_F(LevelTest, AMonsterThatFailsStopsNobodyElse) {
    Build(10);
    auto* broken = BattleFactory::Create<BrokenMonster>();
    broken->InitAttri(7);
    LevelSetup::SetEnemyData(*broken, 0, 1, 0, nullptr);
    AddMonster();
    Battle().StartBattle();
    const ConsoleLog log;
    Tick(100);
    EXPECT_EQ(LevelSetup::GetEndPointHp(1), 6);
    EXPECT_FALSE(log.empty());
}

TEST_F(LevelTest, KillingAllLeavesNoneHoweverStrong) {
    Build(10);
    AttributeEnemy& monster = AddMonster();
    monster.GetBasicData()->SetData(eAttribute::MaxHp, 3e9);
    // This is beyond a 32-bit int, which ends at 2,147,483,647. A single blow of that size would
    // leave 852,516,353 hit points.
    monster.SetHp(3'000'000'000);
    Battle().StartBattle();
    Tick(2);
    EXPECT_EQ(State().GetRemainEnemyCount(), 1);
    Battle().needClearMonster = true;
    Tick(3);
    EXPECT_EQ(State().GetRemainEnemyCount(), 0);
    EXPECT_TRUE(State().IsEntityDead(monster.ID()));
    Tick(60); // the body has gone
    EXPECT_EQ(State().Datas.GetAttacksCount(), 0);

    // The flag is carried out by a tick. It has to go with the battle it was set in, or the next
    // battle's monster would die at once.
    Battle().needClearMonster = true;
    Battle().Clear(); // before a tick could do it
    Build(10);
    AddMonster();
    Battle().StartBattle();
    Tick(3);
    EXPECT_EQ(State().GetRemainEnemyCount(), 1);
}

TEST_F(LevelTest, ABattleBegunInAnEventOfTheLastOneIsUntouchedByIt) {
    for (const int event : {ConstCtrl::AttackerSpawm, ConstCtrl::OnAddMonster, ConstCtrl::BattleCheckEnd}) {
        Build(10);
        AttributeEnemy& old = AddMonster();
        mRestartAt = event;
        Battle().StartBattle();
        Tick(3);
        // The old monster may be touched only while no restart has happened, since Clear() ends
        // its battle. For BattleCheckEnd, its death is what brings the event about.
        if (mRestartAt != 0) old.LoseAllHp();
        // Even with the three ticks before, this stays below the 80 that the new monster needs to
        // the wall, so it must still be walking.
        Tick(60);
        ASSERT_EQ(mRestartAt, 0) << event;
        ASSERT_EQ(State().Datas.GetAttacksCount(), 1) << event;
        const AttributeEntity& monster = *State().Datas.Attacks.GetIndex(0);
        EXPECT_FALSE(monster.IsDead()) << event;
        EXPECT_TRUE(ContainKey(monster.ID())) << event;
        Battle().Clear();
    }
}

} // namespace
} // namespace Orvan
