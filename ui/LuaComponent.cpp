/*
 * Runs script tables as components. A table is parked under its object's id, the component takes
 * it over on first use, and the steps of its life then call the table's functions of the same
 * name. Parts of a view add a rule to this: they hear nothing before they are built, and enter and
 * exit only in turn.
 */
#include "ui/LuaComponent.h"

#include "base/Finally.h"
#include "core/log/Guard.h"
#include "engine/device/Input.h"
#include "platform/GameSettings.h"
#include "ui/ViewTool.h"
#include "ui/binder/ComViewLoader.h"

namespace Orvan {

ORVAN_DEFINE(LuaComponent)
ORVAN_DEFINE(LuaUIComponent)
ORVAN_DEFINE(CubeLuaComponent)

void LuaComponent::AddTable(SceneObject& go, const ScriptTable& table) {
    TempLuaTable.Set(go.InstanceId(), table);
}

// The table is parked and filled before AddComponent, because that call may already run the
// script's BuildUI. Such a BuildUI finds "gameObject" and "transform", but not yet "_component".
LuaComponent* LuaComponent::Attach(SceneObject& go, const ScriptTable& table, const TypeInfo& type) {
    if (!table) throw NullReference("no script table for " + go.name);
    AddTable(go, table);
    table.Set("gameObject", &go);
    table.Set("transform", &go.GetTransform());
    const Ref<LuaComponent> component = As<LuaComponent>(go.AddComponent(type));
    table.Set("_component", component);
    TempLuaTable.Remove(go.InstanceId());          // the next one on the object gets its own
    if (component) component->SetLuaModule(table); // a hidden one hasn't asked for it yet
    go.SetActive(true);
    return component.get();
}

const ScriptTable& LuaComponent::LuaModule() {
    if (!_mtable) {
        const int id = GetSceneObject().InstanceId();
        _mtable = TempLuaTable.Get(id);
        // The entry goes once it is taken, so a second component on the same object can't end up
        // with this table.
        TempLuaTable.Remove(id);
    }
    return _mtable;
}

void LuaComponent::Bind(SceneObject* view) {
    _loader = std::make_shared<ComViewLoader>(view, LuaModule());
    LuaModule().Set("loader", _loader);
}

void LuaComponent::BuildUI() {
    CallLuaFunction("BuildUI");
    LuaModule().Set("isInited", true);
}

void LuaComponent::OnExit() {
    if (Settings::IsStarter) CallLuaFunction("OnExit");
}

void LuaComponent::OnBeginExit() {
    if (Settings::IsStarter) CallLuaFunction("OnBeginExit");
    if (_loader) _loader->parts.OnBeginExit();
}

void LuaComponent::DestroyMono() {
    // Both fields are emptied before the script runs. The loader is disposed when this scope ends,
    // after the script's function and even if that throws, so the function can still use the
    // widgets.
    const ScriptTable table = std::exchange(_mtable, {});
    const Finally end{[loader = std::exchange(_loader, nullptr)] {
        if (loader) RunGuarded([&] { loader->Dispose(); });
    }};
    if (const ScriptFunction function = table.GetFunction("DestroyMono")) function(table);
}

void LuaComponent::SetVisible(bool active) {
    GetSceneObject().SetActive(active);
}

std::string LuaComponent::GetClsName() {
    return LuaModule().Get("__cname").Get<std::string>();
}

void LuaUIComponent::BuildUI() {
    Bind(&GetSceneObject());
    LuaComponent::BuildUI();
    mIsBuild = true;
}

void LuaUIComponent::OnEnter(bool isView) {
    if (!mIsBuild) return;
    // The flag changes before the script is called, so a script that enters again from its own
    // OnEnter isn't called twice.
    if (!std::exchange(mCodeActiveState, true)) LuaComponent::OnEnter();
    mViewActiveState |= isView;
}

void LuaUIComponent::OnExit(bool isView) {
    if (!mIsBuild) return;
    if (std::exchange(mCodeActiveState, false)) LuaComponent::OnExit();
    if (isView) mViewActiveState = false;
}

void LuaUIComponent::ShowComponents(bool visible) const {
    // Showing always reaches the widgets, so those hidden under the setting come back after it is
    // turned off.
    if ((visible || GameSettings::IsMoveUIAndUnVisible) && _loader) _loader->parts.SetVisible(visible);
}

void LuaUIComponent::SetVisible(bool visible) {
    visible ? OnEnter(true) : OnExit(true);
    ShowComponents(visible);
}

void LuaUIComponent::SetVisibleByCheckState(bool visible) {
    // Example: after SetVisible(true), a call with false exits the script but keeps
    // mViewActiveState, so a call with true enters it again. After SetVisible(false) neither call
    // reaches the script.
    if (mViewActiveState) visible ? OnEnter(false) : OnExit(false);
    ShowComponents(visible);
}

void CubeLuaComponent::OnFrameUpdate() {
    // The release counts wherever the pointer is by then, so a press that slid off the object
    // still gets its "OnMouseUp".
    if (mIsPressed && Input::WasReleased(Key::MouseLeft)) {
        mIsPressed = false;
        CallLuaFunction("OnMouseUp");
    }
    if (!ViewTool::WasPressedInScene(GetSceneObject())) return;
    mIsPressed = true;
    CallLuaFunction("OnMouseDown");
}

} // namespace Orvan
