#include "platform/video/ComVideo.h"

#include "core/content/ManifestModel.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "engine/assets/AssetSource.h"
#include "io/web/HttpManager.h"
#include "platform/GameSettings.h"

namespace Orvan {
namespace {

bool IsDownloadable() {
    return GameSettings::StorageType == ResourceStorageType::PersistentDataPath_StreamingAsset;
}

} // namespace

void ComVideo::SetData(const std::string& path, VideoPlayer& player) {
    mPath = path;
    mComPlayer = &player;
}

void ComVideo::Load() {
    mComPlayer->Stop();
    mState = VideoState::loading;
    ++mRequest;
    if (!AssetSource::IsSafePath(mPath)) {
        mState = VideoState::open;
        mComPlayer->Open({}); // reports it like a missing file
    } else if (IsDownloadable() && !IsHasInPeristentData() && ManifestModel::IsDelete(mPath)) {
        Download();
    } else {
        OnLoad();
    }
}

std::string ComVideo::LocalPath() const {
    for (const std::string& name : {mPath, ToLower(mPath)}) { // downloads have small letters
        std::string path = UtilPath::GetLocalPath(name, FolderType::PersistentDataPath);
        if (UtilFile::IsExistFile(path)) return path;
    }
    return {};
}

void ComVideo::Download() {
    HttpManager::DownloadResByAbName(
        ToLower(mPath), [self = weak_from_this(), request = mRequest](DownloadInfo&, const std::string&) {
            const std::shared_ptr<ComVideo> video = self.lock();
            if (!video || !video->mComPlayer) return; // gone with the view that showed it
            if (video->mRequest == request && video->mState == VideoState::loading) video->OnLoad();
        });
}

void ComVideo::OnLoad() {
    mState = VideoState::open;
    const std::string local = IsDownloadable() ? LocalPath() : "";
    mComPlayer->Open(local.empty() ? UtilPath::StreamingAssetsPath() + "/ResourcesExternal/" + mPath : local);
}

void ComVideo::UnLoad() {
    if (mState == VideoState::open) mComPlayer->Close();
    mState = VideoState::close;
}

} // namespace Orvan
