#pragma once

#include "base/Queue.h"
#include "base/SlotMap.h"
#include "base/Value.h"

namespace Orvan {

class LuaUIComponent;
class SceneObject;

// The script-backed parts of one view, and its pool of objects that carry one.
class UIComponentContainer {
public:
    ScriptTable AddUIComponent(SceneObject& go, const ScriptTable& table);
    void RemoveUIComponent(SceneObject& go);
    void SetVisible(bool visible);
    void OnBeginExit();

    // Gives the table of the object, which is another one than `table` when it comes out of the pool.
    ScriptTable LoadPoolObject(const std::string& path, SceneObject* parent, const ScriptTable& table);
    void UnloadGO(SceneObject& object);
    void ClearPool();

private:
    std::vector<Ref<LuaUIComponent>> mList;
    SlotMap<int, ScriptTable> _dictPoolObject;                 // by the object's id
    SlotMap<std::string, Queue<Ref<SceneObject>>> _dictPoolGO; // idle, by path
};

} // namespace Orvan
