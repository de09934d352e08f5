#pragma once

#include "core/ObjectPools.h"
#include "engine/assets/AssetBundle.h"
#include "io/assets/RefCounter.h"

namespace Orvan {

enum class BundleType { Root, Dependence }; // holds an asset that was asked for, or what another one needs

class DownloadInfo;

// A bundle file, loaded, on its way or idle. It is downloaded first when the package leaves it out.
class BundleData : public RefCounter, public IPoolableObject {
    ORVAN_TYPE(BundleData, RefCounter)

public:
    enum State {
        kCreated = 0,
        kOpen = 4, // or on its way to it
        kStart = 5,
        kDownloading = 7,
        kStartDownload = 8,
        kDownloaded = 10,
        kDownloadFailed = 13, // waits before the next try
        kUnreadable = 14,     // or not to be had; the next load tries again
    };

    enum UsedState : std::int16_t { kUsedAgain, kInUse, kPooled, kIdle };

    double UnUseTime = 0; // of the last step between used and idle
    std::string AbFileName;
    std::string Path; // an asset path or the file name, as first asked for
    int AssetState = kCreated;
    std::int16_t mAssetUsedState = kInUse;
    Orvan::BundleType BundleType = Orvan::BundleType::Dependence;
    void SetBundleType(Orvan::BundleType type) { BundleType = type; }
    void LoadAsync();
    void LoadSync(); // never downloads
    // Goes one step on; true when the bundle is loaded. Throws when its file cannot be read.
    bool IsFinishByAsync();
    bool IsDownloading() const { return AssetState >= kDownloading && AssetState <= kDownloadFailed; }

    bool IsFinish() const { return static_cast<bool>(mBundle); }
    EngineObject* LoadObjSync(const std::string& abName); // null after a logged error
    std::shared_ptr<Loading> LoadObjAsync(const std::string& abName);
    std::vector<Ref<Sprite>> LoadAllSprites();
    // When a file in a downloaded bundle has turned out to be damaged, the packaged bundle takes over. What
    // has been loaded stays. False when there is nothing else to load from.
    bool Repair();
    void UnLoadAsset();      // with all that was loaded from it
    void UnloadAssetFalse(); // the loaded assets stay

    void Retain() override;
    bool IsDelete() const { return mAssetUsedState == kPooled; }
    void ResetPoolable(const Value&) override;
    void Remove() override;
    std::string GetPoolType() const override { return "PoolBundle"; }

private:
    void LoadBundle();
    void DownloadRes();
    void DownloadFail(const DownloadInfo& info);
    void GiveUp();
    bool DropDownload(); // after a damaged file; false when that was no downloaded one
    std::string LocalFile() const;

    Ref<AssetBundle> mBundle;
    std::shared_ptr<Loading> mRequest;
    std::string mLoadAssetBundlePath; // the file chosen
    int curTime = 0;                  // tick of the last failed download
    int mFailures = 0;                // of downloads, in a row
    int mRefused = 0;                 // answers in a row without the right file
    bool mIsLoaded = false;           // a load of the file has started
};

} // namespace Orvan
