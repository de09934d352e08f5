/*
 * Opens one bundle file and drives it through its states, from choosing a source to an open
 * bundle. LoadAsync prefers the local copy, then the packaged one, and downloads a bundle that the
 * package leaves out. The download callback only records the outcome; IsFinishByAsync, which has
 * to be polled, opens the file, waits between retries and throws when the bundle is given up. A
 * damaged local copy is dropped, and another source takes its place. Records are pooled, so Remove
 * puts every field back.
 */
#include "io/assets/BundleData.h"

#include "core/SEntity.h"
#include "core/Timer.h"
#include "core/content/ManifestModel.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "io/assets/AssetBundleMgr.h"
#include "io/assets/AssetMgr.h"
#include "io/web/HttpClient.h"

namespace Orvan {

ORVAN_DEFINE(BundleData)

namespace {

constexpr int kRetryTicks = 5; // doubled with each failure of the network, seven times at most
// Counts refused downloads and dropped local files alike; the tenth in a row gives the bundle up.
constexpr int kMaxRefused = 10;

int GameTick() {
    const Ref<ComGameNow> clock = Gamer::Get<ComGameNow>();
    return clock ? clock->FrameCount() : 0;
}

} // namespace

std::string BundleData::LocalFile() const {
    return UtilPath::GetLocalPath(AbFileName, FolderType::PersistentDataPath);
}

void BundleData::GiveUp() {
    // LoadAsync accepts this state as a fresh start, and the cleared path makes LoadSync choose
    // its source anew.
    AssetState = kUnreadable;
    mIsLoaded = false;
    mLoadAssetBundlePath.clear();
}

bool BundleData::DropDownload() {
    // Only the local copy can be dropped; while the packaged file is in use this returns false.
    return mLoadAssetBundlePath == LocalFile() && ManifestModel::DropLocalFile(AbFileName);
}

void BundleData::LoadAsync() {
    if (AbFileName.empty()) throw Error("an empty path leads to no bundle");
    // Several assets can share a bundle, so a call that finds it open, opening or downloading
    // changes nothing.
    if (mBundle || mRequest || (AssetState != kCreated && AssetState != kStart && AssetState != kUnreadable))
        return;
    mLoadAssetBundlePath = LocalFile();
    if (!UtilFile::IsExistFile(mLoadAssetBundlePath)) {
        if (AssetMgr::Instance().ActionIsDelete(UtilPath::GetDeletePath(AbFileName))) {
            // mLoadAssetBundlePath still names the local file here, which is where the download is
            // written.
            DownloadRes();
            return;
        }
        mLoadAssetBundlePath = UtilPath::GetLocalPath(AbFileName, FolderType::ABStreamingAsset);
    }
    LoadBundle();
}

void BundleData::LoadBundle() {
    if (!mIsLoaded) {
        mIsLoaded = true;
        mRequest = AssetBundle::OpenAsync(mLoadAssetBundlePath);
        if (const auto& record = AssetMgr::Instance().ActionRecordAssetBundle) record(AbFileName);
    }
    AssetState = kOpen;
}

// Never downloads. When the file is missing and the package leaves it out, the open is tried on
// the local path all the same.
void BundleData::LoadSync() {
    if (mBundle) return;
    if (mLoadAssetBundlePath.empty()) {
        mLoadAssetBundlePath = LocalFile();
        if (!UtilFile::IsExistFile(mLoadAssetBundlePath) &&
            !AssetMgr::Instance().ActionIsDelete(UtilPath::GetDeletePath(AbFileName))) {
            mLoadAssetBundlePath = UtilPath::GetLocalPath(AbFileName, FolderType::ABStreamingAsset);
        }
    }
    mBundle = AssetBundle::Open(mLoadAssetBundlePath);
    if (!mBundle && DropDownload()) {
        mLoadAssetBundlePath.clear();
        // With the broken local copy dropped, the second pass can settle on the packaged file.
        return LoadSync();
    }
    if (mBundle) {
        mRequest.reset();
        mIsLoaded = true;
        AssetState = kOpen;
    } else if (AssetState == kCreated || AssetState == kUnreadable) {
        // In other states a download or request may still bring the bundle, so they are left to go
        // on.
        GiveUp();
    }
}

void BundleData::DownloadRes() {
    if (ManifestModel::Instance().GetMDByLocal(AbFileName).empty()) return GiveUp(); // nobody could check it
    const std::string remote = UtilPath::GetLocalPath(AbFileName, FolderType::Remote);
    Logger::Log("download res " + WithoutQuery(remote) + " " + mLoadAssetBundlePath);
    // Set before the download is asked for, because the callback ignores an answer that finds
    // another state.
    AssetState = kDownloading;
    AssetMgr::Instance().ActionDownload(
        AbFileName, remote, mLoadAssetBundlePath,
        [record = Ref<BundleData>(this)](DownloadInfo& info, const std::string&) {
            // The answer may come too late, when LoadSync has opened the bundle or the record is
            // back in the pool.
            if (!record || record->AssetState != kDownloading) return;
            if (info.Error.empty()) {
                // The file is opened by later polls, one state each: kDownloaded, kStart, then
                // kOpen.
                record->AssetState = kDownloaded;
                record->mFailures = 0;
            } else {
                record->DownloadFail(info);
            }
        });
}

void BundleData::DownloadFail(const DownloadInfo& info) {
    UtilFile::DeleteFile(mLoadAssetBundlePath); // what has come is not to be opened by anybody
    // The network may come back, and a broken server, too. One that lacks the file must not hold up others.
    mRefused = info.Status == 0 || info.Status >= 500 ? 0 : mRefused + 1;
    // Nine answers of 404 in a row are retried and the tenth gives up; a 503 or no answer in
    // between sets the count back to zero.
    if (mRefused >= kMaxRefused) return GiveUp();
    AssetState = kDownloadFailed;
    curTime = GameTick();
    // Only failures of the network or the server lengthen the wait; a refusal leaves it as it was.
    if (mRefused == 0) ++mFailures;
}

bool BundleData::IsFinishByAsync() {
    switch (AssetState) {
    case kOpen:
        if (mRequest && mRequest->IsDone()) {
            mBundle = std::exchange(mRequest, nullptr)->Result<AssetBundle>();
        }
        if (!mBundle && !mRequest) {
            // Has to come before GiveUp, which clears the path that DropDownload compares.
            const bool isDropped = DropDownload();
            GiveUp();
            if (isDropped && ++mRefused < kMaxRefused) LoadAsync();
            // Polls the new state at once: it throws if the bundle was given up, else it goes on
            // with the source that LoadAsync chose. mRefused bounds the repeats.
            return IsFinishByAsync();
        }
        return IsFinish();
    case kStart:
        LoadBundle();
        return false;
    case kStartDownload:
        DownloadRes();
        return false;
    case kDownloaded:
        // A download reported as done whose file is not there is fetched again.
        AssetState = UtilFile::IsExistFile(mLoadAssetBundlePath) ? kStart : kStartDownload;
        return false;
    case kDownloadFailed:
        // The wait is 5 ticks after the first failure, 10 after the second and 640 from the eighth
        // on. After a first failure at tick 100 the next try is due at tick 106.
        if (GameTick() > curTime + (kRetryTicks << std::clamp(mFailures - 1, 0, 7)))
            AssetState = kStartDownload;
        return false;
    case kUnreadable:
        // A later LoadAsync starts with the full number of tries. The state stays, so each poll
        // until then throws again.
        mRefused = 0;
        throw Error("the bundle " + AbFileName + " cannot be read");
    default:
        return false;
    }
}

EngineObject* BundleData::LoadObjSync(const std::string& abName) {
    if (!mBundle) {
        Logger::LogError("error");
        return nullptr;
    }
    EngineObject* asset = mBundle->LoadAsset(abName);
    // Repair runs only when the asset did not come, and the second attempt reads from the bundle
    // it has put in place.
    return !asset && Repair() ? mBundle->LoadAsset(abName) : asset;
}

bool BundleData::Repair() {
    if (!mBundle || !mBundle->IsDamaged() || !DropDownload()) return false;
    const std::string packaged = UtilPath::GetLocalPath(AbFileName, FolderType::ABStreamingAsset);
    AssetBundle* other = UtilFile::IsExistFile(packaged) ? AssetBundle::Open(packaged) : nullptr;
    // The packaged copy is opened before the old bundle is unloaded, so a failure here leaves
    // mBundle as it was.
    if (!other) return false;
    mBundle->Unload(false);
    mBundle = other;
    mLoadAssetBundlePath = packaged;
    return true;
}

std::shared_ptr<Loading> BundleData::LoadObjAsync(const std::string& abName) {
    // Needs an open bundle: unlike LoadObjSync, this does not check for null.
    return mBundle->LoadAssetAsync(abName);
}

std::vector<Ref<Sprite>> BundleData::LoadAllSprites() {
    return mBundle ? mBundle->LoadAllSprites() : std::vector<Ref<Sprite>>();
}

void BundleData::UnLoadAsset() {
    if (mRequest) { // those who waited have given up, and nobody else would close the bundle
        mRequest->Finish();
        mBundle = std::exchange(mRequest, nullptr)->Result<AssetBundle>();
    }
    // mBundle keeps its value until Remove clears it, so the record should go to the pool right
    // after, as in CheckUnuseBundle.
    if (mBundle) mBundle->Unload(true);
}

void BundleData::UnloadAssetFalse() {
    if (mBundle) mBundle->Unload(false);
}

void BundleData::Retain() {
    RefCounter::Retain();
    // Takes an idle record off the idle list, so that CheckUnuseBundle no longer comes across it.
    AssetBundleMgr::Instance().RetainBundle(this);
}

void BundleData::ResetPoolable(const Value&) {
    Init();
    mAssetUsedState = kInUse;
}

void BundleData::Remove() {
    AbFileName.clear();
    Path.clear();
    mBundle = nullptr;
    mRequest.reset();
    mLoadAssetBundlePath.clear();
    mIsLoaded = false;
    AssetState = kCreated;
    curTime = mRefused = mFailures = 0;
    // AddToUnusedList refuses a record in this state until ResetPoolable puts it in use again.
    mAssetUsedState = kPooled;
    // The member hides the type of the same name, hence the namespace in front.
    BundleType = Orvan::BundleType::Dependence;
}

} // namespace Orvan
