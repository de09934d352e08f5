#pragma once

#include "base/Queue.h"
#include "battle/hud/framework/UIPoolableBase.h"
#include "core/Singleton.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace Orvan {

class ImageEx;
class InlineText;

struct RewardTipData {
    std::string Icon, Content; // a sprite and a rich text
    bool IsNeedIcon = true;
    bool IsNeedFitter = true; // the tip is as wide as its content
};

// One line of the column: opens its row, and fades in and out.
class RewardTipComp : public UIPoolableUpdateBase<RewardTipData> {
    ORVAN_TYPE(RewardTipComp, UIPoolBase)

protected:
    std::string MainAsset() const override { return "UI/Common/prefab_reward_tip.prefab"; }
    bool IsUI() const override { return true; }
    void InitBody() override;
    void Reset() override;
    void OnRefresh() override;
    void OnUpdateFrame() override;

private:
    Ref<ImageEx> img;
    Ref<InlineText> txt;
    Ref<ContentSizeFitter> fitter;
    Ref<LayoutElement> layout;
    Ref<Sequence> seq;
    float currentHeight = 0;
};

// A column of tips at the top of all. New ones come at the bottom, a little after one another.
class RewardTipMgr : public QSingleton<RewardTipMgr> {
    ORVAN_TYPE(RewardTipMgr, Object)

public:
    void Add(RewardTipData data);
    void Show(const std::string& text) { Add({{}, text, false, true}); }

private:
    void Next(const Value&);
    Transform& Root();

    Queue<RewardTipData> _queue;
    int _timer = -1;
    Ref<SceneObject> root;
    Ref<Canvas> mCanvas;
};

} // namespace Orvan
