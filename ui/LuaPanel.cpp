/*
 * Drives a module's screen through building, entering, showing, hiding and leaving. Unless
 * UIIsUseVexel is set, the build waits in the main queue, and an enter that comes before it is
 * done is queued again. A hidden view is either switched off or moved away with its canvas
 * disabled; in the second case its objects stay active, so animators, particles and scroll views
 * are stopped one by one. Entering also puts the panel's loader in a shared map, where the static
 * lookups find its widgets by the panel's name.
 */
#include "ui/LuaPanel.h"

#include "core/SEntity.h"
#include "core/ThreadQueue.h"
#include "core/modules/EventKeys.h"
#include "core/util/Util.h"
#include "engine/EngineWorld.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ParticleSystem.h"
#include "platform/GameSettings.h"
#include "ui/binder/ComViewLoader.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {

ORVAN_DEFINE(LuaPanel)

LuaPanel::LuaPanel() : mIsMoved(GameSettings::IsMoveUIAndUnVisible) {}

void LuaPanel::BuildUI() {
    if (GameSettings::UIIsUseVexel) return PanelBuild();
    Retry(&LuaPanel::PanelBuild);
}

void LuaPanel::Retry(void (LuaPanel::*step)()) {
    Gamer::Get<CompThreadQueue>()->AddMainQueue(
        this,
        [step](const Value& self) {
            // The queue holds the panel as a script value, and the step is skipped when that no
            // longer yields a panel.
            if (LuaPanel* panel = self.AsObject<LuaPanel>()) (panel->*step)();
        },
        eQueueType::Main, true);
}

void LuaPanel::PanelBuild() {
    // Binding comes first, so that the script's BuildUI finds its "loader". "gameObject" is set to
    // the view here, not to the object that carries this component.
    Bind(ViewGO.get());
    LuaModule().Set("gameObject", ViewGO);
    LuaComponent::BuildUI();
    mIsFinishBuild = true;
}

void LuaPanel::OnEnter() {
    if (mIsFinishBuild) {
        // Set before the script runs, so that an OnExit called from inside it finds the panel
        // entered and clears the flag again.
        mIsEntered = true;
        LuaComponent::OnEnter();
        if (mIsEntered) ShowEntered(); // else its script has closed it
    } else if (!GameSettings::UIIsUseVexel) {
        Retry(&LuaPanel::OnEnter);
    }
    // Before the build this stores an empty pointer, which FindLoader takes as missing. The queued
    // OnEnter puts the real loader in its place.
    _dicAllLoader.Set(GetSceneObject().name, _loader);
}

void LuaPanel::ShowEntered() {
    // On the first enter nothing has been stopped yet, so there is nothing to start again.
    if (mIsFinishEnter) {
        SetAnimator(true);
        SetParticleSystem(true);
        SetScrollRect(true);
    }
    SetUIDepth(ViewGO.get(), true);
    // The canvas comes on after the depth is set, and only on the first enter. Later enters leave
    // it as it is, and a covered panel waits for SetCanvasEnable.
    if (!mIsFinishEnter && !mIsCovered) mCanvas->SetEnabled(true);
    mIsFinishEnter = true;
}

void LuaPanel::OnExit() {
    if (std::exchange(mIsEntered, false)) {
        LuaComponent::OnExit();
        SetAnimator(false);
        SetParticleSystem(false);
        SetScrollRect(false);
        SetUIDepth(ViewGO.get(), false);
    } else if (!GameSettings::UIIsUseVexel) {
        Retry(&LuaPanel::OnExit);
    }
}

void LuaPanel::SetVisible(bool active) {
    const bool wasShown = std::exchange(mIsShown, active); // scripts may change their mind on the way
    // Taken only when a shown view begins to hide, so a repeated hide or a later show keeps to the
    // way in which it was hidden.
    if (wasShown && !active) mIsMoved = GameSettings::IsMoveUIAndUnVisible;
    if (!active) Guarded(*this, "OnBeginExit", [&] { OnBeginExit(); }); // it goes in any case
    // If the script's OnBeginExit has called SetVisible(true), that inner call has done its work
    // already, and going on would hide the view again.
    if (mIsShown != active) return;
    Move(active);
    if (IsVisibleView()) {
        ViewRootGO->SetActive(active);
    } else {
        mCanvas->SetEnabled(active);
        SetRaycaster(active);
        if (_loader) _loader->parts.SetVisible(active);
    }
    // Checked once more, because switching the objects above can run scripts that call SetVisible
    // too.
    if (mIsShown == active) LuaComponent::SetVisible(active);
}

void LuaPanel::SetCanvasEnable(bool active, bool isNotifyLua) {
    mCanvas->SetEnabled(active);
    if (!isNotifyLua) return;
    mIsCovered = !active;
    Guarded(*this, "OnCanvas", [&] { OnCanvas(active); }); // the other views still have to be switched
}

bool LuaPanel::IsVisibleView() const {
    return isRelease || !mIsMoved;
}

void LuaPanel::Move(bool active) {
    constexpr Vec3 kAway{999999, 999999, 999999};
    Transform& root = ViewRootGO->GetTransform();
    // Covers a view that was moved away while the setting was on and is shown after it went off:
    // it still lies at kAway, so it is brought back to zero. isRelease isn't asked here, so with
    // the setting on such a view is moved as well as switched off.
    const bool isBack = active && root.LocalPosition() == kAway;
    if (GameSettings::IsMoveUIAndUnVisible || isBack) root.SetLocalPosition(active ? Vec3::Zero : kAway);
}

void LuaPanel::SetRaycaster(bool enable) {
    if (IsVisibleView()) return;
    if (!mRaycaster) mRaycaster = ViewRootGO->GetComponent<UiRaycaster>();
    if (mRaycaster) mRaycaster->SetEnabled(enable);
}

template <class T, class Call> void LuaPanel::ForEachInView(Call&& call) const {
    if (IsVisibleView() || !ViewGO) return;
    for (T* one : ViewGO->GetComponentsInChildren<T>(true))
        call(*one);
}

void LuaPanel::SetAnimator(bool enable) {
    ForEachInView<Animator>([&](Animator& animator) { animator.SetEnabled(enable); });
}

void LuaPanel::SetParticleSystem(bool enable) {
    ForEachInView<ParticleSystem>(
        [&](ParticleSystem& particles) { enable ? particles.Play() : particles.Pause(); });
}

void LuaPanel::SetScrollRect(bool enable) {
    ForEachInView<ScrollRectEx>([&](ScrollRectEx& view) { view.SetEnable(enable); });
}

void LuaPanel::SetUIDepth(SceneObject* go, bool enable) {
    if (!IsVisibleView()) Util::SetUIDepth(go, enable);
}

std::shared_ptr<ComViewLoader> LuaPanel::FindLoader(const std::string& key) {
    const auto* entered = _dicAllLoader.Find(key);
    // Entries aren't removed when a panel ends. The weak pointer may have expired, or something
    // else, such as the script table, may still hold a loader that is already destroyed; both
    // count as missing.
    const auto loader = entered ? entered->lock() : nullptr;
    return loader && !loader->IsDestroyed() ? loader : nullptr;
}

bool LuaPanel::TryFindPanel(const std::string& key) {
    return FindLoader(key) != nullptr;
}

SceneObject* LuaPanel::TryFindGO(const std::string& key, const std::string& nodeName, int uiType) {
    const std::shared_ptr<ComViewLoader> loader = FindLoader(key);
    const Component* widget = loader ? loader->TryGetComp(uiType, EventHash(nodeName)) : nullptr;
    return widget ? &widget->GetSceneObject() : nullptr;
}

} // namespace Orvan
