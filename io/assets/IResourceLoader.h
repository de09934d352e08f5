#pragma once

#include "io/assets/Resource.h"

namespace Orvan {

// Loads assets by their path. Main thread only. An asset that no callback retains is unloaded right after
// its callbacks.
class IResourceLoader {
public:
    virtual ~IResourceLoader() = default;

    // What is loaded already; null otherwise. Starts no load.
    virtual Resource* Load(const std::string& path) = 0;

    // Calls back inside the call when the asset is loaded, else in a later frame.
    virtual void LoadAsyncAsset(const std::string& path, LoadHandler handler, const Value& datas) = 0;
    virtual void LoadAsyncAssetByFileType(const std::string& path, std::int16_t type, LoadHandler handler,
                                          const Value& datas) = 0;

    // Loads within the call; nothing when there is no such text.
    virtual std::optional<std::string> LoadText(const std::string& path) = 0;

    // One callback for all. The handler of `ByArray` may keep its list. Without paths nothing is called.
    virtual void LoadAsyncAssetsByArray(const std::vector<std::string>& assets, LoadHandlers handler,
                                        const Value& obj) = 0;
    virtual void LoadAsyncAssetsByList(const std::vector<std::string>& assets, LoadHandlers handler,
                                       const Value& o) = 0;

    // A script file, loaded within the call; nothing when absent.
    virtual std::optional<Bytes> LoadBytes(const std::string& path) = 0;

    virtual void Clear() = 0;
    virtual void ReleaseScene(const std::string& resPath) = 0; // in a later frame
};

class CompDownload;

// What the framework reaches its loader and its downloads by.
class Manager {
public:
    static CompDownload& download(); // throws `NullReference` before the kernel is there
    static inline IResourceLoader* ResourceLoader = nullptr; // set by the first start step
};

} // namespace Orvan
