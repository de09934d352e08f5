#pragma once

#include "io/assets/IResourceLoader.h"

namespace Orvan {

// The framework's loader: hands requests to the asset manager.
class GameLoader : public IResourceLoader {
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
    void Clear() override {}
    void ReleaseScene(const std::string& resPath) override;

    // The path itself; throws in debug builds when it has no extension.
    const std::string& GetResourcePath(const std::string& path) const;

private:
    Resource* _load(const std::string& path, std::int16_t fileType);
};

} // namespace Orvan
