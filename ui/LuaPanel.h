#pragma once

#include "engine/ui/Canvas.h"
#include "ui/LuaComponent.h"

namespace Orvan {

// The screen of a module, driven by a script table. Views are hidden by switching them off, or, while the
// setting `IsMoveUIAndUnVisible` is on and the module does not release, by moving them out of sight. They
// come back the same way, whatever the setting is by then.
class LuaPanel : public LuaComponent {
    ORVAN_TYPE(LuaPanel, LuaComponent)

public:
    LuaPanel();

    bool isRelease = false;
    Ref<SceneObject> ViewGO;     // the view
    Ref<SceneObject> ViewRootGO; // above it, with the canvas
    Ref<Canvas> mCanvas;

    void BuildUI() override; // at once, or in a later frame
    void PanelBuild();
    void OnEnter() override;
    void OnExit() override;
    void SetVisible(bool active) override;

    // Shows or hides the canvas, and tells the script ("OnCanvas") when asked to.
    void SetCanvasEnable(bool active, bool isNotifyLua);
    bool IsVisibleView() const; // hidden by switching it off
    void Move(bool active);     // into sight, or out of it if views are moved

    // These do nothing unless the view is one that is moved.
    void SetRaycaster(bool enable);
    void SetAnimator(bool enable);
    void SetParticleSystem(bool enable);
    void SetScrollRect(bool enable);
    void SetUIDepth(SceneObject* go, bool enable);

    // By the name of the module. Null when the panel, the kind or the widget is missing.
    static bool TryFindPanel(const std::string& key);
    static SceneObject* TryFindGO(const std::string& key, const std::string& nodeName, int uiType);

protected:
    void OnEnd() override { EngineObject::Destroy(ViewRootGO.get()); }

private:
    void ShowEntered();
    template <class T, class Call> void ForEachInView(Call&& call) const;
    void Retry(void (LuaPanel::*step)()); // in a later frame, when the view is built by then

    static std::shared_ptr<ComViewLoader> FindLoader(const std::string& key); // null when its panel has ended

    static inline SlotMap<std::string, std::weak_ptr<ComViewLoader>> _dicAllLoader; // by the panel's name

    Ref<UiRaycaster> mRaycaster;
    bool mIsShown = false; // or about to be
    bool mIsFinishBuild = false;
    bool mIsEntered = false;     // its script has to hear of the exit
    bool mIsCovered = false;     // by another view: its canvas stays off
    bool mIsFinishEnter = false; // has been entered at least once
    bool mIsMoved;               // when it is hidden, rather than switched off
};

} // namespace Orvan
