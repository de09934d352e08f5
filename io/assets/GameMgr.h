#pragma once

#include "io/assets/IResourceLoader.h"

namespace Orvan {

// The loader that the game and its scripts call. It hands everything on to the framework's; before that is
// set, calls throw `NullReference`.
class ResourcesMgr : public IResourceLoader {
public:
    Resource* Load(const std::string& path) override;
    void LoadAsyncAsset(const std::string& path, LoadHandler handler, const Value& datas) override;
    void LoadAsyncAssetByFileType(const std::string& path, std::int16_t type, LoadHandler handler,
                                  const Value& datas) override;
    std::optional<std::string> LoadText(const std::string& path) override;
    void LoadAsyncAssetsByArray(const std::vector<std::string>& assets, LoadHandlers handler,
                                const Value& obj) override;
    void LoadAsyncAssetsByList(const std::vector<std::string>& assets, LoadHandlers handler,
                               const Value& o) override;
    std::optional<Bytes> LoadBytes(const std::string& path) override;
    void Clear() override;
    void ReleaseScene(const std::string& resPath) override;
    std::string GetResourcePath(const std::string& path) const { return path; }

    // False only for an image that the package leaves out and that has not been downloaded.
    bool IsHasIcon(const std::string& resPath) const;
};

class GameMgr {
public:
    static ResourcesMgr& Loader();
};

} // namespace Orvan
