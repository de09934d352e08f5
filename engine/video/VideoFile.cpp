/*
 * Reads and decodes a video with the FFmpeg libraries, paced by the time that the caller passes
 * in. Sound is decoded as soon as its packet is read, about half a second ahead, while picture
 * packets wait in a queue until a picture is needed. One decoded picture is kept in reserve beside
 * the shown one, because only its time stamp tells whether it is due already.
 */
#include "engine/video/VideoFile.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/channel_layout.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include "base/Error.h"
#include "engine/device/SoundOutput.h"

#ifdef __SANITIZE_THREAD__
// The decoder hands its frames over by means that the thread sanitizer doesn't see.
extern "C" const char* __tsan_default_suppressions() {
    return "race:libavcodec.so\nrace:libavutil.so\n";
}
#endif

namespace Orvan {
namespace {

constexpr double kAhead = 0.5; // seconds that sound is unpacked before it is due

// The libraries report failure as a negative number; other results are passed through, so a call
// can be wrapped where its value is used.
int Check(int result, const char* what) {
    if (result >= 0) return result;
    char reason[AV_ERROR_MAX_STRING_SIZE] = "";
    av_strerror(result, reason, sizeof(reason));
    throw Error(std::string(what) + ": " + reason);
}

} // namespace

// The library's function sets the pointer it is given to null. Here that is only the parameter,
// which is enough, as `unique_ptr` gives up its own.
template <> void VideoFile::End<AVFormatContext>::operator()(AVFormatContext* file) const {
    avformat_close_input(&file);
}

template <> void VideoFile::End<AVCodecContext>::operator()(AVCodecContext* decoder) const {
    avcodec_free_context(&decoder);
}

template <> void VideoFile::End<AVFrame>::operator()(AVFrame* frame) const {
    av_frame_free(&frame);
}

template <> void VideoFile::End<AVPacket>::operator()(AVPacket* packet) const {
    av_packet_free(&packet);
}

template <> void VideoFile::End<SwrContext>::operator()(SwrContext* mixer) const {
    swr_free(&mixer);
}

VideoFile::VideoFile(const std::string& path)
    : mShown(av_frame_alloc()),
      mNext(av_frame_alloc()),
      mSamples(av_frame_alloc()),
      mMixer(swr_alloc()) {
    av_log_set_level(AV_LOG_QUIET); // what matters is thrown
    // A downloaded file must not make the library open others.
    AVDictionary* limits = nullptr;
    av_dict_set(&limits, "protocol_whitelist", "file", 0);
    av_dict_set(&limits, "format_whitelist", "mov,mp4,matroska,webm,ogg,avi", 0);
    AVFormatContext* file = nullptr;
    // The prefix keeps a colon in the path from being read as the name of another protocol.
    const int result = avformat_open_input(&file, ("file:" + path).c_str(), nullptr, &limits);
    // Freed before the check, which may throw. A failed open has already freed its context, so
    // there is nothing else to clean up.
    av_dict_free(&limits);
    Check(result, "the video cannot be opened");
    mFile.reset(file);
    Check(avformat_find_stream_info(file, nullptr), "the video cannot be read");
    mVideo = OpenStream(AVMEDIA_TYPE_VIDEO);
    if (!mVideo.decoder) throw Error("the file has no pictures");
    // A missing sound stream is no error: `mAudio` then has no decoder and index -1, which matches
    // no packet.
    mAudio = OpenStream(AVMEDIA_TYPE_AUDIO);
}

VideoFile::~VideoFile() = default;

VideoFile::Stream VideoFile::OpenStream(int kind) const {
    const AVCodec* codec = nullptr;
    const int index = av_find_best_stream(mFile.get(), static_cast<AVMediaType>(kind), -1, -1, &codec, 0);
    if (index < 0) return {};
    const AVStream& stream = *mFile->streams[index];
    Stream opened{index, av_q2d(stream.time_base), Own<AVCodecContext>(avcodec_alloc_context3(codec))};
    Check(avcodec_parameters_to_context(opened.decoder.get(), stream.codecpar), "unknown format");
    opened.decoder->thread_count = 0; // as many as there are processors
    // The decoder refuses pictures of more than 16,777,216 pixels, so a damaged header can't ask
    // for huge amounts of memory.
    opened.decoder->max_pixels = 4096 * 4096;
    Check(avcodec_open2(opened.decoder.get(), codec, nullptr), "unknown format");
    return opened;
}

int VideoFile::Width() const {
    return mShown->width;
}

int VideoFile::Height() const {
    return mShown->height;
}

// Counts from the start of the file. With a unit of 1/90000, stamp 90000 is 1 s; a start of 500000
// in millionths of a second makes it 0.5 s. A packet or picture without a stamp takes the time of
// the last packet read.
double VideoFile::TimeOf(const Stream& stream, std::int64_t stamp) const {
    if (stamp == AV_NOPTS_VALUE) return mReadTime;
    const std::int64_t start = mFile->start_time == AV_NOPTS_VALUE ? 0 : mFile->start_time;
    return static_cast<double>(stamp) * stream.unit - static_cast<double>(start) / AV_TIME_BASE;
}

void VideoFile::Read() {
    Own<AVPacket> packet(av_packet_alloc());
    const int result = av_read_frame(mFile.get(), packet.get());
    if (result == AVERROR_EOF) {
        mIsRead = true;
        return;
    }
    Check(result, "the video is damaged");
    if (packet->flags & AV_PKT_FLAG_CORRUPT) throw Error("the video is damaged");
    const bool isSound = packet->stream_index == mAudio.index;
    // Packets of other streams, such as subtitles, are dropped, so one call may add nothing and
    // callers have to loop.
    if (!isSound && packet->stream_index != mVideo.index) return;
    const Stream& stream = isSound ? mAudio : mVideo;
    mReadTime = TimeOf(stream, packet->pts);
    // Packets come in decoding order, in which picture times can step back, so the latest end so
    // far is kept.
    mEndTime = std::max(mEndTime, mReadTime + static_cast<double>(packet->duration) * stream.unit);
    if (isSound) {
        UnpackSound(packet.get());
    } else {
        mPackets.push_back(std::move(packet));
    }
}

void VideoFile::UnpackSound(const AVPacket* packet) {
    Check(avcodec_send_packet(mAudio.decoder.get(), packet), "the sound is damaged");
    AVFrame& samples = *mSamples;
    while (avcodec_receive_frame(mAudio.decoder.get(), &samples) >= 0) {
        if (!SoundOutput::IsRate(samples.sample_rate)) throw Error("the sound is damaged");
        const Own<AVFrame> mixed(av_frame_alloc());
        mixed->ch_layout = AV_CHANNEL_LAYOUT_STEREO;
        mixed->format = AV_SAMPLE_FMT_S16;
        mixed->sample_rate = SoundOutput::Rate;
        int result = swr_convert_frame(mMixer.get(), mixed.get(), &samples);
        // The mixer sets itself up from the first frame it gets. Closing it makes the second call
        // set it up anew for the changed input.
        if (result == AVERROR_INPUT_CHANGED) { // other channels or another rate from here on
            swr_close(mMixer.get());
            result = swr_convert_frame(mMixer.get(), mixed.get(), &samples);
        }
        Check(result, "the sound is damaged");
        const auto* first = reinterpret_cast<const std::int16_t*>(mixed->data[0]);
        // `nb_samples` counts per channel: 1024 samples in stereo are 2048 values, left and right
        // in turn.
        mSound.insert(mSound.end(), first, first + mixed->nb_samples * 2);
    }
}

// Asks the decoder first and feeds it only when it wants more, as one packet doesn't have to yield
// exactly one picture. After the last packet a null one makes it hand out the pictures it still
// holds, and then it reports the end.
bool VideoFile::UnpackPicture() {
    AVCodecContext* decoder = mVideo.decoder.get();
    for (;;) {
        const int result = avcodec_receive_frame(decoder, mNext.get());
        if (result == AVERROR_EOF) return false;
        if (result != AVERROR(EAGAIN)) {
            Check(result, "a picture is damaged");
            if (mNext->decode_error_flags) throw Error("a picture is damaged"); // and mended with a guess
            // Held at 0 or above, since a negative `mNextTime` means that no picture is waiting.
            mNextTime = std::max(TimeOf(mVideo, mNext->best_effort_timestamp), 0.0);
            return true;
        }
        while (mPackets.empty() && !mIsRead)
            Read();
        const AVPacket* packet = mPackets.empty() ? nullptr : mPackets.front().get(); // null: the end
        Check(avcodec_send_packet(decoder, packet), "a picture is damaged");
        // The queue owns the packet, so it may go only after the decoder has taken it.
        if (packet) mPackets.pop_front();
    }
}

bool VideoFile::Advance(double time) {
    // At time 2 this reads on until a packet of 2.5 s or later. Without sound nothing is read
    // ahead; pictures fetch their own packets.
    while (mAudio.decoder && !mIsRead && mReadTime < time + kAhead)
        Read();
    bool isNew = false;
    // Skips pictures that are late: with 1.00, 1.04 and 1.08 ahead and a time of 1.05, the first
    // two pass through, 1.04 is shown and 1.08 stays in `mNext`.
    while ((mNextTime >= 0 || UnpackPicture()) && mNextTime <= time) {
        std::swap(mShown, mNext);
        mNextTime = -1;
        isNew = true;
    }
    // A negative `mNextTime` after the loop means that the decoder has run out. Sound may last
    // longer than the pictures, hence the second condition.
    mIsOver = mNextTime < 0 && time >= mEndTime;
    return isNew;
}

// Call this only once `Advance` has returned true; until then the shown frame has no size or
// format.
std::vector<Color32> VideoFile::Picture() const {
    const AVFrame& frame = *mShown;
    std::vector<Color32> pixels(static_cast<std::size_t>(frame.width) *
                                static_cast<std::size_t>(frame.height));
    const std::unique_ptr<SwsContext, void (*)(SwsContext*)> painter(
        sws_getContext(frame.width, frame.height, static_cast<AVPixelFormat>(frame.format), frame.width,
                       frame.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr),
        sws_freeContext);
    if (!painter) throw Error("unknown format of pictures");
    std::uint8_t* const rows[] = {reinterpret_cast<std::uint8_t*>(pixels.data())};
    const int rowSize[] = {frame.width * static_cast<int>(sizeof(Color32))};
    sws_scale(painter.get(), frame.data, frame.linesize, 0, frame.height, rows, rowSize);
    return pixels;
}

// Leaves the buffer empty, so each sample is handed out once.
std::vector<std::int16_t> VideoFile::TakeSound() {
    return std::exchange(mSound, {});
}

} // namespace Orvan
