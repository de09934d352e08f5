/*
 * Runs the notices that cover the whole screen, with one slot and one queue for each class.
 * `BattleUIMgr::Show` notes how to take an item of that class, and `Offer` shows the data, queues
 * it or drops it. An item gives up its slot through `UnLoad`, which can bring up the next one in
 * the queue. Kill notices do this by timer and are fed at intervals by `PVPKillUIMgr`, while the
 * red screen never unloads itself and stays until `Clear`.
 */
#include "battle/hud/notices/BattleUIMgr.h"

#include "battle/shared/Const.h"
#include "battle/shared/ConstPVP.h"
#include "core/SEntity.h"
#include "core/log/Guard.h"
#include "core/util/UtilGameObject.h"
#include "io/assets/ModelPoolMgr.h"
#include "ui/ViewMgr.h"
#include "ui/binder/ViewImages.h"
#include "ui/binder/ViewWidgets.h"

namespace Orvan {

ORVAN_DEFINE(BattleUIBase)
ORVAN_DEFINE(BattleUIMgr)
ORVAN_DEFINE(KillUIItem)
ORVAN_DEFINE(PVPKillUIMgr)
ORVAN_DEFINE(RedUIItem)

namespace {

void FillParent(Transform& rect) {
    rect.AddRect();
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetOffsets({0, 0}, {0, 0});
}

} // namespace

void BattleUIBase::Delete() {
    UtilGameObject::DestroySelf(&GetSceneObject());
}

// All kinds

Transform& BattleUIMgr::Root() {
    if (!_root) {
        _root = SceneObject::Create("BattleUIMgr");
        _root->GetTransform().AddRect();
        ViewMgr::Instance().AddToAndCanvas(ROOT_MAIN, *_root);
        // Stretched only now that it has a parent, since the anchors refer to the parent's
        // rectangle.
        FillParent(_root->GetTransform());
    }
    return _root->GetTransform();
}

void BattleUIMgr::Offer(UIContainer& container, BattleUIDataPtr data) {
    if (container.Current) {
        if (data->ShowType == eBattleUIShowType::OneToOne) container.Waiting.Enqueue(std::move(data));
        return;
    }
    // `Take` was stored by the templated `Show`, so a notice from the queue gets an item of the
    // right class though its type isn't known here.
    BattleUIBase* item = container.Take(mPool);
    // Set before the item is shown, because `UnLoad` ignores an item that isn't the current one.
    container.Current = item;
    UtilGameObject::AddChild(&Root().GetSceneObject(), &item->GetSceneObject());
    item->GetSceneObject().SetActive(true);
    RunGuarded([&] { item->Show(data); });
}

void BattleUIMgr::UnLoad(BattleUIBase& item, bool isCheck) {
    // The pool type is the class name, the same key under which `Show` made the container. A class
    // that returns another name would never free its slot.
    UIContainer& container = GetUIContainer(item.GetPoolType());
    if (container.Current != &item) return;
    container.Current = nullptr;
    item.GetSceneObject().SetActive(false);
    mPool.Dispose(&item);
    if (isCheck && !container.Waiting.empty()) Offer(container, container.Waiting.Dequeue());
}

void BattleUIMgr::Clear() {
    std::vector<Ref<BattleUIBase>> shown;
    for (const auto& [name, container] : mDic)
        shown.push_back(container.Current);
    // Without the check, so that no waiting notice comes up in the middle of clearing. The queues
    // go with `mDic` below.
    for (const Ref<BattleUIBase>& item : shown)
        if (item) UnLoad(*item, false);
    mDic.Clear();
    mPool.Clear();
}

// Kills

void KillUIItem::Show(const BattleUIDataPtr& shown) {
    data = std::dynamic_pointer_cast<KillData>(shown);
    if (mView) return ShowData();
    // A load is already on its way. The new data has been stored above, and `OnModel` will show
    // it.
    if (std::exchange(mIsRequested, true)) return;
    ModelPoolMgr::Instance().Load(
        ConstString::KillPrefab, ResourceRefType::UI,
        [item = Ref(this)](SceneObject* model, Resource*) {
            // The item may be destroyed while the model loads; then nobody would own the model, so
            // it goes straight back to its pool.
            item ? item->OnModel(*model) : ModelPoolMgr::Instance().UnLoad(model);
        },
        [item = Ref(this)] {
            if (item) item->OnNoModel();
        });
}

// It still takes its time, so that the notices that wait don't all load at once.
void KillUIItem::OnNoModel() {
    // Lets a later `Show` ask for the model again.
    mIsRequested = false;
    if (GetSceneObject().ActiveSelf()) mTimer.AddTime(kSeconds, {this, &KillUIItem::End});
}

void KillUIItem::OnModel(SceneObject& model) {
    mView = &model;
    FillParent(GetTransform()); // the notice can keep to any side of the screen
    UtilGameObject::AddChild(&GetSceneObject(), &model);
    UtilGameObject::Reset(&model);
    model.SetActive(true);
    // An item that was unloaded in the meantime keeps the model for its next use but shows nothing
    // now.
    if (GetSceneObject().ActiveSelf()) ShowData();
}

void KillUIItem::ShowData() {
    constexpr int kAttack = EventHash(u"img_icon_attack"), kDefense = EventHash(u"img_icon_defense");
    constexpr int kRight = EventHash(u"rect_KillR"), kLeft = EventHash(u"rect_KillL");
    constexpr const char* kNobody = "59502006";
    if (!data) return;
    // Built once, at the first showing, because the widgets that it looks up come with the model.
    if (!loader) {
        loader = std::make_shared<ComViewLoader>(&GetSceneObject());
        for (const char* name : {"img_icon_attack", "img_icon_defense"})
            loader->AddNames(name, img_);
        for (const char* name : {"rect_KillR", "rect_KillL"})
            loader->AddNames(name, rect_);
        loader->LoadWidget();
    }
    const std::string& victim = data->defenseIcon.empty() ? std::string(kNobody) : data->defenseIcon;
    // The killer's icon goes to the killer's side. With `IsAttack` false, `attackIcon` lands in
    // `img_icon_defense`, the victim in `img_icon_attack`, and `rect_KillL` is shown.
    ViewImages::SetImg(*loader, data->IsAttack ? kAttack : kDefense, data->attackIcon);
    ViewImages::SetImg(*loader, data->IsAttack ? kDefense : kAttack, victim);
    ViewWidgets::SetVisible(*loader, rect_, kRight, data->IsAttack);
    ViewWidgets::SetVisible(*loader, rect_, kLeft, !data->IsAttack);
    mTimer.AddTime(kSeconds, {this, &KillUIItem::End});
}

void KillUIItem::DestroyMono() {
    mTimer.Clear();
    if (const Ref<SceneObject> model = std::exchange(mView, nullptr))
        ModelPoolMgr::Instance().UnLoad(model.get());
}

void PVPKillUIMgr::Add(std::shared_ptr<KillData> data) {
    _queue.Enqueue(std::move(data));
    // -1 means that no timer runs. The first notice is shown at once; later ones wait for the next
    // tick.
    if (_timer != -1) return;
    _timer = Gamer::Get<CompTimer>()->EveryTime(ConstPVP::SHOW_KILL_INTERVAL, {this, &PVPKillUIMgr::Next});
    Next({});
}

void PVPKillUIMgr::Clear() {
    _queue.Clear();
    // With the queue empty, `Next` does nothing but stop the timer.
    if (_timer != -1) Next({});
}

void PVPKillUIMgr::Next(const Value&) {
    if (!_queue.empty()) return BattleUIMgr::Instance().Show<KillUIItem>(_queue.Dequeue());
    Gamer::Get<CompTimer>()->RemoveTime(std::exchange(_timer, -1));
}

// Danger

void RedUIItem::Show(const BattleUIDataPtr&) {
    // Asks only if the resource is neither there nor on its way, so repeated calls don't add a
    // second view.
    if (!mRes && !mRequest.IsRunning()) mRequest.Start(ConstString::RedPrefab, {this, &RedUIItem::OnLoaded});
}

void RedUIItem::OnLoaded(Resource* res, const Value&) {
    // `mRes` stays empty, so the next `Show` tries again.
    if (!res->Prefab()) return;
    mRes = res;
    FillParent(GetTransform());
    UtilGameObject::AddPrefab(&GetSceneObject(), res->Prefab());
}

} // namespace Orvan
