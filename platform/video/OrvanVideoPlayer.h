#pragma once

#include "battle/hud/framework/UIPoolableBase.h"
#include "engine/ui/Image.h"
#include "platform/video/ComVideo.h"

namespace Orvan {

// A video to be shown.
struct OrvanVideoData {
    std::string Path;                                           // the file's name in the resource folders
    Ref<Transform> Parent;                                      // in the UI; the video fills it
    std::function<void(int eventType, int errorCode)> Callback; // may be empty; `VideoEvent` has the numbers
};

// The view that shows videos. Between them it is parked; without a request it closes its video.
class OrvanVideoCom : public UIPoolableBase<std::shared_ptr<OrvanVideoData>> {
    ORVAN_TYPE(OrvanVideoCom, UIPoolBase)

protected:
    std::string MainAsset() const override { return "UI/Common/prefab_video.prefab"; }
    bool IsUI() const override { return true; }
    bool IsVaildData() const override { return true; }
    void InitBody() override;
    void OnRefresh() override;

private:
    void Callback(VideoPlayer& player, VideoEvent event, VideoError error);
    void Park();
    void Fit(); // the picture into the view, undistorted

    Ref<VideoPlayer> _comPlayer;
    Ref<RawImage> _comUI;
    std::shared_ptr<ComVideo> _Video = std::make_shared<ComVideo>();
};

// Shows one video at a time.
class OrvanVideoPlayer : public QSingleton<OrvanVideoPlayer> {
    ORVAN_TYPE(OrvanVideoPlayer, Object)

public:
    void Play(std::shared_ptr<OrvanVideoData> data);
    void Close();

private:
    Ref<OrvanVideoCom> _com; // made by the first request
};

} // namespace Orvan
