#include "engine/sound/Speaker.h"

#include <algorithm>
#include <cstdio>

#include <SDL.h>
#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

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
        mIsOpen = ov_open(file, &mFile, nullptr, 0) == 0;
        if (!mIsOpen) std::fclose(file);
    }

    ~Sound() {
        if (mIsOpen) ov_clear(&mFile);
        SDL_FreeAudioStream(mStereo);
    }

    Sound(const Sound&) = delete;
    Sound& operator=(const Sound&) = delete;

    bool IsOver() const { return !mIsOpen || (mIsRead && SDL_AudioStreamAvailable(mStereo) == 0); }

    void AddTo(std::span<std::int16_t> samples) {
        const int size = static_cast<int>(samples.size_bytes());
        while (!mIsRead && SDL_AudioStreamAvailable(mStereo) < size)
            Read();
        mPart.resize(samples.size());
        const int got = SDL_AudioStreamGet(mStereo, mPart.data(), size);
        if (got > 0) {
            SDL_MixAudioFormat(reinterpret_cast<Uint8*>(samples.data()),
                               reinterpret_cast<const Uint8*>(mPart.data()), AUDIO_S16SYS,
                               static_cast<Uint32>(got), volume);
        }
    }

private:
    void Read() {
        char packed[4096];
        int part = 0;
        long size = ov_read(&mFile, packed, sizeof(packed), SDL_BYTEORDER == SDL_BIG_ENDIAN, 2, 1, &part);
        if (size == OV_HOLE) return; // damaged there; it goes on
        if (size == 0 && loops && std::exchange(mHasSound, false) && ov_pcm_seek(&mFile, 0) == 0) return;
        mHasSound = mHasSound || size > 0;
        const vorbis_info* info = ov_info(&mFile, -1);
        if (size > 0 && !mStereo) {
            mStereo = SDL_NewAudioStream(AUDIO_S16SYS, static_cast<Uint8>(info->channels),
                                         static_cast<int>(info->rate), AUDIO_S16SYS, 2, SoundOutput::Rate);
        }
        mIsRead = size <= 0 || SDL_AudioStreamPut(mStereo, packed, static_cast<int>(size)) != 0;
        if (mIsRead) SDL_AudioStreamFlush(mStereo);
    }

    Bytes mBytes; // the clip may end before
    OggVorbis_File mFile{};
    SDL_AudioStream* mStereo = nullptr; // in the device's form
    std::vector<std::int16_t> mPart;
    bool mHasSound = false;                // since its start
    bool mIsOpen = false, mIsRead = false; // to the end
};

Speaker::Speaker() = default;

std::unique_ptr<Speaker> Speaker::Open() {
    std::unique_ptr<Speaker> speaker(new Speaker);
    SDL_InitSubSystem(SDL_INIT_AUDIO);
    SDL_AudioSpec format = Format();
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
    SDL_PauseAudioDevice(speaker->mDevice, 0);
    OpenStream();
    return speaker;
}

Speaker::~Speaker() {
    if (mDevice) SDL_CloseAudioDevice(mDevice);
    SoundOutput::play = nullptr;
    SoundOutput::clear = nullptr;
    if (sStream) SDL_CloseAudioDevice(std::exchange(sStream, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Speaker::Mix(std::span<std::int16_t> samples) {
    std::ranges::fill(samples, std::int16_t{0});
    const std::lock_guard guard(mLock);
    for (const Voice& voice : mVoices)
        if (voice.sound && !voice.sound->isPaused) voice.sound->AddTo(samples);
}

void Speaker::Update() {
    {
        const std::lock_guard guard(mLock);
        for (Voice& voice : mVoices)
            Follow(voice);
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
    const AudioSource* source = voice.source.get();
    if (!source || !source->clip || source->Turn() != voice.turn ||
        (!source->IsPlaying() && source->Time() == 0) || voice.sound->IsOver())
        return voice.sound.reset();
    voice.sound->volume = static_cast<int>(Clamp01(source->volume) * SDL_MIX_MAXVOLUME);
    voice.sound->loops = source->loop;
    // What has come to its end on the source's clock may be heard to the end, too.
    voice.sound->isPaused = !source->IsPlaying() && source->Time() < source->clip->Length();
}

void Speaker::Start(AudioSource& source) {
    Voice voice{&source, source.Turn(), nullptr};
    // Music is heard however many sounds there are.
    if (source.loop ||
        std::ranges::count_if(mVoices, [](const Voice& one) { return one.sound != nullptr; }) < kVoices)
        voice.sound = std::make_unique<Sound>(source.clip->GetBytes());
    Follow(voice);
    const std::lock_guard guard(mLock);
    mVoices.push_back(std::move(voice));
}

} // namespace Orvan
