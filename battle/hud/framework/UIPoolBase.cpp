#include "battle/hud/framework/UIPoolBase.h"

#include "battle/hud/framework/UIPoolableFactory.h"
#include "core/log/Guard.h"
#include "core/log/UtilLog.h"
#include "core/util/UtilGameObject.h"
#include "io/assets/GameMgr.h"

namespace Orvan {

ORVAN_DEFINE(UIPoolBase)

void UIPoolBase::Dispose() {
    UIPoolableFactory::Remove(*this);
}

int UIPoolBase::AddTime(float time, TimeHandler handler, Value data) {
    return _timer.AddTime(time, std::move(handler), std::move(data));
}

int UIPoolBase::AddFrame(int frame, TimeHandler handler, Value data) {
    return _timer.AddFrame(frame, std::move(handler), std::move(data));
}

void UIPoolBase::EndAfter(float seconds) {
    AddTime(seconds, {this, &UIPoolBase::End}, mUseNumber);
}

// A cancelled timer may still run within its last tick, when the item has been lent again already.
void UIPoolBase::End(const Value& useNumber) {
    if (useNumber.Get<std::int32_t>() == mUseNumber) Dispose();
}

// What fails in a display is reported here, and changes nothing in the battle that asked for it.
void UIPoolBase::ShowRecord() {
    if (_state == UIItemState::Created) {
        RunGuarded([this] { Refresh(); });
    } else if (_state == UIItemState::OnCreate) {
        _state = UIItemState::Creating;
        RunGuarded([this] { InitRes(); });
    }
}

void UIPoolBase::InitRes() {
    if (IsUI()) GetTransform().AddRect();
    std::vector<std::string> paths = OtherAssets();
    paths.insert(paths.begin(), MainAsset());
    mIsLoading = true;
    // Goes with the request, also when that fails and calls nobody.
    const std::shared_ptr<void> request(nullptr, [item = Ref(this)](void*) {
        if (item) RunGuarded([&] { item->OnLoadEnd(); });
    });
    const auto arrived = [item = Ref(this), request](const ResourceList& list, const Value&) {
        if (item) item->OnLoaded(list);
    };
    GameMgr::Loader().LoadAsyncAssetsByList(paths, arrived, {});
}

// The item may have been parked meanwhile. Then it only gets its body.
void UIPoolBase::OnLoaded(const ResourceList& list) {
    if (std::ranges::find(list, nullptr) != list.end() || !list.front()->Prefab()) return;
    for (const Ref<Resource>& res : list)
        _listRes.emplace_back(&*res);
    _goMain = UtilGameObject::CloneWithInitPos(list.front()->Prefab(), InitPos());
    _goMain->GetTransform().SetParent(&GetTransform(), false);
    InitBody();
    if (_state != UIItemState::Creating) return;
    Reset();
    if (_state == UIItemState::Creating) Refresh();
    if (_state == UIItemState::Creating) _state = UIItemState::Created;
}

// An item that has nothing to show goes back a little later, so that those who ask for it every frame don't
// load every frame.
void UIPoolBase::OnLoadEnd() {
    constexpr float kSeconds = 1;
    mIsLoading = false;
    if (_state != UIItemState::Creating) return;
    AddTime(kSeconds, {this, &UIPoolBase::GiveUp}, mUseNumber);
    Logger::LogError(fmt::format("{} cannot show {}", GetType().Name(), MainAsset()));
}

void UIPoolBase::GiveUp(const Value& useNumber) {
    if (useNumber.Get<std::int32_t>() != mUseNumber) return;
    if (UIPoolableFactory::Find(mUseNumber)) return Dispose();
    _state = UIItemState::OnCreate; // it belongs to its user, whose next record tries again
}

void UIPoolBase::ResetPoolable(const Value&) {
    _state = _goMain      ? UIItemState::Created
             : mIsLoading ? UIItemState::Creating
                          : UIItemState::OnCreate; // its template was missing: the next record tries again
    if (_goMain) Reset();
}

void UIPoolBase::Remove() {
    mUseNumber = ++sLastUse;
    ClearTimer();
    _state = UIItemState::Remove;
}

void UIPoolBase::Delete() {
    if (_state == UIItemState::Destroyed) return UtilLog::LogError("不能删除废物2 ");
    ClearTimer();
    CancelCalls();
    _state = UIItemState::Destroyed;
    EngineObject::Destroy(&GetSceneObject());
    ReleaseAll(_listRes);
}

std::string UIPoolBase::GetPoolType() const {
    if (PoolName.empty()) throw Error("pool type error");
    return PoolName;
}

void UIPoolBase::DestroyMono() {
    if (_state == UIItemState::Destroyed) return;
    Logger::LogError(fmt::format("{} {}", EnumName(_state), GetType().Name()));
    ReleaseAll(_listRes);
}

} // namespace Orvan
