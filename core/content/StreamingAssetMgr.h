#pragma once

#include "base/Queue.h"
#include "core/content/TextureCache.h"
#include "engine/Component.h"

namespace Orvan {

// Loads images that ship in the package's streaming folder, one at a time. Asked for by their path in that
// folder; loaded by the one behaviour of this class in the scene.
class StreamingAssetMgr : public Behaviour {
    ORVAN_TYPE(StreamingAssetMgr, Behaviour)

public:
    static void Load(const std::string& path) { mQueue.Enqueue(path); }
    static bool IsHasTexture(const std::string& path) { return mDic.Find(path) != nullptr; }

    // Throws `KeyNotFound` when it isn't loaded.
    static Ref<Texture> GetTexture(const std::string& path);

private:
    void OnObjectCreated() override { StartRoutine(LoadQueued()); }
    static Routine LoadQueued();

    static inline TextureCache mDic; // cleared when long idle
    static inline Queue<std::string> mQueue;
    static inline int LastFrame = 0; // of the last load or clearing
};

} // namespace Orvan
