/*
 * Turns a figure with sideways drags and lets it react to a tap. RotaLady follows the pointer in
 * each frame: a press that begins in the scene starts it, movements go to Rota, and a release near
 * the press goes to Tap. Tap passes a random animation name to the LadyAnimation on or below the
 * figure, which plays it only when it is free and shows the hand item for the listed names. The
 * figure is looked up when first needed and then kept.
 */
#include "ui/widgets/motion/FigureTurntable.h"

#include "base/Random.h"
#include "core/util/UtilGameObject.h"
#include "engine/device/Input.h"
#include "engine/scene/Animator.h"
#include "ui/ViewTool.h"

namespace Orvan {

ORVAN_DEFINE_AS(LadyAnimation, "LadyAnimation")
ORVAN_DEFINE(RotaLady)

void LadyAnimation::Describe(TypeInfo& type) {
    type.Field("animator", &LadyAnimation::animator)
        .Field("IdleName", &LadyAnimation::IdleName)
        .Field("HandItem", &LadyAnimation::HandItem)
        .Field("HandPivot", &LadyAnimation::HandPivot)
        .Field("ShowItemAnimation", &LadyAnimation::ShowItemAnimation);
}

void LadyAnimation::OnObjectStart() {
    // This makes the clone ahead of the first reaction and keeps it hidden.
    if (!animator) SetHandItem(false);
}

void LadyAnimation::OnObjectDisabled() {
    if (handItem) handItem->SetActive(false);
}

void LadyAnimation::PlayLadyAnimation(const std::string& name) {
    if (!animator) animator = GetComponent<Animator>();
    if (!animator) return;
    // Taps during a reaction are ignored until it has played through.
    const bool isIdle = animator->State() == IdleName || animator->Part() >= 1; // or back from a reaction
    if (!isIdle) return;
    animator->Play(name);
    // A name that is not in the list hides an item left from the reaction before.
    SetHandItem(std::find(ShowItemAnimation.begin(), ShowItemAnimation.end(), name) !=
                ShowItemAnimation.end());
}

void LadyAnimation::SetHandItem(bool isShown) {
    if (!handItem) {
        // The clone is made once, and only if both the template and the pivot are set; otherwise
        // nothing happens.
        if (!HandItem || !HandPivot) return;
        handItem = UtilGameObject::Clone(HandItem.get());
        Transform& place = handItem->GetTransform();
        place.SetParent(&HandPivot->GetTransform(), false);
        // Position, rotation and scale are reset under the pivot, so the template's own placing
        // has no effect.
        place.SetLocalPosition({0, 0, 0});
        place.SetLocalRotation(Quaternion::Identity);
        place.SetLocalScale({1, 1, 1});
    }
    handItem->SetActive(isShown);
}

void RotaLady::Describe(TypeInfo& type) {
    type.Field("speed", &RotaLady::speed)
        .Field("lightSpeedRate", &RotaLady::lightSpeedRate)
        .Field("lightTran", &RotaLady::lightTran)
        .Field("isRota", &RotaLady::isRota)
        .Field("isAction", &RotaLady::isAction)
        .Method("OnChildChange", &RotaLady::OnChildChange);
}

void RotaLady::FindLady() {
    const SceneObject* root = SceneObject::Find("rect_scenelady/rect_dress");
    if (!root) return;
    const Transform& place = root->GetTransform();
    for (int i = 0; i < place.ChildCount(); ++i) {
        Transform* child = place.Child(i);
        // The loop goes on, so the last match wins. With no match the second child is taken; with
        // no root the search is repeated at the next need.
        if (child && Contains(child->GetSceneObject().name, "Lady")) ladyTran = child;
    }
    if (!ladyTran) ladyTran = place.Child(1);
}

void RotaLady::Rota(float dx, float) {
    if (!isRota) return;
    if (!ladyTran) FindLady();
    const auto turn = [](const Ref<Transform>& place, float degrees) {
        // Multiplied from the right, so it turns about the object's own up axis. With a dx of 10,
        // a speed of 0.5 and a light rate of 2, the figure turns by 5 degrees and the light by 10.
        if (place) place->SetLocalRotation(place->LocalRotation() * Quaternion::AngleAxis(degrees, Vec3::Up));
    };
    turn(ladyTran, dx * speed);
    turn(lightTran, dx * speed * lightSpeedRate);
}

void RotaLady::Tap() {
    if (!isAction) return;
    if (!ladyTran) FindLady();
    if (!ladyTran) return;
    auto* figure = ladyTran->GetSceneObject().GetComponentInChildren<LadyAnimation>();
    if (figure) figure->PlayLadyAnimation("100010" + std::to_string(Random::Global().Range(1, 6)));
}

void RotaLady::OnFrameUpdate() {
    constexpr float kTapDistance = 5; // pixels
    const Vec2 finger = Input::PointerPosition();
    if (mIsPressed) {
        if (finger != oldPosition) Rota(finger.x - oldPosition.x, finger.y - oldPosition.y);
        oldPosition = finger;
        if (Input::WasReleased(Key::MouseLeft)) {
            mIsPressed = false;
            // Only the distance between press and release counts: 3 pixels across and 3 up are a
            // tap, 3 and 4 make exactly 5 and are not.
            if (Vec2::Distance(finger, mouseDownPos) < kTapDistance) Tap();
        }
    }
    if (!ViewTool::WasPressedInScene(GetSceneObject())) return;
    mIsPressed = true;
    // Both start at the finger, or the first frame of the drag would turn the figure by the way
    // from the last press.
    mouseDownPos = oldPosition = finger;
}

} // namespace Orvan
