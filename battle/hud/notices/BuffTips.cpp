/*
 * Shows short tips in battle: buff changes over a hero, small texts on the screen, and a plain
 * label. The first two are pooled: `InitBody` finds their parts, `Reset` starts the clock or the
 * animation of a use, and `OnRefresh` fills in the data. What a use changes on the object, such as
 * its layer or a running tween, is undone or stopped in `Remove`, as the object serves again.
 */
#include "battle/hud/notices/BuffTips.h"

#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilGameObject.h"
#include "engine/scene/TweenAnimation.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(BuffAttriTip)
ORVAN_DEFINE(BuffAttrTipDebuff)
ORVAN_DEFINE(TinyTipComp)
ORVAN_DEFINE(BuffInfo)

void BuffAttriTip::InitBody() {
    ViewMgr::Instance().AddTo3D(GetSceneObject());
    Side1 = UtilGameObject::GetChild(_goMain.get(), "Side1");
    Side2 = UtilGameObject::GetChild(_goMain.get(), "Side1/top/turn/Side2");
    mTextRed = UtilGameObject::GetChild<Text>(Side2.get(), "textHong");
    mTextBlue = UtilGameObject::GetChild<Text>(Side2.get(), "textLan");
    mTextGolden = UtilGameObject::GetChild<Text>(Side2.get(), "textJin");
}

void BuffAttriTip::Reset() {
    constexpr float kSeconds = 2.5f;
    EndAfter(kSeconds);
}

void BuffAttriTip::OnRefresh() {
    if (!mTextRed || !mTextBlue || !mTextGolden) return;
    const BuffTipData& tip = _data.TipData;
    // Either sign is enough: a value of 5 marked as a debuff is red, while 0 without the mark is
    // blue.
    const bool isLoss = tip.BuffData < 0 || tip.IsDebuff;
    mTextRed->GetSceneObject().SetActive(isLoss);
    mTextBlue->GetSceneObject().SetActive(!isLoss);
    mTextGolden->GetSceneObject().SetActive(false);
    // An empty text leaves the template's or the last one in place.
    if (!tip.PVPTipText.empty()) (isLoss ? mTextRed : mTextBlue)->text = tip.PVPTipText;
    RefreshPos();
    const bool isAboveMask = tip.Attr && PVPHalfPauseMgr::IsAnyHalfPausingNow() &&
                             PVPHalfPauseMgr::IsMasked(tip.Attr->ID()) &&
                             PVPHalfPauseMgr::IsSkillHalfPausing(As<PVPSkillBase>(tip.SourceSkill.get()));
    // The layer changes one frame later, and only for a tip on a masked entity whose source skill
    // is the one that holds the half pause.
    if (isAboveMask) AddFrame(1, {this, &BuffAttriTip::ShowAboveMask});
}

void BuffAttriTip::RefreshPos() {
    const float side = _data.BattleSide == eBattleSide::Attack ? -1.0f : 1.0f;
    GetTransform().SetPosition(_data.ShowPos);
    Side1->GetTransform().SetLocalScale({side, 1, 1});
    // `Side2` lies below `Side1`, so the scales multiply: -1 times 1 for the attack side, 1 times
    // -1 for the other. Both give -1, so the texts face the same way while the frame turns.
    Side2->GetTransform().SetLocalScale({-side, 1, 1});
}

void BuffAttriTip::ShowAboveMask(const Value&) {
    UtilGameObject::SetLayer(&GetSceneObject(), ConstLayer::FxLayer, true);
}

void BuffAttriTip::Remove() {
    // Otherwise the next use of this tip would start on the effect layer.
    UtilGameObject::SetLayer(&GetSceneObject(), ConstLayer::Default, true);
    UIPoolableBase::Remove();
}

// On the screen

void TinyTipComp::InitBody() {
    mCanvas = ViewMgr::Instance().AddToAndCanvas(ROOT_NOTIFY, GetSceneObject());
    _txt = UtilGameObject::FindChild<Text>(_goMain.get(), "txt_text");
    if (const auto* animation = _goMain->GetComponent<TweenAnimation>()) _tweener = animation->tween;
    if (!_tweener) return;
    // The tween must outlive its end, since `Reset` restarts it for each use.
    _tweener->autoKill = false;
    _tweener->onComplete += {this, &TinyTipComp::Dispose};
}

void TinyTipComp::Reset() {
    if (_tweener) _tweener->Restart();
}

void TinyTipComp::OnRefresh() {
    if (_txt) _txt->text = _data.Text;
    GetTransform().SetPosition(_data.WorldOrigin.ToVec3());
    ViewMgr::Instance().Reparent(ROOT_NOTIFY, *mCanvas);
}

void TinyTipComp::Remove() {
    // A tip that is removed early must not run on to completion, which would call `Dispose` on it
    // again.
    if (_tweener) _tweener->Pause();
    UIPoolableBase::Remove();
    GetTransform().SetPosition(_data.WorldOrigin.ToVec3());
}

void BuffInfo::Init() {
    // Must run before `SetText`, which uses the text without a check.
    _txt = UtilGameObject::FindChild<Text>(&GetSceneObject(), "txt_");
}

} // namespace Orvan
