#pragma once

#include "core/modules/BaseMono.h"
#include "engine/scene/Collider.h"

namespace Orvan {

class ComViewLoader;

// A behaviour whose logic is a script table: calls the table's functions at the steps of its life. What a
// script throws reaches whoever caused the step.
class LuaComponent : public BaseView {
    ORVAN_TYPE(LuaComponent, BaseView)

public:
    // Hands a table to the next component made on the object.
    static void AddTable(SceneObject& go, const ScriptTable& table);

    // Adds a component that such a table drives, and shows its object. The table gets "gameObject",
    // "transform" and
    // "_component". Null when the type is another one: the component is added in any case.
    static LuaComponent* Attach(SceneObject& go, const ScriptTable& table, const TypeInfo& type);

    // Its table; taken over on first use. Throws `KeyNotFound` when nobody has given it one.
    const ScriptTable& LuaModule();
    void SetLuaModule(const ScriptTable& table) { _mtable = table; }

    // With the table as first argument; nothing when it has no such function.
    template <class... Args> Value CallLuaFunction(const char* name, const Args&... args) {
        const ScriptTable table = LuaModule(); // the call may end this component
        const ScriptFunction function = table.GetFunction(name);
        return function ? function(table, args...) : Value();
    }

    void OnEnter() override { CallLuaFunction("OnEnter"); }
    void OnExit() override; // these three only while the game is started
    void OnBeginExit() override;
    void DestroyMono() override; // lets the table go
    virtual void BuildUI();
    void OnCanvas(bool active) { CallLuaFunction("OnCanvas", active); }
    virtual void SetVisible(bool active); // shows or hides its object
    std::string GetClsName();

protected:
    void InitMono() override { BuildUI(); }
    void Bind(SceneObject* view); // gives the table a "loader" for the view's widgets

    std::shared_ptr<ComViewLoader> _loader; // of a view or a part of one; goes with the table

private:
    static inline SlotMap<int, ScriptTable> TempLuaTable; // by the object's id
    ScriptTable _mtable;
};

// A part of a view with a script table of its own. Its script sees "OnEnter" and "OnExit" in turn.
class LuaUIComponent : public LuaComponent {
    ORVAN_TYPE(LuaUIComponent, LuaComponent)

public:
    void BuildUI() override;
    void OnEnter() override { OnEnter(true); }
    void OnExit() override { OnExit(true); }
    void OnEnter(bool isView);                 // true: it is meant to be shown from now on
    void OnExit(bool isView);                  // true: it no longer is
    void SetVisible(bool visible) override;    // enters or exits; the object stays as it is
    void SetVisibleByCheckState(bool visible); // the same, only while it is meant to be shown

private:
    void ShowComponents(bool visible) const;

    bool mCodeActiveState = false; // entered, and not exited since
    bool mViewActiveState = false; // meant to be shown
    bool mIsBuild = false;
};

// Tells its table when a finger presses its object in the scene, and when it lets go.
class CubeLuaComponent : public LuaComponent {
    ORVAN_TYPE(CubeLuaComponent, LuaComponent)

    void OnFrameUpdate() override;

    bool mIsPressed = false;
};

} // namespace Orvan
