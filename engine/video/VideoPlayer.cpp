/*
 * Plays a video by its own clock, which moves on by the unscaled frame time, and passes on the
 * picture and sound that are due. Events are queued and told before and after each step, so `Open`
 * returns before its listeners hear of it; only closing is told at once. A failure drops the file
 * and leaves its error as the only news.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/EngineTime.h"
#include "engine/device/Console.h"
#include "engine/device/SoundOutput.h"
#include "engine/video/VideoFile.h"

namespace Orvan {

ORVAN_DEFINE(VideoPlayer)

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

Texture& VideoPlayer::GetTexture() {
    if (!mTexture) {
        mTexture = New<Texture>();
        mTexture->SetPixels(1, 1, {{0, 0, 0}});
    }
    return *mTexture;
}

void VideoPlayer::Open(const std::string& path) {
    Stop();
    try {
        mFile = std::make_unique<VideoFile>(path);
        mIsPlaying = true;
        mNews = {{VideoEvent::MetaDataReady}, {VideoEvent::ReadyToPlay}, {VideoEvent::Started}};
    } catch (const Error& failure) {
        Fail(VideoError::CannotOpen, failure);
    }
}

void VideoPlayer::Close() {
    const bool isOpen = mFile != nullptr;
    Stop();
    if (isOpen) events(*this, VideoEvent::Closing, VideoError::None);
}

void VideoPlayer::Stop() {
    if (mFile && SoundOutput::clear) SoundOutput::clear(); // others play there, too
    mFile.reset();
    mNews.clear();
    mIsPlaying = mHasPicture = false;
    mTime = 0;
    GetTexture().SetPixels(1, 1, {{0, 0, 0}});
}

void VideoPlayer::Fail(VideoError error, const std::exception& failure) {
    Console::Warning("video: " + std::string(failure.what()));
    Stop();
    mNews = {{VideoEvent::Error, error}};
}

void VideoPlayer::OnFrameUpdate() {
    Tell();
    // Asked after the telling, since a listener may have closed the video and left `mFile` null.
    if (!mIsPlaying) return;
    try {
        Advance();
    } catch (const Error& failure) {
        Fail(VideoError::Damaged, failure);
    }
    Tell();
}

void VideoPlayer::Tell() {
    // Who hears of it may open another one, whose news can wait: it may fail again and again.
    for (std::size_t count = mNews.size(); count > 0 && !mNews.empty(); --count) {
        // Copied and removed before the call, because a listener that stops or opens a video
        // clears the queue.
        const News news = mNews.front();
        mNews.pop_front();
        events(*this, news.event, news.error);
    }
}

void VideoPlayer::Advance() {
    if (mFile->Advance(mTime)) {
        if (!std::exchange(mHasPicture, true)) mNews.push_back({VideoEvent::FirstFrameReady});
        // The texture exists by now: `Open` goes through `Stop`, which creates it.
        mTexture->SetPixels(mFile->Width(), mFile->Height(), mFile->Picture());
    }
    const std::vector<std::int16_t> sound = mFile->TakeSound();
    if (SoundOutput::play && !sound.empty()) SoundOutput::play(sound);
    // The clock moves after the picture was fetched, so playing starts at time 0 however long the
    // first frame took.
    mTime += static_cast<double>(EngineTime::UnscaledDeltaTime());
    if (!mFile->IsOver()) return;
    mIsPlaying = false;
    mNews.push_back({VideoEvent::FinishedPlaying});
}

void VideoPlayer::OnObjectDestroyed() {
    Stop();
    EngineObject::Destroy(mTexture.get());
}

} // namespace Orvan
