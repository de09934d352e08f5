/*
 * Checks what a finger on the screen picks: whom an aimed skill marks, which ground point lies
 * under a pixel, and which monster a tap singles out. A camera looks straight down on a row of
 * towers and monsters along x, so a case comes down to a few distances on one axis. World places
 * become pixels through that camera, go through the picking code and come back as marked entities,
 * ground points or ids.
 */
#include "battle/pve/TouchPicking.h"

#include "Level.h"
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/views/IBattleViews.h"
#include "engine/SceneObject.h"
#include "engine/scene/Camera.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class TouchPickingTest : public Level {
protected:
    void SetUp() override {
        Level::SetUp();
        UseRows<Config::ConfigCfgSkill>(
            R"({1:{"type":4,"buttleId":1,"attackRange":10,"skillTriggerType":7}})");
        UseRows<Config::ConfigCfgBullet>(R"({1:{"isAOE":1,"aoeRangeType":1,"aoeRangeWidth":3}})");
        Build(10);
        mTower = &PutTower(0);
        mCamera = SceneObject::Create("camera")->AddComponent<Camera>();
        mCamera->isMain = true;
        mCamera->GetTransform().SetPosition({5, 40, 2});
        // The view runs straight down, so the usual upward vector would be parallel to it and
        // leave the roll undefined. Forward takes its place.
        mCamera->GetTransform().LookAt({5, 0, 2}, Vec3::Forward);
    }

    void TearDown() override {
        // The fixture made the camera itself, outside the level's entities, so it also destroys
        // it, before the level is torn down.
        EngineObject::DestroyNow(&mCamera->GetSceneObject());
        Level::TearDown();
    }

    AttributeTower& PutTower(float x) {
        AttributeTower& tower = MakeTower(1, {x, 0, 0});
        BattleSkills::AddSkillById(tower, 1, 1);
        Battle().AddEntity(tower);
        return tower;
    }

    AttributeEnemy& PutMonster(float x) {
        AttributeEnemy& monster = MakeMonster();
        monster.SetPosition(x, 0, 0);
        Battle().AddEntity(monster);
        return monster;
    }

    Vec2 Pixel(const Vec3& place) const { return mCamera->WorldToScreen(place).ToVec2(); }

    void SetSelected(AttributeEntity& entity, bool isSelected) override {
        // Keeps the order of the calls, since ElementsAre compares order too; taking a mark away
        // is not recorded.
        if (isSelected) mMarked.push_back(&entity);
    }

    // Whom the skill of that cast type would hit when the finger is there.
    std::vector<AttributeEntity*> Mark(eCastType type, float x) {
        mMarked.clear();
        const auto skill = mTower->CurActiveSkill();
        // Changes the tower's own skill, so the cast type stays until the next call sets another
        // one.
        skill->CastType = type;
        UtilBattle::AddMask(*skill, Pixel({x, 0, 0}).ToVec3(), *mTower, nullptr);
        return mMarked;
    }

    AttributeTower* mTower = nullptr;
    Camera* mCamera = nullptr;
    std::vector<AttributeEntity*> mMarked;
};

TEST_F(TouchPickingTest, AnAimedSkillMarksWhomItWouldHit) {
    AttributeEnemy &near = PutMonster(4), &edge = PutMonster(12), &away = PutMonster(30);
    AttributeTower& friendly = PutTower(7);
    EXPECT_THAT(Mark(eCastType::OnlySelf, 4), ElementsAre(mTower));
    // The friendly tower at 7 is just 2 from the finger, within the width of 3, but this cast type
    // marks monsters besides the caster.
    EXPECT_THAT(Mark(eCastType::CurSelectPos, 5), ElementsAre(mTower, &near));
    // The finger is at 30, but the range ends at 10, so the area lies there. The monster at 12 is
    // 2 away and is hit, those at 4 and 30 are not.
    EXPECT_THAT(Mark(eCastType::CurSelectPos, 30), ElementsAre(mTower, &edge))
        << "no further than it reaches";
    EXPECT_THAT(Mark(eCastType::CurSelectedTarget, 11), ElementsAre(mTower, &edge));
    EXPECT_THAT(Mark(eCastType::SelectTower, 6), ElementsAre(mTower, &friendly));
    EXPECT_THAT(Mark(eCastType::SelectTower, 1), ElementsAre(mTower)) << "it doesn't choose itself";
    // Now two monsters stand at 12, equally far from the finger. The one added to the battle first
    // must win, so that the mark does not jump between them.
    away.SetPosition(12, 0, 0);
    EXPECT_THAT(Mark(eCastType::CurSelectedTarget, 11), ElementsAre(mTower, &edge))
        << "the older one of equals";
}

TEST_F(TouchPickingTest, TheMainCameraLeadsTheFingerToTheGround) {
    EXPECT_NEAR(Vec3::Distance(UtilBattle::GetPos(Pixel({8, 0, 3})), {8, 0, 3}), 0, 1e-3);
}

TEST_F(TouchPickingTest, ASecondTapTakesTheMarkAway) {
    AttributeEnemy &one = PutMonster(4), &other = PutMonster(5);
    // A reference, so every check below reads the ids as the last tap left them.
    const BattleDatas& datas = State().Datas;
    // While fire may not be set, a tap still moves the focus, and FireId keeps its -1 for nobody.
    State().IsCanSetFire = false;
    Battle().OnSetFire(one);
    EXPECT_THAT((std::vector{datas.FireId, datas.FocusID}), ElementsAre(-1, one.ID()));
    State().IsCanSetFire = true;
    Battle().OnSetFire(other);
    EXPECT_THAT((std::vector{datas.FireId, datas.FocusID}), ElementsAre(other.ID(), other.ID()));
    Battle().OnSetFire(other);
    EXPECT_THAT((std::vector{datas.FireId, datas.FocusID}), ElementsAre(-1, -1));
}

} // namespace
} // namespace Orvan
