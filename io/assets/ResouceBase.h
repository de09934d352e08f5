#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/Singleton.h"
#include "io/assets/GameMgr.h"

namespace Orvan {

// Base of managers that hold a fixed list of assets: `class BattleTipMgr : public ResouceBase<BattleTipMgr>`.
template <class T> class ResouceBase : public QSingleton<T> {
public:
    std::function<void()> LoadedCallBack; // called once, after the next loading

    // Loads all paths; without any the manager never becomes loaded.
    virtual void Init() {
        const std::vector<std::string> paths = GetResourcePath();
        if (paths.empty()) return;
        GameMgr::Loader().LoadAsyncAssetsByList(paths, LoadHandlers(this, &ResouceBase::OnArrived), {});
    }

    // Releases all.
    virtual void Clear() {
        ReleaseAll(resource);
        resLoaded = false;
    }

    bool IsLoaded() const { return resLoaded; }

    // The held asset of the path, or null.
    Resource* GetResouce(const std::string& path) const {
        for (const Kept<Resource>& held : resource) {
            if (held->Path() == path) return held.get();
        }
        return nullptr;
    }

    // By place in the list of paths; throws `IndexRange`.
    Resource* GetResouce(int index) const { return At(resource, index).get(); }
    SceneObject* GetPrefab(int index) const { return At(resource, index)->Prefab(); }

protected:
    virtual void OnResLoaded() {}
    virtual std::vector<std::string> GetResourcePath() { return {}; }

private:
    void OnArrived(const ResourceList& list, const Value& /*data*/) {
        for (const Ref<Resource>& loaded : list)
            resource.emplace_back(&*loaded);
        resLoaded = true;
        OnResLoaded();
        if (const auto callback = std::exchange(LoadedCallBack, nullptr)) callback();
    }

    std::vector<Kept<Resource>> resource; // in the order of the paths
    bool resLoaded = false;
};

} // namespace Orvan
