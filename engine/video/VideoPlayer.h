#pragma once

#include <deque>
#include <memory>

#include "base/Event.h"
#include "engine/Component.h"
#include "engine/assets/Texture.h"

namespace Orvan {

class VideoFile;

// The numbers are the scripts', which know more events than this player has.
enum class VideoEvent {
    MetaDataReady = 0,
    ReadyToPlay = 1,
    Started = 2,
    FirstFrameReady = 3,
    FinishedPlaying = 4,
    Closing = 5,
    Error = 6,
};

enum class VideoError { None = 0, CannotOpen = 1, Damaged = 2 };

// Plays a video file into its texture, and its sound.
class VideoPlayer : public Behaviour {
    ORVAN_TYPE(VideoPlayer, Behaviour)

public:
    Event<VideoPlayer&, VideoEvent, VideoError> events; // in later frames, but for `Closing`

    VideoPlayer();
    ~VideoPlayer() override;
    void Open(const std::string& path); // and plays it
    void Close();                       // nothing when none is open
    void Stop();                        // the same without an event, as `Open` does it first

    Texture& GetTexture(); // black while there is no picture

private:
    struct News {
        VideoEvent event;
        VideoError error = VideoError::None;
    };

    void OnFrameUpdate() override;
    void OnObjectDestroyed() override;
    void Tell();    // the news
    void Advance(); // by one frame
    void Fail(VideoError error, const std::exception& failure);

    std::unique_ptr<VideoFile> mFile;
    std::deque<News> mNews;
    bool mIsPlaying = false, mHasPicture = false;
    double mTime = 0;
    Ref<Texture> mTexture;
};

} // namespace Orvan
