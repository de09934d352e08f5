#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "base/Math.h"

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVPacket;
struct SwrContext;
struct SwsContext;

namespace Orvan {

// Unpacks the pictures and the sound of a video, in the order of their times. Every operation throws `Error`
// when the file is damaged.
class VideoFile {
public:
    explicit VideoFile(const std::string& path); // throws when it is no video, too
    VideoFile(const VideoFile&) = delete;
    ~VideoFile();

    // Goes on to that time, in seconds. True when there is another picture to show.
    bool Advance(double time);
    bool IsOver() const { return mIsOver; } // the time is behind all pictures and sounds

    int Width() const;
    int Height() const;
    std::vector<Color32> Picture() const;  // rows from the top
    std::vector<std::int16_t> TakeSound(); // what has been unpacked since, for `SoundOutput`

private:
    template <class T> struct End { void operator()(T* object) const; };

    template <class T> using Own = std::unique_ptr<T, End<T>>;

    struct Stream {
        int index = -1;
        double unit = 0; // seconds of a time stamp
        Own<AVCodecContext> decoder;
    };

    Stream OpenStream(int kind) const;
    double TimeOf(const Stream& stream, std::int64_t stamp) const;
    void Read();          // the next packet
    bool UnpackPicture(); // into `mNext`; false when there are no more
    void UnpackSound(const AVPacket* packet);

    Own<AVFormatContext> mFile;
    Stream mVideo, mAudio;
    std::deque<Own<AVPacket>> mPackets; // of pictures, still to be unpacked
    Own<AVFrame> mShown, mNext, mSamples;
    Own<SwrContext> mMixer;
    std::vector<std::int16_t> mSound;
    double mNextTime = -1; // of `mNext`; below 0: there is none
    double mReadTime = 0, mEndTime = 0;
    bool mIsRead = false, mIsOver = false; // to the end
};

} // namespace Orvan
