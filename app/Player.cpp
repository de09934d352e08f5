/*
 * Watches the start-up panel and, when alone, plays the sample by clicks and touches. `Look` does
 * a small piece of this at each call and returns, so whatever takes longer, such as a second's
 * wait or a drag, is kept in fields between calls. The way through the menus decides which battle
 * is on: its step count names the pictures, and its next button in view resets the count of casts.
 */
#include "Player.h"

#include <cstdio>

#include "Log.h"
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "core/startup/NativePanel.h"
#include "core/util/UtilGameObject.h"
#include "engine/Application.h"
#include "engine/EngineTime.h"
#include "engine/device/Input.h"
#include "engine/render/Picture.h"
#include "engine/scene/Camera.h"
#include "ui/LuaPanel.h"
#include "ui/binder/WidgetKind.h"

namespace Orvan {
namespace {

// Null while it can't be seen.
SceneObject* FindButton(const std::string& module, const std::string& name) {
    SceneObject* button = LuaPanel::TryFindGO(module, name, btn_);
    return button && button->ActiveInHierarchy() ? button : nullptr;
}

// Needs a main camera; `CastInLevel` makes sure of one before it looks for targets.
Vec2 OnScreen(const AttributeEntity& entity) {
    return Camera::Main()->WorldToScreen(entity.PosCurrent()).ToVec2();
}

} // namespace

void Player::Look() {
    if (mIsAlone) {
        GoOn();
        CastInLevel();
        CastInMatch();
    }
    const Ref<NativePanel> panel = NativePanel::Instance();
    if (!panel || !panel->GetSceneObject().ActiveInHierarchy()) return;
    const SceneObject* view = &panel->GetSceneObject();
    const Text* text = UtilGameObject::FindChild<Text>(view, "Text");
    if (text && text->IsActiveAndEnabled()) Say(mText, text->text);

    const Slider* slider = UtilGameObject::FindChild<Slider>(view, "sld_progress");
    // Cut down to tenths, so that a download prints ten lines at most while it only grows: 0.37
    // becomes 3 and is told as 30%. A hidden slider counts as 0, and the next one is told from its
    // start.
    const int progress =
        slider && slider->IsActiveAndEnabled() ? static_cast<int>(slider->GetValue() * 10) : 0;
    if (progress != mProgress && progress > 0) std::printf("[panel] %d%%\n", progress * 10);
    mProgress = progress;

    Button* accept = UtilGameObject::FindChild<Button>(view, "btn_update");
    if (!accept || !accept->IsActiveAndEnabled()) return;
    if (const Text* size = UtilGameObject::FindChild<Text>(view, "txt_size")) Say(mUpdate, size->text);
    // With somebody at the screen, the update is only told, and the click is left to them.
    if (!mIsAlone) return;
    std::puts("[player] accepts the update");
    accept->Click();
}

// Touches the next button after a second's look at the screen.
void Player::GoOn() {
    struct Step {
        const char *module, *button, *what, *picture;
    };

    static constexpr Step kWay[] = {{"Login", "btn_start", "starts", "login"},
                                    {"Menu", "btn_next", "plays the first level", "menu"},
                                    {"Menu", "btn_next", "plays the second level", "level-result"},
                                    {"Menu", "btn_next", "plays a match", nullptr},
                                    {"Menu", "btn_again", "watches the match again", "match-result"},
                                    {"Menu", "btn_back", "goes back to the menu", nullptr},
                                    {"Menu", "btn_back", "leaves", nullptr}};
    if (mSteps == std::size(kWay)) return;
    const Step& next = kWay[mSteps];
    SceneObject* button = FindButton(next.module, next.button);
    if (!button) {
        // The second has to pass in one go: a button that vanishes meanwhile starts it anew.
        mSeen = 0;
        return;
    }
    // The next button is in view between battles, so the casts of the following one count from 0.
    mCasts = 0;
    if (mSeen == 0) mSeen = EngineTime::Time();
    // A button first seen at 12.0 is clicked in the first frame from 13.0 on.
    if (EngineTime::Time() < mSeen + 1) return;
    // Before the click, which may change the screen.
    if (next.picture) TakePicture(next.picture);
    ++mSteps;
    // Two steps in a row can use the same button; cleared, the time makes the second one wait for
    // itself.
    mSeen = 0;
    std::printf("[player] %s\n", next.what);
    button->GetComponent<Button>()->Click();
}

void Player::CastInLevel() {
    // A drag that has begun is finished first, so there is one finger and one skill at a time.
    if (mDragged > 0) return MoveFinger();
    if (!FindButton("Level", "btn_pause") || !Camera::Main()) return;
    BattleProxy& battle = BattleProxy::Instance();
    battle.Datas.Towers.ForEach([&](AttributeTower& tower) {
        const auto skill = tower.CurActiveSkill();
        // `return` leaves just this tower, not the loop. Once a drag is set up, the towers after
        // it are passed over here.
        if (mDragged > 0 || !skill || !tower.IsActiveSkillValidNow()) return;
        const AttributeEntity* target =
            battle.GetUndeadMonsterInRange(tower.PosCurrent(), skill->CastPreviewRange(), true);
        if (!target) return;
        // Both ends are fixed now; the finger doesn't follow a monster that walks on.
        mFrom = OnScreen(tower);
        mTo = OnScreen(*target);
        mDragged = 1;
    });
}

// One frame of a drag.
void Player::MoveFinger() {
    constexpr int kFrames = 20;
    // With 20 frames the way takes 15: frame 5 is at a third of it, and from frame 15 to 19 the
    // finger stays on the target.
    const float part = std::min(1.0f, static_cast<float>(mDragged) / (kFrames - 5)); // then it rests
    Input::Touch(0, Vec2::Lerp(mFrom, mTo, part));
    if (++mDragged < kFrames) return;
    // `GoOn` has counted two clicks, "starts" and the first level, when that level runs, hence 2.
    // The picture comes before the lift, while the drag still shows.
    if (++mCasts == 2) TakePicture(mSteps == 2 ? "level" : "level-2"); // the first one is the tutorial's
    Input::Lift(0);
    mDragged = 0;
}

void Player::CastInMatch() {
    const SceneObject* heroes = LuaPanel::TryFindGO("Match", "rect_heroes", rect_);
    if (!heroes || !heroes->ActiveInHierarchy()) return;
    // Several heroes may cast in the same frame, unlike the towers of a level.
    for (const SceneObject* hero : UtilGameObject::GetChilds(heroes)) {
        Button* button = UtilGameObject::FindChild<Button>(hero, "btn_cast");
        if (!button || !button->interactable) continue;
        button->Click();
        if (++mCasts == 2) TakePicture("match");
    }
}

void Player::TakePicture(const std::string& name) {
    // The ending matters: `KeepPictures` spares nothing but ".png" when a new device folder is
    // cleared.
    const std::string file = Application::persistentFolder + "/" + name + ".png";
    PictureMaker().Draw().SavePng(file);
    std::printf("[player] takes a picture: %s\n", file.c_str());
}

// `last` is the caller's memory, one for each text on the panel. It holds the text with its tags,
// so a change of colour alone is printed, too.
void Player::Say(std::string& last, const std::string& text) {
    if (text == last) return;
    last = text;
    std::printf("[panel] %s\n", WithoutTags(text).c_str());
}

} // namespace Orvan
