/*
 * Registers the audio manager in Orvan for playing, fading and closing sounds and background
 * music.
 */
#include "platform/audio/AudioMgr.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

const Binding kSound("Orvan", [](const Module& orvan) {
    using A = AudioMgr;
    // The base is given by its script name alone, before the class is registered; the battle
    // bindings do the same.
    orvan.BaseOf<A>("SingletonBehaviour");
    orvan.Class<A>()
        .members<&A::BgFadeRecoverLogic, &A::SetFadeInSeconds, &A::PlayAudio>()
        .bind<With<int, const ScriptFunction&, bool>(&A::PlayAudioWithCallback)>("PlayAudioWithCallback")
        .members<&A::PlayBgById, &A::PlayPrevAudio, &A::PlayPrevBg, &A::CloseBgAudio, &A::CloseSound,
                 &A::OpenSound, &A::CloseBg, &A::OpenBg, &A::CloseAudioId, &A::CloseByAutoID,
                 &A::FadeByAutoID, &A::SetBgVolume>();
});

} // namespace
} // namespace Orvan::Script
