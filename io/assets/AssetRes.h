#pragma once

#include "engine/assets/Loading.h"
#include "io/assets/Resource.h"

namespace Orvan {

// An asset out of the resources built into the package.
class AssetRes : public Resource {
    ORVAN_TYPE(AssetRes, Resource)

public:
    void LoadAsync() override;
    void LoadSync() override;
    bool IsFinishByAsync() override;
    void UnLoadAsset() override;
    void Remove() override;
    std::string GetPoolType() const override { return "AssetRes"; }

protected:
    virtual void LoadObj();
    virtual void LoadAsyncObj();
    std::vector<Ref<Sprite>> LoadAllSprites() override; // throws `NotImplemented`

private:
    std::string LoadPath() const;

    std::shared_ptr<Loading> mRequest;
};

// An asset out of the editor's project folder, by the editor's own functions.
class AssetResEditor : public AssetRes {
    ORVAN_TYPE(AssetResEditor, AssetRes)

public:
    void LoadAsync() override;
    std::optional<Bytes> GetBytes() override;
    void UnLoadAsset() override { mObj = nullptr; }
    std::string GetPoolType() const override { return "AssetResEditor"; }

protected:
    void LoadObj() override;
    void LoadAsyncObj() override;
    std::vector<Ref<Sprite>> LoadAllSprites() override;

private:
    std::string EditorPath() const;
};

} // namespace Orvan
