/*
 * Loads assets for a view and holds each one that arrives until Clear releases it. The callbacks
 * share ownership of the loader, so it outlives its pending loads and has to be owned by a
 * shared_ptr. Destroy stops no load; its flag is looked at when the result comes in.
 */
#include "ui/ComLuaResLoader.h"

#include "io/assets/AssetMgr.h"
#include "io/assets/GameMgr.h"
#include "io/assets/ModelPoolMgr.h"

namespace Orvan {

ORVAN_DEFINE(ComLuaResLoader)

// Scripts let go of loaders whose pictures are still shown: only `Clear` releases.
ComLuaResLoader::~ComLuaResLoader() {
    for (Kept<Resource>& resource : _list)
        resource.Leave();
}

void ComLuaResLoader::Load(const std::string& path, const ScriptFunction& func) {
    LoadInCS(path, [func](Resource* resource, const Value&) { func(resource); });
}

void ComLuaResLoader::LoadInCS(const std::string& path, LoadHandler handler) {
    const auto arrived = [self = shared_from_this(), handler](Resource* resource, const Value& data) {
        // Destroy may have been called since the request; the result is then neither held nor
        // passed on.
        if (self->_isDestroyed) return;
        self->_list.emplace_back(resource);
        handler(resource, data);
    };
    GameMgr::Loader().LoadAsyncAsset(path, arrived, {});
}

void ComLuaResLoader::LoadAssets(const Paths& paths, const ScriptTable& resTable,
                                 const ScriptFunction& func) {
    const auto arrived = [self = shared_from_this(), resTable, func](const ResourceList& list, const Value&) {
        if (self->_isDestroyed) return;
        int index = 0;
        for (const Ref<Resource>& resource : list) {
            self->_list.emplace_back(resource.get());
            resTable.Set(++index, resource);
        }
        func(resTable);
    };
    GameMgr::Loader().LoadAsyncAssetsByArray(paths, arrived, {});
}

void ComLuaResLoader::LoadResources(const Paths& paths, const ScriptFunction& func) {
    const auto arrived = [self = shared_from_this(), func](const ResourceList& list, const Value&) {
        if (self->_isDestroyed) return;
        for (const Ref<Resource>& resource : list)
            self->_list.emplace_back(resource.get());
        func();
    };
    GameMgr::Loader().LoadAsyncAssetsByArray(paths, arrived, {});
}

void ComLuaResLoader::InstantiateAllResOnce(const Paths& paths, const ScriptFunction& func) {
    AssetMgr::Instance().ActionRunRoutine(PreCreate(shared_from_this(), paths, func));
}

// The parameters are taken by value because the coroutine goes on after its caller has returned,
// when references could be dangling.
Routine ComLuaResLoader::PreCreate(std::shared_ptr<ComLuaResLoader> self, Paths paths, ScriptFunction func) {
    constexpr int kLoadsInFrame = 4;
    int loads = 0;
    for (const std::string& path : paths) {
        if (ModelPoolMgr::Instance().ContainKey(path)) continue;
        ModelPoolMgr::Instance().Load(path, ResourceRefType::Lua, ModelPoolMgr::JustUnload);
        // Only paths that are missing from the pool count. Nine of them are loaded as 4, 4 and 1
        // in three successive frames.
        if (++loads < kLoadsInFrame) continue;
        loads = 0;
        co_await NextFrame();
    }
    // Destroy does not end the filling of the pool, it only keeps the function from being called.
    if (!self->_isDestroyed) func();
}

} // namespace Orvan
