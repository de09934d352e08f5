#include "battle/view/effects/ComPlayAudio.h"

#include "core/log/Guard.h"
#include "platform/audio/AudioMgr.h"

namespace Orvan {

ORVAN_DEFINE(ComPlayAudio)

namespace {

// Lowers the music until the last sound that asked for it has ended.
class QuietMusic {
public:
    explicit QuietMusic(float volume) {
        AudioMgr::Instance().SetBgVolume(volume);
        ++sCount;
    }

    QuietMusic(const QuietMusic&) = delete;

    ~QuietMusic() {
        if (--sCount == 0 && AudioMgr::Exists()) RunGuarded([] { AudioMgr::Instance().SetBgVolume(1); });
    }

private:
    static inline int sCount = 0;
};

} // namespace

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
    // A sound keeps its callback until it ends, also when that never comes.
    const auto quiet = std::make_shared<QuietMusic>(ChangeBg);
    audio.PlayAudioWithCallback(
        AudioID, [quiet](const Value&) {}, true);
}

} // namespace Orvan
