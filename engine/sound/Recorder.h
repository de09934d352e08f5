#pragma once

namespace Orvan {

// The computer's microphone, for the game as long as this lives.
class Recorder {
public:
    Recorder();
    ~Recorder();
    Recorder(const Recorder&) = delete;
    Recorder& operator=(const Recorder&) = delete;
};

} // namespace Orvan
