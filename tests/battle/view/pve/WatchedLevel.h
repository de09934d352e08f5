/*
 * Sets up the pve battle together with its views for tests. WatchedBattle reaches the controller,
 * proxy and render singletons and can be mixed into a fixture that already has a kernel;
 * WatchedLevel adds that kernel, the notify components and small model pools. The singletons
 * outlive a test, so StartViews and EndViews must come in pairs, with the notify components in the
 * scene before StartViews.
 */
#pragma once

#include <gmock/gmock.h>

#include "battle/hud/bars/HpBars.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/Const.h"
#include "battle/view/pve/BattleRender.h"
#include "core/SceneRoot.h"
#include "core/modules/Notify.h"
#include "core/modules/VexelFunction.h"
#include "engine/SceneObject.h"
#include "support/AssetLoader.h"
#include "support/KernelFixture.h"
#include "support/MakeTower.h"
#include "support/UseRows.h"

namespace Orvan {

// The tower battle with its views, for fixtures with a kernel and its channels.
class WatchedBattle {
protected:
    static void StartViews(AssetLoader& loader) {
        static bool isListening = false;
        BattleController& battle = Battle(); // listens when it is made
        // The first call makes the controller, which then listens by itself. Later calls find the
        // flag set and register it again, since the controller stays while the kernel is started
        // anew.
        if (std::exchange(isListening, true)) battle.InitNotify();
        UseRows<Config::ConfigCfgEffect>("{1:{}}");
        UseRows<Config::ConfigCfgEffectTime>("{1:{}}");
        UseRows<Config::ConfigCfgGeneralShaderParams>(R"({"none":{}})");
        loader.AddTemplate(ConstString::ShadowPrefab, R"({"name": "shadow"})");
        IBattleViews::Install(&Views());
    }

    static void EndViews() {
        // Clearing comes first, while the views are still installed to let go of what they show.
        // The speed is put back because the proxy is shared with the next test.
        Battle().Clear();
        State().SetSpeed(1);
        IBattleViews::Install(nullptr);
    }

    static BattleController& Battle() { return BattleController::Instance(); }
    static BattleProxy& State() { return BattleProxy::Instance(); }
    static BattleRender& Views() { return BattleRender::Instance(); }

    // Without a health bar, which wants the UI's scene.
    static AttributeEnemy& MakeMonster(int hp) {
        auto& monster = Cast<AttributeEnemy>(*LevelSetup::GetEnemy(7));
        monster.ViewAssetPath = "monster";
        monster.SetHpBarType(static_cast<int>(eHpType::Hide));
        monster.InitHp(hp);
        return monster;
    }

    template <class T> static T& Put(AttributeEntity& entity, const std::string& model) {
        entity.ViewAssetPath = model;
        Battle().AddEntity(entity);
        return Cast<T>(entity);
    }
};

// With models that tests describe.
class WatchedLevel : public KernelFixture, protected WatchedBattle {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        Gamer::Scene().AddComponent<CompNotifyCtrl>();
        Gamer::Scene().AddComponent<CompNotifyView>();
        VexelFunction::DestroySelf = [](SceneObject* object) { EngineObject::Destroy(object); };
        Views().SetDefaultCapacity(3);
        ModelPoolMgr::Instance().SetDefaultCapacity(3);
        StartViews(mLoader);
    }

    void TearDown() override {
        // The views end before DestroySelf is emptied and the kernel stops, because clearing a
        // battle may still destroy objects.
        EndViews();
        VexelFunction::DestroySelf = {};
        KernelFixture::TearDown();
    }

    // The objects below a fixed one.
    static std::vector<std::string> Names(RootTag tag) {
        const Transform& root = SceneRoot::Instance().GetRoot(tag)->GetTransform();
        std::vector<std::string> names;
        // Null children are skipped, so the list can be shorter than ChildCount.
        for (int i = 0; i < root.ChildCount(); ++i)
            if (const Transform* child = root.Child(i)) names.push_back(child->GetSceneObject().name);
        return names;
    }

    AssetLoader mLoader;
};

} // namespace Orvan
