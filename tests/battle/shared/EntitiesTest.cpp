/*
 * Tests the life of entities and their components, and the two containers that hold them,
 * Attributes and EntityQueue. Much of it changes a collection from inside its own walk and then
 * reads mLog to see who was visited and in which order. Errors that are logged rather than thrown
 * are caught by a ConsoleLog living in the same scope.
 */
#include <gmock/gmock.h>

#include "Entities.h"
#include "battle/shared/Attributes.h"
#include "battle/shared/EntityQueue.h"
#include "support/ConsoleLog.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class EntitiesTest : public KernelFixture {
protected:
    // The entities go before the base fixture takes down what they were made in.
    void TearDown() override {
        BattleFactory::Clear();
        KernelFixture::TearDown();
    }

    std::vector<int> mLog;
    NoData mDatas;
};

// Writes its entity's clock into a list at each step.
class Stepper : public ComUpdateBase {
    ORVAN_LOCAL_TYPE(Stepper, ComUpdateBase, "Test.Stepper")

public:
    std::function<void(int now)> OnStep;
    void Update(AttributeBase& /*data*/, int now, IBattleData& /*datas*/) override { OnStep(now); }
};

// A type of its own, so that one entity can hold both steppers and RemoveComp can name just this
// one.
class SecondStepper : public Stepper {
    ORVAN_LOCAL_TYPE(SecondStepper, Stepper, "Test.SecondStepper")
};

TEST_F(EntitiesTest, ComponentsAreSteppedFromTheNextCallUntilTheyAreRemoved) {
    TestEntity& entity = TestEntity::Make();
    entity.AddComp<Stepper>()->OnStep = [&](int now) {
        mLog.push_back(now);
        // Added during call 1, it is not stepped in that call, or -1 would be in the log. Its
        // first entry is -2.
        if (now == 1) entity.AddComp<SecondStepper>()->OnStep = [&](int then) { mLog.push_back(-then); };
        // The first stepper runs before the second, so this removal in call 3 comes before the
        // second one's turn and no -3 is logged.
        if (now == 3) entity.RemoveComp<SecondStepper>();
    };
    for (int now = 1; now <= 4; ++now)
        entity.NotifyUpdate(entity, now, mDatas);
    EXPECT_THAT(mLog, ElementsAre(1, 2, -2, 3, 4));
}

TEST_F(EntitiesTest, AReplacedComponentEndsWithTheEntity) {
    TestEntity& entity = TestEntity::Make();
    const Ref<ComBasicData> old = entity.GetBasicData();
    // Adding the same member again puts a new component in its place. The old one must outlive the
    // swap, as others may still hold it, and ends when the entity is disposed.
    entity.AddKept(entity.mComBasicData);
    EXPECT_NE(entity.GetBasicData(), old.get());
    EXPECT_TRUE(old);
    BattleFactory::Dispose(entity);
    EXPECT_FALSE(old);
}

TEST_F(EntitiesTest, TheFactoryDisposesEachEntityOnce) {
    const std::size_t before = BattleFactory::Count();
    const Ref<TestEntity> one = &TestEntity::Make(1), two = &TestEntity::Make(2);
    TestEntity* gone = one.get();
    BattleFactory::Dispose(*gone);
    EXPECT_FALSE(one);
    {
        const ConsoleLog log;
        BattleFactory::Dispose(*gone);
        EXPECT_THAT(log, ElementsAre(HasSubstr("error dispose Test.Entity")));
    }
    // Two were made and one disposed. The repeated Dispose logs an error and must not lower the
    // count a second time.
    EXPECT_EQ(BattleFactory::Count(), before + 1);
    // Many short-lived entities pass through while two stays alive, so tidying must not drop an
    // entity that is still in use.
    for (int i = 0; i < 500; ++i) // the list tidies itself up
        BattleFactory::Dispose(TestEntity::Make());
    EXPECT_TRUE(two);
    BattleFactory::Clear();
    EXPECT_FALSE(two);
    EXPECT_EQ(BattleFactory::Count(), 0u);
}

TEST_F(EntitiesTest, ContainersMayChangeWhileTheyAreWalked) {
    Attributes<TestEntity> all;
    std::vector<TestEntity*> entities;
    for (int id = 0; id < 6; ++id)
        entities.push_back(&TestEntity::Make(id));
    // Entity 5 is left out here and joins in the middle of the walk.
    for (int id = 0; id < 5; ++id)
        all.Add(*entities[static_cast<std::size_t>(id)]);

    all.ForEach([&](TestEntity& entity) {
        mLog.push_back(entity.ID());
        if (entity.ID() != 1) return;
        // At entity 1 the walk loses one already visited, the current one and one still ahead, and
        // gains 5. Entity 3 must then be skipped and 5 left for a later walk, which gives 0, 1, 2,
        // 4.
        all.Remove(*entities[0]);
        all.Remove(*entities[1]);
        all.Remove(*entities[3]);
        all.Add(*entities[5]);
    });
    EXPECT_THAT(mLog, ElementsAre(0, 1, 2, 4));
    // What remains is 2, 4, 5 without gaps, so the indexes run from 0 to 2 in the order of adding.
    EXPECT_EQ(all.Count(), 3);
    EXPECT_EQ(all.GetIndex(0)->ID(), 2);
    EXPECT_EQ(all.GetIndex(2)->ID(), 5);
    EXPECT_FALSE(all.TryGet(3));

    TestEntity& twin = TestEntity::Make(2);
    const ConsoleLog log;
    // The id is already taken, so the twin is refused with a log line. Remove compares the entity
    // itself and not its id, which keeps the first holder of id 2 in place.
    all.Add(twin);
    EXPECT_THAT(log, ElementsAre(HasSubstr("error id 2 Test.Entity Test.Entity")));
    all.Remove(twin);
    EXPECT_EQ(all.TryGet(2), entities[2]) << "a namesake takes nobody out";
}

TEST_F(EntitiesTest, AQueueOffersEachTickWhoWaits) {
    EntityQueue queue;
    const auto join = [&](int id, int appearFrame) {
        TestEntity& entity = TestEntity::Make(id);
        entity.AppearFrame = appearFrame;
        queue.AddByAppearFrame(entity);
    };
    join(1, 12);
    join(2, 10);
    join(3, 10);
    queue.CheckLogic(20);
    EXPECT_EQ(queue.Count(), 3) << "nobody takes them";
    // Returning true takes the entity out of the queue; false leaves it waiting for a later tick.
    queue.Callback = [&](AttributeBase& entity, int now) {
        if (now < entity.AppearFrame) return false;
        mLog.push_back(entity.ID());
        if (entity.ID() == 2) {
            // The nested check must offer nobody, or 2 or 3 would turn up twice in the log.
            queue.CheckLogic(now); // as a pause does that begins here
            // Entity 4 is due at once but joins during the walk, so its turn comes in the next
            // tick, at 11.
            join(4, 0);
        }
        if (entity.ID() == 3) BattleFactory::Dispose(entity); // taken all the same
        return true;
    };
    queue.CheckLogic(10);
    // The exchange empties the log, so the second half is judged on its own.
    EXPECT_THAT(std::exchange(mLog, {}), ElementsAre(2, 3));
    EXPECT_TRUE(queue.GetEntityById(4));
    EXPECT_FALSE(queue.GetEntityById(2));
    queue.CheckLogic(11);
    queue.CheckLogic(12);
    EXPECT_THAT(mLog, ElementsAre(4, 1));
    EXPECT_THAT(queue.GetList(), IsEmpty());
}

TEST_F(EntitiesTest, AQueueFindsAHeroByItsStation) {
    EntityQueue queue;
    for (const bool isHero : {false, true}) {
        // The flag doubles as the id: 0 is the plain entity and 1 the PVPRole at the same station,
        // which is the one the lookup must return.
        TestEntity& entity = TestEntity::Make(isHero);
        entity.Side = eBattleSide::Defense;
        entity.PosIndex = 2;
        if (isHero) entity.AddKind(EntityKind::PVPRole);
        queue.AddFirst(entity);
    }
    ASSERT_TRUE(queue.GetEntityBySideAndPosIndex(1, 2));
    EXPECT_EQ(queue.GetEntityBySideAndPosIndex(1, 2)->ID(), 1);
    EXPECT_FALSE(queue.GetEntityBySideAndPosIndex(0, 2));
}

} // namespace
} // namespace Orvan
