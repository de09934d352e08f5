#include "engine/sound/Speaker.h"

#include <algorithm>

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/device/Console.h"
#include "engine/device/SoundOutput.h"

namespace Orvan {
namespace {

constexpr int kVoices = 32; // at once; more are not heard

SDL_AudioDeviceID sStream = 0; // of `SoundOutput`

void OpenStream() {
    SDL_AudioSpec format{};
    format.freq = SoundOutput::Rate;
    format.format = AUDIO_S16SYS;
    format.channels = 2;
    format.samples = 1024;
    sStream = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
    if (!sStream) return;
    SDL_PauseAudioDevice(sStream, 0);
    SoundOutput::play = [](std::span<const std::int16_t> samples) {
        SDL_QueueAudio(sStream, samples.data(), static_cast<Uint32>(samples.size_bytes()));
    };
    SoundOutput::clear = [] { SDL_ClearQueuedAudio(sStream); };
}

} // namespace

std::unique_ptr<Speaker> Speaker::Open() {
    Mix_Init(MIX_INIT_OGG); // otherwise the first sounds do it, on several threads at once
    if (Mix_OpenAudio(SoundOutput::Rate, AUDIO_S16SYS, 2, 1024) != 0) {
        Console::Warning("no sound: " + std::string(Mix_GetError()));
        return nullptr;
    }
    Mix_AllocateChannels(kVoices);
    OpenStream();
    return std::unique_ptr<Speaker>(new Speaker);
}

Speaker::~Speaker() {
    SoundOutput::play = nullptr;
    SoundOutput::clear = nullptr;
    if (sStream) SDL_CloseAudioDevice(std::exchange(sStream, 0));
    mSounds.clear();
    Mix_CloseAudio();
    Mix_Quit();
}

bool Speaker::Sound::IsReady(int milliseconds) const {
    return !coming.valid() ||
           coming.wait_for(std::chrono::milliseconds(milliseconds)) == std::future_status::ready;
}

void Speaker::Update() {
    for (Voice& voice : mVoices)
        Follow(voice);
    std::erase_if(mVoices,
                  [](const Voice& voice) { return !voice.source || voice.source->Turn() != voice.turn; });
    std::erase_if(mSounds, [](const auto& sound) { return !sound.second.clip && sound.second.IsReady(0); });
    for (AudioSource* source : AudioSource::All()) {
        const bool isHeard = std::any_of(mVoices.begin(), mVoices.end(),
                                         [&](const Voice& voice) { return voice.source == source; });
        if (source->IsPlaying() && !isHeard) Start(*source);
    }
}

void Speaker::Follow(Voice& voice) const {
    if (voice.channel < 0) return;
    const AudioSource* source = voice.source.get();
    const bool isStopped = !source || !source->clip || source->Turn() != voice.turn ||
                           (!source->IsPlaying() && source->Time() == 0);
    if (isStopped) Mix_HaltChannel(voice.channel);
    if (!Mix_Playing(voice.channel)) {
        voice.channel = -1;
        return;
    }
    Mix_Volume(voice.channel, static_cast<int>(Clamp01(source->volume) * MIX_MAX_VOLUME));
    // What has come to its end on the source's clock may be heard to the end, too.
    if (source->IsPlaying() || source->Time() >= source->clip->Length()) {
        Mix_Resume(voice.channel);
    } else {
        Mix_Pause(voice.channel);
    }
}

void Speaker::Start(AudioSource& source) {
    Sound& sound = mSounds[source.clip->InstanceId()];
    if (!sound.clip) {
        sound.clip = source.clip;
        // Unpacking music takes longer than a frame.
        sound.coming = std::async(std::launch::async, [bytes = source.clip->GetBytes()] {
            SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
            return Chunk(Mix_LoadWAV_RW(file, 1), Mix_FreeChunk);
        });
    }
    if (!sound.IsReady(2)) return;
    if (sound.coming.valid()) sound.chunk = sound.coming.get();
    const int channel = sound.chunk ? Mix_PlayChannel(-1, sound.chunk.get(), source.loop ? -1 : 0) : -1;
    mVoices.push_back({&source, source.Turn(), channel});
    Follow(mVoices.back());
}

} // namespace Orvan
