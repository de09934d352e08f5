/*
 * Works out whether a control can be used right now, and from that its tint and whether a touch
 * selects it.
 */
#include "engine/ui/Selectable.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"

namespace Orvan {

ORVAN_DEFINE(Selectable)
ORVAN_DEFINE(Button)

void Selectable::Describe(TypeInfo& type) {
    type.Field("interactable", &Selectable::interactable).Field("targetGraphic", &Selectable::targetGraphic);
}

bool Selectable::IsInteractable() const {
    if (!interactable || !IsActiveAndEnabled()) return false;
    // Groups are asked from the control outwards. The nearest enabled one that locks, or that
    // ignores its parents, settles it, so a lock further out than an ignoring group has no effect.
    for (const Transform* at = &GetTransform(); at; at = at->Parent()) {
        const CanvasGroup* group = at->GetComponent<CanvasGroup>();
        if (!group || !group->IsEnabled()) continue;
        if (!group->interactable) return false;
        if (group->ignoreParentGroups) return true;
    }
    return true;
}

void Selectable::Select() {
    if (EventSystem* system = EventSystem::Current()) system->Select(&GetSceneObject());
}

Graphic* Selectable::GetGraphic() const {
    return targetGraphic ? targetGraphic.get() : GetComponent<Graphic>();
}

Color Selectable::StateColor() const {
    const EventSystem* system = EventSystem::Current();
    // Comes before the next test, which also fails for a hidden control and would tint it pale.
    if (!IsActiveAndEnabled()) return Color::White;
    if (!IsInteractable()) return {0.78f, 0.78f, 0.78f, 0.5f};
    return system && system->IsPressed(GetSceneObject()) ? Color{0.78f, 0.78f, 0.78f, 1} : Color::White;
}

void Selectable::OnPointerDown(PointerData&) {
    if (IsInteractable()) Select();
}

} // namespace Orvan
