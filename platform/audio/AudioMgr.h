#pragma once

#include "core/MonoSingleton.h"

namespace Orvan {

// Plays the game's sounds by their rows in the audio table. There is no player behind it yet.
class AudioMgr : public SingletonBehaviour<AudioMgr> {
    ORVAN_TYPE(AudioMgr, SBehaviour)

public:
    virtual int PlayAudio(int /*id*/) { return -1; } // the play id; -1 when nothing is played
    virtual void PlayBySpriteName(const std::string& /*name*/) {}
};

} // namespace Orvan
