#include "core/util/UtilGameObject.h"
#include "ui/LuaComponent.h"
#include "ui/binder/UIComWithLoaderBase.h"

namespace Orvan {

ORVAN_DEFINE(UIBase, "Orvan.UIBase")

ScriptTable UIComponentContainer::AddUIComponent(SceneObject& go, const ScriptTable& table) {
    mList.emplace_back(As<LuaUIComponent>(LuaComponent::Attach(go, table, LuaUIComponent::StaticType())));
    return table;
}

void UIComponentContainer::RemoveUIComponent(SceneObject& go) {
    if (const auto* component = go.GetComponent<LuaUIComponent>()) std::erase(mList, Ref(component));
    UtilGameObject::RemoveComponent<LuaUIComponent>(&go);
}

void UIComponentContainer::SetVisible(bool visible) {
    for (const Ref<LuaUIComponent>& component : std::vector(mList))
        if (component) component->SetVisibleByCheckState(visible);
}

void UIComponentContainer::OnBeginExit() {
    for (const Ref<LuaUIComponent>& component : std::vector(mList))
        if (component) component->OnBeginExit();
}

} // namespace Orvan
