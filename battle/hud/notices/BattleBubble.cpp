/*
 * Shows a speech bubble over a battle entity, a scene object or a fixed point until its time runs
 * out or its target dies. `Show` starts a pooled bubble hidden; each frame then asks the virtual
 * `FindPlace` for a scene point, and `Place` converts it to the UI and turns the bubble on. The
 * PVP kind changes only how that point is found.
 */
#include "battle/hud/notices/BattleBubble.h"

#include <cmath>

#include "battle/pve/Bubbles.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/shared/AttributeBase.h"
#include "battle/types/Effect.h"
#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"
#include "ui/OrvanExt.h"
#include "ui/UICamera.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(BattleBubble)
ORVAN_DEFINE(BattleBubble2)
ORVAN_DEFINE(BattleBubble_ForPVP)

void BattleBubble::StartLife() {
    if (_goMain) _goMain->SetActive(false);
    EndAfter(_data.Duration);
}

void BattleBubble::InitBody() {
    ViewMgr::Instance().AddToAndCanvas(ROOT_ABOVE_MAIN, GetSceneObject());
    txt = UtilGameObject::GetChild<Text>(_goMain.get(), "root/txt_root/txt");
    img = UtilGameObject::GetChild<Image>(_goMain.get(), "root/img");
    _goMain->SetActive(false);
}

void BattleBubble::OnRefresh() {
    // Kept so that a null target later on means that it has gone, not that none was given.
    mHasTarget = static_cast<bool>(_data.Target);
    if (!txt) return;
    const auto mirror = [this](Transform& part) {
        // The sign is put on the absolute width, so a pooled bubble already at -1 stays at -1 and
        // doesn't flip back to 1.
        const float width = std::abs(part.LocalScale().x);
        part.SetLocalScale({_data.ScaleX < 0 ? -width : width, 1, 1});
    };
    txt->text = _data.Txt;
    txt->GetTransform().AddRect().sizeDelta.x = _data.WidthText;
    txt->GetTransform().Parent()->SetLocalPosition({_data.PosXText, _data.PosYText, 0});
    if (img) OrvanExt::SetSprite(img.get(), _data.Icon, true);
    mirror(GetTransform());
    // Mirrored a second time: -1 on the bubble times -1 on the text gives 1, so the text stays
    // readable.
    mirror(txt->GetTransform());
    _offset = {0, _data.OffsetY, 0};
}

void BattleBubble::OnUpdateFrame() {
    const AttributeBase* target = _data.Target.get();
    if (mHasTarget && _data.IsDeadDisappear && (!target || target->IsDead())) return Dispose();
    if (const std::optional<Vec3> place = FindPlace()) Place(*place);
}

std::optional<Vec3> BattleBubble::FindPlace() const {
    if (const AttributeBase* target = _data.Target.get()) {
        if (!IBattleViews::Get().ContainKey(target->ID())) return {};
        return Presentation::GetPoint(target, eHangingPoint::Top);
    }
    return _data.TargetTS ? _data.TargetTS->Position() : _data.ForcePos;
}

std::optional<Vec3> BattleBubble_ForPVP::FindPlace() const {
    const AttributeBase* target = _data.Target.get();
    // `TargetTS` plays no part here, unlike in the base class.
    if (!target) return _data.ForcePos;
    IPVPRenderBridging& views = PVPRenderCtrl::Instance();
    if (!views.ContainsById(target->ID())) return {};
    return views.GetPointForEffect(nullptr, target->ID(), eHangingPoint::Top);
}

void BattleBubble::Place(const Vec3& scene) {
    const Camera* camera = Camera::Main();
    if (_data.IsFindSceneCam)
        camera = SceneRoot::Instance().GetRoot(RootTag::Event)->GetComponentInChildren<Camera>();
    _goMain->SetActive(true);
    Main().SetPosition(UICamera::Instance().FromScenePoint(scene, camera).ToVec3(Main().Position().z));
    // Added after the conversion, so the offset is in UI units. It doesn't pile up, because the
    // line above sets the position anew each time.
    Main().SetLocalPosition(Main().LocalPosition() + _offset);
}

void BattleBubble::Remove() {
    SpeechBubbles::ClearBubbleByBubble(UseNumber());
    UIPoolableUpdateBase::Remove();
}

} // namespace Orvan
