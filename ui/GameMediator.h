#pragma once

#include "core/modules/Mediator.h"
#include "data/ConfigModule.h"
#include "io/assets/Resource.h"
#include "ui/CanvasTag.h"
#include "ui/LuaPanel.h"

namespace Orvan {

enum class eModuleState { Null, Loading, Finish }; // nothing loaded, loading, view built

// The mediator of a screen or window: loads the module's resources, has its view built, enters and exits
// it, and gives everything up some time after it has closed. Clicks are locked while it loads.
class GameMediator : public Mediator {
    ORVAN_TYPE(GameMediator, Mediator)

public:
    // Both set by whoever builds the module's view.
    Ref<SceneObject> GOViewRoot;
    Ref<Orvan::LuaPanel> LuaPanel;

    Orvan::Config::ModuleCfgItem Config; // the module's settings
    CANVAS_TAG Hierarichy = ROOT_POPUP;
    const std::string& GetModuleName() const { return mModule; }
    const std::vector<Kept<Resource>>& Res() const { return mDependRes; }
    const std::vector<std::string>& mDependResPah() const { return Config.dependRes; }
    bool IsRelease() const { return Config.isRelease; }
    int ReleaseTime() const { return Config.ReleaseTime; } // seconds; 0 or less: the build's setting
    int IsAnimation() const { return Config.IsAnimation; }
    bool IsWindow() const { return Config.IsWindow; }
    bool IsOpenWithAudio() const { return Config.IsOpenWithAudio; }

    // Asked again while it loads, the module enters once, with the newest parameters.
    void Open(const ValueList& param) override;
    // While it loads: the module closes as soon as it has entered.
    void Close(const ValueList& param) override;
    void Clear() override;
    void SetIsNotify(bool isNotify) override { mIsNotify = isNotify; }
    void AddDependRes(const std::string& path) override { Config.AddDepend(path); } // once

    void AddDependRes(const std::vector<std::string>& paths);

    void Reparent(); // puts the panel on top of its layer
    virtual void SetCanvasEnable(bool active);

protected:
    std::string mModule, mFolder; // name, and folder of its scripts

private:
    virtual void InitNotification() = 0;
    virtual void InitUI() = 0; // builds the view

    class Opening;
    using OpeningPtr = std::shared_ptr<Opening>;

    void Load();
    void InitLoad(const ResourceList& resources, const OpeningPtr& opening);
    void GiveUp();
    void Finish();
    void ReleaseLater();
    void DelayClear(const Value& data);

    eModuleState mState = eModuleState::Null;
    std::vector<Kept<Resource>> mDependRes;
    ValueList Param; // of the current opening
    bool mIsNotify = false;
    bool _isOpening = false; // open, or on the way
    bool isClosed = false;   // a close was requested
    int mTimer = 0;          // of the pending release
};

} // namespace Orvan
