#pragma once

#include "core/SBehaviour.h"

namespace Orvan {

// Plays a sound when its object is shown.
class ComPlayAudio : public SBehaviour {
    ORVAN_TYPE(ComPlayAudio, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    int AudioID = -1; // row of the audio table; -1: none
    bool IsPlayOnEnable = true;
    float ChangeBg = 0; // volume of the music meanwhile; 0: as it is
    float Delay = 0;    // seconds

    void PlayAudio();

protected:
    void OnObjectEnabled() override;
};

} // namespace Orvan
