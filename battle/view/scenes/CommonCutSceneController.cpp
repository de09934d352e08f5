/*
 * Plays a cut-scene inside a running battle and puts everything back afterwards. `InitCutScene1`
 * takes the hero and `PlayCutScene` pauses the battle and loads the scene, whose component makes
 * itself `Instance`. While it plays, the methods registered in `Describe` move the hero, hide what
 * stands around and start dialogues. `FinishCutScene` ends it through `Clear` and returns the hero
 * to the battle. The running flag, the hero, the pause count and the run number are shared by all
 * of these steps.
 */
#include "battle/view/scenes/CommonCutSceneController.h"

#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/shared/Const.h"
#include "battle/view/models/RenderComAnimate.h"
#include "battle/view/pve/BattleRender.h"
#include "core/SceneRoot.h"
#include "core/modules/EventKeys.h"
#include "core/util/UtilGameObject.h"
#include "engine/ui/Selectable.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(CommonCutSceneController)

namespace {

using Scene = CommonCutSceneController;

// Plays it from the start, even though the tower's view leaves its animation to the scene.
void PlayOnHero(eAnimationState state, const char* clip) {
    const Ref<EntityTower>& hero = Scene::mCutSceneTower;
    if (!hero) return;
    if (auto* animation = As<RenderComAnimateRole>(hero->ComAnimation.get())) animation->PlayFromStart(clip);
    hero->ComAttribute->SetAnimation(state);
}

} // namespace

void Scene::Describe(TypeInfo& type) {
    // The strings are the names by which these methods are called from outside the code, so
    // renaming a method must leave them alone. Two of them lead to `HideEndPoint`.
    type.Field("MainAnimator", &Scene::MainAnimator)
        .Field("ShangTaiEuler", &Scene::ShangTaiEuler)
        .Field("HeroHangePoint", &Scene::HeroHangePoint)
        .Field("HideNodePaths", &Scene::HideNodePaths)
        .Method("YinCangShuiJing", &Scene::HideEndPoint)
        .Method("HideEndPoint", &Scene::HideEndPoint)
        .Method("ShowEndPoint", &Scene::ShowEndPoint)
        .Method("YinCangQiTaYingXiong", &Scene::YinCangQiTaYingXiong)
        .Method("YinCanZhiDingJieDian", &Scene::YinCanZhiDingJieDian)
        .Method("GuaYingXiong", &Scene::GuaYingXiong)
        .Method("ZouLu", &Scene::ZouLu)
        .Method("BiaoYan", &Scene::BiaoYan)
        .Method("DaiJi", &Scene::DaiJi)
        .Method("DuiHua", &Scene::DuiHua)
        .Method("ZanTing", &Scene::ZanTing)
        .Method("DuiHuaHeZanTing", &Scene::DuiHuaHeZanTing)
        .Method("DuiHuaDouZanTing", &Scene::DuiHuaDouZanTing)
        .Method("ShangTai", &Scene::ShangTai)
        .Method("JieSu", &Scene::JieSu)
        .Method("InitSkipUI", &Scene::InitSkipUI);
}

// Its begin and its end

void Scene::Pause() {
    // Counts the pauses that the cut-scene itself has made, so that `Clear` can give back exactly
    // as many.
    ++mPauses;
    BattleController::Instance().PauseBattle();
}

void Scene::Resume() {
    // At zero there is no pause of the cut-scene left, and one made by others must not be lifted.
    if (mPauses == 0) return;
    --mPauses;
    BattleController::Instance().ResumeBattle();
}

void Scene::InitCutScene1(EntityTower& tower) {
    if (mIsRunning) return;
    mCutSceneTower = &tower;
    // These two changes to the hero are undone in `PutHeroBack`.
    tower.Attr()->ShowingUp = true;
    tower.ShowActiveSkill(false);
    PlayCutScene();
}

void Scene::PlayCutScene() {
    // Set before the loading begins, so a second call during the loading does nothing.
    if (std::exchange(mIsRunning, true)) return;
    Facade::DispatchLuaView(ConstView::HideTopRightUI, true);
    Pause();
    const auto arrived = [](SceneObject* scene, Resource*) {
        // The scene's component should have made itself `Instance` by now. If it isn't part of
        // what was loaded, nothing could ever end the cut-scene, so it is ended here.
        if (Instance && Instance->GetTransform().IsBelow(scene->GetTransform())) return;
        Logger::LogError("there is no cut-scene in " + scene->name);
        EngineObject::Destroy(scene);
        FinishCutScene();
    };
    const std::string& path = BattleProxy::Instance().CutSceneResName;
    // Comes after the pause and the hidden UI on purpose: `FinishCutScene` takes both back.
    if (path.empty()) return FinishCutScene();
    // The check compares the run at the time of the request with the current one. A scene asked
    // for in run 4 is no longer wanted once `Clear` has made it 5.
    ModelPoolMgr::Instance().LoadWithInitPos(
        path, {}, ResourceRefType::Scene, arrived, [run = mRun] { return run == mRun; }, &FinishCutScene);
}

void Scene::InitMono() {
    Instance = this;
    if (!MainAnimator) MainAnimator = GetComponent<Animator>();
}

void Scene::Clear() {
    // Outdates the loads that are still under way.
    ++mRun;
    mIsRunning = false;
    if (const Ref<Scene> scene = std::exchange(Instance, nullptr)) {
        // The hero may still hang in the scene.
        if (mCutSceneTower && mCutSceneTower->GetTransform().IsBelow(scene->GetTransform()))
            SceneRoot::Instance().AddTo(RootTag::Entity, &mCutSceneTower->GetSceneObject());
        for (const Ref<SceneObject>& object : scene->hideObjList)
            if (object) object->SetActive(true);
        // Drops the pending return to idle that `BiaoYan` may have set.
        scene->_timer.Clear();
        EngineObject::Destroy(&scene->GetSceneObject());
    }
    EngineObject::Destroy(mSkipUI.get());
    // Lifts the pause of `PlayCutScene` and that of a dialogue still open.
    while (mPauses > 0)
        Resume();
}

void Scene::FinishCutScene() {
    // Makes a second end, such as a skip just before the regular one, do nothing.
    if (!mIsRunning) return;
    // Read before `Clear`, which destroys the scene and its angles. Without a scene the hero gets
    // a fixed direction.
    const Vec3 euler = Instance ? Instance->ShangTaiEuler : Vec3{0, -90, 0};
    if (Instance && Instance->isEndPointHide) Instance->ShowEndPoint();
    Clear();
    HideOrShowOtherTower(false);
    PutHeroBack(euler);
    // Comes after the towers and the hero have their places again, since the shadows follow them.
    UpdateShadows();
    Facade::DispatchLuaView(ConstView::HideTopRightUI, false);
    Facade::DispatchLuaView(ConstView::FinishCutScene, false);
}

void Scene::PutHeroBack(const Vec3& euler) {
    if (!mCutSceneTower) return;
    Transform& place = mCutSceneTower->GetTransform();
    place.SetLocalEuler(euler);
    mCutSceneTower->Attr()->ShowingUp = false;
    mCutSceneTower->ShowActiveSkill(true);
    mCutSceneTower->BackToIdleAnimation();
    // The battle's own data still hold his place, whatever the cut-scene did with the view.
    place.SetPosition(mCutSceneTower->ComAttribute->PosCurrent());
}

// What stands around

void Scene::HideEndPoint() {
    BattleProxy::Instance().Datas.EndPointsMgr.SetShowEndPoint(false);
    // Lets `FinishCutScene` show them again, even if the scene never does so itself.
    isEndPointHide = true;
}

void Scene::ShowEndPoint() {
    BattleProxy::Instance().Datas.EndPointsMgr.SetShowEndPoint(true);
}

void Scene::HideOrShowOtherTower(bool hide) {
    static constexpr Vec3 kOutOfSight{999, 999, 0};
    if (hide && !mCutSceneTower) return; // those who are hidden come back also without the hero
    BattleProxy::Instance().Datas.Towers.ForEach([hide](AttributeTower& tower) {
        EntityBattle* view = BattleRender::Instance().SafeGetEntityBy(tower.ID());
        if (!view || view == mCutSceneTower.get()) return;
        // The others are moved far away rather than deactivated, and return to the position in
        // their battle data. The hero is left out, as `PutHeroBack` takes care of him.
        view->GetTransform().SetPosition(hide ? kOutOfSight : tower.PosCurrent());
        if (auto* shown = As<EntityTower>(view)) shown->ShowActiveSkill(!hide);
    });
}

void Scene::UpdateShadows() {
    BattleProxy::Instance().Datas.Towers.ForEach([](AttributeTower& tower) {
        if (auto* view = As<EntityAttacker>(BattleRender::Instance().SafeGetEntityBy(tower.ID())))
            view->UpdateShadowPos();
    });
}

void Scene::YinCanZhiDingJieDian() {
    for (const std::string& path : HideNodePaths) {
        SceneObject* object = SceneObject::Find(path);
        if (!object) continue;
        object->SetActive(false);
        // Just what was found and hidden here is remembered; `Clear` activates it again.
        hideObjList.emplace_back(object);
    }
}

// The hero

void Scene::GuaYingXiong() {
    if (!mCutSceneTower || !HeroHangePoint) return;
    Transform& hero = mCutSceneTower->GetTransform();
    // As a child with no offset or turn of its own, he follows each movement of the hanging point.
    hero.SetParent(HeroHangePoint.get());
    hero.SetLocalPosition({});
    hero.SetLocalEuler({});
}

void Scene::ZouLu() {
    PlayOnHero(eAnimationState::Move, "run");
}

void Scene::BiaoYan() {
    PlayOnHero(eAnimationState::Act, ConstString::Act);
    if (!mCutSceneTower || !mCutSceneTower->ComAnimation) return;
    mCutSceneTower->ComAttribute->IsModify = false; // the battle's views leave the pose alone
    // Returns him to idle when the clip has run its length. `Clear` empties this timer, and the
    // reference covers a scene that is gone by then.
    _timer.AddTime(mCutSceneTower->ComAnimation->GetLength(ConstString::Act),
                   [scene = Ref(this)](const Value&) {
                       if (scene) scene->DaiJi();
                   });
}

void Scene::DaiJi() {
    PlayOnHero(eAnimationState::Idle, ConstString::Idle);
}

void Scene::ShangTai() {
    constexpr float kSeconds = 2;
    if (!mCutSceneTower) return;
    const Vec3 place = mCutSceneTower->ComAttribute->PosCurrent();
    // Takes him off the hanging point and back among the battle's entities, so `Clear` no longer
    // finds him below the scene.
    Transform& hero =
        SceneRoot::Instance().AddTo(RootTag::Entity, &mCutSceneTower->GetSceneObject())->GetTransform();
    hero.SetPosition(place);
    hero.SetEuler(ShangTaiEuler);
    const auto arrived = [place](SceneObject* effect, Resource*) {
        SceneRoot::Instance().AddTo(RootTag::Entity, effect)->GetTransform().SetPosition(place);
        // Uses the game's timer and not `_timer`, which `Clear` empties: the effect has to be
        // unloaded even if the cut-scene ends within the two seconds.
        Gamer::Get<CompTimer>()->RunTime(kSeconds, [shown = Ref(effect)](const Value&) {
            if (shown) ModelPoolMgr::Instance().UnLoad(shown.get());
        });
    };
    ModelPoolMgr::Instance().Load("Battle/Effect/800035.prefab", ResourceRefType::Scene, arrived);
}

// Dialogues

void Scene::DuiHua() {
    isDoingDrama = true;
    // Sends the current index and then moves on, so the next call starts the following dialogue.
    Facade::DispatchLuaCtrl(ConstCtrl::CutSceneWaitDrama, DramaIndex++);
}

void Scene::ZanTing() {
    // Stops the animation just while a dialogue is open, because `DramaCallBack` is what sets the
    // speed back to 1.
    if (isDoingDrama && MainAnimator) MainAnimator->SetSpeed(0);
}

void Scene::DuiHuaHeZanTing() {
    // Has to come first: it sets the flag that `ZanTing` tests.
    DuiHua();
    ZanTing();
}

void Scene::DuiHuaDouZanTing() {
    // Flag and pause come before the dialogue, so that an answer arriving at once finds both. The
    // pause count goes from 1 to 2 here and back to 1 in `DramaCallBack`; the last one stays until
    // `Clear`.
    DoCallBackResume = true;
    Pause();
    DuiHuaHeZanTing();
}

void Scene::DramaCallBack() {
    // After `Clear` there is nothing left to do, as it has already lifted the pauses.
    if (!Instance) return;
    Instance->isDoingDrama = false;
    if (Instance->MainAnimator) Instance->MainAnimator->SetSpeed(1);
    // Taking the flag back means one resume for each pause made by `DuiHuaDouZanTing`; a dialogue
    // without such a pause resumes nothing.
    if (std::exchange(Instance->DoCallBackResume, false)) Resume();
}

// The way out

void Scene::InitSkipUI() {
    if (mSkipUI) return mSkipUI->SetActive(true);
    ModelPoolMgr::Instance().LoadWithInitPos(
        "UI/BattlePanel/CutSceneSkip.prefab", {}, ResourceRefType::UI,
        [](SceneObject* panel, Resource*) { OnSkipUI(*panel); }, [run = mRun] { return run == mRun; });
}

void Scene::OnSkipUI(SceneObject& panel) {
    // Two requests may both be under way before the first panel arrives. The later panel goes back
    // to the pool.
    if (mSkipUI) return ModelPoolMgr::Instance().UnLoad(&panel);
    mSkipUI = &panel;
    ViewMgr::Instance().AddToAndCanvas(ROOT_ABOVE_MAIN, panel);
    if (auto* button = UtilGameObject::FindChild<Button>(&panel, "btn_Skip")) button->onClick += &ClickSkip;
}

} // namespace Orvan
