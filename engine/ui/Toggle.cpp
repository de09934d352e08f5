/*
 * Switches toggles and keeps a group to a single one that is on. SetIsOn notes the choice at once,
 * but has the group switch the others off only while the toggle is active; for one switched on
 * while hidden, that happens when it is enabled.
 */
#include "engine/ui/Toggle.h"

#include <algorithm>

#include "engine/ui/Graphic.h"

namespace Orvan {

ORVAN_DEFINE(Toggle)
ORVAN_DEFINE(ToggleGroup)

void Toggle::Describe(TypeInfo& type) {
    type.Field("graphic", &Toggle::graphic)
        .Property("group", &Toggle::Group, &Toggle::SetGroup)
        .Field("isOn", &Toggle::mIsOn); // to describe one as on is not to choose it
}

void Toggle::OnObjectEnabled() {
    ShowState();
    if (mIsOn && mGroup) mGroup->Settle(*this);
}

void Toggle::ShowState() {
    if (graphic) graphic->SetEnabled(mIsOn);
}

void Toggle::SetGroup(ToggleGroup* group) {
    if (mGroup == group) return;
    if (mGroup) {
        std::erase(mGroup->mToggles, Ref(this));
        if (mGroup->mChosen == this) mGroup->mChosen = nullptr;
    }
    mGroup = group;
    if (!group) return;
    std::erase(group->mToggles, nullptr); // those of former lists
    group->mToggles.push_back(this);
    if (mIsOn) {
        // Otherwise SetIsOn would stop at its equality test and the new group would not be
        // settled.
        mIsOn = false;
        SetIsOn(true);
    }
}

void Toggle::SetIsOn(bool isOn) {
    if (mGroup && isOn) mGroup->mChosen = this; // in a hidden group it may be one of several that are on
    if (mIsOn == isOn) return;
    const Ref<ToggleGroup> group = IsActiveAndEnabled() ? mGroup : nullptr;
    mIsOn = isOn;
    if (group && isOn) {
        group->Settle(*this);
    } else if (group && !group->allowSwitchOff && !group->AnyOn()) {
        // Neither picture nor listeners are touched, as the state is back to what it was.
        mIsOn = true; // one of them has to be on
        return;
    }
    ShowState();
    onValueChanged(mIsOn);
}

void Toggle::OnPointerClick(PointerData&) {
    if (IsInteractable()) SetIsOn(!mIsOn);
}

void ToggleGroup::Settle(Toggle& shown) {
    // Of two toggles switched on while hidden, the later stays on, even if the earlier is enabled
    // first.
    if (!mChosen || !mChosen->IsOn()) mChosen = &shown;
    const Ref<Toggle> chosen = mChosen;
    // Goes over a copy, since listeners called through SetIsOn may change the list.
    for (const Ref<Toggle>& other : std::vector(mToggles))
        if (other && other != chosen) other->SetIsOn(false);
}

bool ToggleGroup::AnyOn() const {
    return std::any_of(mToggles.begin(), mToggles.end(),
                       [](const Ref<Toggle>& toggle) { return toggle && toggle->IsOn(); });
}

} // namespace Orvan
