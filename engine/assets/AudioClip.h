#pragma once

#include "engine/EngineObject.h"

namespace Orvan {

// A sound in Ogg Vorbis. It stays packed; whoever makes it heard unpacks it.
class AudioClip : public EngineObject {
    ORVAN_TYPE(AudioClip, EngineObject)

public:
    explicit AudioClip(Bytes content = {});
    const Bytes& GetBytes() const { return mContent; }
    float Length() const { return mLength; } // seconds; 0 when the content is no such sound
    // Whether all parts have the same rate and channels; a file may be several in a row. It plays wrongly else.
    bool IsEven() const;

private:
    const Bytes mContent;
    const float mLength;
};

} // namespace Orvan
