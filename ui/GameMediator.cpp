#include "ui/GameMediator.h"

#include "core/SEntity.h"
#include "core/ThreadQueue.h"
#include "core/Timer.h"
#include "core/log/Guard.h"
#include "core/modules/EventKeys.h"
#include "core/modules/EventMgr.h"
#include "core/util/LoadLock.h"
#include "io/assets/GameMgr.h"
#include "platform/GameSettings.h"
#include "platform/host/ComPlatform.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(GameMediator)

// Locks clicks from the start of a load until the module has entered. Whoever has to go on with the opening
// holds it, so it ends when a step throws or the loader gives up, too.
class GameMediator::Opening {
public:
    explicit Opening(GameMediator& module) : mModule(&module) {}

    ~Opening() {
        mLock.End();
        if (mModule && mModule->mState == eModuleState::Loading) mModule->GiveUp(); // nothing has come
    }

private:
    const Ref<GameMediator> mModule;
    LoadLock mLock{[](bool isLocked) { EventMgr::Instance().SetEnable(!isLocked); }};
};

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
    const auto opening = std::make_shared<Opening>(*this);
    if (mDependResPah().empty()) return InitLoad({}, opening);
    mState = eModuleState::Loading;
    const auto finish = [self = Ref(this), opening](const ResourceList& resources, const Value&) {
        if (self) self->InitLoad(resources, opening);
    };
    GameMgr::Loader().LoadAsyncAssetsByList(mDependResPah(), finish, {});
}

void GameMediator::InitLoad(const ResourceList& resources, const OpeningPtr& opening) {
    for (const Ref<Resource>& resource : resources)
        mDependRes.emplace_back(&*resource);
    mState = eModuleState::Finish;
    try {
        InitNotification();
        InitUI();
    } catch (...) {
        RunGuarded([this] { Clear(); });
        GiveUp();
        throw;
    }
    if (GameSettings::UIIsUseVexel) {
        Finish();
    } else {
        mState = eModuleState::Loading; // whoever opens or closes it until then waits
        Gamer::Get<CompThreadQueue>()->AddMainQueue(
            {},
            [self = Ref(this), opening](const Value&) {
                if (!self) return;
                self->mState = eModuleState::Finish;
                self->Finish();
            },
            eQueueType::Main, true);
    }
}

// The next opening tries again.
void GameMediator::GiveUp() {
    mState = eModuleState::Null;
    if (Facade::IsHas(mModule)) Facade::Close(mModule);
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
    _isOpening = false;
    OnExit(param);
    if (_isOpening) return; // it has opened itself again
    Param.clear();
    if (GameSettings::IsAllRelease || (GameSettings::IsReleaseViewImmediately && IsRelease())) {
        Clear();
    } else if (IsRelease() && GameSettings::IsReleaseView) {
        constexpr int kMaxMemory = 400;
        if (ComPlatform::Instance().GetUseMemory() <= kMaxMemory) ReleaseLater();
    }
}

void GameMediator::ReleaseLater() {
    const int delay = ReleaseTime() > 0 ? ReleaseTime() : GameSettings::ReleaseViewTime;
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
    ReleaseAll(mDependRes);
    mState = eModuleState::Null;
    mTimer = 0;
}

void GameMediator::AddDependRes(const std::vector<std::string>& paths) {
    Config.dependRes.insert(Config.dependRes.end(), paths.begin(), paths.end());
}

void GameMediator::Reparent() {
    ViewMgr::Instance().Reparent(*this);
}

void GameMediator::SetCanvasEnable(bool active) {
    if (LuaPanel) LuaPanel->SetCanvasEnable(active, true);
}

} // namespace Orvan
