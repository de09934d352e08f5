/*
 * Builds an invisible touch catcher as a child of the view and routes its clicks to a replaceable
 * script function; Add has to come first, as the other setters do nothing without the object.
 */
#include "ui/binder/ViewBackground.h"

#include "core/util/Util.h"
#include "core/util/UtilGameObject.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

void ViewBackground::Add() {
    if (mObject) return;
    constexpr float kBeyond = 1000;
    mObject = SceneObject::Create("__bg");
    Transform& place = Util::AddRectTransform(*mObject);
    UtilGameObject::AddChild(mView.get(), mObject.get());
    place.SetOffsets({-kBeyond, -kBeyond}, {kBeyond, kBeyond});
    place.SetAsFirst();
    mObject->AddComponent<Empty4Raycast>();
}

void ViewBackground::SetActive(bool on) {
    if (mObject) mObject->SetActive(on);
}

void ViewBackground::SetToTop(bool onTop) {
    if (!mObject) return;
    onTop ? mObject->GetTransform().SetAsLast() : mObject->GetTransform().SetAsFirst();
}

void ViewBackground::SetCallback(const ScriptFunction& fn) {
    if (!mObject) return;
    *mCall = ScriptCallback(fn);
    // The button and its listener are added once. The listener shares mCall, so later functions
    // take effect through the assignment above.
    if (!mObject->GetComponent<ButtonEx>())
        mObject->AddComponent<ButtonEx>()->AddListener([call = mCall] { (*call)(); });
}

} // namespace Orvan
