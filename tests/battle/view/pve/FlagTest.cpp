/*
 * Checks how a flag shows its hit points: whole, hit, broken, blasted or hidden. SetCurValue
 * drives it all, with the first value after InitPoolable or Remove counting as full, and Look()
 * turns the model's visible state into a short string that is empty for an unhurt flag. The tests
 * run through a course of values, let the assets come late, and use one flag again over several
 * battles through the pool.
 */
#include "battle/view/pve/Flag.h"

#include "WatchedLevel.h"
#include "battle/pve/LevelSetup.h"
#include "core/util/UtilGameObject.h"
#include "support/FakeScripts.h"

namespace Orvan {
namespace {

class FlagTest : public WatchedLevel {
protected:
    void SetUp() override {
        WatchedLevel::SetUp();
        GOMonoPoolMgr::Instance().SetDefaultCapacity(3);
        const auto* model = mLoader
                                .AddTemplate("Battle/zhongdian/flag_01.prefab", R"({"name": "model",
            "components": [{"type": "Orvan.Animation", "clips": ["stand", "hurt"], "lengths": [1, 0.5]}],
            "children": [{"name": "fbx_zhongdian", "children": [{"name": "shuijing"}]},
                         {"name": "dian", "active": false}, {"name": "911702"}]})")
                                .Prefab();
        // The crystal gets a material of its own, so that the change to the broken one can be told
        // by comparing the two.
        UtilGameObject::GetChild(model, "fbx_zhongdian/shuijing")->AddComponent<Renderer>()->sharedMaterials =
            {Material::Create(nullptr)};
        mLoader.Add("Battle/shuijing/mat_flag-shuijing1_02.mat", mBroken.get());
        mLoader.AddTemplate("Battle/UI/FlagHp.prefab", R"({"name": "hp"})");
        mFlag = SceneObject::Create("flag")->AddComponent<Flag>();
        mFlag->InitPoolable(1);
    }

    // The words are added in a fixed order, each but "blasted" with a space in front. That is why
    // an expected text such as " broken" begins with one. The model is found as the child "flag",
    // whatever its prefab is called.
    std::string Look() const {
        const SceneObject* model = UtilGameObject::GetChild(&mFlag->GetSceneObject(), "flag");
        const auto isShown = [model](const char* part) {
            return UtilGameObject::GetChild(model, part)->ActiveSelf();
        };
        const auto* crystal = UtilGameObject::GetChild<Renderer>(model, "fbx_zhongdian/shuijing");
        std::string look = isShown("dian") ? "blasted" : "";
        if (!isShown("fbx_zhongdian")) look += " gone";
        if (crystal->sharedMaterials.front() == mBroken) look += " broken";
        if (isShown("911702")) look += " hit";
        if (model->GetComponent<Animation>()->Clip() == "hurt") look += " shaking";
        if (!mFlag->GetSceneObject().ActiveSelf()) look += " hidden";
        return look;
    }

    const Ref<Material> mBroken = Material::Create(nullptr);
    Flag* mFlag = nullptr;
};

// The first value, 10, sets what is full. 8 shows a hit, 3 breaks the crystal without showing a
// hit, and 2 hits the broken one. At 5 the flag is back but still broken, so half of the full
// value counts as broken too.
TEST_F(FlagTest, ItIsHitBreaksBlastsAndComesBack) {
    struct {
        int hp;
        const char *look, *later;
    } const kCourse[] = {
        {10, "", ""},
        {8, " hit shaking", ""},
        {3, " broken", " broken"},
        {2, " broken hit shaking", " broken"},
        {0, "blasted gone broken", "blasted gone broken hidden"},
        {5, " broken", " broken"},
    };
    for (const auto& [hp, look, later] : kCourse) {
        mFlag->SetCurValue(hp);
        EXPECT_EQ(Look(), look) << hp;
        // Longer than the hurt clip of 0.5 s and the hit mark, and long enough for the blasted
        // flag to be hidden.
        EngineLoop::Step(1.6f);
        EXPECT_EQ(Look(), later) << hp;
    }
    // The former full value must go as well. Otherwise the 4 set next would be measured against 10
    // and look broken.
    mFlag->Remove();
    EXPECT_EQ(Look(), "") << "for the next battle";
    mFlag->SetCurValue(4);
    EXPECT_EQ(Look(), "") << "whose first value is no loss";
}

TEST_F(FlagTest, AFlagThatComesLateLooksAsItStandsByThen) {
    mLoader.isSlow = true;
    for (const auto& [hp, look] : {std::pair(8, ""), {3, " broken"}, {0, "blasted gone"}}) {
        mFlag = SceneObject::Create("flag")->AddComponent<Flag>();
        mFlag->InitPoolable(1);
        // Both values are set before the model is there. It must show the state they lead to but
        // not replay the loss: 8 looks unhurt, with no hit or shaking.
        mFlag->SetCurValue(10);
        mFlag->SetCurValue(hp);
        mLoader.Arrive();
        EXPECT_EQ(Look(), look) << hp;
    }
}

TEST_F(FlagTest, AWallOfFewHitPointsBeginsUnhurtAndStraight) {
    struct Scripts : FakeHost {
        ScriptTable FindTable(std::string_view) override {
            return MakeTable({{"1", MakeTable({{"flag", 1}})}});
        }
    } scripts;
    mLoader.AddTemplate("Battle/Pendant/EmptyFlag.prefab", R"({"name": "model"})");
    // Puts the fixture's flag into the pool, from where the wall takes it. That is how mFlag can
    // still be used to watch the wall, and the CurValue check in the loop confirms it.
    GOMonoPoolMgr::Instance().Dispose(mFlag); // for the wall
    // Each battle ends with the flag hit and shaking, so the second and third show whether the
    // pool hands it out restored.
    for (const int battle : {1, 2, 3}) {
        SCOPED_TRACE(battle);
        State().Datas.IsShowEndPoint = true;
        LevelSetup::SetMap(1);
        LevelSetup::AddAttackPath(1, 0, 0, 0);
        LevelSetup::AddWall(5, {1}, 1);
        LevelSetup::AddEndPoint(1, {}, 5);
        ASSERT_EQ(mFlag->CurValue(), 5);
        EXPECT_EQ(Look(), "");
        EXPECT_NEAR(mFlag->GetTransform().Euler().y, 180, 0.01f);
        LevelSetup::SetEndPointHp(1, 4);
        EXPECT_EQ(Look(), " hit shaking");
        Battle().Clear();
    }
}

// Its assets arrive when it lies in the pool already.
TEST_F(FlagTest, HitPointsOfAHiddenFlagDoNotShow) {
    SceneObject::Create("3DUI", &SceneObject::Create("UI_3D")->GetTransform());
    mLoader.isSlow = true;
    auto* flag = SceneObject::Create("flag")->AddComponent<Flag>();
    flag->InitPoolable(1);
    flag->SetCurValue(10);
    // Hidden before anything has arrived, so the late assets must respect that and create no
    // FlagHp.
    flag->SetVisible(false);
    mLoader.Arrive();
    EXPECT_FALSE(SceneObject::FindComponent<FlagHp>());
    // Nothing more is delivered after this, so showing the flag has to create the FlagHp from what
    // has already come.
    flag->SetVisible(true);
    EXPECT_TRUE(SceneObject::FindComponent<FlagHp>());
}

} // namespace
} // namespace Orvan
