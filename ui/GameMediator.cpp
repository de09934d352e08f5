#include "ui/GameMediator.h"

#include "core/EventKeys.h"
#include "core/EventMgr.h"
#include "core/SEntity.h"
#include "core/ThreadQueue.h"
#include "core/Timer.h"
#include "io/GameMgr.h"
#include "platform/ComPlatform.h"
#include "platform/GameSettings.h"
#include "ui/ViewMgr.h"

namespace Orvan {

void GameMediator::Open(const ValueList& param) {
    isClosed = false;
    if (mTimer > 0) Gamer::Get<CompTimer>()->RemoveTime(std::exchange(mTimer, 0));
    _isOpening = true;
    Param = param;
    if (mState == eModuleState::Finish) {
        Finish();
    } else if (mState == eModuleState::Null) {
        Load();
    }
}

void GameMediator::Load() {
    LockClicks();
    try {
        if (Config.dependRes.empty()) {
            InitLoad({}, {});
        } else {
            mState = eModuleState::Loading;
            GameMgr::Loader().LoadAsyncAssetsByList(Config.dependRes, {this, &GameMediator::InitLoad}, {});
        }
    } catch (...) {
        if (mState == eModuleState::Loading) mState = eModuleState::Null;
        UnlockClicks();
        throw;
    }
}

void GameMediator::InitLoad(const ResourceList& resources, const Value&) {
    for (const Ref<Resource>& resource : resources) {
        resource->Retain();
        mDependRes.push_back(resource);
    }
    mState = eModuleState::Finish;
    try {
        InitNotification();
        InitUI();
    } catch (...) {
        UnlockClicks();
        throw;
    }
    if (GameSettings::UIIsUseVexel) {
        OnFinish();
    } else {
        Gamer::Get<CompThreadQueue>()->AddMainQueue(
            this, [](const Value& self) { self.AsObject<GameMediator>()->OnFinish(); });
    }
}

void GameMediator::OnFinish() {
    try {
        Finish();
    } catch (...) {
        UnlockClicks();
        throw;
    }
    UnlockClicks();
}

void GameMediator::Finish() {
    if (_isOpening) {
        const ValueList param = Param; // the module may open itself again on the way
        OnEnter(param);
    }
    if (std::exchange(mIsNotify, false)) Facade::DispatchLuaCtrl(ConstCtrl::ViewFinished, mModule);
    if (isClosed) Close({});
}

void GameMediator::Close(const ValueList& param) {
    isClosed = true;
    if (!_isOpening || mState != eModuleState::Finish) return;
    OnExit(param);
    Param.clear();
    _isOpening = false;
    if (GameSettings::IsAllRelease || (GameSettings::IsReleaseViewImmediately && IsRelease())) {
        Clear();
    } else if (IsRelease() && GameSettings::IsReleaseView) {
        constexpr int kMaxMemory = 400;
        if (ComPlatform::Instance().GetUseMemory() <= kMaxMemory) ReleaseLater();
    }
}

void GameMediator::ReleaseLater() {
    const int delay = Config.ReleaseTime > 0 ? Config.ReleaseTime : GameSettings::ReleaseViewTime;
    if (delay > 0) {
        mTimer =
            Gamer::Get<CompTimer>()->RunTime(static_cast<float>(delay), {this, &GameMediator::DelayClear});
    } else {
        Clear();
    }
}

void GameMediator::DelayClear(const Value&) {
    if (mTimer > 0) Clear(); // a cancelled timer can still run in the tick of its end
}

void GameMediator::Clear() {
    ViewMgr::Instance().Clear(*this);
    for (const Ref<Resource>& resource : std::exchange(mDependRes, {}))
        resource->Release();
    mState = eModuleState::Null;
    mTimer = 0;
}

void GameMediator::AddDependRes(const std::vector<std::string>& paths) {
    Config.dependRes.insert(Config.dependRes.end(), paths.begin(), paths.end());
}

void GameMediator::Reparent() {
    if (LuaPanel) ViewMgr::Instance().Reparent(Hierarichy, *LuaPanel->mCanvas);
}

void GameMediator::SetCanvasEnable(bool active) {
    if (LuaPanel) LuaPanel->SetCanvasEnable(active, true);
}

void GameMediator::LockClicks() {
    EventMgr::Instance().SetEnable(false);
    mLocksClicks = true;
}

void GameMediator::UnlockClicks() {
    if (std::exchange(mLocksClicks, false)) EventMgr::Instance().SetEnable(true);
}

} // namespace Orvan
