/*
 * Shows short texts at hanging points and takes them away after two seconds of battle time. `Show`
 * takes a pooled item, or reuses one when the point is full, and files it under the point's
 * instance id. The item's own sequence then calls `UnShow`, which goes back through `CloseItem`,
 * so that the list and the pool are updated together. `hangingPointId` links an item to its list
 * and must match the key it is filed under.
 */
#include "battle/hud/notices/BattleTipMgr.h"

#include <algorithm>

#include "battle/shared/BattleModel.h"
#include "core/util/UtilGameObject.h"
#include "platform/GameSettings.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(BattleTipMgr)
ORVAN_DEFINE(BattleTipItem)

namespace {

constexpr const char* kPool = "BattleTipItem";

} // namespace

Transform& BattleTipMgr::Root() {
    if (!_root) {
        _root = SceneObject::Create("battleTinpMgr", &ViewMgr::Instance().Canvas3D->GetTransform());
        _root->GetTransform().AddRect();
    }
    return _root->GetTransform();
}

void BattleTipMgr::OnResLoaded() {
    constexpr int kMost = 1000;
    std::vector<BattleTipItem*> items;
    // All are taken before the first is given back; otherwise the pool could hand out the same
    // item each time and would hold one instead of many. A setting of 5000 is cut to 1000.
    for (int i = 0; i < std::min(GameSettings::BattleTipPreResCount, kMost); ++i)
        items.push_back(TakeItem());
    for (BattleTipItem* item : items)
        CloseItem(*item);
}

BattleTipItem* BattleTipMgr::TakeItem() {
    auto* item = GOMonoPoolMgr::Instance().GetObject<BattleTipItem>(kPool);
    item->hangingPointId = 0;
    UtilGameObject::AddViewToParent(&Root(), &item->GetSceneObject());
    item->GetTransform().SetLocalScale(Vec3::One);
    return item;
}

void BattleTipMgr::Show(Transform& hangingPiont, const std::string& content, TextType type, bool isRichText) {
    if (!IsLoaded()) return;
    const int key = hangingPiont.InstanceId();
    std::vector<Ref<BattleTipItem>>& shown = countDictionary[key];
    // Items that have been destroyed leave empty references, which would otherwise count towards
    // the three.
    std::erase_if(shown, [](const Ref<BattleTipItem>& item) { return !item; });
    if (shown.size() < PerMonsterShowNum) {
        shown.emplace_back(TakeItem());
        shown.back()->hangingPointId = key;
        shown.back()->Show(hangingPiont, content, type, isRichText);
    } else {
        // The point is full, so the item at the front starts again with the new text. It keeps its
        // key and its place in the list.
        shown.front()->Show(hangingPiont, content, type, isRichText);
    }
}

void BattleTipMgr::CloseItem(BattleTipItem& item) {
    // The id is set to 0 as it is read, so closing the item again finds no list to take it from.
    if (auto* shown = countDictionary.Find(std::exchange(item.hangingPointId, 0)))
        std::erase_if(*shown, [&item](const Ref<BattleTipItem>& other) { return other == &item; });
    GOMonoPoolMgr::Instance().Dispose(&item);
}

void BattleTipMgr::Clear() {
    // The lists are moved out first. `CloseItem` then finds no list for the item and doesn't erase
    // from the one that this loop is walking.
    for (const auto& [key, shown] : std::exchange(countDictionary, {}))
        for (const Ref<BattleTipItem>& item : shown)
            if (item) CloseItem(*item);
    GOMonoPoolMgr::Instance().Clear(kPool);
    ResouceBase::Clear();
}

void BattleTipItem::InitPoolable(const Value&) {
    GetTransform().AddRect();
    SceneObject* view = UtilGameObject::AddPrefab(&GetSceneObject(), BattleTipMgr::Instance().GetPrefab(0));
    text = view->GetComponentInChildren<Text>(true);
}

void BattleTipItem::Show(const Transform& hangingPiont, const std::string& content,
                         BattleTipMgr::TextType type, bool isRichText) {
    constexpr float kSeconds = 2;
    constexpr Vec3 fromPosition{0, 20, 0};
    constexpr Color normalFromColor{1, 1, 1, 1}, critFromColor{1, 0, 0, 1};
    // A reused item may still have its old sequence, which would close it before the new text has
    // had its time.
    if (sequence) sequence->Kill();
    GetSceneObject().SetActive(false); // its animations begin anew
    GetSceneObject().SetActive(true);
    GetTransform().SetPosition(hangingPiont.Position());
    if (text) {
        text->supportRichText = isRichText;
        text->text = content;
        text->color = type == BattleTipMgr::TextType::Crit ? critFromColor : normalFromColor;
        text->GetTransform().SetLocalPosition(fromPosition);
    }
    sequence = Sequence::Create(this);
    // The time shrinks with the battle speed: 2 seconds at speed 1, 1 second at speed 2.
    sequence->AppendInterval(kSeconds / static_cast<float>(BattleModel::GetBattleSpeed()));
    sequence->AppendCallback([this] { UnShow(); });
}

void BattleTipItem::UnShow() {
    BattleTipMgr::Instance().CloseItem(*this);
}

void BattleTipItem::Remove() {
    // The field is emptied before the call, while the local reference keeps the sequence alive
    // until `Kill` returns.
    if (const Ref<Sequence> running = std::exchange(sequence, nullptr)) running->Kill();
    GetSceneObject().SetActive(false);
}

void BattleTipItem::Delete() {
    UtilGameObject::DestroySelf(&GetSceneObject());
}

} // namespace Orvan
