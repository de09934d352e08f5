/*
 * Exercises the scene-object helpers on a real object tree: finding and making children by path,
 * cloning, removing, layers and animator states, then the touch gate and a few general helpers.
 * The fixture's constructor points two static hooks at EngineObject::Destroy; its destructor
 * empties them and resets the engine loop, so neither hooks nor objects pass from one test to the
 * next. Tests that depend on time or frames move both on with EngineLoop::Step.
 */
#include "core/util/UtilGameObject.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/modules/VexelFunction.h"
#include "core/util/Util.h"
#include "core/util/UtilClick.h"
#include "engine/EngineLoop.h"
#include "engine/scene/Animator.h"

namespace Orvan {
namespace {

using G = UtilGameObject;

class UtilGameObjectTest : public testing::Test {
protected:
    UtilGameObjectTest() {
        VexelFunction::DestroySelf = [](SceneObject* object) { EngineObject::Destroy(object); };
        VexelFunction::DestoryObject = [](EngineObject* object) { EngineObject::Destroy(object); };
    }

    ~UtilGameObjectTest() override {
        VexelFunction::DestroySelf = {};
        VexelFunction::DestoryObject = {};
        EngineLoop::Reset();
    }
};

TEST_F(UtilGameObjectTest, FindsAndMakesChildren) {
    SceneObject* a = SceneObject::Create("A");
    // A exists already, so the path adds just B and C below it; the check of C's grandparent would
    // fail if a second A were made.
    SceneObject* c = G::AddGameObject("A/B/C");
    EXPECT_EQ(G::GetFullPath(c), "A/B/C");
    EXPECT_EQ(c->GetTransform().Parent()->Parent(), &a->GetTransform());
    EXPECT_EQ(G::AddGameObject("A/B/C"), c);

    // With a second C under D, the bare name C has two matches below a. FindChild returns the one
    // under B, the earlier child, and the path D/C picks the other.
    SceneObject* late = G::AddNewChild(G::AddNewChild(a, "D"), "C");
    EXPECT_EQ(G::FindChild(a, "C"), c);
    EXPECT_EQ(G::FindChild(a, "D/C"), late);
    EXPECT_EQ(G::FindChild(a, "X"), nullptr);
    // GetChild doesn't search deeper levels as FindChild does, so the grandchild C is reached by
    // the path B/C but not by its bare name.
    EXPECT_EQ(G::GetChild(a, "C"), nullptr);
    EXPECT_EQ(G::GetChild(a, 1)->name, "D");
    EXPECT_EQ(G::GetChild(a, 2), nullptr);
    EXPECT_EQ(G::GetChild<Transform>(a, "B/C"), &c->GetTransform());

    a->layer = 5;
    SceneObject* once = G::AddMissingChild(a, "once");
    EXPECT_EQ(G::AddMissingChild(a, "once"), once);
    EXPECT_EQ(once->layer, 5);
    EXPECT_THROW(G::AddNewChild(nullptr, "x"), NullReference);
}

TEST_F(UtilGameObjectTest, PlacesChildren) {
    SceneObject* parent = SceneObject::Create("parent");
    parent->GetTransform().SetPosition({10, 0, 0});
    parent->layer = 3;
    SceneObject* original = SceneObject::Create("original");
    original->GetTransform().SetPosition({1, 2, 3});
    original->GetTransform().SetLocalScale({2, 2, 2});

    const SceneObject* child = G::AddPrefabChildTo(parent, original, "child");
    EXPECT_EQ(child->name, "child");
    EXPECT_EQ(child->layer, 3);
    // The original's position becomes the local offset, {10,0,0} + {1,2,3} = {11,2,3}, while its
    // scale of 2 is replaced by one.
    EXPECT_EQ(child->GetTransform().Position(), (Vec3{11, 2, 3}));
    EXPECT_EQ(child->GetTransform().LocalScale(), Vec3::One);

    // Passing true keeps the world position, so the parent's 10 isn't added, and without a name
    // argument the copy keeps the original's name.
    const SceneObject* kept = G::AddPrefab(parent, original, true);
    EXPECT_EQ(kept->name, "original");
    EXPECT_EQ(kept->GetTransform().Position(), (Vec3{1, 2, 3}));
    const SceneObject* placed =
        UtilVexel::CloneWithInitPosAndParent(original, &parent->GetTransform(), {7, 7, 7}, "placed");
    EXPECT_EQ(placed->GetTransform().Position(), (Vec3{7, 7, 7}));
    EXPECT_EQ(placed->GetTransform().Parent(), &parent->GetTransform());

    G::CopyLocalTransform(original, parent);
    EXPECT_EQ(parent->GetTransform().LocalScale(), (Vec3{2, 2, 2}));
    EXPECT_EQ(original->GetTransform().Position(), (Vec3{1, 2, 3}));
}

// Records where its object stands while OnObjectCreated runs, which tells a clone placed before
// that callback from one moved afterwards: the latter would record the original's position, the
// origin.
class PlaceAtCreation : public Behaviour {
    ORVAN_LOCAL_TYPE(PlaceAtCreation, Behaviour, "OrvanTest.PlaceAtCreation")

public:
    Vec3 place;

private:
    void OnObjectCreated() override { place = GetTransform().Position(); }
};

TEST_F(UtilGameObjectTest, PlacesCopiesBeforeTheyWake) {
    SceneObject* original = SceneObject::Create("original");
    original->AddComponent<PlaceAtCreation>();
    original->GetTransform().SetEuler({0, 90, 0});
    const SceneObject* copy = G::CloneWithInitPos(original, {1, 2, 3}, "copy");
    EXPECT_EQ(copy->GetComponent<PlaceAtCreation>()->place, (Vec3{1, 2, 3}));
    EXPECT_EQ(copy->GetTransform().Rotation(), Quaternion::Identity);
}

TEST_F(UtilGameObjectTest, RemovesChildrenAndComponents) {
    SceneObject* parent = SceneObject::Create("parent");
    for (const char* name : {"a", "b", "c"})
        G::AddNewChild(parent, name);
    const Ref<SceneObject> last = G::GetChild(parent, 2);
    G::RemoveAllChildren(parent);
    // Checked before any Step: a Ref tests false once its object is destroyed, so the children
    // must be gone when RemoveAllChildren returns, not a frame later.
    EXPECT_FALSE(last);
    EXPECT_TRUE(G::GetChilds(parent).empty());
    EngineLoop::Step(0.1f);

    const Ref<SceneObject> child = G::AddNewChild(parent, "d");
    G::ClearChildren(parent);
    EXPECT_FALSE(child);
    EXPECT_EQ(parent->GetTransform().ChildCount(), 0);

    const Canvas* canvas = G::AddCanvasComponent(parent);
    EXPECT_EQ(G::AddComponetIfNone<Canvas>(parent), canvas);
    G::RemoveComponent<Canvas>(parent);
    G::RemoveComponent<Canvas>(nullptr);
    EXPECT_EQ(parent->GetComponent<Canvas>(), nullptr);
}

TEST_F(UtilGameObjectTest, SetsLayersAndPlaysStates) {
    SceneObject* parent = SceneObject::Create("parent");
    SceneObject* child = G::AddGameObject("parent/a/b");
    G::SetLayer(parent, 4);
    EXPECT_EQ(child->layer, 0);
    G::ChangeLayerRecursively(&parent->GetTransform(), 6);
    EXPECT_EQ(child->layer, 6);

    auto* animator = child->AddComponent<Animator>();
    // Disabled on purpose, as PlayAnimByName has to enable the animator as well as set its state.
    animator->SetEnabled(false);
    G::PlayAnimByName(parent, "run");
    EXPECT_TRUE(animator->IsEnabled());
    EXPECT_EQ(animator->State(), "run");

    auto* hidden = G::AddGameObject("parent/0")->AddComponent<Animator>();
    // Moved to the front so that child order alone would choose this animator. The state "stand"
    // reaching the other one shows that an active object is preferred to an earlier, inactive one.
    hidden->GetTransform().SetAsFirst();
    hidden->GetSceneObject().SetActive(false);
    G::PlayAnimByName(parent, "stand");
    EXPECT_EQ(animator->State(), "stand") << "one that is seen goes first";
    // Now both animators sit on inactive objects, and the choice falls back to the first in child
    // order.
    child->SetActive(false);
    G::PlayAnimByName(parent, "wave");
    EXPECT_EQ(hidden->State(), "wave");
}

Routine Fail() {
    // The co_return after this is never reached, but it makes the function a coroutine; without it
    // the error would come straight out of the call to Fail().
    throw Error("broken");
    co_return;
}

TEST_F(UtilGameObjectTest, SurvivesRoutinesThatFailToStart) {
    auto* owner = SceneObject::Create("owner")->AddComponent<Animator>();
    EXPECT_FALSE(VexelFunction::InvokeStart(*owner, Fail()));
}

TEST_F(UtilGameObjectTest, GatesTouches) {
    UtilClick::last = EngineTime::UnscaledTime();
    // The steps are exact in binary, so the sums are too: 0.1875 s after the click is refused and
    // 0.21875 s is accepted.
    EngineLoop::Step(0.1875f);
    EXPECT_FALSE(UtilClick::IsVaildTouch()); // too soon after the last click
    EngineLoop::Step(0.03125f);
    EXPECT_TRUE(UtilClick::IsVaildTouch());
    UtilClick::SetFinishTouchFrame();
    // The gate stays shut after 0, 1, 2, 3 and 4 further steps and opens after the fifth.
    for (int i = 0; i < 5; ++i) {
        EXPECT_FALSE(UtilClick::IsVaildTouch());
        EngineLoop::Step(0.03125f);
    }
    EXPECT_TRUE(UtilClick::IsVaildTouch());

    UtilClick::IsTaskRunning = [] { return true; };
    EXPECT_FALSE(UtilClick::IsVaildTouch());
    // A running task blocks touches while no connection is reported; once IsConnected answers
    // true, the same task no longer does. A LoadModel count above zero blocks even then.
    UtilClick::IsConnected = [] { return true; };
    EXPECT_TRUE(UtilClick::IsVaildTouch());
    ++UtilClick::LoadModel;
    EXPECT_FALSE(UtilClick::IsVaildTouch());
    --UtilClick::LoadModel;
    // These are statics that the fixture's destructor doesn't reset, so the test has to put them
    // back itself.
    UtilClick::IsTaskRunning = UtilClick::IsConnected = {};
    UtilClick::FinishTouchFrame = 0;
}

// Stands in for the UI's component, which this layer knows by name only.
class UIDepth : public Behaviour {
    // This type name and the method name given in Describe are looked up at run time, so renaming
    // either would keep SetUIDepth from reaching the component.
    ORVAN_LOCAL_TYPE(UIDepth, Behaviour, "Orvan.UIDepth")

    static void Describe(TypeInfo& type) { type.Method("SetEnable", &UIDepth::SetEnable); }

public:
    void SetEnable(bool enable) { mEnable = enable; }

    bool mEnable = false;
};

TEST_F(UtilGameObjectTest, HelpsTheGame) {
    // The rectangle is centred on its second argument in the XZ plane and height is ignored: x
    // runs from 0 to 2 and z from -1 to 1, so this point lies on a corner and counts as inside.
    EXPECT_TRUE(Util::PointInRect({2, 99, 1}, {1, 0, 0}, 2, 2));
    EXPECT_FALSE(Util::PointInRect({2.1f, 0, 1}, {1, 0, 0}, 2, 2));

    SceneObject* root = SceneObject::Create("root");
    SceneObject* child = G::AddGameObject("root/a/b");
    auto* depth = child->AddComponent<UIDepth>();
    // The component must be found although its object is inactive and two levels below the root.
    child->SetActive(false);
    Util::SetUIDepth(root, true);
    Util::SetUIDepth(nullptr, true);
    EXPECT_TRUE(depth->mEnable);

    const Value data = Value::NewTextMap();
    data.Get<Value::Texts>()->Set("Id", 5);
    EXPECT_EQ(Util::Json2Lua(data, "T"), "T = \n{\n   [\"Id\"]=5\n}");

    root->GetTransform().AddRect().sizeDelta = {200, 100};
    EXPECT_EQ(Util::AddRectTransform(*G::AddNewChild(root, "fill")).RectSize(), (Vec2{200, 100}));
}

} // namespace
} // namespace Orvan
