#include <gmock/gmock.h>

#include "core/modules/VexelFunction.h"
#include "core/util/UtilClick.h"
#include "io/assets/DelayDestroyObject.h"
#include "io/assets/ModelPoolMgr.h"
#include "io/assets/ResouceBase.h"
#include "io/assets/ResourceRef.h"
#include "support/AssetLoader.h"
#include "support/ConsoleLog.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

// Has everything loaded already.
class ReadyLoader : public FakeLoader {
public:
    std::map<std::string, Ref<Resource>> assets;

    void LoadAsyncAssetsByList(const std::vector<std::string>& paths, LoadHandlers handler,
                               const Value& o) override {
        ResourceList list;
        for (const std::string& path : paths)
            list.push_back(assets.at(path));
        handler(list, o);
    }
};

class Tips : public ResouceBase<Tips> {
    ORVAN_LOCAL_TYPE(Tips, Object, "Test.Tips")

public:
    std::vector<std::string> paths;

private:
    std::vector<std::string> GetResourcePath() override { return paths; }
};

class ResourceRefTest : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        VexelFunction::DestroySelf = [](SceneObject* object) { EngineObject::Destroy(object); };
        a->Retain(); // somebody else's
        b->Retain();
        log.clear();
    }

    void TearDown() override {
        VexelFunction::DestroySelf = {};
        ObjectHeap::Destroy(*a);
        ObjectHeap::Destroy(*b);
        KernelFixture::TearDown();
    }

    FakeResource* a = New<FakeResource>("a");
    FakeResource* b = New<FakeResource>("b");
    ConsoleLog log;
};

TEST_F(ResourceRefTest, HoldsOneAssetUntilItsObjectEnds) {
    SceneObject* model = SceneObject::Create("model");
    auto* animator = model->AddComponent<Animator>();
    auto* ref = model->AddComponent<ResourceRef>();
    ref->SetRes(a);
    ref->SetRes(a);
    EXPECT_EQ(a->RetainCount(), 2);
    EXPECT_THAT(log, ElementsAre());
    ref->SetRes(b);
    EXPECT_THAT(log, ElementsAre("set res a b"));
    EXPECT_EQ(a->RetainCount(), 1);
    EXPECT_EQ(ref->State, ResourceRefState::Load);

    // Through the pool and back: the asset stays, the animators rest.
    const auto store = ComObjectPools::Create();
    store->SetDefaultCapacity(1);
    EXPECT_FALSE(store->UnLoadItem(ref));
    EXPECT_FALSE(animator->IsEnabled());
    EXPECT_EQ(b->RetainCount(), 2);
    EXPECT_EQ(store->LoadItem<ResourceRef>("b"), ref);
    EXPECT_TRUE(animator->IsEnabled());

    store->SetDefaultCapacity(0);
    EXPECT_TRUE(store->UnLoadItem(ref));
    SceneObject* unseen = SceneObject::Create("unseen");
    unseen->SetActive(false);
    unseen->AddComponent<ResourceRef>()->SetRes(b);
    EngineObject::Destroy(unseen);
    EngineLoop::Step(0.1f);
    EXPECT_EQ(b->RetainCount(), 1);
}

TEST_F(ResourceRefTest, AModelThatDoesNotComeHoldsUpThePlayerOnlyOnce) {
    AssetLoader loader;
    loader.isSlow = true;
    const auto ask = [] {
        ModelPoolMgr::Instance().Load("monster", ResourceRefType::Other, nullptr);
        return UtilClick::LoadModel;
    };
    EXPECT_EQ(ask(), 1);
    EngineLoop::Step(6);
    Tick();
    EXPECT_EQ(UtilClick::LoadModel, 0);
    EXPECT_EQ(ask(), 0) << "the next monster";
    loader.Fail();
    loader.Fail();
    EXPECT_EQ(ask(), 1);
    loader.Fail();
    EXPECT_EQ(UtilClick::LoadModel, 0);
}

TEST_F(ResourceRefTest, AFailingHandlerForUnusedAssetsHoldsUpNothingElse) {
    Resource::OnZeroRefAsset = [](Resource*) { throw Error("a slip"); };
    const Ref<SceneObject> model = SceneObject::Create("model");
    model->AddComponent<ResourceRef>()->SetRes(a);
    a->Release();
    EngineObject::Destroy(model.get());
    EngineLoop::Step(0.1f);
    Resource::OnZeroRefAsset = {};
    EXPECT_FALSE(model);
}

TEST_F(ResourceRefTest, AListMayBeUsedWhileItsAssetsAreReleased) {
    std::vector<Kept<Resource>> held{a, b};
    a->Release(); // the list has the last references
    b->Release();
    Resource::OnZeroRefAsset = [&](Resource*) { ReleaseAll(held); };
    ReleaseAll(held);
    Resource::OnZeroRefAsset = {};
    EXPECT_EQ(std::pair(a->mRefCount, b->mRefCount), std::pair(0, 0));
}

TEST_F(ResourceRefTest, ATimedObjectHoldsItsAssetUntilItsTimeIsOver) {
    const Ref<SceneObject> effect = SceneObject::Create("effect");
    SceneObject* unseen = SceneObject::Create("unseen");
    unseen->SetActive(false);
    for (SceneObject* object : {effect.get(), unseen})
        object->AddComponent<DelayDestroyObject>()->InitRef(a, 1);
    EngineLoop::Step(0.5f);
    EXPECT_TRUE(effect);
    EXPECT_EQ(a->RetainCount(), 3);
    EngineLoop::Step(0.6f);
    EXPECT_FALSE(effect);
    EXPECT_EQ(a->RetainCount(), 1);
}

TEST_F(ResourceRefTest, AFixedListOfAssetsIsHeldUntilItIsCleared) {
    ReadyLoader loader;
    loader.assets = {{"a", a}, {"b", b}};
    int calls = 0;
    Tips& tips = Tips::Instance();
    tips.LoadedCallBack = [&] { ++calls; };
    tips.Init();
    EXPECT_FALSE(tips.IsLoaded());
    EXPECT_EQ(calls, 0) << "there is nothing to load";

    tips.paths = {"b", "a"};
    tips.Init();
    EXPECT_TRUE(tips.IsLoaded());
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(tips.GetResouce(0), b);
    EXPECT_EQ(tips.GetResouce("a"), a);
    EXPECT_EQ(tips.GetResouce("c"), nullptr);
    EXPECT_THROW(tips.GetResouce(2), IndexRange);
    EXPECT_EQ(a->RetainCount(), 2);

    tips.Clear();
    EXPECT_FALSE(tips.IsLoaded());
    EXPECT_EQ(a->RetainCount(), 1);
}

} // namespace
} // namespace Orvan
