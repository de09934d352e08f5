#pragma once

#include "engine/ui/Selectable.h"

namespace Orvan {

class ToggleGroup;

// A switch. In a group, switching it on switches the others off.
class Toggle : public Selectable, public IClickHandler {
    ORVAN_TYPE(Toggle, Selectable)
    static void Describe(TypeInfo& type);

public:
    Event<bool> onValueChanged; // only when it has really changed
    Ref<Graphic> graphic;       // shown while it is on

    bool IsOn() const { return mIsOn; }
    void SetIsOn(bool isOn);
    ToggleGroup* Group() const { return mGroup.get(); }
    void SetGroup(ToggleGroup* group);

    void OnPointerClick(PointerData& data) override;

private:
    void OnObjectEnabled() override;
    void ShowState();

    Ref<ToggleGroup> mGroup;
    bool mIsOn = false;
};

// Toggles of which one at most is on.
class ToggleGroup : public UIBehaviour {
    ORVAN_TYPE(ToggleGroup, UIBehaviour)

    static void Describe(auto& type) { type.Field("allowSwitchOff", &ToggleGroup::allowSwitchOff); }

public:
    bool allowSwitchOff = false; // the one that is on can be clicked off

    const std::vector<Ref<Toggle>>& Toggles() const { return mToggles; }
    bool AnyOn() const;

private:
    friend class Toggle;
    // Leaves one of them on: the one chosen last, also while it was hidden, or else the one that shows now.
    void Settle(Toggle& shown);

    std::vector<Ref<Toggle>> mToggles;
    Ref<Toggle> mChosen;
};

} // namespace Orvan
