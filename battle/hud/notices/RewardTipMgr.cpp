/*
 * Shows reward tips one after another in a column that grows upwards from the bottom. `Add` queues
 * the data, and a timer that runs only while there is work lets `Next` take one pooled tip at a
 * time. Each tip fades by its own sequence, while its growing minimum height makes room for it in
 * the column.
 */
#include "battle/hud/notices/RewardTipMgr.h"

#include <algorithm>

#include "core/SEntity.h"
#include "core/util/UtilGameObject.h"
#include "engine/ui/LayoutGroup.h"
#include "ui/OrvanExt.h"
#include "ui/ViewMgr.h"
#include "ui/controls/ImageEx.h"
#include "ui/widgets/text/InlineText.h"

namespace Orvan {

ORVAN_DEFINE(RewardTipComp)
ORVAN_DEFINE(RewardTipMgr)

void RewardTipComp::InitBody() {
    constexpr float kFade = 0.3f, kStay = 1; // seconds
    img = UtilGameObject::FindChild<ImageEx>(_goMain.get(), "img_icon");
    txt = UtilGameObject::FindChild<InlineText>(_goMain.get(), "txt_name");
    fitter = _goMain->GetComponent<ContentSizeFitter>();
    layout = AddComponent<LayoutElement>();
    layout->minWidth = layout->minHeight = 0;
    auto* group = UtilGameObject::AddComponetIfNone<CanvasGroup>(_goMain.get());
    const auto fade = [group](float from, float to) {
        return Tween::Create(group, kFade, [=]() -> Tween::Setter {
            return [=](float part) { group->alpha = Lerp(from, to, part); };
        });
    };
    seq = Sequence::Create(group);
    // Kept after its end and paused for now; `Reset` restarts it for each use.
    seq->autoKill = false;
    // The fades and the stay take 0.3 + 1 + 0.3 = 1.6 seconds. The tip lives for 2.1, so it holds
    // its place in the column for another half second unseen.
    seq->Append(fade(0, 1))->AppendInterval(kStay)->Append(fade(1, 0));
    seq->Pause();
}

void RewardTipComp::Reset() {
    constexpr float kLife = 2.1f; // seconds
    if (seq) seq->Restart();
    currentHeight = 0;
    EndAfter(kLife);
    // Takes the first step at once, so a reused tip doesn't start with the full height of its last
    // use.
    OnUpdateFrame();
}

void RewardTipComp::OnUpdateFrame() {
    constexpr float chageRate = 20, maxHeight = 77;
    // Goes by calls, not by seconds: 20, 40, 60, then 77, where it stays.
    currentHeight = std::min(currentHeight + chageRate, maxHeight);
    layout->minHeight = currentHeight;
}

void RewardTipComp::OnRefresh() {
    constexpr Vec2 kFixedSize{180, 0};
    if (txt) txt->SetText(_data.Content);
    if (img) img->GetSceneObject().SetActive(_data.IsNeedIcon);
    if (img && _data.IsNeedIcon) OrvanExt::SetSprite(img.get(), _data.Icon);
    if (fitter) fitter->SetEnabled(_data.IsNeedFitter);
    // The fitter is switched off first, as it would otherwise size the tip by its content.
    if (!_data.IsNeedFitter) Main().AddRect().sizeDelta = kFixedSize;
}

Transform& RewardTipMgr::Root() {
    if (!root) {
        root = SceneObject::Create("RewardTipMgr");
        // With the pivot at the bottom, the fitted height extends upwards.
        root->GetTransform().AddRect().pivot = {0.5f, 0};
        auto* column = root->AddComponent<VerticalLayoutGroup>();
        column->childAlignment = TextAnchor::LowerCenter;
        column->childForceExpandWidth = column->childForceExpandHeight = false;
        root->AddComponent<ContentSizeFitter>()->verticalFit = FitMode::PreferredSize;
        mCanvas = ViewMgr::Instance().AddToAndCanvas(ROOT_ABSOLUTE_TOP, *root);
    }
    return root->GetTransform();
}

void RewardTipMgr::Add(RewardTipData data) {
    constexpr float kSeconds = 0.3f;
    _queue.Enqueue(std::move(data));
    // Five tips added at once appear at 0, 0.3, 0.6, 0.9 and 1.2 seconds; the tick at 1.5 finds
    // the queue empty and stops the timer.
    if (_timer != -1) return;
    _timer = Gamer::Get<CompTimer>()->EveryTime(kSeconds, {this, &RewardTipMgr::Next});
    Next({});
}

void RewardTipMgr::Next(const Value&) {
    if (_queue.empty()) return Gamer::Get<CompTimer>()->RemoveTime(std::exchange(_timer, -1));
    auto* tip = UIPoolableFactory::Get<RewardTipComp>(_queue.Dequeue());
    // `Root` also creates `mCanvas`, so it has to be called before the canvas is used below.
    tip->GetTransform().SetParent(&Root(), false);
    // Last in the column means lowest, so the newest tip comes in below the older ones.
    tip->GetTransform().SetAsLast();
    ViewMgr::Instance().Reparent(ROOT_ABSOLUTE_TOP, *mCanvas);
}

} // namespace Orvan
