/*
 * Checks the life of components and entities and the order in which the scheduler serves them.
 * Part writes each of its callbacks to gLog, and the tests drive Main by hand and compare the log.
 * Components come from SComponentFactory and return to a pool on Dispose, so a reference must tell
 * one use of an object from the next. Posted actions and updates that throw must not stop the rest
 * of a pass.
 */
#include <gmock/gmock.h>

#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

std::vector<std::string> gLog;

class Part : public SComponent,
             public IAwakeComponent,
             public IStartComponent,
             public IUpdateComponent,
             public ILateUpdateComponent {
    ORVAN_LOCAL_TYPE(Part, SComponent, "Test.Part")

public:
    std::string name = "part";
    std::function<void()> onUpdate;

    void Awake() override { gLog.push_back("awake"); }

    void Start() override { gLog.push_back(name + " start"); }

    void Update(float) override {
        gLog.push_back(name + " update");
        if (onUpdate) onUpdate();
    }

    void LateUpdate() override { gLog.push_back(name + " late"); }

protected:
    // The line is logged before the name changes, so it still tells which part was disposed.
    void OnDispose() override {
        gLog.push_back(name + " disposed");
        name = "reset";
        onUpdate = nullptr;
    }
};

// This object marks Part for the scheduler. OtherPart has none of its own, so it is neither
// started nor updated, although it inherits the methods.
const ObjectSystem<Part> kPartSystem;

class OtherPart : public Part { // not marked itself
    ORVAN_LOCAL_TYPE(OtherPart, Part, "Test.OtherPart")
};

// Of which no test leaves one in the pool.
class LonePart : public Part {
    ORVAN_LOCAL_TYPE(LonePart, Part, "Test.LonePart")
};

const ObjectSystem<LonePart> kLonePartSystem;

class Unit : public SEntity {
    ORVAN_LOCAL_TYPE(Unit, SEntity, "Test.Unit")

protected:
    void OnDispose() override { gLog.push_back("unit disposed"); }
};

// Stands in the middle of an entity's components to show that one failure does not keep the others
// from being disposed.
class FailingPart : public SComponent {
    ORVAN_LOCAL_TYPE(FailingPart, SComponent, "Test.FailingPart")

protected:
    void OnDispose() override { throw Error("stuck"); }
};

class Kernel : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        // Cleared after the base set-up, so that each test starts with an empty log.
        gLog.clear();
    }

    static Part* Make(const std::string& name) {
        Part* part = SComponentFactory::Create<Part>();
        part->name = name;
        return part;
    }
};

TEST_F(Kernel, ADisposedComponentIsReusedWithItsIdButNothingElseOfItsLastUse) {
    Part* part = SComponentFactory::Create<LonePart>();
    part->name = "a";
    const Ref<Part> ref(part);
    const std::int64_t id = part->AutoId();
    const int idle = Gamer::Pool().AllPoolCount();

    part->Dispose();
    // The second call must do nothing; otherwise the pool would hold the same object twice and
    // hand it to two owners.
    part->Dispose();
    EXPECT_EQ(Gamer::Pool().AllPoolCount(), idle + 1);
    EXPECT_FALSE(ref);
    // The reference counts as empty, but the object still lies in the pool, so its fields can be
    // read and even written.
    EXPECT_EQ(ref->name, "reset");
    // Reuse has to wipe this value out: the next owner finds the initial "part" again.
    ref->name = "written by a stale holder";

    Part* again = SComponentFactory::Create<LonePart>();
    EXPECT_EQ(again, part);
    EXPECT_EQ(again->name, "part");
    EXPECT_EQ(again->AutoId(), id);
    EXPECT_FALSE(again->IsDestory);
    // The address is the same as before, yet the old reference stays empty, because it belongs to
    // the earlier use.
    EXPECT_FALSE(ref);
    EXPECT_THAT(gLog, ElementsAre("awake", "a disposed", "awake"));
    again->Dispose();
}

TEST_F(Kernel, AnEntityKeepsOneComponentOfATypeAndDisposesItsOwn) {
    Unit* unit = SEntityFactory::Create<Unit>();
    EXPECT_FALSE(unit->GetComponent<Part>());
    Part* first = unit->AddComponent<Part>();
    first->name = "first";
    // The second Part takes the place of the first without disposing it, so the test has to
    // dispose of the first itself at the end.
    unit->AddComponent<Part>()->name = "second";
    unit->AddComponent<OtherPart>()->name = "other";
    // Lookup goes by the exact type: the OtherPart added last is not returned, although it derives
    // from Part.
    EXPECT_EQ(unit->GetComponent<Part>()->name, "second");
    // Removing a component that the entity does not have is allowed.
    unit->RemoveComponent<FailingPart>();
    unit->AddComponent<FailingPart>();
    unit->RemoveComponent<OtherPart>();
    unit->AddComponent<OtherPart>()->name = "late";
    gLog.clear();

    // The exception reaches the caller only after the remaining components and the unit itself
    // have been disposed.
    EXPECT_THROW(unit->Dispose(), Error);
    EXPECT_THAT(gLog, ElementsAre("second disposed", "late disposed", "unit disposed"));
    EXPECT_FALSE(first->IsDestory);
    EXPECT_TRUE(unit->IsDestory);
    first->Dispose();
}

TEST_F(Kernel, TheSchedulerServesMarkedComponentsFromTheNextPassOn) {
    Part* a = Make("a");
    Part* other = SComponentFactory::Create<OtherPart>();
    // Disposed before its first pass, so it must never be started.
    Make("gone")->Dispose();
    Ref<Part> b;
    // The check keeps it to a single new part. Being created in the middle of a pass, b gets only
    // its "awake" now; its start, update and late update wait for the next one.
    a->onUpdate = [&] {
        if (!b) b = Make("b");
    };
    gLog.clear();

    // Nothing has been started yet, so this late pass adds nothing to the log.
    Main::OnLateUpdate();
    Main::OnUpdate(0);
    Main::OnLateUpdate();
    EXPECT_THAT(gLog, ElementsAre("a start", "a update", "awake", "a late"));

    gLog.clear();
    Main::OnUpdate(0);
    Main::OnLateUpdate();
    EXPECT_THAT(gLog, ElementsAre("b start", "a update", "b update", "a late", "b late"));

    // Here b is disposed before its turn in the same pass, so its update must be left out.
    a->onUpdate = [&] { b->Dispose(); };
    gLog.clear();
    Main::OnUpdate(0);
    EXPECT_THAT(gLog, ElementsAre("a update", "b disposed"));
    a->Dispose();
    other->Dispose();
}

TEST_F(Kernel, AFailingUpdateStopsNobody) {
    Part* a = Make("a");
    Part* b = Make("b");
    a->onUpdate = [] { throw Error("broken"); };
    // This pass takes the starts and the first failure; the next one shows that a is still updated
    // after failing.
    Main::OnUpdate(0);
    gLog.clear();
    Main::OnUpdate(0);
    EXPECT_THAT(gLog, ElementsAre("a update", "b update"));
    a->Dispose();
    b->Dispose();
}

TEST_F(Kernel, PostedActionsRunBeforeTheUpdatesAndMayAddOthers) {
    Part* a = Make("a");
    auto& context = OneThreadSynchronizationContext::Instance();
    // The action queues another one and then throws. The added one still runs in the same pass,
    // before a is started.
    context.Post(
        [&](const Value& state) {
            gLog.push_back(state.ToText());
            context.Add([] { gLog.push_back("added"); });
            throw Error("broken");
        },
        "posted");
    gLog.clear();
    Main::OnUpdate(0);
    EXPECT_THAT(gLog, ElementsAre("posted", "added", "a start", "a update"));
    a->Dispose();
}

} // namespace
} // namespace Orvan
