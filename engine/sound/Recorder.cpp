/*
 * Records mono sound from the default input device and lends `Microphone` its three functions
 * while a `Recorder` lives. SDL queues the samples by itself, `Take` empties that queue, and all
 * three share the handle `sDevice`, where 0 means closed.
 */
#include "engine/sound/Recorder.h"

#include <SDL.h>

#include "engine/device/Microphone.h"
#include "engine/device/SoundOutput.h"

namespace Orvan {
namespace {

SDL_AudioDeviceID sDevice = 0; // open only while it records

void Stop() {
    if (sDevice) SDL_CloseAudioDevice(std::exchange(sDevice, 0));
}

bool Start() {
    // Without this, a second start would overwrite the handle of a device that is still open.
    Stop();
    SDL_AudioSpec format{};
    format.freq = SoundOutput::Rate;
    format.format = AUDIO_S16SYS;
    format.channels = 1;
    format.samples = 1024;
    sDevice = SDL_OpenAudioDevice(nullptr, 1, &format, nullptr, 0);
    if (sDevice) SDL_PauseAudioDevice(sDevice, 0);
    return sDevice != 0;
}

std::vector<std::int16_t> Take() {
    std::vector<std::int16_t> samples(sDevice ? SDL_GetQueuedAudioSize(sDevice) / 2 : 0);
    const Uint32 size = static_cast<Uint32>(samples.size() * sizeof(std::int16_t));
    // Cut to what SDL really handed over, which may be less than was asked for.
    samples.resize(size ? SDL_DequeueAudio(sDevice, samples.data(), size) / 2 : 0);
    return samples;
}

} // namespace

Recorder::Recorder() {
    SDL_InitSubSystem(SDL_INIT_AUDIO);
    Microphone::start = Start;
    Microphone::stop = Stop;
    Microphone::take = Take;
}

Recorder::~Recorder() {
    Stop();
    Microphone::start = nullptr;
    Microphone::stop = nullptr;
    Microphone::take = nullptr;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

} // namespace Orvan
