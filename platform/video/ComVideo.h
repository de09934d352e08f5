#pragma once

#include <string>

#include "engine/video/VideoPlayer.h"

namespace Orvan {

enum class VideoState { loading, open, close };

// Finds a video's file, on the device or in the package, and fetches it first when it is in neither.
class ComVideo : public std::enable_shared_from_this<ComVideo> {
public:
    void SetData(const std::string& path, VideoPlayer& player); // the file's name in the resource folders
    void Load();                                                // and plays it
    void UnLoad();

private:
    bool IsHasInPeristentData() const { return !LocalPath().empty(); }
    std::string LocalPath() const; // empty when the device has no such file
    void Download();
    void OnLoad();

    Ref<VideoPlayer> mComPlayer;
    std::string mPath;
    VideoState mState = VideoState::close;
    int mRequest = 0; // a download that ends after another request plays nothing
};

} // namespace Orvan
