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

// Lets the battle's controller hear the commands of a new kernel.
inline void ListenToBattle() {
    static bool isListening = false;
    BattleController& battle = BattleController::Instance(); // listens when it is made
    if (std::exchange(isListening, true)) battle.InitNotify();
}

// The tower battle with views, and models that tests describe.
class WatchedLevel : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        Gamer::Scene().AddComponent<CompNotifyCtrl>();
        Gamer::Scene().AddComponent<CompNotifyView>();
        ListenToBattle();
        UseRows<Config::ConfigCfgEffect>("{1:{}}");
        UseRows<Config::ConfigCfgEffectTime>("{1:{}}");
        UseRows<Config::ConfigCfgGeneralShaderParams>(R"({"none":{}})");
        mLoader.AddTemplate(ConstString::ShadowPrefab, R"({"name": "shadow"})");
        VexelFunction::DestroySelf = [](SceneObject* object) { EngineObject::Destroy(object); };
        Views().SetDefaultCapacity(3);
        ModelPoolMgr::Instance().SetDefaultCapacity(3);
        IBattleViews::Install(&BattleRender::Instance());
    }

    void TearDown() override {
        Battle().Clear();
        State().SetSpeed(1);
        IBattleViews::Install(nullptr);
        ModelPoolMgr::Instance().Dispose();
        VexelFunction::DestroySelf = {};
        KernelFixture::TearDown();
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

    // The objects below a fixed one.
    static std::vector<std::string> Names(RootTag tag) {
        const Transform& root = SceneRoot::Instance().GetRoot(tag)->GetTransform();
        std::vector<std::string> names;
        for (int i = 0; i < root.ChildCount(); ++i)
            if (const Transform* child = root.Child(i)) names.push_back(child->GetSceneObject().name);
        return names;
    }

    AssetLoader mLoader;
};

} // namespace Orvan
