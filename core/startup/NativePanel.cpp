/*
 * Drives the loading screen from its first message to its removal. InitMono finds the child
 * objects and publishes the panel, and Init starts the clock. Each frame then either moves the bar
 * a little or, once Hide has been called and enough time has passed, takes the panel away.
 * ShowUpdate adds the question from a built-in prefab, whose buttons call the stored handler or
 * quit.
 */
#include "core/startup/NativePanel.h"

#include "base/Number.h"
#include "base/Text.h"
#include "core/log/Logger.h"
#include "core/log/UtilLog.h"
#include "core/modules/VexelFunction.h"
#include "core/util/UtilGameObject.h"
#include "engine/EngineLoop.h"
#include "engine/assets/BuiltinResources.h"
#include "engine/scene/Camera.h"
#include "platform/GameSettings.h"
#include "platform/host/ComPlatform.h"
#include "script/OrvanLua.h"

namespace Orvan {

ORVAN_DEFINE(NativePanel)

namespace {

// Takes a scene object or a component; for a component it switches the whole object that carries
// it. An empty reference is passed over, so callers need not know which children the view has.
template <class T> void Show(const Ref<T>& part, bool visible) {
    if (!part) return;
    if constexpr (std::is_same_v<T, SceneObject>) {
        part->SetActive(visible);
    } else {
        part->GetSceneObject().SetActive(visible);
    }
}

// No script can be read yet when the start asks the player.
void CheckStart() {
    // TaskLua sets this handler when the base script has arrived, so from then on the question is
    // refused.
    if (OrvanLua::handler) throw Error("only the start can ask the player for an update");
}

} // namespace

void NativePanel::InitMono() {
    const SceneObject* view = &GetSceneObject();
    mText = UtilGameObject::FindChild<Text>(view, "Text");
    if (mText) {
        mSlider = UtilGameObject::FindChild<Slider>(view, "sld_progress");
        mRawImage = UtilGameObject::FindChild<RawImage>(view, "img_bg");
        sld_progress_update = UtilGameObject::FindChild(view, "sld_progress_update");
        mtxt_num = UtilGameObject::FindChild<Text>(view, "txt_num");
    }
    mInstance = this;
}

void NativePanel::Init() {
    UtilLog::LogInfo("channel " + GameSettings::Channel);
    // Hides the message as well, so it has to come before SetText, which shows it again.
    HideUpdate();
    SetText("正在加载文件");
    mStart = EngineTime::UnscaledTime();
}

void NativePanel::SetText(const std::string& text) {
    if (!mText) return;
    mText->text = text;
    Show(mText, true);
}

void NativePanel::SetVisible(bool visible) {
    GetSceneObject().SetActive(visible);
}

void NativePanel::SetProcessVisible(bool visible) {
    Show(mSlider, visible);
    if (visible) Show(sld_progress_update, false);
}

void NativePanel::SetProcess(float percent) {
    SetProcessVisible(true);
    // Callers give 0 to 100, the slider gets a fraction: 45 becomes 0.45.
    if (mSlider) mSlider->SetValue(percent / 100);
}

void NativePanel::SetProgressUpdate(int current, int total) {
    const float part = static_cast<float>(current) / static_cast<float>(total);
    Show(sld_progress_update, true);
    // Shown directly, because SetProcessVisible(true) would hide the counter that has just been
    // shown.
    Show(mSlider, true);
    if (mtxt_num) mtxt_num->text = ToText(current) + "/" + ToText(total);
    if (mSlider) mSlider->SetValue(part);
    // Multiplies before it divides, as integers would otherwise give 0 until the end: 3 of 8 is
    // 300 / 8 = 37.
    SetText(Format("正在下载更新 <color=#98FF52FF>{0}%..</color>", current * 100 / std::max(total, 1)));
}

void NativePanel::ShowUpdate(std::function<void()> handler) {
    CheckStart();
    Handler = std::move(handler);
    EngineObject* asset = BuiltinResources::Load("update");
    const SceneObject* update =
        UtilGameObject::AddPrefab(&GetSceneObject(), As<SceneObject>(asset), false, std::string("update"));
    BuiltinResources::Release(asset);
    mUpdate = UtilGameObject::FindChild(update, "pnl_update");
    mBtnUpdate = UtilGameObject::FindChild<Button>(update, "btn_update");
    mBtnCancel = UtilGameObject::FindChild<Button>(update, "btn_cancel");
    mSizeText = UtilGameObject::FindChild<Text>(update, "txt_size");
    mBtnUpdate->onClick += {this, &NativePanel::ClickUpdate};
    mBtnCancel->onClick += {this, &NativePanel::ClickCancel};
    Show(mUpdate, true);
    Show(mText, true);
}

void NativePanel::SetSize(const std::string& text) {
    if (mUpdate && mSizeText) mSizeText->text = text;
}

void NativePanel::HideUpdate() {
    Show(mUpdate, false);
    Show(mText, false);
}

void NativePanel::ClickUpdate() {
    CheckStart(); // again: the question may be older than the scripts
    Logger::Log("ClickUpdate");
    HideUpdate();
    Handler();
}

void NativePanel::ClickCancel() {
    Logger::Log("ClickCancel");
    ComPlatform::Instance().Quit("");
}

void NativePanel::Hide() {
    mIsCheck = true;
    Check();
}

void NativePanel::Check() {
    if (!mIsCheck || EngineTime::UnscaledTime() - mStart <= static_cast<double>(AminationTime)) return;
    const SceneObject* eye = SceneObject::Find("2DCamera");
    if (Camera* camera = eye ? eye->GetComponent<Camera>() : nullptr) camera->SetEnabled(true);
    if (SceneObject* view = SceneObject::Find("2DUI")) view->SetActive(false);
    DestoryAll();
}

void NativePanel::DestoryAll() {
    // The static reference is emptied first, so Instance() no longer gives out the panel while it
    // is destroyed, and a second call finds nothing to destroy.
    if (const Ref<NativePanel> panel = std::exchange(mInstance, nullptr)) {
        VexelFunction::DestroySelf(&panel->GetSceneObject());
    }
    BuiltinResources::UnloadUnused();
}

void NativePanel::OnFrameUpdate() {
    Check();
    // Check may just have removed this panel; its children must not be touched after that.
    if (mInstance != this) return;
    // The bar moves by frames and not by work done: after 20 frames it stands at 30 percent.
    mCurrent += 1.5f;
    SetProcess(mCurrent);
}

} // namespace Orvan
