#include "battle/view/effects/ComPlayAudio.h"

#include "platform/audio/AudioMgr.h"

namespace Orvan {

ORVAN_DEFINE(ComPlayAudio, "Orvan.ComPlayAudio")

void ComPlayAudio::Describe(TypeInfo& type) {
    type.Field("AudioID", &ComPlayAudio::AudioID)
        .Field("IsPlayOnEnable", &ComPlayAudio::IsPlayOnEnable)
        .Field("ChangeBg", &ComPlayAudio::ChangeBg)
        .Field("Delay", &ComPlayAudio::Delay)
        .Method("PlayAudio", &ComPlayAudio::PlayAudio);
}

void ComPlayAudio::OnObjectEnabled() {
    if (!IsPlayOnEnable) return;
    Delay == 0 ? PlayAudio() : CallLater("PlayAudio", Delay);
}

void ComPlayAudio::PlayAudio() {
    if (AudioID == -1) return;
    AudioMgr& audio = AudioMgr::Instance();
    if (ChangeBg == 0) {
        audio.PlayAudio(AudioID);
        return;
    }
    audio.SetBgVolume(ChangeBg);
    const AudioMgr::AudioCallBack restore = [](const Value&) { AudioMgr::Instance().SetBgVolume(1); };
    // One that is refused never calls back.
    if (audio.PlayAudioWithCallback(AudioID, restore, true) == -1) restore({});
}

} // namespace Orvan
