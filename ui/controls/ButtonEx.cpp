/*
 * Implements buttons that tell clicks from long presses, and a toggle companion that shows one of
 * two objects. For `LongPressButton`, pointer down starts a timer, `LongPress` marks the press as
 * long when it fires, and `Up` stops the timer and reports the end. The mark outlives `Up`,
 * because the click that follows still has to read it.
 */
#include "ui/controls/ButtonEx.h"

#include "core/log/Logger.h"

namespace Orvan {

ORVAN_DEFINE(ButtonEx)
ORVAN_DEFINE(LongPressButton)
ORVAN_DEFINE(OrvanEventTrigger)
ORVAN_DEFINE(EventTriggerListener)
ORVAN_DEFINE(UIToggleCheck)
ORVAN_DEFINE(ToggleEx)

const std::string& ButtonEx::Name() {
    // Read once and kept, so that renaming the object later doesn't change what the button is
    // called.
    if (mName.empty()) mName = GetSceneObject().name;
    return mName;
}

void ButtonEx::OnPointerClick(PointerData& data) {
    Button::OnPointerClick(data);
    mOnPointerClick(data);
}

// `CallLater` and `CancelCalls` use the method by this name, so the text here and in those calls
// must stay the same.
void LongPressButton::Describe(TypeInfo& type) {
    type.Field("PressTime", &LongPressButton::PressTime)
        .Field("IsRepeatLongPress", &LongPressButton::IsRepeatLongPress)
        .Method("LongPress", &LongPressButton::LongPress);
}

void LongPressButton::RemoveAllListeners() {
    ButtonEx::RemoveAllListeners();
    // Cleared apart from the others, since it passes pointer data and so has another type than the
    // events in the loop.
    onLongPress.Clear();
    for (Event<>* event :
         {&onLongPressUp, &onPressDown, &onPressUp, &onDownEnter, &onDownExit, &onNormalClick})
        event->Clear();
}

void LongPressButton::OnPointerDown(PointerData& data) {
    ButtonEx::OnPointerDown(data);
    _currentEventData = &data;
    _isLongPressed = false;
    _isDown = true;
    // A timer left from an earlier press would otherwise fire during this one.
    CancelCalls("LongPress");
    // With a `PressTime` of 0.5, a repeating button fires after 0.5, 1.0, 1.5 and so on, while
    // held; the interval 0 makes it fire once.
    CallLater("LongPress", PressTime, IsRepeatLongPress ? PressTime : 0);
    onPressDown();
}

// Ends the press silently: a pointer that is released afterwards finds `_isDown` false, and no
// release event is raised.
void LongPressButton::OnObjectDisabled() {
    CancelCalls("LongPress");
    _isDown = false;
}

void LongPressButton::LongPress() {
    _isLongPressed = true;
    if (_currentEventData) onLongPress(*_currentEventData);
}

void LongPressButton::OnPointerUp(PointerData& data) {
    ButtonEx::OnPointerUp(data);
    Up();
}

void LongPressButton::Up() {
    CancelCalls("LongPress");
    // Reading and clearing the flag in one step lets each press end once, however often `Up` is
    // called.
    if (!std::exchange(_isDown, false)) return;
    if (_isLongPressed) onLongPressUp();
    onPressUp();
}

void LongPressButton::OnPointerClick(PointerData& data) {
    // After a long press the ordinary click is withheld, but `onNormalClick` is raised either way.
    if (!_isLongPressed) ButtonEx::OnPointerClick(data);
    onNormalClick();
}

void LongPressButton::OnPointerEnter(PointerData& data) {
    ButtonEx::OnPointerEnter(data);
    // Entering and leaving count just while the button is held down.
    if (_isDown) onDownEnter();
}

void LongPressButton::OnPointerExit(PointerData& data) {
    ButtonEx::OnPointerExit(data);
    if (_isDown) onDownExit();
}

EventTriggerListener& EventTriggerListener::Get(SceneObject& go) {
    auto* found = go.GetComponent<EventTriggerListener>();
    return found ? *found : *go.AddComponent<EventTriggerListener>();
}

void UIToggleCheck::Describe(TypeInfo& type) {
    type.Field("ObjectOn", &UIToggleCheck::ObjectOn).Field("ObjectOff", &UIToggleCheck::ObjectOff);
}

void UIToggleCheck::OnObjectCreated() {
    mToggle = GetComponent<Toggle>();
    // Without a toggle, `mToggle` stays null and both `BindEvent` and `Refresh` do nothing.
    if (!mToggle) return Logger::LogError("对象 " + GetSceneObject().name + " 没有Toggle组件");
    BindEvent();
}

void UIToggleCheck::BindEvent() {
    if (!mToggle) return;
    const Event<bool>::Item refresh(this, &UIToggleCheck::OnValueChanged);
    // Taking the listener off before adding it keeps it single, whether it was still there or, as
    // in `BindToggles`, had been cleared.
    mToggle->onValueChanged -= refresh;
    mToggle->onValueChanged += refresh;
}

void UIToggleCheck::Refresh() {
    if (!mToggle) return;
    // Either object may be left out; the other one still follows the toggle.
    if (ObjectOff) ObjectOff->SetActive(!mToggle->IsOn());
    if (ObjectOn) ObjectOn->SetActive(mToggle->IsOn());
}

} // namespace Orvan
