/*
 * Plays a short effect where the pointer was released. The TouchScreen on the root sends
 * PLAY_TOUCH_EFFECT, and OnTouch converts the point, takes an item from the pool and shows it.
 * After its time the item goes back to the pool, keeping its loaded effect for the next use.
 */
#include "ui/touch/GlobalUITouchMgr.h"

#include "core/modules/EventKeys.h"
#include "core/util/Util.h"
#include "core/util/UtilGameObject.h"
#include "io/assets/GameMgr.h"
#include "ui/UICamera.h"
#include "ui/ViewMgr.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan {

ORVAN_DEFINE(GlobalUITouchMgr)
ORVAN_DEFINE(GlobalUITouchItem)

void GlobalUITouchMgr::Init() {
    _root = SceneObject::Create("GlobalUITouchMgr");
    Util::AddRectTransform(*_root).AddRect().pivot = {0, 0};
    ViewMgr::Instance().AddToAndCanvas(ROOT_ABSOLUTE_TOP, *_root);
    _root->AddComponent<TouchScreen>();
    RegisterView<Vec3>(ConstView::PLAY_TOUCH_EFFECT, {this, &GlobalUITouchMgr::OnTouch});
}

void GlobalUITouchMgr::Clear() {
    UnRegisterView<Vec3>(ConstView::PLAY_TOUCH_EFFECT, {this, &GlobalUITouchMgr::OnTouch});
}

void GlobalUITouchMgr::OnTouch(std::int32_t, const Vec3& screen) {
    const Vec3 place = UICamera::Instance().GetRectLocalPos(_root->GetTransform(), screen);
    auto* item = GOMonoPoolMgr::Instance().GetObject<GlobalUITouchItem>("GlobalUITouchItem");
    // Parented before Show, whose place is in the root's space.
    UtilGameObject::AddChild(_root.get(), &item->GetSceneObject());
    item->Show(place);
}

void GlobalUITouchItem::InitPoolable(const Value&) {
    RectPlacement& rect = GetTransform().AddRect();
    rect.anchorMin = rect.anchorMax = {0, 0};
    // The asset may arrive after the item is gone or back in the pool; in the pool it only keeps
    // the effect. Arriving 0.2 seconds after Show, it restarts the time, so the item ends at 0.51
    // instead of 0.31.
    const auto arrived = [self = Ref(this)](Resource* resource, const Value&) {
        if (!self || !resource || !resource->Prefab()) return;
        self->mResource = resource;
        self->mEffect = UtilGameObject::Clone(resource->Prefab(), {}, &self->GetTransform());
        if (self->GetSceneObject().ActiveSelf()) self->Live(); // its time counts from now on
    };
    GameMgr::Loader().LoadAsyncAsset(MainAsset, arrived, {});
}

void GlobalUITouchItem::Show(const Vec3& place) {
    GetTransform().SetLocalPosition(place);
    GetSceneObject().SetActive(true);
    if (mEffect) { // begins anew
        mEffect->SetActive(false);
        mEffect->SetActive(true);
    }
    Live();
}

void GlobalUITouchItem::Live() {
    constexpr float kLife = 0.31f;
    // Drops the earlier timer, which would otherwise end the item too soon.
    mTimer.Clear();
    mTimer.AddTime(kLife, {this, &GlobalUITouchItem::End});
}

void GlobalUITouchItem::Remove() {
    mTimer.Clear();
    GetSceneObject().SetActive(false);
}

} // namespace Orvan
