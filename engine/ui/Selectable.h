#pragma once

#include "engine/ui/PointerData.h"
#include "engine/ui/UIBehaviour.h"

namespace Orvan {

class Graphic;

// Base of the controls that answer to touches.
class Selectable : public UIBehaviour, public IPressHandler, public IHoverHandler, public ISelectHandler {
    ORVAN_TYPE(Selectable, UIBehaviour)
    static void Describe(TypeInfo& type);

public:
    bool interactable = true;
    Ref<Graphic> targetGraphic; // its picture; empty: the graphic on its object

    bool IsInteractable() const; // false also while a group above locks it, or it is hidden
    void Select();               // makes it the one that typed text goes to
    Graphic* GetGraphic() const; // its picture, or null
    Color StateColor() const;    // tints the picture: darker while pressed, pale when it cannot be used

    void OnPointerDown(PointerData& data) override;
    void OnPointerUp(PointerData&) override {}
    void OnPointerEnter(PointerData&) override {}
    void OnPointerExit(PointerData&) override {}
};

// Tells its listeners about clicks.
class Button : public Selectable, public IClickHandler {
    ORVAN_TYPE(Button, Selectable)

public:
    Event<> onClick;

    // What a click does; nothing while the button cannot be used.
    void Click() {
        if (IsInteractable()) onClick();
    }

    void OnPointerClick(PointerData&) override { Click(); }
};

} // namespace Orvan
