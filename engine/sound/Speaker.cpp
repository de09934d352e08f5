/*
 * Mixes all playing audio sources into one stereo stream. `Update` runs after a frame: it brings
 * each voice in line with its source, drops outdated ones and starts new ones. `Mix` runs on SDL's
 * audio thread and pulls samples out of each voice's `Sound`, which decodes, resamples and
 * converts to stereo just as much as is needed. `mLock` keeps the two from touching a sound at the
 * same time. A second device, fed by a queue, plays what comes through `SoundOutput`.
 */
#include "engine/sound/Speaker.h"

#include <algorithm>
#include <cstdio>

#include <SDL.h>
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>
extern "C" {
#include <libavutil/channel_layout.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
}

#include "engine/device/Console.h"
#include "engine/device/SoundOutput.h"

namespace Orvan {
namespace {

constexpr int kVoices = 32; // at once; more short sounds are not heard

SDL_AudioDeviceID sStream = 0; // of `SoundOutput`

SDL_AudioSpec Format() {
    SDL_AudioSpec format{};
    format.freq = SoundOutput::Rate;
    format.format = AUDIO_S16SYS;
    format.channels = 2;
    format.samples = 1024;
    return format;
}

void OpenStream() {
    const SDL_AudioSpec format = Format();
    sStream = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
    if (!sStream) return;
    SDL_PauseAudioDevice(sStream, 0);
    // `SDL_QueueAudio` works only on a device that was opened without a callback, so this stream
    // can't share the mixer's device.
    SoundOutput::play = [](std::span<const std::int16_t> samples) {
        SDL_QueueAudio(sStream, samples.data(), static_cast<Uint32>(samples.size_bytes()));
    };
    SoundOutput::clear = [] { SDL_ClearQueuedAudio(sStream); };
}

} // namespace

// Unpacks a clip while it is heard: a long piece of music would fill the memory.
class Speaker::Sound {
public:
    int volume = 0;
    bool isPaused = true, loops = false;

    explicit Sound(Bytes bytes) : mBytes(std::move(bytes)) {
        std::FILE* file = mBytes.empty() ? nullptr : fmemopen(mBytes.data(), mBytes.size(), "r");
        if (!file) return;
        // Once opened, the file belongs to `mFile` and `ov_clear` closes it; after a failure it
        // must be closed here.
        if (ov_open(file, &mFile, nullptr, 0) != 0) {
            std::fclose(file);
            return;
        }
        const vorbis_info& info = *ov_info(&mFile, -1);
        // This and the other early returns leave `mIsRead` true with nothing to be heard, so
        // `IsOver` holds and `Follow` drops the sound.
        if (!SoundOutput::IsRate(info.rate)) return;
        mSampleSize = info.channels * static_cast<int>(sizeof(std::int16_t));
        // Both rates are the same, so this stream changes only the number of channels; the
        // resampler before it changes the rate.
        mStereo = SDL_NewAudioStream(AUDIO_S16SYS, static_cast<Uint8>(info.channels), SoundOutput::Rate,
                                     AUDIO_S16SYS, 2, SoundOutput::Rate);
        if (!mStereo) return;
        AVChannelLayout layout;
        av_channel_layout_default(&layout, info.channels);
        if (swr_alloc_set_opts2(&mResampler, &layout, AV_SAMPLE_FMT_S16, SoundOutput::Rate, &layout,
                                AV_SAMPLE_FMT_S16, static_cast<int>(info.rate), 0, nullptr) < 0)
            return;
        // The usual filter has 1024 phases: it sounds alike, and takes five times as long to set up.
        av_opt_set_int(mResampler, "phase_shift", 7, 0);
        // Options count only when they are set before `swr_init`. Its success is what makes the
        // sound readable.
        mIsRead = swr_init(mResampler) < 0;
    }

    ~Sound() {
        // Closes the file that lies in `mBytes`; the bytes themselves go after this body, when the
        // members are destroyed.
        ov_clear(&mFile);
        SDL_FreeAudioStream(mStereo);
        swr_free(&mResampler);
    }

    Sound(const Sound&) = delete;
    Sound& operator=(const Sound&) = delete;

    // The decoder reaches the end earlier than the listener, so what is left in the stream must be
    // used up as well.
    bool IsOver() const { return mIsRead && SDL_AudioStreamAvailable(mStereo) == 0; }

    void AddTo(std::span<std::int16_t> samples) {
        const int size = static_cast<int>(samples.size_bytes());
        while (!mIsRead && SDL_AudioStreamAvailable(mStereo) < size)
            Read();
        mPart.resize(samples.size());
        // At the end of a clip fewer samples come than were asked for, and the rest of `samples`
        // stays as it was. An error gives -1, which the division turns into 0.
        const int got = SDL_AudioStreamGet(mStereo, mPart.data(), size) / 2;
        // A volume that jumped would click.
        const auto first = static_cast<float>(mVolume < 0 ? volume : mVolume);
        // The volume moves in a straight line from that of the last piece to the new one: from 128
        // to 0 over 1024 samples the step is -0.125, so sample 512 is taken at 64, half as loud. A
        // sound not heard before starts at its full volume.
        const float step = (static_cast<float>(volume) - first) / static_cast<float>(samples.size());
        for (int i = 0; i < got; ++i) {
            const float part = static_cast<float>(mPart[i]) * (first + step * static_cast<float>(i));
            const int sum = samples[i] + static_cast<int>(part / SDL_MIX_MAXVOLUME);
            // Loud sounds together can leave the 16-bit range: 30000 + 10000 becomes 32767 instead
            // of wrapping round to a negative value.
            samples[i] = static_cast<std::int16_t>(std::clamp(sum, -32768, 32767));
        }
        mVolume = volume;
    }

    // Adds its next moment, in which it falls silent.
    void FadeInto(std::span<std::int16_t> samples) {
        volume = 0;
        // Nothing needs fading if it was never heard or is silent already. Afterwards `mVolume` is
        // 0, so a paused sound rises from silence when it goes on.
        if (mVolume > 0) AddTo(samples);
    }

private:
    void Read() {
        char packed[4096];
        int part = 0;
        long size = ov_read(&mFile, packed, sizeof(packed), SDL_BYTEORDER == SDL_BIG_ENDIAN, 2, 1, &part);
        if (size == OV_HOLE) return; // damaged there; it goes on
        // At the end of a looping clip it only seeks back, and the next call reads on. `mHasSound`
        // must have been set since the last start: a clip without samples would otherwise keep the
        // loop in `AddTo` going forever.
        if (size == 0 && loops && std::exchange(mHasSound, false) && ov_pcm_seek(&mFile, 0) == 0) return;
        mHasSound = mHasSound || size > 0;
        // Errors other than a hole end the sound just as the end of the clip does.
        mIsRead = size <= 0;
        if (mIsRead) std::ranges::fill(packed, '\0'); // silence, which pushes out the last samples
        // Counted in samples per channel: 4096 bytes of 16-bit stereo, at 4 bytes each, are 1024.
        const int count = mIsRead ? 256 : static_cast<int>(size) / mSampleSize;
        // SDL could resample, too, but it loses parts of samples wherever a piece ends.
        const int room = swr_get_out_samples(mResampler, count), roomSize = room * mSampleSize;
        mResampled.resize(static_cast<std::size_t>(roomSize));
        const auto* from = reinterpret_cast<const std::uint8_t*>(packed);
        std::uint8_t* to = mResampled.data();
        const int got = swr_convert(mResampler, &to, room, &from, count);
        // A failed conversion ends the sound, which also ends the loop in `AddTo`.
        if (got < 0 || SDL_AudioStreamPut(mStereo, to, got * mSampleSize) != 0) mIsRead = true;
    }

    Bytes mBytes; // the clip may end before
    OggVorbis_File mFile{};
    int mSampleSize = 0;                  // in bytes, of all channels
    SwrContext* mResampler = nullptr;     // to the device's rate
    std::vector<std::uint8_t> mResampled; // the last piece
    SDL_AudioStream* mStereo = nullptr;   // what is still to be heard
    std::vector<std::int16_t> mPart;
    int mVolume = -1;       // at the end of what has been heard; below 0: nothing has
    bool mHasSound = false; // since its start
    bool mIsRead = true;    // to the end
};

Speaker::Speaker() {
    SDL_InitSubSystem(SDL_INIT_AUDIO);
}

std::unique_ptr<Speaker> Speaker::Open() {
    auto speaker = std::make_unique<Speaker>();
    SDL_AudioSpec format = Format();
    // SDL keeps this plain pointer, so the speaker must stay at its address until the device is
    // closed.
    format.userdata = speaker.get();
    format.callback = [](void* self, Uint8* bytes, int size) {
        static_cast<Speaker*>(self)->Mix(
            {reinterpret_cast<std::int16_t*>(bytes), static_cast<std::size_t>(size) / sizeof(std::int16_t)});
    };
    speaker->mDevice = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
    if (!speaker->mDevice) {
        Console::Warning("no sound: " + std::string(SDL_GetError()));
        return nullptr;
    }
    // Devices open paused; the callback starts from here on.
    SDL_PauseAudioDevice(speaker->mDevice, 0);
    OpenStream();
    return speaker;
}

Speaker::~Speaker() {
    // Closing comes first, as it waits for a running callback: after it, `Mix` no longer reaches
    // for voices that are about to go.
    if (mDevice) SDL_CloseAudioDevice(mDevice);
    SoundOutput::play = nullptr;
    SoundOutput::clear = nullptr;
    if (sStream) SDL_CloseAudioDevice(std::exchange(sStream, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Speaker::Mix(std::span<std::int16_t> samples) {
    std::ranges::fill(samples, std::int16_t{0});
    const std::lock_guard guard(mLock);
    // The faded ends are heard once, at the start of the next piece, and then wiped to make room
    // for new ones.
    std::copy_n(mEnds.begin(), std::min(mEnds.size(), samples.size()), samples.begin());
    std::ranges::fill(mEnds, std::int16_t{0});
    for (const Voice& voice : mVoices)
        if (voice.sound && !voice.sound->isPaused) voice.sound->AddTo(samples);
}

void Speaker::Update() {
    {
        const std::lock_guard guard(mLock);
        for (Voice& voice : mVoices)
            Follow(voice);
        // Only after `Follow`, which still has to fade the sound of a voice that goes. A voice
        // that has merely played to its end stays while its source keeps the same turn; without
        // it, the loop below would start the clip again.
        std::erase_if(mVoices,
                      [](const Voice& voice) { return !voice.source || voice.source->Turn() != voice.turn; });
    }
    for (AudioSource* source : AudioSource::All()) {
        const bool isHeard = std::any_of(mVoices.begin(), mVoices.end(),
                                         [&](const Voice& voice) { return voice.source == source; });
        if (source->IsPlaying() && !isHeard) Start(*source);
    }
}

void Speaker::Follow(Voice& voice) {
    if (!voice.sound) return;
    Sound& sound = *voice.sound;
    const AudioSource* source = voice.source.get();
    // A source that doesn't play counts as stopped at time 0, and as paused at a later time.
    const bool isStopped = !source || !source->clip || source->Turn() != voice.turn ||
                           (!source->IsPlaying() && source->Time() == 0);
    // What has come to its end on the source's clock may be heard to the end, too.
    const bool isPaused = isStopped || (!source->IsPlaying() && source->Time() < source->clip->Length());
    // The fade must come before the reset below, while there is still a sound to take samples
    // from.
    if (isPaused && !sound.isPaused) sound.FadeInto(mEnds);
    if (isStopped || sound.IsOver()) return voice.sound.reset();
    sound.isPaused = isPaused;
    sound.volume = static_cast<int>(Clamp01(source->volume) * SDL_MIX_MAXVOLUME);
    sound.loops = source->loop;
}

void Speaker::Start(AudioSource& source) {
    // The voice is kept even when the limit leaves it without a sound, so the source isn't tried
    // again in each frame until its turn changes.
    Voice voice{&source, source.Turn(), nullptr};
    // Music is heard however many sounds there are.
    if (source.loop ||
        std::ranges::count_if(mVoices, [](const Voice& one) { return one.sound != nullptr; }) < kVoices)
        voice.sound = std::make_unique<Sound>(source.clip->GetBytes());
    // This needs no lock, as the audio thread doesn't know the voice yet. A new sound is paused,
    // so nothing is faded into `mEnds` here either.
    Follow(voice);
    const std::lock_guard guard(mLock);
    mVoices.push_back(std::move(voice));
}

} // namespace Orvan
