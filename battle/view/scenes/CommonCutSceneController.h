#pragma once

#include "battle/view/pve/EntityTower.h"
#include "engine/scene/Animator.h"

namespace Orvan {

// Introduces a tower by a staged scene, while the battle stands still. It stands on the scene's template,
// whose animation calls the steps by their names.
class CommonCutSceneController : public SBehaviour {
    ORVAN_TYPE(CommonCutSceneController, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    static inline Ref<EntityTower> mCutSceneTower; // the hero; or empty
    static inline Ref<CommonCutSceneController> Instance;

    // Set by the template
    Ref<Animator> MainAnimator;    // its own object's unless the template sets one
    Vec3 ShangTaiEuler{0, -90, 0}; // the hero's angles on stage and afterwards
    Ref<Transform> HeroHangePoint;
    std::vector<std::string> HideNodePaths; // of objects in the scene

    // One scene at a time: while it runs, further towers come without one, and `PlayCutScene` does nothing.
    // A scene that has no template ends at once.
    static void InitCutScene1(EntityTower& tower);
    static void PlayCutScene();
    static void DramaCallBack(); // the scripts have finished the dialogue
    static void Clear();         // with the battle: no more than takes everything away
    static void FinishCutScene();
    static void ClickSkip() { FinishCutScene(); }

    // Steps. A dialogue has the next number; the scripts get it.
    void HideEndPoint();
    void ShowEndPoint();
    static void HideOrShowOtherTower(bool hide);
    void YinCangQiTaYingXiong() { HideOrShowOtherTower(true); } // hides the other heroes
    void YinCanZhiDingJieDian();                                // hides the given objects
    void GuaYingXiong();                                        // hangs the hero into the scene
    void ZouLu();                                               // it walks
    void BiaoYan();                                             // it performs, then idles
    void DaiJi();                                               // it idles
    void DuiHua();                                              // dialogue
    void ZanTing();                                             // halts the scene while there is a dialogue
    void DuiHuaHeZanTing();                                     // both
    void DuiHuaDouZanTing(); // both, and the battle gets another pause until the dialogue's end
    void ShangTai();         // the hero goes to its place in the battle
    void JieSu() { FinishCutScene(); }
    void InitSkipUI(); // shows the button that ends it

protected:
    void InitMono() override;
    void OnLateFrameUpdate() override { UpdateShadows(); } // the battle's views stand still

private:
    static void Pause();
    static void Resume();
    static void OnSkipUI(SceneObject& panel);
    static void PutHeroBack(const Vec3& euler);
    static void UpdateShadows();

    static inline Ref<SceneObject> mSkipUI;
    static inline bool mIsRunning = false;
    static inline int mRun = 0;    // what was loaded for an earlier one is dropped
    static inline int mPauses = 0; // that the scene has taken

    ComTimer _timer;
    int DramaIndex = 1;
    bool isDoingDrama = false;
    bool isEndPointHide = false;
    bool DoCallBackResume = false; // the dialogue has a pause of its own
    std::vector<Ref<SceneObject>> hideObjList;
};

} // namespace Orvan
