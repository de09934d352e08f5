#pragma once

#include "base/Queue.h"
#include "core/Singleton.h"
#include "engine/SceneObject.h"

namespace Orvan {

// Keeps the items of lists when their view closes, for the next view that shows the same. Only a few heavy
// templates are worth it; their items are never destroyed.
class PoolUIViewItem : public QSingleton<PoolUIViewItem> {
    ORVAN_TYPE(PoolUIViewItem, Object)

public:
    // The item that was parked first, or a copy of the template. A parked one may still be switched off.
    SceneObject* Load(const std::string& path, SceneObject& root, const SceneObject& prefab,
                      const std::string& name, bool isRecordWait);
    static bool IsCache(const std::string& path); // whether items of the template are kept
    // Parks the items that have children and empties the list. False, and no change, for other templates.
    bool UnLoad(const std::string& path, std::vector<Ref<SceneObject>>& childs);
    bool UnLoad(const std::string& path, std::vector<Ref<Transform>>& childs);
    void UnLoad(const std::string& path, SceneObject& go);

    // Waits a frame for each copy made with `isRecordWait`.
    Routine CheckWaitFrame();

private:
    SlotMap<std::string, Queue<Ref<SceneObject>>> PathToUIItem;
    SlotMap<std::string, Ref<SceneObject>> PathToPoolRoot;
    int mWaitFrame = 0;
    int mWaitTimeFrameCount = -1;
};

} // namespace Orvan
