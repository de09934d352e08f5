/*
 * Checks the pools that keep objects for reuse: ObjectPool for plain records, GOMonoPool for
 * behaviours, and the ComObjectPools stores with their capacities and periodic trimming. Tracked
 * logs the hooks that a pool calls, so the tests can tell a new object from a reused or surplus
 * one. The last test covers CompMonoGC, which spreads the destruction of scene objects over
 * several frames.
 */
#include <gmock/gmock.h>

#include "core/CompMonoGC.h"
#include "core/ObjectPools.h"
#include "core/SBehaviour.h"
#include "core/SEntity.h"
#include "core/SceneRoot.h"
#include "core/modules/VexelFunction.h"
#include "support/ConsoleLog.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> gCalls;

// The pools file an object under the key that GetPoolType returns. Delete only logs here and frees
// nothing, so tests that create records themselves must also destroy them.
struct Tracked : IPoolableObject {
    std::string key = "k";

    void InitPoolable(const Value& data) override { gCalls.push_back("init " + data.ToText()); }

    void ResetPoolable(const Value& data) override { gCalls.push_back("reset " + data.ToText()); }

    void Remove() override { gCalls.emplace_back("remove"); }

    void Delete() override { gCalls.push_back("delete " + key); }

    std::string GetPoolType() const override { return key; }
};

class Record : public Object, public Tracked {
    ORVAN_LOCAL_TYPE(Record, Object, "Test.Record")
};

class OtherRecord : public Object, public Tracked {
    ORVAN_LOCAL_TYPE(OtherRecord, Object, "Test.OtherRecord")
};

// "mono" appears once for each newly built behaviour, which sets creation apart from reuse.
class Item : public SBehaviour, public Tracked {
    ORVAN_LOCAL_TYPE(Item, SBehaviour, "Test.Item")

    void InitMono() override { gCalls.emplace_back("mono"); }
};

class OtherItem : public Item {
    ORVAN_LOCAL_TYPE(OtherItem, Item, "Test.OtherItem")
};

class ObjectPoolsTest : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        // The capacity for keys without one of their own: two objects stay idle, a third is
        // surplus.
        Settings::ComObjectPoolsSize = 2;
        VexelFunction::DestroySelf = [](SceneObject* object) { EngineObject::Destroy(object); };
        gCalls.clear();
    }

    void TearDown() override {
        VexelFunction::DestroySelf = {};
        Settings::ComObjectPoolsSize = 0;
        Settings::IsDebug = false;
        KernelFixture::TearDown();
    }

    // Hands out the log and empties it, so each expectation covers only the calls since the
    // previous one.
    static std::vector<std::string> Calls() { return std::exchange(gCalls, {}); }
};

TEST_F(ObjectPoolsTest, PlainRecordsAreReusedUpToTheCapacity) {
    ObjectPool pool;
    Record* records[3];
    for (Record*& record : records)
        record = pool.GetObject<Record>("k", 1);
    // A new record gets init and then reset; a reused one gets only reset.
    EXPECT_THAT(Calls(), ElementsAre("init 1", "reset 1", "init 1", "reset 1", "init 1", "reset 1"));

    const Ref<Record> stale = records[0];
    const std::size_t alive = ObjectHeap::AliveCount(Record::StaticType());
    for (Record* record : records)
        pool.DisposeObject(record);
    // Disposing an idle record or null must neither call a hook nor store anything twice.
    pool.DisposeObject(records[0]); // idle already
    pool.DisposeObject<Record>(nullptr);
    EXPECT_THAT(Calls(), ElementsAre("remove", "remove", "remove"));
    // Idle records do not count as alive, so the count falls by 3 although two of them are kept.
    EXPECT_EQ(ObjectHeap::AliveCount(Record::StaticType()), alive - 3);

    // The record that was returned first is handed out first.
    EXPECT_EQ(pool.GetObject<Record>("k", 2), records[0]);
    EXPECT_FALSE(stale) << "a reference from the last use must not see the new one";
    EXPECT_EQ(pool.GetObject<Record>("k", 2), records[1]);
    EXPECT_THAT(Calls(), ElementsAre("reset 2", "reset 2"));
    // Only two of the three were kept, so this request has to build a new one.
    pool.GetObject<Record>("k", 3);
    EXPECT_THAT(Calls(), ElementsAre("init 3", "reset 3"));

    pool.DisposeObject(records[0]);
    // The pool is found by its key alone, and the idle object in it has another type.
    EXPECT_THROW(pool.GetObject<OtherRecord>("k"), InvalidCast);
}

TEST_F(ObjectPoolsTest, BehavioursLiveUnderTheRootAndAreDeletedWhenFull) {
    GOMonoPool::Root = SceneRoot::Instance().GetRoot(RootTag::Pool);
    GOMonoPool pool;
    Item* items[3];
    for (Item*& item : items)
        item = pool.GetObject<Item>("k", 1);
    // Unlike plain records, new behaviours get init without a reset.
    EXPECT_THAT(Calls(), ElementsAre("mono", "init 1", "mono", "init 1", "mono", "init 1"));
    EXPECT_EQ(items[0]->GetTransform().Parent()->GetSceneObject().name, "Pool");

    for (Item* item : items)
        pool.Dispose(item);
    // Two fit in; the third gets "remove" like the others and is then deleted.
    EXPECT_THAT(Calls(), ElementsAre("remove", "remove", "remove", "delete k"));

    // One that the engine has destroyed meanwhile is passed over.
    EngineObject::DestroyNow(&items[0]->GetSceneObject());
    EXPECT_EQ(pool.GetObject<Item>("k", 2), items[1]);
    EXPECT_THAT(Calls(), ElementsAre("reset 2"));
    // The reference to the destroyed item is empty, so no hook is called.
    pool.Dispose(Ref<Item>(items[0]));
    EXPECT_THAT(Calls(), IsEmpty());
}

TEST_F(ObjectPoolsTest, AWrongTypeIsLoggedInDebugBuilds) {
    Settings::IsDebug = true;
    const ConsoleLog log;
    GOMonoPool pool;
    pool.Dispose(pool.GetObject<Item>("k"));
    // The idle object is a plain Item and cannot pass for the derived OtherItem. In debug mode the
    // mismatch is also logged before the exception.
    EXPECT_THROW(pool.GetObject<OtherItem>("k"), InvalidCast);
    EXPECT_THAT(log, ElementsAre("pool type is error Test.Item T Test.OtherItem"));
}

TEST_F(ObjectPoolsTest, ClearingKeepsOrDropsTheCapacities) {
    const auto store = ComObjectPools::Create();
    store->SetCapacity("k", 1);
    Record* first = New<Record>();
    Record* second = New<Record>();
    // The result tells whether the object was surplus: with a capacity of 1 the first is kept, the
    // second deleted.
    EXPECT_FALSE(store->UnLoadItem(first));
    EXPECT_TRUE(store->UnLoadItem(second));
    EXPECT_THAT(Calls(), ElementsAre("remove", "remove", "delete k"));

    // While IsStarter is off, Clear leaves the idle object where it is.
    Settings::IsStarter = false;
    store->Clear("k");
    EXPECT_EQ(store->GetObjectCount("k"), 1);
    Settings::IsStarter = true;
    store->Clear("k");
    EXPECT_FALSE(store->ContainKey("k"));
    EXPECT_EQ(store->LoadItem<Record>("k"), nullptr);
    EXPECT_EQ(store->GetCapacity("k"), 1);

    // Clearing one key kept its capacity of 1, so this record fits in again. Clearing the whole
    // store also forgets the capacity, and the default of 2 applies.
    store->UnLoadItem(first);
    store->Clear();
    EXPECT_THAT(Calls(), ElementsAre("delete k", "remove", "delete k"));
    EXPECT_EQ(store->GetCapacity("k"), 2);
    ObjectHeap::Destroy(*first);
    ObjectHeap::Destroy(*second);
}

TEST_F(ObjectPoolsTest, TheTrimDeletesOneObjectAndTurnsThroughStoresAndKeys) {
    const auto a = ComObjectPools::Create(), b = ComObjectPools::Create();
    // Marks both stores as ones that Settings::Check may trim.
    a->SetIsCheckPool();
    b->SetIsCheckPool();
    std::vector<Record*> records;
    // The key is set before the record is added, because the store files it by that key.
    const auto add = [&](ComObjectPools& store, const char* key) {
        records.push_back(New<Record>());
        records.back()->key = key;
        store.AddItemInPool(records.back());
    };
    add(*a, "a0");
    a->GetPool("a1"); // looked at first, and empty
    add(*b, "b0");
    add(*b, "b0");

    // The first check meets the empty a1 and moves on to b. The second returns to a and deletes
    // from a0, the third takes the last b0, and the fourth finds nothing.
    Settings::Check();
    EXPECT_THAT(Calls(), ElementsAre("delete b0"));
    Settings::Check();
    EXPECT_THAT(Calls(), ElementsAre("delete a0"));
    Settings::Check();
    EXPECT_THAT(Calls(), ElementsAre("delete b0"));
    Settings::Check();
    EXPECT_THAT(Calls(), IsEmpty());
    for (Record* record : records)
        ObjectHeap::Destroy(*record);
}

TEST_F(ObjectPoolsTest, SceneObjectsAreDestroyedOneInThreeFrames) {
    CompMonoGC* gc = Gamer::Scene().AddComponent<CompMonoGC>();
    std::vector<Ref<SceneObject>> objects;
    for (int i = 0; i < 3; ++i) {
        objects.emplace_back(SceneObject::Create("x"));
        gc->Destory(objects.back().get());
    }
    const Ref<SceneObject> bin = SceneRoot::Instance().GetRoot(RootTag::Destory);
    // All three move below the bin at once, although they are destroyed later.
    EXPECT_EQ(bin->GetTransform().ChildCount(), 3);

    std::vector<int> ends;
    for (int frame = 1; frame <= 12; ++frame) {
        const auto alive = [&] {
            return std::count_if(objects.begin(), objects.end(), [](auto& o) { return !!o; });
        };
        const auto before = alive();
        Tick();
        // A frame is noted once, however many objects vanish in it, so three entries for three
        // objects mean one each.
        if (alive() < before) ends.push_back(frame);
    }
    // The twelve frames run on past the last destruction to show that nothing more happens.
    EXPECT_THAT(ends, ElementsAre(3, 6, 9));
}

} // namespace
} // namespace Orvan
