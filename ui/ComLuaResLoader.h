#pragma once

#include "io/assets/Resource.h"

namespace Orvan {

// Holds the assets that a view has loaded for itself, until the view goes. The script functions that it is
// given are called once.
class ComLuaResLoader : public Shared, public std::enable_shared_from_this<ComLuaResLoader> {
    ORVAN_TYPE(ComLuaResLoader, Shared)

public:
    using Paths = std::vector<std::string>;

    ~ComLuaResLoader() override;

    void Load(const std::string& path, const ScriptFunction& func); // gets the resource
    void LoadInCS(const std::string& path, LoadHandler handler);
    // Puts all resources into the table, from 1, and hands it to the function.
    void LoadAssets(const Paths& paths, const ScriptTable& resTable, const ScriptFunction& func);
    void LoadResources(const Paths& paths, const ScriptFunction& func);
    // Fills the model pool with one instance of each path it has none of, four a frame; calls the function
    // when all loads have begun.
    void InstantiateAllResOnce(const Paths& paths, const ScriptFunction& func);

    void Clear() { ReleaseAll(_list); }     // releases all; what comes later is held again
    void Destroy() { _isDestroyed = true; } // from now on nothing is held, and nobody called

private:
    static Routine PreCreate(std::shared_ptr<ComLuaResLoader> self, Paths paths, ScriptFunction func);

    std::vector<Kept<Resource>> _list;
    bool _isDestroyed = false;
};

} // namespace Orvan
